// What grows and lies on top of walls, here and there, so that they are no even band.
#include <algorithm>
#include <cmath>
#include <numbers>

#include "forge/places/Tile.h"

namespace Forge {

namespace {

constexpr int Middle = 16;  // of a tile

// Leaves in a heap, with a few flowers if there is a colour for them.
Change Bush(int leaf, int flower = -1, float wide = 9, float high = 6) {
  return [=](Canvas& tile) {
    std::vector<Puff> balls;
    for (int i = 0; i < 11; i++) {
      const float turn = float(i) * 2.4f, out = std::sqrt(float(i) / 11);
      balls.push_back({Middle + wide * out * std::cos(turn), Middle + high * out * std::sin(turn),
                       3.2f + 1.6f * Scatter(i, leaf, 1), leaf, 0});
    }
    tile.Puffs(balls);
    for (int y = 0; y < 32; y++) {
      for (int x = 0; x < 32; x++) {
        const Ink ink = tile.Get(x, y);
        const float leafy = Scatter(x / 2, y, leaf);
        if (ink.Any() && leafy < 0.42f)
          tile.Put(x, y, {leaf, std::min(4, std::max(0, ink.step + (leafy < 0.2f ? -1 : 1)))});
      }
    }
    for (int i = 0; i < 5 && flower >= 0; i++) {
      const int x = Middle + int((Scatter(i, 2, leaf) - 0.5f) * 2 * wide), y = Middle - 2 + i % 3 * 3 - 2;
      tile.Box(x, y - 1, 1, 3, {flower, 3});
      tile.Box(x - 1, y, 3, 1, {flower, 3});
      tile.Put(x, y - 1, {flower, 4});
    }
  };
}

// Long blades that lean and hang over to all sides.
Change Tuft(int ramp, int from = 1) {
  return [=](Canvas& tile) {
    constexpr int blades = 22;
    for (int i = 0; i < blades; i++) {
      const float lean = 2 * Scatter(i, 1, 7) - 1, high = (8 + 5 * Scatter(i, 2, 7)) * (1 - 0.5f * lean * lean);
      const float x = Middle + 4 * lean, bendX = x + 5 * lean, bendY = 21 - high, step = float(from + i % 3);
      tile.Line(x, 21, bendX, bendY, {ramp, int(step)}, 1.2f);
      tile.Line(bendX, bendY, bendX + 6 * lean, bendY + 5 * lean * lean, {ramp, std::min(4, int(step) + 1)}, 1);
    }
  };
}

// A stone has broken out: a dark hollow with what is left of it.
Change Rubble(int ramp) {
  return [=](Canvas& tile) {
    tile.Oval(Middle, Middle, 11, 7, {ramp, 0});
    for (int i = 0; i < 8; i++) {
      const float turn = float(i) * 0.785f + 0.3f, x = Middle + 8 * std::cos(turn), y = Middle + 4.5f * std::sin(turn);
      const float r = 2 + 1.6f * Scatter(i, ramp, 3);
      tile.Oval(x, y + 1, r + 1, r, {ramp, 0});
      tile.Oval(x, y, r + 0.6f, r, {ramp, 2});
      tile.Oval(x - 0.6f, y - 0.8f, r * 0.6f, r * 0.5f, {ramp, 3 + i % 2});
    }
  };
}

// Two bricks and a half are missing, and one lies beside the gap.
Change Gap(int brick) {
  return [=](Canvas& tile) {
    constexpr struct { int left, top, wide; } gone[] = {{15, 6, 8}, {7, 13, 16}, {15, 20, 14}};
    constexpr int course = 7;
    const int hollow = Ramp("coal");
    for (const auto& [left, top, wide] : gone) {
      tile.Box(left, top, wide, course, {brick, 0});
      tile.Box(left, top, 2, course, {hollow, 1});
      tile.Box(left, top + course, wide, 1, {brick, 2});
    }
    for (const auto& [left, top, wide] : gone) tile.Box(left, top, wide, top == gone[0].top ? 3 : 1, {hollow, 1});
    tile.Box(3, 23, 9, 5, {brick, 0});
    tile.Box(3, 23, 8, 4, {brick, 1});
    tile.Box(3, 23, 8, 1, {brick, 2});
  };
}

Change Skull(int bone) {
  return [=](Canvas& tile) {
    const std::vector<std::string> rows{"d............d", "cd..........dc", "bcd..bccb..dcb", ".bccdddddddcb.",
                                        "..bbcddddddb..", "....dacdac....", "....daccab....", ".....cddc.....",
                                        ".....bddb.....", "......aa......"};
    tile.Rows(9, 11, rows, [=](char c) { return c == '.' ? Ink{} : Ink{bone, c - 'a'}; });
  };
}

Change Rope(int ramp) {
  return [=](Canvas& tile) {
    for (int y = 0; y < 32; y++) {
      for (int x = 0; x < 32; x++) {
        const float u = (float(x) - 15.5f) / 9, v = (float(y) - 15.5f) / 6.5f, d = std::hypot(u, v) * 9;
        if (d > 9 || d < 3) continue;
        const float coil = std::fmod(d, 3.f);
        tile.Put(x, y, {ramp, coil < 0.9f ? 0 : (x + y) % 4 == 0 ? 1 : coil < 2 ? 3 : 2});
      }
    }
    tile.Line(24, 17, 27, 21, {ramp, 2}, 1.5f);
  };
}

// Boards that someone has left there.
Change Boards(int ramp) {
  return [=](Canvas& tile) {
    for (const int i : {0, 1}) {
      for (int x = 4 + 2 * i; x < 27 + i; x++) {
        const int y = 12 + 6 * i + (i ? x - 14 : 14 - x) / 7;
        tile.Box(x, y, 1, 5, {ramp, 3});
        tile.Box(x, y + 1 + i, 1, 1, {ramp, Scatter(x / 5, i, 9) < 0.6f ? 2 : 3});
        tile.Put(x, y + 4, {ramp, 2});
        tile.Put(x, y, {ramp, 4});
        tile.Put(x, y + 5, {ramp, 0});
      }
      for (const int x : {6, 24}) tile.Put(x + i, 15 + 6 * i + (i ? x - 14 : 14 - x) / 7, {ramp, 0});
    }
  };
}

Change Bottles(int glass, int other) {
  return [=](Canvas& tile) {
    for (const auto& [x, ramp] : {std::pair{9, glass}, {15, other}, {20, glass}}) {
      tile.Box(x, 13, 5, 9, {ramp, 1});
      tile.Box(x + 1, 13, 3, 8, {ramp, 2});
      tile.Box(x + 1, 14, 1, 6, {ramp, 4});
      tile.Box(x + 1, 8, 3, 5, {ramp, 1});
      tile.Box(x + 2, 8, 1, 5, {ramp, 3});
    }
  };
}

// Crystals that a miner has missed.
Change Crystals(int ramp) {
  return [=](Canvas& tile) {
    for (const auto& [x, lean, high] : {std::tuple{11, -3, 8}, {21, 3, 7}, {16, 0, 12}}) {
      for (int i = 0; i < high; i++) {
        const int half = i > high - 4 ? high - i - 1 : 3, left = x + lean * i / high;
        tile.Box(left - half, 22 - i, 2 * half + 1, 1, {ramp, 1});
        tile.Box(left - half, 22 - i, half + 1, 1, {ramp, 3});
        tile.Put(left - half, 22 - i, {ramp, 4});
      }
    }
  };
}

// A post of the wall's own make, a little higher than the wall: a pale cap, and below it a face towards the viewer.
Change Post(const Look& look, bool round) {
  return [=](Canvas& tile) {
    constexpr int cap = 17, foot = 28, rim = 2, corner = 11;
    tile.Fill([&](int x, int y) {
      const int side = std::min(x, 31 - x);
      if (y > foot + 1 || (round && std::hypot(std::max(0, corner - side), std::max(0, corner - y)) > corner))
        return Ink{};
      const Ink top = look.top(x, y), face = look.face(x, y - cap + 6);
      if (y >= foot) return Ink{top.ramp, 0};  // its shade on the wall
      if (y > cap) return Ink{face.ramp, side == 0 ? 0 : face.step};
      if (y == cap) return Ink{top.ramp, 0};
      const bool lit = x < rim || y < rim || y >= cap - rim, dark = 31 - x < rim;
      return Ink{top.ramp, dark ? top.step : std::min(4, top.step + lit)};
    });
  };
}

}  // namespace

Change EndOf(const std::string& place, const Look& look) {
  if (place == "forest" || place == "bayou") return Bush(Colours(place).plant, -1, 12, 9);
  return Post(look, place == "desert" || place == "canyon" || place == "mine");
}

std::vector<Change> CrownsOf(const std::string& place) {
  const Colours c(place);
  const int bone = Ramp("bone");
  if (place == "desert") return {Tuft(Ramp("last.plant"), 2), Rubble(c.wall), Skull(bone)};
  if (place == "town") return {Bottles(Ramp("bottle"), Ramp("i.leather")), Boards(c.stone)};
  if (place == "forest") return {Bush(c.plant, Ramp("white")), Tuft(c.plant, 2), Bush(c.plant, c.accent)};
  if (place == "plantation") return {Bush(c.plant, c.accent), Bush(c.plant), Bush(c.plant, Ramp("white"))};
  if (place == "city") return {Gap(c.wall), Tuft(c.plant), Boards(Ramp("stain"))};
  if (place == "mine") return {Crystals(c.accent), Rubble(c.wall), Boards(c.stone)};
  if (place == "canyon") return {Tuft(c.plant), Rubble(c.wall), Skull(bone)};
  if (place == "bayou") return {Bush(c.plant, c.accent), Tuft(c.plant), Bush(c.plant, Ramp("rose"))};
  return {Rope(Ramp("hide")), Tuft(c.plant, 2), Boards(c.wall)};
}

}  // namespace Forge
