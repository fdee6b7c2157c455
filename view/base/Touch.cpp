#include "view/base/Touch.h"

#include "engine/App.h"
#include "engine/Input.h"

namespace Dravo::View::Touch {

static Finger pointing;

const Finger& Pointing() {
  return pointing;
}

bool InUse() {
  return Engine::IsTouchDevice() && !Engine::TheGamepad().inUse;
}

void Update() {
  pointing = {.at = pointing.at};
  const Engine::Touch* touch = Engine::PointingTouch();
  if (!touch) return;
  const bool near = Length(Vec2(touch->pos) - Vec2(touch->start)) < 0.03f * float(Engine::TheScreen().h);
  pointing = {touch->pos, near && touch->phase == Engine::Phase::Ended, !near};
}

}  // namespace Dravo::View::Touch
