#include <gtest/gtest.h>

#include "sim/state/Events.h"
#include "sim/town/Scenes.h"
#include "sim/town/TownLife.h"
#include "tests/view/Play.h"
#include "tests/view/PlayerInput.h"
#include "view/pages/HousePage.h"
#include "view/pages/TownLedgerPage.h"
#include "view/pages/TownMapPage.h"

using namespace Dravo::View;
using UiKit::PaperDollars;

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
      p.progress.tutorialDone = p.progress.arrived = p.progress.sheriffMet = p.progress.ledgerSeen = true;
      p.progress.papers = 12;
      p.EnterTown();
    }
    for (const Step& step : steps) {
      if (step.frame == frame) step.what(p);
    }
  };
  play.Run({.w = 960, .h = 540, .frames = steps.back().frame + 1, .drawEvery = 1000, .pictures = {"Art/map_paper"}});
}

}  // namespace

TEST(TownVisits, OneServiceFromEachHouse) {
  Visit({{20, [](Play& p) { p.OpenTownPage(TownMenuEvent::House, "saloon"); }},
         {30, [](Play& p) { Click(p.pages->Find<HousePage>(), "Loose Talk"); }},
         {40, [](Play& p) { Click(p.pages->Find<HousePage>(), "Pay " + PaperDollars(1)); }},
         {50, [](Play& p) {
            EXPECT_EQ(p.progress.papers, 11);
            EXPECT_EQ(p.progress.bought.size(), 1u);
            EXPECT_FALSE(FindButton(*p.pages->Find<HousePage>()->rootNode, "Pay " + PaperDollars(1)));
          }}});
}

// The cards with the rim of the chosen one.
static std::vector<const Engine::Node*> Marked(const Engine::Node& in) {
  std::vector<const Engine::Node*> all;
  const auto* card = dynamic_cast<const Engine::Picture*>(&in);
  if (card && !card->effects.empty() && card->effects[0].color == UiKit::ChosenRim) all.push_back(card);
  for (const auto& child : in.Children()) {
    for (const Engine::Node* marked : Marked(*child)) all.push_back(marked);
  }
  return all;
}

// The player has chosen nothing yet as a page opens, so it says what can be had there. A press chooses.
TEST(TownVisits, NothingIsChosenWhenAPageOpens) {
  const struct {
    const char *house, *marked, *says, *next;
    std::string offers;
  } pages[] = {{"saloon", nullptr, "One service for each ride.", "Lucky Coin", "Pay " + PaperDollars(2)},
               {"stable", "Old Nag", "One service for each ride.", "Mustang", "Pay " + PaperDollars(1)},
               {"sheriff", nullptr, "Take Bounty", "Silas Crowe", "Take Bounty"}};
  enum By { Keys, Pad, Mouse, Finger };
  for (const By by : {Keys, Pad, Mouse, Finger}) {
    const TouchDevice phone(by == Finger);
    std::vector<Step> steps;
    for (size_t i = 0; i < std::size(pages); i++) {
      const auto& page = pages[i];
      const std::string where = std::string(page.house) + " by " + std::to_string(by);
      const auto expect = [=](Play& p, const char* marked, const std::string& says, bool can) {
        const Engine::Node& sheet = *p.pages->Top()->rootNode;
        const std::vector<const Engine::Node*> all = Marked(sheet);
        EXPECT_EQ(all.size(), size_t(marked != nullptr)) << where;
        EXPECT_TRUE(all.empty() || Reads(*all.front(), marked)) << where;
        EXPECT_TRUE(Reads(sheet, says)) << where;
        const Engine::Node* button = FindButton(*p.pages->Top()->rootNode, says);
        EXPECT_EQ(button && button->TheButton()->enabled, can) << where;
      };
      steps.push_back({20 + 100 * i, [=](Play& p) {
                         p.pages->CloseAll();
                         p.progress.built.push_back(page.house), p.progress.tier[page.house] = 2;
                         p.progress.offers = {"boss_bandit", "boss_miner"};
                         if (by == Keys) Tap(Engine::Key::E);
                         if (by == Pad) Tap(Engine::PadButton::North);
                         if (by == Mouse) Engine::SendMouse({float(20 + 20 * i), 20});
                         p.OpenTownPage(TownMenuEvent::House, page.house);
                       }});
      steps.push_back({60 + 100 * i, [=](Play& p) {
                         expect(p, page.marked, page.says, false);
                         if (by == Keys) return Tap(Engine::Key::Right);
                         if (by == Pad) return Tap(Engine::PadButton::Right);
                         const Engine::Node* next = FindButton(*p.pages->Top()->rootNode, page.next);
                         ASSERT_TRUE(next) << where;
                         const Engine::Vec2 at = next->ScreenCentre();
                         if (by == Finger) {
                           Engine::SendTouch(int64_t(i), Engine::Phase::Began, at);
                           return Engine::SendTouch(int64_t(i), Engine::Phase::Ended, at);
                         }
                         Click(p.pages->Top(), page.next);
                       }});
      steps.push_back({64 + 100 * i, [=](Play&) {
                         if (by == Keys) Tap(Engine::Key::Enter);
                         if (by == Pad) Tap(Engine::PadButton::South);
                       }});
      steps.push_back({70 + 100 * i, [=](Play& p) { expect(p, page.next, page.offers, true); }});
    }
    Visit(std::move(steps));
  }
}

// A price is gold where it can be paid, and red where not: it is too much, or something was bought here already.
TEST(TownVisits, APriceSaysWhetherItCanBePaid) {
  const auto expect = [](Play& p, std::initializer_list<std::pair<std::string, Engine::Color>> prices) {
    for (const auto& [price, color] : prices) {
      const std::function<bool(const Engine::Node&)> shows = [&, price = price, color = color](const Engine::Node& in) {
        const auto* text = dynamic_cast<const Engine::Text*>(&in);
        return (text && text->text == price && text->color == color) ||
               std::any_of(in.Children().begin(), in.Children().end(), [&](auto& child) { return shows(*child); });
      };
      EXPECT_TRUE(shows(*p.pages->Top()->rootNode)) << price;
    }
  };
  using UiKit::Gold, UiKit::Red;
  Visit({{20,
          [](Play& p) {
            p.progress.papers = 2, p.progress.tier["saloon"] = 2, p.progress.built = {"saloon"};
            p.OpenTownPage(TownMenuEvent::House, "saloon");
          }},
         {30,
          [&](Play& p) {
            expect(p, {{PaperDollars(1), Gold}, {PaperDollars(2), Gold}, {PaperDollars(3), Red}});
            Click(p.pages->Top(), "Loose Talk");
          }},
         {40, [](Play& p) { Click(p.pages->Top(), "Pay " + PaperDollars(1)); }},
         {50,
          [&](Play& p) {
            expect(p, {{PaperDollars(1), Gold}, {PaperDollars(2), Red}, {PaperDollars(3), Red}});
            p.pages->Back();
            p.progress.offers = {"boss_bandit"};
            p.OpenTownPage(TownMenuEvent::House, "sheriff");
          }},
         {55, [&](Play& p) {
            expect(p, {{PaperDollars(1), Gold}});
          }}});
}

// To the thing itself, and on to what it costs. The focus that goes across the book does not come to the button that
// closes it.
TEST(TownVisits, AGamepadChoosesAndPays) {
  using Engine::PadButton;
  const auto press = [](uint64_t frame, PadButton button) { return Step{frame, [=](Play&) { Tap(button); }}; };
  Visit({{18,
          [](Play&) {
            Engine::SendSticks({0, -1}, {});
          }},  // the player was walking, and still is
         {20, [](Play& p) { p.OpenTownPage(TownMenuEvent::House, "saloon"); }},
         {60, [](Play&) { Engine::SendSticks({}, {}); }},
         press(65, PadButton::South),
         press(70, PadButton::Down),
         press(75, PadButton::South),
         {80,
          [](Play& p) {
            EXPECT_EQ(p.progress.papers, 11);
            p.pages->CloseAll();
            p.progress.offers = {"boss_bandit", "boss_prophet"};
            p.OpenTownPage(TownMenuEvent::House, "sheriff");
          }},
         press(110, PadButton::Right),
         press(115, PadButton::South),
         press(120, PadButton::Down),
         press(125, PadButton::South),
         {130,
          [](Play& p) {
            EXPECT_EQ(p.progress.accepted, "boss_prophet");
            p.talk->Close();
            p.OpenTownPage(TownMenuEvent::Ledger);
          }},
         press(170, PadButton::Right),  // from the store
         press(175, PadButton::South),
         press(180, PadButton::Right),
         press(185, PadButton::Right),
         press(190, PadButton::South),
         {195, [](Play& p) {
            EXPECT_FALSE(p.pages->Empty());
            EXPECT_EQ(p.progress.work, "grow:saloon");
          }}});
}

// With every device, and also right after the mouse, which leaves the card that it points at highlighted. What leads
// through a talk chooses nothing.
TEST(TownVisits, APressTakesWhatIsHighlighted) {
  const std::function<void()> presses[] = {[] { Tap(Engine::Key::Enter); }, [] { Tap(Engine::PadButton::South); }};
  for (const bool mouse : {false, true}) {
    for (const auto& press : presses) {
      SCOPED_TRACE(testing::Message() << &press - presses << (mouse ? " after the mouse" : ""));
      Visit({{20,
              [](Play& p) {
                p.progress.tier["saloon"] = 2;
                p.OpenTownPage(TownMenuEvent::House, "saloon");
              }},
             {50,
              [&](Play& p) {
                if (mouse) Engine::SendMouse(FindButton(*p.pages->Top()->rootNode, "Hired Gun")->ScreenCentre());
              }},
             {60, [&](Play&) { press(); }},
             {65, [&](Play&) { Tap(Engine::Key::E); }},
             {70, [&](Play& p) {
                EXPECT_TRUE(FindButton(*p.pages->Top()->rootNode, "Pay " + PaperDollars(mouse ? 3 : 1)));
                EXPECT_EQ(p.progress.papers, 12);
              }}});
    }
  }
}

// The keys that lead through a talk also press buttons. A player who goes on with them as a page opens chooses nothing,
// however long, and at any pace.
TEST(TownVisits, PressingOnAfterATalkChoosesNothing) {
  const std::function<void()> presses[] = {[] { Tap(Engine::Key::Enter); }, [] { Tap(Engine::PadButton::South); }};
  for (const auto& press : presses) {
    for (const size_t pace : {10, 70}) {
      SCOPED_TRACE(testing::Message() << &press - presses << " each " << pace << " frames");
      const auto expect = [](Play& p, bool chosen) {
        EXPECT_EQ(FindButton(*p.pages->Top()->rootNode, "Pay " + PaperDollars(1)) != nullptr, chosen);
      };
      std::vector<Step> steps = {{20, [](Play& p) {
                                    p.OpenTalk("Belle|What'll it be?", {});
                                    p.HandleEvent(TownMenuEvent{TownMenuEvent::House, "saloon"});
                                  }}};
      for (size_t frame = 90; frame < 400; frame += pace) steps.push_back({frame, [&](Play&) { press(); }});
      steps.push_back({410, [=](Play& p) { expect(p, false); }});
      steps.push_back({500, [&](Play&) { press(); }});
      steps.push_back({510, [=](Play& p) { expect(p, true); }});
      Visit(std::move(steps));
    }
  }
}

// Nor does a click anywhere else: beside the page it would close what the player has not seen.
TEST(TownVisits, ClickingOnAfterATalkClosesNothing) {
  for (const bool phone : {false, true}) {
    SCOPED_TRACE(phone);
    const TouchDevice device(phone);
    const auto click = [=](uint64_t frame, Engine::Vec2 at) {
      return Step{frame, [=](Play&) { phone ? TapAt(at, int64_t(frame)) : ClickAt(at); }};
    };
    constexpr Engine::Vec2 words{480, 80}, besideThePage{8, 500};
    Visit({{20,
            [](Play& p) {
              p.OpenTalk("Belle|What'll it be?", {});
              p.HandleEvent(TownMenuEvent{TownMenuEvent::House, "saloon"});
            }},
           click(45, words),
           click(65, words),
           click(75, besideThePage),
           {80, [](Play& p) { EXPECT_TRUE(p.pages->Find<HousePage>()); }},
           click(200, besideThePage),
           {205, [](Play& p) { EXPECT_TRUE(p.pages->Empty()); }}});
  }
}

// Death by burning oil counts as death by fire.
TEST(TownVisits, TheGraveyardCountsEachKillerOnce) {
  Visit({{20,
          [](Play& p) {
            p.progress.deaths = {{"fire", 2}, {"oil", 3}};
            p.OpenTownPage(TownMenuEvent::Graveyard);
          }},
         {30, [](Play& p) { EXPECT_TRUE(Reads(*p.pages->Top()->rootNode, "x5")); }}});
}

// Before and after. A player who clicks on and on through the sheriff's words has not chosen a boss yet; one who clicks
// elsewhere has.
TEST(TownVisits, TheSheriffSpeaksOfATakenBounty) {
  constexpr Engine::Vec2 firstPoster{385, 278};
  Visit(
      {{20,
        [](Play& p) {
          p.progress.offers = {"boss_prophet", "boss_bandit"};
          p.OpenTalk("Amos|Pick one.", {});
          p.HandleEvent(TownMenuEvent{TownMenuEvent::House, "sheriff"});
        }},
       {45, [=](Play&) { ClickAt(firstPoster); }},
       {60, [=](Play&) { ClickAt(firstPoster); }},
       {65, [=](Play&) { ClickAt(firstPoster); }},
       {68, [](Play& p) { EXPECT_FALSE(FindButton(*p.pages->Top()->rootNode, "Take Bounty")->TheButton()->enabled); }},
       {70,
        [=](Play&) {
          ClickAt(firstPoster + Engine::Vec2{180, 0});
        }},
       {100, [](Play& p) { Click(p.pages->Find<HousePage>(), "Take Bounty"); }},
       {120, [](Play& p) {
          EXPECT_EQ(p.progress.accepted, "boss_bandit");
          EXPECT_TRUE(p.pages->Empty());
          EXPECT_TRUE(p.TalkFocus());
        }}});
}

// The presses that skip the sheriff's lines neither close the posters that he shows before the last one, nor take any.
// With or without one, he then goes on.
TEST(TownVisits, TheSheriffsWelcomeShowsItsPostersToWhoeverSkipsIt) {
  static constexpr Engine::Vec2 words{480, 80};
  const std::function<void()> presses[] = {
      [] { Tap(Engine::Key::E); },      [] { Tap(Engine::Key::Enter); },
      [] { Tap(Engine::Key::Escape); }, [] { Tap(Engine::PadButton::South); },
      [] { ClickAt(words); },           [] { TapAt(words, int64_t(Engine::FrameNumber())); }};
  for (const auto& press : presses) {
    const int64_t by = &press - presses;
    const TouchDevice phone(&press == std::end(presses) - 1);
    const bool takesOne = by % 2 == 1;
    Play play;
    uint64_t opened = 0;
    play.frame = [&](Play& p) {
      const uint64_t frame = Engine::FrameNumber();
      if (frame == 5) {
        p.progress.tutorialDone = p.progress.arrived = true;
        p.progress.offers = {"boss_miner", "boss_bandit", "boss_prophet"};
        p.EnterTown();
        Dravo::Sim::Town::StartSheriffWelcome(*p.world);
      }
      if (!opened && p.pages->Find<HousePage>()) opened = frame;
      const uint64_t age = opened ? frame - opened : 0;
      if (age < 200 && frame % 20 == 0) press();
      if (age == 200) {
        ASSERT_TRUE(p.pages->Find<HousePage>()) << by;
        EXPECT_FALSE(FindButton(*p.pages->Top()->rootNode, "Take Bounty")->TheButton()->enabled) << by;
      }
      if (age == 300) takesOne ? Click(p.pages->Top(), "Silas Crowe") : p.pages->Back();
      if (age == 320 && takesOne) Click(p.pages->Top(), "Take Bounty");
      if (age > 330 && frame % 20 == 0) Tap(Engine::Key::E);
    };
    play.end = [&](Play& p) {
      EXPECT_EQ(p.progress.accepted, takesOne ? "boss_miner" : "") << by;
      EXPECT_TRUE(p.world->town->escort->who) << "he leads the way";
    };
    play.Run({.w = 960, .h = 540, .frames = 950, .drawEvery = 1000});
  }
}

TEST(TownVisits, TheLedgerPaysForOneJobAtATime) {
  Visit({{20, [](Play& p) { p.OpenTownPage(TownMenuEvent::Ledger); }},
         {30, [](Play& p) { Click(p.pages->Find<TownLedgerPage>(), PaperDollars(7)); }},
         {40, [](Play& p) {
            EXPECT_EQ(p.progress.papers, 5);
            EXPECT_EQ(p.progress.work, "build:store");
          }}});
}

TEST(TownVisits, TheMapRingsTheLastStopOnceItIsKnown) {
  const auto rings = [](Play& p) {
    int shown = 0;
    for (const auto& thing : p.pages->Find<TownMapPage>()->rootNode->Children().back()->Children()) {
      shown += thing->name == "map_ring" && thing->Shown();
    }
    return shown;
  };
  Visit({{20, [](Play& p) { p.OpenTownPage(TownMenuEvent::Map); }},
         {30,
          [&](Play& p) {
            EXPECT_EQ(rings(p), 0);
            p.progress.stats["finalKnown"] = 1;
            p.pages->Back();
            p.OpenTownPage(TownMenuEvent::Map);
          }},
         {40, [&](Play& p) { EXPECT_EQ(rings(p), 1); }}});
}

TEST(TownVisits, TheMapClosesByAClickBesideIt) {
  const auto click = [](float y) { return [y](Play&) { ClickAt({480, y}); }; };
  Visit({{20, [](Play& p) { p.OpenTownPage(TownMenuEvent::Map); }},
         {30, click(270)},
         {40, [](Play& p) { EXPECT_TRUE(p.pages->Find<TownMapPage>()) << "closed by a click on a stop"; }},
         {41, click(10)},
         {50, [](Play& p) { EXPECT_TRUE(p.pages->Empty()); }}});
}
