#pragma once
#include "sim/base/Vec.h"
#include "sim/world/WorldState.h"

namespace Dravo::Sim {

// How the rider gets about, on foot, rolling or on a horse: along slanted walls, and past what would hold him by half a
// step. Everybody else walks by World::Move.
void Stride(World& w, Vec2 delta, Passes passes);

}  // namespace Dravo::Sim
