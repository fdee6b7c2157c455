#include "forge/town/Furniture.h"

#include <algorithm>
#include <cmath>

#include "forge/places/PropModel.h"
#include "forge/town/Joinery.h"

namespace Forge {

using namespace Mat;

namespace {

const int Red = Ramp("brick"), Gold = Ramp("i.gold"), Wine = Ramp("wine"), Amber = Ramp("hub.accent");

void Column(Relief& f, int x, int y, int h, float out) {
  f.Rect(x, y, 7, h, out, [](int dx, int) { return Ink{Stain, dx < 2 ? 4 : dx < 4 ? 3 : dx < 6 ? 2 : 1}; });
  for (const int end : {y, y + h - 4}) f.Rect(x, end, 11, 4, out + 1, Plain(Brass, 3));
}

// The back bar of the saloon: mirror and bottles, with a dollar above them.
Relief BackBar() {
  Relief f(168, 82);
  f.Rect(0, 0, 160, 18, 6, Panels(Stain, 3, 20, 18));
  f.Rect(0, 17, 164, 4, 11, Plain(Stain, 4));
  f.Rect(0, 21, 160, 40, 0, Plain(Stain, 1));
  for (const int side : {-1, 1}) {
    for (int shelf = 0; shelf < 2; shelf++) {
      Canvas row(38, 17);
      row.Fill([](int, int y) { return Ink{Stain, y < 3 ? 0 : 1}; });
      Bottles(row, 16, 3 * shelf + side + 5);
      f.Draw(side * 55, 23 + shelf * 19, row, 1);
      f.Rect(side * 55, 21 + shelf * 19, 40, 2, 4, Plain(Stain, 4));
    }
  }
  Canvas mirror(58, 34);
  const int silver = Ramp("i.silver");
  mirror.Fill([=](int x, int y) {
    const int across = (x + y) % 34;
    return Ink{silver, across < 5 ? 4 : across < 8 ? 3 : y > 22 ? 1 : 2};
  });
  for (const int x : {12, 20, 40, 47}) {  // the reflections of bottles
    mirror.Rect(x, 25, 4, 9, {Glass, 1});
    mirror.Rect(x + 1, 22, 2, 3, {Glass, 0});
  }
  f.Rect(0, 22, 64, 40, 6, Plain(Brass, 3));
  f.Draw(0, 25, mirror, 3);
  for (const int x : {-78, -35, 35, 78}) Column(f, x, 21, 41, 9);
  f.Rect(0, 61, 166, 5, 10, Plain(Stain, 4));
  f.Rect(0, 60, 30, 18, 12, Plain(Gold, 3));
  f.Rect(0, 63, 24, 12, 10, [](int x, int y) {
    const bool head = std::hypot(float(x) - 11.5f, (float(y) - 5.5f) * 1.1f) < 4;
    return Ink{Ramp("moss"), head ? 1 : x == 0 || x == 23 || y == 0 || y == 11 ? 2 : 4};
  });
  for (const int x : {-57, 57}) f.Lamp(x, 73, 12);
  return f;
}

// The backdrop of the stage. The stage itself is part of the floor.
Relief Stage() {
  Relief f(172, 98);
  f.Rect(0, 2, 158, 76, 0, [](int x, int y) {  // a painted evening in the canyon
    const int far = 16 + int(7 * std::sin(float(x) * 0.05f));
    const int ridge = 30 + int(8 * Noise(float(x) * 0.05f, 2, 4)) + (x % 58 < 20 ? 13 : 0);
    if (y < far) return Ink{Ramp("canyon.wall"), 1};
    if (y < ridge) return Ink{Ramp("canyon.wall"), x % 58 < 4 ? 3 : 2};
    if (std::hypot(float(x) - 92, float(y) - 42) < 11) return Ink{Amber, 4};
    return Ink{y < 47 ? Amber : Ramp("canyon.stone"), y < 39 ? 3 : y < 47 ? 2 : y < 57 ? 3 : 2};
  });
  f.Rect(0, 0, 160, 4, 4, Plain(Stain, 2));
  for (const int side : {-1, 1}) {
    f.Rect(side * 60, 1, 40, 74, 10, [=](int x, int y) {
      const int in = side < 0 ? x : 39 - x, reach = y > 28 ? 17 + (y - 28) * (y - 28) / 90 : 13 + (28 - y) / 5;
      if (in > reach) return Ink{};
      if (y > 25 && y < 30) return Ink{Gold, 3};
      return Ink{Red, (in * 2 + y / 12) % 7 < 2 ? 1 : (in * 2 + y / 12) % 7 < 5 ? 2 : 3};
    });
    Column(f, side * 80, 0, 80, 14);
  }
  f.Rect(0, 63, 158, 17, 16, [](int x, int y) {
    const int sag = int(5 * std::abs(std::sin(float(x) * 0.0795f)));
    if (y < 6 - sag) return Ink{};
    if (y < 9 - sag) return Ink{Gold, x % 2 ? 3 : 2};
    return Ink{Red, x % 8 < 2 ? 1 : x % 8 < 6 ? 2 : 3};
  });
  f.Rect(0, 79, 170, 5, 20, Plain(Stain, 4));
  f.Rect(0, 83, 48, 8, 16, [](int x, int y) {
    return std::abs(x - 24) < 24 - y * 3 ? Ink{Gold, y < 2 ? 2 : 3} : Ink{};
  });
  return f;
}

Relief Case() {
  Relief f(68, 74);
  f.Rect(0, 0, 64, 62, 0, Plain(Stain, 1));
  f.Rect(0, 0, 64, 10, 5, Panels(Stain, 3, 16, 10));
  for (const int x : {-31, 31}) f.Rect(x, 0, 4, 63, 6, Plain(Stain, 3));
  f.Rect(0, 62, 66, 3, 8, Plain(Stain, 4));
  return f;
}

Relief ShelvesWith(int goods) {
  Relief f = Case();
  for (int i = 0; i < 3; i++) {
    Canvas row(58, 17);
    row.Fill([](int, int y) { return Ink{Stain, y < 4 ? 0 : 1}; });
    if (i == 1 - goods) {
      Bottles(row, 16, 4 + goods);
    } else {
      Tins(row, 16, 13 + i * 5 + 8 * goods);
    }
    f.Draw(0, 11 + i * 17, row, 1);
    f.Rect(0, 10 + i * 17, 60, 2, 5, Plain(Stain, 4));
  }
  if (goods) {  // baskets, cloth and a lamp
    f.Rect(-17, 65, 20, 6, 3, [](int x, int y) { return Ink{Ramp("straw"), y == 5 ? 4 : (x + y) % 4 < 2 ? 2 : 3}; });
    f.Rect(4, 65, 16, 3, 3, Plain(Wine, 3));
    f.Rect(4, 68, 14, 3, 3, Plain(Ramp("teal"), 2));
    f.Rect(23, 65, 7, 3, 4, Plain(Brass, 2));
    f.Rect(23, 68, 5, 5, 4, Plain(Lamp, 3));
    return f;
  }
  const auto hat = [&](int x, int ramp) {
    f.Rect(x, 65, 20, 2, 3, Plain(ramp, 2));
    f.Rect(x, 66, 11, 5, 3, [=](int dx, int y) { return Ink{ramp, y == 0 ? 0 : dx < 4 ? 4 : 3}; });
  };
  hat(-18, Felt);
  hat(4, Ramp("straw"));
  f.Rect(22, 65, 13, 6, 4, Plain(Plum, 3));
  return f;
}

Relief Shelves() {
  return ShelvesWith(0);
}

Relief Counter() {
  Relief f(102, 64);
  f.Rect(0, 0, 94, 26, 0, Panels(Stain, 3, 23, 26));
  f.Rect(0, 0, 96, 4, 3, Plain(Stain, 1));
  f.Slope(0, 25, 100, 11, 8, 0, [](int x, int y) {
    return Ink{Plank, y < 3 ? 2 : y == 3 ? 4 : Hash(x / 9, y, 4) < 0.14f ? 2 : 3};
  });
  f.Rect(-34, 33, 18, 14, 4, [](int x, int y) {  // the till
    return y < 5 ? Ink{Stain, y == 4 ? 4 : 2} : Ink{Brass, (x + y) % 4 == 0 ? 1 : x < 5 ? 4 : 3};
  });
  f.Rect(-34, 46, 12, 5, 5, Plain(Brass, 3));
  f.Rect(-6, 33, 22, 7, 3, [](int x, int y) {  // the book of debts
    if (y < 2) return Ink{Wine, 2};
    return Ink{Linen, x == 11 ? 1 : y == 6 ? 4 : y % 2 && x % 11 > 1 ? 2 : 3};
  });
  f.Rect(13, 33, 9, 6, 4, [](int x, int y) {
    return y < 2 || std::abs(x - 4) + y < 8 ? Ink{Brass, y < 2 ? 1 : x < 4 ? 4 : 2} : Ink{};
  });
  f.Rect(13, 38, 3, 3, 4, Plain(Brass, 4));
  f.Rect(36, 33, 3, 20, 4, Plain(Brass, 3));  // scales
  f.Rect(36, 51, 24, 2, 5, Plain(Brass, 3));
  for (const int side : {-1, 1}) {
    f.Rect(36 + side * 10, 42, 1, 9, 4, Plain(Brass, 2));
    f.Rect(36 + side * 10, 39, 10, 4, 5, [](int x, int y) {
      return y > 1 || (x > 1 && x < 8) ? Ink{Brass, y == 3 ? 4 : 2} : Ink{};
    });
  }
  return f;
}

// A church window from inside, in the colours of the one outside.
Relief ChapelWindow() {
  Relief f(34, 64);
  const int blue = Ramp("army"), gold = Ramp("mustard"), teal = Ramp("teal");
  const auto arch = [](float side, int y, float half, int spring) {
    return y < spring ? half - side : half * 2 - std::hypot(side + half, float(y - spring));
  };
  f.Rect(0, 12, 30, 50, 3, [=](int x, int y) {
    return arch(std::abs(float(x) - 14.5f), y, 15, 24) > 0 ? Ink{Rock, 3} : Ink{};
  });
  f.Rect(0, 15, 24, 44, 0, [=](int x, int y) {
    const float side = std::abs(float(x) - 11.5f), rim = arch(side, y, 12, 21);
    if (rim < 0) return Ink{};
    if (rim < 2) return Ink{gold, 4};
    const int from = std::abs(y % 18 - 9) + int(side);
    if (rim < 3 || from == 4 || from == 9) return Ink{Coal, 1};
    return from < 4 ? Ink{gold, 4} : from < 9 ? Ink{Red, x < 12 ? 4 : 3} : Ink{y / 9 % 2 ? blue : teal, x < 12 ? 4 : 3};
  });
  f.Rect(0, 12, 34, 4, 6, Plain(Rock, 4));
  return f;
}

Relief Cross() {
  Relief f(36, 64);
  f.Rect(0, 12, 7, 48, 4, UprightBoards(Plank, 3, 2, 9));
  f.Rect(0, 40, 32, 7, 5, LevelBoards(Plank, 3, 2, 9));
  f.Rect(0, 40, 7, 7, 6, [](int x, int y) { return (x + y) % 3 ? Ink{Straw, 3} : Ink{Straw, 1}; });
  return f;
}

// Low enough for the window behind it.
Relief Organ() {
  Relief f(66, 64);
  f.Rect(0, 0, 56, 26, 0, Panels(Stain, 3, 14, 26));
  f.Rect(0, 26, 58, 34, -2, [](int x, int y) { return Ink{Stain, y == 33 ? 2 : x % 12 == 5 ? 0 : 1}; });
  for (int i = 0; i < 9; i++) {
    const int tall = 18 + std::abs(i - 4) * 4;
    f.Rect(-24 + i * 6, 27, 5, tall, 1, [=](int x, int y) {
      if (y > 4 && y < 8) return Ink{Coal, x == 2 ? 0 : 1};
      return Ink{Gold, y == tall - 1 ? 1 : x == 0 ? 2 : x == 1 ? 4 : x < 4 ? 3 : 1};
    });
  }
  for (const int x : {-30, 30}) f.Rect(x, 0, 5, 61, 5, Plain(Stain, 3));
  f.Rect(0, 38, 58, 2, 4, Plain(Stain, 3));
  f.Slope(0, 13, 48, 8, 12, 4, [](int x, int y) {
    if (y < 2) return Ink{Stain, 4};
    return x % 4 == 3 ? Ink{Coal, 1} : Ink{Whitewash, y > 4 && x % 7 < 2 ? 0 : 4};
  });
  f.Rect(0, 23, 18, 9, 3, [](int x, int y) { return Ink{Linen, x == 9 ? 1 : y % 3 == 1 && x % 9 > 1 ? 2 : 4}; });
  return f;
}

Relief Altar() {
  Relief f(76, 70);
  f.Rect(0, 0, 64, 26, 0, [](int x, int y) {  // linen with a worked hem
    if (y < 3) return Ink{Gold, x % 3 ? 3 : 2};
    if (y > 20 || (y < 6 && x % 6 < 3)) return Ink{Wine, y > 23 ? 3 : 2};
    return Ink{Linen, x % 13 == 0 ? 2 : x % 13 == 1 ? 4 : 3};
  });
  f.Rect(0, 8, 4, 12, 1, Plain(Gold, 2));
  f.Rect(0, 14, 10, 3, 1, Plain(Gold, 2));
  f.Slope(0, 26, 70, 10, 6, 0, [](int, int y) { return Ink{Linen, y < 2 ? 2 : 4}; });
  for (const int x : {-28, -20, 20, 28}) {
    const int tall = std::abs(x) == 20 ? 14 : 10;
    f.Rect(x, 32, 5, 3, 3, Plain(Brass, 3));
    f.Rect(x, 34, 3, tall, 3, Plain(Linen, 4));
    f.Rect(x, 34 + tall, 3, 5, 3, [](int dx, int y) { return y < 3 || dx == 1 ? Ink{Lamp, y < 2 ? 3 : 4} : Ink{}; });
  }
  f.Rect(0, 33, 20, 5, 4, [](int x, int y) {
    return Ink{y < 2 ? Wine : Linen, x == 10 ? 1 : y == 4 ? 4 : 3};
  });  // the book
  for (const int side : {-1, 1}) {
    f.Rect(side * 12, 34, 9, 11, 2, [=](int x, int y) {
      if (y < 4) return x > 2 && x < 6 ? Ink{Ramp("water"), 3} : Ink{};
      return Hash(x / 2, y / 2, side + 4) > 0.25f ? Ink{Hash(x, y, 3) > 0.5f ? Red : Ramp("hub.plant"), 3} : Ink{};
    });
  }
  return f;
}

}  // namespace

Shader Panels(int ramp, int step, int panel, int h) {
  return [=](int x, int y) {
    const int at = x % panel;
    const bool frame = at < 3 || at > panel - 4 || y < 3 || y > h - 4;
    return Ink{ramp, frame ? step : at == 3 || y == h - 4 ? step - 2 : at == panel - 4 || y == 3 ? step + 1 : step - 1};
  };
}

void Feet(Relief& f, std::initializer_list<int> middles, int h, int ramp, int wide) {
  for (const int x : middles) {
    f.Rect(x, 0, wide, h, 0, [=](int dx, int) { return Ink{ramp, dx == 0 ? 4 : dx < wide - 2 ? 3 : 1}; });
  }
}

Relief TrailSign() {
  Relief f(104, 122);
  const auto log = [](int x, int y) {
    return Ink{Bark, x < 2 ? 4 : x < 4 ? 3 : x < 6 ? 2 : Hash(x, y / 6, 3) < 0.3f ? 0 : 1};
  };
  for (const int x : {-42, 42}) {
    f.Rect(x, 0, 8, 106, 0, log);
    f.Rect(x, 0, 18, 7, 3, [](int dx, int y) {
      return y < 4 + 3 * std::sin(float(dx) * 0.18f) ? Ink{Rock, dx < 7 ? 4 : 2} : Ink{};
    });
  }
  f.Rect(0, 97, 104, 7, 3, [=](int x, int y) { return log(6 - y, x); });
  for (const int x : {-30, 30}) f.Rect(x, 93, 2, 6, 4, Plain(Iron, 3));
  f.Rect(0, 69, 90, 24, 5, Plain(Stain, 2));
  f.Rect(0, 71, 86, 20, 4, [](int x, int y) {
    return Ink{Plank, y == 9 || Hash((x + y * 5) / 15, y, 4) < 0.06f ? 3 : 4};
  });
  Canvas skull(33, 17);  // of a steer
  for (const float side : {-1.f, 1.f}) {
    skull.Line(16 + side * 3, 5, 16 + side * 12, 4, {Bone, 3}, 2.4f);
    skull.Line(16 + side * 12, 4, 16 + side * 15, 0, {Bone, 4}, 1.6f);
  }
  skull.Ellipse(16.5f, 6, 5, 4.5f, {Bone, 4});
  skull.Rect(14, 8, 5, 8, {Bone, 3});
  for (const int x : {13, 18}) skull.Rect(x, 6, 2, 2, {Coal, 0});
  for (const int x : {15, 17}) skull.Set(x, 14, {Coal, 1});
  f.Draw(-20, 98, skull, 8);
  f.Lamp(20, 109, 8);
  return f;
}

std::span<const Furniture> Halls() {
  static constexpr Furniture all[] = {
      {"backbar", BackBar},          {"stage", Stage},      {"shelves", Shelves}, {"shopcounter", Counter},
      {"wall_window", ChapelWindow}, {"wall_cross", Cross}, {"organ", Organ},     {"altar", Altar}};
  return all;
}

}  // namespace Forge
