#include "forge/places/ArenaFloor.h"

#include <algorithm>
#include <cmath>

#include "forge/places/Tile.h"

namespace Forge {

namespace {

constexpr float PatternOffset = 4096;  // added to coordinates, so that they are never negative

}  // namespace

void ArenaFloor::Blend(int x, int y, Ink ink, float strength) {
  if (x < 0 || y < 0 || x >= image.w || y >= image.h || !ink.Opaque()) return;
  Blend(x, y, Shade(ink.ramp, std::clamp(ink.step, 0, 4)), strength);
}

void ArenaFloor::Blend(int x, int y, Engine::Rgba c, float strength) {
  if (strength <= 0) return;
  Engine::Rgba& p = image.At(x, y);
  const float below = float(p.a) / 255 * (1 - strength), all = strength + below;
  const auto mix = [&](uint8_t from, uint8_t to) {
    return uint8_t((float(from) * below + float(to) * strength) / all + 0.5f);
  };
  p = {mix(p.r, c.r), mix(p.g, c.g), mix(p.b, c.b), uint8_t(all * 255 + 0.5f)};
}

float ArenaFloor::WallProximity(Vec2 p) const {
  const float x = std::abs(p.x) / Half().x, y = std::abs(p.y) / Half().y;
  return std::pow(std::pow(x, 3.f) + std::pow(y, 3.f), 1 / 3.f);
}

void ArenaFloor::Paint(float strength, const std::function<Ink(Vec2)>& ink) {
  for (int y = 0; y < image.h; y++) {
    for (int x = 0; x < image.w; x++) Blend(x, y, ink(Vec2{float(x) + 0.5f, float(y) + 0.5f} - Half()), strength);
  }
}

// The alpha changes in steps with grainy borders.
void ArenaFloor::Tint(Ink ink, const std::function<float(Vec2)>& strength) {
  constexpr float steps = 24;
  for (int y = 0; y < image.h; y++) {
    for (int x = 0; x < image.w; x++) {
      const float s = strength(Vec2{float(x) + 0.5f, float(y) + 0.5f} - Half());
      Blend(x, y, ink, std::floor(s * steps + Hash(x / 2, y, 31)) / steps);
    }
  }
}

void ArenaFloor::Draw(Vec2 at, const Canvas& small, float strength) {
  const int left = int(std::round(Half().x + at.x)) - small.w / 2, top = int(std::round(Half().y + at.y)) - small.h / 2;
  for (int y = 0; y < small.h; y++) {
    for (int x = 0; x < small.w; x++) Blend(left + x, top + y, small.Get(x, y), strength);
  }
}

void ArenaFloor::Bury(int ground) {
  const auto lies = [&](const Engine::Image& in, int x, int y) {
    return x >= 0 && y >= 0 && x < in.w && y < in.h && in.At(x, y).a > 110;  // tints are not solid
  };
  const Engine::Image whole = image;
  for (int y = 0; y < image.h; y++) {
    for (int x = 0; x < image.w; x++) {
      const bool rim =
          !lies(whole, x - 3, y) || !lies(whole, x + 3, y) || !lies(whole, x, y - 3) || !lies(whole, x, y + 3);
      const Vec2 p{float(x), float(y)};
      if (CloudNoise(p, 15, 41) + 0.12f * BlockNoise(p, 2, 2, 42) < (rim ? 0.37f : 0.29f)) image.At(x, y) = {};
    }
  }
  const Engine::Image left = image;
  for (int y = 0; y < image.h; y++) {
    for (int x = 0; x < image.w; x++) {
      if (lies(left, x, y)) {
        if (!lies(left, x - 1, y - 1)) Blend(x, y, Ink{ground, 4}, 0.3f);
      } else if (lies(left, x - 1, y - 1)) {
        Blend(x, y, Ink{ground, 0}, 0.6f);
      }
    }
  }
}

void ArenaFloor::Weather() {
  constexpr uint8_t soft = 72;  // the alpha of tints, which stay
  constexpr int edge = 3;
  const Engine::Image whole = image;
  const auto made = [&](int x, int y) {
    return x >= 0 && y >= 0 && x < whole.w && y < whole.h && whole.At(x, y).a > soft;
  };
  for (int y = 0; y < image.h; y++) {
    for (int x = 0; x < image.w; x++) {
      if (!made(x, y)) continue;
      const bool rim = !made(x - edge, y) || !made(x + edge, y) || !made(x, y - edge) || !made(x, y + edge);
      const Vec2 p{float(x), float(y)}, drift{p.x * 0.6f, p.y};  // stretches the noise from side to side
      const float left =
          0.35f * CloudNoise(drift, 40, 43) + 0.45f * CloudNoise(drift, 7, 44) + 0.2f * BlockNoise(p, 2, 1, 45);
      const float lost = rim ? 0.41f : 0.31f;
      const bool thin = left < lost + 0.07f || BlockNoise(p, 2, 1, 46) < 0.22f;
      uint8_t& strength = image.At(x, y).a;
      strength = left < lost ? 0 : uint8_t(float(strength) * (thin ? 0.5f : 0.85f));
    }
  }
}

void ArenaFloor::Merge(const ArenaFloor& made) {
  constexpr float walls = 0.62f;  // how near to the walls a layer has its full strength
  for (int y = 0; y < image.h; y++) {
    for (int x = 0; x < image.w; x++) {
      const float out = std::min(1.f, WallProximity(Vec2{float(x), float(y)} - Half()) / walls);
      const Engine::Rgba c = made.image.At(x, y);
      Blend(x, y, c, float(c.a) / 255 * (0.55f + 0.45f * out));
    }
  }
}

float DistanceToLines(const std::vector<TaperedLine>& limbs, Vec2 p) {
  float least = 1e6f;
  for (const TaperedLine& l : limbs) {
    const Vec2 way = l.to - l.from, off = p - l.from;
    const float t = std::clamp(Dot(off, way) / std::max(1e-3f, Dot(way, way)), 0.f, 1.f);
    least = std::min(least, Length(off - way * t) - (l.wide + (l.narrow - l.wide) * t));
  }
  return least;
}

float DistanceToPolygon(const std::vector<Vec2>& corners, Vec2 p) {
  float least = 1e6f;
  bool in = false;
  for (size_t i = 0, j = corners.size() - 1; i < corners.size(); j = i++) {
    const Vec2 a = corners[i], b = corners[j], way = b - a, off = p - a;
    least = std::min(least, Length(off - way * std::clamp(Dot(off, way) / std::max(1e-3f, Dot(way, way)), 0.f, 1.f)));
    if ((a.y > p.y) != (b.y > p.y) && p.x < way.x * (p.y - a.y) / way.y + a.x) in = !in;
  }
  return in ? -least : least;
}

std::vector<Vec2> Star(int points, float in, float out, float turn) {
  std::vector<Vec2> corners;
  for (int i = 0; i < 2 * points; i++) {
    corners.push_back(Rotated({0, i % 2 ? -in : -out}, turn + float(i) * Pi / float(points)));
  }
  return corners;
}

Vec2 Rotated(Vec2 p, float radians) {
  const float c = std::cos(radians), s = std::sin(radians);
  return {p.x * c - p.y * s, p.x * s + p.y * c};
}

float Angle(Vec2 p) {
  return std::atan2(p.y, p.x);
}

float DistanceToSpoke(Vec2 p, int n, float turn) {
  return std::abs(Length(p) * std::sin(std::remainder(Angle(p) - turn, 2 * Pi / float(n))));
}

bool ArenaFloor::InPool(Vec2 p) const {
  return std::any_of(pools.begin(), pools.end(), [&](const auto& pool) {
    const auto& [at, half] = pool;
    return Length({(p.x - at.x) / half.x, (p.y - at.y) / half.y}) < 1.4f;
  });
}

Path::Path(const ArenaFloor& stage, const std::vector<Vec2>& through, float reach)
    : half(stage.Half()), places(size_t(4 * half.x * half.y)) {
  const int n = int(through.size()), wide = int(2 * half.x), deep = int(2 * half.y);
  const auto point = [&](int i) { return through[size_t(std::clamp(i, 0, n - 1))]; };
  Vec2 last = through[0];
  for (int i = 0; i < n - 1; i++) {
    const Vec2 a = point(i - 1), b = point(i), c = point(i + 1), d = point(i + 2);
    const int steps = std::max(1, int(Length(c - b) / 5));
    for (int k = 1; k <= steps; k++) {
      const float t = float(k) / float(steps);
      const Vec2 next =
          0.5f * (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * (t * t) + (3 * b - a - 3 * c + d) * (t * t * t));
      const Vec2 way = next - last;
      const float size = std::max(1e-3f, Length(way));
      const Vec2 low = half + Vec2{std::min(last.x, next.x) - reach, std::min(last.y, next.y) - reach};
      const Vec2 high = half + Vec2{std::max(last.x, next.x) + reach, std::max(last.y, next.y) + reach};
      for (int y = std::max(0, int(low.y)); y < std::min(deep, int(high.y) + 1); y++) {
        for (int x = std::max(0, int(low.x)); x < std::min(wide, int(high.x) + 1); x++) {
          const Vec2 off = Vec2{float(x) + 0.5f, float(y) + 0.5f} - half - last;
          const float s = std::clamp(Dot(off, way) / size, 0.f, size), d2 = Length(off - way * (s / size));
          Position& place = places[size_t(y * wide + x)];
          if (d2 < std::abs(place.offset)) place = {length + s, way.x * off.y - way.y * off.x < 0 ? -d2 : d2};
        }
      }
      length += size;
      last = next;
    }
  }
}

const Path::Position& Path::At(Vec2 p) const {
  static const Position nowhere;
  const int x = int(std::floor(p.x + half.x)), y = int(std::floor(p.y + half.y));
  return x < 0 || y < 0 || float(x) >= 2 * half.x || float(y) >= 2 * half.y ? nowhere
                                                                            : places[size_t(y * int(2 * half.x) + x)];
}

float BlockNoise(Vec2 p, int wide, int deep, int seed) {
  return Hash(int(p.x + PatternOffset) / wide, int(p.y + PatternOffset) / deep, seed);
}

float CloudNoise(Vec2 p, float size, int seed) {
  return Noise((p.x + PatternOffset) / size, (p.y + PatternOffset) / size, seed);
}

bool WornAway(Vec2 p, float share, int seed) {
  return CloudNoise(p, 9, seed) * 0.7f + BlockNoise(p, 2, 2, seed + 1) * 0.3f < share;
}

bool HoofPrint(Vec2 p) {
  constexpr float box = 17, loose = 7;
  const int i = int((p.x + PatternOffset) / box), j = int((p.y + PatternOffset) / box);
  const Vec2 at{(float(i) + 0.5f) * box - PatternOffset + loose * (Hash(i, j, 5) - 0.5f),
                (float(j) + 0.5f) * box - PatternOffset + loose * (Hash(i, j, 6) - 0.5f)};
  const Vec2 q = Rotated(p - at, -Angle(at) + 0.9f * (Hash(i, j, 7) - 0.5f));
  return Hash(i, j, 8) < 0.75f && Near(Length(q), 3.6f, 1.2f) && (q.y > -1.8f || std::abs(q.x) > 2.6f);
}

Ink ShallowWater(Vec2 p, Vec2 middle, const std::function<float(Vec2)>& out, int ground, int deep, int seed) {
  const auto depth = [&](Vec2 at) { return -out(at) - 0.16f * (CloudNoise(at, 6, seed + 3) - 0.5f); };
  const auto in = [&](float x, float y) { return depth(p + Vec2{x, y}) > 0; };
  const Slab stone = SlabAt(p, 8, seed);
  const float size = 1.6f + 1.6f * Hash(stone.id, 1, seed);
  if (Hash(stone.id, 2, seed) < 0.5f && Near(depth(p - stone.from), 0, 0.12f)) {
    if (Length(stone.from) < size) return Ink{ground, stone.from.x + stone.from.y < 0 ? 3 : 1};
    if (Length(stone.from - Vec2{1, 1}) < size) return Ink{deep, 1};
  }
  if (!in(0, 0)) return in(0, 2) ? Ink{ground, 0} : in(0, -4) || in(4, 0) || in(-4, 0) ? Ink{ground, 1} : Ink{};
  if (!in(0, -2)) return Ink{deep, 1};
  const Vec2 glint = p - middle + Vec2{5, 3};
  if ((Near(glint.y, 0, 1) && Near(glint.x, 0, 5)) || (Near(glint.y, 2.5f, 0.6f) && Near(glint.x, 4, 3)))
    return Ink{ground, 4};
  const float sky = CloudNoise({p.x / 4, p.y}, 5, seed + 2);
  return sky > 0.66f ? Ink{deep, 3} : sky > 0.5f ? Ink{ground, 0} : Ink{deep, 2};
}

Ink CartRut(const Path::Position& at, int ramp) {
  constexpr float gauge = 15, wide = 3;
  const float off = std::abs(at.offset) - gauge + Noise(at.along / 30 + 9, 0, 4);
  if (!Near(off, 0, wide) || Noise(at.along / 22 + 9, at.offset < 0 ? 0.f : 5.f, 3) < 0.16f) return {};
  return {ramp, off > wide - 1.6f ? 3 : Repeat(at.along, 7) < 1.5f ? 1 : 0};
}

void AddCrack(std::vector<TaperedLine>& cracks, Vec2 from, float way, float far, float wide, int seed) {
  const int n = std::max(2, int(far / 26));
  Vec2 last = from;
  for (int k = 1; k <= n; k++) {
    const Vec2 next = last + Rotated({far / float(n), (Hash(k, seed, 5) - 0.5f) * 34}, way);
    cracks.push_back({last, next, wide * float(n - k + 1) / float(n), wide * float(n - k) / float(n)});
    last = next;
  }
}

Slab SlabAt(Vec2 p, float size, int seed) {
  const int i = int(std::floor((p.x + PatternOffset) / size)), j = int(std::floor((p.y + PatternOffset) / size));
  float nearest = 1e6f, next = 1e6f;
  Slab plate{};
  for (int k = 0; k < 9; k++) {
    const int a = i - 1 + k % 3, b = j - 1 + k / 3;
    const Vec2 middle{(float(a) + 0.15f + 0.7f * Hash(a, b, seed)) * size - PatternOffset,
                      (float(b) + 0.15f + 0.7f * Hash(a, b, seed + 1)) * size - PatternOffset};
    const float d = Length(p - middle);
    if (d < nearest) {
      next = nearest, nearest = d;
      plate.from = p - middle, plate.id = a * 97 + b;
    } else {
      next = std::min(next, d);
    }
  }
  plate.border = next - nearest;
  return plate;
}

int HandLaidStone(Vec2 p, int seed) {
  constexpr float size = 10, lost = 0.13f;
  const Slab stone = SlabAt(p, size, seed);
  if (stone.border < 1.6f || Hash(stone.id, 1, seed) < lost) return -1;
  const int own = 1 + (Hash(stone.id, 2, seed) < 0.4f);
  return stone.border > 4 ? own : stone.from.x + stone.from.y < 0 ? own + 1 : own - 1;
}

}  // namespace Forge
