#pragma once
#include <vector>

#include "sim/base/Strings.h"
#include "sim/base/Vec.h"
#include "sim/state/Names.h"

// The furniture of combat rooms.
namespace Dravo::Sim {

// `cell`: the middle of one of the room's grid cells. `main`: it is the first of them, which may get a track.
void DressCell(World& w, Room& room, Vec2 cell, bool main);
// `clear`: how far the prop keeps from others. `keepLanes`: not on the way from a door to the middle.
bool TryProp(World& w, Room& room, Id kind, Vec2 p, float clear, bool keepLanes);
bool Crowded(const WorldState& w, Id kind, Vec2 p);  // whether such a prop would stand too close to another one
void PlaceHazards(World& w, Room& room, int n);
// Short rows of such props along the walls, up to `runs` of them.
void DecorRun(World& w, Room& room, const std::vector<Id>& kinds, int runs);

}  // namespace Dravo::Sim
