#pragma once
#include <cmath>

// sim/base/Vec.h and engine/Vec.h bring these names into their own namespaces.
namespace Base {

// x to the right, y up, everywhere.
struct Vec2 {
  float x = 0, y = 0;

  constexpr bool operator==(const Vec2&) const = default;
  constexpr Vec2& operator+=(Vec2 b) { return x += b.x, y += b.y, *this; }
  constexpr Vec2& operator-=(Vec2 b) { return x -= b.x, y -= b.y, *this; }
  constexpr Vec2& operator*=(float k) { return x *= k, y *= k, *this; }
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

constexpr float Dot(Vec2 a, Vec2 b) {
  return a.x * b.x + a.y * b.y;
}
constexpr float Cross(Vec2 a, Vec2 b) {
  return a.x * b.y - a.y * b.x;
}
constexpr float LengthSq(Vec2 a) {
  return a.x * a.x + a.y * a.y;
}
inline float Length(Vec2 a) {
  return std::sqrt(LengthSq(a));
}
constexpr float DistSq(Vec2 a, Vec2 b) {
  return LengthSq(a - b);
}
inline float Dist(Vec2 a, Vec2 b) {
  return Length(a - b);
}
constexpr Vec2 Lerp(Vec2 a, Vec2 b, float t) {  // a t below 0 or above 1 goes beyond a and b
  return a + (b - a) * t;
}
// A vector of almost no length has no direction: it gives zero.
inline Vec2 Normalized(Vec2 a) {
  const float length = Length(a);
  return length > 0.00001f ? a / length : Vec2{};
}

// A cell of a grid, or a pixel.
struct Int2 {
  int x = 0, y = 0;
  constexpr bool operator==(const Int2&) const = default;
};
constexpr Int2 operator+(Int2 a, Int2 b) {
  return {a.x + b.x, a.y + b.y};
}
constexpr Int2 operator-(Int2 a, Int2 b) {
  return {a.x - b.x, a.y - b.y};
}
// The steps from a cell to those that share an edge with it. The order matters: with another one a seed gives another
// floor.
inline constexpr Int2 Neighbours[] = {{1, 0}, {-1, 0}, {0, 1}, {0, -1}};

// By at most one step, never past `to`.
inline float MoveTowards(float from, float to, float step) {
  return std::abs(to - from) <= step ? to : from + (to > from ? step : -step);
}
// From 0 to 1, slow at both ends.
constexpr float Smoothstep(float t) {
  return t * t * (3 - 2 * t);
}

}  // namespace Base
