#pragma once
#include <algorithm>
#include <cstdint>
#include <map>
#include <vector>

#include "sim/base/Deep.h"
#include "sim/base/Strings.h"
#include "sim/state/Names.h"
#include "sim/state/Outline.h"
#include "sim/state/PropGrid.h"

namespace Dravo::Sim {

// Tiles of a floor, by key x + y * width. Asked in the innermost loops, so a byte a tile; the keys stand in the order
// in which they came.
class TileSet {
 public:
  void Resize(size_t tiles) {
    has.assign(tiles, 0);
    keys.clear();
  }
  bool Has(int key) const { return size_t(key) < has.size() && has[size_t(key)] != 0; }
  bool Empty() const { return keys.empty(); }
  const std::vector<int>& Keys() const { return keys; }

  void Add(int key) {
    if (size_t(key) >= has.size() || has[size_t(key)]) return;
    has[size_t(key)] = 1;
    keys.push_back(key);
  }
  void Remove(int key) {
    if (!Has(key)) return;
    has[size_t(key)] = 0;
    keys.erase(std::find(keys.begin(), keys.end(), key));
  }
  void Clear() {
    for (const int key : keys) has[size_t(key)] = 0;
    keys.clear();
  }

 private:
  std::vector<uint8_t> has;
  std::vector<int> keys;
};

// The fires of this tick, so that not every patch of oil has to search all hazards. During a tick new hazards are only
// added at the end of their list: Current looks at those that have come since its last call.
class Fires {
 public:
  bool wood = false;  // a prop may be burning; false saves the search for it

  void Restart() {
    burning.clear();
    checked = 0;
  }
  void Add(const Hazard& h) { burning.push_back(&h); }
  const std::vector<const Hazard*>& Current(const Refs<Hazard>& hazards);

 private:
  std::vector<const Hazard*> burning;
  size_t checked = 0;  // how many hazards Current has looked at
};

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
