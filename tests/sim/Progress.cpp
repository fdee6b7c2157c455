/*
 * Checks what a player keeps between rides: which items, riders and loadouts are open, how a ride
 * adds to the tallies, and how all of it is written to text and read back. Stored and Reopened
 * imitate closing the game, with EachKey walking the same keys for writing and for reading.
 * Reading only turns text into values; Repair afterwards removes or limits what makes no sense, so
 * the tests look at the two steps separately.
 */
#include <gtest/gtest.h>
#include <limits>

#include "sim/content/Content.h"
#include "sim/content/DeedDef.h"
#include "sim/content/HeroDef.h"
#include "sim/content/Tally.h"
#include "sim/progress/Keys.h"
#include "sim/progress/Progress.h"
#include "sim/state/RunState.h"

using namespace Dravo::Sim;

namespace {

// Asks through a throwaway deed that has nothing but its stat. The run may be null, and the hero
// matters only for tallies that depend on who rides.
int Value(const Progress& p, Tally stat, const RunState* run, const char* hero = nullptr) {
  return p.DeedValue({.stat = stat}, run, hero ? &Content::Hero(hero) : nullptr);
}

}  // namespace

TEST(Progress, ItemsWaitForTheirRiderTheirDeedOrTheirBoss) {
  const struct {
    const char *item, *opens;  // what opens it: a boss, a deed, or nothing
  } cases[]{
      {"peacemaker", nullptr},      {"navycolt", nullptr},     {"smoke", "boss_colonel"},
      {"twins", "boss_prophet"},    {"schofield", "kills_g1"}, {"kerosene", "secret_g2"},
      {"h_burt_am2", "boss_miner"}, {"shop_supply", "shop1"},  {"nothing", nullptr},
  };
  for (const auto& one : cases) {
    // A new Progress for each row, so that what one row opens cannot help the next.
    Progress p;
    EXPECT_EQ(p.Locked(one.item), one.opens != nullptr) << one.item;
    if (!one.opens) continue;
    (std::string_view(one.opens).starts_with("boss_") ? p.beaten : p.deedsDone).insert(one.opens);
    EXPECT_FALSE(p.Locked(one.item)) << one.item;
  }
  Progress p;
  // The second prize of a stop asks for both bosses.
  p.beaten = {"boss_bandit"};
  EXPECT_TRUE(p.Locked("bullet_judgement"));
  p.beaten.insert("boss_prophet");
  EXPECT_FALSE(p.Locked("bullet_judgement"));
}

TEST(Progress, RidersAndLoadoutsOpen) {
  Progress p;
  const auto& tracker = Content::Hero("tracker");
  EXPECT_EQ(Content::HeroLockText(Content::Hero("jim")), "Beat Perdition, New Mexico.");
  EXPECT_TRUE(p.HeroLocked(tracker));
  // Two stored wins are one too few, and the victory under way adds the third. Once banked, a run
  // is expected to be in the stats already, so it is not added again; here nobody stored it, and
  // the rider is locked once more.
  p.stats["wins"] = 2;
  RunState run(1);
  run.victory = true;
  EXPECT_FALSE(p.HeroLocked(tracker, &run));  // the winning ride already counts
  run.banked = true;
  EXPECT_TRUE(p.HeroLocked(tracker, &run));

  const auto& poncho = Content::Hero("poncho");
  p.heroWins["poncho"] = 1;
  // The numbers are slot and choice. One win opens the other choice of slot 0 but not of slot 1,
  // while choice 0 needs no wins.
  EXPECT_TRUE(p.LoadoutOpen(poncho, 0, 1));
  EXPECT_FALSE(p.LoadoutOpen(poncho, 1, 1));
  EXPECT_TRUE(p.LoadoutOpen(poncho, 2, 0));

  EXPECT_EQ(p.LastStage(), 4);
  p.devMode = true;
  EXPECT_EQ(p.LastStage(), 5);
  EXPECT_TRUE(p.LoadoutOpen(poncho, 2, 1));
  EXPECT_FALSE(p.HeroLocked(tracker) || p.Locked("schofield"));
}

TEST(Progress, ARideCountsOnceWhetherUnderWayOrBanked) {
  Progress p;
  p.stats = {{"runs", 4}, {"floor", 3}, {"kills", 10}, {"won_jim", 1}, {"won_doc", 0}};
  RunState run(1);
  run.kills = 5;
  run.floor = 5;
  run.victory = true;
  run.difficulty = 2;
  // The first pass sees the run under way, the later ones see it banked, and the second and third
  // BankRun must add nothing. Kills stay at 10 + 5 = 15. The floor counts from one, so floor 5
  // gives 6 and beats the stored 3.
  for (int again = 0; again < 3; ++again) {
    EXPECT_EQ(Value(p, Tally::Runs, &run), 5);
    EXPECT_EQ(Value(p, Tally::Floor, &run), 6);
    EXPECT_EQ(Value(p, Tally::Kills, &run), 15);
    EXPECT_EQ(Value(p, Tally::HardWins, &run), 1);
    // HeroWins counts different riders who have won: Jim and now Sadie make 2, and Doc's zero does
    // not count. Asked as Jim, the unbanked win is his own second one, so the first pass gives 1.
    EXPECT_EQ(Value(p, Tally::HeroWins, &run, "sadie"), 2);
    EXPECT_EQ(Value(p, Tally::HeroWins, &run, "jim"), again ? 2 : 1);
    p.BankRun(run, &Content::Hero("sadie"));
  }
  EXPECT_EQ(p.stats["won_sadie"], 1);

  // A tutorial adds nothing, so its 100 kills leave the 15 as they were.
  RunState lesson(1);
  lesson.tutorial = true;
  lesson.kills = 100;
  p.BankRun(lesson, nullptr);
  EXPECT_EQ(p.Stat(Tally::Kills), 15);
}

TEST(Progress, AWalkThroughTownIsNoRide) {
  Progress p;
  p.stats["runs"] = 4;
  RunState town(1);
  town.town = true;
  EXPECT_EQ(Value(p, Tally::Runs, &town), 4);
}

static std::map<std::string, std::string> Stored(Progress& p) {
  std::map<std::string, std::string> store;
  EachKey(p, [&](const std::string& key, KeyKind, const auto& value) {
    // Numbers and flags become digits; whatever does not convert to int, RideEnd included, needs a
    // ToText overload.
    if constexpr (std::is_convertible_v<decltype(value), int>) {
      store[key] = std::to_string(int(value));
    } else {
      store[key] = ToText(value);
    }
  });
  return store;
}
// Both walks must give the same keys: a number without its entry would read as empty text, and
// std::stoi throws on that. Repair is left to the caller, because it would drop the made-up names
// that Alter puts in.
static Progress Reopened(Progress& p) {
  std::map<std::string, std::string> store = Stored(p);
  Progress again;
  EachKey(again, [&](const std::string& key, KeyKind, auto& value) {
    if constexpr (std::is_convertible_v<decltype(value), int>) {
      value = std::stoi(store[key]);
    } else {
      FromText(store[key], value);
    }
  });
  return again;
}

TEST(Progress, WhatIsStoredReadsBackTheSame) {
  Progress p{.beaten = {"boss_bandit", "boss_colonel"},
             .stats = {{"runs", 2}, {"gold", -7}},
             .log = {{"Lost, twice.", "Won."}},
             .papers = 12,
             .built = {"sheriff", "saloon", "church", "stable", "bank"},
             .offers = {"boss_gator", "boss_bandit"},
             .work = "grow:bank",
             .lastRun = RideEnd::Quit,
             .place = Vec2{12.5f, 30}};
  p.loadouts["jim"] = {1, 0, 1};
  std::map<std::string, std::string> store = Stored(p);
  // Each of the 45 fields has one key, except the loadouts, which have one for each hero instead.
  EXPECT_EQ(store.size(), 45u - 1 + Content::Heroes.size());
  EXPECT_EQ(store["meta.stats"], "gold=-7;runs=2;");
  EXPECT_EQ(store["meta.log"], "Lost, twice.|Won.");
  EXPECT_EQ(store["town.lastrun"], "quit");
  EXPECT_EQ(store["town.place"], "12.50,30.00");
  EXPECT_EQ(store["town.built"], "sheriff,saloon,church,stable,bank");
  EXPECT_EQ(store["loadout.jim"], "1,0,1");

  Progress again = Reopened(p);
  // Repair must leave sound progress as it is.
  Repair(again);
  EXPECT_EQ(again, p);
}

// Unlike what a new player has.
static void Alter(bool& value) {
  value = !value;
}
static void Alter(int& value) {
  value += 7;
}
static void Alter(std::string& value) {
  value += "x";
}
static void Alter(Names& value) {
  value.push_back("x");
}
static void Alter(NameSet& value) {
  value.insert("x");
}
static void Alter(Counts& value) {
  value["x"] = 7;
}
static void Alter(Lines& value) {
  value.list.push_back("x");
}
static void Alter(RideEnd& value) {
  value = RideEnd::Won;
}
static void Alter(std::optional<Vec2>& value) {
  value = Vec2{1, 2};
}
static void Alter(std::map<std::string, Loadout, std::less<>>& value) {
  // Loadouts are stored by hero, so a made-up name would have no key to be saved under.
  for (const HeroDef& rider : Content::Heroes) value[rider.id] = {1, 0, 1};
}

TEST(Progress, ForgetsNothingWhenTheGameCloses) {
  Progress p;
  // Does this no longer compile? A new field also needs its row in EachKey.
  auto& [f1, f2, f3, f4, f5, f6, f7, f8, f9, f10, f11, f12, f13, f14, f15, f16, f17, f18, f19, f20, f21, f22, f23, f24,
         f25, f26, f27, f28, f29, f30, f31, f32, f33, f34, f35, f36, f37, f38, f39, f40, f41, f42, f43, f44, f45] = p;
  // Calls the Alter overload that fits each field; a field of a new type needs an overload of its
  // own.
  const auto alter = [](auto&... fields) { (Alter(fields), ...); };
  alter(f1, f2, f3, f4, f5, f6, f7, f8, f9, f10, f11, f12, f13, f14, f15, f16, f17, f18, f19, f20, f21, f22, f23, f24,
        f25, f26, f27, f28, f29, f30, f31, f32, f33, f34, f35, f36, f37, f38, f39, f40, f41, f42, f43, f44, f45);
  // Every field now differs from a new player's, so one that EachKey leaves out comes back with
  // its default and the comparison fails.
  EXPECT_EQ(Reopened(p), p);
}

TEST(Progress, ADamagedStoreInventsNothing) {
  Progress p;
  // Entries without a whole number after a single equals sign are dropped, and the good ones
  // around them stay.
  FromText("a=3;b=x;c;d=1=2;e=4;", p.stats);
  EXPECT_EQ(p.stats, (Counts{{"a", 3}, {"e", 4}}));
  for (const char* nowhere : {"", "12", "1,x", "1,2,3", "nan,2"}) {
    // Starts with a place, so that bad text has to clear it and cannot just leave it alone.
    p.place = Vec2{};
    FromText(nowhere, p.place);
    EXPECT_FALSE(p.place) << nowhere;
  }
  const struct {
    const char* text;
    int wins;
    // A choice that is too high comes down to the highest one, so 2 becomes 1, and only if the
    // wins open that slot: the first takes one win, the second two. Unreadable parts count as 0.
    Loadout holds;
  } loadouts[]{{"2", 1, {1, 0, 0}}, {"2", 0, {}}, {"x,1", 2, {0, 1, 0}}, {"x,1", 1, {}}, {"", 3, {}}};
  const HeroDef& jim = Content::Hero("jim");
  for (const auto& c : loadouts) {
    FromText(c.text, p.loadouts["jim"]);
    p.heroWins["jim"] = c.wins;
    EXPECT_EQ(p.LoadoutOf(jim), c.holds) << c.text << ", wins: " << c.wins;
  }

  p.difficulty = 7;
  FromText("saloon=7;bank=-2;", p.tier);
  FromText("bank,castle,bank,saloon", p.built);
  FromText("store,bank", p.newBuilt);
  FromText("boss_gator,boss_nobody,bandit,", p.offers);
  FromText("b_loan,b_gold", p.bought);
  p.accepted = "boss_nobody";
  p.stillOpen = "bandit";
  p.work = "build";
  // Both are at the limit of int. The cap of 1,000,000,000 leaves room to add: even two capped
  // numbers make 2,000,000,000, which still fits.
  p.papers = p.pendingPapers = std::numeric_limits<int>::max();
  FromText("kills=2147483647;", p.stats);
  Repair(p);
  EXPECT_EQ(p.papers, 1'000'000'000);
  EXPECT_EQ(p.pendingPapers, 99);
  EXPECT_EQ(p.stats, (Counts{{"kills", 1'000'000'000}}));
  EXPECT_EQ(p.difficulty, 2);
  EXPECT_EQ(p.tier, (Counts{{"bank", 0}, {"saloon", 2}}));
  // The unknown castle and the second bank are gone, sheriff and church are put in, and the order
  // is the town's, not that of the text.
  EXPECT_EQ(p.built, (Names{"sheriff", "saloon", "church", "bank"}));
  EXPECT_EQ(p.newBuilt, Names{"bank"});
  EXPECT_EQ(p.offers, Names{"boss_gator"});
  EXPECT_EQ(p.bought, NameSet{"b_loan"});
  EXPECT_EQ(p.accepted + p.stillOpen + p.work, "");
}
