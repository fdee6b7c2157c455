#include <algorithm>
#include <cmath>

#include "forge/places/PropModel.h"
#include "forge/town/Houses.h"
#include "forge/town/Joinery.h"

namespace Forge {

using namespace Mat;

namespace {

constexpr int Width = 352;

const int Rust = Ramp("desert.accent"), Slate = Ramp("city.stone"), Brick = Ramp("city.wall"),
          Custard = Ramp("shop.wall"), Red = Ramp("brick"), Blue = Ramp("denim"), Wine = Ramp("wine"),
          Green = Ramp("hub.plant"), Dusk = Ramp("hub.shadow"), Gold = Ramp("i.gold");

Canvas Clock(int rim, int face) {
  Canvas clock(33, 33);
  clock.Circle(16.5f, 16.5f, 16, {rim, 2});
  clock.Circle(16, 16, 14, {rim, 3});
  clock.Circle(16.5f, 16.5f, 12, {face, 4});
  for (int i = 0; i < 12; i++) {
    const float a = float(i) * 0.5236f;
    clock.Set(16.5f + std::cos(a) * 10, 16.5f + std::sin(a) * 10, {Coal, 1});
  }
  clock.Line(16, 16, 16, 8, {Coal, 0}, 1.4f);
  clock.Line(16, 16, 22, 18, {Coal, 0}, 1.4f);
  return clock;
}

// The huge rifle on the roof of the gunsmith.
Canvas Rifle(bool gilded) {
  const int wood = gilded ? Ramp("saddle") : Board, metal = gilded ? Steel : Iron, lock = gilded ? Gold : Iron;
  Canvas c(212, 46);
  for (int x = 0; x < 66; x++) {  // butt
    const int top = 13 + (x < 40 ? 0 : (x - 40) / 5 * -1), low = 40 - x * 17 / 66;
    for (int y = top; y < low; y++)
      c.Set(x, y, {wood, y < top + 3 ? 4 : y > low - 4 ? 1 : (x + y * 3) % 17 == 0 ? 2 : 3});
  }
  c.Rect(0, 13, 4, 27, {lock, 3});
  c.Rect(60, 8, 44, 16, {lock, 2});
  c.Rect(60, 8, 44, 3, {lock, 4});
  c.Rect(60, 21, 44, 3, {lock, 1});
  c.Rect(62, 3, 8, 6, {metal, 3});  // hammer
  for (int i = 0; i < 24; i++) {    // lever and guard
    const float a = 3.14159f * float(i) / 23;
    c.Circle(78 - 11 * std::cos(a), 24 + 13 * std::sin(a), 1.6f, {lock, 3});
  }
  c.Rect(78, 24, 2, 7, {metal, 3});
  c.Rect(104, 8, 106, 7, {metal, 3});
  c.Rect(104, 8, 106, 2, {metal, 4});
  c.Rect(104, 14, 106, 1, {metal, 1});
  c.Rect(104, 15, 62, 8, {wood, 3});
  c.Rect(104, 15, 62, 2, {wood, 4});
  c.Rect(104, 21, 62, 2, {wood, 1});
  c.Rect(166, 15, 34, 4, {metal, 2});
  for (const int x : {138, 164, 194}) c.Rect(x, 7, 4, 17 - (x > 170) * 4, {lock, 3});
  c.Rect(204, 4, 3, 4, {lock, 4});
  return c;
}

// The head and neck of a horse that looks to the left.
void Horse(Canvas& view, int x, int y, int coat, int blaze) {
  const auto line = [&](float x0, float y0, float x1, float y1, Ink ink, float thick) {
    view.Line(float(x) + x0, float(y) + y0, float(x) + x1, float(y) + y1, ink, thick);
  };
  line(8, 32, 2, 12, {coat, 2}, 13);
  line(5, 32, 0, 13, {coat, 3}, 7);
  line(1, 8, -9, 20, {coat, 3}, 8);
  line(-1, 5, -10, 16, {coat, 4}, 2);
  line(7, 4, 13, 26, {coat, 0}, 3);
  line(0, 2, 3, 5, {coat, 0}, 2);
  view.Rect(x + 1, y, 2, 6, {coat, 3});
  view.Rect(x + 5, y, 2, 5, {coat, 2});
  view.Rect(x - 3, y + 10, 2, 2, {Coal, 0});
  view.Rect(x - 13, y + 19, 5, 4, {blaze == coat ? coat : Linen, 2});
  view.Set(x - 12, y + 20, {Coal, 0});
  if (blaze != coat) line(-2, 6, -9, 16, {blaze, 4}, 1.6f);
}

}  // namespace

Relief Bank(bool rich) {
  Relief f(Width, 304);
  const Shader stone = Ashlar(Rock, 3, 2), brick = Bricks(Brick, 2, 4);
  RoofAcross(f, 0, 178, 292, 122, Slate, 3);
  for (const int x : {-104, 104}) Chimney(f, x, 232, 22, 44, -40);
  f.Rect(0, 12, 290, 178, 0, rich ? stone : Shader([=](int x, int y) { return y < 62 ? stone(x, y) : brick(x, y); }));
  if (!rich) f.Rect(0, 72, 290, 5, 3, Plain(Rock, 3));

  for (const int side : {-1, 1}) {
    for (const int at : rich ? std::vector<int>{108} : std::vector<int>{68, 114}) {
      const int wide = rich ? 40 : 28, high = rich ? 66 : 52;
      Canvas view = Room(wide, high, 0.5f, 0.6f);
      if (rich) {
        Blind(view, Green, 0.24f);
        Guest(view, side > 0 ? 25 : 15, side > 0 ? 0 : 2);
      } else if (at == 68) {
        Guest(view, 14, 2);
      }
      Sheen(view);
      Window(f, side * at, 36, view, {Rock, 4, 2, 2, true});
      for (int i = 1; i < wide / 6; i++)  // bars
        f.Rect(side * at - wide / 2 + i * 6, 36, 2, high, 5, Plain(Iron, 2));
      if (!rich && side < 0 && at == 114) Nailed(f, side * at, 36, 28, 52, 4);
    }
  }
  Door(f, 0, 12, 46, 74, rich ? Copper : Stain, Rock, rich);
  if (rich) {
    Canvas fan = Room(46, 16, 0.5f, 0.9f);
    f.Rect(0, 88, 54, 22, 4, Plain(Rock, 4));
    f.Glass(0, 91, fan, 2);
    for (const int x : {-12, 0, 12}) f.Rect(x, 91, 2, 16, 4, Plain(Brass, 3));
  }

  f.Slope(0, 0, 300, 12, 34, 0, [](int x, int y) {  // two steps along the whole front
    return Ink{Rock, y == 3 || y == 8 ? 4 : y < 3 ? 1 : y < 8 ? (x % 40 == 0 ? 2 : 3) : 3};
  });
  if (rich) {
    for (const int x : {-142, -62, 62, 142}) {  // pillars, grooved
      f.Rect(x, 6, 24, 8, 30, Plain(Whitewash, 3));
      f.Rect(x, 14, 18, 104, 28, [](int dx, int) {
        return Ink{Whitewash, dx < 2 ? 3 : dx < 5 ? 4 : dx % 4 == 0 ? 1 : dx > 13 ? 1 : dx > 9 ? 2 : 3};
      });
      f.Rect(x, 118, 22, 4, 30, Plain(Whitewash, 3));
      f.Rect(x, 122, 28, 6, 31, Plain(Whitewash, 3));
    }
    f.Rect(0, 128, 300, 44, 32, Plain(Whitewash, 3));
    f.Rect(0, 172, 308, 4, 36, Plain(Whitewash, 3));
    f.Rect(0, 176, 312, 3, 39, Plain(Whitewash, 3));
  } else {
    f.Rect(0, 128, 294, 44, 4, stone);
    Cornice(f, 0, 172, 290, Rock, 3, 0);
  }
  SignBoard(f, 150, 212, Stain, Brass, true, rich ? 35 : 8);

  if (rich) {
    const auto rise = [](int x) { return std::min(x, 239 - x) * 54 / 120; };
    f.Rect(0, 179, 240, 64, 33, [=](int x, int y) {
      const int under = rise(x) - y;
      return under < 0 ? Ink{} : Ashlar(Rock, 3, 5)(x, y);
    });
    f.Rect(0, 179, 248, 68, 38, [=](int x, int y) {
      const int under = rise(std::clamp(x - 4, 0, 239)) + 5 - y;
      return under >= 0 && under < 7 ? Ink{Whitewash, 3} : Ink{};
    });
    f.Draw(0, 190, Clock(Brass, Whitewash), 42);
    for (const int x : {-32, 32}) f.Lamp(x, 78, 12);
    for (const int x : {-146, 146}) {  // an urn on each corner
      f.Rect(x, 179, 16, 8, 34, Plain(Whitewash, 3));
      f.Rect(x, 187, 12, 14, 33, [](int dx, int dy) {
        const int half = dy < 3 ? 2 : dy < 9 ? 5 : dy < 12 ? 6 : 3;
        return std::abs(2 * dx - 11) <= 2 * half ? Ink{Whitewash, dx < 4 ? 4 : dx > 7 ? 2 : 3} : Ink{};
      });
    }
  } else {
    f.Rect(0, 183, 150, 18, 2, brick);
    f.Rect(0, 200, 156, 4, 6, Plain(Rock, 3));
    f.Rect(0, 183, 50, 38, 3, brick);
    f.Rect(0, 220, 56, 4, 7, Plain(Rock, 3));
    f.Draw(0, 185, Clock(Plank, Board), 5);  // the poor bank has only a painted clock
    for (const int y : {24, 44, 64}) f.Rect(0, y, 44, 4, 3, [](int x, int) { return Ink{Iron, x % 6 == 2 ? 4 : 2}; });
    f.Lamp(-34, 80, 12);
  }
  return f;
}

Relief Store(bool rich) {
  Relief f(Width, 315);
  const Shader paint = LevelBoards(Custard, 3, 5), bare = LevelBoards(Plank, 2, 5);
  const Shader wall = rich ? paint : Peeling(paint, bare, 0.74f, 9);
  const int trim = rich ? Green : Stain, step = 2;

  RoofAcross(f, 0, 196, 308, 116, Stain, 4, rich ? 0 : 0.6f);
  Chimney(f, -108, 236, 16, 40, -40);
  f.Rect(0, 12, 306, 190, 0, wall);
  for (const int side : {-1, 1}) f.Rect(side * 149, 12, 9, 190, 3, Plain(trim, step + 1));

  // Shop windows full of goods.
  for (const int side : {-1, 1}) {
    Canvas view = Room(86, 54, 0.5f, 0.1f);
    if (side < 0) {
      Tins(view, 16, 2);
      Tins(view, 33, 6);
      for (int i = 0; i < 4; i++) {  // bolts of cloth and two hats
        const int x = 4 + i * 13, ramp = std::array{Red, Blue, Ramp("mustard"), Ramp("teal")}[size_t(i)];
        view.Rect(x, 41, 11, 12, {ramp, 2});
        view.Rect(x, 41, 11, 2, {ramp, 4});
        view.Rect(x + 8, 43, 3, 10, {ramp, 1});
      }
      view.Ellipse(70, 50, 11, 2.6f, {Leather, 2});
      view.Ellipse(70, 46, 5.5f, 4.5f, {Leather, 3});
    } else {
      Tins(view, 16, 11);
      for (const int x : {10, 26}) {  // kettles and a lamp
        view.Ellipse(float(x), 28, 6, 5, {Copper, 2});
        view.Ellipse(float(x) - 1, 27, 4, 3, {Copper, 3});
        view.Rect(x - 1, 21, 3, 3, {Copper, 1});
      }
      view.Rect(38, 20, 1, 30, {Plank, 1});  // a dress on a stand
      view.Rect(34, 24, 9, 9, {Wine, 2});
      for (int y = 33; y < 52; y++) view.Rect(38 - (y - 30) / 2, y, (y - 30) + 2, 1, {Wine, y % 5 == 0 ? 1 : 3});
      view.Ellipse(64, 40, 11, 11, {Stain, 2});  // a drum
      view.Rect(53, 34, 22, 14, {Red, 2});
      view.Ellipse(64, 34, 11, 4, {Linen, 4});
      view.Rect(53, 47, 22, 2, {Brass, 3});
    }
    Sheen(view);
    Window(f, side * 88, 30, view, {trim, step + 1, 3, 1, false});
    if (!rich && side > 0) Nailed(f, 88, 30, 86, 54, 7);
    f.Rect(side * 88, 12, 92, 13, 2, Battens(trim, step, 3, 12));
  }
  Door(f, 0, 12, 48, 66, rich ? Green : Plank, trim, true);

  Porch(f, 318, Plank, 3);
  for (const int x : {-150, -40, 40, 150}) Post(f, x, 3, 92, rich ? Whitewash : Bark, rich ? 3 : 2, 34, 5);
  if (rich) {
    Awning(f, 0, 92, 320, 34, 40, Stripes(Green, Linen, 16));
  } else {
    Awning(f, 0, 94, 320, 30, 40, [](int x, int y) {  // sacking, sewn together
      const int sag = int(3 * std::abs(std::sin(float(x) * 0.0295f)));
      if (y < 3 - sag) return Ink{};
      const int piece = x / 46;
      if (x % 46 == 0 || (x % 46 == 2 && y % 4 < 2)) return Ink{Sacking, 1};
      const int ramp = piece == 4 ? Blue : piece % 3 == 1 ? Sacking : Sailcloth;
      return Ink{ramp, y < 6 ? 2 : Hash(x / 5, y, 3) < 0.1f ? 2 : 3};
    });
  }

  // Goods under the awning.
  const auto hang = [&](int x, const std::vector<std::string>& rows, int ramp) {
    Canvas c(int(rows[0].size()), int(rows.size()));
    c.Sprite(0, 0, rows, [=](char k) { return k == '.' ? Ink{} : Ink{ramp, k - '0'}; });
    f.Draw(x, 94 - c.h, c, 36);
  };
  const std::vector<std::string> pan = {"....1....", "...1.1...", "....1....", "....2....", "....2....",
                                        "....2....", "....3....", "..33333..", ".3444333.", "344333322",
                                        "343333321", "333333221", ".3332221.", "..22211.."};
  const std::vector<std::string> pail = {"...1111...", "..1....1..", ".1......1.", "1........1",
                                         "4444333322", "1111111111", "4433332221", ".43333221.",
                                         ".43333221.", ".43333221.", "..333221..", "..222211.."};
  const std::vector<std::string> boots = {".11...11..", "1..1.1..1.", "332..332..", "432..432..", "432..432..",
                                          "432..432..", "432..432..", "4333.4333.", "4333343333", "1111.1111."};
  hang(-132, pail, Steel);
  hang(-112, pan, Iron);
  if (rich) {
    hang(-98, pan, Copper);
    hang(-74, boots, Leather);
    hang(70, pail, Copper);
    hang(92, boots, Leather);
    hang(112, pan, Iron);
    hang(130, pail, Steel);
  }
  const auto barrel = [&](int x, int fruit) {
    f.Rect(x, 7, 18, 22, 22, [](int dx, int dy) {
      if ((dy < 2 || dy > 19) && (dx < 1 || dx > 16)) return Ink{};
      if (dy == 5 || dy == 15) return Ink{Iron, dx < 5 ? 3 : 2};
      return Ink{Plank, dx < 3 ? 3 : dx < 6 ? 4 : dx > 13 ? 1 : dx % 4 == 0 ? 2 : 3};
    });
    f.Rect(x, 27, 16, 8, 21, [=](int dx, int dy) {
      if (dy > 3 + int(3 * Hash(dx / 4, x, 2)) - (dx < 2 || dx > 13) * 2) return Ink{};
      return Ink{fruit, (dx + dy * 2) % 4 == 0 ? 4 : (dx + dy * 2) % 4 == 3 ? 1 : 3};
    });
  };
  barrel(-136, Red);
  if (rich) {
    barrel(-116, Green);
    barrel(136, Ramp("mustard"));
    for (int i = 0; i < 4; i++) {  // brooms
      f.Rect(112 + i * 5, 22, 2, 40, 18, Plain(Plank, 3));
      f.Rect(112 + i * 5, 9, 6, 14, 19, [](int dx, int dy) { return Ink{Straw, dy > 11 ? 1 : 3 - dx % 2}; });
    }
  }

  SignBoard(f, 150, 192, Plank, trim, false, 8);
  Cornice(f, 0, 198, 306, rich ? Whitewash : Plank, rich ? 3 : 2, rich ? 9 : 0);
  if (rich) {
    f.Rect(0, 209, 168, 28, 2, paint);
    Cornice(f, 0, 232, 168, Whitewash, 3, 5);
    for (const int x : {-124, 124}) {
      Canvas view = Room(24, 26, 0.5f, 0.6f);
      Curtains(view, Linen, 0.34f);
      Window(f, x, 162, view, {Whitewash, 3, 1, 2, false});
    }
    Canvas loaf(46, 22);  // a sugar loaf, a coffee mill: the store's mark
    loaf.Rect(14, 10, 18, 11, {Red, 2});
    loaf.Rect(14, 10, 18, 2, {Red, 4});
    loaf.Rect(12, 19, 22, 3, {Stain, 3});
    loaf.Ellipse(23, 8, 8, 4, {Brass, 3});
    loaf.Line(23, 5, 36, 2, {Iron, 3}, 2);
    loaf.Rect(35, 0, 4, 5, {Stain, 3});
    loaf.Rect(20, 14, 6, 4, {Brass, 3});
    f.Draw(0, 210, loaf, 6);
    for (const int x : {-34, 34}) f.Lamp(x, 82, 42);
  } else {
    f.Lamp(34, 82, 42);
  }
  return f;
}

Relief Gunsmith(bool rich) {
  Relief f(Width, 285);
  const Shader wall = rich ? Battens(Slate, 2, 3) : Peeling(Battens(Slate, 2, 3), Battens(Board, 2, 3), 0.55f, 2, -14);
  const int trim = rich ? Whitewash : Board, step = rich ? 2 : 3;

  RoofAcross(f, -8, 184, 244, 98, rich ? Stain : Board, 6, rich ? 0 : 0.6f);
  f.Rect(-10, 12, 236, 176, 0, wall);

  // The forge beside the house.
  f.Rect(112, 12, 44, 88, 4, Bricks(Brick, 2, 7));
  Canvas coals(26, 30);
  coals.Fill([](int x, int y) {
    const float heat =
        float(y) / 30 + 0.5f * Noise(float(x) * 0.3f, float(y) * 0.25f, 4) - std::abs(float(x) - 12.5f) / 40;
    return Ink{Fire, heat > 1.1f ? 4 : heat > 0.9f ? 3 : heat > 0.65f ? 2 : heat > 0.45f ? 1 : 0};
  });
  coals.Rect(4, 12, 12, 3, {Coal, 0});
  coals.Rect(8, 15, 5, 7, {Coal, 0});
  coals.Rect(5, 22, 11, 3, {Coal, 0});
  f.Rect(112, 20, 34, 38, 6, Plain(Rock, 3));
  f.Glass(112, 22, coals, 3);
  Chimney(f, 112, 96, 28, 138, 6);

  for (const int x : {-88, 62}) {
    const int wide = x < 0 ? 64 : 34;
    Canvas view = Room(wide, 46, 0.5f, 0.2f);
    for (int i = 0; i < 4; i++) {  // guns on their pegs
      const int top = 7 + i * 10, butt = wide / 3;
      view.Rect(3 + butt, top, wide - 6 - butt, 2, {Coal, 1});
      view.Rect(3 + butt, top, wide - 8 - butt, 1, {Steel, 3});
      view.Rect(butt - 2, top, 9, 4, {i % 2 ? Brass : Iron, 2});
      view.Line(3, float(top) + 4, float(butt), float(top) + 2, {i % 2 ? Stain : Leather, 2}, 3.4f);
      view.Rect(butt + 7, top + 2, wide / 4, 2, {i % 2 ? Stain : Leather, 3});
    }
    Sheen(view);
    Window(f, x + (x < 0 ? 6 : -6), 34, view, {trim, step, x < 0 ? 2 : 1, 1, rich});
    for (int i = 1; i < wide / 16; i++) f.Rect(x + (x < 0 ? 6 : -6) - wide / 2 + i * 16, 34, 2, 46, 5, Plain(Iron, 3));
  }
  Door(f, 0, 12, 34, 62, rich ? Red : Stain, trim, false);
  if (!rich) Nailed(f, 56, 34, 34, 46, 3);

  Porch(f, 238, Board, 8);
  for (const int x : {-116, -30, 30, 80}) Post(f, x, 3, 92, trim, step, 32, 6);
  Awning(f, -14, 94, 226, 26, 38, [=](int x, int y) {  // sheets of tin
    if (y < 3) return Ink{Iron, 2};
    const bool rust = !rich && Noise(float(x) * 0.06f, float(y) * 0.1f, 8) > 0.55f;
    return Ink{rust ? Rust : Steel, x % 10 == 0 ? 3 : x % 10 == 1 ? 1 : 2};
  });
  SignBoard(f, 150, 204, Slate, rich ? Brass : Plank, true, 10);
  Cornice(f, -10, 184, 236, trim, step, rich ? 9 : 0);
  f.Draw(-14, 199, Rifle(rich), 16);
  for (const int x : {-70, 30}) f.Rect(x, 194, 5, 20, 12, Plain(Iron, 2));
  f.Lamp(rich ? -30 : 30, 80, 40);
  if (rich) f.Lamp(30, 80, 40);
  return f;
}

Relief Stable(bool rich) {
  Relief f(Width, 371);
  const Shader paint = Battens(rich ? Red : Rust, 2, 2),
               wall = rich ? paint : Peeling(paint, Battens(Board, 2, 2), 0.68f, 3, -14);
  const int trim = rich ? Whitewash : Plank, step = rich ? 3 : 2;

  // A gambrel roof.
  const auto slope = [](int w) {
    return [=](int x) {
      const int in = std::min(x, w - 1 - x);
      return in < 52 ? 134 + in * 74 / 52 : 208 + (in - 52) * 40 / (w / 2 - 52);
    };
  };
  RoofBehind(f, {346, 150, rich ? 340 : 362, rich ? Slate : Stain, 1, rich ? 0 : 0.8f},
             [=](int x) { return slope(346)(x) - 10; });
  GableFront(f, 330, 12, slope(330), wall, trim, step);

  // The gate is half open: straw, a lantern and a horse.
  Canvas inside = Room(92, 96, 0.62f, 0.2f);
  for (int y = 74; y < 96; y++) {
    for (int x = 0; x < 92; x++) inside.Set(x, y, {Straw, Hash(x / 3, y, 3) < 0.3f ? 1 : 2});
  }
  Horse(inside, 27, 26, Ramp("chestnut"), Linen);
  Horse(inside, 70, 26, Ramp("boot"), Ramp("boot"));
  for (int y = 56; y < 74; y++) inside.Rect(0, y, 92, 1, {Stain, y % 6 == 0 ? 0 : y % 6 == 1 ? 3 : 2});
  for (const int x : {2, 47, 90}) inside.Rect(x - 2, 22, 4, 54, {Stain, 1});
  f.Rect(0, 12, 106, 106, 5, Plain(trim, step));
  f.Glass(0, 12, inside, 0);
  const auto leaf = [&](int x, float out) {
    f.Rect(x, 12, 48, 96, out, [=](int dx, int dy) {
      const int cross = std::abs(dy % 48 * 42 / 48 - (dy < 48 ? dx : 47 - dx));
      const bool lath = dx < 5 || dx > 42 || dy < 5 || dy > 90 || std::abs(dy - 48) < 3 || cross < 3;
      if (lath) return Ink{trim, step};
      return Ink{rich ? Red : Rust, dx % 8 == 0 ? 0 : 1};
    });
  };
  leaf(-78, 9);
  leaf(78, 9);
  for (const int side : {-1, 1}) {
    f.Rect(side * 78, 110, 64, 4, 10, Plain(Iron, 3));
    Canvas stall = Room(30, 30, 0.5f, 0.3f);
    if (side > 0) Horse(stall, 14, 2, Ramp("ash"), Ramp("ash"));
    f.Rect(side * 134, 52, 38, 38, 4, Plain(trim, step));
    f.Glass(side * 134, 56, stall, 1);
    if (side < 0 && !rich) Nailed(f, -134, 56, 30, 30, 8);
    f.Rect(side * 134, 36, 38, 20, 5, Battens(rich ? Red : Rust, 1, 4, 10));
  }
  f.Slope(0, 0, 340, 12, 20, 0, [](int x, int y) {  // earth and straw instead of a porch
    static const int earth = Ramp("desert.wall");
    if (std::abs(x - 170) > 165 - y) return Ink{};
    return Hash(x / 4, y, 3) < 0.2f ? Ink{Straw, 2 + x % 2} : Ink{earth, Hash(x / 2, y, 5) < 0.3f ? 1 : 2};
  });
  SignBoard(f, 150, 182, Plank, rich ? Red : Stain, false, 8);

  // The hay loft, with its beam and tackle.
  Canvas loft = Room(54, 40, 0.5f, 0.1f);
  for (int i = 0; i < 3; i++) {
    loft.Rect(2 + i * 17, 22 - i % 2 * 3, 16, 20, {Straw, 2});
    loft.Rect(2 + i * 17, 22 - i % 2 * 3, 16, 2, {Straw, 4});
    loft.Rect(7 + i * 17, 22, 1, 18, {Bark, 2});
  }
  f.Rect(0, 176, 64, 48, 4, Plain(trim, step));
  f.Glass(0, 179, loft, 1);
  f.Rect(0, 230, 8, 9, 30, Plain(Bark, 3));
  f.Rect(0, 200, 1, 30, 26, Plain(Straw, 3));
  f.Rect(0, 190, 16, 12, 26, [](int x, int y) { return Ink{Straw, x == 5 || x == 11 ? 1 : y > 9 ? 4 : 3}; });
  const auto shoe = [&](int x, int y) {
    Canvas c(23, 24);
    for (int i = 0; i < 40; i++) {
      const float a = 0.6f + 4.95f * float(i) / 39 + 1.5708f;
      c.Circle(11.5f + 8.5f * std::cos(a), 11.5f - 9 * std::sin(a) * -1, 2.4f, {rich ? Gold : Iron, 3});
    }
    f.Draw(x, y, c, 7);
  };
  for (const int x : {-64, 64}) shoe(x, 186);

  if (rich) {
    f.Rect(0, 296, 54, 30, -30, Battens(Whitewash, 3, 3, 9));  // a dovecote on the ridge
    for (const int x : {-14, 0, 14}) f.Rect(x, 302, 7, 14, -31, Plain(Dusk, 0));
    f.Rect(0, 324, 66, 24, -26, [](int x, int y) {
      const int side = std::min(x, 65 - x);
      return side * 24 / 33 >= y ? Ink{Slate, x < 33 ? 3 : 1} : Ink{};
    });
    Canvas vane(30, 20);
    vane.Sprite(0, 0,
                {"....................11..", ".................2233311", "22.......3333333333331..",
                 "122..3333333333333332...", "..1333333333333333322...", "...33332222222223333....",
                 "...331.........1.33.....", "..31.31.......31..31....", ".31...31.....31....31..."},
                [](char k) {
                  return k == '.' ? Ink{} : Ink{Brass, k - '0'};
                });
    f.Rect(0, 350, 2, 8, -20, Plain(Iron, 3));
    f.Draw(2, 346, vane, -20);
    for (const int x : {-56, 56}) f.Lamp(x, 122, 16);
  } else {
    f.Lamp(56, 122, 16);
  }
  return f;
}

}  // namespace Forge
