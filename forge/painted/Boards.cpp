#include "forge/painted/Boards.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "forge/painted/Landscape.h"

namespace Forge {

namespace {

// The shades of wood, from the gap between two boards to the light on an edge.
using Tones = std::array<uint32_t, 7>;
constexpr Tones Gloom{0x0A0504, 0x130A07, 0x190E09, 0x1F120C, 0x25160E, 0x2C1B11, 0x352115};
constexpr Tones Oiled{0x140A06, 0x24140C, 0x2E1A10, 0x372114, 0x412818, 0x4D311D, 0x5E3D24};

// Wood grain, which tiles after `wrap` units of u.
float Fibres(float u, float v, int seed, int wrap) {
  const float line = std::floor(v), t = v - line;
  const auto at = [&](float l) { return Noise(u, 0, seed + 31 * int(l), wrap); };
  return at(line) + (at(line + 1) - at(line)) * t;
}

// Level boards, each `high` pixels high, that tile after w x h pixels. There are nails where two boards meet.
struct Boards {
  int w, h, high, seed;

  float Tone(int x, int y) const {
    const int board = y / high, in = y % high;
    if (in == 0) return 0;
    const float own = Hash(board, 0, seed), u = float(x) / float(w);
    // The grain, which bends around knots
    const float knotX = float(w) * (0.15f + 0.7f * Hash(board, 1, seed)), knotY = float(high) * (0.3f + 0.4f * own);
    const float dx = (float(x) - knotX) / 9, dy = (float(in) - knotY) / 4, knot = std::exp(-(dx * dx + dy * dy) / 2);
    const float bend = 5 * knot * (dy < 0 ? -1.f : 1.f);
    const float fibre = Fibres(u * 9, (float(in) + bend) / 1.7f + 40 * float(board), seed, 9);
    const float cloud = Fibres(u * 5, float(in) / 9 + 10 * float(board), seed + 1, 5);
    float tone =
        2.6f + 1.3f * own + 1.9f * (fibre - 0.5f) + 1.2f * (cloud - 0.5f) - 1.6f * (knot > 0.75f) + 0.5f * Dither(x, y);
    if (in == 1) tone += 1.1f;
    if (in == high - 1) tone -= 1.2f;
    const int end = int(float(w) * Hash(board, 2, seed)), off = std::abs(x - end);
    if (off == 0) return 0.4f;
    if ((off == 4 || off == 5) && (in == 5 || in == high - 6)) return off == 4 ? 0.5f : 1;
    return std::clamp(tone, 1.f, 6.f);
  }
};

}  // namespace

Engine::Image Wall() {
  const Boards boards{320, 176, 44, 3};
  Engine::Image wall(boards.w, boards.h);
  for (int y = 0; y < wall.h; y++) {
    for (int x = 0; x < wall.w; x++) wall.At(x, y) = Hex(Gloom[size_t(boards.Tone(x, y))]);
  }
  return wall;
}

Engine::Image Sign() {
  constexpr int rim = BoardsBorder;
  const Boards boards{256, 96, 32, 11};
  const int iron = Ramp("iron"), brass = Ramp("brass");
  Engine::Image sign(boards.w + 2 * rim, boards.h + 2 * rim);
  for (int y = 0; y < sign.h; y++) {
    for (int x = 0; x < sign.w; x++) {
      const int left = std::min(x, sign.w - 1 - x), top = std::min(y, sign.h - 1 - y), in = std::min(left, top);
      const bool lit = left < top ? x < sign.w / 2 : y < sign.h / 2;
      if (left + top < 3) continue;
      const float tone = boards.Tone((x - rim + boards.w) % boards.w, (y - rim + boards.h) % boards.h);
      float shade = tone;
      if (in < 9) {  // a frame of thicker wood, with its fibres along it
        const int along = left < top ? y : x;
        shade = 3.4f + 2 * (Noise(float(along) / 13, float(in), 5) - 0.5f) + (lit ? 0.8f : -0.9f);
        if (in == 1) shade = lit ? 6 : 3;
        if (in == 8) shade = lit ? 1 : 5;
        if (in == 0) shade = 0;
      } else if (in < 12 && lit) {
        shade = std::max(tone - 1.5f, 0.f);  // in its shadow
      }
      sign.At(x, y) = Hex(Oiled[size_t(std::clamp(shade, 0.f, 6.f))]);
      const float bolt = std::hypot(float(left) - 5, float(top) - 5);
      if (bolt < 3.2f) {
        const int step = bolt > 2.4f ? 0 : left + top < 9 ? 4 : left + top > 11 ? 1 : 2;
        sign.At(x, y) = Shade(bolt > 2.4f ? iron : brass, step);
      }
    }
  }
  return sign;
}

Engine::Image Tack() {
  const int brass = Ramp("brass");
  Engine::Image tack(8, 9);
  for (int y = 0; y < tack.h; y++) {
    for (int x = 0; x < tack.w; x++) {
      const float u = float(x) - 3, v = float(y) - 3, r = std::hypot(u, v);
      if (r < 3.4f) {
        tack.At(x, y) = Shade(brass, r > 2.6f ? 0 : u + v < -1 ? 4 : u + v < 1 ? 3 : 2);
      } else if (std::hypot(u - 1, v - 2) < 3.4f) {
        tack.At(x, y) = {60, 36, 20, 110};  // its shadow
      }
    }
  }
  return tack;
}

Engine::Image Chain() {
  const int iron = Ramp("iron");
  Engine::Image chain(9, 16);
  const auto put = [&](int x, int y, int step) { chain.At(x, (y + chain.h) % chain.h) = Shade(iron, step); };
  for (int y = 0; y < 10; y++) {  // a link from the front
    const bool end = y == 0 || y == 9;
    for (int x = end ? 2 : 1; x < (end ? 7 : 8); x++) {
      if (end || x < 3 || x > 5) put(x, y, x == 1 || y == 0 ? 4 : x > 5 || y == 9 ? 1 : 2);
    }
  }
  for (int y = 7; y < 19; y++) {  // and one from its edge, through both neighbours
    for (int x = 3; x < 6; x++) put(x, y, x == 3 ? 3 : x == 4 ? 2 : 0);
  }
  return chain;
}

}  // namespace Forge
