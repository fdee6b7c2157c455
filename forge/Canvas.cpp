#include "forge/Canvas.h"

#include <algorithm>
#include <array>
#include <cmath>

namespace Forge {

namespace {

constexpr int SmallHole = 13;  // cells; smaller ones stay open without a rim
constexpr std::array<std::pair<int, int>, 4> Sides{{{1, 0}, {-1, 0}, {0, 1}, {0, -1}}};

Engine::Rgba Rim(Ink ink) {
  const Engine::Rgba c = Shade(ink.ramp, 0);
  return {uint8_t(c.r * 62 / 100), uint8_t(c.g * 62 / 100), uint8_t(c.b * 62 / 100), 255};
}

}  // namespace

float Scatter(int x, int y, int seed) {
  uint32_t n = uint32_t(x) * 374761393u + uint32_t(y) * 668265263u + uint32_t(seed) * 2147483647u;
  n = (n ^ (n >> 13)) * 1274126177u;
  n ^= n >> 16;
  n *= 2246822519u;
  return float((n ^ (n >> 13)) & 1023) / 1023;
}

float Noise(float x, float y, int seed, int wrap) {
  const float fx = std::floor(x), fy = std::floor(y);
  const int i = int(fx), j = int(fy);
  const auto at = [&](int a, int b) { return Scatter(((a % wrap) + wrap) % wrap, ((b % wrap) + wrap) % wrap, seed); };
  const auto ease = [](float t) { return t * t * (3 - 2 * t); };
  const float u = ease(x - fx), v = ease(y - fy);
  const float a = at(i, j) + (at(i + 1, j) - at(i, j)) * u, b = at(i, j + 1) + (at(i + 1, j + 1) - at(i, j + 1)) * u;
  return a + (b - a) * v;
}

void Canvas::Put(int x, int y, Ink ink) {
  if (x >= 0 && y >= 0 && x < w && y < h) cells[size_t(y * w + x)] = {ink.ramp, std::clamp(ink.step, 0, 4)};
}

void Canvas::Fill(const std::function<Ink(int, int)>& ink) {
  for (int y = 0; y < h; y++) {
    for (int x = 0; x < w; x++) {
      if (const Ink i = ink(x, y); i.Any()) Put(x, y, i);
    }
  }
}

void Canvas::Disc(float x, float y, float r, Ink ink) {
  Oval(x, y, r, r, ink);
}

void Canvas::Oval(float cx, float cy, float rx, float ry, Ink ink) {
  Fill([&](int x, int y) {
    const float u = (float(x) + 0.5f - cx) / rx, v = (float(y) + 0.5f - cy) / ry;
    return u * u + v * v <= 1 ? ink : Ink{};
  });
}

void Canvas::Line(float x0, float y0, float x1, float y1, Ink ink, float thick) {
  const float dx = x1 - x0, dy = y1 - y0, length = std::max(1e-3f, dx * dx + dy * dy);
  Fill([&](int x, int y) {
    const float px = float(x) + 0.5f - x0, py = float(y) + 0.5f - y0;
    const float t = std::clamp((px * dx + py * dy) / length, 0.f, 1.f);
    return std::hypot(px - dx * t, py - dy * t) <= thick * 0.5f + 0.08f ? ink : Ink{};
  });
}

void Canvas::Box(int x, int y, int width, int height, Ink ink) {
  for (int j = 0; j < height; j++) {
    for (int i = 0; i < width; i++) Put(x + i, y + j, ink);
  }
}

void Canvas::Puffs(const std::vector<Puff>& balls) {
  Fill([&](int x, int y) {
    Ink ink;
    float top = -1;
    for (const Puff& p : balls) {
      const float u = (float(x) + 0.5f - p.x) / p.r, v = (float(y) + 0.5f - p.y) / p.r, q = 1 - u * u - v * v;
      if (q <= 0 || p.r <= 0) continue;
      const float z = std::sqrt(q);
      if (z * p.r <= top) continue;
      top = z * p.r;
      const float light = -0.5f * u - 0.6f * v + 0.6f * z;
      ink = {p.ramp, (light < 0 ? 1 : light < 0.55f ? 2 : 3) + p.lift};
    }
    return ink;
  });
}

void Canvas::Rows(int x, int y, const std::vector<std::string>& rows, const std::function<Ink(char)>& legend) {
  for (size_t j = 0; j < rows.size(); j++) {
    for (size_t i = 0; i < rows[j].size(); i++) {
      if (const Ink ink = legend(rows[j][i]); ink.Any()) Put(x + int(i), y + int(j), ink);
    }
  }
}

Canvas Canvas::Turned(float radians) const {
  const int size = int(std::ceil(std::hypot(float(w), float(h)))) | 1;
  Canvas turned(size, size);
  const float c = std::cos(radians), s = std::sin(radians), middle = float(size) / 2;
  turned.Fill([&](int x, int y) {
    // What most of nine points in the cell show.
    std::array<Ink, 9> seen;
    for (int i = 0; i < 9; i++) {
      const float px = float(x) + (float(i % 3) + 0.5f) / 3 - middle,
                  py = float(y) + (float(i / 3) + 0.5f) / 3 - middle;
      seen[size_t(i)] =
          Get(int(std::floor(c * px + s * py + float(w) / 2)), int(std::floor(c * py - s * px + float(h) / 2)));
    }
    return *std::max_element(seen.begin(), seen.end(), [&](const Ink& a, const Ink& b) {
      return std::count(seen.begin(), seen.end(), a) < std::count(seen.begin(), seen.end(), b);
    });
  });
  return turned;
}

Canvas Canvas::Narrowed(float share) const {
  Canvas narrow(w, h);
  const float middle = float(w) / 2;
  narrow.Fill([&](int x, int y) {
    const float from = (float(x) + 0.5f - middle) / std::max(share, 0.05f) + middle;
    return Get(int(std::floor(from)), y);
  });
  return narrow;
}

Canvas Canvas::Lighter(float at, float r) const {
  Canvas lit(w, h);
  lit.Fill([&](int x, int y) {
    Ink ink = Get(x, y);
    if (ink.Any() && std::abs(float(x) + float(y) * 0.5f - at) < r) ink.step += 2;
    return ink;
  });
  return lit;
}

Engine::Image Canvas::Plain() const {
  Engine::Image image(w, h);
  for (int y = 0; y < h; y++) {
    for (int x = 0; x < w; x++) {
      if (const Ink ink = Get(x, y); ink.Any()) image.At(x, y) = Shade(ink.ramp, ink.step);
    }
  }
  return image;
}

Engine::Image Canvas::Outlined() const {
  const int width = w + 2, height = h + 2;
  const auto full = [&](int x, int y) { return Get(x - 1, y - 1).Any(); };
  std::vector<char> known(size_t(width * height)), open(size_t(width * height));
  for (int start = 0; start < width * height; start++) {
    if (known[size_t(start)] || full(start % width, start / width)) continue;
    std::vector<int> hole{start};
    known[size_t(start)] = 1;
    bool outside = false;
    for (size_t i = 0; i < hole.size(); i++) {
      const int x = hole[i] % width, y = hole[i] / width;
      for (const auto& [dx, dy] : Sides) {
        const int nx = x + dx, ny = y + dy;
        if (nx < 0 || ny < 0 || nx >= width || ny >= height) {
          outside = true;
          continue;
        }
        if (known[size_t(ny * width + nx)] || full(nx, ny)) continue;
        known[size_t(ny * width + nx)] = 1;
        hole.push_back(ny * width + nx);
      }
    }
    if (outside || int(hole.size()) >= SmallHole) {
      for (const int cell : hole) open[size_t(cell)] = 1;
    }
  }
  Engine::Image image(width, height);
  for (int y = 0; y < height; y++) {
    for (int x = 0; x < width; x++) {
      Engine::Rgba& out = image.At(x, y);
      if (const Ink ink = Get(x - 1, y - 1); ink.Any()) out = Shade(ink.ramp, ink.step);
      if (!open[size_t(y * width + x)]) continue;
      for (const auto& [dx, dy] : Sides) {
        const Ink next = Get(x + dx - 1, y + dy - 1);
        if (!next.Any()) continue;
        const Engine::Rgba rim = Rim(next);
        if (!out.a || rim.r + rim.g + rim.b < out.r + out.g + out.b) out = rim;
      }
    }
  }
  return image;
}

void Add(Engine::PackWriter& writer, const std::string& name, const Engine::Image& image, float pivotX, float pivotY,
         const std::string& group) {
  writer.AddPicture("Art/" + name, image, {{pivotX, float(image.h) - pivotY}}, group);
}
void AddCentred(Engine::PackWriter& writer, const std::string& name, const Engine::Image& image,
                const std::string& group) {
  Add(writer, name, image, float(image.w) / 2, float(image.h) / 2, group);
}
void AddStanding(Engine::PackWriter& writer, const std::string& name, const Engine::Image& image,
                 const std::string& group) {
  Add(writer, name, image, float(image.w) / 2, float(image.h), group);
}

}  // namespace Forge
