// Impacts of bullets, melee weapons and landings.
#include <cmath>

#include "forge/effects/EffectCanvas.h"
#include "forge/effects/EffectMarks.h"

namespace Forge {

namespace {

// A star with rays of random length.
void Star(EffectCanvas& c, float x, float y, float reach, float width, int rays, float turn, int seed,
          const std::function<Ink(float, float)>& ink) {
  std::vector<Jet> all;
  for (int i = 0; i < rays; i++) {
    const float a = turn + float(i) * 2 * Pi / float(rays) + 0.35f * (Hash(i, 1, seed) - 0.5f);
    all.push_back({x, y, a, reach * (i % 2 ? 0.62f : 1) * (0.82f + 0.18f * Hash(i, 2, seed)), width, 0, 1, 0.05f});
  }
  PaintJets(c, all, 0, 0, seed, ink);
}

constexpr std::array<float, 5> FrameTimes{0.1f, 0.3f, 0.5f, 0.72f, 0.93f};  // the time from 0 to 1 at each frame

// A bullet hits earth or wood: dust billows, and pieces leap up and fall.
struct Surface {
  const char* name;
  const char* ramp;
  float dust;
  int pieces;
  float longest;  // of the pieces
  int seed;
};
void OnSurface(Engine::PackWriter& writer, const Surface& surface) {
  AddAnimation(writer, {surface.name, 5, 32, 32}, [&](EffectCanvas& c, int i) {
    const int ramp = Ramp(surface.ramp);
    const float t = FrameTimes[size_t(i)], out = 1 - (1 - t) * (1 - t);
    if (i < 4) {
      std::vector<Lobe> dust;
      for (int k = 0; k < 5; k++) {
        const float side = float(k) / 2 - 1;
        dust.push_back({16 + side * (2 + 5 * out), 17 - 4 * out * (0.5f + Hash(k, 1, surface.seed)),
                        surface.dust * (1 + out) * (1 - 0.6f * t * t)});
      }
      PaintCloud(c, dust, {.ramp = ramp, .raggedness = 1, .grain = 0.4f, .blend = 0.5f, .seed = surface.seed});
    }
    for (int k = 0; k < surface.pieces; k++) {
      if (t > 0.6f + 0.4f * Hash(k, 3, surface.seed)) continue;
      const float a = -Pi * (float(k) + 0.2f + 0.6f * Hash(k, 1, surface.seed)) / float(surface.pieces),
                  way = 14 * (0.4f + 0.6f * Hash(k, 2, surface.seed)) * out;
      const float x = 16 + std::cos(a) * way, y = 17 + std::sin(a) * way + 6 * t * t, spin = a + t * (k % 2 ? 7 : -7),
                  half = k % 3 ? surface.longest / 3 : surface.longest;
      const float dx = std::cos(spin) * half, dy = std::sin(spin) * half;
      c.Line(x - dx, y - dy, x + dx, y + dy, {ramp, 3}, k % 2 ? 1.6f : 1);
      c.Set(x - dx, y - dy + 1, {ramp, 0});
      c.Set(x + dx, y + dy, {ramp, 4});
    }
  });
}

void OnEarthAndWood(Engine::PackWriter& writer) {
  OnSurface(writer, {"fx_hit_dirt", "canvas", 1.8f, 6, 1, 6});
  OnSurface(writer, {"fx_hit_wood", "plank", 1.2f, 8, 2.2f, 7});
}

void OnMetal(Engine::PackWriter& writer) {  // the first frame is the brightest
  AddAnimation(writer, {"fx_hit_spark", 4, 14, 14}, [&](EffectCanvas& c, int i) {
    if (i == 0)
      Star(c, 7, 7, 8, 3.4f, 8, 0.25f, 11, [](float heat, float along) {
        return heat > 0.5f && along < 0.5f ? Ink{WhiteRamp(), 4} : FireInk(0.5f + 0.35f * heat);
      });
    if (i == 1) Star(c, 7, 7, 5, 3, 6, 0.9f, 12, [](float heat, float) { return FireInk(0.5f + 0.5f * heat); });
    if (i == 0) return;
    constexpr std::array<float, 4> t{0, 0.4f, 0.62f, 0.86f};
    PaintParticles(c, {7, 6.5f, 11, 0, 2 * Pi, 8.4f, 3.5f, 0.5f, 5, 0.55f, 2}, t[size_t(i)],
                   [&](int, float along) { return FireInk(1.05f - 0.24f * float(i) - 0.35f * (1 - along)); });
  });
}

// Blood sprays to the right as a fan, which becomes threads and then falling drops.
void Blood(Engine::PackWriter& writer) {
  const int blood = Ramp("i.blood");
  AddAnimation(writer, {"fx_hit_blood", 5, 16, 14, DisplaySize::Both}, [&](EffectCanvas& c, int i) {
    const float t = FrameTimes[size_t(i)];
    const auto wet = [&](float heat, float along) {
      return Ink{blood, heat > 0.62f && along < 0.7f ? 3 : heat > 0.2f ? 2 : 1};
    };
    // From the third frame on the jets have left the wound.
    constexpr std::array<float, 6> fan{-0.06f, -0.5f, 0.38f, -0.95f, 0.8f, 3.0f}, full{13, 11.5f, 10.5f, 7.5f, 7, 3.6f};
    constexpr std::array<float, 5> from{0, 0, 0.42f, 0.7f, 1}, to{0.42f, 0.86f, 1, 1.02f, 1},
        girth{5.6f, 4.2f, 2.8f, 2, 0};
    std::vector<Jet> jets;
    for (size_t k = 0; k < fan.size() && i < 4; k++) {
      const float a = fan[k], push = full[k] * from[size_t(i)], length = full[k] * to[size_t(i)] - push;
      if (length < 1.4f || (i == 3 && k % 2)) continue;
      jets.push_back({3 + std::cos(a) * push, 6.5f + std::sin(a) * push + float(i * i) * 0.35f, a, length,
                      girth[size_t(i)], 0, 1, i < 2 ? 0.15f : 0.7f});
    }
    PaintJets(c, jets, 0.3f, 0, 3, wet);
    if (i == 0) c.Set(4, 5, {blood, 4});
    if (i == 1) c.Set(7, 5, {blood, 4});
    if (i > 0) {
      PaintParticles(c, {3.5f, 6, 12, -1, 0.7f, 13, 5, 0.1f, 9, 0.8f, 3}, t, [&](int k, float) {
        return Ink{blood, 1 + k % 3};
      });
    }
  });
}

// A melee hit.
void Blows(Engine::PackWriter& writer) {
  AddStill(writer, "fx_spark", 9, 9, [](EffectCanvas& c) {
    Star(c, 4.5f, 4.5f, 5.4f, 2.4f, 8, 0, 2, [](float, float) { return Ink{WhiteRamp(), 4}; });
  });
  AddAnimation(writer, {"fx_spark", 4, 12, 12, DisplaySize::Double}, [](EffectCanvas& c, int i) {
    const auto white = [](float heat, float along) { return Ink{WhiteRamp(), heat > 0.25f || along < 0.5f ? 4 : 3}; };
    if (i == 0) Star(c, 6, 6, 7, 4.2f, 8, 0.2f, 2, white);
    if (i == 1) Star(c, 6, 6, 6.6f, 2.8f, 6, 0.75f, 6, white);
    if (i > 0) {
      PaintParticles(c, {6, 6, 8, 0.3f, 0.3f + 2 * Pi, 6.4f, 0, 0.42f, 4, 0.8f, 2.4f}, 0.28f + 0.22f * float(i),
                     [&](int, float) {
                       return Ink{WhiteRamp(), i == 3 ? 3 : 4};
                     });
    }
  });
}

// --- Electricity and venom

void Zaps(Engine::PackWriter& writer) {
  const int spark = Ramp("i.spark"), green = Ramp("i.poison");
  // Lightning that forks anew in each frame and ends in loose arcs.
  AddAnimation(writer, {"fx_elec", 4, 16, 16}, [&](EffectCanvas& c, int i) {
    constexpr std::array<int, 4> arms{6, 7, 6, 5};
    constexpr std::array<float, 4> reach{5.4f, 8, 8.4f, 8.6f}, from{0, 0, 3.4f, 5.6f};
    for (int k = 0; k < arms[size_t(i)]; k++) {
      const float a = (float(k) + 0.7f * Hash(k, i, 4)) * 2 * Pi / float(arms[size_t(i)]) + float(i) * 1.3f;
      float x = 8, y = 8, side = k % 2 ? 1.f : -1.f;
      for (float way = 0; way < reach[size_t(i)] * (0.7f + 0.3f * Hash(k, 3, i));) {
        const float step = 1.7f + 1.3f * Hash(k, int(way * 3), i + 5),
                    turn = a + side * (0.45f + 0.4f * Hash(k, int(way), i)), nx = x + std::cos(turn) * step,
                    ny = y + std::sin(turn) * step;
        if (way >= from[size_t(i)])
          c.Line(x, y, nx, ny, {spark, way < 3 && i < 2 ? 4 : way < 5.4f ? 3 : i == 3 ? 1 : 2}, 0.9f);
        way += step * 0.86f;
        side = -side;
        x = nx;
        y = ny;
      }
    }
    if (i == 0) Star(c, 8, 8, 5.4f, 4, 7, 0.4f, 8, [&](float, float) { return Ink{spark, 4}; });
    if (i == 1) c.Circle(8, 8, 2.2f, {spark, 4});
    if (i == 2) c.Circle(8, 8, 1.2f, {spark, 3});
  });
  // A splash of venom: a crown, then threads, then drops.
  AddAnimation(writer, {"fx_poison", 4, 16, 16}, [&](EffectCanvas& c, int i) {
    const auto wet = [&](float heat, float along) {
      return Ink{green, heat > 0.66f ? 4 : heat > 0.4f ? 3 : heat > 0.16f || along < 0.3f ? 2 : 1};
    };
    if (i < 3) {
      std::vector<Jet> crown;
      constexpr std::array<float, 3> reach{5, 8.4f, 5}, girth{4.4f, 3.6f, 2}, push{0, 0, 4.2f};
      for (int k = 0; k < 9; k++) {
        if (i == 2 && k % 3 == 1) continue;
        const float a = float(k) * 2 * Pi / 9 + 0.5f * Hash(k, 1, 6), up = std::sin(a) < 0 ? 1.1f : 0.62f;
        crown.push_back({8 + std::cos(a) * push[size_t(i)], 9.5f + std::sin(a) * push[size_t(i)] * 0.8f, a,
                         reach[size_t(i)] * up * (0.75f + 0.35f * Hash(k, 2, 6)), girth[size_t(i)], 0, 1,
                         i == 2 ? 0.6f : 0.2f});
      }
      PaintJets(c, crown, 0.4f, 0, 5, wet);
    }
    if (i == 0) c.Set(7, 8, {green, 4});
    if (i == 1) c.Ellipse(8, 10, 2.6f, 1.4f, {green, 1});
    if (i > 0) {
      PaintParticles(c, {8, 9, 10, -Pi, 0.2f, 10, 6, 0.08f, 8, 0.7f, 3}, 0.2f + 0.24f * float(i), [&](int k, float) {
        return Ink{green, 2 + k % 2};
      });
    }
    if (i == 3) {
      for (const auto& [x, y] : {std::pair{4, 11}, {11, 12}, {8, 13}}) {
        c.Rect(x, y, 2, 1, {green, 2});
        c.Set(x, y, {green, 3});
      }
    }
  });
}

// --- On the ground

// A ring of separate dust puffs that runs outward.
void Puffs(EffectCanvas& c, float x, float y, float rx, float ry, float size, int count, float torn, float rise,
           int seed) {
  std::vector<Lobe> ring;
  for (int i = 0; i < count; i++) {
    const float a = (float(i) + 0.45f * Hash(i, 1, seed)) * 2 * Pi / float(count), out = 0.8f + 0.3f * Hash(i, 2, seed),
                r = size * (0.65f + 0.6f * Hash(i, 4, seed));
    const float px = x + std::cos(a) * rx * out, py = y + std::sin(a) * ry * out - rise * Hash(i, 3, seed);
    ring.push_back({px, py, r});
    ring.push_back({px + r * 0.95f, py + r * 0.2f, r * 0.62f});
    ring.push_back({px - r * 0.9f, py + r * 0.3f, r * 0.5f});
  }
  PaintCloud(c, ring,
             {.ramp = Ramp("canvas"),
              .brightness = 0.1f,
              .raggedness = 0.9f,
              .grain = 0.32f,
              .erosion = torn,
              .drift = torn * 3,
              .blend = 0.5f,
              .seed = seed});
}

// Something heavy lands: a ring of dust runs outward, and clods fly up.
struct Landing {
  Animation pictures;
  float wide = 1, thick = 1, flat = 0.4f;  // radius of the ring, radius of its puffs, height for a width of 1
  int puffs = 7, seed = 4;
  ParticleBurst clods;
  int from = 0, to = 5;  // the frames in which clods fly
};
void Land(Engine::PackWriter& writer, const Landing& land) {
  constexpr std::array<float, 6> r{5, 8.5f, 10.5f, 11.8f, 12.6f, 13}, size{2.4f, 2.5f, 2.4f, 2.3f, 2.2f, 2},
      torn{0, 0, 0.1f, 0.22f, 0.34f, 0.46f}, share{0.8f, 0.76f, 0.68f, 0.58f, 0.46f, 0.34f};
  AddAnimation(
      writer, land.pictures,
      [&](EffectCanvas& c, int i) {
        const size_t k = size_t(i);
        const float wide = land.wide * r[k];
        Puffs(c, float(c.w) / 2, 0.6f * float(c.h), wide, land.flat * wide, land.thick * size[k], land.puffs, torn[k],
              1 + 0.6f * land.wide * float(i), land.seed);
        if (i < land.from || i >= land.to) return;
        PaintParticles(c, land.clods, 0.1f + 0.2f * float(i), [](int n, float) {
          return Ink{Ramp("duster"), 1 + n % 3};
        });
      },
      [&](const Canvas& c, int i) { return DustImage(c, Ramp("canvas"), share[size_t(i)]); });
}

// Ground that bulges and breaks into slabs, a few on top and more around them. They rock; what is left of them, from 1
// to 0, sinks back and crumbles from its rim.
void Slabs(EffectCanvas& c, int earth, float beat, float left) {
  constexpr int seed = 52;
  constexpr float reach = 27;  // pixels
  const float rises = (9 + 2 * std::sin(beat)) * left;
  c.Fill([&](float x, float y) {
    // Seen from the south: the nearer to its middle, the higher it lies.
    const float u = x / float(c.w) * 2 - 1;
    float v = 0, r = 1;
    for (int i = 0; i < 8; i++) {
      v = (y - 28 + rises * std::max(0.f, 1 - r)) / 19;
      r = (r + std::hypot(u, v)) / 2;
    }
    const float jag = Noise(u * 4 + 9, v * 4 + 9, seed + 1) - 0.5f, off = r - 0.5f - 0.25f * jag;
    const bool top = off < 0;
    const float slabs = top ? 5 : 9, turn = (std::atan2(v, u) / (2 * Pi) + 1.04f) * slabs + 0.7f * jag;
    const float along = turn - std::floor(turn), way = 2 * Pi * ((turn - along + 0.5f) / slabs - 0.04f);
    const int slab = int(turn) % int(slabs) + (top ? 20 : 0);
    if (r > (0.84f + 0.14f * Hash(slab, 2, seed) + 0.12f * jag) * (0.4f + 0.6f * left)) return Ink{};
    if (Noise(x * 0.35f, y * 0.35f, 5) > 0.35f + 0.65f * left) return Ink{};
    const float rocks = std::sin(beat + 2 * Pi * Hash(slab, 1, seed));
    const float crack = std::min(along, 1 - along) * 2 * Pi / slabs * r * reach - (top ? 1.1f : 0.8f) - 0.4f * rocks;
    if (crack < 0 || std::abs(off) * reach < 0.9f) return Ink{earth, 0};
    float light = 2.4f - 0.9f * std::cos(way) - 1.1f * std::sin(way) + 0.4f * rocks;
    if (top) light += 0.4f;
    if (!top && off * reach < 2.2f) light += 0.9f;  // their upper edges stand up
    if (crack < 1.1f) light -= 0.7f;
    light += 0.8f * (Noise(x * 0.4f, y * 0.4f, 8) - 0.5f);
    return Ink{earth, std::clamp(int(std::lround(light)), 1, 4)};
  });
}

// An enemy digs below; behind him the ground settles.
void Burrow(Engine::PackWriter& writer) {
  const auto edged = [](const Canvas& c, int) { return c.ToOutlinedImage(); };
  for (const std::string place : {"mine", "bayou"}) {
    const int earth = Ramp(place + ".ground");
    AddAnimation(
        writer, {"fx_heave_" + place, 4, 72, 48},
        [=](EffectCanvas& c, int i) { Slabs(c, earth, Pi / 2 * float(i), 1); }, edged);
    AddAnimation(
        writer, {"fx_settle_" + place, 5, 72, 48},
        [=](EffectCanvas& c, int i) { Slabs(c, earth, 0, 0.75f - 0.15f * float(i)); }, edged);
  }
}

void Ground(Engine::PackWriter& writer) {
  // Where something will land: four wedges close in on the middle of a ring.
  AddAnimation(writer, {"fx_target", 4, 44, 32, DisplaySize::Double}, [](EffectCanvas& c, int i) {
    c.Fill([&](float x, float y) {
      const float dx = x - 22, dy = (y - 16) * 1.4f, d = std::hypot(dx, dy);
      const float part = std::fmod((std::atan2(dy, dx) + Pi) / (Pi / 2) + 0.5f, 1.f) - 0.5f;  // 0 along the cross
      const float along = d - 2.5f - 0.9f * float(3 - i), off = std::abs(std::sin(part * Pi / 2)) * d;
      const bool ring = d < 21.6f && d > 19 && std::abs(part) < 0.43f;
      return ring || (along > 0 && along < 12 && off < 0.7f + 0.24f * along) ? Ink{WhiteRamp(), 4} : Ink{};
    });
  });
  const int dust = Ramp("canvas");
  Land(writer, {.pictures = {"fx_land", 6, 32, 18, DisplaySize::Both},
                .clods = {16, 12, 8, -Pi, 0, 15, 7, 0.1f, 3, 0.6f, 5},
                .from = 1,
                .to = 4});
  Land(writer, {.pictures = {"fx_spawn", 6, 32, 28, DisplaySize::Both},  // of an enemy who jumps in
                .flat = 0.5f,
                .seed = 9,
                .clods = {16, 18, 14, -Pi, 0, 20, 12, 0.08f, 5, 0.7f, 8}});
  Land(writer, {.pictures = {"fx_slam", 6, 56, 36, DisplaySize::Double},
                .wide = 1.75f,
                .thick = 1.42f,
                .flat = 0.52f,
                .puffs = 10,
                .seed = 6,
                .clods = {28, 19, 12, -Pi, 0, 26, 16, 0.06f, 9, 0.6f, 6}});
  AddAnimation(writer, {"fx_shock", 6, 72, 50, DisplaySize::Both}, [&](EffectCanvas& c, int i) {
    constexpr std::array<float, 6> reach{0.34f, 0.62f, 0.8f, 0.9f, 0.96f, 1},
        thick{0.5f, 0.34f, 0.26f, 0.2f, 0.15f, 0.1f}, gone{0, 0.08f, 0.22f, 0.34f, 0.43f, 0.52f};
    const size_t k = size_t(i);
    c.Fill([&](float x, float y) {
      const float u = (x - 36) / 35.5f, v = (y - 25) / 24.5f, r = std::hypot(u, v), a = std::atan2(v, u);
      // Radial streaks: noise that depends on the angle only and is continuous around the circle.
      const float streak = Noise(std::cos(a) * 7 + 20, std::sin(a) * 7 + 20, 6),
                  fine = Noise(std::cos(a) * 19 + 40, std::sin(a) * 19 + 40, 7);
      const float front = reach[k] * (0.93f + 0.07f * streak), depth = (front - r) / thick[k];
      if (depth < 0 || depth > 0.5f + streak) return Ink{};
      if (0.6f * streak + 0.4f * fine < gone[k] + 0.3f * depth * (i > 0 ? 1.f : 0.f)) return Ink{};
      const float lit = -0.6f * std::cos(a) - 0.8f * std::sin(a);
      if (depth < 0.2f + 0.1f * fine && i < 4) return Ink{WhiteRamp(), 4};
      return Ink{dust, std::clamp(int(3.6f + lit * 0.9f - depth * 1.4f), 1, 4)};
    });
    RemoveStrayPixels(c.canvas);
  });
}

// The colour of a weapon trail, from the weapon (0) to the end of the trail (1): white at first, then the weapon's own
// colour, which darkens and breaks up.
Ink Trail(float t, float x, float y, int seed) {
  constexpr float whole = 0.35f;
  const float crumbles = Hash(int(x / 2), int(y / 2), seed);
  if (crumbles < (t - whole) * 1.5f) return {};
  return t < 0.16f ? Ink{WhiteRamp(), 4} : Ink{Ramp("steel"), t < 0.4f ? 4 : t < 0.7f ? 3 : 2};
}

void Blades(Engine::PackWriter& writer) {
  // A crescent whose trail breaks into lines.
  AddAnimation(writer, {"fx_slash", 4, 24, 32, DisplaySize::Double}, [&](EffectCanvas& c, int i) {
    constexpr std::array<float, 4> from{-1.5f, -1.45f, -0.75f, 0.1f}, to{0.2f, 1.4f, 1.5f, 1.5f}, girth{5, 7, 4, 2};
    const size_t k = size_t(i);
    c.Fill([&](float x, float y) {
      const float dx = x - 5, dy = y - 16, a = std::atan2(dy, dx), d = std::hypot(dx * 0.92f, dy);
      if (a < from[k] || a > to[k] || dx < 0) return Ink{};
      const float s = (a - from[k]) / (to[k] - from[k]),
                  half = girth[k] * std::pow(s, 0.7f) * std::sqrt(std::max(0.f, 1 - std::pow(s, 7.f)));
      const float in = 15.6f - d;
      if (in < 0 || in > half) return Ink{};
      if (i > 0 && in > half * 0.45f && Hash(int(d * 1.01f), 3, i) > 0.55f + 0.3f * s) return Ink{};
      return Trail(0.8f * (1 - s) + 0.25f * in / half, 2 * x, 2 * y, i);
    });
    if (i > 1)
      PaintParticles(c, {6, 16, 6, 0.4f, 1.5f, 17, 0, 0.1f, i, 1.f, 12}, 0.7f, [](int, float) {
        return Ink{WhiteRamp(), 4};
      });
  });
}

}  // namespace

void Hits(Engine::PackWriter& writer) {
  for (const auto make : {OnEarthAndWood, OnMetal, Blood, Blows, Zaps, Ground, Burrow, Blades}) make(writer);
}

}  // namespace Forge
