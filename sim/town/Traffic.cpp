/*
 * Moves the coaches and riders along lists of points, and lets the penned animals wander.
 * ExpectVisitors builds the routes and adds the travelers off the street; UpdateTraffic then takes
 * each one through absence, waiting, arrival at a point and driving. A traveler's `at` is the
 * index of the point it is heading for, and the `to` of its Npc must be that same point. Visitors
 * leave at the end of their path and come back later, while the others go round for ever.
 */
#include "sim/town/Traffic.h"

#include <algorithm>

#include "sim/progress/Progress.h"
#include "sim/state/Events.h"
#include "sim/state/Npc.h"
#include "sim/state/Player.h"
#include "sim/town/Errands.h"
#include "sim/town/Furnish.h"
#include "sim/town/People.h"
#include "sim/town/TownLife.h"
#include "sim/world/World.h"

// Coaches and horses on the road, and the animals beside it.
namespace Dravo::Sim::Town {

float RoadTop() {
  return LotOf(House::Church).feet - 2.9f;
}

// `start` may exceed the number of points because it wraps round, but the path must not be empty.
// With 4 points and start 3 it stands on point 3 and heads for point 0.
TownLife::Traveler& AddTraveler(World& w, Id sprite, std::vector<Vec2> path, size_t start, float speed) {
  Npc* n = Extra(w, Creature::Traveler, sprite, path[start % path.size()], 0.8f, Right);
  const size_t next = (start + 1) % path.size();
  n->to = path[next];
  return w.town->traffic.emplace_back(TownLife::Traveler{.n = n, .path = std::move(path), .at = next, .speed = speed});
}

namespace {

using Traveler = TownLife::Traveler;

struct Way {
  std::vector<Vec2> path;

  void To(float x, float y) { path.push_back({x, y}); }
  void Up(float y) { To(Northbound(y), y); }
  void Down(float y) { To(Southbound(y), y); }
  // Adds a point every 4 units, without `until` itself: from 0 until 10 gives 0, 4 and 8. Down
  // does the same with falling y.
  void Up(float from, float until) {
    for (float y = from; y < until; y += 4) Up(y);
  }
  void Down(float from, float until) {
    for (float y = from; y > until; y -= 4) Down(y);
  }
  // The index is taken while the way is being built, as the number of points before the stop
  // depends on where the house stands.
  size_t Halt(float x, float y) {
    To(x, y);
    return path.size() - 1;
  }
};

struct Pause {  // at a point of the way
  size_t at;
  float time;
};

// The visitor is taken off the street at once and first appears when `firstIn` has run out. Later
// absences are drawn between `awayMin` and `awayMax`.
Traveler& Visitor(World& w, Id sprite, Way way, float speed, float awayMin, float awayMax, float firstIn,
                  std::optional<Pause> rest = {}) {
  Traveler& t = AddTraveler(w, sprite, std::move(way.path), 0, speed);
  LeaveStreet(w, t.n);
  t.visitor = t.gone = true;
  t.away = firstIn;
  t.awayMin = awayMin;
  t.awayMax = awayMax;
  if (rest) {
    t.stopAt = rest->at;
    t.stopFor = rest->time;
  }
  return t;
}

// Comes in from the east, pulls over beside the road to halt, goes on to the top of the road,
// turns there and leaves by the east again.
void Stagecoach(World& w) {
  const float y = LotOf(House::Sheriff).feet - 1.2f, x = RoadX(y) + 3.4f;
  Way way{{{EastEnd, WestboundY}}};
  way.Up(WestboundY, y - 3.5f);
  way.Up(y - 3);
  way.To(x, y - 1.8f);
  const size_t halt = way.Halt(x, y);
  way.Up(y + 3.4f);
  way.Up(y + 7, RoadTop() - 0.2f);
  way.Down(RoadTop() + 0.6f, 6.5f);
  way.Down(EastboundY);
  way.To(EastEnd, EastboundY);
  Traveler& t = Visitor(w, "tr_stage", std::move(way), 2.3f, 38, 64, 9, Pause{halt, 15});
  t.hail = "Dusty Hollow! Ten minutes, and I mean ten!";
  t.passengers = true;
}

// Unlike the stagecoach it turns just above its halt, so it never goes up to the chapel.
void Buckboard(World& w) {
  const float y = LotOf(House::Gunsmith).feet - 6.6f, x = RoadX(y) + 3.2f;
  Way way{{{EastEnd, WestboundY}}};
  way.Up(WestboundY, y - 3.5f);
  way.Up(y - 3);
  way.To(x, y - 1.8f);
  const size_t halt = way.Halt(x, y);
  way.Up(y + 3.2f);
  way.Down(y + 4.4f);
  way.Down(y + 0.4f, 6.5f);
  way.Down(EastboundY);
  way.To(EastEnd, EastboundY);
  Visitor(w, "tr_buck", std::move(way), 2, 30, 55, 26, Pause{halt, 13}).hail =
      "Quill! Your nails are here. Most of them.";
}

// Enters and leaves by the west end, pulls over to the other side of the road than the coaches,
// and turns right after the halt.
void Scout(World& w) {
  const float y = LotOf(House::Saloon).feet - 5.6f, x = RoadX(y) - 3.3f;
  Way way{{{WestEnd, EastboundY}}};
  way.Up(EastboundY);
  way.Up(EastboundY + 4, y - 3);
  way.Up(y - 2.4f);
  way.To(x, y - 1.4f);
  const size_t halt = way.Halt(x, y);
  way.Down(y - 3);
  way.Down(y - 7, 7.5f);
  way.Down(WestboundY);
  way.To(WestEnd, WestboundY);
  Visitor(w, "tr_scout", std::move(way), 2.5f, 26, 50, 17, Pause{halt, 11});
}

// Change `at` only together with `to`, or the traveler would drive to one point and count another.
void HeadFor(Traveler& t, size_t at) {
  t.at = at;
  t.n->to = t.path[at];
}

// The same Npc is used for each visit, so old waiting times and its last position are cleared
// before it enters. The path needs at least two points: it appears on the first and heads for the
// second.
void Away(World& w, Traveler& t) {
  t.away -= World::DT;
  if (t.away > 0) return;
  t.gone = false;
  t.wait = t.stuck = 0;
  t.n->pos = t.path[0];
  HeadFor(t, 1);
  t.n->face = Normalized(t.path[1] - t.path[0]);
  t.n->speed = t.speed;
  EnterStreet(w, t.n);
}

void Halt(World& w, Traveler& t) {
  // The square of 15, to compare with a squared distance.
  constexpr float earshotSq = 225;
  const Vec2 at = t.n->pos;
  t.wait = t.stopFor;
  if (!t.hail.empty() && DistSq(at, w.player.pos) < earshotSq) {
    w.TellAt(at + Vec2{0, 2.8f}, t.hail, PaleGold, 3);
  }
  if (t.passengers) DropPassenger(w, at);
}

void Next(World& w, Traveler& t) {
  if (!t.visitor) {
    HeadFor(t, (t.at + 1) % t.path.size());
    // `at` is 1 just after point 0 was reached, so a traveler that goes round rests once a lap,
    // there.
    if (t.at == 1) t.wait = w.rng.Range(3, 7);
    return;
  }
  // A coach that touches the player skips its halt, since it would stand on him for the whole
  // stop. After a halt the next point is set at once, but UpdateTraffic lets the wait run out
  // first.
  if (t.at == t.stopAt && !TouchesPlayer(w, *t.n)) Halt(w, t);
  if (t.at + 1 < t.path.size()) return HeadFor(t, t.at + 1);
  LeaveStreet(w, t.n);
  t.gone = true;
  t.away = w.rng.Range(t.awayMin, t.awayMax);
}

// Whether people are in the way, or a coach that does not come towards this one. It never stops in the player.
bool Blocked(const WorldState& w, const Traveler& t) {
  const Npc& n = *t.n;
  const auto ahead = [&](Vec2 p) { return Ahead(n, p, 3.4f, 0.9f, 0.2f); };
  // This comes before the tests for people, so that a coach already touching the player drives
  // clear of him.
  if (TouchesPlayer(w, n)) return false;
  if (ahead(w.player.pos)) return true;
  for (const Npc* other : w.npcs) {
    const bool person = other->roam || other->kind == Interact::Town || other->kind == Interact::Hero;
    if (person && ahead(other->pos)) return true;
  }
  return std::any_of(w.town->traffic.begin(), w.town->traffic.end(), [&](const Traveler& other) {
    // Facing directions give 1 for the same way, 0 for crossing and -1 for oncoming. Oncoming
    // coaches are ignored, or two that meet would hold each other up.
    return &other != &t && !other.gone && ahead(other.n->pos) && Dot(other.n->face, n.face) > -0.3f;
  });
}

// No coach waits for ever: after a while it drives on, whatever is in its way.
void Drive(const WorldState& w, Traveler& t) {
  constexpr float patience = 5, push = 7.5f;
  // Must be set before Blocked, which compares this direction with that of the other coaches.
  t.n->face = Normalized(t.n->to - t.n->pos);
  // After 5 of waiting it stops looking and drives. `stuck` goes on counting up to 7.5, then falls
  // to 0, and the coach gives way again.
  const bool pushes = t.stuck >= patience, waits = !pushes && Blocked(w, t);
  t.stuck = pushes || waits ? t.stuck + World::DT : 0;
  if (t.stuck > push) t.stuck = 0;
  t.n->speed = waits ? 0 : t.speed;
}

void Graze(World& w, TownLife::Pen& pen) {
  Npc& n = *pen.n;
  const Vec2 way = n.to - n.pos;
  if (!Reached(w, n, 0.01f)) {
    n.speed = n.creature == Creature::Hen ? 1.4f : 0.55f;
    const float east = n.creature == Creature::Cow ? -1.f : 1.f;  // cows are painted the other way round
    // An animal going nearly straight up or down keeps its side, so it does not flip back and
    // forth.
    if (std::abs(way.x) > 0.05f) n.face = {way.x > 0 ? east : -east, 0};
    return;
  }
  n.speed = 0;
  n.waitT -= World::DT;
  if (n.waitT > 0) return;
  // This is the rest after the coming walk, as waitT does not run while the animal is on its way.
  // The new goal lies near the present place and is clamped to the pen.
  n.waitT = w.rng.Range(2, 8);
  const float x = n.pos.x + w.rng.Range(-2.5f, 2.5f);
  const float y = n.pos.y + w.rng.Range(-1.2f, 1.2f);
  n.to = {Clamp(x, pen.low.x, pen.high.x), Clamp(y, pen.low.y, pen.high.y)};
}

}  // namespace

void ExpectVisitors(World& w) {
  // The first arrivals are spread out: the circuit rider at 3, the stagecoach at 9, the scout at
  // 17 and the buckboard, if the store is built, at 26.
  Stagecoach(w);
  if (w.progress->IsBuilt(House::Store)) Buckboard(w);
  Scout(w);
  Visitor(w, "tr_circuit",
          {{{WestEnd, EastboundY}, {60, EastboundY}, {80, EastboundY}, {100, EastboundY}, {EastEnd, EastboundY}}}, 2.4f,
          34, 60, 3);
}

void UpdateAnimals(World& w) {
  for (TownLife::Pen& pen : w.town->penned) Graze(w, pen);
}

void UpdateTraffic(World& w) {
  for (Traveler& t : w.town->traffic) {
    if (t.gone) {
      Away(w, t);
    } else if (t.wait > 0) {
      t.wait -= World::DT;
      // Drive left its speed in the Npc, so it must be cleared here for as long as the wait lasts.
      t.n->speed = 0;
    } else if (Reached(w, *t.n, 0.06f)) {
      Next(w, t);
    } else {
      Drive(w, t);
    }
  }
}

}  // namespace Dravo::Sim::Town
