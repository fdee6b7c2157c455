// Furniture of gunsmith, sheriff and bank.
#include <algorithm>
#include <array>
#include <cmath>

#include "forge/places/PropModel.h"
#include "forge/town/Furniture.h"
#include "forge/town/Joinery.h"

namespace Forge {

using namespace Mat;

namespace {

const int Gold = Ramp("i.gold"), Slate = Ramp("slate"), Red = Ramp("brick"), Paper = Ramp("i.paper"),
          Blued = Ramp("i.blued"), Walnut = Ramp("i.wood"), Amber = Ramp("hub.accent"), Green = Ramp("bottle");

// A rifle that points to the right.
Canvas LongGun(int length, int kind) {
  Canvas c(length, 11);
  const float butt = kind % 2 ? 8.5f : 7.5f;
  for (int x = 0; x < 22; x++) {
    const float t = float(x) / 21, half = x < 13 ? 3.6f - t * 2 : 1.7f;
    const float mid = butt - t * (butt - 4.6f);
    for (float y = mid - half; y < mid + half; y++) {
      c.Set(float(x), y, {Walnut, y < mid - half + 1 ? 4 : y > mid + half - 1.5f ? 1 : x % 7 == 3 ? 2 : 3});
    }
  }
  c.Rect(0, int(butt) - 3, 1, 7, {kind == 2 ? Brass : Iron, 3});
  const int lock = kind == 2 ? Gold : kind == 1 ? Brass : Blued;
  c.Rect(20, 2, 11, 4, {lock, 3});
  c.Rect(20, 2, 11, 1, {lock, 4});
  c.Rect(20, 5, 11, 1, {lock, 1});
  c.Rect(19, 0, 2, 3, {Iron, 3});  // hammer
  c.Line(22, 6, 24, 9.5f, {lock, 2}, 1);
  c.Line(24, 9.5f, 29, 9, {lock, 3}, 1);
  c.Line(29, 9, 30, 6, {lock, 2}, 1);
  c.Rect(31, 3, length - 32, 2, {Blued, 3});
  c.Rect(31, 3, length - 32, 1, {Blued, 4});
  c.Rect(31, 5, (length - 31) * (kind == 1 ? 6 : 4) / 10, 2, {Walnut, 3});
  c.Rect(31, 6, (length - 31) * (kind == 1 ? 6 : 4) / 10, 1, {Walnut, 1});
  for (const int x : {40, length - 16}) c.Rect(x, 3, 2, 3, {lock, 4});
  c.Rect(length - 4, 2, 1, 1, {Brass, 4});
  return c;
}

Canvas Revolver(bool ivory) {
  Canvas c(17, 10);
  const int grip = ivory ? Bone : Walnut;
  c.Sprite(0, 0,
           {".....b.bbb.......", "....bbbbccbaaaaaa", "...bbbbccccbbbbbb", "..gbbbbcccdddd...", ".ggbb.bddd.......",
            ".gg.b..b.........", "ggg..bb..........", "ggg..............", "gg..............."},
           [&](char k) {
             return k == 'a'   ? Ink{Steel, 4}
                    : k == 'b' ? Ink{Blued, 3}
                    : k == 'c' ? Ink{Steel, 3}
                    : k == 'd' ? Ink{Blued, 1}
                    : k == 'g' ? Ink{grip, 3}
                               : Ink{};
           });
  return c;
}

// Slate boards with guns on them, in the colours of the house's front.
Relief GunWallOf(int look) {
  Relief f(104, 84);
  f.Rect(0, 0, 88, 16, 8, Panels(Stain, 3, 22, 16));
  for (int i = 0; i < 4; i++) f.Rect(-33 + i * 22, 7, 3, 3, 9, Plain(Brass, 4));
  f.Rect(0, 15, 90, 3, 11, Plain(Stain, 4));
  f.Rect(0, 18, 88, 58, 0, UprightBoards(Slate, 2, 3, 8));
  for (const int x : {-43, 43}) f.Rect(x, 18, 4, 58, 5, Plain(Stain, 3));
  f.Rect(0, 75, 92, 4, 7, Plain(Stain, 4));
  f.Rect(0, 73, 82, 1, 1, Plain(Gold, 3));
  for (int i = 0; i < 3; i++) {
    const int y = 30 + i * 11, length = std::array{64, 72, 68}[size_t(i + look) % 3], kind = (i + look) % 2;
    for (const int x : {-30, 24}) f.Rect(x, y + 1, 3, 4, 2, Plain(Brass, 2));
    f.Draw(kind ? 4 : -5, y, LongGun(length, kind), 3);
  }
  for (const int x : {-28, 26}) f.Rect(x, 64, 4, 5, 2, Plain(Brass, 3));
  if (look) {
    for (const int x : {-28, 0, 28}) f.Draw(x, 62, Revolver(1), 4);
  } else {
    f.Draw(0, 62, LongGun(82, 2), 5);
  }
  for (int i = 0; i < 4; i++) f.Draw(-30 + i * 20, 19, Revolver((i + look) % 2), 3);
  return f;
}
Relief GunWall() {
  return GunWallOf(0);
}

Relief Case(const std::function<void(Canvas&)>& fill, int cloth) {
  Relief f(56, 44);
  f.Rect(0, 0, 46, 18, 0, Panels(Stain, 3, 23, 18));
  f.Rect(0, 0, 48, 3, 3, Plain(Stain, 1));
  f.Slope(0, 17, 48, 18, 5, 0, [=](int x, int y) {  // the inside of the case, seen from above
    const bool frame = x < 2 || x > 45 || y < 2 || y > 15;
    return Ink{frame ? Brass : cloth, frame ? (y < 2 ? 4 : 3) : (x + y) % 9 == 0 ? 3 : 2};
  });
  Canvas in(42, 13);
  fill(in);
  f.Draw(0, 19, in, 2);
  f.Rect(0, 19, 42, 13, 2.4f, [](int x, int y) {  // a reflection on the glass
    const int across = (x + y) % 30;
    return across == 3 || (across > 5 && across < 7) ? Ink{Ramp("i.glass"), 4} : Ink{};
  });
  return f;
}

Relief GunCase() {
  return Case(
      [](Canvas& c) {
        for (int i = 0; i < 2; i++) {
          const Canvas gun = Revolver(i);
          c.Fill([&](int x, int y) { return gun.Get(x - 1 - i * 21, y - 2); });
        }
      },
      Red);
}

Relief DisplayCase() {
  return Case(
      [](Canvas& c) {
        for (int i = 0; i < 5; i++) {  // a watch, a comb, ribbons, a knife
          const int x = 2 + i * 8;
          if (i == 0 || i == 3) {
            c.Circle(float(x) + 3, 7, 3.2f, {Gold, 3});
            c.Circle(float(x) + 3, 7, 2, {Linen, 4});
            c.Line(float(x) + 3, 4, float(x) + 5, 1, {Gold, 2}, 1);
          } else {
            const int cloth = i == 1 ? Ramp("teal") : i == 2 ? Red : Ramp("mustard");
            c.Rect(x, 4, 6, 6, {cloth, 3});
            c.Rect(x, 4, 6, 1, {cloth, 4});
            c.Rect(x + 2, 4, 2, 6, {cloth, 1});
          }
        }
      },
      Green);
}

Relief WorkBench() {
  Relief f(76, 60);
  Feet(f, {-30, 30}, 16, Plank, 7);
  f.Rect(0, 3, 56, 3, -2, Plain(Plank, 1));
  f.Rect(-12, 6, 14, 9, -1, [](int x, int y) { return Ink{Iron, y > 6 ? 3 : x % 5 == 0 ? 1 : 2}; });  // tool box below
  f.Rect(0, 14, 70, 5, 3, LevelBoards(Plank, 3, 4, 5));
  f.Slope(0, 18, 70, 14, 4, 0, [](int x, int y) {
    return Ink{Plank, y == 0 ? 4 : Hash(x / 12, y / 3, 6) < 0.2f ? 2 : 3};
  });
  f.Rect(-26, 22, 10, 12, 5, [](int x, int y) {  // the vice
    if (y > 8) return Ink{Steel, x < 3 || x > 6 ? 3 : 1};
    return x > 1 && x < 8 ? Ink{Iron, x < 4 ? 3 : 2} : Ink{};
  });
  f.Draw(6, 26, LongGun(52, 0), 6);
  for (int i = 0; i < 5; i++) f.Rect(-6 + i * 7, 20, 2, 5, 4, Plain(i % 2 ? Steel : Red, 3));
  f.Rect(30, 20, 6, 5, 4, Plain(Brass, 3));
  f.Rect(0, 38, 66, 2, 0, Plain(Stain, 3));  // a rack for files and pliers
  Feet(f, {}, 0, Stain);
  for (const int x : {-32, 32}) f.Rect(x, 30, 3, 11, 0, Plain(Stain, 3));
  for (int i = 0; i < 8; i++) {
    f.Rect(-24 + i * 7, 40, 2, 8 - i % 3 * 2, 1, [=](int, int y) {
      return y < 4 ? Ink{i % 3 ? Red : Walnut, 3} : Ink{Steel, 4};
    });
  }
  return f;
}

// A forge of brick with an open fire and a large hood.
Relief Furnace() {
  Relief f(130, 112);
  f.Rect(0, 0, 60, 30, 0, Bricks(Red, 2, 4));
  f.Rect(0, 0, 62, 4, 3, Plain(Rock, 2));
  f.Rect(-10, 5, 22, 17, -4, [](int x, int y) {  // the ash door
    return std::hypot(float(x) - 10.5f, float(std::max(0, y - 8))) < 11 ? Ink{Coal, y < 3 && x % 4 < 3 ? 2 : 0} : Ink{};
  });
  f.Rect(0, 29, 66, 4, 5, Plain(Rock, 3));
  f.Rect(0, 40, 54, 20, -4, [](int x, int y) {  // soot on the wall behind
    const Ink brick = Bricks(Red, 2, 4)(x, y);
    return Ink{std::abs(x - 27) < 20 - y / 3 ? Coal : brick.ramp, std::abs(x - 27) < 20 - y / 3 ? 1 : brick.step - 1};
  });
  f.Slope(0, 33, 62, 12, 3, 0, [](int x, int y) {
    const float far = std::hypot((float(x) - 30.5f) / 26, (float(y) - 5) / 6);
    if (far > 1) return Ink{Rock, 2};
    const float heat = 1 - far + 0.5f * Hash(x / 2, y / 2, 3);
    return heat > 1       ? Ink{Lamp, 4}
           : heat > 0.75f ? Ink{Fire, 3}
           : heat > 0.45f ? Ink{Fire, 2}
           : heat > 0.25f ? Ink{Fire, 0}
                          : Ink{Coal, 1};
  });
  for (int i = 0; i < 7; i++) {  // flames
    const int tall = std::array{7, 11, 16, 20, 13, 15, 6}[size_t(i)];
    f.Rect(-18 + i * 6, 38, 7, tall, 2, [=](int x, int y) {
      const float half = 3.4f * (1 - float(y) / float(tall)),
                  side = std::abs(float(x) - 3 - std::sin(float(y) * 0.5f + float(i)));
      return side > half ? Ink{} : Ink{y < tall / 3 ? Lamp : Fire, side < half * 0.4f ? 4 : y < tall / 2 ? 3 : 2};
    });
  }
  f.Rect(0, 57, 64, 4, 12, Plain(Copper, 3));
  for (int y = 0; y < 22; y++) {  // the hood
    const int wide = 62 - y * 3 / 2;
    f.Rect(0, 61 + y, wide, 1, 11 - float(y) * 0.3f, [=](int x, int) {
      return Ink{Copper, x < 3 ? 4 : x % 15 == 0 ? 0 : x < wide / 3 ? 3 : x < wide * 3 / 4 ? 2 : 1};
    });
  }
  const auto round = [](int at, int thick) { return at == 0 ? 1 : at < thick / 3 ? 3 : at < thick * 2 / 3 ? 2 : 1; };
  f.Rect(0, 83, 12, 15, 6, [=](int x, int y) { return Ink{Iron, y % 12 == 2 ? 4 : round(x, 12)}; });  // to the wall
  f.Rect(-29, 96, 70, 12, 6, [=](int x, int y) { return Ink{Iron, x % 23 == 9 ? 4 : round(y, 12)}; });
  f.Rect(31, 14, 8, 26, 6, [](int x, int y) {  // tongs and an iron bar
    return x == 1 || x == 3 ? Ink{Iron, 3} : x == 6 ? Ink{y < 20 ? Iron : Fire, 3} : Ink{};
  });
  return f;
}

Relief Anvil() {
  Relief f(40, 36);
  f.Rect(0, 0, 22, 14, 0, [](int x, int y) { return Ink{Bark, y == 13 ? 4 : x < 4 ? 3 : x % 5 == 0 ? 0 : 2}; });
  f.Rect(0, 4, 24, 2, 1, Plain(Iron, 3));
  Canvas c(36, 18);
  c.Rect(12, 11, 14, 6, {Iron, 2});
  c.Rect(10, 15, 18, 3, {Iron, 3});
  c.Rect(14, 8, 10, 4, {Iron, 1});
  c.Rect(9, 2, 20, 7, {Iron, 2});
  c.Rect(9, 2, 20, 2, {Steel, 4});
  for (int i = 0; i < 9; i++) c.Rect(i, 3 + (9 - i) / 4, 1, 5 - (9 - i) / 2, {Iron, 3});
  c.Rect(29, 2, 5, 4, {Iron, 3});
  c.Rect(17, 0, 13, 2, {Fire, 3});
  c.Rect(22, 0, 7, 1, {Lamp, 4});
  f.Draw(0, 13, c, 2);
  return f;
}

// === Sheriff

void Face(Canvas& c, int x, int y, int size, int kind) {  // a face on a wanted poster
  const float r = float(size) / 2;
  const auto ink = [](int step) { return Ink{Ramp("i.wood"), step}; };
  if (size > 9) c.Ellipse(float(x), float(y) + r * 1.7f, r * 1.7f, r, ink(1));
  c.Ellipse(float(x), float(y), r * 0.9f, r * 1.15f, ink(3));
  c.Rect(x - int(r * 1.6f), y - int(r * 0.8f), int(r * 3.2f), std::max(1, size / 7), ink(0));
  c.Rect(x - int(r * 0.8f), y - int(r * 1.7f), int(r * 1.7f), int(r), ink(1));
  for (const int s : {-1, 1})
    c.Rect(x + s * int(r * 0.45f), y - size / 10, std::max(1, size / 9), std::max(1, size / 9), ink(0));
  // Moustache.
  if (kind == 0) c.Rect(x - int(r * 0.7f), y + int(r * 0.35f), int(r * 1.5f), std::max(1, size / 6), ink(0));
  if (kind == 1) c.Ellipse(float(x), float(y) + r * 0.9f, r * 0.8f, r * 0.6f, ink(1));  // beard
  if (kind == 2) c.Rect(x - int(r), y, int(r * 2), int(r), ink(2));                     // kerchief
}

void Poster(Relief& f, int mid, int y, int w, int h, int kind, bool caught) {
  Canvas c(w, h);
  c.Rect(0, 0, w, h, {Paper, 4});
  c.Rect(w - 1, 0, 1, h, {Paper, 2});
  c.Rect(0, h - 1, w, 1, {Paper, 2});
  const int head = h / 6 + 1;
  c.Rect(2, 2, w - 4, head - 1, {Red, 2});  // the place of the word "wanted"
  for (int x = 4; x < w - 3; x += 3) c.Rect(x, 2, 1, head - 2, {Paper, 4});
  Face(c, w / 2, h / 2 - 1, h / 3, kind);
  c.Rect(0, h * 3 / 4 + 1, w, h, {Paper, 4});
  c.Rect(3, h * 3 / 4 + 2, w - 6, std::max(1, h / 12), {Walnut, 1});
  if (h > 30) c.Rect(5, h - 5, w - 10, 2, {Walnut, 2});
  if (caught) {
    c.Line(2, 4, float(w) - 2, float(h) - 3, {Red, 3}, 1.6f);
    c.Line(float(w) - 2, 4, 2, float(h) - 3, {Red, 3}, 1.6f);
  }
  c.Rect(w / 2, 0, 1, 2, {Steel, 4});
  f.Draw(mid, y, c, 2);
}

// Wanted posters, one of them larger than the others.
Relief Posters() {
  Relief f(64, 62);
  Poster(f, -20, 34, 16, 21, 1, true);
  Poster(f, -21, 10, 17, 22, 2, false);
  Poster(f, 21, 36, 15, 20, 0, false);
  Poster(f, 20, 11, 17, 23, 1, true);
  Poster(f, 0, 8, 28, 50, 0, false);
  return f;
}

Relief RifleRack() {
  Relief f(36, 74);
  f.Rect(0, 0, 30, 10, 3, Panels(Stain, 3, 15, 10));
  f.Rect(0, 10, 28, 50, -3, Plain(Stain, 1));
  for (const int y : {22, 48}) f.Rect(0, y, 30, 3, 3, Plain(Stain, 4));
  for (int i = 0; i < 4; i++) {
    f.Rect(-10 + i * 7, 10, 4, 52 - i % 2 * 4, 1, [](int x, int y) {
      if (y < 18) return Ink{Walnut, x == 0 ? 4 : x == 3 ? 1 : 3};
      if (y < 23) return Ink{Brass, x == 0 ? 4 : 2};
      return x == 0 ? Ink{} : Ink{x == 3 ? Walnut : Blued, x == 1 ? 4 : 2};
    });
  }
  f.Rect(0, 36, 32, 2, 5, [](int x, int) { return Ink{Steel, x % 3 ? 3 : 1}; });  // a chain
  f.Rect(13, 31, 6, 6, 6, Plain(Brass, 3));
  for (const int x : {-14, 14}) f.Rect(x, 0, 3, 64, 4, Plain(Stain, 3));
  f.Rect(0, 63, 32, 3, 5, Plain(Stain, 4));
  return f;
}

void Star(Relief& f, int mid, int y, float r, int ramp, float out) {
  const int size = int(r * 2) + 1;
  f.Rect(mid, y, size, size, out, [=](int x, int yy) {
    const float u = float(x) - r, v = float(yy) - r, far = std::hypot(u, v);
    const float a = std::atan2(u, v), turn = std::abs(std::remainder(a, 1.2566f));
    const float edge = r * 0.42f / std::max(0.1f, std::cos(0.6283f - turn) * 0.42f + std::sin(0.6283f - turn) * 0.95f);
    return far < std::min(edge, r) ? Ink{ramp, far < r * 0.25f ? 4 : u + v * -1 < 0 ? 4 : 2} : Ink{};
  });
}

Relief SheriffDesk() {
  Relief f(74, 58);
  f.Rect(0, 0, 62, 24, 0, Panels(Plank, 3, 21, 24));
  f.Rect(0, 0, 64, 3, 2, Plain(Plank, 1));
  f.Rect(0, 2, 22, 21, 1, Plain(Stain, 2));
  Star(f, 0, 3, 9.5f, Gold, 3);
  f.Slope(0, 23, 68, 13, 6, 0, [](int x, int y) {
    return Ink{Plank, y == 0 ? 2 : y == 1 ? 4 : Hash(x / 11, y, 3) < 0.12f ? 2 : 3};
  });
  f.Rect(-18, 27, 15, 7, 2, [](int x, int y) { return Ink{Linen, y % 2 && x > 1 && x < 12 ? 2 : 4}; });
  f.Rect(-6, 26, 9, 6, 3, [](int x, int y) { return Ink{Paper, x == 8 || y == 0 ? 2 : 4}; });
  f.Draw(10, 25, Revolver(true), 4);
  f.Rect(26, 28, 7, 8, 4, [](int x, int y) { return Ink{ArmyBlue, y == 7 ? 0 : x < 2 ? 4 : 3}; });  // coffee
  f.Rect(-28, 29, 7, 3, 4, Plain(Brass, 3));                                                        // a lamp
  f.Rect(-28, 32, 5, 6, 4, [](int x, int y) { return Ink{Brass, x == 0 ? 4 : y < 3 ? 2 : 3}; });
  f.Rect(-28, 38, 7, 9, 4, [](int x, int y) {
    return x % 6 == 0 && y > 5 ? Ink{} : Ink{Lamp, x < 2 || x > 4 ? 3 : 4};
  });
  return f;
}

Relief CoffeeStove() {
  Relief f(38, 82);
  Feet(f, {-11, 11}, 6, Iron, 4);
  f.Rect(0, 4, 28, 20, 0, [](int x, int y) { return Ink{Iron, x < 3 ? 3 : y > 17 ? 3 : 1}; });
  f.Rect(-3, 8, 14, 10, 2, [](int x, int y) {
    return x == 0 || x == 13 || y == 0 || y == 9 ? Ink{Iron, 3}
                                                 : Ink{x % 3 == 0 ? Iron : Fire, x % 3 == 0 ? 1
                                                                                 : y < 4    ? 3
                                                                                            : 2};
  });
  f.Slope(0, 23, 32, 9, 4, 0, [](int, int y) { return Ink{Iron, y == 0 ? 4 : 2}; });
  f.Rect(9, 29, 7, 48, 0, [](int x, int y) { return Ink{Iron, y % 17 == 0 ? 4 : x < 2 ? 3 : x < 5 ? 2 : 0}; });
  f.Rect(-6, 27, 13, 15, 5, [](int x, int y) {  // the coffee pot
    const int in = y / 4;
    if (y > 12) return x > 4 && x < 8 ? Ink{ArmyBlue, 4} : Ink{};
    return x < in || x > 12 - in ? Ink{} : Ink{ArmyBlue, x < in + 3 ? 4 : x < 9 - in ? 3 : 2};
  });
  f.Rect(-14, 33, 5, 6, 4, [](int x, int y) { return x + 1 >= 5 - y || x == 4 ? Ink{ArmyBlue, 3} : Ink{}; });
  return f;
}

// The bars of the jail.
Relief JailBars() {
  Relief f(196, 84);
  f.Rect(0, 0, 188, 9, 5, Ashlar(Rock, 2, 4, 24, 9));
  f.Rect(0, 72, 190, 8, 6, [](int x, int y) { return Ink{Iron, y > 5 ? 3 : x % 18 == 9 && y == 3 ? 4 : 1}; });
  for (const int x : {-92, 92})
    f.Rect(x, 0, 8, 80, 6, [](int dx, int) { return Ink{Iron, dx < 2 ? 3 : dx < 6 ? 2 : 0}; });
  for (int i = 0; i < 15; i++) {
    f.Rect(-83 + i * 12, 9, 3, 64, 0, [](int x, int) { return Ink{Iron, x == 0 ? 4 : x == 1 ? 3 : 1}; });
  }
  for (const int y : {16, 44})
    f.Rect(0, y, 180, 4, 2, [](int x, int dy) { return Ink{Iron, dy == 3 ? 4 : x % 12 == 3 ? 3 : 2}; });
  for (const int x : {6, 44})
    f.Rect(x, 4, 5, 70, 4, [](int dx, int) { return Ink{Iron, dx < 1 ? 4 : dx < 4 ? 3 : 1}; });
  for (const int y : {4, 68}) f.Rect(25, y, 42, 5, 4, Plain(Iron, 3));
  f.Rect(45, 30, 14, 17, 8, [](int x, int y) {
    const bool hole = std::hypot(float(x) - 6.5f, float(y) - 9) < 2 || (x == 6 && y > 3 && y < 9);
    return Ink{hole ? Coal : Brass, hole ? 0 : x == 0 || y == 16 ? 4 : 3};
  });
  return f;
}

// A bed with a blanket of that colour, or with only a pillow.
Relief Cot(int blanket, int stripe) {
  Relief f(62, 40);
  for (const int x : {-25, 25}) f.Rect(x, 0, 4, 17, 3, Plain(Iron, 3));
  f.Rect(0, 8, 52, 6, 1, [](int x, int y) { return Ink{Sailcloth, y == 5 ? 4 : x % 9 == 0 ? 1 : 2}; });
  f.Slope(0, 14, 52, 13, 2, 0, [=](int x, int y) {
    if (x > 38) return Ink{Linen, y == 0 || x == 39 ? 2 : 4};
    if (blanket < 0) return Ink{Sailcloth, y % 4 == 0 && x % 8 == 3 ? 1 : x % 8 < 2 ? 2 : 3};
    return x % 13 > 9 ? Ink{stripe, 2} : Ink{blanket, (x + y) % 7 == 0 ? 2 : 3};
  });
  if (blanket >= 0) {
    f.Rect(-5, 9, 38, 6, 3, [=](int x, int y) {
      return y < 2 && x % 5 < 2 ? Ink{} : x % 13 > 9 ? Ink{stripe, 1} : Ink{blanket, 2};
    });
  }
  for (const int x : {-25, 25}) f.Rect(x, 14, 4, 16, 2, [](int dx, int) { return Ink{Iron, dx ? 2 : 4}; });
  return f;
}
Relief CountyCot() {
  return Cot(Slate, Red);
}
Relief ArmyCot() {
  return Cot(ArmyBlue, Linen);
}
Relief BareCot() {
  return Cot(-1, -1);
}

// === Bank

Relief Vault() {
  Relief f(84, 84);
  f.Rect(0, 0, 74, 78, 0, [](int x, int y) {
    const bool rivet = (x % 10 == 5 && (y == 3 || y == 74)) || (y % 10 == 4 && (x == 3 || x == 70));
    return Ink{Slate, rivet ? 4 : x < 7 || x > 66 || y < 7 || y > 70 ? 1 : 0};
  });
  f.Rect(0, 78, 78, 3, 4, Plain(Brass, 3));
  const auto ring = [&](float r, float out, const std::function<Ink(float far, float turn, float light)>& ink) {
    const int size = int(r * 2);
    f.Rect(0, 39 - size / 2, size, size, out, [=](int x, int y) {
      const float u = float(x) + 0.5f - r, v = float(y) + 0.5f - r, far = std::hypot(u, v);
      return far < r ? ink(far, std::atan2(v, u), (v - u) / std::max(1.f, far)) : Ink{};
    });
  };
  ring(33, 4, [](float far, float turn, float light) {
    if (far > 30) return Ink{Brass, light > 0.3f ? 4 : light > -0.7f ? 3 : 1};
    const bool bolt = std::abs(std::remainder(turn, 0.5236f)) < 0.07f && far > 25 && far < 29;
    return bolt ? Ink{Brass, 4} : Ink{Steel, light > 0.9f ? 3 : light > -0.4f ? 2 : 1};
  });
  ring(23, 7, [](float far, float turn, float light) {
    const float gleam = std::abs(std::remainder(turn - 2.2f, 3.1416f));
    return Ink{Steel, far > 21 ? (light > 0 ? 4 : 1) : gleam < 0.18f ? 4 : gleam < 0.4f ? 3 : 2};
  });
  ring(14, 12, [](float far, float turn, float light) {
    const bool spoke = std::abs(std::remainder(turn, 1.0472f)) * far < 1.4f;
    return far > 11 || far < 3.5f || spoke ? Ink{Gold, light > 0.2f ? 4 : light > -0.8f ? 3 : 2} : Ink{};
  });
  for (const int y : {19, 51})
    f.Rect(34, y, 9, 10, 9, [](int x, int dy) { return Ink{Iron, dy == 9 ? 4 : x < 3 ? 3 : 2}; });
  return f;
}

Relief TellerCage() {
  Relief f(142, 82);
  f.Rect(0, 0, 128, 26, 0, Panels(Stain, 3, 26, 26));
  f.Rect(0, 0, 130, 4, 3, Plain(Stain, 1));
  for (int i = 0; i < 4; i++)
    f.Rect(-39 + i * 26, 10, 6, 6, 1, [](int x, int y) {
      return std::abs(x - 2) + std::abs(y - 3) < 4 ? Ink{Gold, 3} : Ink{};
    });
  f.Slope(0, 25, 136, 10, 7, 0, [](int, int y) { return Ink{Rock, y == 0 ? 2 : y == 1 ? 4 : 3}; });  // marble
  for (int i = 0; i < 31; i++) {
    const int x = -60 + i * 4;
    if (std::abs(x) < 16) continue;
    f.Rect(x, 33, 1, 27, 2, Plain(Brass, 3));
    if (i % 2) f.Rect(x, 60, 3, 3, 2, Plain(Brass, 4));
  }
  f.Rect(-40, 44, 48, 1, 2, Plain(Brass, 2));
  f.Rect(40, 44, 48, 1, 2, Plain(Brass, 2));
  f.Rect(-40, 57, 48, 2, 4, Plain(Brass, 4));
  f.Rect(40, 57, 48, 2, 4, Plain(Brass, 4));
  for (const int x : {-64, -16, 16, 64}) {
    f.Rect(x, 33, 4, 29, 5, [](int dx, int) { return Ink{Brass, dx == 0 ? 4 : dx < 3 ? 3 : 1}; });
    f.Rect(x, 62, 6, 5, 6, [](int dx, int y) {
      return (dx == 0 || dx == 5) && (y == 0 || y == 4) ? Ink{} : Ink{Gold, dx < 3 ? 4 : 2};
    });
  }
  for (const int side : {-1, 1}) {  // coins and notes
    for (int i = 0; i < 4; i++) {
      f.Rect(side * 26 + i * 6 * side, 28, 5, 3 + (i * 3 + 2) % 6, 8, [](int x, int y) {
        return Ink{Gold, y % 2 ? 2 : x < 2 ? 4 : 3};
      });
    }
  }
  return f;
}

Relief Safe() {
  Relief f(46, 58);
  for (const int x : {-14, 14}) f.Rect(x, 0, 6, 4, 2, Plain(Iron, 3));
  f.Rect(0, 3, 38, 38, 0, [](int x, int y) {
    const int rim = std::min({x, 37 - x, y, 37 - y});
    return rim == 3 ? Ink{Gold, 3} : rim < 3 ? Ink{Coal, 2} : Ink{Green, x + y < 26 ? 2 : 1};
  });
  f.Slope(0, 41, 38, 6, 0, -3, [](int, int y) { return Ink{Coal, y == 0 ? 4 : 3}; });
  f.Rect(6, 17, 11, 11, 3, [](int x, int y) {
    const float far = std::hypot(float(x) - 5, float(y) - 5);
    return far < 5.4f && (far > 3.6f || x == 5 || y == 5) ? Ink{Gold, x + 5 < y + 6 ? 4 : 3} : Ink{};
  });
  f.Rect(-9, 20, 5, 5, 2, Plain(Steel, 4));
  for (int i = 0; i < 2; i++) {  // money bags
    f.Rect(-8 + i * 15, 43, 13, 11, 3, [=](int x, int y) {
      const float far = std::hypot((float(x) - 6) / 6.5f, (float(y) - 4) / 5);
      if (y > 8) return std::abs(x - 6) < 3 ? Ink{Sacking, 4} : Ink{};
      if (y == 8) return std::abs(x - 6) < 3 ? Ink{Red, 3} : Ink{};
      return far < 1 ? Ink{x > 4 && x < 9 && y > 1 && y < 7 ? Walnut : Sacking, x > 4 && x < 9 && y > 1 && y < 7 ? 1
                                                                                : x < 5                          ? 4
                                                                                                                 : 3}
                     : Ink{};
    });
  }
  return f;
}

Relief Painting() {
  Relief f(62, 60);
  f.Rect(0, 12, 54, 40, 4, [](int x, int y) { return Ink{Gold, x % 5 == y % 5 ? 2 : y > 36 || x < 3 ? 4 : 3}; });
  f.Rect(0, 17, 44, 30, 0, [](int x, int y) {  // a painting of the town
    const int hill = 13 + int(4 * std::sin(float(x) * 0.16f)) + (x > 26 ? int(6 * std::sin(float(x - 26) * 0.17f)) : 0);
    if (x == 0 || y == 0 || x == 43 || y == 29) return Ink{Gold, 1};
    if (y < 6) return Ink{Ramp("desert.ground"), x % 7 < 3 ? 0 : 1};
    if (y < 11 && x > 7 && x < 30 && (x / 5) % 2 == 0) return Ink{x / 5 % 4 ? Red : Linen, 3};
    if (y < 9) return Ink{Ramp("hub.plant"), 2};
    if (y < hill) return Ink{Ramp("canyon.wall"), x % 9 < 4 ? 3 : 2};
    if (std::hypot(float(x) - 12, float(y) - 22) < 3.5f) return Ink{Amber, 4};
    return Ink{y > 24 ? Ramp("hub.wall") : Amber, y > 24 ? 4 : 3};
  });
  f.Rect(0, 12, 14, 4, 5, Plain(Brass, 4));
  return f;
}

// A brass wall lamp, also for the stalls of the stable.
Relief WallLamp() {
  Relief f(14, 38);
  f.Rect(0, 14, 4, 14, 0, Plain(Brass, 1));
  f.Rect(0, 12, 8, 4, 4, [](int x, int y) { return Ink{Brass, y == 3 ? 3 : x < 3 ? 2 : 1}; });
  f.Rect(0, 16, 6, 11, 5, [](int x, int y) {
    const bool flame = x > 1 && x < 4 && y > 0 && y < (x == 2 ? 7 : 5);
    if (flame) return Ink{Lamp, y < 4 ? 4 : 3};
    return x == 0 || x == 5 ? Ink{Ramp("steel"), x ? 2 : 3} : Ink{Stain, y < 8 ? 2 : 1};
  });
  f.Rect(0, 27, 4, 2, 5, Plain(Iron, 2));
  return f;
}

// === Seats
// People who sit are drawn as standing figures, lowered. The chair is drawn in front of them and hides their legs.

// `back` is the side of its backrest. Seven rows of the picture lie below the feet of the person who sits on it.
Relief SideChair(int back) {
  constexpr int wide = 20, seat = 14;
  Canvas c(wide, 29);
  const auto bar = [&](int x, int y, int w, int h, int step) {
    c.Rect(back < 0 ? x : wide - x - w, y, w, h, {Stain, step});
  };
  bar(7, seat, 2, 11, 1);  // the far legs
  bar(18, seat, 2, 11, 1);
  bar(7, 0, 2, seat, 2);
  for (const int y : {1, 7}) {  // rungs
    bar(2, y + 1, 3, 2, 4);
    bar(5, y, 2, 2, 3);
  }
  for (int x = 0; x < wide; x++) {
    const int top = seat + std::max(0, (7 - x) / 2), edge = seat + 4 - std::max(0, (x - 12) / 2);
    bar(x, top, 1, edge - top, 4);
    bar(x, edge, 1, 2, x < 13 ? 2 : 1);
  }
  bar(0, 2, 2, 27, 3);
  bar(12, seat + 5, 2, 10, 3);
  Relief f(30, 36);
  f.Draw(0, 0, c, 2);
  return f;
}
Relief ChairForLeft() {
  return SideChair(1);
}
Relief ChairForRight() {
  return SideChair(-1);
}

Relief ChairFromBehind() {
  Relief f(26, 36);
  for (const int x : {-7, 7}) f.Rect(x, 0, 3, 10, 1, Plain(Stain, 2));
  f.Rect(0, 8, 18, 4, 3, Plain(Stain, 3));
  f.Rect(0, 12, 18, 8, 1, [](int x, int y) {
    if (x % 4 < 2 || y > 5) return Ink{Stain, x % 4 == 0 ? 4 : 2};
    return Ink{Stain, 0};
  });
  f.Rect(0, 18, 20, 5, 3, [](int x, int y) {
    return (x == 0 || x == 19) && y == 4 ? Ink{} : Ink{Stain, y == 4 ? 4 : 3};
  });
  return f;
}

constexpr Furniture All[] = {{"gunwall", GunWall},
                             {"guncase", GunCase},
                             {"displaycase", DisplayCase},
                             {"workbench", WorkBench},
                             {"forge", Furnace},
                             {"anvil", Anvil},
                             {"wall_posters", Posters},
                             {"riflerack", RifleRack},
                             {"sheriffdesk", SheriffDesk},
                             {"coffeestove", CoffeeStove},
                             {"jailbars", JailBars},
                             {"vault", Vault},
                             {"tellercage", TellerCage},
                             {"safe", Safe},
                             {"wall_painting", Painting},
                             {"wall_lamp", WallLamp},
                             {"cot", CountyCot},
                             {"cot", ArmyCot, 1},
                             {"cot", BareCot, 2},
                             {"chair_l", ChairForLeft, 0, 7},
                             {"chair_r", ChairForRight, 0, 7},
                             {"chair_b", ChairFromBehind}};

}  // namespace

std::span<const Furniture> Trades() {
  return All;
}

}  // namespace Forge
