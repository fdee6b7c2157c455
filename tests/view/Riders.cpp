/*
 * Drives the page where a rider is chosen, and the gallop page, through scripted frames, and
 * checks what reaches progress, world and screen. A test hands Play a frame callback that compares
 * the frame number: one frame opens a page or sends input, a later one looks at the result. The
 * frame numbers are thus the order of the steps, and the frames given to Run must exceed the last
 * number used. What is on screen is found by walking the node tree under a page's root.
 */
#include <algorithm>

#include "engine/Input.h"
#include "sim/content/Content.h"
#include "sim/content/HeroDef.h"
#include "sim/content/UtilityDef.h"
#include "sim/state/Player.h"
#include "sim/state/RunState.h"
#include "sim/world/World.h"
#include "tests/view/Play.h"
#include "tests/view/PlayerInput.h"
#include "view/base/ItemText.h"
#include "view/pages/GallopPage.h"
#include "view/pages/RidersPage.h"

using namespace Dravo::View;

// A locked rider stays in town, a locked option cannot be chosen, and the run has the rider, kit and difficulty that
// were chosen.
TEST(Riders, RideOutAsChosen) {
  Play play;
  play.frame = [](Play& p) {
    const uint64_t frame = Engine::FrameNumber();
    const auto& riders = Dravo::Sim::Content::Heroes;
    if (frame == 5) {
      p.progress.tutorialDone = true;
      p.progress.rider = riders[2].id;  // locked: the first stands in for him
      p.progress.heroWins[riders[0].id] = 1;
      p.OpenHeroSelect();
      RidersPage& page = *p.pages->Find<RidersPage>();
      page.Select(-1);
      page.RideOut();
      // The page being still open is the sign that RideOut refused.
      ASSERT_EQ(p.pages->Find<RidersPage>(), &page) << "the last rider is locked";
      // An index past either end wraps around: -1 landed on the last rider, and size() lands on
      // the first, who is the one expected at frame 33.
      page.Select(int(riders.size()));
      page.PickKit(0, 1);
      // Refused with one win, so the kit expected later is {1, 0, 0}: option 1 in slot 0, and slot
      // 1 still at 0.
      page.PickKit(1, 1);  // takes two bosses
      page.PickDifficulty(2);
    }
    if (frame == 30) Tap(Engine::Key::Enter);
    if (frame == 33) {
      EXPECT_TRUE(p.pages->Empty());
      EXPECT_EQ(p.progress.rider, riders[0].id);
      EXPECT_EQ(p.progress.loadouts[riders[0].id], (Dravo::Sim::Loadout{1, 0, 0}));
      EXPECT_EQ(p.world->player.hero, &riders[0]);
      EXPECT_EQ(p.world->run.difficulty, 2);
    }
  };
  play.Run({.frames = 36});
}

// On the way to the next stop as well; a rider without pictures of his own is shown as another one.
TEST(Riders, TheChosenOneIsSeenOnTheWay) {
  Play play;
  play.frame = [](Play& p) {
    // Static, so that the lambda can call itself by name without a capture; a std::function,
    // because an auto variable cannot be used in its own initializer.
    static const std::function<bool(Engine::Node&, const std::string&)> shows = [](Engine::Node& in,
                                                                                   const std::string& name) {
      const auto* picture = dynamic_cast<const Engine::Picture*>(&in);
      if (picture && picture->sprite && picture->sprite->name == name) return true;
      return std::any_of(in.Children().begin(), in.Children().end(),
                         [&](const auto& child) { return shows(*child, name); });
    };
    const struct {
      uint64_t frame;
      int rider;
      const char* picture;
    } rides[] = {{5, 1, "Art/horse_m_dapple_GAMBLER_0"}, {10, 2, "Art/horse_m_dapple_0"}};
    for (const auto& ride : rides) {
      if (Engine::FrameNumber() != ride.frame) continue;
      p.world->player.hero = &Dravo::Sim::Content::Heroes[size_t(ride.rider)];
      p.OpenGallop(&Dravo::Sim::Content::BiomeByKey("forest"), 5);
      EXPECT_TRUE(shows(*p.pages->Find<GallopPage>()->rootNode, ride.picture)) << ride.picture;
    }
  };
  play.Run({.frames = 12, .pictures = {"Art/horse_m_dapple_0", "Art/horse_m_dapple_GAMBLER_0"}});
}

// The pictures of the riders in full colour.
static std::vector<std::string> Lit(const Engine::Node& in) {
  std::vector<std::string> all;
  const auto* picture = dynamic_cast<const Engine::Picture*>(&in);
  // A head in full colour has the colour of a default Engine::Color(), so a tinted one is passed
  // over.
  if (picture && in.name.starts_with("ui_head_") && picture->color == Engine::Color()) all.push_back(in.name);
  for (const auto& child : in.Children()) {
    for (const std::string& name : Lit(*child)) all.push_back(name);
  }
  return all;
}

// A click chooses, another one on the same rider starts the run.
TEST(Riders, ThePressThatChoosesOneOnlyChooses) {
  Play play;
  play.frame = [](Play& p) {
    const uint64_t frame = Engine::FrameNumber();
    const auto& riders = Dravo::Sim::Content::Heroes;
    const auto click = [&](int card) {
      std::vector<const Engine::Node*> cards;
      const std::function<void(const Engine::Node&)> look = [&](const Engine::Node& in) {
        // A card is known by being a button of exactly 152 by 152. The cards are gathered in tree
        // order, which has to match the order of Heroes for the index to fit.
        if (in.TheButton() && in.size == Engine::Vec2{152, 152}) cards.push_back(&in);
        for (const auto& child : in.Children()) look(*child);
      };
      look(*p.pages->Top()->rootNode);
      // If the card size changes, or another button gets the same size, the count fails here
      // before a wrong node is clicked.
      ASSERT_EQ(cards.size(), riders.size());
      ClickAt(cards[size_t(card)]->ScreenCentre());
    };
    // Opens the page again for the next round, with the rider who just rode as the chosen one:
    // after gone(2), one press of Right and Enter must ride out with rider 3.
    const auto gone = [&](int rider) {
      EXPECT_FALSE(p.pages->Find<RidersPage>());
      EXPECT_EQ(p.world->player.hero, &riders[size_t(rider)]);
      p.OpenHeroSelect();
    };
    if (frame == 5) p.progress.devMode = true, p.OpenHeroSelect();  // all may ride
    // The same click twice: after the first, the page is still open at frame 50 with rider 2 as
    // the single lit head; after the second, the run has begun by frame 85.
    if (frame == 40 || frame == 80) click(2);
    if (frame == 50) {
      EXPECT_TRUE(p.pages->Find<RidersPage>());
      EXPECT_EQ(Lit(*p.pages->Top()->rootNode), std::vector{"ui_head_" + riders[2].sprite + "H1"});
    }
    if (frame == 85) gone(2);
    if (frame == 120) Tap(Engine::Key::Right);
    if (frame == 123) Tap(Engine::Key::Enter);
    if (frame == 126) gone(3);
    if (frame == 160) click(1);
    if (frame == 164) Tap(Engine::Key::Enter);
    if (frame == 167) gone(1);
  };
  play.Run({.w = 960, .h = 540, .frames = 168, .drawEvery = 1000});
}

// By mouse and by gamepad, though a press on it does nothing.
TEST(Riders, TheActiveItemSaysWhatItDoes) {
  for (const bool pad : {false, true}) {
    SCOPED_TRACE(pad);
    Play play;
    play.frame = [=](Play& p) {
      const uint64_t frame = Engine::FrameNumber();
      const auto& riders = Dravo::Sim::Content::Heroes;
      // The first rider with a utility serves as the example. The content must have at least one,
      // since the next line dereferences the result.
      const auto rider = std::ranges::find_if(riders, [](const auto& it) { return !it.utility.empty(); });
      const Dravo::Sim::UtilityDef& item = Dravo::Sim::Content::Utility(rider->utility);
      const auto isDescribed = [&] {
        return Reads(*p.pages->Top()->rootNode, Describe(ItemKind::Utility, item.id).desc);
      };
      if (frame == 5) {
        p.progress.devMode = true;  // all may ride
        p.progress.rider = rider->id;
        p.OpenHeroSelect();
      }
      if (frame == 40) {
        // The text must be absent first, or finding it at frame 60 would not show that pointing at
        // the item brought it up.
        EXPECT_FALSE(isDescribed());
        const Engine::Node* name = FindWords(*p.pages->Top()->rootNode, item.name + "  [Space]");
        ASSERT_TRUE(name);
        // Both ways aim at the same spot, by focus or by mouse position, and no press is sent.
        pad ? Engine::FocusNear(name->ScreenCentre()) : Engine::SendMouse(name->ScreenCentre());
      }
      if (frame == 60) {
        EXPECT_TRUE(isDescribed());
      }
    };
    play.Run({.w = 960, .h = 540, .frames = 62, .drawEvery = 1000});
  }
}
