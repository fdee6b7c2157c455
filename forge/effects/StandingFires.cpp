// Standing fire: flames of every height, and the burnt ground under them.
#include <array>
#include <cmath>

#include "forge/effects/EffectCanvas.h"
#include "forge/effects/EffectMarks.h"

namespace Forge {

namespace {

constexpr const char* Group = "effects";
constexpr int LoopFrames = 12;  // frames of the loop

struct Peak {
  float x, height, width;
  float start = 0;  // phase, so that they do not rise together
};
struct Blaze {
  int w, h;
  std::vector<Peak> peaks;
  float lean = 0;  // how far the top is bent to the right, in pixels
  int seed = 1;
};

// Half the width of a flame, which is shaped like a drop with a long tip; v runs from 0 at its foot to 1.
float HalfWidth(float v) {
  constexpr float belly = 0.24f;
  if (v <= 0 || v >= 1) return 0;
  const float off = v < belly ? 0.95f * (1 - v / belly) : (v - belly) / (1 - belly);
  return v < belly ? std::sqrt(1 - off * off) : (1 - off) * (1 - off) * (1 + 1.5f * off);
}

// Layered flames, each hotter shape inside a cooler one, with a dark outline. Waves run upward through them and tear
// off the tips. The animation loops.
Canvas Burning(const Blaze& b, int beat) {
  constexpr std::array<float, 4> size{1, 0.84f, 0.62f, 0.36f};  // of the red, orange, yellow and white layers
  static const std::array<Ink, 4> inks{Ink{Ramp("fire"), 1}, {Ramp("fire"), 2}, {Ramp("fire"), 3}, {Ramp("lamp"), 4}};
  const float at = float(beat) / LoopFrames;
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

// From small flames for the edge of a fire to tall ones for its middle.
const std::vector<std::vector<Blaze>>& Heights() {
  static const std::vector<std::vector<Blaze>> heights{
      {{32, 28, {{11, 26, 15, 0.2f}, {22, 17, 14, 0.7f}}, 3, 11},
       {34, 25, {{8, 14, 12, 0.8f}, {18, 23, 16, 0.3f}, {27, 15, 11, 0.5f}}, -3, 14},
       {28, 30, {{15, 28, 17, 0.5f}, {7, 13, 11, 0.1f}}, -2, 17}},
      {{42, 44, {{17, 42, 22, 0.1f}, {30, 27, 18, 0.6f}, {7, 18, 12, 0.4f}}, 5, 21},
       {46, 40, {{13, 28, 19, 0.5f}, {28, 38, 22, 0.9f}, {39, 17, 12, 0.2f}}, -4, 24},
       {38, 47, {{20, 45, 23, 0.3f}, {9, 22, 14, 0.8f}, {30, 25, 14, 0.1f}}, -5, 27}}};
  return heights;
}

void Flames(Engine::PackWriter& writer) {
  const auto add = [&](const std::string& name, const Blaze& blaze) {
    for (int i = 0; i < LoopFrames; i++) {
      AddStanding(writer, Numbered(name, i), Burning(blaze, i).ToImage(), Group);
    }
  };
  for (size_t high = 0; high < Heights().size(); high++) {
    for (size_t shape = 0; shape < Heights()[high].size(); shape++) {
      add("hz_fire" + std::to_string(high) + std::to_string(shape), Heights()[high][shape]);
    }
  }
  add("st_flame", {13, 19, {{6, 18, 9, 0.5f}, {10, 10, 6, 0}}, -1, 44});  // on a body
}

// Charred ground under flames, with ragged edges that blend into the next piece.
void BurntGround(Engine::PackWriter& writer) {
  constexpr int w = 64, h = 54;
  for (int shape = 0; shape < 4; shape++) {
    const int seed = 51 + 5 * shape;
    Engine::Image bed(w, h);
    for (int y = 0; y < h; y++) {
      for (int x = 0; x < w; x++) {
        const float u = (float(x) + 0.5f - w / 2.f) / 27, v = (float(y) + 0.5f - h / 2.f) / 22.5f;
        const float out = std::hypot(u, v) + 0.7f * (Noise(float(x) * 0.11f, float(y) * 0.14f, seed) - 0.42f) +
                          0.3f * (Noise(float(x) * 0.26f, float(y) * 0.36f, seed + 1) - 0.5f);
        if (out < 0.6f + 0.4f * Dither(x, y)) bed.At(x, y) = {255, 255, 255, 255};
      }
    }
    AddCentred(writer, "hz_bed_" + std::to_string(shape), bed, Group);
  }
}

}  // namespace

void Blazes(Engine::PackWriter& writer) {
  Flames(writer);
  BurntGround(writer);
}

}  // namespace Forge
