#include "engine/Input.h"
#include "sim/enemies/Voss.h"
#include "sim/state/Player.h"
#include "sim/town/TownLife.h"
#include "tests/view/Play.h"

using namespace Dravo::View;

// The camera looks at what a later row adds rather than at anything that the rows above have added.
TEST(Camera, LooksAtTheFirstOfWhatThereIs) {
  constexpr uint64_t StepFrames = 60;
  struct Row {
    const char* what;
    std::function<void(Play&)> add;
    Vec2 offset;  // from the player's chest
  };
  Enemy boss;
  const Row rows[] = {
      {"a far pointer",
       [](Play&) {
         Engine::SendMouse({1270, 296});
       },
       {1.98f, 0}},
      {"a stick",
       [](Play&) {
         Engine::SendSticks({}, {0, 1});
       },
       {}},
      {"what the sheriff shows",
       [](Play& p) {
         p.OpenPause();  // the player stands still
         p.world->town->escort = Dravo::Sim::TownLife::Escort{};
         p.world->town->escort->look = p.world->player.pos + Vec2{-5, 3};
       },
       {-5, 2.5f}},
      {"who speaks",
       [](Play& p) {
         p.OpenTalk("Amos|Howdy.", p.world->player.pos + Vec2{3, 4});
       },
       {3, 4.3f}},
      {"the last boss between two phases",
       [&](Play& p) {
         boss.def = &Content::Enemy("boss_voss");
         boss.pos = p.world->player.pos + Vec2{10, -6};
         p.world->boss = &boss;
         p.world->voss = std::make_unique<Dravo::Sim::Voss>();
         p.world->voss->change = Dravo::Sim::Voss::WalksToWeapon;
       },
       Vec2{10, -5.5f} * 0.85f},
      {"a focus",
       [](Play& p) {
         p.shown.feel.Focus(p.world->player.pos + Vec2{0, 8}, 99);
       },
       Vec2{0, 8.5f} * 0.8f},
  };
  Play play;
  play.start = [](Play& p) {
    p.progress.tutorialDone = p.progress.arrived = true;
    p.EnterTown();
  };
  play.frame = [&](Play& p) {
    const uint64_t frame = Engine::FrameNumber(), step = frame / StepFrames;
    if (step == std::size(rows)) {
      p.world->boss = nullptr, p.world->voss.reset(), p.world->town->escort.reset();
      return Engine::Quit();
    }
    if (frame % StepFrames == 0) rows[step].add(p);
    if (frame % StepFrames != StepFrames - 1) return;
    const Vec2 offset = Vec2(Engine::TheStage().camera.pos) - p.world->player.pos - Vec2{0, 0.5f};
    EXPECT_LT(Length(offset - rows[step].offset), 0.05f) << rows[step].what << ": " << offset.x << ", " << offset.y;
  };
  play.Run({.w = 1280, .h = 592, .frameTime = 0.1f, .frames = 0, .drawEvery = 1000});
}
