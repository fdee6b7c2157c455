#include <algorithm>
#include <cmath>

#include "forge/places/PropModel.h"
#include "forge/town/Houses.h"
#include "forge/town/Joinery.h"

namespace Forge {

using namespace Mat;

namespace {

constexpr int Width = 352;

const int Teal = Ramp("hub.wall"), Slate = Ramp("city.stone"), Red = Ramp("brick"), Blue = Ramp("denim"),
          Wine = Ramp("wine"), Green = Ramp("hub.plant"), Dusk = Ramp("hub.shadow"), Gold = Ramp("i.gold"),
          Rose = Ramp("rose"), Verdigris = Ramp("city.accent");

Canvas Coin(int r) {
  Canvas c(2 * r + 2, 2 * r + 2);
  const float m = float(r) + 0.5f;
  c.Circle(m, m, float(r), {Gold, 1});
  c.Circle(m - 0.7f, m - 0.7f, float(r) - 1.5f, {Gold, 3});
  c.Circle(m, m, float(r) - 4, {Gold, 2});
  for (int i = 0; i < 24; i++) {
    const float a = float(i) * 0.2618f;
    c.Set(m + std::cos(a) * (float(r) - 2.4f), m + std::sin(a) * (float(r) - 2.4f), {Gold, 1});
  }
  const int x = r - 5, y = r - 8;
  const std::vector<std::string> sign = {"....##....", "..######..", ".########.", "###.##.###", "##..##....",
                                         "###.##....", ".#######..", "..#######.", "....##.###", "....##..##",
                                         "##..##..##", "###.##.###", ".########.", "..######..", "....##...."};
  c.Sprite(x + 1, y + 2, sign, [](char k) { return k == '#' ? Ink{Gold, 0} : Ink{}; });
  c.Sprite(x, y + 1, sign, [](char k) { return k == '#' ? Ink{Gold, 4} : Ink{}; });
  return c;
}

Canvas Star(int r, int ramp, int step) {
  Canvas c(2 * r + 2, 2 * r + 2);
  c.Fill([=](int x, int y) {
    const float dx = float(x) - float(r), dy = float(y) - float(r);
    const float turn = std::atan2(dx, -dy) / 1.2566f, point = turn - std::round(turn);
    const float reach = float(r) * 0.5f / (0.5f + std::abs(point) * 1.9f);
    const float far = std::hypot(dx, dy);
    if (far > reach) return Ink{};
    const bool lit = point < 0;  // every ray has a light and a dark side
    return Ink{ramp, far < 2 ? step + 1 : lit ? step + 1 : step - 1};
  });
  return c;
}

Canvas Skeleton() {
  Canvas c(34, 44);
  c.Ellipse(17, 6, 4.5f, 5, {Bone, 4});
  c.Rect(14, 6, 2, 2, {Coal, 0});
  c.Rect(18, 6, 2, 2, {Coal, 0});
  c.Rect(15, 10, 4, 1, {Coal, 1});
  c.Rect(16, 11, 2, 20, {Bone, 3});
  for (int i = 0; i < 5; i++) c.Rect(11 + i / 3, 15 + i * 3, 12 - i / 3 * 2, 1, {Bone, i % 2 ? 3 : 4});
  c.Line(11, 14, 8, 24, {Bone, 3}, 1.2f);
  c.Line(8, 24, 3, 17, {Bone, 4}, 1.2f);  // it waves
  c.Line(23, 14, 26, 26, {Bone, 3}, 1.2f);
  c.Line(26, 26, 25, 34, {Bone, 3}, 1.2f);
  c.Rect(12, 30, 10, 4, {Bone, 3});
  c.Line(13, 34, 12, 43, {Bone, 3}, 1.2f);
  c.Line(20, 34, 21, 43, {Bone, 3}, 1.2f);
  return c;
}

Canvas Bell(int ramp) {
  Canvas c(25, 26);
  for (int y = 0; y < 20; y++) {
    const int half = y < 3 ? 2 + y : y < 14 ? 5 + y / 5 : 7 + (y - 13) * 2 / 3;
    for (int x = -half; x <= half; x++)
      c.Set(12 + x, y + 2, {ramp, x < -half / 2 ? 4 : x < half / 3 ? 3 : x < half - 1 ? 2 : 1});
  }
  c.Rect(1, 21, 23, 2, {ramp, 1});
  c.Rect(11, 22, 3, 4, {Iron, 3});
  return c;
}

// A pointed window of coloured glass.
Canvas Stained(int w, int h) {
  const int blue = Ramp("army"), gold = Ramp("mustard"), red = Ramp("brick"), teal = Ramp("teal");
  Canvas c(w, h);
  c.Fill([=](int x, int y) {
    const float side = std::abs(float(x) - float(w - 1) / 2);
    const float arch = y < w ? float(w) * 0.98f - std::hypot(side + float(w) / 4, float(w - y)) : float(w);
    const float rim = std::min(arch, float(w) / 2 - side);
    if (rim < 0) return Ink{};
    if (rim < 3) return Ink{gold, 3 + (y / 4 % 2)};
    if (rim < 4) return Ink{Coal, 1};
    const int from = std::abs((y + 4) % 18 - 9) + int(side);
    if (from == 4 || from == 9) return Ink{Coal, 1};
    if (from < 4) return Ink{gold, from < 2 ? 4 : 3};
    if (from < 9) return Ink{red, float(x) < float(w) / 2 ? 3 : 2};
    return Ink{(y + 4) / 9 % 2 ? blue : teal, 3};
  });
  return c;
}

}  // namespace

Relief Saloon(bool rich) {
  Relief f(Width, 342);
  const Shader paint = LevelBoards(Teal, rich ? 3 : 2, 1), bare = LevelBoards(Board, 2, 1);
  const Shader wall = rich ? paint : Peeling(paint, bare, 0.62f, 4);
  const int trim = rich ? Whitewash : Plank, step = rich ? 3 : 2;

  RoofAcross(f, 0, 234, 336, 104, Stain, 2, rich ? 0 : 0.7f);
  Chimney(f, 118, 262, 20, 46, -40);
  f.Rect(0, 12, 326, 218, 0, wall);
  for (const int side : {-1, 1}) f.Rect(side * 159, 12, 10, 218, 3, Plain(trim, step));

  // A guest behind the swing doors.
  Canvas bar = Room(48, 66, 0.5f, 0.3f);
  Bottles(bar, 22, 3);
  Bottles(bar, 36, 8);
  for (const int x : {15, 34}) Legs(bar, x);
  f.Rect(0, 12, 60, 76, 4, Plain(trim, step));
  f.Glass(0, 12, bar, 0);
  for (const int side : {-1, 1}) {
    f.Rect(side * 12, 26, 23, 34, 6, [=](int dx, int dy) {
      const int curve = side > 0 ? dx : 22 - dx;
      if (dy > 27 + curve / 4) return Ink{};
      const bool rail = dx < 3 || dx > 19 || dy < 3 || dy > 24 + curve / 4;
      return Ink{Red, rail ? 3 : dy % 4 == 0 ? 0 : 2};
    });
  }
  for (const int side : {-1, 1}) {
    for (const int at : {66, 124}) {
      Canvas view = Room(42, 48, at == 66 ? 0.5f : 0.3f);
      if (at == 66) Bottles(view, 20, side + 4);
      Guest(view, side > 0 ? 14 : 27, side > 0 ? 1 : 0);
      if (at == 124 && side > 0) Guest(view, 31, 2);
      if (rich) Curtains(view, Wine, 0.24f);
      Sheen(view);
      Window(f, side * at, 32, view, {trim, step, 2, 1, rich});
      if (!rich && at == 124 && side < 0) Nailed(f, side * at, 32, 42, 48, 2);
    }
  }

  // The rooms upstairs.
  for (const int x : {-140, -70, 0, 70, 140}) {
    Canvas view = Room(28, 44, 0.5f, 0.55f);
    if (rich || x == 70) Curtains(view, x == 0 ? Rose : Wine, 0.36f);
    if (x == -70) Guest(view, 14, 0);
    if (x == 140) Blind(view, Sacking, 0.55f);
    Window(f, x, 168, view, {trim, step, 1, 2, rich});
    if (!rich && x == 0) Nailed(f, x, 168, 28, 44, 5);
  }

  Porch(f, 346, Board, 2);
  f.Rect(0, 113, 346, 12, 36, Plain(trim, step));  // the floor of the balcony
  f.Slope(0, 125, 346, 10, 36, 8, PorchFloor(Board, 5));
  Railing(f, 0, 125, 346, 27, trim, step, 37, rich, rich ? 0 : 0.14f);
  for (const int x : {-168, -98, -40, 40, 98, 168}) {
    if (!rich && std::abs(x) == 98) continue;
    Post(f, x, 3, 111, trim, step, 34, rich ? 7 : 5);
    f.Rect(x, 125, 6, 31, 38, Plain(trim, step));
    if (!rich) continue;
    for (const int side : {-1, 1}) {  // a carved bracket on both sides
      f.Rect(x + side * 9, 98, 12, 15, 33, [=](int dx, int dy) {
        const int in = side > 0 ? dx : 11 - dx;
        return std::hypot(float(12 - in), float(dy)) > 12 ? Ink{trim, step} : Ink{};
      });
    }
  }
  SignBoard(f, 150, 200, Plank, rich ? Red : Stain, false, 41);

  Cornice(f, 0, 228, 326, trim, step, rich ? 13 : 0);
  if (rich) {
    f.Rect(0, 239, 180, 50, 2, Masked(paint, [](int x, int y) {
             const float side = float(std::min(x, 179 - x));
             return y < 16 || (side > 34 &&
                               float(y) < 16 + 34 * std::sqrt(std::max(0.f, 1 - std::pow((float(x) - 90) / 56, 2.f))));
           }));
    f.Rect(0, 239, 180, 54, 7, [&](int x, int y) {
      const float arch = std::abs(float(x) - 90) < 56 ? 34 * std::sqrt(1 - std::pow((float(x) - 90) / 56, 2.f)) : 0;
      const float under = 16 + arch - float(y);
      return under < 1 && under > -4 ? Ink{trim, step} : Ink{};
    });
    f.Draw(0, 242, Coin(21), 10);
    for (const int x : {-86, 86}) f.Rect(x, 254, 10, 18, 8, Plain(trim, step));
    for (const int x : {-40, 40}) f.Lamp(x, 96, 42);
    for (const int x : {-140, 140}) f.Lamp(x, 98, 42);
    for (const int x : {-133, 133}) FlowerBox(f, x, 126, 44, Red, 40);
  } else {
    f.Rect(0, 239, 120, 24, 2, wall);
    f.Rect(0, 262, 126, 4, 6, Plain(trim, step));
    f.Lamp(40, 96, 42);
    f.Rect(-84, 292, 58, 30, -60, [](int x, int y) {  // canvas over a hole in the roof
      return x % 57 < 2 || y % 29 < 2 ? Ink{Sailcloth, 1} : Ink{Sailcloth, (x + y) % 11 < 2 ? 1 : 2};
    });
  }
  return f;
}

Relief Sheriff(bool rich) {
  Relief f(Width, 269);
  const Shader planks = LevelBoards(Plank, rich ? 3 : 2, 8, 9), stone = Ashlar(Rock, 2, 6, 24, 12);
  const int trim = rich ? Whitewash : Stain, step = 3;

  RoofAcross(f, 0, 170, 266, 96, rich ? Slate : Board, 8, rich ? 0 : 0.5f);
  f.Rect(-38, 12, 186, 164, 0, rich ? planks : Peeling(planks, LevelBoards(Board, 2, 8, 9), 0.5f, 5, 9));

  // The jail, of stone.
  f.Rect(94, 12, 78, 164, 5, stone);
  Canvas cell = Room(44, 40, 0.15f, 0.2f);
  Guest(cell, 26, 1);
  cell.Ellipse(26.5f, 26, 3.4f, 3.6f, {Ramp("tan"), 2});
  f.Rect(94, 35, 56, 52, 8, Plain(Rock, 4));
  f.Glass(94, 40, cell, 2);
  for (int i = 0; i < 6; i++) f.Rect(76 + i * 7, 40, 3, 40, 7, Plain(Iron, 3));
  f.Rect(94, 58, 44, 3, 7, Plain(Iron, 3));
  for (const int x : {83, 104}) f.Rect(x, 48, 6, 5, 9, Plain(Ramp("tan"), 3));  // hands at the bars

  Canvas desk = Room(52, 42, 0.4f, 0.4f);
  Guest(desk, 36, 1);
  if (rich) Blind(desk, Green, 0.2f);
  Sheen(desk);
  Window(f, -88, 36, desk, {trim, step, 2, 2, rich});
  Door(f, 0, 12, 36, 62, rich ? Blue : Stain, trim, rich);
  for (int i = 0; i < (rich ? 4 : 2); i++) {  // wanted
    Canvas poster(13, 17);
    poster.Rect(0, 0, 13, 17, {Ramp("i.paper"), i % 3 ? 3 : 2});
    poster.Rect(2, 1, 9, 2, {Red, 1});
    poster.Rect(4, 6, 5, 5, {Stain, 3});
    poster.Rect(2, 5, 9, 1, {Felt, 0});
    poster.Rect(4, 3 + i % 2, 5, 2 - i % 2, {Felt, 0});
    poster.Rect(3, 11, 7, 2, {Blue, 1});
    poster.Rect(2, 14, 9, 1, {Stain, 1});
    f.Draw(30 + i % 2 * 16, 56 - i / 2 * 19, poster, 1);
  }

  Porch(f, 264, Plank, 4);
  for (const int x : {-126, -40, 40, 126}) Post(f, x, 3, 92, trim, step, 32, rich ? 7 : 6);
  const Shader shingles = Shingles(rich ? Slate : Board, 2, 4);
  Awning(f, 0, 94, 268, 28, 40, [=](int x, int y) { return y < 4 ? Ink{trim, y == 3 ? 4 : 2} : shingles(x, y); });
  SignBoard(f, 150, 184, rich ? Whitewash : Plank, trim, false, 10);
  Cornice(f, 0, 174, 264, trim, step, rich ? 7 : 0);

  // The large star above the door.
  f.Rect(0, 185, 92, rich ? 44 : 34, 2,
         Masked(planks, [](int x, int y) { return y < 26 || std::min(x, 91 - x) > (y - 26) * 2; }));
  if (rich) {
    f.Draw(0, 184, Star(27, Gold, 3), 12);
    for (const int x : {-40, 40}) f.Lamp(x, 82, 42);
    f.Rect(-114, 185, 3, 76, 8, Plain(Whitewash, 3));
    f.Rect(-96, 232, 34, 24, 7, [](int x, int y) {
      const int wave = int(1.6f * std::sin(float(x) * 0.32f));
      const int at = y - wave - 2;
      if (at < 0 || at > 19) return Ink{};
      if (x < 14 && at > 9) return Ink{Blue, (x + at) % 4 == 0 ? 4 : 2};
      return Ink{at / 3 % 2 ? Red : Linen, at / 3 % 2 ? 3 : 4};
    });
  } else {
    f.Draw(3, 184, Star(21, Steel, 2), 10);
    f.Lamp(40, 82, 42);
  }
  return f;
}

Relief Doctor(bool rich) {
  Relief f(Width, 262);
  const Shader paint = LevelBoards(Linen, 3, 4),
               wall = rich ? paint : Peeling(paint, LevelBoards(Board, 2, 4), 0.5f, 7);
  const int trim = rich ? Whitewash : Board, blue = Blue;

  const auto gable = Gable(236, 128, 202);
  RoofBehind(f, {244, 74, 259, rich ? Blue : Stain, 5, rich ? 0 : 0.6f}, Gable(244, 124, 202));
  Chimney(f, 82, 196, 18, 40, -40);
  GableFront(f, 236, 12, gable, wall, trim, 3);

  // Coloured bottles and a skeleton in the window.
  Canvas surgery = Room(54, 46, 0.75f, 0.2f);
  const Canvas bones = Skeleton();
  for (int x = 0; x < 36; x++) surgery.Rect(x, 0, 1, 46, {Dusk, x % 7 < 2 ? 0 : x % 7 < 5 ? 1 : 2});
  for (int y = 0; y < bones.h; y++) {
    for (int x = 0; x < bones.w; x++) {
      if (bones.Get(x, y).Opaque()) surgery.Set(x + 2, y + 3, bones.Get(x, y));
    }
  }
  surgery.Rect(38, 32, 14, 1, {Stain, 1});
  surgery.Ellipse(45, 25, 5, 6, {Red, 3});
  surgery.Rect(43, 17, 3, 4, {Red, 2});
  Canvas cabinet = Room(54, 46, 0.5f, 0.1f);
  Bottles(cabinet, 16, 4);
  Bottles(cabinet, 31, 7);
  cabinet.Ellipse(12, 39, 5, 6, {Glass, 3});
  cabinet.Ellipse(40, 39, 5, 6, {Water, 3});
  if (rich) Curtains(cabinet, Linen, 0.16f);
  for (const int side : {-1, 1}) {
    Window(f, side * 68, 34, side < 0 ? surgery : cabinet, {trim, 3, 1, 1, rich});
    if (rich || side < 0) Shutters(f, side * 68, 34, 54, 46, blue);
  }
  Door(f, 0, 12, 34, 62, blue, trim, rich);

  Porch(f, 244, rich ? Board : Plank, 6);
  for (const int x : {-116, -30, 30, 116}) Post(f, x, 3, 90, trim, 3, 30, 5);
  const Shader shingles = Shingles(rich ? Blue : Stain, 3, 2);
  Awning(f, 0, 92, 248, 28, 36, [=](int x, int y) { return y < 4 ? Ink{trim, y == 3 ? 4 : 2} : shingles(x, y); });
  SignBoard(f, 150, 142, rich ? Whitewash : Plank, blue, false, 12);

  // Mortar and pestle.
  Canvas mortar(31, 33);
  const int cup = rich ? Gold : Copper;
  mortar.Line(18, 14, 26, 2, {cup, 2}, 3.4f);
  mortar.Line(17, 13, 25, 1, {cup, 4}, 1.2f);
  mortar.Circle(26, 2.5f, 2.4f, {cup, 3});
  for (int y = 13; y < 33; y++) {
    const int half = y < 16 ? 13 : y < 26 ? 11 - (y - 16) * (y - 16) / 22 : y < 29 ? 4 : 8;
    for (int x = -half; x <= half; x++)
      mortar.Set(15 + x, y,
                 {cup, y == 13         ? 4
                       : y == 15       ? 1
                       : x < -half / 2 ? 4
                       : x < half / 3  ? 3
                       : x < half - 1  ? 2
                                       : 1});
  }
  f.Draw(0, 168, mortar, 14);
  if (rich) {
    for (const int side : {-1, 1}) {
      FlowerBox(f, side * 68, 24, 56, side < 0 ? Rose : Red, 10);
      f.Lamp(side * 30, 80, 38);
    }
  } else {
    f.Lamp(30, 80, 38);
  }
  return f;
}

Relief Church(bool rich) {
  Relief f(Width, 384);
  const Shader paint = LevelBoards(Whitewash, 3, 6), bare = LevelBoards(Board, 3, 6);
  const Shader wall = rich ? paint : Peeling(paint, bare, 0.66f, 2);
  const int trim = Whitewash, step = rich ? 4 : 3;
  const int roof = rich ? Slate : Stain;

  const auto gable = Gable(268, 108, 214);
  RoofBehind(f, {282, 182, 293, roof, 4, rich ? 0 : 0.7f}, Gable(282, 102, 212));
  GableFront(f, 268, 12, gable, wall, rich ? trim : Plank, step - 1);
  for (const int side : {-1, 1}) {
    f.Rect(side * 129, 12, 10, 96, 3, Plain(trim, step - 1));
    const Canvas glass = rich ? Stained(28, 62) : Room(28, 56, 0.5f, 0.3f);
    f.Rect(side * 88, 34, 36, glass.h + 8, 3, [=](int x, int y) {
      const float aside = std::abs(float(x) - 17.5f), up = float(y) - float(glass.h + 8 - 36);
      return !rich || up < 0 || std::hypot(aside + 9, up) < 36 ? Ink{trim, step - 1} : Ink{};
    });
    f.Glass(side * 88, 37, glass, 1);
    f.Rect(side * 88, 31, 42, 4, 8, Plain(trim, step - 1));
    if (!rich) {
      f.Rect(side * 88, 37, 2, 56, 3, Plain(trim, 2));
      for (const int y : {55, 74}) f.Rect(side * 88, y, 28, 2, 3, Plain(trim, 2));
    }
  }

  // The tower stands before the nave.
  const int high = rich ? 238 : 224;
  f.Rect(0, 12, 92, high - 12, 20, wall);
  for (const int side : {-1, 1}) f.Rect(side * 43, 12, 7, high - 12, 23, Plain(trim, step - 1));
  f.Rect(0, 12, 58, 92, 23, [=](int x, int y) {
    const bool opening = std::abs(x - 29) < 23 && y < 68;
    const float up = float(y) - 68;
    if (opening) return Ink{};
    return up < 0 || std::hypot(float(x) - 28.5f, up) < 29 ? Ink{trim, step - 1} : Ink{};
  });
  const int door = rich ? Wine : Stain;
  f.Rect(0, 12, 44, 68, 20, [=](int x, int y) {
    const int half = x % 22;
    const bool panel = half > 3 && half < 18 && ((y > 5 && y < 28) || (y > 34 && y < 62));
    return Ink{door, x == 21 || x == 22 ? 0 : panel ? (half == 4 || y == 61 || y == 27 ? 0 : 1) : 2};
  });
  Canvas fan(42, 21);
  fan.Fill([=](int x, int y) {
    const float dx = float(x) - 20.5f, dy = 21 - float(y);
    if (std::hypot(dx, dy) > 21) return Ink{};
    const int ray = int((std::atan2(dy, dx) + 0.001f) / 0.5236f);
    const int colours[] = {Ramp("brick"), Ramp("mustard"), Ramp("army"), Ramp("army"), Ramp("mustard"), Ramp("brick")};
    return rich ? Ink{colours[std::clamp(ray, 0, 5)], 3} : Ink{Ramp("hub.accent"), 1};
  });
  f.Glass(0, 81, fan, 21);
  for (const int x : {-3, 3}) f.Rect(x, 42, 2, 5, 24, Plain(Brass, 3));

  f.Slope(0, 0, 120, 12, 40, 20, [](int x, int y) {
    return Ink{Rock, y == 3 || y == 8 ? 4 : y < 3 ? 1 : x % 30 == 0 ? 2 : 3};
  });
  if (!rich) {  // scaffolding
    for (const int x : {-56, 56}) f.Rect(x, 12, 4, 268, 25, Plain(Bark, 3));
    for (const int y : {114, 236}) f.Rect(0, y, 128, 4, 26, Plain(Plank, 3));
  }
  SignBoard(f, 149, 194, rich ? Whitewash : Plank, rich ? Slate : Stain, false, 28);

  // The bell.
  f.Rect(0, 178, 56, 46, 22, Plain(trim, step - 1));
  Canvas air(46, 40);
  air.Fill([](int x, int y) { return Ink{Dusk, y < 8 ? 0 : x < 20 ? 2 : 1}; });
  f.Draw(0, 180, air, 6);
  f.Rect(0, 216, 46, 4, 12, Plain(Stain, 2));
  f.Draw(0, 190, Bell(rich ? Gold : Copper), 12);

  if (rich) {
    Cornice(f, 0, 232, 92, trim, step - 1, 7);
    f.Rect(0, 243, 100, 100, 16, [=](int x, int y) {  // the spire, whose eight sides have different shades
      const float half = 48 * (1 - float(y) / 100) * (y < 10 ? 1 + float(10 - y) * 0.01f : 1) + 1;
      const float at = (float(x) - 49.5f) / half;
      if (std::abs(at) > 1) return Ink{};
      Ink ink = Shingles(Verdigris, 2, 9)(x + 60, y);
      ink.step += at < -0.42f ? 1 : at < 0.42f ? 0 : -1;
      return ink;
    });
    f.Rect(0, 342, 7, 6, 18, Plain(Gold, 3));
    f.Rect(0, 346, 4, 34, 18, Plain(Gold, 3));
    f.Rect(0, 364, 20, 4, 18, Plain(Gold, 3));
    for (const int x : {-36, 36}) f.Lamp(x, 88, 30);
    for (const int side : {-1, 1}) FlowerBox(f, side * 88, 12, 50, Linen, 8);
  } else {
    // Without a spire the tower has a roof of boards.
    f.Rect(0, 224, 108, 34, 16, [=](int x, int y) {
      const int side = std::min(x, 107 - x);
      if (side * 34 / 54 < y) return Ink{};
      Ink ink = Battens(Board, 2, 2, 11)(x, y);
      return Ink{ink.ramp, ink.step + (x < 54 ? 1 : 0)};
    });
    f.Rect(0, 254, 5, 62, 18, Plain(Plank, 3));
    f.Rect(0, 294, 30, 5, 18, Plain(Plank, 3));
    f.Rect(0, 292, 9, 9, 19, [](int x, int y) { return (x + y) % 3 ? Ink{Straw, 3} : Ink{Straw, 1}; });
    f.Lamp(36, 88, 30);
  }
  return f;
}

}  // namespace Forge
