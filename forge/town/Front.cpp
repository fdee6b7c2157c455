#include "forge/town/Front.h"

#include <algorithm>
#include <cmath>
#include <cstdio>

namespace Forge {

namespace {

constexpr float PerUnit = 32;
constexpr int LongestShadow = 40;
constexpr float Sideways = 0.45f;  // a shadow falls so far to the right for each cell that it falls down
constexpr float Lip = 1.4f, InFront = 5, Far = 60;  // steps of depth that give an edge, a dark line, nothing at all

}  // namespace

Front::Front(int width, int height) : w(width - 2), h(height - 2), cells(size_t(w) * size_t(h)) {}

const Front::Cell& Front::At(int column, int row) const {
  static const Cell none;
  return column < 0 || row < 0 || column >= w || row >= h ? none : cells[size_t(row * w + column)];
}

void Front::Put(int column, int row, const Cell& cell) {
  if (column >= 0 && row >= 0 && column < w && row < h) cells[size_t(row * w + column)] = cell;
}

void Front::Part(int mid, int y, int width, int height, float out, const Surface& surface) {
  Slope(mid, y, width, height, out, out, surface);
}

void Front::Slope(int mid, int y, int width, int height, float low, float high, const Surface& surface) {
  const int left = w / 2 + mid - width / 2;
  for (int dy = 0; dy < height; dy++) {
    const float out = low + (high - low) * float(dy) / float(std::max(1, height - 1));
    for (int dx = 0; dx < width; dx++) {
      if (const Ink ink = surface(dx, dy); ink.Any()) Put(left + dx, y + dy, {ink, out});
    }
  }
}

void Front::Lay(int mid, int y, const Canvas& painted, float out) {
  Part(mid, y, painted.w, painted.h, out, [&](int dx, int dy) { return painted.Get(dx, painted.h - 1 - dy); });
}

void Front::Glass(int mid, int y, const Canvas& view, float out) {
  const int left = w / 2 + mid - view.w / 2;
  for (int dy = 0; dy < view.h; dy++) {
    for (int dx = 0; dx < view.w; dx++) {
      if (const Ink ink = view.Get(dx, view.h - 1 - dy); ink.Any()) Put(left + dx, y + dy, {ink, out, true});
    }
  }
  lights.push_back({mid, y + view.h / 2, view.w, view.h, 'w'});
}

void Front::Lamp(int x, int y, float out) {
  static const int iron = Ramp("iron"), flame = Ramp("lamp");
  Canvas lantern(9, 14);
  lantern.Box(4, 0, 1, 2, {iron, 3});
  lantern.Box(2, 2, 5, 1, {iron, 3});
  lantern.Box(1, 3, 7, 1, {iron, 2});
  lantern.Box(2, 4, 5, 7, {flame, 2});
  lantern.Box(3, 5, 3, 5, {flame, 3});
  lantern.Box(4, 6, 1, 3, {flame, 4});
  lantern.Box(1, 11, 7, 1, {iron, 2});
  lantern.Box(3, 12, 3, 1, {iron, 1});
  Lay(x, y - 7, lantern, out);
  for (int dy = -3; dy <= 3; dy++) {
    for (int dx = -2; dx <= 2; dx++) {
      const Cell& cell = At(w / 2 + x + dx, y + dy);
      if (cell.ink.ramp == flame) Put(w / 2 + x + dx, y + dy, {cell.ink, cell.out, true});
    }
  }
  lights.push_back({x, y, 5, 7, 'l'});
}

// Light falls from the upper left: what stands further out up there takes it away.
int Front::Shadow(int column, int row) const {
  const Cell& cell = At(column, row);
  for (int t = 1; t <= LongestShadow; t++) {
    const Cell& above = At(column - int(std::lround(float(t) * Sideways)), row + t);
    const float over = above.out - cell.out;
    if (above.ink.Any() && over > float(t) && over < Far) return t <= 3 ? 2 : 1;
  }
  return 0;
}

int Front::Edge(int column, int row) const {
  const Cell& cell = At(column, row);
  const auto rise = [&](int dx, int dy) {
    const Cell& next = At(column + dx, row + dy);
    return next.ink.Any() ? next.out - cell.out : 0;
  };
  const float left = rise(-1, 0), right = rise(1, 0), up = rise(0, 1), down = rise(0, -1);
  if (std::max({left, right, up, down}) > InFront) return -2;
  if (down < -Lip || right < -Lip) return -1;
  return up < -Lip || left < -Lip ? 1 : 0;
}

Engine::Image Front::Picture() const {
  Canvas painted(w, h);
  painted.Fill([&](int x, int y) {
    const int row = h - 1 - y;
    Cell cell = At(x, row);
    if (cell.ink.Any() && !cell.glass) {
      const int shadow = Shadow(x, row), edge = Edge(x, row);
      cell.ink.step = std::clamp(cell.ink.step + (shadow ? std::min(edge, 0) : edge) - shadow, 0, 4);
    }
    return cell.ink;
  });
  return painted.Outlined();
}

Engine::Image Front::Glow() const {
  Engine::Image glow(w + 2, h + 2);
  for (int y = 0; y < h; y++) {
    for (int x = 0; x < w; x++) {
      const Cell& cell = At(x, h - 1 - y);
      if (!cell.glass) continue;
      const Engine::Rgba c = Shade(cell.ink.ramp, cell.ink.step);
      const int bright = (c.r * 3 + c.g * 5 + c.b * 2) / 10 - 30;  // who stands before the lamp stays dark
      if (bright > 15) glow.At(x + 1, y + 1) = {255, 255, 255, uint8_t(bright)};
    }
  }
  return glow;
}

std::string Front::Lights(const std::string& name) const {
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
