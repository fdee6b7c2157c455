/*
 * Checks what happens in rooms and between them: how many waves a fight has, what a won fight pays
 * and where it lies, when camps vanish and the boss door warns. Further tests cover the services
 * bought in town and the deed that counts rides. Most use the small test floor and move things
 * along with Enter, UpdateRooms and Step; the services need whole rides, which Ride starts from a
 * Progress with one service in it.
 */
#include <gtest/gtest.h>
#include <set>

#include "sim/content/Content.h"
#include "sim/content/DeedDef.h"
#include "sim/content/Stats.h"
#include "sim/content/Tally.h"
#include "sim/content/Town.h"
#include "sim/content/UtilityDef.h"
#include "sim/content/WeaponDef.h"
#include "sim/floors/Lakes.h"
#include "sim/floors/Setup.h"
#include "sim/player/PlayerHurt.h"
#include "sim/progress/Progress.h"
#include "sim/state/Enemy.h"
#include "sim/state/Events.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Npc.h"
#include "sim/state/Pickup.h"
#include "sim/state/Player.h"
#include "sim/state/RunState.h"
#include "sim/trail/Npcs.h"
#include "sim/trail/Pickups.h"
#include "sim/trail/Rooms.h"
#include "sim/world/CheckDeeds.h"
#include "sim/world/DevCommands.h"
#include "tests/sim/RealFloors.h"
#include "tests/sim/TestFloor.h"

using namespace Dravo::Sim;
using namespace Dravo::Sim::Test;

TEST(Rooms, WavesGrowWithTheFloorAndTheRoom) {
  const struct {
    int floor;
    size_t cells;
    bool contract;
    std::set<int> waves;
  } cases[] = {
      {0, 1, false, {1}},    {1, 3, false, {1, 2}}, {3, 3, false, {1, 2, 3}},
      {3, 2, false, {1, 2}}, {0, 1, true, {2}},     {3, 1, true, {2}},
  };
  for (const auto& c : cases) {
    std::set<int> seen;
    // One seed shows one number of waves, so forty are gathered. The sets must be equal: each
    // number has to turn up, and no other may.
    for (uint64_t seed = 1; seed <= 40; ++seed) {
      const auto w = SmallWorld("poncho", seed);
      w->run.floor = c.floor;
      w->run.contract = c.contract;
      Room& room = w->map->rooms[FightRoom];
      // Copies of the first cell, since only their number matters here.
      room.cells.resize(c.cells, room.cells[0]);
      Enter(*w, FightRoom, false);
      UpdateRooms(*w);
      // The wave that has just come is no longer in wavesLeft.
      seen.insert(room.wavesLeft + 1);
      EXPECT_EQ(room.contract, c.contract);
    }
    EXPECT_EQ(seen, c.waves) << "floor " << c.floor << ", cells " << c.cells;
  }
}

TEST(Rooms, AWonFightPays) {
  const auto w = SmallWorld();
  Player& p = w->player;
  w->god = true;
  w->run.floor = 2;
  w->run.contract = true;
  p.gold = 0;
  p.utility = &Content::Utility("dynabundle");
  p.utilCharge = 0;
  // Goes behind the weapon he starts with, which makes it weapons[1] below.
  WeaponInst& rifle = p.weapons.emplace_back(Content::Weapon("winchester"));
  rifle.ammo = 0;
  Enter(*w, FightRoom, false);
  Step(*w, {});
  // Clearing ends one wave, and the step after it brings the next or ends the fight.
  while (w->CurRoom()->fighting) {
    ForceClearRoom(*w);
    Step(*w, {});
  }
  EXPECT_EQ(p.utilCharge, 1);
  EXPECT_EQ(p.weapons[1].ammo, CeilInt(float(p.weapons[1].def->maxAmmo) * 0.15f));
  // Time for the coins to fly to him; none may be left lying.
  Step(*w, {}, 180);
  EXPECT_GE(p.gold, 54) << "the contract's gold came by itself";
  for (const Pickup* k : w->pickups) EXPECT_NE(k->kind, PickupKind::Coin);
}

TEST(Rooms, WhatAFightLeavesLiesWhereHeCanWalk) {
  for (const bool islet : {false, true}) {
    const auto w = SmallWorld();
    Enter(*w, FightRoom, false);
    const Vec2 middle = w->player.pos + Vec2{0.5f, 0.5f};
    // Water on 14 by 10 tiles around him. With the islet, the one tile in the middle stays dry.
    for (int y = -5; y <= 4; ++y) {
      for (int x = -7; x <= 6; ++x) {
        if (!islet || x != 0 || y != 0) LayWater(*w, middle + Vec2{float(x), float(y)}, true);
      }
    }
    SpawnPickup(*w, PickupKind::Key, middle + Vec2{1, 0});  // falls into the water
    // So much luck that the fight surely leaves something to check.
    w->player.st->luck = 100;
    Step(*w, {});
    while (w->CurRoom()->fighting) {
      ForceClearRoom(*w);
      Step(*w, {});
    }
    // Made after the fight, as it starts from where he stands then and takes the water into
    // account.
    const WalkableArea walkable(*w, w->player.r);
    int rewards = 0;
    const auto check = [&](const Ent& e) {
      ++rewards;
      EXPECT_TRUE(walkable.Reaches(e.pos, 0.4f)) << islet << ": " << e.pos.x << " " << e.pos.y;
    };
    for (const Chest* c : w->chests) check(*c);
    for (const Pickup* k : w->pickups) check(*k);
    EXPECT_GT(rewards, 0);
  }
}

TEST(Rooms, TheTentIsPackedAndTheBossDoorWarns) {
  const auto w = SmallWorld();
  Npc* tent = w->Make<Npc>();
  Npc* pitched = w->Make<Npc>();
  for (Npc* n : {tent, pitched}) {
    n->kind = Interact::SaveTent;
    n->sprite = Npc::TentKit;
  }
  // Only this one is used, and the other stays packed, so that the room change below is tried on
  // both.
  UseNpc(*w, *pitched);
  Step(*w, {}, 120);
  EXPECT_FALSE(pitched->used) << "one can save there again";
  Enter(*w, TreasureRoom);
  // With no current room, UpdateRooms takes the treasure room as newly entered.
  w->curRoom = -1;
  UpdateRooms(*w);
  EXPECT_TRUE(w->npcs.empty()) << "a camp goes along, too";

  const Int2 door = w->map->rooms[BossRoom].doors[0];
  // Just too far away for the warning: 5.1 from the edge of the door's tile. Half a step closer,
  // at 4.6, it comes.
  w->player.pos = {float(door.x) - 5.1f, float(door.y) + 0.5f};
  auto events = Step(*w, {}, 20);
  EXPECT_EQ(Count<TextEvent>(events), 0);
  w->player.pos.x += 0.5f;
  events = Step(*w, {}, 60);
  ASSERT_EQ(Count<TextEvent>(events), 1) << "once";
  EXPECT_EQ(Find<TextEvent>(events)->words, "DANGER");
}

static std::unique_ptr<World> Ride(const char* service = nullptr, uint64_t seed = 7) {
  // Each call overwrites it for the earlier worlds as well, so compare only what a world took over
  // at its start.
  static Progress progress;  // the worlds keep it
  progress = {.devMode = true};
  if (service) progress.bought = {service};
  World::Start start;
  start.progress = &progress;
  start.seed = seed;
  start.hero = &Content::Hero("doc");
  return std::make_unique<World>(std::move(start));
}

TEST(Services, ActFromTheStartOfTheRide) {
  struct Case {
    const char* id;
    int keys, dynamite, armor, gold;
    size_t weapons, relics;
  };
  const Case cases[] = {
      {"st_keys", 2, 0, 0, 0, 0, 0}, {"st_powder", 0, 4, 0, 0, 0, 0},  {"d_laud", 0, 0, 1, 0, 0, 0},
      {"b_loan", 0, 0, 0, 50, 0, 0}, {"b_credit", 0, 0, 0, 120, 0, 0}, {"b_draft", 0, 0, 0, 200, 0, 0},
      {"s_hired", 0, 0, 0, 0, 1, 0}, {"g_rack", 0, 0, 0, 0, 1, 0},     {"st_rare", 0, 0, 0, 0, 0, 1},
      {"h_appa", 0, 0, 0, 0, 1, 1},  {"h_thor", 0, 0, 0, 0, 1, 1},     {"h_nag", 0, 0, 0, 0, 0, 0},
  };
  const auto plain = Ride();
  for (const Case& c : cases) {
    SCOPED_TRACE(c.id);
    // Two rides with the same seed and service must begin alike, even where the service hands out
    // something random.
    const auto w = Ride(c.id), again = Ride(c.id);
    const Player &p = w->player, &q = plain->player;
    // The table holds differences from a ride without services, so it stays right when the
    // starting kit changes.
    EXPECT_EQ(p.keys - q.keys, c.keys);
    EXPECT_EQ(p.dynamite - q.dynamite, c.dynamite);
    EXPECT_EQ(p.armor - q.armor, c.armor);
    EXPECT_EQ(p.gold - q.gold, c.gold);
    EXPECT_EQ(p.weapons.size() - q.weapons.size(), c.weapons);
    EXPECT_EQ(p.relics.size() - q.relics.size(), c.relics);
    EXPECT_EQ(p.hp, p.maxHp);
    EXPECT_TRUE(w->run.services.contains(c.id));
    EXPECT_EQ(Hash(*w), Hash(*again));
    for (size_t i = 0; i < p.weapons.size(); ++i) EXPECT_EQ(p.weapons[i].def, again->player.weapons[i].def);
  }
  // The horse is drawn by seed, so many are tried: it must differ from the usual utility, still be
  // in use, and come fully charged.
  for (uint64_t seed = 1; seed <= 60; ++seed) {
    const auto w = Ride("h_mustang", seed);
    EXPECT_NE(w->player.utility, plain->player.utility);
    EXPECT_FALSE(w->player.utility->retired);
    EXPECT_EQ(w->player.utilCharge, w->player.utility->rooms);
  }
}

// At the start of the ride, at the next stop or at the last moment.
TEST(Services, AreWorthTheirPrice) {
  // Gathers what a service may change at three moments: the stats, the world after the next stop,
  // and whether he survives a heavy blow. One difference from the plain ride is enough.
  const auto ride = [](const char* service) {
    const auto w = Ride(service);
    w->player.hp = 1;
    AdvanceFloor(*w, {});
    const uint64_t nextStop = Hash(*w);
    // Armor would take the blow, and then nothing would be seen of a service that acts at the
    // point of death.
    w->player.armor = 0;
    HurtPlayer(*w, 50, {});
    return std::tuple(*w->player.st, nextStop, w->playerDead);
  };
  const auto plain = ride(nullptr);
  for (const Town::Service& service : Town::Services) {
    if (service.id == Town::Service::OldNag) continue;
    EXPECT_TRUE(ride(service.id.data()) != plain) << service.id << " does nothing";
  }
}

TEST(Deeds, AWalkThroughTownIsNoRide) {
  const auto w = SmallWorld();
  const auto runs = std::find_if(Content::Deeds.begin(), Content::Deeds.end(),
                                 [](const DeedDef& deed) { return deed.stat == Tally::Runs; });
  ASSERT_NE(runs, Content::Deeds.end());
  // One short of the goal, so the ride under way completes the deed as soon as it counts.
  w->progress->stats["runs"] = runs->goal - 1;
  w->run.town = true;
  CheckDeeds(*w);
  EXPECT_FALSE(w->progress->deedsDone.contains(runs->id));
  w->run.town = false;
  // The unlock found below must come from the second check.
  w->events.clear();
  CheckDeeds(*w);
  EXPECT_TRUE(w->progress->deedsDone.contains(runs->id));
  ASSERT_TRUE(Find<UnlockEvent>(w->events));
  // The event names the reward, not the deed.
  EXPECT_EQ(Find<UnlockEvent>(w->events)->id, runs->reward);
}
