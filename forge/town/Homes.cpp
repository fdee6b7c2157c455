#include <algorithm>
#include <cmath>

#include "forge/places/PropModel.h"
#include "forge/town/Houses.h"
#include "forge/town/Joinery.h"

namespace Forge {

using namespace Mat;

namespace {

const int Green = Ramp("hub.plant"), Red = Ramp("brick"), Blue = Ramp("denim"), Earth = Ramp("desert.wall");

void Stovepipe(Relief& f, int x, int y, int h) {
  f.Rect(x, y, 6, h, -30, [](int dx, int) { return Ink{Iron, dx < 2 ? 4 : dx < 4 ? 3 : 1}; });
  f.Rect(x, y + h, 12, 4, -28, Plain(Iron, 2));
}

Relief Cabin() {
  Relief f(176, 180);
  const auto slope = Gable(140, 78, 124);
  RoofBehind(f, {150, 60, 168, Stain, 3, 0.4f}, Gable(150, 76, 124));
  Stovepipe(f, 40, 132, 32);
  f.Rect(0, 8, 140, 116, 0, Masked(LevelBoards(Board, 2, 3, 9), [=](int x, int y) { return y + 8 < slope(x); }));
  f.Rect(0, 8, 140, 122, 7, [=](int x, int y) {
    const int under = slope(x) + 4 - (y + 8);
    return under >= 0 && under < 7 ? Ink{Plank, 2} : Ink{};
  });
  Canvas room = Room(26, 24, 0.5f, 0);
  Curtains(room, Red, 0.3f);
  Window(f, 38, 34, room, {Plank, 3, 2, 1});
  Door(f, -22, 8, 26, 48, Stain, Plank, false);
  f.Rect(0, 92, 18, 14, 3, Plain(Plank, 2));
  f.Rect(0, 94, 12, 10, 0, Plain(Stain, 0));
  f.Slope(-22, 0, 44, 8, 12, 0, PorchFloor(Board, 3));
  f.Rect(-56, 8, 22, 20, 9, [](int x, int y) {  // firewood
    const float far = std::hypot(float(x % 7) - 3, float(y % 7) - 3);
    return Ink{far < 3 ? Plank : Bark, far < 1.5f ? 2 : far < 3 ? 3 : 0};
  });
  return f;
}

Relief Cottage() {
  Relief f(176, 180);
  RoofAcross(f, 0, 84, 166, 78, Stain, 5);
  Chimney(f, -50, 134, 18, 36, -40);
  f.Rect(0, 8, 150, 80, 0, LevelBoards(Green, 2, 4));
  for (const int side : {-1, 1}) {
    f.Rect(side * 72, 8, 7, 80, 3, Plain(Linen, 3));
    Canvas room = Room(28, 28, 0.5f, 0);
    Curtains(room, Linen, 0.3f);
    if (side < 0) Blind(room, Sacking, 0.96f);
    Window(f, side * 46, 34, room, {Linen, 3, 2, 2});
    FlowerBox(f, side * 46, 20, 34, side < 0 ? Ramp("mustard") : Red, 9);
  }
  Door(f, 0, 8, 26, 50, Red, Linen, false);
  f.Slope(0, 0, 56, 8, 14, 0, PorchFloor(Board, 3));
  const Shader shingles = Shingles(Stain, 3, 4);
  Awning(f, 0, 78, 170, 16, 16, [=](int x, int y) { return y < 3 ? Ink{Linen, 3} : shingles(x, y); });
  return f;
}

Relief Adobe() {
  Relief f(176, 180);
  const auto plaster = [](int x, int y) {
    const float worn = Noise(float(x) * 0.05f, float(y) * 0.07f, 8);
    if (worn > 0.8f) return Bricks(Earth, 2, 3)(x, y);
    return Ink{Earth, worn > 0.78f                              ? 2
                      : worn < 0.3f && Hash(x / 4, y, 4) < 0.2f ? 4
                      : Hash(x / 4, y / 2, 4) < 0.05f           ? 2
                                                                : 3};
  };
  f.Rect(0, 90, 150, 66, -70, [](int x, int y) {  // a flat clay roof with a thick edge
    const int rim = std::min({x, 149 - x, 65 - y});
    if (rim < 0 || (rim < 3 && std::min(x, 149 - x) + 65 - y < 5)) return Ink{};
    return Ink{Earth, rim < 4 ? 4 : rim < 7 ? (x < 75 ? 1 : 3) : Hash(x / 4, y / 2, 6) < 0.08f ? 1 : 2};
  });
  Stovepipe(f, 48, 118, 30);
  f.Rect(0, 6, 154, 100, 0, [=](int x, int y) {
    const int side = std::min(x, 153 - x), top = 94 + (side < 12 ? 4 : 0) - (side < 3 ? 3 - side : 0);
    return y < top ? plaster(x, y) : Ink{};
  });
  for (int i = 0; i < 7; i++)
    f.Rect(-60 + i * 20, 80, 7, 7, 12, [](int x, int y) { return Ink{Bark, x + y > 3 && x + y < 9 ? 4 : 2}; });
  Canvas room = Room(22, 24, 0.5f, 0);
  Window(f, -44, 34, room, {Ramp("teal"), 2, 2, 1});
  f.Rect(0, 6, 34, 56, 4, Plain(Ramp("teal"), 2));
  f.Rect(0, 6, 26, 50, 0, UprightBoards(Ramp("teal"), 2, 4, 7));
  for (const int x : {26, 34}) {  // peppers hung up to dry
    f.Rect(x, 40, 7, 30, 5, [](int dx, int y) {
      if (y > 26) return dx == 3 ? Ink{Straw, 3} : Ink{};
      return (dx + y) % 4 == 3 && (dx == 0 || dx == 6) ? Ink{} : Ink{Red, 1 + (dx * 2 + y) % 3};
    });
  }
  for (const int x : {54, 66}) {
    f.Rect(x, 4, 14, 16, 14, [](int dx, int y) {
      const float half = y < 11 ? 3.4f + 3.2f * std::sin(float(y) * 0.28f) : y < 13 ? 3 : 4.4f;
      const float at = std::abs(float(dx) - 6.5f);
      return at > half ? Ink{} : Ink{Ramp("desert.accent"), y == 7 ? 4 : dx < 5 ? 4 : dx < 9 ? 3 : 1};
    });
  }
  return f;
}

Relief Whitewashed() {
  Relief f(176, 180);
  const auto slope = Gable(112, 84, 136);
  RoofAcross(f, 12, 80, 142, 74, Board, 7, 0.5f);
  RoofBehind(f, {122, 36, 174, Board, 5, 0.5f}, Gable(122, 82, 138));
  const Shader wall = Peeling(LevelBoards(Whitewash, 3, 7), LevelBoards(Board, 2, 7), 0.5f, 4);
  f.Rect(12, 8, 134, 74, -6, wall);
  f.Rect(0, 8, 112, 130, 0, Masked(wall, [=](int x, int y) { return y + 8 < slope(x); }));
  f.Rect(0, 8, 112, 136, 7, [=](int x, int y) {
    const int under = slope(x) + 4 - (y + 8);
    return under >= 0 && under < 6 ? Ink{Blue, 3} : Ink{};
  });
  Canvas room = Room(24, 30, 0.5f, 0), attic = Room(16, 18, 0.5f, 0);
  Curtains(room, Blue, 0.3f);
  Blind(attic, Sacking, 0.97f);
  Window(f, -30, 32, room, {Blue, 3, 2, 2});
  Window(f, 0, 92, attic, {Blue, 3, 2, 1});
  Door(f, 22, 8, 26, 50, Blue, Whitewash, false);
  f.Slope(22, 0, 44, 8, 12, 0, PorchFloor(Board, 3));
  for (const int side : {-1, 1}) {  // a broken picket fence
    f.Rect(side * 72, 0, 28, 22, 20, [=](int x, int y) {
      const int at = x % 7;
      if (side > 0 && x > 13 && x < 21) return Ink{};
      if (y == 6 || y == 15) return Ink{Whitewash, 2};
      return at < 4 && y < 19 + (at == 1 || at == 2 ? 2 : 0) ? Ink{Whitewash, at == 0 ? 4 : at == 3 ? 1 : 3} : Ink{};
    });
  }
  return f;
}

}  // namespace

Relief Home(int style) {
  constexpr Relief (*homes[])() = {Cabin, Cottage, Adobe, Whitewashed};
  return homes[style]();
}

}  // namespace Forge
