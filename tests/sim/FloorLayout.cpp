/*
 * Builds floors from stops and seeds and judges them by their tiles, room numbers and links. A
 * request made from a stop and a seed goes to the generator, and a flood fill over the map then
 * shows which rooms can be reached, once with the doors open and once with those of one room shut.
 * A hash over the map ties a few floors to their seeds. The later tests look at the drawn maps and
 * at which stop may follow which.
 */
#include <gtest/gtest.h>
#include <algorithm>
#include <set>

#include "sim/content/BiomeDef.h"
#include "sim/content/Content.h"
#include "sim/floors/Arenas.h"
#include "sim/floors/FixedMaps.h"
#include "sim/floors/Flood.h"
#include "sim/floors/Layout.h"
#include "sim/floors/Setup.h"
#include "sim/floors/Themes.h"
#include "sim/progress/Progress.h"
#include "sim/state/FloorMap.h"
#include "sim/state/RunState.h"
#include "sim/world/World.h"
#include "tests/sim/RealFloors.h"
#include "tests/sim/TestFloor.h"

using namespace Dravo::Sim;
using Dravo::Sim::Test::Seeds;
using Dravo::Sim::Test::StopWorld;

namespace {

// The seed also picks the variant: an odd one takes the second boss where the stop has one, a
// multiple of three asks for an encounter. So seed 6 gives the first boss and an encounter, seed 5
// the second boss and none. The stored hashes depend on these rules as much as on the generator.
FloorGen::FloorRequest RequestFor(const BiomeDef& stop, uint64_t seed) {
  const ArenaPlan* arena = ArenaOf(seed % 2 && !stop.boss2.empty() ? stop.boss2 : stop.boss);
  return {.seed = seed * 7919,
          .floor = stop.stage,
          .biome = stop.biome,
          .bossShape = arena ? arena->shape : RoomShape::Round,
          .extraShop = stop.extraShop,
          .extraEncounter = stop.extraShrine,
          .encounter = seed % 3 == 0};
}

// Spreads over floor tiles from the one under `from` and returns a mark per tile: 0 untouched, 1
// reached, 2 shut. Cracked tiles stop it like walls do, which keeps secret rooms at 0. The first
// tile is marked without a look at its kind.
std::vector<uint8_t> Flooded(const FloorMap& map, Vec2 from, const std::vector<Int2>& shut = {}) {
  std::vector<uint8_t> reached(map.tiles.size(), 0);
  // A 2 keeps the fill out just as a visited tile does, but a caller that compares with 1 doesn't
  // take a shut door for a reached one.
  for (const Int2 t : shut) reached[size_t(map.Key(t.x, t.y))] = 2;
  std::vector<Int2> open{{FloorInt(from.x), FloorInt(from.y)}};
  reached[size_t(map.Key(open[0].x, open[0].y))] = 1;
  // The list grows while it is walked, so it goes by index: iterators or references into it could
  // dangle after push_back.
  for (size_t i = 0; i < open.size(); ++i) {
    for (const Int2 d : Neighbours) {
      const Int2 t = open[i] + d;
      // Get comes first because it answers Void outside the map, and so the key of an outside tile
      // isn't used as an index.
      if (map.Get(t.x, t.y) != Tile::Floor || reached[size_t(map.Key(t.x, t.y))]) continue;
      reached[size_t(map.Key(t.x, t.y))] = 1;
      open.push_back(t);
    }
  }
  return reached;
}

// With its doors shut nobody gets from a room into another: a locked fight stays locked.
int WaysAround(const FloorMap& map) {
  int ways = 0;
  for (const Room& room : map.rooms) {
    // This shuts the doors of the one room the fill starts in; those of the others stay open.
    const std::vector<uint8_t> reached = Flooded(map, room.center, room.doors);
    for (size_t i = 0; i < reached.size(); ++i) {
      // Tiles that belong to no room may be reached, the room's own as well. A tile of another
      // room is what counts.
      if (reached[i] != 1 || map.roomOf[i] < 0 || map.roomOf[i] == room.id) continue;
      ++ways;
      // One foreign tile is enough, so the result is a number of leaking rooms, not of leaks.
      break;
    }
  }
  return ways;
}

// The order of tiles and rooms counts, and so do the enum values and the encounter names: renaming
// an encounter changes the hash even if the floor looks the same. Room centers and links aren't
// mixed in.
uint64_t HashOf(const FloorMap& map) {
  uint64_t hash = Test::FnvBasis;
  const auto mix = [&](int value) { hash = Test::FnvMix(hash, uint32_t(value)); };
  for (const Tile tile : map.tiles) mix(int(tile));
  for (const int16_t room : map.roomOf) mix(room);
  for (const Room& room : map.rooms) {
    mix(int(room.type));
    for (const char c : room.EncounterName()) mix(c);
  }
  return hash;
}

}  // namespace

TEST(FloorLayout, HoldsOnEveryStop) {
  for (const BiomeDef& stop : Content::Biomes) {
    if (stop.key == Content::FinalKey) continue;
    for (uint64_t seed = 1; seed <= Seeds(250); ++seed) {
      SCOPED_TRACE(stop.key + ", seed " + std::to_string(seed));
      const FloorGen::FloorRequest request = RequestFor(stop, seed);
      const auto map = FloorGen::Generate(request);
      ASSERT_EQ(WaysAround(*map), 0);

      const std::vector<uint8_t> reached = Flooded(*map, map->rooms[size_t(map->startRoom)].center);
      const std::vector<int> hops = FloorGen::Hops(*map, map->startRoom);
      // Indexed by RoomType, so it has to grow when a type with the value 7 or more is added.
      std::vector<int> count(7);
      std::set<Encounter> encounters;
      for (const Room& room : map->rooms) {
        const size_t middle = size_t(map->Key(FloorInt(room.center.x), FloorInt(room.center.y)));
        ASSERT_EQ(map->roomOf[middle], room.id);
        // No doors were shut in this fill, so a mark is 0 or 1 and can be read as a bool.
        ASSERT_EQ(bool(reached[middle]), !room.secret) << "room " << room.id;
        // The boss has to be strictly farther from the start than the other open rooms; a tie
        // fails too.
        if (room.id != map->bossRoom && !room.secret) {
          ASSERT_LT(hops[size_t(room.id)], hops[size_t(map->bossRoom)]);
        }
        ++count[size_t(room.type)];
        if (room.type == RoomType::Encounter) {
          ASSERT_TRUE(encounters.insert(room.encounter).second) << room.EncounterName();
        }
      }
      ASSERT_EQ(count[size_t(RoomType::Treasure)], 2);
      ASSERT_EQ(count[size_t(RoomType::Shop)], 1 + request.extraShop);
      // Both terms add up: where the stop brings one of its own, seed 3 makes two encounters and
      // seed 4 makes one.
      ASSERT_EQ(count[size_t(RoomType::Encounter)], request.encounter + request.extraEncounter);
      ASSERT_EQ(count[size_t(RoomType::Boss)], 1);
      for (const Link& link : map->links) {
        for (const Int2 t : link.tiles) {
          ASSERT_EQ(map->Get(t.x, t.y), link.sealedShut ? Tile::Cracked : Tile::Floor);
        }
      }
    }
  }
}

// A stored run holds no floor, only its seed: what a seed gives stays what it was.
TEST(FloorLayout, ASeedKeepsItsFloor) {
  // Taken with seed 12, which is even and a multiple of three: first boss, encounter asked for,
  // and 12 * 7919 = 95028 handed to the generator.
  const std::pair<const char*, uint64_t> floors[] = {
      {"desert", 2578140082966663699u}, {"forest", 16634667475276788422u}, {"fort", 599502149781157244u}};
  for (const auto& [stop, hash] : floors) {
    EXPECT_EQ(HashOf(*FloorGen::Generate(RequestFor(Content::BiomeByKey(stop), 12))), hash) << stop;
  }
}

TEST(FloorLayout, AnImpossibleFloorIsAnErrorToCatch) {
  EXPECT_THROW(FloorGen::Generate({.seed = 1, .floor = 40}), FloorGen::Failed);
}

TEST(FloorLayout, TheFixedMapsStandAsDrawn) {
  const auto town = FloorGen::Town();
  EXPECT_EQ(town->rooms.size(), 9u);
  EXPECT_EQ(town->rooms[0].center, (Vec2{80, 8.6f}));
  for (const Room& room : town->rooms) {
    EXPECT_EQ(town->roomOf[size_t(town->Key(FloorInt(room.center.x), FloorInt(room.center.y)))], room.id);
  }
  // The cell in the sheriff's office
  EXPECT_EQ(town->Get(89, 167), Tile::Floor);
  for (int y = 168; y <= 170; ++y) EXPECT_EQ(town->Get(89, y), Tile::Wall);

  const auto road = FloorGen::Outskirts(5);
  EXPECT_EQ(road->rooms.size(), 2u);
  EXPECT_EQ(road->rooms[0].rect, (IntRect{28, 49, 24, 14}));
  EXPECT_EQ(road->rooms[1].rect, (IntRect{70, 40, 40, 32}));
  EXPECT_EQ(WaysAround(*road), 0);

  const auto tutorial = FloorGen::Tutorial(5);
  ASSERT_EQ(tutorial->rooms.size(), 7u);
  EXPECT_EQ(WaysAround(*tutorial), 0);
  EXPECT_TRUE(tutorial->rooms[6].secret);
  // Counts on the link to the secret room being the last one in the list.
  for (const Int2 t : tutorial->links.back().tiles) {
    EXPECT_EQ(tutorial->Get(t.x, t.y), Tile::Cracked);
    EXPECT_EQ(t.y, 48);  // below the treasure room
  }
}

TEST(FloorLayout, TheTrailsForkOnceAndMeetAtTheEnd) {
  const auto w = StopWorld("desert", 3);
  // Moves the shared run to the stop and leaves it there, so the checks further down set the floor
  // themselves. The keys are joined in the order they come, which makes that order part of the
  // test.
  const auto next = [&](const char* from) {
    w->run.biomeKey = from;
    w->run.floor = Content::BiomeByKey(from).stage;
    std::string keys;
    for (const BiomeDef* way : NextBiomes(*w)) keys += way->key + " ";
    return keys;
  };
  w->progress->devMode = true;
  EXPECT_EQ(next("desert"), "town mine ");
  EXPECT_EQ(next("town"), "forest ");
  EXPECT_EQ(next("canyon"), "bayou ");
  w->run.bounty = "boss_gator";
  w->run.floor = 1;
  EXPECT_TRUE(LeadsToBounty(*w, Content::BiomeByKey("canyon")));
  EXPECT_TRUE(LeadsToBounty(*w, Content::BiomeByKey("bayou")));
  EXPECT_FALSE(LeadsToBounty(*w, Content::BiomeByKey("forest")));
  EXPECT_FALSE(LeadsToBounty(*w, Content::BiomeByKey("fort")));
  w->run.floor = 3;
  EXPECT_EQ(BountyBiome(*w), nullptr);
  // Back to a floor where the bounty could still be met, so that the null below comes from the
  // earned mark and not from the floor.
  w->run.floor = 1;
  w->progress->earned = {"boss_gator"};  // before the ride went back to its camp
  EXPECT_EQ(BountyBiome(*w), nullptr);
}
