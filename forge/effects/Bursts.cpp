// Explosions, muzzle flashes, smoke and dust.
#include <cmath>

#include "forge/Jobs.h"
#include "forge/effects/EffectCanvas.h"
#include "forge/effects/EffectMarks.h"

namespace Forge {

namespace {

constexpr const char* Group = "effects";

// --- The explosion

// The puffs of an explosion with a radius of `wide` pixels, sorted from back to front. They drift apart, rise and
// shrink.
std::vector<Lobe> Puffs(const EffectCanvas& c, float at, float wide) {
  constexpr int count = 15, seed = 21;
  constexpr std::array<float, 8> heat{1, 0.95f, 0.85f, 0.66f, 0.46f, 0.24f, 0.04f, -0.2f};
  const float open = 1 - std::exp(-0.75f * (at + 0.8f)), hot = Interpolate(heat, at);
  std::vector<std::pair<float, Lobe>> puffs;
  for (int i = 0; i < count; i++) {
    const float a = 2.4f * float(i) + 0.5f, out = std::sqrt((float(i) + 0.3f) / count);
    const float end = 11 + 4 * Hash(i, 1, seed) - 2 * std::sin(a) * out, late = std::max(0.f, (at - 4) / (end - 4));
    if (late >= 1) continue;
    const float away = wide * out * (0.58f * open + 0.012f * at) * (0.8f + 0.4f * Hash(i, 5, seed)),
                up = wide * (0.006f + 0.0022f * at) * at * (0.7f + 0.6f * Hash(i, 2, seed));
    const float r = wide * (0.38f - 0.19f * out) * (0.7f + 0.6f * Hash(i, 3, seed)) * (0.5f + 0.5f * open) *
                    (1 - std::pow(late, 1.5f));
    const Lobe puff{float(c.w) / 2 + std::cos(a) * away, float(c.h) / 2 + 0.1f * wide + std::sin(a) * away * 0.85f - up,
                    r, hot - 0.36f * out + 0.3f * (Hash(i, 4, seed) - 0.5f)};
    puffs.push_back({std::sin(a) * out, puff});
    for (int k = 0; k < 3; k++) {  // smaller ones that stick out at its top
      const float turn = -0.1f - 1.1f * (float(k) + Hash(i, 6 + k, seed)), own = r * (0.6f - 0.1f * late);
      puffs.push_back(
          {std::sin(a) * out - 0.01f,
           {puff.x + std::cos(turn) * 0.72f * r, puff.y + std::sin(turn) * 0.72f * r, own, puff.heat - 0.1f}});
    }
  }
  std::sort(puffs.begin(), puffs.end(), [](const auto& a, const auto& b) { return a.first < b.first; });
  std::vector<Lobe> sorted;
  for (const auto& puff : puffs) sorted.push_back(puff.second);
  return sorted;
}

// Paints puffs as discs, the last in front. ink gets the position within the puff, from -1 to 1, and the height within
// the whole cloud, from 0 at its top to 1.
void PaintSpheres(EffectCanvas& c, const std::vector<Lobe>& puffs,
                  const std::function<Ink(const Lobe& puff, float dx, float dy, float down)>& ink) {
  float top = 1e9f, bottom = -1e9f;
  for (const Lobe& puff : puffs) {
    top = std::min(top, puff.y - puff.r);
    bottom = std::max(bottom, puff.y + puff.r);
  }
  c.Fill([&](float x, float y) {
    for (size_t i = puffs.size(); i-- > 0;) {
      const Lobe& puff = puffs[i];
      const float dx = (x - puff.x) / puff.r, dy = (y - puff.y) / puff.r;
      if (puff.r > 0 && dx * dx + dy * dy < 1) return ink(puff, dx, dy, (y - top) / (bottom - top));
    }
    return Ink{};
  });
}

// Each puff is lit from the upper left, and the cloud gets darker towards its foot.
Ink SmokeInk(int ramp, float dx, float dy, float down) {
  const float step = 4.2f - 1.1f * down - 1.4f * std::hypot(dx + 0.4f, dy + 0.7f);
  return {ramp, std::clamp(int(step), 1, 3)};
}

void PaintSmoke(EffectCanvas& c, const std::vector<Lobe>& puffs, int ramp) {
  PaintSpheres(c, puffs, [&](const Lobe&, float dx, float dy, float down) { return SmokeInk(ramp, dx, dy, down); });
}

// An explosion: a white core, then jets, then puffs that cool to smoke. `at` is the frame, from 0 to 9.
void PaintBlast(EffectCanvas& c, float at, float wide) {
  constexpr int seed = 21;
  constexpr std::array<float, 8> core{0.44f, 0.48f, 0.42f, 0.28f, 0, 0, 0, 0};
  const float mid = float(c.w) / 2, ground = float(c.h) / 2 + 0.1f * wide;
  EffectCanvas body(c.w, c.h, c.scale);
  PaintSpheres(body, Puffs(c, at, wide), [at](const Lobe& puff, float dx, float dy, float down) {
    const Ink fire = FireInk(puff.heat + 0.25f - 0.28f * down - 0.34f * (dx * dx + dy * dy) + 0.08f * dy);
    return fire.Opaque() || at < 3 ? fire : SmokeInk(Ramp("ash"), dx, dy, down);
  });
  if (at >= 1 && at < 5) {
    std::vector<Jet> thrown;
    constexpr int tongues = 9;
    for (int i = 0; i < tongues; i++) {
      const float a = (float(i) + 0.9f * Hash(i, 1, seed)) * 2 * Pi / tongues;
      const float from = wide * (0.3f + 0.1f * at), far = wide * (0.74f + 0.46f * Hash(i, 2, seed));
      thrown.push_back({mid + std::cos(a) * from, ground + std::sin(a) * from * 0.9f, a, far - from,
                        wide * (0.46f - 0.07f * at), 0.9f * (Hash(i, 4, seed) - 0.5f), 1, 0.2f});
    }
    PaintJets(c, thrown, 0.03f * wide, at, seed,
              [&](float own, float along) { return FireInk(0.36f + 0.75f * own * (1.1f - along) - 0.08f * at); });
  }
  const float r = wide * Interpolate(core, at);
  c.Fill([&](float x, float y) {
    const float d = std::hypot(x - mid, (y - ground) / 0.94f) / std::max(1.f, r);
    if (d < 1) return FireInk(1.25f - 0.07f * at - 0.75f * d * d);
    const int px = int(x * float(c.scale)), py = int(y * float(c.scale));
    const Ink own = body.canvas.Get(px, py);
    return own.Opaque() ? own : c.canvas.Get(px, py);
  });
  PaintParticles(c, {mid, ground, 26, 0, 2 * Pi, 1.15f * wide, 5, 0.3f, seed, 0.3f, 0.7f * wide}, (at + 1) / 8,
                 [&](int i, float along) {
                   return along < 0.5f && i % 3 ? Ink{} : FireInk(0.9f - at * 0.08f - 0.3f * (1 - along));
                 });
}

// --- Flashes of guns

void Muzzles(Engine::PackWriter& writer) {
  constexpr float root = 3;  // pixels by which the flash overlaps the barrel
  // A star of jets, the longest one forward, which shrinks back into the barrel. `spread` widens it; long barrels have
  // narrow flashes.
  const auto star = [&](const std::string& name, int frames, int w, int h, float spread, bool centred, int seed) {
    for (int i = 0; i < frames; i++) {
      EffectCanvas c(w, h);
      const float y = float(h) / 2, size = 1 - 0.52f * float(i) / float(frames - 1), far = size * (float(w) - root);
      constexpr std::array<float, 7> angles{0, -0.34f, 0.3f, -0.72f, 0.68f, -1.15f, 1.1f},
          lengths{0.96f, 0.74f, 0.76f, 0.6f, 0.56f, 0.4f, 0.44f};
      std::vector<Jet> jets;
      for (size_t k = 0; k < angles.size(); k++) {
        const float own = lengths[k] * (0.88f + 0.24f * Hash(int(k), 0, seed));
        jets.push_back({root, y, angles[k] * spread, std::max(3.f, far * own),
                        float(h) * (k == 0 ? 0.4f : 0.25f) * size, 0.12f * (Hash(int(k), 7, seed) - 0.5f), 1.15f,
                        0.3f});
      }
      PaintJets(c, jets, 0.5f, 0, seed, [&](float heat, float along) {
        if (heat * (1.25f - along) > 0.74f) return Ink{WhiteRamp(), 4};
        return FireInk(0.4f + 0.65f * heat * (1.3f - 0.8f * along));
      });
      const std::string frame = Numbered(name, i);
      centred ? AddCentred(writer, frame, c.canvas.ToImage(), Group)
              : Add(writer, frame, c.canvas.ToImage(), root, y, Group);
    }
  };
  star("fx_muzzle_pistol", 2, 29, 20, 1, false, 4);
  star("fx_muzzle_rifle", 2, 36, 18, 0.7f, false, 5);
  star("fx_muzzle_shotgun", 2, 34, 26, 0.9f, false, 6);
  star("fx_blast", 5, 27, 20, 1, true, 9);
}

// --- Smoke and dust

struct Cloud {
  float x, y, r;       // where it starts; its final radius
  float rise = 3;      // pixels by which it has risen at the end
  float flat = 0.85f;  // height for a width of 1
  float turn = 0;
  CloudStyle style{};
};
// A cloud that swells, drifts apart and shrinks; t is the time from 0 to 1.
std::vector<Lobe> DriftingLobes(const Cloud& cloud, float t) {
  // Position and radius of each lobe in a cloud of radius 1, and the time at which it starts to shrink.
  struct Part {
    float x, y, r, end;
  };
  constexpr std::array<Part, 10> parts{{{0.04f, 0.1f, 0.46f, 0.46f},
                                        {-0.52f, 0.2f, 0.34f, 0.62f},
                                        {0.54f, 0.26f, 0.3f, 0.42f},
                                        {-0.26f, -0.4f, 0.38f, 0.52f},
                                        {0.36f, -0.36f, 0.34f, 0.7f},
                                        {0.84f, -0.06f, 0.2f, 0.56f},
                                        {-0.8f, -0.16f, 0.22f, 0.38f},
                                        {0.06f, -0.78f, 0.22f, 0.6f},
                                        {-0.24f, 0.6f, 0.22f, 0.32f},
                                        {0.3f, 0.66f, 0.16f, 0.5f}}};
  const float open = 1 - std::pow(1 - t, 3.4f), r = cloud.r * (0.42f + 0.58f * open);
  std::vector<Lobe> lobes;
  for (size_t i = 0; i < parts.size(); i++) {
    const Part& p = parts[i];
    if (t < 0.15f && i > 4) continue;
    const float a = cloud.turn + t * (0.5f - 0.13f * float(i)), out = 0.8f + 0.35f * t, late = std::max(0.f, t - p.end),
                x = p.x * std::cos(a) - p.y * std::sin(a), y = p.x * std::sin(a) + p.y * std::cos(a);
    lobes.push_back({cloud.x + x * r * out, cloud.y + y * r * out * cloud.flat - cloud.rise * t * (0.6f + 1.2f * late),
                     r * p.r * std::sqrt(cloud.flat) * (1 - 1.5f * late)});
  }
  return lobes;
}

// The same as dust, which dissolves instead of shrinking only.
void PaintDustPuff(EffectCanvas& c, const Cloud& cloud, float t) {
  CloudStyle style = cloud.style;
  style.erosion = std::clamp((t - 0.4f) * 0.8f, 0.f, 1.f);
  style.drift = t * 1.5f;
  PaintCloud(c, DriftingLobes(cloud, t), style);
}

void Smokes(Engine::PackWriter& writer) {
  const int dust = Ramp("canvas");
  const CloudStyle sand{.ramp = dust, .raggedness = 0.5f, .grain = 0.34f, .blend = 0.35f, .seed = 8};
  AddStill(writer, "fx_smoke", 18, 18, [&](EffectCanvas& c) {
    PaintSmoke(c, DriftingLobes({9, 9.5f, 8.2f, 1, 0.95f, 2.2f}, 0.56f), WhiteRamp());
  });
  AddStill(writer, "fx_dust", 14, 14, [&](EffectCanvas& c) {
    PaintSmoke(c, DriftingLobes({7, 7.5f, 6.4f, 1, 0.85f, 4}, 0.5f), WhiteRamp());
  });
  constexpr std::array<float, 6> at{0.06f, 0.24f, 0.44f, 0.63f, 0.8f, 0.94f},
      thick{1, 0.95f, 0.85f, 0.76f, 0.7f, 0.66f};
  AddAnimation(
      writer, {"fx_smoke", 6, 20, 20},
      [&](EffectCanvas& c, int i) {
        PaintSmoke(c, DriftingLobes({10, 10.8f, 9.2f, 2, 0.95f, 0.1f}, at[size_t(i)]), WhiteRamp());
      },
      [&](const Canvas& c, int i) { return SmokeImage(c, WhiteRamp(), thick[size_t(i)]); });
  // A smoke screen, as a loop. It is half transparent, so that people in it can be seen.
  AddAnimation(
      writer, {"fx_smokecloud", 6, 96, 80},
      [&](EffectCanvas& c, int i) {
        std::vector<Lobe> lobes;
        for (int k = 0; k < 24; k++) {
          const float a = float(k) * 2.4f, out = std::sqrt((float(k) + 0.2f) / 24),
                      beat = float(i) * Pi / 3 + 5 * Hash(k, 1, 4);
          lobes.push_back({48 + std::cos(a) * out * 36 + 2.2f * std::cos(beat),
                           42 + std::sin(a) * out * 28 + 1.8f * std::sin(beat),
                           (14 - 6.5f * out) * (0.6f + 0.6f * Hash(k, 2, 4)) + 1.2f * std::sin(beat + 1)});
        }
        std::sort(lobes.begin(), lobes.end(), [](const Lobe& a, const Lobe& b) { return a.y < b.y; });
        PaintSmoke(c, lobes, WhiteRamp());
      },
      [](const Canvas& c, int) { return SmokeImage(c, WhiteRamp(), 0.58f); });
  constexpr std::array<float, 6> when{0.06f, 0.25f, 0.45f, 0.63f, 0.8f, 0.94f};
  constexpr std::array<float, 6> dusty{0.85f, 0.8f, 0.72f, 0.62f, 0.5f, 0.4f};
  const auto thins = [&](const Canvas& c, int i) { return DustImage(c, dust, dusty[size_t(i)]); };
  AddAnimation(
      writer, {"fx_dust_s", 6, 12, 9},
      [&](EffectCanvas& c, int i) {
        PaintDustPuff(c, {6, 5.4f, 5.2f, 1.4f, 0.62f, 3.4f, sand}, when[size_t(i)]);
      },
      thins);
  AddAnimation(
      writer, {"fx_dust_m", 6, 20, 14, DisplaySize::Both},
      [&](EffectCanvas& c, int i) {
        PaintDustPuff(c, {10, 8.6f, 8.8f, 2.4f, 0.6f, 0.4f, sand}, when[size_t(i)]);
      },
      thins);
}

void Booms(Engine::PackWriter& writer) {
  // Each explosion is as large as the area it harms.
  constexpr std::array<float, 3> reach{34, 45, 66};
  for (size_t i = 0; i < reach.size(); i++) {
    const int size = 2 * int(1.2f * reach[i]) + 4;
    AddAnimation(
        writer, {"fx_boom" + std::to_string(i), 10, size, size},
        [&](EffectCanvas& c, int at) { PaintBlast(c, float(at), reach[i]); },
        [](const Canvas& c, int at) { return SmokeImage(c, Ramp("ash"), 0.9f - 0.2f * float(std::max(0, at - 6))); });
  }
  // Sparks that an explosion throws, from hot to cold.
  AddAnimation(writer, {"fx_ember", 3, 4, 4}, [](EffectCanvas& c, int i) {
    if (i == 2) return c.Set(2, 2, {Ramp("coal"), 2});
    c.Rect(1, 1, i ? 1 : 2, 2, FireInk(i ? 0.35f : 0.85f));
    c.Set(i ? 2 : 0, 2, FireInk(i ? 0.15f : 0.5f));
  });
}

}  // namespace

void EffectJobs(Jobs& jobs) {
  for (const auto make : {Booms, Muzzles, Smokes, Hits, Powers, Blazes, Fires, Bits, Marks})
    jobs.push_back({"effects", make});
}

}  // namespace Forge
