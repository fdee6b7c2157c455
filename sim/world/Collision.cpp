#include <algorithm>

#include "sim/base/List.h"
#include "sim/base/Vec.h"
#include "sim/combat/Explosions.h"
#include "sim/content/Content.h"
#include "sim/content/PropDef.h"
#include "sim/content/Stats.h"
#include "sim/player/Walking.h"
#include "sim/state/Companions.h"
#include "sim/state/Enemy.h"
#include "sim/state/Ent.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Hazard.h"
#include "sim/state/Npc.h"
#include "sim/state/Pickup.h"
#include "sim/state/Player.h"
#include "sim/state/Prop.h"
#include "sim/state/RunState.h"
#include "sim/state/Terrain.h"
#include "sim/world/World.h"

// What is solid, where there is room, and how far one sees.
namespace Dravo::Sim {

namespace {

constexpr float PickupRoomSq = 0.81f, ChestRoomSq = 0.64f;
constexpr float LaneWidth = 1.7f;  // furniture stands at least so far from the way in from a door

}  // namespace

bool WorldState::IsLockedDoor(int x, int y) const {
  return map->Inside(x, y) && terrain->lockedDoors.Has(map->Key(x, y));
}
bool WorldState::IsPit(int x, int y) const {
  return map->Inside(x, y) && terrain->pits.Has(map->Key(x, y));
}
// Asked thousands of times in a tick, hence inline.
static inline bool IsSolid(const WorldState& w, int x, int y) {
  return w.map->Get(x, y) != Tile::Floor || w.terrain->lockedDoors.Has(w.map->Key(x, y));
}
bool WorldState::SolidAt(Vec2 p) const {
  return IsSolid(*this, FloorInt(p.x), FloorInt(p.y));
}
// Whether the tile is solid, a pit or deep water, unless `passes` lets the body through.
static inline bool IsClosed(const WorldState& w, int x, int y, Passes passes) {
  const int key = w.map->Key(x, y);
  return IsSolid(w, x, y) || (!passes.pits && w.terrain->pits.Has(key)) ||
         (!passes.deepWater && w.terrain->water.Deep(key));
}

bool WorldState::OnRails(Vec2 p, float hx, float hy) const {
  if (terrain->railTiles.empty()) return false;
  for (int y = FloorInt(p.y - hy); y <= FloorInt(p.y + hy); ++y) {
    for (int x = FloorInt(p.x - hx); x <= FloorInt(p.x + hx); ++x) {
      if (terrain->railTiles.count(map->Key(x, y))) return true;
    }
  }
  return false;
}

static bool LowCover(const Prop& prop) {
  switch (prop.kind) {
    case PropKind::Crate:
    case PropKind::Barrel:
    case PropKind::Tnt:
    case PropKind::Table:
    case PropKind::Rock:
    case PropKind::Hay:
    case PropKind::Stump:
    case PropKind::Bush:
    case PropKind::Cotton:
    case PropKind::Tombstone:
      return true;
    default:
      return false;
  }
}

// Two carts stop nobody: the one that the rider has just left (player.leftCart), and the one that pushes this body
// (passes.cart).
bool WorldState::Stops(const Prop& prop, Passes passes) const {
  return prop.blocksMove && &prop != player.leftCart && &prop != passes.cart && !(passes.lowProps && LowCover(prop));
}

Passes WorldState::OnFoot() const {
  return {.pits = player.st->glide, .lowProps = player.st->glide};
}

bool WorldState::CircleBlocked(Vec2 p, float r, bool useProps, bool flying, Passes passes) const {
  if (std::isnan(p.x) || std::isnan(p.y)) return true;
  WetSync();  // or the tiles of deep water may be outdated
  if (flying) {
    const int x = FloorInt(p.x), y = FloorInt(p.y);
    return map->Get(x, y) == Tile::Void || terrain->lockedDoors.Has(map->Key(x, y));
  }
  const int x0 = FloorInt(p.x - r), x1 = FloorInt(p.x + r), y0 = FloorInt(p.y - r), y1 = FloorInt(p.y + r);
  for (int y = y0; y <= y1; ++y) {
    for (int x = x0; x <= x1; ++x) {
      if (!IsClosed(*this, x, y, passes)) continue;
      const Vec2 nearest{Clamp(p.x, float(x), float(x + 1)), Clamp(p.y, float(y), float(y + 1))};
      if (r * r > DistSq(p, nearest)) return true;
    }
  }
  return useProps &&
         terrain->propGrid.Any(props, p, PropShare * r, [&](const Prop& prop) { return Stops(prop, passes); });
}

static bool Covers(const Prop& prop) {
  return prop.blocksShots;
}
Prop* World::PropAt(Vec2 p, float r) {
  return terrain->propGrid.First(props, p, r, Covers);
}

// A rider who leans on a crate from below has his torso in its box, where every shot at him would end. So shots at him
// are tested on the ground then, against what stands between him and the shooter. A bush that he stands in is no cover.
Prop* World::CoverOf(Vec2 feet, Vec2 p, float r) {
  if (!PropAt(feet + TorsoOffset, 0)) return PropAt(p, r);
  return terrain->propGrid.First(props, p - TorsoOffset, r,
                                 [&](const Prop& prop) { return Covers(prop) && !prop.Overlaps(feet, 0); });
}

bool World::Move(Vec2& p, Vec2 delta, float r, bool useProps, bool flying, Passes passes) {
  const int n = std::max(1, CeilInt(Length(delta) / LongestStep));
  const Vec2 step = delta / float(n);
  bool refused = false;
  const auto go = [&](Vec2 next) {
    if (CircleBlocked(next, r, useProps, flying, passes)) {
      refused = true;
    } else {
      p = next;
    }
  };
  // Each axis on its own: that is what makes bodies slide along walls.
  for (int i = 0; i < n; ++i) {
    go({p.x + step.x, p.y});
    go({p.x, p.y + step.y});
  }
  return refused;
}

bool WorldState::LootNear(Vec2 p) const {
  return std::any_of(pickups.begin(), pickups.end(),
                     [p](const Pickup* k) { return !k->dead && DistSq(k->Rest(), p) < PickupRoomSq; }) ||
         std::any_of(chests.begin(), chests.end(), [p](const Chest* c) { return DistSq(c->pos, p) < ChestRoomSq; });
}

Vec2 World::ClosestFree(Vec2 p, float r) {
  const auto free = [&](Vec2 q) { return !Blocked(q, r) && !terrain->outline.CutsOff(q, r) && !LootNear(q); };
  if (free(p)) return p;
  for (int ring = 1; ring <= 7; ++ring) {
    for (int j = 0; j < 8 * ring; ++j) {
      const float angle = float(j) * 2 * Pi / float(8 * ring);
      const Vec2 q = p + Vec2{std::cos(angle), std::sin(angle)} * (0.6f * float(ring));
      if (free(q)) return q;
    }
  }
  return p;
}

bool World::NearDoor(const Room& room, Vec2 p, float d) const {
  return std::any_of(room.doors.begin(), room.doors.end(), [&](Int2 door) { return Dist(p, MiddleOf(door)) < d; });
}

// Whoever is inside a prop cannot take a step. He is put at its nearest side, or at the nearest free place if that side
// is blocked.
void World::PushOutOf(const Prop& prop) {
  const auto push = [&](Ent& e) {
    const float body = PropShare * e.r;
    if (!prop.Overlaps(e.pos, body)) return;
    const Vec2 off = e.pos - prop.pos, reach = prop.half + Vec2{body + 0.001f, body + 0.001f};
    Vec2 beside = e.pos;
    if (reach.x - std::abs(off.x) < reach.y - std::abs(off.y)) {
      beside.x = prop.pos.x + std::copysign(reach.x, off.x);
    } else {
      beside.y = prop.pos.y + std::copysign(reach.y, off.y);
    }
    if (Blocked(beside, e.r)) beside = &e == &player ? ClosestWalkable(*this, e.pos) : ClosestFree(e.pos, e.r);
    e.pos = beside;
  };
  push(player);
  for (Enemy* e : enemies) {
    if (!e->dead && !e->def->flying) push(*e);
  }
  for (Ally* a : allies) {
    if (!a->dead && !a->def->flying) push(*a);
  }
  if (dog) push(*dog);
}

static float DistToSegment(Vec2 p, Vec2 a, Vec2 b) {
  const Vec2 way = b - a;
  const float lengthSq = LengthSq(way);
  const float t = lengthSq > 0 ? Clamp01(Dot(p - a, way) / lengthSq) : 0;
  return Dist(p, a + way * t);
}

// Where furniture may stand.
bool World::FreeSpot(const Room& room, Vec2 p, float clear, bool keepLanes, float inset) {
  if (!room.Contains(p, inset)) return false;
  for (int i = -1; i <= 1; ++i) {
    for (int j = -1; j <= 1; ++j) {
      const int x = FloorInt(p.x + float(i) * 0.3f), y = FloorInt(p.y + float(j) * 0.25f);
      if (map->Get(x, y) != Tile::Floor || IsPit(x, y)) return false;
    }
  }
  if (room.type == RoomType::Start && Dist(p, room.center) < 1.2f) return false;
  if (OnRails(p, 0.45f, 0.4f)) return false;
  const auto closer = [p](const auto& list, float distance) {
    return std::any_of(list.begin(), list.end(), [&](const Ent* e) { return DistSq(e->pos, p) < distance * distance; });
  };
  if (closer(props, clear) || closer(hazards, 1) || closer(chests, 1.5f) || closer(npcs, 1.6f)) return false;
  if (!keepLanes) return true;
  for (const Link& link : map->links) {
    if (link.a != room.id && link.b != room.id) continue;
    const Int2 middle = FloorMap::MiddleOfCell(link.a == room.id ? link.cellA : link.cellB);
    const Vec2 door = link.Door();
    if (DistToSegment(p, door, {float(middle.x), float(middle.y)}) < LaneWidth) return false;
  }
  return true;
}

bool World::LineClear(Vec2 a, Vec2 b, bool coverBlocks) const {
  const float length = Dist(a, b);
  if (length < 0.01f) return true;
  const int n = CeilInt(length / 0.2f);
  for (int i = 1; i < n; ++i) {
    const Vec2 p = a + (b - a) * float(i) / float(n);
    const Int2 tile = CellOf(p);
    if (IsSolid(*this, tile.x, tile.y)) return false;
    if (coverBlocks && terrain->propGrid.Any(props, p, tile, Covers)) return false;
  }
  return true;
}

bool World::CanHit(Vec2 from, Vec2 feet) {
  const Vec2 torso = feet + TorsoOffset;
  // The quick answer, because every shooter asks in every tick: most of the time he leans on nothing.
  if (!PropAt(torso, 0)) return LineClear(from, torso, /*coverBlocks=*/true);
  const int n = CeilInt(Dist(from, torso) / 0.2f);
  for (int i = 1; i < n; ++i) {
    if (CoverOf(feet, from + (torso - from) * float(i) / float(n), 0)) return false;
  }
  return LineClear(from, torso, /*coverBlocks=*/false);
}

Vec2 WorldState::SightEnd(Vec2 from, Vec2 dir, float range, bool throughWalls) const {
  if (!throughWalls) {
    for (float a = 0.2f; a < range; a += 0.2f) {
      if (SolidAt(from + dir * a)) return from + dir * (a - 0.1f);
    }
  }
  return from + dir * range;
}

}  // namespace Dravo::Sim
