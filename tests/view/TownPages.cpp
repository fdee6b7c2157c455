/*
 * Plays short visits to the town by timetable: a test hands over pairs of a frame and an action,
 * and one helper runs the game and calls each action when its frame comes. Actions send input or
 * open pages, and later ones check what this did to the progress and to the open pages. The frames
 * left between a press and its check are part of each test, as pages and talks need time to take
 * input.
 */
#include <gtest/gtest.h>

#include "sim/world/Events.h"
#include "tests/view/Hands.h"
#include "tests/view/Play.h"
#include "view/pages/Route.h"
#include "view/pages/TownPages.h"

using namespace Dravo::View;

namespace {

struct Step {
  uint64_t frame;
  std::function<void(Play&)> what;
};

// A visit in town with twelve paper dollars in hand.
void Visit(std::vector<Step> steps) {
  Play play;
  play.frame = [&](Play& p) {
    const uint64_t frame = Engine::FrameNumber();
    if (frame == 5) {
      // Set before EnterTown, so that the town is entered with this progress already in place.
      p.progress.tutorialDone = p.progress.arrived = p.progress.sheriffMet = p.progress.ledgerSeen = true;
      p.progress.papers = 12;
      p.EnterTown();
    }
    // Runs after the setup above, so a step before frame 5 would not find the town yet. A step
    // whose frame is never reached is passed over in silence, and its checks with it.
    for (const Step& step : steps) {
      if (step.frame == frame) step.what(p);
    }
  };
  // Frames count from 0, so a last step at 120 needs 121 of them. The list must not be empty, and
  // its latest step has to stand last.
  play.Run({.w = 960, .h = 540, .frames = steps.back().frame + 1, .pictures = {"Art/map_paper"}});
}

}  // namespace

TEST(TownPages, OneServiceFromEachHouse) {
  Visit({{20, [](Play& p) { p.OpenTownPage(TownMenuEvent::House, "saloon"); }},
         {30, [](Play& p) { Click(p.pages->Find<HousePage>(), "Loose Talk"); }},
         {40, [](Play& p) { Click(p.pages->Find<HousePage>(), "Pay $1"); }},
         {50, [](Play& p) {
            EXPECT_EQ(p.progress.papers, 11);
            EXPECT_EQ(p.progress.bought.size(), 1u);
            // The page is still open after the payment, but what was bought is no longer for sale.
            EXPECT_FALSE(FindButton(*p.pages->Find<HousePage>()->sheet, "Pay $1"));
          }}});
}

// Without looking for anything: what can be had is in focus, and what it costs lies below it. By its book, too, nobody
// who goes across it comes to the button that closes it first.
TEST(TownPages, AGamepadBuysWithTwoPresses) {
  using Engine::PadButton;
  Visit({{18,
          [](Play&) {
            // Held down from before the page opens until frame 60. If the page took this for a
            // move of its focus, the two presses that follow would land elsewhere.
            Engine::SendSticks({0, -1}, {});
          }},  // he was walking, and still is
         {20, [](Play& p) { p.OpenTownPage(TownMenuEvent::House, "saloon"); }},
         {60, [](Play&) { Engine::SendSticks({}, {}); }},
         {65, [](Play&) { Tap(PadButton::South); }},
         {95, [](Play&) { Tap(PadButton::South); }},
         {100,
          [](Play& p) {
            EXPECT_EQ(p.progress.papers, 11);
            // Leaves only the ledger open, so that the check for an open page at the end speaks of
            // it alone.
            p.pages->CloseAll();
            p.OpenTownPage(TownMenuEvent::Ledger);
          }},
         {130, [](Play&) { Tap(PadButton::Right); }},  // from the store: the house in focus is the one on sale
         {140, [](Play&) { Tap(PadButton::South); }},  // on to its price
         {170, [](Play&) { Tap(PadButton::South); }},
         {175, [](Play& p) {
            EXPECT_FALSE(p.pages->Empty());
            EXPECT_EQ(p.progress.work, "grow:saloon");
          }}});
}

// Whoever burned in oil burned.
TEST(TownPages, TheGraveyardCountsEachKillerOnce) {
  Visit({{20,
          [](Play& p) {
            // Two entries, but one line on the page: 2 by fire and 3 by oil make x5.
            p.progress.deaths = {{"fire", 2}, {"oil", 3}};
            p.OpenTownPage(TownMenuEvent::Graveyard);
          }},
         {30, [](Play& p) { EXPECT_TRUE(Reads(*p.pages->Top()->sheet, "x5")); }}});
}

// Before and after. Whoever clicks on and on through his words has not chosen anybody yet.
TEST(TownPages, TheSheriffSpeaksOfATakenBounty) {
  Visit({{20,
          [](Play& p) {
            p.progress.offers = {"boss_bandit"};
            p.OpenTalk("Amos|Pick one.", {});
            // Has to wait for the talk: E at 45 shows the whole line, at 60 closes it. The clicks
            // at 65 and 67 thus meet a page just opened and must take nothing; the same two at 100
            // and 110 do.
            p.Happened(TownMenuEvent{{}, TownMenuEvent::House, "sheriff"});
          }},
         {45, [](Play&) { Tap(Engine::Key::E); }},
         {60, [](Play&) { Tap(Engine::Key::E); }},
         {65, [](Play& p) { Click(p.pages->Find<HousePage>(), "WANTED"); }},
         {67, [](Play& p) { Click(p.pages->Find<HousePage>(), "Take Bounty"); }},
         {70, [](Play& p) { EXPECT_EQ(p.progress.accepted, ""); }},
         {100, [](Play& p) { Click(p.pages->Find<HousePage>(), "WANTED"); }},
         {110, [](Play& p) { Click(p.pages->Find<HousePage>(), "Take Bounty"); }},
         {120, [](Play& p) {
            EXPECT_EQ(p.progress.accepted, "boss_bandit");
            EXPECT_TRUE(p.pages->Empty());
            EXPECT_TRUE(p.TalkFocus());
          }}});
}

// The one that a gamepad's focus is on is the one that its button takes.
TEST(TownPages, AGamepadTakesTheBountyThatLooksChosen) {
  using Engine::PadButton;
  Visit({{20,
          [](Play& p) {
            // One step to the right leads from the first offer to the second, so taking the first
            // regardless of the focus would fail.
            p.progress.offers = {"boss_bandit", "boss_prophet"};
            Tap(PadButton::North);
            p.OpenTownPage(TownMenuEvent::House, "sheriff");
          }},
         {60, [](Play&) { Tap(PadButton::Right); }},
         {65, [](Play&) { Tap(PadButton::South); }},
         {95, [](Play&) { Tap(PadButton::South); }},
         {100, [](Play& p) { EXPECT_EQ(p.progress.accepted, "boss_prophet"); }}});
}

TEST(TownPages, TheLedgerPaysForOneJobAtATime) {
  Visit({{20, [](Play& p) { p.OpenTownPage(TownMenuEvent::Ledger); }},
         {30, [](Play& p) { Click(p.pages->Find<TownLedgerPage>(), "$7"); }},
         {40, [](Play& p) {
            EXPECT_EQ(p.progress.papers, 5);
            EXPECT_EQ(p.progress.work, "build:store");
          }}});
}

TEST(TownPages, TheMapRingsTheLastStopOnceItIsKnown) {
  const auto rings = [](Play& p) {
    int shown = 0;
    // Looks only in the last child of the sheet, so anything added to the sheet after it would
    // hide the rings from this count. A ring may exist without being shown.
    for (const auto& thing : p.pages->Find<TownMapPage>()->sheet->Children().back()->Children()) {
      shown += thing->name == "map_ring" && thing->Shown();
    }
    return shown;
  };
  Visit({{20, [](Play& p) { p.OpenTownPage(TownMenuEvent::Map); }},
         {30,
          [&](Play& p) {
            EXPECT_EQ(rings(p), 0);
            p.progress.stats["finalKnown"] = 1;
            // Closed and opened anew: a map that is already open is not asked to change.
            p.pages->Back();
            p.OpenTownPage(TownMenuEvent::Map);
          }},
         {40, [&](Play& p) { EXPECT_EQ(rings(p), 1); }}});
}

TEST(TownPages, TheMapClosesByAClickBesideIt) {
  const auto click = [](float y) {
    // Keeps its own copy of the height, as the step runs long after the outer call has returned.
    return [y](Play&) {
      // The window is 960 by 540, so 480 and 270 is its middle, on a stop, while a height of 10
      // lies at the edge, beside the map.
      Engine::SendMouse({480, y});
      Engine::SendMouseButton(false, true);
      Engine::SendMouseButton(false, false);
    };
  };
  Visit({{20, [](Play& p) { p.OpenTownPage(TownMenuEvent::Map); }},
         {30, click(270)},
         {40, [](Play& p) { EXPECT_TRUE(p.pages->Find<TownMapPage>()) << "closed by a click on a stop"; }},
         {41, click(10)},
         {50, [](Play& p) { EXPECT_TRUE(p.pages->Empty()); }}});
}
