/*
 * Runs one tick of an enemy's life, and supplies the steps that its thinking is built from.
 * UpdateEnemy goes through timers, rope, ailments, thrown motion, stun and hiding in a fixed
 * order. Several of these can end the tick, so an enemy thinks only if nothing before has claimed
 * it. The ailments share the timers in e.ails, and a step that returns true ends the tick. Harm
 * can kill the enemy on the way, so e.dead is tested again at several points. The walking and
 * shooting functions further down keep what they remember in the enemy itself.
 */
#include "sim/enemies/EnemyUpdate.h"

#include <algorithm>

#include "sim/combat/Explosions.h"
#include "sim/combat/Firing.h"
#include "sim/combat/Hits.h"
#include "sim/content/Stats.h"
#include "sim/enemies/BossHands.h"
#include "sim/enemies/Brains.h"
#include "sim/enemies/Target.h"
#include "sim/player/PlayerHurt.h"
#include "sim/state/Buffs.h"
#include "sim/state/Bullet.h"
#include "sim/state/Enemy.h"
#include "sim/state/Events.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Player.h"
#include "sim/state/Prop.h"
#include "sim/state/RunState.h"
#include "sim/state/Terrain.h"
#include "sim/world/Navigation.h"
#include "sim/world/World.h"

// What happens to every enemy in a tick, whatever its kind, and how it walks, sees and shoots.
namespace Dravo::Sim {

namespace {

constexpr float BurnTick = 0.5f, PoisonTick = 0.5f;
constexpr int BurnSteps = 5;
// Speed lost per second. A body thrown at 10 tiles a second stops after 0.4 seconds and slides
// about 2 tiles.
constexpr float KnockDecay = 25;
// Seconds after the doors have shut. Only a robbed shopkeeper feels it: all others come to life later.
constexpr float EnterGrace = 0.3f;

// Damage from fire or poison. Returns whether the enemy died of it.
bool HurtByAilment(World& w, Enemy& e, float dmg, Wound kind) {
  HurtEnemy(w, e, dmg, {}, kind);
  return e.dead;
}

// Pulls the enemy at up to 15 tiles a second to a point 0.95 tiles from the player, on the side
// where it stands. Arriving, or being blocked, ends the pull early. Even that last tick returns
// true, so a reeled enemy neither burns nor thinks, and its poison waits.
bool Reel(World& w, Enemy& e, float dt) {
  if (e.ails.reelT <= 0) return false;
  e.ails.reelT -= dt;
  const Vec2 feet = w.player.pos;
  const Vec2 goal = feet + Normalized(e.pos - feet) * 0.95f;
  const bool blocked = w.Move(e.pos, Capped(goal - e.pos, 15 * dt), e.r, /*useProps=*/true, e.def->flying);
  if (blocked || Dist(e.pos, goal) <= 0.1f) e.ails.reelT = 0;
  return true;
}

// Damage of 2, 4, 6, 8 and 10 in two and a half seconds.
bool BurnsUp(World& w, Enemy& e, float dt) {
  if (e.ails.burn <= 0) return false;
  // A fresh fire waits a full half second before its first damage.
  if (e.ails.burnStep == 0 && e.ails.burnTick <= 0) e.ails.burnTick = BurnTick;
  e.ails.burnTick -= dt;
  if (e.ails.burnTick > 0) return false;
  e.ails.burnTick = BurnTick;
  ++e.ails.burnStep;
  if (HurtByAilment(w, e, 2 * float(e.ails.burnStep), Wound::Burn)) return true;
  // A fire ends by its steps: `burn` itself is not counted down here. The step goes back to 0 so
  // that the next fire starts at 2 damage again.
  if (e.ails.burnStep >= BurnSteps) {
    e.ails.burnStep = 0;
    e.ails.burn = e.ails.burnTick = 0;
  }
  return false;
}

// Unlike fire, poison runs out by time. If poisonTick is at zero as it begins, the first damage
// falls at once. On floor 2 each dose is 1.3 * 3.5 = 4.55.
bool DiesOfPoison(World& w, Enemy& e, float dt) {
  if (e.ails.poison <= 0) return false;
  e.ails.poison -= dt;
  e.ails.poisonTick -= dt;
  if (e.ails.poisonTick > 0) return false;
  e.ails.poisonTick = PoisonTick;
  return HurtByAilment(w, e, (1 + 0.15f * float(w.run.floor)) * 3.5f, Wound::Poison);
}

// Swings the enemy around dragC, with dragW in degrees per second: at 180, a tick of 0.02 seconds
// turns it by 3.6 degrees. Its velocity is cleared, so an earlier shove does not go on once the
// drag ends.
bool Dragged(World& w, Enemy& e, float dt) {
  if (e.ails.dragT <= 0) return false;
  e.ails.dragT -= dt;
  const Vec2 to = e.ails.dragC + Rot(e.pos - e.ails.dragC, e.ails.dragW * dt);
  w.Move(e.pos, to - e.pos, e.r, /*useProps=*/true, e.def->flying);
  e.vel = {};
  return true;
}

Enemy* BumpedInto(World& w, const Enemy& e) {
  for (Enemy* other : w.enemies) {
    if (other == &e || !other->Touchable()) continue;
    if (Dist(other->pos, e.pos) < other->r + e.r + 0.05f) return other;
  }
  return nullptr;
}

// Thrown hard into a wall or another body.
void LandSlam(World& w, Enemy& e, Enemy* other) {
  // Direction and damage are taken first, because the velocity is cleared below and the direction
  // is still needed for the other body or the wall. Clearing slamT makes one throw slam only once.
  const Vec2 dir = Normalized(e.vel);
  const float dmg = e.ails.slamDmg;
  e.ails.slamT = 0;
  e.ails.stun = std::max(e.ails.stun, 1.f);
  e.vel = {};
  w.Emit(HitThingEvent{e.pos, {0, 1}, HitThingEvent::Heavy});
  w.Emit(MeleeHitEvent{Torso(e), "st_hammer"});  // sounds like a hammer
  if (other) {
    HurtEnemy(w, *other, dmg, dir * 2.5f, Wound::Crit);
    if (!other->dead && !other->def->boss) {
      other->telegraph = false;
      other->ails.stun = std::max(other->ails.stun, 0.6f);
    }
  } else {
    // A point just beyond the body's edge: with a radius of 0.4 it lies 0.55 tiles ahead of the
    // centre, inside whatever stopped it.
    const Vec2 wall = e.pos + dir * (e.r + 0.15f);
    // Goes by index and reads the size anew each time, so the loop stays valid should DamageProp
    // lengthen the list.
    for (size_t i = 0; i < w.props.size(); ++i) {
      Prop& prop = *w.props[i];
      if (!prop.dead && prop.destructible && prop.Overlaps(wall, 0.12f)) DamageProp(w, prop, dmg);
    }
  }
  HurtEnemy(w, e, dmg, {}, Wound::Crit);
}

// The corner behind a slanted wall is floor by its tiles, and a thrown body may end up there.
void LeaveSlantedWall(World& w, Enemy& e) {
  for (const Face& face : w.terrain->outline.Near(CellOf(e.pos))) {
    // Pushes the body straight out by what is lacking: with a radius of 0.4 and the face 0.1 away,
    // by 0.3.
    if (face.CutsOff(e.pos, e.r)) w.Move(e.pos, face.normal * (e.r - face.Distance(e.pos)), e.r);
  }
}

void Knocked(World& w, Enemy& e, float dt) {
  if (LengthSq(e.vel) <= 0.01f) return;
  const bool blocked = w.Move(e.pos, e.vel * dt, e.r, /*useProps=*/true, e.def->flying);
  if (!e.def->flying) LeaveSlantedWall(w, e);
  // A slam needs both an open slamT and a speed above 2; a slower body merely slides to rest. A
  // wall goes before a body, so BumpedInto is asked only if nothing blocked the way.
  if (e.ails.slamT > 0 && Length(e.vel) > 2) {
    Enemy* other = blocked ? nullptr : BumpedInto(w, e);
    if (blocked || other) LandSlam(w, e, other);
  }
  const float speed = Length(e.vel), slower = std::max(0.f, speed - KnockDecay * dt);
  // After a slam the velocity is zero, and the test keeps the division from running on it.
  e.vel = speed > 0 ? e.vel * (slower / speed) : Vec2{};
}

void ShowAlert(World& w, Enemy& e, float dt) {
  // The event goes out once, with the whole waiting time. Cower clears `alerted`, so an enemy
  // driven out of hiding shows itself anew.
  if (!e.alerted) {
    e.alerted = true;
    const auto kind = RowOf(e.def->brain).explodes ? AlertEvent::Fuse
                      : e.def->animal              ? AlertEvent::Growl
                                                   : AlertEvent::Blade;
    w.Emit(AlertEvent{e.id, Torso(e), e.alert, kind});
  }
  e.alert -= dt;
}

void PrickByPelt(World& w, Enemy& e) {
  Player& p = w.player;
  if (!p.st->bearPelt || p.buffs->thornCd > 0 || Dist(e.pos, p.pos) > e.r + 0.45f) return;
  // The pause is kept with the player, not the enemy: one prick holds off the pelt for all enemies
  // for 0.35 seconds.
  p.buffs->thornCd = 0.35f;
  Vec2 dir = Normalized(e.pos - p.pos);
  // An enemy exactly on the player's spot has no direction, and is pushed to the right instead.
  if (dir == Vec2{}) dir = {1, 0};
  HurtEnemy(w, e, 15 + 3 * float(w.run.floor), dir * 7);
  w.Emit(SwipeEvent{});
  if (!e.dead && !e.def->boss) e.ails.stun = std::max(e.ails.stun, 0.4f);
}

// A rushing enemy hurts by touch whatever its row says; the row can only add the attack state, or
// all states.
bool HurtsByTouch(const Enemy& e, const BrainRow& brain) {
  return brain.touch == BrainRow::Always || e.state == Enemy::Rush ||
         (brain.touch == BrainRow::Attacking && e.state == Enemy::Attack);
}

// Moves only this enemy, by half the overlap; the other does its share in its own update. Two that
// overlap by 0.2 are moved by 0.1 first, then by 0.05, so they part over several ticks. Nearly
// equal positions are skipped, as the direction comes from dividing by the distance. Fliers and
// walkers pass each other freely.
void KeepApart(World& w, Enemy& e) {
  for (size_t i = 0; i < w.enemies.size(); ++i) {
    const Enemy& other = *w.enemies[i];
    if (&other == &e || !other.InPlay() || other.def->flying != e.def->flying) continue;
    const float d = Dist(other.pos, e.pos), sum = other.r + e.r;
    if (d <= 0.001f || d >= sum) continue;
    w.Move(e.pos, (e.pos - other.pos) / d * ((sum - d) / 2), e.r, /*useProps=*/true, e.def->flying);
  }
}

// Hides as long as another enemy is there to fight.
bool Cower(World& w, Enemy& e, const Target& target, float dt) {
  // Others that cower do not count; if only cowering enemies are left in the room, they come out
  // instead of waiting for each other.
  const bool others = std::any_of(w.enemies.begin(), w.enemies.end(), [&](const Enemy* other) {
    return other != &e && !other->dead && other->room == e.room && !other->ails.cower;
  });
  if (!others) {
    e.ails.cower = false;
    e.alert = 0.5f;
    e.alerted = false;
    w.Tell(e, "Nowhere left to hide!", 0xFFFFB070);
    return false;
  }
  e.telegraph = false;
  e.state = Enemy::TakePosition;
  if (Dist(e.pos, e.ails.cowerAt) > 0.45f && e.ails.cowerT > 0) {
    e.ails.cowerT -= dt;
    e.aim = Normalized(e.ails.cowerAt - e.pos);
    e.TurnTo(e.aim);
    Walk(w, e, e.ails.cowerAt, 1.7f * e.def->speed, dt);
  } else {
    // Where it stops becomes its hiding place, so it stays there even if it ran out of time on the
    // way.
    e.ails.cowerAt = e.pos;
    e.aim = Normalized(target.pos - e.pos);
  }
  return true;
}

// Works in two stages. As ropeT runs out, the rope takes hold and stuns; then ropeHold drags the
// enemy to 0.9 tiles before the player. Bosses are held and stunned more briefly and are not
// dragged.
void UpdateLasso(World& w, Enemy& e, float dt) {
  if (e.ails.ropeT > 0) {
    e.ails.ropeT -= dt;
    if (e.ails.ropeT > 0) return;
    e.ails.ropeHold = e.def->boss ? 0.3f : 0.9f;
    e.ails.stun = std::max(e.ails.stun, e.def->boss ? 1 : 2.5f);
    e.telegraph = false;
    e.vel = {};
    w.Emit(HitThingEvent{e.pos, Normalized(w.player.pos - e.pos), HitThingEvent::Heavy});
  }
  if (e.ails.ropeHold <= 0) return;
  e.ails.ropeHold -= dt;
  if (e.def->boss) return;
  const Vec2 feet = w.player.pos;
  const Vec2 out = e.pos - feet;
  const Vec2 goal = feet + (Length(out) < 0.1f ? w.player.aim : Normalized(out)) * 0.9f;
  const bool blocked = w.Move(e.pos, Capped(goal - e.pos, 24 * dt), e.r, /*useProps=*/false, /*flying=*/true);
  // Renewed in each tick of the pull, so the stun of 2.5 seconds really begins when the pull ends.
  e.ails.stun = std::max(e.ails.stun, 2.5f);
  if (!blocked && DistSq(e.pos, goal) > 0.02f && e.ails.ropeHold > 0) return;
  e.ails.ropeHold = 0;
  // The pull takes no heed of props, so it can end inside one; the enemy is then set on the
  // nearest free place.
  if (w.Blocked(e.pos, e.r)) e.pos = w.ClosestFree(e.pos, e.r);
}

void Strafe(World& w, Enemy& e, const Target& target, float dt) {
  const Vec2 way = target.pos - e.pos;
  const float d = Length(way);
  if (d < 0.01f) return;
  const Vec2 u = way / d;
  // Changes sides every 1.4 seconds. The id shifts the beat by 0.61 seconds each, so that a group
  // does not turn as one.
  const bool even = FloorInt((w.time + 0.61f * float(e.id)) / 1.4f) % 2 == 0;
  // Having turned back at an obstacle swaps the side that the beat has chosen.
  const Vec2 side = Rot(u, even != TurnedBack(w, e) ? 90 : -90);
  // Backs off within 3.5 tiles, closes in beyond 9, and circles in between.
  const Vec2 radial = d < 3.5f ? u * -0.6f : d > 9 ? u * 0.4f : Vec2{};
  const float speed = e.def->speed * 0.6f * PaceOnGround(w, e.pos) * e.Pace();
  GoRound(w, e, Normalized(side + radial) * (speed * dt));
}

}  // namespace

void UpdateEnemy(World& w, Enemy& e, const Target& target, float dt) {
  if (e.dead) return;
  CountDown(e.flash, dt);
  if (e.spawnT > 0) {
    e.spawnT -= dt;
    return;
  }
  if (!e.def->boss && e.room == w.curRoom && w.run.time - w.lockedAt < EnterGrace) return;
  // These run before the steps that may end the tick, so the wait for the next shot goes on while
  // the enemy is stunned or dragged.
  CountDown(e.nextSpot, dt);
  CountDown(e.nextShot, dt);
  CountDown(e.shopkeeper.leaveT, dt);
  CountDown(e.ails.horseHitT, dt);
  CountDown(e.ails.bugleHitT, dt);
  UpdateLasso(w, e, dt);
  if (Reel(w, e, dt)) return;
  if (BurnsUp(w, e, dt) || DiesOfPoison(w, e, dt)) return;
  CountDown(e.ails.blind, dt);
  CountDown(e.ails.brand, dt);
  if (e.ails.slowT > 0) {
    e.ails.slowT -= dt;
    if (e.ails.slowT <= 0) e.ails.slowPace = 1;
  }
  CountDown(e.ails.tripT, dt);
  if (Dragged(w, e, dt)) return;
  CountDown(e.ails.slamT, dt);
  Knocked(w, e, dt);
  if (e.dead) return;

  // Must come after the rope and the slam, since both of them can set a stun.
  if (IsMiniBoss(w, e)) e.ails.stun = 0;
  if (e.ails.ropeHold > 0 && !e.def->boss) {
    e.telegraph = false;
    return;
  }
  if (e.ails.stun > 0) {
    e.ails.stun -= dt;
    e.telegraph = false;
    return;
  }
  if (e.ails.cower && Cower(w, e, target, dt)) return;

  const Vec2 way = target.pos - e.pos;
  e.TurnTo(way);
  // The aim stands still during a telegraph, so the attack goes where the warning pointed. aimHeld
  // lasts for one tick and has to be set again to keep the aim longer.
  if (!e.telegraph && !e.aimHeld) e.aim = Normalized(way);
  e.aimHeld = false;
  if (e.alert > 0) return ShowAlert(w, e, dt);
  float brainDt = dt;
  if (e.rally > 0) {
    e.rally -= dt;
    // Only thinking and strafing run faster; ailments keep the true time. A tick of 0.02 seconds
    // counts as 0.03 for the brain.
    brainDt = 1.5f * dt;
  }
  const BrainRow& brain = RowOf(e.def->brain);
  brain.think(w, e, target, brainDt);
  if (e.dead) return;
  if (brain.strafes && e.state != Enemy::TakePosition && e.ails.stun <= 0) Strafe(w, e, target, brainDt);

  PrickByPelt(w, e);
  if (e.dead) return;
  if (!e.hidden && Dist(e.pos, target.pos) <= e.r + Target::r && HurtsByTouch(e, brain))
    StrikeAt(w, e, target, 1, e.pos);
  KeepApart(w, e);
}

void Walk(World& w, Enemy& e, Vec2 goal, float speed, float dt) {
  // The enemy's pace is applied here, so callers pass the speed without it.
  speed *= e.Pace();
  if (!e.def->flying) return Walk(w, e, e.walk, goal, speed, dt);
  const float distance = Dist(e.pos, goal);
  if (distance <= 0.1f) return;
  w.Move(e.pos, Normalized(goal - e.pos) * std::min(speed * dt, distance), e.r, /*useProps=*/true, /*flying=*/true);
}

bool TurnedBack(const World& w, const Enemy& e) {
  return w.time < e.walk.flippedUntil;
}

void GoRound(World& w, Enemy& e, Vec2 delta) {
  const Vec2 before = e.pos;
  // Sliding along a wall for at least half the step still counts as getting on. If the enemy is
  // stopped again while turned back, it returns to its first direction at once.
  if (w.Move(e.pos, delta, e.r) && Dist(e.pos, before) < 0.5f * Length(delta)) {
    e.walk.flippedUntil = TurnedBack(w, e) ? 0 : w.time + 1.1f;
  }
}

// Birds cross walls, but the doors are locked: what flew on into the next room could never be fought.
bool Strayed(const WorldState& w, const Enemy& e, Vec2 p) {
  if (e.room < 0 || size_t(e.room) >= w.map->rooms.size()) return false;
  // Tests the point and its eight neighbours a tile away, so a bird over the wall of its own room
  // has not strayed.
  for (const float x : {0.f, -1.f, 1.f}) {
    for (const float y : {0.f, -1.f, 1.f}) {
      if (w.map->RoomAt(p + Vec2{x, y}) == e.room) return false;
    }
  }
  return true;
}

// A place behind cover from its target, or else anywhere in range.
Vec2 PickPosition(World& w, Enemy& e, const Target& target, float minD, float maxD) {
  const Prop* cover = nullptr;
  for (const Prop* prop : w.props) {
    const float fromMe = Dist(prop->pos, e.pos);
    if (fromMe >= 9 || !prop->blocksShots || w.map->RoomAt(prop->pos) != e.room) continue;
    const float fromTarget = Dist(prop->pos, target.pos);
    if (fromTarget < minD || fromTarget > maxD + 2) continue;
    if (!cover || fromMe < Dist(cover->pos, e.pos)) cover = prop;
  }
  if (cover && w.rng.Chance(0.7f)) {
    // The far side of the cover as seen from the target. A prop with half sizes 0.3 and 0.4 has a
    // half diagonal of 0.5; with a radius of 0.4 the place is 1.15 tiles from its centre.
    const Vec2 p = cover->pos + Normalized(cover->pos - target.pos) * (Length(cover->half) + e.r + 0.25f);
    if (!w.Blocked(p, e.r)) return p;
  }
  // The enemy must belong to a room here: the index is not checked.
  const Room& room = w.map->rooms[size_t(e.room)];
  for (int i = 0; i < 12; ++i) {
    // Drawn in separate statements because C++ leaves the order of evaluating arguments open, and
    // a swapped order would change the run.
    const float angle = w.rng.Range(0, 360);
    const float distance = w.rng.Range(minD, maxD);
    const Vec2 p = target.pos + Rot({1, 0}, angle) * distance;
    if (room.Contains(p, 1) && !w.Blocked(p, e.r)) return p;
  }
  return e.pos;
}

bool SeesTarget(World& w, const Enemy& e, const Target& target) {
  return e.ails.blind <= 0 && w.CanHit(PlainTorso(e), target.pos);
}

void ShowTelegraph(World& w, Enemy& e, Warning how) {
  e.telegraph = true;
  e.flash = 0.12f;
  e.teleLine = how == Warning::AimLine;
  w.Emit(TelegraphEvent{e.id, Torso(e)});
}

void EnterTelegraph(World& w, Enemy& e, float seconds, Warning how) {
  e.state = Enemy::Telegraph;
  e.stateT = seconds;
  ShowTelegraph(w, e, how);
}

// A blow at the decoy comes to nothing. Only the player's branch passes the attacker and the kind
// of harm along; an ally just loses the halves.
void StrikeAt(World& w, Enemy& e, const Target& target, int halves, Vec2 from, Harm how) {
  if (target.decoy) return;
  if (target.ally) return HurtAlly(w, *target.ally, halves, from);
  HurtPlayer(w, halves, from, {.who = &e, .how = how});
}

Bullet* ShotOf(World& w, Enemy& e, Vec2 from, Vec2 dir, float speed, float life) {
  Bullet* b = FireBullet(w, from, dir, speed, 0, /*enemy=*/true, life);
  b->shooterKind = e.def->id;
  b->owner = &e;
  return b;
}

void EnemyFire(World& w, Enemy& e, Vec2 dir, int n, float wholeAngle, float speed, Pellets how, BossHands* hands) {
  Vec2 from = Torso(e) + dir * 0.35f;
  for (int i = 0; i < n; ++i) {
    // A single bullet strays only half as far.
    const float angle = n == 1                      ? w.rng.Range(-wholeAngle / 4, wholeAngle / 4)
                        : how == Pellets::FannedOut ? -wholeAngle / 2 + wholeAngle * Clamp01(float(i) / float(n - 1))
                                                    : w.rng.Range(-wholeAngle / 2, wholeAngle / 2);
    // Bullets fly 1.5% faster per floor: a speed of 10 becomes 10.6 on floor 4. Three fanned over
    // 30 degrees leave at -15, 0 and 15.
    Bullet* b = ShotOf(w, e, from, Rot(dir, angle), speed * (1 + 0.015f * float(w.run.floor)), 5);
    if (hands) hands->StartAtMuzzle(*b);
  }
  if (hands) hands->PlaceFlash(from, dir);
  // One event for the whole volley, however many bullets it has.
  w.Emit(EnemyShotEvent{e.id, from, dir});
}

}  // namespace Dravo::Sim
