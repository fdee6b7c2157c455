#include "forge/town/Earth.h"

#include <algorithm>
#include <cmath>

#include "forge/Canvas.h"

namespace Forge {

namespace {

constexpr const char* Group = "town/earth";

void AddPicture(Engine::PackWriter& writer, const std::string& name, int i, const Canvas& canvas) {
  AddCentred(writer, Numbered("gr_" + name, i), canvas.ToImage(), Group);
}

// A tuft of grass.
Canvas Tuft(int ramp, int i) {
  Canvas c(15, 10);
  const int blades = 5 + i % 3;
  for (int k = 0; k < blades; k++) {
    const float lean = (float(k) / float(blades - 1) - 0.5f) * 2, tall = 8 - 4.5f * std::abs(lean) * Hash(k, i, 3);
    c.Line(7 + lean * 2, 9, 7 + lean * 6.5f, 9 - tall, {ramp, 1 + (k + i) % 3});
  }
  c.Rect(5, 9, 5, 1, {ramp, 1});
  return c;
}

Canvas Stones(int ramp, int i, int count, int w, int h, int pale = 0) {
  Canvas c(w, h);
  for (int k = 0; k < count; k++) {
    const float r = 1.2f + 1.6f * Hash(k, i, 5) * (k ? 0.6f : 1);
    const float x = 3 + float(w - 6) * Hash(k, i, 6), y = 3 + float(h - 6) * Hash(k, i, 7);
    c.Ellipse(x + 0.6f, y + 0.6f, r + 0.4f, 0.8f * r + 0.3f, {ramp, 1 + pale});
    c.Ellipse(x, y, r, 0.8f * r, {ramp, (k % 3 ? 2 : 3) + pale});
    c.Set(x - 0.5f * r, y - 0.5f * r, {ramp, 4});
  }
  return c;
}

// Small scattered things, each a short line.
Canvas Strewn(int ramp, int i, int count, int w, int h, float length) {
  Canvas c(w, h);
  for (int k = 0; k < count; k++) {
    const float a = Pi * Hash(k, i, 2), l = length * (0.5f + 0.5f * Hash(k, i, 3));
    const float u = 2 * Hash(k, i, 4) - 1, v = 2 * Hash(k, i, 5) - 1;
    const float x = float(w) / 2 * (1 + 0.75f * u * std::abs(u)), y = float(h) / 2 * (1 + 0.7f * v);
    c.Line(x, y, x + l * std::cos(a), y + 0.6f * l * std::sin(a), {ramp, 2 + k % 3});
  }
  return c;
}

// Footprints: darker than the ground, with a light edge.
Engine::Image Print(const std::vector<std::string>& rows) {
  Engine::Image image(int(rows[0].size()), int(rows.size()));
  for (int y = 0; y < image.h; y++) {
    for (int x = 0; x < image.w; x++) {
      const char at = rows[size_t(y)][size_t(x)];
      if (at == '#') image.At(x, y) = {74, 44, 34, 88};
      if (at == '+') image.At(x, y) = {255, 236, 200, 60};
    }
  }
  return image;
}

Canvas Flowers(int i) {
  constexpr int wide = 64, deep = 16;
  Canvas c(wide, deep);
  const int soil = Ramp("bark"), rim = Ramp("desert.stone"), leaf = Ramp("hub.plant");
  const int heads[] = {Ramp("danger"), Ramp("lamp"), Ramp("paint"), Ramp("rose")};
  c.Fill([&](int x, int y) {
    if (y < 4 || y > 13) return Ink{};
    return Ink{soil, Hash(x / 2, y / 2, i) < 0.3f ? 1 : 2};
  });
  for (int x = 0; x < wide; x += 5) {
    c.Ellipse(float(x) + 2.5f, 13.5f, 2.6f, 2, {rim, 1});
    c.Ellipse(float(x) + 2, 13, 2, 1.4f, {rim, 2 + x % 2});
  }
  for (int k = 0; k < 9; k++) {
    const float x = 4 + 7 * float(k) + 2 * Hash(k, i, 8), y = 5 + 3 * Hash(k, i, 9);
    c.Line(x, 11, x, y + 1, {leaf, 2});
    c.Ellipse(x, 10.5f, 2.4f, 1.6f, {leaf, 1 + k % 2});
    const int head = heads[(k * 3 + i) % 4];
    c.Rect(int(x) - 1, int(y), 3, 2, {head, 3});
    c.Set(int(x), int(y) - 1, {head, 4});
  }
  return c;
}

// The mound of a grave, which starts at the foot of the cross and runs south.
Canvas Grave(int i) {
  constexpr int wide = 24, deep = 30;
  Canvas c(wide, deep);
  const int earth = Ramp("desert.stone"), grass = Ramp("hub.plant");
  const auto height = [=](int x, int y) {
    const float u = (float(x) - 11) / 9.5f, v = (float(y) - 14) / 13.5f;
    return 1 - std::pow(std::abs(u), 3.f) - std::pow(std::abs(v), 8.f) -
           0.16f * Noise(float(x) * 0.3f, float(y) * 0.2f, i + 3);
  };
  c.Fill([&](int x, int y) {
    const float here = height(x, y);
    if (here < 0) return height(x - 2, y - 1) > 0.1f ? Ink{earth, 1} : Ink{};  // the shadow of the mound
    if (i && Hash(x, y / 3, i + 4) < 0.05f * float(i)) return Ink{grass, x > 11 ? 2 : 3};
    const float lit = here - height(x - 2, y - 2);
    if (Hash(x / 2, y, i + 9) < 0.05f) return Ink{earth, 2};
    return Ink{earth, lit > 0.2f ? 4 : lit < -0.16f ? 2 : 3};
  });
  return c;
}

// Puddles, each of several round hollows.
struct Hollow {
  float x, y, toX, toY, r;
};
const std::vector<Hollow> Puddles[] = {
    {{24, 29, 48, 28, 8}, {32, 26, 42, 26, 10}}, {{22, 27, 46, 28, 8}, {34, 30, 50, 30, 9}},
    {{24, 28, 50, 29, 7}, {30, 28, 38, 27, 10}}, {{18, 29, 56, 28, 7}, {32, 27, 44, 27, 10}},
    {{20, 28, 54, 29, 7}, {26, 28, 36, 28, 10}},
};

// A puddle with wet earth around it. It reflects its bank as a dark line at the upper edge, and the evening sky in the
// middle.
Engine::Image Puddle(int i) {
  constexpr float damp = 8;
  Engine::Image image(74, 56);
  const auto inside = [&](int x, int y) {  // pixels from the shore, below 0 on land
    float most = -99;
    for (const Hollow& one : Puddles[i]) {
      const float dx = one.toX - one.x, dy = one.toY - one.y, px = float(x) - one.x, py = float(y) - one.y;
      const float t = std::clamp((px * dx + py * dy) / (dx * dx + dy * dy), 0.f, 1.f);
      most = std::max(most, one.r - std::hypot(px - t * dx, py - t * dy));
    }
    return most + 5 * (Noise(float(x) * 0.08f, float(y) * 0.12f, 31 + i) - 0.5f);
  };
  const auto water = [&](int x, int y) -> Engine::Rgba {
    if (inside(x, y - 3) < 0) return {104, 72, 60, 255};
    const Hollow& pool = Puddles[i][1];
    const float u = std::abs(float(x) - pool.x), v = float(y) - pool.y;
    if ((v == 0 && u < 8) || (v == 2 && u < 4)) return {255, 226, 180, 255};  // the low sun
    return inside(x, y) > 5 ? Engine::Rgba{196, 172, 158, 255} : Engine::Rgba{152, 130, 126, 255};
  };
  for (int y = 0; y < image.h; y++) {
    for (int x = 0; x < image.w; x++) {
      const float in = inside(x, y), soaked = 5 * Noise(float(x) * 0.2f, float(y) * 0.2f, 51 + i);
      if (in >= 0) image.At(x, y) = water(x, y);
      if (in < 0 && in > soaked - damp) image.At(x, y) = {84, 48, 34, uint8_t(in > (soaked - damp) / 2 ? 130 : 60)};
    }
  }
  return image;
}

// Paving in curved rows, with gaps at the edge.
Canvas Cobbles(int wide, int deep) {
  Canvas c(wide, deep);
  const int stone = Ramp("desert.stone");
  c.Fill([&](int x, int y) {
    const float u = float(x) + 0.5f - float(wide) / 2,
                v = (float(y) + 0.5f - float(deep) / 2) * float(wide) / float(deep);
    constexpr float step = 10;
    const float r = std::hypot(u, v), turn = std::atan2(v, u) / (2 * Pi) + 0.5f;
    const int round = int(r / step);
    const int count = std::max(3, int(2 * Pi * (float(round) + 0.5f) * step / 13));
    const float at = turn * float(count) + 0.5f * float(round % 2);
    const int which = int(at) % count;
    const float missing = (r / (float(wide) / 2) - 0.68f) / 0.32f;
    if (Hash(which, round, 3) < missing) return Ink{};
    const float across = std::fmod(at, 1.f) * 13, up = std::fmod(r, step);
    if (across < 1.3f || up < 1.3f) return Ink{stone, 2};
    const float tone = Hash(which, round, 4);
    const bool lit = across < 2.8f || up < 2.4f;
    return Ink{stone, tone < 0.14f ? 2 : lit && tone > 0.6f ? 4 : 3};
  });
  return c;
}

// Stone slabs in front of a door.
Canvas Flags(int wide, int deep) {
  Canvas c(wide, deep);
  const int stone = Ramp("stone"), sand = Ramp("desert.stone");
  for (int row = 0; row * 13 < deep - 8; row++) {
    const int shift = row % 2 ? 9 : 0;
    for (int x = -shift; x < wide; x += 19) {
      const int left = std::max(x, 0) + int(2 * Hash(x, row, 2)),
                right = std::min(x + 18, wide) - int(2 * Hash(x, row, 3));
      const int top = row * 13 + int(2 * Hash(x, row, 4));
      if (right - left < 6) continue;
      c.Rect(left, top, right - left, 11, {stone, 2});
      c.Rect(left, top, right - left - 1, 10, {Hash(x, row, 5) < 0.4f ? sand : stone, 3});
      c.Rect(left, top, right - left - 1, 1, {stone, 4});
    }
  }
  return c;
}

}  // namespace

void TownEarth(Engine::PackWriter& writer) {
  const int straw = Ramp("straw"), grass = Ramp("hub.plant"), stone = Ramp("desert.stone");
  for (int i = 0; i < 4; i++) {
    AddPicture(writer, "tuft", i, Tuft(straw, i));
    AddPicture(writer, "grass", i, Tuft(grass, i));
    AddPicture(writer, "stones", i, Stones(stone, i, 1 + i % 3, 14, 9));
    AddPicture(writer, "gravel", i, Stones(Ramp("board"), i + 9, 9, 30, 18, 1));
    AddPicture(writer, "straw", i, Strewn(straw, i, 13, 30, 16, 7));
    AddPicture(writer, "chips", i, Strewn(Ramp("plank"), i, 9, 24, 12, 3));
    AddPicture(writer, "cinders", i, Strewn(Ramp("coal"), i, 14, 26, 14, 2));
  }
  for (int i = 0; i < 2; i++) AddPicture(writer, "flowers", i, Flowers(i));
  for (int i = 0; i < 3; i++) AddPicture(writer, "grave", i, Grave(i));
  for (int i = 0; i < 5; i++) AddCentred(writer, "gr_puddle_" + std::to_string(i), Puddle(i), Group);
  AddPicture(writer, "cobbles", 0, Cobbles(268, 216));
  AddPicture(writer, "flags", 0, Flags(56, 66));

  const auto print = [&](const char* name, const std::vector<std::string>& rows) {
    AddCentred(writer, name, Print(rows), Group);
  };
  print("gr_hoof_0", {".##......", "#..#.....", "#..#.##..", "+..+#..#.", "....#..#.", "....+..+."});
  print("gr_hoof_1", {"###......", "...#.....", "###+.###.", ".++.....#", ".....###+", "......++."});
  print("gr_boot_0", {".##...", ".##...", ".+..##", ".##.##", ".++.+.", "....##", "....++"});
  print("gr_boot_1", {"###.##...", "++++++...", ".........", "...###.##", "...++++++"});
}

}  // namespace Forge
