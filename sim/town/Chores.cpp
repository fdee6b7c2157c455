/*
 * Picks the day's jobs from a table, finds a person for each and keeps them busy from tick to
 * tick. DealChores has three steps that must keep their order: TodaysJobs chooses the jobs and
 * their places, AssignWorkers fills in the people, and Start turns each pair into a bystander and
 * an entry in w.town->chores. UpdateChores then runs those entries: a job with one waypoint
 * switches between work and rest, one with more walks its round. Dealing draws from
 * w.town->visitRng, while the later spells of work and rest draw from w.rng.
 */
#include "sim/town/Chores.h"

#include <algorithm>

#include "sim/base/Vec.h"
#include "sim/content/Workers.h"
#include "sim/enemies/EnemyUpdate.h"
#include "sim/state/Npc.h"
#include "sim/state/Player.h"
#include "sim/town/Furnish.h"
#include "sim/town/People.h"
#include "sim/town/TownLife.h"
#include "sim/trail/Npcs.h"
#include "sim/world/World.h"

// Twelve of these jobs are done on any day, each by a different person.
namespace Dravo::Sim::Town {
namespace {

using Chore = TownLife::Chore;
using Way = std::vector<TownLife::Waypoint>;  // one: done in place; more: from one to the next, and round again

// A zero vector means "leave his face alone": Start and GoRound turn him only if the length is
// above 0. WorkInPlace copies the face without that test, so a job with a single spot needs a real
// direction.
constexpr Vec2 AsHeCame{};
// The load belongs to the walk that ends at this spot, because GoRound sets it when he sets off
// for it. A spot without it is reached with empty hands.
constexpr int Carried = 1;  // Spot::load
constexpr size_t MostJobs = 12;

struct Spot {
  Place at;
  Vec2 face;
  // How long he stays and works here. With 0 he only passes through, which makes the spot a corner
  // of the route.
  float wait = 0;
  int load = 0;
};
Way WhatStands(std::initializer_list<Spot> spots) {  // leaves out places at houses that are not built
  Way way;
  for (const Spot& spot : spots) {
    if (spot.at) way.push_back({*spot.at, spot.face, spot.wait, {}, spot.load});
  }
  return way;
}
// For jobs that make no sense with a part missing. One absent place empties the whole way, and
// TodaysJobs then drops the job.
Way AllOrNone(std::initializer_list<Spot> spots) {
  Way way = WhatStands(spots);
  return way.size() == spots.size() ? way : Way{};
}

Vec2 Lane(float y, float side) {
  return {RoadX(y) + FootLane * side, y};
}

// Before the doctor's or the gunsmith's.
Way Sweep(const HousePlaces& by, Rng& rng) {
  // The upper bound of RangeInt is left out, so this is an even choice between 0 and 1. The house
  // is drawn before it is known to stand; if it does not, there is no sweeping that day.
  const Place from =
      rng.RangeInt(0, 2) ? by.Front(House::Doctor, -3.5f, -0.7f) : by.Front(House::Gunsmith, 1.1f, -0.7f);
  if (!from) return {};
  return {{*from, AsHeCame, 0.6f}, {*from + Vec2{2.6f, 0}, AsHeCame, 0.6f}};
}

// Every lamp of the street, up one side and down the other.
Way Lamps(const HousePlaces& by, Rng&) {
  // Heights at which he leaves or joins the road, a little below the fronts of the bank and the
  // chapel.
  const float bank = LotOf(House::Bank).feet - 1.6f, chapel = LotOf(House::Church).feet - 3;
  const auto road = [](float y, float aside) { return Vec2{RoadX(y) + aside, y}; };
  // The six spots with a wait are the lamps, the four without are turning points. A missing house
  // only shortens this round: the two fixed lamps and the road points remain, so the way is never
  // empty and never a single spot.
  return WhatStands({{Vec2{76, 8}, Left, 2.4f},
                     {Vec2{84, 8}, Right, 2.4f},
                     {by.Front(House::Bank, -3.2f, -0.75f), Right, 2.4f},
                     {by.Front(House::Bank, 2, -0.75f), Right, 2.4f},
                     {road(bank, 2.6f), AsHeCame},
                     {road(chapel, 2.2f), AsHeCame},
                     {by.Front(House::Church, 2.7f, -1), Right, 2.4f},
                     {by.Front(House::Church, -2.7f, -1), Left, 2.4f},
                     {road(chapel, -2.4f), AsHeCame},
                     {road(10, -2.6f), AsHeCame}});
}

// Up the lane on side 1, across at 44 and down the lane on side -1; the step from the last point
// back to the first crosses again at 12. He walks straight between points, so those at 21 have no
// wait and only keep him along the road.
Way News(const HousePlaces&, Rng&) {
  return AllOrNone({{Lane(12, 1), AsHeCame, 2.2f},
                    {Lane(21, 1), AsHeCame},
                    {Lane(31, 1), AsHeCame, 2.2f},
                    {Lane(44, 1), AsHeCame, 2.2f},
                    {Lane(44, -1), AsHeCame},
                    {Lane(31, -1), AsHeCame, 2.2f},
                    {Lane(21, -1), AsHeCame},
                    {Lane(12, -1), AsHeCame, 2.2f}});
}

// Man and Woman are wishes, not strict rules: when the fitting list runs out, AssignWorkers gives
// the job to whoever is left.
enum Who { Either, Man, Woman };

struct Job {
  Id id;
  Who who;
  Id line;
  Way (*way)(const HousePlaces& by, Rng& rng);  // empty: the house where it is done does not stand
  // Called once, with the first waypoint, even if the worker begins his round at another one.
  void (*tools)(World& w, Vec2 at) = nullptr;   // puts up what the worker needs
  float speed = 1.3f;
  bool walkAct = false;  // works on the way, too
};

// clang-format off
const Job Jobs[] = {
    {"sweep", Woman, "Sweep it at dawn, sweep it at noon. By supper the desert has moved back in.", Sweep,
     nullptr, 0.55f, true},
    {"carry", Either,
     "Flour, nails, lamp oil, coffee. Hollis orders it, I carry it, and somehow he is the one who is tired.",
     [](const HousePlaces& by, Rng&) {
       // He walks to the store front with the load, then back to the side of the house without it.
       return AllOrNone({{by.West(House::Store, -0.7f, -1.5f), Left, 1.5f}, {by.Front(House::Store, -1.5f, -1.3f), Up, 1.3f, Carried}});
     }},
    {"water", Either, "The horses drink more than the saloon does. Not by much.",
     [](const HousePlaces&, Rng&) {
       return AllOrNone({{Square() + Vec2{1, -0.8f}, {-1, 1}, 2.8f}, {Square() + Vec2{-2.6f, -2.4f}, Up, 1.6f, Carried}});
     }},
    {"hay", Man, "A horse eats all day and thanks nobody. Reminds me of my brother-in-law.",
     [](const HousePlaces& by, Rng&) { return AllOrNone({{by.West(House::Stable, -0.6f, -1.5f), Right}}); }},
    {"chop", Man, "Winter is coming. It always is. Stand clear of the chips.",
     [](const HousePlaces& by, Rng&) { return AllOrNone({{by.West(House::Doctor, -3.3f, -1.4f), Right}}); },
     [](World& w, Vec2 at) { PutAny(w, "stump", at + Vec2{0.95f, 0}); }},
    {"post", Man, "The sheriff wants the new faces up before dark. Uglier every year, these fellows.",
     [](const HousePlaces& by, Rng&) { return AllOrNone({{by.East(House::Sheriff, 0.8f, -1.3f), Up}}); }},
    {"window", Either, "Clean glass lasts about one stagecoach in this town.",
     [](const HousePlaces& by, Rng&) { return AllOrNone({{by.Front(House::Store, -2.7f, -0.5f), Up}}); }},
    {"groom", Either, "Hold still, you old sinner. Not you, mister. The horse.",
     [](const HousePlaces& by, Rng&) { return AllOrNone({{by.Front(House::Saloon, 5.25f, -1.4f), Left}}); }},
    {"rail", Man, "Third time this month. One of those horses has learned to lean.",
     [](const HousePlaces&, Rng&) { return AllOrNone({{Vec2{103.3f, 22.6f}, Right}}); }},
    {"feed", Woman, "Come on, ladies. Supper. No, not you, mister.",
     [](const HousePlaces&, Rng&) {
       return AllOrNone({{Vec2{50.4f, 46.8f}, AsHeCame, 1.5f}, {Vec2{54.6f, 46.9f}, AsHeCame, 1.5f}});
     },
     nullptr, 0.6f, true},
    {"lamps", Man, "Six lamps, one taper, and a ladder I never bring. Evening, stranger.", Lamps, nullptr, 1.5f},
    {"dig", Man, "Dug every hole in this yard. I keep one open on principle. Saves time.",
     [](const HousePlaces&, Rng&) { return AllOrNone({{YardCorner() + Vec2{9.25f, 3.3f}, Right}}); },
     [](World& w, Vec2 at) { Put(w, "n_grave", at + Vec2{1.25f, -0.05f}); }},
    {"shoe", Man, "Hold her head, would you? No? Then stand back. She kicks left.",
     [](const HousePlaces& by, Rng&) { return AllOrNone({{by.Front(House::Stable, 2, -1.3f), Right}}); }},
    {"fiddle", Either, "Wanda won't have me inside since the piano player complained. Out here the horses don't mind.",
     [](const HousePlaces& by, Rng&) { return AllOrNone({{by.Front(House::Saloon, 1.9f, -0.9f), Down}}); }},
    {"laundry", Woman, "Hang it out clean, take it in brown. This town launders backwards.",
     [](const HousePlaces&, Rng&) {
       return AllOrNone({{Vec2{109.9f, 30.9f}, Left, 2.4f}, {Vec2{112, 30.1f}, Up, 2.6f, Carried}});
     },
     [](World& w, Vec2) {
       Put(w, "n_washtub", Vec2{109.2f, 30.9f});
       Put(w, "n_clothesline", Vec2{112, 30.6f});
     }, 1.1f},
    {"saw", Man, "The Reverend wants a new step for the chapel. The old one went the way of the congregation.",
     [](const HousePlaces& by, Rng&) { return AllOrNone({{by.Front(House::Church, 5.5f, -1.7f), Right}}); },
     [](World& w, Vec2 at) { Put(w, "n_sawhorse", at + Vec2{0.95f, 0.05f}); }},
    {"paint", Either,
     "Whitewash. Missus Finch wants the fence white. In this dust. I am paid by the coat, so God bless her.",
     [](const HousePlaces&, Rng&) { return AllOrNone({{Vec2{110.1f, 7.95f}, Up}}); },
     [](World& w, Vec2 at) { Put(w, "n_paintcan", at + Vec2{0.75f, -0.05f}); }},
    {"hoe", Either, "Beans. I planted beans. What came up, I couldn't tell you. I hoe it anyway.",
     [](const HousePlaces&, Rng&) { return AllOrNone({{Vec2{50.1f, 62.5f}, Right}}); },
     [](World& w, Vec2 at) { Put(w, "lit_n_garden", at + Vec2{1.2f, -0.1f}); }},
    {"news", Man, "Territorial Gazette! Three weeks old and still the newest thing in town! Five cents!", News,
     nullptr, 1.15f, true},
    {"churn", Woman, "An hour of this for a pat of butter. The cow does less work than I do.",
     [](const HousePlaces&, Rng&) { return AllOrNone({{Vec2{110.3f, 54.4f}, Down}}); },
     [](World& w, Vec2 at) { Put(w, "n_churn", at + Vec2{0.42f, -0.12f}); }},
    {"rug", Woman, "Twenty years of boots in this rug. I get about a year out a day.",
     [](const HousePlaces&, Rng&) { return AllOrNone({{Vec2{46.5f, 27}, Right}}); },
     [](World& w, Vec2 at) { Put(w, "n_rugline", at + Vec2{1.05f, 0.15f}); }},
};
// clang-format on

// A job of today, and who does it.
struct Assignment {
  const Job* job;
  Way way;
  // Empty until AssignWorkers has run. Start reads it without a test.
  std::optional<Worker> worker = {};

  // TodaysJobs lets no empty way through, so a size other than 1 means a round.
  bool InPlace() const { return way.size() == 1; }
};

std::vector<Assignment> TodaysJobs(const HousePlaces& by, Rng& rng) {
  std::vector<Assignment> assignments;
  for (const Job& job : Jobs) {
    Way way = job.way(by, rng);
    if (!way.empty()) assignments.push_back({&job, std::move(way)});
  }
  // Shuffled before the cut, or the jobs at the end of the table would never get their turn. The
  // new order also decides who is served first when workers run short.
  rng.Shuffle(assignments);
  if (assignments.size() > MostJobs) assignments.resize(MostJobs);
  return assignments;
}

// Takes a worker out of the list, so nobody is hired twice. Someone who glides is matched with a
// job done in place, the others with a round; if nobody fits, the last in the list goes. The list
// must not be empty, since size() - 1 would wrap around.
void Assign(std::vector<Worker>& from, Assignment& assignment) {
  size_t pick = from.size() - 1;
  for (size_t i = from.size(); i-- > 0;) {
    if (from[i].glides != assignment.InPlace()) continue;
    pick = i;
    break;
  }
  assignment.worker = from[pick];
  from.erase(from.begin() + long(pick));
}

// Women's and men's jobs are dealt first, as long as there are women and men for them. Those who are left do the rest.
void AssignWorkers(std::vector<Assignment>& assignments, Rng& rng) {
  // Copies, because Assign erases from them and the tables of people must stay whole.
  std::vector<Worker> men(std::begin(HiredMen), std::end(HiredMen)),
      women(std::begin(HiredWomen), std::end(HiredWomen));
  rng.Shuffle(men);
  rng.Shuffle(women);
  const auto hire = [&](std::vector<Worker>& from, auto suits) {
    for (Assignment& assignment : assignments) {
      if (!assignment.worker && !from.empty() && suits(assignment)) Assign(from, assignment);
    }
  };
  // Jobs in place come first so that they use up the women who glide. Otherwise a round that finds
  // no better walker could take one of them.
  hire(women, [](const Assignment& assignment) { return assignment.job->who == Woman && assignment.InPlace(); });
  hire(women, [](const Assignment& assignment) { return assignment.job->who == Woman; });
  hire(men, [](const Assignment& assignment) { return assignment.job->who == Man; });
  for (Assignment& assignment : assignments) {
    if (assignment.worker) continue;
    // If only gliding women are left, a round goes to a man as long as there is one. In other
    // cases the draw follows the numbers left: with 3 men and 1 woman, 0 to 2 out of 0 to 3 means
    // a man. Both lists together must hold at least as many people as there are assignments.
    const bool allGlide = std::all_of(women.begin(), women.end(), [](const Worker& worker) { return worker.glides; });
    bool man = !men.empty();
    if (man && !women.empty() && (assignment.InPlace() || !allGlide)) {
      man = rng.RangeInt(0, int(men.size() + women.size())) < int(men.size());
    }
    Assign(man ? men : women, assignment);
  }
}

void Start(World& w, Assignment& assignment) {
  const Job& job = *assignment.job;
  if (job.tools) job.tools(w, assignment.way.front().at);
  Rng& rng = w.town->visitRng;
  // A random point of the round, so that he is found somewhere along it and not always at its
  // beginning.
  const size_t at = size_t(rng.RangeInt(0, int(assignment.way.size())));
  const TownLife::Waypoint& waypoint = assignment.way[at];
  Npc* n = AddBystander(w, waypoint.at, assignment.worker->sprite, assignment.worker->name, job.line);
  n->chore = job.id;
  n->roam = !assignment.InPlace();
  n->act = assignment.InPlace();
  if (LengthSq(waypoint.face) > 0) n->face = waypoint.face;
  // The first spell of work lasts 4 to 8 in whole steps; on a round he first serves the wait of
  // the point where he stands. This has to be settled before the way is moved into the chore, as
  // InPlace() counts its points.
  const float left = assignment.InPlace() ? float(rng.RangeInt(0, 5) + 4) : waypoint.wait;
  w.town->chores.push_back({.n = n,
                            .waypoints = std::move(assignment.way),
                            .at = at,
                            .left = left,
                            .speed = job.speed,
                            .walkAct = job.walkAct});
}

void WorkInPlace(World& w, Chore& c) {
  Npc& n = *c.n;
  n.speed = 0;
  // Set again on each tick, because FacePlayer may have turned him during a talk.
  n.face = c.waypoints[0].face;
  c.left -= World::DT;
  if (c.left > 0) return;
  n.act = !n.act;
  // Work lasts 6 to 11, a rest 1.8 to 3.2. Each worker draws his own spells, so they drift apart.
  c.left = n.act ? w.rng.Range(6, 11) : w.rng.Range(1.8f, 3.2f);
}

void GoRound(const WorldState& w, Chore& c) {
  Npc& n = *c.n;
  const Vec2 way = n.to - n.pos;
  // Compares squares: within 0.1 of the goal he counts as arrived. Until then c.left is not
  // touched, so the wait begins on arrival.
  if (LengthSq(way) >= 0.01f) {
    n.face = Normalized(way);
    n.act = c.walkAct;
    // He stops for a player in front of him and goes on once the way is free. n.to stays as it is,
    // so nothing has to be restored.
    n.speed = Ahead(n, w.player.pos, 2.9f, 0.9f, 0.2f) ? 0 : c.speed;
    return;
  }
  const TownLife::Waypoint& here = c.waypoints[c.at];
  n.speed = 0;
  if (LengthSq(here.face) > 0) n.face = here.face;
  // Tested before the countdown, so a point with no wait never shows a moment of work. Such a
  // point is left in the same tick.
  n.act = c.left > 0 && here.wait > 0;
  c.left -= World::DT;
  if (c.left > 0) return;
  // Wraps round to the first point: of the eight points of the news round, 7 is followed by 0.
  c.at = (c.at + 1) % c.waypoints.size();
  const TownLife::Waypoint& next = c.waypoints[c.at];
  n.to = next.at;
  n.load = next.load > 0;
  if (n.load) ++n.uses;  // so that the load looks different each time
  c.left = next.wait;
}

}  // namespace

void DealChores(World& w) {
  std::vector<Assignment> assignments = TodaysJobs({*w.progress}, w.town->visitRng);
  AssignWorkers(assignments, w.town->visitRng);
  for (Assignment& assignment : assignments) Start(w, assignment);
}

void UpdateChores(World& w) {
  for (Chore& c : w.town->chores) {
    // While waitT runs he stands and looks at the player. The chore's own clock and goal are left
    // alone, so he takes up the work where he broke off.
    if (c.n->waitT > 0) {
      c.n->speed = 0;
      c.n->act = false;
      c.n->waitT -= World::DT;
      FacePlayer(w, *c.n);
    } else if (c.waypoints.size() == 1) {
      WorkInPlace(w, c);
    } else {
      GoRound(w, c);
    }
  }
}

}  // namespace Dravo::Sim::Town
