// What arenas have along their walls: cart tracks, plants, cracks, puddles and shadows from outside. The middle stays
// plain, so that bullets stand out.
#include <algorithm>
#include <cmath>

#include "forge/places/ArenaFloor.h"
#include "forge/places/Tile.h"

namespace Forge {

namespace {

constexpr float Gauge = 13;                    // half the distance between the wheels of a cart
constexpr Vec2 ShadowDirection{0.75f, 0.66f};  // away from the sun

// A density for scattered things, which come in groups and mostly near the walls. Show them above about 0.9.
float Density(const ArenaFloor& floor, Vec2 p, float group, int seed) {
  return floor.WallProximity(p) + 0.6f * (CloudNoise(p, group, seed) - 0.5f);
}

// Jittered grid: each box of `size` pixels holds one thing at a random place.
struct Scattered {
  Vec2 offset;  // from its middle to the pixel
  Vec2 at;
  float chance;
};
Scattered ScatteredAt(Vec2 p, float size, float free, int seed) {
  const Vec2 box{std::floor(p.x / size) * size, std::floor(p.y / size) * size};
  const Vec2 at = box + Vec2{free + (size - 2 * free) * BlockNoise(box, 1, 1, seed),
                             free + (size - 2 * free) * BlockNoise(box, 1, 1, seed + 1)};
  return {p - at, at, BlockNoise(box, 1, 1, seed + 2)};
}

// Large lighter and darker patches.
void Tones(ArenaFloor& floor, int dark, int light) {
  const auto patches = [&](float size, int seed) {
    return [&floor, size, seed](Vec2 p) {
      const float patch =
          0.75f * CloudNoise(Rotated(p, 0.5f), size, seed) + 0.25f * CloudNoise(Rotated(p, 1), size / 5, seed);
      return 0.3f * std::clamp(2.2f * (patch - 0.5f), 0.f, 1.f) *
             std::clamp(1.6f * floor.WallProximity(p) - 0.5f, 0.f, 1.f);
    };
  };
  floor.Tint({dark, 1}, patches(74, 61));
  floor.Tint({light, 4}, patches(58, 67));
}

void Cracks(ArenaFloor& floor, int ramp, int seed) {
  constexpr float plate = 30, widest = 1.7f;
  floor.Paint(0.5f, [&](Vec2 p) {
    const float wide = std::min(widest, 9 * (Density(floor, p, 52, seed) - 0.92f));
    if (wide <= 0) return Ink{};
    if (SlabAt(p, plate, seed).border < wide) return Ink{ramp, 0};
    return SlabAt(p - Vec2{1.5f, 1.5f}, plate, seed).border < wide ? Ink{ramp, 4} : Ink{};
  });
}

void Stones(ArenaFloor& floor, int ramp, int seed) {
  constexpr float box = 14, free = 5;
  floor.Paint(0.74f, [&](Vec2 p) {
    const Scattered stone = ScatteredAt(p, box, free, seed);
    if (stone.chance > 2.4f * (Density(floor, stone.at, 40, seed) - 0.86f)) return Ink{};
    const float r = 1.4f + 3 * BlockNoise(stone.at, 3, 3, seed + 4);
    const Vec2 flat{1, 1.35f};
    if (Length(stone.offset * flat) > r)
      return Length((stone.offset - Vec2{1.5f, 1}) * flat) < r ? Ink{ramp, 0} : Ink{};
    const float light = stone.offset.x + stone.offset.y;
    return Ink{ramp, light < -0.4f * r ? 4 : light < 0.5f * r ? 3 : 1};
  });
}

// Blades that lean away from each other.
void Grass(ArenaFloor& floor, int ramp, int seed) {
  constexpr float box = 13, free = 4;
  floor.Paint(0.8f, [&](Vec2 p) {
    // A blade of grass can reach into the box above its own.
    for (const float below : {0.f, box}) {
      const Scattered tuft = ScatteredAt(p + Vec2{0, below}, box, free, seed);
      const Vec2 off = tuft.offset - Vec2{0, below};
      if (tuft.chance > 2.2f * (Density(floor, tuft.at, 46, seed) - 0.86f) || off.y > 0) continue;
      for (int i = -2; i <= 2; i++) {
        const float high = 4 + 6 * BlockNoise(tuft.at + Vec2{float(i), 0}, 1, 1, seed + 5) - std::abs(float(i));
        const float x = 1.6f * float(i) - 0.22f * float(i) * off.y;
        if (-off.y < high && Near(off.x, x, 0.55f)) return Ink{ramp, -off.y > 0.6f * high ? 3 : i % 2 ? 1 : 2};
      }
    }
    return Ink{};
  });
}

// Puddles that reflect the sky.
void Puddles(ArenaFloor& floor, int ground, int deep, int count, int seed) {
  std::vector<std::pair<Vec2, Vec2>> all;  // the middle and half the size of each
  for (int i = 0; i < count; i++) {
    // Between the lamps, which stand at every eighth of the circle.
    const float a = Pi / 8 * float(2 * (8 * i / count) + 1);
    const Vec2 on{std::cos(a) * floor.Half().x, std::sin(a) * floor.Half().y};
    all.push_back({on * ((0.72f + 0.14f * Hash(i, 2, seed)) / floor.WallProximity(on)),
                   Vec2{26 + 22 * Hash(i, 3, seed), 12 + 9 * Hash(i, 4, seed)}});
    floor.AddPool(all.back().first, all.back().second);
  }
  for (const auto& pool : all) {
    const Vec2 at = pool.first, half = pool.second;
    const auto out = [&](Vec2 p) {
      return Length({(p.x - at.x) / half.x, (p.y - at.y) / half.y}) - 1 + 0.6f * (CloudNoise(p, 23, seed) - 0.5f);
    };
    floor.Paint(0.72f, [&](Vec2 p) {
      return Near(p.x, at.x, 2 * half.x) && Near(p.y, at.y, 2 * half.y) ? ShallowWater(p, at, out, ground, deep, seed)
                                                                        : Ink{};
    });
  }
}

// The tracks of a cart that drove around the room once.
void Wheels(ArenaFloor& floor, int ramp, int seed) {
  std::vector<Vec2> way;
  for (const Vec2 at : {Vec2{-1, -0.5f},
                        {-0.82f, -0.3f},
                        {-0.8f, 0.3f},
                        {-0.6f, 0.72f},
                        {0, 0.82f},
                        {0.56f, 0.74f},
                        {0.8f, 0.4f},
                        {1, 0.24f}})
    way.push_back({at.x * floor.Half().x, at.y * floor.Half().y});
  const Path track(floor, way, Gauge + 6);
  floor.Paint(0.42f, [&](Vec2 p) {
    const float off = std::abs(track.At(p).offset) - Gauge;
    if (off > 5 || off < -3 || WornAway(p, 0.34f, seed)) return Ink{};
    return off < 2.4f ? Ink{ramp, off < -1.4f ? 1 : 0} : off < 4 ? Ink{ramp, 4} : Ink{};
  });
}

// Roots that grow in from the walls, taper off and have one branch.
void Roots(ArenaFloor& floor, int ramp, int seed) {
  constexpr int count = 13, parts = 5;
  std::vector<TaperedLine> roots;
  for (int i = 0; i < count; i++) {
    const float a = 2 * Pi * (float(i) + 0.8f * Hash(i, 1, seed)) / count;
    const Vec2 on{std::cos(a) * floor.Half().x, std::sin(a) * floor.Half().y};
    Vec2 last = on * (1.02f / floor.WallProximity(on));
    float turn = Angle(last) + Pi, wide = 4 + 3 * Hash(i, 2, seed);
    for (int k = 0; k < parts; k++) {
      turn += 1.3f * (Hash(i, 10 + k, seed) - 0.5f);
      const Vec2 next = last + Rotated({15 + 8 * Hash(i, 20 + k, seed), 0}, turn);
      roots.push_back({last, next, wide, wide * 0.72f});
      if (k % 2) roots.push_back({next, next + Rotated({22, 0}, turn + (k > 1 ? 0.9f : -0.9f)), wide * 0.6f, 0.6f});
      last = next, wide *= 0.72f;
    }
  }
  floor.Paint(0.66f, [&](Vec2 p) {
    if (floor.WallProximity(p) < 0.55f) return Ink{};
    const float d = DistanceToLines(roots, p);
    if (d > 0) return DistanceToLines(roots, p - Vec2{2, 2}) < 0 ? Ink{ramp, 0} : Ink{};
    return Ink{ramp, DistanceToLines(roots, p - Vec2{-1.4f, -1.4f}) > 0 ? 3 : BlockNoise(p, 3, 1, seed) < 0.2f ? 1 : 2};
  });
}

// Shadows of treetops outside, mostly on the side of the sun.
void Crowns(ArenaFloor& floor, int dark) {
  floor.Tint({dark, 1}, [&](Vec2 p) {
    const float sunward = -(p.x * ShadowDirection.x / floor.Half().x + p.y * ShadowDirection.y / floor.Half().y);
    const float leaves = 0.4f * (CloudNoise(Rotated(p, 0.6f), 38, 71) - 0.5f) +
                         0.2f * (CloudNoise(Rotated(p, 1.1f), 13, 72) - 0.5f) +
                         0.12f * (CloudNoise(Rotated(p, 0.3f), 5, 73) - 0.5f);
    return 0.24f * std::clamp((floor.WallProximity(p) + 0.16f * sunward + leaves - 0.92f) / 0.08f, 0.f, 1.f);
  });
}

// Shadows of poles outside.
void Poles(ArenaFloor& floor, int dark, float longest, float across) {
  std::vector<TaperedLine> shade;
  for (const Vec2 at : {Vec2{-1, -0.34f}, {-0.5f, -1}, {0.36f, -1}}) {
    const Vec2 foot{at.x * floor.Half().x, at.y * floor.Half().y}, top = foot + ShadowDirection * longest;
    const Vec2 side{-ShadowDirection.y * across, ShadowDirection.x * across};
    shade.push_back({foot, top, 4, 3});
    for (const float down : {0.08f, 0.2f}) {
      const Vec2 arm = top - ShadowDirection * (longest * down);
      shade.push_back({arm - side, arm + side, 2.6f, 2.6f});
    }
  }
  floor.Tint({dark, 1}, [&](Vec2 p) { return DistanceToLines(shade, p) < 0 ? 0.26f : 0.f; });
}

// Grass that grows where no soldiers drill.
void ParadeGround(ArenaFloor& floor) {
  const int plant = Ramp("fort.plant");
  floor.Tint({Ramp("canyon.stone"), 2}, [](Vec2 p) { return 0.4f + 0.16f * std::round(3 * CloudNoise(p, 46, 5)) / 3; });
  floor.Paint(0.5f, [&](Vec2 p) {
    const float far = Length({p.x * 0.78f, p.y}) - 238;
    if (far + 130 * (CloudNoise(p, 30, 8) - 0.5f) + 16 * BlockNoise(p, 1, 5, 2) < 0) return Ink{};
    const float blade = BlockNoise(p + Vec2{0, 5 * BlockNoise({p.x, 0}, 1, 1, 3)}, 1, 5, 4);
    return blade < 0.3f ? Ink{} : Ink{plant, blade < 0.5f ? 2 : 3};
  });
}

}  // namespace

void PaintSurroundings(ArenaFloor& floor, const std::string& place) {
  const PlaceRamps c(place);
  Tones(floor, c.shadow, c.ground);
  if (place == "desert") {
    Cracks(floor, c.ground, 3);
    Wheels(floor, c.ground, 4);
    Stones(floor, c.stone, 5);
  } else if (place == "canyon") {
    Cracks(floor, c.ground, 6);
    Stones(floor, c.wall, 7);
  } else if (place == "forest") {
    Roots(floor, Ramp("bark"), 8);
    Grass(floor, c.plant, 9);
    Crowns(floor, c.shadow);
  } else if (place == "bayou") {
    Roots(floor, Ramp("bark"), 11);
    Grass(floor, c.plant, 12);
    Crowns(floor, c.shadow);
  } else if (place == "plantation") {
    Grass(floor, c.plant, 13);
    Crowns(floor, c.shadow);
  } else if (place == "city") {
    Puddles(floor, c.ground, c.stone, 5, 14);
    Stones(floor, c.stone, 15);
    Poles(floor, c.shadow, 150, 26);
  } else if (place == "mine") {
    Cracks(floor, c.ground, 16);
    Stones(floor, c.wall, 17);
  } else if (place == "fort") {
    ParadeGround(floor);
    Wheels(floor, c.ground, 19);
    Grass(floor, c.plant, 20);
    Poles(floor, c.shadow, 170, 0);
  }
}

}  // namespace Forge
