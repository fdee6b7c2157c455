#pragma once
#include <functional>
#include <string_view>

#include "sim/combat/Explosions.h"
#include "sim/content/Content.h"
#include "sim/content/Missile.h"
#include "sim/enemies/BossDangers.h"
#include "sim/enemies/BossHands.h"
#include "sim/enemies/EnemyUpdate.h"
#include "sim/enemies/Moves.h"
#include "sim/enemies/Spawning.h"
#include "sim/enemies/Target.h"
#include "sim/state/Bomb.h"
#include "sim/state/Bullet.h"
#include "sim/state/Enemy.h"
#include "sim/state/Events.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Player.h"
#include "sim/state/Prop.h"
#include "sim/world/World.h"

namespace Dravo::Sim {

using enum Warning;
inline constexpr uint32_t Amber = 0xFFFFC080, Ember = 0xFFFF7050;

// One tick of a boss's move: what every script reads, and the operations that scripts are written in. A script runs
// once a tick and returns whether the move has ended. The move's clock runs faster in later phases; distances and the
// time between the shots of a burst stay the same. What a script remembers from tick to tick stands in MoveState
// (Enemy.h).
//
// A script can set e.aim, the direction in which the boss aims. It stays so only while he telegraphs, and for one more
// tick with e.aimHeld. Otherwise UpdateEnemy turns it to the feet of his target before each tick; the last boss's aim
// turns to the player's feet. A direction that has to last longer goes into e.heading.
struct MoveFrame {
  MoveFrame(World& world, Enemy& boss, const Target& itsTarget, Room& itsRoom, float clockBefore, float tick)
      : w(world),
        e(boss),
        target(itsTarget),
        room(itsRoom),
        clock(boss.move.clock),
        act(boss.move.act),
        before(clockBefore),
        dt(tick),
        phase(boss.phase),
        moveId(boss.move.id),
        torso(Torso(boss)),
        targetTorso(itsTarget.Torso()),
        toTorso(Normalized(targetTorso - torso)),
        targetFeet(itsTarget.pos),
        toFeet(DistSq(boss.pos, targetFeet) > 0.01f ? Normalized(targetFeet - boss.pos) : Down),
        perp{-toTorso.y, toTorso.x},
        xMin(float(itsRoom.rect.x)),
        xMax(float(itsRoom.rect.x + itsRoom.rect.w)),
        yMin(float(itsRoom.rect.y)),
        yMax(float(itsRoom.rect.y + itsRoom.rect.h)),
        hands(world, boss, itsTarget, torso) {}

  World& w;
  Enemy& e;
  const Target& target;
  Room& room;
  float& clock;
  int& act;
  const float before, dt;  // the clock a tick ago; the seconds of this tick
  const int phase, moveId;
  // Where the boss and his target stood when the tick began, and the directions from him to the target. Shots go from
  // torso to torso, walks and blows from feet to feet.
  const Vec2 torso, targetTorso, toTorso;
  const Vec2 targetFeet, toFeet;
  const Vec2 perp;                     // to the left of his shots
  const float xMin, xMax, yMin, yMax;  // the edges of the room
  BossHands hands;

  // True on the one tick in which the clock reaches x.
  bool At(float x) const { return before < x && x <= clock; }
  bool Between(float from, float to) const { return from < clock && clock < to; }
  bool First() const { return before == 0 && act == 0; }
  // Like At, but also true where the clock starts from x: at 0, or where the script has set it to x.
  bool Begins(float x) const { return At(x + 0.0001f); }

  // Hurting the player can end the boss's phase or life, since relics strike back. Then the script must return at once.
  // This is also true after a script has begun another move.
  bool Interrupted() const { return e.dead || e.phaseRestT > 0 || e.move.id != moveId; }

  // Most moves call this in every tick. The boss telegraphs from the first tick on. Returns true on the one tick in
  // which the telegraph ends and the attack begins.
  bool Telegraph(float seconds, Warning how = Flash) {
    if (First()) StartTelegraph(how);
    if (!At(seconds)) return false;
    EndTelegraph();
    return true;
  }
  // For moves that attack several times, and for those that telegraph until their first shot or their end.
  void StartTelegraph(Warning how = Flash) {
    ShowTelegraph(w, e, how);
    hands.AimIfOnGround();
  }
  void EndTelegraph() {
    if (e.telegraph) hands.StrokeAtAim();
    e.telegraph = false;
  }

  // True once in so many seconds, of plain time and not of the clock. Ask once a tick: a true answer starts the next
  // wait.
  bool Every(float seconds) {
    if (e.nextShot > 0) return false;
    e.nextShot = e.nextSpot = seconds;  // after his burst he soon walks to another spot
    return true;
  }
  // True for each shot of a burst between two times of the clock. The first one ends the telegraph.
  bool Burst(float from, float to, float cadence) {
    if (!Between(from, to) || !Every(cadence)) return false;
    EndTelegraph();
    return true;
  }

  Bullet* Shot(Vec2 from, Vec2 dir, float speed, float life, Missile missile = Missile::Bullet) {
    Bullet* b = PlaceBullet(from, dir, speed, life, missile);
    hands.StartAtMuzzle(*b);
    return b;
  }
  // A bullet that comes from no weapon: it begins exactly at `at`, even beside the boss.
  Bullet* PlaceBullet(Vec2 at, Vec2 dir, float speed, float life, Missile missile = Missile::Bullet) const {
    Bullet* b = ShotOf(w, e, at, dir, speed, life);
    b->missile = missile;
    return b;
  }
  // Delays a bullet: it hangs in the air, and then flies as far as it would have. `reaim` turns it to the player first.
  static void Hold(Bullet* b, float wait, bool reaim = false) {
    b->flight.wait = wait;
    b->life += wait;
    b->flight.reaim = reaim;
  }
  // Turns every bullet that was fired with this tag towards the target.
  void Recall(Id tag) const {
    for (Bullet* b : w.bullets) {
      if (b->dead || !b->enemy || b->tag != tag) continue;
      b->flight.accel = b->flight.curve = 0;
      b->tag = {};
      b->vel = Normalized(targetTorso - b->pos) * 8;
    }
  }
  // Bullets in all directions. `offset`: the angle of the first, in degrees.
  void Ring(int n, float speed, float offset) {
    for (int i = 0; i < n; ++i) Shot(torso, Rot(Right, float(i) * 360 / float(n) + offset), speed, 4);
  }
  // Several bullets with flash and sound, which fly faster on each floor. A script that uses Shot calls Bang itself.
  void Volley(Vec2 dir, int n, float wholeAngle, float speed) {
    EnemyFire(w, e, dir, n, wholeAngle, speed, Pellets::FannedOut, &hands);
  }
  // Shoots to both sides of the boss while he rushes along his aim.
  void Spray(Vec2 from, float speed, float life, Missile missile = Missile::Bullet) {
    Shot(from, {-e.aim.y, e.aim.x}, speed, life, missile);
    Shot(from, {e.aim.y, -e.aim.x}, speed, life, missile);
  }
  // Flash and sound of shots, and of a throw.
  void Bang(Vec2 dir) {
    Vec2 muzzle = torso;
    hands.PlaceFlash(muzzle, dir);
    w.Emit(EnemyShotEvent{e.id, muzzle, dir});
  }
  void Threw() { Threw(toTorso); }
  void Threw(Vec2 dir) {
    Vec2 hand = torso;
    hands.PlaceFlash(hand, dir);
    w.Emit(ThrowEvent{e.id, hand});
  }

  void Say(std::string_view words, uint32_t color = Amber) const { w.Say(e, words, color); }
  // The same with a sound, for a call to others.
  void Shout(std::string_view text) const { w.Emit(ShoutEvent{e.id, std::string(text)}); }
  // Shows where something will land in so many seconds.
  void MarkGround(Vec2 p, float seconds) const { w.Emit(LandingMarkEvent{p, seconds}); }
  void SlamGround() const { w.Emit(SlamEvent{e.pos}); }
  // Takes the boss out of sight and reach, until the script brings him up again. Such a script keeps one of these in
  // `act`.
  enum Depth { Below, Surfacing, Above };
  void Dive() const {
    e.hidden = true;
    SlamGround();
  }
  // Shows for so many seconds the way along which something will come.
  void Lane(Vec2 p, Vec2 dir, float seconds) const { w.Emit(LaneEvent{p, dir, seconds}); }

  Vec2 ToFeetNow() const { return Normalized(target.pos - e.pos); }
  // Steps and runs return whether something was in the way.
  bool Dash(Vec2 dir, float speed) const { return w.Move(e.pos, dir * (speed * dt), e.r); }
  // A run along the aim that was shown. The boss does not follow a target that steps aside.
  bool Rush(float speed) const {
    e.aimHeld = true;
    return Dash(e.aim, speed);
  }
  bool Step(Vec2 delta) const { return w.Move(e.pos, delta, e.r); }
  void Walk(Vec2 to, float speed) const { Sim::Walk(w, e, to, speed, dt); }
  bool StepTo(Vec2 goal, float speed) const {
    const Vec2 way = goal - e.pos;
    const float length = Length(way), most = speed * dt;
    return Step(length > most ? way * (most / length) : way);
  }
  // A run in a circle, around the place where his target was when the run began.
  void BeginCircle() const {
    const Vec2 way = e.pos - targetFeet;
    e.goal = targetFeet;
    e.move.angle = std::atan2(way.y, way.x) * Rad2Deg;
  }
  void Circle(float degreesASecond, float radius, float speed) const {
    e.move.angle += degreesASecond * dt;
    StepTo(e.goal + Rot(Right, e.move.angle) * radius, speed);
  }
  // With a half angle of 180 he strikes all around.
  void Strike(Vec2 dir, float reach, float halfAngle);
  bool InArc(Vec2 feet, Vec2 dir, float reach, float halfAngle) const;  // whether such a blow reaches these feet
  void BreakProps(Vec2 p, float radius) const {
    for (size_t i = 0; i < w.props.size(); ++i) {
      Prop& prop = *w.props[i];
      if (!prop.dead && prop.destructible && prop.Overlaps(p, radius)) DamageProp(w, prop, 999, {.who = &e});
    }
  }

  bool OpenFloor(Vec2 p, float inset) const { return room.Contains(p, inset) && !w.SolidAt(p); }
  void DropRock(Vec2 p, float delay) const { Sim::DropRock(w, p, delay); }
  void DropFire(Vec2 p, float delay, bool marked = true) const {
    w.bossDangers->falling.push_back({.pos = p, .t = delay, .fire = true});
    if (marked) MarkGround(p, delay);
  }
  // A thing that bursts into so many bullets where it lands.
  void DropRing(Vec2 p, float delay, int bullets) const {
    w.bossDangers->falling.push_back({.pos = p, .t = delay, .bullets = bullets});
    MarkGround(p, delay);
  }
  Bomb* Lob(BombKind kind, Vec2 from, Vec2 to, float dur) {
    Bomb* b = w.Make<Bomb>();
    b->kind = kind;
    b->from = b->pos = from;
    b->to = to;
    b->dur = dur;
    b->src = e.def->id;
    hands.StartAtHand(*b);
    return b;
  }
  Bomb* Dynamite(Vec2 from, Vec2 to, float dur, float fuse, float radius) {
    Bomb* b = Lob(BombKind::Dynamite, from, to, dur);
    b->fuse = fuse;
    b->radius = radius;
    b->dmg = 0;
    return b;
  }

  // The first place without a wall, on the way from `from` in such steps.
  Vec2 Inward(Vec2 from, Vec2 step) const;
  // A point around a centre: the angle is drawn before the distance.
  Vec2 Around(Vec2 c, float nearest, float farthest) const {
    const float angle = w.rng.Range(0, 360);
    const float distance = w.rng.Range(nearest, farthest);
    return c + Rot(Right, angle) * distance;
  }

  // Calls n enemies into the boss's room, to certain places or anywhere. Fewer come if there would be more than
  // MostHelpers, or `most`, with him at a time. CallAnywhere returns how many come, and cheers them on for `rally`
  // seconds.
  static constexpr int MostHelpers = 5;
  void CallIn(std::string_view id, int n, const std::function<Vec2(int)>& where) const;
  int CallAnywhere(std::string_view id, int n, int most = MostHelpers, float rally = 0) const;

  // A bison that runs straight ahead, and disappears at a wall or after so many seconds.
  void SendBison(Vec2 at, Vec2 dir, float delay, float seconds) const {
    Enemy* bison = SpawnEnemy(w, Content::Enemy("bison"), at, e.room, delay);
    bison->alert = 0;
    bison->state = Enemy::Rush;
    bison->runsThrough = true;
    bison->stateT = seconds;
    bison->heading = bison->aim = dir;
    Lane(at, dir, 1);
  }
  // The same from the edge of the room. The bison starts at the first free place inward.
  void SendBisonFrom(Vec2 at, Vec2 dir) const {
    for (int step = 0; step < 12 && w.Blocked(at, 0.6f); ++step) at += dir;
    if (!w.Blocked(at, 0.6f)) SendBison(at, dir, 1, 2.6f);
  }

  // A whole move, which two great beasts share: a jump to where the target was when the move began.
  bool LeapUntil(float end);

 private:
  int RoomForHelpers(int most) const;
};

namespace Scripts {
using F = MoveFrame;
}

}  // namespace Dravo::Sim
