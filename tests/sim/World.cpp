/*
 * Tests the world as a whole: that runs repeat exactly, that saved rides come back complete, and
 * that rooms, travel, shops, fights and boss entrances keep their rules. The first part plays
 * rides made by Ride with random but repeatable input and compares hashes or saved fields. Saves
 * go through JSON and back before World::Load, so the text form is tested along with the loading.
 * The later tests set up one situation each in a SmallWorld and look at its state and events.
 */
#include <gtest/gtest.h>
#include <cmath>
#include <functional>
#include <nlohmann/json.hpp>

#include "sim/content/BiomeDef.h"
#include "sim/content/Content.h"
#include "sim/content/HeroDef.h"
#include "sim/floors/Setup.h"
#include "sim/player/Interaction.h"
#include "sim/player/Recalc.h"
#include "sim/state/Bullet.h"
#include "sim/state/Enemy.h"
#include "sim/state/Events.h"
#include "sim/state/FloorMap.h"
#include "sim/state/InputState.h"
#include "sim/state/Pickup.h"
#include "sim/state/Player.h"
#include "sim/state/Prop.h"
#include "sim/state/RunState.h"
#include "sim/trail/Rooms.h"
#include "sim/world/DevCommands.h"
#include "sim/world/SaveData.h"
#include "sim/world/World.h"
#include "tests/sim/TestFloor.h"

using namespace Dravo::Sim;
using namespace Dravo::Sim::Test;

namespace {

// Somebody who does everything at random, the same each time.
InputState Scribble(const World& w, Rng& rng) {
  // Every call makes the same draws in the same order, so the input hangs on the generator alone,
  // apart from the aim, which is put 3 tiles from the player at any angle. Adding or moving a draw
  // changes all input after it.
  InputState input;
  input.move.x = rng.Range(-1, 1);
  input.move.y = rng.Range(-1, 1);
  input.aimPoint = w.player.pos + Rot({3, 0}, rng.Range(0, 360));
  input.fire = rng.Chance(0.7f);
  input.firePressed = rng.Chance(0.1f);
  input.dodge = rng.Chance(0.02f);
  input.reload = rng.Chance(0.02f);
  input.dynamite = rng.Chance(0.005f);
  input.interact = rng.Chance(0.1f);
  input.next = rng.Chance(0.01f);
  return input;
}

// The generator is made anew with a fixed seed, so two worlds that are alike get the same input.
// God mode keeps the ride going for all the ticks, and it stays on afterwards.
uint64_t Play(World& w, int ticks) {
  Rng rng(5);
  w.god = true;
  for (int i = 0; i < ticks; ++i) Step(w, Scribble(w, rng));
  return Hash(w);
}

std::unique_ptr<World> Ride(uint64_t seed) {
  World::Start start;
  start.seed = seed;
  return std::make_unique<World>(std::move(start));
}

}  // namespace

TEST(World, TheSameSeedAndInputGiveTheSameRun) {
  const uint64_t first = Play(*Ride(3), 3000);
  EXPECT_EQ(Play(*Ride(3), 3000), first);
  // A hash that came out the same for everything would pass the check above, so another seed must
  // give another one.
  EXPECT_NE(Play(*Ride(4), 3000), first);
}

TEST(World, ASavedFloorLoadedTwiceStaysTheSame) {
  const auto w = Ride(9);
  Play(*w, 600);
  const SaveData save = SaveData::FromJson(w->floorSave->ToJson());
  // Loading must not change the save nor draw on anything outside it, or the two would differ.
  // Playing both on also shows a difference that the first hash does not cover.
  const auto a = World::Load(save), b = World::Load(save);
  EXPECT_EQ(Hash(*a), Hash(*b));
  EXPECT_EQ(Play(*a, 3000), Play(*b, 3000));
  EXPECT_EQ(a->run.seed, 9u);
}

// Every field has another value than a new ride gives it, so that one that is left out shows. Numbers and flags get
// theirs by themselves.
TEST(World, ASavedRideForgetsNothing) {
  using Json = nlohmann::ordered_json;
  Json odd = Json::parse(R"({"seed":"77","hero":"jim","difficulty":2,"floor":3,"biomeKey":"bayou","hp":3,"cur":1,
      "path":["town","mine"],"seen":["horn","twins"],"found":["Twins"],"boons":[5,0],"bounty":"boss_gator",
      "services":["c_rites"],"utility":"smoke","relics":["poncho_wool"],"cards":[51,0],"bargain":true,"cheated":true,"medalBase":-3,
      "guns":[{"id":"twins","mag":3,"ammo":21,"shots":41,"forge":1.25},
              {"id":"winchester","mag":2,"ammo":17,"shots":5,"forge":1.5}]})");
  // An untouched SaveData lists all field names with their types. A field added later is thus
  // tested without being named here.
  const Json plain = Json::parse(SaveData().ToJson());
  // Each number gets a value of its own, so two fields that were mixed up would show. The halves
  // survive the trip through floats exactly.
  int number = 10;
  for (const auto& [name, usual] : plain.items()) {
    if (name == "version" || name == "tutorial" || odd.contains(name)) continue;
    // Strings, lists and objects cannot be made up, so a new field of that kind stops the test
    // until it gets a value in odd.
    ASSERT_TRUE(usual.is_number() || usual.is_boolean()) << name << " needs a value here";
    odd[name] = usual.is_boolean() ? Json(true) : usual.is_number_float() ? Json(++number + 0.5) : Json(++number);
  }
  SaveData save = SaveData::FromJson(odd.dump());
  const Json kept = Json::parse(World::Load(save)->floorSave->ToJson());
  // A field that was dropped reads as null and so differs from what went in.
  for (const auto& [name, value] : odd.items()) EXPECT_EQ(kept.value(name, Json()), value) << name;
  // Left out of the loop above and tried by itself, on the same save.
  save.tutorial = true;
  EXPECT_TRUE(World::Load(save)->floorSave->tutorial);
}

// Numbers beyond the limit are cut down rather than refused: 2,000,000 gold is read back as
// 1,000,000. A ride that went on for too long must still load.
TEST(World, MoreThanARideReachesCanBeReadAgain) {
  const auto w = Ride(9);
  w->player.gold = w->run.goldEarned = 2'000'000;
  w->run.time = 1e9f;
  w->player.weapons[0].shots = 1'000'001;
  const SaveData save = SaveData::FromJson(w->MakeSave().ToJson());
  EXPECT_EQ(save.gold, 1'000'000);
  EXPECT_NO_THROW(World::Load(save));
}

// Whoever camps and closes the game is where he would be without that.
TEST(World, ASavedRideIsTheRideThatWentOn) {
  const auto w = Ride(9);
  Play(*w, 3000);
  // A new floor makes a new floorSave, so the save is as fresh as the run it is compared with.
  AdvanceFloor(*w);
  EXPECT_EQ(World::Load(SaveData::FromJson(w->floorSave->ToJson()))->run, w->run);
}

// Values that are merely out of range are replaced: hp of -4 becomes 1, forge of -2 becomes 1,
// difficulty 7 becomes Hard, and an unknown biome gives way to one of the right stage. The next
// test has those that are refused instead.
TEST(World, WhatIsOutOfRangeInASavedRideIsMended) {
  const auto w = World::Load(SaveData::FromJson(R"({"seed":"1","difficulty":7,"floor":3,"biomeKey":"moon","hp":-4,
      "bounty":"nobody","utility":null,"cur":-1,"guns":[{"id":"twins","mag":3,"forge":-2}]})"));
  EXPECT_EQ(w->run.difficulty, World::Hard);
  EXPECT_EQ(w->CurBiome().stage, 3);
  EXPECT_EQ(w->run.biomeKey, w->CurBiome().key);
  EXPECT_EQ(w->run.bounty, "");
  EXPECT_EQ(w->player.hp, 1);
  EXPECT_EQ(w->player.utility, nullptr);
  EXPECT_EQ(w->player.Weapon().forge, 1);
}

TEST(World, ABrokenRecordIsRefusedWithOneKindOfError) {
  const SaveData good = *Ride(9)->floorSave;
  const std::function<void(SaveData&)> breaks[] = {
      [](SaveData& s) { s.seed = ""; },
      [](SaveData& s) { s.seed = "12x"; },
      [](SaveData& s) { s.seed = "99999999999999999999999"; },
      [](SaveData& s) { s.floor = 99; },
      [](SaveData& s) { s.guns[0].id = "raygun"; },
      [](SaveData& s) { s.relics = {"halo"}; },
      [](SaveData& s) { s.utility = "jetpack"; },
  };
  // The good save must load first, or the throws below would prove nothing about the field that
  // was spoiled.
  EXPECT_NO_THROW(World::Load(good));
  // No guns, no hp and a cur that points nowhere are no reason to refuse. Every hero gets one
  // weapon and 1 hp.
  for (const HeroDef& hero : Content::Heroes) {
    SaveData unarmed = good;
    unarmed.hero = hero.id;
    unarmed.guns.clear();
    unarmed.hp = 0;
    unarmed.cur = 9;
    const auto w = World::Load(unarmed);
    EXPECT_EQ(w->player.weapons.size(), 1u);
    EXPECT_EQ(w->player.hp, 1);
  }
  for (const auto& spoil : breaks) {
    // Each case spoils a copy, so the faults do not add up.
    SaveData bad = good;
    spoil(bad);
    EXPECT_THROW(World::Load(bad), BadSave);
  }
}

TEST(World, SlowMotionCountsItsTicksInFloats) {
  const auto w = SmallWorld();
  w->enemiesSlowT = 0.1f;
  int slow = 0;
  for (int i = 0; i < 10; ++i) {
    Step(*w, {});
    slow += w->enemyTimeScale < 1;
  }
  // At sixty ticks a second a tenth is six ticks, but a seventh is slow too. A change in how the
  // timer is counted shows here.
  EXPECT_EQ(slow, 7);
}

TEST(World, SlowMotionEndsWithTheFloor) {
  const auto w = Ride(9);
  w->enemiesSlowT = 3;
  AdvanceFloor(*w);
  // Of 3 seconds a single tick would use up almost nothing, so a scale of 1 means that the new
  // floor dropped the timer.
  Step(*w, {});
  EXPECT_EQ(w->enemyTimeScale, 1);
}

// The relic comes first, so the gun already carried grows from 6 to 9 and the one found later is
// filled to its larger size. The last check makes sure that the bonus is not written into the
// shared weapon data.
TEST(World, DeepPocketsHoldMoreOfEveryGun) {
  const auto w = SmallWorld();
  AddItem(*w, ItemKind::Relic, "poncho_pockets");
  AddItem(*w, ItemKind::Weapon, "navycolt");
  EXPECT_EQ(w->player.weapons[0].Cap(), 9);
  EXPECT_EQ(w->player.Weapon().mag, 9) << "found with a full magazine";
  EXPECT_EQ(SmallWorld()->player.Weapon().Cap(), 6) << "another rider's are his own";
}

TEST(World, TravelsOnlyFromWhereOneMayLeave) {
  const auto w = SmallWorld();
  Enter(*w, TreasureRoom);
  Enter(*w, StartRoom);
  const auto go = [&] { return w->TravelTo(TreasureRoom); };
  EXPECT_FALSE(go()) << "the boss lives";
  w->run.bossDead = true;
  // The fight may be in the room he is in or in one he only passes by. Either way nobody leaves.
  for (const RoomId fight : {StartRoom, FightRoom}) {
    w->map->rooms[fight].fighting = true;
    EXPECT_FALSE(go());
    w->map->rooms[fight].fighting = false;
  }
  w->player.fallT = 0.5f;
  EXPECT_FALSE(go());
  w->player.fallT = 0;
  // He sits in a boat and is being pulled towards it. Travelling has to end both, and the 30 ticks
  // below last longer than the 0.45 seconds of pull.
  Prop* boat = w->Make<Prop>();
  boat->pos = w->player.pos;
  w->player.boat = boat;
  w->player.pullT = 0.45f;
  w->player.pullTo = boat->pos;
  w->events.clear();
  EXPECT_TRUE(go());
  EXPECT_EQ(Count<TravelEvent>(w->events), 2);
  const Vec2 there = w->player.pos;
  Step(*w, {}, 30);
  EXPECT_EQ(w->player.pos, there) << "no hook drags him back";
  EXPECT_FALSE(w->player.boat);
  EXPECT_EQ(w->curRoom, TreasureRoom);
}

TEST(World, WaresOfNoUseAreNotSold) {
  const struct {
    PickupKind kind;
    std::string_view why;
  } cases[] = {
      {PickupKind::Heart, "You are not hurt"},
      {PickupKind::Armor, "You can wear no more"},
      {PickupKind::Ammo, "Your guns need none"},
  };
  for (const auto& c : cases) {
    const auto w = SmallWorld();
    w->player.gold = 500;
    w->player.armor = 4;
    Pickup* k = w->Make<Pickup>();
    k->kind = c.kind;
    k->pos = w->player.pos;
    k->price = 10;
    UpdateInteract(*w, {.interact = true});
    ASSERT_TRUE(Find<DeniedEvent>(w->events));
    EXPECT_EQ(Find<DeniedEvent>(w->events)->words, c.why);
    EXPECT_EQ(w->player.gold, 500);

    // Now he can use all three wares. The cooldown is cleared as well, since the first press may
    // have started it and would swallow the second.
    w->player.hp = 1;
    w->player.armor = 0;
    w->player.weapons.emplace_back(Content::Weapon("winchester")).ammo = 0;
    w->player.interactCd = 0;
    UpdateInteract(*w, {.interact = true});
    // One purchase at 10 leaves 490. Written with shopBuys, the gold must fit the number of
    // purchases, which the next line holds to one.
    EXPECT_EQ(w->player.gold, 500 - w->run.shopBuys * 10);
    EXPECT_EQ(w->run.shopBuys, 1);
  }
}

TEST(World, AFightLocksItsRoomUntilItIsWon) {
  const auto w = SmallWorld();
  Enter(*w, FightRoom, false);
  w->god = true;
  auto events = Step(*w, {});
  // A reference into the map, so the loop and the checks below see the flags change.
  const Room& room = *w->CurRoom();
  EXPECT_EQ(Count<DoorsLockEvent>(events), 1);
  EXPECT_TRUE(w->IsLockedDoor(room.doors[0].x, room.doors[0].y));
  EXPECT_FALSE(w->enemies.empty());
  // The bound of four waves keeps the test from running forever if the room is never won.
  for (int wave = 0; wave < 4 && room.fighting; ++wave) {
    ForceClearRoom(*w);
    events = Step(*w, {}, 2);
  }
  EXPECT_TRUE(room.cleared);
  EXPECT_FALSE(w->IsLockedDoor(room.doors[0].x, room.doors[0].y));
  EXPECT_EQ(w->run.roomsCleared, 1);
}

TEST(World, WhatAnEnemyFiresIsItsOwn) {
  const auto w = SmallWorld();
  Enter(*w, FightRoom);
  Enemy* e = AddEnemy(*w, "bandit", w->player.pos + Vec2{5, 0});
  w->god = true;
  // Waits for the first shot, 600 ticks at most. God mode keeps the player alive meanwhile.
  for (int i = 0; i < 600 && w->bullets.empty(); ++i) Step(*w, {});
  ASSERT_FALSE(w->bullets.empty());
  EXPECT_EQ(w->bullets[0]->owner, e);
  EXPECT_EQ(w->bullets[0]->shooterKind, "bandit");
}

TEST(World, ABossWhoEntersHoldsEverybody) {
  const auto w = SmallWorld();
  Enter(*w, FightRoom);
  Enemy* e = AddEnemy(*w, "wolf", w->player.pos + Vec2{5, 0});
  w->entranceT = 1;
  // While the card is being read the entrance waits at 0.5. The 120 ticks would be enough to use
  // up the whole second, so the exact 0.5 shows that it stopped there.
  InputState input{.readsCard = true};
  input.move = {1, 0};
  input.fire = input.firePressed = true;
  const Vec2 player = w->player.pos, wolf = e->pos;
  for (int i = 0; i < 120; ++i) w->Tick(input);
  EXPECT_EQ(w->entranceT, 0.5f);
  EXPECT_EQ(w->player.pos, player);
  EXPECT_EQ(e->pos, wolf);
  EXPECT_EQ(w->run.shotsFired, 0);
  // With the card put away the other half second runs out, and then both can move within the 60
  // ticks.
  input.readsCard = false;
  Step(*w, input, 60);
  EXPECT_NE(w->player.pos, player);
  EXPECT_NE(e->pos, wolf);
}

TEST(World, CheckTellsWhatIsBroken) {
  const auto w = SmallWorld();
  Enter(*w, FightRoom);
  Enemy* e = AddEnemy(*w, "bandit", w->player.pos + Vec2{5, 0});
  EXPECT_EQ(w->Check(), "");
  const struct {
    std::string_view says;
    std::function<void(World&)> breaks;
  } cases[] = {
      {"room", [](World& world) { world.curRoom = 99; }},
      {"room", [=](World&) { e->room = 99; }},
      {"nowhere", [=](World&) { e->pos.x = std::nanf(""); }},
      {"dead", [=](World&) { e->dead = true; }},
      {"twice", [=](World& world) { world.enemies.push_back(e); }},
      {"gun", [](World& world) { world.player.cur = 7; }},
      {"off the map",
       [](World& world) {
         world.player.pos = {-40, 0};
       }},
  };
  for (const auto& c : cases) {
    // Copies of what the cases below damage. A new case that breaks something else must also be
    // put right after the check, or it would spoil the cases that follow.
    const Enemy enemy = *e;
    Refs<Enemy> list = w->enemies;
    const Vec2 at = w->player.pos;
    c.breaks(*w);
    EXPECT_NE(w->Check().find(c.says), std::string::npos) << c.says << " in: " << w->Check();
    *e = enemy;
    w->enemies = list;
    w->player.pos = at;
    w->player.cur = 0;
    w->curRoom = FightRoom;
    // Check must fall silent again, so that the next message comes from the next fault alone.
    EXPECT_EQ(w->Check(), "") << "after " << c.says;
  }
}
