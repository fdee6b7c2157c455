/*
 * Narrows rooms with short walls and pits, and takes back whatever spoils the way through. Both
 * are tried on the live map: the tiles are set, the room is flooded from its middle, the counts
 * before and after are compared, and a failure is undone. A second, finer flood asks whether a
 * body of some width gets from the middle to the doorways, past walls and furniture alike. The
 * same test decides how much furniture must go once a room is filled.
 */
#include "sim/floors/Partitions.h"

#include <algorithm>

#include "sim/combat/Hazards.h"
#include "sim/content/BiomeDef.h"
#include "sim/floors/Flood.h"
#include "sim/floors/PropFactory.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Hazard.h"
#include "sim/state/Prop.h"
#include "sim/state/Terrain.h"
#include "sim/world/World.h"

// Wall stubs and pits, and the test that a room can still be walked.
namespace Dravo::Sim {

namespace {

constexpr float WalkerRadius = 0.32f;

// In each, the first row is the lowest.
const std::vector<std::string_view> PitShapes[] = {
    {"###", "###"},   {"##", "##", "##"},    {"####", "####"},      {"####", ".###"},
    {"###.", "####"}, {"##.", "###", "###"}, {".##", "###", "##."}, {"###", "###", ".##"},
};

// Tiles that can be reached from the middle of the room.
int CountReachable(World& w, const Room& room) {
  const IntRect& c = room.cellRect;
  const Flood flood({c.x - 1, c.y - 1, c.w + 2, c.h + 2}, CellOf(room.center),
                    [&](Int2 t) { return w.map->Get(t.x, t.y) == Tile::Floor && !w.IsPit(t.x, t.y); });
  return flood.Count();
}

// Builds a straight piece of wall and returns its tiles.
std::vector<Int2> BuildStub(World& w, const Room& room, bool vertical, int length, int x, int y) {
  std::vector<Int2> built;
  // A vertical stub grows towards the middle of the room: downwards from the top edge, upwards
  // from the bottom one.
  const int step = float(room.rect.y) + float(room.rect.h) * 0.5f < float(y) ? -1 : 1;
  for (int steps = 0; int(built.size()) < length && steps < length + 6; ++steps) {
    const Int2 t = vertical ? Int2{x, y + steps * step} : Int2{x + steps, y};
    // Tiles that are not floor are passed over before the first piece and end the stub after it.
    // With length 4, at most ten tiles are looked at.
    if (w.map->Get(t.x, t.y) != Tile::Floor) {
      if (!built.empty()) break;
      continue;
    }
    const Vec2 p = MiddleOf(t);
    if (!room.Contains(p) || w.NearDoor(room, p, 3.2f) || Dist(p, room.center) < 3.2f || w.OnRails(p, 1.2f, 1.6f))
      break;
    w.map->Set(t.x, t.y, Tile::Wall);
    built.push_back(t);
  }
  return built;
}

bool PitFits(World& w, const Room& room, Int2 t) {
  const Vec2 p = MiddleOf(t);
  if (!room.Contains(p, 2.1f) || w.OnRails(p, 0.7f, 0.7f) || w.NearDoor(room, p, 4) || Dist(p, room.center) < 2.8f) {
    return false;
  }
  for (int j = -2; j <= 2; ++j) {
    for (int i = -2; i <= 2; ++i) {
      if (w.IsPit(t.x + i, t.y + j)) return false;
      const bool close = std::abs(i) <= 1 && std::abs(j) <= 1;
      if (close && w.map->Get(t.x + i, t.y + j) != Tile::Floor) return false;
    }
  }
  const bool propNear = std::any_of(w.props.begin(), w.props.end(), [&](const Prop* prop) {
    const Vec2 off = p - prop->pos;
    return prop->Overlaps(p, 0.95f) || (std::abs(off.x) < 1.3f && off.y > 0 && off.y < 3);
  });
  return !propNear && std::none_of(w.hazards.begin(), w.hazards.end(), [&](const Hazard* h) {
    return h->kind != HazardKind::Pit && DistSq(h->pos, p) < 2.3f;
  });
}

}  // namespace

bool RoomWalkable(World& w, const Room& room) {
  constexpr float cell = 0.5f;
  const IntRect& c = room.cellRect;
  // Counted in half tiles, twice as fine as the map, because WalkerRadius is less than half a tile
  // and gaps beside furniture matter here.
  const Flood flood({2 * c.x, 2 * c.y, 2 * c.w + 1, 2 * c.h + 1},
                    CellOf(w.ClosestFree(room.center, WalkerRadius), cell),
                    [&](Int2 t) { return !w.Blocked(MiddleOf(t, cell), WalkerRadius); });
  for (const Link& link : w.map->links) {
    if ((link.a == room.id || link.b == room.id) && !flood.Reaches(CellOf(link.EntryTo(room.id), cell))) return false;
  }
  // Each square of the flood is a quarter of a tile. A room with an area of 200 needs more than
  // 440 squares, so reaching the doors alone is not enough.
  return float(flood.Count()) * 0.25f > 0.55f * float(room.area);
}

void Partitions(World& w, Room& room) {
  const IntRect& r = room.rect;
  if (r.w < 10 || r.h < 9) return;
  const Biome biome = w.CurBiome().biome;
  const int stubs = int(room.cells.size()) + (biome == Biome::Desert || biome == Biome::Mine ? 0 : 1);
  for (int i = 0; i < stubs; ++i) {
    const bool vertical = w.rng.Chance(0.6f);
    const int length = w.rng.RangeInt(3, 6);
    const int x = w.rng.RangeInt(r.x + 3, r.x + r.w - 3);
    int y = w.rng.RangeInt(r.y + 3, r.y + r.h - 3);
    if (vertical && w.rng.Chance(0.7f)) y = w.rng.Chance(0.5f) ? r.y + r.h - 1 : r.y;
    const int before = CountReachable(w, room);
    const std::vector<Int2> built = BuildStub(w, room, vertical, length, x, y);
    // The count may fall by just the tiles that became wall. With 100 reachable tiles and a stub
    // of 4, 96 must remain; 90 would mean that six more were cut off.
    if (built.empty() || (CountReachable(w, room) == before - int(built.size()) && RoomWalkable(w, room))) continue;
    for (const Int2 t : built) w.map->Set(t.x, t.y, Tile::Floor);
  }
}

bool DigPit(World& w, Room& room, Vec2 at) {
  const std::vector<std::string_view>& shape = w.rng.Pick(PitShapes);
  std::vector<Int2> tiles;
  for (size_t row = 0; row < shape.size(); ++row) {
    for (size_t column = 0; column < shape[row].size(); ++column) {
      if (shape[row][column] == '#') tiles.push_back({FloorInt(at.x) + int(column), FloorInt(at.y) + int(row)});
    }
  }
  // All tiles are tested before the first pit is entered: PitFits refuses a tile with a pit within
  // two tiles, so the shape's own tiles would refuse each other.
  if (!std::all_of(tiles.begin(), tiles.end(), [&](Int2 t) { return PitFits(w, room, t); })) return false;
  const int before = CountReachable(w, room);
  // Only the pit set is changed for the trial, which is what CountReachable reads. The hazards
  // follow after the last test, so undoing means no more than removing the keys.
  for (const Int2 t : tiles) w.terrain->pits.Add(w.map->Key(t.x, t.y));
  if (CountReachable(w, room) != before - int(tiles.size()) || !RoomWalkable(w, room)) {
    for (const Int2 t : tiles) w.terrain->pits.Remove(w.map->Key(t.x, t.y));
    return false;
  }
  for (const Int2 t : tiles) LayHazard(w, HazardKind::Pit, MiddleOf(t), 0.5f);
  return true;
}

// Takes furniture away, the last first, until the room can be walked; but no smith loses his forge before his roof.
// Where that is no help, as around a wide lake, all of it stays.
void ValidateRoom(World& w, Room& room, size_t firstProp) {
  if (RoomWalkable(w, room)) return;
  std::tuple before{w.props, w.carts, w.boats};
  for (int removed = 0; removed < 40 && w.props.size() > firstProp; ++removed) {
    const size_t n = w.props.size();
    // The first half of the test keeps n - 2 from falling below firstProp. Once the roof is gone
    // the forge is an ordinary last prop and can go in the next round.
    const bool smithy = n > firstProp + 1 && w.props[n - 1]->art == "forge" && w.props[n - 2]->art == "leanto";
    TakeAway(w, w.props[smithy ? n - 2 : n - 1]);
    if (RoomWalkable(w, room)) return;
  }
  // TakeAway has refreshed the grid for the shortened list, so it must be refreshed again for the
  // restored one.
  std::tie(w.props, w.carts, w.boats) = std::move(before);
  w.terrain->propGrid.Refresh(w.props);
}

}  // namespace Dravo::Sim
