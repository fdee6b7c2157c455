#pragma once
#include "sim/state/Names.h"

// How a room is filled after its floor has been carved. NewFloor calls Populate for each room, and that calls what a
// room of this type needs. Furniture that closes the way from door to door is removed again (ValidateRoom). All of it
// draws from the floor's generator: another order of calls makes other floors from the same seeds.
namespace Dravo::Sim {

void Populate(World& w, Room& room);

}  // namespace Dravo::Sim
