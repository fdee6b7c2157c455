/*
 * Moves and fights for three animals. UpdateHorse counts the wait and the ride and tramples what
 * the player runs into, but does not move him itself. Rodeo takes over his movement: BullGoal
 * picks a target, the bull turns and runs at it, and Ram strikes what it touches, with ramT
 * keeping one enemy from being struck on each tick. UpdateDog, like the bull, keeps a target while
 * it is fair and seeks the nearest otherwise.
 */
#include "sim/player/Mounts.h"

#include <algorithm>

#include "sim/combat/Flight.h"
#include "sim/combat/Hits.h"
#include "sim/content/EnemyDef.h"
#include "sim/content/Stats.h"
#include "sim/enemies/Brains.h"
#include "sim/enemies/Spawning.h"
#include "sim/player/Relics.h"
#include "sim/player/Walking.h"
#include "sim/state/Companions.h"
#include "sim/state/Enemy.h"
#include "sim/state/Events.h"
#include "sim/state/Player.h"
#include "sim/state/Room.h"
#include "sim/state/RunState.h"
#include "sim/world/Navigation.h"
#include "sim/world/World.h"

// The called horse, the mad bull and the dog.
namespace Dravo::Sim {

namespace {

constexpr float RideTime = 6;
constexpr float RodeoSpeed = 12.5f;
constexpr float TurnSpeed = 720;  // of the bull, degrees a second
constexpr float DogSpeed = 5.2f, DogChase = 6.4f, DogCatchUp = 8;

void Trample(World& w) {
  const Player& p = w.player;
  const Vec2 going = Normalized(p.vel);
  for (size_t i = 0; i < w.enemies.size(); ++i) {
    Enemy& e = *w.enemies[i];
    if (!e.Touchable() || e.ails.horseHitT > 0 || Dist(e.pos, p.pos) > e.r + 0.75f) continue;
    Vec2 dir = Normalized(e.pos - p.pos);
    if (dir == Vec2{}) dir = going;
    e.ails.horseHitT = 0.6f;
    // The push goes aside and forward: riding along (1, 0) past an enemy at (0, 1) sends it along
    // (0.6, 1), at strength 9. On floor 2 the harm is 2 * 3 + 8 = 14.
    HurtEnemy(w, e, float(w.run.floor) * 3 + 8, Normalized(dir + going * 0.6f) * 9);
    if (!e.dead && !e.def->boss) {
      e.telegraph = false;
      e.ails.stun = std::max(e.ails.stun, 0.6f);
    }
    w.Emit(MeleeHitEvent{Torso(e), "st_hammer"});  // sounds like a hammer
  }
}

}  // namespace

void UpdateHorse(World& w, float dt) {
  if (w.player.horseWait > 0) {
    w.player.horseWait -= dt;
    if (w.player.horseWait <= 0) {
      // Mounting ends a roll and frees him from the rope.
      w.player.rollT = w.player.rootT = 0;
      w.player.horseT = RideTime;
      w.Emit(MountEvent{w.player.pos, MountEvent::Mounted});
    }
  }
  if (w.player.horseT <= 0) return;
  w.player.horseT -= dt;
  if (w.player.horseT <= 0 || w.player.cart || w.player.boat) {
    w.player.horseT = 0;
    w.Emit(MountEvent{w.player.pos, MountEvent::Leaves});
  } else if (LengthSq(w.player.vel) >= 4) {
    Trample(w);
  }
}

static Vec2 BullGoal(World& w, float dt) {
  Player& p = w.player;
  const auto fair = [&](const Enemy& e) { return !e.dead && !e.hidden && e.ails.ramT <= 0 && e.room == w.curRoom; };
  // An enemy just rammed is no longer fair while its ramT runs, so the bull goes for another.
  if (!p.bullAt || !fair(*p.bullAt)) {
    p.bullAt = nullptr;
    for (Enemy* e : w.enemies) {
      if (!fair(*e) || e->spawnT > 0 || RowOf(e->def->brain).immovable) continue;
      if (!p.bullAt || DistSq(e->pos, p.pos) < DistSq(p.bullAt->pos, p.pos)) p.bullAt = e;
    }
  }
  if (p.bullAt) return p.bullAt->pos;
  p.bullGoalT -= dt;
  // With no enemy to chase, a new spot is drawn every 0.9 s, or sooner when he is within about 1.2
  // of the old one.
  if (p.bullGoalT <= 0 || DistSq(p.pos, p.bullGoal) < 1.5f) {
    p.bullGoalT = 0.9f;
    p.bullGoal = w.CurRoom() ? RandomFloorIn(w, *w.CurRoom(), 1.6f) : p.pos + Rot(p.rodeoDir, 120) * 4;
  }
  return p.bullGoal;
}

static void Ram(World& w) {
  Player& p = w.player;
  for (size_t i = 0; i < w.enemies.size(); ++i) {
    Enemy& e = *w.enemies[i];
    if (!e.Touchable() || e.ails.ramT > 0 || RowOf(e.def->brain).immovable) continue;
    if (Dist(e.pos, p.pos) >= e.r + 0.8f) continue;
    e.ails.ramT = 1;
    // Even and odd ids fly off to opposite sides, 50 degrees from the bull's heading, which parts
    // a group.
    HurtEnemy(w, e, float(w.run.floor) * 4 + 24, Rot(p.rodeoDir, e.id % 2 ? -50 : 50) * 8, Wound::Crit);
    if (!e.def->boss) e.ails.stun = std::max(e.ails.stun, 0.8f);
    w.Emit(RodeoEvent{e.pos, p.rodeoDir, RodeoEvent::Rams});
    if (p.bullAt == &e) p.bullAt = nullptr;
  }
}

void Rodeo(World& w, float dt) {
  if (w.entranceT > 0) return;
  Player& p = w.player;
  p.rodeoT -= dt;
  p.iframes = std::max(p.iframes, 0.15f);
  p.vel = {};
  // A relic may have let the player glide over a pit or a crate; the bull needs ground.
  if (w.Blocked(p.pos, p.r)) p.pos = ClosestWalkable(w, p.pos);
  for (Enemy* e : w.enemies) {
    if (e->ails.ramT > 0) e->ails.ramT -= dt;
  }
  const Vec2 goal = BullGoal(w, dt);
  Vec2 dir = NavDir(w, p, w.relicState->bullWalk, 1200, goal);
  // When NavDir gives no direction he heads straight for the goal, and on the goal itself he keeps
  // his heading, as there is none to take.
  if (dir == Vec2{}) dir = DistSq(goal, p.pos) < 0.001f ? p.rodeoDir : Normalized(goal - p.pos);

  const float angle = SignedAngle(p.rodeoDir, dir);
  // At 60 ticks a second he turns by up to 12 degrees a tick.
  p.rodeoDir = Normalized(Rot(p.rodeoDir, Clamp(angle, -TurnSpeed * dt, TurnSpeed * dt)));
  // Slower in sharp turns: 12.5 straight on, 9.375 at 75 degrees, and 6.25 from 150 degrees up.
  const float speed = RodeoSpeed * (1 - 0.5f * std::min(1.f, std::abs(angle) / 150));
  // If w.Move returns true, the turning limit is dropped and he faces the wanted way at once.
  if (w.Move(p.pos, p.rodeoDir * (speed * dt), p.r)) p.rodeoDir = dir;
  Ram(w);
  ClearShots(w, p.pos, 1);
  if (p.rodeoT > 0) return;
  p.bullAt = nullptr;
  p.iframes = std::max(p.iframes, 0.7f);
  if (w.Blocked(p.pos, p.r)) p.pos = ClosestWalkable(w, p.pos);
  w.Emit(RodeoEvent{p.pos, p.rodeoDir, RodeoEvent::Ends});
}

void UpdateDog(World& w, float dt) {
  if (!w.dog) return;
  if (w.entranceT > 0) {
    w.dog->running = w.dog->biting = false;
    return;
  }
  // A cart, a boat or a tombstone may have come to rest on the dog.
  if (w.Blocked(w.dog->pos, w.dog->r)) w.dog->pos = w.ClosestFree(w.dog->pos, w.dog->r);
  w.dog->biteT -= dt;
  // biteT starts at 0.7, so the bite shows for the first 0.25 s.
  w.dog->biting = w.dog->biteT > 0.45f;
  const auto fair = [&w](const Enemy& e) { return !e.dead && !e.hidden && e.room == w.curRoom; };
  if (!w.dog->target || !fair(*w.dog->target)) {
    w.dog->target = nullptr;
    for (Enemy* e : w.enemies) {
      if (!fair(*e) || e->spawnT > 0 || e->def->flying) continue;
      if (!w.dog->target || DistSq(e->pos, w.dog->pos) < DistSq(w.dog->target->pos, w.dog->pos)) w.dog->target = e;
    }
  }
  Vec2 goal;
  float speed = DogChase, stop;
  if (w.dog->target) {
    goal = w.dog->target->pos;
    stop = w.dog->target->r + 0.45f;
  } else {
    goal = w.player.pos - w.player.aim * 1.1f;
    const float away = Dist(w.dog->pos, goal);
    speed = away > 5 ? DogCatchUp : DogSpeed;
    if (away > 16) w.dog->pos = w.ClosestFree(w.player.pos + Vec2{1, 0}, 0.3f);
    stop = 0.5f;
  }
  w.dog->running = Dist(w.dog->pos, goal) > stop;
  if (w.dog->running) {
    const Vec2 dir = Normalized(goal - w.dog->pos);
    // A path that leads almost straight up or down keeps the old facing, so that it does not
    // flicker.
    if (std::abs(dir.x) > 0.1f) w.dog->facing = dir.x > 0 ? 1.f : -1.f;
    Walk(w, *w.dog, w.dog->walk, goal, speed, dt);
  } else if (w.dog->target && w.dog->biteT <= 0) {
    w.dog->biteT = 0.7f;
    Enemy& prey = *w.dog->target;
    const Vec2 dir = Normalized(prey.pos - w.dog->pos);
    HurtEnemy(w, prey, (float(w.run.floor) * 1.5f + 3.5f) * w.player.st->dogBite, dir * 1.5f);
    w.Emit(BiteEvent{prey.pos});
  }
}

void DogToHeel(World& w) {
  if (!w.dog) return;
  const Room* room = w.CurRoom();
  const Vec2 inward = room ? room->center - w.player.pos : Vec2{};
  const Vec2 base = Length(inward) > 0.1f ? Normalized(inward) : Vec2{0, 1};
  const auto place = [&]() -> Vec2 {
    // Places ahead and to either side are tried in this order; ClosestFree may move a spot, so
    // each is checked again for the room and for a distance under 2.
    for (const float angle : {40.f, -40.f, 80.f, -80.f, 0.f, 120.f, -120.f}) {
      const Vec2 p = w.ClosestFree(w.player.pos + Rot(base, angle), 0.3f);
      if ((!room || room->Contains(p)) && Dist(p, w.player.pos) < 2) return p;
    }
    if (!room) return w.player.pos;
    // The last resort lies 1.5 toward the middle of the room, or at the middle if that is nearer.
    return w.ClosestFree(Length(inward) > 1.5f ? w.player.pos + base * 1.5f : room->center, 0.3f);
  };
  w.dog->pos = place();
  w.dog->target = nullptr;
  w.dog->biteT = 0;
  w.Emit(HitThingEvent{w.dog->pos, {0, 1}, HitThingEvent::Heavy});
}

}  // namespace Dravo::Sim
