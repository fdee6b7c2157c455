#pragma once
#include <set>
#include <vector>

#include "sim/base/Deep.h"
#include "sim/base/Vec.h"
#include "sim/world/Names.h"

namespace Dravo::Sim {

// What stores and people on the road remember until the floor ends.
struct Dealings {
  std::set<int> hutsShut;          // the rooms whose store is closed for the rest of the floor
  std::vector<Vec2> chainedDoors;  // the doors of closed stores that have no hut
  Refs<Pickup> robbed;             // the stock that the shopkeeper took back
  float shopCalm = 0;              // until `time` gets here, the shopkeeper does not count another shot
  float monteReady = 0;            // the `time` at which the three cards are shuffled
  float campT = 0;                 // until the rider has made camp
  Ref<Npc> campTent;               // the packed tent that he is putting up
};

}  // namespace Dravo::Sim
