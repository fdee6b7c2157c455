#include "forge/town/Joinery.h"

#include <algorithm>
#include <cmath>

#include "forge/places/Thing.h"

namespace Forge {

using namespace Mat;

static int Choice(int x, int seed, int key, int count) {
  return std::min(count - 1, int(Scatter(x, seed, key) * float(count)));
}

// === Surfaces

Surface Plain(int ramp, int step) {
  return [=](int, int) { return Ink{ramp, step}; };
}

Surface LevelBoards(int ramp, int step, int seed, int board) {
  return [=](int x, int y) {
    const int row = y / board, at = y % board;
    const int length = 64 + int(Scatter(row, seed, 1) * 60), along = x + int(Scatter(row, seed, 2) * 90);
    const float own = Scatter(row, along / length, seed + 3);
    int shade = step - (own < 0.2f) + (own > 0.95f);
    if (at == board - 1 || along % length == 0) return Ink{ramp, shade - 1};
    if (along % length == 3 && at == board / 2) return Ink{ramp, shade - 2};
    if (Scatter((along + row * 7) / 12, y, seed + 5) < 0.07f) shade--;
    return Ink{ramp, shade};
  };
}

Surface UprightBoards(int ramp, int step, int seed, int board) {
  const Surface level = LevelBoards(ramp, step, seed, board);
  return [=](int x, int y) { return level(y, x); };
}

Surface Battens(int ramp, int step, int seed, int board) {
  return [=](int x, int y) {
    const int column = x / board, at = x % board;
    const float own = Scatter(column, seed, 3);
    if (at == 0) return Ink{ramp, step + 1};
    if (at == 1 || at == 2) return Ink{ramp, step};
    if (at == 3) return Ink{ramp, step - 2};
    const bool grain = Scatter(x, (y + column * 9) / 13, seed) < 0.1f;
    return Ink{ramp, step - (own < 0.25f) - grain};
  };
}

Surface Bricks(int ramp, int step, int seed) {
  return [=](int x, int y) {
    const int course = y / 5, at = y % 5, along = x + course % 2 * 5;
    const float own = Scatter(along / 10, course, seed);
    if (at == 0 || along % 10 == 0) return Ink{ramp, step - 2};
    return Ink{ramp, step - (own < 0.22f) + (own > 0.9f)};
  };
}

Surface Ashlar(int ramp, int step, int seed, int block, int course) {
  return [=](int x, int y) {
    const int row = y / course, at = y % course;
    const int along = x + row % 2 * block / 2 + int(Scatter(row, seed, 8) * 5);
    const int dx = along % block;
    const float own = Scatter(along / block, row, seed);
    if (at == 0 || dx == block - 1) return Ink{ramp, step - 2};
    if (at == course - 1 || dx == 0) return Ink{ramp, step + 1};
    const bool pit = Scatter(x / 2, y, seed + 3) < 0.035f;
    return Ink{ramp, step - (own < 0.25f) - pit};
  };
}

Surface Shingles(int ramp, int step, int seed) {
  return [=](int x, int y) {
    const int row = y / 8, at = y % 8, along = x + row % 2 * 5 + row / 2 * 3;
    const float own = Scatter(along / 10, row, seed);
    if (at == (own < 0.3f ? 1 : 0)) return Ink{ramp, step - 2};
    if (along % 10 == 0) return Ink{ramp, step - 1};
    return Ink{ramp, step + (at < 3 && own < 0.5f) - (own > 0.86f)};
  };
}

Surface PorchFloor(int ramp, int seed) {
  return [=](int x, int y) {
    if (y == 3) return Ink{ramp, 4};
    if (y < 3) return Ink{ramp, x % 23 == 0 ? 0 : y == 0 ? 1 : 2};
    const float own = Scatter(x / 8, seed, 1);
    return Ink{ramp, x % 8 == 7 ? 2 : own < 0.2f ? 2 : 3};
  };
}

Surface Stripes(int one, int other, int width) {
  return [=](int x, int y) {
    const int stripe = x / width, at = x % width;
    const int hang = at == 0 || at == width - 1 ? 2 : at == 1 || at == width - 2 ? 1 : 0;
    if (y < hang) return Ink{};
    return Ink{stripe % 2 ? one : other, y < 6 ? 2 : y == 6 ? 4 : 3};
  };
}

Surface Peeling(Surface paint, Surface under, float share, int seed, int board) {
  return [=](int x, int y) {
    const int along = board > 0 ? x : y, across = board > 0 ? y / board : -x / board;
    const float bare = 0.78f * Noise(float(along) * 0.03f + float(across) * 7.3f, float(across) * 0.45f, seed) +
                       0.22f * Noise(float(along) * 0.09f, float(across) * 1.7f, seed + 1);
    return bare > 0.8f - share * 0.5f ? under(x, y) : paint(x, y);
  };
}

Surface Cut(Surface surface, std::function<bool(int x, int y)> keeps) {
  return [=](int x, int y) { return keeps(x, y) ? surface(x, y) : Ink{}; };
}

// === Views through glass

Canvas Room(int w, int h, float lampX, float lampY) {
  static const int gold = Ramp("hub.accent");
  Canvas view(w, h);
  const int x0 = int(lampX * float(w)), y0 = std::max(5, int(lampY * float(h)));
  view.Fill([=](int x, int y) {
    const float far = std::hypot(float(x - x0), float(y - y0) * 0.9f);
    if (y > h * 3 / 4) return Ink{gold, y == h * 3 / 4 + 1 ? 0 : far < 20 ? 1 : 0};  // wainscot
    return Ink{gold, far < 13 ? 2 : far < 34 ? 1 : (x + y) % 2 && far < 38 ? 1 : 0};
  });
  if (lampY <= 0) return view;  // it hangs out of sight
  view.Box(x0, 0, 1, y0 - 3, {Stain, 0});
  view.Box(x0 - 2, y0 - 4, 5, 1, {Stain, 1});
  view.Box(x0 - 3, y0 - 3, 7, 2, {Stain, 1});
  view.Box(x0 - 3, y0 - 1, 7, 3, {gold, 4});
  view.Box(x0 - 2, y0 + 2, 5, 2, {gold, 3});
  return view;
}

void Curtains(Canvas& view, int ramp, float share) {
  for (int y = 0; y < view.h; y++) {
    // Held back at two thirds of the height.
    const float down = float(y) / float(view.h), tie = 0.66f;
    const float pull = down < tie ? 1 - 0.55f * down / tie * down / tie : 0.45f + 0.35f * (down - tie) / (1 - tie);
    const int reach = int(float(view.w) * share * pull);
    for (int x = 0; x < reach; x++) {
      const int fold = (x * 3 / 2 + y / 9) % 4;
      const int step = fold == 0 ? 1 : fold == 2 ? 3 : 2;
      view.Put(x, y, {ramp, step});
      view.Put(view.w - 1 - x, y, {ramp, step - (fold == 2)});
    }
  }
  view.Box(0, 0, view.w, 2, {ramp, 1});
}

void Blind(Canvas& view, int ramp, float share) {
  const int down = int(float(view.h) * share);
  view.Box(0, 0, view.w, down, {ramp, 2});
  view.Box(0, down - 2, view.w, 1, {ramp, 3});
  view.Box(0, down - 1, view.w, 1, {ramp, 1});
  view.Box(view.w / 2, down, 1, 4, {ramp, 1});
}

void Bottles(Canvas& view, int y, int seed) {
  view.Box(0, y, view.w, 1, {Stain, 1});
  const int colours[] = {Glass, Copper, Ramp("i.plum"), Glass, Ramp("brick"), Water};
  for (int x = 2, i = 0; x < view.w - 4; x += 5 + int(Scatter(i, seed, 2) * 3), i++) {
    const int ramp = colours[Choice(i, seed, 1, 6)], tall = 5 + Choice(i, seed, 3, 4);
    view.Box(x, y - tall, 4, tall, {ramp, 2});
    view.Box(x, y - tall, 1, tall, {ramp, 3});
    view.Box(x + 1, y - tall - 3, 2, 3, {ramp, 1});
  }
}

void Tins(Canvas& view, int y, int seed) {
  view.Box(0, y, view.w, 1, {Stain, 1});
  const int colours[] = {Ramp("brick"), Ramp("teal"), Ramp("mustard"), Linen, Ramp("denim"), Ramp("moss"), Sacking};
  for (int x = 1, i = 0; x < view.w - 4; i++) {
    const int ramp = colours[Choice(i, seed, 1, 7)], wide = 4 + int(Scatter(i, seed, 4) * 5),
              tall = 5 + int(Scatter(i, seed, 3) * 6);
    view.Box(x, y - tall, wide, tall, {ramp, 2});
    view.Box(x, y - tall, wide, 1, {ramp, 4});
    view.Box(x + wide - 1, y - tall, 1, tall, {ramp, 1});
    if (wide > 5) view.Box(x + 1, y - tall / 2 - 1, wide - 2, 2, {Linen, 3});
    x += wide + 1 + int(Scatter(i, seed, 5) * 2);
  }
}

void Guest(Canvas& view, int x, int hat) {
  const int dark = Ramp("hub.shadow"), head = view.h - 18;
  view.Oval(float(x) + 0.5f, float(view.h), 8.5f, 10, {dark, 0});
  view.Box(x - 1, head + 5, 3, 5, {dark, 0});
  view.Oval(float(x) + 0.5f, float(head) + 3, 3.4f, 4.4f, {dark, 1});
  if (hat == 1) {  // broad
    view.Box(x - 6, head - 1, 13, 2, {dark, 0});
    view.Box(x - 3, head - 4, 7, 4, {dark, 0});
  } else if (hat == 2) {  // tall
    view.Box(x - 4, head - 1, 9, 1, {dark, 0});
    view.Box(x - 2, head - 7, 6, 6, {dark, 0});
  }
}

void Legs(Canvas& view, int x) {
  const int dark = Ramp("hub.shadow");
  for (const int side : {-3, 2}) {
    view.Box(x + side, view.h - 20, 3, 18, {dark, 0});
    view.Box(x + side - (side < 0), view.h - 4, 4, 3, {dark, 0});
  }
}

void Sheen(Canvas& view) {
  const Canvas before = view;
  view.Fill([&](int x, int y) {
    const int across = (x + y) % 46;
    Ink ink = before.Get(x, y);
    if (across > 10 && across < 14) ink.step = std::min(4, ink.step + 1);
    return ink;
  });
}

// === Parts

void Window(Front& f, int mid, int y, const Canvas& view, const Sash& sash) {
  const int w = view.w, h = view.h;
  f.Part(mid, y - 3, w + 6, h + 6, sash.out, Plain(sash.trim, sash.step));
  f.Glass(mid, y, view, sash.out - 1);
  for (int i = 1; i < sash.columns; i++)
    f.Part(mid - w / 2 + w * i / sash.columns, y, 2, h, sash.out, Plain(sash.trim, sash.step));
  for (int i = 1; i < sash.rows; i++)
    f.Part(mid, y + h * i / sash.rows - 1, w, 2, sash.out, Plain(sash.trim, sash.step));
  f.Part(mid, y - 6, w + 12, 4, sash.out + 4, Plain(sash.trim, sash.step));
  if (!sash.head) return;
  f.Part(mid, y + h + 3, w + 10, 5, sash.out + 2, Plain(sash.trim, sash.step));
  f.Part(mid, y + h + 7, w + 14, 3, sash.out + 6, Plain(sash.trim, sash.step));
}

void Shutters(Front& f, int mid, int y, int w, int h, int ramp) {
  constexpr int Wide = 13;
  for (const int side : {-1, 1}) {
    f.Part(mid + side * (w / 2 + 3 + Wide / 2), y - 3, Wide, h + 6, 4, [=](int dx, int dy) {
      const bool frame = dx < 2 || dx >= Wide - 2 || dy < 3 || dy >= h + 3 || std::abs(dy - h / 2 - 3) < 2;
      return Ink{ramp, frame ? 3 : dy % 3 == 0 ? 1 : 2};
    });
  }
}

void Nailed(Front& f, int mid, int y, int w, int h, int seed) {
  for (int i = 0; i < 3; i++) {
    const float lean = (Scatter(i, seed, 1) - 0.5f) * 0.26f;
    const int low = y + 2 + i * (h - 8) / 3;
    f.Part(mid, low - 6, w + 12, 24, 7, [=](int dx, int dy) {
      const float at = float(dy) - 7 - lean * (float(dx) - float(w) / 2);
      if (at < 0 || at > 9) return Ink{};
      const bool nail = (dx == 3 || dx == w + 8) && int(at) % 5 == 3;
      return nail ? Ink{Iron, 1}
                  : Ink{i == 1 ? Plank : Board, at < 1                              ? 1
                                                : at > 8                            ? 4
                                                : Scatter(dx / 7, dy, seed) < 0.15f ? 2
                                                                                    : 3};
    });
  }
}

void Door(Front& f, int mid, int y, int w, int h, int leaf, int trim, bool glazed) {
  f.Part(mid, y, w + 8, h + 5, 3, Plain(trim, 3));
  f.Part(mid, y, w, h, 0, [=](int dx, int dy) {
    const int half = w / 2, at = dx % half;
    if (at == 0 || at == half - 1) return Ink{leaf, at ? 1 : 3};
    const bool panel = at > 3 && at < half - 4 && ((dy > 4 && dy < h / 2 - 5) || (dy > h / 2 && dy < h - 5));
    const bool lip = at == 4 || dy == h / 2 - 6 || dy == h - 6;
    return Ink{leaf, panel ? lip ? 0 : 1 : 2};
  });
  for (const int side : {-1, 1}) {
    if (glazed) f.Glass(mid + side * w / 4, y + h / 2 + 2, Room(w / 2 - 8, h / 2 - 8, 0.5f, 0), 0);
    f.Part(mid + side * 3, y + h / 2 - 5, 2, 3, 2, Plain(Brass, 3));
  }
}

void SignBoard(Front& f, int y, int inside, int board, int frame, bool dark, float out) {
  f.Part(0, y - 18, inside + 14, 36, out, Plain(frame, dark ? 3 : 2));
  f.Part(0, y - 14, inside + 6, 28, out - 1, [=](int dx, int dy) {
    const bool joint = dy == 13 || dy == 14 - 14, grain = Scatter((dx + dy * 5) / 15, dy, 4) < 0.07f;
    return Ink{board, (dark ? 1 : 4) - (joint || grain)};
  });
}

void Post(Front& f, int mid, int y, int h, int ramp, int step, float out, int thick) {
  f.Part(mid, y, thick, h, out, Plain(ramp, step));
  f.Part(mid, y, thick + 4, 5, out + 1, Plain(ramp, step));
  f.Part(mid, y + h - 5, thick + 4, 5, out + 1, Plain(ramp, step));
}

void Railing(Front& f, int mid, int y, int w, int h, int ramp, int step, float out, bool turned, float missing) {
  const int every = turned ? 6 : 9;
  f.Part(mid, y, w, h, out, [=](int dx, int dy) {
    if (dy >= h - 3) return Ink{ramp, dy == h - 1 ? step + 1 : step};
    if (dy < 2) return Ink{ramp, step};
    const int at = dx % every;
    if (Scatter(dx / every, w, 7) < missing) return Ink{};
    const bool belly = turned && std::abs(dy - h / 3) < 3;
    return at < 2 || (belly && at < 3) ? Ink{ramp, at == 0 ? step + 1 : step - (at == 2)} : Ink{};
  });
}

void Cornice(Front& f, int mid, int y, int w, int ramp, int step, int brackets) {
  f.Part(mid, y, w, 4, 4, Plain(ramp, step));
  for (int i = 0; i < brackets; i++) {
    const int x = mid - w / 2 + 8 + (w - 16) * i / std::max(1, brackets - 1);
    f.Part(x, y - 5, 5, 10, 7, Plain(ramp, step));
  }
  f.Part(mid, y + 4, w + 4, 4, 9, Plain(ramp, step));
  f.Part(mid, y + 8, w + 8, 3, 12, Plain(ramp, step));
}

void Porch(Front& f, int w, int ramp, int seed) {
  f.Slope(0, 0, w, PorchHeight, 34, 0, PorchFloor(ramp, seed));
}

void Awning(Front& f, int mid, int y, int w, int h, float reach, const Surface& cloth) {
  f.Slope(mid, y, w, h, reach, 1, cloth);
}

void FlowerBox(Front& f, int mid, int y, int w, int flower, float out) {
  static const int leaf = Ramp("hub.plant");
  f.Part(mid, y, w, 6, out, Plain(Plank, 2));
  f.Part(mid, y + 4, w + 2, 9, out + 1, [=](int dx, int dy) {
    const int tall = 4 + int(Scatter(dx / 2, w, 5) * 5);
    if (dy >= tall) return Ink{};
    if (Scatter(dx / 2, dy / 2, 9) > 0.72f && dy > 1) return Ink{flower, 3 + (dx + dy) % 2};
    return Ink{leaf, 1 + int(Scatter(dx / 2, dy, 2) * 3)};
  });
}

void Chimney(Front& f, int mid, int y, int w, int h, float out) {
  static const int brick = Ramp("city.wall");
  f.Part(mid, y, w, h, out, Bricks(brick, 2, 3));
  f.Part(mid, y + h - 6, w + 4, 6, out + 2, Plain(Rock, 3));
  f.Part(mid, y + h, w, 4, out, [=](int dx, int) {
    return Ink{dx < 3 || dx > w - 4 ? Rock : Coal, dx < 3 ? 4 : dx > w - 4 ? 2 : 0};
  });
}

std::function<int(int)> Gable(int w, int low, int high) {
  return [=](int x) { return low + (high - low) * std::min(x, w - 1 - x) * 2 / w; };
}

void GableFront(Front& f, int w, int foot, const std::function<int(int)>& profile, const Surface& wall, int trim,
                int step) {
  int top = 0;
  for (int x = 0; x < w; x++) top = std::max(top, profile(x));
  f.Part(0, foot, w, top - foot, 0, Cut(wall, [=](int x, int y) { return y + foot < profile(x); }));
  f.Part(0, foot, w, top - foot + 6, 8, [=](int x, int y) {
    const int under = profile(x) + 5 - (y + foot);
    return under >= 0 && under < 8 ? Ink{trim, step - (under > 5)} : Ink{};
  });
}

// Shingles that are gone show the boards beneath.
static Ink Gap(const Ink& shingle, int along, int row, int seed, float worn) {
  const float hole = Noise(float(along) * 0.4f, float(row) * 0.4f, seed) + 0.3f * Scatter(along, row, seed + 1);
  return hole > 1.18f - worn * 0.4f ? Ink{Board, shingle.step - 1} : shingle;
}

void RoofBehind(Front& f, const Roof& roof, const std::function<int(int x)>& profile) {
  const int w = roof.w;
  const Surface shingles = Shingles(roof.ramp, 2, roof.seed);
  f.Part(0, 0, w, roof.top, -70, [&](int x, int y) {
    const int from = y - profile(x), end = std::min(profile(x) + roof.depth, roof.top) - 1 - y;
    if (from < 0 || end < 0) return Ink{};
    const bool left = x < w / 2;
    const int along = from + roof.seed * 7, up = 400 - std::min(x, w - 1 - x);  // courses run along the ridge
    if (std::abs(2 * x - w) < 5) return Ink{Stain, 2 * x < w - 1 ? 4 : 2};
    if (end < 3) return Ink{Stain, end == 0 ? 3 : 2};
    Ink ink = shingles(along, up);
    if (roof.worn > 0) ink = Gap(ink, along / 10, up / 8 + (left ? 0 : 90), roof.seed, roof.worn);
    ink.step += left ? 1 : -1;
    return ink;
  });
}

void RoofAcross(Front& f, int mid, int y, int w, int h, int ramp, int seed, float worn) {
  const Surface shingles = Shingles(ramp, 2, seed);
  f.Part(mid, y, w, h, -70, [=](int x, int up) {
    const int lean = (h - up) / 14;  // a little wider in front
    if (x < 6 - lean || x >= w - 6 + lean) return Ink{};
    if (x < 11 - lean || x >= w - 11 + lean) return Ink{Stain, x < w / 2 ? 3 : 1};
    if (up > h - 7) return Ink{Stain, up == h - 1 ? 4 : up > h - 5 ? 3 : 1};
    Ink ink = shingles(x, up);
    if (worn > 0) ink = Gap(ink, (x + up / 8 % 2 * 5 + up / 16 * 3) / 10, up / 8, seed, worn);
    if (up < 8 || x > w - 40 + up / 3) ink.step--;
    return ink;
  });
}

}  // namespace Forge
