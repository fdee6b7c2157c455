#pragma once
#include <cstdint>
#include <functional>
#include <vector>

#include "engine/Image.h"
#include "engine/Vec.h"

// What the painters of the land share: colours, chance that is the same each time, distances and rectangles.
namespace Dravo::View {

struct Rgb {
  float r, g, b;
};
inline Rgb operator*(Rgb c, float k) {
  return {c.r * k, c.g * k, c.b * k};
}
inline Rgb Mix(Rgb a, Rgb b, float t) {
  return {a.r + (b.r - a.r) * t, a.g + (b.g - a.g) * t, a.b + (b.b - a.b) * t};
}
Engine::Rgba Bytes(Rgb c, float alpha);

// Chance by place: the same floor looks the same every time it is shown.
uint32_t HashBits(uint32_t v);
uint32_t TileBits(uint32_t x, uint32_t y);  // 32 bits; the lowest few are not well mixed
int TileHash(uint32_t x, uint32_t y);       // 31 bits, all well mixed
float TileShare(uint32_t x, uint32_t y);    // from 0 to 1
float HashToShare(uint32_t bits);           // from 0 to 1
float Grain(int x, int y, int seed);        // from 0 to 1, different for each pixel
float SoftNoise(float x, float y);          // from 0 to 1, smooth; its hills are 1 apart

// The distance from each pixel to the nearest one that is marked, or to the nearest that is not.
std::vector<float> DistanceToMarked(const std::vector<uint8_t>& marked, int w, int h);
std::vector<float> DistanceToUnmarked(const std::vector<uint8_t>& marked, int w, int h);

// Few rectangles that cover the wanted ones of w x h tiles; `corner` is where the first tile lies.
std::vector<Engine::Rect> CoverTiles(int w, int h, const std::function<bool(int, int)>& wanted,
                                     Engine::Vec2 corner = {});

}  // namespace Dravo::View
