#pragma once
#include "sim/base/Vec.h"
#include "sim/state/Names.h"
#include "sim/state/WorldState.h"

// How the player gets about, and where he is put down. All others move by World::Move.
namespace Dravo::Sim {

// On foot, rolling or on a horse. `passes`: what does not stop him now, such as pits while he rolls.
void MovePlayer(World& w, Vec2 delta, Passes passes);
Vec2 ClosestWalkable(World& w, Vec2 p);  // the nearest place from which he can walk on to a doorway

}  // namespace Dravo::Sim
