#pragma once
#include <numbers>

#include "base/Vec.h"

// Mathematics that every maker of pictures and sounds shares.
namespace Forge {

using Base::Int2;
using Base::Neighbours;
using Base::Smoothstep;
using Base::Vec2;

constexpr float Pi = std::numbers::pi_v<float>, Tau = 2 * Pi;

// v modulo n, which is never negative: what leaves a tiling picture on one side comes back on the other.
constexpr int Wrap(int v, int n) {
  return ((v % n) + n) % n;
}

// A random number from 0 to 1 that is always the same for the same arguments, so that every build makes the same
// pictures.
float Hash(int x, int y, int seed);
// Value noise from 0 to 1: a Hash at each whole number, smooth in between. It tiles after `wrap` of them each way.
float Noise(float x, float y, int seed, int wrap = 1024);

// Ordered dithering with a 4 x 4 matrix, since colours are never blended: the rank of this pixel, from 0 to 15 ...
int Bayer(int x, int y);
// ... and the same as an offset from -0.5 to 0.5, to add before rounding to a shade.
float Dither(int x, int y);

}  // namespace Forge
