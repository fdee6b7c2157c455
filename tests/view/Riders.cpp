#include "view/pages/Riders.h"
#include "engine/Input.h"
#include "sim/content/Content.h"
#include "sim/world/FloorMap.h"
#include "sim/world/World.h"
#include "tests/view/Play.h"

using namespace Dravo::View;

// Who is locked stays, a closed option is no choice, and the ride has the rider, kit and difficulty that were chosen.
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
      ASSERT_EQ(p.pages->Find<RidersPage>(), &page) << "the last rider is locked";
      page.Select(int(riders.size()));
      page.PickKit(0, 1);
      page.PickKit(1, 1);  // takes two bosses
      page.PickDifficulty(2);
      Engine::Send(Engine::Key::Enter, true);
    }
    if (frame == 8) {
      EXPECT_TRUE(p.pages->Empty());
      EXPECT_EQ(p.progress.rider, riders[0].id);
      EXPECT_EQ(p.progress.loadouts[riders[0].id], (Dravo::Sim::Loadout{1, 0, 0}));
      EXPECT_EQ(p.world->player.hero, &riders[0]);
      EXPECT_EQ(p.world->run.difficulty, 2);
    }
  };
  play.Run({.frames = 12});
}
