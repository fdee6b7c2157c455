#include <gtest/gtest.h>

#include "sim/content/Content.h"
#include "tests/view/Hands.h"
#include "tests/view/Play.h"
#include "view/pages/Route.h"

using namespace Dravo::View;

// One choice, once: keys wait half a second, numbers do not, and a second press goes nowhere.
TEST(Route, IsChosenOnce) {
  Play play;
  int picked = 0, last = -1;
  play.frame = [&](Play& p) {
    const uint64_t frame = Engine::FrameNumber();
    if (frame == 10) {
      p.progress.beaten = {"boss_bandit"};
      p.state = GameRoot::State::Reward;
      p.trails = Dravo::Sim::Content::Route(1);
      ASSERT_EQ(p.trails.size(), 2u);
      RoutePage::Choice choice{.stops = p.trails};
      p.pages->Open<RoutePage>(p.progress, choice, [&](int way) { picked++, last = way; });
    }
    if (frame == 15 || frame == 50 || frame == 53) Tap(frame == 50 ? Engine::Key::Down : Engine::Key::Enter);
    if (frame == 20) {
      EXPECT_EQ(picked, 0);
    }
    if (frame == 56 || frame == 58) Tap(Engine::Key::Digit2);
    if (frame == 60) Tap(Engine::Key::Escape);
    if (frame == 65) {
      EXPECT_TRUE(p.pages->Find<RoutePage>());
    }
  };
  play.end = [&](Play&) {
    EXPECT_EQ(picked, 1);
    EXPECT_EQ(last, 0);
  };
  play.Run({.frames = 70});
}
