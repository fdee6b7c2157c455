#include "view/base/Spacing.h"

#include <algorithm>
#include <cmath>

namespace Dravo::View {

bool Spacing::Free(const Engine::Rect& box) const {
  return std::none_of(taken.begin(), taken.end(), [&](const Engine::Rect& t) { return t.Touches(box); });
}

std::optional<Engine::Rect> Spacing::Place(Engine::Rect box, float reach, bool rises) {
  const float low = page.y, high = page.Top() - box.h;
  if (high < low || box.w > page.w) return {};
  box.x = Clamp(box.x, page.x, page.Right() - box.w);
  const float wish = Clamp(box.y, low, high);
  std::vector<float> heights{wish};
  for (const Engine::Rect& other : taken) {
    if (other.x >= box.Right() || box.x >= other.Right()) continue;
    heights.push_back(other.Top());
    heights.push_back(other.y - box.h);
  }
  std::sort(heights.begin(), heights.end(), [&](float a, float b) { return std::abs(a - wish) < std::abs(b - wish); });
  for (const float y : heights) {
    if (y < low || y > high || std::abs(y - wish) > reach || (rises && y < wish)) continue;
    // A hair's breadth smaller: neighbours touch.
    const Engine::Rect there{box.x, y + 0.001f * box.h, box.w, 0.998f * box.h};
    if (!Free(there)) continue;
    box.y = y;
    Take(box);
    return box;
  }
  return {};
}

}  // namespace Dravo::View
