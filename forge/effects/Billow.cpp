#include "forge/effects/Billow.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace Forge {

namespace {

constexpr std::array<std::pair<int, int>, 4> Sides{{{1, 0}, {-1, 0}, {0, 1}, {0, -1}}};

}  // namespace

int White() {
  static const int ramp = Ramp("white");
  return ramp;
}

Ink Glow(float heat) {
  static const int white = White(), lamp = Ramp("lamp"), fire = Ramp("fire");
  return heat < 0       ? Ink{}
         : heat < 0.1f  ? Ink{fire, 0}
         : heat < 0.26f ? Ink{fire, 1}
         : heat < 0.45f ? Ink{fire, 2}
         : heat < 0.64f ? Ink{fire, 3}
         : heat < 0.8f  ? Ink{lamp, 3}
         : heat < 0.94f ? Ink{lamp, 4}
                        : Ink{white, 4};
}

void Plate::Fill(const std::function<Ink(float, float)>& ink) {
  const float cell = 1 / float(dense);
  canvas.Fill([&](int x, int y) { return ink((float(x) + 0.5f) * cell, (float(y) + 0.5f) * cell); });
}
void Plate::Box(float x, float y, float width, float height, Ink ink) {
  const auto cells = [&](float v) { return int(std::floor(v * float(dense))); };
  canvas.Box(cells(x), cells(y), cells(width), cells(height), ink);
}
void Plate::Oval(float x, float y, float rx, float ry, Ink ink) {
  const auto k = float(dense);
  canvas.Oval(x * k, y * k, rx * k, ry * k, ink);
}
void Plate::Line(float x0, float y0, float x1, float y1, Ink ink, float thick) {
  const auto k = float(dense);
  canvas.Line(x0 * k, y0 * k, x1 * k, y1 * k, ink, thick * k);
}

void Billow(Plate& plate, const std::vector<Lobe>& lobes, const Mass& mass) {
  if (lobes.empty()) return;
  Canvas& canvas = plate.canvas;
  const int w = canvas.w, h = canvas.h, seed = mass.seed;
  const float cell = 1 / float(plate.dense);
  float largest = 0, top = 1e9f, bottom = -1e9f;
  for (const Lobe& lobe : lobes) {
    largest = std::max(largest, lobe.r);
    top = std::min(top, lobe.y - lobe.r);
    bottom = std::max(bottom, lobe.y + lobe.r);
  }
  // How high the mass stands over the ground of the picture, and how hot it is, one cell beyond each side.
  const auto at = [&](int x, int y) { return size_t((y + 1) * (w + 2) + x + 1); };
  std::vector<float> high(size_t((w + 2) * (h + 2))), heat(high.size());
  for (int y = -1; y <= h; y++) {
    for (int x = -1; x <= w; x++) {
      const float cx = (float(x) + 0.5f) * cell, cy = (float(y) + 0.5f) * cell;
      const float gx = cx * mass.grain, gy = cy * mass.grain + mass.drift;
      const float px = cx + (Noise(gx + 40, gy + 40, seed) - 0.5f) * 2 * mass.rough,
                  py = cy + (Noise(gx + 90, gy + 60, seed + 1) - 0.5f) * 2 * mass.rough;
      float sum = 0, warm = 0;
      for (const Lobe& lobe : lobes) {
        if (lobe.r < 0.5f) continue;
        const float dx = px - lobe.x, dy = py - lobe.y, z = lobe.r * (1 - (dx * dx + dy * dy) / (lobe.r * lobe.r));
        const float share = std::exp(std::clamp(z / mass.melt, -30.f, 30.f));
        sum += share;
        warm += share * lobe.heat;
      }
      high[at(x, y)] = sum > 0 ? mass.melt * std::log(sum) : -99;
      heat[at(x, y)] = sum > 0 ? warm / sum : -1;
    }
  }
  canvas.Fill([&](int x, int y) {
    const float z = high[at(x, y)];
    if (z <= 0) return Ink{};
    const float cx = (float(x) + 0.5f) * cell, cy = (float(y) + 0.5f) * cell;
    const float fine = Noise(cx * mass.grain * 1.7f + 7, cy * mass.grain * 1.7f + mass.drift * 1.7f, seed + 2);
    if (mass.torn > 0) {
      // Holes open where it is thin; what is left of it ends as loose pixels.
      const float hold = 0.55f * fine + 0.45f * std::min(1.f, z / (largest * 0.8f)), late = mass.torn * 1.02f;
      if (hold < late && !(hold > late - 0.1f && Scatter(x, y, seed + 3) > 0.72f)) return Ink{};
    }
    const float nx = (high[at(x - 1, y)] - high[at(x + 1, y)]) / 2 / cell,
                ny = (high[at(x, y - 1)] - high[at(x, y + 1)]) / 2 / cell;
    const float tall = (cy - top) / std::max(1.f, bottom - top);
    const float light = (-0.5f * nx - 0.66f * ny + 0.62f) / std::sqrt(1 + nx * nx + ny * ny) + 0.3f - 0.62f * tall;
    const float thin = 1 - std::min(1.f, z / (largest * 0.62f));
    const float warmth =
        heat[at(x, y)] + 0.24f * (fine - 0.5f) + mass.under * light - mass.crust * z / largest - mass.rim * thin * thin;
    if (const Ink glow = Glow(warmth); glow.Any()) return glow;
    const float step = 1.9f + 2.1f * light + mass.light + 0.5f * (fine - 0.5f);
    return Ink{mass.ramp, std::clamp(int(std::floor(step + 0.5f)), 0, 4)};
  });
  Tidy(canvas);
}

void Tongues(Plate& plate, const std::vector<Tongue>& tongues, float rough, float drift, int seed,
             const std::function<Ink(float, float)>& ink) {
  plate.Fill([&](float x, float y) {
    const float wx = (Noise(x * 0.3f + 30 - drift, y * 0.3f + 30, seed) - 0.5f) * 2 * rough,
                wy = (Noise(x * 0.3f + 70 - drift, y * 0.3f + 10, seed + 1) - 0.5f) * 2 * rough;
    float best = 0, where = 0;
    for (const Tongue& t : tongues) {
      const float dx = x + wx - t.x, dy = y + wy - t.y;
      const float away = std::hypot(dx, dy) / t.length, turn = t.angle + t.bend * away;
      const float along = (dx * std::cos(turn) + dy * std::sin(turn)) / t.length,
                  off = std::abs(dy * std::cos(turn) - dx * std::sin(turn));
      if (along <= -0.02f || along >= 1) continue;
      const float u = std::max(0.f, along);
      const float girth = u < t.belly ? 0.55f + 0.45f * std::sin(1.5708f * u / t.belly)
                                      : std::pow(1 - (u - t.belly) / (1 - t.belly), 0.8f);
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

void Scattered(Plate& plate, const Spray& s, float t, const std::function<Ink(int, float)>& ink) {
  for (int i = 0; i < s.count; i++) {
    const float a = s.from + (s.to - s.from) * (float(i) + 0.8f * Scatter(i, 1, s.seed)) / float(s.count),
                speed = 0.4f + 0.6f * Scatter(i, 2, s.seed);
    if (t > s.die + (1.02f - s.die) * Scatter(i, 3, s.seed)) continue;
    const float back = std::max(0.f, t - s.tail * (1 - t * 0.7f) * speed);
    for (int k = 0; k <= 6; k++) {
      const float along = float(k) / 6, when = back + (t - back) * along,
                  way = s.reach * speed * (1 - (1 - when) * (1 - when));
      if (way < s.clear) continue;
      if (const Ink own = ink(i, along); own.Any()) {
        plate.Put(s.x + std::cos(a) * way, s.y + std::sin(a) * way * 0.9f + s.fall * when * when, own);
      }
    }
  }
}

void Tidy(Canvas& canvas) {
  const Canvas before = canvas;
  canvas.Fill([&](int x, int y) {
    const Ink own = before.Get(x, y);
    if (!own.Any()) return Ink{};
    std::array<Ink, 4> round;
    for (size_t i = 0; i < 4; i++) round[i] = before.Get(x + Sides[i].first, y + Sides[i].second);
    if (std::count(round.begin(), round.end(), own)) return own;
    for (const Ink& ink : round) {
      if (ink.Any() && std::count(round.begin(), round.end(), ink) >= 2) return ink;
    }
    return own;
  });
}

Engine::Image Veil(const Canvas& canvas, int ramp, float share) {
  Engine::Image image = canvas.Plain();
  for (int y = 0; y < canvas.h; y++) {
    for (int x = 0; x < canvas.w; x++) {
      const Ink ink = canvas.Get(x, y);
      if (ink.ramp == ramp) image.At(x, y).a = uint8_t(255 * std::min(1.f, ink.step >= 4 ? share * 1.25f : share));
    }
  }
  return image;
}

Engine::Image Haze(const Canvas& canvas, int ramp, float share) {
  constexpr std::array<float, 4> bands{0.4f, 0.66f, 0.86f, 1};
  const auto open = [&](int x, int y, int r) {
    return std::any_of(Sides.begin(), Sides.end(), [&](const std::pair<int, int>& side) {
      return !canvas.Get(x + r * side.first, y + r * side.second).Any();
    });
  };
  Canvas soft = canvas;
  soft.Fill([&](int x, int y) {
    const Ink ink = canvas.Get(x, y);
    return ink.ramp == ramp ? Ink{ramp, std::clamp(ink.step, 2, 3)} : Ink{};
  });
  Engine::Image image = soft.Plain();
  for (int y = 0; y < canvas.h; y++) {
    for (int x = 0; x < canvas.w; x++) {
      if (canvas.Get(x, y).ramp != ramp) continue;
      const size_t in = open(x, y, 1) ? 0 : open(x, y, 2) ? 1 : open(x, y, 3) ? 2 : 3;
      image.At(x, y).a = uint8_t(255 * share * bands[in]);
    }
  }
  return image;
}

void Frames(Engine::PackWriter& writer, const Sequence& sequence, const std::function<void(Plate&, int)>& paint,
            const std::function<Engine::Image(const Canvas&, int)>& develop) {
  const auto add = [&](const std::string& name, int dense) {
    for (int i = 0; i < sequence.frames; i++) {
      Plate plate(sequence.w, sequence.h, dense);
      paint(plate, i);
      AddCentred(writer, Numbered(name, i), develop ? develop(plate.canvas, i) : plate.canvas.Plain(), "effects",
                 32.f * float(dense));
    }
  };
  add(sequence.name, sequence.shown == Shown::Double ? 2 : 1);
  if (sequence.shown == Shown::Both) add(sequence.name + "_big", 2);
}
void Still(Engine::PackWriter& writer, const std::string& name, int w, int h,
           const std::function<void(Plate&)>& paint) {
  Plate plate(w, h);
  paint(plate);
  AddCentred(writer, name, plate.canvas.Plain(), "effects");
}

}  // namespace Forge
