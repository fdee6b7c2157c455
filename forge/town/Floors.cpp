#include "forge/town/Floors.h"

#include <algorithm>
#include <cmath>

#include "forge/town/Houses.h"

namespace Forge {

namespace {

// A layer over the floor tiles, as large as the room. Points are in tiles from its lower left corner, as for furniture;
// plain x and y are pixels from its upper left corner.
class HouseFloor {
 public:
  explicit HouseFloor(const char* house) {
    const Dravo::Sim::IntRect& room = Dravo::Sim::Town::LotOf(house).inside;
    image = Engine::Image(Tile * room.w, Tile * room.h);
  }

  // `strength` is the alpha, from 0 to 1.
  void Paint(int x, int y, Ink ink, float strength = 1) {
    if (!ink.Opaque() || !image.Inside(x, y)) return;
    Engine::Rgba& p = image.At(x, y);
    const Engine::Rgba c = Shade(ink.ramp, ink.step);
    const float below = float(p.a) / 255 * (1 - strength), all = strength + below;
    const auto mix = [=](uint8_t from, uint8_t to) {
      return uint8_t((float(to) * strength + float(from) * below) / all + 0.5f);
    };
    p = {mix(p.r, c.r), mix(p.g, c.g), mix(p.b, c.b), uint8_t(255 * all + 0.5f)};
  }
  void Paint(const std::function<Ink(int x, int y)>& ink, float strength = 1) {
    for (int y = 0; y < image.h; y++) {
      for (int x = 0; x < image.w; x++) Paint(x, y, ink(x, y), strength);
    }
  }

  struct Point {
    float x, y;
  };
  // An ellipse that fades towards its edge in a few steps.
  void Stain(Point middle, Point half, Ink ink, float strength) {
    const float mx = middle.x * Tile, my = float(image.h) - middle.y * Tile, hx = half.x * Tile, hy = half.y * Tile;
    for (int y = int(my - 1.3f * hy); y <= int(my + 1.3f * hy); y++) {
      for (int x = int(mx - 1.3f * hx); x <= int(mx + 1.3f * hx); x++) {
        const float rough = 0.5f * (Noise(float(x + 99) * 0.07f, float(y + 99) * 0.09f, 5) - 0.5f);
        const float in = 1 - std::hypot((float(x) - mx) / hx, (float(y) - my) / hy) + rough;
        if (in > 0) Paint(x, y, ink, strength * std::ceil(std::min(1.f, 1.6f * in) * 5) / 5);
      }
    }
  }
  // A pale path along these points, where people walk.
  void WornPath(std::initializer_list<Point> way) {
    static const int pale = Ramp("canvas");
    for (int y = 0; y < image.h; y++) {
      for (int x = 0; x < image.w; x++) {
        const float px = (float(x) + 0.5f) / Tile, py = (float(image.h - y) - 0.5f) / Tile;
        float off = 9;
        for (const Point* a = way.begin(); a + 1 < way.end(); a++) {
          const float dx = a[1].x - a->x, dy = a[1].y - a->y;
          const float t = std::clamp(((px - a->x) * dx + (py - a->y) * dy) / (dx * dx + dy * dy), 0.f, 1.f);
          off = std::min(off, std::hypot(px - a->x - dx * t, py - a->y - dy * t));
        }
        off += 0.7f * (Noise(px * 1.1f + 9, py * 2.3f + 9, 14) - 0.5f);
        if (off < 1) Paint(x, y, {pale, 3}, 0.26f * std::ceil((1 - off) * 4) / 4);
      }
    }
  }
  // A round braided rug.
  void Braid(Point middle, Point half, std::initializer_list<Ink> rings, float strength = 1) {
    const float mx = middle.x * Tile, my = float(image.h) - middle.y * Tile;
    Paint(
        [&](int x, int y) {
          const float from = std::hypot((float(x) + 0.5f - mx) / half.x, (float(y) + 0.5f - my) / half.y) / Tile;
          if (from >= 1) return Ink{};
          const int ring = int(from * 10);
          Ink ink = rings.begin()[size_t(ring) % rings.size()];
          const float turn = std::atan2((float(y) - my) / half.y, (float(x) - mx) / half.x) * (3 + 2 * float(ring));
          if (from * 10 - float(ring) < 0.16f || std::fmod(turn + 900, 1.5f) < 0.3f) ink.step--;
          return ink;
        },
        strength);
  }

  // Slanted light from a window. `pane` gives its colours, with up from 0 at the sill to 1 at the top; `fades` is how
  // much weaker the light of the top is.
  void WindowLight(int x, int y, int wide, int deep, float strength,
                   const std::function<Ink(float across, float up)>& pane, float fades = 0) {
    for (int j = 0; j < deep; j++) {
      const float up = (float(j) + 0.5f) / float(deep), left = strength * (1 - fades * std::floor(up * 8) / 7);
      if (left <= 0) continue;
      for (int i = 0; i < wide; i++) Paint(x + i + j / 2, y + j, pane((float(i) + 0.5f) / float(wide), up), left);
    }
  }

  // Evening sun from a window in the west wall. `up` is where the beam starts, in tiles.
  void SunBeam(float up, int wide = 40, int from = 16, int length = 150) {
    static const int sun = Ramp("lamp");
    for (int x = from; x < from + length; x++) {
      const float out = float(x - from) / float(length), left = 1 - std::floor(out * 6) / 6;
      for (int j = 0; j < wide; j++) {
        const bool bar = std::abs(j - wide / 2) < 2 || std::abs(out - 0.42f) < 0.02f;
        if (!bar) Paint(x, image.h - int(up * Tile) + j + x / 2, {sun, 4}, 0.34f * left);
      }
    }
  }
  // Makes some boards lighter and some darker.
  void Boards() {
    constexpr int wide = 8, length = 96;
    static const int wood = Ramp("stain"), pale = Ramp("canvas");
    for (int y = 0; y < image.h; y++) {
      for (int x = 0; x < image.w; x++) {
        const int row = x / wide, along = y + int(float(length) * Hash(row, 1, 41));
        const float tone = Hash(row, along / length, 42);
        if (along % length == 0) {
          Paint(x, y, {wood, 0}, 0.3f);
        } else if (tone < 0.3f) {
          Paint(x, y, {wood, 1}, tone < 0.1f ? 0.24f : 0.14f);
        } else if (tone > 0.85f) {
          Paint(x, y, {pale, 3}, 0.14f);
        }
      }
    }
  }
  // A border of darker boards along the walls.
  void Border(int inset, Ink ink) {
    Paint(
        [=, this](int x, int y) {
          const int edge = std::min({x, y, image.w - 1 - x, image.h - 1 - y}) - inset;
          return edge >= 0 && edge < 7 ? Ink{ink.ramp, ink.step - (edge == 0 || edge == 6)} : Ink{};
        },
        0.42f);
  }

  Engine::Image image;
};

// A low stage at the back wall, with lamps along its edge.
void Platform(HouseFloor& floor, int left, int wide, int deep) {
  constexpr int riser = 15, lip = 3;
  const int wood = Ramp("stain"), board = Ramp("plank"), brass = Ramp("brass"), lamp = Ramp("lamp");
  floor.Paint(
      [=](int x, int y) {  // its shadow
        const int u = x - left, v = y - deep - riser;
        return u > 3 && u < wide + 9 && v < 7 && (v >= 0 || (u >= wide && y > u - wide)) ? Ink{wood, 0} : Ink{};
      },
      0.42f);
  floor.Paint([=](int x, int y) {
    const int u = x - left, v = y - deep;
    if (u < 0 || u >= wide || v >= riser) return Ink{};
    if (u == 0 || u == wide - 1 || v == riser - 1) return Ink{wood, 0};
    if (v >= lip) {
      const int panel = (u - 1) % 20, edge = std::min({panel, 19 - panel, v - lip, riser - 2 - v});
      return Ink{wood, v == lip ? 0 : edge == 1 ? (panel < 10 ? 1 : 3) : 2};
    }
    if (v >= 0) return Ink{board, v == 0 ? 4 : 3};
    if (u < 3 || u > wide - 4) return Ink{board, u < 3 ? 4 : 2};
    const int plank = u / 9;
    if (u % 9 == 0 || (y + plank * 37) % 74 == 0) return Ink{board, 1};
    return Ink{board, Hash(plank, (y + plank * 37) / 74, 8) < 0.3f ? 3 : 2};
  });
  for (int x = left + 17; x < left + wide - 8; x += 22) {
    floor.Stain({(float(x) + 4) / Tile, float(floor.image.h - deep + 9) / Tile}, {0.5f, 0.4f}, {lamp, 3}, 0.4f);
    for (int i = 0; i < 8 * 7; i++) {
      const int u = i % 8, v = i / 8;
      const bool rim = u == 0 || u == 7 || v == 0 || v == 6;
      floor.Paint(x + u, deep - 4 + v, rim ? Ink{wood, 0} : v < 3 ? Ink{lamp, 4} : Ink{brass, u < 3 ? 4 : 2});
    }
  }
}

// A dance floor, sawdust along the bar, and rugs under the card tables.
Engine::Image Saloon() {
  HouseFloor floor("saloon");
  floor.Boards();
  const int dark = Ramp("stain"), pale = Ramp("canvas"), dust = Ramp("straw"), red = Ramp("brick");
  floor.Border(12, {dark, 2});
  floor.Stain({12, 0.2f}, {2.6f, 1.3f}, {dark, 1}, 0.2f);  // dirt at the door
  floor.SunBeam(7.3f);
  floor.SunBeam(4.1f);
  floor.WornPath({{12, 0}, {12, 2.4f}, {6.4f, 8.6f}, {3, 8.7f}});
  floor.WornPath({{12, 2.4f}, {18.6f, 9.4f}, {21, 9.4f}});
  constexpr int left = 280, top = 122, wide = 240, deep = 180;
  floor.Paint(
      [=](int x, int y) {
        const int u = x - left, v = y - top, edge = std::min({u, v, wide - 1 - u, deep - 1 - v});
        if (edge < 0) return Ink{};
        if (edge < 2 || (edge > 7 && edge < 10)) return Ink{dark, 1};
        return edge < 10 ? Ink{pale, 3} : Ink{};
      },
      0.45f);
  for (int v = 10; v < deep - 10; v++) {
    for (int u = 10; u < wide - 10; u++) {
      const int row = (v + std::abs(u % 40 - 20)) % 20;  // herring-bone
      if (row == 0 || u % 20 == 0) {
        floor.Paint(left + u, top + v, {dark, 1}, 0.3f);
      } else {
        floor.Paint(left + u, top + v, {row < 10 ? dark : pale, row < 10 ? 2 : 3}, row < 10 ? 0.16f : 0.1f);
      }
    }
  }
  floor.Paint(
      [=](int x, int y) {
        const float from = std::abs(float(y) - 134) / 17;
        return x > 84 && x < 292 && Hash(x / 2, y, 5) < 0.32f * (1 - from) ? Ink{dust, 2 + (x + y) % 2} : Ink{};
      },
      0.8f);
  const int wine = Ramp("wine"), wool = Ramp("saddle");  // a rug under each card table
  for (const HouseFloor::Point at : {HouseFloor::Point{18, 6.9f}, {19.6f, 3.5f}, {7.6f, 6}, {4.4f, 3.3f}}) {
    floor.Braid(at, {1.85f, 0.95f}, {{wine, 1}, {wool, 2}, {wine, 2}, {wool, 1}, {wool, 2}}, 0.62f);
  }
  for (const HouseFloor::Point at : {HouseFloor::Point{5.8f, 2.9f}, {17, 6.2f}, {20.6f, 2.9f}, {8.6f, 5.4f}}) {
    floor.Stain(at, {0.5f, 0.28f}, {dark, 0}, 0.16f);
  }
  for (const auto& [x, y] : {std::pair{118, 330}, {126, 334}, {596, 214}, {654, 322}}) {  // cards
    for (int i = 0; i < 30; i++)
      floor.Paint(x + i % 5, y + i / 5, i == 7 || i == 22 ? Ink{red, 2} : Ink{Ramp("linen"), 4});
  }
  Platform(floor, 535, 173, 106);
  return floor.image;
}

// Marble, with a band of brass along the walls.
Engine::Image Bank() {
  HouseFloor floor("bank");
  const int stone = Ramp("fort.stone"), brass = Ramp("brass"), green = Ramp("baize");
  constexpr int slab = 32;
  floor.Paint([=](int x, int y) {
    const int edge = std::min({x, y, 14 * Tile - 1 - x, 9 * Tile - 1 - y});
    if (edge < 14) return Ink{stone, 2};
    if (edge < 16 || edge == 25) return Ink{brass, 2};
    if (edge < 25) return Ink{green, 1};
    const int u = x % slab, v = y % slab;
    if (std::min(u, slab - u) + std::min(v, slab - v) < 6) return Ink{green, 1};  // small inlays where four slabs meet
    const float vein = Noise(float(x) * 0.05f + float(y) * 0.03f, float(y) * 0.09f, 3 + (x / slab + y / slab) % 2);
    return Ink{stone, u == 0 || v == 0 ? 1 : std::abs(vein - 0.5f) < 0.012f ? 3 : 2};
  });
  floor.Paint(
      [=](int x, int y) {
        const int edge = std::min({x, y, 14 * Tile - 1 - x, 9 * Tile - 1 - y});
        return edge > 25 && (x / slab + y / slab) % 2 && x % slab && y % slab ? Ink{stone, 3} : Ink{};
      },
      0.5f);
  floor.Paint([](int, int) { return Ink{Ramp("hub.stone"), 3}; }, 0.22f);  // a warm tint
  for (const float y : {6.6f, 3.6f}) floor.SunBeam(y, 40, 26);
  constexpr int left = 200, wide = 48, top = 200;  // a runner from the door
  floor.Paint([=](int x, int y) {
    const int rim = std::min({x - left, left + wide - 1 - x, y - top});
    if (rim < 0) return Ink{};
    if (rim < 2 || rim == 6) return Ink{brass, rim ? 2 : 1};
    return Ink{green, rim < 6 ? 0 : (x + y) % 12 == 0 || (x - y + 480) % 12 == 0 ? 2 : 1};
  });
  return floor.image;
}

// A braided rug, spilt flour, and an iron plate under the stove.
Engine::Image Store() {
  HouseFloor floor("store");
  floor.Boards();
  floor.SunBeam(3.4f);
  floor.WornPath({{7, 0}, {7, 5.4f}, {4.4f, 5.5f}});
  floor.WornPath({{7, 5.4f}, {9.8f, 5.5f}});
  const int teal = Ramp("teal"), wine = Ramp("wine"), cream = Ramp("canvas"), iron = Ramp("iron");
  floor.Braid({10.4f, 3.35f}, {2.3f, 1.25f}, {{wine, 3}, {cream, 2}, {teal, 1}, {wine, 2}, {cream, 2}});
  for (const float y : {2.3f, 3.5f, 4.7f}) floor.Stain({1.7f, y}, {0.8f, 0.4f}, {Ramp("linen"), 4}, 0.34f);
  floor.Paint([=](int x, int y) {
    const int u = x - 386, v = y - 98, edge = std::min({u, v, 47 - u, 37 - v});
    return edge < 0 ? Ink{} : Ink{iron, edge == 0 ? 1 : edge == 3 && u % 9 == 3 ? 4 : 2};
  });
  return floor.image;
}

// Soot and light from the forge, an iron plate under the anvil, and brass cases.
Engine::Image Gunsmith() {
  HouseFloor floor("gunsmith");
  floor.Boards();
  const int coal = Ramp("coal"), iron = Ramp("iron"), brass = Ramp("brass"), fire = Ramp("fire");
  floor.WornPath({{7, 0}, {7, 5}, {4, 5.1f}});
  floor.WornPath({{7, 4.6f}, {4.6f, 2}, {3.4f, 1.4f}});
  floor.Stain({2.2f, 1.9f}, {2.2f, 1.6f}, {coal, 1}, 0.2f);
  floor.Paint([=](int x, int y) {
    const int u = x - 98, v = y - 202, edge = std::min({u, v, 51 - u, 33 - v});
    const bool rivet = edge == 3 && (u + v) % 12 < 2;
    return edge < 0 ? Ink{} : Ink{iron, edge == 0 ? 0 : rivet ? 4 : (x + y) % 6 == 0 ? 1 : 2};
  });
  floor.Stain({1.8f, 1.6f}, {1.9f, 1.2f}, {fire, 2}, 0.3f);
  floor.Paint([=](int x, int y) {
    const float from = std::hypot(float(x - 84) / 80, float(y - 112) / 26);
    return from < 1 && Hash(x / 2, y, 4) < 0.1f * (1 - from) ? Ink{Ramp("steel"), 3} : Ink{};
  });
  for (int i = 0; i < 16; i++) {
    const int x = 130 + int(190 * Hash(i, 1, 7)), y = 126 + int(60 * Hash(i, 2, 7));
    for (int k = 0; k < 3; k++) floor.Paint(x + k, y, {brass, k == 0 ? 4 : 2});
  }
  return floor.image;
}

// Tiles around the operating table, and a mat at each bed.
Engine::Image Doctor() {
  HouseFloor floor("doctor");
  floor.Boards();
  const int white = Ramp("paint"), blue = Ramp("denim"), red = Ramp("danger");
  for (const float y : {6.4f, 3.2f}) floor.SunBeam(y);
  floor.WornPath({{8, 0}, {8, 4.4f}, {11.4f, 6.4f}});
  floor.WornPath({{9.6f, 4.6f}, {11.7f, 3.4f}, {11.7f, 1.6f}});
  constexpr int left = 96, top = 64, wide = 192, deep = 96;
  floor.Paint(
      [=](int x, int y) {
        const int u = x - left, v = y - top, edge = std::min({u, v, wide - 1 - u, deep - 1 - v});
        if (edge < 0) return Ink{};
        if (edge < 8) return Ink{blue, edge == 0 || edge == 7 ? 1 : (u / 8 + v / 8) % 2 ? 3 : 4};
        if (u % 8 == 0 || v % 8 == 0) return Ink{white, 1};
        return u / 8 % 4 == 2 && v / 8 % 4 == 2 ? Ink{blue, 4} : Ink{white, 2};
      },
      0.72f);
  for (int i = 0; i < 9; i++) {  // a trail of blood
    const int x = 182 + 9 * i + int(6 * Hash(i, 1, 2)), y = 136 + 15 * i;
    for (int k = 0; k < 4; k++) floor.Paint(x + k % 2, y + k / 2, {red, 1}, 0.55f);
  }
  for (const float y : {5.2f, 3.3f, 1.4f}) floor.Braid({12.7f, y}, {0.72f, 0.36f}, {{blue, 3}, {white, 2}});
  return floor.image;
}

// A raised floor around the altar, cushions to kneel on, and coloured light from four windows.
Engine::Image Church() {
  HouseFloor floor("church");
  floor.Boards();
  const int wine = Ramp("wine"), wood = Ramp("stain"), pale = Ramp("canvas");
  constexpr int step = 98;  // the edge of the raised floor around the altar
  floor.Border(12, {wood, 2});
  floor.Paint(
      [=](int x, int y) {
        if (y >= step) return Ink{};
        const int board = y / 10, along = (x + board * 61) % 96;
        return Ink{wood, y % 10 == 9 || along == 0 ? 1 : Hash(board, (x + board * 61) / 96, 3) < 0.4f ? 3 : 2};
      },
      0.5f);
  floor.Paint([=](int x, int y) {
    const int down = y - step;  // the step, and its shadow
    if (down < 0 || down > 12) return Ink{};
    return Ink{wood, down < 3 ? 4 : down == 3 || down > 10 || x % 96 == 0 ? 0 : 1};
  });
  for (const float y : {7.1f, 5.3f, 3.5f}) floor.SunBeam(y, 34, 16, 120);
  for (const float y : {7.1f, 5.3f, 3.5f}) {
    for (const float x : {2.75f, 3.4f, 4.05f, 9.95f, 10.6f, 11.25f}) {
      const int left = int(x * Tile) - 8, top = floor.image.h - int(y * Tile);
      for (int i = 0; i < 16 * 7; i++) {
        const int u = i % 16, v = i / 16;
        const bool rim = u == 0 || u == 15 || v == 6;
        floor.Paint(left + u, top + v, {wine, rim ? 0 : v == 0 ? 3 : 2});
      }
    }
  }
  floor.Stain({7, 0.1f}, {2, 0.9f}, {pale, 2}, 0.3f);
  const int colours[] = {Ramp("lamp"), Ramp("danger"), Ramp("teal"), Ramp("fort.accent")};
  for (const int x : {70, 140, 307, 377}) {
    const auto pane = [&](float across, float up) {
      const float u = across * 2 - 1, v = std::fmod(up * 5, 1.f) * 2 - 1, star = std::abs(u) + std::abs(v);
      if (std::abs(star - 0.9f) < 0.09f) return Ink{};  // lead
      if (star < 0.9f) return Ink{colours[0], 2};
      return Ink{colours[1 + (int(up * 5 + 0.5f) + (u > 0)) % 3], 3};
    };
    floor.WindowLight(x - 12, 0, 26, 150, 0.26f, pane, 1);  // fades out completely
  }
  return floor.image;
}

// A cow hide, a star in the floor, and light through the bars of the jail.
Engine::Image Sheriff() {
  HouseFloor floor("sheriff");
  floor.Boards();
  floor.Stain({8, 0.2f}, {2.2f, 1.1f}, {Ramp("stain"), 1}, 0.2f);  // dirt at the door
  for (const float y : {5.2f, 2.4f}) floor.SunBeam(y);
  floor.WornPath({{8, 0}, {8, 2.6f}, {5.2f, 4.7f}});
  floor.WornPath({{8, 1.4f}, {14.4f, 1.3f}});
  floor.Braid({3.4f, 1.6f}, {1.9f, 1.05f}, {{Ramp("denim"), 1}, {Ramp("canvas"), 2}, {Ramp("wine"), 2}});
  floor.WornPath({{7, 3.4f}, {10, 5.8f}, {15, 5.8f}});
  const int pale = Ramp("canvas"), dark = Ramp("saddle");
  const auto hide = [](int x, int y) {
    const float u = (float(x) - 372) / 50, v = (float(y) - 178) / 31, a = std::abs(u), b = std::abs(v);
    const bool back = std::pow(a / 0.86f, 2.6f) + std::pow(b / (0.66f + 0.12f * a), 2.6f) < 1;
    const bool leg = a > 0.5f && a < 1 - 0.1f * b && b < 1 && std::abs(b - 0.2f - 0.75f * a) < 0.19f;
    const bool neck = u > 0.7f && u < 1.2f && b < 0.42f - 0.3f * (u - 0.7f);
    return back || leg || neck || (u < 0 && a < 1.2f && b < 0.05f);
  };
  floor.Paint([&](int x, int y) {
    if (!hide(x, y)) return Ink{};
    const bool rim = !hide(x - 1, y) || !hide(x + 1, y) || !hide(x, y - 1) || !hide(x, y + 1);
    const float patch = Noise(float(x) * 0.06f, float(y) * 0.08f, 21);
    if (patch > 0.47f) return Ink{dark, rim ? 0 : Hash(x / 2, y, 3) < 0.12f ? 1 : 2};
    return Ink{pale, rim ? 0 : patch > 0.45f || Hash(x / 2, y, 4) < 0.1f ? 1 : 2};
  });
  // A sheriff's star as an inlay in front of the desk.
  const int inlay = Ramp("stain");
  floor.Paint(
      [=](int x, int y) {
        const float u = float(x) - 255.5f, v = (float(y) - 196.5f) * 1.2f, from = std::hypot(u, v);
        if (from > 56) return Ink{};
        if (from > 53 || (from > 45 && from < 47)) return Ink{inlay, 1};
        if (from > 47) return Ink{inlay, 3};
        const float part = 2 * Pi / 5, turn = std::atan2(u, -v) + 4 * Pi;
        const float off = std::abs(std::fmod(turn + part / 2, part) - part / 2);
        const float edge = 16.5f / (std::cos(off) * 0.4f + std::sin(off) * 1.05f);
        if (from > edge) return Ink{};
        if (from > edge - 2.5f) return Ink{inlay, 1};
        return Ink{inlay, std::fmod(turn + part / 2, part) < part / 2 ? 4 : 2};
      },
      0.62f);
  const int evening = Ramp("lamp");
  floor.WindowLight(330, 82, 100, 74, 0.26f, [=](float across, float up) {
    const bool bar = std::fmod(across * 8, 1.f) < 0.2f || std::abs(up - 0.5f) < 0.03f;
    return bar ? Ink{} : Ink{evening, 4};
  });
  return floor.image;
}

}  // namespace

void HouseFloors(Engine::PackWriter& writer) {
  constexpr std::pair<const char*, Engine::Image (*)()> floors[] = {
      {"saloon", Saloon}, {"bank", Bank},     {"store", Store},    {"gunsmith", Gunsmith},
      {"doctor", Doctor}, {"church", Church}, {"sheriff", Sheriff}};
  for (const auto& [house, paint] : floors) {
    AddCentred(writer, std::string("floor_house_") + house, paint(), "town/floors");
  }
}

}  // namespace Forge
