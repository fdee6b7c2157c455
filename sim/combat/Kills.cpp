/*
 * Turns an enemy whose health is gone into a dead one, with all the rewards and effects this
 * brings. Kill is the only way in and runs the steps in a fixed order: mark and count, the death
 * event, gold and drops, the player's relics, what the bullet does, and last what the enemy
 * himself sets off. The bullet may be null, as after a blow or a trap, and steps that depend on it
 * are then skipped. Explosions can lead to further kills before the first call has returned.
 */
#include "sim/combat/Kills.h"

#include <algorithm>

#include "sim/combat/Explosions.h"
#include "sim/combat/Firing.h"
#include "sim/combat/Flight.h"
#include "sim/content/BiomeDef.h"
#include "sim/content/Missile.h"
#include "sim/content/Stats.h"
#include "sim/content/WeaponDef.h"
#include "sim/enemies/Allies.h"
#include "sim/enemies/Brains.h"
#include "sim/enemies/Spawning.h"
#include "sim/progress/Progress.h"
#include "sim/state/Buffs.h"
#include "sim/state/Bullet.h"
#include "sim/state/Enemy.h"
#include "sim/state/Events.h"
#include "sim/state/Pickup.h"
#include "sim/state/Player.h"
#include "sim/state/Prop.h"
#include "sim/state/RunState.h"
#include "sim/state/TriggerState.h"
#include "sim/trail/Pickups.h"
#include "sim/trail/Prizes.h"
#include "sim/trail/Robbery.h"
#include "sim/world/World.h"

// The one place where an enemy dies, and all that a death sets off.
namespace Dravo::Sim {
namespace {

constexpr float FloorThrift = 0.15f;  // less gold on later floors, whose enemies are worth more
constexpr float PurseChance = 0.24f, PurseBonus = 1.3f;
constexpr float KeyChance = 0.015f, HorseshoeKeyChance = 0.0225f, BarChance = 0.0016f, NuggetChance = 0.016f;
constexpr float ExtraKeyChance = 0.2f;
constexpr int LongestStreak = 20, MostGhosts = 6;
constexpr int DynamiteEvery = 8, HealEvery = 8;
constexpr float CloseKill = 3;

constexpr int JudgementShots = 6;
constexpr float JudgementReach = 12, JudgementSpread = 6;

void Drop(World& w, const Enemy& e, PickupKind kind, int amount) {
  PopPickup(w, kind, e.pos, amount);
}

// On floor 4 the divisor is 1.6, so 16 gold become 10 where the biome's factor is 1.
float FloorPay(const WorldState& w, float gold) {
  return gold * w.CurBiome().goldMult / (1 + FloorThrift * float(w.run.floor));
}

void EmitDeath(World& w, const Enemy& e, const Bullet* bullet) {
  // Without a bullet the body is thrown away from the player.
  const Vec2 dir = bullet ? bullet->vel : e.pos - w.player.pos;
  using enum EnemyDieEvent::Build;
  const auto build = e.def->boss ? Boss : e.def->flying ? Flyer : Plain;
  w.Emit(EnemyDieEvent{e.pos, Normalized(dir), build, e.def->sprite, e.def->tint, e.def->animal});
}

// A boss always pays, even in the tutorial; others pay in about one death of four. An enemy worth
// 10 on floor 0, with all other factors at 1, gives 13 times the luck, so 9 to 17 gold.
void PayPurse(World& w, const Enemy& e) {
  if (e.def->boss) {
    SpawnGold(w, e.pos, RewardAt(w.run.floor));
    return;
  }
  if (w.run.tutorial || !w.rng.Chance(PurseChance)) return;
  const Stats& st = *w.player.st;
  float gold = float(e.def->gold) * PurseBonus * st.gold;
  if (st.priceOnHead) gold *= 2;
  const float luck = w.rng.Range(0.7f, 1.3f);
  SpawnGold(w, e.pos, RoundEven(luck * FloorPay(w, gold)));
}

void DropValuables(World& w, const Enemy& e) {
  if (e.def->boss || w.run.tutorial) return;
  const float keyChance = w.player.st->horseshoe ? HorseshoeKeyChance : KeyChance;
  if (!e.def->animal && w.rng.Chance(keyChance)) Drop(w, e, PickupKind::Key, 1);
  if (w.rng.Chance(BarChance)) {
    Drop(w, e, PickupKind::Coin, BarValue);
    // The nugget is drawn only when the bar has missed, so one enemy never drops both. The key
    // above is drawn independently.
    w.TellAt(e.pos + Vec2{0, 1.2f}, "A gold bar!", 0xFFFFD040);
  } else if (w.rng.Chance(NuggetChance)) {
    Drop(w, e, PickupKind::Coin, NuggetValue);
  }
}

void LastBullet(World& w) {
  Player& p = w.player;
  WeaponInst& gun = p.Weapon();
  gun.Load(gun.Cap());
  p.trigger->reloading = false;
  p.buffs->lastBulletBuff = true;
  w.TellRider("Last bullet!", 0xFFFFD040);
}

void KillBonuses(World& w, const Enemy& e) {
  Player& p = w.player;
  const Stats& st = *p.st;
  for (int i = 0; i < st.killGold; ++i) Drop(w, e, PickupKind::Coin, 1);
  if (st.killStack) p.buffs->killStreak = std::min(p.buffs->killStreak + 1, LongestStreak);
  if (st.rateOnKill) p.buffs->killRateT = 1.5f;
  if (st.killRoll) p.rollCd = 0;
  if (st.closeRound && Dist(e.pos, p.pos) < CloseKill) {
    // The round goes to the weapon in hand, whatever made the kill. A full magazine gains nothing.
    WeaponInst& gun = p.Weapon();
    if (!gun.def->HandToHand() && gun.mag < gun.Cap()) ++gun.mag;
  }
}

// Ghosts that are already dead do not count, so a new one may take their place. The comparison is
// strict: with six about, no seventh rises.
bool LeavesGhost(const WorldState& w, const Enemy& e) {
  if (!w.player.st->ghosts || e.def->boss || RowOf(e.def->brain).immovable) return false;
  const auto haunts = [](const Ally* a) { return a->Ghost() && !a->dead; };
  return std::count_if(w.allies.begin(), w.allies.end(), haunts) < MostGhosts;
}

// Six golden shots fly out of the dead enemy. The first three seek different enemies.
void Judgement(World& w, Enemy& e) {
  const Vec2 from = Torso(e);
  Refs<Enemy> sought{&e};
  for (int k = 0; k < JudgementShots; ++k) {
    // The first three shots pass the list of those already sought; the others pass none and go for
    // the nearest enemy again. With nobody in reach, the six form a star at steps of 60 degrees.
    Enemy* next = NearestEnemy(w, from, JudgementReach, &e, k < 3 ? &sought : nullptr);
    if (next) sought.push_back(next);
    const Vec2 dir = next ? Normalized(Torso(*next) - from) : Rot({1, 0}, float(k) * 60);
    const float off = w.rng.Range(-JudgementSpread, JudgementSpread);
    const float dmg = 1.5f * float(w.run.floor) + 5;
    Bullet* b = FireBullet(w, from + dir * 0.3f, Rot(dir, off), 15, dmg, /*enemy=*/false, 0.9f);
    // Kill looks for this mark: a death caused by such a shot does not set off six more.
    b->missile = Missile::Judgement;
    b->looksGolden = true;
    b->hit.push_back(&e);
  }
}

// A stone to hide behind, but never on top of the player.
void RaiseTombstone(World& w, Vec2 at) {
  if (w.Blocked(at, 0.4f)) return;
  // Built as a local first, so that the overlap with the player is tested before anything enters
  // the world.
  Prop stone;
  stone.kind = PropKind::Tombstone;
  stone.pos = at;
  stone.half = {0.34f, 0.2f};
  stone.hp = 30;
  if (stone.Overlaps(w.player.pos, w.player.r)) return;
  Prop* prop = w.Make<Prop>();
  // The copy below overwrites the whole prop, so the id that the world gave it is saved first.
  stone.id = prop->id;
  *prop = stone;
  w.PushOutOf(*prop);
}

// The blast goes before the tombstone if a bullet has both. On floor 2 it does 16 damage.
void WeaponKill(World& w, const Enemy& e, const Bullet& bullet) {
  if (bullet.impact.killBlast) {
    Explode(w, e.pos + Vec2{0, 0.3f}, 1.9f, float(3 * w.run.floor + 10), BlastBy::Player);
  } else if (bullet.impact.tombstone) {
    RaiseTombstone(w, e.pos);
  }
}

// The dynamite of a kamikaze. If his own fuse sets it off it counts as his blow, and spares the player when he ran for
// a decoy; if he was shot it is a blast like any other.
void ExplodeCarried(World& w, Enemy& e) {
  // The fuse has run out when he is still in Telegraph with no time left. Only then is he named as
  // the one who struck.
  const bool byFuse = e.state == Enemy::Telegraph && e.stateT <= 0;
  const bool atDecoy = byFuse && w.player.decoyT > 0;
  Explode(w, e.pos + Vec2{0, 0.3f}, 1.9f, 12, atDecoy ? BlastBy::OthersAtDecoy : BlastBy::Others,
          {byFuse ? &e : nullptr, Cause::Explosion});
}

// Comes on top of PayPurse and needs no luck. The 3 are added after the floor's reduction, so they
// keep their worth on deep floors.
void PayMore(World& w, const Enemy& e) {
  const float gold = w.player.st->gold * float(e.def->gold);
  SpawnGold(w, e.pos, RoundEven(FloorPay(w, gold)) + 3);
  if (w.rng.Chance(ExtraKeyChance)) Drop(w, e, PickupKind::Key, 1);
}

}  // namespace

void Kill(World& w, Enemy& e, Bullet* bullet) {
  if (e.dead) return;
  e.dead = true;  // first: nothing that follows can kill it again
  const Stats& st = *w.player.st;
  ++w.run.kills;
  ++w.progress->enemyKills[e.def->id];
  EmitDeath(w, e, bullet);
  if (e.def->brain == Brain::Shopkeeper) ShopkeeperKilled(w, e);
  PayPurse(w, e);
  DropValuables(w, e);
  KillBonuses(w, e);
  if (LeavesGhost(w, e)) RaiseGhost(w, e);
  // The count rises only while the player has the relic, and each eighth kill pays. The healing
  // below works the same way.
  if (st.dynaKills && ++w.player.buffs->dynaCount % DynamiteEvery == 0) Drop(w, e, PickupKind::Dynamite, 1);
  if (st.lastBullet && bullet && bullet->impact.emptied) LastBullet(w);
  if (st.judgement && bullet && bullet->missile != Missile::Judgement) Judgement(w, e);
  if (st.ranger && ++w.player.buffs->rangerKills % HealEvery == 0) Heal(w, 1);
  if (bullet) WeaponKill(w, e, *bullet);
  if (RowOf(e.def->brain).explodes) ExplodeCarried(w, e);
  if (e.paysMore) PayMore(w, e);
  // Last, after the boss has paid out and his other effects have run.
  if (e.def->boss) BossDefeated(w, e);
}

}  // namespace Dravo::Sim
