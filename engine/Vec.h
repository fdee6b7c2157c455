#pragma once
#include <algorithm>
#include <cmath>
#include <concepts>

namespace Engine {

struct Vec2;

// A vector type of the game's own, with two floats x and y. It turns into Vec2 and back by itself, and a sum of both
// has the game's type. So a game never converts its vectors by hand.
template <class V>
concept OtherVec = !std::same_as<V, Vec2> && std::is_aggregate_v<V> && sizeof(V) == 2 * sizeof(float) && requires(V v) {
  { v.x } -> std::same_as<float&>;
  { v.y } -> std::same_as<float&>;
};

// x to the right, y up, everywhere.
struct Vec2 {
  float x = 0, y = 0;

  constexpr Vec2() = default;
  constexpr Vec2(float px, float py) : x(px), y(py) {}
  template <OtherVec V>
  constexpr Vec2(V v) : x(v.x), y(v.y) {}
  template <OtherVec V>
  constexpr operator V() const {
    return V{x, y};
  }

  constexpr bool operator==(const Vec2&) const = default;
  constexpr Vec2& operator+=(Vec2 b) { return x += b.x, y += b.y, *this; }
};

constexpr Vec2 operator+(Vec2 a, Vec2 b) {
  return {a.x + b.x, a.y + b.y};
}
constexpr Vec2 operator-(Vec2 a, Vec2 b) {
  return {a.x - b.x, a.y - b.y};
}
constexpr Vec2 operator-(Vec2 a) {
  return {-a.x, -a.y};
}
constexpr Vec2 operator*(Vec2 a, Vec2 b) {
  return {a.x * b.x, a.y * b.y};
}
constexpr Vec2 operator*(Vec2 a, float k) {
  return {a.x * k, a.y * k};
}
constexpr Vec2 operator*(float k, Vec2 a) {
  return {a.x * k, a.y * k};
}
constexpr Vec2 operator/(Vec2 a, float k) {
  return {a.x / k, a.y / k};
}
template <OtherVec V>
constexpr V operator+(Vec2 a, V b) {
  return {a.x + b.x, a.y + b.y};
}
template <OtherVec V>
constexpr V operator+(V a, Vec2 b) {
  return {a.x + b.x, a.y + b.y};
}
template <OtherVec V>
constexpr V operator-(Vec2 a, V b) {
  return {a.x - b.x, a.y - b.y};
}
template <OtherVec V>
constexpr V operator-(V a, Vec2 b) {
  return {a.x - b.x, a.y - b.y};
}

inline float Length(Vec2 a) {
  return std::sqrt(a.x * a.x + a.y * a.y);
}

// Where the point (x, y) of one space lies in another: at + right * x + up * y.
struct Affine {
  Vec2 right{1, 0}, up{0, 1}, at;

  constexpr Vec2 operator()(Vec2 p) const { return at + right * p.x + up * p.y; }
  constexpr Affine operator()(const Affine& inner) const {
    const Vec2 r = right * inner.right.x + up * inner.right.y, u = right * inner.up.x + up * inner.up.y;
    return {r, u, (*this)(inner.at)};
  }
  // The point that lands on p; (0, 0) when the space is squashed into a line.
  constexpr Vec2 Inverse(Vec2 p) const {
    const float area = right.x * up.y - right.y * up.x;
    if (area == 0) return {};
    const Vec2 d = p - at;
    return {(d.x * up.y - d.y * up.x) / area, (right.x * d.y - right.y * d.x) / area};
  }
};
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
