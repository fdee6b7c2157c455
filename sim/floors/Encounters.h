#pragma once
#include "sim/base/Vec.h"
#include "sim/state/Names.h"

// The people and games of an encounter, and what stands around them.
namespace Dravo::Sim {

void PopulateEncounter(World& w, Room& room, Vec2 c);

}  // namespace Dravo::Sim
