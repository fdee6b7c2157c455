#include <gtest/gtest.h>
#include <algorithm>
#include <functional>
#include <map>
#include <set>

#include "sim/base/Vec.h"
#include "sim/progress/Growth.h"
#include "sim/town/Town.h"
#include "sim/town/TownLife.h"
#include "sim/world/Events.h"
#include "sim/world/FloorMap.h"
#include "sim/world/Npc.h"
#include "sim/world/Player.h"
#include "sim/world/PlayerActions.h"
#include "sim/world/Prop.h"
#include "tests/sim/TestFloor.h"

// What people do all day, watched by somebody who has nothing to do.
namespace Dravo::Sim {
namespace {

using Test::Find, Test::Step;

constexpr Vec2 Aside{41, 67};  // in nobody's way

class Day {
 public:
  explicit Day(uint64_t visit = 0) {
    p.stats["runs"] = 1;
    Town::GrandfatherAll(p);
    p.sheriffMet = p.arrived = p.devMode = true;
    w.emplace(World::Start{.seed = 1, .progress = &p, .town = true, .visit = visit});
    w->player.pos = Aside;
  }
  void Watch(float seconds, const std::function<void()>& each) {
    for (int i = 0; i < int(seconds * 60); ++i) {
      Step(*w, {});
      each();
    }
  }
  Npc& Someone(const std::function<bool(const Npc&)>& is) {
    const auto n = std::find_if(w->npcs.begin(), w->npcs.end(), [&](const Npc* m) { return is(*m); });
    if (n == w->npcs.end()) throw std::runtime_error("nobody like that");
    return **n;
  }

  Progress p;
  std::optional<World> w;
};

bool OnFoot(const Npc& n) {
  return n.kind == Interact::Chat || n.kind == Interact::Hero || n.kind == Interact::Town;
}

// Everybody there is, seen or not.
std::set<const Npc*> People(const World& w) {
  std::set<const Npc*> all(w.npcs.begin(), w.npcs.end());
  for (const auto& e : w.town->errands) all.insert(e.n);
  for (const auto& t : w.town->traffic) all.insert(t.n);
  all.insert(w.town->stones);
  return all;
}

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
      if (n->pos == at) continue;
      at = n->pos;
      when = w.time;
      if (!OnFoot(*n)) continue;
      for (const Prop* house : houses) {
        const Vec2 off = n->pos - house->pos;
        ASSERT_FALSE(std::abs(off.x) < house->half.x && std::abs(off.y) < house->half.y)
            << n->name << " walks through a house at " << at.x << ", " << at.y;
      }
    }
    for (const auto& e : w.town->errands) calls[e.n].insert(e.where);
  });
  EXPECT_EQ(People(w), people);
  EXPECT_GT(least, 100u);
  EXPECT_LE(most - least, 11u);  // seven on errands and four visitors

  const auto busy = [&](const Npc* n) { EXPECT_LT(w.time - moved[n].second, 90) << n->sprite << " " << n->name; };
  for (const auto& e : w.town->errands) {
    busy(e.n);
    EXPECT_GT(calls[e.n].size(), 5u) << e.n->name;
  }
  for (const auto& t : w.town->traffic) busy(t.n);
  for (const auto& pen : w.town->penned) busy(pen.n);
  for (const auto& c : w.town->chores) {
    if (c.stops.size() > 1) busy(c.n);
  }
  for (const auto& r : w.town->rounds) {
    if (r.speed > 0) busy(r.n);
  }
  for (const Npc* n : w.npcs) {
    if (n->roam) busy(n);
  }
}

// Some touch where ways meet. But nobody walks, rides or grazes inside somebody else for long.
TEST(TownLife, EverybodyKeepsOutOfTheOthersWay) {
  Day day;
  const World& w = *day.w;
  const auto kind = [](const Npc& n) {
    if (n.sprite.starts_with("tr_")) return "coaches";
    if (OnFoot(n)) return n.seated || n.indoor == Doing::Waltz ? "" : "people";
    return n.sprite.starts_with("cr_") || n.sprite.starts_with("pig") || n.sprite.starts_with("prop_cow") ? "animals"
                                                                                                          : "";
  };
  std::map<std::string_view, int> seconds;
  int ticks = 0;
  day.Watch(3600, [&] {
    if (++ticks % 60) return;
    for (const Npc* a : w.npcs) {
      const std::string_view whose = kind(*a);
      for (const Npc* b : w.npcs) {
        if (a->id >= b->id || whose.empty() || whose != kind(*b)) continue;
        const Vec2 apart = a->pos - b->pos;
        const float room = whose == "coaches" ? 0.9f : 0.35f;
        seconds[whose] += std::abs(apart.x) < room && std::abs(apart.y) < room * 0.7f;
      }
    }
  });
  EXPECT_LT(seconds["people"], 40);
  EXPECT_LT(seconds["coaches"], 40);
  EXPECT_LT(seconds["animals"], 40);
}

// Wherever the player stands, people wait for him or go around him, and still get to where they are going.
TEST(TownLife, NobodyWalksThroughThePlayer) {
  for (const Vec2 at : {Vec2{Town::RoadX(30) - 2.1f, 30}, Vec2{Town::RoadX(20) + 2.1f, 20},
                        Vec2{Town::LotOf("saloon").x, Town::LotOf("saloon").feet - 2.6f},
                        Vec2{Town::LotOf("store").x, Town::LotOf("store").feet - 0.45f}}) {
    SCOPED_TRACE(testing::Message() << at.x << ", " << at.y);
    Day day;
    const World& w = *day.w;
    day.w->player.pos = at;
    std::map<const Npc*, int> calls;
    std::map<const Npc*, std::string_view> where;
    float nearest = 9;
    day.Watch(600, [&] {
      ASSERT_EQ(w.player.pos, at);
      for (const Npc* n : w.npcs) {
        if (OnFoot(*n) && n->fade >= 1 && n->speed > 0) nearest = std::min(nearest, Dist(n->pos, at));
      }
      for (const auto& e : w.town->errands) calls[e.n] += std::exchange(where[e.n], e.where) != e.where;
    });
    EXPECT_GT(nearest, 0.45f);
    for (const auto& [n, times] : calls) EXPECT_GT(times, 5) << n->name;
  }
}

TEST(TownLife, ThePlayerStandsInNobodyAndGetsPastEverybody) {
  Day day;
  World& w = *day.w;
  int met = 0;
  for (size_t i = 0; i < w.npcs.size(); ++i) {  // some come and go meanwhile
    const Npc& n = *w.npcs[i];
    for (const Vec2 way : {Vec2{1, 0}, Vec2{-1, 0}, Vec2{0, 1}, Vec2{0, -1}}) {
      const Vec2 from = n.pos - way;
      if (!OnFoot(n) || n.pos != n.to || n.indoor == Doing::Waltz || w.Blocked(from, w.player.r)) continue;
      w.player.pos = from;
      Step(w, {.move = way}, 8);
      Step(w, {}, 20);
      if (n.pos != n.to) continue;
      ++met;
      EXPECT_GT(Dist(w.player.pos, n.pos), 0.5f) << n.name;
    }
  }
  EXPECT_GT(met, 100);

  const Npc& ned = day.Someone([](const Npc& n) { return n.name == "Ned Tully"; });
  w.player.pos = ned.pos - Vec2{0, 1};
  Step(w, {.move = {0, 1}}, 60);
  EXPECT_GT(w.player.pos.y, ned.pos.y + 0.5f);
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
      {"standing about", [](const Npc& n) { return n.name == "Ned Tully"; }},
      {"on her round", [](const Npc& n) { return n.name == "Nell Carver"; }},
  };
  for (const auto& [who, is] : cases) {
    SCOPED_TRACE(who);
    Day day;
    World& w = *day.w;
    day.Watch(20, [] {});
    Npc& n = day.Someone(is);
    const Vec2 before = n.face;
    w.player.pos = n.pos + Rot(n.face, 30) * 0.9f;
    const std::vector<SimEvent> events = Step(w, {.interact = true});
    const SimEvent* talk = Find(events, Ev::Talk);
    ASSERT_TRUE(talk);
    EXPECT_EQ(int(talk->value), n.id);
    const Vec2 at = n.pos;
    day.Watch(2, [] {});
    EXPECT_LT(Dist(n.pos, at), 0.05f);
    EXPECT_GT(Dot(n.face, Normalized(w.player.pos - n.pos)), 0.99f);
    w.player.pos = Aside;
    if (n.roam) {
      day.Watch(30, [] {});
      EXPECT_GT(Dist(n.pos, at), 0.5f);
    } else if (n.name == "Ned Tully") {
      day.Watch(3, [] {});
      EXPECT_EQ(n.face, before);
    }
  }
}

// Who asks an owner again does not keep him from his rounds for ever.
TEST(TownLife, AnOwnerGoesBackToWorkThoughThePlayerStays) {
  Day day;
  World& w = *day.w;
  Npc& doctor = day.Someone([](const Npc& n) { return n.name == "Dr. Josiah Pratt"; });
  const Vec2 desk = doctor.pos;
  w.player.pos = desk + Vec2{0.9f, 0.2f};
  ASSERT_TRUE(Find(Step(w, {.interact = true}), Ev::Talk));
  day.Watch(4, [] {});
  Step(w, {.interact = true});
  day.Watch(0.9f, [&] { ASSERT_EQ(doctor.indoor, Doing::Idle); });
  day.Watch(0.3f, [] {});
  EXPECT_EQ(doctor.indoor, Doing::Write);
  day.Watch(7, [] {});
  EXPECT_GT(Dist(doctor.pos, desk), 1);
}

TEST(TownLife, WaterIsCarriedFromTheWellAndNotBack) {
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
      ASSERT_EQ(n.load, away);
    });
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
      UpdateInteract(w, false);
      offers.insert(w.prompt);
      for (const auto& next : {std::pair{x + 1, y}, {x - 1, y}, {x, y + 1}, {x, y - 1}}) {
        const Vec2 at = door + Vec2{float(next.first), float(next.second)} * step;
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
  const auto gotOff = [&](const TownLife::Errand& e) {
    return !e.gone && e.n->load && Dist(e.n->pos, coach.n->pos) < 1.3f;
  };
  bool hailed = false, brought = false;
  for (int i = 0; i < 60 * 600 && !brought; ++i) {
    for (const SimEvent& e : Step(w, {})) hailed |= e.type == Ev::Text && e.text == coach.hail;
    brought = std::any_of(w.town->errands.begin(), w.town->errands.end(), gotOff);
  }
  EXPECT_TRUE(hailed);
  EXPECT_TRUE(brought);
}

TEST(TownLife, WhoStandsAmongTheGravesCanReadThem) {
  Day day;
  World& w = *day.w;
  for (const Vec2 at : {Town::YardCorner() + Vec2{4, 2.4f}, Vec2{Town::LotOf("church").x + 7, 60.5f}}) {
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
    for (const auto& c : day.w->town->chores) found.emplace(c.n->chore, c.n->name);
    return found;
  };
  EXPECT_EQ(jobs(1).size(), 12u);
  EXPECT_EQ(jobs(1), jobs(1));
  EXPECT_NE(jobs(1), jobs(2));

  // In a new town nobody works before houses that do not stand.
  Progress p;
  for (uint64_t visit = 0; visit < 20; ++visit) {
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
  EXPECT_GT(hoeing, 0);
}

bool Inside(const Prop& prop, const Npc& n) {
  const Vec2 off = n.pos - prop.pos;
  return prop.blocksMove && std::abs(off.x) < prop.half.x && std::abs(off.y) < prop.half.y;
}

TEST(TownLife, NobodyWorksOrWaitsInsideSomethingElse) {
  const auto inside = [](const World& w, const Npc& n) {
    return std::any_of(w.props.begin(), w.props.end(), [&](const Prop* prop) { return Inside(*prop, n); });
  };
  for (const char* job : {"store", "stable", "gunsmith", "doctor", "bank", "saloon"}) {
    SCOPED_TRACE(job);
    Progress p;
    p.sheriffMet = p.arrived = true;
    p.papers = 20;
    World w(World::Start{.seed = 1, .progress = &p, .town = true});
    ASSERT_TRUE(Town::Invest(p, job));
    const size_t before = w.town->chores.size();
    Town::WorkStarted(w);
    EXPECT_GT(w.town->chores.size(), before);
    for (const Npc* n : w.npcs) {
      EXPECT_FALSE(OnFoot(*n) && !n->seated && inside(w, *n)) << n->name << " at " << n->pos.x << ", " << n->pos.y;
    }
  }
}

TEST(TownLife, TheStreetGoesOnBesideHousesThatGrow) {
  for (const char* house : {"store", "saloon", "gunsmith", "bank"}) {
    SCOPED_TRACE(house);
    Progress p;
    p.stats["runs"] = 1;
    for (const Town::Building& b : Town::Buildings) {
      if (!p.IsBuilt(b.id)) p.built.emplace_back(b.id);
    }
    p.papers = 20;
    ASSERT_TRUE(Town::Invest(p, house));
    World w(World::Start{.seed = 1, .progress = &p, .town = true, .visit = 4});
    std::vector<const Prop*> site;
    for (const Prop* prop : w.props) {
      if (prop->role == Prop::SiteThing) site.push_back(prop);
    }
    EXPECT_EQ(site.size(), 2u);
    int through = 0;
    for (int i = 0; i < 180 * 60; ++i) {
      Step(w, {});
      for (const Npc* n : w.npcs) {
        for (const Prop* prop : site) through += !n->sprite.empty() && Inside(*prop, *n);
      }
    }
    EXPECT_EQ(through, 0);
  }
}

}  // namespace
}  // namespace Dravo::Sim
