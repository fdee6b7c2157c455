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

}  // namespace Dravo::View
