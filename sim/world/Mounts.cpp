/*
 * Takes the rider's animals through one tick. The horse counts down its arrival and its ride, and
 * tramples those the rider runs into; the bull takes over the steering, picks a goal, turns toward
 * it and rams; the dog hunts by itself or keeps behind the rider. Bull and dog each borrow an
 * Enemy that stands in no list here, to ask the path finding for the way. Timers and targets live
 * in the player and the dog.
 */
#include <algorithm>

#include "sim/world/Companions.h"
#include "sim/world/Enemy.h"
#include "sim/world/Events.h"
#include "sim/world/FloorMap.h"
#include "sim/world/World.h"

// The called horse, the mad bull and the dog.
namespace Dravo::Sim {

static constexpr float RideTime = 6;
static constexpr float TurnSpeed = 720;  // of the bull, degrees a second
static constexpr float DogSpeed = 5.2f, DogChase = 6.4f, DogCatchUp = 8;

// Bull and dog walk as enemies do, on borrowed legs.
static EnemyDef LegsDef(std::string_view id, float speed, float radius) {
  EnemyDef def;
  def.id = id;
  def.speed = speed;
  def.radius = radius;
  return def;
}
// Made once and then kept, so that the path it has found lasts from tick to tick; only the
// position is copied in each time. It keeps the address of def, so def has to outlive it: both
// callers pass a static one.
static Enemy& Legs(std::unique_ptr<Enemy>& legs, const EnemyDef& def, const Ent& owner) {
  if (!legs) {
    legs = std::make_unique<Enemy>();
    legs->id = owner.id;
    legs->def = &def;
    legs->r = def.radius;
  }
  legs->pos = owner.pos;
  return *legs;
}

static void Trample(World& w) {
  const Player& p = w.player;
  const Vec2 going = Normalized(p.vel);
  for (size_t i = 0; i < w.enemies.size(); ++i) {
    Enemy& e = *w.enemies[i];
    if (!e.Touchable() || e.t2 > 0 || Dist(e.pos, p.pos) > e.r + 0.75f) continue;
    Vec2 dir = Normalized(e.pos - p.pos);
    // An enemy exactly on the rider's spot gives no direction; he is thrown the way the rider is
    // going.
    if (dir == Vec2{}) dir = going;
    e.t2 = 0.6f;
    w.HurtEnemy(e, float(w.run.floor) * 3 + 8, Normalized(dir + going * 0.6f) * 9, false, nullptr);
    if (!e.dead && !e.def->boss) {
      e.telegraph = false;
      e.stun = std::max(e.stun, 0.6f);
    }
    w.Emit(MeleeHitEvent{Torso(e), dir, "st_hammer"});
  }
}

void World::UpdateHorse(float dt) {
  if (player.horseWait > 0) {
    player.horseWait -= dt;
    if (player.horseWait <= 0) {
      player.rollT = player.rootT = 0;
      player.horseT = RideTime;
      Emit(MountEvent{player.pos, player.aim, MountEvent::Mounted});
    }
  }
  if (player.horseT <= 0) return;
  player.horseT -= dt;
  if (player.horseT <= 0 || player.cart || player.boat) {
    player.horseT = 0;
    Emit(MountEvent{player.pos, player.aim, MountEvent::Leaves});
  } else if (LengthSq(player.vel) >= 4) {
    // From a speed of 2 up, as the test is on the square. So Trample always has a direction to go
    // by.
    Trample(*this);
  }
}

static Vec2 BullGoal(World& w, float dt) {
  Player& p = w.player;
  const auto fair = [&](const Enemy& e) { return !e.dead && !e.hidden && e.ramT <= 0 && e.room == w.curRoom; };
  // A target is kept as long as it is fair, so that the bull does not waver between two enemies
  // equally near. One that was just rammed is not fair, which sends him on to the next.
  if (!p.bullAt || !fair(*p.bullAt)) {
    p.bullAt = nullptr;
    for (Enemy* e : w.enemies) {
      if (!fair(*e) || e->spawnT > 0 || e->def->brain == Brain::Shopkeeper) continue;
      if (!p.bullAt || DistSq(e->pos, p.pos) < DistSq(p.bullAt->pos, p.pos)) p.bullAt = e;
    }
  }
  if (p.bullAt) return p.bullAt->pos;
  p.bullGoalT -= dt;
  if (p.bullGoalT <= 0 || DistSq(p.pos, p.bullGoal) < 1.5f) {
    p.bullGoalT = 0.9f;
    p.bullGoal = w.CurRoom() ? w.RandomFloorIn(*w.CurRoom(), 1.6f) : p.pos + Rot(p.chargeDir, 120) * 4;
  }
  return p.bullGoal;
}

static void Ram(World& w) {
  Player& p = w.player;
  for (size_t i = 0; i < w.enemies.size(); ++i) {
    Enemy& e = *w.enemies[i];
    if (!e.Touchable() || e.ramT > 0 || e.def->brain == Brain::Shopkeeper) continue;
    if (Dist(e.pos, p.pos) >= e.r + 0.8f) continue;
    e.ramT = 1;
    // On floor 2 this is 32 damage. Odd ids are thrown to one side and even ones to the other, 50
    // degrees off the bull's heading.
    w.HurtEnemy(e, float(w.run.floor) * 4 + 24, Rot(p.chargeDir, e.id % 2 ? -50 : 50) * 8, true, nullptr);
    if (!e.def->boss) e.stun = std::max(e.stun, 0.8f);
    w.Emit(ChargeEvent{e.pos, p.chargeDir, ChargeEvent::Rams});
    if (p.bullAt == &e) p.bullAt = nullptr;
  }
}

void World::Rodeo(float dt) {
  if (introT > 0) return;
  Player& p = player;
  p.chargeT -= dt;
  // Renewed each tick and never shortened, so the protection lasts as long as the ride.
  p.iframes = std::max(p.iframes, 0.15f);
  p.vel = {};
  // A feather may have carried the rider over a pit or a crate; the bull stands on the ground.
  if (CircleBlocked(p.pos, p.r, true, false)) p.pos = ClosestFree(p.pos, p.r);
  for (Enemy* e : enemies) {
    if (e->ramT > 0) e->ramT -= dt;
  }
  const Vec2 goal = BullGoal(*this, dt);
  static const EnemyDef bull = LegsDef("bull", RodeoSpeed, 0.3f);
  Vec2 dir = NavDir(Legs(bullLegs, bull, p), 1200, goal);
  if (dir == Vec2{}) dir = DistSq(goal, p.pos) < 0.001f ? p.chargeDir : Normalized(goal - p.pos);

  const float angle = SignedAngle(p.chargeDir, dir);
  // At 60 ticks a second he turns by at most 12 degrees a tick.
  p.chargeDir = Normalized(Rot(p.chargeDir, Clamp(angle, -TurnSpeed * dt, TurnSpeed * dt)));
  // A sharp turn costs speed: 75 degrees off leaves three quarters, 150 or more leaves half.
  const float speed = RodeoSpeed * (1 - 0.5f * std::min(1.f, std::abs(angle) / 150));
  if (Move(p.pos, p.chargeDir * (speed * dt), p.r, true, false)) p.chargeDir = dir;
  Ram(*this);
  ClearShots(p.pos, 1);
  if (p.chargeT > 0) return;
  // The target must not be carried over into a later ride, when that enemy may no longer exist.
  p.bullAt = nullptr;
  p.iframes = std::max(p.iframes, 0.7f);
  if (CircleBlocked(p.pos, p.r, true, false)) p.pos = ClosestFree(p.pos, p.r);
  Emit(ChargeEvent{p.pos, p.chargeDir, ChargeEvent::Ends});
}

void World::UpdateDog(float dt) {
  if (!dog) return;
  if (introT > 0) {
    dog->running = dog->biting = false;
    return;
  }
  // A cart, a boat or a tombstone may have come to rest on it.
  if (CircleBlocked(dog->pos, dog->r, true, false)) dog->pos = ClosestFree(dog->pos, dog->r);
  dog->biteT -= dt;
  // A bite sets this clock to 0.7, so the jaws show for the first 0.25 of it.
  dog->biting = dog->biteT > 0.45f;
  const auto fair = [this](const Enemy& e) { return !e.dead && !e.hidden && e.room == curRoom; };
  if (!dog->target || !fair(*dog->target)) {
    dog->target = nullptr;
    for (Enemy* e : enemies) {
      if (!fair(*e) || e->spawnT > 0 || e->def->flying) continue;
      if (!dog->target || DistSq(e->pos, dog->pos) < DistSq(dog->target->pos, dog->pos)) dog->target = e;
    }
  }
  Vec2 goal;
  float speed = DogChase, stop;
  if (dog->target) {
    goal = dog->target->pos;
    stop = dog->target->r + 0.45f;
  } else {
    goal = player.pos - player.aim * 1.1f;
    const float away = Dist(dog->pos, goal);
    speed = away > 5 ? DogCatchUp : DogSpeed;
    // Beyond 16 it is set down beside the rider instead; the distance is measured anew below.
    if (away > 16) dog->pos = ClosestFree(player.pos + Vec2{1, 0}, 0.3f);
    stop = 0.5f;
  }
  dog->running = Dist(dog->pos, goal) > stop;
  if (dog->running) {
    const Vec2 dir = Normalized(goal - dog->pos);
    if (std::abs(dir.x) > 0.1f) dog->facing = dir.x > 0 ? 1.f : -1.f;
    static const EnemyDef hound = LegsDef("dog", 6, 0.28f);
    Enemy& legs = Legs(dogLegs, hound, *dog);
    Walk(legs, goal, speed, dt);
    dog->pos = legs.pos;
  } else if (dog->target && dog->biteT <= 0) {
    dog->biteT = 0.7f;
    Enemy& prey = *dog->target;
    const Vec2 dir = Normalized(prey.pos - dog->pos);
    HurtEnemy(prey, (float(run.floor) * 1.5f + 3.5f) * player.st.dogBite, dir * 1.5f, false, nullptr);
    Emit(BiteEvent{prey.pos, dir});
  }
}

void World::DogToHeel() {
  if (!dog) return;
  const Room* room = CurRoom();
  const Vec2 inward = room ? room->center - player.pos : Vec2{};
  const Vec2 base = Length(inward) > 0.1f ? Normalized(inward) : Vec2{0, 1};
  const auto place = [&]() -> Vec2 {
    // Tried in this order: a little to either side of the way into the room, then wider, straight
    // ahead, and last behind. ClosestFree may shift a spot, so the result is tested for room and
    // distance.
    for (const float angle : {40.f, -40.f, 80.f, -80.f, 0.f, 120.f, -120.f}) {
      const Vec2 p = ClosestFree(player.pos + Rot(base, angle), 0.3f);
      if ((!room || room->Contains(p)) && Dist(p, player.pos) < 2) return p;
    }
    if (!room) return player.pos;
    return ClosestFree(Length(inward) > 1.5f ? player.pos + base * 1.5f : room->center, 0.3f);
  };
  dog->pos = place();
  dog->target = nullptr;
  dog->biteT = 0;
  Emit(HitEvent{dog->pos, {0, 1}, HitEvent::Heavy});
}

}  // namespace Dravo::Sim
