/*
 * Moves thrown things along their arc, lets them act where they come down, and counts down the
 * fuses of those that lie and wait. UpdateBombs drives it: a bomb flies from `from` to `to`, then
 * Land picks the effect by its kind. Shells, bottles and traps are used up at once, the others
 * stay until GoOff. A bomb that is used up is marked dead and passed over from then on.
 */
#include "sim/combat/Bombs.h"

#include <algorithm>

#include "sim/combat/Explosions.h"
#include "sim/combat/Hazards.h"
#include "sim/combat/Hits.h"
#include "sim/content/Stats.h"
#include "sim/player/PlayerHurt.h"
#include "sim/state/Bomb.h"
#include "sim/state/Enemy.h"
#include "sim/state/Events.h"
#include "sim/state/Hazard.h"
#include "sim/state/Player.h"
#include "sim/world/World.h"

// What is thrown in an arc and acts where it lands.
namespace Dravo::Sim {
namespace {

constexpr float ArcHeight = 1.8f;
constexpr float FlameGap = 0.9f, OwnFlameLife = 6, FlameLife = 4.5f;
constexpr float KegOilLife = 14;
constexpr float OwnTrapLife = 40, TrapLife = 14;

void GoOff(World& w, Bomb& bomb) {
  bomb.dead = true;
  const Striker thrower{.what = bomb.byPlayer ? Cause::OwnDynamite : bomb.src};
  Explode(w, bomb.pos, bomb.radius, bomb.dmg, bomb.byPlayer ? BlastBy::Player : BlastBy::Others, thrower);
  // The player's own dynamite takes half a heart from him, an enemy's a whole one.
  const Player& p = w.player;
  // Explode has already hurt the player if the bomb was an enemy's. It spares him from his own, so
  // that half heart is taken below.
  if (!bomb.byPlayer || p.st->blastImmune) return;
  // This must match Explode, which widens the player's blasts by blastSize before it measures
  // their reach.
  const float reach = bomb.radius * p.st->blastSize * BlastReach;
  if (Dist(p.pos, bomb.pos) < reach) HurtPlayer(w, 1, bomb.pos, {nullptr, Cause::OwnDynamite, Harm::Blast});
}

template <class Effect>
void Splash(World& w, const Bomb& bomb, Effect effect) {
  // The edge of the body counts, not its middle: a radius of 2 touches an enemy of radius 0.4 up
  // to 2.4 away.
  for (Enemy* e : w.enemies) {
    if (e->Touchable() && Dist(e->pos, bomb.pos) < bomb.radius + e->r) effect(*e);
  }
}

void SpillKeg(World& w, const Bomb& bomb) {
  // The larger value stays, so a new splash never shortens a poisoning that has longer to run.
  Splash(w, bomb, [](Enemy& e) { e.ails.poison = std::max(e.ails.poison, PoisonTime); });
  Spill(w, bomb.pos, bomb.radius, false, KegOilLife);
  w.Emit(SlipEvent{bomb.pos});
}

void BurstIntoFlames(World& w, const Bomb& bomb) {
  if (bomb.byPlayer) Splash(w, bomb, [](Enemy& e) { e.ails.burn = std::max(e.ails.burn, BurnTime); });
  w.Emit(FireEvent{bomb.pos});
  for (int dx = -1; dx <= 1; ++dx) {
    for (int dy = -1; dy <= 1; ++dy) {
      const bool corner = dx != 0 && dy != 0;
      // The middle and the four sides burn unless they are solid, each corner only half the time:
      // 5 to 9 flames on open ground. Chance is asked before SolidAt, so walls do not alter how
      // often it is asked.
      if (corner && w.rng.Chance(0.5f)) continue;
      const Vec2 at = bomb.pos + Vec2{FlameGap * float(dx), FlameGap * float(dy)};
      if (w.SolidAt(at)) continue;
      LayHazard(w, HazardKind::Fire, at, 0.5f, bomb.byPlayer ? OwnFlameLife : FlameLife)->byPlayer = bomb.byPlayer;
    }
  }
}

void LayOwnTrap(World& w, const Bomb& bomb) {
  Vec2 at = bomb.pos;
  if (w.SolidAt(at) || w.PitAt(at)) at = w.ClosestFree(at, 0.3f);
  Hazard* trap = LayHazard(w, HazardKind::Trap, at, 0.45f, OwnTrapLife);
  trap->byPlayer = trap->lethal = true;
  w.Emit(HitThingEvent{at, {0, 1}, HitThingEvent::Heavy});
}

// Never under the player's feet, and it takes a moment to arm.
void LayEnemyTrap(World& w, const Bomb& bomb) {
  const Vec2 p = w.player.pos;
  Vec2 at = bomb.pos;
  if (Dist(at, p) < TrapKeepOff) {
    // Within 0.02 tiles of the player there is no useful direction to push the trap in, so a
    // random one is taken.
    const bool onTop = DistSq(at, p) <= 0.0004f;
    const Vec2 away = onTop ? Rot({1, 0}, w.rng.Range(0, 360)) : Normalized(at - p);
    at = p + away * TrapKeepOff;
  }
  if (w.SolidAt(at) || w.PitAt(at) || w.Blocked(at, 0.3f)) {
    at = w.ClosestFree(at, 0.3f);
  }
  // ClosestFree may have brought the spot back towards the player. Nearer than one tile no trap is
  // laid, and only the event remains.
  if (Dist(at, p) >= 1) {
    Hazard* trap = LayHazard(w, HazardKind::Trap, at, 0.4f, TrapLife);
    trap->src = bomb.src;
    trap->sprung = true;
    trap->t = 3.3f;
  }
  w.Emit(HitThingEvent{at, {0, 1}, HitThingEvent::Heavy});
}

void Land(World& w, Bomb& bomb) {
  bomb.landed = true;
  bomb.height = 0;
  switch (bomb.kind) {
    case BombKind::Shell:
      bomb.dead = true;
      // The 0 is the damage to enemies. The player is hurt all the same, because the blast belongs
      // to Others.
      Explode(w, bomb.pos, bomb.radius, 0, BlastBy::Others);
      break;
    case BombKind::Bottle:
      bomb.dead = true;
      bomb.keg ? SpillKeg(w, bomb) : BurstIntoFlames(w, bomb);
      break;
    case BombKind::Trap:
      bomb.dead = true;
      bomb.byPlayer ? LayOwnTrap(w, bomb) : LayEnemyTrap(w, bomb);
      break;
    default:
      break;  // it lies there until its fuse runs out
  }
}

}  // namespace

void UpdateBombs(World& w, float dt) {
  for (size_t i = 0; i < w.bombs.size(); ++i) {
    Bomb& bomb = *w.bombs[i];
    if (bomb.dead) continue;
    const float bombDt = bomb.byPlayer ? World::DT : dt;  // slow motion holds up only what enemies throw
    if (bomb.landed) {
      bomb.fuse -= bombDt;
      if (bomb.fuse <= 0) GoOff(w, bomb);
      continue;
    }
    bomb.t += bombDt;
    // Clamped to 1, so a tick that overshoots the flight time still lands the bomb exactly on
    // `to`.
    const float way = Clamp01(bomb.t / bomb.dur);
    bomb.pos = Lerp(bomb.from, bomb.to, way);
    // Half a sine wave: 0 at both ends, 1.8 tiles in the middle of the flight and about 1.27 after
    // a quarter of it.
    bomb.height = ArcHeight * std::sin(Pi * way);
    if (way >= 1) Land(w, bomb);
  }
}

}  // namespace Dravo::Sim
