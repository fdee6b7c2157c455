#pragma once
#include <vector>

#include "sim/town/TownLife.h"

// People in houses: they go from one thing to do to the next, and a couple dances.
namespace Dravo::Sim::Town {

// Sends a person from waypoint to waypoint, round and round. He starts at the first one.
void StartRound(World& w, Npc* n, Doing walk, float speed, std::vector<TownLife::Waypoint> waypoints);
void UpdateRounds(World& w);

}  // namespace Dravo::Sim::Town
