/*
 * Checks how lasting progress opens items, riders and loadouts, how a ride under way is added to
 * it, and how the gauge turns weapons into levels and text. The Progress tests write into
 * Content's static tables and then ask Content what is locked or how far a deed has come. Those
 * tables outlive a test, so the fixture empties them before and after.
 */
#include <gtest/gtest.h>

#include "sim/content/Content.h"
#include "sim/content/Gauge.h"

using namespace Dravo::Sim;

namespace {

// What the player has achieved belongs to the process: each test starts as a new player.
struct Progress : testing::Test {
  Progress() { Forget(); }
  ~Progress() override { Forget(); }

  static void Forget() {
    Content::Beaten.clear();
    Content::DeedsDone.clear();
    Content::Stats.clear();
    Content::EnemyKills.clear();
    Content::HeroWins.clear();
    Content::DevMode = false;
  }
  static int Value(const char* stat, const RunState* run, const char* hero = nullptr) {
    return Content::DeedValue({.stat = stat}, run, hero ? &Content::Hero(hero) : nullptr);
  }
};

}  // namespace

TEST_F(Progress, ItemsWaitForTheirRiderTheirDeedOrTheirBoss) {
  const struct {
    const char *item, *opens;  // what opens it: a boss, a deed, or nothing
  } cases[]{
      {"peacemaker", nullptr},      {"navycolt", nullptr},     {"smoke", "boss_colonel"},
      {"twins", "boss_prophet"},    {"schofield", "kills_g1"}, {"kerosene", "secret_g2"},
      {"h_burt_am2", "boss_miner"}, {"shop_supply", "shop1"},  {"nothing", nullptr},
  };
  for (const auto& one : cases) {
    EXPECT_EQ(Content::Locked(one.item), one.opens != nullptr) << one.item;
    if (!one.opens) continue;
    (std::string_view(one.opens).starts_with("boss_") ? Content::Beaten : Content::DeedsDone).insert(one.opens);
    EXPECT_FALSE(Content::Locked(one.item)) << one.item;
    // Otherwise the key of one row would still be there when the next item is checked for being
    // locked.
    Forget();
  }
  // The second prize of a stop asks for both bosses.
  Content::Beaten = {"boss_bandit"};
  EXPECT_TRUE(Content::Locked("bullet_judgement"));
  Content::Beaten.insert("boss_prophet");
  EXPECT_FALSE(Content::Locked("bullet_judgement"));
}

TEST_F(Progress, RidersAndLoadoutsOpen) {
  const auto& tracker = Content::Hero("tracker");
  EXPECT_EQ(Content::HeroLockText(Content::Hero("jim")), "Beat Perdition, New Mexico.");
  EXPECT_TRUE(Content::HeroLocked(tracker, nullptr));
  // Two banked wins are one short. The victory of the unbanked run makes the third; with banked
  // set by hand the run no longer adds to them, and two fall short again.
  Content::Stats["wins"] = 2;
  RunState run(1);
  run.victory = true;
  EXPECT_FALSE(Content::HeroLocked(tracker, &run));  // the winning ride already counts
  run.banked = true;
  EXPECT_TRUE(Content::HeroLocked(tracker, &run));

  const auto& poncho = Content::Hero("poncho");
  Content::HeroWins["poncho"] = 1;
  EXPECT_TRUE(Content::LoadoutOpen(poncho, 0, 1));
  EXPECT_FALSE(Content::LoadoutOpen(poncho, 1, 1));
  EXPECT_TRUE(Content::LoadoutOpen(poncho, 2, 0));

  EXPECT_EQ(Content::LastStage(), 4);
  Content::DevMode = true;
  EXPECT_EQ(Content::LastStage(), 5);
  EXPECT_TRUE(Content::LoadoutOpen(poncho, 2, 1));
  EXPECT_FALSE(Content::HeroLocked(tracker, nullptr) || Content::Locked("schofield"));
}

TEST_F(Progress, ARideCountsOnceWhetherUnderWayOrBanked) {
  Content::Stats = {{"runs", 4}, {"floor", 3}, {"kills", 10}, {"won_jim", 1}, {"won_doc", 0}};
  RunState run(1);
  run.kills = 5;
  run.floor = 5;
  run.victory = true;
  run.difficulty = 2;
  // The first pass reads the ride under way, the later ones read it after banking, and the numbers
  // must agree: 10 + 5 kills stay 15. The second and third BankRun therefore have to add nothing.
  for (int again = 0; again < 3; ++again) {
    EXPECT_EQ(Value("runs", &run), 5);
    EXPECT_EQ(Value("floor", &run), 6);
    EXPECT_EQ(Value("kills", &run), 15);
    EXPECT_EQ(Value("hardWins", &run), 1);
    // heroWins counts riders with at least one win, so won_doc at 0 adds nothing. While sadie
    // rides, jim's win and hers make 2; asked for jim, whose win is already counted, it is 1 until
    // hers is banked.
    EXPECT_EQ(Value("heroWins", &run, "sadie"), 2);
    EXPECT_EQ(Value("heroWins", &run, "jim"), again ? 2 : 1);
    Content::BankRun(run, &Content::Hero("sadie"));
  }
  EXPECT_EQ(Content::Stats["won_sadie"], 1);

  RunState lesson(1);
  lesson.tutorial = true;
  lesson.kills = 100;
  Content::BankRun(lesson, nullptr);
  EXPECT_EQ(Content::Stat("kills"), 15);
}

TEST_F(Progress, AWalkThroughTownIsNoRide) {
  Content::Stats["runs"] = 4;
  RunState town(1);
  town.town = true;
  EXPECT_EQ(Value("runs", &town), 4);
}

TEST(Gauge, RatesAWeaponAgainstAllOthers) {
  const auto levels = [](const char* id) {
    std::vector<int> row;
    for (const auto& cell : Gauge::Cells(Content::Weapon(id), 1)) row.push_back(cell.second);
    return row;
  };
  EXPECT_EQ(levels("undertakerderr").front(), 5);
  EXPECT_EQ(levels("gatling").front(), 1);
  EXPECT_EQ(levels("gatling")[2], 5);     // the largest magazine
  EXPECT_EQ(levels("peacemaker")[5], 5);  // never runs out
  EXPECT_EQ(levels("sabre").size(), 2u);
  // Dots are held between none and five: 7 gives five bright ones, -1 five dark ones. The second
  // argument is the size, 34 if left out.
  EXPECT_EQ(Gauge::Dots(7, 9),
            "<size=9><color=#FFD27A>\u2022\u2022\u2022\u2022\u2022</color><color=#5E4838></color></size>");
  EXPECT_EQ(Gauge::Dots(-1),
            "<size=34><color=#FFD27A></color><color=#5E4838>\u2022\u2022\u2022\u2022\u2022</color></size>");
  const std::string lines = Content::Weapon("peacemaker").Stats();
  EXPECT_EQ(std::count(lines.begin(), lines.end(), '\n'), 2);
}

TEST(Gauge, ListsWhatIsSpecial) {
  EXPECT_EQ(Gauge::Effects(Content::Weapon("undertaker")),
            "- Pierces every enemy\n<size=9> </size>\n- Goes through walls and cover\n<size=9> </size>\n"
            "- Kills leave a tombstone you can use as cover\n<size=12> </size>\n");
  EXPECT_EQ(Gauge::Effects(Content::Weapon("schofield")), "");
  // 0.125 is exact in a float, so this is a true half, 12.5 percent, and the text has to say 12.
  WeaponDef odd{.critBonus = 0.125f};
  EXPECT_TRUE(Gauge::Effects(odd).starts_with("- +12% critical chance\n"));
}
