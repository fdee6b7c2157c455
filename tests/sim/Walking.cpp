/*
 * Tests what lets the player move and what stops him: walls, doors, pits, props, water, ropes and
 * falls. Each test gets a small world of its own from the fixture and sets terrain, props or the
 * player's timers by hand. Where time has to pass it calls Go or Step, which return the events of
 * the ticks they ran, and then looks at those events or at the player, whom the fixture holds by
 * reference. Several tick counts rest on a tick being about a sixtieth of a second.
 */
#include <gtest/gtest.h>

#include "sim/combat/Hazards.h"
#include "sim/content/Stats.h"
#include "sim/floors/Lakes.h"
#include "sim/player/Control.h"
#include "sim/state/Bomb.h"
#include "sim/state/Buffs.h"
#include "sim/state/Events.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Hazard.h"
#include "sim/state/Pickup.h"
#include "sim/state/Player.h"
#include "sim/state/Prop.h"
#include "sim/state/RunState.h"
#include "sim/state/Terrain.h"
#include "sim/trail/Pickups.h"
#include "tests/sim/TestFloor.h"

using namespace Dravo::Sim;
using namespace Dravo::Sim::Test;

namespace {

constexpr float Wall = 2;  // the left wall of the first room ends here
constexpr float R = 0.3f;

// The order of the members matters: p refers into the world that w has just made, and start is
// copied from p before a test can move him. The constructor puts all of *p.st back to its
// defaults, so a test sees only what it switches on itself.
struct Walking : testing::Test {
  std::unique_ptr<World> w = SmallWorld();
  Player& p = w->player;
  const Vec2 start = p.pos;
  InputState input;

  Walking() { *p.st = {}; }
  Prop* Put(PropKind kind, Vec2 at, Vec2 half) {
    Prop* prop = w->Make<Prop>();
    prop->kind = kind;
    prop->pos = at;
    prop->half = half;
    return prop;
  }
  // Only the first tick carries the dodge and the rest run with it released, so one call is one
  // press. With ticks of 1 the second Step is asked for none. The aim point is taken once from
  // where he stands at first and does not follow him.
  std::vector<SimEvent> Go(Vec2 move, int ticks, bool dodge = false) {
    input = {};
    input.move = move;
    input.aimPoint = p.pos + Vec2{3, 0.5f};
    input.dodge = dodge;
    std::vector<SimEvent> events = Step(*w, input);
    input.dodge = false;
    for (SimEvent& event : Step(*w, input, ticks - 1)) events.push_back(std::move(event));
    return events;
  }
  // A row of pits right of the player, from wall to wall.
  void Trench(int x) {
    for (int y = 2; y < 14; ++y) w->terrain->pits.Add(w->map->Key(x, y));
  }
};

}  // namespace

TEST_F(Walking, WhatBlocksWhom) {
  const int shut = w->map->Key(6, 10);
  w->terrain->lockedDoors.Add(shut);
  w->terrain->pits.Add(w->map->Key(8, 10));
  Put(PropKind::Crate, {10.5f, 10.5f}, {0.5f, 0.5f});  // from 10 to 11
  // Walls are exact: with R of 0.3 the middle may stand at 2.3 but not at 2.299. Props give way a
  // little: at 0.85 R the circle reaches 0.045 into the crate and passes, at 0.75 R it reaches
  // 0.075 and is held. Flying lifts one over walls, pits and crates, but not over a shut door or
  // off the map. A NAN position has to count as blocked.
  const struct {
    const char* what;
    Vec2 at;
    bool flying, blocked;
  } cases[] = {
      {"touching a wall", {Wall + R, 8}, false, false},
      {"a hair into it", {Wall + R - 0.001f, 8}, false, true},
      {"above a wall", {1, 8}, true, false},
      {"outside", {-1, 8}, true, true},
      {"in a shut door", {6.5f, 10.5f}, false, true},
      {"above a shut door", {6.5f, 10.5f}, true, true},
      {"in a pit", {8.5f, 10.5f}, false, true},
      {"above a pit", {8.5f, 10.5f}, true, false},
      {"a little into a crate", {10 - 0.85f * R, 10.5f}, false, false},
      {"well into a crate", {10 - 0.75f * R, 10.5f}, false, true},
      {"above a crate", {10.5f, 10.5f}, true, false},
      {"nowhere", {NAN, 8}, false, true},
  };
  for (const auto& c : cases) EXPECT_EQ(w->CircleBlocked(c.at, R, true, c.flying), c.blocked) << c.what;
}

// The grid must answer as a walk over the list would, whatever happened to the props.
TEST_F(Walking, TheFirstPropInTheListAnswers) {
  Rng rng(3);
  const auto somewhere = [&] {
    const float x = rng.Range(2, 18);
    const float y = rng.Range(2, 14);
    return Vec2{x, y};
  };
  for (int i = 0; i < 200; ++i) {
    const float half = rng.Range(0.1f, 1.4f);
    Prop* prop = Put(PropKind::Rock, somewhere(), {half, half / 2});
    prop->pushable = i % 10 == 0;  // as carts and boats are: they move on their own
    prop->blocksShots = i % 4 != 0;
  }
  // The questions come before the changes, so the first round asks about the list as it was built
  // and each later one about what the round before moved, killed, resized or added.
  for (int round = 0; round < 20; ++round) {
    for (int i = 0; i < 50; ++i) {
      const Vec2 at = somewhere();
      const float r = rng.Range(0, 1);
      // The plain walk in list order is the measure. Where several props overlap the circle,
      // PropAt must return the earliest that blocks shots, and null where there is none.
      const auto hit = std::find_if(w->props.begin(), w->props.end(),
                                    [&](const Prop* prop) { return prop->blocksShots && prop->Overlaps(at, r); });
      ASSERT_EQ(w->PropAt(at, r), hit == w->props.end() ? nullptr : *hit) << "round " << round;
    }
    for (Prop* prop : w->props) {
      if (prop->pushable) prop->pos = somewhere();
    }
    // Indices up to 150 fit, as the list starts with 200 props and gets a new one for each that is
    // killed here.
    w->props[size_t(rng.RangeInt(0, 150))]->dead = true;
    w->props[size_t(rng.RangeInt(0, 150))]->half = {0.2f, 0.9f};
    Step(*w, {});
    Put(PropKind::Rock, somewhere(), {0.5f, 0.5f});
  }
}

// He starts at x 2.4 and wants to go 1 left and 1 down. The wall stops x at 2.3, yet y still makes
// its full way from 8 to 9, and Move reports true although half of the step was lost.
TEST_F(Walking, SlidesAlongAWall) {
  p.pos = {Wall + R + 0.1f, 8};
  Vec2 at = p.pos;
  EXPECT_TRUE(w->Move(at, {-1, 1}, R));
  EXPECT_LT(at.x, p.pos.x + 0.001f);
  EXPECT_GE(at.x, Wall + R);
  EXPECT_NEAR(at.y, 9, 0.001f);
}

TEST_F(Walking, FindsRoomBesideWhatLiesThere) {
  SpawnPickup(*w, PickupKind::Key, start);
  const Vec2 free = w->ClosestFree(start, R);
  EXPECT_GE(Dist(free, start), 0.9f);
  EXPECT_LT(Dist(free, start), 1.3f);
}

// Walking ends at the edge, rolling does not. The fall gives one FallEvent when it begins and one
// when it ends, costs one hp, and puts him back on the last ground he stood on, which is why edge
// is kept beforehand.
TEST_F(Walking, StopsAtAPitButRollsIntoIt) {
  Trench(int(start.x) + 2);
  p.hp = 6;
  Go({1, 0}, 60);
  EXPECT_LT(p.pos.x + p.r, start.x + 2 + 0.001f);
  const Vec2 edge = p.pos;

  const auto fall = Go({1, 0}, 20, true);
  EXPECT_EQ(Count<FallEvent>(fall), 1);
  EXPECT_GT(p.fallT, 0);
  const auto back = Go({}, 61);
  EXPECT_EQ(Count<FallEvent>(back), 1);
  EXPECT_EQ(p.hp, 5);
  EXPECT_EQ(w->lastHurtBy, "pit");
  EXPECT_NEAR(Dist(p.pos, edge), 0, 0.001f);

  p.st->glide = true;
  Go({1, 0}, 60);
  EXPECT_GT(p.pos.x, start.x + 3) << "a feather carries one across";
  EXPECT_EQ(p.hp, 5);
}

// He rolls in from the doorway, so the ground behind him is a door that the fight locks. Putting
// him back there would leave him in a shut door, so he has to end up inside the room.
TEST_F(Walking, AFallInALockedRoomEndsInTheRoom) {
  Trench(24);
  const Int2 door = w->map->rooms[FightRoom].doors[1];
  p.pos = {float(door.x) + 0.9f, float(door.y) + 0.5f};
  // With no current room, stepping in counts as an arrival and the fight begins.
  w->curRoom = -1;
  Go({1, 0}, 24, true);
  ASSERT_GT(p.fallT, 0);
  ASSERT_TRUE(w->map->rooms[FightRoom].fighting);
  Go({}, 61);
  EXPECT_EQ(w->map->RoomAt(p.pos), FightRoom);
}

TEST_F(Walking, NobodyIsHeldByWhatHeStandsIn) {
  Put(PropKind::Crate, start, {0.5f, 0.5f});
  const auto free = [&] { return !w->Blocked(p.pos, p.r); };
  p.safePos = start;
  // Less than one tick is left, so the next one ends the fall and sets him down on safePos, right
  // where the crate is.
  p.fallT = 0.01f;  // the crate came while he fell
  Go({}, 1);
  EXPECT_TRUE(free());

  p.pos = start;
  p.st->glide = true;
  p.rodeoT = 5;
  Go({}, 1);
  EXPECT_TRUE(free());

  p.st->glide = false;
  p.rodeoT = 0;
  Trench(14);
  // The pits begin at x 14, so he is only 0.15 away from them and his circle hangs over the edge.
  p.pos = {13.85f, 5};
  p.horseT = 5;  // it came while he rolled along the edge
  Go({}, 1);
  EXPECT_TRUE(free());

  // The table ends at 6.45 and he stands 0.245 from it, close enough to turn it over. Whatever
  // that does to its outline, he must be free after the same tick.
  Put(PropKind::Table, {6, 5}, {0.45f, 0.28f});
  p.pos = {6.695f, 5};
  input = {};
  input.interact = true;
  Step(*w, input);
  EXPECT_TRUE(w->props.back()->flipped);
  EXPECT_TRUE(free());
}

// His middle is 0.1 from the pit and he is already rolling, so he drops within this one tick. The
// dynamite pressed in that tick must stay in his pocket.
TEST_F(Walking, AFallingRiderDoesNothingElse) {
  p.pos = {float(int(start.x)) + 1.9f, start.y};
  Trench(int(start.x) + 2);
  p.rollDir = {1, 0};
  p.rollT = p.rollTotal = 0.36f;
  input.dynamite = true;
  input.interact = true;
  input.aimPoint = start;
  const int sticks = p.dynamite;
  Step(*w, input);
  ASSERT_GT(p.fallT, 0);
  EXPECT_EQ(p.dynamite, sticks);
}

// A press that cannot start a roll is lost and not kept for later. That holds for standing still,
// for riding a horse and for the cooldown, and the ticks that follow each refused press are there
// to show it.
TEST_F(Walking, ADodgeNeedsAWayToGo) {
  Go({}, 1, true);
  EXPECT_EQ(Count<RollEvent>(Go({1, 0}, 20)), 0) << "not even if he sets off at once";
  EXPECT_LE(p.rollCd, 0);
  p.horseT = 5;
  Go({1, 0}, 1, true);
  EXPECT_FALSE(p.Rolling()) << "not on a horse";
  p.horseT = 0;
  EXPECT_EQ(Count<RollEvent>(Go({0, 1}, 1, true)), 1);
  EXPECT_EQ(p.rollDir, (Vec2{0, 1})) << "where he steers, not where he aims";
  Go({0, 1}, 25);
  EXPECT_GT(p.rollCd, 0);
  EXPECT_EQ(Count<RollEvent>(Go({0, 1}, 60, true)), 0) << "too early, and no later either";
}

TEST_F(Walking, PaceDependsOnTheGroundAndTheTimes) {
  // Each measurement starts from the same place and speed, so what one case leaves behind does not
  // leak into the next.
  const auto pace = [&] {
    p.pos = start;
    p.vel = {5, 0};
    Go({1, 0}, 10);
    return p.vel.x;
  };
  // The base is 5. Outside a fight it is raised by 1.2, or 1.35 once the boss is dead, and a fight
  // takes that away. The two buffs then multiply: 5 * 1.3 * 1.12 = 7.28.
  EXPECT_NEAR(pace(), 5 * 1.2f, 0.001f);
  w->run.bossDead = true;
  EXPECT_NEAR(pace(), 5 * 1.35f, 0.001f);
  w->CurRoom()->fighting = true;
  AddDummy(*w, start + Vec2{0, 5});
  EXPECT_NEAR(pace(), 5, 0.001f);
  p.buffs->tonicT = 9;
  p.buffs->navvyStacks = 2;
  p.buffs->navvyT = 9;
  EXPECT_NEAR(pace(), 5 * 1.3f * 1.12f, 0.001f);
  for (const HazardKind kind : {HazardKind::Quicksand, HazardKind::Water}) {  // the first in the list counts
    LayHazard(*w, kind, start, 0.3f);
  }
  // The ground works a little beyond its radius of 0.3: about 0.57 away he is still slowed, about
  // 0.81 away he is not. Quicksand was laid first, so 0.45 is its pace and not the water's.
  EXPECT_EQ(PlayerPaceOnGround(*w, start + Vec2{0.4f, 0.4f}), 0.45f);
  EXPECT_EQ(PlayerPaceOnGround(*w, start + Vec2{0.49f, 0.65f}), 1);
}

TEST_F(Walking, ARopeHoldsUntilOneRolls) {
  p.rootT = 2;
  Go({1, 0}, 30);
  EXPECT_EQ(p.pos, start);
  Go({1, 0}, 1, true);
  EXPECT_LE(p.rootT, 0);
  EXPECT_TRUE(p.Rolling());
}

TEST_F(Walking, TheWolfGoesOnceForEachRoomAndTheRiderTheOtherWay) {
  p.st->wolf = true;
  AddDummy(*w, start + Vec2{4, 0});
  Go({1, 0}, 1, true);
  EXPECT_EQ(p.rollDir, (Vec2{-1, 0}));
  EXPECT_EQ(w->bouncers.size(), 1u);
  // Both timers are cleared so that the second dodge is not refused for coming too early.
  p.rollT = p.rollCd = 0;
  Go({1, 0}, 1, true);
  EXPECT_EQ(p.rollDir, (Vec2{1, 0}));
  EXPECT_EQ(w->bouncers.size(), 1u);
}

TEST_F(Walking, WhoeverFallsGetsUpAgainAfterAWhile) {
  p.hp = 0;
  p.downT = 0.5f;
  p.maxHp = 8;
  Go({1, 0}, 29);
  EXPECT_EQ(p.pos, start);
  EXPECT_EQ(Count<ReviveEvent>(Go({1, 0}, 2)), 1);
  EXPECT_EQ(p.hp, 2);
  EXPECT_GT(p.iframes, 1.4f);
}

TEST_F(Walking, TheMiddleOfALargeLakeIsNoPrison) {
  for (int y = 3; y < 13; ++y) {
    for (int x = 4; x < 16; ++x) LayWater(*w, {float(x) + 0.5f, float(y) + 0.5f}, true);
  }
  Prop* boat = Put(PropKind::Scenery, start, {0.8f, 0.3f});
  boat->role = Prop::Boat;
  w->boats.push_back(boat);
  p.boat = boat;
  p.rodeoT = 3;  // the bull does not row
  Go({}, 1);
  EXPECT_FALSE(p.boat);
  EXPECT_FALSE(w->Deep(p.pos));

  // Now the lake covers the middle of the room he travels to, so the arrival has to look for dry
  // ground as well.
  Enter(*w, TreasureRoom);
  w->run.bossDead = true;
  w->map->rooms[StartRoom].visited = true;
  ASSERT_TRUE(w->TravelTo(StartRoom));
  EXPECT_FALSE(w->Blocked(p.pos, p.r));
  EXPECT_EQ(w->map->RoomAt(p.pos), StartRoom);
}

TEST_F(Walking, TheBoatIsOfferedWhereItCanBeBoarded) {
  Prop* boat = Put(PropKind::Scenery, start + Vec2{0, 3}, {0.8f, 0.3f});
  boat->role = Prop::Boat;
  w->boats.push_back(boat);
  // The gap is counted from the boat's edge, 0.3 above its middle. The far place comes first,
  // because at 1.4 he really boards and would no longer stand on the shore. The prompt is read
  // before boarding for the same reason.
  for (const float gap : {1.6f, 1.4f}) {
    p.pos = boat->pos - Vec2{0, 0.3f + gap};
    p.vel = {};
    Go({}, 1);
    const bool offered = w->prompt == "[Right click] Row the boat";
    EXPECT_EQ(offered, gap < 1.5f);
    EXPECT_EQ(BoardBoatNear(*w, {}), offered);
  }
}
