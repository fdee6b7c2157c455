// What flashes, bursts and drifts: a few frames each, computed from their place in time.
#include <cmath>
#include <numbers>

#include "forge/Canvas.h"
#include "forge/Jobs.h"
#include "forge/effects/Marks.h"

namespace Forge {

namespace {

constexpr float Pi = std::numbers::pi_v<float>;
constexpr const char* Group = "effects";

int White() {
  static const int ramp = Ramp("white");
  return ramp;
}

// Adds name_0 to name_(n-1); t runs from 0 to 1 over them.
template <class Paint>
void Frames(Engine::PackWriter& writer, const std::string& name, int n, int w, int h, Paint paint) {
  for (int i = 0; i < n; i++) {
    Canvas canvas(w, h);
    paint(canvas, n > 1 ? float(i) / float(n - 1) : 0.f, i);
    AddCentred(writer, name + "_" + std::to_string(i), canvas.Plain(), Group);
  }
}
template <class Paint>
void Still(Engine::PackWriter& writer, const std::string& name, int w, int h, Paint paint) {
  Canvas canvas(w, h);
  paint(canvas);
  AddCentred(writer, name, canvas.Plain(), Group);
}

void Star(Canvas& c, float x, float y, float r, int ramp, float slim = 0.26f) {
  c.Fill([&](int px, int py) {
    const float u = std::abs(float(px) + 0.5f - x) / r, v = std::abs(float(py) + 0.5f - y) / r;
    if (u > 1.02f || v > 1.02f) return Ink{};
    // Four points with hollow sides.
    const float d = std::pow(u, slim * 2 + 0.1f) + std::pow(v, slim * 2 + 0.1f);
    return d < 1.16f ? Ink{ramp, d < 0.8f ? 4 : 3} : Ink{};
  });
}

void Circle(Canvas& c, float x, float y, float rx, float ry, float thick, Ink ink, float gaps = 0, int seed = 0) {
  c.Fill([&](int px, int py) {
    const float dx = float(px) + 0.5f - x, dy = float(py) + 0.5f - y;
    const float d = std::hypot(dx / rx, dy / ry), edge = thick / std::min(rx, ry);
    if (d > 1 || d < 1 - edge) return Ink{};
    if (gaps > 0 && Scatter(int(std::atan2(dy, dx) * 6), 1, seed) < gaps) return Ink{};
    return ink;
  });
}

// A cloud that opens and thins out.
void Cloud(Canvas& c, float t, float r, int ramp, int seed, int balls = 8, float rise = 0.25f) {
  std::vector<Puff> puffs;
  const float open = 1 - (1 - t) * (1 - t);
  for (int i = 0; i < balls; i++) {
    const float angle = (float(i) + Scatter(i, 1, seed)) * 2 * Pi / float(balls);
    const float away = r * (0.16f + 0.5f * open) * (0.55f + 0.45f * Scatter(i, 2, seed));
    const float late = std::max(0.f, t - 0.35f - 0.25f * Scatter(i, 3, seed));
    const float size = r * (0.42f + 0.2f * open) * (0.7f + 0.3f * Scatter(i, 4, seed)) * (1 - 1.9f * late);
    if (size < 0.7f) continue;
    puffs.push_back({float(c.w) / 2 + std::cos(angle) * away,
                     float(c.h) / 2 + std::sin(angle) * away * 0.8f - t * r * rise, size, ramp,
                     Scatter(i, 5, seed) > 0.5f ? 1 : 0});
  }
  c.Puffs(puffs);
}

// Fire, then smoke: each ball cools by itself.
void Boom(Canvas& c, float t, int seed) {
  static const int lamp = Ramp("lamp"), fire = Ramp("fire"), smoke = Ramp("coal"), ash = Ramp("stone");
  const float half = float(c.w) / 2, r = half * 0.86f, open = 1 - std::pow(1 - t, 3.f);
  if (t < 0.12f) {
    c.Disc(half, half, r * 0.5f, {White(), 4});
    for (int i = 0; i < 9; i++) {
      const float a = float(i) * 2 * Pi / 9 + 0.2f, l = r * (0.62f + 0.34f * Scatter(i, 9, seed));
      c.Line(half, half, half + std::cos(a) * l, half + std::sin(a) * l, {lamp, 4}, 3);
    }
    c.Disc(half, half, r * 0.38f, {White(), 4});
    return;
  }
  std::vector<Puff> puffs;
  constexpr int Balls = 17;
  for (int i = 0; i < Balls; i++) {
    const float angle = float(i) * 2.4f, out = std::sqrt((float(i) + 0.3f) / Balls);
    const float away = r * open * out * 0.74f, heat = 1.25f - t * 1.75f - out * 0.35f + 0.3f * Scatter(i, 1, seed);
    const float late = std::max(0.f, t - 0.5f - 0.2f * Scatter(i, 2, seed));
    const float size = r * (0.34f - 0.1f * out) * (0.75f + 0.6f * open) * (1 - 2.1f * late);
    if (size < 1) continue;
    const int ramp = heat > 0.72f ? lamp : heat > 0.12f ? fire : i % 3 ? smoke : ash;
    const int lift = heat > 0.72f ? 1 : heat > 0.45f ? 1 : heat > 0.12f ? 0 : t > 0.7f ? 1 : 0;
    puffs.push_back(
        {half + std::cos(angle) * away, half + std::sin(angle) * away * 0.92f - t * r * 0.22f, size, ramp, lift});
  }
  c.Puffs(puffs);
  // Sparks outrun the smoke.
  for (int i = 0; i < 14 && t < 0.8f; i++) {
    const float a = float(i) * 0.449f + Scatter(i, 6, seed),
                l = r * (0.55f + 0.45f * open) * (0.7f + 0.3f * Scatter(i, 7, seed));
    const float x = half + std::cos(a) * l, y = half + std::sin(a) * l;
    c.Put(x, y, {lamp, t < 0.4f ? 4 : 2});
    if (t < 0.4f) c.Put(x - std::cos(a), y - std::sin(a), {fire, 3});
  }
}

// A tongue of fire from the left edge.
void Tongue(Canvas& c, float angle, float length, float width, float heat) {
  static const int fire = Ramp("fire"), lamp = Ramp("lamp");
  const float y0 = float(c.h) / 2, s = std::sin(angle), k = std::cos(angle);
  c.Fill([&](int x, int y) {
    const float px = float(x) + 0.5f, py = float(y) + 0.5f - y0;
    const float u = (px * k + py * s) / length, v = std::abs(py * k - px * s);
    if (u < 0 || u > 1) return Ink{};
    const float bulge = width * std::pow(std::sin(Pi * std::min(1.f, u * 0.8f + 0.2f)), 0.8f) * 0.5f + 0.4f;
    if (v > bulge) return Ink{};
    const float core = v / bulge + u * 0.55f;
    return core < 0.55f * heat ? Ink{White(), 4} : core < 0.95f * heat ? Ink{lamp, 3} : Ink{fire, 2};
  });
}

void Muzzles(Engine::PackWriter& writer) {
  struct Kind {
    const char* name;
    int frames, w, h;
    float spread;
  };
  for (const Kind& kind : {Kind{"fx_muzzle", 3, 16, 12, 0},
                           {"fx_muzzle_pistol", 4, 14, 10, 0},
                           {"fx_muzzle_rifle", 4, 20, 10, 0},
                           {"fx_muzzle_shotgun", 4, 20, 18, 0.42f},
                           {"fx_blast", 5, 27, 20, 0.3f}}) {
    for (int i = 0; i < kind.frames; i++) {
      Canvas c(kind.w, kind.h);
      const float t = float(i) / float(kind.frames - 1), w = float(kind.w), h = float(kind.h);
      const float length = w * (i == 0 ? 0.72f : 1 - 0.4f * t), width = h * (i == 0 ? 0.86f : 0.7f - 0.6f * t);
      if (kind.spread > 0) {
        for (const float side : {-1.f, 1.f})
          Tongue(c, side * kind.spread, length * 0.8f, width * 0.42f, 1.1f - 0.5f * t);
      }
      Tongue(c, 0, length, width * (kind.spread > 0 ? 0.66f : 1), 1.2f - 0.6f * t);
      for (int j = 0; j < 5 && i > 0; j++) {
        c.Put(w * (0.5f + 0.5f * Scatter(j, i, 3)), h * (0.15f + 0.7f * Scatter(j, i, 4)), {Ramp("lamp"), 4});
      }
      const std::string name = std::string(kind.name) + "_" + std::to_string(i);
      if (std::string_view(kind.name) == "fx_blast") {
        AddCentred(writer, name, c.Plain(), Group);
      } else {
        Add(writer, name, c.Plain(), 0, h / 2, Group);
      }
    }
  }
}

// Bits that fly apart from the middle and fall.
void Bits(Canvas& c, float t, int n, float from, float to, float reach, int ramp, int seed, int size = 1) {
  for (int i = 0; i < n; i++) {
    const float a = from + (to - from) * Scatter(i, 1, seed), speed = 0.35f + 0.65f * Scatter(i, 2, seed);
    if (t > 0.55f + 0.45f * Scatter(i, 3, seed)) continue;
    const float away = reach * speed * (1 - (1 - t) * (1 - t));
    const float x = float(c.w) / 2 + std::cos(a) * away, y = float(c.h) / 2 + std::sin(a) * away + t * t * reach * 0.4f;
    c.Box(int(x), int(y), size + (i % 3 == 0), size, {ramp, 2 + i % 3});
  }
}

void Hits(Engine::PackWriter& writer) {
  const int wood = Ramp("plank"), earth = Ramp("duster"), blood = Ramp("i.blood"), lamp = Ramp("lamp"),
            dust = Ramp("canvas");
  Frames(writer, "fx_hit_wood", 5, 14, 14, [&](Canvas& c, float t, int i) {
    if (i < 2) Star(c, 7, 7, 4 - float(i), dust);
    Bits(c, t, 9, 0, 2 * Pi, 7, wood, 1, i < 3 ? 2 : 1);
  });
  Frames(writer, "fx_hit_dirt", 5, 14, 14, [&](Canvas& c, float t, int) {
    Cloud(c, t, 6, dust, 2, 5);
    Bits(c, t, 7, Pi, 2 * Pi, 7, earth, 3);
  });
  Frames(writer, "fx_hit_spark", 4, 14, 14, [&](Canvas& c, float t, int i) {
    if (i < 3) Star(c, 7, 7, 6.5f - 2 * float(i), i == 0 ? White() : lamp);
    Bits(c, t, 8, 0, 2 * Pi, 8, lamp, 4);
  });
  Frames(writer, "fx_hit_blood", 5, 16, 14, [&](Canvas& c, float t, int i) {
    const float reach = 4 + 9 * t;
    if (i < 3) {
      c.Oval(5 + 3 * t, 7, 3.4f - 2 * t, 2.8f - 1.6f * t, {blood, 2});
      c.Line(5, 7, 5 + reach * 0.8f, 6 - 2 * t, {blood, 3}, 2.2f - t);
    }
    for (int j = 0; j < 9; j++) {
      const float a = -0.7f + 1.3f * Scatter(j, 1, 8), l = reach * (0.5f + 0.5f * Scatter(j, 2, 8));
      if (t < 0.6f + 0.4f * Scatter(j, 3, 8))
        c.Box(int(4 + std::cos(a) * l), int(7 + std::sin(a) * l + 4 * t * t), 1 + (j % 4 == 0), 1, {blood, 1 + j % 3});
    }
  });
}

void Smokes(Engine::PackWriter& writer) {
  const int dust = Ramp("canvas"), lamp = Ramp("lamp"), gold = Ramp("i.gold"), fire = Ramp("fire"),
            heal = Ramp("i.poison");
  Still(writer, "fx_smoke", 18, 18, [](Canvas& c) { Cloud(c, 0.2f, 9, White(), 3); });
  Still(writer, "fx_dust", 14, 14, [](Canvas& c) { Cloud(c, 0.15f, 7, White(), 5, 6); });
  Frames(writer, "fx_smoke", 6, 20, 20, [](Canvas& c, float t, int) { Cloud(c, 0.1f + t * 0.75f, 9.5f, White(), 3); });
  Frames(writer, "fx_dust_s", 6, 12, 9, [&](Canvas& c, float t, int) { Cloud(c, 0.05f + t * 0.8f, 5, dust, 7, 5); });
  Frames(writer, "fx_dust_m", 6, 20, 14, [&](Canvas& c, float t, int) { Cloud(c, 0.05f + t * 0.8f, 8, dust, 8, 7); });
  Frames(writer, "fx_smokecloud", 6, 96, 80, [](Canvas& c, float, int i) {
    // Rolls round itself, so that its frames can loop.
    std::vector<Puff> puffs;
    for (int k = 0; k < 19; k++) {
      const float a = float(k) * 2.4f + std::sin(float(i) * Pi / 3 + float(k)) * 0.16f, out = std::sqrt(float(k) / 19);
      const float size = 15 - 6 * out + 2 * std::sin(float(i) * Pi / 3 + float(k) * 1.7f);
      puffs.push_back({48 + std::cos(a) * out * 34, 41 + std::sin(a) * out * 27, size, White(), k % 3 - 1});
    }
    c.Puffs(puffs);
  });
  Frames(writer, "fx_land", 6, 32, 18, [&](Canvas& c, float t, int) {
    std::vector<Puff> puffs;
    for (int i = 0; i < 12; i++) {
      const float a = float(i) * Pi / 6 + 0.3f, r = 5 + 9.5f * std::sqrt(t),
                  size = (2.8f - 2.4f * t) * (0.7f + 0.5f * Scatter(i, 1, 4));
      if (size > 0.6f) puffs.push_back({16 + std::cos(a) * r, 10 + std::sin(a) * r * 0.5f - t * 2, size, dust, i % 2});
    }
    c.Puffs(puffs);
  });
  for (const char* name : {"fx_boom", "fx_explosion"}) {
    const int frames = name[3] == 'b' ? 10 : 6;
    Frames(writer, name, frames, 72, 72, [](Canvas& c, float t, int) { Boom(c, t * 0.98f, 11); });
  }
  Frames(writer, "fx_shock", 6, 72, 50, [&](Canvas& c, float t, int) {
    const float r = 8 + 27 * std::sqrt(t);
    Circle(c, 36, 25, r, r * 0.66f, 5 - 4 * t, {dust, 3}, t * 0.5f, 2);
    Circle(c, 36, 25, r * 0.94f, r * 0.6f, 2, {White(), 4}, 0.2f + t * 0.7f, 3);
  });
  Frames(writer, "fx_slam", 6, 48, 32, [&](Canvas& c, float t, int) {
    const int dark = Ramp("boot");
    for (int i = 0; i < 9; i++) {
      const float a = float(i) * 0.7f + 0.2f, l = 9 + 13 * std::min(1.f, t * 2);
      const float bend = a + 0.3f * (Scatter(i, 1, 5) - 0.5f);
      if (t > 0.85f && i % 2) continue;
      c.Line(24 + std::cos(a) * 4, 17 + std::sin(a) * 2, 24 + std::cos(bend) * l * 0.9f,
             17 + std::sin(bend) * l * 0.52f, {dark, 1}, 1.4f - t * 0.6f);
    }
    std::vector<Puff> puffs;
    for (int i = 0; i < 16; i++) {
      const float a = float(i) * Pi / 8, r = 8 + 13 * std::sqrt(t),
                  size = (4.6f - 4 * t) * (0.6f + 0.6f * Scatter(i, 1, 6));
      if (size > 0.7f) puffs.push_back({24 + std::cos(a) * r, 17 + std::sin(a) * r * 0.55f - 3 * t, size, dust, i % 2});
    }
    c.Puffs(puffs);
  });
  Frames(writer, "fx_spawn", 6, 32, 40, [&](Canvas& c, float t, int i) {
    if (i < 3) {
      c.Oval(16, 20, 6.5f - 2 * float(i), 18 - 3 * float(i), {lamp, 3});
      c.Oval(16, 20, 4 - 1.4f * float(i), 15 - 3 * float(i), {White(), 4});
    }
    std::vector<Puff> puffs;
    for (int k = 0; k < 12; k++) {
      const float a = float(k) * Pi / 6, r = 5 + 9 * t, size = (4.5f - 4 * t) * (0.6f + 0.5f * Scatter(k, 1, 7));
      if (size > 0.7f)
        puffs.push_back({16 + std::cos(a) * r, 31 + std::sin(a) * r * 0.45f - 6 * t * Scatter(k, 2, 7), size, dust, 1});
    }
    c.Puffs(puffs);
  });
  Frames(writer, "fx_phase", 8, 48, 56, [&](Canvas& c, float t, int i) {
    const float r = 6 + 19 * std::sqrt(t);
    Circle(c, 24, 30, r, r, 3.5f - 3 * t, {gold, 3}, t * 0.5f, 1);
    for (int k = 0; k < 12; k++) {
      const float a = float(k) * Pi / 6 + 0.26f, in = 4 + 16 * t, out = 10 + 15 * std::sqrt(t) + 4 * float(k % 2);
      if (t < 0.8f)
        c.Line(24 + std::cos(a) * in, 30 + std::sin(a) * in, 24 + std::cos(a) * out, 30 + std::sin(a) * out,
               {i < 3 ? White() : gold, 4}, 2.2f - 2 * t);
    }
    for (int k = 0; k < 12; k++) {
      const float x = 6 + 36 * Scatter(k, 1, 9), y = 50 - 44 * std::min(1.f, t * (0.6f + 0.7f * Scatter(k, 2, 9)));
      c.Box(int(x), int(y), 1 + k % 2, 1 + k % 2, {gold, 3 + k % 2});
    }
  });
  Frames(writer, "fx_heal", 6, 24, 32, [&](Canvas& c, float t, int i) {
    for (int k = 0; k < 8; k++) {
      const float rise = std::fmod(t + Scatter(k, 1, 2), 1.f), x = 4 + 16 * Scatter(k, 2, 2), y = 29 - 26 * rise;
      const int arm = rise < 0.6f ? 1 + k % 2 : 1;
      const Ink ink{heal, rise < 0.25f ? 2 : rise < 0.7f ? 3 : 4};
      if (i == 5 && k % 2) continue;
      c.Box(int(x) - arm, int(y), arm * 2 + 1, 1, ink);
      c.Box(int(x), int(y) - arm, 1, arm * 2 + 1, ink);
    }
  });
  Frames(writer, "fx_poison", 4, 16, 16, [&](Canvas& c, float t, int i) {
    if (i < 2) c.Disc(8, 9, 4 + float(i), {heal, 2 + i});
    if (i == 1) c.Disc(8, 9, 3, {heal, 1});
    for (int k = 0; k < 9; k++) {
      const float a = float(k) * 0.7f, l = 3 + 5 * t;
      c.Disc(8 + std::cos(a) * l, 9 + std::sin(a) * l + t * t * 2, 1.5f - t * 0.7f, {heal, 2 + k % 2});
    }
  });
  Frames(writer, "fx_elec", 4, 16, 16, [](Canvas& c, float t, int i) {
    const int spark = Ramp("i.spark");
    for (int k = 0; k < 5; k++) {
      const float a = float(k) * 1.26f + float(i) * 0.7f;
      float x = 8, y = 8;
      for (int step = 0; step < 3; step++) {
        const float turn = a + (Scatter(k, step, i) - 0.5f) * 2, nx = x + std::cos(turn) * 3.2f,
                    ny = y + std::sin(turn) * 3.2f;
        c.Line(x, y, nx, ny, {spark, 2 + step / 2}, 1);
        x = nx;
        y = ny;
      }
    }
    c.Disc(8, 8, 2.6f - t, {spark, 4});
  });
  Frames(writer, "fx_ember", 3, 4, 4, [&](Canvas& c, float, int i) {
    c.Box(1, 1, 2, 2, {i == 0 ? lamp : fire, 3 - i});
    if (i == 0) c.Box(1, 0, 1, 4, {lamp, 4});
  });
  Frames(writer, "fx_spark", 4, 12, 12, [](Canvas& c, float, int i) {
    constexpr float size[] = {4, 6, 4, 2};
    Star(c, 6, 6, size[i], White());
  });
  Frames(writer, "fx_ghostpuff", 7, 32, 40, [](Canvas& c, float t, int) {
    const int ghost = Ramp("i.glass");
    c.Fill([&](int x, int y) {
      const float u = (float(x) + 0.5f - 16 - 2 * std::sin(float(y) * 0.3f + t * 5)) / 9,
                  v = (float(y) + 0.5f - 12 + t * 4) / 9;
      const bool head = u * u + v * v < 1,
                 tail = v >= 0 && v < 2.6f && std::abs(u) < 1 - v * 0.24f + 0.16f * std::sin(float(x) + t * 6);
      if (!head && !tail) return Ink{};
      if (Noise(float(x) * 0.35f, float(y) * 0.35f + t * 3, 4) < t * 1.25f - 0.15f) return Ink{};
      if (v > -0.35f && v < 0.25f && std::abs(std::abs(u) - 0.36f) < 0.17f) return Ink{ghost, 0};
      return Ink{ghost, u + v < -0.5f ? 4 : u > 0.55f ? 2 : 3};
    });
  });
}

void Strokes(Engine::PackWriter& writer) {
  Frames(writer, "fx_slash", 4, 24, 32, [](Canvas& c, float t, int i) {
    c.Fill([&](int x, int y) {
      const float dx = float(x) + 0.5f - 6, dy = float(y) + 0.5f - 16, d = std::hypot(dx, dy),
                  hollow = std::hypot(dx + 5 - 2 * t, dy);
      if (d > 16 || hollow < 16.5f + 2 * t || dx < -3) return Ink{};
      const float along = std::atan2(dy, dx) / 1.3f;  // from -1 above to 1 below
      if (i == 0 && along > 0.1f) return Ink{};
      if (i >= 2 && along < -0.5f + float(i - 2) * 0.7f) return Ink{};
      return Ink{White(), d > 14.2f ? 4 : 3};
    });
  });
  Frames(writer, "fx_target", 4, 44, 32, [](Canvas& c, float, int i) {
    const float r = 20.5f - float(i);
    Circle(c, 22, 16, r, r * 0.7f, 2.4f, {White(), 4});
    for (int k = 0; k < 4; k++) {
      const float a = float(k) * Pi / 2 + Pi / 4, in = 4 + float(i), out = 13;
      c.Line(22 + std::cos(a) * in, 16 + std::sin(a) * in * 0.7f, 22 + std::cos(a) * out, 16 + std::sin(a) * out * 0.7f,
             {White(), 4}, 2.4f);
    }
  });
  Still(writer, "fx_spark", 9, 9, [](Canvas& c) { Star(c, 4.5f, 4.5f, 4.5f, White()); });
  for (const char* name : {"fx_glint", "fx_glint_0"}) {
    Still(writer, name, 7, 7, [](Canvas& c) {
      c.Box(3, 0, 1, 7, {White(), 4});
      c.Box(0, 3, 7, 1, {White(), 4});
      c.Box(2, 2, 3, 3, {White(), 4});
    });
  }
  Still(writer, "fx_ring", 32, 32, [](Canvas& c) { Circle(c, 16, 16, 16, 16, 1.5f, {White(), 4}); });

  const int brass = Ramp("brass"), red = Ramp("danger");
  const auto tumbling = [&](const char* name, int w, int h, float length, int body) {
    const auto paint = [&](Canvas& c, float a) {
      const float x = float(w) / 2, y = float(h) / 2, dx = std::cos(a) * length, dy = std::sin(a) * length;
      c.Line(x - dx, y - dy, x + dx, y + dy, {body, 3}, 2);
      c.Put(x - dx, y - dy, {brass, 4});
      c.Put(x + dx * 0.9f, y + dy * 0.9f, {body, 1});
    };
    Frames(writer, name, 4, w, h, [&](Canvas& c, float, int i) { paint(c, float(i) * Pi / 4); });
    Still(writer, name, w, h, [&](Canvas& c) { paint(c, 0); });
  };
  tumbling("fx_casing", 5, 5, 1.5f, brass);
  tumbling("fx_shell", 6, 6, 2, red);
  Still(writer, "fx_plank", 12, 5, [](Canvas& c) {
    const int plank = Ramp("plank");
    c.Box(1, 1, 10, 3, {plank, 2});
    c.Box(1, 1, 9, 1, {plank, 3});
    c.Put(11, 2, {plank, 3});
    c.Put(0, 3, {plank, 1});
    c.Box(3, 3, 6, 1, {plank, 1});
  });
  Still(writer, "fx_n_note", 7, 9, [](Canvas& c) {
    c.Box(4, 0, 1, 7, {White(), 4});
    c.Box(5, 1, 2, 2, {White(), 4});
    c.Oval(3, 7.4f, 2.2f, 1.6f, {White(), 4});
  });
  Still(writer, "fx_hotiron", 12, 5, [](Canvas& c) {
    const int iron = Ramp("iron"), lamp = Ramp("lamp");
    for (int x = 0; x < 12; x++) c.Box(x, 1, 1, 3, x < 7 ? Ink{lamp, 4 - x / 3} : Ink{iron, 2});
  });
  for (const char* name : {"px"}) Still(writer, name, 3, 3, [](Canvas& c) { c.Box(0, 0, 3, 3, {White(), 4}); });
}

// Fire that burns on: its noise rises and comes round after the last frame.
void Flames(Canvas& c, int frame, int frames, int seed) {
  const int fire = Ramp("fire"), lamp = Ramp("lamp");
  constexpr float scale = 0.28f;
  const int wrap = 8;
  c.Fill([&](int x, int y) {
    const float u = (float(x) + 0.5f - float(c.w) / 2) / (float(c.w) / 2), v = 1 - (float(y) + 0.5f) / float(c.h);
    const float drift = float(frame) * float(wrap) / float(frames);
    const float n = Noise(float(x) * scale + 20, float(y) * scale * 0.7f + drift, seed, wrap);
    const float edge = std::sqrt(std::max(0.f, 1 - u * u * (1.05f + v)));
    // It lies round on the ground, red where it meets it, and its tips stay inside the picture.
    const float ground = v - 0.13f * u * u, tip = std::max(0.f, v - 0.85f);
    const float heat = edge * 1.18f - v * 1.12f + (n - 0.5f) * (0.5f + v) - 7 * std::max(0.f, 0.1f - ground) - 5 * tip;
    if (ground < 0) return Ink{};
    return heat < 0.16f   ? Ink{}
           : heat < 0.3f  ? Ink{fire, 1}
           : heat < 0.5f  ? Ink{fire, 2}
           : heat < 0.72f ? Ink{fire, 3}
           : heat < 0.9f  ? Ink{lamp, 3}
                          : Ink{lamp, 4};
  });
}

void Fires(Engine::PackWriter& writer) {
  const auto burning = [&](const std::string& name, int n, int w, int h) {
    for (int i = 0; i < n; i++) {
      Canvas c(w, h);
      Flames(c, i, n, 5);
      AddStanding(writer, name + "_" + std::to_string(i), c.Plain(), Group);
      if (i == 0) AddStanding(writer, name, c.Plain(), Group);
    }
  };
  burning("hz_fire", 8, 32, 40);
  burning("st_flame", 4, 9, 12);
  for (int i = 0; i < 4; i++) {
    Canvas c(8, 10);
    const int drop = Ramp("i.poison");
    const float sink = float(i) * 0.5f;
    c.Disc(4, 6 + sink, 2.9f, {drop, 2});
    c.Line(4, 1.5f + sink, 4, 5 + sink, {drop, 2}, 1.4f);
    c.Put(3.f, 5 + sink, {drop, 4});
    AddStanding(writer, "st_drop_" + std::to_string(i), c.Outlined(), Group);
  }
}

}  // namespace

void EffectJobs(Jobs& jobs) {
  for (const auto make : {Muzzles, Hits, Smokes, Strokes, Fires, Marks}) jobs.push_back({"effects", make});
}

}  // namespace Forge
