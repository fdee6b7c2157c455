/*
 * Takes a blow on the player through fixed steps: HurtPlayer turns away what cannot harm him,
 * TakenBy sets the size, TakeHarm takes it from armor or health, and React gives him grace and
 * answers the blow. Then Retaliate follows if he lives, or DieUnlessSaved if he does not. React
 * must come before DieUnlessSaved, because the rescues set a longer grace of their own and React
 * would shorten it.
 */
#include "sim/player/PlayerHurt.h"

#include <algorithm>

#include "sim/combat/CardsAndTraps.h"
#include "sim/combat/Explosions.h"
#include "sim/combat/Firing.h"
#include "sim/combat/Flight.h"
#include "sim/combat/Hits.h"
#include "sim/combat/Kills.h"
#include "sim/content/Content.h"
#include "sim/content/Stats.h"
#include "sim/content/Town.h"
#include "sim/enemies/Allies.h"
#include "sim/enemies/Bosses.h"
#include "sim/player/Relics.h"
#include "sim/state/Buffs.h"
#include "sim/state/Companions.h"
#include "sim/state/Enemy.h"
#include "sim/state/Events.h"
#include "sim/state/Player.h"
#include "sim/state/Room.h"
#include "sim/state/RunState.h"
#include "sim/state/TriggerState.h"
#include "sim/trail/Pickups.h"
#include "sim/trail/Tutorial.h"
#include "sim/world/World.h"

// The only way a blow takes health from the player, and what may still save a life.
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
int TakenBy(World& w, const Enemy* attacker, int halves) {
  // The extra half comes before the doubling: a blow of 1 from a grown enemy can become (1 + 1) *
  // 2 = 4.
  if (attacker && attacker->grown && w.rng.Chance(0.5f)) ++halves;
  if (w.player.st->beastFriend && HasBeasts(w)) halves *= 2;
  return halves;
}

void TakeHarm(World& w, int halves) {
  Player& p = w.player;
  if (p.armor > 0) {
    --p.armor;  // one point stops one hit, whatever its size
  } else {
    p.hp -= halves;
  }
  // While the tutorial's boss lives he cannot fall below 1, so HurtPlayer does not reach
  // DieUnlessSaved.
  if (!w.run.tutorial || !w.boss || w.boss->dead) return;
  p.hp = std::max(p.hp, 1);
  if (p.hp <= 2) TutorMercy(w);
}

void React(World& w, int halves, Vec2 from, Enemy* attacker) {
  Player& p = w.player;
  p.iframes = HurtGrace;
  p.flash = FlashTime;
  p.buffs->killStreak = p.buffs->apronStacks = 0;
  if (p.st->mourning) {
    w.enemiesSlowT = std::max(w.enemiesSlowT, MourningTime);
    w.Emit(SlowTimeEvent{});
  }
  if (p.st->calmHand) p.buffs->calmT = CalmTime;
  if (p.st->vengeance && attacker && !attacker->dead) {
    attacker->ails.vengeUntil = w.time + VengeanceTime;
    w.Tell(*attacker, "MARKED", 0xFFD0A0E0);
  }
  w.Emit(PlayerHurtEvent{p.pos, halves, Normalized(p.pos - from)});
  ClearShots(w, p.pos, ClearRadius);
  if (p.st->ranger) {
    ClearShots(w, p.pos, RangerRadius);
    GoldenRing(w, 16, float(2 * w.run.floor + 6), 14);
  }
}

void Retaliate(World& w) {
  Player& p = w.player;
  Room* room = w.CurRoom();
  if (p.st->sombrero && room && !room->sombreroThrown) {
    room->sombreroThrown = true;
    Throw(w, Bouncer::Sombrero, 3, float(4 * w.run.floor + 10));
  }
  if (p.st->mirrorVolley) MirrorVolley(w);
  // Exactly 1 must be left: a blow that takes him from 3 to 2 does not use it up.
  if (p.st->lastPrayer && !p.prayerUsed && p.hp == 1) {
    p.prayerUsed = true;
    Heal(w, 2);
    w.TellRider("Last prayer", 0xFFFFF0C0);
  }
}

// Strikes a boss straight into its last phase, or kills it if that has begun.
void LocketBoss(World& w, Enemy& e) {
  e.phaseRestT = 0;
  if (e.phase >= 2) {
    Kill(w, e, nullptr);
    return;
  }
  e.hp = std::min(e.hp, e.maxHp / 3);
  // Steps through each phase still to come, so that none is skipped: from phase 0, BeginPhase runs
  // twice.
  for (int phase = e.phase; phase < 2; ++phase) BeginPhase(w, e);
}

void OpenLocket(World& w) {
  Player& p = w.player;
  p.buffs->locketUsed = true;
  p.hp = p.maxHp;
  p.iframes = LocketGrace;
  for (Enemy* e : RoomEnemies(w)) {
    Explode(w, e->pos, 1.4f, 0, BlastBy::Player);
    if (e->def->boss) {
      LocketBoss(w, *e);
    } else {
      HurtEnemy(w, *e, 999, {}, Wound::Crit);
    }
  }
  ClearShots(w);
  w.Emit(ReviveEvent{p.pos, "Grandmother's Locket", /*blast=*/true});
}

void LastRites(World& w) {
  w.run.ritesUsed = true;
  w.player.hp = 2;
  w.player.iframes = RitesGrace;
  ClearShots(w);
  w.Emit(ReviveEvent{w.player.pos, "Last Rites"});
}

// LieDown (Control.cpp) gets him up again.
void FallDown(World& w) {
  Player& p = w.player;
  p.buffs->medalUsed = true;
  // Above 0, so that he does not count as dead while he lies; LieDown raises it when downT runs
  // out.
  p.hp = 1;
  p.downT = 1;
  p.iframes = MedalGrace;
  p.rollT = 0;
  p.trigger->reloading = false;
  p.vel = {};
  ClearShots(w);
}

void DieUnlessSaved(World& w) {
  Player& p = w.player;
  // One blow spends one rescue, in this order; the others are kept for later.
  if (!p.buffs->locketUsed && p.st->locket) {
    OpenLocket(w);
  } else if (!w.run.ritesUsed && w.run.services.contains(Town::Service::LastRites)) {
    LastRites(w);
  } else if (p.st->medal && !p.buffs->medalUsed) {
    FallDown(w);
  } else {
    p.hp = 0;
    w.playerDead = true;
    w.Emit(PlayerDieEvent{p.pos});
  }
}

}  // namespace

void HurtPlayer(World& w, int halves, Vec2 from, const Striker& by) {
  if (w.player.Invulnerable(w.god) || w.playerDead || w.player.downT > 0) return;
  // A named cause wins; without one the attacker's own id is used, and with neither it stays
  // empty, which leaves lastHurtBy as it was.
  const Id cause = by.what.empty() && by.who ? Id{by.who->def->id} : by.what;
  // Comes before anything is counted, so a refused blow leaves no trace in armor, timesHurt or
  // grace.
  if (w.player.st->poisonImmune && Venomous(cause)) return;

  halves = TakenBy(w, by.who, halves);
  TakeHarm(w, halves);
  if (!cause.empty()) w.lastHurtBy = cause;
  w.lastHarm = by.how;
  ++w.run.timesHurt;
  // React reports the full size even if armor took the blow.
  React(w, halves, from, by.who);
  if (w.player.hp > 0) {
    Retaliate(w);
  } else {
    DieUnlessSaved(w);
  }
}

}  // namespace Dravo::Sim
