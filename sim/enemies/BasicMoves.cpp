/*
 * Shared helpers for boss scripts, followed by the basic moves themselves. A move is called once a
 * tick with its frame F, compares f.clock with fixed moments and returns true when it is over.
 * What must last from tick to tick is kept in f.act, in e.move or in fields of the enemy such as
 * heading and target. The usual course is a warning, a moment at which the aim stops following the
 * player, the attack, and a rest. Rocks, shockwaves and cannon shots are queued in bossDangers
 * with their own delays. f.phase mostly adds more bullets, repeats or reach.
 */
#include "sim/content/Missile.h"
#include "sim/enemies/BossDangers.h"
#include "sim/enemies/MoveFrame.h"
#include "sim/world/Terrain.h"

// Operations for all scripts, and the bosses' basic moves.
namespace Dravo::Sim {

namespace {

constexpr float AllAround = 179;  // from this half angle on
constexpr int MostHelpers = 5;    // whom a boss can have with him at a time

// The boss himself, the dead and those in other rooms do not count.
int CountOthers(const WorldState& w, const Enemy& e) {  // in his room
  int n = 0;
  for (const Enemy* other : w.enemies) n += other != &e && !other->dead && other->room == e.room;
  return n;
}

}  // namespace

// Only raises the flag; a script has to end the warning itself. The length is sent along just for
// an aim line, otherwise 0.
void ShowTelegraph(World& w, Enemy& e, float seconds, Warning how) {
  e.telegraph = true;
  e.flash = 0.12f;
  e.teleLine = how == Warning::AimLine;
  w.Emit(Ev::Telegraph, e, Torso(e), e.aim, e.teleLine ? seconds : 0);
}

// The quarry's radius is added to the reach, so touching his edge is enough. From AllAround on, no
// angle is asked for, and the direction does not matter.
bool InArc(const Enemy& e, Vec2 feet, Vec2 dir, float reach, float halfAngle) {
  const Vec2 way = feet - e.pos;
  return Length(way) <= reach + Quarry::r && (halfAngle >= AllAround || AngleBetween(dir, way) <= halfAngle);
}

// The swing is shown whether or not it hits.
void MeleeArc(World& w, Enemy& e, const Quarry& quarry, Vec2 dir, float reach, float halfAngle) {
  w.Emit(MaulEvent{e.pos + Vec2{0, 0.4f}, dir, reach, halfAngle >= AllAround});
  if (InArc(e, quarry.pos, dir, reach, halfAngle)) StrikeAt(w, e, quarry, 1, e.pos);
}

void DropRock(World& w, Vec2 at, float delay) {
  w.bossDangers->falling.push_back({.pos = at, .t = delay});
  w.Emit(Ev::LandingMark, at, {}, delay);
}

// With a warning, only the ring is announced now and the wave waits for `warn` seconds; without
// one, the wave is announced at once.
void Shockwave(World& w, Vec2 at, float max, float speed, float warn) {
  w.bossDangers->shocks.push_back({.pos = at, .speed = speed, .max = max, .wait = warn});
  if (warn > 0) {
    w.Emit(Ev::WarningRing, at, {}, warn);
  } else {
    w.Emit(Ev::Shock, at, {speed, 0}, max);
  }
}

void CallIn(World& w, Enemy& e, std::string_view id, int n, const std::function<Vec2(int)>& where) {
  // Worked out once, before anybody comes: with 3 others in the room and n = 4, two are called.
  // When the room is full it is 0 or less and the loop does not run.
  const int most = MostHelpers - CountOthers(w, e);
  for (int i = 0; i < std::min(n, most); ++i) {
    Vec2 p = where(i);
    if (w.Blocked(p, 0.45f)) p = w.RandomFloorIn(w.map->rooms[size_t(e.room)], 1.5f);
    w.SpawnEnemy(Content::Enemy(id), p, e.room, 0.8f);
  }
}

// Moves a point out of a wall, by 14 steps at most. The result can still lie in a wall if that was
// not enough.
Vec2 Inward(World& w, Vec2 from, Vec2 step) {
  for (int i = 0; i < 14 && w.WallBlocked(from, 0.3f); ++i) from += step;
  return from;
}

namespace Scripts {

namespace {

// Like CallIn, but anywhere in the room. Returns how many come.
int CallAnywhere(F& f, std::string_view id, int n, int most = MostHelpers, float rally = 0) {
  // Can become negative when more are present than `most` allows, so callers should ask for more
  // than 0.
  n = std::min(n, most - CountOthers(f.w, f.e));
  const EnemyDef& def = Content::Enemy(id);
  for (int i = 0; i < n; ++i) {
    const Vec2 p = f.w.RandomFloorIn(f.room, 1.5f);
    f.w.SpawnEnemy(def, p, f.e.room, 0.8f)->rally = rally;
  }
  return n;
}

// A line of slow bullets that sweeps the room from the boss's side, with a gap near the player. An upright one moves
// sideways, the other up or down.
void SweepWall(F& f) {
  const Vec2 way = f.quarryFeet - f.e.pos;
  // The wall crosses the longer way between the two: if the player is mainly beside the boss, it
  // stands upright and moves sideways.
  const bool upright = std::abs(way.x) > std::abs(way.y);
  const float lo = (upright ? f.yMin : f.xMin) + 0.4f, hi = (upright ? f.yMax : f.xMax) - 0.4f;
  if (lo > hi) return;
  float gap = (upright ? f.quarryFeet.y : f.quarryFeet.x) + f.w.rng.Range(-3, 3);
  // Keeps the middle of the gap 1.5 from both ends, so that the whole gap lies within the line.
  gap = gap < lo + 1.5f ? lo + 1.5f : gap > hi - 1.5f ? hi - 1.5f : gap;
  const float sign = (upright ? way.x : way.y) >= 0 ? 1.f : -1.f;
  // Starts at the edge of the room behind the boss, as seen from the player. If the player is to
  // the right, the line comes from xMin and moves right.
  const float start = sign > 0 ? (upright ? f.xMin : f.yMin) + 0.5f : (upright ? f.xMax : f.yMax) - 0.5f;
  const Vec2 across = upright ? Vec2{sign, 0} : Vec2{0, sign};
  for (float a = lo; a <= hi; a += 0.62f) {
    // Leaves an opening 2.5 tiles wide: with the gap at 6, no bullet starts between 4.75 and 7.25.
    if (std::abs(a - gap) < 1.25f) continue;
    Vec2 p = upright ? Vec2{start, a} : Vec2{a, start};
    // Edges of a room may be solid. Each bullet looks up to 12 tiles inward for a free start and
    // is left out if it finds none.
    for (int step = 0; step < 12 && f.w.SolidAt(p); ++step) p += across;
    if (!f.w.SolidAt(p)) f.Shot(p, across, 4.6f, 7);
  }
}

// Down in a wall, or in something that the landing will not break.
bool Wedged(F& f) {
  // Things that can be broken do not count, since LeapUntil breaks them right after landing.
  if (f.w.WallBlocked(f.e.pos, f.e.r)) return true;
  const std::vector<Prop*>& near = f.w.terrain->propGrid.Near(f.w.props, f.e.pos, World::PropShare * f.e.r);
  return std::any_of(near.begin(), near.end(), [](const Prop* p) { return p->blocksMove && !p->destructible; });
}

bool LeapUntil(F& f, float end) {
  enum { Leaps, Landed };
  Enemy& e = f.e;
  if (f.First()) {
    e.from = e.pos;
    // The goal is fixed in the first tick, so the player has 1.1 seconds to leave the marked
    // ground: 0.55 of warning and 0.55 of flight.
    e.target = f.quarryFeet;
    f.MarkGround(e.target, 1.1f);
  }
  f.Telegraph(0.55f);
  if (f.clock > 0.55f && f.act == Leaps) {
    const float k = Clamp01((f.clock - 0.55f) / 0.55f);
    e.pos = Lerp(e.from, e.target, k);
    // Half a sine wave: 2.2 at the middle of the jump and back to 0 at its end.
    e.air = 2.2f * std::sin(k * Pi);
    if (k >= 1) {
      f.act = Landed;
      e.air = 0;
      // Must come before the shockwave and the blow, which both start from the place where he
      // finally stands.
      if (Wedged(f)) e.pos = f.w.ClosestFree(e.pos, e.r);
      f.Thud();
      Shockwave(f.w, e.pos, float(f.phase) + 5, 7);
      if (Dist(f.quarry.pos, e.pos) <= 1.6f) StrikeAt(f.w, e, f.quarry, 1, e.pos);
      if (f.Interrupted()) return false;
      f.BreakProps(e.pos, 1.2f);
    }
  }
  // Waits for the landing as well as the clock, so the boss cannot be left in the air.
  return f.act == Landed && f.clock > end;
}

}  // namespace

// Three volleys, and from phase 1 on a fourth at 2.1 seconds with a later end. Each is aimed anew.
bool Fan(F& f) {
  if (f.Telegraph(0.45f) || f.At(1.f) || f.At(1.55f) || (f.phase >= 1 && f.At(2.1f))) {
    f.Volley(f.toTorso, 2 * f.phase + 7, 70, 7.5f);
  }
  return f.clock > (f.phase >= 1 ? 2.75f : 2.2f);
}

bool Rain(F& f) {
  if (f.Telegraph(0.4f)) {
    for (int j = 0; j < 2 * f.phase + 4; ++j) {
      // The first stick goes to the player's feet, the others around him, each timed 0.08 seconds
      // after the one before.
      const Vec2 to = j == 0 ? f.quarryFeet : f.Around(f.quarryFeet, 1.2f, 3);
      f.Dynamite(f.torso, to, 0.8f + 0.08f * float(j), 0.7f, 1.5f);
    }
  }
  return f.clock > 1.7f;
}

bool Charge(F& f) {
  enum { Once, Again };
  constexpr float secondStart = 1.6f;
  Enemy& e = f.e;
  const float start = f.act == Once ? 0 : secondStart;
  if (f.Begins(start)) f.StartTelegraph(0.65f, AimLine);
  if (f.clock < start + 0.65f) {
    if (f.clock < start + 0.33f) e.aim = f.ToFeetNow();
    return false;
  }
  f.EndTelegraph();
  const bool blocked = f.Rush(11.5f);
  f.BreakProps(e.pos, e.r);
  if (f.Interrupted()) return false;
  if (blocked) {
    f.Thud();
    Shockwave(f.w, e.pos, float(f.phase) + 4, 7);
  }
  if (!blocked && f.clock <= start + 1.5f) return false;
  if (f.phase < 2 || f.act == Again) return true;
  f.act = Again;
  // Sets the clock to the start of the second charge, whenever the first one ended, so that the
  // same code runs again with its times shifted by 1.6.
  f.clock = secondStart;
  return false;
}

bool Summon(F& f) {
  // He calls out only if somebody really comes.
  if (f.At(0.3f) && CallAnywhere(f, "gator", f.phase + 2) > 0) f.Say("Get in here!");
  return f.clock > 1.f;
}

bool Ring(F& f) {
  if (f.At(0.2f) || f.At(0.75f) || f.At(1.3f)) {
    const int ring = ++f.act;
    // Each ring is turned by 9 degrees more than the last. In phase 0 the 18 bullets are 20
    // degrees apart, so the second ring flies almost through the middle of the first one's gaps.
    f.Ring(4 * f.phase + 18, 6.5f, 9 * float(ring));
    f.Bang(Right);
  }
  return f.clock > 1.7f;
}

bool Spiral(F& f) {
  if (f.Between(0.3f, 2.8f) && f.Every(0.075f)) {
    const int n = f.phase + 2;
    for (int j = 0; j < n; ++j) {
      // Two to four arms, evenly spaced, that turn 150 degrees a second: each round of cards lies
      // 11.25 degrees on from the last.
      f.Shot(f.torso, Rot(Right, float(j) * 360 / float(n) + f.clock * 150), 6, 5, Missile::Card);
    }
    f.Bang(Right);
  }
  return f.clock > 3.f;
}

// Three shots, at 0.7, 1.6 and 2.5 seconds. The aim follows for 0.5 seconds and then stands still
// for 0.2 before the shot, so a late sidestep works. From phase 1 on, two slower bullets at 12
// degrees to either side make it harder.
bool Quick(F& f) {
  Enemy& e = f.e;
  for (int k = 0; k < 3; ++k) {
    const float start = 0.9f * float(k);
    if (f.Begins(start)) f.StartTelegraph(0.7f, AimLine);
    if (f.Between(start, start + 0.5f)) e.aim = f.toTorso;
    if (!f.At(start + 0.7f)) continue;
    f.EndTelegraph();
    f.Shot(f.torso + e.aim * 0.4f, e.aim, 16, 3);
    if (f.phase >= 1) {
      f.Shot(f.torso, Rot(e.aim, 12), 13, 3);
      f.Shot(f.torso, Rot(e.aim, -12), 13, 3);
    }
    f.Bang(e.aim);
  }
  return f.clock > 2.8f;
}

bool CoachGun(F& f) {
  if (f.Telegraph(0.5f)) {
    f.Volley(f.toTorso, 11, 80, 8);
    f.w.Emit(Ev::Swipe, f.e.pos, f.toTorso);
  }
  if (f.At(0.85f)) f.Volley(f.toTorso, 9, 60, 6);
  return f.clock > 1.4f;
}

bool Roar(F& f) {
  if (f.At(0.1f)) {
    f.Say("ROOAAARRR", Ember);
    f.Thud();
  }
  if (f.At(0.4f)) {
    Shockwave(f.w, f.e.pos, 6, 7);
    // Wolves come only up to 4 others in the room, one fewer than the usual limit: with 3 there, a
    // single wolf appears.
    CallAnywhere(f, "wolf", 2, 4);
  }
  return f.clock > 1.4f;
}

bool Bottles(F& f) {
  if (f.First()) f.StartTelegraph(0.35f);
  if (f.At(0.4f)) {
    f.EndTelegraph();
    for (int j = 0; j < f.phase + 3; ++j) {
      const Vec2 to = j == 0 ? f.quarryFeet : f.Around(f.quarryFeet, 1.5f, 3.5f);
      f.Lob(BombKind::Bottle, f.torso, to, 0.7f + 0.1f * float(j));
    }
  }
  return f.clock > 1.4f;
}

bool GatlingSweep(F& f) {
  Enemy& e = f.e;
  if (f.First()) {
    f.StartTelegraph(0.8f, AimLine);
    e.heading = f.toTorso;
  }
  // After 0.6 seconds the middle of the sweep stays fixed, and the player can move around it.
  if (f.clock < 0.6f) e.heading = f.toTorso;
  if (f.Burst(0.8f, 3.4f, 0.06f)) {
    // Starts in the middle, reaches 50 degrees after about 0.7 seconds and swings back through to
    // the other side. In phase 2 a mirrored stream crosses it.
    const float angle = 50 * std::sin((f.clock - 0.8f) * 2.2f);
    f.Shot(f.torso, Rot(e.heading, angle), 8.5f, 5);
    if (f.phase == 2) f.Shot(f.torso, Rot(e.heading, -angle), 8.5f, 5);
    f.Bang(Rot(e.heading, angle));
  }
  return f.clock > 3.6f;
}

bool Wall(F& f) {
  if (f.First()) f.StartTelegraph(0.7f);
  if (f.At(0.7f) || (f.phase == 2 && f.At(1.7f))) {
    SweepWall(f);
    f.Bang(f.toTorso);
  }
  return f.clock > (f.phase == 2 ? 2.6f : 1.6f);
}

bool Mortar(F& f) {
  if (f.Telegraph(0.5f)) {
    for (int j = 0; j < 2 * f.phase + 3; ++j) {
      // The first shell leads the player by 0.6 seconds of his movement, the others fall around
      // him. A goal outside the room is replaced by a random spot in it.
      Vec2 to = j == 0 ? f.quarryFeet + f.quarry.vel * 0.6f : f.Around(f.quarryFeet, 1.5f, 4.5f);
      if (!f.room.Contains(to, 0.5f)) to = f.w.RandomFloorIn(f.room, 1);
      // Landings are spread out by 0.22 seconds. In phase 2 the last of 7 shells flies 2.42
      // seconds and comes down after the move is over.
      Bomb* shell = f.Lob(BombKind::Shell, f.torso, to, 1.1f + 0.22f * float(j));
      shell->radius = 1.5f;
      shell->dmg = 0;
    }
    f.Bang(Up);
  }
  return f.clock > 2.f;
}

bool Cross(F& f) {
  if (f.First()) f.StartTelegraph(0.6f);
  if (f.Burst(0.6f, 3.4f, 0.11f)) {
    const int arms = f.phase == 2 ? 6 : 4;
    for (int j = 0; j < arms; ++j) {
      // Arms turn 34 degrees a second, less than 4 degrees between two rounds, so the player can
      // walk along with the space between them.
      f.Shot(f.torso, Rot(Right, float(j) * 360 / float(arms) + (f.clock - 0.6f) * 34), 7.5f, 4);
    }
    f.Bang(Right);
  }
  return f.clock > 3.6f;
}

// Half a second of rest after the landing at 1.1 seconds.
bool Leap(F& f) {
  return LeapUntil(f, 1.6f);
}

// The same jump as Leap, with 0.1 seconds less rest.
bool Pounce(F& f) {
  return LeapUntil(f, 1.5f);
}

bool Knives(F& f) {
  f.Telegraph(0.35f);
  for (int k = 0; k < f.phase + 3; ++k) {
    if (!f.At(0.35f + 0.24f * float(k))) continue;
    const Vec2 hand = f.torso + f.toTorso * 0.35f;
    for (int i = -2; i <= 2; ++i) {
      // Five knives, 11 degrees apart. Every second wave is shifted by half of that, so it fills
      // the gaps of the one before and standing still in a gap does not help for long.
      f.Shot(hand, Rot(f.toTorso, 11 * float(i) + (k % 2 ? 5.5f : 0)), 10.5f, 4, Missile::Knife);
    }
    f.Threw();
  }
  return f.clock > 1.5f + 0.24f * float(f.phase);
}

bool Stampede(F& f) {
  if (f.First()) {
    f.StartTelegraph(0.4f);
    f.Say("STAMPEDE!");
    const bool left = f.w.rng.Chance(0.5f);
    const float lo = f.yMin + 1, hi = f.yMax - 1;
    for (int j = 0; j < f.phase + 2; ++j) {
      // The first animal runs along the player's own line, kept 1 tile within the room; the others
      // get random lines. All come from the same side.
      const float y = j > 0                 ? f.w.rng.Range(lo, hi)
                      : f.quarryFeet.y < lo ? lo
                      : f.quarryFeet.y > hi ? hi
                                            : f.quarryFeet.y;
      f.SendBisonFrom({left ? f.xMin + 1 : f.xMax - 1, y}, left ? Right : Left);
    }
  }
  return f.clock > 1.6f;
}

bool Lasso(F& f) {
  Enemy& e = f.e;
  const bool warned = f.Telegraph(0.5f, AimLine);
  if (f.clock < 0.4f) e.aim = f.toTorso;
  if (warned || (f.phase >= 1 && f.At(1.1f))) {
    const Vec2 hand = f.torso + e.aim * 0.4f;
    for (const float angle : {-16.f, 0.f, 16.f}) {
      // The bolas fly to where the player is now, although the shown aim stopped following at 0.4
      // seconds.
      Bullet* bola = f.Shot(hand, Rot(f.toTorso, angle), 9, 3, Missile::Bola);
      bola->impact.root = true;
      bola->r = 0.22f;
    }
    f.Threw();
  }
  return f.clock > 1.7f;
}

bool FishHook(F& f) {
  enum { Fishes, HasCaught, HasFired };
  Enemy& e = f.e;
  const bool warned = f.Telegraph(0.6f, AimLine);
  if (f.clock < 0.5f) e.aim = f.toTorso;
  if (warned || (f.phase == 2 && f.At(1.5f))) {
    Bullet* hook = f.Shot(f.torso + e.aim * 0.5f, e.aim, 13.5f, 1.1f, Missile::Hook);
    hook->impact.pull = true;
    hook->r = 0.26f;
    f.Threw(e.aim);
  }
  // Only a catch leads to the volley, 0.45 seconds later. As f.act never goes back to Fishes,
  // there is at most one volley in a move, even with the second hook of phase 2.
  if (f.w.player.pullT > 0 && f.act == Fishes) {
    f.act = HasCaught;
    e.move.left = 0.45f;
  }
  if (f.act == HasCaught) {
    e.move.left -= f.dt;
    if (e.move.left <= 0) {
      f.act = HasFired;
      f.Volley(f.toTorso, 2 * f.phase + 7, 70, 7);
      f.w.Emit(Ev::Swipe, e.pos, f.toTorso);
    }
  }
  return f.clock > (f.phase == 2 ? 2.6f : 1.9f);
}

bool Cannonade(F& f) {
  if (f.First()) {
    f.StartTelegraph(0.5f);
    f.Shout(f.w.rng.Chance(0.5f) ? "BATTERY... FIRE!" : "GUNNERS! ON MY MARK!");
    for (int k = 0; k < f.phase + 2; ++k) {
      const bool flip = f.w.rng.Chance(0.5f);
      // Shots alternate between sideways and up or down. The first of each kind is lined up with
      // the player, later ones cross the room at random.
      const bool alongX = k % 2 == 0;
      const Vec2 dir = alongX ? (flip ? Right : Left) : (flip ? Up : Down);
      Vec2 p = f.quarryFeet;
      if (alongX) {
        p.x = flip ? f.xMin + 1 : f.xMax - 1;
        if (k > 0) p.y = f.w.rng.Range(f.yMin + 1.5f, f.yMax - 1.5f);
      } else {
        p.y = flip ? f.yMin + 1 : f.yMax - 1;
        if (k > 1) p.x = f.w.rng.Range(f.xMin + 1.5f, f.xMax - 1.5f);
      }
      // Looks for a free start up to 14 steps inward; a shot that finds none is dropped, with its
      // mark.
      for (int step = 0; step < 14 && f.w.WallBlocked(p, 0.5f); ++step) p += dir;
      if (f.w.WallBlocked(p, 0.5f)) continue;
      // One after the other: three shots in phase 1 come at 1.15, 1.43 and 1.71 seconds.
      const float delay = 1.15f + 0.28f * float(k);
      f.w.bossDangers->cannonShots.push_back({p, dir, delay});
      f.Lane(p, dir, delay);
      f.w.Emit(Ev::CannonFire, p, dir, delay);
    }
  }
  return f.clock > 2.4f;
}

bool PickThrow(F& f) {
  Enemy& e = f.e;
  const bool warned = f.Telegraph(0.55f, AimLine);
  if (f.clock < 0.45f) e.aim = f.toTorso;
  if (warned) {
    const int picks = f.phase == 0 ? 1 : 2;
    for (int i = 0; i < picks; ++i) {
      // One pick flies straight at the player; two pass on either side of him and leave the middle
      // open.
      const float angle = picks == 1 ? 0 : i == 0 ? -16.f : 16.f;
      Bullet* pick = f.Shot(f.torso + e.aim * 0.5f, Rot(e.aim, angle), 9.5f, 2.6f, Missile::Pickaxe);
      pick->flight.course = Course::Returns;
      // Compared with the lifetime of 2.6 that is left: 2.6 - 1.82 = 0.78.
      pick->flight.backAt = 1.82f;  // 0.78 seconds after the throw
      pick->r = 0.34f;
    }
    f.Threw(e.aim);
  }
  return f.clock > 2.3f;
}

bool Traps(F& f) {
  f.Telegraph(0.4f);
  const int n = 2 * f.phase + 4;
  int& thrown = f.act;
  // A loop and not a single test, so that a long tick throws all the traps that have become due.
  while (thrown < n && f.clock >= 0.4f + 0.09f * float(thrown)) {
    // Counted before the place is checked: a trap without a free place is lost, not tried again.
    const int k = thrown++;
    // Spread evenly around the point where the player will be in half a second, give or take 20
    // degrees. Four traps stand about 90 degrees apart.
    const float angle = float(k) * 360 / float(n) + f.w.rng.Range(-20, 20);
    const float distance = f.w.rng.Range(1.5f, 3.1f);
    const Vec2 p = f.quarryFeet + f.quarry.vel * 0.5f + Rot(Right, angle) * distance;
    if (!f.room.Contains(p, 0.6f) || f.w.Blocked(p, 0.4f)) continue;
    const Vec2 hand = f.torso + f.toTorso * 0.5f;
    // Longer throws take longer, within limits: 4 tiles take 0.6 seconds.
    f.Lob(BombKind::Trap, hand, p, Clamp(0.05f * Dist(p, hand) + 0.4f, 0.5f, 0.85f));
    f.Threw(Normalized(p - f.torso));
  }
  return f.clock > 1.3f + 0.09f * float(n);
}

bool TripleCharge(F& f) {
  Enemy& e = f.e;
  // Each charge has a slot of 0.82 seconds: at 1.7 seconds the third one, number 2, is running.
  // The limit keeps it the last.
  const int charge = std::min(int(f.clock / 0.82f), 2);
  const float since = f.clock - 0.82f * float(charge);
  int& begun = f.act;
  // f.act holds the number of charges begun, so this runs once for each. It also clears move.over,
  // which the last charge set if it hit a wall.
  if (charge >= begun) {
    begun = charge + 1;
    e.move.over = false;
    f.StartTelegraph(0.34f, AimLine);
  }
  if (since < 0.17f) e.aim = f.ToFeetNow();
  if (since >= 0.34f && !e.move.over) {
    f.EndTelegraph();
    const bool blocked = f.Rush(13.5f);
    f.BreakProps(e.pos, e.r);
    if (f.Interrupted()) return false;
    if (blocked) {
      // Ends the rush for this slot, and so the rocks fall only once for each wall that is hit.
      e.move.over = true;
      f.Thud();
      for (int j = 0; j < f.phase + 2; ++j) {
        const Vec2 p = j == 0 ? f.quarry.pos + f.quarry.vel * 0.4f : f.w.RandomFloorIn(f.room, 1.5f);
        f.DropRock(p, 0.75f + 0.16f * float(j));
      }
    }
  }
  if (f.clock <= 2.46f) return false;
  // Afterwards he is dazed, the player's opening: 2.3 seconds in phase 0 and 1.6 in phase 2.
  e.ails.stun = 2.3f - 0.35f * float(f.phase);
  f.w.Emit(Ev::Daze, e.pos, {}, e.ails.stun);
  return true;
}

bool Maul(F& f) {
  Enemy& e = f.e;
  f.Telegraph(0.45f);
  for (int k = 0; k < (f.phase >= 1 ? 3 : 2); ++k) {
    if (!f.At(0.45f + 0.42f * float(k))) continue;
    // Turns and steps towards the player before every blow, so backing away a little is not
    // enough.
    e.aim = f.ToFeetNow();
    f.Step(e.aim * 1.3f);
    f.Strike(e.aim, 2.5f, 75);
    if (f.Interrupted()) return false;
  }
  return f.clock > (f.phase >= 1 ? 1.92f : 1.5f);
}

bool CaveIn(F& f) {
  if (f.Telegraph(0.45f)) {
    f.Thud();
    for (int j = 0; j < 2 * f.phase + 5; ++j) {
      // One rock for the player who stands still, one for the player who runs on, and the rest
      // around him.
      Vec2 p = j == 0 ? f.quarryFeet : j == 1 ? f.quarryFeet + f.quarry.vel * 0.8f : f.Around(f.quarryFeet, 1.5f, 4.5f);
      if (!f.room.Contains(p, 0.5f)) p = f.w.RandomFloorIn(f.room, 1);
      f.DropRock(p, 0.8f + 0.17f * float(j));
    }
  }
  return f.clock > 1.7f;
}

bool TailSpin(F& f) {
  if (f.First()) f.MarkGround(f.e.pos, 0.55f);
  if (f.Telegraph(0.55f) || (f.phase == 2 && f.At(1.05f))) {
    // A half angle of 180 lies above AllAround: the blow hits on every side.
    f.Strike(f.e.aim, 3.1f, 180);
    if (f.Interrupted()) return false;
    Shockwave(f.w, f.e.pos, 4.2f, 9);
  }
  return f.clock > (f.phase == 2 ? 1.6f : 1.2f);
}

// Goes through Below, Surfacing and Above. Below, he follows the player; when he starts to surface
// he stops, and the marked ground leaves half a second to get away. The end is tied to Above, so
// he cannot finish the move while hidden.
bool Submerge(F& f) {
  Enemy& e = f.e;
  if (f.First()) {
    f.EndTelegraph();
    f.Dive();
  }
  if (f.act == F::Below) {
    f.Walk(f.quarryFeet, float(f.phase) + 6.5f);
    if (f.clock > (f.phase == 2 ? 1.1f : 1.4f)) {
      f.act = F::Surfacing;
      e.move.left = 0.5f;
      f.MarkGround(e.pos, 0.5f);
    }
  } else if (f.act == F::Surfacing) {
    e.move.left -= f.dt;
    if (e.move.left <= 0) {
      // Visible again before the blow. Until then allies do not keep him as a target.
      e.hidden = false;
      f.act = F::Above;
      f.Thud();
      f.Strike(e.aim, 2.3f, 180);
      if (f.Interrupted()) return false;
      Shockwave(f.w, e.pos, float(f.phase) + 4, 7.5f);
    }
  }
  return f.act == F::Above && f.clock > 2.4f;
}

bool FireLine(F& f) {
  Enemy& e = f.e;
  const bool warned = f.Telegraph(0.55f, AimLine);
  if (f.clock < 0.45f) e.aim = f.toTorso;
  if (warned) {
    for (const float angle : {-26.f, 0.f, 26.f}) {
      if (f.phase == 0 && angle != 0) continue;
      const Vec2 dir = Rot(e.aim, angle);
      for (int i = 1; i <= 11; ++i) {
        const Vec2 p = e.pos + dir * (0.95f * float(i));
        // The fire stops at the first solid tile and does not go on behind it. Otherwise it
        // reaches 10.45 tiles, with each flame 0.06 seconds after the last.
        if (f.w.SolidAt(p)) break;
        f.DropFire(p, 0.06f * float(i), /*marked=*/false);
      }
    }
    f.Threw(e.aim);
  }
  return f.clock > 1.6f;
}

bool Lunge(F& f) {
  Enemy& e = f.e;
  for (int k = 0; k < (f.phase >= 1 ? 2 : 1); ++k) {
    const float start = 1.05f * float(k);
    if (f.Begins(start)) {
      e.move.over = false;
      f.StartTelegraph(0.5f, AimLine);
    }
    if (f.Between(start, start + 0.42f)) e.aim = f.ToFeetNow();
    bool swing = false;
    if (start + 0.5f <= f.clock && f.clock < start + 0.8f && !e.move.over) {
      f.EndTelegraph();
      const bool blocked = f.Rush(14);
      // Swings as soon as he is stopped or close to the player. move.over then blocks a second
      // swing in the same lunge.
      swing = blocked || Dist(f.quarry.pos, e.pos) <= e.r + 0.7f;
    }
    // A lunge that reached nobody still swings once.
    if (f.At(start + 0.8f) && !e.move.over) swing = true;
    if (!swing) continue;
    e.move.over = true;
    f.Strike(e.aim, 2.2f, 80);
    if (f.Interrupted()) return false;
  }
  return f.clock > (f.phase >= 1 ? 2.3f : 1.3f);
}

bool Akimbo(F& f) {
  Enemy& e = f.e;
  if (f.First()) {
    f.StartTelegraph(0.45f, AimLine);
    e.heading = f.toTorso;
  }
  if (f.clock < 0.4f) e.heading = f.toTorso;
  if (f.Burst(0.45f, 2.2f, 0.085f)) {
    // Two streams close in from 48 degrees on either side to 6 degrees past the middle. They cross
    // after about 1.56 seconds of firing, so the open space between them does not last.
    const float angle = 48 - 54 * Clamp01((f.clock - 0.45f) / 1.75f);
    f.Shot(f.torso, Rot(e.heading, angle), 9, 4);
    f.Shot(f.torso, Rot(e.heading, -angle), 9, 4);
    f.Bang(e.heading);
  }
  return f.clock > 2.4f;
}

bool Deadeye(F& f) {
  Enemy& e = f.e;
  f.Telegraph(1.05f, AimLine);
  // Leads the player slightly, then holds for the last 0.15 seconds before the first shot.
  if (f.clock < 0.9f) e.aim = Normalized(f.quarryTorso + f.quarry.vel * 0.12f - f.torso);
  for (int j = 0; j < 6; ++j) {
    if (!f.At(1.05f + 0.09f * float(j))) continue;
    // The six shots sweep from one side to the other, over 3 degrees each way in phase 0 and 8 in
    // phase 2.
    f.Shot(f.torso + e.aim * 0.4f, Rot(e.aim, (float(f.phase) + 1.2f) * (float(j) - 2.5f)), 17, 3);
    f.Bang(e.aim);
  }
  return f.clock > 2.1f;
}

bool Rally(F& f) {
  if (f.At(0.3f)) {
    f.Shout("*a long blast on the whistle*");
    for (Enemy* other : f.w.enemies) {
      if (other == &f.e || other->dead || other->room != f.e.room) continue;
      other->rally = 5;
      other->alert = 0;
    }
    // Comes after the loop, so that the newcomers keep their 6 seconds of rally instead of 5, and
    // w.enemies does not grow while it is being walked through.
    CallAnywhere(f, "copper", 2, MostHelpers, 6);
  }
  return f.clock > 1.1f;
}

bool Slam(F& f) {
  constexpr float secondStart = 1.6f;
  const auto raise = [&] {
    f.StartTelegraph(ShockWarning);
    // The wave is set up together with the warning, not with the thud, which follows ShockWarning
    // seconds later.
    Shockwave(f.w, f.e.pos, float(f.phase) + 6.5f, 6.5f);
  };
  if (f.First()) raise();
  if (f.phase >= 1 && f.At(secondStart)) raise();
  if (f.At(ShockWarning) || (f.phase >= 1 && f.At(secondStart + ShockWarning))) {
    f.EndTelegraph();
    f.Thud();
  }
  return f.clock > (f.phase >= 1 ? 3.4f : 1.8f);
}

}  // namespace Scripts
}  // namespace Dravo::Sim
