// Places under the sky: sand, red rock, woods, swamp and lawn.
#include <algorithm>
#include <cmath>

#include "forge/places/Tile.h"

namespace Forge {

namespace {

constexpr float Round = 6.2832f / 32;  // of an angle for each cell: comes round with the tile

float Wave(int along, float size, float phase = 0) {
  return size * std::sin(float(along) * Round + phase);
}

// Slabs of rock on top of a wall, lit at the upper left.
Paint Slabs(int ramp, int plain, int seed) {
  return [=](int x, int y) {
    const Patch p = Split(x, y, 2, 3, seed, 0.7f);
    int step = plain;
    if (p.dx + p.dy < -5) step++;
    if (Scatter(p.id, 0, 4) > 0.75f) step--;
    return Ink{ramp, p.joint < 1.1f ? 0 : step};
  };
}

}  // namespace

Look Desert() {
  const Colours c("desert");
  const auto sand = [](int x, int y) {
    const int step = Grain(x / 2, y, 1, 0.07f, 0.06f);
    const float ripple = std::fmod(float(y) + Wave(x, 1.6f) + 64, 8.f);
    return ripple < 1 && Soft(float(x), float(y), 8, 8, 3) > 0.62f ? 3 : step;
  };
  Look look;
  look.floors = {
      [=](int x, int y) {
        return Ink{c.ground, sand(x, y)};
      },
      [=](int x, int y) {
        const float crest = std::fmod(float(y) + Wave(x, 2) + 64, 8.f);
        const bool blown = Soft(float(x), float(y), 8, 8, 4) * Inside(x, y) > 0.3f;
        return Ink{c.ground, !blown ? sand(x, y) : crest < 1 ? 1 : crest < 2.4f ? 3 : 2};
      },
      [=](int x, int y) {
        return Ink{c.ground, Pebbles(x, y, 6, 8, 3, sand(x, y))};
      },
      [=](int x, int y) {
        const Patch p = Split(x, y, 4, 4, 21);
        return Ink{c.ground, Inside(x, y, 12) < 0.55f ? sand(x, y) : p.joint < 1 ? 1 : 2 + (p.dx + p.dy < -4)};
      },
      [=](int x, int y) {
        const float u = float(x) - 16, v = float(y) - 16 + u * 0.5f, d = std::hypot(u / 12, v / 6);
        return Ink{c.ground, d > 1 ? sand(x, y) : v < -2 && d > 0.72f ? 3 : v > 2 && d > 0.8f ? 1 : 2};
      },
      [=](int x, int y) {
        return Ink{c.ground, Prints(x, y, 4, 3, true, sand(x, y))};
      },
  };
  look.top = Slabs(c.wall, 2, 31);
  look.face = [=](int x, int y) {
    const Stone s = Masonry(x, y, {8, 9, 7, 8}, 16, 9, 41);
    int step = 2 - (Scatter(s.id, 0, 9) < 0.3f) + (s.up == 0);
    if (s.right == 0) step = 1;
    if (s.down == 0) step = 0;
    return Ink{c.wall, step};
  };
  look.faces[1] = [=](Canvas& t) {
    t.Fill([&](int x, int y) {
      const float reach = 10 + 13 * Soft(float(x), 0, 4, 32, 5) * Inside(x, 16, 6);
      return y >= 8 && float(y) < reach ? Ink{c.ground, Scatter(x, y, 2) < 0.25f ? 0 : 1} : Ink{};
    });
  };
  look.faces[2] = [=](Canvas& t) {
    t.Box(10, 10, 12, 7, {c.wall, 0});
    t.Box(11, 16, 10, 1, {c.wall, 3});
    t.Box(14, 20, 7, 4, {c.wall, 3});
    t.Box(14, 24, 8, 1, {c.wall, 0});
  };
  look.faces[4] = [=](Canvas& t) {
    const int bone = Ramp("bone");
    t.Box(9, 9, 14, 10, {c.wall, 0});
    t.Oval(16, 13, 4.4f, 3.8f, {bone, 3});
    t.Box(14, 16, 4, 2, {bone, 2});
    t.Box(13, 13, 2, 2, {c.wall, 0});
    t.Box(17, 13, 2, 2, {c.wall, 0});
  };
  look.faces[5] = [=](Canvas& t) {
    for (int y = 6; y < 23; y++) {
      const int x = 15 + int(Wave(y * 3, 3));
      t.Box(x, y, y < 14 ? 3 : 2, 1, {c.stone, 3});
      t.Put(x + (y < 14 ? 3 : 2), y, {c.stone, 0});
      if (y % 5 == 0) t.Line(float(x), float(y), float(x) + (y % 2 ? 6.f : -5.f), float(y) + 4, {c.stone, 2}, 0.8f);
    }
  };
  look.faces[7] = [=](Canvas& t) {
    for (int i = 0; i < 4; i++) t.Box(9 + i * 3, 11, 1, 7, {c.wall, 4});
    t.Line(7, 17, 20, 12, {c.wall, 4}, 1);
  };
  return look;
}

Look Canyon() {
  const Colours c("canyon");
  const auto dust = [](int x, int y) {
    const int step = Grain(x / 3, y, 1, 0.06f, 0.06f);
    const float bed = std::fmod(float(y) + Wave(x, 1.2f, 1) + 64, 16.f);
    return bed < 1 && Soft(float(x), float(y), 8, 8, 3) > 0.4f ? 1 : step;
  };
  Look look;
  look.floors = {
      [=](int x, int y) {
        return Ink{c.ground, dust(x, y)};
      },
      [=](int x, int y) {
        const Patch p = Split(x, y, 2, 3, 7);
        const bool crack = p.joint < 1.1f && Inside(x, y, 8) > 0.3f && Soft(float(x), float(y), 8, 8, 3) > 0.3f;
        return Ink{c.ground, crack ? 1 - (Scatter(x, y, 3) < 0.2f) : dust(x, y)};
      },
      [=](int x, int y) {
        return Ink{c.ground, Pebbles(x, y, 6, 4, 3, dust(x, y))};
      },
      [=](int x, int y) {
        const float n = Soft(float(x), float(y), 16, 4, 12) * Inside(x, y, 8);
        return Ink{c.ground, n > 0.56f && (x + y) % 2 ? 3 : dust(x, y)};
      },
      [=](int x, int y) {
        return Ink{c.ground, Prints(x, y, 4, 6, true, dust(x, y))};
      },
      [=](int x, int y) {
        const bool gravel = Scatter(x / 2, y / 2, 9) < 0.3f * Inside(x, y, 10);
        return Ink{c.ground, !gravel ? dust(x, y) : (x + y) % 2 ? 3 : y % 2 ? 1 : 4};
      },
  };
  look.top = Slabs(c.wall, 1, 31);
  look.face = [=](int x, int y) {
    // Level bands that run on from tile to tile; 9 is the cream one.
    constexpr int bands[32] = {3, 3, 3, 3, 2, 2, 2, 2, 0, 9, 9, 9, 9, 1, 2, 2,
                               2, 2, 2, 0, 3, 3, 3, 2, 1, 1, 1, 1, 1, 0, 1, 1};
    const int row = std::clamp(int(float(y) + Wave(x, 1)), 0, 31), band = bands[row];
    if (band == 9) return Ink{c.stone, row == 9 ? 4 : row == 12 ? 2 : 3};
    const int crack = int(Soft(0, float(row / 10 * 9), 4, 4, 8) * 30);
    return Ink{c.wall, x == crack || x == (crack + 17) % 32 ? std::max(0, band - 1) : band};
  };
  look.faces[1] = [=](Canvas& t) {
    for (int y = 7; y < 25; y++) t.Box(15 + int(Wave(y * 4, 2)) + y / 8, y, y % 7 < 4 ? 2 : 1, 1, {c.wall, 0});
  };
  look.faces[3] = [=](Canvas& t) {
    t.Box(7, 19, 18, 2, {c.stone, 3});
    t.Box(7, 21, 18, 1, {c.wall, 0});
    for (int i = 0; i < 11; i++) {
      const float x = 9 + float(i) * 1.3f;
      t.Line(x, 19, x + float(i % 5) - 2, 14 + float(i * 3 % 4), {c.plant, 2 + i % 3}, 1);
    }
  };
  look.faces[4] = [=](Canvas& t) {
    for (const auto& [x, y] : {std::pair{10, 9}, {17, 8}, {22, 11}}) {
      t.Oval(float(x), float(y) + 2, 3, 2.8f, {c.stone, 2});
      t.Oval(float(x) - 0.5f, float(y) + 1.4f, 2, 1.6f, {c.stone, 3});
      t.Box(x - 1, y + 2, 2, 2, {c.shadow, 0});
    }
  };
  look.faces[5] = [=](Canvas& t) {
    t.Box(9, 10, 13, 9, {c.wall, 0});
    t.Box(12, 17, 12, 7, {c.wall, 3});
    t.Box(12, 17, 12, 1, {c.stone, 3});
    t.Box(12, 23, 12, 1, {c.wall, 1});
  };
  look.faces[6] = [=](Canvas& t) {
    t.Fill([&](int x, int y) {
      const float d = std::abs(float(x) - 16 - Wave(y, 1)) / (1.5f + float(y) * 0.2f);
      if (d > 1 || y < 6 || y > 25) return Ink{};
      Ink under = t.Get(x, y);
      under.step--;
      return under;
    });
  };
  look.faces[7] = [=](Canvas& t) {
    for (int i = 0; i < 9; i++) t.Box(7 + i * 2 + i / 5, 14, 1, 5, {c.wall, 0});
    t.Box(12, 21, 6, 1, {c.wall, 0});
    t.Box(12, 21, 1, 3, {c.wall, 0});
    t.Box(17, 21, 1, 3, {c.wall, 0});
  };
  return look;
}

Look Forest() {
  const Colours c("forest");
  const auto duff = [](int x, int y) {
    const int tick = int(Scatter(x / 3, y, 1) * 1023) % 19;
    int step = 2;
    if (x % 3 < 2 && (tick == 0 || tick == 2)) step = 1;
    if (x % 3 < 2 && tick == 1) step = 3;
    return int(Scatter(x, y / 3, 3) * 1023) % 41 == 0 ? 3 : step;
  };
  Look look;
  look.floors = {
      [=](int x, int y) {
        return Ink{c.ground, duff(x, y)};
      },
      [=](int x, int y) {
        const Patch p = Split(x, y, 10, 12, 7);
        const float moss = 0.75f * Inside(x, y, 13) * (0.4f + Soft(float(x), float(y), 8, 8, 8));
        return Scatter(p.id, 3, 8) < moss && p.joint > 0.7f ? Ink{c.plant, p.dy < -0.5f ? 4 : 3}
                                                            : Ink{c.ground, duff(x, y)};
      },
      [=](int x, int y) {
        int step = duff(x, y);
        for (int i = 0; i < 7; i++) {
          const int mx = 4 + int(Scatter(i, 1, 5) * 22), my = 4 + int(Scatter(i, 2, 5) * 22),
                    d = std::abs(x - mx) + std::abs(y - my);
          if (d == 0)
            step = 1;
          else if (d == 1)
            step = i & 1 ? 4 : 3;
          else if (x == mx + 1 && y == my + 1)
            step = 0;
        }
        return Ink{c.ground, step};
      },
      [=](int x, int y) {
        const float off = float(y) - 15 - Wave(x, 3.5f);
        if (x > 3 && x < 28 && std::abs(off) < 1.3f) return Ink{c.ground, off < -0.3f ? 3 : 1};
        return Ink{c.ground, x > 3 && x < 28 && off >= 1.3f && off < 2.6f ? 0 : duff(x, y)};
      },
      [=](int x, int y) {
        for (int i = 0; i < 9; i++) {
          const int lx = 4 + int(Scatter(i, 1, 15) * 22), ly = 4 + int(Scatter(i, 2, 15) * 22);
          if (y == ly && x >= lx && x < lx + 3) return Ink{c.stone, 3 + i % 2};
          if (y == ly + 1 && x >= lx + 1 && x < lx + 3) return Ink{c.stone, 2};
        }
        return Ink{c.ground, duff(x, y)};
      },
      [=](int x, int y) {
        return Ink{c.ground, Prints(x, y, 4, 5, false, duff(x, y))};
      },
  };
  look.top = [=](int x, int y) {
    const Patch p = Split(x, y, 6, 5, 4);
    const float low = p.dx * 0.6f + p.dy;
    return Ink{c.plant, low > 1.2f && p.joint < 1.6f ? 0 : 2 + (low < -1.8f) - (low > 1.2f)};
  };
  look.face = [=](int x, int y) {
    int step = 1 + (Soft(float(x), float(y), 8, 8, 13) > 0.62f);
    for (int i = 0; i < 4; i++) {
      const float root =
          4 + float(i) * 8 + 2.2f * std::sin(float(y) * 0.24f + float(i) * 1.7f) + float(y) * (i & 1 ? 0.08f : -0.08f);
      const float away = float(x) - root, d = away - 32 * std::nearbyint(away / 32), width = 1 + float(y) * 0.045f;
      if (std::abs(d) <= width)
        step = d < -width * 0.3f ? 4 : d < width * 0.4f ? 3 : 2;
      else if (d > width && d < width + 1.6f)
        step = 0;
    }
    if (float(y) < 6 + 4 * Soft(float(x), 0, 4, 32, 15)) {
      const Patch p = Split(x, y, 8, 8, 9);
      return Ink{c.plant, p.dx + p.dy < -1 ? 3 : 2};
    }
    return Ink{c.wall, step};
  };
  look.faces[1] = [=](Canvas& t) {
    t.Puffs({{15, 17, 6, c.stone, 0}, {19, 19, 4, c.stone, 0}});
    t.Box(12, 12, 4, 1, {c.plant, 3});
  };
  look.faces[2] = [=](Canvas& t) {
    for (int i = 0; i < 9; i++) {
      const float a = -2.9f + float(i) * 0.34f;
      t.Line(16, 23, 16 + std::cos(a) * 8, 21 + std::sin(a) * 10, {c.plant, 2 + i % 3}, 1.4f);
    }
  };
  look.faces[3] = [=](Canvas& t) {
    for (int i = 0; i < 4; i++) {
      t.Line(9 + float(i) * 4, 11, 12 + float(i) * 3.6f, 22, {c.wall, 4}, 1.1f);
      t.Line(10 + float(i) * 4, 11, 13 + float(i) * 3.6f, 22, {c.wall, 0}, 0.8f);
    }
  };
  look.faces[4] = [=](Canvas& t) {
    for (const auto& [x, y] : {std::pair{10, 13}, {17, 16}, {13, 20}}) {
      t.Oval(float(x) + 3, float(y), 4, 1.8f, {c.accent, 3});
      t.Box(x, y + 1, 7, 1, {c.accent, 1});
      t.Box(x + 1, y - 1, 4, 1, {c.accent, 4});
    }
  };
  look.faces[5] = [=](Canvas& t) {
    const int water = Ramp("water");
    for (int i = 0; i < 3; i++) t.Box(13 + i * 3, 12 + i * 2, 1, 12 - i * 3, {water, 3 + i % 2});
    t.Oval(16, 24, 5, 1.2f, {water, 3});
  };
  look.faces[6] = [=](Canvas& t) {
    const int iron = Ramp("iron");
    for (int i = 0; i < 9; i++) t.Box(8 + i * 2, 10 + (i < 5 ? i : 8 - i), 2, 1 + i % 2, {iron, 2 + i % 2 * 2});
    t.Oval(16, 18, 3.4f, 3, {iron, 3});
    t.Oval(16, 18, 2, 1.7f, {c.wall, 0});
  };
  look.faces[7] = [=](Canvas& t) {
    for (int y = 8; y < 25; y++) {
      const int x = 10 + y / 3 + int(Wave(y * 2, 2));
      for (int i = 0; i < 6; i++) t.Put(x + i, y, {c.wall, i == 0 ? 4 : i < 4 ? 3 : i == 4 ? 2 : 0});
    }
  };
  return look;
}

Look Bayou() {
  const Colours c("bayou");
  const auto mud = [](int x, int y) { return Grain(x / 3, y, 1, 0.08f, 0.1f); };
  Look look;
  look.floors = {
      [=](int x, int y) {
        return Ink{c.ground, mud(x, y)};
      },
      [=](int x, int y) {
        const float d = std::hypot((float(x) - 16 - 2 * std::sin(float(y) * 0.5f)) / 11, (float(y) - 16) / 5.5f);
        return Ink{c.ground, d < 0.8f ? (y % 4 == 1 && (x / 3 + y) % 3 ? 3 : 1) : d < 1 ? (y < 16 ? 0 : 3) : mud(x, y)};
      },
      [=](int x, int y) {
        const Patch p = Split(x, y, 10, 12, 9);
        const float moss = 0.7f * Inside(x, y, 13) * (0.3f + Soft(float(x), float(y), 8, 8, 10));
        return Scatter(p.id, 3, 8) < moss && p.joint > 0.7f ? Ink{c.plant, p.dy < -0.5f ? 3 : 2}
                                                            : Ink{c.ground, mud(x, y)};
      },
      [=](int x, int y) {
        for (int i = 0; i < 8; i++) {
          const int lx = 4 + int(Scatter(i, 1, 25) * 22), ly = 4 + int(Scatter(i, 2, 25) * 22);
          if (y == ly && x >= lx && x < lx + 3 + i % 2) return Ink{c.stone, 2 + i % 2};
          if (y == ly + 1 && x > lx && x < lx + 3) return Ink{c.ground, 0};
        }
        return Ink{c.ground, mud(x, y)};
      },
      [=](int x, int y) {
        int step = mud(x, y);
        for (int i = 0; i < 8; i++) {
          const int sx = 3 + int(Scatter(i, 1, 4) * 23), sy = 3 + int(Scatter(i, 2, 4) * 24);
          if (y == sy && x >= sx && x < sx + 3) step = 4;
          if (y == sy + 1 && x > sx && x < sx + 4) step = 0;
        }
        return Ink{c.ground, step};
      },
      [=](int x, int y) {
        for (int i = 0; i < 2; i++) {
          const float off = float(y) - 10 - 11 * float(i) - Wave(x, 2.5f, float(i) * 2);
          if (x > 4 && x < 27 && std::abs(off) < 1.1f) return Ink{c.ground, 3};
          if (x > 4 && x < 27 && off >= 1.1f && off < 2.1f) return Ink{c.ground, 1};
        }
        return Ink{c.ground, mud(x, y)};
      },
  };
  look.top = [=](int x, int y) {
    const Patch p = Split(x, y, 8, 4, 31);
    const float low = p.dx * 0.3f + p.dy * 0.5f;
    if (low < -2 && Scatter(p.id, 2, 0) > 0.6f) return Ink{c.plant, 3};
    return Ink{c.wall, low > 0.9f && p.joint < 1.4f ? 0 : 2 + (low < -1.4f) - (low > 0.9f)};
  };
  look.face = [=](int x, int y) {
    int step = 0;
    for (int i = 0; i < 5; i++) {
      const float away = float(x) - 3 - float(i) * 6.4f - 1.4f * std::sin(float(y) * 0.17f + float(i) * 2.1f);
      const float d = away - 32 * std::nearbyint(away / 32), width = 1.9f + float(y) * 0.04f;
      if (std::abs(d) <= width) step = d < -width * 0.35f ? 3 : d < width * 0.45f ? 2 : 1;
    }
    if (step == 0 && y > 26) step = 1;
    if (y < 7 + int(9 * Soft(float(x), 0, 2, 32, 17))) {
      return Ink{c.plant, y < 5 ? (Scatter(x / 2, y, 4) > 0.25f ? 2 : 3) : x % 2 ? 2 : 1};
    }
    return Ink{c.wall, step};
  };
  look.faces[1] = [=](Canvas& t) {
    const int petal = Ramp("rose");
    t.Line(16, 24, 15, 17, {c.plant, 3}, 1);
    for (int i = 0; i < 5; i++)
      t.Disc(15 + 3 * std::cos(float(i) * 1.26f), 14 + 2.6f * std::sin(float(i) * 1.26f), 1.7f, {petal, 3 + i % 2});
    t.Box(14, 13, 2, 2, {c.accent, 3});
  };
  look.faces[2] = [=](Canvas& t) {
    t.Fill([&](int x, int y) {
      if (x < 7 || x > 24 || float(y) < 10 + std::abs(float(x) - 15) * 0.3f || y > 23 - x % 5) return Ink{};
      return (x + y) % 4 == 0 || (x - y + 64) % 4 == 0 ? Ink{c.stone, 3} : Ink{};
    });
  };
  look.faces[4] = [=](Canvas& t) {
    for (const auto& [x, y] : {std::pair{9, 15}, {17, 18}, {12, 22}}) {
      t.Oval(float(x) + 3, float(y), 4, 1.6f, {c.stone, 4});
      t.Box(x, y + 1, 7, 1, {c.stone, 2});
    }
  };
  look.faces[5] = [=](Canvas& t) {
    const int glass = Ramp("glass"), copper = Ramp("copper");
    for (int i = 0; i < 3; i++) {
      const int x = 9 + i * 6, y = 13 + i % 2 * 3, ramp = i == 1 ? copper : glass;
      t.Box(x + 1, 6, 1, y - 6, {c.stone, 3});
      t.Box(x + 1, y, 1, 2, {ramp, 3});
      t.Box(x, y + 2, 3, 5, {ramp, 2});
      t.Box(x, y + 2, 1, 4, {ramp, 4});
    }
  };
  look.faces[6] = [=](Canvas& t) {
    t.Box(6, 22, 20, 2, {c.wall, 3});
    t.Puffs({{16, 19, 4.6f, c.plant, 0}});
    t.Box(14, 17, 1, 2, {c.plant, 1});
    t.Box(17, 18, 1, 2, {c.plant, 1});
    t.Box(21, 18, 3, 2, {c.accent, 2});
  };
  look.faces[7] = [=](Canvas& t) {
    t.Line(8, 24, 23, 11, {c.stone, 3}, 1.6f);
    t.Line(19, 14.5f, 24, 10, {c.stone, 4}, 3.6f);
    t.Line(20, 15, 25, 11, {c.stone, 2}, 1);
  };
  return look;
}

Look Plantation() {
  const Colours c("plantation");
  const auto lawn = [](int x, int y) {
    const int blade = int(Scatter(x, y / 2, 1) * 1023) % 23;
    return blade == 0 ? 1 : blade == 1 ? 3 : 2;
  };
  const auto strewn = [=](int n, int seed) {
    return [=](int x, int y) {
      for (int i = 0; i < n; i++) {
        const int fx = 5 + int(Scatter(i, 1, seed) * 22), fy = 5 + int(Scatter(i, 2, seed) * 22),
                  d = std::abs(x - fx) + std::abs(y - fy);
        if (n == 5 && d <= 1) return Ink{c.accent, d ? 4 : 3};
        if (n != 5 && y == fy && (x == fx || x == fx + 1)) return Ink{c.accent, 2 + i % 2};
        if (x == fx && y == fy + (n == 5 ? 2 : 1)) return Ink{c.ground, 0};
      }
      return Ink{c.ground, lawn(x, y)};
    };
  };
  Look look;
  look.floors = {
      [=](int x, int y) {
        return Ink{c.ground, lawn(x, y)};
      },
      strewn(5, 6),
      [=](int x, int y) {
        const bool clover = Soft(float(x), float(y), 8, 8, 13) * Inside(x, y, 10) > 0.46f;
        return Ink{c.ground, !clover ? lawn(x, y) : Split(x, y, 8, 8, 12).joint < 0.9f ? 1 : 3};
      },
      [=](int x, int y) {
        const bool tuft = Inside(x, y, 6) > 0.4f && int(Scatter(x / 2, y / 3, 33) * 1023) % 7 == 0;
        return Ink{c.ground, !tuft ? lawn(x, y) : y % 3 == 2 ? 0 : 3};
      },
      strewn(9, 16),
      [=](int x, int y) {
        const float worn = Soft(float(x), float(y), 8, 8, 19) * Inside(x, y, 11);
        return Ink{c.ground, worn < 0.4f ? lawn(x, y) : Scatter(x, y, 8) < 0.22f ? 1 : 3};
      },
  };
  look.top = [=](int, int y) { return Ink{c.wall, y % 16 == 15 ? 1 : 2}; };
  look.face = [=](int x, int y) {
    if (y >= 25) {
      const Stone s = Masonry(x, y - 25, {4, 3}, 8, 0, 3);
      return Ink{c.shadow, !s.right || !s.down ? 2 : 3};
    }
    return Ink{c.wall, y % 6 == 5 ? 1 : y % 6 == 0 ? 4 : 3};
  };
  const auto window = [=](Canvas& t, bool lit) {
    const int lamp = Ramp("lamp");
    t.Box(11, 8, 10, 15, {c.wall, 4});
    t.Box(12, 9, 8, 13, lit ? Ink{lamp, 3} : Ink{c.shadow, 1});
    t.Box(15, 9, 2, 13, {c.wall, 3});
    t.Box(12, 15, 8, 1, {c.wall, 3});
    for (const int x : {lit ? 5 : 11, lit ? 22 : 16}) {
      t.Box(x, 8, 5, 15, {c.plant, 2});
      for (int y = 9; y < 22; y += 2) t.Box(x + 1, y, 3, 1, {c.plant, 3});
    }
  };
  look.faces[1] = [=](Canvas& t) { window(t, false); };
  look.faces[2] = [=](Canvas& t) { window(t, true); };
  const auto climber = [=](Canvas& t, bool flowers) {
    for (int i = 0; i < 26; i++) {
      const float x = 9 + 14 * Scatter(i, 1, 3), y = 9 + 15 * Scatter(i, 2, 3);
      t.Disc(x, y, 1.7f, {c.plant, 1 + i % 3});
      if (flowers && i % 3 == 0) t.Disc(x, y, 1.3f, {c.accent, 2 + i % 2});
    }
  };
  look.faces[3] = [=](Canvas& t) { climber(t, true); };
  look.faces[5] = [=](Canvas& t) {
    const int board = Ramp("board");
    t.Fill([&](int x, int y) {
      const float bare = Soft(float(x), float(y), 8, 4, 14) * Inside(x, std::clamp(y, 8, 23), 8);
      return y > 7 && y < 24 && bare > 0.42f ? Ink{board, y % 6 == 5 ? 1 : 3} : Ink{};
    });
  };
  look.faces[6] = [=](Canvas& t) {
    t.Box(9, 14, 14, 10, {c.wall, 4});
    t.Fill([&](int x, int y) {
      if (x < 10 || x > 21 || y < 15 || y > 22) return Ink{};
      return (x + y) % 4 == 0 || (x - y + 32) % 4 == 0 ? Ink{c.wall, 3} : Ink{c.shadow, 1};
    });
  };
  look.faces[7] = [=](Canvas& t) { climber(t, false); };
  return look;
}

}  // namespace Forge
