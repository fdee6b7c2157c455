// Healing, ghosts, spawning, the phases of a boss. Their middle is empty, so that the person who stands there can be
// seen.
#include <cmath>

#include "forge/effects/EffectCanvas.h"
#include "forge/effects/EffectMarks.h"

namespace Forge {

namespace {

// A star with four long points.
void Twinkle(EffectCanvas& c, float x, float y, int arm, Ink heart, Ink points) {
  for (int k = 1; k <= arm; k++) {
    const Ink ink = k == arm && arm > 1 ? points : heart;
    c.Set(x + float(k), y, ink);
    c.Set(x - float(k), y, ink);
    c.Set(x, y + float(k), ink);
    c.Set(x, y - float(k), ink);
  }
  c.Set(x, y, heart);
}

}  // namespace

void Powers(Engine::PackWriter& writer) {
  const int gold = Ramp("i.gold"), heal = Ramp("i.poison");

  // Two bands of light that spiral up around the body; they are darker behind it.
  AddAnimation(writer, {"fx_heal", 6, 24, 32}, [&](EffectCanvas& c, int i) {
    const float head = 6 + float(i) * 6.2f, tail = std::max(0.f, head - 13 - float(i));
    for (int band = 0; band < 2; band++) {
      for (float up = tail; up < std::min(head, 31.f); up += 0.34f) {
        const float a = up * 0.3f + float(band) * Pi + float(i) * 0.5f, along = (up - tail) / (head - tail),
                    x = 12 + std::cos(a) * (9.6f - 0.08f * up), y = 30 - up + std::sin(a) * 2.4f;
        const bool behind = std::sin(a) < 0;
        if (along < 0.35f && int(up * 2) % 3 == 0) continue;
        c.Set(x, y, {heal, behind ? 1 : along > 0.8f ? 4 : along > 0.4f ? 3 : 2});
        if (!behind && along > 0.45f) c.Set(x, y + 1, {heal, along > 0.75f ? 3 : 2});
      }
    }
    for (int k = 0; k < 7; k++) {
      const float born = Hash(k, 1, 3) * 3.4f, age = float(i) - born;
      if (age < 0 || age > 2.6f) continue;
      Twinkle(c, 3 + 18 * Hash(k, 2, 3), 26 - 18 * Hash(k, 3, 3) - age * 3,
              age < 0.7f   ? 1
              : age < 1.7f ? 2
                           : 0,
              {heal, 4}, {heal, 3});
    }
  });

  // A white flash, golden rays, a ring that bursts, and glitter that falls.
  AddAnimation(writer, {"fx_phase", 8, 48, 56, DisplaySize::Double}, [&](EffectCanvas& c, int i) {
    const float x = 24, y = 29;
    constexpr std::array<float, 8> reach{20, 27, 30, 32, 0, 0, 0, 0}, push{0, 2, 15, 21, 0, 0, 0, 0},
        girth{8, 7.6f, 5, 2.8f, 0, 0, 0, 0}, r{0, 13, 18, 21, 22.6f, 23.4f, 23.8f, 24};
    const size_t f = size_t(i);
    if (i < 4) {
      std::vector<Jet> rays;
      for (int k = 0; k < 16; k++) {
        const float a = float(k) * 2 * Pi / 16 + float(i) * 0.09f + 0.16f * (Hash(k, 1, 3) - 0.5f),
                    far = reach[f] * (k % 2 ? 0.66f : 0.9f + 0.12f * Hash(k, 2, 3)) - push[f];
        if (far > 2)
          rays.push_back({x + std::cos(a) * push[f], y + std::sin(a) * push[f], a, far, girth[f] * (k % 2 ? 0.7f : 1),
                          0, 1, 0.12f});
      }
      PaintJets(c, rays, 0, 0, 3, [&](float heat, float along) {
        if (i == 0) return heat > 0.15f || along < 0.6f ? Ink{WhiteRamp(), 4} : Ink{gold, 4};
        return Ink{gold, heat > 0.5f - 0.1f * float(i) ? 4 : heat > 0.2f ? 3 : 2};
      });
    }
    if (i < 2) c.Circle(x, y, i ? 5 : 11, {WhiteRamp(), 4});
    if (i > 0) {
      constexpr std::array<float, 8> thick{0, 0, 5, 3.4f, 2.4f, 1.8f, 1.3f, 1},
          gone{0, 0, 0.1f, 0.24f, 0.36f, 0.44f, 0.52f, 0.62f};
      c.Fill([&](float px, float py) {
        const float dx = px - x, dy = py - y, a = std::atan2(dy, dx),
                    n = Noise(std::cos(a) * 5 + 20, std::sin(a) * 5 + 20, 8),
                    in = r[f] * (0.95f + 0.1f * n) - std::hypot(dx, dy);
        if (in < 0 || in > thick[f] * (0.5f + n) || n < gone[f]) return Ink{};
        return Ink{gold, in < 1.2f && i < 4 ? 4 : -dx - dy > 0 ? 3 : 2};
      });
      for (int k = 0; k < 20; k++) {
        const float a = float(k) * 2.4f, way = (8 + 15 * Hash(k, 1, 9)) * (1 - std::exp(-0.7f * float(i))),
                    sink = 0.45f * float(i * i) * Hash(k, 2, 9);
        if (Hash(k, 3, 9) * 9 + 1.5f < float(i)) continue;
        const bool bright = (k + i) % 3 == 0;
        Twinkle(c, x + std::cos(a) * way, y + std::sin(a) * way * 1.05f - 3 + sink, bright ? 1 : 0,
                {gold, bright ? 4 : 3}, {gold, 3});
      }
    }
  });

  // A ghost leaves: it looks up, is stretched, and dissolves into threads.
  AddAnimation(writer, {"fx_ghostpuff", 7, 32, 40, DisplaySize::Both}, [](EffectCanvas& c, int i) {
    const int ghost = Ramp("i.glass");
    constexpr std::array<float, 7> gone{-0.2f, -0.05f, 0.16f, 0.34f, 0.52f, 0.68f, 0.82f},
        up{0, 1, 2.5f, 4.5f, 7, 9.5f, 12}, wide{1, 1.08f, 1.05f, 1, 0.95f, 0.9f, 0.85f};
    const size_t f = size_t(i);
    c.Fill([&](float x, float y) {
      const float fy = y + up[f], sway = std::sin(fy * 0.24f + float(i) * 0.9f) *
                                         (0.4f + 0.07f * std::max(0.f, fy - 14)) * (1 + 0.25f * float(i));
      const float u = (x - 16 - sway) / wide[f], v = fy - 14;
      // Head, shoulders and a ragged hem.
      const float half = v < 0 ? std::sqrt(std::max(0.f, 64 - v * v * 1.05f))
                               : 8 + 1.6f * std::sin(std::min(v, 9.f) * 0.3f) - 0.12f * std::max(0.f, v - 9);
      const float hem = 19.5f + 4.5f * std::abs(std::sin(u * 0.62f + float(i) * 0.7f));
      if (std::abs(u) > half || v > hem || v < -8) return Ink{};
      const float n = Noise(u * 0.34f + 30, fy * 0.13f + float(i) * 0.35f, 4);
      if (0.75f * n + 0.25f * (1 - (v + 8) / 32) < gone[f]) return Ink{};
      const float ex = std::abs(u + 0.6f) - 3.2f, ey = v + 0.6f - float(i) * 0.2f;
      if (i < 4 && ex * ex / 2.2f + ey * ey / 4.4f < 1) return Ink{ghost, 0};
      if (i < 4 && std::hypot(u + 0.6f, (v - 4.4f) * 0.7f) < 1.3f + 0.3f * float(i)) return Ink{ghost, 0};
      const float edge = half - std::abs(u), light = -u / 8 - v / 22;
      return Ink{ghost, edge < 1.1f && light < 0.2f ? 1 : light > 0.34f ? 4 : light > -0.55f ? 3 : 2};
    });
    if (i > 1) {
      PaintParticles(c, {16, 18, 12, -Pi * 0.95f, -Pi * 0.05f, 20, -4, 0.2f, 6, 0.75f, 8}, 0.14f * float(i),
                     [&](int k, float) {
                       return Ink{ghost, 2 + k % 3};
                     });
    }
  });
}

}  // namespace Forge
