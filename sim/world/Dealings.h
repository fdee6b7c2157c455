#pragma once
#include <set>
#include <vector>

#include "sim/base/Deep.h"
#include "sim/base/Vec.h"
#include "sim/world/Names.h"

namespace Dravo::Sim {

// What stores and people on the road remember until the floor ends.
struct Dealings {
  std::set<int> hutsShut;  // by room
  std::vector<Vec2> chainedDoors;
  Refs<Pickup> robbed;   // the stock that the shopkeeper took back
  float shopCalm = 0;    // until then another shot in the store is not counted
  float monteReady = 0;  // when the cards are shuffled
  float campT = 0;       // while the rider makes camp
  Ref<Npc> campTent;     // still packed, until it is put up
};

}  // namespace Dravo::Sim
