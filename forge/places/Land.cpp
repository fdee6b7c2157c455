#include "forge/places/Land.h"

#include <algorithm>
#include <cmath>

#include "forge/places/PropModel.h"
#include "forge/town/Houses.h"

namespace Forge {

namespace {

constexpr float LampReach = 96;
constexpr Engine::Vec2 GroundSlant{1, 1.35f};  // circles of light on the ground are flattened
constexpr float Warm[] = {0.85f, 0.5f, 0.2f}, Pane[] = {1, 0.85f, 0.62f};

float GridNoise(int x, int y, int size, int seed) {
  const int nx = Land::Width / size, ny = Land::Height / size, i = x / size, j = y / size;
  const auto at = [&](int a, int b) { return Hash(a % nx, b % ny, seed); };
  const float u = Smoothstep(float(x % size) / float(size)), v = Smoothstep(float(y % size) / float(size));
  return std::lerp(std::lerp(at(i, j), at(i + 1, j), u), std::lerp(at(i, j + 1), at(i + 1, j + 1), u), v);
}

// Only what is painted in the ramps of lamps and fire shines in the dark.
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

// A house with its lit windows painted in the ramp of lamps, so that they shine.
Engine::Image NightHome(int style) {
  const Relief home = Home(style);
  Engine::Image image = home.ToImage();
  const Engine::Image glow = home.Glow();
  for (size_t i = 0; i < image.px.size(); i++) {
    if (glow.px[i].a > 60) image.px[i] = Shade(Mat::Lamp, glow.px[i].a > 150 ? 3 : 2);
  }
  return image;
}

}  // namespace

size_t Land::IndexOf(int x, int y) {
  return size_t(Wrap(y, Height) * Width + Wrap(x, Width));
}

// The coordinates are bent, since the grid of value noise is visible in large areas.
float Land::SoftNoise(int x, int y, int size, int seed) {
  const float turn = 2 * Pi / Height, across = 2 * Pi / Width;
  const float bend = 0.13f * float(size);
  const int u = x + int(bend * std::sin(3 * turn * float(y) + float(seed)));
  const int v = y + int(bend * std::sin(3 * across * float(x) + float(seed)));
  const auto layer = [&](int part) { return GridNoise(Wrap(u, Width), Wrap(v, Height), size / part, seed + part); };
  return 0.62f * layer(1) + 0.27f * layer(2) + 0.11f * layer(4);
}

void Land::SetLevels(int height, const std::function<int(int, int)>& level) {
  face = height;
  levels.resize(size_t(Width * Height));
  for (int y = 0; y < Height; y++) {
    for (int x = 0; x < Width; x++) levels[IndexOf(x, y)] = int8_t(level(x, y));
  }
  faces.resize(levels.size());
  for (int y = 0; y < Height; y++) {
    for (int x = 0; x < Width; x++) {
      if (Level(x, y + 1) < Level(x, y)) faces[IndexOf(x, y)] = int8_t(FaceOf(x, y));
    }
  }
}

// Towards the end of a cliff its height runs out: at full height it would end in a vertical cut.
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
  for (int y = 0; y < Height; y++) {
    for (int x = 0; x < Width; x++) {
      Spot spot{x, y, Level(x, y)};
      for (int k = 1; k <= face && !spot.belowEdge; k++) {
        const int above = Level(x, y - k) - spot.level;
        if (above <= 0) continue;
        if (k <= above * faces[IndexOf(x, y - k)]) spot.belowEdge = k;
        break;
      }
      spot.rim = face && !spot.belowEdge && (Level(x, y + 1) < spot.level || Level(x - 1, y) < spot.level);
      for (int k = 1; k <= face / 2 && !spot.belowEdge; k++)
        spot.shade |= Level(x - k, y - k / 2) > spot.level || Level(x, y - face - k / 2) > spot.level;
      const Ink own = ink(spot);
      image.px[IndexOf(x, y)] = Shade(own.ramp, std::clamp(own.step, 0, 4));
    }
  }
}

const Engine::Image& Land::ImageOf(std::string_view kind) {
  const auto found = imageCache.find(kind);
  if (found != imageCache.end()) return found->second;
  Engine::Image& made = imageCache[std::string(kind)];
  return made = kind.starts_with("home_") ? NightHome(kind.back() - '0') : PropImage(kind);
}

void Land::Add(std::string_view kind, int x, int y, bool mirrored) {
  things.push_back({&ImageOf(kind), x, y, mirrored});
  if (Lit(kind)) lamps.push_back({float(x), float(y) - 6});
}

void Land::Grow(const Growth& growth) {
  const size_t before = things.size();
  const auto free = [&](int x, int y) {
    return std::none_of(things.begin(), things.begin() + long(before), [&](const Object& t) {
      const int dx = std::abs(Wrap(x - t.x + Width / 2, Width) - Width / 2),
                dy = Wrap(t.y - y + Height / 2, Height) - Height / 2;
      return dx < t.image->w / 2 + 12 && dy > -44 && dy < t.image->h / 2 + 12;
    });
  };
  for (int j = 0; j < Height / growth.spacing; j++) {
    for (int i = 0; i < Width / growth.spacing; i++) {
      const auto chance = [&](int n) { return Hash(i, j, growth.seed + 10 * n); };
      const int x = int((float(i) + 0.9f * chance(1)) * float(growth.spacing)),
                y = int((float(j) + 0.9f * chance(2)) * float(growth.spacing));
      const float deep = (SoftNoise(x, y, growth.size, growth.seed) - growth.bare) / (0.8f - growth.bare);
      if (deep < 0.3f * chance(3) || (growth.where && !growth.where(x, y)) || !free(x, y)) continue;
      const float rank = std::clamp(1 - deep + 0.5f * chance(4) - 0.25f, 0.f, 0.999f);
      Add(growth.kinds[size_t(rank * float(growth.kinds.size()))], x, y, chance(5) < 0.5f);
    }
  }
}

// As wide as the foot of the prop, on the side away from the evening sun.
void Land::DrawShadow(const Object& thing) {
  const float half = 0.42f * float(thing.image->w) + 2, deep = std::min(10.f, 3 + 0.14f * half);
  for (int dy = -int(deep); dy <= int(deep); dy++) {
    for (int dx = -int(half); dx <= int(half); dx++) {
      if (std::hypot(float(dx) / half, float(dy) / deep) > 1) continue;
      Engine::Rgba& p = image.px[IndexOf(thing.x + dx + 4, thing.y + dy)];
      p = {uint8_t(p.r * 0.6f), uint8_t(p.g * 0.6f), uint8_t(p.b * 0.66f), 255};
    }
  }
}

void Land::Draw(const Object& thing) {
  const Engine::Image& own = *thing.image;
  const int foot = BottomRow(own);
  for (int row = 0; row < foot; row++) {
    for (int i = 0; i < own.w; i++) {
      const Engine::Rgba c = own.At(thing.mirrored ? own.w - 1 - i : i, row);
      if (c.a) image.px[IndexOf(thing.x - own.w / 2 + i, thing.y - foot + row)] = c;
    }
  }
}

float Land::LightAt(int x, int y) const {
  float sum = 0;
  for (const Vec2 lamp : lamps) {
    const float dx = std::abs(float(x) - lamp.x), dy = std::abs(float(y) - lamp.y);
    const Vec2 off = Vec2{std::min(dx, Width - dx), std::min(dy, Height - dy)} * GroundSlant;
    const float t = 1 - Length(off) / LampReach;
    if (t > 0) sum += t * t;
  }
  return std::round(std::min(sum, 1.2f) * 14) / 14;
}

Engine::Image Land::ToImage(const ColorGrade& grade) {
  std::stable_sort(things.begin(), things.end(), [](const Object& a, const Object& b) { return a.y < b.y; });
  for (const Object& thing : things) DrawShadow(thing);
  for (const Object& thing : things) Draw(thing);
  const float tint[] = {grade.r, grade.g, grade.b};
  for (int y = 0; y < Height; y++) {
    for (int x = 0; x < Width; x++) {
      Engine::Rgba& p = image.px[IndexOf(x, y)];
      const float light = grade.lamps * LightAt(x / 2 * 2, y / 2 * 2);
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
