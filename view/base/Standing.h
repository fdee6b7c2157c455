#pragma once
#include "view/base/Common.h"

namespace Dravo::View {

// Where words over the game stand. They have a place of their own; only if that one is off the picture, or lies on the
// very thing that they speak of, they take their second one. They choose as they appear and keep to it until they are
// gone: what moves, blinks or waits for room cannot be read. What lies behind them shows through.
class Standing {
 public:
  // All in the same units. `about`: what they speak of, if one sees it.
  const Engine::Rect& Choose(const Engine::Rect& own, const Engine::Rect& second, const Engine::Rect& page,
                             const Engine::Rect& about = {}) {
    const bool inside = own.x >= page.x && own.y >= page.y && own.Right() <= page.Right() && own.Top() <= page.Top();
    const bool hides = about.w > 0 && own.Touches(about);
    if (place == Nowhere) place = inside && !hides ? Own : Second;
    return place == Own ? own : second;
  }
  bool OnSecond() const { return place == Second; }
  void Gone() { place = Nowhere; }

 private:
  enum : uint8_t { Nowhere, Own, Second } place = Nowhere;
};

}  // namespace Dravo::View
