#include "sim/base/Vec.h"

// Not in the header: there a compiler may see a constant angle and work out its sine by itself, now and then a hair
// away from the library's. The same seed would then give another run on another compiler.
namespace Dravo::Sim {

Vec2 Rot(Vec2 a, float degrees) {
  const float radians = degrees * Deg2Rad;
  const float c = std::cos(radians), s = std::sin(radians);
  return {a.x * c - a.y * s, a.x * s + a.y * c};
}

float AngleBetween(Vec2 a, Vec2 b) {
  const float k = std::sqrt(LengthSq(a) * LengthSq(b));
  if (k < 1e-15f) return 0;
  const float cosine = Dot(a, b) / k;
  return std::acos(cosine < -1 ? -1 : cosine > 1 ? 1 : cosine) * Rad2Deg;
}

}  // namespace Dravo::Sim
