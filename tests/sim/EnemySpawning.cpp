/*
 * Spawns enemies into the fight room of a small world and checks their number, cost, health and
 * place. The Waves fixture puts the player seven tiles left of the room's centre, and Wave()
 * replaces the enemies with a freshly drawn wave, so the loops sample many waves in one world.
 * Tests change the run, the stats, the room or the map first and spawn afterwards. The last test
 * needs no fixture and asks for the boss of one world per seed.
 */
#include <gtest/gtest.h>

#include "sim/combat/Hazards.h"
#include "sim/content/BiomeDef.h"
#include "sim/content/Content.h"
#include "sim/content/EnemyDef.h"
#include "sim/content/Stats.h"
#include "sim/enemies/Brains.h"
#include "sim/enemies/Spawning.h"
#include "sim/state/Enemy.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Hazard.h"
#include "sim/state/Player.h"
#include "sim/state/Prop.h"
#include "sim/state/RunState.h"
#include "tests/sim/TestFloor.h"

using namespace Dravo::Sim;
using namespace Dravo::Sim::Test;

namespace {

// A world in which a fight waits for its waves.
struct Waves : testing::Test {
  std::unique_ptr<World> w = SmallWorld();
  // Refers into the map of w, so w has to be declared before it.
  Room& room = w->map->rooms[FightRoom];

  Waves() {
    Enter(*w, FightRoom);
    w->player.pos = room.center + Vec2{-7, 0};
  }
  // How many came, and what they cost together.
  std::pair<int, int> Wave() {
    w->enemies.clear();
    SpawnWave(*w, room, false);
    int cost = 0;
    for (const Enemy* e : w->enemies) cost += e->def->cost;
    return {int(w->enemies.size()), cost};
  }
};

}  // namespace

TEST_F(Waves, KeepToTheirHeadsAndTheirBudget) {
  const struct {
    int floor, cells, difficulty;
    bool guarded, priceOnHead;
    int heads, budget;  // at most
  } cases[] = {
      {0, 1, World::Normal, false, false, 3, 6},  {0, 1, World::Hard, false, false, 4, 6},
      {8, 3, World::Normal, false, false, 6, 22}, {8, 3, World::Hard, false, true, 9, 28},
      {8, 3, World::Normal, true, false, 6, 4},
  };
  for (const auto& c : cases) {
    w->run.floor = c.floor;
    w->run.difficulty = c.difficulty;
    room.cells.resize(size_t(c.cells));
    room.guarded = c.guarded;
    w->player.st->priceOnHead = c.priceOnHead;
    int most = 0;
    // A wave is random, so one row is drawn 60 times. The upper bounds must hold for each draw,
    // while the largest head count is kept for the check below.
    for (int i = 0; i < 60; ++i) {
      const auto [heads, cost] = Wave();
      EXPECT_GE(heads, 1);
      EXPECT_LE(heads, c.heads);
      EXPECT_LE(cost, c.budget);
      most = std::max(most, heads);
    }
    // Shows that the limit can be reached and is not just a loose bound. The guarded row and those
    // of floor 0 are held to the upper bounds alone.
    if (!c.guarded && c.floor > 0) {
      EXPECT_EQ(most, c.heads);
    }
  }
}

TEST_F(Waves, CommonEnemiesGrowWithTheFloorAndBossesDoNot) {
  const auto hp = [&](const char* id) { return SpawnEnemy(*w, Content::Enemy(id), room.center, room.id, 0)->hp; };
  const float bandit = hp("bandit"), boss = hp("boss_bandit");
  w->run.floor = 5;
  EXPECT_FLOAT_EQ(hp("bandit"), 2.1f * bandit);
  EXPECT_FLOAT_EQ(hp("boss_bandit"), boss);
  w->run.difficulty = World::Hard;
  // The floor is still 5 here, so the 1.25 comes from the difficulty alone.
  EXPECT_FLOAT_EQ(hp("boss_bandit"), 1.25f * boss);
}

// Nobody can get out of the corner or shoot into it, so the room could never be cleared.
TEST_F(Waves, NobodyComesUpInACornerThatIsClosedOff) {
  // Leaves four columns behind the wall: in a room from x = 10 with a width of 20 it stands at 25
  // and cuts off 26 to 29.
  const int wall = room.rect.x + room.rect.w - 5;
  for (int y = room.rect.y; y < room.rect.y + room.rect.h; ++y) w->map->Set(wall, y, Tile::Wall);
  for (int i = 0; i < 60; ++i) {
    Wave();
    for (const Enemy* e : w->enemies) ASSERT_LT(e->pos.x, float(wall));
    w->time += World::DT;
  }
}

TEST_F(Waves, ALargeBodyComesUpWhereItCanGetOut) {
  // The wall has a single hole, one tile high, in the sixth row of the room.
  const int wall = room.rect.x + room.rect.w - 7, gap = room.rect.y + 5;
  for (int y = room.rect.y; y < room.rect.y + room.rect.h; ++y) {
    if (y != gap) w->map->Set(wall, y, Tile::Wall);
  }
  int behind = 0;
  for (int i = 0; i < 40; ++i) {
    behind += SpawnSpot(*w, Content::Enemy("bandit"), room, 4.5f).x > float(wall);
    EXPECT_LT(SpawnSpot(*w, Content::Enemy("bison"), room, 4.5f).x, float(wall));
    w->time += World::DT;
  }
  // Without this the bison's check would prove little, for it would also pass if no spot behind
  // the wall were ever chosen.
  EXPECT_GT(behind, 0) << "a man fits through";
}

TEST_F(Waves, KeepTheirDistanceFromABoat) {
  w->player.pos = room.center;
  // Lays 6 by 6 patches of deep water, their centres from -2.5 to 2.5 on both axes, with the
  // player in the middle. The corners of the pond are about 4.24 away, so 4.5 lies beyond all of
  // it.
  for (int y = -3; y < 3; ++y) {
    for (int x = -3; x < 3; ++x) {
      LayHazard(*w, HazardKind::Water, room.center + Vec2{float(x) + 0.5f, float(y) + 0.5f}, 0.5f)->deep = true;
    }
  }
  for (int i = 0; i < 60; ++i) {
    Wave();
    for (const Enemy* e : w->enemies) ASSERT_GT(Dist(e->pos, w->player.pos), 4.5f);
  }
}

TEST_F(Waves, NobodyIsWedgedWhereASmallerBodyWouldFit) {
  for (const float side : {-1.f, 1.f}) {
    Prop* rock = w->Make<Prop>();
    rock->pos = room.center + Vec2{0.8f * side, 0};
    rock->half = {0.4f, 0.4f};
  }
  // The inner edges of the rocks are 0.4 from the centre, yet a radius of 0.45 still passes. The
  // spot is open to a small body, and each spawned one must be checked with its own radius.
  EXPECT_FALSE(w->Blocked(room.center, 0.45f));
  // With beastFriend set an animal may join the allies instead, and it must not get stuck either.
  for (const bool friends : {false, true}) {
    w->player.st->beastFriend = friends;
    for (const char* id : {"bandit", "gator", "bison"}) {
      const Enemy* e = SpawnEnemy(*w, Content::Enemy(id), room.center, room.id, 0);
      EXPECT_FALSE(w->Blocked(e->pos, e->r)) << id;
    }
  }
}

TEST_F(Waves, TheToughestIsWanted) {
  w->player.st->rewardNotice = true;
  w->run.floor = 6;
  Wave();
  const auto wanted = [](const Enemy* e) { return e->paysMore; };
  ASSERT_EQ(std::count_if(w->enemies.begin(), w->enemies.end(), wanted), 1);
  const Enemy* e = *std::find_if(w->enemies.begin(), w->enemies.end(), wanted);
  // Compares the health of the definitions, not the current one. A tie is allowed, but only one
  // enemy may carry the mark.
  for (const Enemy* other : w->enemies) EXPECT_LE(other->def->hp, e->def->hp);
}

TEST_F(Waves, AnimalsJoinTheirFriend) {
  w->player.st->beastFriend = true;
  Enemy* wolf = SpawnEnemy(*w, Content::Enemy("wolf"), room.center, room.id, 0.9f);
  EXPECT_TRUE(w->enemies.empty());
  ASSERT_EQ(w->allies.size(), 1u);
  EXPECT_EQ(w->allies[0], wolf);
  EXPECT_EQ(w->allies[0]->kind, AllyKind::Beast);
  SpawnEnemy(*w, Content::Enemy("bandit"), room.center, room.id, 0.9f);
  EXPECT_EQ(w->enemies.size(), 1u);
}

TEST(FloorBoss, IsFixedByTheSeedAndTheBounty) {
  bool first = false, second = false;
  for (uint64_t seed = 1; seed < 40; ++seed) {
    const auto w = SmallWorld("poncho", seed);
    const std::string boss = PickFloorBoss(*w);
    // Asking a second time must not change the answer.
    EXPECT_EQ(PickFloorBoss(*w), boss);
    first |= boss == w->CurBiome().boss;
    second |= boss == w->CurBiome().boss2;
    // An open bounty overrides the seed's choice. Once bountyDone is set, the boss picked first
    // must come back.
    w->run.bounty = w->CurBiome().boss2;
    EXPECT_EQ(PickFloorBoss(*w), w->CurBiome().boss2);
    w->run.bountyDone = true;
    EXPECT_EQ(PickFloorBoss(*w), boss);
  }
  EXPECT_TRUE(first && second);
}
