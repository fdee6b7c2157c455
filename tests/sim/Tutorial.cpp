/*
 * Goes through the tutorial floor and checks that each lesson keeps its door shut until it is
 * learnt, and that nobody can get stuck or be killed too early. FirstRide builds the floor, Visit
 * sets the player down in a room and ends its fight, Shut looks at the door, and TutorialStep
 * names the lesson at hand. Rooms are addressed by their number on this floor, so the tests depend
 * on its layout.
 */
#include <gtest/gtest.h>
#include <algorithm>

#include "sim/combat/Explosions.h"
#include "sim/combat/Kills.h"
#include "sim/player/PlayerHurt.h"
#include "sim/player/Recalc.h"
#include "sim/state/Enemy.h"
#include "sim/state/Events.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Npc.h"
#include "sim/state/Pickup.h"
#include "sim/state/Player.h"
#include "sim/state/Prop.h"
#include "sim/state/RunState.h"
#include "sim/trail/Chests.h"
#include "sim/trail/Rooms.h"
#include "sim/trail/Tutorial.h"
#include "sim/world/DevCommands.h"
#include "tests/sim/TestFloor.h"

using namespace Dravo::Sim;
using namespace Dravo::Sim::Test;

namespace {

struct FirstRide : testing::Test {
  std::unique_ptr<World> w;

  FirstRide() {
    World::Start start;
    start.tutorial = true;
    w = std::make_unique<World>(std::move(start));
    // Nobody dies while a lesson is tested; the boss test takes this back before it lets him be
    // hurt.
    w->god = true;
  }
  // Asks about the first door of the room alone, so the room must have one.
  bool Shut(int room) const {
    const Int2 door = w->map->rooms[size_t(room)].doors[0];
    return w->IsLockedDoor(door.x, door.y);
  }
  // Into a room, through its fight, and no further.
  void Visit(int room) {
    w->player.pos = w->ClosestFree(w->map->rooms[size_t(room)].center, 0.35f);
    // Asks again every three ticks, eight times over, since a fight need not have begun by the
    // first look.
    for (int i = 0; i < 8; ++i) {
      Step(*w, {}, 3);
      if (w->CurRoom()->fighting) ForceClearRoom(*w);
    }
  }
};

}  // namespace

TEST_F(FirstRide, TheDoorsOpenWhenTheLessonIsDone) {
  Step(*w, {}, 60 * 5);
  EXPECT_EQ(TutorialStep(*w), "start_move");
  Step(*w, {}, 60 * 2);
  EXPECT_EQ(TutorialStep(*w), "start_tent");
  EXPECT_TRUE(Shut(0)) << "nobody has moved";
  InputState input;
  for (int i = 0; i < 400 && Shut(0); ++i) {
    // Forty ticks to the right and forty back, so he keeps moving without going far.
    input.move = {i / 40 % 2 ? -1.f : 1.f, 0};
    Step(*w, input);
  }
  EXPECT_FALSE(Shut(0)) << "after a few steps";

  Visit(1);
  EXPECT_TRUE(w->CurRoom()->cleared);
  EXPECT_TRUE(Shut(1)) << "neither fired nor rolled";
  EXPECT_EQ(TutorialStep(*w), "fight_cleared");
  input = {};
  input.aimPoint = w->player.pos + Vec2{3, 0};
  input.fire = input.firePressed = true;
  Step(*w, input, 3);
  // Shooting is half of the lesson; the roll below opens the door.
  EXPECT_TRUE(Shut(1));
  input = {};
  input.move = {1, 0};
  input.dodge = true;
  Step(*w, input, 3);
  EXPECT_FALSE(Shut(1));

  Visit(4);
  // One step to the right of the door's middle belongs to no room, as the assertion below makes
  // sure.
  w->player.pos = MiddleOf(w->map->rooms[4].doors[0]) + Vec2{1, 0};
  Step(*w, {});
  EXPECT_TRUE(Shut(4));
  ASSERT_EQ(w->map->RoomAt(w->player.pos), -1) << "right before the bars";
  EXPECT_EQ(TutorialStep(*w), "shop") << "the room's lesson is said here, too";
  w->tut->gearSeen = true;
  Step(*w, {}, 2);
  EXPECT_FALSE(Shut(4));
}

TEST_F(FirstRide, NothingBurnsInTheStoresWall) {
  const IntRect hut = w->huts.at(4);
  int fires = 0;
  for (const Prop* prop : w->props) {
    if (prop->art != "brandfire") continue;
    ++fires;
    EXPECT_GT(prop->pos.x - prop->half.x, float(hut.x + hut.w)) << prop->pos.y;
  }
  // Without the count the test would also pass on a floor with no fires at all.
  EXPECT_EQ(fires, 4);
}

TEST_F(FirstRide, ReloadingIsForgivenInTheEnd) {
  Visit(2);
  ASSERT_TRUE(w->CurRoom()->cleared);
  int reloads = 0;
  for (; Shut(2) && reloads < 20; ++reloads) {
    // Emptied each time, so there is always something to reload. He makes no second press, and
    // after eight such reloads the door opens anyway; the limit of 20 only ends the loop.
    w->player.Weapon().mag = 0;
    InputState input;
    input.reload = true;
    Step(*w, input);
    Step(*w, {}, 150);
  }
  EXPECT_EQ(reloads, 8);
}

TEST_F(FirstRide, NobodyIsStuckBeforeTheCrackedWall) {
  Player& p = w->player;
  // With empty pockets he could open neither the chest nor the wall, so the room has to give him
  // one of each.
  p.keys = p.dynamite = 0;
  Visit(3);
  EXPECT_EQ(p.keys, 1);
  EXPECT_EQ(p.dynamite, 1);
  EXPECT_EQ(TutorialStep(*w), "chest_key");
  const auto open = [&](int room) {
    for (size_t i = 0; i < w->chests.size(); ++i) {
      if (w->map->RoomAt(w->chests[i]->pos) == room) OpenChest(*w, *w->chests[i], false);
    }
    Step(*w, {}, 2);
  };
  open(3);
  EXPECT_EQ(TutorialStep(*w), "secret_wall");
  EXPECT_TRUE(Shut(3));

  // The cracked wall is the sealed link that leads to room 6. The blast goes off in the middle of
  // one of its tiles, hence the halves.
  const auto secret = std::find_if(w->map->links.begin(), w->map->links.end(),
                                   [](const Link& link) { return link.sealedShut && link.b == 6; });
  ASSERT_NE(secret, w->map->links.end());
  const Int2 wall = secret->tiles[1];
  Explode(*w, {float(wall.x) + 0.5f, float(wall.y) + 0.5f}, 1.8f, 12, BlastBy::Player);
  Step(*w, {}, 2);
  EXPECT_EQ(w->run.secretsFound, 1);
  EXPECT_EQ(TutorialStep(*w), "secret_after");
  EXPECT_TRUE(Shut(3)) << "a chest waits behind the wall";
  open(6);
  EXPECT_FALSE(Shut(3));
  EXPECT_TRUE(
      std::any_of(w->pickups.begin(), w->pickups.end(), [](const Pickup* k) { return k->itemId == "shotgun"; }));
  // The lesson of the hidden room is said only when he stands in it; opening its chest from afar
  // was not enough.
  w->player.pos = w->map->rooms[6].center;
  Step(*w, {}, 2);
  EXPECT_EQ(TutorialStep(*w), "secret_room");
}

TEST_F(FirstRide, TheFirstBossCannotKill) {
  w->player.pos = w->map->rooms[size_t(w->map->bossRoom)].center;
  Step(*w, {}, 200);
  ASSERT_TRUE(w->boss);
  w->god = false;
  // Otherwise the blow might not count. Here 50 leaves him 1, stuns the boss and brings eight
  // pickups.
  w->player.iframes = 0;
  const size_t before = w->pickups.size();
  HurtPlayer(*w, 50, {});
  EXPECT_EQ(w->player.hp, 1);
  EXPECT_GT(w->boss->ails.stun, 4);
  EXPECT_EQ(w->pickups.size(), before + 8) << "whiskey for the beaten";
  // With the boss dead the mercy is over, and the same blow kills.
  w->boss->dead = true;
  w->player.iframes = 0;
  HurtPlayer(*w, 50, {});
  EXPECT_TRUE(w->playerDead);
}

TEST_F(FirstRide, TheHorseComesOnceTheCoinIsTaken) {
  w->player.pos = w->map->rooms[size_t(w->map->bossRoom)].center;
  Step(*w, {}, 200);
  ASSERT_TRUE(w->boss);
  EXPECT_EQ(TutorialStep(*w), "boss");
  Kill(*w, *w->boss, nullptr);
  const auto waits = [](const Npc* n) { return n->kind == Interact::Stable && n->Arrived(); };
  Step(*w, {}, 500);
  EXPECT_EQ(TutorialStep(*w), "boss_prize");
  EXPECT_FALSE(std::ranges::any_of(w->npcs, waits));
  // Clears away what lies on the ground and hands him the coin directly, in place of walking over
  // to it. The horse must not have come in the 500 ticks before, but must come in the 500 after.
  for (Pickup* coin : w->pickups) coin->dead = true;
  AddItem(*w, ItemKind::Relic, "krell_coin");
  Step(*w, {}, 500);
  EXPECT_TRUE(std::ranges::any_of(w->npcs, waits));
}
