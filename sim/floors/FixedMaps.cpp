/*
 * Builds the maps whose rooms are set by hand: the town, the outskirts and the tutorial. Town
 * writes its tiles itself and then calls Walls. The other two only list rooms and links on the
 * coarse grid and leave the tiles to Build, with a generator made from the seed. Rooms are known
 * by their index, so the order of the Add calls fixes the numbers used by Join and bossRoom.
 */
#include "sim/floors/FixedMaps.h"

#include "sim/content/Town.h"
#include "sim/floors/Carve.h"
#include "sim/floors/Layout.h"

// The maps that are always the same.
namespace Dravo::Sim::FloorGen {

namespace {

// Leaves tiles and roomOf alone; Town sizes both before it writes to them.
std::unique_ptr<FloorMap> Blank(int w, int h, Biome biome) {
  auto map = std::make_unique<FloorMap>();
  map->w = w;
  map->h = h;
  map->gridW = GridW;
  map->gridH = GridH;
  map->biome = biome;
  return map;
}

// The id is the index in map.rooms. Finish with the returned reference before the next Add, which
// may move the rooms. Each room points back to the map, so the map must keep its address.
Room& Add(FloorMap& map, RoomType type, RoomShape shape, std::vector<Int2> cells) {
  Room& room = map.rooms.emplace_back();
  room.id = int(map.rooms.size()) - 1;
  room.map = &map;
  room.type = type;
  room.shape = shape;
  room.cells = std::move(cells);
  room.secret = type == RoomType::Secret;
  return room;
}

// Only `b` is tested, so pass a secret room second. Its link is listed in the map, but neither
// room names the other as a neighbour.
void Join(FloorMap& map, int a, int b, Int2 cellA, Int2 cellB) {
  const bool sealed = map.rooms[size_t(b)].secret;
  map.links.push_back({a, b, cellA, cellB, {}, sealed, false});
  if (sealed) return;
  map.rooms[size_t(a)].links.push_back(b);
  map.rooms[size_t(b)].links.push_back(a);
}

// A room of the town: its rectangle is floor, and that of a building has a doorway below.
Room& AddRect(FloorMap& map, IntRect rect, Id interior) {
  Room& room = Add(map, RoomType::Start, RoomShape::Rect, {{rect.x / CellW, rect.y / CellH}});
  room.interior = interior;
  room.cleared = room.visited = room.discovered = true;
  const auto lay = [&](int x, int y) {
    map.Set(x, y, Tile::Floor);
    map.roomOf[size_t(map.Key(x, y))] = int16_t(room.id);
  };
  for (int y = rect.y; y < rect.y + rect.h; ++y) {
    for (int x = rect.x; x < rect.x + rect.w; ++x) lay(x, y);
  }
  if (!interior.empty()) {
    // Two tiles in the middle, one row below: x = 10 and w = 8 give 13 and 14. They belong to the
    // room but not to its rect or area.
    lay(rect.x + rect.w / 2 - 1, rect.y - 1);
    lay(rect.x + rect.w / 2, rect.y - 1);
  }
  room.rect = rect;
  room.cellRect = {rect.x - 2, rect.y - 2, rect.w + 4, rect.h + 4};
  room.area = rect.w * rect.h;
  room.center = {float(rect.x) + float(rect.w) / 2, float(rect.y) + float(rect.h) / 2};
  return room;
}

}  // namespace

std::unique_ptr<FloorMap> Town() {
  auto map = Blank(Sim::Town::MapW, Sim::Town::MapH, Biome::Town);
  map->tiles.assign(size_t(map->w) * size_t(map->h), Tile::Void);
  map->roomOf.assign(map->tiles.size(), -1);
  // The street's own middle is replaced by the place where the town starts.
  AddRect(*map, Sim::Town::Street, {}).center = Sim::Town::TownStart;
  for (const Sim::Town::Lot& lot : Sim::Town::Lots) {
    AddRect(*map, lot.inside, lot.id);
    if (lot.id != Town::House::Sheriff) continue;
    // The wall of the sheriff's jail.
    const int x = lot.inside.x + lot.inside.w - 7;
    for (int y = lot.inside.y + 6; y < lot.inside.y + lot.inside.h; ++y) {
      map->Set(x, y, Tile::Wall);
      map->roomOf[size_t(map->Key(x, y))] = -1;
    }
  }
  // Comes last, when all floor is laid.
  Walls(*map);
  return map;
}

std::unique_ptr<FloorMap> Outskirts(uint64_t seed) {
  auto map = Blank(GridW * CellW, GridH * CellH, Biome::Desert);
  Room& road = Add(*map, RoomType::Start, RoomShape::Rect, {{1, 3}, {2, 3}});
  road.insetX = 8;
  road.insetY = 1;
  Room& field = Add(*map, RoomType::Boss, RoomShape::Chamfer,
                    {{3, 2}, {4, 2}, {5, 2}, {3, 3}, {4, 3}, {5, 3}, {3, 4}, {4, 4}, {5, 4}});
  field.insetX = 10;
  field.insetY = 8;
  Join(*map, 0, 1, {2, 3}, {3, 3});
  map->bossRoom = 1;
  // The same seed gives the same map.
  Rng rng(seed ^ 0xF1A);
  Build(*map, rng);
  return map;
}

std::unique_ptr<FloorMap> Tutorial(uint64_t seed) {
  auto map = Blank(GridW * CellW, GridH * CellH, Biome::Desert);
  Add(*map, RoomType::Start, RoomShape::Chamfer, {{0, 3}});
  Add(*map, RoomType::Combat, RoomShape::Chamfer, {{1, 3}});
  Add(*map, RoomType::Combat, RoomShape::Chamfer, {{2, 3}});
  Add(*map, RoomType::Treasure, RoomShape::Chamfer, {{3, 3}});
  Add(*map, RoomType::Shop, RoomShape::Rect, {{4, 3}});
  Add(*map, RoomType::Boss, RoomShape::Round, {{5, 3}, {6, 3}, {5, 4}, {6, 4}});
  Add(*map, RoomType::Secret, RoomShape::Cave, {{3, 2}});
  // Rooms 0 to 5 start at cells {0, 3} to {5, 3}, so i serves as both room and column. A room
  // added in between would break this.
  for (int i = 0; i < 5; ++i) Join(*map, i, i + 1, {i, 3}, {i + 1, 3});
  Join(*map, 3, 6, {3, 3}, {3, 2});
  map->bossRoom = 5;
  Rng rng(seed ^ 0x7074);
  Build(*map, rng);
  return map;
}

}  // namespace Dravo::Sim::FloorGen
