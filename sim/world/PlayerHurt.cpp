/*
 * Carries a hit from its arrival to its outcome. HurtPlayer turns away what cannot harm him,
 * settles the size, and lets armor or health pay. React then answers the hit, even one that armor
 * stopped, before it is decided whether he lives: with health left Retaliate follows, otherwise
 * CheatDeath looks for a rescue. The order matters, as a rescue replaces the grace time that React
 * has set.
 */
#include <algorithm>

#include "sim/content/Content.h"
#include "sim/content/Stats.h"
#include "sim/enemies/Allies.h"
#include "sim/enemies/BossFight.h"
#include "sim/town/Town.h"
#include "sim/world/Boons.h"
#include "sim/world/Companions.h"
#include "sim/world/Enemy.h"
#include "sim/world/Events.h"
#include "sim/world/Grip.h"
#include "sim/world/Player.h"
#include "sim/world/PlayerActions.h"
#include "sim/world/Room.h"
#include "sim/world/RunState.h"
#include "sim/world/Steps.h"
#include "sim/world/World.h"

// The only way the player loses health, and what may still save a life.
namespace Dravo::Sim {
namespace {

constexpr float HurtGrace = 1.1f, LocketGrace = 3, RitesGrace = 2.5f, MedalGrace = 1.2f;
constexpr float FlashTime = 0.2f;
constexpr float ClearRadius = 1.3f, RangerRadius = 3.5f;
constexpr float MourningTime = 2.5f, CalmTime = 3, VengeanceTime = 2;

bool Venomous(Id by) {
  const EnemyDef* enemy = Content::FindEnemy(by);
  return enemy && enemy->venomous;
}

// How many half hearts this attacker takes.
int TakenBy(World& world, const Enemy* attacker, int halves) {
  // Growth counts before the doubling: a hit of 1 can become 2 and then 4. Harm without an
  // attacker skips the roll.
  if (attacker && attacker->grown && world.rng.Chance(0.5f)) ++halves;
  if (world.player.st->beastFriend && BeastsWithYou(world)) halves *= 2;
  return halves;
}

void TakeHarm(World& world, int halves) {
  Player& p = world.player;
  if (p.armor > 0) {
    --p.armor;  // one point stops one hit, whatever its size
  } else {
    p.hp -= halves;
  }
  // Against the living boss of the tutorial health is held at 1 or more: with 2 left and a hit of
  // 3, -1 becomes 1, and TutorMercy is called. Elsewhere it may stay below 0 until CheatDeath sets
  // it.
  if (!world.run.tutorial || !world.boss || world.boss->dead) return;
  p.hp = std::max(p.hp, 1);
  if (p.hp <= 2) TutorMercy(world);
}

void React(World& world, int halves, Vec2 from, Enemy* attacker) {
  Player& p = world.player;
  p.iframes = HurtGrace;
  p.flash = FlashTime;
  p.boons->killStreak = p.boons->apronStacks = 0;
  if (p.st->mourning) {
    // The longer time stays, so that a hit does not cut short a slowdown that is already running.
    world.slowT = std::max(world.slowT, MourningTime);
    world.Emit(Ev::SlowTime, p.pos, {}, MourningTime);
  }
  if (p.st->calmHand) p.boons->calmT = CalmTime;
  if (p.st->vengeance && attacker && !attacker->dead) {
    attacker->ails.vengeT = world.time + VengeanceTime;
    world.Emit(Ev::Text, *attacker, Torso(*attacker) + Vec2{0, 0.9f}, {}, 1, "MARKED", 0xFFD0A0E0);
  }
  world.Emit(Ev::PlayerHurt, p.pos, Normalized(p.pos - from), float(halves));
  world.ClearShots(p.pos, ClearRadius);
  if (p.st->ranger) {
    world.ClearShots(p.pos, RangerRadius);
    RingBurst(world, p.Hand(), 16, float(2 * world.run.floor + 6), nullptr, 14, 0);
  }
}

void Retaliate(World& world) {
  Player& p = world.player;
  Room* room = world.CurRoom();
  if (p.st->sombrero && room && !room->deputyUsed) {
    room->deputyUsed = true;
    Throw(world, Bouncer::Sombrero, 3, float(4 * world.run.floor + 10));
  }
  if (p.st->mirrorVolley) MirrorVolley(world);
  // Exactly 1 after this hit: one that leaves 2 does not spend the prayer, and one that leaves
  // nothing goes to CheatDeath instead.
  if (p.st->lastPrayer && !p.prayerUsed && p.hp == 1) {
    p.prayerUsed = true;
    world.Heal(2);
    world.Emit(Ev::Text, p, p.pos + Vec2{0, 2}, {}, 1.4f, "Last prayer", 0xFFFFF0C0);
  }
}

// Strikes a boss straight into its last phase, or dead when it is there.
void LocketBoss(World& world, Enemy& e) {
  e.transT = 0;
  if (e.phase >= 2) {
    world.Kill(e, nullptr);
    return;
  }
  e.hp = std::min(e.hp, e.maxHp / 3);
  // Counts on a copy of the phase: from 0 BeginPhase is called twice, from 1 once. A boss with 80
  // of 90 health has been cut to 30 by then.
  for (int phase = e.phase; phase < 2; ++phase) BeginPhase(world, e);
}

void OpenLocket(World& world) {
  Player& p = world.player;
  p.boons->locketUsed = true;
  p.hp = p.maxHp;
  p.iframes = LocketGrace;
  for (Enemy* e : world.RoomEnemies()) {
    world.Explode(e->pos, 1.4f, 0, BlastBy::Rider);
    if (e->def->boss) {
      LocketBoss(world, *e);
    } else {
      world.HurtEnemy(*e, 999, {}, Wound::Crit);
    }
  }
  world.ClearShots();
  world.Emit(Ev::Revive, p.pos, {}, 9, "Grandmother's Locket");
}

void LastRites(World& world) {
  world.run.ritesUsed = true;
  world.player.hp = 2;
  world.player.iframes = RitesGrace;
  world.ClearShots();
  world.Emit(Ev::Revive, world.player.pos, {}, 0, "Last Rites");
}

// Down for a second, then up again.
void RiseAgain(World& world) {
  Player& p = world.player;
  p.boons->medalUsed = true;
  p.hp = 1;
  // HurtPlayer turns every hit away while this is above 0.
  p.downT = 1;
  p.iframes = MedalGrace;
  p.rollT = 0;
  p.grip->reloading = false;
  p.vel = {};
  world.ClearShots();
}

// The first rescue that he has and has not used is spent; those after it are kept for a later hit.
void CheatDeath(World& world) {
  Player& p = world.player;
  if (!p.boons->locketUsed && p.st->locket) {
    OpenLocket(world);
  } else if (!world.run.ritesUsed && world.run.services.contains(Town::Service::LastRites)) {
    LastRites(world);
  } else if (p.st->medal && !p.boons->medalUsed) {
    RiseAgain(world);
  } else {
    p.hp = 0;
    world.playerDead = true;
    world.Emit(Ev::PlayerDie, p.pos);
  }
}

}  // namespace

void World::HurtPlayer(int halves, Vec2 from, const Striker& by) {
  if (player.Invulnerable(god) || playerDead || player.downT > 0) return;
  // A cause that is given goes before the attacker's own id. With neither it stays empty, and
  // killedBy keeps the one from an earlier hit.
  const Id cause = by.what.empty() && by.who ? Id{by.who->def->id} : by.what;
  if (player.st->poisonImmune && Venomous(cause)) return;

  halves = TakenBy(*this, by.who, halves);
  TakeHarm(*this, halves);
  if (!cause.empty()) killedBy = cause;
  ++run.hits;
  React(*this, halves, from, by.who);
  if (player.hp > 0) {
    Retaliate(*this);
  } else {
    CheatDeath(*this);
  }
}

}  // namespace Dravo::Sim
