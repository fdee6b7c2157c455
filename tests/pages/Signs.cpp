/*
 * Stages small scenes in a running game and measures what comes of them, in pixels read back from
 * the finished picture or in health that a shot took. Look works through the table of signs over
 * many frames: it clears a piece of open ground, takes a picture, lets the sign happen, takes more
 * pictures and counts the pixels that gained enough of a colour. The other tests hang a function
 * on the frames of a Play, and most of them count frames to know when to set up, act and check.
 */
#include <algorithm>
#include <cstdlib>
#include <string>
#include <utility>
#include <vector>

#include "sim/combat/Explosions.h"
#include "sim/combat/Firing.h"
#include "sim/combat/Hazards.h"
#include "sim/content/Content.h"
#include "sim/content/Missile.h"
#include "sim/enemies/Allies.h"
#include "sim/enemies/Spawning.h"
#include "sim/floors/PropFactory.h"
#include "sim/floors/Setup.h"
#include "sim/player/Recalc.h"
#include "sim/state/Bomb.h"
#include "sim/state/Bullet.h"
#include "sim/state/Enemy.h"
#include "sim/state/Events.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Hazard.h"
#include "sim/state/Npc.h"
#include "sim/state/Pickup.h"
#include "sim/state/Player.h"
#include "sim/state/Prop.h"
#include "sim/state/RunState.h"
#include "sim/trail/Npcs.h"
#include "sim/trail/Pickups.h"
#include "sim/world/World.h"
#include "tests/view/Play.h"
#include "tests/view/PlayerInput.h"
#include "view/base/Settings.h"
#include "view/world/WorldView.h"

using namespace Dravo::View;

// What the game tells without words. Each sign is looked for in the finished picture, in a bright place and in a dark
// one, while the rules stand still. With CINDERWAKE_PICTURES=FOLDER every frame that was looked at is saved.
namespace {

struct Field {
  WorldView& view;
  World& w;
  Vec2 at;  // open ground

  Enemy& Stands(const char* id, Vec2 off, float comesIn = 0) const {
    Enemy& e = *SpawnEnemy(w, Content::Enemy(id), at + off, w.curRoom, comesIn);
    e.aim = {0, -1};
    return e;
  }
  Bullet& Flies(Vec2 off, Missile kind = {}) const {
    Bullet& b = *FireBullet(w, at + off, {1, 0}, 7, 1, true, 9);
    b.missile = kind;
    return b;
  }
  void Closed(Rarity tier) const {
    auto& chest = *w.Make<Dravo::Sim::Chest>();
    chest.pos = at, chest.tier = tier;
  }
  void Lies(PickupKind kind) const { SpawnPickup(w, kind, at)->age = 1; }
  void Trap() const { LayHazard(w, Dravo::Sim::HazardKind::Trap, at, 0.4f); }
  void Works(const char* chore) const {
    Npc& n = *AddBystander(w, at, "CH:TV10", "", "");
    n.chore = chore, n.act = true, n.face = {1, 0};
  }
  void Burns(float left) const {  // all around
    for (int i = 0; i < 25; i++) {
      const Vec2 off{float(i % 5) - 2, float(i / 5) - 2};
      LayHazard(w, Dravo::Sim::HazardKind::Fire, at + off * 0.9f, 0.5f, left)->t = 1;
    }
  }
};

// How much a pixel has of a colour, of 255.
int Red(Engine::Rgba c) {
  // Counts only what exceeds the other channels: (200, 80, 60) has 120 of red, while grey and
  // white have 0 however bright they are, and a bluish pixel has less than 0.
  return c.r - std::max(c.g, c.b);
}
int Gold(Engine::Rgba c) {
  return std::min<int>(c.r, c.g) - c.b;
}
int Blue(Engine::Rgba c) {
  return c.b - c.r;
}
int Purple(Engine::Rgba c) {
  return std::min(c.r, c.b) - c.g;
}
int Green(Engine::Rgba c) {
  return c.g - std::max(c.r, c.b);
}
int Pale(Engine::Rgba c) {  // by whatever light
  return c.g;
}
int White(Engine::Rgba c) {
  return std::min({c.r, c.g, c.b});
}
int Dark(Engine::Rgba c) {
  // Grows as light goes away, so that a sign darker than its ground can ask for more of something
  // like the others. Brown does the same with blue.
  return 255 - c.g;
}
int Brown(Engine::Rgba c) {
  return 255 - c.b;
}

struct Sign {
  const char* name;
  struct {
    int (*ink)(Engine::Rgba);
    int more;            // of it than there was before
    Engine::Rect where;  // from the place, in units
    float share;         // of the pixels there; 0: of hardly any
    int from = 1;        // frame after it happened
    // With from 50 and within 20 the frames 50 to 69 are judged, and the best of them counts.
    int within = 1;      // so many frames: what blinks is to be seen in one of them
  } seen;
  void (*happens)(const Field& f);
  float toRider = 4;  // units
};

constexpr Engine::Color Black{0, 0, 0, 1};
constexpr Engine::Rect Teeth{-0.35f, -0.3f, 0.7f, 0.6f};
constexpr Engine::Rect Chest{-0.2f, 0.1f, 0.4f, 0.7f}, Patch{-0.3f, -0.3f, 0.6f, 0.6f};

// Rows run from top to bottom, once for each stop. Clean runs before each, so no row can count on
// what another has put there. Rectangles are left, bottom, width and height in units from the
// place.
const std::vector<Sign> Signs{
    {"each patch of a fire burns", {Gold, 60, Patch, 0.1f}, [](const Field& f) { f.Burns(3); }},
    {"it burns until its last moment", {Gold, 60, Patch, 0.1f}, [](const Field& f) { f.Burns(0.6f); }},
    {"it has burnt out",
     {Gold, 30, Patch, 0},
     [](const Field& f) {
       f.Burns(3);
       // The fire has to reach the view through this Sync before it is taken away; made and
       // cleared in one go, it would leave nothing to be looked for.
       f.view.Sync(0.1f);
       Engine::TheStage().world.Forget();
       Engine::TheStage().lights.Forget();
       f.w.hazards.clear();
     }},
    {"something catches fire",
     {Gold, 25, {-1, -1, 2, 2}, 0.8f},
     [](const Field& f) { f.w.Emit(FireEvent{f.at}); },
     10},  // out of the reach of his lantern
    {"somebody is about to strike",
     {Red, 60, Chest, 0.6f, 1, 10},
     [](const Field& f) { f.Stands("bandit", {}).telegraph = true; }},
    {"somebody takes aim, past another",
     {Red, 60, {-0.4f, 0.3f, 0.8f, 0.4f}, 0.1f, 1, 10},
     [](const Field& f) {
       Enemy& e = f.Stands("rifleman", {-3, 0});
       e.telegraph = e.teleLine = true, e.aim = {1, 0};
       f.Stands("bandit", {0, -0.2f});
     }},
    {"he is hit", {White, 80, Chest, 0.8f}, [](const Field& f) { f.Stands("bandit", {}).flash = 0.08f; }},
    {"a boss begins anew",
     {Gold, 60, {-0.2f, 0.2f, 0.4f, 1}, 0.6f, 1, 30},
     [](const Field& f) { f.Stands("boss_bandit", {}).phaseRestT = 1; }},
    {"an enemy's shot flies behind somebody",
     {Gold, 60, {-0.1f, -0.1f, 0.2f, 0.2f}, 0.4f},
     [](const Field& f) {
       f.Stands("bandit", {0, -0.5f});
       f.Flies({});
     }},
    {"an enemy's pickaxe flies",
     {Red, 20, {-0.5f, -0.5f, 1, 1}, 0.1f},
     [](const Field& f) { f.Flies({}, Missile::Pickaxe); }},
    {"somebody will jump in",
     {Red, 20, {-1, -0.7f, 2, 1.4f}, 0.05f},
     [](const Field& f) { f.Stands("bandit", {}, 1.2f); }},
    {"a later wave comes",
     {Red, 60, {-1.4f, -1, 2.8f, 2}, 0.15f},
     [](const Field& f) {
       f.Stands("bandit", {}, 0.8f);
       f.w.Emit(WarningRingEvent{f.at, 0.8f});
     }},
    {"a rock will fall on the rubble of others",
     {Red, 60, {-0.55f, -0.45f, 1.1f, 0.9f}, 0.05f, 1, 10},
     [](const Field& f) {
       for (int i = 0; i < 40; i++) {
         f.view.Fx().Decal(Art::Get("hz_rock"), f.at + Direction(9.f * float(i)) * 0.85f, 0, {}, DebrisOrder);
       }
       Hazard& rock = *LayHazard(f.w, Dravo::Sim::HazardKind::Rockfall, f.at, 1);
       rock.sprung = true, rock.t = 4;
     }},
    {"a cannon takes aim",
     {Red, 20, {-1, -0.5f, 2, 1}, 0.8f},
     [](const Field& f) {
       f.w.Emit(LaneEvent{f.at - Vec2{3, 0}, {1, 0}, 1});
     }},
    {"somebody fires, turned away",
     {Gold, 25, {-0.4f, 0.2f, 0.8f, 0.8f}, 0.08f},
     [](const Field& f) {
       const Enemy& e = f.Stands("bandit", {});
       f.w.Emit(EnemyShotEvent{e.id, f.at + Vec2{0, 0.6f}, {0, 1}});
     }},
    {"somebody burns", {Gold, 25, Chest, 0.25f, 1, 20}, [](const Field& f) { f.Stands("bandit", {}).ails.burn = 1; }},
    {"a fuse burns down",
     {Gold, 60, {-0.2f, 0, 0.4f, 0.3f}, 0.5f, 1, 10},
     [](const Field& f) {
       Bomb& b = *f.w.Make<Bomb>();
       b.pos = b.to = f.at;
       b.fuse = 1, b.landed = true;
     }},
    {"a rare chest is blue", {Blue, 20, {-0.5f, -0.3f, 1, 0.5f}, 0.3f}, [](const Field& f) { f.Closed(Rarity::Rare); }},
    {"an epic one is purple",
     {Purple, 20, {-0.5f, -0.3f, 1, 0.5f}, 0.5f},
     [](const Field& f) { f.Closed(Rarity::Epic); }},
    {"its light lies around it",
     {Purple, 2, {0.5f, -0.2f, 0.25f, 0.4f}, 0.3f},
     [](const Field& f) { f.Closed(Rarity::Epic); }},
    {"paper dollars are green",
     {Green, 30, {-0.2f, 0.2f, 0.4f, 0.25f}, 0.5f, 1, 30},  // they bob
     [](const Field& f) { f.Lies(PickupKind::Paper); }},
    {"somebody has all of his health",
     {Green, 60, {-0.4f, 1.2f, 0.8f, 0.5f}, 0.1f},
     [](const Field& f) { f.Stands("bandit", {}); }},
    {"who rides away sits on his horse",
     {Blue, 60, {-0.2f, 1.05f, 0.4f, 0.2f}, 0.4f, 3},  // his poncho, and no boots
     [](const Field& f) {
       Player& p = f.w.player;
       p.pos = f.at, p.horseT = 1, p.vel = {0, 6}, p.aim = {0, 1};
       f.w.time += 0.01f;  // or the horse would stand
     }},
    {"a newsboy waves his paper overhead",
     {Pale, 50, {0, 1.1f, 0.4f, 0.3f}, 0.2f, 1, 30},
     [](const Field& f) { f.Works("news"); }},
    {"a crate is shot at",
     {White, 60, {-0.3f, 0, 0.6f, 0.5f}, 0.9f},
     [](const Field& f) {
       Prop& crate = *f.w.Make<Prop>();
       crate.pos = f.at, crate.art = "crate", crate.hp = 20;
       DamageProp(f.w, crate, 1, {});
     }},
    {"a man dies on a set trap",
     {Pale, 45, Teeth, 0.1f, 50, 20},  // while a tumbleweed rolls past
     [](const Field& f) {
       f.Trap();
       f.w.Emit(EnemyDieEvent{.at = f.at - Vec2{0.8f, 0}, .dir = {1, 0}, .sprite = Content::Enemy("bandit").sprite});
     }},
    {"rubble falls on a set trap",
     {Pale, 45, Teeth, 0.1f},
     [](const Field& f) {
       f.Trap();
       for (int i = 0; i < 40; i++) {
         f.view.Fx().Decal(Art::Get("hz_rock"), f.at + Direction(9.f * float(i)) * 0.2f, 0, Black, DebrisOrder);
       }
     }},
    {"a set trap behind a tree",
     {Red, 60, Patch, 0.1f, 30},
     [](const Field& f) {
       f.Trap();
       Prop& tree = *f.w.Make<Prop>();
       tree.pos = f.at - Vec2{0, 1.6f}, tree.art = "birch";
     }},
    {"a boss comes, under the ground",
     {Brown, 25, {-1.4f, -0.9f, 2.8f, 1.8f}, 0.04f},
     [](const Field& f) { f.Stands("boss_gator", {}).hidden = true; }},
    {"a dead man fights on the rider's side",
     {Blue, 15, {-0.7f, -0.35f, 1.4f, 0.7f}, 0.06f},  // the ring under his feet
     [](const Field& f) {
       // The ghost is made from the enemy, so the enemies may be cleared only afterwards; then the
       // ally is the one figure left at the place to be measured.
       RaiseGhost(f.w, f.Stands("bandit", {}));
       f.w.enemies.clear();
       f.w.allies.back()->spawnT = 0;
     }},
    {"a compass shows the way",
     {Dark, 25, {-5.8f, -1.2f, 3.6f, 3.6f}, 0.002f},  // somewhere around the rider
     [](const Field& f) {
       // The rectangle lies round the rider, not the place: he stands 4 units to the left, the
       // middle of -5.8 and -2.2. It has 115 by 115 pixels, so 27 darker ones are enough. Recalc
       // follows the change of relics, as in Clean.
       f.w.player.relics.push_back(&Content::Relic("amulet_compass"));
       Recalc(f.w);
     }},
};

// Goes through one sign in steps counted by shown: at 0 the place is cleared, at 1 the picture to
// compare with is taken and the sign happens, from 2 on the outcome is judged. GameRoot::Frame
// runs only while a floor settles; after that only events are handled and the view is synced, so
// the rules do not move anything.
struct Look : Play {
  static constexpr float PerUnit = 32;  // pixels: as it was painted
  static constexpr int Settles = 40;    // frames
  const char* folder = std::getenv("CINDERWAKE_PICTURES");
  std::vector<const char*> stops{"mine", "desert"};
  int settling = 0, shown = 0;  // frames of this sign
  size_t next = Signs.size();
  Engine::Image before;
  float most = 0;

  void Frame() override {
    if (next == Signs.size()) {
      if (stops.empty()) return Engine::Quit();
      NewFloor(*world, world->run.floor, stops.back());
      EnterFloor();
      next = 0, settling = Settles;
    }
    if (settling-- > 0) return GameRoot::Frame();
    const Sign& sign = Signs[next];
    if (shown == 1) before = Engine::Capture();
    if (shown > 1) Judge(sign, shown - 1);
    // After this the same call goes on with step 0 of the next sign. That is why Signs[next] is
    // used below and not sign, which still refers to the old row.
    if (shown == sign.seen.from + sign.seen.within) {
      const float share = sign.seen.share;
      EXPECT_TRUE(share > 0 ? most >= share : most < 0.02f) << sign.name << ", " << stops.back() << ": " << most;
      shown = 0, most = 0;
      if (++next == Signs.size()) return stops.pop_back();
    }
    const Field field{*view, *world, Place()};
    if (shown == 0) Clean(field.at, Signs[next].toRider);
    if (shown == 1) Signs[next].happens(field);
    std::vector<SimEvent> events;
    // Swapped out first: what a handler emits lands in the emptied list and waits for the next
    // frame, and the loop runs over a list that does not change. Events of a sign are thus handled
    // in the same frame as it happens.
    events.swap(world->events);
    for (const SimEvent& e : events) HandleEvent(e);
    Engine::Camera& camera = Engine::TheStage().camera;
    // Half of 270 pixels by 32 makes 4.22 units, so that one unit covers just 32 pixels, as Judge
    // reckons.
    camera.pos = field.at, camera.halfHeight = float(Engine::TheScreen().h) / 2 / PerUnit;
    view->Sync(shown == 0 ? 1 : Engine::Delta());
    shown++;
  }

  // The middle of some open floor.
  Vec2 Place() const {
    for (const Room& room : world->map->rooms) {
      if (room.type != RoomType::Combat) continue;
      for (int x = room.rect.x + 6; x < room.rect.x + room.rect.w - 6; x++) {
        const Vec2 at{float(x), room.center.y};
        bool open = true;
        // Number 0 is 4 to the left and 3 down, number 62 is 4 to the right and 3 up. So the
        // rider, 4 units to the left, stands on open ground as well, unless a sign puts him
        // farther away.
        for (int i = 0; i < 9 * 7; i++) {
          open &= !world->SolidAt(at + Vec2{float(i % 9) - 4, float(i / 9) - 3});
        }
        if (open) return at;
      }
    }
    ADD_FAILURE() << "there is no open floor";
    return {};
  }

  // Undoes what signs leave behind. Recalc has to come after the relics are gone, so that what the
  // compass changed is reckoned out again; boss is reset because it would point to an enemy that
  // was removed; Bind comes last, so that the view starts from the emptied world.
  void Clean(Vec2 at, float toRider) {
    world->enemies.clear();
    world->allies.clear();
    world->bullets.clear();
    world->hazards.clear();
    world->bombs.clear();
    world->props.clear();
    world->pickups.clear();
    world->chests.clear();
    world->npcs.clear();
    world->boss = nullptr;
    world->player.relics.clear();
    Recalc(*world);
    world->player.pos = at - Vec2{toRider, 0}, world->player.horseT = 0;
    world->curRoom = world->map->RoomAt(at);
    world->map->rooms[size_t(world->curRoom)].visited = true;
    hud->Show(false);
    view->Bind(*world);
  }

  void Judge(const Sign& sign, int number) {
    const Engine::Image now = Engine::Capture();
    // Saved before the check on from, so the frames that are only waited for are there too. The
    // 100 keeps the numbers at three digits, in order by name: frame 7 is 107 and frame 12 is 112.
    if (folder) {
      Engine::SavePng(now, std::string(folder) + "/" + stops.back() + " " + sign.name + " " +
                               std::to_string(number + 100) + ".png");
    }
    if (number < sign.seen.from) return;
    // Rows of a picture count downwards, so y1 is the lower edge. For Patch in 480 by 270 pixels
    // the columns are 231 to 249 and the rows 125 to 143: 19 by 19, of which a share of 0.1 takes
    // 37 pixels.
    const int x0 = now.w / 2 + int(PerUnit * sign.seen.where.x), y1 = now.h / 2 - int(PerUnit * sign.seen.where.y);
    const int wide = int(PerUnit * sign.seen.where.w), high = int(PerUnit * sign.seen.where.h);
    int has = 0;
    for (int y = y1 - high; y < y1; y++) {
      for (int x = x0; x < x0 + wide; x++)
        has += sign.seen.ink(now.At(x, y)) >= sign.seen.ink(before.At(x, y)) + sign.seen.more;
    }
    most = std::max(most, float(has) / float(wide * high));
  }
};

}  // namespace

TEST(Signs, AreSeenAtOnceAndOverEverything) {
  Look look;
  look.god = true;
  look.Run({.w = 480, .h = 270, .frames = 0, .pack = PACK});
}

// Against the same wall when it is sound.
TEST(Signs, AWallThatCanBeBlownOpenIsKnownInTheDarkToo) {
  Play play;
  const char* const stops[] = {"desert", "forest", "city", "mine", "bayou"};
  size_t stop = 0;
  int step = 0;
  Engine::Image cracked;
  // In each stop the picture of the cracked wall is taken at step 12, then its tiles become plain
  // wall and are baked anew; at step 14 the same view is taken again. Then step 0 enters the next
  // stop.
  play.frame = [&](Play& p) {
    World& w = *p.world;
    if (step == 0) {
      if (stop == std::size(stops)) return Engine::Quit();
      NewFloor(w, w.run.floor, stops[stop]);
      p.EnterFloor();
    }
    const auto link = std::ranges::find_if(w.map->links, [](const Link& l) { return l.sealedShut && !l.vault; });
    ASSERT_NE(link, w.map->links.end()) << stops[stop];
    w.player.pos = link->EntryTo(link->a);
    if (step == 12) {
      cracked = Engine::Capture();
      for (const Int2 tile : link->tiles) w.map->Set(tile.x, tile.y, Tile::Wall);
      w.Emit(RebakeEvent{link->EntryTo(link->a), 4});
    }
    if (step++ < 14) return;
    const Engine::Image sound = Engine::Capture();
    const Engine::Camera& camera = Engine::TheStage().camera;
    int pale = 0;
    for (const Int2 tile : link->tiles) {
      const Vec2 low = camera.ToScreen({float(tile.x), float(tile.y)}),
                 high = camera.ToScreen({float(tile.x) + 1, float(tile.y) + 1});
      for (int y = int(low.y); y < int(high.y); y++) {
        for (int x = int(low.x); x < int(high.x); x++) {
          // Tiles count upwards and rows of a picture downwards, so y is mirrored. Sums of the
          // three channels are compared: 31 more or less in each makes 93 and counts, 30 makes 90
          // and does not.
          const Engine::Rgba a = cracked.At(x, sound.h - 1 - y), b = sound.At(x, sound.h - 1 - y);
          pale += std::abs(a.r + a.g + a.b - b.r - b.g - b.b) > 90;
        }
      }
    }
    EXPECT_GT(pale, 220) << "pixels in " << stops[stop];
    step = 0, stop++;
  };
  play.Run({.w = 480, .h = 270, .frameTime = 0.1f, .frames = 0, .pack = PACK});
}

TEST(Signs, TheRimPulsesRedWhenHealthIsLow) {
  Play play;
  int least = 255, most = 0;
  play.frame = [&](Play& p) {
    p.world->player.hp = 1;
    if (Engine::FrameNumber() < 5) return;
    const Engine::Image now = Engine::Capture();
    // A pixel near the lower left corner. Its red must stay above 20 throughout and swing by more
    // than 10, so a steady glow fails as well as one that goes out.
    const int red = Red(now.At(2, now.h - 3));
    least = std::min(least, red), most = std::max(most, red);
  };
  play.end = [&](Play&) {
    EXPECT_GT(least, 20);
    EXPECT_GT(most, least + 10);
  };
  play.Run({.frameTime = 0.1f, .frames = 40});
}

TEST(Signs, AnArrowPointsToADangerOutOfSight) {
  Play play;
  play.frame = [](Play& p) {
    p.hud->Threat(Engine::TheStage().camera.pos + Engine::Vec2{0, 20}, 0.35f);
    if (Engine::FrameNumber() < 20) return;
    const Engine::Image now = Engine::Capture();
    int red = 0;
    // A strip 12 wide and 40 high at the middle of the upper edge, from row 18 to row 57.
    for (int i = 0; i < 12 * 40; i++) red += Red(now.At(now.w / 2 - 6 + i % 12, 18 + i / 12)) > 60;
    EXPECT_GT(red, 25);
  };
  play.Run({.w = 960, .h = 540, .frames = 21, .pack = PACK});
}

// From his boots to his hat, wherever one stands. What a shot finds of a tall man ends at half his height.
TEST(Signs, AShotHitsWhomeverTheCrosshairIsOn) {
  constexpr int Sides = 4, Round = 30;  // frames for a shot
  constexpr float heights[] = {0.5f, 0.9f};
  std::vector<const Dravo::Sim::EnemyDef*> bosses;
  Play play;
  play.god = true;
  Enemy* boss = nullptr;
  Vec2 middle;
  play.frame = [&](Play& p) {
    World& w = *p.world;
    // Round 0 prepares; from then on 4 shots go to each height and 2 heights to each boss. Shot 6
    // gives (6 - 1) / 4 = 1: the first boss at 0.9, from side 6 % 4 = 2, which is at 210 degrees.
    const int shot = int(Engine::FrameNumber()) / Round, now = int(Engine::FrameNumber()) % Round;
    if (shot == 0) {  // he only looks round
      Settings::lookAhead = false;
      middle = w.map->rooms[size_t(w.map->startRoom)].center;
      for (Prop* prop : w.props) prop->dead = true;
      bosses.clear();
      for (const auto& def : Content::Enemies) {
        if (def.boss) bosses.push_back(&def);
      }
      return;
    }
    const size_t which = size_t(shot - 1) / Sides;
    if (which == bosses.size() * std::size(heights)) return Engine::Quit();
    const float height = heights[which % std::size(heights)];
    if (now == 0) {
      for (Enemy* e : w.enemies) e->dead = true;
      w.player.pos = middle + Rot({4, 0}, 30 + 90 * float(shot % Sides));
      w.player.weapons = {WeaponInst(Content::Weapon("henry"))};
      boss = SpawnEnemy(w, *bosses[which / std::size(heights)], middle, w.curRoom, 0);
    }
    boss->ails.stun = 9, boss->pos = middle;
    if (now == 8) {
      // The height counts from the lower edge of his bounds: at 0.9 the click goes just below the
      // top. The shot then has 21 frames to arrive before his health is checked.
      const Engine::Rect seen = p.hud->aimHelp.targets.back().bounds;
      ClickAt(Engine::TheStage().camera.ToScreen({seen.Centre().x, seen.y + height * seen.h}));
    }
    if (now == Round - 1) {
      EXPECT_LT(boss->hp, boss->maxHp) << boss->def->id << " at " << height << " from side " << shot % Sides;
    }
  };
  play.Run({.w = 960, .h = 540, .frames = 0, .drawEvery = 1000, .pack = PACK});
}

// A barrel stands below where one sees it, and shots fly at the height of a hand. Whoever aims at its picture still
// hits it; but not for that does a shot leave its way to an enemy, or turn to what no bullet breaks.
TEST(Signs, AShotBreaksWhatOneSeesOfAThing) {
  enum By { Pointer, Stick, Thumb };
  constexpr int Round = 50;  // frames for a shot
  constexpr Vec2 sides[] = {{3, -0.1f}, {-2.5f, 2}, {0.2f, -3}};
  const struct {
    const char* thing;
    bool foeBehind;
    bool byPointer, byStick;  // is hit
  } rows[] = {{"tnt", false, true, true},
              {"crate", false, true, true},
              {"cactus", false, false, false},
              {"tnt", true, true, false}};
  for (const By by : {Pointer, Stick, Thumb}) {
    const TouchDevice phone(by == Thumb);
    Play play;
    play.god = true;
    Prop* thing = nullptr;
    Vec2 middle, straight;
    float whole = 0;
    play.frame = [&](Play& p) {
      World& w = *p.world;
      // The first 50 frames give shot -1 and only prepare. After that three sides go to each row:
      // shot 7 is row 2, the cactus, from side 1.
      const int shot = int(Engine::FrameNumber()) / Round - 1, now = int(Engine::FrameNumber()) % Round;
      if (shot < 0) {
        Settings::lookAhead = false;
        middle = w.map->rooms[size_t(w.map->startRoom)].center;
        for (Prop* prop : w.props) prop->dead = true;
        return;
      }
      const size_t which = size_t(shot) / std::size(sides);
      if (which == std::size(rows)) return Engine::Quit();
      const auto& row = rows[which];
      const Vec2 side = sides[size_t(shot) % std::size(sides)];
      if (now == 0) {
        w.player.pos = middle + side;
        p.shown.camPos = w.player.Hand();
        w.player.weapons = {WeaponInst(Content::Weapon("st_betsy"))};  // shoots straight
        thing = AddProp(w, row.thing, middle);
        whole = thing->hp;
        // Opposite the rider, with the thing halfway between: for side (3, -0.1) he is 3 units to
        // the right and the enemy 3 to the left.
        if (row.foeBehind) SpawnEnemy(w, Content::Enemy("bandit"), middle - side, w.curRoom, 0)->ails.stun = 9;
      }
      if (now == 8) {
        const Vec2 seen = middle + Vec2{0, 0.55f};
        straight = Normalized(seen - w.player.Hand());
        const Engine::Vec2 thumb{700, 200};
        if (by == Pointer) ClickAt(Engine::TheStage().camera.ToScreen(seen));
        if (by == Stick) Engine::SendSticks({}, straight), Tap(Engine::PadButton::RightTrigger);
        // The finger has the number of the shot, and goes up again under the same number at the
        // end of the round. It is drawn 120 pixels from where it went down, straight towards the
        // thing.
        if (by == Thumb) Engine::SendTouch(shot, Engine::Phase::Began, thumb);
        if (by == Thumb) Engine::SendTouch(shot, Engine::Phase::Moved, thumb + Engine::Vec2(straight * 120));
      }
      SCOPED_TRACE(row.thing + std::string(row.foeBehind ? " before an enemy" : "") + ", by " + std::to_string(by));
      const bool hits = by == Pointer ? row.byPointer : row.byStick;
      if (now == 12 && !hits && !(by == Thumb && row.foeBehind)) {  // thumbs aim at him by themselves
        // A product above 0.9999 leaves about 0.8 degrees between the two directions. What is not
        // to be hit must not have turned the aim by more.
        EXPECT_GT(Dot(w.player.aim, straight), 0.9999f);
      }
      if (now < Round - 1) return;
      if (hits) {
        EXPECT_TRUE(thing->dead || thing->hp < whole) << "from " << side.x << ", " << side.y;
      }
      if (by == Thumb) Engine::SendTouch(shot, Engine::Phase::Ended, {});
      thing->dead = true;
      for (Enemy* e : w.enemies) e->dead = true;
    };
    play.Run({.w = 960, .h = 540, .frames = 0, .drawEvery = 1000, .pack = PACK});
  }
}
