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
