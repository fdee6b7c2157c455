#pragma once
#include <cmath>
#include <cstdint>

#include "base/Vec.h"

namespace Dravo::Sim {

// Vectors count world units: one tile of the map is one unit.
using Base::Cross;
using Base::Dist;
using Base::DistSq;
using Base::Dot;
using Base::Int2;
using Base::Length;
using Base::LengthSq;
using Base::Lerp;
using Base::MoveTowards;
using Base::Neighbours;
using Base::Normalized;
using Base::Smoothstep;
using Base::Vec2;

inline constexpr Vec2 Up{0, 1}, Down{0, -1}, Left{-1, 0}, Right{1, 0};

inline constexpr float Pi = 3.14159265f;
inline constexpr float Deg2Rad = 0.017453292f;
inline constexpr float Rad2Deg = 57.29578f;

// Turned counter-clockwise by an angle in degrees.
Vec2 Rot(Vec2 a, float degrees);

// The unsigned angle between two directions in degrees; 0 where one of them has no length.
float AngleBetween(Vec2 a, Vec2 b);

// The same angle, positive counter-clockwise from a to b.
inline float SignedAngle(Vec2 a, Vec2 b) {
  return Cross(a, b) < 0 ? -AngleBetween(a, b) : AngleBetween(a, b);
}

inline float Clamp(float v, float lo, float hi) {
  return v < lo ? lo : v > hi ? hi : v;
}
inline int Clamp(int v, int lo, int hi) {
  return v < lo ? lo : v > hi ? hi : v;
}
inline float Clamp01(float v) {
  return Clamp(v, 0.f, 1.f);
}
inline float Lerp(float a, float b, float t) {  // never beyond a and b
  return a + (b - a) * Clamp01(t);
}

inline Vec2 Capped(Vec2 a, float most) {
  return Length(a) > most ? Normalized(a) * most : a;
}
inline Vec2 Toward(Vec2 from, Vec2 to, float step) {
  const Vec2 way = to - from;
  return Length(way) <= step ? to : from + Normalized(way) * step;
}
inline void CountDown(float& timer, float dt) {
  if (timer > 0) timer -= dt;
}

// Halves go to the even neighbour, as every price, purse and key in the game expects.
inline int RoundEven(float v) {
  return int(std::nearbyint(v));
}
// Without std::floor, which is several times slower in a build that must also run on old processors.
inline int FloorInt(float v) {
  const int whole = int(v);
  return whole - (v < float(whole));
}
inline int CeilInt(float v) {
  const int whole = int(v);
  return whole + (v > float(whole));
}

// Cells are tiles, or the cells of a finer grid, whose width `size` tells.
inline Vec2 MiddleOf(Int2 cell, float size = 1) {
  return {(float(cell.x) + 0.5f) * size, (float(cell.y) + 0.5f) * size};
}
inline Int2 CellOf(Vec2 p, float size = 1) {
  return {FloorInt(p.x / size), FloorInt(p.y / size)};
}

struct IntRect {
  int x = 0, y = 0, w = 0, h = 0;
  bool operator==(const IntRect&) const = default;
  bool Contains(Int2 p) const { return p.x >= x && p.y >= y && p.x < x + w && p.y < y + h; }
};

}  // namespace Dravo::Sim
