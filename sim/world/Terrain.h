#pragma once
#include <map>

#include "sim/base/Strings.h"
#include "sim/world/Fires.h"
#include "sim/world/Outline.h"
#include "sim/world/PropGrid.h"
#include "sim/world/TileSet.h"

namespace Dravo::Sim {

// The tiles with water, collected from the hazards at the first query after a change.
class WaterTiles {
 public:
  void Resize(size_t tiles) {
    wet.Resize(tiles);
    deep.Resize(tiles);
    Changed();
  }
  void Changed() { count = -1; }  // water came, went or turned shallow
  bool Wet(int key) const { return wet.Has(key); }
  bool Deep(int key) const { return deep.Has(key); }
  bool AnyDeep() const { return !deep.Empty(); }

 private:
  friend struct WorldState;  // for WetSync, which collects the tiles
  mutable TileSet wet, deep;
  mutable int count = -1;  // the number of hazards at the last update; -1: outdated
};

// What the tiles of a floor are besides floor and wall, and the grids that find what stands on them. Rules read this
// through WorldState (SolidAt, IsPit, Wet ...); only code that digs, floods, lays rails or locks doors writes here.
struct Terrain {
  TileSet lockedDoors, pits;
  std::map<int, Id> railTiles;  // by tile: the picture of its rails
  Fires fires;

  WaterTiles water;
  PropGrid propGrid;
  Outline outline;
};

}  // namespace Dravo::Sim
