/*
 * Plays a newcomer's days in town by feeding button input to a simulated world and checking what
 * it reports. Stranger wraps one World and gathers the events of its ticks; the checks on talk,
 * menus and trail starts read that list. The Progress lives outside the Stranger, so a test can
 * drop one visit, settle a ride on the same Progress and come back in a new World. Since the list
 * grows until it is cleared, a check has to follow closely on the talk or walk it is about.
 */
#include <gtest/gtest.h>
#include <algorithm>

#include "sim/progress/Bounties.h"
#include "sim/progress/Growth.h"
#include "sim/progress/Rides.h"
#include "sim/state/Events.h"
#include "sim/state/FloorMap.h"
#include "sim/state/InputState.h"
#include "sim/state/Npc.h"
#include "sim/state/Player.h"
#include "sim/state/Prop.h"
#include "sim/state/RunState.h"
#include "sim/town/Scenes.h"
#include "sim/town/Sites.h"
#include "sim/town/Talk.h"
#include "sim/town/TownLife.h"
#include "sim/trail/Npcs.h"
#include "sim/world/Navigation.h"
#include "tests/sim/Resources.h"
#include "tests/sim/TestFloor.h"

// A new player's first days in town, played through the same buttons.
namespace Dravo::Sim {
namespace {

// Holds the Progress by reference: it must outlive the Stranger, and what the town changes in it
// is still there for the next visit.
class Stranger {
 public:
  explicit Stranger(Progress& progress)
      : p(progress), w(World::Start{.seed = 1, .progress = &progress, .town = true}) {}

  // One tick. Its events are appended, so a check made after a long walk still finds something
  // that happened on the way.
  void Step(const InputState& input = {}) {
    const std::vector<SimEvent> now = Test::Step(w, input);
    events.insert(events.end(), now.begin(), now.end());
  }
  // Until a scene has given the reins back.
  bool Watch(float seconds) {
    // Sixty ticks make a second, so Watch(60) gives a scene at most 3600. With no scene running it
    // returns true at once, which is why several tests first assert that one has begun.
    for (int i = 0; i < int(seconds * 60) && Town::Escorting(w); ++i) Step();
    return !Town::Escorting(w);
  }
  // Gives up after a minute of ticks, so a blocked way ends in false instead of a test that hangs.
  bool WalkTo(Vec2 to, float within = 0.3f) {
    for (int i = 0; i < 60 * 60 && Dist(w.player.pos, to) > within; ++i) {
      // The path is looked up at the first tick, so a way left over from an earlier walk is not
      // followed, and again every tenth tick. Where none is found he heads straight for the goal.
      if (i % 10 == 0 && !NavPath(w, NavClass(w.player.r), w.player.pos, to, way, 1000000)) way = {to};
      Step({.move = Toward(to), .aimPoint = to});
    }
    return Dist(w.player.pos, to) <= within;
  }
  // Through a door of a house, either way.
  bool Pass(std::string_view house, int side) {
    // A house has one door for each side, told apart by the index. The street door is pushed
    // towards greater y and the inner one towards smaller y: a street door at y = 10 is approached
    // at 9.1 and then leaned on for up to 120 ticks. Whether the walk got there is not asked; what
    // counts is standing within 1 of the place the door leads to.
    const Npc& door = Someone(Interact::Door, house, side);
    const Vec2 to = door.to, push{0, side == Town::StreetDoor ? 1.f : -1.f};
    WalkTo(door.pos - push * 0.9f, 0.4f);
    for (int i = 0; i < 120 && Dist(w.player.pos, to) > 1; ++i) Step({.move = push});
    return Dist(w.player.pos, to) <= 1;
  }
  // Returns the last words, or nothing.
  std::string TalkTo(Interact kind, std::string_view id) {
    const Npc& n = Someone(kind, id, -1);
    // Said and Opened look through the whole list, so it is emptied here and they tell about this
    // talk alone.
    events.clear();
    for (int i = 0; i < 50; ++i) Step();
    // The prompt does not say whom it is for, so the distance is asked as well. If he has moved on
    // meanwhile, the loop walks after him.
    for (int i = 0; i < 1200 && (w.prompt.empty() || Dist(w.player.pos, n.pos) > 1.9f); ++i) {  // he may be walking
      WalkTo(n.pos, 1.9f);
      Step();
    }
    Step({.interact = true});
    return Said();
  }
  std::string Said() const {
    // Searches from the back, so the newest words win. They come as "name|text" and the name is
    // cut off; without a bar, find gives npos, npos + 1 wraps to 0 and the whole string is
    // returned.
    for (size_t i = events.size(); i-- > 0;) {
      if (const auto* talk = std::get_if<TalkEvent>(&events[i])) return talk->words.substr(talk->words.find('|') + 1);
    }
    return {};
  }
  // An empty house is compared like any other and is no wildcard: Opened(Ledger) needs a menu
  // event that names no house.
  bool Opened(TownMenuEvent::Page page, std::string_view house = {}) const {
    return Sim::Test::CountIf<TownMenuEvent>(
        events, [&](const TownMenuEvent& menu) { return menu.page == page && menu.house == house; });
  }
  // A negative index takes the first match, whatever its index. It throws where nobody fits, so a
  // missing person fails the test at once, and a test can also use the throw to show that a door
  // is not there yet.
  Npc& Someone(Interact kind, std::string_view of, int index) {
    for (Npc* n : w.npcs) {
      if (n->kind == kind && n->of == of && (index < 0 || n->index == index)) return *n;
    }
    throw std::runtime_error("nobody like that");
  }

  Progress& p;
  World w;
  std::vector<SimEvent> events;

 private:
  // Heads for the first point of the way that is more than 0.3 off, or for the goal itself when
  // all are nearer. Points are not removed once reached, so the way has to be kept fresh, as
  // WalkTo does.
  Vec2 Toward(Vec2 to) {
    const Vec2 at = w.player.pos;
    Vec2 next = to;
    for (size_t i = 0; i < way.size(); ++i) {
      if (Dist(way[i], at) > 0.3f) {
        next = way[i];
        break;
      }
    }
    return Normalized(next - at);
  }
  std::vector<Vec2> way;
};

// A ride that ends at once.
void RideAndDie(Progress& p) {
  // No tick of the ride is played. The fixed seeds make it the same each time, and what a fight
  // would have left behind, such as who hurt him last, is set by hand.
  Rng rng(5);
  World ride(World::Start{.seed = 9, .progress = &p});
  RunStarted(p, ride, rng);
  ride.lastHurtBy = "boss_bandit";
  p.BankRun(ride.run, ride.player.hero);
  SettleRun(p, ride, true, rng);
}

TEST(TownStory, TheTrailTakesWhoeverHasBeenAwayFromIt) {
  Progress p;
  p.arrived = p.sheriffMet = true;
  Stranger s(p);
  // Stands at each distance below the trail's head for a second, in the order given, and counts
  // the starts. One call begins where the last one left him, so the order of the checks below
  // matters.
  const auto taken = [&](std::initializer_list<float> away) {
    s.events.clear();
    for (const float d : away) {
      s.w.player.pos = Town::TrailHead + Vec2{0, d};
      for (int i = 0; i < 60; ++i) s.Step();
    }
    return Sim::Test::Count<TrailStartEvent>(s.events);
  };
  // Coming from 3, he is not taken at 1.6 but is at 1.2. After that 2.3 is not far enough to be
  // taken again, while 2.7 is: the distance that readies the trail is larger than the one that
  // sets it off.
  EXPECT_EQ(taken({3, 1.6f}), 0);
  EXPECT_EQ(taken({1.2f}), 1);
  EXPECT_EQ(taken({2.3f, 1.2f}), 0);
  EXPECT_EQ(taken({2.7f, 1.2f}), 1);

  // Down from the arrow on the road, which winds.
  const float arrow = Town::TrailHead.y + 2.3f;
  s.w.player.pos = {Town::RoadX(arrow), arrow + 1};
  s.Step();
  s.events.clear();
  // Straight up without steering, though the road bends, for two seconds.
  for (int i = 0; i < 120; ++i) s.Step({.move = {0, -1}});
  EXPECT_GE(Sim::Test::Count<TrailStartEvent>(s.events), 1) << s.w.player.pos.x << ", " << s.w.player.pos.y;
}

TEST(TownStory, TheTrailTakesWhoeverLeavesBesideIt) {
  Progress p;
  p.arrived = p.sheriffMet = true;
  // At 2.6 to either side of the road's end, walking up still leaves town; at 3.6 it does not. The
  // sideways and slanting moves lead away from the road and must not count, even from 2.6.
  const struct {
    float aside;  // from the road's end
    Vec2 move;
    bool leaves;
  } cases[] = {{2.6f, {0, -1}, true},   {-2.6f, {0, -1}, true}, {3.6f, {0, -1}, false},
               {-3.6f, {0, -1}, false}, {2.6f, {1, 0}, false},  {-2.6f, {-0.7f, -0.7f}, false}};
  for (const auto& c : cases) {
    Stranger s(p);
    s.Step();
    s.w.player.pos = {Town::RoadX(Town::TrailHead.y) + c.aside, 5};
    // Half a second up and half a second of rest bring him to the edge. The events are cleared
    // after that, so the verdict rests on the second push alone.
    for (int i = 0; i < 60; ++i) s.Step({.move = {0, i < 30 ? -1.f : 0}});
    s.events.clear();
    for (int i = 0; i < 60; ++i) s.Step({.move = c.move});
    EXPECT_EQ(Sim::Test::Count<TrailStartEvent>(s.events) > 0, c.leaves) << c.aside << ", " << c.move.x;
  }
}

// One Progress goes through three visits with a ride after each of the first two. The quest moves
// on from sheriff to hunt, report, ride, new:store and meet:store, so no part can be moved without
// the ones before it.
TEST(TownStory, FromTheSouthRoadToTheFirstHouse) {
  Progress p;
  {
    Stranger s(p);
    ASSERT_TRUE(Town::Arriving(s.w));
    EXPECT_TRUE(s.Watch(60));
    EXPECT_TRUE(p.arrived);
    EXPECT_EQ(Town::NextQuest(p)->key, "sheriff");

    // Until he has met the sheriff, the other houses keep him out.
    EXPECT_FALSE(s.Pass("saloon", Town::StreetDoor));
    EXPECT_TRUE(s.Pass("sheriff", Town::StreetDoor));
    s.TalkTo(Interact::Town, "sheriff");
    EXPECT_TRUE(s.Watch(90));
    EXPECT_TRUE(p.sheriffMet);
    EXPECT_EQ(p.papers, 1);
    EXPECT_EQ(Town::NextQuest(p)->key, "hunt");
    // His posters can be had before he sets out: from the trail nobody is sent back for one.
    const auto leaves =
        std::ranges::find_if(s.events, [](const SimEvent& e) { return std::holds_alternative<WarpEvent>(e); });
    EXPECT_TRUE(s.Opened(TownMenuEvent::House, "sheriff"));
    // TalkTo emptied the list after he had come in, so the first warp in it is a later one, and
    // the menu must have opened before it. With no warp, the whole list is searched.
    EXPECT_TRUE(Sim::Test::Find<TownMenuEvent>({s.events.begin(), leaves}));
    s.events.clear();
    s.WalkTo({80, 6});
    s.WalkTo(Town::TrailHead, 0.8f);
    EXPECT_EQ(Sim::Test::Count<TrailStartEvent>(s.events), 1);
  }
  RideAndDie(p);
  EXPECT_EQ(Town::NextQuest(p)->key, "report");

  {
    // The sheriff fills up what is missing for the first house.
    Stranger s(p);
    EXPECT_FALSE(Town::Arriving(s.w));
    ASSERT_TRUE(s.Pass("sheriff", Town::StreetDoor));
    s.TalkTo(Interact::Town, "sheriff");
    EXPECT_TRUE(s.Watch(60));
    EXPECT_TRUE(s.Opened(TownMenuEvent::Ledger));
    EXPECT_EQ(p.papers, 7);
    EXPECT_TRUE(Town::Invest(p, "store"));
    Town::WorkStarted(s.w);
    const size_t people = s.w.npcs.size();
    // A second call must not bring a second crew.
    Town::WorkStarted(s.w);
    EXPECT_EQ(s.w.npcs.size(), people);
    EXPECT_TRUE(s.Pass("sheriff", Town::InnerDoor));
    EXPECT_EQ(Town::NextQuest(p)->key, "ride");
    // Paid for but not yet built: the house has no door until a ride has passed.
    EXPECT_THROW(s.Someone(Interact::Door, "store", -1), std::runtime_error);
  }
  RideAndDie(p);
  EXPECT_EQ(Town::NextQuest(p)->key, "new:store");

  Stranger s(p);
  ASSERT_TRUE(s.Pass("sheriff", Town::StreetDoor));
  s.TalkTo(Interact::Town, "sheriff");
  EXPECT_TRUE(s.Watch(60));
  EXPECT_EQ(Town::NextQuest(p)->key, "meet:store");
  // Straight back to his desk, faster than he walks home.
  ASSERT_TRUE(s.Pass("sheriff", Town::StreetDoor));
  s.TalkTo(Interact::Town, "sheriff");
  EXPECT_TRUE(s.Opened(TownMenuEvent::House, "sheriff"));
  ASSERT_TRUE(s.Pass("sheriff", Town::InnerDoor));
  ASSERT_TRUE(s.Pass("store", Town::StreetDoor));
  // There is now something to say about the last ride, but the first meeting goes before it.
  p.remarks = {"store"};
  EXPECT_EQ(s.TalkTo(Interact::Town, "store").substr(0, 25), "Haven't seen you before. ");
  EXPECT_TRUE(s.Opened(TownMenuEvent::House, "store"));
  // Who comes back later hears what people say about the last ride.
  s.w.player.pos.y -= 6;
  s.Step();
  s.w.player.pos.y += 6;
  EXPECT_EQ(s.TalkTo(Interact::Town, "store"), "They sent your hat back. I was about to put it in the window.");
}

// Whoever leaves between the sheriff's gift and his last line hears the story again, without the gift.
TEST(TownStory, TheSheriffFillsThePurseOnce) {
  Progress p;
  p.stats["runs"] = 1;
  p.sheriffMet = p.arrived = true;
  // Both rounds share the Progress. The first gets 7 papers and is dropped in the middle of the
  // scene, at the tick of the gift; the second gets none, so its loop runs until the scene is
  // over, and only then is ledgerSeen set.
  for (const int papers : {7, 0}) {
    Stranger s(p);
    ASSERT_TRUE(s.Pass("sheriff", Town::StreetDoor));
    p.papers = 0;  // what he had is spent
    s.TalkTo(Interact::Town, "sheriff");
    ASSERT_TRUE(Town::Escorting(s.w));
    while (Town::Escorting(s.w) && p.papers == 0) s.Step();
    EXPECT_EQ(p.papers, papers);
    EXPECT_EQ(p.ledgerSeen, papers == 0);
  }
}

// A town where everything stands and everybody is known.
Progress Grown() {
  Progress p;
  p.stats["runs"] = 1;
  Town::GrandfatherAll(p);
  p.sheriffMet = p.arrived = true;
  return p;
}

TEST(TownStory, EveryHouseCanBeEnteredAndItsOwnerReached) {
  Progress p = Grown();
  Stranger s(p);
  // One Stranger visits the houses in turn, so each must be left by its inner door before the next
  // can be entered.
  for (const Town::Building& house : Town::Buildings) {
    SCOPED_TRACE(house.id);
    ASSERT_TRUE(s.Pass(house.id, Town::StreetDoor));
    EXPECT_EQ(s.w.map->rooms[size_t(s.w.curRoom)].interior, house.id);
    EXPECT_NE(s.TalkTo(Interact::Town, house.id), "");
    EXPECT_TRUE(s.Opened(TownMenuEvent::House, house.id));
    ASSERT_TRUE(s.Pass(house.id, Town::InnerDoor));
  }
}

// Money first, then the poster that came home undone, and what a house has gained before any small talk.
TEST(TownStory, TheMostUrgentIsSaidFirstAndOnce) {
  Progress p = Grown();
  p.pendingBoss = "forgotten";  // from an older store
  p.pendingPapers = 3;
  p.missedWarn = true;
  p.stillOpen = "boss_bandit";
  p.tier["bank"] = 1;
  p.newTier = {"bank"};
  p.remarks = {"sheriff", "bank"};
  p.lastRun = RideEnd::Lost;
  Stranger s(p);
  const struct {
    const char *house, *words;
  } cases[] = {
      {"sheriff",
       "Sheriff Amos Reed|Well, I'll be. That one won't trouble decent folk again. The county owes you, and "
       "the county pays: 3 paper dollars, as promised."},
      {"sheriff", "Sheriff Amos Reed|You took that poster, and "},
      {"sheriff", ""},
      {"bank", "Thaddeus Grey|The new counting room is open."},
      {"bank", ""},
  };
  // The cases share one world and must keep their order: the sheriff pays, then speaks of the
  // poster, then has nothing left to say. Empty words stand for no talk at all, yet the menu opens
  // each time. No tick runs, so the world's own event list is cleared by hand.
  for (const auto& [house, words] : cases) {
    SCOPED_TRACE(words);
    s.w.events.clear();
    UseNpc(s.w, s.Someone(Interact::Town, house, -1));
    const auto* said = Sim::Test::Find<TalkEvent>(s.w.events);
    EXPECT_EQ(said != nullptr, *words != 0);
    EXPECT_TRUE(!said || said->words.starts_with(words)) << said->words;
    ASSERT_EQ(Sim::Test::Count<TownMenuEvent>(s.w.events), 1);
    EXPECT_EQ(Sim::Test::Find<TownMenuEvent>(s.w.events)->house, house);
  }
  p.pendingPapers = 1;  // for a clean fight: there was no poster
  s.w.events.clear();
  UseNpc(s.w, s.Someone(Interact::Town, "sheriff", -1));
  EXPECT_TRUE(Sim::Test::Find<TalkEvent>(s.w.events)->words.ends_with("the county pays: 1 paper dollar, as promised."));
  // The 3 paid before and this 1.
  EXPECT_EQ(p.papers, 4);
  EXPECT_EQ(p.remarks, NameSet{"bank"});  // he has said what there was to say about that ride
}

TEST(TownStory, APressCutsTheArrivalShort) {
  for (const bool dodge : {false, true}) {
    Progress p;
    Stranger s(p);
    for (int i = 0; i < 90; ++i) s.Step();
    // Firing, reloading and the utility key leave the scene running; a dodge or an interact ends
    // it.
    s.Step({.firePressed = true, .reload = true, .utility = true});
    ASSERT_TRUE(Town::Arriving(s.w));
    s.Step({.dodge = dodge, .interact = !dodge});
    EXPECT_FALSE(Town::Arriving(s.w));
  }
}

TEST(TownStory, TheArrivalGoesOnPastABlockedPlace) {
  Progress p;
  Stranger s(p);
  Prop* cart = s.w.Make<Prop>();
  // Right on the fifth point of the path, which can then not be stood upon. The scene has to end
  // all the same.
  cart->pos = s.w.town->arrival->path[4];
  cart->half = {0.9f, 0.9f};
  EXPECT_TRUE(s.Watch(90));
}

TEST(TownStory, TheSheriffShowsEachNewHouse) {
  for (const char* house : {"store", "doctor", "gunsmith", "stable", "bank"}) {
    SCOPED_TRACE(house);
    Progress p = Grown();
    // Two houses are new, but one visit shows just the first; the church stays in the list for
    // another time.
    p.newBuilt = {house, "church"};
    Stranger s(p);
    ASSERT_TRUE(Town::SheriffNews(s.w));
    EXPECT_TRUE(s.Watch(60));
    EXPECT_EQ(p.newBuilt, Names{"church"});
    EXPECT_EQ(Sim::Test::Count<TalkEvent>(s.events), 4);
    const Town::Lot& lot = Town::LotOf(house);
    EXPECT_LT(Dist(s.w.player.pos, {lot.x, lot.feet}), 4);
    EXPECT_FALSE(s.w.Blocked(s.w.player.pos, s.w.player.r));
    // Then he goes home, and through neither the houses nor the player.
    int inHouses = 0;
    float nearest = 9;
    s.w.player.pos = s.w.town->escort->tour[1].at;  // on his way
    // The reins are free by now, yet the escort lasts until he is home. It may vanish during a
    // step, so the loop asks for it again before each look at his place.
    for (int i = 0; i < 60 * 60 && s.w.town->escort; ++i) {
      const Vec2 at = s.w.town->escort->who->pos;
      for (const Town::Lot& by : Town::Lots) {
        // Counts the ticks he spends inside a lot: less than hw to either side of its x, and
        // between its feet and feet + deep.
        inHouses += std::abs(at.x - by.x) < by.hw && at.y > by.feet && at.y < by.feet + by.deep;
      }
      nearest = std::min(nearest, Dist(at, s.w.player.pos));
      s.Step();
    }
    EXPECT_FALSE(s.w.town->escort);
    EXPECT_EQ(inHouses, 0);
    EXPECT_GT(nearest, 0.45f);
  }
}

}  // namespace
}  // namespace Dravo::Sim
