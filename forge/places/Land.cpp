#include "forge/places/Land.h"

#include <algorithm>
#include <cmath>

#include "forge/places/Thing.h"
#include "forge/town/Houses.h"

namespace Forge {

namespace {

constexpr float LampReach = 96;
constexpr Engine::Vec2 Squashed{1, 1.35f};  // light on the ground, seen at a slant
constexpr float Warm[] = {0.85f, 0.5f, 0.2f}, Pane[] = {1, 0.85f, 0.62f};

int Wrapped(int v, int length) {
  return ((v % length) + length) % length;
}

float Soft(int x, int y, int size, int seed) {
  const int nx = Land::Wide / size, ny = Land::Deep / size, i = x / size, j = y / size;
  const auto at = [&](int a, int b) { return Scatter(a % nx, b % ny, seed); };
  const auto ease = [size](int t) {
    return float(t) / float(size) * float(t) / float(size) * (3 - 2 * float(t) / float(size));
  };
  const float u = ease(x % size), v = ease(y % size);
  return std::lerp(std::lerp(at(i, j), at(i + 1, j), u), std::lerp(at(i, j + 1), at(i + 1, j + 1), u), v);
}

// Whatever shines in the dark is painted with the colours of lamps.
bool Shines(Engine::Rgba c) {
  static const std::vector<Engine::Rgba> bright = [] {
    std::vector<Engine::Rgba> all;
    for (int step = 1; step < 5; step++) all.push_back(Shade(Mat::Lamp, step)), all.push_back(Shade(Mat::Fire, step));
    return all;
  }();
  return std::find(bright.begin(), bright.end(), c) != bright.end();
}

bool Lit(std::string_view kind) {
  for (const std::string_view lamp : {"lanternpost", "streetlamp", "campfire", "home", "signal"}) {
    if (kind.starts_with(lamp)) return true;
  }
  return false;
}

// A home by night: its lit panes take the colours of lamps.
Engine::Image NightHome(int style) {
  const Front home = Home(style);
  Engine::Image image = home.Picture();
  const Engine::Image glow = home.Glow();
  for (size_t i = 0; i < image.px.size(); i++) {
    if (glow.px[i].a > 60) image.px[i] = Shade(Mat::Lamp, glow.px[i].a > 150 ? 3 : 2);
  }
  return image;
}

}  // namespace

size_t Land::At(int x, int y) {
  return size_t(Wrapped(y, Deep) * Wide + Wrapped(x, Wide));
}

// Bent, or the grid beneath would show as upright and level edges.
float Land::Roll(int x, int y, int size, int seed) {
  const float turn = 2 * Pi / Deep, across = 2 * Pi / Wide;
  const float bend = 0.13f * float(size);
  const int u = x + int(bend * std::sin(3 * turn * float(y) + float(seed)));
  const int v = y + int(bend * std::sin(3 * across * float(x) + float(seed)));
  const auto layer = [&](int part) { return Soft(Wrapped(u, Wide), Wrapped(v, Deep), size / part, seed + part); };
  return 0.62f * layer(1) + 0.27f * layer(2) + 0.11f * layer(4);
}

void Land::Rise(int height, const std::function<int(int, int)>& level) {
  face = height;
  levels.resize(size_t(Wide * Deep));
  for (int y = 0; y < Deep; y++) {
    for (int x = 0; x < Wide; x++) levels[At(x, y)] = int8_t(level(x, y));
  }
  faces.resize(levels.size());
  for (int y = 0; y < Deep; y++) {
    for (int x = 0; x < Wide; x++) {
      if (Level(x, y + 1) < Level(x, y)) faces[At(x, y)] = int8_t(FaceOf(x, y));
    }
  }
}

// Where a ledge turns away its face runs out: at full height it would end in an upright cut.
int Land::FaceOf(int x, int y) const {
  const int own = Level(x, y), back = face / 2;
  int room = back;
  for (const int side : {-1, 1}) {
    int k = 0;
    while (k < room && Level(x + side * (k + 1), y - back) >= own) k++;
    room = k;
  }
  return Level(x, y - back) >= own ? std::min(face, 1 + 2 * room) : 1;
}

void Land::Paint(const std::function<Ink(const Spot&)>& ink) {
  for (int y = 0; y < Deep; y++) {
    for (int x = 0; x < Wide; x++) {
      Spot spot{x, y, Level(x, y)};
      for (int k = 1; k <= face && !spot.down; k++) {
        const int above = Level(x, y - k) - spot.level;
        if (above <= 0) continue;
        if (k <= above * faces[At(x, y - k)]) spot.down = k;
        break;
      }
      spot.rim = face && !spot.down && (Level(x, y + 1) < spot.level || Level(x - 1, y) < spot.level);
      for (int k = 1; k <= face / 2 && !spot.down; k++)
        spot.shade |= Level(x - k, y - k / 2) > spot.level || Level(x, y - face - k / 2) > spot.level;
      const Ink own = ink(spot);
      image.px[At(x, y)] = Shade(own.ramp, std::clamp(own.step, 0, 4));
    }
  }
}

const Engine::Image& Land::ImageOf(std::string_view kind) {
  const auto found = known.find(kind);
  if (found != known.end()) return found->second;
  Engine::Image& made = known[std::string(kind)];
  return made = kind.starts_with("home_") ? NightHome(kind.back() - '0') : PictureOf(kind);
}

void Land::Stand(std::string_view kind, int x, int y, bool turned) {
  things.push_back({&ImageOf(kind), x, y, turned});
  if (Lit(kind)) lamps.push_back({float(x), float(y) - 6});
}

void Land::Grow(const Growth& growth) {
  const size_t before = things.size();
  const auto free = [&](int x, int y) {
    return std::none_of(things.begin(), things.begin() + long(before), [&](const Thing& t) {
      const int dx = std::abs(Wrapped(x - t.x + Wide / 2, Wide) - Wide / 2),
                dy = Wrapped(t.y - y + Deep / 2, Deep) - Deep / 2;
      return dx < t.image->w / 2 + 12 && dy > -44 && dy < t.image->h / 2 + 12;
    });
  };
  for (int j = 0; j < Deep / growth.apart; j++) {
    for (int i = 0; i < Wide / growth.apart; i++) {
      const auto chance = [&](int n) { return Scatter(i, j, growth.seed + 10 * n); };
      const int x = int((float(i) + 0.9f * chance(1)) * float(growth.apart)),
                y = int((float(j) + 0.9f * chance(2)) * float(growth.apart));
      const float deep = (Roll(x, y, growth.size, growth.seed) - growth.from) / (0.8f - growth.from);
      if (deep < 0.3f * chance(3) || (growth.where && !growth.where(x, y)) || !free(x, y)) continue;
      const float rank = std::clamp(1 - deep + 0.5f * chance(4) - 0.25f, 0.f, 0.999f);
      Stand(growth.kinds[size_t(rank * float(growth.kinds.size()))], x, y, chance(5) < 0.5f);
    }
  }
}

// As wide as what touches the ground, and away from the evening sun.
void Land::Shadow(const Thing& thing) {
  const float half = 0.42f * float(thing.image->w) + 2, deep = std::min(10.f, 3 + 0.14f * half);
  for (int dy = -int(deep); dy <= int(deep); dy++) {
    for (int dx = -int(half); dx <= int(half); dx++) {
      if (std::hypot(float(dx) / half, float(dy) / deep) > 1) continue;
      Engine::Rgba& p = image.px[At(thing.x + dx + 4, thing.y + dy)];
      p = {uint8_t(p.r * 0.6f), uint8_t(p.g * 0.6f), uint8_t(p.b * 0.66f), 255};
    }
  }
}

void Land::Put(const Thing& thing) {
  const Engine::Image& own = *thing.image;
  const int foot = Bottom(own);
  for (int row = 0; row < foot; row++) {
    for (int i = 0; i < own.w; i++) {
      const Engine::Rgba c = own.At(thing.turned ? own.w - 1 - i : i, row);
      if (c.a) image.px[At(thing.x - own.w / 2 + i, thing.y - foot + row)] = c;
    }
  }
}

float Land::LightAt(int x, int y) const {
  float sum = 0;
  for (const Vec2 lamp : lamps) {
    const float dx = std::abs(float(x) - lamp.x), dy = std::abs(float(y) - lamp.y);
    const Vec2 off = Vec2{std::min(dx, Wide - dx), std::min(dy, Deep - dy)} * Squashed;
    const float t = 1 - Length(off) / LampReach;
    if (t > 0) sum += t * t;
  }
  return std::round(std::min(sum, 1.2f) * 14) / 14;
}

Engine::Image Land::Picture(const Dusk& dusk) {
  std::stable_sort(things.begin(), things.end(), [](const Thing& a, const Thing& b) { return a.y < b.y; });
  for (const Thing& thing : things) Shadow(thing);
  for (const Thing& thing : things) Put(thing);
  const float tint[] = {dusk.r, dusk.g, dusk.b};
  for (int y = 0; y < Deep; y++) {
    for (int x = 0; x < Wide; x++) {
      Engine::Rgba& p = image.px[At(x, y)];
      const float light = dusk.lamps * LightAt(x / 2 * 2, y / 2 * 2);
      const bool shines = Shines(p);
      const auto part = [&](uint8_t v, int i) {
        return uint8_t(std::min(255.f, float(v) * (shines ? Pane[i] : tint[i] + Warm[i] * light)));
      };
      p = {part(p.r, 0), part(p.g, 1), part(p.b, 2), 255};
    }
  }
  return std::move(image);
}

}  // namespace Forge
