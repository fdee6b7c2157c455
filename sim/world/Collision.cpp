#include <algorithm>

#include "sim/base/Vec.h"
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
#include "sim/state/Terrain.h"
#include "sim/world/World.h"

// How bodies move, where there is room for them, and what covers them from shots. What is solid at all is decided by
// CircleBlocked in state/WorldState.cpp; the player finds his way around things in player/Walking.cpp.
namespace Dravo::Sim {

namespace {

constexpr float LaneWidth = 1.7f;  // furniture stands at least so far from the way in from a door

}  // namespace

static bool Covers(const Prop& prop) {
  return prop.blocksShots;
}
Prop* World::PropAt(Vec2 p, float r) {
  return terrain->propGrid.First(props, p, r, Covers);
}

// A player who leans on a crate from below has his torso in its box, where every shot at him would end. So shots at him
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

// A body inside a prop cannot take a step. It is put at its nearest side, or at the nearest free place if that side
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

}  // namespace Dravo::Sim
