#pragma once
#include "sim/base/Deep.h"
#include "sim/base/Vec.h"
#include "sim/world/Names.h"

namespace Dravo::Sim {

// What the fight with a floor's boss remembers.
struct Duel {
  int hitsAt = 0;     // the run's hits when he appeared
  int lastMove = -9;  // the most recent one
  Ref<Ally> rival;    // whom he may attack instead of the player
  Ref<Ally> quarry;   // whom he does attack in this move; none: the player
  static constexpr int NotDrawn = -99;
  int drawnFor = NotDrawn;  // the move for which that was drawn
  Vec2 vossCrates;          // where the last boss fetches his weapons
};

}  // namespace Dravo::Sim
