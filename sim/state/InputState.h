#pragma once
#include "sim/base/Vec.h"

namespace Dravo::Sim {

// The player's input for one tick, from whatever device, or from the bot.
struct InputState {
  Vec2 move;                               // longer than 1 counts as 1
  Vec2 aimPoint;                           // in the world
  bool fire = false, firePressed = false;  // the trigger is down; it went down since the last tick
  bool stickFires = false;  // the touch stick that aims is the trigger, too: held out, it presses anew for each shot
  bool dodge = false;       // he rolls, or boards and leaves carts and boats
  bool reload = false, dynamite = false, utility = false, interact = false;
  bool next = false, prev = false;  // the next weapon, the one before
  int slot = 0;                     // the weapon to take, from 1; 0: none
  bool readsCard = false;           // he has not pressed the boss's card away yet: the boss's entrance waits
};

}  // namespace Dravo::Sim
