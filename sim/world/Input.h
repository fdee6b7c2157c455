#pragma once
#include "sim/base/Vec.h"

namespace Dravo::Sim {

// What goes into a tick, from whatever hand: a keyboard, a gamepad, a thumb or a machine that plays.
struct InputState {
  Vec2 move;  // scaled down to length 1 where it is longer
  Vec2 aim;   // a point in the world, not a direction
  bool fire = false, firePressed = false;
  bool lowered = false;  // the trigger was let go of while the world stood still: what was drawn is not loosed
  bool dodge = false, reload = false, dynamite = false, utility = false, interact = false;
  bool next = false, prev = false;
  int slot = 0;  // from 1; 0: none
};

}  // namespace Dravo::Sim
