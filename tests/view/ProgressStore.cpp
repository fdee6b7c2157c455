/*
 * Checks that a full progress reads back equal, then what a developer-mode save and a reset leave
 * of it. The steps build on each other: the second save is measured against the first, and the
 * reset works on the cheat's own copy.
 */
#include "view/base/ProgressStore.h"
#include "tests/view/Play.h"

using namespace Dravo::View;

TEST(ProgressStore, WhatWasEarnedIsKeptUntilItIsDeleted) {
  Play play;
  play.start = [](Play&) {
    Progress rich;
    rich.beaten = {"boss_bandit", "boss_miner"};
    rich.stats = {{"kills", 431}, {"wins", 2}};
    rich.log.list = {"Poncho, at last", "Jim"};
    rich.papers = 26, rich.best = 900, rich.difficulty = 2;
    rich.place = Vec2{3.5f, -2};
    rich.sheriffMet = true;
    rich.offers = {"boss_bandit", "boss_miner", "boss_colonel"};
    SaveProgress(rich);
    EXPECT_EQ(LoadProgress(), rich);

    // Nothing earned in developer mode lasts; what was chosen does.
    Progress cheat = rich;
    cheat.devMode = true;
    cheat.papers = 9999, cheat.best = 9999, cheat.rider = "jim";
    SaveProgress(cheat);
    EXPECT_EQ(LoadProgress().papers, 26);
    EXPECT_EQ(LoadProgress().best, 900);
    EXPECT_EQ(LoadProgress().rider, "jim");

    // What was earned goes and the rider falls back to "poncho", while difficulty 2 and the three
    // offers stay.
    ResetProgress(cheat);
    EXPECT_TRUE(cheat.beaten.empty());
    EXPECT_EQ(cheat.rider, "poncho");
    EXPECT_EQ(cheat.difficulty, 2);
    EXPECT_EQ(cheat.offers.size(), 3u);
  };
  play.Run({.frames = 1});
}
