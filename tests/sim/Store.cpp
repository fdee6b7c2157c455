#include <gtest/gtest.h>

#include "sim/combat/Kills.h"
#include "sim/content/Stats.h"
#include "sim/floors/PropFactory.h"
#include "sim/player/Interaction.h"
#include "sim/player/Recalc.h"
#include "sim/player/Trigger.h"
#include "sim/state/Buffs.h"
#include "sim/state/Enemy.h"
#include "sim/state/Events.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Npc.h"
#include "sim/state/Pickup.h"
#include "sim/state/Player.h"
#include "sim/state/Prop.h"
#include "sim/state/RunState.h"
#include "sim/state/TriggerState.h"
#include "sim/trail/Chests.h"
#include "sim/trail/Npcs.h"
#include "sim/trail/Pickups.h"
#include "sim/trail/Robbery.h"
#include "sim/trail/Shops.h"
#include "tests/sim/TestFloor.h"

using namespace Dravo::Sim;
using namespace Dravo::Sim::Test;

namespace {

struct Store : testing::Test {
  std::unique_ptr<World> w = SmallWorld();
  Player& p = w->player;
  Room& shop = w->map->rooms[ShopRoom];

  Store() { Enter(*w, ShopRoom); }
  Pickup* Ware(PickupKind kind, Vec2 at, int price = 10) {
    Pickup* k = SpawnPickup(*w, kind, at);
    k->itemId = "schofield";
    k->price = price;
    k->age = 99;
    return k;
  }
  Npc* Person(Interact kind, Vec2 at) {
    Npc* n = w->Make<Npc>();
    n->kind = kind;
    n->pos = at;
    return n;
  }
  std::vector<SimEvent> FireOnce(int wait) {
    InputState input;
    input.aimPoint = p.pos + Vec2{0, -5};
    input.fire = input.firePressed = true;
    auto events = Step(*w, input);
    input.fire = input.firePressed = false;
    const auto more = Step(*w, input, wait);
    events.insert(events.end(), more.begin(), more.end());
    return events;
  }
};

}  // namespace

TEST_F(Store, BearsTwoShotsAndNotTheThird) {
  for (float x = -3; x <= 3; ++x) Ware(x < 0 ? PickupKind::Item : PickupKind::Key, shop.center + Vec2{x * 1.5f, 2});
  const Npc* keeper = Person(Interact::Shopkeeper, shop.center + Vec2{0, 4});
  const int id = keeper->id;

  auto events = FireOnce(30);
  ASSERT_EQ(Count<TalkEvent>(events), 1);
  EXPECT_EQ(Find<TalkEvent>(events)->who, id);
  EXPECT_EQ(Count<TalkEvent>(FireOnce(60)), 0) << "one shot, one warning";
  EXPECT_EQ(Count<TalkEvent>(FireOnce(80)), 1);
  EXPECT_FALSE(w->run.shopRobbed);

  w->god = true;
  FireOnce(1);
  EXPECT_TRUE(w->run.shopRobbed);
  EXPECT_TRUE(shop.fighting);
  EXPECT_TRUE(w->npcs.empty());
  EXPECT_TRUE(w->pickups.empty()) << "he took the wares back";
  EXPECT_EQ(w->run.wanted, 1);
  ASSERT_TRUE(w->robbedKeeper);
  EXPECT_EQ(w->robbedKeeper->room, ShopRoom);
  Step(*w, {}, 120);
  EXPECT_GT(Dist(w->robbedKeeper->pos, shop.center + Vec2{0, 4}), 1) << "out from behind the counter";

  Ware(PickupKind::Ammo, shop.center - Vec2{0, 3}, 0);  // younger than the wares that come back
  Kill(*w, *w->robbedKeeper, nullptr);
  EXPECT_FALSE(w->robbedKeeper);
  const auto left = [&](PickupKind kind) {
    return std::count_if(w->pickups.begin(), w->pickups.end(), [kind](const Pickup* k) { return k->kind == kind; });
  };
  EXPECT_EQ(left(PickupKind::Item), 1);
  EXPECT_EQ(left(PickupKind::Key), 2);
  for (const Pickup* k : w->pickups) EXPECT_EQ(k->price, 0);
  Step(*w, {});
  EXPECT_FALSE(shop.fighting);
}

TEST_F(Store, TheKeeperOnlyMindsShotsUnderHisRoof) {
  Person(Interact::Shopkeeper, shop.center);
  w->huts[ShopRoom] = {shop.rect.x, shop.rect.y + 3, HutW, HutH};
  p.pos = {float(shop.rect.x) + 14, float(shop.rect.y) + 1};
  ShopkeeperHearsShot(*w);
  EXPECT_EQ(shop.shotsHeard, 0);
  p.pos = {float(shop.rect.x) + 5, float(shop.rect.y) + 6};
  ShopkeeperHearsShot(*w);
  EXPECT_EQ(shop.shotsHeard, 1);
}

TEST_F(Store, AChestIsOpenedFromItsRimEverythingElseFromNearer) {
  const struct {
    Vec2 off;
    bool chest, other;
  } cases[] = {
      {{1.2f, 0}, true, true},     {{0, 1.2f}, true, true},   {{0, -1.2f}, true, true},  {{-1.6f, 0}, true, false},
      {{0.4f, 1.9f}, true, false}, {{0, -1.9f}, true, false}, {{1.9f, 0}, false, false}, {{0, -2.1f}, false, false},
  };
  for (const auto& c : cases) {
    const auto offered = [&] {
      UpdateInteract(*w, {});
      w->chests.clear(), w->pickups.clear(), w->props.clear();
      return !w->prompt.empty();
    };
    SCOPED_TRACE(testing::Message() << c.off.x << ", " << c.off.y);
    offered();
    SpawnChest(*w, p.pos + c.off, Rarity::Common);
    EXPECT_EQ(offered(), c.chest);
    Ware(PickupKind::Key, p.pos + c.off);
    EXPECT_EQ(offered(), c.other) << "a ware";
    AddProp(*w, "table", p.pos + c.off);
    EXPECT_EQ(offered(), c.other) << "a table";
  }
}

TEST_F(Store, WhoIsServedFirst) {
  const struct {
    float chest, ware, person;
    Interact kind;
    bool town;
    std::string_view prompt;  // how it begins
  } cases[] = {
      {1.0f, 9, 1.3f, Interact::Smith, false, "[E]"},
      {0.5f, 9, 1.0f, Interact::Smith, false, "[E] Open chest"},
      {9, 9, 2.4f, Interact::Town, true, "[E]"},
      {9, 9, 2.4f, Interact::Smith, true, ""},
      {0.5f, 0.6f, 9, Interact::Smith, true, ""},
      {0.9f, 0.6f, 9, Interact::Smith, false, "[E] Buy Key for"},
      {1.5f, 1.2f, 9, Interact::Smith, false, "[E] Buy Key for"},
      {9, 9, 0.5f, Interact::Shopkeeper, false, ""},
      {9, 9, 1.6f, Interact::SaveTent, false, "[E]"},
      {9, 9, 1.8f, Interact::SaveTent, false, ""},
  };
  for (const auto& c : cases) {
    w->chests.clear();
    w->npcs.clear();
    w->pickups.clear();
    w->run.town = c.town;
    SpawnChest(*w, p.pos + Vec2{c.chest, 0}, Rarity::Common)->free = true;
    Ware(PickupKind::Key, p.pos - Vec2{c.ware, 0});
    Npc* n = Person(c.kind, p.pos + Vec2{0, c.person});
    n->name = n->talk = "gun";
    UpdateInteract(*w, {});
    EXPECT_EQ(w->prompt.substr(0, c.prompt.size()), c.prompt);
    EXPECT_EQ(w->prompt.empty(), c.prompt.empty());
    EXPECT_EQ(w->prompt == NpcPrompt(*w, *n), c.prompt == "[E]");
  }
}

// An owner is reached from farther away, but not past somebody who stands nearer.
TEST_F(Store, OfTwoPeopleTheNearerOneAnswers) {
  const struct {
    float far;
    Interact kind;
  } cases[] = {{0.9f, Interact::Pan}, {1.1f, Interact::Pan}, {1.5f, Interact::Town}, {2.4f, Interact::Town}};
  for (const auto& c : cases) {
    for (const bool farLast : {false, true}) {
      w->npcs.clear();
      if (!farLast) Person(c.kind, p.pos - Vec2{c.far, 0})->uses = 2;
      Person(Interact::Pan, p.pos + Vec2{0.8f, 0})->uses = 1;
      if (farLast) Person(c.kind, p.pos - Vec2{c.far, 0})->uses = 2;
      UpdateInteract(*w, {});
      EXPECT_EQ(w->prompt, "[E] Pan for gold  (1 left)") << c.far;
    }
  }
}

// Or the stake is gone.
TEST_F(Store, OfTheMonteCardsTheNearestIsTurned) {
  for (const int lady : {0, 1, 2}) {
    w->npcs.clear();
    w->CurRoom()->monte.queen = lady + 1;
    for (const int i : {0, 1, 2})
      Person(Interact::MonteCard, p.pos + Vec2{1.4f * float(i - lady) - 0.6f, 0})->index = i;
    p.interactCd = 0;
    const size_t prizes = w->pickups.size();
    UpdateInteract(*w, {.interact = true});
    EXPECT_EQ(w->pickups.size(), prizes + 1) << lady;
  }
}

TEST_F(Store, AWareIsPaidAndTakenOnce) {
  p.gold = 25;
  p.keys = 0;
  Ware(PickupKind::Key, p.pos);
  InputState press;
  press.interact = true;
  Step(*w, press, 1);
  Step(*w, {}, 60);
  EXPECT_EQ(p.keys, 1) << "touching what was just bought takes nothing more";
  EXPECT_EQ(p.gold, 15);
  Ware(PickupKind::Key, p.pos, 20);
  const auto events = Step(*w, press, 2);
  EXPECT_EQ(Count<DeniedEvent>(events), 1);
  EXPECT_EQ(p.gold, 15);
}

TEST_F(Store, APressCostsWhatThePromptNames) {
  const struct {
    bool free, supply, shield;
    int keys;
    std::string_view prompt;
  } cases[] = {
      {true, false, true, 2, "[E] Open chest"},
      {false, false, true, 2, "[E] Open chest (Railroad Detective's Shield)"},
      {false, true, true, 0, "[E] Open chest (Railroad Detective's Shield)"},
      {false, true, true, 2, "[E] Unlock supply cache (1 key)"},
      {false, true, false, 1, "[E] Unlock supply cache (1 key)"},
      {false, false, false, 1, "[E] Unlock chest (1 key)"},
      {false, false, false, 0, "Locked: needs a key. Dynamite [Q] blows it open, but only the supplies survive"},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.prompt);
    w->chests.clear();
    w->pickups.clear();
    p.interactCd = 0;
    p.keys = c.keys;
    p.st->freeChest = true;
    p.buffs->freeChestLeft = c.shield;
    Chest* chest = SpawnChest(*w, p.pos + Vec2{1, 0}, Rarity::Common);
    chest->free = c.free;
    chest->supply = c.supply;
    UpdateInteract(*w, {.interact = true});
    EXPECT_EQ(w->prompt, c.prompt);
    EXPECT_EQ(p.keys, c.keys - (c.prompt.ends_with("(1 key)") ? 1 : 0));
    EXPECT_EQ(p.buffs->freeChestLeft, c.shield && !c.prompt.ends_with("Shield)"));
    EXPECT_EQ(chest->opened, c.prompt.starts_with("[E]"));
  }
}

TEST_F(Store, AGoodCustomerGetsOneWareMoreAndOneSwap) {
  Ware(PickupKind::Item, shop.center + Vec2{1, 0.3f});
  AddItem(*w, ItemKind::Relic, "hat_tophat");
  GoodCustomer(*w, shop);
  GoodCustomer(*w, shop);
  ASSERT_EQ(w->pickups.size(), 2u);
  Pickup& extra = *w->pickups[1];
  EXPECT_NEAR(extra.pos.x, shop.center.x + 3.9f, 0.001f);
  EXPECT_GT(extra.price, 0);

  p.pos = extra.pos;
  const Id before = extra.itemId;
  InputState reroll;
  reroll.reload = true;
  Step(*w, reroll);
  const Id after = extra.itemId;
  EXPECT_NE(after, before);
  EXPECT_TRUE(w->OwnedOrOffered(extra.itemKind, before)) << "it does not come again";
  Step(*w, {}, 30);
  Step(*w, reroll);
  EXPECT_EQ(extra.itemId, after);
}

TEST_F(Store, AClickTradesNothingAway) {
  const struct {
    const char* what;
    bool full, reloading, key;
  } cases[] = {
      {"the key, with a full gun", true, false, true},
      {"the key, with rounds to load", false, false, true},
      {"the key, during a reload", false, true, true},
      {"a click, to hurry a reload", false, true, false},
      {"a click", true, false, false},
  };
  AddItem(*w, ItemKind::Relic, "hat_tophat");
  Pickup* ware = Ware(PickupKind::Item, shop.center + Vec2{1, 0.3f});
  p.pos = ware->pos;
  for (const auto& c : cases) {
    shop.rerollUsed = false;
    p.Weapon().mag = c.full ? p.Weapon().Cap() : 1;
    *p.trigger = {};
    if (c.reloading) StartReload(*w);
    p.trigger->reloadT = 0.2f;
    InputState input;
    input.reload = c.key;
    input.fire = input.firePressed = !c.key;
    Step(*w, input);
    EXPECT_EQ(shop.rerollUsed, c.key) << c.what;
    Step(*w, {}, 30);
  }
}

TEST_F(Store, AFlippedTableIsCover) {
  Prop* table = AddProp(*w, "table", p.pos + Vec2{0, 1});
  ASSERT_EQ(table->kind, PropKind::Table);
  UpdateInteract(*w, {.interact = true});
  EXPECT_TRUE(table->flipped);
  EXPECT_EQ(w->PropAt(table->pos, 0.1f), table);
  UpdateInteract(*w, {});
  EXPECT_TRUE(w->prompt.empty());
}

TEST_F(Store, AfterATalkNothingAnswersForAMoment) {
  Npc* man = Person(Interact::Chat, p.pos + Vec2{0.5f, 0});
  man->name = "Amos", man->talk = "Howdy.";
  for (const bool chest : {false, true}) {
    p.interactCd = 0;
    EXPECT_EQ(Count<TalkEvent>(Step(*w, {.interact = true})), 1);
    if (chest) man->used = true, SpawnChest(*w, p.pos + Vec2{0.5f, 0}, Rarity::Common)->free = true;
    const auto answers = chest ? Count<ChestOpenEvent> : Count<TalkEvent>;
    EXPECT_EQ(answers(Step(*w, {.interact = true}, 22)), 0);
    EXPECT_EQ(answers(Step(*w, {.interact = true}, 4)), 1);
  }
}
