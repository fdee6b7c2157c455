#include <algorithm>
#include <array>
#include <cmath>

#include "forge/interface/Interface.h"

namespace Forge {

namespace {

constexpr const char* Group = "map";

// Old paper, in more shades than one ramp has; 0 is the lightest.
Ink Paper(float age) {
  static const std::array<Ink, 7> shades{Ink{Ramp("i.paper"), 4}, {Ramp("straw"), 4},   {Ramp("i.paper"), 3},
                                         {Ramp("sack"), 4},       {Ramp("i.paper"), 2}, {Ramp("sack"), 3},
                                         {Ramp("i.paper"), 1}};
  return shades[size_t(std::clamp(int(age), 0, 6))];
}

// A sheet with worn edges and stains. `age` is its shade in the middle, `grain` how much that varies between pixels.
void Sheet(Canvas& c, float age, float grain, float rim, int seed) {
  c.Fill([&](int x, int y) {
    const float fx = float(x), fy = float(y);
    const float edge = std::min({fx, fy, float(c.w - 1) - fx, float(c.h - 1) - fy}) -
                       rim * Noise(fx / 9, fy / 9, seed) - rim * 0.4f * Noise(fx / 3, fy / 3, seed + 1);
    if (edge < 0) return Ink{};
    if (edge < 1) return Paper(6);
    const float stain = 2.2f * std::max(0.f, Noise(fx / 60, fy / 60, seed + 2) - 0.55f);
    const float burnt = 2.6f * std::exp(-edge / (rim * 2.2f));
    return Paper(age + stain + burnt + grain * Hash(x, y, seed));
  });
}

void Stroke(Canvas& c, float x0, float y0, float x1, float y1, Ink ink) {
  const int steps = int(std::hypot(x1 - x0, y1 - y0)) + 1;
  for (int i = 0; i <= steps; i++) {
    const float t = float(i) / float(steps);
    c.Set(x0 + (x1 - x0) * t, y0 + (y1 - y0) * t, ink);
  }
}

void Peak(Canvas& c, float x, float y, float size, Ink ink) {
  Stroke(c, x - size, y, x - size * 0.1f, y - size * 0.9f, ink);
  Stroke(c, x - size * 0.1f, y - size * 0.9f, x + size * 0.9f, y, ink);
  for (int i = 1; i < 5; i++) {
    const float t = float(i) / 5, sx = x - size * 0.1f + size * t, sy = y - size * 0.9f * (1 - t);
    Stroke(c, sx, sy, sx - size * 0.28f, std::min(y, sy + size * 0.4f), ink);
  }
}

void Compass(Canvas& c, float x, float y, Ink ink, Ink wash) {
  for (int i = 0; i < 16; i++) {
    const float a = float(i) * Pi / 8, r = i % 4 == 0 ? 34.f : i % 2 == 0 ? 22.f : 0.f;
    if (r == 0) continue;
    const float side = a + Pi / 2, w = i % 4 == 0 ? 5.f : 3.5f;
    const float tx = x + r * std::sin(a), ty = y - r * std::cos(a);
    for (float s = -1; s <= 1; s += 0.125f) {  // one side is hatched, as in an engraving
      const float bx = x + w * s * std::sin(side), by = y - w * s * std::cos(side);
      if (s > 0) Stroke(c, bx, by, tx, ty, wash);
      if (s == -1 || s == 1 || s == 0) Stroke(c, bx, by, tx, ty, ink);
    }
  }
  for (int i = 0; i < 120; i++) {
    const float a = float(i) * Pi / 60;
    c.Set(x + 26 * std::cos(a), y + 26 * std::sin(a), ink);
    if (i % 3) c.Set(x + 29 * std::cos(a), y + 29 * std::sin(a), ink);
  }
  c.Sprite(int(x) - 2, int(y) - 44, Letter('N'), [&](char mark) { return mark == '#' ? ink : Ink{}; });
}

void WholeSheet(Engine::PackWriter& writer) {
  Canvas c(660, 400);
  Sheet(c, 1.7f, 0.55f, 5, 7);
  const Ink faint{Ramp("i.paper"), 1}, ink{Ramp("leather"), 2};
  // Folds: a light line beside a dark one.
  for (const int x : {220, 440}) {
    for (int y = 12; y < c.h - 12; y++) {
      if (Hash(x, y, 3) > 0.12f) c.Set(x, y, Paper(0)), c.Set(x + 1, y, Paper(4));
    }
  }
  for (int x = 12; x < c.w - 12; x++) {
    if (Hash(x, 200, 3) > 0.12f) c.Set(x, 272, Paper(0)), c.Set(x, 273, Paper(4));
  }
  // A border of a thick and a thin line, with a knot in each corner.
  for (const auto& [inset, line] : {std::pair(10, 2), {14, 1}}) {
    c.Rect(inset + 8, inset, c.w - 2 * inset - 16, line, faint);
    c.Rect(inset + 8, c.h - inset - line, c.w - 2 * inset - 16, line, faint);
    c.Rect(inset, inset + 8, line, c.h - 2 * inset - 16, faint);
    c.Rect(c.w - inset - line, inset + 8, line, c.h - 2 * inset - 16, faint);
  }
  for (const float x : {15.f, 645.f}) {
    for (const float y : {15.f, 385.f}) {
      for (int i = 0; i < 40; i++) {
        const float a = float(i) * Pi / 20;
        c.Set(x + 5 * std::cos(a), y + 5 * std::sin(a), faint);
      }
      c.Circle(x, y, 1.6f, faint);
    }
  }
  for (const auto& [x, y, size] : {std::array{60.f, 330.f, 15.f},
                                   {84.f, 336.f, 20.f},
                                   {112.f, 330.f, 13.f},
                                   {140.f, 340.f, 17.f},
                                   {70.f, 130.f, 11.f},
                                   {90.f, 134.f, 15.f}}) {
    Peak(c, x, y, size, faint);
  }
  Compass(c, 415, 205, ink, faint);
  writer.AddPicture("Art/map_paper", c.ToImage(), {{330, 200}}, Group);
}

void Nail(Canvas& c, int x, int y) {
  const int iron = Ramp("i.iron");
  c.Rect(x - 1, y + 3, 5, 2, Paper(5));
  c.Circle(float(x) + 1, float(y) + 1, 2.6f, {iron, 1});
  c.Rect(x, y, 2, 2, {iron, 3});
  c.Set(x, y, {iron, 4});
}

void Notes(Engine::PackWriter& writer) {
  Canvas note(270, 165);
  Sheet(note, 1, 0.1f, 1.6f, 21);
  Nail(note, 134, 5);
  AddCentred(writer, "map_note", note.ToImage(), Group);

  Canvas poster(43, 56);
  Sheet(poster, 1.6f, 0.4f, 1.2f, 31);
  const Ink print{Ramp("leather"), 0};  // the game writes "wanted" above the man, in the player's language
  poster.Rect(8, 17, 27, 25, Paper(4));
  poster.Circle(21.5f, 31, 6, print);  // the silhouette of a man in a hat
  poster.Rect(11, 25, 21, 2, print);
  poster.Rect(16, 20, 11, 5, print);
  poster.Ellipse(21.5f, 43, 11, 6, print);
  poster.Rect(8, 42, 27, 7, Paper(2));
  poster.Rect(10, 44, 23, 2, print);
  poster.Rect(14, 48, 15, 1, print);
  Nail(poster, 20, 2);
  AddCentred(writer, "map_wanted", Upscaled(poster.ToImage(), 2), Group);
}

void Marks(Engine::PackWriter& writer) {
  const int red = Ramp("i.blood"), ink = Ramp("leather");
  // A hand-drawn ring around a place. It is flattened below, to pass between the place and its name.
  Canvas ring(124, 76);
  for (int i = 0; i < 1500; i++) {
    const float t = float(i) / 1500, a = -2.3f + t * Pi * 2.5f, c = std::cos(a), s = std::sin(a);
    const float square = s > 0 ? 2.8f : 2.2f, drift = s > 0 ? 0 : 3.2f * t - 1 + std::sin(a * 1.5f + 1);
    const float round = std::pow(std::pow(std::abs(c), square) + std::pow(std::abs(s), square), -1 / square);
    const int thick = 1 + (s < 0.95f) + (t > 0.08f && t < 0.4f && s < 0.5f);
    ring.Rect(int(62 + (56 + drift) * c * round), int(38 + (33.5f + drift) * s * round), thick, thick,
              {red, Hash(i / 9, 0, 5) > 0.75f ? 3 : 2});
  }
  AddCentred(writer, "map_ring", Upscaled(ring.ToImage(), 2), Group);

  Canvas here(22, 22);
  for (int i = 0; i < 18; i++) {
    const int thick = i < 3 || i > 15 ? 2 : 4;
    here.Rect(1 + i, 1 + i + i / 9, thick, thick - 1, {red, 2});
    here.Rect(18 - i, 1 + i, thick, thick - 1, {red, i < 9 ? 3 : 2});
  }
  AddCentred(writer, "map_here", here.ToImage(), Group);

  Canvas unknown(65, 55);
  unknown.Fill([&](int x, int y) {  // a smudge of graphite
    const float u = (float(x) - 32) / 30, v = (float(y) - 27) / 24, r = std::hypot(u, v);
    return Noise(float(x) / 5, float(y) / 5, 9) * 0.5f + Hash(x, y, 2) * 0.7f > 0.35f + r ? Paper(5) : Ink{};
  });
  for (int i = 0; i < 60; i++) {
    const float a = -Pi + float(i) / 60 * Pi * 1.45f;
    unknown.Rect(int(31 + 8 * std::cos(a)), int(19 + 8 * std::sin(a)), 4, 3, {ink, 1});
  }
  unknown.Rect(31, 27, 4, 8, {ink, 1});
  unknown.Rect(31, 39, 4, 4, {ink, 1});
  AddCentred(writer, "map_unknown", unknown.ToImage(), Group);
}

// The texture of water-colour, to be laid over washes of any colour.
void BarePaper(Engine::PackWriter& writer) {
  constexpr int side = 107, patch = 9;
  Canvas c(side, side);
  c.Fill([&](int x, int y) {
    const float dry = Noise(float(x) / patch, float(y) / patch, 41, side / patch);
    const bool bare = dry > 0.68f ? (x + y) % 2 == 0 : dry > 0.55f && x % 2 == 0 && y % 2 == 0;
    return bare ? Paper(1) : Ink{};
  });
  AddCentred(writer, "map_bare", c.ToImage(), "interface");
}

struct Way {
  const char* name;
  int w, h;
};
constexpr Way Ways[] = {{"home_desert", 190, 50},    {"desert_town", 60, 118},       {"desert_mine", 60, 88},
                        {"town_forest", 110, 50},    {"forest_plantation", 110, 50}, {"plantation_city", 110, 50},
                        {"mine_canyon", 110, 50},    {"canyon_bayou", 110, 50},      {"bayou_fort", 110, 50},
                        {"city_outskirts", 60, 118}, {"fort_outskirts", 60, 126}};

// The roads of the map: a dashed line, and a solid red one for roads that the player has ridden.
void Roads(Engine::PackWriter& writer) {
  for (const Way& way : Ways) {
    for (const bool ridden : {false, true}) {
      const int w = way.w / 2, h = way.h / 2;
      Canvas c(w, h);
      const bool level = w > h;
      const int length = level ? w : h, middle = (level ? h : w) / 2;
      for (int i = 1; i < length - 3; i++) {
        if (!ridden && i % 9 > 4) continue;
        const float t = float(i) / float(length);
        const int off = middle + int(std::lround(5 * std::sin(t * 2 * Pi) * std::sin(t * Pi)));
        const int thick = ridden ? 3 : 2;
        c.Rect(level ? i : off, level ? off : i, thick, thick,
               ridden ? Ink{Ramp("i.blood"), 2} : Ink{Ramp("leather"), 1});
      }
      AddCentred(writer, std::string(ridden ? "map_rid_" : "map_way_") + way.name, c.ToImage(), Group);
    }
  }
}

}  // namespace

void PaintTrailMap(Engine::PackWriter& writer) {
  WholeSheet(writer);
  Notes(writer);
  Marks(writer);
  BarePaper(writer);
  Roads(writer);
}

}  // namespace Forge
