#include <gtest/gtest.h>
#include <functional>

#include "sim/combat/Hazards.h"
#include "sim/content/BiomeDef.h"
#include "sim/content/Content.h"
#include "sim/content/Stats.h"
#include "sim/player/Control.h"
#include "sim/player/Walking.h"
#include "sim/state/Events.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Hazard.h"
#include "sim/state/Player.h"
#include "sim/state/Prop.h"
#include "sim/state/RunState.h"
#include "sim/state/Terrain.h"
#include "tests/sim/RealFloors.h"
#include "tests/sim/TestFloor.h"

using namespace Dravo::Sim;
using namespace Dravo::Sim::Test;

namespace {

// The length of his path.
float Hold(World& w, Vec2 way, int ticks) {
  float path = 0;
  for (int i = 0; i < ticks; ++i) {
    const Vec2 before = w.player.pos;
    InputState input{.move = way, .aimPoint = before + Vec2{3, 0.5f}};
    UpdatePlayer(w, input, World::DT);
    w.events.clear();
    EXPECT_GT(Dot(w.player.pos - before, way), -0.002f) << "nothing pushes him back";
    path += Dist(w.player.pos, before);
  }
  return path;
}

}  // namespace

// From places beside something, on every stop, in the directions of keys and of a thumb, for a second each.
TEST(Stride, NobodyTremblesAtAWall) {
  int tries = 0, trembling = 0;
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
        trembling += path > 0.1f && Dist(late, p.pos) < 0.3f * path;
      }
    }
  }
  EXPECT_LT(trembling, tries / 1000) << "where something stands against a slanted wall";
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
    if (c.roll) StartRoll(*w, c.way);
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

TEST_F(Feet, ASlantedWallIsNothingToWhoStandsBeyondIt) {
  Wall(8, 5);
  Wall(8, 6);
  for (int x = 9; x < 14; ++x) Wall(x, 7);
  p.pos = {9.4f, 6.3f};
  Hold(*w, Normalized(Vec2{1, -1}), 30);
  EXPECT_GT(Dist(p.pos, {9.4f, 6.3f}), 2);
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

TEST_F(Feet, GoAroundAThingInTheWay) {
  const Vec2 at{10, 10};
  Put(at, {0.4f, 0.3f});
  for (int turn = 0; turn < 32; ++turn) {
    const Vec2 way = Rot({1, 0}, float(turn) * 11.25f);
    p.pos = at - way;
    p.vel = {};
    Hold(*w, way, 60);
    EXPECT_GT(Dot(p.pos - at, way), 1) << turn;
  }
}

TEST_F(Feet, AreNotLedIntoHarm) {
  const Vec2 from{7.2f, 8.5f}, thing{8, 8.5f};
  Put(thing, {0.3f, 0.3f});
  const struct {
    const char* what;
    std::function<void(Vec2)> lay;
    bool roll;
  } cases[] = {
      {"fire", [&](Vec2 at) { LayHazard(*w, HazardKind::Fire, at, 0.5f, 9); }, false},
      {"a trap", [&](Vec2 at) { LayHazard(*w, HazardKind::Trap, at, 0.5f, -1); }, false},
      {"a pit", [&](Vec2 at) { w->terrain->pits.Add(w->map->Key(int(at.x), int(at.y))); }, false},
      {"a pit, rolling", [&](Vec2 at) { w->terrain->pits.Add(w->map->Key(int(at.x) + 2, int(at.y))); }, true},
  };
  for (const auto& c : cases) {
    SCOPED_TRACE(c.what);
    for (const float side : {-1.f, 1.f}) c.lay(thing + Vec2{-0.7f, side});
    p.pos = from;
    p.vel = {};
    if (c.roll) StartRoll(*w, {1, 0});
    Hold(*w, {1, 0}, c.roll ? 20 : 60);
    EXPECT_EQ(p.pos.y, from.y);
    EXPECT_EQ(p.fallT, 0);
    w->hazards.clear();
    w->terrain->pits.Clear();
  }
}

TEST_F(Feet, GlideStraightOverLowThings) {
  Put({7, 13.7f}, {0.3f, 0.3f});
  p.st->glide = true;
  p.pos = {5, 13.6f};
  Hold(*w, {1, 0}, 60);
  EXPECT_EQ(p.pos.y, 13.6f);
  EXPECT_GT(p.pos.x, 8);
}

TEST_F(Feet, PassTheEndOfASlantedWall) {
  Stair();
  for (const float x : {8.6f, 9.3f, 10.f}) {
    p.pos = {x, x - 2};
    Hold(*w, {0, -1}, 120);
    EXPECT_LT(p.pos.y, 3) << x;
  }
}
