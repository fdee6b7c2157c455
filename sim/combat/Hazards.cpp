/*
 * Runs the patches of ground that hurt, burn or trip whoever stands on them. UpdateHazards ages
 * each live patch, retires it when its life runs out and otherwise passes it to the handler for
 * its kind, while UpdateBurning does the same for props that are alight. The two meet in
 * w.terrain->fires: oil looks there for a flame close by, and the wood flag tells UpdateBurning
 * that there may be work. Spill lays oil in a grid, and Ignite turns a patch into fire in place,
 * so flames travel from patch to patch.
 */
#include "sim/combat/Hazards.h"

#include <algorithm>

#include "sim/combat/Hits.h"
#include "sim/content/Stats.h"
#include "sim/player/PlayerHurt.h"
#include "sim/state/Enemy.h"
#include "sim/state/Events.h"
#include "sim/state/Hazard.h"
#include "sim/state/Player.h"
#include "sim/state/Prop.h"
#include "sim/state/Terrain.h"
#include "sim/world/World.h"

// Patches on the floor that act by themselves: traps, fire, oil and loose rocks.
namespace Dravo::Sim {

namespace {

constexpr float TrapReach = 0.45f, LethalReach = 0.55f;
constexpr float TrapBite = 15, TrapBossBite = 40, TrapKill = 99999;
constexpr float TrapHold = 1.5f, TrapRearm = 4, SpentTrapLife = 0.7f;

constexpr float FireEnemyReach = 0.6f, FireSpread = 0.25f;
constexpr float OilFireLife = 4, OilFireDelay = 0.07f;  // so that the fire runs along a line of oil
// Must stay below the 0.89 at which UpdateOil catches fire (a squared distance of 0.8), or a spill
// would not burn through. Diagonal neighbours are 0.99 apart and do not light each other directly.
constexpr float OilGap = 0.7f;
constexpr float SlipTime = 1, SlipRest = 3.5f;

constexpr float RockWarn = 4.2f, RockDamage = 12;

bool Walks(const Enemy& e) {
  return e.InPlay() && !e.def->flying;
}

void Snap(World& w, Hazard& trap) {
  trap.sprung = true;
  trap.t = 0;
  w.Emit(BiteEvent{trap.pos, BiteEvent::TrapShuts});
}

void CatchPlayer(World& w, Hazard& trap) {
  Player& p = w.player;
  if (trap.byPlayer || p.Rolling() || Dist(p.pos, trap.pos) >= TrapReach) return;
  trap.sprung = true;
  trap.t = 0;
  HurtPlayer(w, 1, trap.pos, {nullptr, trap.src.empty() ? Cause::Trap : trap.src, Harm::Trap});
  p.vel = {};
  w.Emit(BiteEvent{trap.pos, BiteEvent::TrapShuts});
}

// An enemy does not step into the trap he has just laid: laidBy protects him until he has been out
// of reach once, and from then on he is caught like the others. A lethal trap reaches further for
// big bodies, 0.75 for a radius of 0.4, and is the only sort that catches bosses.
void CatchEnemy(World& w, Hazard& trap, Enemy& e) {
  if (!Walks(e) || e.hidden) return;
  const float reach = trap.lethal ? 0.5f * e.r + LethalReach : TrapReach;
  if (Dist(e.pos, trap.pos) >= reach) {
    if (trap.laidBy == &e) trap.laidBy = nullptr;
    return;
  }
  if (trap.laidBy == &e || (e.def->boss && !trap.lethal)) return;
  Snap(w, trap);
  if (trap.lethal) {
    const bool tough = e.def->boss || IsMiniBoss(w, e);
    HurtEnemy(w, e, tough ? TrapBossBite : TrapKill);
    // UpdateHazards counts this down, so a lethal trap is gone after 0.7 seconds, long before it
    // could open again at TrapRearm.
    trap.life = SpentTrapLife;
  } else {
    HurtEnemy(w, e, trap.bite > 0 ? trap.bite : TrapBite);
    e.ails.stun = TrapHold;
  }
}

// One snap catches one victim: the player is tried first, then the enemies in list order until the
// trap is sprung. UpdateHazards advances t, which starts from 0 at the snap, so the trap opens
// again after four seconds.
void UpdateTrap(World& w, Hazard& trap) {
  if (!trap.sprung) {
    CatchPlayer(w, trap);
    for (size_t i = 0; i < w.enemies.size() && !trap.sprung; ++i) CatchEnemy(w, trap, *w.enemies[i]);
  } else if (trap.t > TrapRearm) {
    trap.sprung = false;
  }
}

void CatchFire(World& w, Prop& prop, float least, float most) {
  prop.burnT = w.rng.Range(least, most);
  // Without this flag UpdateBurning returns at once and the prop would never burn down.
  w.terrain->fires.wood = true;
}

void UpdateFire(World& w, const Hazard& fire) {
  const Player& p = w.player;
  const bool harmless = fire.sparesPlayer || p.st->fireImmune || fire.src == Cause::OwnOil;
  if (!harmless && Dist(p.pos, fire.pos) < Hazard::FireReach) {
    HurtPlayer(w, 1, fire.pos, {nullptr, fire.src.empty() ? Cause::Fire : fire.src, Harm::Burn});
  }
  // Ignite marks burning oil as byPlayer, so oil fires do not spread to props.
  if (!fire.byPlayer) {
    for (Prop* prop : w.terrain->propGrid.Near(w.props, fire.pos, fire.r + FireSpread)) {
      if (prop->dead || prop->burnT > 0 || !prop->Flammable()) continue;
      CatchFire(w, *prop, 3.5f, 5);
      w.Emit(FireEvent{prop->pos});
    }
  }
  for (Enemy* e : w.enemies) {
    if (Walks(*e) && Dist(e->pos, fire.pos) < FireEnemyReach) e->ails.burn = std::max(e->ails.burn, 2.f);
  }
}

// Here sprung means the warning, which shows once t has passed RockWarn. After the fall t restarts
// at a random value up to 1.5, so spots that began together drift apart.
void UpdateRockfall(World& w, Hazard& spot) {
  if (spot.t > RockWarn) spot.sprung = true;
  if (spot.t <= Hazard::RockFall) return;
  spot.t = w.rng.Range(0, 1.5f);
  spot.sprung = false;
  w.Emit(RockFallEvent{spot.pos});
  if (Dist(w.player.pos, spot.pos) < Hazard::RockReach)
    HurtPlayer(w, 1, spot.pos + Vec2{0, 1}, {nullptr, Cause::Rockfall, Harm::Rock});
  for (size_t i = 0; i < w.enemies.size(); ++i) {
    Enemy& e = *w.enemies[i];
    if (!Walks(e) || e.def->boss || Dist(e.pos, spot.pos) >= Hazard::RockReach) continue;
    HurtEnemy(w, e, RockDamage);
  }
}

void Slip(World& w, Enemy& e) {
  // slipCd is a moment on the world's clock, not a countdown. A slip at time 10 blocks the next
  // until 13.5, which leaves 2.5 seconds on his feet after the one-second fall.
  if (e.def->boss || IsMiniBoss(w, e) || e.ails.slipCd > w.time) return;
  e.ails.tripT = SlipTime;
  e.telegraph = false;
  e.ails.slipCd = w.time + SlipRest;
  e.ails.stun = std::max(e.ails.stun, SlipTime);
  e.vel = {};
  w.Emit(SlipEvent{e.pos, SlipEvent::EnemySlips, {e.facing, 0}});
}

}  // namespace

static void UpdateOil(World& w, Hazard& h) {
  for (const Hazard* fire : w.terrain->fires.Current(w.hazards)) {
    if (fire->dead || DistSq(fire->pos, h.pos) >= 0.8f) continue;
    const bool wasOil = fire->src == Cause::Oil || fire->src == Cause::OwnOil;
    // Burning oil must be older than 0.07 seconds before it lights its neighbour. At a gap of 0.7
    // the flames therefore run at no more than about 10 units a second.
    if (wasOil && fire->t <= OilFireDelay) continue;
    Ignite(w, h);
    // Stop here: the patch is no longer oil, and Ignite has just added to the fires that this loop
    // walks through.
    return;
  }
  for (Enemy* e : w.enemies) {
    if (!Walks(*e) || DistSq(e->pos, h.pos) >= 0.3f) continue;
    if (e->ails.burn > 0) {
      Ignite(w, h);
      return;
    }
    if (h.slick) Slip(w, *e);
  }
}

Hazard* LayHazard(World& w, HazardKind kind, Vec2 at, float r, float life) {
  Hazard* h = w.Make<Hazard>();
  h->kind = kind;
  h->pos = at;
  h->r = r;
  h->life = life;
  return h;
}

// The first patch in the list that holds the point decides; factors are not multiplied. Quicksand
// is a circle of radius 0.75, water a square with sides of 1.
float GroundFactor(const WorldState& w, Vec2 pos, float sand, float water) {
  for (const Hazard* h : w.hazards) {
    if (h->kind == HazardKind::Quicksand && Dist(h->pos, pos) < 0.75f) return sand;
    const Vec2 off = h->pos - pos;
    if (h->kind == HazardKind::Water && std::abs(off.x) < 0.5f && std::abs(off.y) < 0.5f) return water;
  }
  return 1;
}

void UpdateHazards(World& w, float dt) {
  w.terrain->fires.Restart();
  for (size_t i = 0; i < w.hazards.size(); ++i) {
    Hazard& h = *w.hazards[i];
    if (h.dead) continue;
    h.t += dt;
    if (h.life > 0) {
      h.life -= dt;
      h.dead = h.life <= 0;
      if (h.dead) continue;
    }
    if (h.kind == HazardKind::Trap) UpdateTrap(w, h);
    if (h.kind == HazardKind::Rockfall) UpdateRockfall(w, h);
    // The else matters: oil that catches fire in this call is not also handled as fire until the
    // next update.
    if (h.kind == HazardKind::Oil) {
      UpdateOil(w, h);
    } else if (h.kind == HazardKind::Fire) {
      UpdateFire(w, h);
    }
  }
}

void Ignite(World& w, Hazard& h) {
  if (h.kind != HazardKind::Oil) return;
  h.kind = HazardKind::Fire;
  h.t = 0;
  h.life = OilFireLife;
  // UpdateFire spares the player from OwnOil, so slick oil burns only others. Plain oil can burn
  // him, although byPlayer is set on both.
  h.src = h.slick ? Cause::OwnOil : Cause::Oil;
  h.byPlayer = true;
  w.terrain->fires.Add(h);
  w.Emit(FireEvent{h.pos});
}

void Spill(World& w, Vec2 at, float radius, bool slick, float life) {
  // The grid always covers the circle, and the distance check trims it. For a radius of 1.2, n is
  // 2 and the offsets are 0, 0.7 and 1.4; those at 1.4 fall outside, which leaves at most nine
  // patches.
  const int n = std::max(1, RoundEven(radius / 0.55f));
  for (int i = -n; i <= n; ++i) {
    for (int j = -n; j <= n; ++j) {
      const Vec2 p = at + Vec2{OilGap * float(j), OilGap * float(i)};
      if (Dist(p, at) > radius || w.SolidAt(p)) continue;
      Hazard* oil = LayHazard(w, HazardKind::Oil, p, 0.5f, life);
      oil->byPlayer = true;
      oil->slick = slick;
    }
  }
}

void UpdateBurning(World& w, float dt) {
  if (!w.terrain->fires.wood) return;
  // Cleared here and set again by each prop found burning, so once the last one is gone a later
  // call ends at the first line.
  w.terrain->fires.wood = false;
  for (size_t i = 0; i < w.props.size(); ++i) {
    Prop& prop = *w.props[i];
    if (prop.burnT <= 0 || prop.dead) continue;
    w.terrain->fires.wood = true;
    prop.burnT -= dt;
    if (!w.player.st->fireImmune && Dist(w.player.pos, prop.pos) < prop.half.x + 0.35f)
      HurtPlayer(w, 1, prop.pos, {nullptr, Cause::Fire, Harm::Burn});
    if (prop.burnT > 0) continue;
    // Dead before the search below, so the prop cannot set itself alight again.
    prop.dead = true;
    w.Emit(PropBreakEvent{prop.pos, prop.kind});
    for (Prop* other : w.terrain->propGrid.Near(w.props, prop.pos, prop.half.x + 0.5f)) {
      if (other->dead || other->burnT > 0 || !other->Flammable()) continue;
      if (w.rng.Chance(0.5f)) CatchFire(w, *other, 3, 4.5f);
    }
  }
}

}  // namespace Dravo::Sim
