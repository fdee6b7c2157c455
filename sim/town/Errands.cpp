/*
 * Sends a few townspeople from building to building and hides them while they are inside. An
 * Errand is either gone, with `inside` counting down, or out on the street, following its path
 * point by point. StepOut picks the next building, lays the route and brings him out; Walk leads
 * him along it; GoIn hides him again at the last doorstep. A coach can cut a stay short through
 * DropPassenger. `where` names the building he is in or, once he has stepped out, the one he is
 * going to.
 */
#include "sim/town/Errands.h"

#include <algorithm>

#include "sim/enemies/EnemyUpdate.h"
#include "sim/progress/Progress.h"
#include "sim/state/Npc.h"
#include "sim/state/Player.h"
#include "sim/town/Furnish.h"
#include "sim/town/People.h"
#include "sim/town/TownLife.h"
#include "sim/town/Traffic.h"
#include "sim/trail/Npcs.h"
#include "sim/world/World.h"

// People on errands: they walk from door to door along the footpaths, and stay indoors for a while.
namespace Dravo::Sim::Town {
namespace {

using Errand = TownLife::Errand;

struct Walker {
  Id sprite, name, line;
};
constexpr Walker Walkers[] = {
    {"CH:TV23", "Lemuel Short", "Can't stop. The bank shuts at four and my wife opens at five."},
    {"CH:TV06", "Dutch Vogel", "Store, saloon, store, saloon. A man needs a routine."},
    {"CH:TV13", "Isaiah Crane",
     "I owe the doctor, the doctor owes the bank, the bank owes nobody. I am walking the long way round all three."},
    {"CH:TV15", "Porter Hobbs", "Looking for the sheriff. Not urgently. My mule can stay stolen till after dinner."},
    {"CH:TV14", "Angus Rule", "Every door in this town sticks. I have tried them all twice today."},
    {"CH:TV29", "Clara Finch",
     "Thread from the store, a word with the Reverend, and something for Walter's nerves. In that order."},
    {"CH:TV30", "Hattie Moss", "I came in on the stage for one night. That was in March."},
};

Vec2 DoorStep(const Lot& lot) {
  return {lot.x, lot.feet - 0.45f};
}
// Where the way from the door meets the way along the road. Route and Footpaths both use it, so
// people walk where the paths are drawn.
Vec2 Corner(const Lot& lot) {
  return {lot.x, lot.feet - lot.forecourt};
}
float Side(const Lot& lot) {
  return lot.West() ? -1.f : 1.f;
}

// From door to door, or from the coach at `start`: along the footpath on his side of the road, and across it only at
// the goal. The chapel stands at the end of both footpaths.
std::vector<Vec2> Route(const Lot& home, const Lot& goal, Place start) {
  const bool toChapel = goal.id == House::Church;
  std::vector<Vec2> path;
  float y, side;
  if (start) {
    path = {*start};
    y = start->y;
    side = start->x < RoadX(y) ? -1.f : 1.f;
  } else {
    path = {DoorStep(home), Corner(home)};
    y = Corner(home).y;
    // The chapel has no side of its own, so whoever leaves it takes the side of his goal at once
    // and need not cross later.
    side = Side(home.id == House::Church ? goal : home);
  }
  // Both ends are held to the top of the road, as the chapel's corner may lie beyond it. The last
  // stretch then leads from the lane straight to that corner.
  const float from = std::min(y, RoadTop()), to = std::min(Corner(goal).y, RoadTop());
  const float goalSide = toChapel ? side : Side(goal);
  // Short steps let the path follow the bends of RoadX. From y 40 to 28 it is 12 / 2.5 = 4.8, so 5
  // steps of 2.4. At least one step, or the division below would be by zero.
  const int steps = std::max(1, CeilInt(std::abs(to - from) / 2.5f));
  for (int i = 0; i <= steps; ++i) {
    const float at = from + (to - from) * float(i) / float(steps);
    path.push_back({RoadX(at) + FootLane * side, at});
  }
  if (goalSide != side) path.push_back({RoadX(to) + FootLane * goalSide, to});
  path.push_back(Corner(goal));
  path.push_back(DoorStep(goal));
  return path;
}

Id NextCall(World& w, Id was) {
  // Houses listed twice are drawn twice as often: the saloon and the store have 2 chances in 10
  // each, the others 1.
  static constexpr Id calls[] = {House::Saloon, House::Saloon,   House::Store,   House::Store,  House::Bank,
                                 House::Doctor, House::Gunsmith, House::Sheriff, House::Church, House::Stable};
  // The tries are limited so that a town with hardly any houses cannot hang the loop. The fallback
  // still differs from `was`.
  for (int tries = 0; tries < 40; ++tries) {
    const Id call = w.rng.Pick(calls);
    if (call != was && w.progress->IsBuilt(call)) return call;
  }
  return was == House::Saloon ? House::Church : House::Saloon;
}

void HeadFor(Errand& e, size_t at) {
  e.at = at;
  e.n->to = e.path[at];
}

void StepOut(World& w, Errand& e, Place start = {}) {
  const Id next = NextCall(w, e.where);
  e.path = Route(LotOf(e.where), LotOf(next), start);
  Npc& n = *e.n;
  n.load = start || e.where == House::Store;  // passengers of the coach have luggage
  if (!start && e.where == House::Doctor) n.load = w.rng.Chance(0.5f);
  // Only now, because the route and the luggage above depend on the house he is leaving.
  e.where = next;
  e.gone = false;
  // A passenger is fully visible at once. With 0, Fade lets him appear as he moves away from the
  // door.
  n.fade = start ? 1 : 0;
  n.pos = e.path[0];
  HeadFor(e, 1);
  n.waitT = 0;
  n.face = Normalized(n.to - n.pos);
  EnterStreet(w, &n);
}

void GoIn(World& w, Errand& e) {
  LeaveStreet(w, e.n);
  e.gone = true;
  e.inside = w.rng.Range(7, 22);
}

// How visible he is, 0 to 1. No door is drawn open, so people fade in and out before it.
float Fade(const Errand& e) {
  constexpr float shade = 0.75f;
  float seen = 1;
  if (e.at + 1 >= e.path.size()) seen = std::min(seen, Dist(e.n->pos, e.path.back()) / shade);
  // Holds only until he has been fully visible once; after that just the last leg can fade him. At
  // 0.3 from the door he shows at 0.3 / 0.75 = 0.4.
  if (e.n->fade < 1) seen = std::min(seen, Dist(e.n->pos, e.path.front()) / shade);
  return seen;
}

// A walker who finds the player in his way waits a moment before he walks around the player.
void MakeWay(const WorldState& w, Errand& e) {
  constexpr float patience = 1.4f, giveUp = 4.4f;
  // Somebody who already touches the player does not count as blocked, or the two could stand
  // stuck together.
  const bool blocked = Ahead(*e.n, w.player.pos, 1.3f, 0.6f) && !TouchesPlayer(w, *e.n), around = e.held >= patience;
  // Below 1.4 he stands, and the count drops to 0 if the player steps aside. From 1.4 on it runs
  // by itself to 4.4, and for that time he walks even with the player before him. Then it starts
  // over.
  e.held = blocked || around ? e.held + World::DT : 0;
  if (e.held > giveUp) e.held = 0;
  e.n->speed = blocked && !around ? 0 : e.speed;
}

void Walk(World& w, Errand& e) {
  Npc& n = *e.n;
  n.fade = Fade(e);
  const bool last = e.at + 1 == e.path.size();
  // The door has to be reached exactly. At the points between, Reached also accepts standing
  // beside a player who occupies the spot, so nobody can block a route by standing on it.
  if (last && DistSq(n.pos, n.to) < 0.02f) return GoIn(w, e);
  if (!last && Reached(w, n, 0.02f)) return HeadFor(e, e.at + 1);
  n.face = Normalized(n.to - n.pos);
  MakeWay(w, e);
}

}  // namespace

std::vector<Area> Footpaths(const WorldState& w) {
  std::vector<Area> paths;
  for (const Lot& lot : Lots) {
    if (!w.progress->IsBuilt(lot.id)) continue;
    const Vec2 corner = Corner(lot);
    const float lane = RoadX(corner.y) + (lot.id == House::Church ? 0 : FootLane * Side(lot));
    // Two boxes for each house: one across from the lane to the corner, 1.5 deep, and one from the
    // corner to the door, 1.4 wide. They overlap at the corner.
    paths.push_back(
        {{std::min(lot.x, lane) - 0.6f, corner.y - 0.75f}, {std::max(lot.x, lane) + 0.6f, corner.y + 0.75f}});
    paths.push_back({{lot.x - 0.7f, corner.y - 0.6f}, {lot.x + 0.7f, lot.feet}});
  }
  return paths;
}

void SendOnErrands(World& w) {
  std::vector<Errand>& errands = w.town->errands;
  for (int i = 0; const Walker& who : Walkers) {
    Npc* n = AddBystander(w, {}, who.sprite, who.name, who.line);
    n->chore = "errand";
    n->roam = true;
    Errand& e = errands.emplace_back();
    e.n = n;
    e.speed = 1.25f + 0.12f * float(i % 3);
    e.where = NextCall(w, {});
    if (i % 2) {  // on his way already
      StepOut(w, e);
      const int length = int(e.path.size());
      // Kept at 1 or more because he is placed on the point before it. He starts at one point of
      // the route and heads for the next.
      const int at = Clamp(w.rng.RangeInt(2, length - 2), 1, length - 1);
      HeadFor(e, size_t(at));
      n->pos = e.path[size_t(at - 1)];
    } else {
      LeaveStreet(w, n);
      e.gone = true;
      // The even ones come out one after another, at 1.5, 6.7, 11.9 and 17.1, and not in a crowd.
      e.inside = 1.5f + 2.6f * float(i);
    }
    ++i;
  }
}

void DropPassenger(World& w, Vec2 coach) {
  for (Errand& e : w.town->errands) {
    if (!e.gone) continue;
    // Passengers get out on the side toward the middle of the road. The first person found indoors
    // is taken; if everybody is out, nothing happens.
    const float side = coach.x > RoadX(coach.y) ? -1.f : 1.f;
    return StepOut(w, e, coach + Vec2{1.1f * side, 0.3f});
  }
}

void UpdateErrands(World& w) {
  for (Errand& e : w.town->errands) {
    if (e.gone) {
      e.inside -= World::DT;
      if (e.inside <= 0) StepOut(w, e);
    } else if (e.n->waitT > 0) {
      e.n->speed = 0;
      e.n->waitT -= World::DT;
      FacePlayer(w, *e.n);
    } else {
      Walk(w, e);
    }
  }
}

}  // namespace Dravo::Sim::Town
