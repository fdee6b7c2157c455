#pragma once
#include <vector>

#include "sim/town/Furnish.h"

// People who walk from door to door and stay indoors for a while.
namespace Dravo::Sim::Town {

void SendOnErrands(World& w);  // once, when the street is put up
void UpdateErrands(World& w);
void DropPassenger(World& w, Vec2 coach);          // one of those who are indoors steps out of the coach
std::vector<Area> Footpaths(const WorldState& w);  // from the road to every door

}  // namespace Dravo::Sim::Town
