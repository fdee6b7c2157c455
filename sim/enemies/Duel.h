#pragma once
#include "sim/base/Deep.h"
#include "sim/base/Vec.h"
#include "sim/enemies/Moves.h"
#include "sim/world/Names.h"

namespace Dravo::Sim {

// What the fight with a floor's boss remembers.
struct Duel {
  // How often the rider had been hurt as the boss appeared. If he is not hurt again, the fight is flawless.
  int woundsBefore = 0;
  int lastMove = Move::Idle;
  Ref<Ally> agent;   // the ally whom the boss may attack instead of the player
  Ref<Ally> quarry;  // the agent, if this move is aimed at him; none: the player. The last boss has Voss::quarry
  static constexpr int NoneYet = -99;
  int moveATickAgo = NoneYet;  // the boss's move a tick ago: as he begins a new one, his quarry is drawn
  // Where the last boss fetches his weapons. It stands here because the floor is furnished before World::voss exists.
  Vec2 vossCrates;
};

}  // namespace Dravo::Sim
