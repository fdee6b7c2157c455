/*
 * Moves the bullets in the air tick by tick and settles what they run into. UpdateBullets hands
 * each live bullet to Fly, which counts down its life, lets Steer set the velocity and moves it in
 * short steps through Advance. There walls come first, then props, then enemies or, for an enemy's
 * bullet, allies and the player. A false from one of the bool functions ends the bullet's movement
 * for this tick, but it need not be dead: after a bounce it flies on in the next. The bullet
 * itself carries the state between ticks, above all b.hit and flight.homeward.
 */
#include "sim/combat/Flight.h"

#include <algorithm>

#include "sim/base/Vec.h"
#include "sim/combat/Explosions.h"
#include "sim/combat/Firing.h"
#include "sim/combat/Hazards.h"
#include "sim/combat/Hits.h"
#include "sim/content/Missile.h"
#include "sim/content/Stats.h"
#include "sim/content/WeaponDef.h"
#include "sim/player/PlayerHurt.h"
#include "sim/state/Bullet.h"
#include "sim/state/Enemy.h"
#include "sim/state/Events.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Hazard.h"
#include "sim/state/Player.h"
#include "sim/state/Prop.h"
#include "sim/state/RunState.h"
#include "sim/world/World.h"

// Bullets in the air: how they fly, and what they meet before they meet an enemy.
namespace Dravo::Sim {
namespace {

constexpr float StepLength = 0.18f;  // no bullet moves farther between two tests
constexpr float EnemyMargin = 0.12f, AllyMargin = 0.1f;
constexpr float PlayerBody = 0.2f;  // smaller than he is: near misses miss
constexpr float HomingReach = 7;
constexpr float SeekTurn = 1.6f;                           // radians a second
constexpr float SlowestFlight = 1.2f, FastestFlight = 22;  // of a bullet that gains or loses speed

constexpr float HaulSpeed = 17, HaulTime = 3, ReelTime = 0.9f;
constexpr float CatchReach = 0.5f, HarpoonCatch = 0.6f;
constexpr float RootTime = 1.1f, HookPullTime = 0.45f, LassoPullTime = 0.32f;

constexpr float TrailGap = 0.8f;
constexpr float BlastRadius = 1.4f;  // of a bullet without a weapon

constexpr float GloveReach = 0.8f, GloveSpeed = 14;

// Turns vel toward want by at most `most` radians and keeps its length. atan2 of cross and dot
// gives the signed angle, so it turns the shorter way round. Rot takes degrees.
Vec2 TurnToward(Vec2 vel, Vec2 want, float most) {
  const float off = std::atan2(Cross(vel, want), Dot(vel, want));
  return Rot(vel, Clamp(off, -most, most) * Rad2Deg);
}

void Stick(World& w, const Bullet& b, bool atRangeEnd) {
  if (b.wdef && b.wdef->sticks) w.Emit(StickEvent{b.pos, Normalized(b.vel), atRangeEnd});
}

void LayFire(World& w, Vec2 at, float life, bool sparesPlayer) {
  Hazard* fire = LayHazard(w, HazardKind::Fire, at, 0.4f, life);
  fire->byPlayer = true;
  fire->sparesPlayer = sparesPlayer;
}

void TurnBack(Bullet& b) {
  b.flight.homeward = b.flight.throughWalls = true;
  // The enemies struck on the way out can then be struck again on the way back.
  b.hit.clear();
}

void SplitShot(World& w, Bullet& b) {
  const int n = b.flight.split;
  // Set to zero first, so that a shot splits only once.
  b.flight.split = 0;
  // A little back along the path, so that the pieces don't start in the wall that stopped the
  // shot. They spread evenly: four of them leave at 11, 101, 191 and 281 degrees.
  const Vec2 from = b.pos - Normalized(b.vel) * 0.15f;
  for (int i = 0; i < n; ++i) {
    FireBullet(w, from, Rot({1, 0}, float(i) * 360 / float(n) + 11), 5, 0, /*enemy=*/true, 2.6f);
  }
  w.Emit(HitThingEvent{b.pos, {0, 1}, HitThingEvent::Metal});
}

void Expire(World& w, Bullet& b) {
  EndBullet(w, b, /*inAir=*/true);
  if (b.flight.split > 0) SplitShot(w, b);
  if (b.flight.course != Course::Returns) Stick(w, b, /*atRangeEnd=*/true);
}

void HaulBack(World& w, Bullet& b) {
  // Wall, prop and rope end may each call this. Only the first call counts, or the haul time and
  // the stun would start afresh.
  if (b.flight.homeward) return;
  b.flight.homeward = b.flight.throughWalls = true;
  b.dmg = 0;
  b.life = HaulTime;
  // Whoever the harpoon has struck so far is dragged along, except the dead and the immovable. The
  // stun of at least 1.3 outlasts the 0.9 of reeling, so an enemy arrives still helpless.
  for (Enemy* e : b.hit) {
    if (e->dead || Immovable(*e)) continue;
    e->ails.reelT = ReelTime;
    e->ails.stun = std::max(e->ails.stun, 1.3f);
    e->telegraph = false;
    e->vel = {};
    w.Emit(HookedEvent{w.player.pos, e->pos - w.player.pos});
  }
}

// Hauls a harpoon in when its rope has run out. Returns false when the player has it back.
bool Tow(World& w, Bullet& b, float dt, Vec2 player) {
  if (b.flight.homeward) {
    b.dead = Dist(player, b.pos) < HarpoonCatch;
    b.vel = Normalized(player - b.pos) * HaulSpeed;
  } else {
    // SetCourse moved the bullet's normal life into ropeT and gave it a long life instead, so on
    // the way out it is the rope that ends the flight.
    b.flight.ropeT -= dt;
    if (b.flight.ropeT <= 0) HaulBack(w, b);
  }
  return !b.dead;
}

// Burning pellets may leave embers where they come down: in their last tick.
void DropEmber(World& w, const Bullet& b, float flightDt) {
  // Fly has already taken this tick off b.life, so the last test asks whether another tick of the
  // same length would use up the rest. With 0.03 left and ticks of 0.02 it waits; with 0.01 left
  // it may drop the ember. Weapons with a single pellet lay a trail instead (LayTrail).
  if (!b.wdef || !b.wdef->groundFire || b.wdef->pellets < 2 || b.life - flightDt > 0) return;
  if (w.rng.Chance(0.35f) && !w.SolidAt(b.pos)) LayFire(w, b.pos, 1.6f, /*sparesPlayer=*/false);
}

// Takes the squared distance: the limits lie at 1, 2 and 3 units from the player.
float VeilSlow(float distSq) {
  return distSq < 1 ? 0.6f : distSq < 4 ? 0.8f : distSq < 9 ? 0.9f : 1.f;
}

void RootPlayer(World& w) {
  w.player.rootT = RootTime;
  w.Emit(RootEvent{});
}

void HurtByShooter(World& w, Bullet& b, int halves, Vec2 from) {
  // What a shot splits into (SplitShot), balls of the fort's cannons and bursts on the ground have no source: they
  // count as the boss's.
  const bool boss = b.shooterKind.empty() && w.boss;
  const bool blade = b.missile == Missile::Knife || b.missile == Missile::Hatchet;
  HurtPlayer(w, halves, from, {b.owner, boss ? Id{w.boss->def->id} : b.shooterKind, blade ? Harm::Blow : Harm::Shot});
}

// A waiting bullet stays where it is, even in the tick in which the wait runs out, but its life
// goes on running. Reaiming changes only the direction, not the speed.
void Hang(World& w, Bullet& b, float flightDt, Vec2 player) {
  b.flight.wait -= flightDt;
  if (b.flight.wait <= 0 && b.flight.reaim) b.vel = Normalized(player - b.pos) * Length(b.vel);
  if (!b.enemy || Dist(b.pos, player) >= b.r + PlayerBody || w.player.Invulnerable(w.god)) return;
  b.dead = true;
  if (b.impact.root) {
    RootPlayer(w);
  } else {
    HurtByShooter(w, b, 1, b.pos);  // half a heart, however hard it hits in flight
  }
}

// Returns false when the boomerang is back with its thrower.
bool SteerBoomerang(World& w, Bullet& b, Vec2 player) {
  // SetCourse stretched a life of 1 to 2.4 and set backAt to 1.4, so the boomerang turns after its
  // normal life of 1.
  if (!b.flight.homeward && b.life < b.flight.backAt) TurnBack(b);
  if (!b.flight.homeward) return true;
  // An enemy's boomerang without a boss to return to has its own place as home, so it counts as
  // caught at once.
  const Vec2 home = !b.enemy ? player : w.boss ? Torso(*w.boss) : b.pos;
  if (Dist(home, b.pos) < CatchReach) {
    b.dead = true;
    return false;
  }
  // Keeps the life from running out before the boomerang is home.
  b.life = std::max(b.life, 0.1f);
  b.vel = Normalized(home - b.pos) * Length(b.vel);
  return true;
}

// Returns false when the bullet has reached its end.
bool Steer(World& w, Bullet& b, float flightDt, Vec2 player) {
  // Degrees a second, unlike homingTurn and SeekTurn, which are radians.
  if (b.flight.curve != 0) b.vel = Rot(b.vel, flightDt * b.flight.curve);
  if (b.flight.accel != 0) {
    const float speed = Clamp(Length(b.vel) + flightDt * b.flight.accel, SlowestFlight, FastestFlight);
    b.vel = Normalized(b.vel) * speed;
  }
  if (b.flight.seeksPlayerT > 0) {
    b.flight.seeksPlayerT -= flightDt;
    b.vel = TurnToward(b.vel, player - b.pos, flightDt * SeekTurn);
  }
  if (b.flight.course == Course::Returns && !SteerBoomerang(w, b, player)) return false;
  if (b.flight.homing) {
    // Skips those already hit, or a piercing bullet would circle back to an enemy that it can no
    // longer touch.
    const Enemy* e = NearestEnemy(w, b.pos, HomingReach, nullptr, &b.hit);
    if (e) b.vel = TurnToward(b.vel, Torso(*e) - b.pos, flightDt * b.flight.homingTurn);
  }
  return true;
}

void Bounce(World& w, Bullet& b, Vec2 ahead) {
  --b.flight.bounce;
  // Tries each axis alone to learn which side of the wall was met, and flips only that part of the
  // velocity. If neither alone is blocked, the bullet met a corner point and goes straight back.
  const bool alongX = w.SolidAt({ahead.x, b.pos.y}), alongY = w.SolidAt({b.pos.x, ahead.y});
  const bool corner = !alongX && !alongY;
  if (alongX || corner) b.vel.x = -b.vel.x;
  if (alongY || corner) b.vel.y = -b.vel.y;
  if (b.flight.homing) b.hit.clear();
  if (b.wdef && b.wdef->seeksAfterBounce) {
    b.flight.homing = true;
    b.flight.homingTurn = 3.2f;
    b.life = std::max(b.life, 1.2f);
    if (!b.impact.strong && b.wdef->bounceDmg > 0) {  // the first bounce makes it strong
      b.impact.strong = true;
      // Scales by the ratio instead of setting the value, so that the factors already in b.dmg
      // remain: with a weapon damage of 10 and a bounceDmg of 15, a bullet of 20 becomes 30.
      b.dmg *= b.wdef->bounceDmg / std::max(b.wdef->damage, 0.1f);
    }
  }
  w.Emit(RicochetEvent{b.pos});
}

std::string WeaponId(const Bullet& b) {
  return b.wdef ? b.wdef->id : "";
}

void HaulPlayer(World& w, const Bullet& hook) {
  Player& p = w.player;
  p.pullT = HookPullTime;
  p.rollT = 0;
  // Stops short of the wall that the hook is in.
  p.pullTo = hook.pos - Normalized(hook.vel) * 0.7f;
  w.Emit(HookedEvent{p.pos, hook.pos - p.pos});
}

void EndAtWall(World& w, Bullet& b) {
  w.Emit(HitThingEvent{b.pos, -Normalized(b.vel), b.enemy ? HitThingEvent::Metal : HitThingEvent::Dirt, WeaponId(b)});
  if (b.flight.split > 0) SplitShot(w, b);
  Stick(w, b, /*atRangeEnd=*/false);
  if (b.flight.course == Course::Hook) HaulPlayer(w, b);
  EndBullet(w, b);
}

void HitWall(World& w, Bullet& b, Vec2 ahead) {
  // Comes before the branches, since a boomerang or harpoon flies on from here and never reaches
  // EndBullet at the wall.
  PowderBurst(w, b);
  if (b.flight.course == Course::Harpoon) {
    w.Emit(RicochetEvent{b.pos});
    HaulBack(w, b);
  } else if (b.flight.course == Course::Returns) {
    w.Emit(RicochetEvent{b.pos});
    TurnBack(b);
  } else if (b.flight.course == Course::CannonBall) {
    EndBullet(w, b);
  } else if (b.flight.bounce > 0 && !b.impact.powder) {  // powder goes off at the first wall
    Bounce(w, b, ahead);
  } else {
    EndAtWall(w, b);
  }
}

void LayTrail(World& w, Bullet& b) {
  if (!b.flight.trailOn) {
    b.flight.trailOn = true;
    b.flight.trailAt = b.flight.start + Normalized(b.vel) * 0.9f;
  }
  const Vec2 since = b.pos - b.flight.trailAt;
  // The dot product is not positive while the bullet is still short of trailAt, as at the start.
  // The first flame therefore lies about 1.7 from the muzzle: 0.9 of lead and one gap.
  if (Dot(since, b.vel) <= 0 || LengthSq(since) < TrailGap * TrailGap) return;
  // Moved even if the ground below takes no fire, so that water or a pit leaves a gap in the
  // trail.
  b.flight.trailAt = b.pos;
  const Vec2 ground = b.pos + Vec2{0, -0.5f};
  if (w.SolidAt(ground) || w.PitAt(ground) || w.Wet(ground)) return;
  LayFire(w, ground, 1.5f, /*sparesPlayer=*/true);
}

bool Touches(const Bullet& b, const Enemy& e) {
  const float reach = e.r + b.r + EnemyMargin;
  return DistSq(b.pos, Torso(e)) < reach * reach && e.Touchable() && !b.HasHit(&e);
}

bool BodyInTheWay(const WorldState& w, const Bullet& b) {
  return std::any_of(w.enemies.begin(), w.enemies.end(), [&b](const Enemy* e) { return Touches(b, *e); });
}

// Returns whether the bullet flies on in this tick.
bool HitProp(World& w, Bullet& b, Prop& prop) {
  const bool boomerang = b.flight.course == Course::Returns;
  if (!b.enemy && (boomerang || b.flight.course == Course::CannonBall)) {
    PowderBurst(w, b);
    if (prop.destructible) {
      DamageProp(w, prop, 999);
    } else if (boomerang) {
      // From now on it passes through walls, so Advance no longer looks for props and this one
      // can't stop it again.
      TurnBack(b);
    } else {
      EndBullet(w, b);
    }
    return !b.dead;
  }
  // Who stands in front of a crate is hit before the crate.
  if (!b.enemy && BodyInTheWay(w, b)) return true;
  DamageProp(w, prop, b.enemy ? 1 : b.dmg);
  PowderBurst(w, b);
  if (b.flight.course == Course::Harpoon) {
    HaulBack(w, b);
    return false;
  }
  w.Emit(HitThingEvent{b.pos, -Normalized(b.vel), HitThingEvent::Wood, WeaponId(b)});
  Stick(w, b, /*atRangeEnd=*/false);
  EndBullet(w, b);
  return false;
}

void HitAlly(World& w, Bullet& b) {
  for (size_t i = 0; i < w.allies.size(); ++i) {
    Ally& a = *w.allies[i];
    if (!a.InPlay() || a.down || a.mounted || !a.mortal || a.hitCd > 0) continue;
    if (Dist(b.pos, PlainTorso(a)) >= a.r + b.r + AllyMargin) continue;
    HurtAlly(w, a, b.impact.hurt, b.pos);
    b.dead = !b.impact.passesAllies;
    return;
  }
}

// With a relic the player catches a bullet while he rolls, and throws it back.
void Deflect(World& w, Bullet& b) {
  // From here on it is the player's bullet and Advance tests it against enemies.
  b.enemy = b.impact.root = b.impact.pull = false;
  if (b.flight.course == Course::Returns) {  // or the boomerang would turn around again
    b.flight.course = Course::Straight;
    b.flight.homeward = b.flight.throughWalls = false;
  }
  b.looksGolden = true;
  b.vel = -Normalized(b.vel) * std::max(GloveSpeed, 1.4f * Length(b.vel));
  // An enemy's bullet may carry no damage of its own (SplitShot gives 0), so it gets one by the
  // floor: 12 on floor 2.
  b.dmg = float(3 * w.run.floor + 6);
  b.life = std::max(b.life, 1.5f);
  b.hit.clear();
  b.flight.curve = b.flight.accel = b.flight.seeksPlayerT = 0;
  // The pieces would be enemy bullets again.
  b.flight.split = 0;
  b.r = 0.12f;
  w.Emit(RicochetEvent{b.pos});
}

void PullToBoss(World& w) {
  Player& p = w.player;
  const Vec2 boss = w.boss->pos, away = p.pos - boss;
  p.rollT = 0;
  p.pullT = LassoPullTime;
  // He lands 1.5 from the boss, on the side where he stands. If the two are almost in one spot
  // there is no direction to normalize, and he goes below the boss.
  p.pullTo = boss + (LengthSq(away) > 0.01f ? Normalized(away) : Vec2{0, -1}) * 1.5f;
  w.Emit(HookedEvent{boss, away, /*byBoss=*/true});
}

// Returns whether the bullet flies on in this tick.
bool HitPlayerOrAlly(World& w, Bullet& b, Vec2 player) {
  HitAlly(w, b);
  if (b.dead) return false;
  const Player& p = w.player;
  const float dist = Dist(b.pos, player);
  // He must roll against the bullet's flight. This stands before the test for Invulnerable, which
  // would let the bullet pass through him.
  if (p.st->glove && p.Rolling() && dist < GloveReach && Dot(p.rollDir, b.vel) < 0) {
    Deflect(w, b);
    return false;
  }
  if (dist >= b.r + PlayerBody || p.Invulnerable(w.god)) return true;
  b.dead = true;
  if (b.impact.pull && w.boss && !w.boss->dead) {
    PullToBoss(w);
  } else if (b.impact.root) {
    RootPlayer(w);
  } else {
    HurtByShooter(w, b, b.impact.hurt, b.pos - Normalized(b.vel));
  }
  return false;
}

bool FliesAt(const Bullet& b, Vec2 body) {
  const Vec2 way = body - b.pos;
  // The cross product with a unit vector is the distance by which the path misses the body. With a
  // radius of 0.16, a miss of 0.3 still counts as a hit, one of 0.4 does not.
  return Dot(way, b.vel) > 0 && std::abs(Cross(way, Normalized(b.vel))) < b.r + PlayerBody;
}

// Returns whether the bullet flies on in this tick.
bool Advance(World& w, Bullet& b, float stepDt, Vec2 player) {
  const Vec2 ahead = b.pos + b.vel * stepDt;
  // Tested before the move, so b.pos is still the last free spot when HitWall uses it for bounces,
  // blasts and pieces.
  if (!b.flight.throughWalls && w.SolidAt(ahead)) {
    HitWall(w, b, ahead);
    return false;
  }
  // No wall stops such a bullet, so it ends where the map does. On the way home it is spared, as
  // it may have to cross the void.
  if (b.flight.throughWalls && !b.flight.homeward && w.map->Get(ahead) == Tile::Void) {
    EndBullet(w, b, /*inAir=*/true);
    return false;
  }
  b.pos = ahead;
  if (b.wdef && b.wdef->groundFire && b.wdef->pellets == 1) LayTrail(w, b);
  if (!b.flight.throughWalls) {
    const bool atPlayer = b.enemy && FliesAt(b, player);
    Prop* prop = atPlayer ? w.CoverOf(w.player.pos, b.pos, b.r * 0.5f) : w.PropAt(b.pos, b.r * 0.5f);
    if (prop && !HitProp(w, b, *prop)) return false;
  }
  if (b.enemy) return HitPlayerOrAlly(w, b, player);
  for (size_t i = 0; i < w.enemies.size() && !b.dead; ++i) {
    Enemy& e = *w.enemies[i];
    if (Touches(b, e)) BulletHitsEnemy(w, b, e);
  }
  return !b.dead;
}

void Fly(World& w, Bullet& b, float dt, Vec2 player) {
  float flightDt = b.enemy ? w.enemyTimeScale * dt : dt;
  b.life -= flightDt;
  // Before the test of b.life, because HaulBack sets a new life in here.
  if (b.flight.course == Course::Harpoon && !Tow(w, b, dt, player)) return;
  if (b.life <= 0) {
    Expire(w, b);
    return;
  }
  DropEmber(w, b, flightDt);
  // After the life has been counted: the veil slows the flight but not the aging, so a slowed
  // bullet also falls short.
  if (b.enemy && w.player.st->veil) flightDt *= VeilSlow(DistSq(b.pos, player));
  if (b.flight.wait > 0) {
    Hang(w, b, flightDt, player);
    return;
  }
  if (!Steer(w, b, flightDt, player)) return;

  // At speed 20 and a tick of 1/60 the way is 0.33, which makes two steps of 0.17. At least one
  // step, so that a bullet at rest is tested too and stepDt never divides by zero.
  const int n = std::max(1, CeilInt(flightDt * Length(b.vel) / StepLength));
  const float stepDt = flightDt / float(n);
  for (int i = 0; i < n; ++i) {
    if (!Advance(w, b, stepDt, player)) return;
  }
}

}  // namespace

void UpdateBullets(World& w, float dt) {
  const Vec2 player = Torso(w.player);
  // By index, with the size read anew each time, because bullets can be made while others fly
  // (SplitShot).
  for (size_t i = 0; i < w.bullets.size(); ++i) {
    if (!w.bullets[i]->dead) Fly(w, *w.bullets[i], dt, player);
  }
}

// Measures to e->pos, not to the torso, and ignores walls. Returns null if nobody is closer than
// maxDist.
Enemy* NearestEnemy(World& w, Vec2 p, float maxDist, const Enemy* except, const Refs<Enemy>* skip) {
  Enemy* best = nullptr;
  float bestSq = maxDist * maxDist;
  for (Enemy* e : w.enemies) {
    if (!e->Touchable() || e == except) continue;
    const float sq = DistSq(e->pos, p);
    if (sq >= bestSq || (skip && Has(*skip, e))) continue;
    best = e;
    bestSq = sq;
  }
  return best;
}

void ClearShots(World& w, Vec2 at, float radius) {
  for (Bullet* b : w.bullets) {
    // Marked dead without EndBullet, so that they vanish with no blast and no pieces.
    if (b->enemy && Dist(b->pos, at) < radius) b->dead = true;
  }
}

static void BulletBlast(World& w, const Bullet& b) {
  // A bullet of damage 10 with a blastMul of 3 gives a blast of 24.
  Explode(w, b.pos, b.wdef ? b.wdef->explodeR : BlastRadius, b.dmg * 0.8f * b.impact.blastMul, BlastBy::Player);
}

enum class GoesOff { Never, WhereItHits, Anywhere };

static GoesOff WhereItGoesOff(const Impact& impact) {
  if (!impact.explode) return GoesOff::Never;
  // Strong and powder shots also go off at the end of their range; the others just fade there.
  return impact.strong || impact.powder ? GoesOff::Anywhere : GoesOff::WhereItHits;
}

void EndBullet(World& w, Bullet& b, bool inAir) {
  b.dead = true;
  // Only the player's ball flies like this: those of the fort's cannons look the same, but fly straight. It always has
  // a blast of its own; in the air its powder adds one.
  if (b.flight.course == Course::CannonBall) {
    // Needs a wdef. For a ball of damage 10 with powder (blastMul 3) this blast does 15, and in
    // the air BulletBlast adds 24.
    Explode(w, b.pos, b.wdef->explodeR, b.dmg * 0.5f * b.impact.blastMul, BlastBy::Player);
    if (!inAir) return;
  }
  const GoesOff where = WhereItGoesOff(b.impact);
  if (where == GoesOff::Never || (inAir && where == GoesOff::WhereItHits)) return;
  if (b.enemy) return Explode(w, b.pos, 1.6f, 0, BlastBy::Others);
  BulletBlast(w, b);
}

// A boomerang, hook or harpoon with powder explodes at the first thing that it meets.
void PowderBurst(World& w, Bullet& b) {
  const Course course = b.flight.course;
  if (!b.impact.powder || course == Course::Straight || course == Course::CannonBall) return;
  // Cleared so that the powder goes off once and a later EndBullet sets off no second blast.
  b.impact.powder = b.impact.explode = false;
  BulletBlast(w, b);
}

}  // namespace Dravo::Sim
