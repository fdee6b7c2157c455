/*
 * Supplies eased movement, smooth noise and random numbers. Follow and Noise keep no state of
 * their own, so the same input gives the same result, while the random functions share one
 * generator that is seeded anew in each run.
 */
#include "engine/Motion.h"

#include <cstdint>
#include <random>

namespace Engine {

namespace {

// The slope of the noise at a whole point, times the way from there.
double Slope(int64_t x, int64_t y, double dx, double dy) {
  uint64_t h = uint64_t(x) * 0x9e3779b97f4a7c15u ^ uint64_t(y) * 0xc2b2ae3d27d4eb4fu;
  h = (h ^ h >> 29) * 0xbf58476d1ce4e5b9u;
  h ^= h >> 32;
  const double u = h & 1 ? dx : -dx, v = h & 2 ? dy : -dy;
  return h & 4 ? u + 0.4 * v : v + 0.4 * u;
}

std::mt19937& Chance() {
  static std::mt19937 generator{std::random_device{}()};
  return generator;
}

}  // namespace

void Follow(float& value, float& speed, float target, float time, float delta) {
  const float rate = 2 / std::max(time, 0.0001f), away = value - target;
  // The exact solution for a critically damped spring, not a sum of small steps, so a long frame
  // cannot make it unstable.
  const float push = (speed + rate * away) * delta, fade = std::exp(-rate * delta);
  const float next = target + (away + push) * fade;
  speed = (speed - rate * push) * fade;
  if ((away > 0) != (next > target)) {
    value = target, speed = 0;
  } else {
    value = next;
  }
}

float Noise(double x, double y) {
  // Rounds down, where a cast would turn -0.25 into 0: this gives cell -1 and dx 0.75.
  const double fx = std::floor(x), fy = std::floor(y), dx = x - fx, dy = y - fy;
  const int64_t ix = int64_t(fx), iy = int64_t(fy);
  const auto ease = [](double t) { return t * t * t * (t * (t * 6 - 15) + 10); };
  const double u = ease(dx), v = ease(dy);
  const double low = std::lerp(Slope(ix, iy, dx, dy), Slope(ix + 1, iy, dx - 1, dy), u);
  const double high = std::lerp(Slope(ix, iy + 1, dx, dy - 1), Slope(ix + 1, iy + 1, dx - 1, dy - 1), u);
  return float(std::clamp(0.5 + 0.7 * std::lerp(low, high, v), 0.0, 1.0));
}

float Random(float low, float high) {
  return low + (high - low) * float(Chance()() >> 8) / 16777215.f;
}

int RandomInt(int low, int below) {
  return below <= low ? low : std::uniform_int_distribution<int>(low, below - 1)(Chance());
}

Vec2 RandomInDisc() {
  // The root evens out the area: a draw of 0.25 gives radius 0.5, which encloses a quarter of the
  // disc.
  const float angle = Random(0, 6.2831853f), far = std::sqrt(Random(0, 1));
  return {std::cos(angle) * far, std::sin(angle) * far};
}

}  // namespace Engine
