#include "forge/effects/EffectCanvas.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace Forge {

int WhiteRamp() {
  static const int ramp = Ramp("white");
  return ramp;
}

Ink FireInk(float heat) {
  static const int white = WhiteRamp(), lamp = Ramp("lamp"), fire = Ramp("fire");
  return heat < 0       ? Ink{}
         : heat < 0.1f  ? Ink{fire, 0}
         : heat < 0.26f ? Ink{fire, 1}
         : heat < 0.45f ? Ink{fire, 2}
         : heat < 0.64f ? Ink{fire, 3}
         : heat < 0.8f  ? Ink{lamp, 3}
         : heat < 0.94f ? Ink{lamp, 4}
                        : Ink{white, 4};
}

void EffectCanvas::Fill(const std::function<Ink(float, float)>& ink) {
  const float cell = 1 / float(scale);
  canvas.Fill([&](int x, int y) { return ink((float(x) + 0.5f) * cell, (float(y) + 0.5f) * cell); });
}
void EffectCanvas::Rect(float x, float y, float width, float height, Ink ink) {
  const auto cells = [&](float v) { return int(std::floor(v * float(scale))); };
  canvas.Rect(cells(x), cells(y), cells(width), cells(height), ink);
}
void EffectCanvas::Ellipse(float x, float y, float rx, float ry, Ink ink) {
  const auto k = float(scale);
  canvas.Ellipse(x * k, y * k, rx * k, ry * k, ink);
}
void EffectCanvas::Line(float x0, float y0, float x1, float y1, Ink ink, float thick) {
  const auto k = float(scale);
  canvas.Line(x0 * k, y0 * k, x1 * k, y1 * k, ink, thick * k);
}

void PaintCloud(EffectCanvas& target, const std::vector<Lobe>& lobes, const CloudStyle& style) {
  if (lobes.empty()) return;
  Canvas& canvas = target.canvas;
  const int w = canvas.w, h = canvas.h, seed = style.seed;
  const float cell = 1 / float(target.scale);
  float largest = 0, top = 1e9f, bottom = -1e9f;
  for (const Lobe& lobe : lobes) {
    largest = std::max(largest, lobe.r);
    top = std::min(top, lobe.y - lobe.r);
    bottom = std::max(bottom, lobe.y + lobe.r);
  }
  // A height map of the cloud and a map of its heat. Both are one pixel larger on each side, for the slopes at the
  // edge.
  const auto at = [&](int x, int y) { return size_t((y + 1) * (w + 2) + x + 1); };
  std::vector<float> high(size_t((w + 2) * (h + 2))), heat(high.size());
  for (int y = -1; y <= h; y++) {
    for (int x = -1; x <= w; x++) {
      const float cx = (float(x) + 0.5f) * cell, cy = (float(y) + 0.5f) * cell;
      const float gx = cx * style.grain, gy = cy * style.grain + style.drift;
      const float px = cx + (Noise(gx + 40, gy + 40, seed) - 0.5f) * 2 * style.raggedness,
                  py = cy + (Noise(gx + 90, gy + 60, seed + 1) - 0.5f) * 2 * style.raggedness;
      float sum = 0, warm = 0;
      for (const Lobe& lobe : lobes) {
        if (lobe.r < 0.5f) continue;
        const float dx = px - lobe.x, dy = py - lobe.y, z = lobe.r * (1 - (dx * dx + dy * dy) / (lobe.r * lobe.r));
        const float share = std::exp(std::clamp(z / style.blend, -30.f, 30.f));
        sum += share;
        warm += share * lobe.heat;
      }
      high[at(x, y)] = sum > 0 ? style.blend * std::log(sum) : -99;
      heat[at(x, y)] = sum > 0 ? warm / sum : -1;
    }
  }
  canvas.Fill([&](int x, int y) {
    const float z = high[at(x, y)];
    if (z <= 0) return Ink{};
    const float cx = (float(x) + 0.5f) * cell, cy = (float(y) + 0.5f) * cell;
    const float fine = Noise(cx * style.grain * 1.7f + 7, cy * style.grain * 1.7f + style.drift * 1.7f, seed + 2);
    if (style.erosion > 0) {
      // Some pixels stay a little longer than those around them.
      const float hold = 0.55f * fine + 0.45f * std::min(1.f, z / (largest * 0.8f)), late = style.erosion * 1.02f;
      if (hold < late && !(hold > late - 0.1f && Hash(x, y, seed + 3) > 0.72f)) return Ink{};
    }
    const float nx = (high[at(x - 1, y)] - high[at(x + 1, y)]) / 2 / cell,
                ny = (high[at(x, y - 1)] - high[at(x, y + 1)]) / 2 / cell;
    const float tall = (cy - top) / std::max(1.f, bottom - top);
    const float light = (-0.5f * nx - 0.66f * ny + 0.62f) / std::sqrt(1 + nx * nx + ny * ny) + 0.3f - 0.62f * tall;
    const float warmth = heat[at(x, y)] + 0.24f * (fine - 0.5f) + style.shadeCooling * light;
    if (const Ink glow = FireInk(warmth); glow.Opaque()) return glow;
    const float step = 1.9f + 2.1f * light + style.brightness + 0.5f * (fine - 0.5f);
    return Ink{style.ramp, std::clamp(int(std::floor(step + 0.5f)), 0, 4)};
  });
  RemoveStrayPixels(canvas);
}

void PaintJets(EffectCanvas& target, const std::vector<Jet>& jets, float rough, float drift, int seed,
               const std::function<Ink(float, float)>& ink) {
  target.Fill([&](float x, float y) {
    const float wx = (Noise(x * 0.3f + 30 - drift, y * 0.3f + 30, seed) - 0.5f) * 2 * rough,
                wy = (Noise(x * 0.3f + 70 - drift, y * 0.3f + 10, seed + 1) - 0.5f) * 2 * rough;
    float best = 0, where = 0;
    for (const Jet& t : jets) {
      const float dx = x + wx - t.x, dy = y + wy - t.y;
      const float away = std::hypot(dx, dy) / t.length, turn = t.angle + t.bend * away;
      const float along = (dx * std::cos(turn) + dy * std::sin(turn)) / t.length,
                  off = std::abs(dy * std::cos(turn) - dx * std::sin(turn));
      if (along <= -0.02f || along >= 1) continue;
      const float u = std::max(0.f, along);
      const float girth = u < t.widestAt ? 0.55f + 0.45f * std::sin(1.5708f * u / t.widestAt)
                                         : std::pow(1 - (u - t.widestAt) / (1 - t.widestAt), 0.8f);
      const float half = t.width / 2 * girth;
      if (off >= half) continue;
      const float heat = t.heat * (1 - std::pow(off / half, 1.6f)) * (1.08f - 0.75f * u);
      if (heat > best || best == 0) {
        best = std::max(heat, 0.01f);
        where = u;
      }
    }
    return best > 0 ? ink(best, where) : Ink{};
  });
}

void PaintParticles(EffectCanvas& target, const ParticleBurst& s, float t, const std::function<Ink(int, float)>& ink) {
  for (int i = 0; i < s.count; i++) {
    const float a = s.from + (s.to - s.from) * (float(i) + 0.8f * Hash(i, 1, s.seed)) / float(s.count),
                speed = 0.4f + 0.6f * Hash(i, 2, s.seed);
    if (t > s.firstGone + (1.02f - s.firstGone) * Hash(i, 3, s.seed)) continue;
    const float back = std::max(0.f, t - s.tail * (1 - t * 0.7f) * speed);
    for (int k = 0; k <= 6; k++) {
      const float along = float(k) / 6, when = back + (t - back) * along,
                  way = s.reach * speed * (1 - (1 - when) * (1 - when));
      if (way < s.hiddenWithin) continue;
      if (const Ink own = ink(i, along); own.Opaque()) {
        target.Set(s.x + std::cos(a) * way, s.y + std::sin(a) * way * 0.9f + s.fall * when * when, own);
      }
    }
  }
}

void RemoveStrayPixels(Canvas& canvas) {
  const Canvas before = canvas;
  canvas.Fill([&](int x, int y) {
    const Ink own = before.Get(x, y);
    if (!own.Opaque()) return Ink{};
    std::array<Ink, 4> round;
    for (size_t i = 0; i < 4; i++) round[i] = before.Get(x + Neighbours[i].x, y + Neighbours[i].y);
    if (std::count(round.begin(), round.end(), own)) return own;
    for (const Ink& ink : round) {
      if (ink.Opaque() && std::count(round.begin(), round.end(), ink) >= 2) return ink;
    }
    return own;
  });
}

Engine::Image SmokeImage(const Canvas& canvas, int ramp, float share) {
  Engine::Image image = canvas.ToImage();
  for (int y = 0; y < canvas.h; y++) {
    for (int x = 0; x < canvas.w; x++) {
      const Ink ink = canvas.Get(x, y);
      if (ink.ramp == ramp) image.At(x, y).a = uint8_t(255 * std::min(1.f, ink.step >= 4 ? share * 1.25f : share));
    }
  }
  return image;
}

Engine::Image DustImage(const Canvas& canvas, int ramp, float share) {
  constexpr std::array<float, 4> bands{0.4f, 0.66f, 0.86f, 1};
  const auto open = [&](int x, int y, int r) {
    return std::any_of(std::begin(Neighbours), std::end(Neighbours),
                       [&](Int2 side) { return !canvas.Get(x + r * side.x, y + r * side.y).Opaque(); });
  };
  Canvas soft = canvas;
  soft.Fill([&](int x, int y) {
    const Ink ink = canvas.Get(x, y);
    return ink.ramp == ramp ? Ink{ramp, std::clamp(ink.step, 2, 3)} : Ink{};
  });
  Engine::Image image = soft.ToImage();
  for (int y = 0; y < canvas.h; y++) {
    for (int x = 0; x < canvas.w; x++) {
      if (canvas.Get(x, y).ramp != ramp) continue;
      const size_t in = open(x, y, 1) ? 0 : open(x, y, 2) ? 1 : open(x, y, 3) ? 2 : 3;
      image.At(x, y).a = uint8_t(255 * share * bands[in]);
    }
  }
  return image;
}

void AddAnimation(Engine::PackWriter& writer, const Animation& animation,
                  const std::function<void(EffectCanvas&, int)>& paint,
                  const std::function<Engine::Image(const Canvas&, int)>& develop) {
  const auto add = [&](const std::string& name, int dense) {
    for (int i = 0; i < animation.frames; i++) {
      EffectCanvas target(animation.w, animation.h, dense);
      paint(target, i);
      AddCentred(writer, Numbered(name, i), develop ? develop(target.canvas, i) : target.canvas.ToImage(), "effects",
                 32.f * float(dense));
    }
  };
  add(animation.name, animation.size == DisplaySize::Double ? 2 : 1);
  if (animation.size == DisplaySize::Both) add(animation.name + "_big", 2);
}
void AddStill(Engine::PackWriter& writer, const std::string& name, int w, int h,
              const std::function<void(EffectCanvas&)>& paint) {
  EffectCanvas target(w, h);
  paint(target);
  AddCentred(writer, name, target.canvas.ToImage(), "effects");
}

}  // namespace Forge
