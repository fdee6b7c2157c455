#include "view/base/Spacing.h"

#include <algorithm>
#include <cmath>

namespace Dravo::View {

int Spacing::Hides(const Engine::Rect& box) const {
  int worth = 0;
  for (const Taken& t : taken) worth += t.box.Touches(box) ? t.worth : 0;
  return worth;
}

Engine::Rect Spacing::Inside(Engine::Rect box) const {
  box.x = Clamp(box.x, page.x, std::max(page.x, page.Right() - box.w));
  box.y = Clamp(box.y, page.y, std::max(page.y, page.Top() - box.h));
  return box;
}

Spacing::Choice Spacing::Choose(std::span<const Engine::Rect> places, size_t now) const {
  Choice best{now, Inside(places[now])};
  int fewest = Hides(best.box);
  for (size_t i = 0; i < places.size() && fewest > 0; i++) {
    const Engine::Rect box = Inside(places[i]);
    const int hidden = Hides(box);
    if (hidden < fewest) fewest = hidden, best = {i, box};
  }
  return best;
}

std::optional<Engine::Rect> Spacing::Place(Engine::Rect box, float reach, bool rises) {
  const float low = page.y, high = page.Top() - box.h;
  if (high < low || box.w > page.w) return {};
  const float wish = Clamp(box.y, low, high);
  box.x = Inside(box).x;
  std::vector<float> heights{wish};
  for (const auto& [other, worth] : taken) {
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

std::optional<Spacing::Choice> Spacing::PlaceOne(std::span<const Engine::Rect> places, float reach) {
  for (size_t i = 0; i < places.size(); i++) {
    if (const std::optional<Engine::Rect> box = Place(places[i], reach)) return Choice{i, *box};
  }
  return {};
}

}  // namespace Dravo::View
