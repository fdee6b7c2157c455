#include <gtest/gtest.h>
#include <set>

#include "sim/combat/Firing.h"
#include "sim/combat/Kills.h"
#include "sim/content/Content.h"
#include "sim/content/Stats.h"
#include "sim/content/UtilityDef.h"
#include "sim/content/WeaponDef.h"
#include "sim/enemies/Bosses.h"
#include "sim/floors/PropFactory.h"
#include "sim/player/Relics.h"
#include "sim/player/Utilities.h"
#include "sim/state/Bomb.h"
#include "sim/state/Buffs.h"
#include "sim/state/Bullet.h"
#include "sim/state/Companions.h"
#include "sim/state/Enemy.h"
#include "sim/state/Events.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Npc.h"
#include "sim/state/Pickup.h"
#include "sim/state/Player.h"
#include "sim/state/Prop.h"
#include "sim/state/RunState.h"
#include "sim/state/TriggerState.h"
#include "sim/trail/Prizes.h"
#include "sim/trail/Robbery.h"
#include "sim/trail/Shops.h"
#include "sim/world/World.h"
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
    *p.st = {};
    p.relics.clear();
  }
  void Use(std::string_view id, Vec2 aim) {
    p.utility = &Content::Utility(id);
    p.utilCharge = p.utility->rooms;
    w->events.clear();
    UseUtility(*w, aim);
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
    EXPECT_EQ(std::get<DeniedEvent>(w->events[0]).words, c.why);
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
  p.st->utilFaster = true;
  Use(OfKind(UtilityKind::Kerosene).id, p.pos);
  EXPECT_EQ(p.utilCharge, 1);
}

TEST_F(Items, EveryActiveItemDoesItsWork) {
  Enemy* e = nullptr;
  Bullet* shot = nullptr;
  const std::pair<UtilityKind, std::function<bool()>> cases[] = {
      {UtilityKind::SnakeOil, [&] { return p.hp == 3; }},
      {UtilityKind::PocketWatch, [&] { return w->enemiesSlowT == 3 && Find<SlowTimeEvent>(w->events); }},
      {UtilityKind::FlashPowder, [&] { return e->ails.stun == 1.5f && !e->telegraph && shot->dead; }},
      {UtilityKind::Kerosene, [&] { return w->bombs[0]->kind == BombKind::Bottle && w->bombs[0]->radius == 1.6f; }},
      {UtilityKind::Bugle, [&] { return w->cavalry.size() == 4 && Find<BugleEvent>(w->events); }},
      {UtilityKind::BearTrap, [&] { return w->bombs[0]->kind == BombKind::Trap; }},
      {UtilityKind::Smoke, [&] { return e->ails.blind == 4 && Find<SmokeEvent>(w->events)->seconds == 4; }},
      {UtilityKind::DynaBundle, [&] { return w->bombs[0]->dmg == 90 && w->bombs[0]->fuse == 0.7f; }},
      {UtilityKind::Lasso, [&] { return e->ails.ropeT == 0.07f && Find<LassoEvent>(w->events); }},
      {UtilityKind::Tonic, [&] { return p.buffs->tonicT == 6; }},
      {UtilityKind::Bandolier, [&] { return p.Weapon().mag == p.Weapon().Cap() && !p.trigger->reloading; }},
      {UtilityKind::Deck, [&] { return Find<PlayingCardEvent>(w->events)->marked; }},
      {UtilityKind::Horn,
       [&] {
         return p.rodeoT == 5 && p.rodeoDir == Vec2{1, 0} && Find<RodeoEvent>(w->events);
       }},
      {UtilityKind::Plate, [&] { return p.armor == 1; }},
      {UtilityKind::WhiskeyBarrel, [&] { return w->bombs[0]->keg && w->bombs[0]->dmg == 0; }},
      {UtilityKind::Telegraph, [&] { return w->allies.size() == 1 && w->allies[0]->kind == AllyKind::Deputy; }},
      {UtilityKind::DecoyHat, [&] { return p.decoyT == 4 && Dist(p.decoyPos, p.pos) > 2; }},
      {UtilityKind::MedWagon, [&] { return w->pickups.size() == 1; }},
      {UtilityKind::Stampede,
       [&] { return p.horseWait == 0.55f && Find<MountEvent>(w->events)->what == MountEvent::Called; }},
  };
  ASSERT_EQ(std::size(cases), Content::Utilities.size());
  for (const auto& [kind, worked] : cases) {
    w->enemies.clear();
    w->bombs.clear();
    p.hp = 1;
    p.armor = p.Weapon().mag = 0;
    p.trigger->reloading = true;
    w->run.floor = 3;
    e = AddDummy(*w, p.pos + Vec2{3, 0});
    e->ails.stun = 0;
    e->telegraph = true;
    shot = FireBullet(*w, p.pos + Vec2{0, 5}, {1, 0}, 1, 1, true, 9);
    const UtilityDef& item = OfKind(kind);
    Use(item.id, p.pos + Vec2{3, 0});
    EXPECT_TRUE(worked()) << item.id;
    EXPECT_EQ(std::get<TextEvent>(w->events.back()).words, item.name);
    EXPECT_EQ(p.utilCharge, 0);
  }
}

TEST_F(Items, TheFirstWaveLosesHeart) {
  const struct {
    bool marshal, deputy;
    int enemies, weak, cowering;
  } cases[] = {{true, false, 3, 2, 0}, {true, true, 3, 2, 1},  {true, true, 2, 2, 0},
               {false, true, 2, 0, 1}, {false, true, 1, 0, 0}, {false, false, 3, 0, 0}};
  for (const auto& c : cases) {
    w->enemies.clear();
    for (int i = 0; i < c.enemies; ++i) AddDummy(*w, p.pos + Vec2{float(i + 2), 0}, 10);
    p.st->marshalsStar = c.marshal;
    p.st->panic = c.deputy;
    FirstWaveNerves(*w, *w->CurRoom());
    int weak = 0, cowering = 0;
    for (const Enemy* e : w->enemies) {
      weak += e->hp == 5;
      cowering += e->ails.cower;
      EXPECT_FALSE(e->ails.cower && e->hp == 5);
      EXPECT_TRUE(!e->ails.cower || Dist(e->ails.cowerAt, p.pos) > 4);
    }
    EXPECT_EQ(weak, c.weak);
    EXPECT_EQ(cowering, c.cowering);
  }
}

TEST_F(Items, AThrownHatStrikesEachOnceAndComesHome) {
  std::vector<Enemy*> enemies;
  for (float x = 2; x < 7; ++x) enemies.push_back(AddDummy(*w, p.pos + Vec2{x, 0}, 1000));
  Throw(*w, Bouncer::Sombrero, 3, 10);
  for (int i = 0; i < 120 && !w->bouncers.empty(); ++i) {
    UpdateBouncers(*w, World::DT);
    w->Sweep(w->bouncers);
  }
  EXPECT_TRUE(w->bouncers.empty());
  const float left[] = {990, 990, 990, 1000, 1000};
  for (size_t i = 0; i < 5; ++i) EXPECT_EQ(enemies[i]->hp, left[i]);
}

TEST_F(Items, TheBadgeWaitsForTheFirstToArrive) {
  Enemy* e = AddDummy(*w, p.pos + Vec2{2, 0});
  e->spawnT = 1;
  w->relicState->badgeRoom = w->curRoom;
  UpdateBouncers(*w, World::DT);
  EXPECT_TRUE(w->bouncers.empty());
  e->spawnT = 0;
  UpdateBouncers(*w, World::DT);
  EXPECT_EQ(w->bouncers.size(), 1u);
  w->relicState->badgeRoom = FightRoom;
  UpdateBouncers(*w, World::DT);
  EXPECT_EQ(w->relicState->badgeRoom, -1) << "left behind";
}

TEST_F(Items, NothingIsOfferedTwiceUntilNothingIsLeft) {
  std::set<std::string> seen;
  ItemRef item;
  for (int i = 0; i < 1000; ++i) {
    item = RandomItem(*w, Rarity::Legendary);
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
    for (commons = 0; commons < 5 && RollRarity(*w, 0, true) == Rarity::Common;) ++commons;
  }
  EXPECT_EQ(run.pityLeg, 10);
  EXPECT_EQ(run.pityEpic, 25);
  EXPECT_EQ(run.pityRare, 45);
  run.trailLeg = 1e9f;
  EXPECT_EQ(RollRarity(*w, 0, true), Rarity::Legendary);
  EXPECT_EQ(run.pityLeg, 0);
  EXPECT_TRUE(run.legendaryOffered);
}

TEST_F(Items, PricesRiseByFloorAndNeverReachNothing) {
  w->run.floor = 2;
  EXPECT_EQ(ItemPrice(*w, Rarity::Rare), 53);
  Pickup k;
  k.price = 1;
  p.st->price = 0.1f;
  EXPECT_EQ(Price(*w, k), 1);
}

TEST_F(Items, AClosedStoreHasOneNoteADoor) {
  Room& shop = w->map->rooms[ShopRoom];
  CloseShop(*w, shop);
  EXPECT_EQ(shop.doors.size(), 6u);
  for (const Int2 door : shop.doors) EXPECT_TRUE(w->IsLockedDoor(door.x, door.y));
  ASSERT_EQ(w->npcs.size(), 2u);
  for (const Npc* note : w->npcs) EXPECT_GT(std::abs(note->pos.x - shop.center.x), 9) << "outside";
}

TEST_F(Items, ABeatenBossLeavesPrizesAndAHorse) {
  const struct {
    const char* what;
    bool flawless, blackHat;
    int floor;
    size_t prizes, pair;
  } cases[] = {
      {"a hard fight", false, false, 0, 3, 0},
      {"without a scratch", true, false, 0, 3, 2},
      {"with a price on the head", false, true, 1, 4, 0},
      {"on the last stage", true, false, Content::Stages, 0, 0},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.what);
    const auto ride = SmallWorld();
    *ride->player.st = {};
    ride->player.st->priceOnHead = c.blackHat;
    ride->run.floor = c.floor;
    Enter(*ride, BossRoom);
    const Vec2 middle = ride->map->rooms[BossRoom].center;
    Enemy* boss = ride->boss = AddEnemy(*ride, "boss_bandit", middle);
    AddEnemy(*ride, "bandit", middle + Vec2{2, 0});
    AddProp(*ride, "barrel", middle + Vec2{0, 4.2f});
    ride->duel->woundsBefore = ride->run.timesHurt;
    if (!c.flawless) ++ride->run.timesHurt;
    Kill(*ride, *boss, nullptr);
    for (const Enemy* e : ride->enemies) EXPECT_TRUE(e->dead);
    EXPECT_EQ(ride->run.kills, 1) << "the others are not counted";

    for (int i = 0; i < 60 * 7; ++i) UpdateReveal(*ride, World::DT);
    const auto prizes = ChoicesOf(*ride, 100 + c.floor), pair = ChoicesOf(*ride, 150 + c.floor);
    ASSERT_EQ(prizes.size(), c.prizes);
    for (size_t i = 0; i < c.prizes; ++i) {
      EXPECT_NEAR(prizes[i]->pos.x, middle.x + 2.6f * (float(i) - float(c.prizes - 1) / 2), 0.7f);
    }
    EXPECT_EQ(pair.size(), c.pair);
    ASSERT_FALSE(ride->npcs.empty());
    EXPECT_EQ(ride->npcs[0]->kind, Interact::Stable);
    const Npc& horse = *ride->npcs[0];
    const IntRect& cells = ride->map->rooms[BossRoom].cellRect;
    EXPECT_FALSE(cells.Contains(CellOf(horse.pos))) << "it comes from outside";
    EXPECT_FALSE(ride->reveal);
    Step(*ride, {}, 60 * 4);
    EXPECT_TRUE(horse.Arrived());
    EXPECT_FALSE(ride->Blocked(horse.pos, p.r)) << "he must get to it";
  }
}

TEST_F(Items, NobodyTakesAPrizeBeforeTheOthersAreOut) {
  Enter(*w, BossRoom);
  Enemy* boss = w->boss = AddEnemy(*w, "boss_bandit", w->map->rooms[BossRoom].center);
  Kill(*w, *boss, nullptr);
  const size_t before = w->run.found.size();
  for (int i = 0; i < 60 * 7; ++i) {
    for (const Pickup* k : w->pickups) {
      if (k->kind == PickupKind::Item) p.pos = k->pos;
    }
    Step(*w, {.interact = true});
  }
  EXPECT_EQ(w->run.found.size(), before + 2) << "one of the row, and one of the flawless pair";
}
