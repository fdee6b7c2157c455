#pragma once
#include <optional>
#include <span>
#include <vector>

#include "view/base/Common.h"

namespace Dravo::View {

// Where words go. They have a place of their own, and leave it when it is off the page, or when they would hide there
// what others have written or what they speak of.
class Spacing {
 public:
  Spacing() = default;
  explicit Spacing(const Engine::Rect& whole) : page(whole) {}
  void Take(const Engine::Rect& box, int worth = 1) { taken.push_back({box, worth}); }
  int Hides(const Engine::Rect& box) const;  // what all of that is worth
  bool Free(const Engine::Rect& box) const { return Hides(box) == 0; }

  // For words that must be read: the first of these places where they hide the least, moved into the page. They stay at
  // place `now` while another one is no better.
  struct Choice {
    size_t place;
    Engine::Rect box;
  };
  Choice Choose(std::span<const Engine::Rect> places, size_t now = 0) const;

  // For words that may be missing: takes a place inside the page at the nearest free height, no further away than
  // `reach`. None: there is no room. `rises`: never below where they want to be.
  std::optional<Engine::Rect> Place(Engine::Rect box, float reach, bool rises = false);
  // The same with a second place, such as the other side of what they speak of.
  std::optional<Choice> PlaceOne(std::span<const Engine::Rect> places, float reach);

 private:
  Engine::Rect Inside(Engine::Rect box) const;

  Engine::Rect page;
  struct Taken {
    Engine::Rect box;
    int worth;
  };
  std::vector<Taken> taken;
};

}  // namespace Dravo::View
