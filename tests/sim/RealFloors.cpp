/*
 * Makes real floors for tests and finds out where a body can walk on them. StopWorld builds a
 * world at a stop, and WalkableArea floods it once from the player's place, on a grid finer than
 * the tiles. Both forms of Reaches only read that result, so an area must be made anew after
 * anything on the floor changes.
 */
#include <cstdlib>

#include "RealFloors.h"
#include "TestFloor.h"
#include "sim/content/BiomeDef.h"
#include "sim/content/Content.h"
#include "sim/floors/Setup.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Player.h"
#include "sim/state/RunState.h"
#include "sim/state/Terrain.h"

namespace Dravo::Sim::Test {

uint64_t Seeds(uint64_t n) {
  const char* wanted = std::getenv("FLOOR_SEEDS");
  // Text that is no number gives 0, and then a test tries no seeds at all.
  return wanted ? std::strtoull(wanted, nullptr, 10) : n;
}

std::unique_ptr<World> StopWorld(std::string_view biomeKey, uint64_t seed) {
  const BiomeDef& stop = Content::BiomeByKey(biomeKey);
  World::Start start;
  start.seed = seed;
  // Only something to start with: NewFloor below puts the real floor in its place.
  start.floor = SmallFloor();
  auto world = std::make_unique<World>(std::move(start));
  world->run.encChance = 100;
  NewFloor(*world, stop.stage, stop.key);
  return world;
}

bool Fits(World& w, Vec2 at, float clearance) {
  const float r = w.player.r + clearance;
  // CutsOff reads the outline, so that has to match the present walls first.
  w.terrain->outline.Refresh(w);
  return !w.Blocked(at, r) && !w.terrain->outline.CutsOff(at, r);
}

WalkableArea::WalkableArea(World& w, float radius)
    : width(int(float(w.map->w) / Step)), height(int(float(w.map->h) / Step)) {
  reached.assign(size_t(width) * size_t(height), 0);
  const auto at = [](Int2 c) { return Vec2{(float(c.x) + 0.5f) * Step, (float(c.y) + 0.5f) * Step}; };
  const Vec2 from = w.ClosestFree(w.player.pos, radius);
  std::vector<Int2> open{{FloorInt(from.x / Step), FloorInt(from.y / Step)}};
  reached[size_t(open[0].x + open[0].y * width)] = 1;
  // The list grows while it is read, hence the index: push_back may move the elements.
  for (size_t i = 0; i < open.size(); ++i) {
    for (const Int2 d : {Int2{1, 0}, Int2{-1, 0}, Int2{0, 1}, Int2{0, -1}}) {
      const Int2 c = open[i] + d;
      uint8_t& mark = reached[size_t(c.x + c.y * width)];
      if (mark) continue;
      // Blocked cells get a mark, too, so that no cell is tested twice.
      mark = w.Blocked(at(c), radius) ? 2 : 1;
      if (mark == 1) open.push_back(c);
    }
  }
}

bool WalkableArea::Reaches(Vec2 p, float within) const {
  // Rounded up so as to miss no cell: 0.4 is 1.6 cells, so it looks two cells each way, and the
  // distance below decides.
  const int n = CeilInt(within / Step);
  const int cx = FloorInt(p.x / Step), cy = FloorInt(p.y / Step);
  for (int y = cy - n; y <= cy + n; ++y) {
    for (int x = cx - n; x <= cx + n; ++x) {
      if (x < 0 || y < 0 || x >= width || y >= height || reached[size_t(x + y * width)] != 1) continue;
      if (Dist({(float(x) + 0.5f) * Step, (float(y) + 0.5f) * Step}, p) <= within) return true;
    }
  }
  return false;
}

bool WalkableArea::Reaches(const Room& room) const {
  int tiles = 0;
  for (int y = room.rect.y; y < room.rect.y + room.rect.h; ++y) {
    for (int x = room.rect.x; x < room.rect.x + room.rect.w; ++x) {
      const Vec2 p{float(x) + 0.5f, float(y) + 0.5f};
      tiles += room.Contains(p) && Reaches(p, Step);
    }
  }
  // More than a third of the room's area: a room of 90 tiles needs 31.
  return 3 * tiles > room.area;
}

}  // namespace Dravo::Sim::Test
