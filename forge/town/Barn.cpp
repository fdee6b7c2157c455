// Floor and furniture of the stable, and the carpets of all houses.
#include "forge/town/Barn.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "forge/places/PropModel.h"
#include "forge/town/Furniture.h"
#include "forge/town/Joinery.h"

namespace Forge {

using namespace Mat;

namespace {

const int Earth = Ramp("town.ground"), Dark = Ramp("town.stone"), Red = Ramp("brick"), Amber = Ramp("hub.accent"),
          Mustard = Ramp("mustard");

// A piece of the stable's back wall; where two pieces meet, their edges form one post.
Relief Boarding(int kind) {
  Relief f(98, 68);
  f.Rect(0, 0, 96, 64, 0, [](int x, int y) {
    const int board = x / 8, at = x % 8;
    const bool knot = Hash(board, y / 4, 5) < 0.05f && at > 2 && at < 6;
    return Ink{Dark, at == 0 ? 1 : at == 1 ? 4 : knot ? 2 : Hash(board, 1, 3) < 0.3f ? 2 : 3};
  });
  for (const int x : {-46, 46}) f.Rect(x, 0, 5, 64, 6, Plain(Plank, 2));
  f.Rect(0, 0, 96, 3, 2, Plain(Dark, 1));
  f.Rect(0, 38, 96, 5, 7, LevelBoards(Plank, 3, 4, 5));
  if (kind == 2) {
    for (const int x : {-24, 6, 28}) f.Rect(x, 34, 3, 4, 8, Plain(Iron, 3));
    return f;
  }
  f.Rect(0, 43, 86, 21, 2, [](int x, int y) {  // the loft
    const float heap = 13 + 5 * Noise(float(x) * 0.12f, 1, 3);
    if (float(y) > heap) return Ink{Coal, 0};
    return Ink{Straw, Hash(x / 3, y, 7) < 0.3f ? 1 : Hash(x, y / 2, 8) < 0.2f ? 4 : float(y) > heap - 3 ? 3 : 2};
  });
  for (int i = 0; i < 13; i++) {  // hay that hangs down
    const int hang = 3 + int(7 * Hash(i, kind, 4));
    f.Rect(-36 + i * 6, 43 - hang, 2, hang + 2, 9, [=](int x, int) { return Ink{Straw, x ? 2 : 3 + i % 2}; });
  }
  if (kind == 0) {  // a rack of hay
    f.Rect(0, 14, 40, 17, 5, [](int x, int y) {
      return Ink{Straw, Hash(x / 2, y, 3) < 0.35f ? 1 : Hash(x, y / 2, 4) < 0.25f ? 4 : 3};
    });
    for (int i = 0; i < 8; i++) f.Rect(-21 + i * 6, 12, 2, 17, 8, Plain(Bark, 3));
    for (const int y : {11, 28}) f.Rect(0, y, 46, 3, 10, Plain(Bark, 4));
  } else {  // a window, and a horseshoe
    f.Rect(0, 11, 30, 22, 4, Plain(Plank, 3));
    f.Rect(0, 14, 24, 16, 0, [](int x, int y) {
      return x == 11 || x == 12 || y == 8 ? Ink{Plank, 1} : Ink{Amber, y > 11 ? 4 : y > 4 ? 3 : 2};
    });
    f.Rect(-32, 15, 12, 13, 4, [](int x, int y) {
      const float far = std::hypot(float(x) - 5.5f, (float(y) - 5) * 0.9f);
      return far < 6 && far > 3 && (y < 9 || std::abs(x - 5) > 2) ? Ink{Iron, x < 6 ? 4 : 3} : Ink{};
    });
  }
  return f;
}
Relief Rack() {
  return Boarding(0);
}
Relief WithWindow() {
  return Boarding(1);
}
Relief Bare() {
  return Boarding(2);
}

// The wall between two stalls, which runs north: its front post, and three units of its upper edge.
Relief StallWall() {
  Relief f(18, 146);
  f.Rect(0, 0, 8, 134, 0, [](int x, int y) { return Ink{Plank, x < 2 ? 4 : x > 5 ? 2 : y % 32 == 0 ? 1 : 3}; });
  f.Rect(0, 0, 8, 38, 1, [](int x, int y) { return Ink{Plank, y % 9 == 0 ? 0 : x < 2 ? 3 : 2}; });
  f.Rect(0, 0, 12, 44, 4, [](int x, int y) {
    return Ink{Bark, x < 3 ? 4 : x < 8 ? 3 : Hash(x, y / 5, 2) < 0.3f ? 0 : 1};
  });
  f.Rect(0, 44, 10, 8, 5, [](int x, int y) {
    const float far = std::hypot(float(x) - 4.5f, float(y) - 3.5f);
    return far < 4.8f ? Ink{Brass, x < 4 && y > 3 ? 4 : x + 7 - y < 9 ? 3 : 2} : Ink{};
  });
  return f;
}

Relief SaddleRack() {
  Relief f(52, 46);
  for (const int x : {-20, 20}) {
    f.Rect(x - 4, 0, 3, 18, 0, Plain(Stain, 3));
    f.Rect(x + 4, 0, 3, 18, 0, Plain(Stain, 2));
  }
  f.Rect(0, 16, 48, 4, 2, Plain(Stain, 4));
  for (const int side : {-1, 1}) {
    const int cloth = side < 0 ? Red : Ramp("teal");
    f.Rect(side * 12, 7, 19, 13, 4, [=](int x, int y) {
      return Ink{y == 0 ? Straw : cloth, y == 3 || y == 4 ? 4 : x % 6 == 0 ? 1 : 3};
    });
    Canvas c(22, 20);
    c.Sprite(0, 0,
             {"..............aa....", ".............abba...", "aa............bba...", "bba..........abb....",
              "cbba........abbb....", "ccbbaaaaaaaabbbb....", ".cbbbbbbbbbbbbbc....", ".ccbbbbbbbbbbbcc....",
              "..cccbbbbbbbccc.....", "....cbbbbbbcc.......", ".....cbbbbc.........", ".....cbbbbc.........",
              "......cbbc..........", "......cbbc..........", "......sbbs..........", "......s..s..........",
              "......ssss.........."},
             [](char k) {
               return k == 'a'   ? Ink{Leather, 4}
                      : k == 'b' ? Ink{Leather, 3}
                      : k == 'c' ? Ink{Leather, 1}
                      : k == 's' ? Ink{Brass, 4}
                                 : Ink{};
             });
    f.Draw(side * 12, 5, c, 6);
  }
  return f;
}

Relief Pump() {
  Relief f(66, 60);
  f.Rect(-6, 2, 44, 13, 0, LevelBoards(Board, 2, 3, 5));
  for (const int x : {-26, 14}) f.Rect(x, 0, 5, 17, 3, Plain(Board, 3));
  f.Slope(-6, 15, 44, 10, 3, 0, [](int x, int y) {
    const bool rim = x < 2 || x > 41 || y == 0 || y == 9;
    return rim ? Ink{Board, y == 0 ? 4 : 3} : Ink{Water, (x + y * 3) % 17 < 4 ? 4 : y > 6 ? 1 : 2};
  });
  f.Rect(23, 0, 8, 40, 4, [](int x, int y) { return Ink{Red, x == 0 ? 4 : y % 14 == 0 ? 4 : x < 5 ? 3 : 1}; });
  f.Rect(23, 40, 12, 4, 6, Plain(Red, 4));
  f.Rect(23, 44, 4, 5, 5, Plain(Iron, 3));
  f.Rect(14, 28, 14, 5, 6, [](int x, int y) { return y > 1 || x < 4 ? Ink{Iron, y == 4 ? 4 : 3} : Ink{}; });
  f.Rect(10, 18, 2, 11, 6, Plain(Water, 4));
  Canvas lever(10, 26);
  lever.Line(0, 1, 7, 4, {Iron, 3}, 2.4f);
  lever.Line(7, 4, 9, 24, {Iron, 3}, 2.2f);
  f.Draw(27, 22, lever, 8);
  return f;
}

Relief Desk() {
  Relief f(66, 56);
  for (const int x : {-20, 20})
    f.Rect(x, 0, 17, 20, 2, [](int dx, int y) {
      const bool knob = y % 10 == 5 && dx > 6 && dx < 10;
      return knob ? Ink{Brass, 4} : Ink{Stain, y % 10 == 0 ? 1 : dx == 0 ? 4 : 3};
    });
  f.Rect(0, 4, 24, 16, -6, Plain(Stain, 0));
  f.Slope(0, 19, 62, 14, 5, 0, [](int x, int y) {
    if (y == 0) return Ink{Stain, 4};
    return x > 8 && x < 53 && y > 2 && y < 12 ? Ink{Ramp("bottle"), 3} : Ink{Stain, 3};
  });
  f.Rect(0, 22, 26, 9, 3, [](int x, int y) {
    return Ink{Linen, x == 13 ? 1 : y == 8 || x == 0 ? 4 : y % 2 && x % 13 > 1 ? 2 : 3};
  });
  f.Rect(18, 24, 5, 5, 4, Plain(Ramp("denim"), 2));
  f.Rect(20, 29, 2, 9, 4, Plain(Linen, 4));
  f.Rect(-22, 25, 8, 3, 4, Plain(Brass, 3));
  f.Rect(-22, 28, 3, 6, 4, Plain(Brass, 4));
  f.Rect(-22, 33, 13, 8, 5, [](int x, int y) {
    return std::abs(x - 6) > 7 - y / 2 ? Ink{} : Ink{y < 2 ? Lamp : Ramp("teal"), y < 2 ? 4 : x < 5 ? 4 : 3};
  });
  return f;
}

Relief StrawPile() {
  Relief f(46, 30);
  f.Rect(0, 0, 42, 25, 0, [](int x, int y) {
    const float edge = 20 * std::sqrt(std::max(0.f, 1 - std::pow((float(x) - 20.5f) / 21, 2.f))) +
                       4 * Noise(float(x) * 0.3f, 1, 5) - 1;
    if (float(y) > edge) return Ink{};
    const float light = (float(y) / 22) - (float(x) - 14) / 60;
    return Ink{Straw, Hash((x + y) / 4, y, 3) < 0.25f  ? (light > 0.4f ? 2 : 1)
                      : Hash((x - y) / 3, y, 4) < 0.2f ? 4
                      : light > 0.25f                  ? 3
                                                       : 2};
  });
  return f;
}

constexpr Furniture All[] = {
    {"strawpile", StrawPile}, {"wall_barn", Rack},        {"wall_barn", WithWindow, 1}, {"wall_barnplain", Bare},
    {"stallwall", StallWall}, {"saddlerack", SaddleRack}, {"pumptrough", Pump},         {"desk", Desk}};

}  // namespace

std::span<const Furniture> Barn() {
  return All;
}

// A red carpet with gold, for the saloon.
Canvas Carpet() {
  Canvas c(96, 64);
  const int wine = Ramp("wine"), gold = Ramp("i.gold");
  c.Fill([=](int x, int y) {
    const int side = std::min(x, 95 - x), rim = std::min({side - 3, y, 63 - y});
    if (side < 3) return y % 3 == 1 ? Ink{} : Ink{Linen, side ? 3 : 2};  // fringe
    if (rim < 2) return Ink{wine, 1};
    if (rim < 8) return rim == 2 || rim == 7 ? Ink{gold, 2} : Ink{wine, (x + y) % 8 < 3 && rim > 3 && rim < 6 ? 4 : 2};
    const float u = std::abs(float(x) - 47.5f) / 26, v = std::abs(float(y) - 31.5f) / 17, star = u + v;
    if (star < 0.22f) return Ink{gold, 3};
    if (star < 0.36f) return Ink{wine, 0};
    if (star < 0.8f) return Ink{Red, int(star * 20) % 3 == 0 ? 3 : 2};
    if (star < 0.88f) return Ink{gold, 2};
    const int a = std::abs(x - 48) % 16, b = std::abs(y - 32) % 16;
    return Ink{Red, a + b == 16 || a == b ? 1 : a + b < 3 ? 3 : 2};
  });
  return c;
}
Canvas Blanket() {
  Canvas c(64, 48);
  const int teal = Ramp("teal"), brown = Ramp("saddle");
  c.Fill([=](int x, int y) {
    const int side = std::min(x, 63 - x), up = std::min(y, 47 - y);
    if (side < 2) return y % 2 ? Ink{} : Ink{Linen, 2};
    const int zig = std::abs(x % 12 - 6);
    if (up < 4) return Ink{brown, up == 3 ? 4 : 1};
    if (up < 7) return Ink{Linen, 3};
    if (up < 14) return up - 7 < zig ? Ink{Red, 2} : Ink{brown, 1};
    if (up == 14 || up == 15) return Ink{Mustard, 3};
    const int far = std::abs(x * 2 - 63) / 2 % 20 + std::abs(y * 2 - 47) / 2;
    return far < 3 ? Ink{Linen, 4} : far < 6 ? Ink{teal, 2} : far < 8 ? Ink{Linen, 3} : Ink{brown, 2};
  });
  return c;
}

// How thick the straw lies, from 0 to 1.
float Bedded(int x, int y) {
  struct Heap {
    float x, y, wide, deep;
  };
  constexpr Heap heaps[] = {{70, 318, 120, 40}, {230, 300, 90, 26}, {500, 306, 130, 46}, {690, 250, 80, 96}};
  float most = 0;
  for (const Heap& heap : heaps)
    most = std::max(most, 1 - std::hypot((float(x) - heap.x) / heap.wide, (float(y) - heap.y) / heap.deep));
  return most > 0 ? 1.5f * most + 0.5f * (Noise(float(x) * 0.05f, float(y) * 0.1f, 20) - 0.5f) : 0;
}

Canvas StableFloor() {
  Canvas c(768, 352);
  constexpr int Stall = 96, Gutter = 104, Boards = 578;
  c.Fill([](int x, int y) {
    if (x >= Boards && y < 140) {  // the boarded corner for saddles
      const int board = y / 10, along = x + int(Hash(board, 1, 2) * 70);
      return Ink{Plank, y % 10 == 0 || along % 74 == 0 ? 1 : y > 136 ? 1 : Hash(board, along / 74, 3) < 0.3f ? 2 : 3};
    }
    if (x < Boards && y < Stall) {  // the straw in a stall, thicker along its sides
      const float side = std::abs(float(x % 96) - 48) / 48,
                  deep = 0.35f + 0.5f * side * side + 0.25f * (1 - float(y) / Stall);
      const int along = x + int(6 * Hash(y, 1, 4));
      if (Hash(along / 6, y, 5) < deep)
        return Ink{Straw, Hash(along / 6, y, 6) < 0.2f ? 1 : Hash(along / 6, y, 7) < 0.12f ? 3 : 2};
      return Ink{Earth, 1};
    }
    if (x < Boards && y < Gutter) return Ink{Rock, x % 22 == 0 || y == Stall ? 1 : y == Gutter - 1 ? 4 : 3};
    if (x < Boards && y < Gutter + 5) {  // the gutter
      if (Hash(x / 5, y, 16) < 0.16f) return Ink{Straw, 1};
      const float wet = Noise(float(x) * 0.035f, 2, 17) - 0.06f * std::abs(float(y - Gutter) - 2.5f);
      return wet > 0.46f ? Ink{Water, (x / 9 + y) % 7 == 0 ? 2 : 1} : Ink{Rock, y == Gutter ? 0 : 1};
    }
    if (x < Boards && y < Gutter + 10) return Ink{Rock, x % 22 == 11 || y == Gutter + 9 ? 1 : 3};
    // Worn planks from the gate to the gutter.
    constexpr int left = 338, right = 430;
    const int row = (y - Gutter) / 12, in = (y - Gutter) % 12;
    const int from = left + int(7 * Hash(row, 3, 11)), to = right - int(7 * Hash(row, 4, 11));
    if (x >= from && x < to) {
      const int wood = Ramp("desert.shadow"), tone = Hash(row, 6, 11) < 0.3f ? 3 : 4;
      const bool nail = (x == left + 12 || x == right - 13) && in == 5;
      const bool split = in % 4 == 2 && Hash(x / 13, row * 3 + in / 4, 12) < 0.12f;
      return Ink{wood, in == 0 || nail ? 2 : in == 11 || split || x == to - 1 ? 3 : tone};
    }
    const int wall = std::min({x, 767 - x, 351 - y});
    if (Hash(x / 5, y, 13) < 0.75f - 0.035f * float(wall) - 0.4f * Noise(float(x) * 0.05f, float(y) * 0.05f, 6))
      return Ink{Straw, Hash(x / 5, y, 14) < 0.3f ? 1 : 2};  // straw along the walls
    if (Hash(x / 5, y, 18) < Bedded(x, y)) return Ink{Straw, Hash(x / 5, y, 19) < 0.3f ? 3 : 2};
    // Evening light from two windows in the west wall.
    const int down = y - x / 2 - 124;
    const bool bar = down % 76 == 19 || down % 76 == 20 || (x > 78 && x < 82);
    if (x >= 16 && down >= 0 && down < 152 && down % 76 < 40 && !bar && Hash(x / 2, y / 2, 15) > float(x - 96) / 64)
      return Ink{Earth, 2};
    const float worn = Noise(float(x) * 0.02f, float(y) * 0.04f, 8);  // bare spots without a sharp edge
    return Ink{Earth, Hash(x / 2, y, 9) < 0.015f + 0.035f * worn ? 2 : Hash(x / 3, y, 10) < 0.006f ? 0 : 1};
  });
  // Hoof prints.
  const auto way = [&](float x0, float y0, float x1, float y1, int seed) {
    const float length = std::hypot(x1 - x0, y1 - y0);
    for (int i = 0; float(i) * 11 < length; i++) {
      const float t = float(i) * 11 / length, side = (i % 2 ? 5.f : -5.f) + 6 * (Hash(i, seed, 1) - 0.5f);
      const int x = int(x0 + (x1 - x0) * t + side), y = int(y0 + (y1 - y0) * t + side * 0.3f);
      c.Rect(x, y, 4, 1, {Earth, 0});
      c.Rect(x - 1, y + 1, 1, 3, {Earth, 0});
      c.Rect(x + 4, y + 1, 1, 3, {Earth, 0});
      c.Rect(x, y + 4, 4, 1, {Earth, 3});
    }
  };
  way(384, 350, 250, 122, 1);
  way(384, 350, 430, 122, 2);
  way(250, 160, 60, 122, 3);
  way(400, 250, 620, 150, 4);
  way(300, 210, 120, 222, 5);
  c.Fill([wet = Ramp("board")](int x, int y) {  // wet ground around the pump
    const float far =
        std::hypot((float(x) - 84) / 44, (float(y) - 252) / 12) + 0.25f * Noise(float(x) * 0.1f, float(y) * 0.2f, 4);
    return far < 0.78f ? Ink{wet, 1} : far < 0.9f ? Ink{Earth, 0} : Ink{};
  });
  for (const auto& [x, y, wide, count] : {std::array{525, 316, 60, 90},
                                          {480, 300, 46, 50},
                                          {40, 316, 40, 40},
                                          {300, 128, 290, 130},
                                          {285, 156, 40, 40},
                                          {592, 272, 46, 26},
                                          {650, 240, 46, 26},
                                          {708, 222, 44, 44}}) {
    for (int i = 0; i < count; i++) {  // loose straw
      const float a = 6.283f * Hash(i, x, 2), far = std::sqrt(Hash(i, x, 3)) * float(wide);
      const float px = float(x) + std::cos(a) * far, py = float(y) + std::sin(a) * std::min(far * 0.4f, 16.f);
      const float turn = 3.14f * Hash(i, x, 4);
      c.Line(px, py, px + 5 * std::cos(turn), py + 3 * std::sin(turn), {Straw, 2 + i % 3}, 0.8f);
    }
  }
  return c;
}

}  // namespace Forge
