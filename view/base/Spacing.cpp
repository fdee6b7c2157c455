#include "view/base/Spacing.h"

#include <algorithm>
#include <limits>

namespace Dravo::View {

Engine::Rect Spacing::Choose(std::span<const Engine::Rect> places) const {
  Engine::Rect best;
  int fewest = std::numeric_limits<int>::max();
  for (Engine::Rect box : places) {
    box.x = Clamp(box.x, page.x, std::max(page.x, page.Right() - box.w));
    box.y = Clamp(box.y, page.y, std::max(page.y, page.Top() - box.h));
    int hidden = 0;
    for (const Taken& t : taken) hidden += t.box.Touches(box) ? t.worth : 0;
    if (hidden < fewest) fewest = hidden, best = box;
  }
  return best;
}

Engine::Rect Spacing::Nearest(const Engine::Rect& box, float reach) const {
  // It lies against the edge of something, or of the page.
  std::vector<float> xs{Clamp(box.x, page.x, std::max(page.x, page.Right() - box.w))},
      ys{Clamp(box.y, page.y, std::max(page.y, page.Top() - box.h))};
  for (const Taken& t : taken) {
    xs.insert(xs.end(), {t.box.x - box.w, t.box.Right()});
    ys.insert(ys.end(), {t.box.y - box.h, t.box.Top()});
  }
  Engine::Rect nearest = box;
  for (const float x : xs) {
    for (const float y : ys) {
      const Engine::Rect place{x, y, box.w, box.h};
      const float far = Length({x - box.x, y - box.y});
      constexpr float rounding = 0.001f;
      const Engine::Rect core{x + rounding, y + rounding, box.w - 2 * rounding, box.h - 2 * rounding};
      const bool inside =
          core.x >= page.x && core.y >= page.y && core.Right() <= page.Right() && core.Top() <= page.Top();
      if (!inside || far >= reach) continue;
      if (std::ranges::any_of(taken, [&](const Taken& t) { return t.box.Touches(core); })) continue;
      nearest = place, reach = far;
    }
  }
  return nearest;
}

}  // namespace Dravo::View
