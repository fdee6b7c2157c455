#include "forge/places/Tile.h"

#include <algorithm>
#include <cmath>

namespace Forge {

float TileNoise(float x, float y, int cellW, int cellH, int seed) {
  const int across = 32 / cellW, down = 32 / cellH;
  const float u = x / float(cellW), v = y / float(cellH), fu = std::floor(u), fv = std::floor(v);
  const auto at = [&](int i, int j) { return Hash(Wrap(i, across), Wrap(j, down), seed); };
  const int i = int(fu), j = int(fv);
  const float s = Smoothstep(u - fu), a = at(i, j) + (at(i + 1, j) - at(i, j)) * s;
  const float b = at(i, j + 1) + (at(i + 1, j + 1) - at(i, j + 1)) * s;
  return a + (b - a) * Smoothstep(v - fv);
}

float EdgeFade(int x, int y, float width) {
  const float fx = float(x), fy = float(y);
  return Smoothstep(std::clamp(std::min({fx + 0.5f, 31.5f - fx, fy + 0.5f, 31.5f - fy}) / width, 0.f, 1.f));
}

VoronoiCell Voronoi(int x, int y, int across, int down, int seed, float scatter) {
  const float cellW = 32.f / float(across), cellH = 32.f / float(down);
  const int i = int(std::floor(float(x) / cellW)), j = int(std::floor(float(y) / cellH));
  float nearest = 1e9f, next = 1e9f;
  VoronoiCell cell{};
  for (int b = j - 2; b <= j + 2; b++) {
    for (int a = i - 2; a <= i + 2; a++) {
      const int wa = Wrap(a, across), wb = Wrap(b, down);
      const float dx = float(x) - (float(a) + 0.5f + scatter * (Hash(wa, wb, seed) - 0.5f)) * cellW;
      const float dy =
          (float(y) - (float(b) + 0.5f + scatter * (Hash(wa, wb, seed + 1) - 0.5f)) * cellH) * cellW / cellH;
      const float d = dx * dx + dy * dy;
      if (d < nearest) {
        next = nearest;
        nearest = d;
        cell = {wb * across + wa, dx, dy, 0};
      } else {
        next = std::min(next, d);
      }
    }
  }
  cell.border = std::sqrt(next) - std::sqrt(nearest);
  return cell;
}

Stone Masonry(int x, int y, const std::vector<int>& rows, int width, int scatter, int seed) {
  int row = 0, top = 0;
  while (row + 1 < int(rows.size()) && y >= top + rows[size_t(row)]) top += rows[size_t(row++)];
  const int n = 32 / width, shift = (row & 1 ? width / 2 : 0) + int(Hash(row, 7, seed) * float(scatter));
  int stone = 0, from = -99, to = 99;
  for (int turn = -1; turn <= 1; turn++) {
    for (int i = 0; i < n; i++) {
      const int edge =
          i * width + shift + 32 * turn + (scatter ? int(Hash(row, i, seed + 1) * float(scatter)) - scatter / 2 : 0);
      if (edge <= x && edge > from) {
        from = edge;
        stone = i;
      }
      if (edge > x) to = std::min(to, edge);
    }
  }
  return {row * 16 + stone, x - from, to - 1 - x, y - top, top + rows[size_t(row)] - 1 - y};
}

int Grain(int x, int y, int seed, float light, float dark) {
  const float a = Hash(x, y, seed);
  return a < light ? 3 : a > 1 - dark ? 1 : 2;
}

int Pebbles(int x, int y, int n, int seed, int widest, int step) {
  for (int i = 0; i < n; i++) {
    const int left = 3 + int(Hash(i, 1, seed) * 23), top = 4 + int(Hash(i, 2, seed) * 22), width = 2 + i % widest;
    if (y == top && x >= left && x < left + width) return 4;
    if (y == top + 1 && x >= left - (width > 2) && x < left + width) return 3;
    if (y == top + 2 && x >= left && x <= left + width) return 0;
  }
  return step;
}

int Footprints(int x, int y, int n, int seed, bool hoof, int step) {
  for (int i = 0; i < n; i++) {
    const int cx = 6 + i * 20 / std::max(1, n - 1) + int(Hash(i, 1, seed) * 3), cy = 24 - i * 16 / n + (i & 1) * 5;
    const int dx = x - cx, dy = y - cy;
    if (hoof) {
      // A bow, open at the heel; half of them blown away.
      const float r = std::hypot(float(dx), float(dy) * 1.2f);
      if (r > 1.4f && r < 2.9f && dy < 2 && Hash(dx + 9, i, seed) > 0.25f) return 1;
    } else {
      if (dx * dx + (dy - 1) * (dy - 1) <= 1) return 1;
      if (dy == -2 && (dx == -2 || dx == 0 || dx == 2)) return 1;
    }
  }
  return step;
}

}  // namespace Forge
