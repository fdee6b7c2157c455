#include "forge/painted/Buildings.h"

#include <algorithm>
#include <cmath>

namespace Forge {

namespace {

const Rgba Lamplight = Hex(0xFFB850);

int Stepped(int step) {
  return std::clamp(step, 0, 4);
}

}  // namespace

void Wall(Scene& scene, int ramp, int x, int foot, int width, int height, int step, Grain grain, int seed) {
  for (int j = 0; j < height; j++) {
    for (int i = 0; i < width; i++) {
      int tone = step;
      if (grain == Grain::Upright) tone += i % 4 == 3 ? -1 : Hash(i / 4, 1, seed) < 0.2f ? 1 : 0;
      if (grain == Grain::Level) tone += j % 3 == 2 ? -1 : Hash(j / 3, i / 23, seed) < 0.16f ? 1 : 0;
      if (grain == Grain::Brick) {
        const bool joint = j % 3 == 2 || (i + (j / 3 % 2) * 3) % 6 == 5;
        tone += joint ? -1 : Hash((i + (j / 3 % 2) * 3) / 6, j / 3, seed) < 0.2f ? 1 : 0;
      }
      if (i == 0) tone++;
      if (i >= width - 2) tone--;
      scene.Set(x + i, scene.h - foot - height + j, Ink{ramp, Stepped(tone)});
    }
  }
}

void Pane(Scene& scene, int x, int up, int width, int height, bool lit) {
  const int frame = Ramp("stain"), glass = lit ? Ramp("lamp") : Ramp("slate"), top = scene.h - up - height;
  scene.Rect(x - 1, top - 1, width + 2, height + 2, {frame, 1});
  const Air air = scene.air;
  if (lit) scene.air = {Hex(0xFFFFFF), air.haze, air.depth * 0.35f};  // haze dims lit windows less
  for (int j = 0; j < height; j++) {
    for (int i = 0; i < width; i++) {
      const bool bar = (width > 3 && i == width / 2) || (height > 4 && j == height / 2);
      const int tone = lit ? (bar ? 1 : j < height / 2 ? 3 : 2) : (bar ? 0 : i + j < width / 2 + 1 ? 2 : 1);
      scene.Set(x + i, top + j, Ink{glass, tone});
    }
  }
  if (lit) {
    scene.Glow(float(x) + float(width) / 2, float(top) + float(height) / 2, float(width + height) * 0.8f, Lamplight,
               0.28f * (1 - air.depth));
  }
  scene.air = air;
}

void Paint(Scene& scene, const FalseFront& f) {
  const int top = scene.h - f.foot - f.height, porch = std::min(17, f.height / 2);
  Wall(scene, f.wall, f.x, f.foot, f.width, f.height, f.step, f.seed % 2 ? Grain::Level : Grain::Upright, f.seed);
  // The cornice, and the false front above it.
  if (f.steps) {
    const int inset = f.width / 5;
    Wall(scene, f.wall, f.x + inset, f.foot + f.height, f.width - 2 * inset, 6, f.step, Grain::Level, f.seed);
    scene.Rect(f.x + inset - 1, top - 7, f.width - 2 * inset + 2, 1, {f.trim, Stepped(f.step + 2)});
    scene.Rect(f.x + inset - 1, top - 6, f.width - 2 * inset + 2, 1, {f.trim, f.step - 1});
  }
  scene.Rect(f.x - 2, top - 1, f.width + 4, 2, {f.trim, Stepped(f.step + 1)});
  scene.Rect(f.x - 1, top + 1, f.width + 2, 1, {f.trim, f.step - 2 < 0 ? 0 : f.step - 2});
  // An empty name board.
  const int board = f.width * 3 / 5;
  if (f.height - porch > 15 || !f.upstairs) {
    const int y = f.upstairs ? top + 3 : top + std::max(3, (f.height - porch) / 2 - 3);
    scene.Rect(f.x + (f.width - board) / 2, y, board, 5, {f.trim, f.step});
    for (int i = 3; i < board - 3; i++) {
      if (Hash(i, 3, f.seed) < 0.62f) scene.Set(f.x + (f.width - board) / 2 + i, y + 2, Ink{f.trim, 0});
    }
  }
  if (f.upstairs) {
    for (int i = 0; i < f.width / 15; i++)
      Pane(scene, f.x + 6 + i * 15, f.foot + porch + 3, 4, 7, Hash(i, 5, f.seed) < 0.7f);
  }
  // Under the porch
  scene.Rect(f.x + 1, scene.h - f.foot - porch + 3, f.width - 2, 3, {f.wall, std::max(0, f.step - 2)});
  const int door = f.x + f.width / 2 - 4;
  for (int x = f.x + 5; x + 7 < f.x + f.width - 2; x += 12) {
    if (x + 8 > door - 1 && x < door + 10) continue;
    Pane(scene, x, f.foot + 4, 6, 7, Hash(x, 7, f.seed) < 0.8f);
  }
  Pane(scene, door, f.foot + 1, 8, 12, true);
  if (f.door >= 0) {  // swing doors, with light above and below them
    scene.Rect(door, scene.h - f.foot - 9, 8, 6, {f.door, 2});
    scene.Rect(door + 3, scene.h - f.foot - 9, 2, 6, {f.door, 0});
  }
  scene.Rect(f.x - 2, scene.h - f.foot - porch, f.width + 4, 1, {f.trim, Stepped(f.step + 2)});
  scene.Rect(f.x - 2, scene.h - f.foot - porch + 1, f.width + 4, 2, {f.trim, f.step});
  for (int i = 0; i <= f.width / 16; i++) {
    const int x = f.x - 1 + i * (f.width + 1) / std::max(1, f.width / 16);
    scene.Rect(x, scene.h - f.foot - porch + 3, 1, porch - 3, {f.trim, Stepped(f.step + 1)});
  }
  scene.Rect(f.x - 3, scene.h - f.foot, f.width + 6, 1, {f.trim, Stepped(f.step + 1)});
  scene.Rect(f.x - 3, scene.h - f.foot + 1, f.width + 6, 1, {f.trim, 0});
}

void Gabled(Scene& scene, int wall, int roof, int x, int foot, int width, int height, bool lit, int step) {
  const int rise = width * 2 / 5;
  Wall(scene, wall, x, foot, width, height, step, Grain::Upright, x);
  for (int j = 0; j < rise; j++) {
    const int half = j * width / (2 * rise);
    scene.Rect(x + width / 2 - half, scene.h - foot - height - rise + j, half * 2, 1, {wall, step});
    scene.Rect(x + width / 2 - half - 2, scene.h - foot - height - rise + j, 3, 1, {roof, Stepped(step + 1)});
    scene.Rect(x + width / 2 + half - 1, scene.h - foot - height - rise + j, 3, 1, {roof, std::max(0, step - 1)});
  }
  Pane(scene, x + width / 2 - 2, foot + height / 3, 4, std::min(6, height / 2), lit);
}

void Church(Scene& scene, int wall, int roof, int x, int foot, int height, int step) {
  const int nave = height * 2 / 5, tower = height * 3 / 5, half = std::max(3, height / 10);
  for (int j = 0; j < nave / 2; j++)
    scene.Rect(x + half - 1 + j / 3, scene.h - foot - nave - nave / 2 + j, height / 2, 1, {roof, step - (j % 3 == 0)});
  Wall(scene, wall, x + half, foot, height / 2, nave, step, Grain::Level);
  Wall(scene, wall, x - half, foot, half * 2, tower, step + 1, Grain::Level);
  for (int j = 0; j < height - tower; j++) {
    const int r = half * j / (height - tower);
    scene.Rect(x - r, scene.h - foot - height + j, r, 1, {roof, Stepped(step + 1)});
    scene.Rect(x, scene.h - foot - height + j, r + 1, 1, {roof, std::max(0, step - 1)});
  }
  scene.Rect(x, scene.h - foot - height - 5, 1, 6, {roof, step});
  scene.Rect(x - 1, scene.h - foot - height - 4, 3, 1, {roof, step});
  Pane(scene, x - 1, foot + tower * 2 / 3, 3, 5, true);
  for (int i = 0; i < 3; i++) Pane(scene, x + half + 4 + i * height / 7, foot + nave / 4, 2, nave / 2, true);
}

void Mansion(Scene& scene, int x, int foot, int width, int height) {
  const int white = Ramp("plantation.wall"), marble = Ramp("plantation.stone"), slate = Ramp("plantation.shadow"),
            green = Ramp("plantation.plant");
  const int wing = width / 5, roof = height / 5, pediment = height / 4, ground = scene.h - foot;
  Wall(scene, white, x - width / 2, foot, width, height - roof - 4, 3, Grain::Level);
  for (int j = 0; j < roof; j++)
    scene.Rect(x - width / 2 + roof - j, ground - height + 4 + j, width - 2 * (roof - j), 1, {slate, j % 3 ? 2 : 1});
  for (const int side : {-1, 1}) {
    const int chimney = x + side * (width / 2 - wing / 2) - 2;
    scene.Rect(chimney, ground - height - 2, 5, 10, {Ramp("city.wall"), 2});
    scene.Rect(chimney - 1, ground - height - 3, 7, 1, {Ramp("city.wall"), 3});
    for (int row = 0; row < 2; row++) {
      for (int i = 0; i < 2; i++) {
        const int at = x + side * (width / 2 - 6 - i * (wing - 4)) - 2, up = foot + 5 + row * (height - roof) / 2;
        Pane(scene, at, up, 4, 8, (i + row) % 2 == 0);
        scene.Rect(at - 3, scene.h - up - 8, 2, 8, {green, 2});
        scene.Rect(at + 5, scene.h - up - 8, 2, 8, {green, 1});
      }
    }
  }
  // The portico: six columns under a gable.
  const int half = width / 2 - wing - 2, columns = 6, top = height - pediment;
  scene.Rect(x - half, ground - top, half * 2, top, {slate, 2});
  Pane(scene, x - 4, foot + 2, 8, 13, true);
  Pane(scene, x - 3, foot + top / 2 + 5, 6, 8, true);
  for (const int side : {-1, 1}) {
    for (int row = 0; row < 2; row++)
      Pane(scene, x + side * half * 6 / 10 - 2, foot + 5 + row * top / 2, 4, 8, row == 0);
  }
  for (int j = 0; j < pediment; j++) {
    const int r = (half + 4) * j / pediment;
    scene.Rect(x - r, ground - height + j, r * 2, 1, {white, 3});
    scene.Rect(x - r - 1, ground - height + j, 3, 1, {marble, 4});
    scene.Rect(x + r - 1, ground - height + j, 3, 1, {marble, 1});
  }
  scene.Rect(x - half - 4, ground - top, half * 2 + 8, 3, {marble, 4});
  scene.Rect(x - half - 3, ground - top + 3, half * 2 + 6, 1, {marble, 1});
  for (int i = 0; i < columns; i++) {
    const int at = x - half + i * (half * 2 - 4) / (columns - 1);
    scene.Rect(at, ground - top + 4, 1, top - 4, {marble, 4});
    scene.Rect(at + 1, ground - top + 4, 2, top - 4, {marble, 3});
    scene.Rect(at + 3, ground - top + 4, 1, top - 4, {marble, 1});
    scene.Rect(at - 1, ground - top + 4, 6, 1, {marble, 4});
    scene.Rect(at - 1, ground - 2, 6, 2, {marble, 3});
  }
  for (int i = 0; i < 3; i++) scene.Rect(x - half - 2 - i * 2, ground + i, half * 2 + 4 + i * 4, 1, {marble, 4 - i});
}

void Smoke(Scene& scene, int ramp, float x, float up, float length, float size, int seed, int step) {
  for (int i = 0; i < 16; i++) {
    const float t = float(i) / 15;
    const float cx = x + length * t, cy = float(scene.h) - up - 22 * std::pow(t, 0.6f) - 5 * Hash(i, 1, seed),
                r = size * (0.3f + t) * (0.7f + 0.5f * Hash(i, 2, seed)) * (1 - 0.5f * std::max(0.f, t - 0.7f) / 0.3f);
    for (int y = int(cy - r); y <= int(cy + r); y++) {
      for (int px = int(cx - r * 1.2f); px <= int(cx + r * 1.2f); px++) {
        const float u = (float(px) - cx) / (r * 1.2f), v = (float(y) - cy) / r;
        if (u * u + v * v > 1 || (t > 0.6f && (px + y) % 2 && Hash(px / 3, y / 2, seed) < t - 0.35f)) continue;
        const float light = -0.5f * u - 0.7f * v;
        scene.Set(px, y, Ink{ramp, Stepped(step + (light > 0.45f ? 1 : light < -0.25f ? -1 : 0))});
      }
    }
  }
}

void Factory(Scene& scene, int x, int foot, int width, int height, int chimneys, int seed, int step) {
  const int brick = Ramp("city.wall"), slate = Ramp("city.stone"), ground = scene.h - foot,
            teeth = std::max(2, width / 22);
  for (int i = 0; i < chimneys; i++) {
    const int at = x + 8 + i * (width - 16) / std::max(1, chimneys), tall = height + 26 + int(Hash(i, 1, seed) * 26);
    for (int j = 0; j < tall; j++) {
      const int r = 2 + (j > tall * 2 / 3);
      scene.Rect(at - r, ground - tall + j, r * 2 + 1, 1, {brick, step - (j % 9 == 8)});
      scene.Set(at - r, ground - tall + j, Ink{brick, Stepped(step + 1)});
      scene.Set(at + r, ground - tall + j, Ink{brick, std::max(0, step - 1)});
    }
    scene.Rect(at - 3, ground - tall - 2, 7, 3, {brick, std::max(0, step - 1)});
    Smoke(scene, Ramp("city.shadow"), float(at), float(foot + tall + 2), 74, 9, seed + i, 3);
  }
  Wall(scene, brick, x, foot, width, height, step, Grain::Brick, seed);
  const int tooth = width / teeth, rise = 9;
  for (int i = 0; i < teeth; i++) {
    for (int j = 0; j < rise; j++) {
      const int long_ = tooth * j / rise;
      scene.Rect(x + i * tooth, ground - height - rise + j, long_, 1, {slate, Stepped(step + 1 - (j % 3 == 2))});
      scene.Set(x + i * tooth, ground - height - rise + j, Ink{slate, Stepped(step + 2)});
    }
  }
  for (int row = 0; row * 13 + 12 < height; row++) {
    for (int i = 0; i * 9 + 8 < width; i++)
      Pane(scene, x + 3 + i * 9, foot + 5 + row * 13, 4, 6, Hash(i, row, seed) < 0.55f);
  }
}

void HeadFrame(Scene& scene, int x, int foot, int height) {
  const int wood = Ramp("mine.stone"), iron = Ramp("iron"), tall = height, top = scene.h - foot - tall;
  const float ground = float(scene.h - foot), fx = float(x), ft = float(top);
  for (const float side : {-1.f, 1.f}) {
    scene.Line(fx + side * 4, ft, fx + side * 11, ground, {wood, side < 0 ? 3 : 2}, 2.4f);
  }
  scene.Line(fx + 5, ft + 2, fx + 34, ground, {wood, 2}, 2.4f);  // the slanted strut
  for (int i = 1; i < 5; i++) {
    const float a = float(i) / 5, b = float(i - 1) / 5, y = ft + (ground - ft) * a, z = ft + (ground - ft) * b;
    scene.Line(fx - 4 - 7 * a, y, fx + 4 + 7 * a, y, {wood, 2}, 1.3f);
    scene.Line(fx - 4 - 7 * (i % 2 ? a : b), i % 2 ? y : z, fx + 4 + 7 * (i % 2 ? b : a), i % 2 ? z : y, {wood, 1}, 1);
  }
  scene.Rect(x - 8, top - 1, 17, 3, {wood, 3});
  for (int a = 0; a < 60; a++) {
    const float t = float(a) * 0.1047f;
    scene.Set(int(std::lround(fx + std::cos(t) * 7)), int(std::lround(ft - 8 + std::sin(t) * 7)),
              Ink{iron, t > 3 && t < 5 ? 4 : 3});
    if (a % 10 == 0) scene.Line(fx, ft - 8, fx + std::cos(t) * 6, ft - 8 + std::sin(t) * 6, {iron, 2}, 0.8f);
  }
  scene.Line(fx - 7, ft - 8, fx - 2, ground, {iron, 1}, 0.8f);
  scene.Line(fx + 6, ft - 12, fx + 52, ground - 10, {iron, 1}, 0.8f);
}

void Palisade(Scene& scene, int x, int foot, int width, int height, int seed) {
  const int log = Ramp("fort.wall"), ground = scene.h - foot;
  for (int i = 0; i < width; i += 4) {
    const int tall = height - int(Hash(i, 1, seed) * 3);
    for (int j = 0; j < tall; j++) {
      const int inset = j < 2 ? 1 - j / 2 : 0;
      for (int k = inset; k < 4 - inset; k++) {
        int tone = k == 0 ? 3 : k == 3 ? 0 : 2;
        if (Hash(i + k, j / 5, seed) < 0.12f) tone--;
        if (j < 3) tone = std::min(4, tone + 1);
        scene.Set(x + i + k, ground - tall + j, Ink{log, std::max(0, tone)});
      }
    }
  }
  scene.Rect(x, ground - height * 2 / 3, width, 2, {log, 1});
  scene.Rect(x, ground - height * 2 / 3 - 1, width, 1, {log, 3});
}

void Pickets(Scene& scene, int ramp, int x, int foot, int width, int height, int step) {
  for (const int up : {height / 3, height * 3 / 4}) scene.Rect(x, scene.h - foot - up, width, 1, {ramp, step - 1});
  for (int i = 0; i + 1 < width; i += 4) {
    scene.Rect(x + i, scene.h - foot - height + 1, 2, height - 1, {ramp, step});
    scene.Set(x + i + 1, scene.h - foot - height + 1, Ink{ramp, std::max(0, step - 2)});
    scene.Set(x + i, scene.h - foot - height, Ink{ramp, Stepped(step + 1)});
  }
}

void Rails(Scene& scene, int ramp, int x, int foot, int width, int height, int post, int step) {
  for (int i = 0; i < width; i++) {
    const float sag = std::sin(float(i % post) / float(post) * 3.14f) * 1.2f;
    for (const float up : {0.45f, 0.85f}) {
      const int y = scene.h - foot - int(float(height) * up - sag);
      scene.Set(x + i, y, Ink{ramp, Stepped(step + 1)});
      scene.Set(x + i, y + 1, Ink{ramp, step - 1});
      if (height > 20) scene.Set(x + i, y + 2, Ink{ramp, step - 1});
    }
  }
  const int wide = height > 20 ? 4 : 2;
  for (int i = 0; i <= width; i += post) {
    scene.Rect(x + i, scene.h - foot - height, wide, height, {ramp, step});
    scene.Rect(x + i, scene.h - foot - height, 1, height, {ramp, Stepped(step + 1)});
    scene.Rect(x + i + wide - 1, scene.h - foot - height, 1, height, {ramp, std::max(0, step - 1)});
  }
}

void Track(Scene& scene, int up) {
  const int wood = Ramp("board"), steel = Ramp("steel"), y = scene.h - up;
  for (int x = 0; x < scene.w; x += 8) {
    scene.Rect(x, y - 1, 5, 7, {wood, 1});
    scene.Rect(x, y - 1, 5, 1, {wood, 2});
  }
  for (const int row : {0, 4}) {
    scene.Rect(0, y + row, scene.w, 1, {steel, 3});
    scene.Rect(0, y + row + 1, scene.w, 1, {steel, 0});
  }
}

void Lamp(Scene& scene, int x, int foot, int height, float glow) {
  const int iron = Ramp("iron"), flame = Ramp("lamp"), top = scene.h - foot - height;
  scene.Glow(float(x) + 0.5f, float(top) + 4, glow, Lamplight, 0.4f);
  scene.Rect(x, top + 8, 1, height - 8, {iron, 2});
  scene.Rect(x + 1, top + 8, 1, height - 8, {iron, 0});
  scene.Rect(x - 1, scene.h - foot - 2, 4, 2, {iron, 1});
  const Air air = scene.air;
  scene.air = {};
  scene.Rect(x - 1, top + 2, 4, 5, {flame, 3});
  scene.Rect(x, top + 3, 2, 3, {flame, 4});
  scene.air = air;
  scene.Rect(x - 2, top + 1, 6, 1, {iron, 1});
  scene.Rect(x, top, 2, 1, {iron, 1});
  scene.Rect(x - 2, top + 7, 6, 1, {iron, 1});
}

void BlackGate(Scene& scene, int x, int foot, int width, int height) {
  const int black = Ramp("last.accent"), ground = scene.h - foot, half = width / 2;
  for (const int side : {-1, 1}) {
    const int at = x + side * half;
    scene.Rect(at - 3, ground - height, 7, height, {black, 1});
    scene.Rect(at - 3, ground - height, 1, height, {black, 3});
    scene.Rect(at + 2, ground - height, 2, height, {black, 0});
    scene.Rect(at - 5, ground - height - 2, 11, 3, {black, 2});
    scene.Rect(at - 4, ground - 3, 9, 3, {black, 1});
  }
  // An iron arch with the skull of a steer, and both wings of the gate ajar.
  for (int i = -half; i <= half; i++) {
    const float t = float(i) / float(half), up = 8 * (1 - t * t);
    for (int j = 0; j < 3; j++) scene.Set(x + i, ground - height - int(up) + j, Ink{black, j == 0 ? 3 : 1});
    if (i % 5 == 0) scene.Rect(x + i, ground - height - int(up) - 3, 1, 4, {black, 2});
  }
  for (const int side : {-1, 1}) {
    for (int i = 0; i < half * 2 / 3; i++) {
      const int at = x + side * (half - 4 - i), lean = i / 5;
      scene.Set(at, ground - height + 10 + lean, Ink{black, 2});
      scene.Set(at, ground - 6 + lean, Ink{black, 2});
      scene.Set(at, ground - height / 2 + lean, Ink{black, 1});
      if (i % 3 == 0) scene.Rect(at, ground - height + 7 + lean, 1, height - 10, {black, 1 + (side < 0)});
    }
  }
}

}  // namespace Forge
