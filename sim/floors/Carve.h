#pragma once
#include "sim/base/Rng.h"
#include "sim/state/Names.h"

// From rooms and links on the coarse grid to tiles.
namespace Dravo::Sim::FloorGen {

void Build(FloorMap& map, Rng& rng);  // carves the rooms and links that the map lists, and raises walls around them
void Walls(FloorMap& map);

}  // namespace Dravo::Sim::FloorGen
