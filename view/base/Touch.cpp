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
  for (const Engine::Touch& touch : touches) {
    const bool near = Length(Vec2(touch.pos) - Vec2(touch.start)) < 0.03f * float(Engine::TheScreen().h);
    const bool tapped = near && touch.phase == Engine::Phase::Ended;
    // The last finger that came down points. A quick tap counts also when another one came down meanwhile.
    const bool isLast = &touch == &touches.back();
    if (isLast ? pointing.tapped && !tapped : !tapped || touch.held) continue;
    pointing = {touch.pos, tapped, !near};
  }
  last = pointing.at;
  return pointing;
}

}  // namespace Dravo::View::Touch
