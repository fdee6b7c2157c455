// What flashes, bursts and drifts. Each sequence is a small story told frame by frame: it hits, holds, breaks, and its
// last frames are loose pixels.
#include <cmath>

#include "forge/Jobs.h"
#include "forge/effects/Billow.h"
#include "forge/effects/Marks.h"

namespace Forge {

namespace {

constexpr const char* Group = "effects";

// --- The explosion

int Soot() {
  static const int ramp = Ramp("ash");
  return ramp;
}

constexpr int Burns = 8, Smoulders = 2, Gone = 17;  // pictures: of its fire, before its smoke shows, until all is gone

// The round puffs of a blast that reaches `wide` pixels out, the farthest first. Fire and smoke are painted from the
// same ones, so that each cools where it is. They part, climb, and shrink to wisps.
std::vector<Lobe> Puffs(const Plate& c, float at, float wide) {
  constexpr int count = 15, seed = 21;
  constexpr std::array<float, 8> heat{1, 0.95f, 0.85f, 0.66f, 0.46f, 0.24f, 0.04f, -0.2f};
  const float open = 1 - std::exp(-0.75f * (at + 0.8f)), hot = at < Burns ? Between(heat, at) : -1;
  std::vector<std::pair<float, Lobe>> puffs;
  for (int i = 0; i < count; i++) {
    const float a = 2.4f * float(i) + 0.5f, out = std::sqrt((float(i) + 0.3f) / count);
    const float end = 11 + 4 * Scatter(i, 1, seed) - 2 * std::sin(a) * out, late = std::max(0.f, (at - 4) / (end - 4));
    if (late >= 1) continue;
    const float away = wide * out * (0.58f * open + 0.012f * at) * (0.8f + 0.4f * Scatter(i, 5, seed)),
                up = wide * (0.006f + 0.0022f * at) * at * (0.7f + 0.6f * Scatter(i, 2, seed));
    const float r = wide * (0.38f - 0.19f * out) * (0.7f + 0.6f * Scatter(i, 3, seed)) * (0.5f + 0.5f * open) *
                    (1 - std::pow(late, 1.5f));
    const Lobe puff{float(c.w) / 2 + std::cos(a) * away, float(c.h) / 2 + 0.1f * wide + std::sin(a) * away * 0.85f - up,
                    r, hot - 0.36f * out + 0.3f * (Scatter(i, 4, seed) - 0.5f)};
    puffs.push_back({std::sin(a) * out, puff});
    for (int k = 0; k < 3; k++) {  // smaller ones well out of its top
      const float turn = -0.1f - 1.1f * (float(k) + Scatter(i, 6 + k, seed)), own = r * (0.6f - 0.1f * late);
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

// What is nearer lies over what is behind it. The ink is asked with the place in a puff, from -1 to 1, and in the whole
// cloud, from 0 at its top to 1.
void Round(Plate& c, const std::vector<Lobe>& puffs,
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

// Pale where the light meets each puff, dark where it turns away, and darker towards the foot of the cloud.
void Smoke(Plate& c, const std::vector<Lobe>& puffs, int ramp) {
  Round(c, puffs, [&](const Lobe&, float dx, float dy, float down) {
    const float step = 4.2f - 1.1f * down - 1.4f * std::hypot(dx + 0.4f, dy + 0.7f);
    return Ink{ramp, std::clamp(int(step), 1, 3)};
  });
}

// Air eats notches into the outline of soot, or its puffs would lie there like boulders. Towards its end, at 1, it is
// gone pixel by pixel, the thin rim first.
void Fray(Plate& c, float gone) {
  constexpr int deep = 4;
  const Canvas whole = c.canvas;
  const auto open = [&](int x, int y) {  // a single pixel is no hole
    return !whole.Get(x, y).Any() && !(whole.Get(x - 1, y).Any() && whole.Get(x + 1, y).Any());
  };
  const auto in = [&](int x, int y) {  // pixels to the outline, as far as that counts
    for (int r = 1; r <= deep; r++) {
      for (const auto& [dx, dy] : {std::pair{r, 0}, {-r, 0}, {0, r}, {0, -r}}) {
        if (open(x + dx, y + dy)) return r - 1;
      }
    }
    return deep;
  };
  for (int y = 0; y < whole.h; y++) {
    for (int x = 0; x < whole.w; x++) {
      const float rim = 1 - float(in(x, y)) / deep, turn = Dots(x, y) + 0.5f;
      const float bite = Noise(float(x) * 0.32f, float(y) * 0.32f, 17);
      if (1 - 1.1f * rim * bite - 0.25f * rim - gone < 0.5f * turn + 0.1f) c.canvas.Put(x, y, Ink{});
    }
  }
}

// One round core, white-hot; then it throws tongues, and breaks up into puffs that cool. `at` runs from 0 to 7.
void Boom(Plate& c, float at, float wide) {
  constexpr int seed = 21;
  constexpr std::array<float, 8> core{0.44f, 0.48f, 0.42f, 0.28f, 0, 0, 0, 0};
  const float mid = float(c.w) / 2, ground = float(c.h) / 2 + 0.1f * wide;
  Plate body(c.w, c.h, c.dense);
  Round(body, Puffs(c, at, wide), [](const Lobe& puff, float dx, float dy, float down) {
    return Glow(puff.heat + 0.25f - 0.28f * down - 0.34f * (dx * dx + dy * dy) + 0.08f * dy);
  });
  if (at >= 1 && at < 5) {
    std::vector<Tongue> thrown;
    constexpr int tongues = 9;
    for (int i = 0; i < tongues; i++) {
      const float a = (float(i) + 0.9f * Scatter(i, 1, seed)) * 2 * Pi / tongues;
      const float from = wide * (0.3f + 0.1f * at), far = wide * (0.74f + 0.46f * Scatter(i, 2, seed));
      thrown.push_back({mid + std::cos(a) * from, ground + std::sin(a) * from * 0.9f, a, far - from,
                        wide * (0.46f - 0.07f * at), 0.9f * (Scatter(i, 4, seed) - 0.5f), 1, 0.2f});
    }
    Tongues(c, thrown, 0.03f * wide, at, seed,
            [&](float own, float along) { return Glow(0.36f + 0.75f * own * (1.1f - along) - 0.08f * at); });
  }
  const float r = wide * Between(core, at);
  c.Fill([&](float x, float y) {
    const float d = std::hypot(x - mid, (y - ground) / 0.94f) / std::max(1.f, r);
    if (d < 1) return Glow(1.25f - 0.07f * at - 0.75f * d * d);
    const int px = int(x * float(c.dense)), py = int(y * float(c.dense));
    const Ink own = body.canvas.Get(px, py);
    return own.Any() ? own : c.canvas.Get(px, py);
  });
  Scattered(
      c, {mid, ground, 26, 0, 2 * Pi, 1.15f * wide, 5, 0.3f, seed, 0.3f, 0.7f * wide}, (at + 1) / 8,
      [&](int i, float along) { return along < 0.5f && i % 3 ? Ink{} : Glow(0.9f - at * 0.08f - 0.3f * (1 - along)); });
}

// What of it burns brightest: drawn over the rims of the blasts beside it, it makes one fire of them.
Engine::Image Heart(const Canvas& c) {
  static const int fire = Ramp("fire");
  Engine::Image image = c.Plain();
  for (int y = 0; y < c.h; y++) {
    for (int x = 0; x < c.w; x++) {
      const Ink ink = c.Get(x, y);
      if (ink.ramp == fire && ink.step < 2) image.At(x, y) = {};
    }
  }
  return image;
}

// --- Flashes of guns

void Muzzles(Engine::PackWriter& writer) {
  constexpr float root = 3;  // so far round the end of the barrel does a flash reach back
  // A star of tongues, the longest ahead. It shrinks into the barrel and never leaves it; a long barrel keeps it
  // narrow.
  const auto star = [&](const std::string& name, int frames, int w, int h, float spread, bool centred, int seed,
                        bool red = false) {
    for (int i = 0; i < frames; i++) {
      Plate c(w, h);
      const float y = float(h) / 2, size = 1 - 0.52f * float(i) / float(frames - 1), far = size * (float(w) - root);
      constexpr std::array<float, 7> angles{0, -0.34f, 0.3f, -0.72f, 0.68f, -1.15f, 1.1f},
          lengths{0.96f, 0.74f, 0.76f, 0.6f, 0.56f, 0.4f, 0.44f};
      std::vector<Tongue> jets;
      for (size_t k = 0; k < angles.size(); k++) {
        const float own = lengths[k] * (0.88f + 0.24f * Scatter(int(k), 0, seed));
        jets.push_back({root, y, angles[k] * spread, std::max(3.f, far * own),
                        float(h) * (k == 0 ? 0.4f : 0.25f) * size, 0.12f * (Scatter(int(k), 7, seed) - 0.5f), 1.15f,
                        0.3f});
      }
      Tongues(c, jets, 0.5f, 0, seed, [&](float heat, float along) {
        if (heat * (1.25f - along) > (red ? 0.5f : 0.74f)) return Ink{White(), 4};
        if (!red) return Glow(0.4f + 0.65f * heat * (1.3f - 0.8f * along));
        const float hot = heat * (1.25f - 0.5f * along);  // the same bright heart in a rim that tells whose it is
        return hot > 0.66f   ? Ink{Ramp("lamp"), 4}
               : hot > 0.42f ? Ink{Ramp("fire"), 3}
               : hot > 0.2f  ? Ink{Ramp("fire"), 2}
                             : Ink{Ramp("fire"), 1};
      });
      const std::string frame = Numbered(name, i);
      centred ? AddCentred(writer, frame, c.canvas.Plain(), Group)
              : Add(writer, frame, c.canvas.Plain(), root, y, Group);
    }
  };
  star("fx_muzzle_pistol", 2, 29, 20, 1, false, 4);
  star("fx_muzzle_rifle", 2, 36, 18, 0.7f, false, 5);
  star("fx_muzzle_shotgun", 2, 34, 26, 0.9f, false, 6);
  star("fx_muzzle_enemy_pistol", 2, 25, 18, 1.2f, false, 4, true);
  star("fx_muzzle_enemy_rifle", 2, 34, 17, 0.7f, false, 5, true);
  star("fx_muzzle_enemy_shotgun", 2, 34, 25, 0.9f, false, 6, true);
  star("fx_muzzle_enemy_boss", 2, 42, 28, 1, false, 4, true);
  star("fx_blast", 5, 27, 20, 1, true, 9);
}

// --- Smoke and dust

struct Cloud {
  float x, y, r;       // where it starts; how wide it becomes
  float rise = 3;      // pixels until the end
  float flat = 0.85f;  // its height to its width
  float turn = 0;
  Mass mass{};
};
// Starts small, swells into uneven lobes, then its lobes part and shrink; t from 0 to 1.
std::vector<Lobe> Parting(const Cloud& cloud, float t) {
  // Place and size of each lobe in a cloud of size 1, and when it begins to go.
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

// Dust crumbles.
void Puffed(Plate& c, const Cloud& cloud, float t) {
  Mass mass = cloud.mass;
  mass.torn = std::clamp((t - 0.4f) * 0.8f, 0.f, 1.f);
  mass.drift = t * 1.5f;
  Billow(c, Parting(cloud, t), mass);
}

// A long low bank of mist in thin steps: wisps make its outline, so that nothing tells where the picture ends.
Engine::Image Bank(int seed) {
  constexpr int w = 208, h = 76, steps = 6;
  Engine::Image image(w, h);
  for (int y = 0; y < h; y++) {
    for (int x = 0; x < w; x++) {
      const auto fx = float(x), fy = float(y);
      const float across = (fx + 0.5f) / w * 2 - 1, up = (fy + 0.5f) / h * 2 - 1;
      const float bulk = std::max(0.f, 1 - across * across - up * up);
      const float wisps = 0.62f * Noise(fx * 0.03f, fy * 0.085f, seed) +
                          0.26f * Noise(fx * 0.075f, fy * 0.2f, seed + 1) +
                          0.12f * Noise(fx * 0.2f, fy * 0.45f, seed + 2);
      const int step = int(bulk * std::clamp(2.6f * (wisps - 0.26f), 0.f, 1.f) * (steps + 0.99f));
      image.At(x, y) = {255, 255, 255, uint8_t(255 * step / steps)};
    }
  }
  return image;
}

void Smokes(Engine::PackWriter& writer) {
  const int dust = Ramp("canvas");
  const Mass sand{.ramp = dust, .rough = 0.5f, .grain = 0.34f, .melt = 0.35f, .seed = 8};
  Still(writer, "fx_smoke", 18, 18, [&](Plate& c) {
    Smoke(c, Parting({9, 9.5f, 8.2f, 1, 0.95f, 2.2f}, 0.56f), White());
  });
  Still(writer, "fx_dust", 14, 14, [&](Plate& c) { Smoke(c, Parting({7, 7.5f, 6.4f, 1, 0.85f, 4}, 0.5f), White()); });
  constexpr std::array<float, 6> at{0.06f, 0.24f, 0.44f, 0.63f, 0.8f, 0.94f},
      thick{1, 0.95f, 0.85f, 0.76f, 0.7f, 0.66f};
  Frames(
      writer, {"fx_smoke", 6, 20, 20},
      [&](Plate& c, int i) {
        Smoke(c, Parting({10, 10.8f, 9.2f, 2, 0.95f, 0.1f}, at[size_t(i)]), White());
      },
      [&](const Canvas& c, int i) { return Veil(c, White(), thick[size_t(i)]); });
  // Of powder: two round puffs that swell, rise and shrink. No two shots in a row leave the same cloud.
  for (int shape = 0; shape < 3; shape++) {
    Frames(
        writer, {"fx_powder" + std::to_string(shape), 6, 26, 26},
        [&](Plate& c, int i) {
          constexpr std::array<float, 6> swells{0.6f, 0.9f, 1, 0.86f, 0.64f, 0.38f};
          std::vector<Lobe> puffs;
          for (int k = 0; k < 2; k++) {
            const float a = Pi * float(k) + 1.3f * float(shape), out = 2.6f + 0.5f * float(i);
            puffs.push_back({13 + std::cos(a) * out,
                             15 + 0.7f * std::sin(a) * out - (0.7f + 0.3f * float(k)) * float(i),
                             (5.4f - 1.5f * float(k)) * swells[size_t(i)]});
          }
          Round(c, puffs, [](const Lobe&, float dx, float dy, float) {
            return Ink{White(), std::hypot(dx + 0.4f, dy + 0.5f) < 0.8f ? 3 : 1};
          });
        },
        [&](const Canvas& c, int i) { return Veil(c, White(), thick[size_t(i)]); });
  }
  // Of what burns: it swells, parts and thins out.
  for (int shape = 0; shape < 2; shape++) {
    const auto thins = [](const Canvas& c, int i) { return Veil(c, Soot(), 0.9f - 0.07f * float(i)); };
    Frames(
        writer, {"fx_soot" + std::to_string(shape), 9, 56, 50},
        [&](Plate& c, int i) {
          const float t = float(i) / 8, open = 0.45f + 0.55f * std::sqrt(t);
          std::vector<Lobe> lobes;
          for (int k = 0; k < 11; k++) {
            const float a = 2.4f * float(k) + 2 * float(shape), out = 17 * std::sqrt(float(k) / 11) * open,
                        late = std::max(0.f, t - 0.25f - 0.3f * Scatter(k, shape, 7));
            lobes.push_back(
                {28 + std::cos(a) * out * 1.1f, 27 + std::sin(a) * out * 0.85f - 5 * t,
                 (11 - 5 * float(k) / 11) * open * (0.7f + 0.5f * Scatter(k, shape, 6)) * (1 - 1.7f * late)});
          }
          std::sort(lobes.begin(), lobes.end(), [](const Lobe& a, const Lobe& b) { return a.y < b.y; });
          Smoke(c, lobes, Soot());
          Fray(c, std::max(0.f, 1.6f * t - 0.8f));
        },
        thins);
  }
  // Rolls on the spot, for its frames go round. It is thin: whoever stands in it is seen, and the light catches its
  // top.
  Frames(
      writer, {"fx_smokecloud", 6, 96, 80},
      [&](Plate& c, int i) {
        std::vector<Lobe> lobes;
        for (int k = 0; k < 24; k++) {
          const float a = float(k) * 2.4f, out = std::sqrt((float(k) + 0.2f) / 24),
                      beat = float(i) * Pi / 3 + 5 * Scatter(k, 1, 4);
          lobes.push_back({48 + std::cos(a) * out * 36 + 2.2f * std::cos(beat),
                           42 + std::sin(a) * out * 28 + 1.8f * std::sin(beat),
                           (14 - 6.5f * out) * (0.6f + 0.6f * Scatter(k, 2, 4)) + 1.2f * std::sin(beat + 1)});
        }
        std::sort(lobes.begin(), lobes.end(), [](const Lobe& a, const Lobe& b) { return a.y < b.y; });
        Smoke(c, lobes, White());
      },
      [](const Canvas& c, int) { return Veil(c, White(), 0.58f); });
  for (int i = 0; i < 3; i++) AddCentred(writer, "fx_mist_" + std::to_string(i), Bank(31 + 7 * i), Group);
  constexpr std::array<float, 6> when{0.06f, 0.25f, 0.45f, 0.63f, 0.8f, 0.94f};
  constexpr std::array<float, 6> dusty{0.85f, 0.8f, 0.72f, 0.62f, 0.5f, 0.4f};
  const auto thins = [&](const Canvas& c, int i) { return Haze(c, dust, dusty[size_t(i)]); };
  Frames(
      writer, {"fx_dust_s", 6, 12, 9},
      [&](Plate& c, int i) {
        Puffed(c, {6, 5.4f, 5.2f, 1.4f, 0.62f, 3.4f, sand}, when[size_t(i)]);
      },
      thins);
  Frames(
      writer, {"fx_dust_m", 6, 20, 14, Shown::Both},
      [&](Plate& c, int i) {
        Puffed(c, {10, 8.6f, 8.8f, 2.4f, 0.6f, 0.4f, sand}, when[size_t(i)]);
      },
      thins);
}

void Booms(Engine::PackWriter& writer) {
  // Each fills what it harms. Fire covers, smoke does not: whoever walks out of it is seen.
  constexpr std::array<float, 3> reach{34, 45, 66};
  for (size_t i = 0; i < reach.size(); i++) {
    const int size = 2 * int(1.2f * reach[i]) + 4;
    Frames(writer, {"fx_boom" + std::to_string(i), Burns, size, size},
           [&](Plate& c, int at) { Boom(c, float(at), reach[i]); });
    Frames(
        writer, {"fx_pall" + std::to_string(i), Gone - Smoulders, size, size},
        [&](Plate& c, int at) {
          Smoke(c, Puffs(c, float(at + Smoulders), reach[i]), Soot());
          Fray(c, std::max(0.f, float(at - 2) / 13));
        },
        [](const Canvas& c, int at) { return Veil(c, Soot(), 0.92f - 0.035f * float(at)); });
    Frames(
        writer, {"fx_heart" + std::to_string(i), 6, size, size},
        [&](Plate& c, int at) { Boom(c, float(at), reach[i]); }, [](const Canvas& c, int) { return Heart(c); });
  }
  // Thrown sparks cool on their way.
  Frames(writer, {"fx_ember", 3, 4, 4}, [](Plate& c, int i) {
    if (i == 2) return c.Put(2, 2, {Ramp("coal"), 2});
    c.Box(1, 1, i ? 1 : 2, 2, Glow(i ? 0.35f : 0.85f));
    c.Put(i ? 2 : 0, 2, Glow(i ? 0.15f : 0.5f));
  });
  // What climbs out of a fire is finer, and cools through all its colours.
  Frames(writer, {"fx_cinder", 6, 2, 2}, [](Plate& c, int i) {
    constexpr std::array<float, 6> heat{0.85f, 0.7f, 0.5f, 0.35f, 0.2f, 0.05f};
    c.Put(0, 1, Glow(heat[size_t(i)]));
    if (i < 2) c.Put(0, 0, Glow(heat[size_t(i) + 1]));
  });
}

}  // namespace

void EffectJobs(Jobs& jobs) {
  for (const auto make : {Booms, Muzzles, Smokes, Hits, Powers, Blazes, Fires, Bits, Marks})
    jobs.push_back({"effects", make});
}

}  // namespace Forge
