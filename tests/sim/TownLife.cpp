/*
 * Runs the town for minutes or an hour of its own time and checks that its people keep moving,
 * walk through neither houses nor the player, and answer when spoken to. Each test makes a Day,
 * which owns the progress and the world built on it, moves the player by hand, and watches tick by
 * tick. Other visits put other people to work, so some tests go through several of them.
 */
#include <gtest/gtest.h>
#include <algorithm>
#include <functional>
#include <map>
#include <set>

#include "sim/base/Vec.h"
#include "sim/content/Town.h"
#include "sim/player/Interaction.h"
#include "sim/progress/Growth.h"
#include "sim/state/Events.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Npc.h"
#include "sim/state/Player.h"
#include "sim/state/Prop.h"
#include "sim/town/Scenes.h"
#include "sim/town/Sites.h"
#include "sim/town/TownLife.h"
#include "tests/sim/TestFloor.h"

// What people do all day, watched by somebody who has nothing to do.
namespace Dravo::Sim {
namespace {

using Test::CountIf, Test::Find, Test::Step;

constexpr Vec2 Aside{41, 67};  // in nobody's way

class Day {
 public:
  // The progress is made ready before the world is built from it: one ride done, everything built,
  // the sheriff met. The seed is fixed, so that only the visit changes who is at work.
  explicit Day(uint64_t visit = 0) {
    p.stats["runs"] = 1;
    Town::GrandfatherAll(p);
    p.sheriffMet = p.arrived = p.devMode = true;
    w.emplace(World::Start{.seed = 1, .progress = &p, .town = true, .visit = visit});
    w->player.pos = Aside;
  }
  void Watch(float seconds, const std::function<void()>& each) {
    // A second is 60 ticks, so 0.9 seconds are 54 steps. The callback runs after each step and
    // sees the world as that tick left it.
    for (int i = 0; i < int(seconds * 60); ++i) {
      Step(*w, {});
      each();
    }
  }
  Npc& Someone(const std::function<bool(const Npc&)>& is) {
    const auto n = std::find_if(w->npcs.begin(), w->npcs.end(), [&](const Npc* m) { return is(*m); });
    // Without this a search that finds nobody would read past the end of the list; the exception
    // fails the test instead.
    if (n == w->npcs.end()) throw std::runtime_error("nobody like that");
    return **n;
  }

  // Declared before the world, which holds a pointer to it, and so destroyed after it. The world
  // is optional because it can only be built once the constructor has filled this in.
  Progress p;
  std::optional<World> w;
};

// Leaves out doors, coaches and animals, to which the rules about houses do not apply.
bool OnFoot(const Npc& n) {
  return n.kind == Interact::Chat || n.kind == Interact::Hero || n.kind == Interact::Town;
}

// Everybody there is, seen or not.
std::set<const Npc*> People(const World& w) {
  // People on errands and travelers can be missing from npcs for a while, so they are added from
  // the town's own lists; the set drops those found twice. It holds pointers, so comparing two of
  // them shows that the very same people are still there.
  std::set<const Npc*> all(w.npcs.begin(), w.npcs.end());
  for (const auto& e : w.town->errands) all.insert(e.n);
  for (const auto& t : w.town->traffic) all.insert(t.n);
  all.insert(w.town->stones);
  return all;
}

// An hour is 216000 ticks. What must hold all the time is checked in the callback, and who was
// idle for too long is worked out from the notes afterwards.
TEST(TownLife, AnHourGoesByAndNobodyIsStuckOrLost) {
  Day day;
  const World& w = *day.w;
  const std::set<const Npc*> people = People(w);
  std::vector<const Prop*> houses;
  for (const Prop* prop : w.props) {
    if (prop->art == "front") houses.push_back(prop);
  }
  std::map<const Npc*, std::pair<Vec2, float>> moved;  // where and when he was last seen to move
  std::map<const Npc*, std::set<std::string_view>> calls;
  size_t least = people.size(), most = 0;
  day.Watch(3600, [&] {
    least = std::min(least, w.npcs.size());
    most = std::max(most, w.npcs.size());
    for (const Npc* n : w.npcs) {
      auto& [at, when] = moved[n];
      // Whoever has not moved was already checked against the houses when he came to this place.
      if (n->pos == at) continue;
      at = n->pos;
      when = w.time;
      if (!OnFoot(*n)) continue;
      for (const Prop* house : houses) {
        const Vec2 off = n->pos - house->pos;
        // Touching a wall is allowed, as he must be inside on both axes. A failed ASSERT leaves
        // only this callback, so the hour still goes on.
        ASSERT_FALSE(std::abs(off.x) < house->half.x && std::abs(off.y) < house->half.y)
            << n->name << " walks through a house at " << at.x << ", " << at.y;
      }
    }
    for (const auto& e : w.town->errands) calls[e.n].insert(e.where);
  });
  EXPECT_EQ(People(w), people);
  EXPECT_GT(least, 100u);
  EXPECT_LE(most - least, 11u);  // seven on errands and four visitors

  // Everybody asked about must have moved within the last 90 seconds. Somebody never seen at all
  // gets a fresh entry with time 0, and fails too.
  const auto busy = [&](const Npc* n) { EXPECT_LT(w.time - moved[n].second, 90) << n->sprite << " " << n->name; };
  for (const auto& e : w.town->errands) {
    busy(e.n);
    EXPECT_GT(calls[e.n].size(), 5u) << e.n->name;
  }
  for (const auto& t : w.town->traffic) busy(t.n);
  for (const auto& pen : w.town->penned) busy(pen.n);
  for (const auto& c : w.town->chores) {
    // A chore with a single waypoint is done standing, so only those with more are asked to move.
    if (c.waypoints.size() > 1) busy(c.n);
  }
  for (const auto& r : w.town->rounds) {
    if (r.speed > 0) busy(r.n);
  }
  for (const Npc* n : w.npcs) {
    if (n->roam) busy(n);
  }
}

// How near anybody who moves comes to a place, doors aside: there people fade.
float Nearest(const World& w, Vec2 at) {
  // Nobody nearer than 9 gives 9, which is far above every limit it is compared with.
  float nearest = 9;
  for (const Npc* n : w.npcs) {
    const bool walks = n->speed > 0 && n->fade >= 1 && (OnFoot(*n) || n->creature == Creature::Traveler);
    // Somebody standing exactly at the point is left out, so that the sheriff is not measured
    // against himself when his own place is asked for.
    if (walks && n->pos != at) nearest = std::min(nearest, Dist(n->pos, at));
  }
  return nearest;
}

// Wherever the player stands, people wait for him or go around him, and still get to where they are going.
TEST(TownLife, NobodyWalksThroughThePlayerOrIsStoppedForGood) {
  // Each place gets a day of its own, so that nobody held up at one of them spoils the count for
  // the next.
  for (const Vec2 at :
       {Vec2{Town::RoadX(30) - 2.1f, 30}, Vec2{Town::RoadX(20) + 2.1f, 20}, Vec2{Town::Northbound(31), 31},
        Vec2{Town::LotOf("saloon").x, Town::LotOf("saloon").feet - 2.6f},
        Vec2{Town::LotOf("store").x, Town::LotOf("store").feet - 0.45f}}) {
    SCOPED_TRACE(testing::Message() << at.x << ", " << at.y);
    Day day;
    const World& w = *day.w;
    day.w->player.pos = at;
    std::map<const Npc*, int> calls;
    std::map<const Npc*, std::string_view> where;
    int waited = 0;  // ticks, side by side with him
    float nearest = 9;
    day.Watch(600, [&] {
      for (const auto& e : w.town->errands) {
        // A call counts on the tick when the destination changes, not on every tick under way:
        // from store to store adds nothing, from store to church adds one.
        calls[e.n] += std::exchange(where[e.n], e.where) != e.where;
        waited += !e.gone && e.n->speed <= 0 && Dist(e.n->pos, at) < 1.5f;
      }
      if (w.time > 5) nearest = std::min(nearest, Nearest(w, at));  // some were put there before him
    });
    EXPECT_GT(nearest, 0.45f);
    // Waiting adds up over people, so two who wait for one second make 120. In the northbound lane
    // nobody on an errand has to wait, and -1 lets a count of 0 pass.
    EXPECT_GT(waited, at.x == Town::Northbound(31) ? -1 : 60);
    for (const auto& [n, times] : calls) EXPECT_GT(times, 5) << n->name;
  }
}

TEST(TownLife, NobodyWalksThroughTheSheriffWhileHeLeadsThePlayer) {
  Day day;
  World& w = *day.w;
  Town::StartSheriffWelcome(w);
  while (!w.town->escort->talking) Step(w, {});
  // Much longer than the 300 seconds watched below, so the sheriff goes on standing with the
  // player.
  w.town->escort->wait = 1000;  // the player reads slowly
  float nearest = 9;
  day.Watch(300, [&] {
    nearest = std::min({nearest, Nearest(w, w.town->escort->who->pos), Nearest(w, w.player.pos)});
  });
  EXPECT_GT(nearest, 0.45f);
}

// The coach is first let run until it is really moving, because a coach that stands at a stop
// would prove nothing.
TEST(TownLife, ACoachWaitsForWhoeverIsInItsWayButNotForever) {
  Day day;
  World& w = *day.w;
  const TownLife::Traveler& coach = w.town->traffic.front();
  while (coach.n->speed <= 0 || coach.wait > 0) Step(w, {});
  const Vec2 at = coach.n->pos;
  w.player.pos = at + Normalized(coach.n->to - at) * 2.85f;  // before its horses
  // The distance is measured from where the coach was stopped, and the time of both calls adds up.
  // So it still stands after 4.9 seconds and is more than 2 away after 6.9: its patience ends in
  // between.
  const auto gone = [&](float seconds) {
    day.Watch(seconds, [] {});
    return Dist(coach.n->pos, at);
  };
  EXPECT_LT(gone(4.9f), 0.1f);
  EXPECT_GT(gone(2), 2);
}

TEST(TownLife, WhoeverIsSpokenToStopsAndTurns) {
  struct Case {
    const char* who;
    std::function<bool(const Npc&)> is;
  };
  const Case cases[] = {
      {"on an errand", [](const Npc& n) { return n.chore == "errand" && n.fade >= 1; }},
      {"at work", [](const Npc& n) { return !n.chore.empty() && n.chore != "errand" && n.roam; }},
      {"at work in one place", [](const Npc& n) { return !n.chore.empty() && !n.roam && n.act; }},
      {"a rider in the street", [](const Npc& n) { return n.kind == Interact::Hero && n.roam; }},
      {"on her round", [](const Npc& n) { return n.name == "Nell Carver"; }},
  };
  for (const auto& [who, is] : cases) {
    SCOPED_TRACE(who);
    Day day;
    World& w = *day.w;
    // Gives people time to leave the places where the day put them.
    day.Watch(20, [] {});
    Npc& n = day.Someone(is);
    // Within reach, but to the side of where he looks, so that he really has to turn. The 0.99
    // below allows about 8 degrees between his face and the player.
    w.player.pos = n.pos + Rot(n.face, 30) * 0.9f;
    // The events are kept in a variable because talk points into them.
    const std::vector<SimEvent> events = Step(w, {.interact = true});
    const auto* talk = Find<TalkEvent>(events);
    ASSERT_TRUE(talk);
    EXPECT_EQ(talk->who, n.id);
    const Vec2 at = n.pos;
    day.Watch(2, [] {});
    EXPECT_LT(Dist(n.pos, at), 0.05f);
    EXPECT_GT(Dot(n.face, Normalized(w.player.pos - n.pos)), 0.99f);
    w.player.pos = Aside;
    // Who works in one place has nowhere to go back to; the others must be on their way again
    // within 30 seconds.
    if (!n.roam) continue;
    day.Watch(30, [] {});
    EXPECT_GT(Dist(n.pos, at), 0.5f);
  }
}

// Who asks an owner again does not keep him from his rounds for ever.
TEST(TownLife, AnOwnerGoesBackToWorkThoughThePlayerStays) {
  Day day;
  World& w = *day.w;
  Npc& doctor = day.Someone([](const Npc& n) { return n.name == "Dr. Josiah Pratt"; });
  const Vec2 desk = doctor.pos;
  w.player.pos = desk + Vec2{0.9f, 0.2f};
  // The events are gone at the end of this line, so the pointer is only tested and not kept.
  ASSERT_TRUE(Find<TalkEvent>(Step(w, {.interact = true})));
  day.Watch(4, [] {});
  Step(w, {.interact = true});
  // The second talk starts the pause anew: the doctor is still idle 0.9 seconds after it and
  // writes again by 1.2, though the player has not moved.
  day.Watch(0.9f, [&] { ASSERT_EQ(doctor.indoor, Doing::Idle); });
  day.Watch(0.3f, [] {});
  EXPECT_EQ(doctor.indoor, Doing::Write);
  day.Watch(7, [] {});
  EXPECT_GT(Dist(doctor.pos, desk), 1);
}

TEST(TownLife, WaterIsCarriedFromTheWellAndNotBack) {
  // Not every visit has somebody carrying water, so visits are tried until one does. Finding none
  // in the first 50 is a failure.
  for (uint64_t visit = 0;; ++visit) {
    ASSERT_LT(visit, 50u);
    Day day(visit);
    const auto& chores = day.w->town->chores;
    const auto job = std::find_if(chores.begin(), chores.end(), [](const auto& c) { return c.n->chore == "water"; });
    if (job == chores.end()) continue;
    const Vec2 well = Town::Square();
    std::set<bool> ways;
    day.Watch(60, [&] {
      const Npc& n = *job->n;
      if (n.speed <= 0) return;
      const bool away = Dist(n.to, well) > 2;
      ways.insert(away);
      // Full on the way from the well, empty on the way to it. Steps where he stands are skipped
      // above, since there the load may change.
      ASSERT_EQ(n.load, away);
    });
    // Both ways must have been seen, or a carrier who went only one way would pass.
    EXPECT_EQ(ways.size(), 2u);
    return;
  }
}

// Furniture and people leave the player a way to everybody in the house.
TEST(TownLife, EverybodyIndoorsCanBeSpokenTo) {
  constexpr float step = 0.25f;
  Day day;
  World& w = *day.w;
  for (const Town::Lot& lot : Town::Lots) {
    SCOPED_TRACE(lot.id);
    const Npc& street = day.Someone(
        [&](const Npc& n) { return n.kind == Interact::Door && n.of == lot.id && n.index == Town::StreetDoor; });
    const Vec2 door = street.to;
    std::set<std::string> offers;
    std::set<std::pair<int, int>> known{{0, 0}};
    for (std::vector<std::pair<int, int>> open{{0, 0}}; !open.empty();) {
      const auto [x, y] = open.back();
      open.pop_back();
      w.player.pos = door + Vec2{float(x), float(y)} * step;
      // Called directly and not through a tick, so that nobody moves while the player is put from
      // spot to spot.
      UpdateInteract(w, {});
      offers.insert(w.prompt);
      for (const auto& next : {std::pair{x + 1, y}, {x - 1, y}, {x, y + 1}, {x, y - 1}}) {
        const Vec2 at = door + Vec2{float(next.first), float(next.second)} * step;
        // Cells are steps of a quarter: cell (4, -2) is the door plus (1, -0.5). The insert comes
        // last and fails for a known cell, so each free one is queued once.
        if (!w.Blocked(at, w.player.r) && known.insert(next).second) open.push_back(next);
      }
    }
    for (const Npc* n : w.npcs) {
      if (!OnFoot(*n) || !lot.inside.Contains({FloorInt(n->pos.x), FloorInt(n->pos.y)})) continue;
      EXPECT_TRUE(offers.contains("[E] Talk to " + n->name)) << n->name;
    }
  }
}

TEST(TownLife, TheStageBringsSomebodyWhoWasAway) {
  Day day;
  World& w = *day.w;
  const TownLife::Traveler& coach = *std::find_if(w.town->traffic.begin(), w.town->traffic.end(),
                                                  [](const TownLife::Traveler& t) { return t.passengers; });
  w.player.pos = coach.path[*coach.stopAt] + Vec2{4, 3};
  // Somebody on an errand who is back, carries something and stands right beside the coach can
  // only have come with it.
  const auto gotOff = [&](const TownLife::Errand& e) {
    return !e.gone && e.n->load && Dist(e.n->pos, coach.n->pos) < 1.3f;
  };
  bool hailed = false, brought = false;
  for (int i = 0; i < 60 * 600 && !brought; ++i) {
    // The step is taken inside this expression, so it must run each time: with a || that stops
    // once he has hailed, the world would stand still.
    hailed |= CountIf<TextEvent>(Step(w, {}), [&](const TextEvent& e) { return e.words == coach.hail; }) > 0;
    brought = std::any_of(w.town->errands.begin(), w.town->errands.end(), gotOff);
  }
  EXPECT_TRUE(hailed);
  EXPECT_TRUE(brought);
}

TEST(TownLife, WhoStandsAmongTheGravesCanReadThem) {
  Day day;
  World& w = *day.w;
  for (const Vec2 at : {Town::YardCorner() + Vec2{4, 2.4f}, Vec2{Town::LotOf("church").x + 7, 60.5f}}) {
    // The prompt follows the player's place only when the world takes a step.
    w.player.pos = at;
    Step(w, {});
    EXPECT_EQ(w.prompt, "[E] Read the stones: see your old adventures");
  }
  w.player.pos = Aside;
  Step(w, {});
  EXPECT_EQ(w.prompt, "");
}

TEST(TownLife, EveryVisitFindsOtherPeopleAtWork) {
  const auto jobs = [](uint64_t visit) {
    Day day(visit);
    std::set<std::pair<std::string, std::string>> found;
    // Names and jobs are copied as strings because the day ends with this call.
    for (const auto& c : day.w->town->chores) found.emplace(c.n->chore, c.n->name);
    return found;
  };
  EXPECT_EQ(jobs(1).size(), 12u);
  EXPECT_EQ(jobs(1), jobs(1));
  EXPECT_NE(jobs(1), jobs(2));

  // In a new town nobody works before houses that do not stand.
  Progress p;
  for (uint64_t visit = 0; visit < 20; ++visit) {
    // Nothing is grandfathered here, so only the founding houses stand, and twenty visits draw
    // different jobs for them.
    const World w(World::Start{.seed = 1, .progress = &p, .town = true, .visit = visit});
    for (const auto& c : w.town->chores) {
      for (const char* job : {"sweep", "carry", "hay", "chop", "window", "shoe"}) EXPECT_NE(c.n->chore, job);
    }
  }
}

TEST(TownLife, WhoHoesHasABedBeforeHim) {
  int hoeing = 0;
  for (uint64_t visit = 0; visit < 12; ++visit) {
    Day day(visit);
    for (const Npc* n : day.w->npcs) {
      if (n->chore != "hoe") continue;
      ++hoeing;
      EXPECT_TRUE(std::any_of(day.w->props.begin(), day.w->props.end(), [&](const Prop* prop) {
        return prop->art == "lit_n_garden" && Dist(prop->pos, n->pos) < 1.5f;
      })) << visit;
    }
  }
  // Makes sure that somebody hoed at all, or the check above would pass without having been used.
  EXPECT_GT(hoeing, 0);
}

// Things that do not block the way, and the very edge of those that do, do not count.
bool Inside(const Prop& prop, Vec2 at) {
  const Vec2 off = at - prop.pos;
  return prop.blocksMove && std::abs(off.x) < prop.half.x && std::abs(off.y) < prop.half.y;
}

// At every site, whether work had begun before the player came or begins while he is there, and at every job of the
// day.
TEST(TownLife, PeopleWorkWhereNobodyWalksAndInNothingElse) {
  uint64_t visit = 0;
  for (const std::string_view house : Town::LedgerOrder) {
    for (const bool raise : {false, true}) {
      for (const bool late : {false, true}) {
        SCOPED_TRACE(testing::Message() << house << (raise ? " is built" : " is extended")
                                        << (late ? " from now on" : ""));
        Progress p;
        if (raise && p.IsBuilt(house)) continue;
        p.stats["runs"] = 1;
        for (const Town::Building& b : Town::Buildings) {
          // Everything else is built. The house itself is too when it is to be extended, and is
          // left out when it is to be raised.
          if (!p.IsBuilt(b.id) && (!raise || b.id != house)) p.built.emplace_back(b.id);
        }
        p.papers = 20;
        if (!late) Town::Invest(p, house);
        World w(World::Start{.seed = 1, .progress = &p, .town = true, .visit = ++visit});
        // Early work is found by the world when it is built, late work starts under its eyes.
        // WorkStarted runs in both cases and must not put up the site twice, hence exactly two
        // things below.
        if (late) Town::Invest(p, house);
        Town::WorkStarted(w);
        std::vector<const Prop*> site;
        for (const Prop* prop : w.props) {
          if (prop->role == Prop::SiteThing) site.push_back(prop);
        }
        EXPECT_EQ(site.size(), 2u);
        for (const auto& chore : w.town->chores) {
          for (const auto& stop : chore.waypoints) {
            for (const Prop* prop : w.props) EXPECT_FALSE(Inside(*prop, stop.at)) << chore.n->name << ", " << prop->art;
          }
        }
        // Collects each sprite once, so that somebody standing in the site for a thousand ticks
        // makes one failure and not a thousand.
        std::set<std::string> through;
        for (int i = 0; i < 120 * 60; ++i) {
          Step(w, {});
          for (const Npc* n : w.npcs) {
            for (const Prop* prop : site) {
              if (!n->sprite.empty() && Inside(*prop, n->pos)) through.insert(n->sprite);
            }
          }
        }
        EXPECT_EQ(through, std::set<std::string>{});
      }
    }
  }
}

}  // namespace
}  // namespace Dravo::Sim
