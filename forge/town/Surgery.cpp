// Furniture of the doctor.
#include <algorithm>
#include <array>
#include <cmath>

#include "forge/places/PropModel.h"
#include "forge/town/Furniture.h"
#include "forge/town/Joinery.h"

namespace Forge {

using namespace Mat;

namespace {

const int Red = Ramp("brick"), Teal = Ramp("teal"), Mustard = Ramp("mustard"), Walnut = Ramp("i.wood"),
          Denim = Ramp("denim");

// Two cabinets: one with medicine, one with books and jars.
Relief CabinetOf(bool books) {
  Relief f(64, 90);
  f.Rect(0, 0, 54, 20, 3, Panels(Whitewash, 3, 27, 20));
  for (const int x : {-4, 4}) f.Rect(x, 9, 2, 4, 5, Plain(Brass, 3));
  f.Rect(0, 20, 58, 3, 7, Plain(Whitewash, 4));
  f.Rect(0, 23, 54, 42, 0, Plain(Denim, 0));
  for (int i = 0; i < 2; i++) {
    Canvas row(48, 18);
    row.Fill([](int, int y) { return Ink{Denim, y < 4 ? 0 : 1}; });
    const int glass[] = {Teal, Copper, Red, Glass, Mustard, Ramp("i.plum"), Ramp("i.glass")};
    for (int n = 0; books && i == 0 && n < 11; n++) {
      const int tall = 11 + (n * 7) % 4, ramp = glass[(n * 5 + 2) % 6];
      row.Rect(1 + n * 4, 17 - tall, 4, tall, {ramp, 2});
      row.Rect(1 + n * 4, 17 - tall, 1, tall, {ramp, 1});
      row.Rect(2 + n * 4, 19 - tall, 2, 1, {Brass, 3});
    }
    for (int n = 0; books && i == 1 && n < 4; n++) {  // jars
      row.Rect(1 + n * 12, 5, 9, 12, {Ramp("i.glass"), 2});
      row.Rect(1 + n * 12, 3, 9, 2, {Walnut, 3});
      row.Ellipse(float(5 + n * 12), 12, 2.6f, 3, {n % 2 ? Bone : Ramp("rose"), 3});
    }
    for (int n = 0; !books && n < 7; n++) {
      const int x = 1 + n * 7, ramp = glass[(n * 3 + i * 2) % 7], tall = 7 + (n * 5 + i * 3) % 5;
      row.Rect(x, 17 - tall, 5, tall, {ramp, 3});
      row.Rect(x, 17 - tall, 1, tall, {ramp, 4});
      row.Rect(x + 4, 17 - tall, 1, tall, {ramp, 1});
      row.Rect(x + 1, 15 - tall, 3, 2, {n % 2 ? Bone : Walnut, 3});
      if (n % 2 == i) row.Rect(x + 1, 13, 3, 2, {Linen, 4});
    }
    f.Draw(0, 25 + i * 20, row, 1);
    f.Rect(0, 24 + i * 20, 50, 2, 4, Plain(Whitewash, 3));
  }
  for (const int x : {-26, 0, 26}) f.Rect(x, 22, x ? 4 : 3, 43, 5, Plain(Whitewash, 3));
  f.Rect(0, 64, 60, 4, 8, Plain(Whitewash, 4));
  if (books) {
    f.Rect(-12, 67, 20, 4, 6, Plain(Mustard, 2));
    f.Rect(-13, 71, 16, 4, 6, Plain(Denim, 2));
    f.Rect(14, 67, 9, 2, 6, Plain(Walnut, 3));
    f.Rect(14, 69, 11, 11, 6, [](int x, int y) {  // a globe
      const float u = float(x) - 5, v = float(y) - 5;
      if (std::hypot(u, v) > 5.4f) return Ink{};
      return Ink{(x * 3 + y * 2) % 11 < 5 ? Ramp("moss") : Denim, u + v < -3 ? 2 : 3};
    });
    return f;
  }
  Canvas skull(13, 11);  // a skull that holds a bill
  skull.Ellipse(6.5f, 4.5f, 5.6f, 4.4f, {Bone, 4});
  skull.Rect(3, 7, 7, 3, {Bone, 3});
  for (const int x : {3, 7}) skull.Rect(x, 4, 3, 3, {Coal, 0});
  for (const int x : {4, 6, 8}) skull.Rect(x, 9, 1, 2, {Coal, 1});
  f.Draw(-14, 67, skull, 6);
  f.Rect(12, 67, 13, 8, 6, [](int x, int y) {
    return y < 2 && (x < 3 || x > 9) ? Ink{} : Ink{Copper, y == 7 ? 4 : x < 4 ? 3 : 2};
  });
  f.Rect(18, 74, 2, 6, 6, Plain(Copper, 4));
  return f;
}
Relief Cabinet() {
  return CabinetOf(false);
}

Relief EyeChart() {
  Relief f(32, 64);
  f.Rect(0, 10, 26, 48, 2, [](int x, int y) { return Ink{Linen, x == 25 || y == 0 ? 1 : 4}; });
  f.Rect(0, 56, 28, 3, 4, Plain(Stain, 3));
  f.Rect(0, 9, 28, 3, 4, Plain(Stain, 3));
  Canvas c(22, 42);
  const Ink ink{Coal, 0};
  c.Rect(6, 0, 3, 13, ink);  // E
  for (const int y : {0, 5, 10}) c.Rect(6, y, 10, 3, ink);
  for (const int x : {2, 12}) {
    c.Rect(x, 17, 8, 7, ink);
    c.Rect(x + 2, 19, x == 2 ? 6 : 4, 3, {Linen, 4});
  }
  for (const int x : {2, 9, 16}) {
    c.Rect(x, 28, 4, 5, ink);
    c.Set(x + 1, 30, {Linen, 4});
  }
  for (int x = 2; x < 20; x += 4) c.Rect(x, 37, 2, 2, ink);
  f.Draw(0, 13, c, 3);
  return f;
}

Relief Anatomy() {
  Relief f(44, 68);
  f.Rect(0, 10, 36, 52, 2, [](int x, int y) { return Ink{Ramp("i.paper"), x == 35 || y == 0 ? 1 : 4}; });
  f.Rect(0, 60, 40, 3, 4, Plain(Stain, 3));
  f.Rect(0, 9, 40, 3, 4, Plain(Stain, 3));
  Canvas c(32, 46);
  const auto limb = [&](float x0, float y0, float x1, float y1, float thick) {
    c.Line(x0, y0, x1, y1, {Red, 2}, thick);
    c.Line(x0 - 0.6f, y0, x1 - 0.6f, y1, {Red, 4}, thick * 0.4f);
  };
  for (const float s : {-1.f, 1.f}) {
    limb(16 + s * 5, 13, 16 + s * 11, 20, 3.4f);
    limb(16 + s * 11, 20, 16 + s * 13, 28, 2.6f);
    limb(16 + s * 3, 26, 16 + s * 5, 35, 4);
    limb(16 + s * 5, 35, 16 + s * 5, 44, 3);
  }
  c.Ellipse(16, 17, 6.4f, 7, {Red, 3});
  c.Ellipse(16, 24, 4.6f, 5, {Red, 2});
  c.Rect(15, 11, 2, 15, {Bone, 4});
  for (const int y : {13, 16, 19}) c.Rect(11, y, 10, 1, {Bone, 4});
  c.Ellipse(16, 5, 4, 4.8f, {Red, 3});
  c.Rect(13, 4, 2, 2, {Bone, 4});
  c.Rect(17, 4, 2, 2, {Bone, 4});
  c.Rect(13, 8, 6, 1, {Bone, 4});
  c.Circle(18.5f, 16, 1.8f, {Denim, 3});  // the heart
  for (const int y : {7, 22, 34}) c.Rect(y % 2 ? 24 : 1, y, 7, 1, {Walnut, 2});
  f.Draw(0, 14, c, 3);
  return f;
}

Relief OpTable() {
  Relief f(84, 54);
  for (const int x : {-28, 28}) f.Rect(x, 0, 4, 16, 0, Plain(Iron, 3));
  f.Rect(0, 5, 56, 2, -1, Plain(Iron, 2));
  f.Rect(-8, 0, 16, 10, 2, [](int x, int y) {
    return x < y / 4 - 1 ? Ink{} : Ink{Steel, y > 7 ? 4 : x < 5 ? 3 : 2};
  });  // a bucket below the table
  f.Rect(0, 12, 74, 12, 3, [](int x, int y) {
    const int hem = int(2 * std::abs(std::sin(float(x) * 0.21f)));
    if (y < hem) return Ink{};
    const bool stain = std::hypot((float(x) - 48) / 6, (float(y) - 9) / 5) < 1;
    return stain ? Ink{Red, 2} : Ink{Linen, x % 15 == 0 ? 1 : x % 15 == 1 || y == hem ? 2 : 3};
  });
  f.Slope(0, 24, 74, 14, 3, 0, [](int x, int y) {
    const bool stain = std::hypot((float(x) - 46) / 8, (float(y) - 3) / 4) < 1;
    return stain ? Ink{Red, 3} : Ink{Linen, y == 0 ? 4 : x % 19 == 0 ? 3 : 4};
  });
  f.Rect(-26, 27, 16, 9, 5, [](int x, int y) { return Ink{Linen, y < 2 ? 1 : x == 0 || y == 8 ? 4 : 3}; });
  f.Rect(24, 28, 20, 8, 4, Plain(Steel, 3));  // saw, knife, hook
  f.Rect(24, 30, 16, 2, 5, [](int x, int) { return Ink{x < 5 ? Walnut : Steel, x < 5 ? 1 : 4}; });
  f.Rect(22, 33, 12, 1, 5, Plain(Coal, 1));
  f.Rect(-34, 13, 3, 12, 6, Plain(Leather, 3));  // straps
  f.Rect(12, 13, 3, 22, 6, Plain(Leather, 3));
  return f;
}

// A screen with the silhouette of a patient who undresses.
Relief Screen() {
  Relief f(56, 64);
  for (int i = 0; i < 3; i++) {
    const int x = -16 + i * 16;
    f.Rect(x, i == 1 ? 0 : 2, 16, 54, i == 1 ? 4 : 0, [=](int dx, int y) {
      const bool frame = dx < 2 || dx > 13 || y < 5 || y > 50;
      if (frame) return Ink{Stain, dx < 2 ? 4 : 2};
      if (y < 19) return Ink{Teal, dx % 4 == 0 ? 1 : 2};
      if (y == 19) return Ink{Stain, 3};
      const float at = float(dx + i * 16) - 23.5f, up = float(y) - 20;  // the silhouette
      const bool body = std::abs(at) < (up < 12 ? 5.5f : 7 - (up - 12) * 0.8f) && up < 18;
      const bool head = std::hypot(at, up - 22) < 3.9f;
      const bool arm = std::abs(std::abs(at) - 6 - (up - 14) * 0.25f) < 1.7f && up > 13 && up < 29;
      const bool man = body || head || arm;
      return Ink{Linen, man ? 2 : dx % 6 == 0 ? 3 : 4};
    });
  }
  return f;
}

Relief Skeleton() {
  Relief f(42, 74);
  f.Rect(0, 0, 20, 4, 3, Plain(Iron, 3));
  f.Rect(0, 3, 2, 52, -4, Plain(Iron, 2));
  Canvas c(36, 66);
  const Ink bone{Bone, 4}, dim{Bone, 2};
  const auto limb = [&](float x0, float y0, float x1, float y1) {
    c.Line(x0, y0, x1, y1, bone, 1.7f);
    c.Circle(x0, y0, 1.5f, bone);
    c.Circle(x1, y1, 1.5f, bone);
  };
  limb(15, 42, 14, 52);
  limb(14, 53, 15, 62);
  limb(21, 42, 22, 52);
  limb(22, 53, 21, 62);
  c.Rect(11, 62, 5, 2, bone);
  c.Rect(20, 62, 5, 2, bone);
  limb(11, 24, 8, 32);
  limb(8, 33, 10, 41);
  limb(25, 24, 30, 18);  // he waves
  limb(30, 17, 29, 8);
  for (int i = 0; i < 4; i++) c.Line(29, 7, 26 + float(i) * 2.2f, 2 + std::abs(float(i) - 1.5f), bone, 0.8f);
  c.Rect(17, 22, 2, 20, dim);
  for (int i = 0; i < 5; i++) {
    const int wide = i < 3 ? 6 : 5;
    c.Rect(18 - wide, 24 + i * 3, wide * 2, 1, bone);
    c.Rect(17 - wide, 25 + i * 3, 1, 1, dim);
    c.Rect(18 + wide, 25 + i * 3, 1, 1, dim);
  }
  c.Rect(11, 22, 14, 2, bone);
  c.Ellipse(18, 41, 5.4f, 2.8f, bone);
  c.Rect(17, 40, 2, 2, {Coal, 1});
  c.Ellipse(18, 15, 5, 5.2f, bone);
  c.Rect(15, 18, 6, 3, bone);
  for (const int x : {14, 19}) c.Rect(x, 14, 3, 3, {Coal, 0});
  c.Rect(17, 17, 1, 1, {Coal, 1});
  for (const int x : {15, 17, 19}) c.Rect(x, 19, 1, 1, {Coal, 1});
  c.Rect(10, 9, 16, 2, {Felt, 3});  // his hat
  c.Rect(13, 3, 10, 6, {Felt, 2});
  c.Rect(13, 7, 10, 2, {Red, 3});
  f.Draw(0, 3, c, 2);
  return f;
}

// A bed with its head at the right wall: 0 empty, 1 a patient sleeps in it, 2 a patient sits in it.
Relief SickBed(int kind) {
  Relief f(60, 58);
  for (const int x : {-24, 24}) {
    const int tall = x > 0 ? 34 : 24;
    f.Rect(x, 0, 3, tall, 4, Plain(Whitewash, 3));
    f.Rect(x, tall, 5, 4, 4, Plain(Brass, 4));
  }
  f.Rect(0, 7, 46, 5, 0, Plain(Whitewash, 1));
  const int cloth[] = {Denim, Linen, Red, Mustard, Teal};
  const auto quilt = [=](int x, int y) {  // a patchwork quilt
    const int patch = (x / 7 + y / 6 * 2 + kind) % 5;
    return Ink{cloth[patch], x % 7 == 0 || y % 6 == 0 ? 1 : patch == 1 ? 4 : 3};
  };
  f.Rect(0, 9, 46, 8, 2, Plain(Linen, 3));
  f.Slope(0, 16, 46, 14, 2, 0, Plain(Linen, 4));
  f.Rect(16, 20, 13, 11, 4, [](int x, int y) {
    return (x == 0 || x == 12) && (y == 0 || y == 10) ? Ink{} : Ink{Linen, y < 3 ? 2 : 4};
  });
  f.Rect(-8, 6, 32, 12, 5, quilt);
  f.Slope(-8, 18, 32, kind ? 15 : 12, 8, 3, [=](int x, int y) { return quilt(x, y + 12); });
  if (kind == 0) return f;
  const int skin = Ramp(kind == 1 ? "tan" : "fair"), hair = Ramp(kind == 1 ? "ink" : "rust");
  Canvas c(15, 14);
  c.Ellipse(8, 7, 6, 6, {hair, 1});
  c.Ellipse(7, 7.6f, 5, 5, {skin, 3});
  if (kind == 1) {
    c.Rect(2, 3, 11, 3, {Linen, 4});  // a bandaged head
    c.Rect(9, 3, 2, 2, {Red, 3});
    for (const int x : {4, 8}) c.Rect(x, 8, 2, 1, {skin, 0});
    f.Draw(14, 20, c, 7);
    return f;
  }
  // A man with wild hair and a moustache, who looks down at his soup.
  c.Ellipse(6.5f, 3.4f, 5.5f, 2.4f, {hair, 2});
  for (const int x : {2, 5, 8}) c.Rect(x, 4, 2, 2, {hair, x == 2 ? 3 : 2});
  c.Rect(10, 6, 2, 5, {skin, 2});
  for (const int x : {3, 7}) {
    c.Rect(x, 6, 3, 1, {hair, 0});
    c.Rect(x + 1, 7, 1, 1, {skin, 0});
  }
  c.Rect(5, 7, 1, 3, {skin, 4});
  c.Rect(3, 10, 6, 1, {hair, 2});
  c.Rect(2, 11, 2, 1, {hair, 1});
  c.Rect(8, 11, 2, 1, {hair, 1});
  f.Rect(16, 18, 11, 20, 5, [](int x, int y) {  // the pillow at his back
    return (x == 0 || x == 10) && (y == 0 || y == 19) ? Ink{} : Ink{Linen, x > 8 || y < 2 ? 2 : 4};
  });
  f.Rect(8, 18, 14, 14, 7, [](int x, int y) { return Ink{Linen, y > 11 && (x < 2 || x > 11) ? 2 : x < 4 ? 4 : 3}; });
  f.Rect(6, 8, 22, 14, 9, [=](int x, int y) { return quilt(x + 28, y + 8); });  // over his knees
  f.Draw(8, 30, c, 10);
  f.Rect(-5, 21, 9, 5, 10, [](int x, int y) {
    return y < 2 && (x == 0 || x == 8) ? Ink{} : Ink{y == 4 ? Mustard : Whitewash, y == 4 ? 3 : 4};
  });  // soup
  return f;
}
Relief Made() {
  return SickBed(0);
}
Relief Asleep() {
  return SickBed(1);
}
Relief SittingUp() {
  return SickBed(2);
}

Relief Clock() {
  Relief f(26, 66);
  f.Rect(0, 10, 16, 46, 3, [](int x, int y) { return Ink{Stain, x < 2 ? 4 : x > 13 ? 1 : y % 23 == 0 ? 4 : 3}; });
  f.Rect(0, 55, 20, 3, 5, Plain(Stain, 4));
  f.Rect(0, 58, 10, 3, 4, Plain(Stain, 3));
  f.Rect(0, 14, 10, 20, 0, [](int x, int y) {
    return Ink{x > 3 && x < 6 && y > 7 ? Brass : Coal, x > 3 && x < 6 && y > 7 ? 3 : 1};
  });
  f.Rect(1, 15, 7, 7, 1, [](int x, int y) {
    return std::hypot(float(x) - 3, float(y) - 3) < 3.6f ? Ink{Brass, x < 4 ? 4 : 3} : Ink{};
  });
  f.Rect(0, 37, 15, 15, 5, [](int x, int y) {
    const float far = std::hypot(float(x) - 7, float(y) - 7);
    if (far > 7.4f) return Ink{};
    if (far > 6) return Ink{Brass, 3};
    const bool hand = (x == 7 && y > 6 && y < 12) || (y == 7 && x > 6 && x < 11);
    return hand ? Ink{Coal, 0} : Ink{Linen, far > 5 && (x == 7 || y == 7) ? 0 : 4};
  });
  return f;
}

constexpr Furniture All[] = {{"medcabinet", Cabinet}, {"wall_eyechart", EyeChart}, {"wall_anatomy", Anatomy},
                             {"optable", OpTable},    {"screen", Screen},          {"skeleton", Skeleton},
                             {"sickbed", Made},       {"sickbed", Asleep, 1},      {"sickbed", SittingUp, 2},
                             {"wall_clock", Clock}};

}  // namespace

std::span<const Furniture> Surgery() {
  return All;
}

}  // namespace Forge
