// What has happened at the edges of a boss's ground: who drove there, what grows, what cracked, and the shade of what
// stands outside. The middle stays calm, or shots would be lost on it.
#include <algorithm>
#include <cmath>

#include "forge/places/Stage.h"
#include "forge/places/Tile.h"

namespace Forge {

namespace {

constexpr float Gauge = 13;               // from the middle of a cart's track to each of its wheels
constexpr Vec2 ShadeFalls{0.75f, 0.66f};  // away from the sun

// How much there is of something: in groups, and more towards the walls. From about 0.9 on it is worth showing.
float Much(const Stage& stage, Vec2 p, float group, int seed) {
  return stage.Outwards(p) + 0.6f * (Cloud(p, group, seed) - 0.5f);
}

// One thing in each box of so many cells, somewhere in it; `chance` is a number of its own.
struct Strewn {
  Vec2 off;  // of a place from its middle
  Vec2 at;
  float chance;
};
Strewn InBox(Vec2 p, float size, float free, int seed) {
  const Vec2 box{std::floor(p.x / size) * size, std::floor(p.y / size) * size};
  const Vec2 at = box + Vec2{free + (size - 2 * free) * Fleck(box, 1, 1, seed),
                             free + (size - 2 * free) * Fleck(box, 1, 1, seed + 1)};
  return {p - at, at, Fleck(box, 1, 1, seed + 2)};
}

// Lighter and darker ground in wide patches.
void Tones(Stage& stage, int dark, int light) {
  const auto patches = [&](float size, int seed) {
    return [&stage, size, seed](Vec2 p) {
      const float patch = 0.75f * Cloud(Turned(p, 0.5f), size, seed) + 0.25f * Cloud(Turned(p, 1), size / 5, seed);
      return 0.3f * std::clamp(2.2f * (patch - 0.5f), 0.f, 1.f) * std::clamp(1.6f * stage.Outwards(p) - 0.5f, 0.f, 1.f);
    };
  };
  stage.Wash({dark, 1}, patches(74, 61));
  stage.Wash({light, 4}, patches(58, 67));
}

void Cracks(Stage& stage, int ramp, int seed) {
  constexpr float plate = 30, widest = 1.7f;
  stage.Lay(0.5f, [&](Vec2 p) {
    const float wide = std::min(widest, 9 * (Much(stage, p, 52, seed) - 0.92f));
    if (wide <= 0) return Ink{};
    if (SlabAt(p, plate, seed).joint < wide) return Ink{ramp, 0};
    return SlabAt(p - Vec2{1.5f, 1.5f}, plate, seed).joint < wide ? Ink{ramp, 4} : Ink{};
  });
}

void Stones(Stage& stage, int ramp, int seed) {
  constexpr float box = 14, free = 5;
  stage.Lay(0.74f, [&](Vec2 p) {
    const Strewn stone = InBox(p, box, free, seed);
    if (stone.chance > 2.4f * (Much(stage, stone.at, 40, seed) - 0.86f)) return Ink{};
    const float r = 1.4f + 3 * Fleck(stone.at, 3, 3, seed + 4);
    const Vec2 flat{1, 1.35f};
    if (Length(stone.off * flat) > r) return Length((stone.off - Vec2{1.5f, 1}) * flat) < r ? Ink{ramp, 0} : Ink{};
    const float light = stone.off.x + stone.off.y;
    return Ink{ramp, light < -0.4f * r ? 4 : light < 0.5f * r ? 3 : 1};
  });
}

// Blades that lean away from each other.
void Grass(Stage& stage, int ramp, int seed) {
  constexpr float box = 13, free = 4;
  stage.Lay(0.8f, [&](Vec2 p) {
    // A blade may reach into the box above its root.
    for (const float below : {0.f, box}) {
      const Strewn tuft = InBox(p + Vec2{0, below}, box, free, seed);
      const Vec2 off = tuft.off - Vec2{0, below};
      if (tuft.chance > 2.2f * (Much(stage, tuft.at, 46, seed) - 0.86f) || off.y > 0) continue;
      for (int i = -2; i <= 2; i++) {
        const float high = 4 + 6 * Fleck(tuft.at + Vec2{float(i), 0}, 1, 1, seed + 5) - std::abs(float(i));
        const float x = 1.6f * float(i) - 0.22f * float(i) * off.y;
        if (-off.y < high && Near(off.x, x, 0.55f)) return Ink{ramp, -off.y > 0.6f * high ? 3 : i % 2 ? 1 : 2};
      }
    }
    return Ink{};
  });
}

// Rain that has not dried, with the sky in it.
void Puddles(Stage& stage, int ground, int deep, int count, int seed) {
  std::vector<std::pair<Vec2, Vec2>> all;  // where, and half of its width and depth
  for (int i = 0; i < count; i++) {
    const float a = Pi / 8 * float(2 * (8 * i / count) + 1);  // between the lamps, which stand at every eighth
    const Vec2 on{std::cos(a) * stage.Half().x, std::sin(a) * stage.Half().y};
    all.push_back({on * ((0.72f + 0.14f * Scatter(i, 2, seed)) / stage.Outwards(on)),
                   Vec2{26 + 22 * Scatter(i, 3, seed), 12 + 9 * Scatter(i, 4, seed)}});
    stage.Flood(all.back().first, all.back().second);
  }
  for (const auto& pool : all) {
    const Vec2 at = pool.first, half = pool.second;
    const auto out = [&](Vec2 p) {
      return Length({(p.x - at.x) / half.x, (p.y - at.y) / half.y}) - 1 + 0.6f * (Cloud(p, 23, seed) - 0.5f);
    };
    stage.Lay(0.72f, [&](Vec2 p) {
      return Near(p.x, at.x, 2 * half.x) && Near(p.y, at.y, 2 * half.y) ? Water(p, at, out, ground, deep, seed) : Ink{};
    });
  }
}

// A cart that came in, drove once around and left.
void Wheels(Stage& stage, int ramp, int seed) {
  std::vector<Vec2> way;
  for (const Vec2 at : {Vec2{-1, -0.5f},
                        {-0.82f, -0.3f},
                        {-0.8f, 0.3f},
                        {-0.6f, 0.72f},
                        {0, 0.82f},
                        {0.56f, 0.74f},
                        {0.8f, 0.4f},
                        {1, 0.24f}})
    way.push_back({at.x * stage.Half().x, at.y * stage.Half().y});
  const Track track(stage, way, Gauge + 6);
  stage.Lay(0.42f, [&](Vec2 p) {
    const float off = std::abs(track.At(p).aside) - Gauge;
    if (off > 5 || off < -3 || Gone(p, 0.34f, seed)) return Ink{};
    return off < 2.4f ? Ink{ramp, off < -1.4f ? 1 : 0} : off < 4 ? Ink{ramp, 4} : Ink{};
  });
}

// Out of the earth along the walls, thinner inwards, with a branch.
void Roots(Stage& stage, int ramp, int seed) {
  constexpr int count = 13, parts = 5;
  std::vector<Limb> roots;
  for (int i = 0; i < count; i++) {
    const float a = 2 * Pi * (float(i) + 0.8f * Scatter(i, 1, seed)) / count;
    const Vec2 on{std::cos(a) * stage.Half().x, std::sin(a) * stage.Half().y};
    Vec2 last = on * (1.02f / stage.Outwards(on));
    float turn = Angle(last) + Pi, wide = 4 + 3 * Scatter(i, 2, seed);
    for (int k = 0; k < parts; k++) {
      turn += 1.3f * (Scatter(i, 10 + k, seed) - 0.5f);
      const Vec2 next = last + Turned({15 + 8 * Scatter(i, 20 + k, seed), 0}, turn);
      roots.push_back({last, next, wide, wide * 0.72f});
      if (k % 2) roots.push_back({next, next + Turned({22, 0}, turn + (k > 1 ? 0.9f : -0.9f)), wide * 0.6f, 0.6f});
      last = next, wide *= 0.72f;
    }
  }
  stage.Lay(0.66f, [&](Vec2 p) {
    if (stage.Outwards(p) < 0.55f) return Ink{};
    const float d = Limbs(roots, p);
    if (d > 0) return Limbs(roots, p - Vec2{2, 2}) < 0 ? Ink{ramp, 0} : Ink{};
    return Ink{ramp, Limbs(roots, p - Vec2{-1.4f, -1.4f}) > 0 ? 3 : Fleck(p, 3, 1, seed) < 0.2f ? 1 : 2};
  });
}

// Trees outside: their crowns lie on the ground, mostly where the sun comes from.
void Crowns(Stage& stage, int dark) {
  stage.Wash({dark, 1}, [&](Vec2 p) {
    const float sunward = -(p.x * ShadeFalls.x / stage.Half().x + p.y * ShadeFalls.y / stage.Half().y);
    const float leaves = 0.4f * (Cloud(Turned(p, 0.6f), 38, 71) - 0.5f) +
                         0.2f * (Cloud(Turned(p, 1.1f), 13, 72) - 0.5f) +
                         0.12f * (Cloud(Turned(p, 0.3f), 5, 73) - 0.5f);
    return 0.24f * std::clamp((stage.Outwards(p) + 0.16f * sunward + leaves - 0.92f) / 0.08f, 0.f, 1.f);
  });
}

// Poles outside, with what is fastened across them.
void Poles(Stage& stage, int dark, float longest, float across) {
  std::vector<Limb> shade;
  for (const Vec2 at : {Vec2{-1, -0.34f}, {-0.5f, -1}, {0.36f, -1}}) {
    const Vec2 foot{at.x * stage.Half().x, at.y * stage.Half().y}, top = foot + ShadeFalls * longest;
    const Vec2 side{-ShadeFalls.y * across, ShadeFalls.x * across};
    shade.push_back({foot, top, 4, 3});
    for (const float down : {0.08f, 0.2f}) {
      const Vec2 arm = top - ShadeFalls * (longest * down);
      shade.push_back({arm - side, arm + side, 2.6f, 2.6f});
    }
  }
  stage.Wash({dark, 1}, [&](Vec2 p) { return Limbs(shade, p) < 0 ? 0.26f : 0.f; });
}

// Grass among beaten earth: most of it where nobody drills.
void ParadeGround(Stage& stage) {
  const int plant = Ramp("fort.plant");
  stage.Wash({Ramp("canyon.stone"), 2}, [](Vec2 p) { return 0.4f + 0.16f * std::round(3 * Cloud(p, 46, 5)) / 3; });
  stage.Lay(0.5f, [&](Vec2 p) {
    const float far = Length({p.x * 0.78f, p.y}) - 238;
    if (far + 130 * (Cloud(p, 30, 8) - 0.5f) + 16 * Fleck(p, 1, 5, 2) < 0) return Ink{};
    const float blade = Fleck(p + Vec2{0, 5 * Fleck({p.x, 0}, 1, 1, 3)}, 1, 5, 4);
    return blade < 0.3f ? Ink{} : Ink{plant, blade < 0.5f ? 2 : 3};
  });
}

}  // namespace

void Surround(Stage& stage, const std::string& place) {
  const Colours c(place);
  Tones(stage, c.shadow, c.ground);
  if (place == "desert") {
    Cracks(stage, c.ground, 3);
    Wheels(stage, c.ground, 4);
    Stones(stage, c.stone, 5);
  } else if (place == "canyon") {
    Cracks(stage, c.ground, 6);
    Stones(stage, c.wall, 7);
  } else if (place == "forest") {
    Roots(stage, Ramp("bark"), 8);
    Grass(stage, c.plant, 9);
    Crowns(stage, c.shadow);
  } else if (place == "bayou") {
    Roots(stage, Ramp("bark"), 11);
    Grass(stage, c.plant, 12);
    Crowns(stage, c.shadow);
  } else if (place == "plantation") {
    Grass(stage, c.plant, 13);
    Crowns(stage, c.shadow);
  } else if (place == "city") {
    Puddles(stage, c.ground, c.stone, 5, 14);
    Stones(stage, c.stone, 15);
    Poles(stage, c.shadow, 150, 26);
  } else if (place == "mine") {
    Cracks(stage, c.ground, 16);
    Stones(stage, c.wall, 17);
  } else if (place == "fort") {
    ParadeGround(stage);
    Wheels(stage, c.ground, 19);
    Grass(stage, c.plant, 20);
    Poles(stage, c.shadow, 170, 0);
  }
}

}  // namespace Forge
