#include "view/base/Touch.h"

#include "engine/App.h"
#include "engine/Input.h"

namespace Dravo::View::Touch {

bool InUse() {
  return Engine::IsTouchDevice() && !Engine::TheGamepad().inUse;
}

Finger Pointing() {
  static Vec2 last;
  Finger pointing{last};
  const float tapRadius = Engine::TapSlack * float(Engine::TheScreen().h);
  for (const Engine::Touch& touch : Engine::Touches()) {
    const bool near = Length(touch.pos - touch.start) < tapRadius;
    const bool tapped = near && touch.phase == Engine::Phase::Ended && !touch.rests;
    // The finger that came down last is the one that points, unless another finger taps in this frame.
    if (tapped || !pointing.tapped) pointing = {touch.pos, tapped, !near};
  }
  last = pointing.at;
  return pointing;
}

}  // namespace Dravo::View::Touch
