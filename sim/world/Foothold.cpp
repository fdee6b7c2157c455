#include <algorithm>
#include <optional>

#include "sim/floors/Flood.h"
#include "sim/world/FloorMap.h"
#include "sim/world/Navigation.h"
#include "sim/world/Player.h"
#include "sim/world/World.h"

// Where the rider is put down after a fall, a hook, a boat, a bull or a jump on the map. Free ground is not enough: it
// may be an island, a locked store or a gap between props, and he must be able to walk on.
namespace Dravo::Sim {
namespace {

constexpr float Cell = 0.25f;  // of the grid that is searched here: four to a tile's side
constexpr float DoorSearch = 1.2f, Anywhere = 1e4f;

// The part of a room that can be walked from its doorways.
struct WalkableRoom {
  WalkableRoom(const World& w, const Room& room) {
    const IntRect& c = room.cellRect;
    const float r = w.player.r + 0.02f;
    box = {4 * c.x, 4 * c.y, 4 * c.w, 4 * c.h};
    const auto free = [&](Int2 cell) { return !w.Blocked(MiddleOf(cell, Cell), r); };
    for (const Link& link : w.map->links) {
      if (!link.OpensTo(room.id)) continue;
      const std::optional<Int2> start = Nearest(link.EntryTo(room.id), DoorSearch, free);
      if (!start || Reaches(*start)) continue;
      parts.emplace_back(box, *start, free);
    }
  }
  bool Reaches(Int2 cell) const {
    return std::any_of(parts.begin(), parts.end(), [cell](const Flood& part) { return part.Reaches(cell); });
  }
  template <class Fits>
  std::optional<Int2> Nearest(Vec2 p, float within, const Fits& fits) const {
    std::optional<Int2> best;
    float bestSq = within * within;
    for (int y = box.y; y < box.y + box.h; ++y) {
      for (int x = box.x; x < box.x + box.w; ++x) {
        const float sq = DistSq(MiddleOf({x, y}, Cell), p);
        if (sq >= bestSq || !fits(Int2{x, y})) continue;
        best = {x, y};
        bestSq = sq;
      }
    }
    return best;
  }

  IntRect box;
  std::vector<Flood> parts;
};

}  // namespace

Vec2 World::Foothold(Vec2 p) {
  const Vec2 near = ClosestFree(p, player.r);
  const bool free = !Blocked(near, player.r);
  const int id = map->RoomAt(p);
  if (id >= 0 && !map->rooms[size_t(id)].doors.empty()) {
    const WalkableRoom room(*this, map->rooms[size_t(id)]);
    const auto reached = [&](Int2 cell) { return room.Reaches(cell); };
    if (free && room.Nearest(near, 1.5f * Cell, reached)) return near;
    const auto clear = [&](Int2 cell) { return reached(cell) && !LootNear(MiddleOf(cell, Cell)); };
    std::optional<Int2> cell = room.Nearest(p, Anywhere, clear);
    if (!cell) cell = room.Nearest(p, Anywhere, reached);
    if (cell) return MiddleOf(*cell, Cell);
  }
  if (free) return near;
  // Between rooms, or in a lake that is wider than ClosestFree searches: the path finding grid reaches farther.
  NavSync(*this);
  const int node = NavNear(*this, NavClass(player.r), p, 40);
  return node < 0 ? near : NavPoint(*this, node);
}

}  // namespace Dravo::Sim
