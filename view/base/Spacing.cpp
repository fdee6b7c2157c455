#include "view/base/Spacing.h"

#include <algorithm>
#include <limits>

namespace Dravo::View {

Engine::Rect Spacing::MovedInside(const Engine::Rect& box) const {
  return {Clamp(box.x, page.x, std::max(page.x, page.Right() - box.w)),
          Clamp(box.y, page.y, std::max(page.y, page.Top() - box.h)), box.w, box.h};
}

const Spacing::Taken* Spacing::HiddenBy(const Engine::Rect& box) const {
  const auto hit = std::ranges::find_if(taken, [&](const Taken& t) { return t.box.Touches(box); });
  return hit == taken.end() ? nullptr : &*hit;
}

Engine::Rect Spacing::Choose(std::span<const Engine::Rect> places) const {
  Engine::Rect best;
  int fewest = std::numeric_limits<int>::max();
  for (const Engine::Rect& place : places) {
    const Engine::Rect box = MovedInside(place);
    int hidden = 0;
    for (const Taken& t : taken) hidden += t.box.Touches(box) ? t.worth : 0;
    if (hidden < fewest) fewest = hidden, best = box;
  }
  return best;
}

Engine::Rect Spacing::Nearest(const Engine::Rect& box, float reach) const {
  // It lies against the edge of something, or of the page.
  const Engine::Rect inside = MovedInside(box);
  std::vector<float> xs{inside.x}, ys{inside.y};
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
      const bool fits =
          core.x >= page.x && core.y >= page.y && core.Right() <= page.Right() && core.Top() <= page.Top();
      if (!fits || far >= reach || HiddenBy(core)) continue;
      nearest = place, reach = far;
    }
  }
  return nearest;
}

std::optional<Engine::Rect> Spacing::Above(const Engine::Rect& box, float gap, float most) const {
  const auto hidden = [&](const Engine::Rect& at) {
    return HiddenBy({at.x - gap, at.y - gap, at.w + 2 * gap, at.h + 2 * gap});
  };
  constexpr float rounding = 0.01f;
  Engine::Rect at = box;
  const Taken* t = hidden(at);
  for (int pass = 0; t && pass < 3; pass++) {
    at.y = t->box.Top() + gap + rounding;
    t = hidden(at);
  }
  if (t || at.y - box.y > most) return {};
  return at;
}

}  // namespace Dravo::View
