#include <gtest/gtest.h>

#include "sim/content/Content.h"
#include "sim/content/HeroDef.h"
#include "sim/content/RelicDef.h"
#include "sim/content/Stats.h"
#include "sim/content/Town.h"
#include "sim/content/UtilityDef.h"
#include "sim/content/WeaponDef.h"
#include "sim/player/Recalc.h"
#include "sim/progress/Progress.h"
#include "sim/state/Pickup.h"
#include "sim/state/Player.h"
#include "sim/state/RunState.h"
#include "sim/town/Services.h"
#include "tests/sim/TestFloor.h"

using namespace Dravo::Sim;
using namespace Dravo::Sim::Test;

TEST(Kit, HeartsComeFromEverywhere) {
  const struct {
    const char* what;
    std::vector<const char*> relics, services;
    std::vector<StatChange> changes;
    int difficulty, hearts;  // beyond the rider's own
  } cases[] = {
      {"nothing", {}, {}, {}, World::Normal, 0},
      {"an easy ride", {}, {}, {}, World::Easy, 1},
      {"two of a kind", {"flawless_heart", "flawless_heart"}, {}, {}, World::Normal, 2},
      {"the surgeon", {}, {"d_surgeon", "d_tonic"}, {}, World::Normal, 3},
      {"a bargain", {"poncho_wool"}, {}, {StatChange::HeartLoss, StatChange::HeartLoss}, World::Normal, -1},
  };
  for (const auto& c : cases) {
    const auto w = SmallWorld();
    const int own = w->player.hero->hearts;
    w->player.relics.clear();
    for (const char* id : c.relics) w->player.relics.push_back(&Content::Relic(id));
    w->run.services.insert(c.services.begin(), c.services.end());
    w->run.statChanges = c.changes;
    w->run.difficulty = c.difficulty;
    Recalc(*w);
    EXPECT_EQ(w->player.maxHp, 2 * (own + c.hearts)) << c.what;
  }
  const auto w = SmallWorld();
  w->run.statChanges.assign(20, StatChange::HeartLoss);
  Recalc(*w);
  EXPECT_EQ(w->player.maxHp, 2);
  EXPECT_EQ(w->player.hp, 2);
}

TEST(Kit, FactorsMultiply) {
  const auto w = SmallWorld();
  w->player.relics = {&Content::Relic("hat_coonskin"), &Content::Relic("h_crane_hat2"), &Content::Relic("flawless_eye"),
                      &Content::Relic("flawless_eye")};
  w->run.services = {"g_hot"};
  Recalc(*w);
  EXPECT_FLOAT_EQ(w->player.st->bulletSpeed, 1.625f);
  EXPECT_FLOAT_EQ(w->player.st->range, 1.95f);
  EXPECT_FLOAT_EQ(w->player.st->dmg, 1.21f * 1.25f);
}

TEST(Kit, SomeItemsGiveSomethingAtOnce) {
  const auto w = SmallWorld();
  Player& p = w->player;
  const auto take = [&](const char* id) { AddItem(*w, ItemKind::Relic, id); };
  p.gold = p.keys = p.armor = 0;
  take("amulet_peso");
  EXPECT_EQ(p.gold, 50);
  EXPECT_EQ(w->run.goldEarned, 50);
  take("amulet_horseshoe");
  EXPECT_EQ(p.keys, 2);
  take("poncho_buffalo");
  take("poncho_buffalo");
  take("poncho_buffalo");
  EXPECT_EQ(p.armor, 4);
  p.hp = 3;
  const int most = p.maxHp;
  take("poncho_wool");
  EXPECT_EQ(p.hp, 5);
  EXPECT_EQ(p.maxHp, most + 2);

  take("amulet_stchristopher");
  EXPECT_EQ(p.maxHp, 2);
  take("amulet_stchristopher");
  EXPECT_EQ(p.maxHp, 2);
  take("amulet_locket");
  EXPECT_EQ(p.maxHp, 4);
  take("hat_devil");
  take("poncho_bear");
  EXPECT_EQ(p.maxHp, 4);
  EXPECT_EQ(p.hp, 4);
  EXPECT_EQ(w->run.found.size(), 11u);
  EXPECT_EQ(w->run.found[0], Content::Relic("amulet_peso").name);
}

TEST(Kit, TheMedalTakesItsPriceUnderAnyHat) {
  const auto w = SmallWorld("poncho");
  AddItem(*w, ItemKind::Relic, "hat_devil");
  AddItem(*w, ItemKind::Relic, "amulet_stchristopher");
  EXPECT_EQ(w->player.maxHp, 2);
}

TEST(Kit, AGiftFromTownCostsNoHearts) {
  int medals = 0;
  for (uint64_t seed = 1; seed <= 30; ++seed) {
    const auto w = SmallWorld("poncho", seed);
    const int health = w->player.maxHp;
    w->progress->bought = {std::string(Town::Service::Thoroughbred)};
    ApplyTown(*w);
    if (!w->HasRelic("amulet_stchristopher")) continue;
    ++medals;
    EXPECT_EQ(w->player.hp, health) << seed;
  }
  EXPECT_GT(medals, 0);
}

TEST(Kit, WhatNoHandIsFreeForLiesOnTheGround) {
  const auto w = SmallWorld("poncho");
  Player& p = w->player;
  p.utility = &Content::Utilities[0];
  AddItem(*w, ItemKind::Utility, Content::Utilities[1].id);
  EXPECT_EQ(p.utility, &Content::Utilities[1]);
  EXPECT_EQ(p.utilCharge, p.utility->rooms);
  ASSERT_EQ(w->pickups.size(), 1u);
  EXPECT_EQ(w->pickups[0]->itemId, Content::Utilities[0].id);

  // A starter is never given up while there is another.
  while (p.weapons.size() < 99) p.weapons.emplace_back(Content::Weapon("henry"));
  p.cur = 0;
  ASSERT_TRUE(p.Weapon().def->starter);
  AddItem(*w, ItemKind::Weapon, "winchester");
  EXPECT_EQ(p.weapons.size(), 99u);
  EXPECT_EQ(p.Weapon().def->id, "winchester");
  EXPECT_TRUE(p.weapons[0].def->starter);
  EXPECT_EQ(w->pickups.back()->itemId, "henry");
  AddItem(*w, ItemKind::Weapon, "sharps");
  EXPECT_EQ(w->pickups.back()->itemId, "winchester");
  EXPECT_THROW(AddItem(*w, ItemKind::Weapon, "raygun"), std::exception);
  EXPECT_EQ(p.weapons.size(), 99u);
}
