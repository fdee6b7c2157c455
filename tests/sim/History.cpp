/*
 * Tests what a player's progress keeps between rides: the list of past rides and the marks for
 * stops and enemies already seen. Rides are read back from two stores, older text lines and newer
 * tabbed records, and joined with the latest first. Marks come from looking at the world or are
 * worked out from old counters.
 */
#include <gtest/gtest.h>

#include "sim/content/BiomeDef.h"
#include "sim/content/Content.h"
#include "sim/content/EnemyDef.h"
#include "sim/progress/History.h"
#include "sim/progress/Marks.h"
#include "sim/state/Enemy.h"
#include "sim/state/Player.h"
#include "sim/state/RunState.h"
#include "tests/sim/TestFloor.h"

using namespace Dravo::Sim;
using namespace Dravo::Sim::Test;

TEST(History, RemembersTheLastRides) {
  const auto w = SmallWorld();
  Progress p;
  // The middle line can't be read and is skipped. These lines hold no score, which comes back as
  // -1.
  p.log.list = {"Jim   ·   Perdition   ·   2:05   ·   31 kills   ·   Died", "nonsense",
                "Burt   ·   St. Louis   ·   12:40   ·   7 kills   ·   Forfeited"};
  const auto old = OldRuns(p);
  ASSERT_EQ(old.size(), 2u);
  EXPECT_EQ(old[0].hero, "Burt");
  EXPECT_EQ(old[1].secs, 125);
  EXPECT_EQ(old[1].kills, 31);
  EXPECT_EQ(old[1].score, -1);

  w->run.time = 125.9f, w->run.kills = 9, w->lastHurtBy = "boss_miner";
  LogRun(p, *w, RideEnd::Lost);
  LogRun(p, *w, RideEnd::Quit);
  // Logged rides also get a text line, but they aren't counted twice: two old and two new make
  // four.
  ASSERT_EQ(OldRuns(p).size(), 4u);
  // A ride that was given up names no cause, though `lastHurtBy` is still set.
  EXPECT_EQ(OldRuns(p)[0].cause, "");
  EXPECT_EQ(OldRuns(p)[1].cause, "boss_miner");
  EXPECT_EQ(OldRuns(p)[1].secs, 125);
  EXPECT_EQ(OldRuns(p)[3].hero, "Jim");
  EXPECT_NE(p.log.list.back().find("   ·   2:05   ·   9 kills   ·   Forfeited"), std::string::npos);

  // Adds a record with too few fields, which is skipped, and a copy of the first one, which
  // counts: four become five.
  p.oldRuns += "\ntoo\tshort\n" + p.oldRuns.substr(0, p.oldRuns.find('\n'));
  EXPECT_EQ(OldRuns(p).size(), 5u);
  for (int i = 0; i < 70; i++) LogRun(p, *w, RideEnd::Lost);
  EXPECT_EQ(OldRuns(p).size(), 60u);
  EXPECT_EQ(p.log.list.size(), 12u);
  p.devMode = true;
  // A copy of the whole progress shows that in devMode nothing at all is written.
  const Progress before = p;
  LogRun(p, *w, RideEnd::Lost);
  EXPECT_EQ(p, before);
}

TEST(Marks, OnlyWhatStandsBeforeTheRiderIsSeen) {
  const auto w = SmallWorld();
  Progress p;
  Enter(*w, FightRoom);
  Enemy* e = AddEnemy(*w, "bandit", w->player.pos + Vec2{3, 0});
  const auto seen = [&] { return HasSeen(p, "enemy:" + e->def->id); };
  e->room = w->curRoom;
  e->hidden = true;
  // SeeWorld tells whether it found something new, so here the stop alone makes it true, and a
  // third look at the same things gives false.
  EXPECT_TRUE(SeeWorld(p, *w));  // the stop itself
  EXPECT_TRUE(HasSeen(p, "biome:" + w->run.biomeKey));
  EXPECT_FALSE(seen());
  e->hidden = false;
  EXPECT_TRUE(SeeWorld(p, *w));
  EXPECT_TRUE(seen());
  EXPECT_FALSE(SeeWorld(p, *w));

  // The next stop of the same ride counts as well.
  w->run.biomeKey = "mine";
  EXPECT_TRUE(SeeWorld(p, *w));
  EXPECT_TRUE(HasSeen(p, "biome:mine"));
}

// Half of the people of a stop may live elsewhere, too.
TEST(Marks, AreFoundInOldCounters) {
  const BiomeDef& mine = Content::BiomeByKey("mine");
  // Exactly half of the stop's enemies isn't enough; the one added later tips it over.
  const size_t half = mine.enemies.size() / 2;
  Progress p;
  for (size_t i = 0; i < half; i++) p.enemyKills[mine.enemies[i]] = 1;
  SeenBefore(p);
  EXPECT_FALSE(HasSeen(p, "biome:mine"));
  p.enemyKills[mine.enemies[half]] = 1;
  SeenBefore(p);
  EXPECT_TRUE(HasSeen(p, "biome:mine"));
  EXPECT_FALSE(HasSeen(p, "biome:desert"));
  // For the desert one counted run is enough, with no kills from there needed.
  p.stats["runs"] = 1;
  SeenBefore(p);
  EXPECT_TRUE(HasSeen(p, "biome:desert"));
}
