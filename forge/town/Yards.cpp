/*
 * Paints the ground around eight houses pixel by pixel and writes four pictures of each into the
 * pack. For each pixel Yards calls Seen, which picks the porch or land painter from the house's
 * Plot, turns the Ink it returns into a colour and darkens that with the distance from the house.
 * The painters work in layers: a surface such as Sand is chosen first, then Path and Road take it
 * as their ground and hand it back where they don't cover it. Seen is given a place, not a
 * picture, so neighbouring pictures follow one pattern.
 */
#include "forge/town/Yards.h"

#include <algorithm>
#include <cmath>

#include "forge/places/Thing.h"
#include "forge/town/Joinery.h"

namespace Forge {

using namespace Mat;

namespace {

constexpr int Tile = 32, PorchDeep = 2 * Tile;
constexpr int Side = 13 * Tile, Before = 7 * Tile, Behind = 4 * Tile;  // how far one sees
// Division and % round towards 0, so cells would mirror at x = 0 and remainders turn negative.
// Adding this first avoids both: the leftmost place, -832, becomes 3264.
constexpr int Far = 4096;                                              // keeps what repeats above 0

const int Earth = Ramp("desert.wall"), Dust = Ramp("desert.ground"), Lawn = Ramp("plantation.ground"),
          Pale = Ramp("fort.stone");

constexpr Engine::Rgba Dark{61, 48, 64, 255};  // what the game shows beyond the picture

// All places are counted from the middle of a porch's lower edge, y upwards.

// === Surfaces

// Above 0 within an oval whose edge is ragged.
float Patch(int x, int y, float midX, float midY, float halfX, float halfY) {
  const float rough = Noise(float(x + Far) * 0.05f, float(y + Far) * 0.07f, 9) - 0.5f;
  // Before the noise shifts it, this is 1 in the middle, 0 on the oval and negative outside. Some
  // callers also use the height for bands inside the edge.
  return 1 - std::hypot((float(x) - midX) / halfX, (float(y) - midY) / halfY) + 0.4f * rough;
}

Ink Sand(int x, int y) {
  const int px = x + Far, py = y + Far, column = px / 23, row = py / 17;
  if (Scatter(column, row, 31) < 0.09f) {  // a pebble
    // Scatter is asked with the cell, so all its pixels agree on one pebble. While Scatter stays
    // below 1, the pebble ends at column 20 of 23 and row 14 of 17 at most, so no cell edge cuts
    // it.
    const int dx = px % 23 - 2 - int(Scatter(column, row, 32) * 15),
              dy = py % 17 - 2 - int(Scatter(column, row, 33) * 10);
    if (dx >= 0 && dx < 5 && dy >= 0 && dy < 4 && (dy < 3 || (dx > 0 && dx < 4))) {
      return {Rock, dy == 0 ? 1 : dy == 3 || dx == 0 ? 4 : 3};
    }
  }
  return {Dust, Noise(float(px) * 0.02f, float(py) * 0.04f, 5) > 0.62f ? 2 : 1};
}

Ink Grass(int x, int y) {
  const int py = y + Far, row = py / 6, px = x + Far + row % 3 * 4, dx = px % 9, dy = py % 6;
  const float thick = Noise(float(px) * 0.03f, float(py) * 0.04f, 6);
  const bool blade = (dx == 3 && dy < 4) || (dx == 5 && dy < 5) || (dx == 1 && dy < 2);
  // The chance of a tuft grows with thick, from 0.25 at 0 to 0.75 at 1. Tips begin at a blade's
  // fourth pixel, so the blade of two pixels has none.
  if (blade && Scatter(px / 9, row, 41) < 0.25f + 0.5f * thick) return {Lawn, dy > 2 ? 3 : 0};
  return {Lawn, 1};
}

Ink Trodden(int x, int y) {
  const float lump = Scatter((x + Far) / 4, (y + Far) / 2, 52);
  return {Earth, lump < 0.08f ? 2 : lump > 0.96f ? 4 : 3};
}

Ink Gravel(int x, int y) {
  const float own = Scatter((x + Far) / 2, (y + Far) / 2, 51);
  return {Pale, own < 0.14f ? 1 : own > 0.9f ? 4 : own > 0.6f ? 3 : 2};
}

Ink Cobbles(int x, int y) {
  const int py = y + Far, row = py / 11, px = x + Far + row % 2 * 9;
  // Both run from about -1 to 1 across a stone. The sum of their cubes gives a box with round
  // corners: near 0 in the middle, about 2 in a corner, and above 1 it is joint.
  const float u = (float(px % 18) - 8.5f) / 8.4f, v = (float(py % 11) - 5) / 5;
  if (std::pow(std::abs(u), 3.f) + std::pow(std::abs(v), 3.f) > 1) return {Pale, 1};
  const int own = Scatter(px / 18, row, 61) < 0.3f ? 2 : 3;
  return {Pale, own - (v < -0.55f)};
}

Ink Strewn(Ink ground, int x, int y, float share) {  // with straw
  const int py = y + Far, px = x + Far + py * 5 % 13;
  const float own = Scatter(px / 7, py / 2, 71);
  return own < share && (px + py) % 7 < 5 ? Ink{Straw, own < share / 3 ? 3 : 2} : ground;
}

// The street: wheels and hooves go by.
Ink Road(Ink ground, int x, int y, float middle = -130) {
  const float off = float(y) - middle - 7 * std::sin(float(x) * 0.012f), d = std::abs(off);
  const float rim = d + 16 * Noise(float(x + Far) * 0.03f, float(y + Far) * 0.06f, 7);
  if (rim > 46) return ground;
  // Two ruts, 18 pixels either side of the middle. off > 0 gives the noise a second coordinate of
  // 0 or 1, so their widths vary separately. Step 1 goes to the lower half of both: d < 18 in the
  // upper rut, d >= 18 in the lower.
  if (std::abs(d - 18) < 2.5f + 2 * Noise(float(x + Far) * 0.05f, off > 0, 8))
    return {Earth, (off > 0) == (d < 18) ? 1 : 2};
  const int px = x + Far, py = y + Far, dx = px % 31, dy = py % 13;
  // A ring of radius 3 around (9, 5) of the cell; dx < 12 cuts off its right side and leaves it
  // open.
  const bool hoof = std::abs(std::hypot(float(dx) - 9, float(dy) - 5) - 3) < 0.9f && dx < 12;
  if (hoof && Scatter(px / 31, py / 13, 3) < 0.4f) return {Earth, 2};
  return rim > 41 ? Ink{Earth, 4} : Trodden(x, y);
}

// From the steps out to the street.
Ink Path(Ink ground, int x, int y, Ink (*surface)(int, int), float half = 34) {
  const float rim = std::abs(float(x)) + 14 * Noise(float(x + Far) * 0.04f, float(y + Far) * 0.05f, 4);
  return y < PorchDeep && rim < half + 10 + 0.08f * float(-y) ? surface(x, y) : ground;
}

// === What lies around the houses, and on their porches

Ink SaloonLand(int x, int y) {
  const Ink ground = Patch(x, y, -60, -70, 420, 90) > 0 ? Trodden(x, y) : Sand(x, y);
  // Settled before Road, because the puddle reaches into the street and would be covered there.
  const float puddle = Patch(x, y, 210, -92, 62, 17);
  if (puddle > 0) return puddle < 0.12f ? Ink{Earth, 2} : Ink{Ramp("slate"), y % 9 == 0 && x % 37 < 19 ? 3 : 2};
  return Road(ground, x, y);
}

Ink SheriffLand(int x, int y) {
  return Road(Path(Patch(x, y, 250, -10, 190, 80) > 0 ? Trodden(x, y) : Sand(x, y), x, y, Trodden), x, y);
}

Ink StoreLand(int x, int y) {
  static const Surface plank = LevelBoards(Board, 3, 5, 11);
  // The planks reach into the street too, so they also come before Road. x and y change places to
  // turn the level boards by a quarter.
  if (std::abs(x) < 44 && y < -8 && y > -106) return y % 12 == 0 ? Ink{Earth, 1} : plank(y + Far, x + Far);
  const Ink ground = Patch(x, y, 330, 60, 150, 90) > 0 ? Trodden(x, y) : Sand(x, y);
  return Road(ground, x, y);
}

Ink GunsmithLand(int x, int y) {
  const float soot = Patch(x, y, -370, 70, 130, 110);
  if (soot > 0)
    return {Earth, Scatter((x + Far) / 3, (y + Far) / 2, 5) < 0.12f ? 0 : soot > 0.25f ? 1 : soot > 0.1f ? 2 : 3};
  return Road(Path(Sand(x, y), x, y, Trodden), x, y);
}

Ink BankLand(int x, int y) {
  const float square = Patch(x, y, 0, 60, 580, 300);
  if (square < 0) return Sand(x, y);
  // How far a place lies outside the box |x| <= 300, y >= -64. The kerb is 1 to 11: x = 305 at y =
  // 0 gives 5, its plain middle, while 1, 10 and 11 are its edge lines.
  const int rim = std::max(std::abs(x) - 300, -y - 64);
  return rim > 0 && rim < 12 ? Ink{Pale, rim < 2 || rim > 9 ? 0 : 1} : Cobbles(x, y);
}

Ink StableLand(int x, int y) {
  const Ink ground = Patch(x, y, 0, -40, 640, 110) > 0   ? Trodden(x, y)
                     : Patch(x, y, 0, 200, 760, 420) > 0 ? Grass(x, y)
                                                         : Sand(x, y);
  return Strewn(Road(Path(ground, x, y, Trodden, 90), x, y), x, y, y > -90 ? 0.1f : 0.03f);
}

Ink DoctorLand(int x, int y) {
  const bool lawn = Patch(x, y, 0, 90, 610, 330) > 0 && y > -96;
  const Ink ground = lawn ? Grass(x, y) : Sand(x, y);
  return Road(Path(ground, x, y, Gravel, 24), x, y);
}

Ink ChurchLand(int x, int y) {
  const Ink ground = Patch(x, y, 0, 60, 680, 420) > 0 ? Grass(x, y) : Sand(x, y);
  const bool across = std::abs(float(y) + 34 - 6 * std::sin(float(x) * 0.02f)) < 13 && std::abs(x) < 430;
  return Path(across ? Gravel(x, y) : ground, x, y, Gravel);
}

Ink Boards(int x, int y) {
  static const Surface boards = LevelBoards(Board, 3, 8, 8);
  // y needs no Far, since Seen asks for porches from y = 0 up; x does, as it runs to both sides.
  return boards(x + Far, y);
}

Ink SaloonPorch(int x, int y) {
  // The doors swing below and above the light.
  const bool door = std::abs(x) < 30 + (PorchDeep - y) / 5 && y > 14;
  return door && std::abs(x) > 2 ? Ink{Ramp("hub.accent"), y > 50 ? 3 : 2} : Boards(x, y);
}

Ink SheriffPorch(int x, int y) {
  static const Surface boards = LevelBoards(Plank, 3, 4, 16);
  return boards(x + Far, y);
}

Ink StorePorch(int x, int y) {
  static const Surface boards = UprightBoards(Board, 3, 6, 10);
  return boards(x + Far, y);
}

Ink GunsmithPorch(int x, int y) {
  static const Surface bricks = Bricks(Ramp("city.wall"), 2, 4);
  return bricks(x + Far, y);
}

Ink BankPorch(int x, int y) {
  static const Surface slabs = Ashlar(Pale, 3, 7, 46, 21);
  return slabs(x + Far, y);
}

Ink StablePorch(int x, int y) {
  static const Surface ramp = LevelBoards(Plank, 2, 9, 10);
  const int rim = 92 + (PorchDeep - y) / 3 - std::abs(x);
  if (rim > 0) return rim < 3 ? Ink{Bark, 1} : Strewn(ramp(x + Far, y), x, y, 0.1f);
  return Strewn(Trodden(x, y), x, y, 0.22f);
}

Ink DoctorPorch(int x, int y) {
  static const Surface boards = LevelBoards(Whitewash, 2, 3, 8);
  return boards(x + Far, y);
}

Ink ChurchPorch(int x, int y) {
  // Steps count down from the wall, 11 rows each: y = 63 gives 0 with half width 58, y = 31 gives
  // 2 with 74. From y = 30 down the land goes on.
  const int step = (PorchDeep - 1 - y) / 11, wide = 58 + 8 * step;
  if (step < 3 && std::abs(x) < wide) return {Pale, y % 11 == 9 ? 4 : y % 11 < 3 ? 1 : 3};
  return ChurchLand(x, y);
}

// === Light

struct Plot {
  const char* house;
  int wide, deep;  // of its room, in tiles
  Ink (*land)(int x, int y);
  Ink (*porch)(int x, int y);

  int Half() const { return (wide / 2 + 1) * Tile; }
  int Top() const { return (deep + 6) * Tile; }  // with its porch and the back wall
};

float Steps(float t, int count) {
  // Rounds t to one of count + 1 levels, so that light falls in bands: 0.3 with a count of 6
  // becomes 2 / 6.
  return std::floor(std::clamp(t, 0.f, 1.f) * float(count) + 0.5f) / float(count);
}

// What the windows reach keeps some of its colour; farther off all goes over into the dark.
Engine::Rgba Seen(const Plot& plot, int x, int y) {
  const bool porch = y >= 0 && y < PorchDeep && std::abs(x) < plot.Half();
  const Ink ink = porch ? plot.porch(x, y) : plot.land(x, y);
  const Engine::Rgba c = Shade(ink.ramp, ink.step);
  const auto dim = [](uint8_t v, float k) { return uint8_t(std::min(255.f, float(v) * k)); };
  if (porch) {
    // k is 1 up to y = 42 and falls to 0.55 at y = 63, right under the wall.
    const float k = 1 - 0.45f * Steps(float(y - PorchDeep + 22) / 22, 6);  // under the wall
    return {dim(c.r, 0.54f * k), dim(c.g, 0.46f * k), dim(c.b, 0.48f * k), 255};
  }
  const float off = std::hypot(float(std::max(std::abs(x) - plot.Half(), 0)), float(std::max({-y, y - plot.Top(), 0})));
  const float tiles = off / Tile + 1.5f * (Noise(float(x + Far) * 0.02f, float(y + Far) * 0.02f, 12) - 0.5f);
  // k sinks from 1.2 at the house to 0.8 at 5 tiles. seen is 1 up to 7.5 tiles, 6 / 12 at 10 tiles
  // and 0 from 12.5.
  const float k = 0.8f + 0.4f * Steps(1 - tiles / 5, 8), seen = Steps((12.5f - tiles) / 5, 12);
  const auto into = [=](uint8_t v, float tint, uint8_t dark) {
    // With seen at 0 this is exactly Dark, so the far ground matches what lies beyond the picture.
    return uint8_t(float(dark) + (float(v) * tint * k - float(dark)) * seen);
  };
  return {into(c.r, 0.34f, Dark.r), into(c.g, 0.31f, Dark.g), into(c.b, 0.42f, Dark.b), 255};
}

}  // namespace

void Yards(Engine::PackWriter& writer) {
  constexpr Plot plots[] = {
      {"saloon", 24, 13, SaloonLand, SaloonPorch}, {"sheriff", 16, 9, SheriffLand, SheriffPorch},
      {"store", 14, 9, StoreLand, StorePorch},     {"gunsmith", 14, 9, GunsmithLand, GunsmithPorch},
      {"bank", 14, 9, BankLand, BankPorch},        {"stable", 24, 11, StableLand, StablePorch},
      {"doctor", 16, 10, DoctorLand, DoctorPorch}, {"church", 14, 11, ChurchLand, ChurchPorch}};
  for (const Plot& plot : plots) {
    const auto add = [&](const char* part, int left, int right, int low, int high) {
      Engine::Image image(right - left, high - low);
      for (int y = 0; y < image.h; y++) {
        // Image rows go down while places go up: row 0 shows y = high - 1, the last row y = low.
        for (int x = 0; x < image.w; x++) image.At(x, y) = Seen(plot, left + x, high - 1 - y);
      }
      const std::string house = plot.house;
      // -left and high are where the middle of the porch's lower edge lies, counted from the
      // picture's left and top. It may lie outside: for _right, -left is negative.
      Add(writer, "yard_" + house + part, image, float(-left), float(high), "town/yard_" + house);
    };
    const int half = plot.Half(), top = plot.Top();
    // The sides take the corners, so front and back are just as wide as the house. Nothing is
    // painted twice, and the house's own place stays free from y = 64 to top.
    add("_left", -half - Side, -half, -Before, top + Behind);
    add("_right", half, half + Side, -Before, top + Behind);
    add("_front", -half, half, -Before, PorchDeep);
    add("_back", -half, half, top, top + Behind);
  }
}

}  // namespace Forge
