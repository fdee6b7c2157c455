/*
 * Checks small rules of the floor map, the track and the weapon in hand at their edges: outside
 * positions, repeated points, distances past the end and empty magazines.
 */
#include <gtest/gtest.h>
#include <cmath>

#include "sim/content/Content.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Player.h"
#include "sim/state/Track.h"

using namespace Dravo::Sim;

TEST(FloorMap, NothingLiesOutside) {
  FloorMap map;
  map.w = 4;
  map.h = 3;
  map.tiles.assign(12, Tile::Floor);
  map.roomOf.assign(12, 0);
  map.roomOf[3] = -1;
  map.rooms.emplace_back().map = &map;
  // Without a bounds check, column 4 of row 0 would land on index 4, which is the tile (0, 1) read
  // next.
  map.Set(4, 0, Tile::Wall);
  EXPECT_EQ(map.Get(0, 1), Tile::Floor);
  EXPECT_EQ(map.Get(-1, 0), Tile::Void);
  // Cutting -0.5 to a whole number would give column 0; it has to be rounded down.
  EXPECT_EQ(map.RoomAt({-0.5f, 1}), -1);
  EXPECT_EQ(map.RoomAt({3.999f, 1}), 0);
  EXPECT_EQ(map.RoomAt({std::nanf(""), 1}), -1);
  EXPECT_TRUE(map.rooms[0].Contains({2.5f, 0.5f}));
  EXPECT_FALSE(map.rooms[0].Contains({2.5f, 0.5f}, 0.6f));
}

TEST(Track, IsMeasuredByItsLength) {
  Track track;
  // The repeated point adds no length and is dropped, leaving segments of 5 and 6.
  for (const Vec2 p : {Vec2{0, 0}, Vec2{3, 4}, Vec2{3, 4}, Vec2{3, 10}}) track.Add(p);
  EXPECT_EQ(track.at, (std::vector<float>{0, 5, 11}));
  EXPECT_EQ(track.Pos(7), (Vec2{3, 6}));
  EXPECT_EQ(track.Pos(20), (Vec2{3, 10}));
  EXPECT_EQ(track.Dir(20), (Vec2{0, 1}));
  track.loop = true;
  // On a loop of length 11, 20 becomes 9 and -1 becomes 10.
  EXPECT_EQ(track.Pos(20), (Vec2{3, 8}));
  EXPECT_EQ(track.Pos(-1), (Vec2{3, 9}));
}

TEST(WeaponInst, MagazinesGrowButNotThoseOfBlades) {
  EXPECT_EQ(WeaponInst(Content::Weapon("navycolt"), 1.25f).mag, 8);
  EXPECT_EQ(WeaponInst(Content::Weapon("sabre"), 1.25f).mag, 4);
  WeaponInst endless(Content::Weapon("peacemaker")), counted(Content::Weapon("navycolt"));
  endless.mag = counted.mag = counted.ammo = 0;
  EXPECT_FALSE(endless.Empty());
  EXPECT_TRUE(counted.Empty());
}
