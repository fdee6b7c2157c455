#include <algorithm>
#include <cstdlib>
#include <string>
#include <utility>
#include <vector>

#include "sim/world/FloorMap.h"
#include "sim/world/Hazard.h"
#include "sim/world/Player.h"
#include "sim/world/World.h"
#include "tests/view/Play.h"
#include "view/world/WorldView.h"

using namespace Dravo::View;

// What the game tells without words. Each sign is looked for in the finished picture, in a bright place and in a dark
// one, while the rules stand still. With CINDERWAKE_PICTURES=FOLDER every frame that was looked at is saved.
namespace {

struct Field {
  WorldView& view;
  World& w;
  Vec2 at;  // open ground

  Hazard& Burns(Vec2 off, float left) const {
    Hazard& fire = *w.LayHazard(Dravo::Sim::HazardKind::Fire, at + off, 0.5f, left);
    fire.t = 1;
    return fire;
  }
};

// How much a pixel has of a colour, of 255.
int Gold(Engine::Rgba c) {
  return std::min<int>(c.r, c.g) - c.b;
}

struct Sign {
  const char* name;
  void (*happens)(const Field& f);
  int (*ink)(Engine::Rgba);
  int more;            // of it than there was before
  Engine::Rect where;  // from the place, in units
  float share;         // of the pixels there
  int from = 1;        // frame after it happened
  int within = 1;      // so many frames: what blinks is to be seen in one of them
};

const std::vector<Sign> Signs{
    {"a patch of fire burns", [](const Field& f) { f.Burns({}, 3); }, Gold, 60, {-0.3f, -0.3f, 0.6f, 0.6f}, 0.4f},
};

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
      world->NewFloor(world->run.floor, stops.back());
      EnterFloor();
      next = 0, settling = Settles;
    }
    if (settling-- > 0) return GameRoot::Frame();
    const Sign& sign = Signs[next];
    if (shown == 1) before = Engine::Capture();
    if (shown > 1) Judge(sign, shown - 1);
    if (shown == sign.from + sign.within) {
      EXPECT_GE(most, sign.share) << sign.name << ", " << stops.back();
      shown = 0, most = 0;
      if (++next == Signs.size()) return stops.pop_back();
    }
    const Field field{*view, *world, Place()};
    if (shown == 0) Clean(field.at);
    if (shown == 1) Signs[next].happens(field);
    std::vector<SimEvent> events;
    events.swap(world->events);
    for (const SimEvent& e : events) Happened(e);
    Engine::Camera& camera = Engine::TheStage().camera;
    camera.pos = field.at, camera.half = float(Engine::TheScreen().h) / 2 / PerUnit;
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
        for (int i = 0; i < 9 * 7; i++) {
          open &= !world->SolidAt(at + Vec2{float(i % 9) - 4, float(i / 9) - 3});
        }
        if (open) return at;
      }
    }
    ADD_FAILURE() << "there is no open floor";
    return {};
  }

  void Clean(Vec2 at) {
    world->enemies.clear();
    world->bullets.clear();
    world->hazards.clear();
    world->bombs.clear();
    world->props.clear();
    world->pickups.clear();
    world->boss = nullptr;
    world->player.pos = at - Vec2{4, 0};
    world->curRoom = world->map->RoomAt(at);
    world->map->rooms[size_t(world->curRoom)].visited = true;
    hud->Show(false);
    view->Bind(*world);
  }

  void Judge(const Sign& sign, int number) {
    const Engine::Image now = Engine::Capture();
    if (folder) {
      Engine::SavePng(now, std::string(folder) + "/" + stops.back() + " " + sign.name + " " +
                               std::to_string(number + 100) + ".png");
    }
    if (number < sign.from) return;
    const int x0 = now.w / 2 + int(PerUnit * sign.where.x), y1 = now.h / 2 - int(PerUnit * sign.where.y);
    const int wide = int(PerUnit * sign.where.w), high = int(PerUnit * sign.where.h);
    int has = 0;
    for (int y = y1 - high; y < y1; y++) {
      for (int x = x0; x < x0 + wide; x++) has += sign.ink(now.At(x, y)) >= sign.ink(before.At(x, y)) + sign.more;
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
