#include "forge/painted/Nature.h"

#include <algorithm>
#include <cmath>

namespace Forge {

namespace {

// How many cells of noise fit into the width of the strip, so that it tiles.
int Wraps(const Scene& scene, float length) {
  return std::max(1, int(std::lround(float(scene.w) / length)));
}
float Along(const Scene& scene, float x, float y, float length, int seed) {
  const int n = Wraps(scene, length);
  return FractalNoise(x * float(n) / float(scene.w), y, seed, n);
}

}  // namespace

void Paint(Scene& scene, const Range& r) {
  const auto edged = [&](float x, float y, float length, int seed) {  // ridged noise
    return 1 - std::abs(2 * Noise(x * float(Wraps(scene, length)) / float(scene.w), y, seed, Wraps(scene, length)) - 1);
  };
  std::vector<float> crest;
  for (int x = 0; x < scene.w; x++) {
    const float at = float(x), soft = Along(scene, at, 0.5f, r.length, r.seed);
    const float sharp = edged(at, 0.3f, r.length, r.seed + 9) + 0.42f * edged(at, 0.6f, r.length / 2.3f, r.seed + 10) +
                        0.16f * edged(at, 0.2f, r.length / 6, r.seed + 11);
    crest.push_back(soft * (1 - r.jagged) + sharp * r.jagged * 0.63f);
  }
  const auto [least, most] = std::minmax_element(crest.begin(), crest.end());
  const float from = *least, span = std::max(1e-3f, *most - from);
  for (float& up : crest) up = float(r.low) + (up - from) / span * float(r.high - r.low);

  for (int x = 0; x < scene.w; x++) {
    const auto height = [&](int at) { return crest[size_t((at + scene.w) % scene.w)]; };
    const int top = scene.h - int(height(x));
    const float slope = std::clamp((height(x + 5) - height(x - 5)) * 0.1f, -1.f, 1.f);
    for (int y = std::max(0, top); y < scene.h; y++) {
      const float down = float(y - top);
      // Ridges that run down from the summits, each with a lit and a dark side.
      const auto relief = [&](float at) {
        const float out = at + (slope > 0 ? -0.5f : 0.5f) * down;
        return edged(out, down / 60, 44, r.seed + 20) + 0.45f * edged(out, down / 26, 17, r.seed + 21);
      };
      const float tilt =
          slope * std::max(0.f, 1 - down / 50) + (relief(float(x) + 1) - relief(float(x) - 1)) * 3.4f * r.rough;
      const int light = tilt > 0.3f ? 1 : tilt < -0.34f ? -1 : 0;
      const bool white = r.snow >= 0 && float(scene.h - y) >
                                            float(r.snowLine) + 34 * (Along(scene, float(x), down / 30, 26, 5) - 0.3f) +
                                                (light < 0 ? 5.f : 0.f);
      scene.Set(x, y, white ? Ink{r.snow, 3 + light} : Ink{r.ramp, std::clamp(r.step + light, 0, 4)});
    }
  }
}

void Paint(Scene& scene, const Butte& b) {
  // Half its width, from 0 at the top to 1 at the foot: a cliff above a slope of rubble.
  const auto half = [&](float share) {
    const float wall = 0.6f;
    const float t = share < wall ? 0.16f * share / wall : 0.16f + 0.84f * (share - wall) / (1 - wall);
    return (float(b.top) + float(b.base - b.top) * t) / 2;
  };
  for (int j = 0; j < b.height; j++) {
    const float share = float(j) / float(b.height);
    const int y = scene.h - b.foot - b.height + j;
    const float left = half(share) + 4 * (Noise(3, float(j) / 5, b.seed) - 0.5f);
    const float right = half(share) + 4 * (Noise(9, float(j) / 5, b.seed) - 0.5f);
    const bool rubble = share > 0.62f;
    for (int i = -int(left); i <= int(right); i++) {
      const float across = (float(i) + left) / (left + right);
      const int worn = int(Noise(float(i) / 5, 1, b.seed + 3) * 5) - 1;  // the upper edge
      if (j < worn) continue;
      // Pillars, each with a lit and a dark side. The right side of the rock is in shadow.
      const auto pillar = [&](float at) { return Noise(at / 8 + 90, float(j) / 60, b.seed + 5); };
      const float flank = pillar(float(i) + 1.5f) - pillar(float(i) - 1.5f);
      int step = b.step + (across < 0.3f ? 1 : across > 0.74f ? -1 : 0) + (flank > 0.17f ? 1 : flank < -0.17f ? -1 : 0);
      // Level layers of different thickness, some of them pale.
      constexpr int beds[] = {9, 20, 25, 39, 46, 59, 64};
      const float depth = float(j) + 4 * Noise(float(i) / 27, float(j) / 31, b.seed + 6) + float(b.seed * 17 % 64);
      const int within = int(depth) % 64;
      int bed = 0;
      while (beds[bed] <= within) bed++;
      const bool joint = within == (bed ? beds[bed - 1] : 0) && Noise(float(i) / 6, float(bed), b.seed + 8) > 0.36f;
      bool pale = false;
      if (rubble) {
        const float fan = Noise((float(i) - (across - 0.5f) * float(j) * 0.5f) / 4, float(j) / 9, b.seed + 11);
        step = b.step + (across < 0.6f ? 0 : -1) + (fan > 0.62f ? 1 : fan < 0.3f ? -1 : 0);
      } else {
        pale = bed == 2 || bed == 4;
        if (joint) step--;
        if (j < worn + 2) step++;
      }
      scene.Set(b.x + i, y, Ink{pale ? b.cap : b.ramp, std::clamp(step, 0, 4)});
    }
  }
}

int TopOf(const Scene& scene, int x) {
  const Engine::Image& image = scene.Image();
  int y = 0;
  while (y < image.h && !image.At(((x % image.w) + image.w) % image.w, y).a) y++;
  return image.h - y;
}

int EdgeOf(const Scene& scene, const Ground& g, int x) {
  return g.top + int(std::lround((Along(scene, float(x), 7.5f, 90, g.seed) - 0.5f) * 4 * float(g.wave)));
}

void Paint(Scene& scene, const Ground& g) {
  for (int x = 0; x < scene.w; x++) {
    const int top = EdgeOf(scene, g, x);
    for (int up = top; up > 0; up--) {
      const float near = 1 - float(up) / float(g.top + g.wave * 2);
      const int y = scene.h - up;
      const float row = std::pow(1 - near, 0.7f) * 14;
      const float n = Along(scene, float(x), row, g.streak * (0.8f + near), g.seed + 4);
      float step = float(g.far) + float(g.near - g.far) * near;
      step += n > 0.6f ? 0.75f : n < 0.4f ? -0.75f : 0;
      if (up == top) step += 1;
      if (Hash(x, y, g.seed) < g.strewn) step += Hash(x, y, g.seed + 1) < 0.5f ? -1 : 1;
      scene.Set(x, y, Ink{g.ramp, std::clamp(int(std::lround(step)), 0, 4)});
    }
  }
}

void Paint(Scene& scene, const Road& r) {
  const int height = r.top - r.bottom;
  for (int x = 0; x < scene.w; x++) {
    const int sway = int(std::lround((Along(scene, float(x), 2.5f, 120, r.seed) - 0.5f) * 5));
    for (int j = 0; j < height; j++) {
      const float share = float(j) / float(height);
      if (Along(scene, float(x), share * 6, 16, r.seed + 1) < 0.42f && (j < 2 || j > height - 3)) continue;
      const bool rut = std::abs(share - 0.3f) < 0.07f || std::abs(share - 0.74f) < 0.07f;
      const float dust = Along(scene, float(x), share * 9, 26, r.seed + 2);
      const int step = r.step + (rut ? -1 : dust > 0.62f ? 1 : 0) + (rut && dust < 0.42f ? 1 : 0);
      scene.Set(x, scene.h - r.top - sway + j, Ink{r.ramp, std::clamp(step, 0, 4)});
    }
  }
}

void Pine(Scene& scene, int ramp, int x, int foot, int height, int seed, int step) {
  const int bottom = scene.h - foot, tiers = std::max(3, height / 9);
  const float wide = float(height) * 0.23f;
  for (int j = 0; j < height; j++) {
    const float share = float(j) / float(height);
    const float tier = share * float(tiers), within = tier - std::floor(tier);
    const float half = wide * (0.12f + 0.88f * share) * (0.45f + 0.65f * within);
    const float left = half * (0.8f + 0.4f * Hash(j, 1, seed)), right = half * (0.8f + 0.4f * Hash(j, 2, seed));
    for (int i = -int(left); i <= int(right); i++) {
      const float across = (float(i) + left) / (left + right + 0.01f);
      int tone = step + (across < 0.36f ? 1 : across > 0.68f ? -1 : 0);
      if (within < 0.2f) tone--;
      if (within > 0.7f && Hash(i, j, seed + 3) < 0.3f) tone++;
      scene.Set(x + i, bottom - height + j, Ink{ramp, std::clamp(tone, 0, 4)});
    }
  }
}

void Trunk(Scene& scene, int ramp, float x, float foot, float height, float thick, float lean, int step) {
  const float bottom = float(scene.h) - foot;
  for (int j = 0; j < int(height); j++) {
    const float up = float(j) / height;
    const float r = thick / 2 * (1 - 0.5f * up) + thick * 0.7f * std::max(0.f, 0.12f - up) / 0.12f;
    const float middle = x + lean * up * up;
    for (int i = int(std::floor(middle - r)); i <= int(middle + r); i++) {
      const float across = (float(i) - middle + r) / (2 * r + 0.01f);
      int tone = step + (across < 0.34f ? 1 : across > 0.66f ? -1 : 0);
      if (Noise(float(i) / 1.5f, float(j) / 7, int(x)) > 0.7f) tone--;
      scene.Set(i, int(bottom) - j, Ink{ramp, std::clamp(tone, 0, 4)});
    }
  }
}

void Leaves(Scene& scene, int ramp, const std::vector<Leafage>& balls, int seed, int step) {
  float left = 1e9f, right = -1e9f, top = 1e9f, bottom = -1e9f;
  for (const Leafage& b : balls) {
    left = std::min(left, b.x - b.r);
    right = std::max(right, b.x + b.r);
    top = std::min(top, b.y - b.r);
    bottom = std::max(bottom, b.y + b.r);
  }
  for (int y = int(top) - 2; y <= int(bottom) + 2; y++) {
    for (int x = int(left) - 2; x <= int(right) + 2; x++) {
      // Clumps of leaves, each with a bright upper left and a dark foot.
      const float clump = Noise(float(x) / 3.4f + 500, float(y) / 2.6f + 500, seed);
      const float above = Noise(float(x) / 3.4f + 500.35f, float(y) / 2.6f + 500.45f, seed);
      float best = -1, light = 0;
      for (const Leafage& b : balls) {
        const float r = b.r * (0.86f + 0.26f * clump);
        const float u = (float(x) + 0.5f - b.x) / r, v = (float(y) + 0.5f - b.y) / r, q = 1 - u * u - v * v;
        if (q <= 0 || std::sqrt(q) * b.r <= best) continue;
        best = std::sqrt(q) * b.r;
        light = -0.5f * u - 0.72f * v + 0.25f * std::sqrt(q);
      }
      if (best < 0) continue;
      const float tone = float(step) + light * 1.5f + (above - clump) * 5;
      scene.Set(x, y, Ink{ramp, std::clamp(int(std::lround(tone)), std::max(0, step - 2), std::min(4, step + 2))});
    }
  }
}

void Broadleaf(Scene& scene, int leaf, int bark, int x, int foot, int height, int seed) {
  const float tall = float(height), ground = float(scene.h - foot);
  Trunk(scene, bark, float(x), float(foot), tall * 0.6f, tall * 0.13f, (Hash(1, 1, seed) - 0.5f) * 6);
  std::vector<Leafage> balls;
  for (int i = 0; i < 9; i++) {
    const float a = float(i) * 0.7f + Hash(i, 2, seed), out = i < 6 ? 0.3f : 0.12f;
    balls.push_back({float(x) + std::cos(a) * tall * out * 1.25f,
                     ground - tall * 0.68f + std::sin(a) * tall * out * 0.6f,
                     tall * (0.15f + 0.08f * Hash(i, 3, seed))});
  }
  Leaves(scene, leaf, balls, seed);
}

void Moss(Scene& scene, int ramp, int x, int top, int width, int length, int seed, int step) {
  for (int i = 0; i < width; i++) {
    const int drop = int(float(length) * (0.25f + 0.75f * Hash(i / 2, 1, seed)) *
                         (0.4f + 0.6f * std::sin((float(i) + 0.5f) / float(width) * 3.14f)));
    for (int j = 0; j < drop; j++) {
      if (j > drop / 2 && i % 2) continue;
      scene.Set(x + i, top + j, Ink{ramp, std::clamp(step + (i % 3 == 0) - (j > drop / 2), 0, 4)});
    }
  }
}

void Grass(Scene& scene, int ramp, int x, int foot, int height, int blades, int seed, int step) {
  for (int i = 0; i < blades; i++) {
    const float out = (float(i) + 0.5f) / float(blades) * 2 - 1;  // -1 the left blade to 1 the right one
    const float tall = float(height) * (1 - 0.35f * std::abs(out)) * (0.6f + 0.4f * Hash(i, 2, seed));
    const float root = float(x) + out * float(blades) * 0.3f, lean = out * tall * 0.75f;
    float last = root;
    for (int j = 0; j < int(tall); j++) {
      const float up = float(j) / tall, at = root + lean * up * up;
      const Ink ink{ramp, std::clamp(step - 1 + int(up * 2.2f) - (i % 2), 0, 4)};
      for (int px = int(std::min(at, last)); px <= int(std::max(at, last)); px++)
        scene.Set(px, scene.h - foot - j, ink);
      last = at;
    }
  }
}

void Stones(Scene& scene, int ramp, int x, int foot, int size, int seed, int step) {
  for (int i = 0; i < 3; i++) {
    const float r = float(size) * (0.5f + 0.5f * Hash(i, 1, seed)) * (i == 0 ? 1.f : 0.6f);
    const float cx = float(x) + (i == 0 ? 0 : (i == 1 ? -1.f : 1.f) * float(size) * 1.1f),
                bottom = float(scene.h - foot);
    for (int y = int(bottom - r * 1.3f); y < int(bottom); y++) {
      for (int px = int(cx - r * 1.4f); px <= int(cx + r * 1.4f); px++) {
        const float u = (float(px) - cx) / (r * 1.35f), v = (float(y) - bottom) / (r * 1.25f);
        const float edge = std::pow(std::abs(u), 3.f) + std::pow(std::abs(v), 2.4f) + 0.25f * Hash(px / 3, y / 3, seed);
        if (edge > 1) continue;
        const int light = v < -0.62f + 0.35f * u ? 2 : u < 0.15f - 0.4f * v * 0.5f ? 1 : -1;
        scene.Set(px, y, Ink{ramp, std::clamp(step + light - (Hash(px, y, seed + 2) < 0.1f), 0, 4)});
      }
    }
  }
}

void Heap(Scene& scene, int ramp, int x, int foot, int width, int height, int seed, int step) {
  for (int j = 0; j < height; j++) {
    const float share = float(j + 1) / float(height), half = float(width) / 2 * std::pow(share, 0.85f);
    for (int i = -int(half); i <= int(half); i++) {
      // Lumps, each lit on top
      const float lump = Noise(float(i) / 3.2f + 70, float(j) / 2.4f, seed),
                  above = Noise(float(i) / 3.2f + 69.7f, float(j) / 2.4f - 0.5f, seed);
      const int side = float(i) < -half * 0.15f ? 1 : float(i) > half * 0.45f ? -1 : 0;
      const int light = lump - above > 0.12f ? 1 : lump - above < -0.16f ? -1 : 0;
      if (j == 0 && lump < 0.5f) continue;
      scene.Set(x + i, scene.h - foot - height + j, Ink{ramp, std::clamp(step + side + light, 0, 4)});
    }
  }
}

void Saguaro(Scene& scene, int ramp, int x, int foot, int height, int seed, int step) {
  const int thick = std::max(3, height / 8);
  const auto limb = [&](int left, int from, int to, int wide) {
    for (int up = from; up < to; up++) {
      const int inset = up > to - 2 ? 1 : 0;
      for (int i = inset; i < wide - inset; i++) {
        const int light = i == 0 ? 1 : i >= wide - std::max(1, wide / 3) ? -1 : i % 2 ? 0 : 1;
        scene.Set(left + i, scene.h - foot - up, Ink{ramp, std::clamp(step + light, 0, 4)});
      }
    }
  };
  limb(x - thick / 2, 0, height, thick);
  const int arm = std::max(2, thick - 1), reach = std::max(3, height / 7);
  for (const int side : {-1, 1}) {
    if (Hash(side, 4, seed) < 0.15f) continue;
    const int from = int(float(height) * (0.32f + 0.22f * Hash(side, 1, seed)));
    const int to = int(float(height) * (0.62f + 0.26f * Hash(side, 2, seed)));
    const int left = side < 0 ? x - thick / 2 - reach - arm + 1 : x - thick / 2 + thick + reach - 1;
    limb(left, from, to, arm);
    const int start = side < 0 ? left : x + thick / 2;
    for (int i = 0; i < reach + arm; i++) {
      for (int j = 0; j < arm; j++)
        scene.Set(start + i, scene.h - foot - from - j, Ink{ramp, std::clamp(step + (j == arm - 1) - (j == 0), 0, 4)});
    }
  }
}

void Mist(Scene& scene, Rgba color, int low, int high, float strength, int seed) {
  for (int up = low; up < high; up++) {
    const int y = scene.h - up;
    if (y < 0 || y >= scene.h) continue;
    const float middle = 1 - std::abs(float(up - low) / float(high - low) * 2 - 1);
    for (int x = 0; x < scene.w; x++) {
      const float n = Along(scene, float(x), float(up) / 9, 130, seed);
      const float share = std::floor(std::clamp(middle * 1.7f * n + 0.12f, 0.f, 1.f) * 4) / 4 * strength;
      if (scene.At(x, y).a && share > 0) scene.Set(x, y, Lerp(scene.At(x, y), color, share));
    }
  }
}

}  // namespace Forge
