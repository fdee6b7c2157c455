#include "forge/painted/Pencil.h"

#include <algorithm>
#include <cmath>

namespace Forge {

Pencil::Pencil(int width, int height, uint32_t color, float larger)
    : w(int(float(width) * larger)),
      h(int(float(height) * larger)),
      times(larger),
      lead(Hex(color)),
      lines(w, h),
      wash(w, h) {}

void Pencil::Touch(int x, int y, float press) {
  y = h - 1 - y;
  if (!lines.Inside(x, y)) return;
  const float grain = 0.72f + 0.4f * Hash(x, y, 7);  // the texture of the paper
  lines.At(x, y) = {lead.r, lead.g, lead.b, std::max(lines.At(x, y).a, uint8_t(std::min(1.f, press * grain) * 255))};
}

void Pencil::Tint(int x, int y, uint32_t color) {
  y = h - 1 - y;
  if (!wash.Inside(x, y) || !color) return;
  const float pool = FractalNoise(float(x) / 13, float(y) / 11, 5, 64);  // uneven pigment
  const float alpha = std::floor((0.34f + 0.5f * pool + Dither(x, y) * 0.12f) * 6) / 6;
  const Rgba c = Hex(color);
  wash.At(x, y) = {c.r, c.g, c.b, uint8_t(std::clamp(alpha, 0.2f, 0.85f) * 255)};
}

void Pencil::Line(Point a, Point b, float press) {
  seed++;
  a = {a.x * times, a.y * times}, b = {b.x * times, b.y * times};
  const float length = std::max(1.f, std::hypot(b.x - a.x, b.y - a.y));
  const float run = 1.5f / length;  // lines run a little past their ends
  for (float t = -run; t <= 1 + run; t += 0.6f / length) {
    const float shake = (Noise(t * length / 9, 1, seed) - 0.5f) * 0.9f;
    Touch(int(std::lround(a.x + (b.x - a.x) * t - (b.y - a.y) / length * shake)),
          int(std::lround(a.y + (b.y - a.y) * t + (b.x - a.x) / length * shake)),
          press * (t < 0 || t > 1 ? 0.5f : 0.75f + 0.35f * Noise(t * length / 6, 2, seed)));
  }
}

void Pencil::Shape(std::initializer_list<Point> corners, uint32_t color, float press) {
  const std::vector<Point> c(corners);
  for (int y = 0; y < h && color; y++) {
    for (int x = 0; x < w; x++) {
      bool in = false;
      for (size_t i = 0, j = c.size() - 1; i < c.size(); j = i++) {
        const float fx = float(x) / times, fy = float(y) / times;
        if ((c[i].y > fy) != (c[j].y > fy) && fx < (c[j].x - c[i].x) * (fy - c[i].y) / (c[j].y - c[i].y) + c[i].x)
          in = !in;
      }
      if (in) Tint(x, y, color);
    }
  }
  for (size_t i = 0; i < c.size(); i++) Line(c[i], c[(i + 1) % c.size()], press);
}

void Pencil::Rect(float x, float y, float width, float height, uint32_t color, float press) {
  Shape({{x, y}, {x + width, y}, {x + width, y + height}, {x, y + height}}, color, press);
}

void Pencil::Circle(float x, float y, float r, uint32_t color, float press) {
  x *= times, y *= times, r *= times;
  for (int j = int(y - r); j <= int(y + r); j++) {
    for (int i = int(x - r); i <= int(x + r); i++) {
      if (std::hypot(float(i) - x, float(j) - y) < r) Tint(i, j, color);
    }
  }
  for (float a = 0; a < 6.5f; a += 0.5f / r)
    Touch(int(std::lround(x + std::cos(a) * r)), int(std::lround(y + std::sin(a) * r)), press);
}

void Pencil::Hatch(float x, float y, float width, float height, float apart, bool upright) {
  apart /= times;
  for (float at = apart; at < (upright ? width : height); at += apart) {
    upright ? Line({x + at, y + 1}, {x + at, y + height - 1}, 0.34f)
            : Line({x + 1, y + at}, {x + width - 1, y + at}, 0.34f);
  }
}

void Pencil::Window(float x, float y, float width, float height) {
  Rect(x, y, width, height, 0x8CA8B4, 0.8f);
  Line({x + width / 2, y}, {x + width / 2, y + height}, 0.5f);
  Line({x, y + height / 2}, {x + width, y + height / 2}, 0.5f);
}

void Pencil::Scrub(float x, float y, float width) {
  for (int i = 0; i < int(width / 7); i++) {
    const float at = x + width * Hash(i, 1, seed), long_ = 4 + 9 * Hash(i, 2, seed);
    Line({at, y - 2 * Hash(i, 3, seed)}, {at + long_, y - 2 * Hash(i, 3, seed)}, 0.45f);
  }
}

Drawing Pencil::Layers() const {
  return {lines, wash};
}

Engine::Image Pencil::ToImage() const {
  Engine::Image all = wash;
  for (int y = 0; y < h; y++) {
    for (int x = 0; x < w; x++) {
      const Rgba over = lines.At(x, y);
      Rgba& under = all.At(x, y);
      if (!over.a) continue;
      if (!under.a) {
        under = over;
        continue;
      }
      const uint8_t alpha = std::max(over.a, under.a);
      under = Lerp(under, over, float(over.a) / 255);
      under.a = alpha;
    }
  }
  return all;
}

Engine::Image StreetSketch() {
  constexpr float length = 466, width = 28, middle = 16, fold = 347;  // of the book in which it is drawn
  Pencil p(int(length), 34, 0x2E2420);
  for (const float side : {middle - width / 2, middle + width / 2}) {
    p.Line({3, side}, {fold - 9, side}, 0.6f);
    p.Line({fold + 9, side}, {length - 4, side}, 0.6f);
  }
  for (float x = 118; x < length - 20; x += 26) {
    if (std::abs(x + 7 - fold) > 20) p.Line({x, middle}, {x + 14, middle}, 0.4f);  // wheel tracks
  }
  p.Line({6, middle}, {27, middle});
  for (const float barb : {-5.f, 5.f}) p.Line({6, middle}, {13, middle + barb});
  return p.ToImage();
}

Drawing BuildingSketch(const std::string& id, float times) {
  Pencil p(88, 75, 0x2E2420, times);
  const auto porch = [&](float x, float width, float height) {
    p.Shape({{x - 2, height}, {x + width + 2, height}, {x + width - 1, height + 4}, {x + 1, height + 4}}, 0x9C7450);
    for (int i = 0; i <= int(width / 18); i++)
      p.Line({x + float(i) * width / float(int(width / 18)), 1},
             {x + float(i) * width / float(int(width / 18)), height}, 0.7f);
    p.Line({x - 2, 2}, {x + width + 2, 2}, 0.7f);
  };
  if (id == "stable") {
    p.Shape({{6, 1}, {82, 1}, {82, 34}, {64, 56}, {24, 56}, {6, 34}}, 0xB06A44);
    p.Line({3, 31}, {24, 58});
    p.Line({24, 58}, {64, 58});
    p.Line({64, 58}, {85, 31});
    p.Hatch(8, 2, 72, 32, 5, true);
    p.Rect(30, 1, 28, 27, 0x5C3A2C);
    p.Line({30, 1}, {44, 28}, 0.6f);
    p.Line({58, 1}, {44, 28}, 0.6f);
    p.Line({44, 1}, {44, 28});
    p.Rect(38, 38, 12, 10, 0xE0C070);
    p.Line({44, 56}, {44, 66}, 0.6f);
    p.Circle(44, 66, 3, 0xC89A4C);
  } else if (id == "store") {
    p.Rect(8, 1, 72, 46, 0xE0C48C);
    p.Shape({{18, 47}, {70, 47}, {70, 58}, {58, 63}, {30, 63}, {18, 58}}, 0xE0C48C);
    p.Hatch(9, 24, 70, 22, 4);
    p.Rect(26, 49, 36, 7, 0xF0DCB0);
    porch(8, 72, 22);
    p.Window(12, 5, 20, 13);
    p.Window(56, 5, 20, 13);
    p.Rect(38, 1, 12, 18, 0x7C4A34);
    p.Window(20, 30, 8, 11);
    p.Window(60, 30, 8, 11);
  } else if (id == "saloon") {
    p.Rect(5, 1, 78, 56, 0x6C9890);
    p.Shape({{3, 57}, {85, 57}, {85, 61}, {3, 61}}, 0xE8DCC4);
    p.Shape({{24, 61}, {64, 61}, {64, 70}, {24, 70}}, 0xE8DCC4);
    for (const float x : {12.f, 29.f, 50.f, 67.f}) p.Window(x, 35, 9, 13);
    p.Line({3, 31}, {85, 31});
    for (float x = 5; x < 84; x += 4) p.Line({x, 26}, {x, 31}, 0.45f);
    porch(5, 78, 22);
    p.Rect(36, 6, 8, 10, 0xB44A3C);
    p.Rect(44, 6, 8, 10, 0xB44A3C);
    p.Window(12, 7, 14, 10);
    p.Window(62, 7, 14, 10);
  } else if (id == "doctor") {
    p.Rect(16, 1, 56, 36, 0xE8DCC8);
    p.Shape({{12, 37}, {76, 37}, {62, 54}, {26, 54}}, 0x8C5A48);
    p.Hatch(22, 38, 44, 16, 4);
    for (const float x : {23.f, 55.f}) {
      p.Window(x, 12, 10, 14);
      p.Rect(x - 4, 12, 3, 14, 0x5C7CA4);
      p.Rect(x + 11, 12, 3, 14, 0x5C7CA4);
    }
    p.Rect(39, 1, 11, 22, 0x7C4A34);
    p.Rect(58, 54, 6, 9, 0xA4604C);
    p.Line({44, 28}, {44, 34});
    p.Line({41, 31}, {47, 31});
  } else if (id == "bank") {
    p.Rect(8, 1, 72, 42, 0xA8A4A0);
    p.Shape({{4, 43}, {84, 43}, {44, 62}}, 0xB8B4AC);
    p.Hatch(9, 2, 70, 40, 6);
    for (const float x : {14.f, 28.f, 54.f, 68.f}) p.Rect(x, 3, 6, 38, 0xE0DCD0);
    p.Rect(38, 1, 12, 26, 0x4C3A34);
    p.Circle(44, 50, 4, 0xD8B45C);
    p.Line({4, 1}, {84, 1});
  } else if (id == "gunsmith") {
    p.Rect(10, 1, 68, 44, 0x7C8898);
    p.Rect(16, 45, 56, 10, 0x8C98A8);
    p.Hatch(11, 22, 66, 22, 4, true);
    porch(10, 68, 21);
    p.Window(15, 5, 18, 11);
    p.Window(55, 5, 18, 11);
    p.Rect(38, 1, 12, 18, 0x5C3A2C);
    p.Line({24, 50}, {58, 50});  // a rifle as the shop sign
    p.Line({24, 49}, {33, 47});
    p.Line({36, 49}, {38, 46});
  } else if (id == "sheriff") {
    p.Rect(10, 1, 68, 40, 0xB88A58);
    p.Hatch(11, 2, 66, 38, 5);
    p.Rect(7, 41, 74, 5, 0x8C5E40);
    porch(10, 68, 22);
    p.Rect(39, 1, 12, 18, 0x6C4430);
    for (const float x : {16.f, 58.f}) {
      p.Rect(x, 7, 14, 10, 0x4C4448);
      for (float i = 3; i < 14; i += 3) p.Line({x + i, 7}, {x + i, 17});
    }
    for (int i = 0; i < 5; i++) {  // the star
      const float a = 1.5708f + float(i) * 2.5133f, b = a + 2.5133f;
      p.Line({44 + 6 * std::cos(a), 54 + 6 * std::sin(a)}, {44 + 6 * std::cos(b), 54 + 6 * std::sin(b)});
    }
  } else if (id == "church") {
    p.Shape({{14, 1}, {74, 1}, {74, 26}, {44, 44}, {14, 26}}, 0xF0E8DC);
    p.Line({10, 24}, {44, 46});
    p.Line({44, 46}, {78, 24});
    p.Rect(35, 30, 18, 25, 0xF0E8DC);
    p.Shape({{32, 55}, {56, 55}, {44, 69}}, 0x8C5A48);
    p.Line({44, 69}, {44, 74});
    p.Line({42, 72}, {46, 72});
    p.Circle(44, 45, 5, 0xD8B45C);
    p.Rect(38, 1, 12, 20, 0x7C4A34);
    p.Window(20, 8, 8, 14);
    p.Window(60, 8, 8, 14);
  }
  p.Scrub(0, 2, 80);
  return p.Layers();
}

Engine::Image StopSketch(const std::string& place) {
  Pencil p(65, 50, 0x33241C);
  const auto house = [&](float x, float width, float height, uint32_t color) {
    p.Rect(x, 5, width, height, color);
    p.Rect(x + 2, 5 + height, width - 4, 4, color);
    p.Window(x + width / 2 - 2, 7 + height / 3, 5, 5);
  };
  const auto cactus = [&](float x, float y, float tall) {
    p.Rect(x, y, 4, tall, 0x6C9458);
    p.Rect(x - 5, y + tall * 0.45f, 3, tall * 0.35f, 0x6C9458);
    p.Line({x - 3, y + tall * 0.45f}, {x, y + tall * 0.45f});
    p.Rect(x + 6, y + tall * 0.55f, 3, tall * 0.3f, 0x6C9458);
    p.Line({x + 4, y + tall * 0.55f}, {x + 7, y + tall * 0.55f});
  };
  const auto pine = [&](float x, float y, float tall) {
    for (int i = 0; i < 3; i++) {
      const float up = y + tall * (0.12f + 0.27f * float(i)), r = tall * (0.27f - 0.065f * float(i));
      p.Shape({{x - r, up}, {x + r, up}, {x, up + tall * 0.38f}}, 0x5C8058);
    }
    p.Line({x, y}, {x, y + tall * 0.1f});
  };
  if (place == "home") {
    house(3, 15, 14, 0xC89A68);
    house(20, 13, 18, 0x7CA098);
    p.Rect(37, 5, 16, 15, 0xEEE4D4);
    p.Shape({{35, 20}, {55, 20}, {45, 28}}, 0x9C6450);
    p.Rect(42, 24, 6, 13, 0xEEE4D4);
    p.Shape({{41, 37}, {49, 37}, {45, 45}}, 0x9C6450);
    p.Line({45, 45}, {45, 49});
    p.Line({43, 47}, {47, 47});
  } else if (place == "desert") {
    p.Circle(49, 33, 7, 0xF0B45C);
    p.Shape({{2, 6}, {8, 24}, {26, 24}, {32, 6}}, 0xC88C5C);
    p.Hatch(8, 9, 18, 14, 4);
    cactus(42, 4, 24);
  } else if (place == "town") {
    house(2, 17, 16, 0xB46A50);
    house(21, 22, 22, 0x7CA098);
    house(45, 17, 15, 0xC89A68);
    p.Line({20, 13}, {44, 13});
    p.Rect(29, 5, 6, 7, 0xB44A3C);
  } else if (place == "forest") {
    pine(12, 5, 30);
    pine(30, 4, 42);
    pine(49, 5, 34);
    pine(21, 3, 20);
  } else if (place == "plantation") {
    p.Rect(10, 5, 45, 22, 0xF4EEE0);
    p.Shape({{7, 27}, {58, 27}, {32, 41}}, 0xF4EEE0);
    for (const float x : {13.f, 22.f, 39.f, 48.f}) p.Rect(x, 6, 4, 20, 0xFFFFFF);
    p.Rect(29, 5, 7, 13, 0x6C4A3C);
    p.Circle(5, 14, 4, 0x6C9458);
    p.Circle(60, 14, 4, 0x6C9458);
  } else if (place == "city") {
    p.Rect(3, 5, 27, 16, 0xA85C4C);
    p.Shape({{3, 21}, {12, 28}, {12, 21}, {21, 28}, {21, 21}, {30, 28}, {30, 21}}, 0x8C8C98);
    p.Rect(23, 28, 4, 16, 0xA85C4C);
    for (int i = 0; i < 4; i++)
      p.Circle(29 + float(i) * 6, 45 - float(i % 2) * 2, 2.5f + float(i) * 0.4f, 0xB0A8A8, 0.5f);
    p.Rect(35, 9, 26, 13, 0xB47848);
    p.Hatch(35, 9, 26, 13, 4, true);
    for (const float x : {40.f, 46.f, 56.f}) p.Circle(x, 6, 3, 0x6C6870);
    p.Line({0, 3}, {64, 3});
  } else if (place == "mine") {
    p.Shape({{0, 5}, {18, 36}, {26, 28}, {42, 44}, {64, 5}}, 0x98A4BC);
    p.Rect(24, 5, 16, 14, 0x3C3440);
    p.Line({24, 5}, {24, 20});
    p.Line({40, 5}, {40, 20});
    p.Line({22, 20}, {42, 20});
    p.Shape({{44, 6}, {58, 6}, {60, 14}, {42, 14}}, 0x7C8490);
    p.Circle(47, 4, 2, 0x5C5C68);
    p.Circle(55, 4, 2, 0x5C5C68);
  } else if (place == "canyon") {
    p.Shape({{0, 4}, {0, 44}, {16, 43}, {19, 24}, {25, 4}}, 0xC87854);
    p.Shape({{64, 4}, {64, 46}, {47, 45}, {43, 22}, {38, 4}}, 0xC87854);
    for (const float y : {12.f, 20.f, 29.f, 36.f}) {
      p.Line({0, y}, {18, y - 1}, 0.5f);
      p.Line({45, y + 2}, {64, y}, 0.5f);
    }
    p.Line({26, 3}, {32, 22}, 0.6f);
    p.Line({37, 3}, {34, 22}, 0.6f);
  } else if (place == "bayou") {
    for (const auto& [x, tall] : {std::pair{14.f, 32.f}, {46.f, 36.f}}) {
      p.Shape({{x - 5, 6}, {x - 1, 12}, {x - 1, tall}, {x + 2, tall}, {x + 2, 12}, {x + 6, 6}}, 0x948C78);
      p.Circle(x - 6, tall, 6, 0x7C9854);
      p.Circle(x + 7, tall, 6, 0x7C9854);
      p.Circle(x, tall + 4, 7, 0x7C9854);
      for (float i = -10; i < 12; i += 3) p.Line({x + i, tall - 4}, {x + i, tall - 12}, 0.45f);
    }
    for (const float y : {3.f, 6.f}) p.Line({4, y}, {60, y}, 0.5f);
  } else if (place == "fort") {
    for (float x = 4; x < 60; x += 4) p.Shape({{x, 5}, {x + 4, 5}, {x + 4, 20}, {x + 2, 23}, {x, 20}}, 0xB88A58);
    for (const float x : {3.f, 49.f}) {
      p.Rect(x, 5, 12, 25, 0xB88A58);
      p.Shape({{x - 2, 30}, {x + 14, 30}, {x + 6, 38}}, 0x8C5E40);
    }
    p.Line({32, 20}, {32, 46});
    p.Shape({{32, 46}, {46, 44}, {46, 37}, {32, 39}}, 0x5C7CB4);
  } else if (place == "outskirts") {
    p.Shape({{0, 3}, {64, 3}, {64, 22}, {0, 22}}, 0xC8A078, 0);
    p.Line({0, 22}, {64, 22});
    p.Line({10, 3}, {27, 22});
    p.Line({56, 3}, {38, 22});
    for (const float x : {24.f, 38.f}) p.Rect(x, 22, 3, 17, 0x4C3C44);  // the gate at its end
    p.Line({22, 40}, {43, 40});
    p.Line({22, 42}, {43, 42});
    for (const float x : {29.f, 32.f, 35.f}) p.Line({x, 22}, {x, 33}, 0.6f);
    for (const auto& [x, size] : {std::pair{5.f, 1.f}, {15.f, 0.6f}, {59.f, 1.f}, {50.f, 0.6f}}) {
      p.Line({x, 25 - 14 * size}, {x, 25 + 8 * size});
      p.Line({x - 3 * size, 25 + 4 * size}, {x + 3 * size, 25 + 4 * size});
    }
  }
  p.Scrub(2, 3, 52);
  return p.ToImage();
}

}  // namespace Forge
