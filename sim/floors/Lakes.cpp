/*
 * Lays water on a floor, puts boats and stilt houses there, and moves the boats during play.
 * MakeLake fills a wavy ellipse with tiles and passes the newly laid ones to LaunchBoat and
 * BuildStiltHouses. FordDeepWater then works on the whole floor and needs all lakes and furniture
 * in place. In play, boarding sets Player::boat, RideBoat turns input into the velocity of that
 * boat, and UpdateBoats moves every hull and takes the rider along. World::boatTrip carries what
 * lasts from leaving a boat to coming clear of it.
 */
#include "sim/floors/Lakes.h"

#include <algorithm>

#include "sim/combat/Hazards.h"
#include "sim/content/BiomeDef.h"
#include "sim/floors/Flood.h"
#include "sim/floors/PropFactory.h"
#include "sim/floors/Rails.h"
#include "sim/player/Control.h"
#include "sim/player/Walking.h"
#include "sim/state/Events.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Hazard.h"
#include "sim/state/InputState.h"
#include "sim/state/Player.h"
#include "sim/state/Prop.h"
#include "sim/state/RunState.h"
#include "sim/state/Terrain.h"
#include "sim/world/World.h"

// Water to wade through, deep water, which stops every walker, and boats to cross it.
namespace Dravo::Sim {

namespace {

constexpr Vec2 HutHides{1.2f, 2.3f};  // to either side of its feet, and above them
// Top speed, then three rates of change per second: rowing, a boarded boat without input, and an
// empty one. From full speed a boat that is no longer rowed stops after 6.4 / 3.2 = 2 seconds.
constexpr float BoatMax = 6.4f, RowAccel = 11, Drift = 3.2f, FreeDrift = 2.4f;

// Probes along `dir` in steps of 0.2, from 0.4 to about 3.2 away, and takes the first point where
// the player's circle fits. On failure `at` is `from` again.
bool Landing(World& w, Vec2 from, Vec2 dir, Vec2& at) {
  for (float a = 0.4f; a <= 3.2f; a += 0.2f) {
    at = from + dir * a;
    if (!w.Blocked(at, w.player.r)) return true;
  }
  at = from;
  return false;
}

// The middle and a point toward each end must be wet, 0.45 away for a hull with half length 0.82.
// Other living props that block movement must keep clear of 70% of the hull, so slight overlaps at
// its edge are tolerated. The boat itself is skipped, or it would stop itself.
bool Floats(World& w, const Prop& boat, Vec2 at) {
  const Vec2 end{0.55f * boat.half.x, 0};
  if (!w.Wet(at) || !w.Wet(at + end) || !w.Wet(at - end)) return false;
  return std::none_of(w.props.begin(), w.props.end(), [&](const Prop* p) {
    return p != &boat && !p->dead && p->blocksMove && std::abs(p->pos.x - at.x) < p->half.x + 0.7f * boat.half.x &&
           std::abs(p->pos.y - at.y) < p->half.y + 0.7f * boat.half.y;
  });
}

// An ellipse whose radii swell and shrink with the angle: three waves and five waves around the
// edge, shifted by wave1 and wave2.
struct Lake {
  Vec2 center;
  float rx, ry, wave1, wave2;

  bool Holds(Vec2 p) const {
    const Vec2 d = p - center;
    const float angle = std::atan2(d.y, d.x);
    // The factor stays between 0.74 and 1.26, so the divisions below never meet a zero from it.
    // Whole multiples of the angle make the edge close where atan2 jumps from pi to -pi.
    const float w = 1 + 0.16f * std::sin(wave1 + 3 * angle) + 0.1f * std::sin(wave2 + 5 * angle);
    const float x = d.x / (rx * w), y = d.y / (ry * w);
    return x * x + y * y <= 1;
  }
};

// Returns only tiles that were laid here. Their order, column by column, counts: LaunchBoat draws
// a number for each that floats, and BuildStiltHouses picks by index.
std::vector<Vec2> FillLake(World& w, const Room& room, const Lake& lake) {
  std::vector<Vec2> tiles;
  const bool deep = DeepHere(w, room);
  const Vec2 c = lake.center;
  // The margin of 2 covers the waves: the largest rx is 7, and 26% of it is 1.82.
  for (int i = FloorInt(c.x - lake.rx - 2); i <= CeilInt(c.x + lake.rx + 2); ++i) {
    for (int j = FloorInt(c.y - lake.ry - 2); j <= CeilInt(c.y + lake.ry + 2); ++j) {
      const Vec2 p = MiddleOf({i, j});
      // Deep water keeps farther from walls and doors than shallow water, since nobody can walk
      // through it.
      if (!lake.Holds(p) || !room.Contains(p, deep ? 2.2f : 1.2f) || w.NearDoor(room, p, deep ? 3.4f : 2.6f)) continue;
      if (w.OnRails(p, 0.5f, 0.5f) || w.map->Get(i, j) != Tile::Floor || w.IsPit(i, j)) continue;
      // A solid prop that cannot be destroyed keeps its tile dry. Any other gives way to the
      // water, and is only marked here.
      if (Prop* prop = w.PropAt(p, 0.45f)) {
        if (!prop->destructible && prop->blocksMove) continue;
        prop->dead = true;
      }
      if (LayWater(w, p, deep)) tiles.push_back(p);
    }
  }
  // Removal waits until the scan is over. The grid has to follow, because it was built from the
  // old list of props.
  std::erase_if(w.props.All(), [](const Prop* prop) { return prop->dead; });
  w.terrain->propGrid.Refresh(w.props);
  return tiles;
}

// Prefers the tile farthest from the middle, with up to 1.5 of chance: a tile 4 away that draws
// 1.4 beats one 5 away that draws 0.2.
void LaunchBoat(World& w, Vec2 center, const std::vector<Vec2>& tiles) {
  Prop* boat = NewScenery(w, "boat", center, {0.82f, 0.3f});
  boat->role = Prop::Boat;
  boat->blocksShots = false;
  boat->axis = {1, 0};
  float best = -1;
  Vec2 spot = center;
  for (const Vec2 q : tiles) {
    if (!Floats(w, *boat, q)) continue;
    const float score = Dist(q, center) + w.rng.Range(0, 1.5f);
    if (score <= best) continue;
    best = score;
    spot = q;
  }
  boat->pos = spot;
  // If no tile floats, the boat is still at the middle, which may float although it is not the
  // middle of a tile. Only a boat that floats enters World::boats.
  if (Floats(w, *boat, spot)) {
    w.boats.push_back(boat);
  } else {
    boat->dead = true;
    TakeAway(w, boat);
  }
}

// Needs at least one tile to pick from, which MakeLake ensures. RangeInt leaves out its upper
// bound, so one or two houses are wanted; after 40 tries there may be fewer, even none.
void BuildStiltHouses(World& w, const Room& room, Vec2 center, const std::vector<Vec2>& tiles) {
  const int want = w.rng.RangeInt(1, 3);
  // Rounds to halves: 3.3 becomes 3.5.
  const auto half = [](float v) { return std::nearbyint(v * 2) / 2; };
  for (int tries = 0, placed = 0; tries < 40 && placed < want; ++tries) {
    Vec2 q = w.rng.Pick(tiles);
    const Vec2 d = Normalized(q - center);
    if (d == Vec2{}) continue;
    // Walks outward from a random tile to the shore, at most 6 * 0.7 = 4.2. If that ends in water,
    // the check of `s` below rejects it.
    for (int step = 0; step < 6 && w.Wet(q); ++step) q += d * 0.7f;
    const Vec2 out = q + d * 0.4f;
    const Vec2 s{half(out.x), half(out.y)};
    const bool crowded = std::any_of(w.props.begin(), w.props.end(), [&](const Prop* prop) {
      return prop->role == Prop::StiltHouse && Dist(prop->pos, s) < 5;
    });
    if (w.Wet(s) || !room.Contains(s, 2.2f) || w.NearDoor(room, s, 4) || !w.FreeSpot(room, s, 2.2f, false, 1.4f) ||
        crowded) {
      continue;
    }
    Prop* house = NewScenery(w, "stilthouse", s, {1.05f, 0.42f});
    house->role = Prop::StiltHouse;
    house->variant = w.rng.RangeInt(0, 2);
    ++placed;
  }
}

// Tiles that the player can reach on foot.
Flood WalkableTiles(World& w) {
  const FloorMap& map = *w.map;
  const Terrain& terrain = *w.terrain;
  // Marks tiles by key before the flood, so that the flood needs no search through the props for
  // each tile.
  std::vector<uint8_t> covered(map.tiles.size(), 0);
  for (const Prop* prop : w.props) {
    // A boat can move away, so it does not count as an obstacle.
    if (!prop->blocksMove || prop->role == Prop::Boat) continue;
    for (int y = FloorInt(prop->pos.y - prop->half.y - 1); y <= FloorInt(prop->pos.y + prop->half.y + 1); ++y) {
      for (int x = FloorInt(prop->pos.x - prop->half.x - 1); x <= FloorInt(prop->pos.x + prop->half.x + 1); ++x) {
        if (map.Inside(x, y) && prop->Overlaps(MiddleOf({x, y}), 0.3f)) covered[size_t(map.Key(x, y))] = 1;
      }
    }
  }
  // Flood takes its start as reached without asking whether it is free, so the start has to be a
  // free spot already.
  const Vec2 from = w.ClosestFree(w.player.pos, 0.35f);
  return Flood({0, 0, map.w, map.h}, CellOf(from), [&](Int2 t) {
    const int key = map.Key(t.x, t.y);
    return map.Get(t.x, t.y) == Tile::Floor && !covered[size_t(key)] && !terrain.pits.Has(key) &&
           !terrain.water.Deep(key);
  });
}

// Whether there is water under the side of the hull that leads the way. Its ends are pointed: up and down it is
// narrower.
bool WaterAhead(const World& w, const Prop& boat, Vec2 way) {
  // For a boat heading right this tests (0.7, 0.45) and (0.7, -0.3); heading up, (-0.45, 0.45) and
  // (0.45, 0.45). `way` must lie along one axis.
  constexpr float end = 0.7f, narrow = 0.45f, top = 0.45f, bottom = -0.3f;
  const auto wet = [&](float x, float y) { return w.Wet(boat.pos + Vec2{x, y}); };
  if (way.x != 0) return wet(way.x * end, top) && wet(way.x * end, bottom);
  const float y = way.y > 0 ? top : bottom;
  return wet(-narrow, y) && wet(narrow, y);
}

// Behind a hut on stilts, which hides the water above its feet, the player would not find the boat again.
bool BehindHut(const World& w, Vec2 at) {
  return std::any_of(w.props.begin(), w.props.end(), [at](const Prop* p) {
    return p->role == Prop::StiltHouse && std::abs(p->pos.x - at.x) < HutHides.x && at.y > p->pos.y &&
           at.y < p->pos.y + HutHides.y;
  });
}

// 1 is straight toward, 0 sideways, below 0 away. The limits of 0.2 and 0.3 used below are angles
// of about 78 and 73 degrees.
float Cosine(Vec2 a, Vec2 b) {
  return Dot(Normalized(a), Normalized(b));
}

}  // namespace

bool DeepHere(const WorldState& w, const Room& room) {
  return w.CurBiome().biome == Biome::Bayou && room.type != RoomType::Boss && !w.run.tutorial;
}

// Tiles lie 1 apart, so a distance below about 0.32 means the same tile. Water that is there
// already keeps its own depth, whatever `deep` says.
bool LayWater(World& w, Vec2 p, bool deep) {
  for (const Hazard* h : w.hazards) {
    if (h->kind == HazardKind::Water && DistSq(h->pos, p) < 0.1f) return false;
  }
  LayHazard(w, HazardKind::Water, p, 0.5f)->deep = deep;
  w.terrain->water.Changed();
  return true;
}

// Both radii are capped by the room: at a width of 16, rx is at most 5.44. The numbers are drawn
// even where the cap wins.
void MakeLake(World& w, Room& room) {
  Lake lake{};
  lake.rx = std::min(float(room.rect.w) * 0.34f, w.rng.Range(4.5f, 7));
  lake.ry = std::min(float(room.rect.h) * 0.3f, w.rng.Range(2.6f, 3.8f));
  const float ox = w.rng.Range(-1.5f, 1.5f);
  const float oy = w.rng.Range(-1, 1);
  lake.wave1 = w.rng.Range(0, 6.28f);
  lake.wave2 = w.rng.Range(0, 6.28f);
  lake.center = room.center + Vec2{ox, oy};
  const std::vector<Vec2> tiles = FillLake(w, room, lake);
  // A puddle this small stays as it is, without boat or houses.
  if (tiles.size() < 14) return;
  LaunchBoat(w, lake.center, tiles);
  BuildStiltHouses(w, room, lake.center, tiles);
}

// Deep water never closes a door: room by room it turns shallow until all doors can be reached.
void FordDeepWater(World& w) {
  // Each pass that does not return makes one more room shallow, so one pass per room and a last
  // one to confirm are enough.
  for (size_t pass = 0; pass <= w.map->rooms.size(); ++pass) {
    // The hazards are changed directly, so the terrain has to be brought up to date before AnyDeep
    // and the flood read it.
    w.terrain->water.Changed();
    w.WetSync();
    if (!w.terrain->water.AnyDeep()) return;
    const Flood walkable = WalkableTiles(w);
    const auto cutOff = std::find_if(w.map->rooms.begin(), w.map->rooms.end(), [&](const Room& room) {
      const bool deep = std::any_of(w.hazards.begin(), w.hazards.end(),
                                    [&](const Hazard* h) { return h->deep && w.map->RoomAt(h->pos) == room.id; });
      // Secret rooms are skipped: they lie behind cracked walls and cannot be walked to anyway.
      return !room.secret && deep &&
             !std::all_of(room.doors.begin(), room.doors.end(), [&](Int2 door) { return walkable.Reaches(door); });
    });
    if (cutOff == w.map->rooms.end()) return;
    for (Hazard* h : w.hazards) {
      if (w.map->RoomAt(h->pos) == cutOff->id) h->deep = false;
    }
  }
  w.terrain->water.Changed();
}

// The hull stops blocking while he sits in it. Setting cartCd keeps a dodge from taking him out
// again at once, as RideBoat waits for it.
void BoardBoat(World& w, Prop& boat, Vec2 going) {
  w.player.boat = &boat;
  w.player.rollT = 0;
  w.player.cartCd = BoardPause;
  w.boatTrip->rollingAshore = false;
  boat.blocksMove = false;
  boat.vel += going * 3;
  w.player.pos = boat.pos;
  w.player.vel = {};
  w.Emit(CartEvent{boat.pos, going, CartEvent::BoatBoarded});
}

// Does not make the hull solid again, because he still stands in it. UpdateBoats does that through
// justLeft.
void LeaveBoat(World& w) {
  if (!w.player.boat) return;
  w.boatTrip->justLeft = w.player.boat;
  w.player.boat = nullptr;
  w.player.cartCd = LeavePause;
}

bool BoardBoatNear(World& w, Vec2 move) {
  if (w.player.boat || w.player.cart || w.player.cartCd > 0 || w.boats.empty()) return false;
  Prop* boat = VehicleBeside(w, w.boats, w.player.r + BoatReach);
  // Someone standing still may board any boat in reach; someone walking must head roughly toward
  // it.
  if (!boat || (LengthSq(move) > 0.01f && Cosine(move, boat->pos - w.player.pos) < 0.2f)) return false;
  BoardBoat(w, *boat, {});
  return true;
}

void RollIntoBoat(World& w) {
  if (w.player.cartCd > 0 || w.boats.empty()) return;
  Prop* boat = VehicleBeside(w, w.boats, w.player.r + 0.16f);
  // Without the test for justLeft, a roll out of a boat could end in the same boat.
  if (!boat || boat == w.boatTrip->justLeft || Cosine(w.player.rollDir, boat->pos - w.player.pos) < 0.3f) return;
  BoardBoat(w, *boat, w.player.rollDir);
}

void RideBoat(World& w, InputState& input, Vec2 move, float dt) {
  Prop& boat = *w.player.boat;
  if (input.dodge && w.player.cartCd <= 0) {
    // Rolls where he moves, else where he aims, else straight down.
    const Vec2 dir = LengthSq(move) > 0.01f           ? Normalized(move)
                     : LengthSq(w.player.aim) > 0.01f ? Normalized(w.player.aim)
                                                      : Vec2{0, -1};
    const bool deep = w.Deep(boat.pos);
    if (deep && !Landing(w, boat.pos, dir, w.boatTrip->landing)) {
      // The short pause keeps a held button from repeating the message every tick.
      w.player.cartCd = 0.35f;
      w.Emit(DeniedEvent{w.player.id, w.player.pos, "No shore that way"});
      return;
    }
    w.boatTrip->rollingAshore = deep;
    LeaveBoat(w);
    // The boat drifts after him, just as far as he rolls: he may land on an islet, which he can leave only by boat.
    if (deep) boat.vel = dir * std::sqrt(2 * FreeDrift * Dist(boat.pos, w.boatTrip->landing));
    // A boat fits between things where the player on foot could not take a step.
    if (!deep && w.Blocked(w.player.pos, w.player.r)) w.player.pos = ClosestWalkable(w, w.player.pos);
    StartRoll(w, dir);
    if (deep) w.player.rollDir = dir;  // with one relic, StartRoll turns the roll round
    return;
  }
  const bool rows = LengthSq(move) > 0.05f;
  // Rowing reaches full speed from rest in 6.4 / 11, about 0.6 seconds.
  boat.vel = Toward(boat.vel, rows ? Normalized(move) * BoatMax : Vec2{}, (rows ? RowAccel : Drift) * dt);
  // Below this speed the hull keeps its side, so it does not flip back and forth when drifting or
  // rowed up and down.
  if (std::abs(boat.vel.x) > 0.3f) boat.axis = {boat.vel.x >= 0 ? 1.f : -1.f, 0};
}

void UpdateBoats(World& w, float dt) {
  if (w.player.boat && (w.player.boat->dead || w.playerDead)) LeaveBoat(w);
  // The boat he left turns solid only when his roll is over and he no longer overlaps it, or when
  // he sits in a boat again. If that is the same one, it must stay open.
  if (w.boatTrip->justLeft &&
      (w.player.boat || !(w.player.Rolling() || w.boatTrip->justLeft->Overlaps(w.player.pos, 0.9f * w.player.r)))) {
    if (w.boatTrip->justLeft != w.player.boat) {
      w.boatTrip->justLeft->blocksMove = true;
      w.PushOutOf(*w.boatTrip->justLeft);
    }
    w.boatTrip->justLeft = nullptr;
  }
  for (Prop* boat : w.boats) {
    if (boat->dead) continue;
    Vec2& v = boat->vel;
    // RideBoat has already changed the speed of the boat with the player in it.
    if (boat != w.player.boat) v = Toward(v, {}, FreeDrift * dt);
    if (LengthSq(v) <= 0.0004f) continue;
    // One axis after the other, so that the boat slides along what stops it.
    for (const Vec2 axis : {Vec2{1, 0}, Vec2{0, 1}}) {
      float& speed = axis.x > 0 ? v.x : v.y;
      const Vec2 before = boat->pos, way = axis * (speed < 0 ? -1.f : 1.f);
      boat->pos += axis * (speed * dt);
      // An empty boat stops at a player who wades: caught between the boat and a wall he could not move again.
      const bool held = boat->blocksMove && boat->Overlaps(w.player.pos, World::PropShare * w.player.r);
      // Only moving in behind a hut is refused, so a boat that is there already can come out.
      const bool hides = BehindHut(w, boat->pos) && !BehindHut(w, before);
      if (!held && !hides && WaterAhead(w, *boat, way) && Floats(w, *boat, boat->pos)) continue;
      // Only the blocked axis is undone and stopped; the other keeps its speed.
      boat->pos = before;
      if (std::abs(speed) > 3) w.Emit(CartEvent{boat->pos, way, CartEvent::BoatStopped});
      speed = 0;
    }
    if (boat->blocksMove) w.PushOutOf(*boat);
  }
  if (!w.player.boat) return;
  // Has to follow the movement above, or he would trail one step behind the hull. safePos comes
  // along, so it does not stay on the shore he left.
  w.player.pos = w.player.safePos = w.player.boat->pos;
  w.player.vel = w.player.boat->vel;
}

}  // namespace Dravo::Sim
