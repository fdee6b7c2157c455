/*
 * Gives the land's painters repeatable noise, distance fields, rectangle covers and colour
 * conversion. Nothing here keeps state: the noise is hashed from coordinates alone, so equal input
 * gives equal output in whatever order pixels are painted.
 */
#include "view/land/Pixels.h"

#include <algorithm>
#include <cmath>

namespace Dravo::View {

uint32_t HashBits(uint32_t v) {
  v ^= v >> 13;
  // Multiplying carries bits only upwards, so the low bits stay poorly mixed. TileHash and
  // HashToShare therefore fold the high bits down before use.
  return v * 1540483477u;
}

uint32_t TileBits(uint32_t x, uint32_t y) {
  return HashBits((x * 73856093u) ^ (y * 19349663u));
}

int TileHash(uint32_t x, uint32_t y) {
  const uint32_t bits = TileBits(x, y);
  return int((bits ^ (bits >> 15)) & 0x7FFFFFFF);
}

float TileShare(uint32_t x, uint32_t y) {
  return HashToShare(TileBits(x, y));
}

float HashToShare(uint32_t bits) {
  // One of 1024 steps, and 1 itself can occur: scaled to an index it needs a clamp.
  return float((bits ^ (bits >> 15)) & 1023) / 1023;
}

float SoftNoise(float x, float y) {
  // Floor, not a cast, keeps cells even below zero: -0.25 lies in cell -1 at 0.75.
  const float fx = std::floor(x), fy = std::floor(y);
  const auto corner = [](int a, int b) { return TileShare(7 * uint32_t(a) + 13, 11 * uint32_t(b) + 5); };
  // Flat at both ends, so no crease shows between cells: 0.25 becomes about 0.16.
  const auto ease = [](float f) { return std::clamp(f * f * (3 - 2 * f), 0.f, 1.f); };
  const int i = int(fx), j = int(fy);
  const float sx = ease(x - fx), sy = ease(y - fy);
  const float low = corner(i, j) + (corner(i + 1, j) - corner(i, j)) * sx;
  const float high = corner(i, j + 1) + (corner(i + 1, j + 1) - corner(i, j + 1)) * sx;
  return low + (high - low) * sy;
}

float Grain(int x, int y, int seed) {
  uint32_t h = uint32_t(x) * 374761393u + uint32_t(y) * 668265263u + uint32_t(seed) * 2147483u;
  h ^= h >> 13;
  h *= 1274126177u;
  return float((h ^ (h >> 16)) & 1023) / 1023;
}

static std::vector<float> DistanceTo(bool value, const std::vector<uint8_t>& grid, int w, int h) {
  std::vector<float> d(grid.size());
  // If no pixel has the wanted value, 9999 remains everywhere.
  for (size_t i = 0; i < grid.size(); i++) d[i] = bool(grid[i]) == value ? 0 : 9999;
  const auto lower = [&](int x, int y, int dx, int dy, float step) {
    if (x + dx < 0 || x + dx >= w || y + dy < 0 || y + dy >= h) return;
    float& here = d[size_t(y * w + x)];
    here = std::min(here, d[size_t((y + dy) * w + x + dx)] + step);
  };
  // The first pass carries distances up and to the right, the second back; together they reach
  // every pixel. Steps are straight or diagonal, so 3 across and 1 up gives 3.41, not 3.16.
  for (int pass = 0; pass < 2; pass++) {
    const int s = pass ? 1 : -1;
    for (int i = 0; i < w * h; i++) {
      const int k = pass ? w * h - 1 - i : i, x = k % w, y = k / w;
      lower(x, y, s, 0, 1);
      lower(x, y, 0, s, 1);
      lower(x, y, -1, s, 1.414f);
      lower(x, y, 1, s, 1.414f);
    }
  }
  return d;
}

std::vector<float> DistanceToMarked(const std::vector<uint8_t>& marked, int w, int h) {
  return DistanceTo(true, marked, w, h);
}

std::vector<float> DistanceToUnmarked(const std::vector<uint8_t>& marked, int w, int h) {
  return DistanceTo(false, marked, w, h);
}

// Runs along the rows, each joined with an equal one below it.
std::vector<Engine::Rect> CoverTiles(int w, int h, const std::function<bool(int, int)>& wanted, Engine::Vec2 corner) {
  std::vector<Engine::Rect> all;
  size_t below = 0;  // where the rectangles that reach the row below begin
  for (int y = 0; y < h; y++) {
    const size_t first = all.size();
    const float top = corner.y + float(y);
    for (int x = 0; x < w;) {
      const int from = x;
      while (x < w && wanted(x, y)) x++;
      if (x == from) {
        x++;
        continue;
      }
      const Engine::Rect run{corner.x + float(from), top, float(x - from), 1};
      // Only rectangles from earlier rows that end exactly where this row begins can grow. Runs at
      // x 2 to 4 in two rows and 2 to 5 in the third give two rectangles.
      const auto same = std::find_if(all.begin() + long(below), all.begin() + long(first), [&](const Engine::Rect& r) {
        return r.x == run.x && r.w == run.w && r.Top() == top;
      });
      if (same == all.begin() + long(first)) {
        all.push_back(run);
      } else {
        same->h++;
      }
    }
    while (below < all.size() && all[below].Top() <= top) below++;
  }
  return all;
}

Engine::Rgba Bytes(Rgb c, float alpha) {
  // Clamps first, as converting a float that does not fit a byte is undefined.
  const auto byte = [](float v) { return uint8_t(std::nearbyint(std::clamp(v, 0.f, 1.f) * 255)); };
  return {byte(c.r), byte(c.g), byte(c.b), byte(alpha)};
}

}  // namespace Dravo::View
