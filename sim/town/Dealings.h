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
  Refs<Pickup> robbed;  // the stock that the shop keeper took back
  float shopCalm = 0, monteReady = 0;
  float campT = 0;
  Ref<Npc> campN;
};

}  // namespace Dravo::Sim
