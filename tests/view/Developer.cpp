#include <gtest/gtest.h>

#include "tests/view/Hands.h"
#include "tests/view/Play.h"

using namespace Dravo::View;

// The panel opens in developer mode alone, holds the game, and leads from town straight to a boss.
TEST(Developer, JumpsFromTownToABoss) {
  Play play;
  play.frame = [](Play& p) {
    switch (Engine::FrameNumber()) {
      case 5:
        p.progress.tutorialDone = p.progress.arrived = true;
        p.EnterTown();
        return Tap(Engine::Key::F10);
      case 10:
        EXPECT_FALSE(p.devPanel->open);
        p.progress.devMode = true;
        return Tap(Engine::Key::F10);
      case 15:
        EXPECT_TRUE(p.devPanel->open);
        p.devPanel->Close();
        return p.DevJump("fort", "boss_general", false, "boss");
      case 20:
        EXPECT_FALSE(p.world->run.town);
        EXPECT_EQ(p.world->run.biomeKey, "fort");
        EXPECT_EQ(p.world->floorBoss, "boss_general");
        return;
      default:
        return;
    }
  };
  play.Run({.frames = 25});
}
