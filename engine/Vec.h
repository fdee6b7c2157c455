#pragma once
#include <algorithm>
#include <cmath>

#include "base/Vec.h"

namespace Engine {

using Base::Length;
using Base::MoveTowards;
using Base::Vec2;

// Where the point (x, y) of one space lies in another: at + right * x + up * y.
struct Affine {
  Vec2 right{1, 0}, up{0, 1}, at;

  constexpr Vec2 operator()(Vec2 p) const { return at + right * p.x + up * p.y; }
  // The point that lands on p; (0, 0) when the space is squashed into a line.
  constexpr Vec2 Inverse(Vec2 p) const {
    const float area = right.x * up.y - right.y * up.x;
    if (area == 0) return {};
    const Vec2 d = p - at;
    return {(d.x * up.y - d.y * up.x) / area, (right.x * d.y - right.y * d.x) / area};
  }
};
// First inner, then outer.
constexpr Affine operator*(const Affine& outer, const Affine& inner) {
  const Vec2 right = outer.right * inner.right.x + outer.up * inner.right.y;
  const Vec2 up = outer.right * inner.up.x + outer.up * inner.up.y;
  return {right, up, outer(inner.at)};
}
// Scaled, then turned counter-clockwise in degrees, then moved.
inline Affine Placed(Vec2 at, float degrees, Vec2 scale) {
  if (degrees == 0) return {{scale.x, 0}, {0, scale.y}, at};
  const float c = std::cos(degrees * 0.017453292f), s = std::sin(degrees * 0.017453292f);
  return {{c * scale.x, s * scale.x}, {-s * scale.y, c * scale.y}, at};
}

// Lower-left corner and size.
struct Rect {
  float x = 0, y = 0, w = 0, h = 0;

  constexpr bool operator==(const Rect&) const = default;
  constexpr float Right() const { return x + w; }
  constexpr float Top() const { return y + h; }
  constexpr Vec2 Centre() const { return {x + w / 2, y + h / 2}; }
  constexpr bool Contains(Vec2 p) const { return p.x >= x && p.y >= y && p.x < x + w && p.y < y + h; }
  constexpr bool Touches(const Rect& b) const { return x < b.x + b.w && b.x < x + w && y < b.y + b.h && b.y < y + h; }
};

// The area that two rectangles share. Where they are apart, its width or height is 0.
constexpr Rect Overlap(const Rect& a, const Rect& b) {
  const float x = std::max(a.x, b.x), y = std::max(a.y, b.y);
  return {x, y, std::max(0.f, std::min(a.Right(), b.Right()) - x), std::max(0.f, std::min(a.Top(), b.Top()) - y)};
}

// Straight alpha; channels may exceed 1 to brighten a picture.
struct Color {
  float r = 1, g = 1, b = 1, a = 1;

  constexpr bool operator==(const Color&) const = default;
  constexpr Color Fade(float alpha) const { return {r, g, b, a * alpha}; }
};
constexpr Color operator*(Color a, Color b) {
  return {a.r * b.r, a.g * b.g, a.b * b.b, a.a * b.a};
}

}  // namespace Engine
