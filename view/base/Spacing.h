#pragma once
#include <optional>
#include <vector>

#include "view/base/Common.h"

namespace Dravo::View {

// Keeps what is written off other writing: each text that comes moves up or down to the nearest free height.
class Spacing {
 public:
  void Clear() { taken.clear(); }
  void Take(const Engine::Rect& box) { taken.push_back(box); }
  // Takes a place for the box between `low` and `high` and tells its lower edge; none: there is no room.
  std::optional<float> Place(Engine::Rect box, float low, float high);

 private:
  std::vector<Engine::Rect> taken;
};

}  // namespace Dravo::View
