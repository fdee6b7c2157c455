#include "view/base/Spacing.h"

#include <algorithm>
#include <cmath>

namespace Dravo::View {

std::optional<float> Spacing::Place(Engine::Rect box, float low, float high) {
  const float wish = Clamp(box.y, low, std::max(low, high - box.h));
  std::vector<float> heights{wish};
  for (const Engine::Rect& other : taken) {
    if (other.x >= box.Right() || box.x >= other.Right()) continue;
    heights.push_back(other.Top());
    heights.push_back(other.y - box.h);
  }
  std::sort(heights.begin(), heights.end(), [&](float a, float b) { return std::abs(a - wish) < std::abs(b - wish); });
  for (const float y : heights) {
    // A hair's breadth smaller: neighbours touch.
    const Engine::Rect there{box.x, y + 0.001f * box.h, box.w, 0.998f * box.h};
    if (y < low || y + box.h > high ||
        std::any_of(taken.begin(), taken.end(), [&](auto& t) { return t.Touches(there); }))
      continue;
    box.y = y;
    Take(box);
    return y;
  }
  return {};
}

}  // namespace Dravo::View
