#include "forge/Numbers.h"

#include <cmath>
#include <cstdint>

namespace Forge {

float Hash(int x, int y, int seed) {
  uint32_t n = uint32_t(x) * 374761393u + uint32_t(y) * 668265263u + uint32_t(seed) * 2147483647u;
  n = (n ^ (n >> 13)) * 1274126177u;
  n ^= n >> 16;
  n *= 2246822519u;
  return float((n ^ (n >> 13)) & 1023) / 1023;
}

float Noise(float x, float y, int seed, int wrap) {
  const float fx = std::floor(x), fy = std::floor(y);
  const int i = int(fx), j = int(fy);
  const auto at = [&](int a, int b) { return Hash(Wrap(a, wrap), Wrap(b, wrap), seed); };
  const float u = Smoothstep(x - fx), v = Smoothstep(y - fy);
  const float a = at(i, j) + (at(i + 1, j) - at(i, j)) * u, b = at(i, j + 1) + (at(i + 1, j + 1) - at(i, j + 1)) * u;
  return a + (b - a) * v;
}

int Bayer(int x, int y) {
  constexpr int order[4][4] = {{0, 8, 2, 10}, {12, 4, 14, 6}, {3, 11, 1, 9}, {15, 7, 13, 5}};
  return order[y & 3][x & 3];
}

float Dither(int x, int y) {
  return (float(Bayer(x, y)) + 0.5f) / 16 - 0.5f;
}

}  // namespace Forge
