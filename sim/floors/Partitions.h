#pragma once
#include "sim/base/Vec.h"
#include "sim/state/Names.h"

// Wall stubs, pits, and whether a room can be walked.
namespace Dravo::Sim {

void Partitions(World& w, Room& room);
bool DigPit(World& w, Room& room, Vec2 p);
bool RoomWalkable(World& w, const Room& room);
// Removes furniture until the room can be walked, but no prop before number `firstProp` of World::props.
void ValidateRoom(World& w, Room& room, size_t firstProp);

}  // namespace Dravo::Sim
