#pragma once
#include <optional>
#include <span>
#include <vector>

#include "view/base/Common.h"

namespace Dravo::View {

// Finds a place for words and signs in the world, where they hide little of what is already there.
class Spacing {
 public:
  explicit Spacing(const Engine::Rect& whole) : page(whole) {}
  // Something is already there. The higher its worth, the worse it is to hide it.
  void Take(const Engine::Rect& box, int worth = 1) { taken.push_back({box, worth}); }
  // Of these places the one that hides the least, moved into the page; the first, if several do.
  Engine::Rect Choose(std::span<const Engine::Rect> places) const;
  // The box where it is, or moved up over whatever it hides there; none if it would have to rise by more than `most`.
  std::optional<Engine::Rect> Above(const Engine::Rect& box, float gap, float most) const;

 private:
  struct Taken {
    Engine::Rect box;
    int worth;
  };
  Engine::Rect MovedInside(const Engine::Rect& box) const;
  const Taken* HiddenBy(const Engine::Rect& box) const;  // the first of all, or none

  Engine::Rect page;
  std::vector<Taken> taken;
};

}  // namespace Dravo::View
