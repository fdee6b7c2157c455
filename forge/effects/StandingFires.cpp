// Standing fire.
#include <array>
#include <cmath>

#include "forge/effects/EffectCanvas.h"
#include "forge/effects/EffectMarks.h"

namespace Forge {

namespace {

constexpr const char* Group = "effects";

struct Peak {
  float x, height, width;
  float start = 0;  // phase, so that they do not rise together
};
struct Blaze {
  int w, h;
  std::vector<Peak> peaks;
  float lean = 0;  // how far the top is bent to the right, in pixels
};

// Half the width of a flame, which is shaped like a drop with a long tip; v runs from 0 at its foot to 1.
float HalfWidth(float v) {
  constexpr float belly = 0.24f;
  if (v <= 0 || v >= 1) return 0;
  const float off = v < belly ? 0.95f * (1 - v / belly) : (v - belly) / (1 - belly);
  return v < belly ? std::sqrt(1 - off * off) : (1 - off) * (1 - off) * (1 + 1.5f * off);
}

// Layered flames, each hotter shape inside a cooler one, with a dark outline. Waves run upward through them and tear
// off the tips. `at` runs from 0 to 1 in a loop.
Canvas Burning(const Blaze& b, float at) {
  constexpr std::array<float, 4> size{1, 0.84f, 0.62f, 0.36f};  // of the red, orange, yellow and white layers
  static const std::array<Ink, 4> inks{Ink{Ramp("fire"), 1}, {Ramp("fire"), 2}, {Ramp("fire"), 3}, {Ramp("lamp"), 4}};
  Canvas c(b.w, b.h);
  c.Fill([&](int px, int py) {
    const float high = (float(b.h - py) - 0.5f) / float(b.h);
    int hottest = -1;
    for (const Peak& p : b.peaks) {
      // Lower flames stand further back.
      const float up = high * float(b.h) - 0.1f * std::max(0.f, 0.9f * float(b.h) - p.height);
      const float wave = 2 * Pi * (1.1f * up / p.height - at + p.start);
      const float x = float(px) + 0.5f - b.lean * high * high - p.x - 0.16f * p.width * high * std::sin(wave);
      const float tall = p.height * (0.9f + 0.1f * std::sin(2 * Pi * (at + p.start)));
      for (int i = hottest + 1; i < int(size.size()); i++) {
        const float k = size[size_t(i)], v = up / (tall * (i ? 0.94f * k : 1));
        if (std::abs(x) >= p.width / 2 * k * HalfWidth(v) * (1 + 0.13f * std::sin(2 * wave))) break;
        hottest = i;
      }
      // Tips that are torn off shrink as they rise.
      const float gone = at + p.start - std::floor(at + p.start), y = up - p.height * (0.74f + 0.3f * gone);
      const float r = 0.11f * p.width * (1 - gone);
      if (hottest < 0 && r > 0.8f && std::hypot(x, 0.6f * y) < r) hottest = 1;
    }
    return hottest < 0 ? Ink{} : inks[size_t(hottest)];
  });
  const Canvas body = c;
  c.Fill([&](int x, int y) {
    const Ink own = body.Get(x, y);
    const bool rim = !body.Get(x - 1, y).Opaque() || !body.Get(x + 1, y).Opaque() || !body.Get(x, y - 1).Opaque() ||
                     !body.Get(x, y + 1).Opaque();
    return own.Opaque() && rim ? Ink{Ramp("fire"), 0} : own;
  });
  return c;
}

}  // namespace

void Blazes(Engine::PackWriter& writer) {
  const auto add = [&](const std::string& name, int frames, const Blaze& blaze) {
    for (int i = 0; i < frames; i++) {
      AddStanding(writer, Numbered(name, i), Burning(blaze, float(i) / float(frames)).ToImage(), Group);
    }
  };
  add("hz_fire", 8, {36, 34, {{10, 20, 15, 0.8f}, {19, 32, 19, 0.3f}, {28, 19, 13, 0.5f}}, -3});
  add("st_flame", 4, {13, 19, {{6, 18, 9, 0.5f}, {10, 10, 6, 0}}, -1});  // on a body
}

}  // namespace Forge
