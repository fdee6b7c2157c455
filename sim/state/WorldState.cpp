/*
 * Answers what the rules and the screen ask about a world: where the player is, what stops a body
 * or a line of sight, and what he owns. Collision queries turn positions into tiles and look these
 * up in the map and the terrain's tile sets; some then search the prop grid as well. The current
 * biome and the water tiles are caches that const queries refresh when needed. Code that asks for
 * wet or deep tiles therefore has to call WetSync first.
 */
#include "sim/state/WorldState.h"

#include <algorithm>
#include <atomic>

#include "sim/base/Vec.h"
#include "sim/content/BiomeDef.h"
#include "sim/content/Content.h"
#include "sim/content/RelicDef.h"
#include "sim/content/Stats.h"
#include "sim/content/UtilityDef.h"
#include "sim/content/WeaponDef.h"
#include "sim/state/Companions.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Hazard.h"
#include "sim/state/Pickup.h"
#include "sim/state/Player.h"
#include "sim/state/Prop.h"
#include "sim/state/RunState.h"
#include "sim/state/Terrain.h"

namespace Dravo::Sim {

const std::array<std::string_view, 3> WorldState::DifficultyName{"EASY", "NORMAL", "HARD"};
const std::array<std::string_view, 3> WorldState::DifficultyText{
    "Enemies have 25% less health, their bullets fly 12% slower, and you start with one more heart.", "",
    "Enemies have 25% more health, their bullets fly 10% faster, and every wave brings one more gun."};

static uint32_t NextWorldSerial() {
  // Atomic, so that worlds made on different threads still get different numbers.
  static std::atomic<uint32_t> last{0};
  return ++last;
}

// Members are initialized in the order of their declaration, so the run and the player exist
// before the references are bound to them.
WorldState::WorldState(uint64_t seed, Progress* itsProgress, uint64_t itsVisit)
    : itsRun(std::make_unique<RunState>(seed)),
      itsPlayer(std::make_unique<Player>()),
      run(*itsRun),
      player(*itsPlayer),
      serial(NextWorldSerial()),
      progress(itsProgress),
      visit(itsVisit) {}
// Defined here, where RunState and Player are complete types, as unique_ptr needs in order to
// delete them.
WorldState::~WorldState() = default;

// === Where the player is

const BiomeDef& WorldState::CurBiome() const {
  // The key is compared at each call, so a change of run.biomeKey takes effect without any reset
  // of the cache.
  if (!curBiome || curBiome->key != run.biomeKey) curBiome = &Content::BiomeByKey(run.biomeKey);
  return *curBiome;
}

bool WorldState::Final() const {
  return !run.town && !run.tutorial && run.biomeKey == Content::FinalKey;
}

bool WorldState::InPerdition() const {
  return !run.town && CurBiome().biome == Biome::Town;
}

bool WorldState::Indoor() const {
  return InPerdition() || CurBiome().biome == Biome::Mine;
}

std::string_view WorldState::PlaceName() const {
  return run.town ? "Dusty Hollow" : std::string_view(CurBiome().name);
}

Room* WorldState::CurRoom() {
  return curRoom < 0 ? nullptr : &map->rooms[size_t(curRoom)];
}

// === What is solid, and what can be seen

bool WorldState::IsLockedDoor(int x, int y) const {
  // Inside has to come first: on a map 10 wide, the key of (-1, 2) is 19, which is also that of
  // (9, 1).
  return map->Inside(x, y) && terrain->lockedDoors.Has(map->Key(x, y));
}
bool WorldState::IsPit(int x, int y) const {
  return map->Inside(x, y) && terrain->pits.Has(map->Key(x, y));
}
// Asked thousands of times in a tick, hence inline.
static inline bool IsSolid(const WorldState& w, int x, int y) {
  // A locked door is still Tile::Floor on the map, so its own set has to be asked too.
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

// Looks at each tile that the box around p touches, hx and hy being half its size: p.x = 3.1 with
// hx = 0.3 covers columns 2 and 3.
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

// Two carts stop no body: the one that the player has just left (player.leftCart), and the one that pushes this body
// (passes.cart).
bool WorldState::Stops(const Prop& prop, Passes passes) const {
  return prop.blocksMove && &prop != player.leftCart && &prop != passes.cart && !(passes.lowProps && LowCover(prop));
}

Passes WorldState::OnFoot() const {
  // Deep water stays closed to him even while he glides.
  return {.pits = player.st->glide, .lowProps = player.st->glide};
}

bool WorldState::CircleBlocked(Vec2 p, float r, bool useProps, bool flying, Passes passes) const {
  // Comparisons with NaN are false, so the distance test below would find nothing in the way.
  if (std::isnan(p.x) || std::isnan(p.y)) return true;
  WetSync();  // or the tiles of deep water may be outdated
  // For a flying body only the tile under its middle counts; radius, props and `passes` play no
  // part.
  if (flying) {
    const int x = FloorInt(p.x), y = FloorInt(p.y);
    return map->Get(x, y) == Tile::Void || terrain->lockedDoors.Has(map->Key(x, y));
  }
  const int x0 = FloorInt(p.x - r), x1 = FloorInt(p.x + r), y0 = FloorInt(p.y - r), y1 = FloorInt(p.y + r);
  for (int y = y0; y <= y1; ++y) {
    for (int x = x0; x <= x1; ++x) {
      if (!IsClosed(*this, x, y, passes)) continue;
      // The point of the tile nearest to p, so that a body can round a corner. With p = (2.8, 2.8)
      // and r = 0.25, a wall at (3, 3) is 0.08 away squared, more than 0.0625, and does not block;
      // one at (3, 2) is 0.04 away and does.
      const Vec2 nearest{Clamp(p.x, float(x), float(x + 1)), Clamp(p.y, float(y), float(y + 1))};
      if (r * r > DistSq(p, nearest)) return true;
    }
  }
  return useProps &&
         terrain->propGrid.Any(props, p, PropShare * r, [&](const Prop& prop) { return Stops(prop, passes); });
}

bool WorldState::LootNear(Vec2 p) const {
  // Squares of 0.9 and 0.8 tiles, to compare with DistSq.
  constexpr float PickupRoomSq = 0.81f, ChestRoomSq = 0.64f;
  return std::any_of(pickups.begin(), pickups.end(),
                     [p](const Pickup* k) { return !k->dead && DistSq(k->Rest(), p) < PickupRoomSq; }) ||
         std::any_of(chests.begin(), chests.end(), [p](const Chest* c) { return DistSq(c->pos, p) < ChestRoomSq; });
}

bool WorldState::NearDoor(const Room& room, Vec2 p, float d) {
  return std::any_of(room.doors.begin(), room.doors.end(), [&](Int2 door) { return Dist(p, MiddleOf(door)) < d; });
}

bool WorldState::LineClear(Vec2 a, Vec2 b, bool coverBlocks) const {
  const float length = Dist(a, b);
  if (length < 0.01f) return true;
  // Samples lie at most 0.2 apart, and both ends are left out, so what stands at a or b itself
  // does not block. A length of 0.9 gives n = 5 and four samples, 0.18 apart.
  const int n = CeilInt(length / 0.2f);
  for (int i = 1; i < n; ++i) {
    const Vec2 p = a + (b - a) * float(i) / float(n);
    const Int2 tile = CellOf(p);
    if (IsSolid(*this, tile.x, tile.y)) return false;
    if (coverBlocks && terrain->propGrid.Any(props, p, tile, [](const Prop& prop) { return prop.blocksShots; }))
      return false;
  }
  return true;
}

Vec2 WorldState::SightEnd(Vec2 from, Vec2 dir, float range, bool throughWalls) const {
  if (!throughWalls) {
    for (float a = 0.2f; a < range; a += 0.2f) {
      // Goes back half a step from the first solid sample: a hit at 0.6 ends the line at 0.5. For
      // `range` to be a distance, dir must have length 1.
      if (SolidAt(from + dir * a)) return from + dir * (a - 0.1f);
    }
  }
  return from + dir * range;
}

// Fire and oil come and go all the time: only the number of water tiles tells whether any water changed.
void WorldState::WetSync() const {
  const WaterTiles& t = terrain->water;
  // An equal number of hazards is taken for no change, so whoever swaps or alters water without
  // changing that number must call Changed().
  if (t.count == int(hazards.size())) return;
  int waters = 0;
  for (const Hazard* h : hazards) waters += h->kind == HazardKind::Water;
  // A count of -1 forces a new collection, since water that turned shallow leaves the number of
  // waters as it was. Two waters on one tile make a single key; the numbers then differ and the
  // tiles are collected again, with the same result.
  const bool same = t.count >= 0 && waters == int(t.wet.Keys().size());
  t.count = int(hazards.size());
  if (same) return;
  t.wet.Clear();
  t.deep.Clear();
  for (const Hazard* h : hazards) {
    if (h->kind != HazardKind::Water) continue;
    const int key = map->Key(h->pos);
    t.wet.Add(key);
    if (h->deep) t.deep.Add(key);
  }
}

bool WorldState::Wet(Vec2 q) const {
  WetSync();
  return terrain->water.Wet(map->Key(q));
}

bool WorldState::Deep(Vec2 q) const {
  WetSync();
  return terrain->water.Deep(map->Key(q));
}

bool WorldState::UnderRoof(IntRect hut, Vec2 p) {
  // A hut without width has no roof. The edges do not count: one tile on three sides, half a tile
  // at the low y side. A hut with x = 10 and w = 6 covers p.x between 11 and 15.
  return hut.w > 0 && float(hut.x) + 1 < p.x && p.x < float(hut.x + hut.w) - 1 && float(hut.y) + 0.5f < p.y &&
         p.y < float(hut.y + hut.h) - 1;
}

bool WorldState::InHut(Vec2 p) const {
  const auto hut = huts.find(map->RoomAt(p));
  return hut != huts.end() && UnderRoof(hut->second, p);
}

// === What the player has

bool WorldState::HasRelic(std::string_view id) const {
  return std::any_of(player.relics.begin(), player.relics.end(), [id](const RelicDef* r) { return r->id == id; });
}

bool WorldState::OwnedOrOffered(ItemKind kind, std::string_view id) const {
  const auto carried = [id](const WeaponInst& gun) { return gun.def->id == id; };
  // Any kind but Weapon and Relic is looked up as the utility he carries.
  const bool held = kind == ItemKind::Weapon  ? std::any_of(player.weapons.begin(), player.weapons.end(), carried)
                    : kind == ItemKind::Relic ? HasRelic(id)
                                              : player.utility && player.utility->id == id;
  // Items once offered count even if he does not hold them; `seen` is one set of ids for all
  // kinds.
  return held || run.seen.contains(id);
}

}  // namespace Dravo::Sim
