#include "engine/Input.h"
#include "engine/Scene.h"
#include "sim/state/Player.h"
#include "sim/world/World.h"
#include "tests/view/Play.h"
#include "tests/view/PlayerInput.h"

using namespace Dravo::View;

// At 240 frames a second most have no tick of the simulation.
TEST(Shell, ASinglePressReachesTheRiderOnce) {
  for (uint64_t pressedIn = 200; pressedIn < 204; pressedIn++) {
    Play play;
    int rolls = 0;
    bool rolling = false;
    play.frame = [&](Play& p) {
      if (Engine::FrameNumber() == 1) Engine::Send(Engine::Key::D, true);
      if (Engine::FrameNumber() == pressedIn) Engine::Send(Engine::MouseButton::Right, true);
      if (Engine::FrameNumber() == pressedIn + 1) Engine::Send(Engine::MouseButton::Right, false);
      rolls += p.world->player.Rolling() && !rolling;
      rolling = p.world->player.Rolling();
    };
    play.end = [&](Play&) { EXPECT_EQ(rolls, 1) << "pressed in frame " << pressedIn; };
    play.Run({.w = 64, .h = 36, .frameTime = 1 / 240.f, .frames = 400});
  }
}

// A slow computer slows the game down; it must not run after the clock. Neither pause nor hit-stop lets time pass.
TEST(Shell, TimeNeverCatchesUpAndStandsStillInAPause) {
  Play slow;
  slow.end = [](Play& p) { EXPECT_NEAR(p.world->time, 10 * 0.1f, 0.02f); };
  slow.Run({.frameTime = 0.5f, .frames = 11});

  Play held;
  float before = 0;
  held.frame = [&](Play& p) {
    if (Engine::FrameNumber() == 10) before = p.world->time, p.shown.feel.HitStop(0.3f);
    if (Engine::FrameNumber() == 25) {
      EXPECT_EQ(p.world->time, before);
      p.OpenPause();
    }
  };
  held.end = [&](Play& p) { EXPECT_EQ(p.world->time, before); };
  held.Run({.frames = 60});
}

// A pixel of the art covers whole pixels of any screen.
TEST(Shell, PixelsStayWhole) {
  const struct { int height, scale; } cases[] = {{300, 1}, {540, 1}, {1080, 2}, {1350, 2}, {1620, 3}};
  for (const auto& c : cases) {
    Play play;
    play.end = [&](Play&) {
      const Engine::Camera& camera = Engine::TheStage().camera;
      EXPECT_FLOAT_EQ(camera.halfHeight, float(c.height) / float(64 * c.scale));
      const float x = camera.pos.x * 32 * float(c.scale);
      EXPECT_NEAR(x, std::round(x), 1e-2f);
    };
    play.Run({.w = 400, .h = c.height, .frames = 3});
  }
}

// A gamepad takes over from keys and mouse, but not by the drift of a stick at rest.
TEST(Shell, SticksMoveAndAim) {
  const struct {
    Engine::Vec2 left, right;
    Vec2 moves, aims;
  } cases[] = {{{0.1f, 0.1f}, {0.2f, 0}, {1, 0}, {0, 1}}, {{0, -1}, {-0.9f, 0}, {0, -1}, {-1, 0}}};
  for (const auto& c : cases) {
    Play play;
    play.frame = [&](Play& p) {
      if (Engine::FrameNumber() > 0) return;
      Engine::Send(Engine::Key::D, true);
      Engine::SendMouse({160, 175});
      Engine::SendSticks(c.left, c.right);
      p.world->player.vel = {};
    };
    play.end = [&](Play& p) {
      EXPECT_GT(Dot(Normalized(p.world->player.vel), c.moves), 0.9f);
      EXPECT_GT(Dot(p.world->player.aim, c.aims), 0.8f);
    };
    play.Run({.frames = 30});
  }
}

// Neither then nor on the next run does the player turn to a mouse at rest, nor to where he goes.
TEST(Shell, TheAimStaysWhenItsStickIsLetGo) {
  Play play;
  play.frame = [](Play& p) {
    if (Engine::FrameNumber() == 0) Engine::SendMouse({10, 10});
    if (Engine::FrameNumber() == 5) Engine::SendSticks({1, 0}, {-0.6f, 0.8f});
    if (Engine::FrameNumber() == 10) Engine::SendSticks({1, 0}, {});
    if (Engine::FrameNumber() != 90) return;
    EXPECT_GT(Dot(p.world->player.aim, {-0.6f, 0.8f}), 0.99f);
    p.NewRun({.seed = 7});
  };
  play.end = [](Play& p) { EXPECT_GT(p.world->player.aim.x, 0.99f); };
  play.Run({.frames = 100});
}

TEST(Shell, ShotsGoWhereTheMousePoints) {
  Play play;
  Engine::Vec2 wanted;
  play.frame = [&](Play& p) {
    Engine::SendMouse({250, 20 + float(Engine::FrameNumber())});
    wanted = Engine::TheStage().camera.ToWorld(Engine::TheMouse().pos);
    if (Engine::FrameNumber() < 5) return;
    const Vec2 aim = p.world->player.aim, to = Normalized(Vec2(wanted) - (p.world->player.pos + Up * 0.5f));
    EXPECT_GT(Dot(aim, to), 0.97f) << "in frame " << Engine::FrameNumber();
  };
  play.Run({.frames = 80});
}
