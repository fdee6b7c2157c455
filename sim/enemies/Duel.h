#pragma once
#include "sim/base/Deep.h"
#include "sim/base/Vec.h"
#include "sim/enemies/Moves.h"
#include "sim/world/Names.h"

namespace Dravo::Sim {

// What the fight with a floor's boss remembers.
struct Duel {
  int woundsBefore = 0;  // the rider's, when the boss appeared: without another one it is flawless
  int lastMove = Move::Idle;
  Ref<Ally> rival;   // whom he may attack instead of the player
  Ref<Ally> quarry;  // whom he does attack in this move; none: the player. The last boss has Voss::quarry instead
  static constexpr int NoneYet = -99;
  int moveATickAgo = NoneYet;  // his move a tick ago: the quarry is drawn as he begins one, and as he appears
  Vec2 vossCrates;             // where the last boss fetches his weapons: the floor is furnished before there is a Voss
};

}  // namespace Dravo::Sim
