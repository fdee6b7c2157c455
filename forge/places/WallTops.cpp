// Details on the tops of walls, so that a long wall does not look uniform.
#include <algorithm>
#include <cmath>
#include <numbers>

#include "forge/places/Tile.h"

namespace Forge {

namespace {

constexpr int Middle = 16;  // of a tile

// A bush; with a flower ramp it blooms.
Overlay Bush(int leaf, int flower = -1, float wide = 9, float high = 6) {
  return [=](Canvas& tile) {
    std::vector<Puff> balls;
    for (int i = 0; i < 11; i++) {
      const float turn = float(i) * 2.4f, out = std::sqrt(float(i) / 11);
      balls.push_back({Middle + wide * out * std::cos(turn), Middle + high * out * std::sin(turn),
                       3.2f + 1.6f * Hash(i, leaf, 1), leaf, 0});
    }
    tile.Puffs(balls);
    for (int y = 0; y < 32; y++) {
      for (int x = 0; x < 32; x++) {
        const Ink ink = tile.Get(x, y);
        const float leafy = Hash(x / 2, y, leaf);
        if (ink.Opaque() && leafy < 0.42f)
          tile.Set(x, y, {leaf, std::min(4, std::max(0, ink.step + (leafy < 0.2f ? -1 : 1)))});
      }
    }
    for (int i = 0; i < 5 && flower >= 0; i++) {
      const int x = Middle + int((Hash(i, 2, leaf) - 0.5f) * 2 * wide), y = Middle - 2 + i % 3 * 3 - 2;
      tile.Rect(x, y - 1, 1, 3, {flower, 3});
      tile.Rect(x - 1, y, 3, 1, {flower, 3});
      tile.Set(x, y - 1, {flower, 4});
    }
  };
}

// A tuft of long grass.
Overlay Tuft(int ramp, int from = 1) {
  return [=](Canvas& tile) {
    constexpr int blades = 22;
    for (int i = 0; i < blades; i++) {
      const float lean = 2 * Hash(i, 1, 7) - 1, high = (8 + 5 * Hash(i, 2, 7)) * (1 - 0.5f * lean * lean);
      const float x = Middle + 4 * lean, bendX = x + 5 * lean, bendY = 21 - high, step = float(from + i % 3);
      tile.Line(x, 21, bendX, bendY, {ramp, int(step)}, 1.2f);
      tile.Line(bendX, bendY, bendX + 6 * lean, bendY + 5 * lean * lean, {ramp, std::min(4, int(step) + 1)}, 1);
    }
  };
}

// Broken stones in a hollow.
Overlay Rubble(int ramp) {
  return [=](Canvas& tile) {
    tile.Ellipse(Middle, Middle, 11, 7, {ramp, 0});
    for (int i = 0; i < 8; i++) {
      const float turn = float(i) * 0.785f + 0.3f, x = Middle + 8 * std::cos(turn), y = Middle + 4.5f * std::sin(turn);
      const float r = 2 + 1.6f * Hash(i, ramp, 3);
      tile.Ellipse(x, y + 1, r + 1, r, {ramp, 0});
      tile.Ellipse(x, y, r + 0.6f, r, {ramp, 2});
      tile.Ellipse(x - 0.6f, y - 0.8f, r * 0.6f, r * 0.5f, {ramp, 3 + i % 2});
    }
  };
}

// A gap of two and a half bricks, and a loose one beside it.
Overlay Gap(int brick) {
  return [=](Canvas& tile) {
    constexpr struct { int left, top, wide; } gone[] = {{15, 6, 8}, {7, 13, 16}, {15, 20, 14}};
    constexpr int course = 7;
    const int hollow = Ramp("coal");
    for (const auto& [left, top, wide] : gone) {
      tile.Rect(left, top, wide, course, {brick, 0});
      tile.Rect(left, top, 2, course, {hollow, 1});
      tile.Rect(left, top + course, wide, 1, {brick, 2});
    }
    for (const auto& [left, top, wide] : gone) tile.Rect(left, top, wide, top == gone[0].top ? 3 : 1, {hollow, 1});
    tile.Rect(3, 23, 9, 5, {brick, 0});
    tile.Rect(3, 23, 8, 4, {brick, 1});
    tile.Rect(3, 23, 8, 1, {brick, 2});
  };
}

Overlay Skull(int bone) {
  return [=](Canvas& tile) {
    const std::vector<std::string> rows{"d............d", "cd..........dc", "bcd..bccb..dcb", ".bccdddddddcb.",
                                        "..bbcddddddb..", "....dacdac....", "....daccab....", ".....cddc.....",
                                        ".....bddb.....", "......aa......"};
    tile.Sprite(9, 11, rows, [=](char c) { return c == '.' ? Ink{} : Ink{bone, c - 'a'}; });
  };
}

Overlay Rope(int ramp) {
  return [=](Canvas& tile) {
    for (int y = 0; y < 32; y++) {
      for (int x = 0; x < 32; x++) {
        const float u = (float(x) - 15.5f) / 9, v = (float(y) - 15.5f) / 6.5f, d = std::hypot(u, v) * 9;
        if (d > 9 || d < 3) continue;
        const float coil = std::fmod(d, 3.f);
        tile.Set(x, y, {ramp, coil < 0.9f ? 0 : (x + y) % 4 == 0 ? 1 : coil < 2 ? 3 : 2});
      }
    }
    tile.Line(24, 17, 27, 21, {ramp, 2}, 1.5f);
  };
}

// Loose boards.
Overlay Boards(int ramp) {
  return [=](Canvas& tile) {
    for (const int i : {0, 1}) {
      for (int x = 4 + 2 * i; x < 27 + i; x++) {
        const int y = 12 + 6 * i + (i ? x - 14 : 14 - x) / 7;
        tile.Rect(x, y, 1, 5, {ramp, 3});
        tile.Rect(x, y + 1 + i, 1, 1, {ramp, Hash(x / 5, i, 9) < 0.6f ? 2 : 3});
        tile.Set(x, y + 4, {ramp, 2});
        tile.Set(x, y, {ramp, 4});
        tile.Set(x, y + 5, {ramp, 0});
      }
      for (const int x : {6, 24}) tile.Set(x + i, 15 + 6 * i + (i ? x - 14 : 14 - x) / 7, {ramp, 0});
    }
  };
}

Overlay Bottles(int glass, int other) {
  return [=](Canvas& tile) {
    for (const auto& [x, ramp] : {std::pair{9, glass}, {15, other}, {20, glass}}) {
      tile.Rect(x, 13, 5, 9, {ramp, 1});
      tile.Rect(x + 1, 13, 3, 8, {ramp, 2});
      tile.Rect(x + 1, 14, 1, 6, {ramp, 4});
      tile.Rect(x + 1, 8, 3, 5, {ramp, 1});
      tile.Rect(x + 2, 8, 1, 5, {ramp, 3});
    }
  };
}

// Crystals.
Overlay Crystals(int ramp) {
  return [=](Canvas& tile) {
    for (const auto& [x, lean, high] : {std::tuple{11, -3, 8}, {21, 3, 7}, {16, 0, 12}}) {
      for (int i = 0; i < high; i++) {
        const int half = i > high - 4 ? high - i - 1 : 3, left = x + lean * i / high;
        tile.Rect(left - half, 22 - i, 2 * half + 1, 1, {ramp, 1});
        tile.Rect(left - half, 22 - i, half + 1, 1, {ramp, 3});
        tile.Set(left - half, 22 - i, {ramp, 4});
      }
    }
  };
}

// A post at the end of a thin wall, a little higher than the wall.
Overlay Post(const Tileset& tiles, bool round) {
  return [=](Canvas& tile) {
    constexpr int cap = 17, foot = 28, rim = 2, corner = 11;
    tile.Fill([&](int x, int y) {
      const int side = std::min(x, 31 - x);
      if (y > foot + 1 || (round && std::hypot(std::max(0, corner - side), std::max(0, corner - y)) > corner))
        return Ink{};
      const Ink top = tiles.wallTop(x, y), face = tiles.wallFace(x, y - cap + 6);
      if (y >= foot) return Ink{top.ramp, 0};  // shadow on the wall
      if (y > cap) return Ink{face.ramp, side == 0 ? 0 : face.step};
      if (y == cap) return Ink{top.ramp, 0};
      const bool lit = x < rim || y < rim || y >= cap - rim, dark = 31 - x < rim;
      return Ink{top.ramp, dark ? top.step : std::min(4, top.step + lit)};
    });
  };
}

}  // namespace

Overlay WallEndOf(const std::string& place, const Tileset& tiles) {
  if (place == "forest" || place == "bayou") return Bush(PlaceRamps(place).plant, -1, 12, 9);
  return Post(tiles, place == "desert" || place == "canyon" || place == "mine");
}

std::vector<Overlay> WallTopDecor(const std::string& place) {
  const PlaceRamps c(place);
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
