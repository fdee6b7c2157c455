#pragma once
#include <map>

#include "sim/base/Text.h"
#include "sim/world/Fires.h"
#include "sim/world/PropGrid.h"
#include "sim/world/TileSet.h"

namespace Dravo::Sim {

// What the tiles of a floor are besides floor and wall, and what finds the things that stand on them. The rules ask
// WorldState::Solid, IsPit, Wet and their like; who digs, floods, lays rails or locks a door writes here.
struct Terrain {
  TileSet lockedDoors, pits;
  std::map<int, Id> railTiles;
  Fires fires;

  // What hazards and props say, gathered when somebody asks
  mutable TileSet wetTiles, deepTiles;
  mutable int wetCount = -1;  // -1: water came, went or changed
  mutable PropGrid propGrid;
};

}  // namespace Dravo::Sim
