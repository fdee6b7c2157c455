#include "forge/town/Joinery.h"

#include <algorithm>
#include <cmath>

#include "forge/places/PropModel.h"

namespace Forge {

using namespace Mat;

namespace {

int Choice(int x, int seed, int key, int count) {
  return std::min(count - 1, int(Hash(x, seed, key) * float(count)));
}

}  // namespace

// === Surfaces

Shader Plain(int ramp, int step) {
  return [=](int, int) { return Ink{ramp, step}; };
}

Shader LevelBoards(int ramp, int step, int seed, int board) {
  return [=](int x, int y) {
    const int row = y / board, at = y % board;
    const int length = 64 + int(Hash(row, seed, 1) * 60), along = x + int(Hash(row, seed, 2) * 90);
    const float own = Hash(row, along / length, seed + 3);
    int shade = step - (own < 0.2f) + (own > 0.95f);
    if (at == board - 1 || along % length == 0) return Ink{ramp, shade - 1};
    if (along % length == 3 && at == board / 2) return Ink{ramp, shade - 2};
    if (Hash((along + row * 7) / 12, y, seed + 5) < 0.07f) shade--;
    return Ink{ramp, shade};
  };
}

Shader UprightBoards(int ramp, int step, int seed, int board) {
  const Shader level = LevelBoards(ramp, step, seed, board);
  return [=](int x, int y) { return level(y, x); };
}

Shader Battens(int ramp, int step, int seed, int board) {
  return [=](int x, int y) {
    const int column = x / board, at = x % board;
    const float own = Hash(column, seed, 3);
    if (at == 0) return Ink{ramp, step + 1};
    if (at == 1 || at == 2) return Ink{ramp, step};
    if (at == 3) return Ink{ramp, step - 2};
    const bool grain = Hash(x, (y + column * 9) / 13, seed) < 0.1f;
    return Ink{ramp, step - (own < 0.25f) - grain};
  };
}

Shader Bricks(int ramp, int step, int seed) {
  return [=](int x, int y) {
    const int course = y / 5, at = y % 5, along = x + course % 2 * 5;
    const float own = Hash(along / 10, course, seed);
    if (at == 0 || along % 10 == 0) return Ink{ramp, step - 2};
    return Ink{ramp, step - (own < 0.22f) + (own > 0.9f)};
  };
}

Shader Ashlar(int ramp, int step, int seed, int block, int course) {
  return [=](int x, int y) {
    const int row = y / course, at = y % course;
    const int along = x + row % 2 * block / 2 + int(Hash(row, seed, 8) * 5);
    const int dx = along % block;
    const float own = Hash(along / block, row, seed);
    if (at == 0 || dx == block - 1) return Ink{ramp, step - 2};
    if (at == course - 1 || dx == 0) return Ink{ramp, step + 1};
    const bool pit = Hash(x / 2, y, seed + 3) < 0.035f;
    return Ink{ramp, step - (own < 0.25f) - pit};
  };
}

Shader Shingles(int ramp, int step, int seed) {
  return [=](int x, int y) {
    const int row = y / 8, at = y % 8, along = x + row % 2 * 5 + row / 2 * 3;
    const float own = Hash(along / 10, row, seed);
    if (at == (own < 0.3f ? 1 : 0)) return Ink{ramp, step - 2};
    if (along % 10 == 0) return Ink{ramp, step - 1};
    return Ink{ramp, step + (at < 3 && own < 0.5f) - (own > 0.86f)};
  };
}

Shader PorchFloor(int ramp, int seed) {
  return [=](int x, int y) {
    if (y == 3) return Ink{ramp, 4};
    if (y < 3) return Ink{ramp, x % 23 == 0 ? 0 : y == 0 ? 1 : 2};
    const float own = Hash(x / 8, seed, 1);
    return Ink{ramp, x % 8 == 7 ? 2 : own < 0.2f ? 2 : 3};
  };
}

Shader Stripes(int one, int other, int width) {
  return [=](int x, int y) {
    const int stripe = x / width, at = x % width;
    const int hang = at == 0 || at == width - 1 ? 2 : at == 1 || at == width - 2 ? 1 : 0;
    if (y < hang) return Ink{};
    return Ink{stripe % 2 ? one : other, y < 6 ? 2 : y == 6 ? 4 : 3};
  };
}

Shader Peeling(Shader paint, Shader under, float share, int seed, int board) {
  return [=](int x, int y) {
    const int along = board > 0 ? x : y, across = board > 0 ? y / board : -x / board;
    const float bare = 0.78f * Noise(float(along) * 0.03f + float(across) * 7.3f, float(across) * 0.45f, seed) +
                       0.22f * Noise(float(along) * 0.09f, float(across) * 1.7f, seed + 1);
    return bare > 0.8f - share * 0.5f ? under(x, y) : paint(x, y);
  };
}

Shader Masked(Shader shader, std::function<bool(int x, int y)> keeps) {
  return [=](int x, int y) { return keeps(x, y) ? shader(x, y) : Ink{}; };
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
  if (lampY <= 0) return view;  // the lamp itself is outside the window
  view.Rect(x0, 0, 1, y0 - 3, {Stain, 0});
  view.Rect(x0 - 2, y0 - 4, 5, 1, {Stain, 1});
  view.Rect(x0 - 3, y0 - 3, 7, 2, {Stain, 1});
  view.Rect(x0 - 3, y0 - 1, 7, 3, {gold, 4});
  view.Rect(x0 - 2, y0 + 2, 5, 2, {gold, 3});
  return view;
}

void Curtains(Canvas& view, int ramp, float share) {
  for (int y = 0; y < view.h; y++) {
    // Curtains that are tied back at two thirds of the height.
    const float down = float(y) / float(view.h), tie = 0.66f;
    const float pull = down < tie ? 1 - 0.55f * down / tie * down / tie : 0.45f + 0.35f * (down - tie) / (1 - tie);
    const int reach = int(float(view.w) * share * pull);
    for (int x = 0; x < reach; x++) {
      const int fold = (x * 3 / 2 + y / 9) % 4;
      const int step = fold == 0 ? 1 : fold == 2 ? 3 : 2;
      view.Set(x, y, {ramp, step});
      view.Set(view.w - 1 - x, y, {ramp, step - (fold == 2)});
    }
  }
  view.Rect(0, 0, view.w, 2, {ramp, 1});
}

void Blind(Canvas& view, int ramp, float share) {
  const int down = int(float(view.h) * share);
  view.Rect(0, 0, view.w, down, {ramp, 2});
  view.Rect(0, down - 2, view.w, 1, {ramp, 3});
  view.Rect(0, down - 1, view.w, 1, {ramp, 1});
  view.Rect(view.w / 2, down, 1, 4, {ramp, 1});
}

void Bottles(Canvas& view, int y, int seed) {
  view.Rect(0, y, view.w, 1, {Stain, 1});
  const int colours[] = {Glass, Copper, Ramp("i.plum"), Glass, Ramp("brick"), Water};
  for (int x = 2, i = 0; x < view.w - 4; x += 5 + int(Hash(i, seed, 2) * 3), i++) {
    const int ramp = colours[Choice(i, seed, 1, 6)], tall = 5 + Choice(i, seed, 3, 4);
    view.Rect(x, y - tall, 4, tall, {ramp, 2});
    view.Rect(x, y - tall, 1, tall, {ramp, 3});
    view.Rect(x + 1, y - tall - 3, 2, 3, {ramp, 1});
  }
}

void Tins(Canvas& view, int y, int seed) {
  view.Rect(0, y, view.w, 1, {Stain, 1});
  const int colours[] = {Ramp("brick"), Ramp("teal"), Ramp("mustard"), Linen, Ramp("denim"), Ramp("moss"), Sacking};
  for (int x = 1, i = 0; x < view.w - 4; i++) {
    const int ramp = colours[Choice(i, seed, 1, 7)], wide = 4 + int(Hash(i, seed, 4) * 5),
              tall = 5 + int(Hash(i, seed, 3) * 6);
    view.Rect(x, y - tall, wide, tall, {ramp, 2});
    view.Rect(x, y - tall, wide, 1, {ramp, 4});
    view.Rect(x + wide - 1, y - tall, 1, tall, {ramp, 1});
    if (wide > 5) view.Rect(x + 1, y - tall / 2 - 1, wide - 2, 2, {Linen, 3});
    x += wide + 1 + int(Hash(i, seed, 5) * 2);
  }
}

void Guest(Canvas& view, int x, int hat) {
  const int dark = Ramp("hub.shadow"), head = view.h - 18;
  view.Ellipse(float(x) + 0.5f, float(view.h), 8.5f, 10, {dark, 0});
  view.Rect(x - 1, head + 5, 3, 5, {dark, 0});
  view.Ellipse(float(x) + 0.5f, float(head) + 3, 3.4f, 4.4f, {dark, 1});
  if (hat == 1) {  // broad
    view.Rect(x - 6, head - 1, 13, 2, {dark, 0});
    view.Rect(x - 3, head - 4, 7, 4, {dark, 0});
  } else if (hat == 2) {  // tall
    view.Rect(x - 4, head - 1, 9, 1, {dark, 0});
    view.Rect(x - 2, head - 7, 6, 6, {dark, 0});
  }
}

void Legs(Canvas& view, int x) {
  const int dark = Ramp("hub.shadow");
  for (const int side : {-3, 2}) {
    view.Rect(x + side, view.h - 20, 3, 18, {dark, 0});
    view.Rect(x + side - (side < 0), view.h - 4, 4, 3, {dark, 0});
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

void Window(Relief& f, int mid, int y, const Canvas& view, const Sash& sash) {
  const int w = view.w, h = view.h;
  f.Rect(mid, y - 3, w + 6, h + 6, sash.depth, Plain(sash.trim, sash.step));
  f.Glass(mid, y, view, sash.depth - 1);
  for (int i = 1; i < sash.columns; i++)
    f.Rect(mid - w / 2 + w * i / sash.columns, y, 2, h, sash.depth, Plain(sash.trim, sash.step));
  for (int i = 1; i < sash.rows; i++)
    f.Rect(mid, y + h * i / sash.rows - 1, w, 2, sash.depth, Plain(sash.trim, sash.step));
  f.Rect(mid, y - 6, w + 12, 4, sash.depth + 4, Plain(sash.trim, sash.step));
  if (!sash.head) return;
  f.Rect(mid, y + h + 3, w + 10, 5, sash.depth + 2, Plain(sash.trim, sash.step));
  f.Rect(mid, y + h + 7, w + 14, 3, sash.depth + 6, Plain(sash.trim, sash.step));
}

void Shutters(Relief& f, int mid, int y, int w, int h, int ramp) {
  constexpr int Wide = 13;
  for (const int side : {-1, 1}) {
    f.Rect(mid + side * (w / 2 + 3 + Wide / 2), y - 3, Wide, h + 6, 4, [=](int dx, int dy) {
      const bool frame = dx < 2 || dx >= Wide - 2 || dy < 3 || dy >= h + 3 || std::abs(dy - h / 2 - 3) < 2;
      return Ink{ramp, frame ? 3 : dy % 3 == 0 ? 1 : 2};
    });
  }
}

void Nailed(Relief& f, int mid, int y, int w, int h, int seed) {
  for (int i = 0; i < 3; i++) {
    const float lean = (Hash(i, seed, 1) - 0.5f) * 0.26f;
    const int low = y + 2 + i * (h - 8) / 3;
    f.Rect(mid, low - 6, w + 12, 24, 7, [=](int dx, int dy) {
      const float at = float(dy) - 7 - lean * (float(dx) - float(w) / 2);
      if (at < 0 || at > 9) return Ink{};
      const bool nail = (dx == 3 || dx == w + 8) && int(at) % 5 == 3;
      return nail ? Ink{Iron, 1}
                  : Ink{i == 1 ? Plank : Board, at < 1                           ? 1
                                                : at > 8                         ? 4
                                                : Hash(dx / 7, dy, seed) < 0.15f ? 2
                                                                                 : 3};
    });
  }
}

void Door(Relief& f, int mid, int y, int w, int h, int leaf, int trim, bool glazed) {
  f.Rect(mid, y, w + 8, h + 5, 3, Plain(trim, 3));
  f.Rect(mid, y, w, h, 0, [=](int dx, int dy) {
    const int half = w / 2, at = dx % half;
    if (at == 0 || at == half - 1) return Ink{leaf, at ? 1 : 3};
    const bool panel = at > 3 && at < half - 4 && ((dy > 4 && dy < h / 2 - 5) || (dy > h / 2 && dy < h - 5));
    const bool lip = at == 4 || dy == h / 2 - 6 || dy == h - 6;
    return Ink{leaf, panel ? lip ? 0 : 1 : 2};
  });
  for (const int side : {-1, 1}) {
    if (glazed) f.Glass(mid + side * w / 4, y + h / 2 + 2, Room(w / 2 - 8, h / 2 - 8, 0.5f, 0), 0);
    f.Rect(mid + side * 3, y + h / 2 - 5, 2, 3, 2, Plain(Brass, 3));
  }
}

void SignBoard(Relief& f, int y, int inside, int board, int frame, bool dark, float out) {
  f.Rect(0, y - 18, inside + 14, 36, out, Plain(frame, dark ? 3 : 2));
  f.Rect(0, y - 14, inside + 6, 28, out - 1, [=](int dx, int dy) {
    const bool joint = dy == 13 || dy == 14 - 14, grain = Hash((dx + dy * 5) / 15, dy, 4) < 0.07f;
    return Ink{board, (dark ? 1 : 4) - (joint || grain)};
  });
}

void Post(Relief& f, int mid, int y, int h, int ramp, int step, float out, int thick) {
  f.Rect(mid, y, thick, h, out, Plain(ramp, step));
  f.Rect(mid, y, thick + 4, 5, out + 1, Plain(ramp, step));
  f.Rect(mid, y + h - 5, thick + 4, 5, out + 1, Plain(ramp, step));
}

void Railing(Relief& f, int mid, int y, int w, int h, int ramp, int step, float out, bool turned, float missing) {
  const int every = turned ? 6 : 9;
  f.Rect(mid, y, w, h, out, [=](int dx, int dy) {
    if (dy >= h - 3) return Ink{ramp, dy == h - 1 ? step + 1 : step};
    if (dy < 2) return Ink{ramp, step};
    const int at = dx % every;
    if (Hash(dx / every, w, 7) < missing) return Ink{};
    const bool belly = turned && std::abs(dy - h / 3) < 3;
    return at < 2 || (belly && at < 3) ? Ink{ramp, at == 0 ? step + 1 : step - (at == 2)} : Ink{};
  });
}

void Cornice(Relief& f, int mid, int y, int w, int ramp, int step, int brackets) {
  f.Rect(mid, y, w, 4, 4, Plain(ramp, step));
  for (int i = 0; i < brackets; i++) {
    const int x = mid - w / 2 + 8 + (w - 16) * i / std::max(1, brackets - 1);
    f.Rect(x, y - 5, 5, 10, 7, Plain(ramp, step));
  }
  f.Rect(mid, y + 4, w + 4, 4, 9, Plain(ramp, step));
  f.Rect(mid, y + 8, w + 8, 3, 12, Plain(ramp, step));
}

void Porch(Relief& f, int w, int ramp, int seed) {
  f.Slope(0, 0, w, PorchHeight, 34, 0, PorchFloor(ramp, seed));
}

void Awning(Relief& f, int mid, int y, int w, int h, float reach, const Shader& cloth) {
  f.Slope(mid, y, w, h, reach, 1, cloth);
}

void FlowerBox(Relief& f, int mid, int y, int w, int flower, float out) {
  static const int leaf = Ramp("hub.plant");
  f.Rect(mid, y, w, 6, out, Plain(Plank, 2));
  f.Rect(mid, y + 4, w + 2, 9, out + 1, [=](int dx, int dy) {
    const int tall = 4 + int(Hash(dx / 2, w, 5) * 5);
    if (dy >= tall) return Ink{};
    if (Hash(dx / 2, dy / 2, 9) > 0.72f && dy > 1) return Ink{flower, 3 + (dx + dy) % 2};
    return Ink{leaf, 1 + int(Hash(dx / 2, dy, 2) * 3)};
  });
}

void Chimney(Relief& f, int mid, int y, int w, int h, float out) {
  static const int brick = Ramp("city.wall");
  f.Rect(mid, y, w, h, out, Bricks(brick, 2, 3));
  f.Rect(mid, y + h - 6, w + 4, 6, out + 2, Plain(Rock, 3));
  f.Rect(mid, y + h, w, 4, out, [=](int dx, int) {
    return Ink{dx < 3 || dx > w - 4 ? Rock : Coal, dx < 3 ? 4 : dx > w - 4 ? 2 : 0};
  });
}

std::function<int(int)> Gable(int w, int low, int high) {
  return [=](int x) { return low + (high - low) * std::min(x, w - 1 - x) * 2 / w; };
}

void GableFront(Relief& f, int w, int foot, const std::function<int(int)>& profile, const Shader& wall, int trim,
                int step) {
  int top = 0;
  for (int x = 0; x < w; x++) top = std::max(top, profile(x));
  f.Rect(0, foot, w, top - foot, 0, Masked(wall, [=](int x, int y) { return y + foot < profile(x); }));
  f.Rect(0, foot, w, top - foot + 6, 8, [=](int x, int y) {
    const int under = profile(x) + 5 - (y + foot);
    return under >= 0 && under < 8 ? Ink{trim, step - (under > 5)} : Ink{};
  });
}

// Where shingles are missing, the boards below show.
static Ink Gap(const Ink& shingle, int along, int row, int seed, float worn) {
  const float hole = Noise(float(along) * 0.4f, float(row) * 0.4f, seed) + 0.3f * Hash(along, row, seed + 1);
  return hole > 1.18f - worn * 0.4f ? Ink{Board, shingle.step - 1} : shingle;
}

void RoofBehind(Relief& f, const Roof& roof, const std::function<int(int x)>& profile) {
  const int w = roof.w;
  const Shader shingles = Shingles(roof.ramp, 2, roof.seed);
  f.Rect(0, 0, w, roof.top, -70, [&](int x, int y) {
    const int from = y - profile(x), end = std::min(profile(x) + roof.length, roof.top) - 1 - y;
    if (from < 0 || end < 0) return Ink{};
    const bool left = x < w / 2;
    const int along = from + roof.seed * 7, up = 400 - std::min(x, w - 1 - x);  // the rows run along the ridge
    if (std::abs(2 * x - w) < 5) return Ink{Stain, 2 * x < w - 1 ? 4 : 2};
    if (end < 3) return Ink{Stain, end == 0 ? 3 : 2};
    Ink ink = shingles(along, up);
    if (roof.worn > 0) ink = Gap(ink, along / 10, up / 8 + (left ? 0 : 90), roof.seed, roof.worn);
    ink.step += left ? 1 : -1;
    return ink;
  });
}

void RoofAcross(Relief& f, int mid, int y, int w, int h, int ramp, int seed, float worn) {
  const Shader shingles = Shingles(ramp, 2, seed);
  f.Rect(mid, y, w, h, -70, [=](int x, int up) {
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
