/*
 * Builds whole floors from many seeds and checks that their furniture is known, leaves the ways
 * open and comes out the same for the same seed. StopWorld() gives the floor of a stop, while
 * SmallWorld() serves the tests that set things up by hand. Survey() is the general check: it
 * works out where a walker of radius Body can go and asks whether rooms, pickups, chests and
 * people can be reached from there. FloorHash() turns a floor into one number, so that floors
 * built in different ways can be compared. The remaining tests look at single rules for arenas,
 * gates, scenes and the change of floors.
 */
#include <gtest/gtest.h>
#include <algorithm>
#include <cstdlib>
#include <set>

#include "RealFloors.h"
#include "TestFloor.h"
#include "sim/content/BiomeDef.h"
#include "sim/content/Content.h"
#include "sim/floors/Arenas.h"
#include "sim/floors/Dressing.h"
#include "sim/floors/Lakes.h"
#include "sim/floors/Partitions.h"
#include "sim/floors/PropFactory.h"
#include "sim/floors/Rails.h"
#include "sim/floors/Setup.h"
#include "sim/floors/Themes.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Hazard.h"
#include "sim/state/Npc.h"
#include "sim/state/Pickup.h"
#include "sim/state/Player.h"
#include "sim/state/Prop.h"
#include "sim/state/RunState.h"
#include "sim/state/Terrain.h"
#include "sim/trail/Npcs.h"
#include "sim/world/SaveData.h"

using namespace Dravo::Sim;
using namespace Dravo::Sim::Test;

namespace {

constexpr float Body = 0.36f;

// Everything that stands on a floor, whatever ids it got.
uint64_t FloorHash(const World& w) {
  uint64_t hash = FnvBasis;
  // Mixes its values from left to right, each into the hash so far, so the same things in another
  // order give another hash. As std::hash need not agree between programs, the result is good for
  // comparing floors within one run, not for storing.
  const auto mix = [&](auto... values) { ((hash = FnvMix(hash, std::hash<decltype(values)>{}(values))), ...); };
  for (const Tile tile : w.map->tiles) mix(int(tile));
  for (const Room& room : w.map->rooms) mix(room.EncounterName());
  for (const Prop* prop : w.props) mix(prop->art, prop->pos.x, prop->pos.y, prop->half.x, prop->variant, prop->hp);
  for (const Hazard* h : w.hazards) mix(int(h->kind), h->pos.x, h->pos.y, h->deep);
  for (const Chest* c : w.chests) mix(int(c->tier), c->pos.x, c->pos.y);
  for (const Pickup* k : w.pickups) mix(int(k->kind), k->itemId, k->price, k->pos.x, k->pos.y);
  for (const Npc* n : w.npcs) mix(n->name, n->pos.x, n->pos.y);
  for (const auto& [key, art] : w.terrain->railTiles) mix(key, art);
  // The state of the generator counts as well: a floor that took one draw more differs even if it
  // looks the same.
  mix(w.rng.s);
  return hash;
}

// A name that no table knows becomes a plain crate, which is not what "crate" gives. What is put up without the tables
// keeps it.
bool FellBack(const Prop& prop) {
  return (prop.art == "crate" && prop.half.x == 0.4f) || !Content::Prop(prop.art);
}

void Survey(World& w) {
  const WalkableArea walkable(w, Body);
  for (const Room& room : w.map->rooms) {
    // A secret room is meant to be shut off, so it is let through.
    EXPECT_TRUE(room.secret || walkable.Reaches(room)) << "room " << room.id;
  }
  for (const Npc* n : w.npcs) {  // who is none is drawn as a crate
    EXPECT_EQ(n->creature == Creature::Person, n->sprite.starts_with("CH:")) << n->sprite;
  }
  for (const Prop* prop : w.props)
    EXPECT_FALSE(FellBack(*prop)) << prop->art << " at " << prop->pos.x << ", " << prop->pos.y;
  for (const auto* list : {&w.carts, &w.boats}) {
    // Carts and boats are listed a second time besides the props. One that is missing there would
    // be a ride that no longer stands on the floor.
    for (const Prop* ride : *list) EXPECT_TRUE(std::count(w.props.begin(), w.props.end(), ride)) << ride->art;
  }
  // The ASSERT leaves only this lambda, so a thing outside the floor ends its own check and the
  // next one is still looked at.
  const auto inReach = [&](Vec2 p, float r) {
    ASSERT_EQ(w.map->Get(FloorInt(p.x), FloorInt(p.y)), Tile::Floor) << p.x << ", " << p.y;
    const int id = w.map->RoomAt(p);
    // The test for a negative id must come first, since the id is used as an index after it. What
    // lies outside the rooms or in a secret one need not be reachable.
    const bool hidden = id < 0 || w.map->rooms[size_t(id)].secret;
    EXPECT_TRUE(hidden || walkable.Reaches(p, r)) << p.x << ", " << p.y;
  };
  // The second number is how near the walker has to come. For a person it grows with his own
  // radius.
  for (const Pickup* k : w.pickups) inReach(k->pos, 0.8f);
  for (const Chest* c : w.chests) inReach(c->pos, 1.2f);
  for (const Npc* n : w.npcs) inReach(n->pos, n->r + 0.9f);
}

}  // namespace

TEST(FloorFurniture, KnowsEveryNameOfThemesAndArenas) {
  World w(World::Start{});
  const auto known = [&](Id kind) {
    // Everything is put on the same spot, since only the name matters here. An empty name stands
    // for nothing and is allowed.
    EXPECT_TRUE(kind.empty() || !FellBack(*AddProp(w, kind, w.player.pos))) << "nobody knows " << kind;
  };
  for (const BiomeDef& biome : Content::Biomes) {
    for (const Theme& theme : ThemesOf(biome.biome)) {
      for (const auto& scene : theme.scenes) {
        for (const Piece& piece : scene) known(piece.kind);
      }
      for (const Id kind : theme.groups) known(kind);
      for (const Id kind : theme.edge) known(kind);
    }
    for (const std::string& boss : {biome.boss, biome.boss2}) {
      const ArenaPlan* arena = ArenaOf(boss);
      // Not every boss needs a plan for his arena.
      if (!arena) continue;
      for (const Id kind : arena->cover) known(kind);
      known(arena->edge);
    }
  }
}

TEST(FloorFurniture, LeavesEveryRoomOpen) {
  for (const BiomeDef& stop : Content::Biomes) {
    for (uint64_t seed = 1; seed <= Seeds(12); ++seed) {
      SCOPED_TRACE(stop.key + ", seed " + std::to_string(seed));
      Survey(*StopWorld(stop.key, seed));
    }
  }
  for (uint64_t seed = 1; seed <= 3; ++seed)
    Survey(*std::make_unique<World>(World::Start{.seed = seed, .tutorial = true}));
}

// There the roof over it closed a doorway.
TEST(FloorFurniture, ASmithKeepsHisForge) {
  const std::pair<const char*, uint64_t> floors[] = {
      {"desert", 79}, {"forest", 56}, {"city", 57}, {"canyon", 54}, {"fort", 58}};
  for (const auto& [stop, seed] : floors) {
    const auto w = StopWorld(stop, seed);
    const auto smith = std::ranges::find(w->npcs, Interact::Smith, &Npc::kind);
    ASSERT_NE(smith, w->npcs.end()) << stop;
    // It is not enough that some forge stands on the floor: it must be within 3 tiles of the
    // smith.
    EXPECT_TRUE(std::ranges::any_of(w->props, [&](const Prop* prop) {
      return prop->art == "forge" && Dist(prop->pos, (*smith)->pos) < 3;
    })) << stop;
  }
}

TEST(FloorFurniture, ASeedGivesTheSameFloorWhateverCameBefore) {
  for (const char* stop : {"town", "canyon", "bayou", "city"}) {
    const auto first = StopWorld(stop, 31);
    // The second world has been through two other floors before it gets this one. The run is then
    // replaced whole, so any difference has to come from something that the world itself still
    // carries.
    const auto second = StopWorld("mine", 8);
    AdvanceFloor(*second, "canyon");
    second->run = RunState(31);
    second->run.encChance = 100;
    NewFloor(*second, Content::BiomeByKey(stop).stage, stop);
    EXPECT_EQ(FloorHash(*first), FloorHash(*second)) << stop;

    // A floor saved as text and loaded again must match too, down to the state of the generator.
    const auto continued = World::Load(SaveData::FromJson(first->floorSave->ToJson()));
    EXPECT_EQ(FloorHash(*first), FloorHash(*continued)) << stop;
  }
}

// The smallest of these rooms are narrower than what they hold, and slanted walls cut off their corners.
TEST(FloorFurniture, SecretsLieOnTheFloor) {
  const auto check = [](const World& w, uint64_t seed) {
    for (const Pickup* k : w.pickups) {
      EXPECT_EQ(w.map->Get(k->pos), Tile::Floor) << "seed " << seed;
      // A floor tile alone does not settle it, because a slanted wall can cut through the tile.
      // The outline is therefore asked as well, with a margin of 0.1.
      EXPECT_FALSE(w.terrain->outline.CutsOff(k->pos, 0.1f)) << "seed " << seed;
    }
  };
  for (uint64_t seed = 1; seed <= 400; ++seed) {
    check(*StopWorld("desert", seed), seed);
    if (seed <= 40) check(World({.seed = seed, .tutorial = true}), seed);
  }
}

TEST(FloorFurniture, WhatIsTakenAwayCannotBeBoarded) {
  const auto w = SmallWorld();
  Room& room = w->map->rooms[TreasureRoom];
  LayTrack(*w, room);
  ASSERT_EQ(w->carts.size(), 1u);
  // What shuts the doorway stood there before the cart.
  for (const float y : {7.5f, 8.5f, 9.5f}) NewScenery(*w, "rock", {61.5f, y}, {0.5f, 0.5f});
  // Moves the cart from the front of the list to index 3, behind the rocks. The rocks are one tile
  // high each and close the doorway from y = 7 to 10 without a gap.
  std::rotate(w->props.begin(), w->props.begin() + 1, w->props.end());
  ValidateRoom(*w, room, 3);
  EXPECT_EQ(w->props.size(), 4u) << "no help: everything stays";
  EXPECT_EQ(w->carts.size(), 1u);
  // Now the room is opened. The cart goes from the list of rides as well as from the props, or the
  // player could board something that is no longer there.
  ValidateRoom(*w, room, 0);
  EXPECT_LT(w->props.size(), 3u);
  EXPECT_TRUE(w->carts.empty());
}

TEST(FloorFurniture, TheNewFloorForgetsTheOld) {
  const auto w = StopWorld("city", 5);
  Player& p = w->player;
  Prop* cart = w->carts.at(0);
  // One cart and one dummy stand in for everything that the player and the world may point to.
  // These things belong to the old floor, so a pointer kept beyond it would lead to nothing.
  p.cart = p.leftCart = cart;
  p.boat = w->boatTrip->justLeft = cart;
  p.bullAt = w->boss = w->robbedKeeper = AddDummy(*w, p.pos);
  p.fallT = p.pullT = p.rodeoT = p.decoyT = 1;
  w->campTent = w->npcs.at(0);
  w->campT = 1;
  w->nearItem = w->pickups.at(0);
  AdvanceFloor(*w);
  for (const Prop* gone : std::initializer_list<Prop*>{p.cart, p.leftCart, p.boat, w->boatTrip->justLeft})
    EXPECT_EQ(gone, nullptr);
  for (const Enemy* gone : std::initializer_list<Enemy*>{p.bullAt, w->boss, w->robbedKeeper}) EXPECT_EQ(gone, nullptr);
  for (const float t : {p.fallT, p.pullT, p.rodeoT, p.decoyT, w->campT}) EXPECT_EQ(t, 0);
  EXPECT_EQ(w->campTent, nullptr);
  EXPECT_EQ(w->nearItem, nullptr);
  EXPECT_TRUE(w->events.empty());
}

// The sizes in the prop tables decide which pieces of a scene may stand side by side.
TEST(FloorFurniture, ScenesStandWhole) {
  // Goes up to Biome::Fort, so a biome listed after it would not be covered.
  for (int biome = 0; biome <= int(Biome::Fort); ++biome) {
    for (const Theme& theme : ThemesOf(Biome(biome))) {
      for (const std::vector<Piece>& scene : theme.scenes) {
        const auto w = SmallWorld();
        const Vec2 middle = w->map->rooms[FightRoom].center;
        for (const Piece& piece : scene) {
          const Vec2 place = middle + Vec2{piece.x, piece.y};
          const bool known = piece.kind == "stump" && piece.y < 0;  // the fallen tree lies on it
          // Pieces are put up one after another, so each is tested against those before it. The
          // comparison works both ways: the stump under the tree must be reported as crowded, all
          // others must not. It is then left out, so it cannot crowd the pieces that follow.
          EXPECT_EQ(Crowded(*w, piece.kind, place), known) << theme.name << ": " << piece.kind;
          if (!known) AddProp(*w, piece.kind, place);
        }
      }
    }
  }
}

// Three pairs before a boss, one before a treasure, right outside the middle door; now and then a wagon stands there.
TEST(FloorFurniture, PostsLineTheWaysToBossesAndTreasure) {
  for (const BiomeDef& stop : Content::Biomes) {
    if (stop.key == Content::FinalKey) continue;
    const uint64_t seeds = stop.key == "bayou" ? 32 : 10;  // there a pool lies in the way of two posts
    for (uint64_t seed = 1; seed <= Seeds(seeds); ++seed) {
      const auto w = StopWorld(stop.key, seed);
      for (const Room& room : w->map->rooms) {
        const bool boss = room.type == RoomType::Boss;
        if (!boss && room.type != RoomType::Treasure) continue;
        // The middle one of the door's tiles: of three it is the one at index 1.
        const Vec2 door = MiddleOf(room.doors[room.doors.size() / 2]);
        const auto posts = std::count_if(w->props.begin(), w->props.end(), [&](const Prop* post) {
          const bool lamp = post->art == "lanternpost" || (boss && post->art == "brandfire");
          // Lamps inside the room do not count, only those on the way to it.
          return lamp && w->map->RoomAt(post->pos) != room.id && Dist(post->pos, door) < (boss ? 7 : 3);
        });
        // Three pairs are six posts, and five are enough because a wagon may have taken the place
        // of one. A treasure needs both of its pair.
        EXPECT_GE(posts, boss ? 5 : 2) << stop.key << " " << seed << ", room " << room.id;
      }
    }
  }
}

// Or whoever walks along a wall is held in a pocket behind one of them. None burns in a pool.
TEST(FloorFurniture, APostOfAGateTouchesTheWallOrLetsHimPass) {
  for (const BiomeDef& stop : Content::Biomes) {
    for (uint64_t seed = 1; seed <= Seeds(25); ++seed) {
      const auto w = StopWorld(stop.key, seed);
      for (const Room& room : w->map->rooms) {
        if (room.type != RoomType::Boss || room.doors.empty()) continue;
        const Vec2 door = MiddleOf(room.doors[room.doors.size() / 2]);
        for (const Prop* post : w->props) {
          if (post->art != (w->Indoor() ? "lanternpost" : "brandfire") || Dist(post->pos, door) > 7) continue;
          if (post->pos == MiddleOf(CellOf(post->pos))) continue;  // decorates a wall
          EXPECT_FALSE(w->Wet(post->pos)) << stop.key << " " << seed;
          for (const Vec2 side : {Vec2{1, 0}, Vec2{-1, 0}, Vec2{0, 1}, Vec2{0, -1}}) {
            // The middle of one side of the post, from which the space beyond is measured.
            const Vec2 edge = post->pos + Vec2{side.x * post->half.x, side.y * post->half.y};
            const bool touches = w->map->Get(edge + side * 0.02f) != Tile::Floor;
            // Between a wall and a post the player needs his radius on the side of the wall and
            // PropShare of it on the side of the post, hence the sum. If the point at that
            // distance, less 0.02 for rounding, is still floor, he gets through. A gap between
            // none and this much is what would hold him.
            const bool passes =
                w->map->Get(edge + side * ((1 + World::PropShare) * w->player.r - 0.02f)) == Tile::Floor;
            EXPECT_TRUE(touches || passes) << stop.key << " " << seed << ": " << post->pos.x << " " << post->pos.y;
          }
        }
      }
    }
  }
}

TEST(FloorFurniture, TheGatesFiresBurnInTheOpen) {
  for (const char* stop : {"desert", "canyon", "fort"}) {
    for (uint64_t seed = 1; seed <= Seeds(15); ++seed) {
      const auto w = StopWorld(stop, seed);
      for (const Prop* fire : w->props) {
        if (fire->art != "brandfire") continue;
        for (const Prop* other : w->props) {
          const Vec2 gap{std::abs(other->pos.x - fire->pos.x), std::abs(other->pos.y - fire->pos.y)};
          const Vec2 both = other->half + fire->half;
          // Two boxes overlap only if their centres are closer than the sum of the half sizes on
          // both axes, so enough distance on one axis will do. Two boxes of half size 0.5 with
          // centres 1 apart only touch, which is allowed. The fire itself is in the list too and
          // must be left out.
          EXPECT_TRUE(other == fire || gap.x >= both.x || gap.y >= both.y) << stop << " " << seed << ": " << other->art;
        }
      }
    }
  }
}
