#include "view/base/Touch.h"

#include "engine/App.h"
#include "engine/Input.h"

namespace Dravo::View::Touch {

bool InUse() {
  return Engine::IsTouchDevice() && !Engine::TheGamepad().inUse;
}

Finger Pointing() {
  static Vec2 last;
  const std::optional<Engine::Touch> touch = Engine::PointingTouch();
  if (!touch) return {last};
  last = touch->pos;
  const bool near = Length(Vec2(touch->pos) - Vec2(touch->start)) < 0.03f * float(Engine::TheScreen().h);
  return {last, near && touch->phase == Engine::Phase::Ended, !near};
}

}  // namespace Dravo::View::Touch
