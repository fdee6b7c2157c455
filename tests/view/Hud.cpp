#include "engine/Input.h"
#include "tests/view/Play.h"
#include "view/base/ItemText.h"

using namespace Dravo::View;

TEST(ItemText, SaysNothingTwice) {
  const struct {
    const char *text, *kept;
  } cases[] = {
      {"", ""},
      {"- Pierces 1 enemy\nPierces 1 enemy! Loud.", "- Pierces 1 enemy\nLoud."},
      {"Slow. It costs 2.5 dollars. slow!", "Slow. It costs 2.5 dollars."},
      // The gaps between effects are alike, and stay. A line that is gone leaves none.
      {"- A\n<size=9> </size>\n- B\n<size=9> </size>\n- C\n<size=12> </size>\na. B?\n\nD",
       "- A\n<size=9> </size>\n- B\n<size=9> </size>\n- C\n<size=12> </size>\nD"},
      {"... !\n...", "... !\n..."},
  };
  for (const auto& c : cases) EXPECT_EQ(Dedupe(c.text), c.kept) << c.text;
}

// The world waits behind the map, and what is pressed there means the map alone.
TEST(Display, TheFullMapTakesTheRiderToAnotherRoom) {
  Play play;
  float stopped = 0;
  int room = -1, dynamite = 0;
  play.start = [&](Play& p) {
    for (Dravo::Sim::Room& r : p.world->map->rooms) r.discovered = r.visited = r.cleared = !r.secret;
    p.world->run.bossDead = true;
  };
  play.frame = [&](Play& p) {
    const int frame = int(Engine::FrameNumber());
    if (frame == 10) Engine::Send(Engine::Key::Tab, true);
    if (frame == 20) {
      EXPECT_TRUE(p.hud->mapOpen);
      stopped = p.world->time;
      room = p.world->curRoom;
      dynamite = p.world->player.dynamite;
      p.feel.HitStop(0.2f), p.feel.SlowMo(0.2f, 0.5f);
      Engine::Send(Engine::Key::Q, true);
      Engine::Send(Engine::Key::Q, false);
    }
    // Somewhere on the map, in the upper right of the screen, there is another room.
    if (frame > 30 && frame < 230 && p.world->map->RoomAt(p.world->player.pos) == room) {
      const int spot = frame - 31;
      Engine::SendMouse({226 + 6.5f * float(spot % 14), 178 - 6.5f * float(spot / 14)});
      Engine::SendMouseButton(false, true);
      Engine::SendMouseButton(false, false);
    }
    if (frame == 230) {
      EXPECT_EQ(p.world->time, stopped);
      EXPECT_LE(std::max(p.feel.hitStop, p.feel.slowT), 0);  // those are over by then
      EXPECT_NE(p.world->map->RoomAt(p.world->player.pos), room);
      Engine::Send(Engine::Key::Tab, false);
    }
    if (frame == 245) {
      EXPECT_FALSE(p.hud->mapOpen);
      EXPECT_GT(p.world->time, stopped);
      EXPECT_EQ(p.world->player.dynamite, dynamite);
      EXPECT_EQ(p.world->run.shotsFired, 0);
    }
  };
  play.Run({.frames = 250});
}
