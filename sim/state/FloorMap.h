#pragma once
#include <cstdint>
#include <vector>

#include "sim/base/Vec.h"
#include "sim/content/Kinds.h"
#include "sim/state/Room.h"

// The ground plan of one floor. Tile (x, y) covers the unit square from (x, y); y grows upward.
namespace Dravo::Sim {

struct FloorMap {
  int w = 0, h = 0;
  std::vector<Tile> tiles;
  std::vector<int16_t> roomOf;  // by tile: the id of its room; -1: none
  std::vector<Room> rooms;      // a room's id is its index
  std::vector<Link> links;
  int startRoom = 0, bossRoom = 0;  // without a boss, bossRoom is the first room
  Biome biome = Biome::Desert;
  int gridW = 0, gridH = 0;                     // cells of the coarse grid on which rooms are laid out
  static constexpr int CellW = 20, CellH = 16;  // tiles of such a cell
  static Int2 MiddleOfCell(Int2 cell) { return {cell.x * CellW + CellW / 2, cell.y * CellH + CellH / 2}; }
  uint32_t serial = NextSerial();  // differs from map to map, while a new map may have the address of an old one
  uint32_t changes = 0;            // how often a tile has changed

  bool Inside(int x, int y) const { return x >= 0 && y >= 0 && x < w && y < h; }
  int Key(int x, int y) const { return x + y * w; }
  int Key(Vec2 p) const { return Key(FloorInt(p.x), FloorInt(p.y)); }
  Tile Get(int x, int y) const { return Inside(x, y) ? tiles[size_t(Key(x, y))] : Tile::Void; }
  Tile Get(Vec2 p) const { return Get(FloorInt(p.x), FloorInt(p.y)); }
  void Set(int x, int y, Tile tile) {
    if (!Inside(x, y)) return;
    tiles[size_t(Key(x, y))] = tile;
    ++changes;
  }
  int RoomAt(Vec2 p) const;
  Room* OpenSecret(Link& link);  // opens a sealed doorway and returns the room behind it; none: it was open

  // No copies: the rooms would still point at the old map.
  FloorMap() = default;
  FloorMap(const FloorMap&) = delete;
  FloorMap& operator=(const FloorMap&) = delete;

 private:
  static uint32_t NextSerial();
};

}  // namespace Dravo::Sim
