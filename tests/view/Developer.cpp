#include <gtest/gtest.h>

#include "sim/state/Player.h"
#include "sim/state/RunState.h"
#include "sim/world/World.h"
#include "tests/view/Play.h"
#include "tests/view/PlayerInput.h"

using namespace Dravo::View;

// The panel opens in developer mode alone, holds the game, and leads from town straight to a boss. From there it goes
// on in the middle of his entrance.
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
        return Engine::Send(Engine::Key::Tab, true);
      case 18:
        EXPECT_FALSE(p.hud->mapOpen) << "a click on the panel would send him somewhere";
        Engine::Send(Engine::Key::Tab, false);
        p.devPanel->Close();
        return p.DevJump("fort", "boss_general", false, "boss");
      case 20:
        EXPECT_FALSE(p.world->run.town);
        EXPECT_EQ(p.world->run.biomeKey, "fort");
        EXPECT_EQ(p.world->floorBoss, "boss_general");
        p.StartBossEntrance(Dravo::Sim::Content::Enemy("boss_general"), {500, 500});
        return p.DevJump("desert", "", false, "");
      case 22:
        EXPECT_LT(Dravo::Sim::Dist(p.shown.camPos, p.world->player.pos), 1);
        p.world->playerDead = true;
        return Tap(Engine::Key::F10);
      case 24:
        EXPECT_FALSE(p.devPanel->open) << "what ends now would end the next floor";
        return;
      default:
        return;
    }
  };
  play.Run({.frames = 25});
}
