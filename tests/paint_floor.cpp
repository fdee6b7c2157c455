#include <cstdio>
#include <cstdlib>
#include <functional>

#include "engine/Image.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Hazard.h"
#include "sim/state/Npc.h"
#include "sim/state/Pickup.h"
#include "sim/state/Player.h"
#include "sim/state/Prop.h"
#include "sim/state/Terrain.h"
#include "tests/sim/RealFloors.h"
#include "tests/sim/Resources.h"

// Paints a whole floor with everything on it, in plain shapes: paint_floor STOP SEED FILE.png [ROOM]
// With a room's number only that room, larger.
// STOP is a stop's key, "tutorial" or "hub". Red ground cannot be walked to.
using namespace Dravo::Sim;
using Engine::Rgba;

static int Scale = 10;  // of a tile

namespace {

struct Painter {
  Engine::Image image;
  int h;

  explicit Painter(const FloorMap& map) : image(map.w * Scale, map.h * Scale, {14, 12, 16, 255}), h(map.h) {}

  void Box(Vec2 at, Vec2 half, Rgba color, bool filled = true) {
    const int x0 = FloorInt((at.x - half.x) * float(Scale)), x1 = CeilInt((at.x + half.x) * Scale) - 1;
    const int y0 = FloorInt((float(h) - at.y - half.y) * Scale), y1 = CeilInt((float(h) - at.y + half.y) * Scale) - 1;
    for (int y = y0; y <= y1; ++y) {
      for (int x = x0; x <= x1; ++x) {
        if (image.Inside(x, y) && (filled || x == x0 || x == x1 || y == y0 || y == y1)) image.At(x, y) = color;
      }
    }
  }
  void Disc(Vec2 at, float r, Rgba color) {
    for (float y = -r; y <= r; y += 0.5f / float(Scale)) {
      for (float x = -r; x <= r; x += 0.5f / float(Scale)) {
        if (x * x + y * y <= r * r) Box(at + Vec2{x, y}, {0.4f / float(Scale), 0.4f / float(Scale)}, color);
      }
    }
  }
  Engine::Image Cut(IntRect tiles) const {
    Engine::Image part(tiles.w * Scale, tiles.h * Scale);
    const int x0 = tiles.x * Scale, y0 = (h - tiles.y - tiles.h) * Scale;
    for (int y = 0; y < part.h; ++y) {
      for (int x = 0; x < part.w; ++x) {
        if (image.Inside(x0 + x, y0 + y)) part.At(x, y) = image.At(x0 + x, y0 + y);
      }
    }
    return part;
  }
  void Tile(int x, int y, Rgba color) { Box({float(x) + 0.5f, float(y) + 0.5f}, {0.5f, 0.5f}, color); }
};

// One colour for each kind of prop, the same in every picture.
Rgba ColorOf(Id art) {
  const size_t hash = std::hash<std::string_view>{}(art)*0x9E3779B97F4A7C15u;
  const auto part = [&](int shift) { return uint8_t(70 + (hash >> shift) % 150); };
  return {part(8), part(24), part(40), 255};
}

Rgba ColorOf(const Hazard& h) {
  switch (h.kind) {
    case HazardKind::Water:
      return h.deep ? Rgba{24, 52, 110, 255} : Rgba{84, 140, 190, 255};
    case HazardKind::Pit:
      return {0, 0, 0, 255};
    case HazardKind::Fire:
      return {255, 120, 20, 255};
    default:
      return {200, 170, 60, 255};
  }
}

Rgba Ground(const Room* room) {
  if (!room) return {150, 132, 104, 255};
  switch (room->type) {
    case RoomType::Start:
      return {130, 170, 110, 255};
    case RoomType::Treasure:
      return {210, 186, 96, 255};
    case RoomType::Shop:
      return {150, 160, 190, 255};
    case RoomType::Encounter:
      return {176, 150, 196, 255};
    case RoomType::Boss:
      return {206, 140, 116, 255};
    case RoomType::Secret:
      return {120, 120, 130, 255};
    default:
      return {190, 168, 130, 255};
  }
}

void PaintGround(Painter& paint, World& w) {
  const Test::WalkableArea walkable(w, 0.36f);
  for (int y = 0; y < w.map->h; ++y) {
    for (int x = 0; x < w.map->w; ++x) {
      const Tile tile = w.map->Get(x, y);
      const Vec2 middle{float(x) + 0.5f, float(y) + 0.5f};
      const int id = w.map->RoomAt(middle);
      if (tile == Tile::Wall) paint.Tile(x, y, {70, 58, 52, 255});
      if (tile == Tile::Cracked) paint.Tile(x, y, {220, 60, 160, 255});
      if (tile != Tile::Floor) continue;
      Rgba ground = Ground(id < 0 ? nullptr : &w.map->rooms[size_t(id)]);
      if (!walkable.Reaches(middle, 0.9f)) ground = {uint8_t(ground.r / 2 + 110), ground.g, ground.b, 255};
      if ((x + y) % 2) ground = {uint8_t(ground.r - 6), uint8_t(ground.g - 6), uint8_t(ground.b - 6), 255};
      paint.Tile(x, y, ground);
    }
  }
}

void PaintThings(Painter& paint, const World& w) {
  for (const Hazard* h : w.hazards) {
    if (h->kind == HazardKind::Water || h->kind == HazardKind::Pit) {
      paint.Box(h->pos, {0.5f, 0.5f}, ColorOf(*h));
    } else {
      paint.Disc(h->pos, h->r, ColorOf(*h));
    }
  }
  for (const auto& [key, art] : w.terrain->railTiles) {
    paint.Box({float(key % w.map->w) + 0.5f, float(key / w.map->w) + 0.5f}, {0.3f, 0.3f}, {60, 60, 70, 255}, false);
  }
  for (const Prop* prop : w.props) {
    paint.Box(prop->pos, prop->half, ColorOf(prop->art));
    if (prop->blocksMove) paint.Box(prop->pos, prop->half, {20, 16, 16, 255}, false);
  }
  for (const Chest* c : w.chests) paint.Box(c->pos, {0.45f, 0.3f}, {255, 200, 0, 255});
  for (const Pickup* k : w.pickups) {
    paint.Disc(k->pos, 0.22f, k->kind == PickupKind::Item ? Rgba{255, 255, 255, 255} : Rgba{255, 240, 80, 255});
  }
  for (const Npc* n : w.npcs) paint.Disc(n->pos, 0.35f, {255, 40, 200, 255});
  paint.Disc(w.player.pos, 0.35f, {20, 230, 60, 255});
}

}  // namespace

int main(int argc, char** argv) {
  if (argc != 4 && argc != 5) {
    std::fprintf(stderr, "paint_floor STOP SEED FILE.png [ROOM]\n");
    return 2;
  }
  if (argc == 5) Scale = 40;
  BuildContent();
  const std::string stop = argv[1];
  const uint64_t seed = std::strtoull(argv[2], nullptr, 10);
  const bool fixed = stop == "tutorial" || stop == "hub";
  const std::unique_ptr<World> w =
      fixed ? std::make_unique<World>(World::Start{.seed = seed, .tutorial = stop == "tutorial", .town = stop == "hub"})
            : Test::StopWorld(stop, seed);
  Painter paint(*w->map);
  PaintGround(paint, *w);
  PaintThings(paint, *w);
  for (const Room& room : w->map->rooms) {
    std::printf("%2d  (%3.0f, %3.0f)  type %d  %s\n", room.id, double(room.center.x), double(room.center.y),
                int(room.type), std::string(room.EncounterName()).c_str());
  }
  if (argc == 5) {
    const IntRect& r = w->map->rooms.at(size_t(std::atoi(argv[4]))).cellRect;
    paint.image = paint.Cut({r.x - 3, r.y - 3, r.w + 6, r.h + 6});
  }
  if (Engine::SavePng(paint.image, argv[3])) return 0;
  std::fprintf(stderr, "%s cannot be written.\n", argv[3]);
  return 1;
}
