#pragma once
#include <memory>
#include <stdexcept>
#include <vector>

#include "sim/state/FloorMap.h"

// Floors are made in two halves. This is the first: from a seed it lays out rooms on a coarse grid, joins them by doors
// and has Carve.h carve the tiles, without a world. The second half, Populate.h, fills them:
// NewFloor (Setup.h) asks for a map, empties the world of the old floor, and hands each room to Populate.
//
// What must hold:
// - The same seed gives the same floor. One more random draw changes every floor: new features take a generator of
//   their own, as the encounters do.
// - Every room can be walked from door to door, also by a wide body. Ways.cpp comes last and clears what blocks.
namespace Dravo::Sim::FloorGen {

inline constexpr int CellW = FloorMap::CellW, CellH = FloorMap::CellH;  // a cell of the coarse grid, in tiles
inline constexpr int GridW = 8, GridH = 7;                              // the grid, in cells

struct Failed : std::runtime_error {
  Failed() : std::runtime_error("FloorGen failed") {}
};

struct FloorRequest {
  uint64_t seed = 0;
  int floor = 0;
  Biome biome = Biome::Desert;
  RoomShape bossShape = RoomShape::Round;
  bool extraShop = false;
  bool extraEncounter = false, encounter = false;  // each of them adds a room with an encounter
};
std::unique_ptr<FloorMap> Generate(const FloorRequest& request);  // throws Failed

// For every room, how many open doorways lie on the way to it from the room `from`; 99: there is no way.
std::vector<int> Hops(const FloorMap& map, int from);

}  // namespace Dravo::Sim::FloorGen
