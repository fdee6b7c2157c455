#include "view/pages/Pages.h"
#include "engine/Input.h"
#include "engine/Store.h"
#include "sim/player/PlayerHurt.h"
#include "sim/state/Events.h"
#include "sim/world/World.h"
#include "tests/view/Play.h"
#include "tests/view/PlayerInput.h"
#include "view/base/Settings.h"
#include "view/pages/ControlsPage.h"
#include "view/pages/PausePage.h"
#include "view/pages/QuestionPage.h"
#include "view/pages/SettingsPage.h"

using namespace Dravo::View;
using Engine::Key;

// One Escape closes one page, and none of them starts or stops the game besides.
TEST(Pages, EscapeReachesTheTopPageAlone) {
  Play play;
  float stopped = 0;
  const std::function<void(Play&)> steps[] = {
      [](Play&) { Tap(Key::Escape); },
      [&](Play& p) {
        ASSERT_TRUE(p.pages->Find<PausePage>());
        stopped = p.world->time;
        Click(p.pages->Find<PausePage>(), "Settings");
      },
      [](Play& p) { Click(p.pages->Find<SettingsPage>(), "Controls"); },
      [](Play& p) {
        EXPECT_TRUE(p.pages->Find<ControlsPage>());
        Tap(Key::Escape);
      },
      [](Play& p) {
        EXPECT_FALSE(p.pages->Find<ControlsPage>());
        EXPECT_TRUE(p.pages->Find<SettingsPage>());
        Tap(Key::Escape);
      },
      [&](Play& p) {
        EXPECT_FALSE(p.pages->Find<SettingsPage>());
        EXPECT_TRUE(p.Paused());
        EXPECT_EQ(p.world->time, stopped);
        Tap(Key::Escape);
      },
      [&](Play& p) {
        EXPECT_TRUE(p.pages->Empty());
        EXPECT_GT(p.world->time, stopped);
      },
  };
  play.frame = [&](Play& p) {
    const uint64_t frame = Engine::FrameNumber();
    if (frame >= 10 && frame % 5 == 0 && frame / 5 - 2 < std::size(steps)) steps[frame / 5 - 2](p);
  };
  play.Run({.w = 960, .h = 540, .frames = 60});
}

// The button stands on a page that the new world closes.
TEST(Pages, AForfeitedRideMakesWayForTheNext) {
  Play play;
  uint32_t first = 0;
  play.frame = [&](Play& p) {
    const uint64_t frame = Engine::FrameNumber();
    if (frame == 5) first = p.world->serial, p.OpenPause();
    if (frame == 10) Click(p.pages->Find<PausePage>(), "Forfeit");
    if (frame == 40) Click(p.pages->Find<QuestionPage>(), "Forfeit");
  };
  // After the two seconds of the gallop
  play.end = [&](Play& p) {
    EXPECT_TRUE(p.pages->Empty());
    EXPECT_NE(p.world->serial, first);
    EXPECT_GT(p.world->time, 0);
  };
  play.Run({.w = 960, .h = 540, .frames = 185});
}

// The player has lost already, and giving up does not change it.
TEST(Pages, AForfeitAfterDeathCountsAsDeath) {
  Play play;
  play.frame = [](Play& p) {
    if (Engine::FrameNumber() == 5) p.progress.tutorialDone = true, HurtPlayer(*p.world, 99, {}, {.what = "bandit"});
    if (Engine::FrameNumber() == 10) Tap(Key::Escape);
    if (Engine::FrameNumber() != 20) return;
    EXPECT_TRUE(p.Paused());
    p.Forfeit();
    EXPECT_EQ(p.progress.log.list.size(), 1u);
    EXPECT_EQ(p.progress.lastRun, RideEnd::Lost);
  };
  play.Run({.frames = 22});
}

TEST(Pages, SettingsOpenWithoutAWorld) {
  Play play;
  play.frame = [&](Play& p) {
    if (Engine::FrameNumber() == 5) p.state = GameRoot::State::Title, p.ReplaceWorld(nullptr), p.OpenSettings();
    if (Engine::FrameNumber() == 10) Tap(Key::Escape);
  };
  play.end = [](Play& p) { EXPECT_TRUE(p.pages->Empty()); };
  play.Run({.frames = 20});
}

TEST(Pages, SettingsStayInTheirRangeAndAreStored) {
  Play play;
  play.frame = [](Play& p) {
    const uint64_t frame = Engine::FrameNumber();
    if (frame == 2) Settings::music = 0.95f, Settings::aimMode = 0, p.OpenSettings();
    if (frame < 5 || frame % 3) return;
    const auto row = [&](float y, bool more) { ClickAt({480 + (more ? 314.f : 184.f), 270 + y / 2}); };
    if (frame < 12) row(302 - 2 * 68, true);         // music, past its end
    if (frame >= 12 && frame < 27) row(302, false);  // language: five times the other one
  };
  play.end = [](Play&) {
    EXPECT_EQ(Settings::music, 1);
    EXPECT_EQ(Settings::language, 1);
    EXPECT_EQ(Engine::Stored("set.music", 0.f), 1);
  };
  play.Run({.w = 960, .h = 540, .frames = 40});
}

// A player who buys twice by gamepad need not look for the button again, nor for the place in a list.
TEST(Pages, RebuildingKeepsFocusAndScrollPosition) {
  struct Shop : Page {
    int bought = 0;
    Engine::ScrollView* list = nullptr;
    void Build(Engine::Node& root) override {
      UiKit::OnPress(UiKit::Button(root, "Look around", UiKit::Centred(300, 80, 0, 200)), [] {});
      Engine::Picture& buy = UiKit::OnPress(UiKit::Button(root, "Buy", UiKit::Centred(300, 80)), [this] {
        bought++;
        Rebuild();
      });
      if (bought == 2) UiKit::Disable(buy);
      list = &UiKit::Scroll(root, UiKit::At(0, 0, 400, 300), 5000);
    }
  };
  Play play;
  play.frame = [](Play& p) {
    const uint64_t frame = Engine::FrameNumber();
    if (frame == 2) p.pages->Open<Shop>().list->ScrollTo(1234);
    const Engine::PadButton button = frame < 10 ? Engine::PadButton::Down : Engine::PadButton::South;
    if (frame >= 4 && frame < 25) Engine::Send(button, frame % 4 == 0);
  };
  play.end = [](Play& p) {
    EXPECT_EQ(p.pages->Find<Shop>()->bought, 2);  // then it was sold out
    EXPECT_EQ(p.pages->Find<Shop>()->list->Scrolled(), 1234);
  };
  play.Run({.w = 960, .h = 540, .frames = 30});
}

// A player who opened the page by a press too many leaves it with the next, however soon: he loses nothing by that.
TEST(Pages, BackWorksAsSoonAsAPageOpens) {
  const struct {
    std::function<void(Play&)> open;
    const char* back;
  } pages[] = {
      {[](Play& p) { p.OpenSettings(); }, "Back  [Esc]"},
      {[](Play& p) { p.OpenAlmanac(); }, "Back  [Esc]"},
      {[](Play& p) { p.OpenDeeds(); }, "Back  [Esc]"},
      {[](Play& p) { p.OpenHeroSelect(); }, "Back  [Esc]"},
      {[](Play& p) { p.OpenTownPage(TownMenuEvent::House, "saloon"); }, "X"},
      {[](Play& p) { p.OpenTownPage(TownMenuEvent::Graveyard); }, "X"},
      {[](Play& p) { p.OpenTownPage(TownMenuEvent::Ledger); }, "X"},
      {[](Play& p) { p.OpenTownPage(TownMenuEvent::Map); }, "X"},
      {[](Play& p) {
         p.pages->Open<QuestionPage>(QuestionPage::Question{"Delete it?", "All?", "Yes", "No"});
       },
       "No"},
  };
  enum By { Keys, Pad, Mouse, Finger };
  for (const By by : {Keys, Pad, Mouse, Finger}) {
    const TouchDevice phone(by == Finger);
    const auto press = [&](Engine::Vec2 at) {
      if (by == Mouse) ClickAt(at);
      if (by != Finger) return;
      const auto finger = int64_t(Engine::FrameNumber());
      TapAt(at, finger);
    };
    Play play;
    play.frame = [&](Play& p) {
      const uint64_t at = Engine::FrameNumber() / 40, frame = Engine::FrameNumber() % 40;
      if (at >= std::size(pages)) return;
      SCOPED_TRACE("page " + std::to_string(at) + " by " + std::to_string(by));
      if (frame == 2) p.pages->CloseAll(), p.OpenPause();
      if (frame == 30) {
        if (by == Keys) Tap(Key::E);
        if (by == Pad) Tap(Engine::PadButton::North);
        press({5, 5});
      }
      if (frame == 32) pages[at].open(p);
      if (frame == 35) {
        if (by == Keys) Tap(Key::Escape);
        if (by == Pad) Tap(Engine::PadButton::East);
        const Engine::Node* back = FindButton(*p.pages->Top()->rootNode, pages[at].back);
        ASSERT_TRUE(back);
        press(back->ScreenCentre());
      }
      if (frame == 39) {
        EXPECT_EQ(p.pages->Top(), p.pages->Find<PausePage>());
      }
    };
    play.Run({.w = 960, .h = 540, .frames = 40 * std::size(pages), .drawEvery = 1000, .pictures = {"Art/map_paper"}});
  }
}
