#include <gtest/gtest.h>

#include "sim/content/BiomeDef.h"
#include "sim/content/Content.h"
#include "sim/content/Stats.h"
#include "sim/world/Events.h"
#include "sim/world/FloorMap.h"
#include "sim/world/Hazard.h"
#include "sim/world/Pickup.h"
#include "sim/world/Player.h"
#include "sim/world/Prop.h"
#include "sim/world/RunState.h"
#include "sim/world/Steps.h"
#include "sim/world/Terrain.h"
#include "tests/sim/RealFloors.h"
#include "tests/sim/TestFloor.h"

using namespace Dravo::Sim;
using namespace Dravo::Sim::Test;

namespace {

// In front of one step of a stair of tiles, which is drawn as a slanted wall.
bool AtSlope(const World& w, Vec2 p, Vec2 dir) {
  if (std::min(std::abs(dir.x), std::abs(dir.y)) > 0.01f) return false;
  const Int2 d{RoundEven(dir.x), RoundEven(dir.y)}, at{FloorInt(p.x), FloorInt(p.y)}, next = at + d;
  if (!w.Solid(next.x, next.y)) return false;
  for (const Int2 side : {Int2{-d.y, d.x}, Int2{d.y, -d.x}}) {
    const Int2 up = at + side, over = next + side, down = at - side;
    if (!w.Solid(up.x, up.y) && !w.Solid(over.x, over.y) && w.Solid(down.x, down.y)) return true;
  }
  return false;
}

// The length of his path.
float Hold(World& w, Vec2 way, int ticks) {
  float path = 0;
  for (int i = 0; i < ticks; ++i) {
    const Vec2 before = w.player.pos;
    InputState input{.move = way, .aim = before + Vec2{3, 0.5f}};
    UpdatePlayer(w, input, World::DT);
    w.events.clear();
    EXPECT_GT(Dot(w.player.pos - before, way), -0.002f) << "nothing pushes him back";
    path += Dist(w.player.pos, before);
  }
  return path;
}

}  // namespace

// From places beside something, on every stop, in the directions of keys and of a thumb, for a second each.
TEST(Stride, NobodyStandsStillBesideAFreeWay) {
  int tries = 0, halted = 0, slopes = 0;
  for (const BiomeDef& stop : Content::Biomes) {
    const auto w = StopWorld(stop.key, 5);
    Player& p = w->player;
    Rng rng(9);
    for (int places = 0; places < 60;) {
      const float x = rng.Range(1, float(w->map->w - 1));
      const float y = rng.Range(1, float(w->map->h - 1));
      const Vec2 from{x, y};
      if (!Fits(*w, from) || Fits(*w, from, 0.3f) || w->map->RoomAt(from) < 0) continue;
      ++places;
      for (int turn = 0; turn < 32; ++turn) {
        const Vec2 way = Rot({1, 0}, float(turn) * 11.25f);
        p.pos = from;
        p.vel = {};
        Hold(*w, way, 45);
        const Vec2 late = p.pos;
        const float path = Hold(*w, way, 15);
        ++tries;
        if (Dist(late, p.pos) > 0.05f) continue;
        EXPECT_LT(path, 0.1f) << "he trembles at " << late.x << ", " << late.y << " of " << stop.key;
        halted += FreeBeside(*w, p.pos, way, 0.5f, 0.7f);
        slopes += AtSlope(*w, p.pos, way);
      }
    }
  }
  EXPECT_LT(halted, tries / 1000) << "where he pushes a cart or fire lies beside him";
  EXPECT_LT(slopes, tries / 1000) << "where something stands on the slope";
}

namespace {

struct Feet : testing::Test {
  std::unique_ptr<World> w = SmallWorld();
  Player& p = w->player;

  Feet() { *p.st = {}; }
  void Wall(int x, int y) { w->map->Set(x, y, Tile::Wall); }
  void Stair() {  // from (8, 4) up to the right
    for (int x = 8; x < 16; ++x) {
      for (int y = 2; y < x - 4; ++y) Wall(x, y);
    }
  }
  void Put(Vec2 at, Vec2 half) {
    Prop* prop = w->Make<Prop>();
    prop->pos = at;
    prop->half = half;
    w->terrain->propGrid.Refresh(w->props);
  }
};

}  // namespace

TEST_F(Feet, ASlantedWallLeadsOn) {
  Stair();
  const struct {
    const char* how;
    Vec2 way;
    bool roll, horse;
  } cases[] = {
      {"walking right", {1, 0}, false, false},
      {"walking down", {0, -1}, false, false},
      {"a thumb, not quite to the right", {0.98f, -0.17f}, false, false},
      {"riding", {1, 0}, false, true},
      {"rolling", {1, 0}, true, false},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.how);
    const bool down = c.way.y < -0.9f;
    p.pos = down ? Vec2{13.2f, 10} : Vec2{8.5f, 5.4f};
    p.vel = c.way * 5;
    p.rollT = p.rollCd = 0;
    p.horseT = c.horse ? 5.f : 0;
    if (c.roll) w->StartRoll(c.way);
    Hold(*w, c.way, 10);
    Vec2 before = p.pos;
    const Vec2 from = before;
    for (int tick = 0; tick < 10; ++tick) {
      Hold(*w, c.way, 1);
      const Vec2 step = p.pos - before;
      EXPECT_NEAR(step.x, step.y, 0.002f) << "straight, though the ground is a stair";
      before = p.pos;
    }
    EXPECT_GT(Dist(p.pos, from), 0.45f);
  }
}

// He sees no nook there.
TEST_F(Feet, ASlantedWallSquarelyAheadStopsThem) {
  Stair();
  for (const float x : {9.f, 9.3f, 9.6f}) {
    p.pos = {x, 9};
    p.vel = {};
    Hold(*w, Normalized(Vec2{1, -1}), 60);
    EXPECT_GT(p.pos.y - p.pos.x + 4, 0) << "his feet stay before the face, from " << x;
  }
}

TEST_F(Feet, ANookIsWorthAVisitForWhatLiesThere) {
  Stair();
  const Vec2 nook{11.7f, 7.3f};
  for (const bool loot : {false, true}) {
    if (loot) w->SpawnPickup(PickupKind::Coin, p.pos)->pos = nook;
    p.pos = {9.5f, 9.5f};
    Hold(*w, Normalized(Vec2{1, -1}), 60);
    EXPECT_EQ(Dist(p.pos, nook) < 0.1f, loot);
  }
}

TEST_F(Feet, ASlantedWallIsNothingToWhoStandsBeyondIt) {
  Wall(8, 5);
  Wall(8, 6);
  for (int x = 9; x < 14; ++x) Wall(x, 7);
  p.pos = {9.4f, 6.3f};
  Hold(*w, Normalized(Vec2{1, -1}), 30);
  EXPECT_GT(Dist(p.pos, {9.4f, 6.3f}), 2);
}

TEST_F(Feet, PassWhateverOneSeesAWayPast) {
  for (int x = 8; x < 12; ++x) {
    for (int y = 8; y < 10; ++y) Wall(x, y);
  }
  for (int y = 2; y < 14; ++y) {
    if (y != 5) Wall(15, y);
  }
  Put({5, 12}, {0.15f, 0.15f});
  Put({5, 4}, {0.6f, 0.5f});
  Put({5, 7}, {0.5f, 0.65f});
  Put({5, 13.8f}, {0.15f, 0.15f});
  Put({10, 4}, {0.3f, 0.3f});
  for (int i = 0; i < 3; ++i) Put({12 + float(i), 12.5f - 0.2f * float(i)}, {0.45f, 0.3f});
  w->terrain->pits.Add(w->map->Key(10, 11));
  for (const Vec2 at : {Vec2{8, 7.4f}, Vec2{9, 7.4f}, Vec2{8.95f, 3.2f}, Vec2{8.95f, 4.8f}}) {
    w->LayHazard(HazardKind::Fire, at, 0.5f)->own = false;
  }
  const struct {
    const char* what;
    Vec2 from, way;
    bool passes;
  } cases[] = {
      {"an outer corner", {7, 9.85f}, {1, 0}, true},
      {"an outer corner, with two keys", {7, 11}, {1, -1}, true},
      {"a post", {4, 12}, {1, 0}, true},
      {"a post at a wall that he slides along", {4, 13.6f}, {1, 0.4f}, true},
      {"a post at a wall, with two keys", {4, 13.6f}, {1, 1}, true},
      {"a row of crates that is not straight, with two keys", {11.5f, 11.2f}, {1, 1}, true},
      {"a crate squarely ahead", {4, 4}, {1, 0}, true},
      {"a wagon's edge", {4, 7.3f}, {1, 0}, true},
      {"a wagon squarely ahead", {4, 7}, {1, 0}, false},
      {"the mouth of a passage", {14, 6.2f}, {1, 0}, true},
      {"a doorway, while he slides along its wall", {14.6f, 3.4f}, {1, 1}, true},
      {"a wall beside the passage", {14, 6.6f}, {1, 0}, false},
      {"a corner with fire behind it", {7, 8.15f}, {1, 0}, false},
      {"a crate with fire on both sides", {8.9f, 4}, {1, 0}, false},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.what);
    p.pos = c.from;
    p.vel = {};
    Hold(*w, Normalized(c.way), 60);
    EXPECT_EQ(Dot(p.pos - c.from, c.way) > 2, c.passes) << p.pos.x << ", " << p.pos.y;
    if (c.passes) continue;
    EXPECT_NEAR(p.pos.y, c.from.y, 0.001f) << "he stands";
  }
}

TEST_F(Feet, RollPastNothingIntoAPit) {
  Put({8, 8.5f}, {0.3f, 0.3f});
  for (const int y : {7, 9}) w->terrain->pits.Add(w->map->Key(7, y));
  p.pos = {6.5f, 8.5f};
  w->StartRoll({1, 0});
  Hold(*w, {1, 0}, 30);
  EXPECT_EQ(p.pos.y, 8.5f);
  EXPECT_EQ(p.fallT, 0);
}

TEST_F(Feet, GlideStraightOverLowThings) {
  Put({7, 13.7f}, {0.3f, 0.3f});
  p.st->glide = true;
  p.pos = {5, 13.6f};
  Hold(*w, {1, 0}, 60);
  EXPECT_EQ(p.pos.y, 13.6f);
  EXPECT_GT(p.pos.x, 8);
}

TEST_F(Feet, EnterTheGapBetweenASlantedWallAndAThing) {
  Stair();
  Put({10, 7.63f}, {0.4f, 0.3f});  // that leaves a hundredth
  for (int angle = 15; angle <= 75; angle += 5) {
    p.pos = {8.8f, 5.4f};
    Hold(*w, Rot({1, 0}, float(angle)), 90);
    EXPECT_GT(p.pos.y, 8.5f) << angle;
  }
}
