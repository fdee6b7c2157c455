#include <gtest/gtest.h>

#include "sim/content/Content.h"
#include "tests/view/Hands.h"
#include "tests/view/Play.h"

using namespace Dravo;
using namespace Dravo::View;
using Engine::Key;

// The first press shows the rest of the line, the next one closes it; presses just after either do nothing. The world
// waits, and the press that closes the line is not the game's.
TEST(Talk, WaitsForItsPresses) {
  Play play;
  float stopped = 0;
  play.frame = [&](Play& p) {
    const uint64_t frame = Engine::FrameNumber();
    if (frame == 20) {
      p.OpenTalk("Amos|So you rode in after all. The last one who did, they buried behind the chapel.", {});
      stopped = p.world->time;
    }
    if (frame == 26 || frame == 40 || frame == 45 || frame == 60) Tap(Key::Escape);
    if (frame == 59) {
      EXPECT_TRUE(p.TalkFocus());
      EXPECT_EQ(p.world->time, stopped);
    }
    if (frame == 63) {
      EXPECT_FALSE(p.TalkFocus());
      EXPECT_TRUE(p.pages->Empty());
    }
    if (frame == 70) {
      EXPECT_GT(p.world->time, stopped);
    }
  };
  play.Run({.frames = 80});
}

// Everything at once, then the rest: a press on cards that are still coming in only brings them in.
TEST(Talk, AnnouncementsTurnTheirPages) {
  Play play;
  play.frame = [&](Play& p) {
    const uint64_t frame = Engine::FrameNumber();
    if (frame == 20) {
      std::vector<Unlocked> items;
      for (int i = 0; i < 16; i++) items.push_back({Sim::Content::Weapons[size_t(i)].id, Unlocked::Weapon});
      p.OpenItemCards(items);
    }
    if (frame == 40 || frame == 50 || frame == 90) Tap(Key::E);  // all in; next page; closed
    if (frame == 45 || frame == 89 || frame == 95) {
      EXPECT_EQ(p.UnlocksOpen(), frame < 95);
    }
  };
  play.Run({.frames = 100});
}
