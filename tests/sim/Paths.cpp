/*
 * Checks that routes across a small room can be walked, follow changes to the floor, and end
 * somewhere nearer when the goal is out of reach. Each test gets a new world and the same two
 * points, ten apart in one row. It changes props, terrain or tiles, lets Step or NavSync bring the
 * grid up to date, and then asks NavLine or NavPath.
 */
#include <gtest/gtest.h>

#include "sim/state/Events.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Prop.h"
#include "sim/state/Terrain.h"
#include "sim/world/Navigation.h"
#include "tests/sim/TestFloor.h"

using namespace Dravo::Sim;
using namespace Dravo::Sim::Test;

namespace {

struct Paths : testing::Test {
  std::unique_ptr<World> w = SmallWorld();
  std::vector<Vec2> path;
  const Vec2 from{5, 8}, to{15, 8};

  // A wall of props across the room at x, open at the top.
  void Fence(float x, float top) {
    // Rocks are one wide and stand one apart, so they leave no gap: a top of 11 puts nine of them
    // at 2.5 to 10.5.
    for (float y = 2.5f; y < top; ++y) {
      Prop* prop = w->Make<Prop>();
      prop->kind = PropKind::Rock;
      prop->half = {0.5f, 0.5f};
      prop->pos = {x, y};
    }
    Step(*w, {});
    NavSync(*w);
  }
};

}  // namespace

TEST_F(Paths, ABodyHasAClass) {
  const struct {
    float r;
    int c;
  } cases[] = {{0.3f, 0}, {0.364f, 0}, {0.366f, 1}, {0.6f, 2}, {1, 3}, {2, 3}};
  for (const auto& c : cases) EXPECT_EQ(NavClass(c.r), c.c) << c.r;
}

TEST_F(Paths, LeadAroundWhatStandsInTheWay) {
  NavSync(*w);
  EXPECT_TRUE(NavLine(*w, 0, from, to));
  Fence(10, 11);
  ASSERT_FALSE(NavLine(*w, 0, from, to));
  ASSERT_TRUE(NavPath(*w, 0, from, to, path, 3000));
  EXPECT_EQ(path.back(), to);
  EXPECT_GT(path.size(), 1u);
  Vec2 at = from;
  for (const Vec2 next : path) {
    EXPECT_TRUE(NavLine(*w, 0, at, next));
    at = next;
  }
  // This one reaches 13.5 and closes the room. NavPath still returns true, so callers must look at
  // the last point to know whether the goal was reached.
  Fence(10, 14);
  EXPECT_TRUE(NavPath(*w, 0, from, to, path, 3000));
  EXPECT_GT(Dist(path.back(), to), 3) << "as near as it can";
}

TEST_F(Paths, EndNearWhereTheSearchGaveUp) {
  NavSync(*w);
  EXPECT_FALSE(NavPath(*w, 0, from, to, path, 1));
  ASSERT_TRUE(NavPath(*w, 0, from, to, path, 2));
  EXPECT_EQ(path, (std::vector<Vec2>{{5.5f, 8}}));
}

TEST_F(Paths, AreStaleWhenSomethingOpensOrBreaks) {
  Fence(10, 14);
  const int fenced = w->nav->ver;
  EXPECT_TRUE(NavPath(*w, 0, from, to, path, 3000));
  EXPECT_GT(Dist(path.back(), to), 3);
  Step(*w, {}, 3);
  NavSync(*w);
  EXPECT_EQ(w->nav->ver, fenced) << "nothing happened";

  w->props[5]->dead = true;
  Step(*w, {}, 2);
  EXPECT_GT(w->nav->ver, fenced);
  EXPECT_TRUE(NavPath(*w, 0, from, to, path, 3000));
  EXPECT_EQ(path.back(), to);

  const int broken = w->nav->ver;
  for (int y = 2; y < 14; ++y) w->terrain->lockedDoors.Add(w->map->Key(12, y));
  Step(*w, {}, 1);
  EXPECT_GT(w->nav->ver, broken);
  EXPECT_TRUE(NavPath(*w, 0, from, to, path, 3000));
  EXPECT_LT(path.back().x, 12);
}

TEST_F(Paths, LeadThroughAWallThatIsBlownOpen) {
  for (int y = 0; y < 16; ++y) w->map->Set(10, y, Tile::Wall);
  // No NavSync in this test: Step has to notice changed tiles by itself.
  Step(*w, {});
  EXPECT_FALSE(NavLine(*w, 0, from, to));
  for (int y = 7; y < 10; ++y) w->map->Set(10, y, Tile::Floor);
  Step(*w, {});
  EXPECT_TRUE(NavPath(*w, 0, from, to, path, 3000));
  EXPECT_EQ(path.back(), to);
}

TEST_F(Paths, NoCornerIsCut) {
  // The pit fills x 10 to 11 and y 8 to 9; the straight line between the two points would enter it
  // at (10, 8.5).
  const int corner = w->map->Key(10, 8);
  w->terrain->pits.Add(corner);
  NavSync(*w);
  ASSERT_TRUE(NavPath(*w, 0, {9.5f, 7.5f}, {10.5f, 9.5f}, path, 500));
  Vec2 at{9.5f, 7.5f};
  for (const Vec2 next : path) {
    for (int i = 0; i <= 20; ++i) EXPECT_FALSE(w->Blocked(Lerp(at, next, float(i) / 20), 0.3f));
    at = next;
  }
}
