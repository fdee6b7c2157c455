/*
 * Checks the places to which the game moves a player who has not walked there himself. The first
 * test builds real floors for the stops, travels over the map into their rooms and compares each
 * landing with the area that can be walked. The second shuts a point in with rocks and asks
 * ClosestWalkable for the way out.
 */
#include <gtest/gtest.h>

#include "sim/content/BiomeDef.h"
#include "sim/content/Content.h"
#include "sim/floors/Setup.h"
#include "sim/player/Walking.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Pickup.h"
#include "sim/state/Player.h"
#include "sim/state/Prop.h"
#include "sim/state/RunState.h"
#include "sim/trail/Pickups.h"
#include "tests/sim/RealFloors.h"
#include "tests/sim/TestFloor.h"

using namespace Dravo::Sim;
using namespace Dravo::Sim::Test;

// Over the map into every room, on floors whose stores are closed after a robbery.
TEST(Foothold, NobodyIsShutInWhereTheMapTakesHim) {
  for (const BiomeDef& stop : Content::Biomes) {
    for (uint64_t seed = 1; seed <= Seeds(2); ++seed) {
      const auto w = StopWorld(stop.key, seed);
      // Set before NewFloor, so that the floor is built with it.
      w->run.shopRobbed = true;
      NewFloor(*w, stop.stage, stop.key);
      w->run.bossDead = true;
      const WalkableArea walkable(*w, w->player.r);
      for (Room& room : w->map->rooms) {
        if (room.secret || room.id == w->map->bossRoom) continue;
        room.visited = room.cleared = true;
        // He is in no room now, so that TravelTo does not find him already there.
        w->curRoom = -1;
        if (!w->TravelTo(room.id)) continue;
        EXPECT_TRUE(walkable.Reaches(w->player.pos, 0.4f)) << stop.key << " " << seed << ", room " << room.id;
        EXPECT_EQ(w->map->RoomAt(w->player.pos), room.id) << stop.key << " " << seed;
        EXPECT_FALSE(w->Blocked(w->player.pos, w->player.r));
      }
    }
  }
}

TEST(Foothold, WhoIsLedOutIsNotPutOnWhatLiesThere) {
  const auto w = SmallWorld();
  const Vec2 cage = w->map->rooms[FightRoom].center;
  for (const Vec2 way : {Vec2{1, 0}, {-1, 0}, {0, 1}, {0, -1}}) {
    Prop* wall = w->Make<Prop>();
    wall->kind = PropKind::Rock;
    wall->pos = cage + way;
    // The slabs lie 1 from the middle and reach 1.2 to either side, so their ends overlap at the
    // corners and leave no gap.
    wall->half = way.x != 0 ? Vec2{0.2f, 1.2f} : Vec2{1.2f, 0.2f};
  }
  const Vec2 outside = ClosestWalkable(*w, cage);
  ASSERT_GT(Dist(outside, cage), 1);
  // Lies exactly on the first answer, so the same question has to lead at least 0.8 away from it.
  SpawnPickup(*w, PickupKind::Key, outside);
  EXPECT_GT(Dist(ClosestWalkable(*w, cage), outside), 0.8f);
}
