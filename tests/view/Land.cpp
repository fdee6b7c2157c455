#include <algorithm>

#include "sim/content/BiomeDef.h"
#include "sim/content/Content.h"
#include "sim/content/Town.h"
#include "sim/floors/Setup.h"
#include "sim/player/Walking.h"
#include "sim/state/Events.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Pickup.h"
#include "sim/state/Player.h"
#include "sim/state/Prop.h"
#include "sim/state/RunState.h"
#include "sim/state/Terrain.h"
#include "sim/town/Furnish.h"
#include "sim/town/TownLife.h"
#include "sim/world/World.h"
#include "tests/view/Peek.h"
#include "tests/view/Play.h"
#include "view/land/Fog.h"
#include "view/land/Ground.h"

using namespace Dravo::View;

// All nine looks of a floor after each other: the view may read nothing of the last floor on the next one.
TEST(WorldView, ChangesFloors) {
  Play play;
  play.autoplay = play.god = true;
  play.autoSpeed = 4;
  size_t floors = 0;
  play.frame = [&](Play& p) {
    constexpr std::string_view stops[] = {"desert", "town",   "forest", "plantation", "city",
                                          "mine",   "canyon", "bayou",  "fort"};
    if (Engine::FrameNumber() % 15 != 14 || floors == std::size(stops)) return;
    p.HandleEvent(LandingMarkEvent{p.world->player.pos, 9});
    p.HandleEvent(ShockEvent{p.world->player.pos, 1, 9});
    NewFloor(*p.world, p.world->run.floor, std::string(stops[floors++]));
    p.EnterFloor();
    EXPECT_TRUE(Peek{*p.view}.MarkAges().empty());
  };
  play.end = [&](Play&) { EXPECT_EQ(floors, 9u); };
  play.Run({.frames = 160});
}

// The ground is painted by several threads, and parts of it again in the middle of a fight.
TEST(Ground, IsPaintedTheSameEachTime) {
  struct Bare : Play {
    Ground ground;
    std::vector<Engine::Image> pictures;
    void Frame() override {
      const int now = int(Engine::FrameNumber()) - 90;  // until what covers the start has gone
      if (now < 0) return Play::Frame();
      if (now > 0) pictures.push_back(Engine::Capture());
      const Vec2 at = world->map->rooms[0].center;
      if (now < 2) ground.Bake(*world);
      if (now == 2) ground.Rebake(at, 20);
      if (now == 3) {
        world->run.seed++;
        ground.Bake(*world);
      }
      Engine::Stage& stage = Engine::TheStage();
      stage.grade.on = false;
      stage.camera.pos = at;
      stage.camera.halfHeight = 12;
      ground.Draw(stage.world, stage.camera.View());
    }
  } play;
  play.end = [&](Play&) {
    ASSERT_EQ(play.pictures.size(), 4u);
    EXPECT_TRUE(play.pictures[0].px == play.pictures[1].px) << "baked again";
    EXPECT_TRUE(play.pictures[0].px == play.pictures[2].px) << "painted again in part";
    EXPECT_FALSE(play.pictures[0].px == play.pictures[3].px) << "another run looks the same";
  };
  play.Run({.frames = 95,
            .pictures = {"Art/floor_desert_0", "Art/floor_desert_1", "Art/wall_top_desert", "Art/wall_face_desert"}});
}

// The player feels walls where he sees them: on every floor he slides along what is drawn and never steps into it.
TEST(Ground, WallsStopTheRiderWhereTheyAreDrawn) {
  constexpr float pixel = 1 / 32.f, corner = 0.22f;  // an outer corner is drawn round, and passed in steps
  Play play;
  play.start = [](Play&) {
    World w(World::Start{.seed = 5});
    Player& player = w.player;
    Ground ground;
    const auto toWall = [&](Vec2 at) {  // as drawn
      constexpr int reach = 32;
      const int left = int(at.x / pixel) - reach, low = int(at.y / pixel) - reach, side = 2 * reach + 1;
      const std::vector<bool> walls = Peek::WallsIn(ground, left, low, side);
      float nearest = 1;
      for (int i = 0; i < side * side; i++) {
        if (!walls[size_t(i)]) continue;
        const Vec2 there = Vec2{float(left + i % side) + 0.5f, float(low + i / side) + 0.5f} * pixel;
        nearest = std::min(nearest, Dist(there, at));
      }
      return nearest;
    };
    for (const Dravo::Sim::BiomeDef& stop : Dravo::Sim::Content::Biomes) {
      SCOPED_TRACE(stop.key);
      NewFloor(w, stop.stage, stop.key);
      for (Prop* prop : w.props) prop->blocksMove = false;
      w.hazards.clear();
      w.pickups.clear();
      w.chests.clear();
      w.terrain->water.Changed();
      w.terrain->pits.Clear();
      ground.Bake(w);
      Dravo::Sim::Rng rng(3);
      int slid = 0;
      for (int tries = 0; tries < 60000 && slid < 400; tries++) {
        const float x = rng.Range(1, float(w.map->w - 1));
        const float y = rng.Range(1, float(w.map->h - 1));
        const Vec2 from{x, y}, step = Dravo::Sim::Rot({0.1f, 0}, float(tries) * 11.25f);
        // Beside a wall, but in none of its nooks: a player there is not pushed away.
        if (w.WallBlocked(from, 1) || !w.WallBlocked(from, 1.3f)) continue;
        player.pos = from;
        Vec2 before;
        for (int i = 0; i < 20; i++) before = player.pos, Dravo::Sim::MovePlayer(w, step, w.OnFoot());
        const float off = toWall(player.pos);
        ASSERT_GT(off, player.r - 3 * pixel) << "in the wall at " << player.pos.x << ", " << player.pos.y;
        if (Dist(player.pos, before + step) < 0.01f) continue;
        slid++;
        ASSERT_LT(off, player.r + corner) << "nothing is drawn at " << player.pos.x << ", " << player.pos.y;
      }
      EXPECT_GT(slid, 100);
    }
  };
  play.Run({.frames = 1, .pictures = {"Art/floor_desert_0",     "Art/wall_top_desert",     "Art/wall_face_desert",
                                      "Art/floor_town_0",       "Art/wall_top_town",       "Art/wall_face_town",
                                      "Art/floor_forest_0",     "Art/wall_top_forest",     "Art/wall_face_forest",
                                      "Art/floor_plantation_0", "Art/wall_top_plantation", "Art/wall_face_plantation",
                                      "Art/floor_city_0",       "Art/wall_top_city",       "Art/wall_face_city",
                                      "Art/floor_mine_0",       "Art/wall_top_mine",       "Art/wall_face_mine",
                                      "Art/floor_canyon_0",     "Art/wall_top_canyon",     "Art/wall_face_canyon",
                                      "Art/floor_bayou_0",      "Art/wall_top_bayou",      "Art/wall_face_bayou",
                                      "Art/floor_fort_0",       "Art/wall_top_fort",       "Art/wall_face_fort"}});
}

// Round the street only the wall itself passes for open land; the country begins behind it.
TEST(Ground, TheWallAroundTheTownLooksLikeOpenLand) {
  Play play;
  play.start = [](Play&) {
    World town(World::Start{.town = true});
    Ground ground;
    ground.Bake(town);
    EXPECT_EQ(ground.VisibleTile(38, 30), Dravo::Sim::Tile::Floor);
    EXPECT_EQ(ground.VisibleTile(37, 30), Dravo::Sim::Tile::Void);
    EXPECT_EQ(ground.VisibleTile(60, -1), Dravo::Sim::Tile::Void);
  };
  play.Run({.frames = 1});
}

// Walls shade what lies to their right and below, and a short way only; the town's houses reach into the street.
TEST(Ground, ShadeFallsAwayFromTheSun) {
  Play play;
  play.start = [](Play& p) {
    Ground ground;
    ground.Bake(*p.world);
    const FloorMap& map = *p.world->map;
    int under = 0, open = 0;
    for (int y = 0; y < map.h; y++) {
      for (int x = 0; x < map.w; x++) {
        if (map.Get(x, y) != Tile::Floor) continue;
        bool free = true;
        for (int i = 0; i < 9; i++) free &= map.Get(x - i % 3, y + i / 3) == Tile::Floor;
        const Vec2 at{float(x), float(y)};
        const bool slanted = !p.world->terrain->outline.Near({x, y}).empty();
        if (free) {
          open++;
          EXPECT_EQ(ground.ShadeAt(at + Vec2{0.1f, 0.9f}), 0);
        } else if (map.Get(x, y + 1) == Tile::Wall && map.Get(x - 1, y + 1) == Tile::Wall && !slanted &&
                   !ground.HasPlanks(map.Key(x, y))) {
          under++;
          EXPECT_GT(ground.ShadeAt(at + Vec2{0.5f, 0.9f}), 0.8f);
        }
      }
    }
    EXPECT_GT(under, 0);
    EXPECT_GT(open, 0);

    // A wall that is blown up takes its shade along.
    const Room& room = p.world->map->rooms[0];
    const Int2 hole{int(room.center.x), int(room.center.y)};
    const Vec2 below = MiddleOf(hole) + Vec2{0.2f, -0.7f};
    for (const bool stands : {true, false}) {
      p.world->map->Set(hole.x, hole.y, stands ? Tile::Wall : Tile::Floor);
      ground.Rebake(MiddleOf(hole), 2);
      EXPECT_EQ(ground.ShadeAt(below) > 0.3f, stands);
    }

    World town(World::Start{.town = true});
    ground.Bake(town);
    int fronts = 0;
    for (const Prop* house : town.props) {
      if (house->role != Prop::HouseFront) continue;
      fronts++;
      const Vec2 foot{house->pos.x, house->pos.y - house->half.y};
      EXPECT_GT(ground.ShadeAt(foot + Vec2{house->half.x + 0.3f, 2.5f}), 0.5f) << house->house;
      EXPECT_GT(ground.ShadeAt(foot + Vec2{0, -0.5f}), 0.5f) << house->house;  // the sun stands behind it
      EXPECT_EQ(ground.ShadeAt(foot + Vec2{-house->half.x - 0.3f, 1}), 0) << house->house;
    }
    EXPECT_GT(fronts, 0);
  };
  play.Run({.frames = 1});
}

// A floor is dressed the same each time; its animals keep to their rooms and out of walls, however often they flee, and
// a crow flies off only where the player has been.
TEST(Scenery, KeepsToItsPlace) {
  Play play;
  play.end = [](Play& p) {
    World& w = *p.world;
    const Peek peek{*p.view};
    int crows = 0;
    for (const char* stop : {"plantation", "city", "bayou"}) {
      NewFloor(w, w.run.floor, stop);
      p.EnterFloor();
      const std::vector<Vec2> places = peek.Dressing();
      p.view->Bind(w);
      EXPECT_TRUE(places == peek.Dressing()) << stop;
      for (const bool visited : {false, true}) {
        for (Room& room : w.map->rooms) room.visited = visited;
        for (const auto& animal : peek.Animals()) {
          const IntRect room = w.map->rooms[size_t(animal.room)].rect;
          for (int i = 0; i < 40; i++) {
            w.player.pos = animal.pos + Vec2{0.5f, 0};
            p.view->Sync(0.1f);
            if (Peek::Crow(animal)) continue;
            if (animal.lift > 0) continue;  // butterflies dance over walls, too
            EXPECT_TRUE(room.Contains({FloorInt(animal.pos.x), FloorInt(animal.pos.y)})) << stop;
            EXPECT_FALSE(w.Blocked(animal.pos, 0.15f)) << stop;
          }
          if (!Peek::Crow(animal)) continue;
          EXPECT_EQ(Peek::Gone(animal), visited) << stop;
          crows++;
        }
      }
    }
    EXPECT_GT(crows, 0);
  };
  play.Run({.w = 160, .h = 90, .frames = 2});
}

TEST(Fog, RoomsThatWereNotVisitedAreDark) {
  Play play;
  play.end = [](Play& p) {
    const Dravo::Sim::FloorMap& map = *p.world->map;
    Fog fog;
    fog.Bind(*p.world);
    int dark = 0;
    for (int key = 0; key < int(map.tiles.size()); key++) {
      const int room = map.roomOf[size_t(key)];
      const Vec2 at{float(key % map.w) + 0.5f, float(key / map.w) + 0.5f};
      if (room < 0 || map.rooms[size_t(room)].visited || map.rooms[size_t(room)].secret) continue;
      if (Dist(at, p.world->player.pos) < 6.2f || map.Get(key % map.w, key / map.w) != Dravo::Sim::Tile::Floor)
        continue;
      EXPECT_EQ(Peek::DarkAt(fog, key), int(0.93f * 255));
      dark++;
    }
    EXPECT_GT(dark, 100);
  };
  play.Run({.frames = 1});
}

// Nothing may tell where a secret room lies until it is found: no light, and no gap in its cover.
TEST(Fog, HidesSecretRooms) {
  int secrets = 0;
  for (uint64_t seed = 1; seed < 6; seed++) {
    Play play;
    play.start = [&](Play& p) {
      Fog fog;
      fog.Bind(*p.world);
      for (Room& room : p.world->map->rooms) {
        if (!room.secret) {
          EXPECT_FALSE(fog.InSecretRoom(room.center));
          continue;
        }
        secrets++;
        EXPECT_TRUE(fog.InSecretRoom(room.center));
        EXPECT_TRUE(fog.IsDark(room.center));
        room.opened = true;
        for (int i = 0; i < 30; i++) fog.Update(1 / 60.f);
        EXPECT_FALSE(fog.InSecretRoom(room.center));
        EXPECT_FALSE(fog.IsDark(room.center));
      }
    };
    play.end = [&](Play&) { EXPECT_GT(secrets, 0); };
    play.Run({.frames = 1, .seed = seed});
  }
}
