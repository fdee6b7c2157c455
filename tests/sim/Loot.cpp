#include <gtest/gtest.h>
#include <map>

#include "sim/content/Content.h"
#include "sim/content/RelicDef.h"
#include "sim/content/Stats.h"
#include "sim/content/Town.h"
#include "sim/floors/Setup.h"
#include "sim/player/PlayerHurt.h"
#include "sim/player/Recalc.h"
#include "sim/player/Relics.h"
#include "sim/progress/Progress.h"
#include "sim/state/Buffs.h"
#include "sim/state/Enemy.h"
#include "sim/state/Events.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Npc.h"
#include "sim/state/Pickup.h"
#include "sim/state/Player.h"
#include "sim/state/RunState.h"
#include "sim/state/Terrain.h"
#include "sim/trail/Chests.h"
#include "sim/trail/Npcs.h"
#include "sim/trail/Pickups.h"
#include "sim/trail/Prizes.h"
#include "sim/trail/Vault.h"
#include "tests/sim/TestFloor.h"

using namespace Dravo::Sim;
using namespace Dravo::Sim::Test;

namespace {

struct Loot : testing::Test {
  std::unique_ptr<World> w = SmallWorld();
  Player& p = w->player;

  Loot() { *p.st = {}; }
  Pickup* Put(PickupKind kind, Vec2 at, int choice = 0) {
    Pickup* k = SpawnPickup(*w, kind, at);
    k->age = 1;
    k->choice = choice;
    return k;
  }
  Pickup* PutRelic(std::string_view id, Vec2 at, int choice) {
    Pickup* k = Put(PickupKind::Item, at, choice);
    k->itemKind = ItemKind::Relic;
    k->itemId = Content::Relic(id).id;
    return k;
  }
  std::vector<Pickup*> Alive() const {
    std::vector<Pickup*> alive;
    for (Pickup* k : w->pickups) {
      if (!k->dead) alive.push_back(k);
    }
    return alive;
  }
};

}  // namespace

TEST_F(Loot, ChestsHoldWhatTheyShould) {
  const struct {
    const char* what;
    Rarity tier;
    bool supply, blasted, nail;
    int bonus, coinsFrom, coinsTo;
  } cases[] = {
      {"common", Rarity::Common, false, false, false, 0, 1, 2},
      {"epic", Rarity::Epic, false, false, false, 0, 3, 4},
      {"common with the nail", Rarity::Common, false, false, true, 0, 1, 2},
      {"unique with the nail", Rarity::Legendary, false, false, true, 0, 4, 5},
      {"railroad gold", Rarity::Common, false, false, false, 30, 20, 20},
      {"supplies", Rarity::Common, true, false, false, 0, 2, 4},
      {"blasted epic", Rarity::Epic, false, true, false, 0, 2, 4},
  };
  constexpr int n = 600;
  for (const auto& c : cases) {
    SCOPED_TRACE(c.what);
    p.st->chestNail = c.nail;
    std::map<PickupKind, int> found;
    std::map<Rarity, int> rarities;
    for (int i = 0; i < n; ++i) {
      w->pickups.clear();
      w->chests.clear();
      w->events.clear();
      w->run.seen.clear();
      Chest* chest = SpawnChest(*w, w->map->rooms[TreasureRoom].center, c.tier);
      chest->supply = c.supply;
      chest->bonusGold = c.bonus;
      OpenChest(*w, *chest, c.blasted);
      OpenChest(*w, *chest, true);
      int coins = 0;
      for (const Pickup* k : w->pickups) {
        coins += k->kind == PickupKind::Coin;
        ++found[k->kind];
        if (k->kind == PickupKind::Item) ++rarities[k->ItemRarity()];
      }
      EXPECT_GE(coins, c.coinsFrom);
      EXPECT_LE(coins, c.coinsTo);
    }
    const bool supplies = c.supply || c.blasted;
    EXPECT_EQ(found[PickupKind::Item], supplies ? 0 : n);
    if (supplies) {
      EXPECT_NEAR(found[PickupKind::Heart], n * 0.75, 40);
      EXPECT_EQ(found[PickupKind::Heart] + found[PickupKind::Armor], n);
      EXPECT_NEAR(found[PickupKind::Key], n * 0.25, 40);
      EXPECT_EQ(Count<TextEvent>(w->events), c.supply ? 0 : 1) << "the prize is ruined";
    } else {
      const bool better = c.nail && c.tier != Rarity::Legendary;
      EXPECT_NEAR(rarities[c.tier], better ? n / 2 : n, better ? 45 : 0);
      EXPECT_EQ(rarities.size(), better ? 2u : 1u);
    }
  }
}

TEST_F(Loot, FliesToWhereItCanBeSeenAndReached) {
  const Room& room = w->map->rooms[TreasureRoom];
  const Vec2 corner{float(room.rect.x) + 0.7f, float(room.rect.y) + 0.7f};
  Chest* other = SpawnChest(*w, corner + Vec2{2.5f, 0}, Rarity::Common);
  Chest* chest = SpawnChest(*w, corner, Rarity::Common);
  chest->bonusGold = 8;
  OpenChest(*w, *chest, false);
  Step(*w, {}, 90);
  ASSERT_GE(w->pickups.size(), 10u);
  for (const Pickup* k : w->pickups) {
    EXPECT_EQ(k->flyT > 0, false);
    EXPECT_EQ(w->map->RoomAt(k->pos), TreasureRoom);
    EXPECT_TRUE(ClearOfChest(chest->pos, k->pos)) << k->pos.x - corner.x << " " << k->pos.y - corner.y;
    EXPECT_TRUE(ClearOfChest(other->pos, k->pos));
    for (const Pickup* o : w->pickups) EXPECT_TRUE(o == k || Dist(o->pos, k->pos) > Gap(*o, *k) - 0.1f);
  }
}

// Whoever dies in the corner of a slanted wall, or drops a gun before one.
TEST(Floor, NothingComesToLieInAWall) {
  World w(World::Start{.seed = 4});
  NewFloor(w, 1, "forest");
  w.player.pos = {};  // out of reach
  int faces = 0;
  for (int i = 0; i < w.map->w * w.map->h; ++i) {
    for (const Face& face : w.terrain->outline.Near({i % w.map->w, i / w.map->w})) {
      const Vec2 middle = (face.from + face.to) / 2;
      if (i != w.map->Key(FloorInt(middle.x), FloorInt(middle.y))) continue;
      ++faces;
      Pickup* const dropped[] = {
          PopPickup(w, PickupKind::Key, middle - face.normal * 0.1f),
          PopPickup(w, PickupKind::Key, middle + face.normal * 0.5f),
          SpawnItem(w, {ItemKind::Weapon, "twins"}, middle + face.normal * 0.4f - Vec2{0, 0.8f}, true),
      };
      for (int tick = 0; tick < 60; ++tick) UpdatePickups(w, World::DT);
      for (Pickup* k : dropped) {
        EXPECT_FALSE(w.SolidAt(k->pos) || w.terrain->outline.CutsOff(k->pos, 0.1f)) << k->pos.x << " " << k->pos.y;
        k->dead = true;
      }
    }
  }
  EXPECT_GT(faces, 30);
}

TEST_F(Loot, TouchTakesWhatIsOfUse) {
  const struct {
    PickupKind kind;
    bool useful;
  } cases[] = {{PickupKind::Heart, false}, {PickupKind::Armor, false},   {PickupKind::Ammo, false},
               {PickupKind::Key, true},    {PickupKind::Dynamite, true}, {PickupKind::Item, false}};
  p.armor = 4;
  for (const auto& c : cases) {
    Pickup* k = Put(c.kind, p.pos);
    k->itemId = "schofield";
    UpdatePickups(*w, World::DT);
    EXPECT_EQ(k->dead, c.useful) << int(c.kind);
    w->pickups.clear();
  }
  for (const Vec2 side : {Vec2{1, 0}, {0, 1}, {0, -1}}) {
    Pickup* near = Put(PickupKind::Key, p.pos + side * 0.55f);
    Pickup* far = Put(PickupKind::Key, p.pos + side * 0.65f);
    UpdatePickups(*w, World::DT);
    EXPECT_TRUE(near->dead);
    EXPECT_FALSE(far->dead);
    w->pickups.clear();
  }
  Pickup* coin = PopPickup(*w, PickupKind::Coin, p.pos);
  for (int i = 0; i < 20; ++i) UpdatePickups(*w, World::DT);
  EXPECT_FALSE(coin->dead) << "still popping out";
  for (int i = 0; i < 60; ++i) UpdatePickups(*w, World::DT);
  EXPECT_TRUE(coin->dead);
}

TEST_F(Loot, NoBottleHelpsTheDead) {
  Put(PickupKind::Heart, p.pos);
  HurtPlayer(*w, p.hp, p.pos + Vec2{1, 0});
  UpdatePickups(*w, World::DT);
  EXPECT_TRUE(w->playerDead);
  EXPECT_EQ(p.hp, 0);
}

TEST_F(Loot, GoldComesInThreeSizesAndMayBecomePlate) {
  const struct {
    int total;
    size_t pieces;
  } cases[] = {{0, 0}, {24, 24}, {25, 1}, {149, 26}, {100, 1}};
  for (const auto& c : cases) {
    w->pickups.clear();
    SpawnGold(*w, p.pos, c.total);
    EXPECT_EQ(w->pickups.size(), c.pieces) << c.total;
  }
  p.st->goldArmor = true;
  p.armor = 3;
  Collect(*w, *w->pickups[0]);
  EXPECT_EQ(p.armor, 4);
  EXPECT_EQ(p.buffs->goldCounter, 40);
  Collect(*w, *w->pickups[0]);
  EXPECT_EQ(p.armor, 4);
  EXPECT_EQ(p.buffs->goldCounter, 20) << "the rest is used up";
  EXPECT_EQ(p.gold, 200);
}

TEST_F(Loot, OnePrizeLeavesTheOthersBehindUnlessPaidFor) {
  const struct {
    int group;
    bool bargain, othersStay;
  } cases[] = {{100, false, false}, {100, true, true}, {150, true, false}, {302, true, false}};
  for (const auto& c : cases) {
    w->pickups.clear();
    p.bargain = c.bargain;
    Pickup* taken = PutRelic("hat_stetson", p.pos, c.group);
    const Pickup* sibling = PutRelic("hat_kepi", p.pos + Vec2{2, 0}, c.group);
    const Pickup* stranger = PutRelic("hat_derby", p.pos + Vec2{4, 0}, c.group + 1);
    Collect(*w, *taken);
    EXPECT_EQ(!sibling->dead, c.othersStay) << c.group;
    EXPECT_FALSE(stranger->dead);
    EXPECT_EQ(p.bargain, c.bargain && !c.othersStay) << "one bargain, one prize";
  }
}

// He takes a heart for good.
TEST_F(Loot, TheGamblerOffersASecondPrizeWhileThereIsOne) {
  for (const bool bargain : {false, true}) {
    const Npc* gambler = AddThing(*w, Interact::Bargain, p.pos, "CH:GAMBLER", 0.5f);
    p.bargain = bargain;
    Pickup* first = PutRelic("hat_stetson", p.pos, 100);
    Pickup* second = PutRelic("hat_kepi", p.pos, 100);
    Collect(*w, *PutRelic("flawless_eye", p.pos, 150));
    EXPECT_FALSE(gambler->used);
    Collect(*w, *first);
    EXPECT_EQ(gambler->used, !bargain);
    if (!bargain) continue;
    Collect(*w, *second);
    EXPECT_TRUE(gambler->used);
  }
}

TEST_F(Loot, TheHourglassBringsTheOtherPrizesBackOnce) {
  AddItem(*w, ItemKind::Relic, "amulet_hourglass");
  for (Room& room : w->map->rooms) room.cleared = true;
  Enemy* last = AddDummy(*w, p.pos + Vec2{6, 0});
  Pickup* taken = PutRelic("hat_stetson", p.pos, 100);
  PutRelic("hat_kepi", p.pos + Vec2{2, 0}, 100)->choiceSlot = 1;
  PutRelic("hat_derby", p.pos + Vec2{4, 0}, 100)->choiceSlot = 2;
  Collect(*w, *taken);
  Step(*w, {}, 2);
  EXPECT_TRUE(w->pickups.empty()) << "somebody is still alive";
  last->dead = true;
  Step(*w, {}, 2);
  ASSERT_EQ(w->pickups.size(), 2u);
  EXPECT_EQ(w->pickups[1]->choice, 300);
  EXPECT_EQ(w->pickups[1]->choiceSlot, 2);

  Collect(*w, *w->pickups[0]);
  EXPECT_TRUE(w->pickups[1]->dead) << "again only one of them";
  Collect(*w, *PutRelic("hat_sombrero", p.pos, 100));
  EXPECT_FALSE(w->relicState->glassLeft);
}

TEST_F(Loot, TheVaultOpensToTheCompassAlone) {
  Link& link = w->map->links[2];
  link.vault = link.sealedShut = true;
  Room& vault = w->map->rooms[TreasureRoom];
  vault.vault = true;
  const Int2 wall = link.tiles[1];
  ArmVault(*w, false);
  EXPECT_EQ(w->map->Get(wall.x, wall.y), Tile::Wall);
  EXPECT_FALSE(CompassGoal(*w));
  AddItem(*w, ItemKind::Relic, "amulet_compass");
  EXPECT_EQ(w->map->Get(wall.x, wall.y), Tile::Cracked);
  EXPECT_EQ(Count<RebakeEvent>(w->events), 1);
  EXPECT_EQ(*CompassGoal(*w), (Vec2{float(wall.x) + 0.5f, float(wall.y) + 0.5f}));

  link.sealedShut = false;
  for (int i = 0; i < 100; ++i) {
    w->pickups.clear();
    w->run.seen.clear();
    FillVault(*w, vault);
    int gold = 0;
    for (const Pickup* k : w->pickups) gold += k->kind == PickupKind::Coin ? k->amount : 0;
    EXPECT_EQ(gold, 56);
    ASSERT_EQ(w->pickups[0]->kind, PickupKind::Item);
    EXPECT_EQ(w->pickups[0]->itemKind, ItemKind::Relic);
    EXPECT_GE(w->pickups[0]->ItemRarity(), Rarity::Rare);
  }
  EXPECT_EQ(*CompassGoal(*w), vault.center);
  w->pickups.clear();
  EXPECT_FALSE(CompassGoal(*w)) << "emptied";
}

TEST_F(Loot, PaperIsTheTownsMoney) {
  w->progress->papers = 2;
  Pickup* k = SpawnPickup(*w, PickupKind::Paper, p.pos, 3);
  EXPECT_EQ(PickupName(*k), "+3 Paper Dollars");
  Collect(*w, *k);
  EXPECT_EQ(w->progress->papers, 5);
}
