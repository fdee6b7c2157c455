#include "forge/painted/Emblem.h"

#include <algorithm>
#include <cmath>

#include "forge/painted/Nature.h"

namespace Forge {

namespace {

constexpr int Horizon = 238;  // rows above the land, in the whole picture

}  // namespace

Engine::Image Emblem() {
  constexpr int size = 261;
  constexpr float middle = float(size) / 2;
  Scene s(size, size);
  const int wood = Ramp("stain"), brass = Ramp("brass"), iron = Ramp("iron"), fire = Ramp("fire"), lamp = Ramp("lamp");
  for (int y = 0; y < s.h; y++) {
    for (int x = 0; x < s.w; x++) {
      const float dx = float(x) + 0.5f - middle, dy = float(y) + 0.5f - middle, r = std::hypot(dx, dy),
                  a = std::atan2(dy, dx);
      const float light = (-dx * 0.6f - dy * 0.8f) / std::max(1.f, r);  // 1 towards the upper left
      // Long and short rays, each with a light and a dark side
      const float turn = a / (2 * Pi) * 24 + 24.5f, within = turn - std::floor(turn) - 0.5f;
      const float reach = int(turn) % 2 ? 130.f : 116.f, width = 0.46f * (1 - (r - 90) / (reach - 90));
      if (r >= 90 && r < reach && std::abs(within) < width) s.Set(x, y, Ink{fire, within < 0 ? 3 : r < 107 ? 2 : 1});
      if (r < 95) {  // the sun itself, in bands
        s.Set(x, y, Ink{lamp, std::clamp(int(4.6f - r / 23 + Dither(x, y) * 0.6f), 1, 4)});
      }
      // The wheel: an iron tyre, a rim of wood, twelve spokes
      const float spoke = a / (2 * Pi) * 12 + 12, off = (spoke - std::floor(spoke + 0.5f)) * 2 * Pi / 12 * r;
      const float thick = r < 44 ? 6.2f : 4.2f + 1.5f * std::sin((r - 44) / 36 * Pi);
      if (r > 27 && r < 81 && std::abs(off) < thick) {
        const float side = off / thick * (std::sin(a) * std::cos(a) > 0 ? 1.f : -1.f);
        s.Set(x, y, Ink{wood, std::abs(off) > thick - 1 ? 0 : side < -0.2f ? 3 : side > 0.4f ? 1 : 2});
      }
      if (r >= 78 && r < 100) {
        const float across = r - 78, joint = a / (2 * Pi) * 6 + 6.25f;
        const bool tyre = across > 14;
        int step = light > 0.45f ? 3 : light < -0.45f ? 1 : 2;
        if (across < 2.6f) step = std::max(1, 4 - step);
        if (tyre && across < 16) step = std::min(4, step + 1);
        if (across < 1 || across >= 21 || std::abs(across - 14) < 0.6f) step = 0;
        if (!tyre && std::abs(joint - std::floor(joint + 0.5f)) < 0.005f) step = 0;
        s.Set(x, y, Ink{tyre ? iron : wood, step});
      }
    }
  }
  const auto stud = [&](float out, float a, float r) {
    const float x = middle + std::cos(a) * out, y = middle + std::sin(a) * out;
    s.Ellipse(x, y, r + 1, r + 1, {brass, 0});
    s.Ellipse(x, y, r, r, {brass, 2});
    s.Ellipse(x - r * 0.25f, y - r * 0.25f, r * 0.6f, r * 0.6f, {brass, 4});
  };
  for (int i = 0; i < 12; i++) stud(85.5f, (float(i) + 0.5f) * Pi / 6, 2.6f);
  // A T on the hub, like a brand.
  for (const auto& [r, step] : {std::pair{38.f, 0}, {37.f, 1}, {35.5f, 3}, {33.f, 2}})
    s.Ellipse(middle, middle, r, r, {brass, step});
  s.Ellipse(middle - 2, middle - 2, 30.5f, 30.5f, {brass, 3});
  s.Ellipse(middle, middle, 29.5f, 29.5f, {wood, 1});
  s.Ellipse(middle + 1, middle + 1, 28, 28, {wood, 2});
  const auto mark = [&](int dx, int dy, Ink ink) {
    const int x = int(middle) + dx, y = int(middle) + dy;
    s.Rect(x - 16, y - 17, 33, 8, ink);
    s.Rect(x - 16, y - 17, 5, 14, ink);
    s.Rect(x + 12, y - 17, 5, 14, ink);
    s.Rect(x - 4, y - 17, 9, 35, ink);
    s.Rect(x - 10, y + 13, 21, 5, ink);
  };
  mark(1, 2, {wood, 0});
  mark(0, 0, {brass, 4});
  mark(0, 1, {brass, 3});
  for (int i = 0; i < 8; i++) stud(33.2f, float(i) * Pi / 4 + 0.39f, 1.5f);
  return s.Image();
}

Engine::Image EmblemSky() {
  Scene s(640, 360);
  Paint(s, Sky{.bands = {0x1A1430, 0x2A1C3E, 0x44264A, 0x68324E, 0x943F4C, 0xC05846, 0xE27C44, 0xF4A450, 0xFCCC78,
                         0xFFE8AC},
               .horizon = Horizon + 8,
               .sunX = 320,
               .sunY = Horizon,
               .reach = 330,
               .lift = 3.4f});
  // Beams of light from behind the wheel.
  for (int y = 0; y < Horizon; y++) {
    for (int x = 0; x < s.w; x++) {
      const float dx = float(x) - 320, dy = float(Horizon + 20 - y), r = std::hypot(dx, dy);
      const float beam = Noise(std::atan2(dy, dx) * 7 + 30, 2, 5), fade = std::max(0.f, 1 - r / 400);
      if (beam + Dither(x, y) * 0.16f > 0.56f) s.Set(x, y, Lerp(s.At(x, y), Hex(0xFFD48C), 0.17f * fade + 0.03f));
    }
  }
  Stars(s, 90, 70, Hex(0xF8E8DC), 3);
  Paint(s, Cloudbank{.top = 60,
                     .bottom = 214,
                     .length = 220,
                     .height = 16,
                     .cover = 0.45f,
                     .tones = {0x52284A, 0x8A3C4C, 0xD0684A, 0xFFC478},
                     .sunX = 0,
                     .sunY = 1,
                     .seed = 91});
  const int ledge = Ramp("desert.wall"), stone = Ramp("desert.stone");
  s.air = Air{Hex(0xC07C74), Hex(0xC85C48)}.AtDepth(0.5f);
  for (const Butte& b : {Butte{ledge, stone, 66, 110, 72, 50, 140, 4}, Butte{ledge, stone, 150, 110, 48, 16, 60, 5},
                         Butte{ledge, stone, 566, 110, 80, 64, 160, 6}, Butte{ledge, stone, 476, 110, 38, 40, 90, 7}})
    Paint(s, b);
  return s.Image();
}

Engine::Image EmblemGround() {
  Scene s(640, 360);
  constexpr uint32_t tones[] = {0xF49A50, 0xA8503C, 0x6A3030, 0x452026, 0x30161E, 0x241018, 0x1C0C12};
  for (int y = Horizon; y < s.h; y++) {
    for (int x = 0; x < s.w; x++) {
      const float down = float(y - Horizon), near = 1 - std::min(1.f, std::abs(float(x) - 320) / 360);
      const float streak = FractalNoise(float(x) * 12 / 640, std::sqrt(down) * 2.2f, 6, 12);
      const float tone = std::sqrt(down) * 0.95f + 1.5f - near * 1.3f + (streak - 0.5f) * 2.2f + Dither(x, y) * 0.5f;
      s.Set(x, y, Hex(tones[std::clamp(int(tone), down < 1 ? 0 : 1, 6)]));
    }
  }
  const int dry = Ramp("last.plant");
  s.air = {Hex(0xA05C50), {}, 0};
  for (int i = 0; i < 40; i++) {  // only at the sides, since the studio's name stands in the middle
    const float side = Hash(i, 1, 3);
    const int x = int(side < 0.5f ? side * 230 : 640 - (1 - side) * 230), up = 4 + int(Hash(i, 2, 3) * 80);
    Grass(s, dry, x, up, 16 - up / 9, 11, i, 1);
  }
  return s.Image();
}

Engine::Image TitleSun() {
  constexpr int size = 206;
  constexpr uint32_t tones[] = {0xFFC05A, 0xFDAE48, 0xFA9938, 0xF5852E, 0xEC6E28};
  Scene s(size, size);
  for (int y = 0; y < size; y++) {
    for (int x = 0; x < size; x++) {
      const float u = (float(x) + 0.5f) * 2 / size - 1, v = (float(y) + 0.5f) * 2 / size - 1;
      if (u * u + v * v > 1) continue;
      s.Set(x, y, Hex(tones[std::clamp(int(std::floor((v + 1) * 2.1f + Dither(x, y) * 0.6f + 0.3f)), 0, 4)]));
    }
  }
  return s.Image();
}

Engine::Image TitleLand() {
  constexpr int land = 147;  // the height of the ground on that page
  Scene s(640, 360);
  Paint(s, Cloudbank{.top = 96,
                     .bottom = 226,
                     .length = 250,
                     .height = 13,
                     .cover = 0.43f,
                     .tones = {0x3C150F, 0x5C2012, 0x8E3816, 0xD8682A},
                     .sunX = 0,
                     .sunY = 1,
                     .seed = 23});
  const int ledge = Ramp("canyon.wall"), stone = Ramp("canyon.stone");
  s.air = Air{Hex(0xA85038), Hex(0x9C3C18)}.AtDepth(0.62f);
  for (const Butte& b :
       {Butte{ledge, stone, 60, land - 6, 58, 46, 130, 4}, Butte{ledge, stone, 196, land - 6, 34, 60, 130, 8},
        Butte{ledge, stone, 470, land - 6, 74, 30, 110, 5}, Butte{ledge, stone, 552, land - 6, 52, 84, 170, 6}})
    Paint(s, b);
  s.air = Air{Hex(0x703428), Hex(0x5A2010)}.AtDepth(0.5f);
  Paint(s, Range{.ramp = ledge, .low = land, .high = land + 17, .length = 120, .step = 1, .rough = 0.5f, .seed = 7});
  constexpr uint32_t tones[] = {0xC45C24, 0x6A2A14, 0x42190D, 0x2C120A, 0x210F08, 0x1B0C06};
  for (int y = s.h - land; y < s.h; y++) {
    for (int x = 0; x < s.w; x++) {  // sunlight on the sand
      const float down = float(y - s.h + land), path = std::max(0.f, 1 - std::abs(float(x) - 320) / (70 + down * 0.7f));
      const float streak = FractalNoise(float(x) * 14 / 640, std::sqrt(down) * 2.4f, 16, 14);
      const float tone = 1.9f + std::sqrt(down) * 0.42f - path * 2.5f * (1 - down / land) + (streak - 0.5f) * 2.6f +
                         Dither(x, y) * 0.4f;
      s.Set(x, y, Hex(tones[std::clamp(int(tone), down < 1 ? 0 : 1, 5)]));
    }
  }
  return s.Image();
}

}  // namespace Forge
