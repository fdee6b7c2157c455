#include <gtest/gtest.h>
#include <algorithm>

#include "engine/Scene.h"
#include "engine/Store.h"
#include "sim/content/Content.h"
#include "sim/content/Kinds.h"
#include "sim/state/Player.h"
#include "sim/state/RunState.h"
#include "sim/world/World.h"
#include "tests/view/Play.h"
#include "tests/view/PlayerInput.h"
#include "view/base/Words.h"
#include "view/hud/TouchPad.h"
#include "view/pages/SettingsPage.h"

using namespace Dravo;
using namespace Dravo::View;
using Engine::Phase;

// Two thumbs at once: the left one walks, the right one aims and, pushed far, fires. A finger on a button moves
// neither. A gun that wants a press for each shot gets it while the stick is held out.
TEST(TouchPad, OneThumbMovesAndTheOtherAims) {
  const TouchDevice phone;
  Play play;
  Sim::Vec2 from;
  play.frame = [&](Play& p) {
    const Engine::Camera& camera = Engine::TheStage().camera;
    switch (Engine::FrameNumber()) {
      case 30:
        from = p.ConstWorld().player.pos;
        p.world->player.weapons = {Sim::WeaponInst(Sim::Content::Weapon("st_carbine"))};
        Engine::SendTouch(1, Phase::Began, {200, 200});
        return Engine::SendTouch(2, Phase::Began, {700, 300});
      case 32:
        Engine::SendTouch(1, Phase::Moved, {200, 260});
        return Engine::SendTouch(2, Phase::Moved, {640, 300});
      case 60:
        EXPECT_GT(p.ConstWorld().player.pos.y, from.y + 0.5f);
        EXPECT_LT(p.ConstWorld().player.aim.x, -0.9f);
        EXPECT_NEAR(camera.pos.x, from.x, 0.3f);
        EXPECT_TRUE(p.touchPad->fire);
        EXPECT_GT(p.ConstWorld().run.shotsFired, 1);
        Engine::SendTouch(1, Phase::Ended, {200, 260});
        return Engine::SendTouch(2, Phase::Ended, {640, 300});
      case 70:
        EXPECT_EQ(Sim::Length(p.touchPad->move), 0);
        EXPECT_FALSE(p.touchPad->fire);
        Engine::SendTouch(1, Phase::Began, {200, 200});
        return Engine::SendTouch(1, Phase::Moved, {260, 200});
      case 140:
        EXPECT_LT(p.ConstWorld().player.aim.x, -0.9f) << "he backs away";
        return;
      default:
        return;
    }
  };
  play.Run({.w = 960, .h = 540, .frames = 145});
}

// A gamepad that is plugged into a phone plays as it does elsewhere and names its own buttons, until a finger comes
// down. A tap under its sticks never fires, not even then.
TEST(TouchPad, AGamepadTakesOverUntilAFingerComesDown) {
  const TouchDevice phone;
  Play play;
  play.frame = [&](Play& p) {
    switch (Engine::FrameNumber()) {
      case 10:
        return Engine::SendSticks({0, 1}, {-1, 0});
      case 12:
        return Engine::SendTouch(2, Phase::Began, {700, 300});
      case 14:
        return Engine::SendTouch(2, Phase::Ended, {700, 300});
      case 20:
        EXPECT_LT(p.ConstWorld().player.aim.x, -0.9f);
        EXPECT_EQ(Words::Localized("[E] Open"), "\uE003 Open");
        Engine::SendSticks({}, {});
        return Engine::SendTouch(1, Phase::Began, {200, 200});
      case 30:
        EXPECT_EQ(Words::Localized("[E] Open"), "Open");
        EXPECT_EQ(p.ConstWorld().run.shotsFired, 0);
        return;
      default:
        return;
    }
  };
  play.Run({.w = 960, .h = 540, .frames = 32});
}

// What a damaged entry says is left out; the rest of the layout holds, and is stored as short as it was.
TEST(TouchPad, ADamagedLayoutKeepsItsGoodEntries) {
  const TouchDevice phone;
  Play play;
  play.frame = [&](Play& p) {
    if (Engine::FrameNumber() != 5) return;
    Engine::Store("touch.layout",
                  std::string("dodge:-200: +150:2;reload:1:nan:1;nobody:1:1:1;next:5;map:-300.5:-60:0.8;"));
    p.touchPad = std::make_unique<TouchPad>();
    p.touchPad->BeginEdit({});
    p.touchPad->EndEdit();
    const std::string stored = Engine::Stored("touch.layout", std::string());
    EXPECT_NE(stored.find(";dodge:-200:150:1.6;"), stored.npos) << stored;
    EXPECT_NE(stored.find(";map:-300.5:-60:0.8;"), stored.npos) << stored;
    EXPECT_EQ(stored.find("nan"), stored.npos);
    EXPECT_EQ(std::count(stored.begin(), stored.end(), ';'), 11);
  };
  play.Run({.frames = 8});
}

// A phone's back button ends neither the settings nor the pause under the player's thumbs.
TEST(TouchPad, TheBackButtonDoesNotCloseItsEditor) {
  const TouchDevice phone;
  Play play;
  play.frame = [](Play& p) {
    const uint64_t frame = Engine::FrameNumber();
    if (frame == 5) {
      p.OpenPause();
      p.OpenSettings();
      FindButton(*p.pages->Top()->rootNode, "Touch controls")->TheButton()->onClick();
    }
    if (frame == 10 || frame == 12) Tap(Engine::Key::Escape);
    if (frame == 15) {
      EXPECT_TRUE(p.pages->Find<SettingsPage>());
      EXPECT_FALSE(p.pages->Top()->rootNode->Visible());
      p.touchPad->EndEdit();
      EXPECT_TRUE(p.pages->Top()->rootNode->Visible());
    }
  };
  play.Run({.frames = 18});
}

// Not even while a thumb still holds the aim stick from the run.
TEST(TouchPad, HasNothingToAimWithInTown) {
  const TouchDevice phone;
  Play play;
  const auto buttons = [] {
    std::string names;
    const auto all = Engine::Canvases();
    const auto touch = std::find_if(all.begin(), all.end(), [](auto* canvas) { return canvas->root.name == "Touch"; });
    for (const auto& disc : (*touch)->root.Children()) {
      if (disc->name != "Disc" || !disc->Visible()) continue;
      names += static_cast<const Engine::Text&>(*disc->Children().back()).text + " ";
    }
    return names;
  };
  play.frame = [&](Play& p) {
    switch (Engine::FrameNumber()) {
      case 10:
        return Engine::SendTouch(1, Phase::Began, {700, 300});
      case 12:
        return Engine::SendTouch(1, Phase::Moved, {600, 300});
      case 20:
        EXPECT_TRUE(p.touchPad->fire);
        p.progress.tutorialDone = true;
        return p.EnterTown();
      case 30:
        EXPECT_EQ(buttons(), "ROLL USE MAP II ");
        EXPECT_FALSE(p.touchPad->fire);
        return;
      default:
        return;
    }
  };
  play.Run({.w = 960, .h = 540, .frames = 32});
}
