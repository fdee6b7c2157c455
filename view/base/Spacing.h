#pragma once
#include <optional>
#include <vector>

#include "view/base/Common.h"

namespace Dravo::View {

// Keeps what is written off other writing.
class Spacing {
 public:
  Spacing() = default;
  explicit Spacing(const Engine::Rect& whole) : page(whole) {}
  void Take(const Engine::Rect& box) { taken.push_back(box); }
  bool Free(const Engine::Rect& box) const;
  // Takes a place for the box: inside the page and at the nearest free height, no further away than `reach`. None:
  // there is no room. `rises`: never below where it wants to be.
  std::optional<Engine::Rect> Place(Engine::Rect box, float reach, bool rises = false);

 private:
  Engine::Rect page;
  std::vector<Engine::Rect> taken;
};

}  // namespace Dravo::View
