/*
 * Drives the pages before, between and after rides with simulated input, and checks which page or
 * world each press leads to. A test fills in the start, frame and end callbacks of a Play and then
 * calls Run, which plays the given number of frames. Presses and checks are tied to frame numbers,
 * so a change to frameTime or to one frame number shifts what the others mean. Several tests press
 * once too early and once in time: the first press must be lost, the second must count.
 */
#include "engine/Input.h"
#include "sim/content/BiomeDef.h"
#include "sim/content/Content.h"
#include "sim/content/EnemyDef.h"
#include "sim/content/HeroDef.h"
#include "sim/state/Enemy.h"
#include "sim/state/Events.h"
#include "sim/state/Player.h"
#include "sim/state/RunState.h"
#include "sim/world/World.h"
#include "tests/view/Play.h"
#include "tests/view/PlayerInput.h"
#include "view/pages/BossCard.h"
#include "view/pages/GallopPage.h"
#include "view/pages/RunEndedPage.h"
#include "view/pages/SplashPage.h"
#include "view/pages/ThanksPage.h"
#include "view/pages/TitlePage.h"

using namespace Dravo::View;
using Engine::Key;

namespace {

// The labels of the buttons on the top page, from its first to its last.
void ListButtons(Engine::Node& in, std::vector<std::string>& labels) {
  // Goes depth first, so the labels come in the order of the tree. A text counts as a label when
  // the node right above it carries the button.
  for (const auto& child : in.Children()) {
    const auto* text = dynamic_cast<const Engine::Text*>(child.get());
    if (text && in.TheButton()) labels.push_back(text->text);
    ListButtons(*child, labels);
  }
}
// Each label is followed by ", ", the last one too, so the result is compared by its beginning and
// not as a whole.
std::string Buttons(Play& p) {
  std::vector<std::string> labels;
  ListButtons(*p.pages->Top()->rootNode, labels);
  std::string all;
  for (const std::string& label : labels) all += label + ", ";
  return all;
}

}  // namespace

// What is stored decides where the title leads.
TEST(Front, TheTitleOffersWhatIsSaved) {
  // A saved ride adds "Return to Town"; a saved place in town gives "Continue" without it.
  const struct {
    bool tutorialDone, inTown, ride;
    const char* first;
  } cases[] = {{false, false, false, "Start Game, Settings, Ledger, Deeds"},
               {true, false, false, "Start Game, Settings"},
               {true, true, false, "Continue, Settings"},
               {true, false, true, "Continue, Return to Town, Settings"}};
  for (const auto& c : cases) {
    Play play;
    play.frame = [&](Play& p) {
      if (Engine::FrameNumber() > 0) return;
      p.progress.tutorialDone = c.tutorialDone;
      if (c.inTown) p.progress.place = Vec2{1, 1};
      // The ride is taken from the floor save of the world that Play already has, so it is a real
      // one and not an empty record.
      if (c.ride) p.savedRun = *p.world->floorSave;
      p.ToTitle();
      EXPECT_TRUE(Buttons(p).starts_with(c.first)) << Buttons(p);
    };
    play.Run({.frames = 2});
  }
}

// From the splash into the tutorial, by each device alone.
TEST(Front, EachDeviceLeadsFromTheSplashIntoTheFirstRide) {
  const auto south = [] { Tap(Engine::PadButton::South); };
  const auto click = [] {
    // The click has no place of its own, so the mouse has to be moved first.
    Engine::SendMouse({46, 48});  // where the title has its first button
    ClickMouse();
  };
  const struct {
    // The first action passes the splash and the story, the second one chooses on the title. The
    // keyboard needs two different keys for that; the pad and the mouse do both with one.
    std::function<void()> any, go;
  } devices[] = {{[] { Tap(Key::A); }, [] { Tap(Key::Enter); }}, {south, south}, {click, click}};
  for (const auto& device : devices) {
    Play play;
    play.start = [](Play& p) {
      // Without a world at the start, the world found at the end must come from the way through
      // the pages.
      p.ReplaceWorld(nullptr);
      p.state = GameRoot::State::Title;
      p.pages->CloseAll();
      p.OpenSplash();
    };
    play.frame = [&](Play& p) {
      const uint64_t frame = Engine::FrameNumber();  // ten a second
      if (frame == 2) device.any();                  // too early, the player has seen nothing yet
      if (frame == 6) device.any();                  // on to the notices
      if (frame == 12) device.any();                 // they want to be read
      // The press in frame 6 has led on to the notices, and the one in frame 12 must not have
      // closed them.
      if (frame == 16) {
        EXPECT_TRUE(p.pages->Find<SplashPage>());
      }
      if (frame == 22) device.any();
      if (frame == 26) {
        EXPECT_TRUE(p.pages->Find<TitlePage>());
      }
      if (frame == 30) device.go();  // night: there is no menu yet
      // Four seconds after the press in frame 30 the title must still be there, so that press has
      // started nothing.
      if (frame == 70) {
        EXPECT_TRUE(p.pages->Find<TitlePage>());
      }
      if (frame == 73) device.go();
      if (frame == 77) {
        EXPECT_TRUE(p.pages->Find<GallopPage>());
      }
      // Sent after the check in the same frame. The gallop must outlast it in frame 80, and the
      // press in frame 88 then ends it before the last frame.
      if (frame == 77) device.any();  // the story is not read that fast
      if (frame == 80) {
        EXPECT_TRUE(p.pages->Find<GallopPage>());
      }
      if (frame == 88) device.any();
    };
    play.end = [](Play& p) {
      EXPECT_TRUE(p.pages->Empty());
      ASSERT_TRUE(p.world);
      EXPECT_TRUE(p.world->run.tutorial);
    };
    play.Run({.frameTime = 0.1f, .frames = 95});
  }
}

// A player who clicks twice leaves once, and nothing but time ends the loading screen.
TEST(Front, ALoadingScreenRunsItsActionOnce) {
  Play play;
  int first = 0, second = 0;
  play.frame = [&](Play& p) {
    const uint64_t frame = Engine::FrameNumber();
    // The screen is to last 2 seconds, which is 20 frames here. Frame 20 is 1.8 seconds after the
    // opening, so a first count of 1 there would mean that a key or the second call has cut it
    // short.
    if (frame == 2) p.OpenLoading("Here", {}, 2, [&] { first++; });
    // Opened while the first screen still runs: this call must neither replace the first action
    // nor queue its own.
    if (frame == 4) p.OpenLoading("There", {}, 2, [&] { second++; });
    if (frame == 8) Tap(Key::Space), Tap(Key::Escape);
    if (frame == 20) {
      EXPECT_EQ(first, 0);
    }
  };
  play.end = [&](Play&) {
    EXPECT_EQ(first, 1);
    EXPECT_EQ(second, 0);
  };
  play.Run({.frameTime = 0.1f, .frames = 40});
}

// The tap that chooses a way does not also skip the gallop.
TEST(Front, TheTapThatChoosesAWayDoesNotSkipTheRide) {
  const TouchDevice phone;
  Play play;
  play.frame = [](Play& p) {
    // Static, because the lambda captures nothing and the place found in frame 20 is needed again
    // in frames 22, 40 and 42.
    static Engine::Vec2 at;
    const uint64_t frame = Engine::FrameNumber();
    if (frame == 2) {
      p.state = GameRoot::State::Route;
      p.session.stopsToPick = Dravo::Sim::Content::Route(1);
      p.OpenRoute();
    }
    if (frame == 20) {
      // The place is looked up on the open page instead of being written down, so the test
      // survives a new layout of the map.
      for (const auto& child : p.pages->Top()->rootNode->Children()) {
        if (child->name == "map_note") at = child->ScreenCentre();
      }
      Engine::SendTouch(1, Engine::Phase::Began, at);
    }
    if (frame == 22) Engine::SendTouch(1, Engine::Phase::Ended, at);
    // Checked before the second touch begins in this same frame, so the first tap alone has chosen
    // the way and left the gallop running.
    if (frame == 40) {
      EXPECT_EQ(p.state, GameRoot::State::Gallop);
    }
    if (frame == 40) Engine::SendTouch(1, Engine::Phase::Began, at);
    if (frame == 42) Engine::SendTouch(1, Engine::Phase::Ended, at);
  };
  // The second tap, from frame 40 to 42, must have skipped the rest of the gallop by frame 52.
  play.end = [](Play& p) { EXPECT_EQ(p.state, GameRoot::State::Play); };
  play.Run({.frameTime = 0.05f, .frames = 52, .pictures = {"Art/map_note"}});
}

// The fight waits for the player, but not for one who has not seen the boss yet.
TEST(Front, ABossCardCannotBeClosedBeforeItIsSeen) {
  Play play;
  play.frame = [](Play& p) {
    const uint64_t frame = Engine::FrameNumber();
    if (frame == 2) p.MeetBoss();
    if (frame == 8) Tap(Key::E);
    // The press in frame 8 came 0.6 seconds after the meeting and must have been lost: the card is
    // still open and unread.
    if (frame == 60) {
      EXPECT_TRUE(p.shown.cardUnread && p.bossCard->IsOpen());
    }
    if (frame == 60) Tap(Key::E);
    // The card counts as read soon after the press, while the page itself has until frame 75 to
    // close.
    if (frame == 64) {
      EXPECT_FALSE(p.shown.cardUnread);
    }
    if (frame == 75) {
      EXPECT_FALSE(p.bossCard->IsOpen());
    }
    if (frame == 75) p.world->boss = nullptr;
  };
  play.Run({.frameTime = 0.1f, .frames = 77});
}

// A player who gives up before the fight does not see the boss's card in town.
TEST(Front, ABossCardDoesNotFollowAForfeitIntoTown) {
  Play play;
  play.frame = [](Play& p) {
    const uint64_t frame = Engine::FrameNumber();
    if (frame == 2) {
      p.progress.tutorialDone = true;
      p.MeetBoss();
    }
    if (frame == 8) {
      EXPECT_TRUE(p.bossCard->IsOpen());
      p.Forfeit();
    }
    // The forfeit takes some frames. Once no page is left, the world must be the town.
    if (frame > 8 && p.pages->Empty()) {
      EXPECT_TRUE(p.world->run.town);
      EXPECT_FALSE(p.bossCard->IsOpen());
    }
  };
  play.Run({.frameTime = 0.1f, .frames = 32});
}

TEST(Front, TheEndOfARideListsItsResults) {
  Play play;
  play.frame = [](Play& p) {
    const uint64_t frame = Engine::FrameNumber();
    if (frame == 2) {
      World& w = *p.world;
      // Thirty kills are still few and 31 are plenty, so the two values test both sides of the
      // limit. The 61 seconds must read as 1:01 below.
      w.run.kills = 30, w.run.time = 61, w.lastHurtBy = "pit";
      EXPECT_TRUE(RunResult(w, false, 5, 0).epitaph.ends_with("Didn't take many with him."));
      // The words depend on the killer and the harm together: a shot from the rattler is a bite,
      // from the bandit a shot, and fire goes before the bite.
      const std::tuple<const char*, Harm, const char*> deaths[] = {{"pit", Harm::Fall, "Lost down a hole in "},
                                                                   {"rattler", Harm::Shot, "Bitten to death in "},
                                                                   {"rattler", Harm::Burn, "Burned to death in "},
                                                                   {"bandit", Harm::Shot, "Shot dead in "}};
      for (const auto& [by, how, words] : deaths) {
        w.lastHurtBy = by, w.lastHarm = how;
        EXPECT_TRUE(RunResult(w, false, 5, 0).epitaph.starts_with(words)) << words;
      }
      w.run.kills = 31, w.run.bounty = "somebody";
      const RunResult lost(w, false, 5, 2);
      EXPECT_TRUE(lost.epitaph.ends_with("Took plenty with him."));
      // The rows are found by their position, so a new row in the list moves the numbers 7, 8 and
      // 9.
      EXPECT_EQ(lost.stats[0].second, "1 / 5   (" + w.CurBiome().name + ")");
      EXPECT_EQ(lost.stats[7].second, "1:01");
      EXPECT_EQ(lost.stats[8].second, "Got away");
      EXPECT_EQ(lost.stats[9].second, "+" + UiKit::PaperDollars(2));
      // The utility is a single optional thing and adds one at most; weapons and relics add one
      // for each piece.
      EXPECT_EQ(lost.carried.size(), w.player.weapons.size() + w.player.relics.size() + (w.player.utility ? 1 : 0));
      EXPECT_TRUE(RunResult(w, true, 5, 2).killedBy.empty());
      p.progress.tutorialDone = true;
      p.ShowEnd(false);
    }
    // Pressed in each frame up to 9, also right after the page opens. None of these may close it,
    // as frame 18 shows.
    if (frame < 10) Tap(Key::R);  // still hammered from the fight
    if (frame == 18) {            // his numbers are not all there yet
      EXPECT_TRUE(p.pages->Find<RunEndedPage>());
      Tap(Key::R);
    }
  };
  play.end = [](Play& p) {
    ASSERT_TRUE(p.world);
    EXPECT_TRUE(p.world->run.town);
  };
  play.Run({.frameTime = 0.1f, .frames = 80});
}

// The key that puts a card away presses nothing on the page below it.
TEST(Front, UnlockCardsTakeThePressesOfThePageBelow) {
  Play play;
  play.frame = [](Play& p) {
    const uint64_t frame = Engine::FrameNumber();
    if (frame == 2) {
      p.progress.tutorialDone = true;
      // Queued before the end is shown, so the card is already waiting when the page opens.
      p.QueueUnlock({.kind = Dravo::Sim::UnlockEvent::Rider, .id = Content::Heroes.back().id});
      p.ShowEnd(false);
    }
    if (frame == 30) Tap(Key::R);
    // Neither these presses nor the R before them may close the card or take the page below away;
    // both are checked in frame 45.
    if (frame == 35 || frame == 37) Tap(Key::Right);
    if (frame == 45) {
      EXPECT_TRUE(p.unlocks->open);
      EXPECT_TRUE(p.pages->Top()->rootNode->Visible());
    }
    // The last press of the test. From here the way must lead into the town by frame 60.
    if (frame == 45) Tap(Key::Enter);
  };
  play.end = [](Play& p) {
    ASSERT_TRUE(p.world);
    EXPECT_TRUE(p.world->run.town);
  };
  play.Run({.frameTime = 0.1f, .frames = 60});
}
