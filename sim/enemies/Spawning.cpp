/*
 * Fills rooms with enemies and picks and places the boss of a floor. A wave gets a head count and
 * a budget, then draws enemies that the rest of the budget can pay, finds a reachable place for
 * them and hands them to SpawnEnemy, which sets health and timers. SpawnBoss goes through
 * SpawnEnemy too and then adjusts what it set, so its changes must come after that call.
 */
#include "sim/enemies/Spawning.h"

#include "sim/content/BiomeDef.h"
#include "sim/content/Content.h"
#include "sim/content/Stats.h"
#include "sim/enemies/Allies.h"
#include "sim/enemies/Bosses.h"
#include "sim/enemies/Brains.h"
#include "sim/enemies/Voss.h"
#include "sim/enemies/VossScene.h"
#include "sim/player/Walking.h"
#include "sim/state/BossEntrance.h"
#include "sim/state/Enemy.h"
#include "sim/state/Events.h"
#include "sim/state/Player.h"
#include "sim/state/Room.h"
#include "sim/state/RunState.h"
#include "sim/world/Navigation.h"
#include "sim/world/World.h"

// Who comes, where, and how many.
namespace Dravo::Sim {

namespace {

constexpr float FirstDelay = 0.9f, LaterDelay = 1.5f;  // until a wave comes to life
constexpr float KeepFromPlayer = 4.5f;
constexpr float CommonBody = 0.45f;
constexpr float HpPerFloor = 0.22f;
constexpr float HpBoost = 1.2f;  // every enemy has a fifth more health than EnemyDef says
// Indexed by run.difficulty, so the order must match that of the difficulties.
constexpr float HpByDifficulty[] = {0.75f, 1, 1.25f};

bool Befriends(const World& w, const EnemyDef& def) {
  return w.player.st->beastFriend && !def.boss && def.animal && !w.run.town;
}

// Places are found for bodies of common size: a larger one could get stuck there.
bool TooNarrow(const World& w, const EnemyDef& def, Vec2 p) {
  return !def.flying && def.radius > CommonBody && w.Blocked(p, def.radius);
}

// Props and walls can close off a corner, for a large body sooner than for a small one. An enemy in there could not be
// reached, and the room would stay locked for good.
bool CutOff(World& w, const EnemyDef& def, Vec2 p, Vec2 from) {
  if (TooNarrow(w, def, p)) return true;
  NavSync(w);
  std::vector<Vec2> way;
  const int body = def.flying ? 0 : NavClass(def.radius);
  // A path can stop short of its goal, so its last point must lie within 1 of `from`. That point
  // is read only when NavPath has succeeded.
  return !NavPath(w, body, p, from, way, 3000) || Dist(way.back(), from) > 1;
}

// A wave ends at whichever limit it meets first: the number of enemies or the sum of their costs.
struct WaveSize {
  int heads, budget;
};

WaveSize SizeOf(World& w, const Room& room) {
  int budget = 4;
  if (!room.guarded) {
    const int luck = w.rng.RangeInt(0, 3);
    // With luck 2 on floor 3 and an area of 260 this gives 4 + 2 + 6 + 2 = 14. A guarded room
    // stays at 4.
    budget += luck + 2 * w.run.floor + Clamp((room.area - 150) / 55, 0, 7);
  }
  int heads = room.cells.size() == 1 ? 3 : room.cells.size() == 2 ? 5 : 6;
  if (w.run.difficulty == World::Hard) ++heads;
  // Exactly the price of the first enemy of the biome, the one that SpawnWave considers in the
  // tutorial.
  if (w.run.tutorial) return {1, Content::Enemy(w.CurBiome().enemies.front()).cost};
  if (w.player.st->priceOnHead) {
    heads = CeilInt(float(heads) * 1.25f);
    budget = CeilInt(float(budget) * 1.25f);
  }
  return {heads, budget};
}

bool BountyHere(const WorldState& w) {
  const BiomeDef& biome = w.CurBiome();
  return !w.run.bounty.empty() && !w.run.bountyDone && (w.run.bounty == biome.boss || w.run.bounty == biome.boss2);
}

}  // namespace

Enemy* SpawnEnemy(World& w, const EnemyDef& def, Vec2 pos, int room, float delay) {
  // The place may come from a caller that tested nothing, or only a common body, so it is
  // corrected here. The enemy can therefore stand elsewhere than asked.
  if (TooNarrow(w, def, pos) || w.Deep(pos)) pos = w.ClosestFree(pos, def.radius);
  if (Befriends(w, def)) return AddBeast(w, def, pos, delay);
  Enemy* e = w.Make<Enemy>();
  e->def = &def;
  e->pos = pos;
  e->room = room;
  e->r = def.radius;
  e->spawnT = delay;
  // On floor 3 the scale is 1.66: an enemy with 10 hp in its def gets 10 * 1.66 * 1 * 1.2, about
  // 19.9, at the middle difficulty. Bosses do not grow with the floor.
  const float scale = def.boss ? 1 : 1 + HpPerFloor * float(w.run.floor);
  e->hp = scale * float(def.hp) * HpByDifficulty[w.run.difficulty] * HpBoost;
  e->stateT = w.rng.Range(0.6f, 1.6f);
  if (w.run.tutorial) e->hp *= def.boss ? 0.35f : 0.6f;
  // Set after the last factor, so that the enemy starts at full health.
  e->maxHp = e->hp;
  e->alert = RowOf(def.brain).alert;
  w.Emit(SpawnEvent{});
  return e;
}

Vec2 RandomFloorIn(World& w, const Room& room, float margin) {
  const float x0 = float(room.rect.x) + 0.5f, x1 = float(room.rect.x + room.rect.w) - 0.5f;
  const float y0 = float(room.rect.y) + 0.5f, y1 = float(room.rect.y + room.rect.h) - 0.5f;
  for (int i = 0; i < 80; ++i) {
    const float x = w.rng.Range(x0, x1);
    const float y = w.rng.Range(y0, y1);
    if (room.Contains({x, y}, margin * 0.6f) && !w.Blocked({x, y}, CommonBody)) return {x, y};
  }
  // After 80 misses the center is returned untested.
  return room.center;
}

Vec2 SpawnSpot(World& w, const EnemyDef& def, const Room& room, float away) {
  const Vec2 ground =
      w.Deep(w.player.pos) ? ClosestWalkable(w, w.player.pos) : w.player.pos;  // the player may be in a boat
  Vec2 at;
  for (int tries = 0; tries < 30; ++tries) {
    at = RandomFloorIn(w, room, 1.3f);
    // The distance is tested first because CutOff may search a path. If 30 tries fail, the last
    // place tried is used.
    if (Dist(at, w.player.pos) > away && !CutOff(w, def, at, ground)) break;
  }
  return at;
}

void SpawnWave(World& w, Room& room, bool later) {
  --room.wavesLeft;
  WaveSize size = SizeOf(w, room);
  const Names& names = w.CurBiome().enemies;
  Enemy* toughest = nullptr;
  int spawned = 0;
  for (int i = 0; i < 40; ++i) {
    std::vector<const EnemyDef*> fit;
    for (const std::string& id : names) {
      const EnemyDef& def = Content::Enemy(id);
      // Tested against what is left: with 6 to spend and costs of 2 and 5, drawing the 5 leaves 1,
      // nothing fits, and the wave ends with one enemy.
      if (def.cost <= size.budget) fit.push_back(&def);
      if (w.run.tutorial) break;
    }
    if (fit.empty()) break;
    const EnemyDef& def = *w.rng.Pick(fit);
    const Vec2 at = SpawnSpot(w, def, room, KeepFromPlayer);
    Enemy* e = SpawnEnemy(w, def, at, room.id, later ? LaterDelay : FirstDelay);
    if (later) w.Emit(WarningRingEvent{at, LaterDelay});
    if (w.player.st->rewardNotice && !Befriends(w, def) && (!toughest || def.hp > toughest->def->hp)) toughest = e;
    size.budget -= def.cost;
    if (++spawned == size.heads) break;
  }
  if (!toughest) return;
  toughest->paysMore = true;
  w.Tell(*toughest, "WANTED", 0xFFFFD060);
}

void SpawnBoss(World& w, Room& room) {
  const EnemyDef& def = Content::Enemy(w.floorBoss);
  Vec2 at = room.center + Vec2{0, 4};
  if (!room.Contains(at, 1) || w.Blocked(at, def.radius)) at = RandomFloorIn(w, room, 2);
  w.boss = SpawnEnemy(w, def, at, room.id, BossEntrance::FallTime);
  w.boss->stateT = 0.5f;
  w.entranceT = BossEntrance::Lasts;
  w.duel->woundsBefore = w.run.timesHurt;
  // Only hp is lowered, not maxHp, so he starts visibly wounded and shares of maxHp keep their
  // meaning.
  if (w.player.st->marshalsStar) w.boss->hp = w.boss->maxHp * 0.85f;
  if (w.player.st->agent && !w.run.tutorial) SummonAgent(w);
  // Takes the boss's own position, since SpawnEnemy may have moved him from `at`.
  w.Emit(BossEntranceEvent{w.boss->pos});
  if (def.brain == Brain::BossVoss) MakeVoss(w, *w.boss);
}

std::string PickFloorBoss(const World& w) {
  if (w.run.town) return {};
  if (w.run.tutorial) return "boss_tutor";
  if (!w.devBoss.empty()) return w.devBoss;
  if (BountyHere(w)) return w.run.bounty;
  const BiomeDef& biome = w.CurBiome();
  // Derived from seed and floor without drawing from rng, so repeated calls name the same boss and
  // later random numbers do not shift. The unsigned product may wrap around.
  const uint32_t mixed = uint32_t(w.run.seed) * 1284865837u - uint32_t(w.run.floor) * 144211633u;
  const bool second = ((mixed ^ (mixed >> 29)) & 1u) != 0;
  return second && !biome.boss2.empty() ? biome.boss2 : biome.boss;
}

int RewardAt(int floor) {
  // The sum is odd, so the division drops a half: floor 1 gives 65 / 2 = 32, floor 2 gives 42.
  return (20 * floor + 45) / 2;
}

}  // namespace Dravo::Sim
