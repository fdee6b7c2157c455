#include "view/base/Touch.h"

#include <vector>

#include "engine/App.h"
#include "engine/Input.h"

namespace Dravo::View::Touch {

bool InUse() {
  return Engine::IsTouchDevice() && !Engine::TheGamepad().inUse;
}

Finger Pointing() {
  static Vec2 last;
  const std::vector<Engine::Touch> touches = Engine::Touches();
  Finger pointing{last};
  const float tapRadius = 0.03f * float(Engine::TheScreen().h);
  for (const Engine::Touch& touch : touches) {
    const bool near = Length(Vec2(touch.pos) - Vec2(touch.start)) < tapRadius;
    const bool tapped = near && touch.phase == Engine::Phase::Ended;
    // The finger that came down last is the one that points. But a quick tap is not lost when another finger comes down
    // in the same frame.
    const bool isLast = &touch == &touches.back();
    if (isLast ? pointing.tapped && !tapped : !tapped || touch.held) continue;
    pointing = {touch.pos, tapped, !near};
  }
  last = pointing.at;
  return pointing;
}

}  // namespace Dravo::View::Touch
