#include "forge/town/Relief.h"

#include <algorithm>
#include <cmath>
#include <cstdio>

namespace Forge {

namespace {

constexpr float PerUnit = 32;
constexpr int LongestShadow = 40;
constexpr float Sideways = 0.45f;  // pixels that a shadow falls to the right for each that it falls down
constexpr float Lip = 1.4f;        // a step in depth that gives a lit or dark edge ...
constexpr float InFront = 5;       // ... one that gives a dark line ...
constexpr float Far = 60;          // ... and one so deep that no shadow reaches across it

}  // namespace

Relief::Relief(int width, int height) : w(width - 2), h(height - 2), pixels(size_t(w) * size_t(h)) {}

const Relief::Pixel& Relief::Get(int column, int row) const {
  static const Pixel none;
  return column < 0 || row < 0 || column >= w || row >= h ? none : pixels[size_t(row * w + column)];
}

void Relief::Set(int column, int row, const Pixel& cell) {
  if (column >= 0 && row >= 0 && column < w && row < h) pixels[size_t(row * w + column)] = cell;
}

void Relief::Rect(int mid, int y, int width, int height, float depth, const Shader& shader) {
  Slope(mid, y, width, height, depth, depth, shader);
}

void Relief::Slope(int mid, int y, int width, int height, float low, float high, const Shader& shader) {
  const int left = w / 2 + mid - width / 2;
  for (int dy = 0; dy < height; dy++) {
    const float depth = low + (high - low) * float(dy) / float(std::max(1, height - 1));
    for (int dx = 0; dx < width; dx++) {
      if (const Ink ink = shader(dx, dy); ink.Opaque()) Set(left + dx, y + dy, {ink, depth});
    }
  }
}

void Relief::Draw(int mid, int y, const Canvas& painted, float depth) {
  Rect(mid, y, painted.w, painted.h, depth, [&](int dx, int dy) { return painted.Get(dx, painted.h - 1 - dy); });
}

void Relief::Glass(int mid, int y, const Canvas& view, float depth) {
  const int left = w / 2 + mid - view.w / 2;
  for (int dy = 0; dy < view.h; dy++) {
    for (int dx = 0; dx < view.w; dx++) {
      if (const Ink ink = view.Get(dx, view.h - 1 - dy); ink.Opaque()) Set(left + dx, y + dy, {ink, depth, true});
    }
  }
  lights.push_back({mid, y + view.h / 2, view.w, view.h, 'w'});
}

void Relief::Lamp(int x, int y, float depth) {
  static const int iron = Ramp("iron"), flame = Ramp("lamp");
  Canvas lantern(9, 14);
  lantern.Rect(4, 0, 1, 2, {iron, 3});
  lantern.Rect(2, 2, 5, 1, {iron, 3});
  lantern.Rect(1, 3, 7, 1, {iron, 2});
  lantern.Rect(2, 4, 5, 7, {flame, 2});
  lantern.Rect(3, 5, 3, 5, {flame, 3});
  lantern.Rect(4, 6, 1, 3, {flame, 4});
  lantern.Rect(1, 11, 7, 1, {iron, 2});
  lantern.Rect(3, 12, 3, 1, {iron, 1});
  Draw(x, y - 7, lantern, depth);
  for (int dy = -3; dy <= 3; dy++) {
    for (int dx = -2; dx <= 2; dx++) {
      const Pixel& cell = Get(w / 2 + x + dx, y + dy);
      if (cell.ink.ramp == flame) Set(w / 2 + x + dx, y + dy, {cell.ink, cell.depth, true});
    }
  }
  lights.push_back({x, y, 5, 7, 'l'});
}

// Light falls from the upper left: a pixel is in shadow when something up there stands further out.
int Relief::Shadow(int column, int row) const {
  const Pixel& cell = Get(column, row);
  for (int t = 1; t <= LongestShadow; t++) {
    const Pixel& above = Get(column - int(std::lround(float(t) * Sideways)), row + t);
    const float over = above.depth - cell.depth;
    if (above.ink.Opaque() && over > float(t) && over < Far) return t <= 3 ? 2 : 1;
  }
  return 0;
}

int Relief::Edge(int column, int row) const {
  const Pixel& cell = Get(column, row);
  const auto rise = [&](int dx, int dy) {
    const Pixel& next = Get(column + dx, row + dy);
    return next.ink.Opaque() ? next.depth - cell.depth : 0;
  };
  const float left = rise(-1, 0), right = rise(1, 0), up = rise(0, 1), down = rise(0, -1);
  if (std::max({left, right, up, down}) > InFront) return -2;
  if (down < -Lip || right < -Lip) return -1;
  return up < -Lip || left < -Lip ? 1 : 0;
}

Engine::Image Relief::ToImage() const {
  Canvas painted(w, h);
  painted.Fill([&](int x, int y) {
    const int row = h - 1 - y;
    Pixel cell = Get(x, row);
    if (cell.ink.Opaque() && !cell.glass) {
      const int shadow = Shadow(x, row), edge = Edge(x, row);
      cell.ink.step = std::clamp(cell.ink.step + (shadow ? std::min(edge, 0) : edge) - shadow, 0, 4);
    }
    return cell.ink;
  });
  return painted.ToOutlinedImage();
}

Engine::Image Relief::Glow() const {
  Engine::Image glow(w + 2, h + 2);
  for (int y = 0; y < h; y++) {
    for (int x = 0; x < w; x++) {
      const Pixel& cell = Get(x, h - 1 - y);
      if (!cell.glass) continue;
      const Engine::Rgba c = Shade(cell.ink.ramp, cell.ink.step);
      const int bright = (c.r * 3 + c.g * 5 + c.b * 2) / 10 - 30;  // people in front of the lamp stay dark
      if (bright > 15) glow.At(x + 1, y + 1) = {255, 255, 255, uint8_t(bright)};
    }
  }
  return glow;
}

std::string Relief::LightList(const std::string& name) const {
  std::string text;
  for (const Light& light : lights) {
    char line[96];
    std::snprintf(line, sizeof line, "%s;%.2f;%.2f;%.2f;%.2f;%c\n", name.c_str(), float(light.x) / PerUnit,
                  float(light.y) / PerUnit, float(light.w) / PerUnit, float(light.h) / PerUnit, light.kind);
    text += line;
  }
  return text;
}

}  // namespace Forge
