#include <gtest/gtest.h>

#include <set>

#include "tests/sim/TestFloor.h"

using namespace Dravo::Sim;
using namespace Dravo::Sim::Test;

namespace {

std::vector<const Pickup*> ChoicesOf(const World& w, int choice) {
  std::vector<const Pickup*> found;
  std::copy_if(w.pickups.begin(), w.pickups.end(), std::back_inserter(found),
               [choice](const Pickup* k) { return k->choice == choice; });
  return found;
}

struct Items : testing::Test {
  std::unique_ptr<World> w = SmallWorld();
  Player& p = w->player;

  Items() {
    p.st = {};
    p.relics.clear();
  }
  void Use(std::string_view id, Vec2 aim) {
    p.utility = &Content::Utility(id);
    p.utilCharge = p.utility->rooms;
    w->events.clear();
    w->UseUtility(aim);
  }
  const UtilityDef& OfKind(UtilityKind kind) {
    return *std::find_if(Content::Utilities.begin(), Content::Utilities.end(),
                         [kind](const UtilityDef& def) { return def.kind == kind; });
  }
};

}  // namespace

TEST_F(Items, ARefusedItemStaysReady) {
  const struct {
    UtilityKind kind;
    std::string_view why;
  } cases[] = {
      {UtilityKind::Bugle, "No room to charge"},
      {UtilityKind::Lasso, "Nobody in reach"},
      {UtilityKind::Deck, "Nobody to deal to"},
      {UtilityKind::Stampede, "Not from in here"},
  };
  w->curRoom = -1;
  Prop boat;
  p.boat = &boat;
  for (const auto& c : cases) {
    Use(OfKind(c.kind).id, p.pos);
    ASSERT_EQ(w->events.size(), 1u);
    EXPECT_EQ(w->events[0].text, c.why);
    EXPECT_EQ(p.utilCharge, p.utility->rooms);
  }
}

TEST_F(Items, AThrowGoesNoFartherThanTheArm) {
  Use(OfKind(UtilityKind::Kerosene).id, p.pos + Vec2{0, 20});
  Use(OfKind(UtilityKind::BearTrap).id, p.pos + Vec2{20, 0});
  Use(OfKind(UtilityKind::WhiskeyBarrel).id, p.pos + Vec2{3, 0});
  EXPECT_NEAR(Dist(w->bombs[0]->to, p.pos), 7, 0.001f);
  EXPECT_NEAR(Dist(w->bombs[1]->to, p.pos), 6.5f, 0.001f);
  EXPECT_EQ(w->bombs[2]->to, (p.pos + Vec2{3, 0}));
  EXPECT_EQ(p.utilCharge, 0);
  p.st.utilFaster = true;
  Use(OfKind(UtilityKind::Kerosene).id, p.pos);
  EXPECT_EQ(p.utilCharge, 1);
}

TEST_F(Items, AThrownHatStrikesEachOnceAndComesHome) {
  std::vector<Enemy*> enemies;
  for (float x = 2; x < 7; ++x) enemies.push_back(AddDummy(*w, p.pos + Vec2{x, 0}, 1000));
  w->Throw("sombrero", 3, 10);
  for (int i = 0; i < 120 && !w->bouncers.empty(); ++i) w->UpdateBouncers(World::DT);
  EXPECT_TRUE(w->bouncers.empty());
  const float left[] = {990, 990, 990, 1000, 1000};
  for (size_t i = 0; i < 5; ++i) EXPECT_EQ(enemies[i]->hp, left[i]);
}

TEST_F(Items, TheBadgeWaitsForTheFirstToArrive) {
  Enemy* e = AddDummy(*w, p.pos + Vec2{2, 0});
  e->spawnT = 1;
  w->badgeRoom = w->curRoom;
  w->UpdateBouncers(World::DT);
  EXPECT_TRUE(w->bouncers.empty());
  e->spawnT = 0;
  w->UpdateBouncers(World::DT);
  EXPECT_EQ(w->bouncers.size(), 1u);
  w->badgeRoom = FightRoom;
  w->UpdateBouncers(World::DT);
  EXPECT_EQ(w->badgeRoom, -1) << "left behind";
}

TEST_F(Items, NothingIsOfferedTwiceUntilNothingIsLeft) {
  std::set<std::string> seen;
  ItemRef item;
  for (int i = 0; i < 1000; ++i) {
    item = w->RandomItem(Rarity::Legendary);
    if (item.id == "poncho_wool" && seen.contains("poncho_wool")) break;
    EXPECT_TRUE(seen.emplace(item.id).second) << item.id;
    w->run.seen.emplace(item.id);
  }
  EXPECT_EQ(item.id, "poncho_wool");
  EXPECT_GT(seen.size(), 100u);
  for (const WeaponDef& def : Content::Weapons) EXPECT_EQ(seen.contains(def.id), !def.starter) << def.id;
}

TEST_F(Items, ChestsThatDisappointGetBetter) {
  RunState& run = w->run;
  w->rng = Rng(1);
  int commons = 0;
  while (commons < 5) {
    run.pityLeg = run.pityEpic = run.pityRare = 0;
    for (commons = 0; commons < 5 && w->RollRarity(0, true) == Rarity::Common;) ++commons;
  }
  EXPECT_EQ(run.pityLeg, 10);
  EXPECT_EQ(run.pityEpic, 25);
  EXPECT_EQ(run.pityRare, 45);
  run.trailLeg = 1e9f;
  EXPECT_EQ(w->RollRarity(0, true), Rarity::Legendary);
  EXPECT_EQ(run.pityLeg, 0);
  EXPECT_TRUE(run.uniqueThisFloor);
}

TEST_F(Items, PricesRiseByFloorAndNeverReachNothing) {
  w->run.floor = 2;
  EXPECT_EQ(w->ItemPrice(Rarity::Rare), 53);
  Pickup k;
  k.price = 1;
  p.st.price = 0.1f;
  EXPECT_EQ(w->Price(k), 1);
}

TEST_F(Items, AClosedStoreHasOneNoteADoor) {
  Room& shop = w->map->rooms[ShopRoom];
  w->ClosedShop(shop);
  EXPECT_EQ(shop.doors.size(), 6u);
  for (const Int2 door : shop.doors) EXPECT_TRUE(w->IsLockedDoor(door.x, door.y));
  ASSERT_EQ(w->npcs.size(), 2u);
  for (const Npc* note : w->npcs) EXPECT_GT(std::abs(note->pos.x - shop.center.x), 9) << "outside";
}

TEST_F(Items, ABeatenBossLeavesPrizesAndAHorse) {
  for (const bool flawless : {false, true}) {
    SCOPED_TRACE(flawless);
    w = SmallWorld();
    w->player.st = {};
    w->player.hp = w->player.maxHp = 99;
    Enter(*w, BossRoom);
    const Vec2 c = w->map->rooms[BossRoom].center;
    Enemy* boss = w->boss = AddEnemy(*w, "boss_bandit", c);
    AddEnemy(*w, "bandit", c + Vec2{2, 0});
    w->bossHitsAt = w->run.hits;
    if (!flawless) ++w->run.hits;
    w->Kill(*boss, nullptr);
    for (const Enemy* e : w->enemies) EXPECT_TRUE(e->dead);
    EXPECT_EQ(w->run.kills, 1) << "the others are not counted";

    for (int i = 0; i < 60 * 7; ++i) w->UpdateReveal(World::DT);
    const auto prizes = ChoicesOf(*w, 100), pair = ChoicesOf(*w, 150);
    ASSERT_EQ(prizes.size(), 3u);
    for (size_t i = 0; i < 3; ++i) EXPECT_NEAR(prizes[i]->pos.x, c.x + 2.6f * (float(i) - 1), 0.7f);
    EXPECT_EQ(pair.size(), flawless ? 2u : 0u);
    ASSERT_FALSE(w->npcs.empty());
    EXPECT_EQ(w->npcs[0]->kind, Interact::Stable);
    EXPECT_FALSE(w->reveal);
  }
}
