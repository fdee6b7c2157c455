/*
 * Checks the developer's commands that jump to floors and places, spawn enemies, give items and
 * refill. Jumps between floors need a whole ride, which Ride builds from a seed; the other tests
 * stay in the small world. After many commands the world is stepped on, because a bad position or
 * a leftover timer may show only in later ticks.
 */
#include <gtest/gtest.h>

#include "sim/content/BiomeDef.h"
#include "sim/content/Content.h"
#include "sim/content/EnemyDef.h"
#include "sim/content/WeaponDef.h"
#include "sim/player/Trigger.h"
#include "sim/state/Enemy.h"
#include "sim/state/Events.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Player.h"
#include "sim/state/Prop.h"
#include "sim/state/RunState.h"
#include "sim/world/DevCommands.h"
#include "tests/sim/TestFloor.h"

using namespace Dravo::Sim;
using namespace Dravo::Sim::Test;

namespace {

std::unique_ptr<World> Ride(uint64_t seed) {
  SmallWorld();  // brings in the content
  World::Start start;
  start.seed = seed;
  return std::make_unique<World>(std::move(start));
}

}  // namespace

TEST(Developer, JumpsToEveryStopItsBossesAndItsPlaces) {
  const auto w = Ride(21);
  w->god = true;
  for (const BiomeDef& biome : Content::Biomes) {
    for (const std::string& guard : {biome.boss, biome.boss2}) {
      if (guard.empty()) continue;
      SCOPED_TRACE(biome.key + " " + guard);
      // The path may be empty before the first jump, which makes it 1. Later jumps replace the
      // entry of the current floor, so the size stays as it was.
      const size_t path = w->run.path.size();
      w->player.hp = 1;
      DevFloor(*w, biome.key, guard);
      EXPECT_EQ(w->run.biomeKey, biome.key);
      EXPECT_EQ(w->floorBoss, guard);
      EXPECT_EQ(w->player.hp, w->player.maxHp);
      EXPECT_EQ(w->run.path.size(), std::max<size_t>(path, 1)) << "one entry for the floor, not one for each try";
      for (const auto& [key, label] : DevPlaces(*w)) {
        SCOPED_TRACE(key);
        EXPECT_TRUE(DevGoto(*w, key));
        EXPECT_FALSE(w->Blocked(w->player.pos, w->player.r));
      }
      EXPECT_FALSE(DevGoto(*w, "nowhere"));
      Step(*w, {}, 5);
    }
  }
}

TEST(Developer, AJumpDuringAFallEndsTheFall) {
  const auto w = SmallWorld();
  Player& p = w->player;
  Enter(*w, FightRoom);
  Step(*w, {});
  // The fall is staged by hand in the fight room. If the jump left fallT running, the end of the
  // fall could bring him back to fallAt.
  p.fallAt = p.pos;
  p.fallT = Player::FallTime;
  ASSERT_TRUE(DevGoto(*w, "start"));
  Step(*w, {}, 70);
  EXPECT_EQ(w->map->RoomAt(p.pos), StartRoom);
}

TEST(Developer, SpawnsWalkersWhereTheyCanWalk) {
  const auto w = SmallWorld();
  Enter(*w, FightRoom);
  const Vec2 c = w->player.pos;
  // Twelve rocks, 30 degrees apart, ring him at 4.5, so part of the ground where enemies could
  // appear is taken.
  for (int i = 0; i < 12; ++i) {
    Prop* rock = w->Make<Prop>();
    rock->pos = c + Rot({4.5f, 0}, 30 * float(i));
    rock->half = {0.9f, 0.9f};
  }
  EXPECT_EQ(DevSpawn(*w, "bandit", 20), 20);
  ASSERT_EQ(w->enemies.size(), 20u);
  for (const Enemy* e : w->enemies) EXPECT_FALSE(w->Blocked(e->pos, e->r));
  EXPECT_EQ(DevSpawn(*w, "bandit", 0), 0);
}

// Also where nobody but the boss lives.
TEST(Developer, CallsEveryEnemyToTheLastStop) {
  const auto w = Ride(21);
  w->god = true;
  DevFloor(*w, "outskirts", "");
  for (const EnemyDef& enemy : Content::Enemies) {
    if (enemy.boss) continue;
    SCOPED_TRACE(enemy.id);
    EXPECT_EQ(DevSpawn(*w, enemy.id, 1), 1);
    Step(*w, {}, 60);
  }
  // Nothing is compared here: the whole crowd just has to run together for ten seconds.
  Step(*w, {}, 600);
}

TEST(Developer, GivesTakesAndRefills) {
  const auto w = SmallWorld();
  Player& p = w->player;
  const size_t guns = p.weapons.size();
  EXPECT_EQ(DevGive(*w, ItemKind::Weapon, "winchester"), Content::Weapon("winchester").name);
  // Puts another gun in his hand, so that the second gift has to draw the winchester again.
  SwapTo(*w, 0);
  DevGive(*w, ItemKind::Weapon, "winchester");
  EXPECT_EQ(p.weapons.size(), guns + 1) << "a gun that he has is drawn, not doubled";
  EXPECT_EQ(p.Weapon().def->id, "winchester");
  const std::string name = DevGive(*w, ItemKind::Relic, "amulet_locket");
  EXPECT_TRUE(w->HasRelic("amulet_locket"));
  // Giving a relic that he already has takes it away, and the minus in front of the name says so.
  EXPECT_EQ(DevGive(*w, ItemKind::Relic, "amulet_locket"), "- " + name);
  EXPECT_FALSE(w->HasRelic("amulet_locket"));
  p.Weapon().mag = p.Weapon().ammo = 0;
  // More keys than a refill would give: it may raise a stock, as the dynamite from 3 to 9, but
  // must not lower one.
  p.keys = 12;
  p.dynamite = 3;
  DevRefill(*w);
  EXPECT_EQ(p.Weapon().mag, p.Weapon().Cap());
  EXPECT_EQ(p.Weapon().ammo, p.Weapon().def->maxAmmo);
  EXPECT_EQ(p.keys, 12);
  EXPECT_EQ(p.dynamite, 9);
}
