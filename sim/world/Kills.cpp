/*
 * Carries out the death of an enemy. World::Kill marks it dead, counts it, then calls the helpers
 * in turn: the death event, gold, finds, the rider's bonuses, and whatever the killing bullet or
 * the enemy's own dynamite sets off. Many effects hang on flags in the rider's Stats, and their
 * counters live in his boons, so they carry on from one death to the next. The bullet may be null;
 * what needs it is then left out.
 */
#include <algorithm>

#include "sim/content/BiomeDef.h"
#include "sim/content/Missile.h"
#include "sim/content/Stats.h"
#include "sim/content/WeaponDef.h"
#include "sim/enemies/Allies.h"
#include "sim/enemies/BossFight.h"
#include "sim/enemies/Brains.h"
#include "sim/progress/Progress.h"
#include "sim/town/Dealings.h"
#include "sim/town/Services.h"
#include "sim/world/Boons.h"
#include "sim/world/Bullet.h"
#include "sim/world/Enemy.h"
#include "sim/world/Events.h"
#include "sim/world/Grip.h"
#include "sim/world/Loot.h"
#include "sim/world/Pickup.h"
#include "sim/world/Player.h"
#include "sim/world/Prop.h"
#include "sim/world/RunState.h"
#include "sim/world/World.h"

// The one place where an enemy dies, and all that a death sets off.
namespace Dravo::Sim {
namespace {

constexpr float FloorThrift = 0.15f;  // less gold on later floors, whose enemies are worth more
constexpr float PurseChance = 0.24f, PurseBonus = 1.3f;
constexpr float KeyChance = 0.015f, HorseshoeKeyChance = 0.0225f, BarChance = 0.0016f, NuggetChance = 0.016f;
constexpr float WantedKeyChance = 0.2f;
constexpr int LongestStreak = 20, MostGhosts = 5;
constexpr int DynamiteEvery = 8, HealEvery = 8;
constexpr float CloseKill = 3;

constexpr int JudgementShots = 6;
constexpr float JudgementReach = 12, JudgementSpread = 6;

void Drop(World& world, const Enemy& e, PickupKind kind, int amount) {
  world.PopPickup(kind, e.pos, amount);
}

// The divisor grows by 0.15 a floor: 1.3 on floor 2, 2.5 on floor 10. With a biome factor of 1, 13
// gold on floor 2 come to 10.
float FloorPay(const WorldState& world, float gold) {
  return gold * world.CurBiome().goldMult / (1 + FloorThrift * float(world.run.floor));
}

void EmitDeath(World& world, const Enemy& e, const Bullet* src) {
  const Vec2 dir = src ? src->vel : e.pos - world.player.pos;
  using enum EnemyDieEvent::Build;
  const auto build = e.def->boss ? Boss : e.def->flying ? Flyer : Plain;
  world.Emit(EnemyDieEvent{e.id, e.pos, Normalized(dir), build, e.def->sprite, e.def->tint, e.def->animal});
}

// A boss pays his bounty for certain, even in the tutorial. Another enemy worth 10, on floor 2 and
// with no other factors, gives 10 * 1.3 / 1.3 = 10, which luck spreads from 7 to 13.
void PayPurse(World& world, const Enemy& e) {
  if (e.def->boss) {
    world.SpawnGold(e.pos, BountyAt(world.run.floor));
    return;
  }
  if (world.run.tutorial || !world.rng.Chance(PurseChance)) return;
  const Stats& st = *world.player.st;
  float gold = float(e.def->gold) * PurseBonus * st.gold;
  if (st.priceOnHead) gold *= 2;
  const float luck = world.rng.Range(0.7f, 1.3f);
  world.SpawnGold(e.pos, RoundEven(luck * FloorPay(world, gold)));
}

void DropValuables(World& world, const Enemy& e) {
  if (e.def->boss || world.run.tutorial) return;
  const float keyChance = world.player.st->horseshoe ? HorseshoeKeyChance : KeyChance;
  // The key has a roll of its own, so it can fall along with gold. A nugget is rolled for only
  // when the bar has failed.
  if (!e.def->animal && world.rng.Chance(keyChance)) Drop(world, e, PickupKind::Key, 1);
  if (world.rng.Chance(BarChance)) {
    Drop(world, e, PickupKind::Coin, BarValue);
    world.Emit(Ev::Text, e.pos + Vec2{0, 1.2f}, {}, 1.2f, "A gold bar!", 0xFFFFD040);
  } else if (world.rng.Chance(NuggetChance)) {
    Drop(world, e, PickupKind::Coin, NuggetValue);
  }
}

// Refills the gun whose last round killed. The rider may hold another one by now.
void LastBullet(World& world, const Bullet& round) {
  Player& p = world.player;
  for (WeaponInst& gun : p.weapons) {
    if (gun.def != round.wdef) continue;
    // With room for 6 and 4 rounds in reserve, 4 go into the magazine and the reserve is empty. A
    // gun with infinite ammunition is filled and nothing is taken off.
    const int room = gun.Cap() - gun.mag;
    const int rounds = gun.Infinite() ? room : std::min(room, gun.ammo);
    gun.mag += rounds;
    if (!gun.Infinite()) gun.ammo -= rounds;
    // Only a reload of this very gun is called off; if the rider has changed weapons, the other
    // one's reload goes on.
    if (&gun == &p.W()) p.grip->reloading = false;
    break;
  }
  p.boons->lastBulletBuff = true;
  world.Emit(Ev::Text, p, p.pos + Vec2{0, 1.8f}, {}, 1, "Last bullet!", 0xFFFFD040);
}

void KillBonuses(World& world, const Enemy& e) {
  Player& p = world.player;
  const Stats& st = *p.st;
  for (int i = 0; i < st.bountyGold; ++i) Drop(world, e, PickupKind::Coin, 1);
  if (st.killStack) p.boons->killStreak = std::min(p.boons->killStreak + 1, LongestStreak);
  if (st.rateOnKill) p.boons->killRateT = 1.5f;
  if (st.killRoll) p.rollCd = 0;
  if (st.closeRound && Dist(e.pos, p.pos) < CloseKill) {
    WeaponInst& gun = p.W();
    if (!gun.def->HandToHand() && gun.mag < gun.Cap()) ++gun.mag;
  }
}

bool LeavesGhost(const WorldState& world, const Enemy& e) {
  if (!world.player.st->ghosts || e.def->boss || RowOf(e.def->brain).firm) return false;
  const auto haunts = [](const Ally* a) { return a->ghost && !a->dead; };
  return std::count_if(world.allies.begin(), world.allies.end(), haunts) <= MostGhosts;
}

// Six golden shots from the fallen. The first three seek different enemies.
void Judgement(World& world, Enemy& e) {
  const Vec2 from = Torso(e);
  // The fallen is on the list from the start, and each one found joins it. With two enemies in
  // reach the first two shots take one each, the third finds nobody and flies off at 120 degrees,
  // and the last three, which pass no list, go for the nearest.
  Refs<Enemy> sought{&e};
  for (int k = 0; k < JudgementShots; ++k) {
    Enemy* next = world.NearestEnemy(from, JudgementReach, &e, k < 3 ? &sought : nullptr);
    if (next) sought.push_back(next);
    const Vec2 dir = next ? Normalized(Torso(*next) - from) : Rot({1, 0}, float(k) * 60);
    const float off = world.rng.Range(-JudgementSpread, JudgementSpread);
    const float dmg = 1.5f * float(world.run.floor) + 5;
    Bullet* b = world.FireBullet(from + dir * 0.3f, Rot(dir, off), 15, dmg, /*enemy=*/false, 0.9f);
    // World::Kill looks for this mark, so a kill by one of these shots does not set off six more.
    b->proj = Missile::Judgement;
    b->golden = true;
    b->hit.push_back(&e);
  }
}

// A stone to hide behind, but never on top of the player.
void RaiseTombstone(World& world, Vec2 at) {
  if (world.Blocked(at, 0.4f)) return;
  Prop stone;
  stone.kind = PropKind::Tombstone;
  stone.pos = at;
  stone.half = {0.34f, 0.2f};
  stone.hp = 30;
  if (stone.Overlaps(world.player.pos, world.player.r)) return;
  Prop* prop = world.Make<Prop>();
  // The copy below overwrites the whole prop, so the id that it was given has to be saved first.
  stone.id = prop->id;
  *prop = stone;
  world.PushOutOf(*prop);
}

void WeaponKill(World& world, const Enemy& e, const Bullet& src) {
  if (src.impact.killBlast) {
    world.Explode(e.pos + Vec2{0, 0.3f}, 1.9f, float(3 * world.run.floor + 10), BlastBy::Rider);
  } else if (src.impact.tombstone) {
    RaiseTombstone(world, e.pos);
  }
}

// The dynamite of a kamikaze. If his own fuse sets it off it counts as his blow, and spares the rider when he ran for a
// decoy; if he was shot it is a blast like any other.
void ExplodeCarried(World& world, Enemy& e) {
  // The fuse has run out only if he is still in his telegraph with its clock at zero. Shot with
  // 0.4 left, he is not named as the doer.
  const bool byFuse = e.state == Enemy::Telegraph && e.clock <= 0;
  const bool atDecoy = byFuse && world.player.decoyT > 0;
  world.Explode(e.pos + Vec2{0, 0.3f}, 1.9f, 12, atDecoy ? BlastBy::OthersAtDecoy : BlastBy::Others,
                {byFuse ? &e : nullptr, Cause::Explosion});
}

// Paid on top of the purse, without luck. The 3 is added after the floor's cut, so it does not
// shrink: 8 gold on floor 4, with no other factors, gives 8 / 1.6 + 3 = 8.
void PayWanted(World& world, const Enemy& e) {
  const float gold = world.player.st->gold * float(e.def->gold);
  world.SpawnGold(e.pos, RoundEven(FloorPay(world, gold)) + 3);
  if (world.rng.Chance(WantedKeyChance)) Drop(world, e, PickupKind::Key, 1);
}

}  // namespace

static void ShopkeeperDown(World& w, Enemy& e) {
  w.miniBoss = nullptr;
  AddWanted(w, 1);
  std::vector<Pickup*> items, goods;
  for (Pickup* k : w.dealings->robbed) (k->kind == PickupKind::Item ? items : goods).push_back(k);
  w.rng.Shuffle(items);
  w.rng.Shuffle(goods);
  // Cutting a shuffled list is a random draw: at most one item and two other goods come back.
  items.resize(std::min<size_t>(items.size(), 1));
  goods.resize(std::min<size_t>(goods.size(), 2));
  items.insert(items.end(), goods.begin(), goods.end());

  for (size_t i = 0; i < items.size(); ++i) {
    Pickup& k = *items[i];
    // A fan around the fallen, 50 degrees from piece to piece: three lie at -50, 0 and 50, two at
    // -25 and 25, a single one at 0.
    const float angle = (float(i) - float(items.size() - 1) / 2) * 50;
    k.price = 0;
    k.age = 0;
    k.pos = w.ClosestFree(e.pos + Rot({0, -1}, angle) * 1.4f, 0.3f);
    w.pickups.push_back(&k);
  }
  w.dealings->robbed.clear();
  w.Emit(Ev::Text, e.pos + Vec2{0, 1.8f}, {}, 2.2f, "The store is yours.", 0xFFFFD080);
}

void World::Kill(Enemy& e, Bullet* src) {
  if (e.dead) return;
  e.dead = true;  // first: nothing that follows can kill it again
  const Stats& st = *player.st;
  ++run.kills;
  ++progress->enemyKills[e.def->id];
  EmitDeath(*this, e, src);
  if (e.def->brain == Brain::Shopkeeper) ShopkeeperDown(*this, e);
  PayPurse(*this, e);
  DropValuables(*this, e);
  KillBonuses(*this, e);
  if (LeavesGhost(*this, e)) RaiseGhost(*this, e);
  // The flag is tested first, so the counter goes up only while it is set; each eighth such kill
  // pays.
  if (st.dynaKills && ++player.boons->dynaCount % DynamiteEvery == 0) Drop(*this, e, PickupKind::Dynamite, 1);
  if (st.lastBullet && src && src->impact.emptied) LastBullet(*this, *src);
  if (st.judgement && src && src->proj != Missile::Judgement) Judgement(*this, e);
  if (st.ranger && ++player.boons->rangerKills % HealEvery == 0) Heal(1);
  if (src) WeaponKill(*this, e, *src);
  if (RowOf(e.def->brain).bursts) ExplodeCarried(*this, e);
  if (e.noticed) PayWanted(*this, e);
  if (e.def->boss) BossDefeated(*this, e);
}

}  // namespace Dravo::Sim
