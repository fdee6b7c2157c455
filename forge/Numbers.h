#pragma once
#include <numbers>

// What all who make pictures count with.
namespace Forge {

constexpr float Pi = std::numbers::pi_v<float>;

// A number from 0 to 1 that depends on nothing but these.
float Scatter(int x, int y, int seed);
// The same, smooth between whole numbers; repeats after `wrap` of them each way.
float Noise(float x, float y, int seed, int wrap = 1024);
// From 0 to 1 without a bend at either end.
constexpr float Eased(float t) {
  return t * t * (3 - 2 * t);
}

// Nothing is blended: where one shade thins out into the next, pixels take turns in a fixed order, from 0 to 15 ...
int Turn(int x, int y);
// ... or from -0.5 to 0.5, to be added before rounding.
float Dots(int x, int y);

}  // namespace Forge
