#include <gtest/gtest.h>

#include "sim/content/Content.h"
#include "tests/view/Play.h"
#include "tests/view/PlayerInput.h"
#include "view/pages/RoutePage.h"

using namespace Dravo::View;

namespace {

// One offer, once: keys wait half a second, numbers do not, and a second press goes nowhere. The page never chooses for
// the player, though his mouse may lie on a note.
void Choose(bool pad) {
  SCOPED_TRACE(pad);
  Play play;
  int picked = 0, last = -1;
  const auto step = [&] { pad ? Tap(Engine::PadButton::Down) : Tap(Engine::Key::Down); };
  const auto take = [&] { pad ? Tap(Engine::PadButton::South) : Tap(Engine::Key::Enter); };
  play.frame = [&](Play& p) {
    const uint64_t frame = Engine::FrameNumber();
    if (frame == 5 && pad) Engine::SendMouse({264, 70}), Tap(Engine::PadButton::North);
    if (frame == 10) {
      p.progress.beaten = {"boss_bandit"};
      p.state = GameRoot::State::Route;
      p.session.stopsToPick = Dravo::Sim::Content::Route(1);
      ASSERT_EQ(p.session.stopsToPick.size(), 2u);
      RoutePage::Offer offer{.stops = p.session.stopsToPick};
      p.pages->Open<RoutePage>(p.progress, offer, [&](int way) { picked++, last = way; });
    }
    if (frame == 15 || frame == 75 || frame == 83) take();
    if (frame == 80) step();
    if (frame == 79) {
      EXPECT_EQ(picked, 0);
    }
    if (frame == 86 || frame == 88) Tap(Engine::Key::Digit2);
    if (frame == 90) Tap(Engine::Key::Escape);
    if (frame == 95) {
      EXPECT_TRUE(p.pages->Find<RoutePage>());
    }
  };
  play.end = [&](Play&) {
    EXPECT_EQ(picked, 1);
    EXPECT_EQ(last, 0);
  };
  play.Run({.frames = 100, .drawEvery = 1000, .pictures = {"Art/map_note"}});
}

}  // namespace
TEST(Route, IsChosenOnce) {
  Choose(false);
  Choose(true);
}

// The player's mouse may lie anywhere: the note leaves it as it flies in.
TEST(Route, ASingleWayStaysChosen) {
  Play play;
  int picked = 0;
  play.frame = [&](Play& p) {
    const uint64_t frame = Engine::FrameNumber();
    if (frame == 5) {
      p.state = GameRoot::State::Route;
      p.session.stopsToPick = {Dravo::Sim::Content::Route(1).front()};
      RoutePage::Offer offer{.stops = p.session.stopsToPick};
      p.pages->Open<RoutePage>(p.progress, offer, [&](int) { picked++; });
    }
    if (frame > 10 && frame < 50) Engine::SendMouse({frame % 2 ? 5.f : 290.f, 110});
    if (frame == 60) Tap(Engine::Key::Enter);
  };
  play.end = [&](Play&) { EXPECT_EQ(picked, 1); };
  play.Run({.frames = 65, .drawEvery = 1000, .pictures = {"Art/map_note"}});
}
