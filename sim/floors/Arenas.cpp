/*
 * Furnishes a boss's room from a table of plans keyed by the boss's name. DressArena looks up the
 * plan, has Pattern lay out the cover as shares of half the room, and scales those shares around
 * the given centre. Ponds go down first, then cover, then the props along the edge, because the
 * later steps test for water already laid. Spots that turn out blocked are dropped, not moved, so
 * a room can end up with less than its plan lists.
 */
#include "sim/floors/Arenas.h"

#include <algorithm>

#include "sim/floors/Lakes.h"
#include "sim/floors/PropFactory.h"
#include "sim/floors/Themes.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Hazard.h"
#include "sim/world/World.h"

// Where bosses fight.
namespace Dravo::Sim {

// Returns null for a name without a row. The table is static, so the pointer stays valid. Every
// row needs at least one kind of cover, because DressArena takes the index modulo the size of that
// list.
const ArenaPlan* ArenaOf(std::string_view boss) {
  using enum RoomShape;
  using enum ArenaPlan::Layout;
  // By boss: the shape, where cover stands, what cover, what stands at the edge, how many pools. The last boss's row is
  // only for the developer panel: his own floor is furnished by LastStop.cpp.
  static const std::map<std::string_view, ArenaPlan> arenas{
      {"boss_bandit", {Round, Four, {"rock"}, "cactus", 0}},
      {"boss_prophet", {Chamfer, Ring, {"rock", "rockpile"}, "deadtree", 0}},
      {"boss_tutor", {Round, Four, {"crate"}, {}, 0}},
      {"boss_voss", {Rect, Open, {"crate"}, {}, 0}},
      {"boss_marshal", {Rect, Rows, {"crate", "barrel"}, {}, 0}},
      {"boss_dentist", {Chamfer, Scatter, {"table"}, {}, 0}},
      {"boss_bear", {Cave, Scatter, {"stump", "bush", "rock"}, "pine", 0}},
      {"boss_trapper", {Round, Crossed, {"stump", "crate"}, "bush", 0}},
      {"boss_colonel", {Rect, Wall, {"hay", "haystack"}, {}, 0}},
      {"boss_lady", {Chamfer, Center, {"table", "barrel"}, "cotton", 0}},
      {"boss_baron", {Rect, Diagonal, {"crate", "barrel"}, {}, 0}},
      {"boss_chief", {Chamfer, Ring, {"barrel", "crate"}, "lanternpost", 0}},
      {"boss_miner", {Cave, Scatter, {"rock", "rockpile", "crate"}, {}, 0}},
      {"boss_powder", {Round, Crossed, {"tnt", "crate"}, {}, 0}},
      {"boss_rustler", {Chamfer, Diagonal, {"wagon", "hay"}, "cactus", 0}},
      {"boss_bison", {Round, Open, {"rock"}, "deadtree", 0}},
      {"boss_madame", {Round, Four, {"stump", "barrel"}, "bush", 2}},
      {"boss_gator", {Cave, Open, {"stump"}, "bush", 4}},
      {"boss_general", {Rect, Rows, {"barrelrow", "crate"}, {}, 0}},
      {"boss_sergeant", {Chamfer, Wall, {"crate", "barrel"}, {}, 0}},
  };
  const auto arena = arenas.find(boss);
  return arena == arenas.end() ? nullptr : &arena->second;
}

namespace {

// The places of cover, as shares of half the room.
std::vector<Vec2> Pattern(Rng& rng, ArenaPlan::Layout layout) {
  // Open matches no branch and so gives no points: such an arena has no cover in the middle.
  std::vector<Vec2> points;
  if (layout == ArenaPlan::Wall) {
    // The gap between -0.2 and 0.2 leaves a way through the wall: in a room 20 wide it is 4 units
    // from point to point.
    for (const float x : {-0.52f, -0.36f, -0.2f, 0.2f, 0.36f, 0.52f}) points.push_back({x, rng.Range(-0.04f, 0.04f)});
  } else if (layout == ArenaPlan::Ring) {
    // Six points 60 degrees apart, starting at 30, on a slightly flattened ring. The first is
    // about {0.45, 0.25}.
    for (int i = 0; i < 6; ++i) {
      const Vec2 way = Rot({1, 0}, 30 + 60 * float(i));
      points.push_back({0.52f * way.x, 0.5f * way.y});
    }
  } else if (layout == ArenaPlan::Four) {
    points = {{-0.44f, -0.4f}, {0.44f, -0.4f}, {-0.44f, 0.4f}, {0.44f, 0.4f}};
  } else if (layout == ArenaPlan::Rows) {
    for (const float y : {-0.42f, 0.42f}) {
      for (const float x : {-0.5f, 0.f, 0.5f}) points.push_back({x, y});
    }
  } else if (layout == ArenaPlan::Crossed) {
    points = {{0, 0.52f}, {0, -0.52f}, {-0.55f, 0}, {0.55f, 0}};
  } else if (layout == ArenaPlan::Center) {
    // The inner two stand close to the middle on purpose: DressArena exempts this layout from its
    // clearance there.
    points = {{-0.14f, 0}, {0.14f, 0}, {-0.55f, -0.4f}, {0.55f, 0.4f}};
  } else if (layout == ArenaPlan::Scatter) {
    for (int i = 0; i < 7; ++i) {
      const float x = rng.Range(-0.62f, 0.62f);
      const float y = rng.Range(-0.6f, 0.6f);
      points.push_back({x, y});
    }
  } else if (layout == ArenaPlan::Diagonal) {
    // s picks which way the diagonal leans. With s = 1 the line runs from {-0.5, -0.4} to {0.5,
    // 0.4}, and the two extra points fill the other corners, {-0.45, 0.42} and {0.45, -0.42}.
    const float s = rng.Chance(0.5f) ? 1.f : -1.f;
    for (const float x : {-0.5f, -0.25f, 0.25f, 0.5f}) points.push_back({x, 0.8f * s * x});
    points.push_back({-0.45f, 0.42f * s});
    points.push_back({0.45f, -0.42f * s});
  }
  return points;
}

// Tests a square around each water hazard's middle, reaching 0.9 along both axes, so props keep
// some distance from the bank as well.
bool WaterAt(const WorldState& w, Vec2 p) {
  return std::any_of(w.hazards.begin(), w.hazards.end(), [&](const Hazard* h) {
    return h->kind == HazardKind::Water && std::abs(h->pos.x - p.x) < 0.9f && std::abs(h->pos.y - p.y) < 0.9f;
  });
}

void Pond(World& world, Room& room, Vec2 at, int wide, int high) {
  for (int i = 0; i < wide; ++i) {
    for (int j = 0; j < high; ++j) {
      // Snaps to the middles of tiles: at.x = 10.3 with wide = 3 gives 8.5, 9.5 and 10.5.
      const Vec2 p{std::floor(at.x - float(wide) * 0.5f) + 0.5f + float(i),
                   std::floor(at.y - float(high) * 0.5f) + 0.5f + float(j)};
      const bool corner = (i == 0 || i == wide - 1) && (j == 0 || j == high - 1);
      // Dropping most corners rounds the pond. The draw comes before the tests of the place, so
      // the number of draws here depends on wide and high alone, not on what is in the way.
      if (corner && world.rng.Chance(0.6f)) continue;
      // Each tile is judged by itself, so a pond may come out ragged or not at all. Doors, rails,
      // props and the middle of the room stay dry.
      if (!room.Contains(p, 1) || world.NearDoor(room, p, 2.4f) || world.PropAt(p, 0.4f) ||
          world.OnRails(p, 0.5f, 0.5f) || Dist(p, room.center) < 2.5f || world.map->Get(p) != Tile::Floor) {
        continue;
      }
      LayWater(world, p, false);
    }
  }
}

}  // namespace

void DressArena(World& world, Room& room, Vec2 c) {
  const ArenaPlan* plan = ArenaOf(world.floorBoss);
  // A floor boss without a plan gets the bandit's, so that row must stay in the table.
  const ArenaPlan& arena = plan ? *plan : *ArenaOf("boss_bandit");
  const Vec2 half{float(room.rect.w) / 2, float(room.rect.h) / 2};
  const std::vector<Vec2> pattern = Pattern(world.rng, arena.layout);

  for (int i = 0; i < arena.pools; ++i) {
    const float jitter = world.rng.Range(-25, 25);
    // Without cover the pools may lie anywhere from a quarter to 0.6 of the way out. Otherwise
    // they go to 0.68, outside most cover.
    const float reach = arena.layout == ArenaPlan::Open ? world.rng.Range(0.25f, 0.6f) : 0.68f;
    const Vec2 way = Rot({1, 0}, float(i) * 360 / float(arena.pools) + jitter);
    const int wide = world.rng.RangeInt(2, 5);
    const int high = world.rng.RangeInt(2, 4);
    Pond(world, room, c + Vec2{half.x * way.x, half.y * way.y} * reach, wide, high);
  }
  size_t placed = 0;
  for (const Vec2 f : pattern) {
    const Vec2 p = c + Vec2{half.x * f.x, half.y * f.y};
    // Keeps the middle open, except in the layout that puts its cover there.
    if (Dist(p, c) < 2.2f && arena.layout != ArenaPlan::Center) continue;
    if (!world.FreeSpot(room, p, 1.5f, false, 1.4f) || WaterAt(world, p)) continue;
    // placed counts props really put down, so the kinds still alternate when a point is refused:
    // with crate and barrel and the second point blocked, points 1, 3 and 4 get crate, barrel,
    // crate.
    AddProp(world, arena.cover[placed++ % arena.cover.size()], p);
  }
  if (arena.edge.empty()) return;
  // Eight directions 45 degrees apart, each turned by up to 12, so neighbours stay at least 21
  // degrees apart. About three in ten are left out, which breaks up the ring.
  for (int i = 0; i < 8; ++i) {
    if (world.rng.Chance(0.3f)) continue;
    const Vec2 way = Rot({1, 0}, float(i) * 45 + world.rng.Range(-12, 12));
    const Vec2 p = c + Vec2{half.x * way.x * 0.86f, half.y * way.y * 0.84f};
    if (world.FreeSpot(room, p, 1.2f, false, 1.4f) && !world.NearDoor(room, p, 3) && !WaterAt(world, p))
      AddProp(world, arena.edge, p);
  }
}

}  // namespace Dravo::Sim
