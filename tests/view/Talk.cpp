#include <gtest/gtest.h>

#include "sim/content/Content.h"
#include "sim/content/HeroDef.h"
#include "sim/content/WeaponDef.h"
#include "sim/state/Events.h"
#include "sim/state/Player.h"
#include "sim/state/RunState.h"
#include "sim/state/WorldState.h"
#include "tests/view/Play.h"
#include "tests/view/PlayerInput.h"
#include "view/pages/HousePage.h"
#include "view/pages/RidersPage.h"
#include "view/pages/TownLedgerPage.h"

using namespace Dravo;
using namespace Dravo::View;
using Engine::Key;

// The first press shows the rest of the line, the next one closes it; presses just after either do nothing. The world
// waits, and the press that closes the line is not the game's.
TEST(Talk, OnePressShowsTheWholeLineAndTheNextClosesIt) {
  Play play;
  float stopped = 0;
  play.frame = [&](Play& p) {
    const uint64_t frame = Engine::FrameNumber();
    if (frame == 15) Tap(Key::Enter);
    if (frame == 20) {
      p.OpenTalk("Amos|So you rode in after all. The last one who did, they buried behind the chapel.", {});
      stopped = p.ConstWorld().time;
    }
    if (frame == 32 || frame == 38 || frame == 44 || frame == 50) Tap(Key::Escape);
    if (frame == 49) {
      EXPECT_TRUE(p.TalkFocus());
      EXPECT_EQ(p.ConstWorld().time, stopped);
    }
    if (frame == 52) {
      EXPECT_FALSE(p.TalkFocus());
      EXPECT_TRUE(p.pages->Empty());
    }
    if (frame == 60) {
      EXPECT_GT(p.ConstWorld().time, stopped);
    }
  };
  play.Run({.frames = 70});
}

// A player who clicks through a talk in a store still holds the button for a moment. The keeper minds shots.
TEST(Talk, ClickingOnFiresNoShot) {
  Play play;
  play.frame = [](Play& p) {
    const uint64_t frame = Engine::FrameNumber();
    if (frame == 5) p.OpenTalk("Barnaby|Howdy.", {});
    if (frame == 80 || frame == 120) Engine::Send(Engine::MouseButton::Left, true);
    if (frame == 95 || frame == 130) Engine::Send(Engine::MouseButton::Left, false);
    if (frame == 115) {
      EXPECT_FALSE(p.TalkFocus());
      EXPECT_EQ(p.ConstWorld().run.shotsFired, 0);
    }
    if (frame == 135) {
      EXPECT_GT(p.ConstWorld().run.shotsFired, 0);
    }
  };
  play.Run({.frames = 140});
}

// The page of a speaker opens after his last line; until then the trail leads nowhere.
TEST(Talk, ComesBeforeThePageThatFollows) {
  Play play;
  play.frame = [](Play& p) {
    const uint64_t frame = Engine::FrameNumber();
    if (frame == 20) {
      p.progress.tutorialDone = p.progress.arrived = true;
      p.EnterTown();
    }
    if (frame == 25) {
      p.HandleEvent(Sim::TalkEvent{0, {}, "Amos|Have a look at my books."});
      p.HandleEvent(Sim::TownMenuEvent{Sim::TownMenuEvent::Ledger});
      p.HandleEvent(Sim::TrailStartEvent{});
      p.HandleEvent(Sim::NarrateEvent{"The sun goes down."});
    }
    if (frame == 30) {
      EXPECT_TRUE(p.TalkFocus());
      EXPECT_TRUE(p.pages->Empty());
    }
    if (frame == 45 || frame == 60) Tap(Key::E);
    EXPECT_FALSE(p.pages->Find<RidersPage>());
  };
  play.end = [](Play& p) {
    EXPECT_FALSE(p.TalkFocus());
    EXPECT_TRUE(p.pages->Find<TownLedgerPage>());
  };
  play.Run({.frames = 70});
}

// Everything at once, then the rest: a press on cards that are still coming in only brings them in.
TEST(Talk, AnnouncementsTurnTheirPages) {
  Play play;
  play.frame = [&](Play& p) {
    const uint64_t frame = Engine::FrameNumber();
    if (frame == 20) {
      std::vector<Unlocked> items;
      for (int i = 0; i < 16; i++) items.push_back({Sim::Content::Weapons[size_t(i)].id, Unlocked::Weapon});
      p.unlocks->ShowItems(items, p.progress);
    }
    if (frame == 40 || frame == 70 || frame == 110) Tap(Key::E);  // all in; next page; closed
    if (frame == 45 || frame == 109 || frame == 115) {
      EXPECT_EQ(p.unlocks->open, frame < 115);
    }
  };
  play.Run({.frames = 120});
}

// On a gamepad north talks to people and the trigger fires at bosses, so these take them for an answer, too. Before a
// boss Escape pauses.
TEST(Talk, EachDeviceGoesOn) {
  enum What { Speech = 1, Poster = 2, BossCard = 4, All = 7 };
  const struct {
    const char* name;
    std::function<void()> press;
    int closes;
  } cases[] = {{"E", [] { Tap(Key::E); }, All},
               {"Enter", [] { Tap(Key::Enter); }, All},
               {"Space", [] { Tap(Key::Space); }, All},
               {"Escape", [] { Tap(Key::Escape); }, Speech | Poster},
               {"click",
                [] {
                  ClickAt({160, 90});
                },
                All},
               {"south", [] { Tap(Engine::PadButton::South); }, All},
               {"north", [] { Tap(Engine::PadButton::North); }, Speech | BossCard},
               {"trigger", [] { Tap(Engine::PadButton::RightTrigger); }, BossCard},
               {"tap",
                [] {
                  TapAt({160, 90}, 1);
                },
                All}};
  for (const auto& c : cases) {
    for (const What what : {Speech, Poster, BossCard}) {
      SCOPED_TRACE(testing::Message() << c.name << " on " << what);
      const TouchDevice phone(std::string_view(c.name) == "tap");
      Play play;
      play.frame = [&](Play& p) {
        const uint64_t frame = Engine::FrameNumber();
        const auto open = [&] { return p.TalkFocus() || p.unlocks->open || p.shown.cardUnread; };
        if (frame == 2) {
          if (what == Speech) p.OpenTalk("Amos|Howdy.", {});
          if (what == Poster) p.unlocks->Show(Sim::Content::Heroes.back());
          if (what == BossCard) p.MeetBoss();
        }
        if (frame == 40) {
          EXPECT_TRUE(open());
          c.press();
        }
        if (frame == 43) {
          EXPECT_EQ(open(), (c.closes & what) == 0);
        }
      };
      play.Run({.frameTime = 0.05f, .frames = 44, .drawEvery = 1000});
    }
  }
}
