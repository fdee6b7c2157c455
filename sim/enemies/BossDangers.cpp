/*
 * Runs the boss dangers that act after a delay: falling things, shock rings and cannon shots, all
 * kept in w.bossDangers. DropRock and Shockwave queue an entry and announce it with an event;
 * UpdateBossDangers counts the entries down each tick and carries them out, cannons first. Hurting
 * the player may call WipeBossDangers in the middle of this, so code that goes on afterwards
 * compares the wipes counter first.
 */
#include "sim/enemies/BossDangers.h"

#include "sim/combat/Firing.h"
#include "sim/combat/Hazards.h"
#include "sim/combat/Hits.h"
#include "sim/content/Missile.h"
#include "sim/enemies/MoveFrame.h"
#include "sim/player/PlayerHurt.h"
#include "sim/state/Bomb.h"
#include "sim/state/Bullet.h"
#include "sim/state/Hazard.h"

// What bosses have in the air: falling things, shock rings, cannons about to fire.
namespace Dravo::Sim {

namespace {

// Half the ring's width: at radius 3 it hits a player at 2.7 but not at 2.5.
constexpr float ShockBand = 0.38f;
constexpr float RockReach = 0.95f, BurstReach = 0.75f;

void LandRock(World& w, Vec2 at) {
  w.Emit(RockFallEvent{at});
  const Id by = w.boss ? Id{w.boss->def->id} : Id{Cause::Rockfall};
  if (Dist(w.player.pos, at) < RockReach) HurtPlayer(w, 1, at + Up, {nullptr, by, Harm::Rock});
  for (size_t i = 0; i < w.enemies.size(); ++i) {
    Enemy& e = *w.enemies[i];
    // Rocks spare the boss and flying enemies, but hurt his other helpers.
    if (!e.InPlay() || e.def->boss || e.def->flying || Dist(e.pos, at) >= RockReach) continue;
    HurtEnemy(w, e, 12);
  }
}

void LandBurst(World& w, Vec2 at, int bullets) {
  w.Emit(HitThingEvent{at, Up, HitThingEvent::Metal});
  const int wipes = w.bossDangers->wipes;
  if (Dist(w.player.pos, at) < BurstReach)
    HurtPlayer(w, 1, at + Up, {nullptr, w.boss ? Id{w.boss->def->id} : Id{}, Harm::Rock});
  // If the hit wiped the dangers, the burst must not leave new bullets behind.
  if (w.bossDangers->wipes != wipes) return;
  for (int i = 0; i < bullets; ++i) {
    // The bullets are spread evenly from 22.5 degrees: eight go out at 22.5, 67.5 and so on, so
    // none flies straight along an axis.
    FireBullet(w, at + Vec2{0, 0.3f}, Rot(Right, float(i) * 360 / float(bullets) + 22.5f), 4.2f, 0, /*enemy=*/true, 3);
  }
}

}  // namespace

void DropRock(World& w, Vec2 at, float delay) {
  w.bossDangers->falling.push_back({.pos = at, .t = delay});
  w.Emit(LandingMarkEvent{at, delay});
}

// ShockEvent is emitted once per ring: here without a warning, otherwise by UpdateBossDangers when
// the wait runs out.
void Shockwave(World& w, Vec2 at, float max, float speed, float warn) {
  w.bossDangers->shocks.push_back({.pos = at, .speed = speed, .max = max, .wait = warn});
  if (warn > 0) {
    w.Emit(WarningRingEvent{at, warn});
  } else {
    w.Emit(ShockEvent{at, speed, max});
  }
}

void WipeBossDangers(World& w) {
  w.bossDangers->falling.clear();
  w.bossDangers->shocks.clear();
  w.bossDangers->cannonShots.clear();
  // Tells a running loop about the wipe, which an empty list alone would not prove.
  ++w.bossDangers->wipes;
}

static void UpdateCannons(World& w, float dt) {
  // Backwards, so that an erase shifts only entries already handled.
  for (size_t i = w.bossDangers->cannonShots.size(); i-- > 0;) {
    w.bossDangers->cannonShots[i].t -= dt;
    if (w.bossDangers->cannonShots[i].t > 0) continue;
    // Copied, because the erase below ends the entry's life.
    const CannonShot shot = w.bossDangers->cannonShots[i];
    w.bossDangers->cannonShots.erase(w.bossDangers->cannonShots.begin() + std::ptrdiff_t(i));
    if (!w.boss) continue;
    Bullet* ball = FireBullet(w, shot.at, shot.dir, 13, 0, /*enemy=*/true, 4);
    ball->missile = Missile::CannonBall;
    ball->r = 0.38f;
    ball->impact.explode = true;
    w.Emit(EnemyShotEvent{0, shot.at, shot.dir});
  }
}

// Hurting the player can end the boss's phase or life, which empties these lists: then the loops must stop.
void UpdateBossDangers(World& w, float dt) {
  UpdateCannons(w, dt);
  // If the powder widow dies before she sets off her charge, it disappears.
  if (!w.boss) {
    for (Bomb* bomb : w.bombs) bomb->dead |= !bomb->byPlayer && bomb->ByScript();
  }
  const int wipes = w.bossDangers->wipes;
  for (size_t i = w.bossDangers->falling.size(); i-- > 0;) {
    w.bossDangers->falling[i].t -= dt;
    if (w.bossDangers->falling[i].t > 0) continue;
    const Falling item = w.bossDangers->falling[i];
    // Removed before it lands, since landing can empty the list and i would then be out of range.
    w.bossDangers->falling.erase(w.bossDangers->falling.begin() + std::ptrdiff_t(i));
    if (item.fire) {
      LayHazard(w, HazardKind::Fire, item.pos, 0.5f, 3.2f);
      w.Emit(FireEvent{item.pos});
    } else if (item.bullets > 0) {
      LandBurst(w, item.pos, item.bullets);
    } else {
      LandRock(w, item.pos);
    }
    if (w.bossDangers->wipes != wipes) return;
  }
  for (size_t i = w.bossDangers->shocks.size(); i-- > 0;) {
    Shock& wave = w.bossDangers->shocks[i];
    if (wave.wait > 0) {
      wave.wait -= dt;
      if (wave.wait <= 0) w.Emit(ShockEvent{wave.pos, wave.speed, wave.max});
      continue;
    }
    wave.r += wave.speed * dt;
    // An invulnerable player does not use up the hit, so the ring can still strike while its band
    // is over them.
    if (!wave.hit && std::abs(Dist(w.player.pos, wave.pos) - wave.r) < ShockBand && !w.player.Invulnerable(w.god)) {
      wave.hit = true;
      HurtPlayer(w, 1, wave.pos, {nullptr, w.boss ? Id{w.boss->def->id} : Id{}, Harm::Rock});
      if (w.bossDangers->wipes != wipes) return;
    }
    // Indexed afresh, as a reference taken before HurtPlayer need not hold if the list has
    // changed.
    if (w.bossDangers->shocks[i].r >= w.bossDangers->shocks[i].max)
      w.bossDangers->shocks.erase(w.bossDangers->shocks.begin() + std::ptrdiff_t(i));
  }
}

}  // namespace Dravo::Sim
