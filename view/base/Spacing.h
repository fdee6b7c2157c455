#pragma once
#include <span>
#include <vector>

#include "view/base/Common.h"

namespace Dravo::View {

// Finds a place for what may lie here or there on a page that is full already.
class Spacing {
 public:
  explicit Spacing(const Engine::Rect& whole) : page(whole) {}
  void Take(const Engine::Rect& box, int worth = 1) { taken.push_back({box, worth}); }
  // The first of these places where it hides the least, moved into the page.
  Engine::Rect Choose(std::span<const Engine::Rect> places) const;
  // The nearest place in the page where this box hides nothing; its own, if that is further off than `reach`.
  Engine::Rect Nearest(const Engine::Rect& box, float reach) const;
  const Engine::Rect& Whole() const { return page; }

 private:
  Engine::Rect page;
  struct Taken {
    Engine::Rect box;
    int worth;
  };
  std::vector<Taken> taken;
};

}  // namespace Dravo::View
