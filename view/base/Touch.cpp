#include "view/base/Touch.h"

#include "engine/App.h"
#include "engine/Input.h"

namespace Dravo::View::Touch {

static Finger first;

const Finger& First() {
  return first;
}

void Update() {
  first = {.at = first.at};
  if (Engine::Touches().empty()) return;
  const Engine::Touch& touch = Engine::Touches().front();
  const bool near = Length(Vec2(touch.pos) - Vec2(touch.start)) < 0.03f * float(Engine::TheScreen().h);
  first = {touch.pos, near && touch.phase == Engine::Phase::Ended, !near};
}

}  // namespace Dravo::View::Touch
