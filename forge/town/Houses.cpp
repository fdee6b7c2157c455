#include "forge/town/Houses.h"

#include <algorithm>
#include <cmath>

#include "forge/places/PropModel.h"

namespace Forge {

using namespace Mat;

const House Houses[8] = {{"stable", Stable}, {"bank", Bank},       {"store", Store},   {"gunsmith", Gunsmith},
                         {"saloon", Saloon}, {"sheriff", Sheriff}, {"doctor", Doctor}, {"church", Church}};

using Dravo::Sim::Town::Lot;

// Of the ground that the house covers, in pixels.
static int Width(const Lot& lot) {
  return int(std::lround(2 * Tile * lot.hw));
}
static int Depth(const Lot& lot) {
  return int(std::lround(Tile * lot.deep));
}

Engine::Image Site(const Lot& lot) {
  const int width = Width(lot);
  const float half = float(width) / (2 * Tile) - 0.35f, deep = float(Depth(lot)) / Tile - 1.2f, wall = 3;
  PropModel t;
  const int bays = width > 290 ? 4 : 3, rows = 3;
  for (int row = rows; row >= 0; row--) {
    const float y = 0.7f + deep * 0.8f * float(row) / float(rows);
    for (int i = 0; i <= bays; i++) {
      const float x = -half + 0.3f + (2 * half - 0.6f) * float(i) / float(bays);
      t.Block(x, y, 0, 0.15f, 0.15f, wall, Plank).pattern = Pattern::Grain;
    }
    t.Block(0, y, wall, 2 * half - 0.4f, 0.16f, 0.16f, Plank).pattern = Pattern::Grain;
    if (row == 0) continue;  // the front gable is not built yet
    for (const float side : {-1.f, 1.f})
      t.Rod({side * (half - 0.3f), y, wall + 0.1f}, {0, y, wall + 1.7f}, 0.07f, Plank);
    t.Rod({0, y, wall}, {0, y, wall + 1.6f}, 0.06f, Plank);
  }
  const float back = 0.7f + deep * 0.8f, first = 0.7f + deep * 0.8f / float(rows);
  t.Rod({0, first - 0.3f, wall + 1.72f}, {0, back + 0.2f, wall + 1.72f}, 0.08f, Plank);
  for (const float side : {-1.f, 1.f}) {
    t.Rod({side * (half - 0.3f), 0.7f, wall + 0.08f}, {side * (half - 0.3f), back, wall + 0.08f}, 0.08f, Plank);
    t.Rod({side * (half - 0.35f), 0.68f, 0.2f}, {side * (half - 1.6f), 0.68f, wall - 0.2f}, 0.05f, Plank);
    for (float y = 0.4f; y < deep + 1; y += 1) {  // the fence
      t.Post(side * half, y, 0, 0.8f, 0.05f, Board);
      for (const float z : {0.3f, 0.62f}) t.Block(side * half, y + 0.5f, z, 0.05f, 1, 0.09f, Board);
    }
  }
  t.Courses(0, back + 0.1f, 0, 2 * half - 0.6f, 0.06f, 1.7f, Plank, 0.22f);  // the first boards of the back wall
  t.Courses(0, 0.7f + deep * 0.4f, 0, 2 * half - 0.7f, deep * 0.78f, 0.1f, Board, 0.24f);
  t.Barrel(-half + 1.2f, 1.5f, 0.1f, 0.24f, 0.6f, Plank, Iron);
  t.Crate(half - 1.4f, 1.9f, 0.1f, 0.55f, Plank, 0.2f);
  for (int i = 0; i < 5; i++)
    t.Block(half - 2.4f, 1.3f, 0.1f + 0.1f * float(i), 1.3f, 0.4f - 0.02f * float(i), 0.08f, Plank);
  for (const float x : {-0.2f, 0.2f}) t.Rod({x + 0.9f, 0.5f, 0}, {x + 0.9f, 0.68f, wall + 0.4f}, 0.035f, Bark);
  for (int i = 1; i < 12; i++)
    t.Rod({0.7f, 0.5f + 0.015f * float(i), 0.28f * float(i)}, {1.1f, 0.5f + 0.015f * float(i), 0.28f * float(i)}, 0.03f,
          Bark);
  const Framing whole = FramingFor(t);
  return Render(t, {width, whole.h - whole.pivotY + 3, 3, {}});
}

Engine::Image Staked(const Lot& lot) {
  static const int earth = Ramp("desert.wall");
  constexpr int Margin = 8, Front = 56;  // of the stakes from the sides and from the front
  const int w = Width(lot), h = Depth(lot) - Front + 2 * Margin;
  Canvas c(w, h);
  c.Fill([=](int x, int y) {  // faint rake marks
    static const int sand = Ramp("desert.ground"), stone = Ramp("desert.stone");
    const float rim = float(std::min({x, w - 1 - x, y, h - 1 - y}));
    if (rim < 5 + 15 * Noise(float(x) * 0.05f, float(y) * 0.06f, 3)) return Ink{};
    if (Hash(x / 2, y, 7) < 0.006f) return Ink{sand, 0};
    return y % 9 == 0 && Hash(x / 17, y, 2) < 0.3f ? Ink{stone, 3} : Ink{};
  });
  const auto twine = [&](int x0, int y0, int x1, int y1) {
    const int steps = std::max(std::abs(x1 - x0), std::abs(y1 - y0));
    for (int i = 0; i <= steps; i++) {
      const int x = x0 + (x1 - x0) * i / steps, y = y0 + (y1 - y0) * i / steps;
      c.Set(x + 1, y + 3, {earth, 1});
      c.Set(x, y, {Linen, i % 3 ? 4 : 2});
    }
  };
  const int left = Margin, right = w - 1 - Margin, top = Margin - 5, low = h - 1 - Margin - 5;
  twine(left, top, right, top);
  twine(left, low, right, low);
  twine(left, top, left, low);
  twine(right, top, right, low);
  twine(w / 2 - 24, low, w / 2 - 24, low - 26);  // the place of the door
  twine(w / 2 + 24, low, w / 2 + 24, low - 26);
  twine(w / 2 - 24, low - 26, w / 2 + 24, low - 26);
  return c.ToImage();
}

}  // namespace Forge
