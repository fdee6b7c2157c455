#pragma once
#include "sim/base/Vec.h"
#include "sim/world/WorldState.h"

namespace Dravo::Sim {

// Moves the player, on foot, rolling or on a horse: he slides along slanted walls and goes around what stops him.
// Everybody else moves by World::Move. `passes`: what does not stop him now, such as pits while he rolls.
void Stride(World& w, Vec2 delta, Passes passes);

}  // namespace Dravo::Sim
