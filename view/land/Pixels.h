#pragma once
#include <cstdint>
#include <functional>
#include <vector>

#include "engine/Image.h"
#include "engine/Vec.h"

// What the painters of holes, water and land share.
namespace Dravo::View {

struct Rgb {
  float r, g, b;
};
inline Rgb operator*(Rgb c, float k) {
  return {c.r * k, c.g * k, c.b * k};
}
inline Rgb Between(Rgb a, Rgb b, float t) {
  return {a.r + (b.r - a.r) * t, a.g + (b.g - a.g) * t, a.b + (b.b - a.b) * t};
}
Engine::Rgba Bytes(Rgb c, float alpha);

// What the patterns of the land are made of: bits well stirred, a number from 0 to 1 of them, smooth noise from 0 to 1.
uint32_t Mixed(uint32_t v);
float Unit(uint32_t v);
float SoftNoise(float x, float y);

// A number from 0 to 1 for each pixel.
float Grain(int x, int y, int seed);

// The distance from each pixel to the nearest one that has the value.
std::vector<float> Distance(const std::vector<uint8_t>& grid, int w, int h, bool value);

// Few rectangles that cover the wanted ones of w x h tiles; `corner` is where the first tile lies.
std::vector<Engine::Rect> Joined(int w, int h, const std::function<bool(int, int)>& wanted, Engine::Vec2 corner = {});

// A number for each tile: the same floor is dressed the same way every time it is shown.
struct TileMix {
  uint32_t raw;
  int value;  // 31 bits
};
TileMix Mix(int x, int y);
inline int TileHash(int x, int y) {
  return Mix(x, y).value;
}

}  // namespace Dravo::View
