#include <algorithm>
#include <cmath>

#include "forge/places/PropModel.h"
#include "forge/town/HouseYards.h"
#include "forge/town/Joinery.h"

namespace Forge {

using namespace Mat;

namespace {

constexpr int PatternOffset = 4096;  // added to coordinates, so that they are never negative

const int Earth = Ramp("desert.wall"), Dust = Ramp("desert.ground"), Lawn = Ramp("plantation.ground"),
          Pale = Ramp("fort.stone");

// === Materials

// Positive within an ellipse with a ragged edge.
float Ellipse(int x, int y, float midX, float midY, float halfX, float halfY) {
  const float rough = Noise(float(x + PatternOffset) * 0.05f, float(y + PatternOffset) * 0.07f, 9) - 0.5f;
  return 1 - std::hypot((float(x) - midX) / halfX, (float(y) - midY) / halfY) + 0.4f * rough;
}

Ink Sand(int x, int y) {
  const int px = x + PatternOffset, py = y + PatternOffset, column = px / 23, row = py / 17;
  if (Hash(column, row, 31) < 0.09f) {  // a pebble
    const int dx = px % 23 - 2 - int(Hash(column, row, 32) * 15), dy = py % 17 - 2 - int(Hash(column, row, 33) * 10);
    if (dx >= 0 && dx < 5 && dy >= 0 && dy < 4 && (dy < 3 || (dx > 0 && dx < 4))) {
      return {Rock, dy == 0 ? 1 : dy == 3 || dx == 0 ? 4 : 3};
    }
  }
  return {Dust, Noise(float(px) * 0.02f, float(py) * 0.04f, 5) > 0.62f ? 2 : 1};
}

// Grass, which thins out to single blades towards its edge, where `inside` is 0.
Ink Grass(int x, int y, float inside = 1) {
  const int py = y + PatternOffset, row = py / 6, px = x + PatternOffset + row % 3 * 4, dx = px % 9, dy = py % 6;
  const float thick = Noise(float(px) * 0.03f, float(py) * 0.04f, 6);
  const bool blade = (dx == 3 && dy < 4) || (dx == 5 && dy < 5) || (dx == 1 && dy < 2), sparse = inside < 0.16f;
  if (inside < 0) return Sand(x, y);
  if (blade && Hash(px / 9, row, 41) < (sparse ? 5 * inside : 0.25f + 0.5f * thick)) return {Lawn, dy > 2 ? 3 : 0};
  return sparse ? Sand(x, y) : Ink{Lawn, 1};
}

Ink Trodden(int x, int y) {
  const float lump = Hash((x + PatternOffset) / 4, (y + PatternOffset) / 2, 52);
  return {Earth, lump < 0.08f ? 2 : lump > 0.96f ? 4 : 3};
}

Ink Gravel(int x, int y) {
  const float own = Hash((x + PatternOffset) / 2, (y + PatternOffset) / 2, 51);
  return {Pale, own < 0.12f ? 1 : own > 0.94f ? 3 : 2};
}

// Paving within an ellipse, without cut stones.
Ink Cobbles(Ink ground, int x, int y, float halfX, float halfY) {
  const int py = y + PatternOffset, row = py / 11, px = x + PatternOffset + row % 2 * 9, column = px / 18;
  if (Ellipse(column * 18 + 9 - row % 2 * 9 - PatternOffset, row * 11 + 5 - PatternOffset, 0, 60, halfX, halfY) < 0)
    return ground;
  const float u = (float(px % 18) - 8.5f) / 8.4f, v = (float(py % 11) - 5) / 5;
  if (std::pow(std::abs(u), 3.f) + std::pow(std::abs(v), 3.f) > 1) return {Pale, 1};
  return {Pale, (Hash(column, row, 61) < 0.3f ? 2 : 3) - (v < -0.55f)};
}

Ink Strewn(Ink ground, int x, int y, float share) {  // with straw
  const int py = y + PatternOffset, px = x + PatternOffset + py * 5 % 13;
  const float own = Hash(px / 7, py / 2, 71);
  return own < share && (px + py) % 7 < 5 ? Ink{Straw, own < share / 3 ? 3 : 2} : ground;
}

// The street, with ruts and hoof prints.
Ink Road(Ink ground, int x, int y, float middle = -130) {
  const float off = float(y) - middle - 7 * std::sin(float(x) * 0.012f), d = std::abs(off);
  const float rim = d + 16 * Noise(float(x + PatternOffset) * 0.03f, float(y + PatternOffset) * 0.06f, 7);
  if (rim > 46) return ground;
  if (std::abs(d - 18) < 2.5f + 2 * Noise(float(x + PatternOffset) * 0.05f, off > 0, 8))
    return {Earth, (off > 0) == (d < 18) ? 1 : 2};
  const int px = x + PatternOffset, py = y + PatternOffset, dx = px % 31, dy = py % 13;
  const bool hoof = dx < 5 && dy < 5 && (dy == 4 ? dx > 0 && dx < 4 : dy > 0 && (dx == 0 || dx == 4));
  if (hoof && Hash(px / 31, py / 13, 3) < 0.4f) return {Earth, 2};
  return rim > 41 ? Ink{Earth, 4} : Trodden(x, y);
}

// A path from the steps to the street.
Ink Path(Ink ground, int x, int y, Ink (*surface)(int, int), float half = 34) {
  const float rim =
      std::abs(float(x)) + 14 * Noise(float(x + PatternOffset) * 0.04f, float(y + PatternOffset) * 0.05f, 4);
  return y < PorchDeep && rim < half + 10 + 0.08f * float(-y) ? surface(x, y) : ground;
}

// === The ground around each house, and its porch

Ink SaloonLand(int x, int y) {
  const Ink ground = Ellipse(x, y, -60, -70, 420, 90) > 0 ? Trodden(x, y) : Sand(x, y);
  const float puddle = Ellipse(x, y, 318, -96, 56, 14);
  if (puddle > 0) return puddle < 0.12f ? Ink{Earth, 2} : Ink{Ramp("steel"), y % 7 == 0 && (x + y) % 37 < 15 ? 3 : 2};
  return Road(ground, x, y);
}

Ink SheriffLand(int x, int y) {
  return Road(Path(Ellipse(x, y, 250, -10, 190, 80) > 0 ? Trodden(x, y) : Sand(x, y), x, y, Trodden), x, y);
}

Ink StoreLand(int x, int y) {
  static const Shader plank = LevelBoards(Board, 3, 5, 11);
  if (std::abs(x) < 44 && y < -8 && y > -106)
    return y % 12 == 0 ? Ink{Earth, 1} : plank(y + PatternOffset, x + PatternOffset);
  const Ink ground = Ellipse(x, y, 330, 60, 150, 90) > 0 ? Trodden(x, y) : Sand(x, y);
  return Road(ground, x, y);
}

Ink GunsmithLand(int x, int y) {
  const float soot = Ellipse(x, y, -370, 70, 130, 110);
  if (soot > 0)
    return {Earth, Hash((x + PatternOffset) / 3, (y + PatternOffset) / 2, 5) < 0.12f ? 0
                   : soot > 0.25f                                                    ? 1
                   : soot > 0.1f                                                     ? 2
                                                                                     : 3};
  return Road(Path(Sand(x, y), x, y, Trodden), x, y);
}

Ink BankLand(int x, int y) {
  const int rim = std::max(std::abs(x) - 300, -y - 64);
  if (rim > 0 && rim < 12 && y < 330) return {Pale, rim < 2 || rim > 9 ? 1 : 2};
  return Cobbles(Sand(x, y), x, y, 580, 300);
}

Ink StableLand(int x, int y) {
  const Ink ground = Ellipse(x, y, 0, -40, 640, 110) > 0 ? Trodden(x, y) : Grass(x, y, Ellipse(x, y, 0, 200, 840, 420));
  return Strewn(Road(Path(ground, x, y, Trodden, 90), x, y), x, y, y > -90 ? 0.1f : 0.03f);
}

Ink DoctorLand(int x, int y) {
  const Ink ground = Grass(x, y, Ellipse(x, y, 0, 100, 640, 330));
  return Road(Path(ground, x, y, Gravel, 24), x, y);
}

Ink ChurchLand(int x, int y) {
  const Ink ground = Grass(x, y, Ellipse(x, y, 0, 80, 700, 420));
  const bool across = std::abs(float(y) + 34 - 6 * std::sin(float(x) * 0.02f)) < 13 && std::abs(x) < 430;
  return Path(across ? Gravel(x, y) : ground, x, y, Gravel);
}

Ink Boards(int x, int y) {
  static const Shader boards = LevelBoards(Board, 3, 8, 8);
  return boards(x + PatternOffset, y);
}

Ink SheriffPorch(int x, int y) {
  static const Shader boards = LevelBoards(Board, 2, 4, 16);
  return boards(x + PatternOffset, y);
}

Ink StorePorch(int x, int y) {
  static const Shader boards = UprightBoards(Board, 3, 6, 10);
  return boards(x + PatternOffset, y);
}

Ink GunsmithPorch(int x, int y) {
  static const Shader bricks = Bricks(Ramp("town.stone"), 3, 4);
  return bricks(x + PatternOffset, y);
}

Ink BankPorch(int x, int y) {
  static const Shader slabs = Ashlar(Pale, 3, 7, 46, 21);
  return slabs(x + PatternOffset, y);
}

Ink StablePorch(int x, int y) {
  static const Shader ramp = LevelBoards(Plank, 2, 9, 10);
  const int rim = 92 + (PorchDeep - y) / 3 - std::abs(x);
  if (rim > 0) return rim < 3 ? Ink{Bark, 1} : Strewn(ramp(x + PatternOffset, y), x, y, 0.1f);
  return Strewn(Trodden(x, y), x, y, 0.22f);
}

Ink DoctorPorch(int x, int y) {
  static const Shader boards = LevelBoards(Whitewash, 2, 3, 8);
  return boards(x + PatternOffset, y);
}

Ink ChurchPorch(int x, int y) {
  const int step = (PorchDeep - 1 - y) / 11, wide = 58 + 8 * step;
  if (step < 3 && std::abs(x) < wide) return {Pale, y % 11 == 9 ? 4 : y % 11 < 3 ? 1 : 3};
  return ChurchLand(x, y);
}

}  // namespace

const Plot Plots[8] = {{"saloon", 3, SaloonLand, Boards},      {"sheriff", 2, SheriffLand, SheriffPorch},
                       {"store", 1, StoreLand, StorePorch},    {"gunsmith", 1, GunsmithLand, GunsmithPorch},
                       {"bank", 1, BankLand, BankPorch},       {"stable", 0, StableLand, StablePorch},
                       {"doctor", 2, DoctorLand, DoctorPorch}, {"church", 0, ChurchLand, ChurchPorch}};

}  // namespace Forge
