#pragma once
#include <cmath>
#include <cstdint>
#include <vector>

#include "engine/Image.h"

// People, animals and large things are small solids, each of one material. A picture of them is taken from the south,
// tilted as the ground is, and turned for each direction; light falls from the upper left.
namespace Forge {

struct V3 {
  float x = 0, y = 0, z = 0;
};
inline V3 operator+(V3 a, V3 b) {
  return {a.x + b.x, a.y + b.y, a.z + b.z};
}
inline V3 operator-(V3 a, V3 b) {
  return {a.x - b.x, a.y - b.y, a.z - b.z};
}
inline V3 operator*(V3 a, float k) {
  return {a.x * k, a.y * k, a.z * k};
}
inline float Dot(V3 a, V3 b) {
  return a.x * b.x + a.y * b.y + a.z * b.z;
}
inline float Length(V3 a) {
  return std::sqrt(Dot(a, a));
}
V3 TurnX(V3 p, float radians);
V3 TurnY(V3 p, float radians);
V3 TurnZ(V3 p, float radians);

// How a surface is marked: the first ones with a second material, the others by light and dark alone.
enum class Pattern : uint8_t {
  None,
  Hoops,
  Stripes,
  Checks,
  ThinHoops,
  Patches,
  Planks,   // upright boards
  Courses,  // level boards
  Bricks,
  Grain,  // of wood
  Rough,  // stone
  Leaves,
  Stalks,
  Shaded,  // the far side of something
};

struct Solid {
  enum Kind : uint8_t { Capsule, Ellipsoid, Disc, Box, Cone, Ring } kind;
  V3 a, b;
  float r1 = 0, r2 = 0;
  int mat = 0;
  V3 e;
  Pattern pat = Pattern::None;
  int mat2 = 0;
  float per = 0.08f;  // of the pattern
  float yaw = 0;
};

struct Model {
  std::vector<Solid> p;

  Solid& cap(V3 a, V3 b, float r1, float r2, int mat);
  Solid& ell(V3 centre, V3 half, int mat, float yaw = 0);
  // Lying flat; curl lifts its sides, dip its front and back, sq squeezes it from front to back.
  Solid& disc(V3 centre, float r, float half, int mat, float curl = 0, float dip = 0, float sq = 1);
  Solid& box(V3 centre, V3 half, float round, int mat, float yaw = 0);
  // Upright, from a to b. open leaves a gap at the front; back keeps only what lies behind that line.
  Solid& cone(V3 a, V3 b, float r1, float r2, int mat, float sq = 0.8f, float open = 0, float back = -9);
  Solid& cone(V3 foot, float r1, float r2, float height, int mat) {
    return cone(foot, foot + V3{0, 0, height}, r1, r2, mat, 1);
  }
  // Around the x, y or z axis (0, 1, 2).
  Solid& ring(V3 centre, float r, float thick, int mat, int axis);
};

// How the whole model stands: turned about a point, then moved.
struct Stand {
  V3 x{1, 0, 0}, y{0, 1, 0}, z{0, 0, 1};  // where the model's axes point
  V3 at;

  V3 operator()(V3 p) const { return x * p.x + y * p.y + z * p.z + at; }
  V3 Back(V3 p) const {
    p = p - at;
    return {Dot(p, x), Dot(p, y), Dot(p, z)};
  }
  static Stand Facing(float radians) { return {TurnZ({1, 0, 0}, radians), TurnZ({0, 1, 0}, radians), {0, 0, 1}, {}}; }
  // Facing there with its front lifted.
  static Stand Reared(float radians, float lift) {
    return {TurnZ(TurnY({1, 0, 0}, -lift), radians),
            TurnZ({0, 1, 0}, radians),
            TurnZ(TurnY({0, 0, 1}, -lift), radians),
            {}};
  }
  // Tipped over sideways about the x axis before anything else, around a point of the model.
  Stand Tipped(float radians, V3 about) const;
};

// One picture, 32 pixels to a unit; the model's origin stands on the middle of the row `foot` pixels above the bottom.
struct Shot {
  int w = 0, h = 0, foot = 3;
  Stand stand;
};
Engine::Image Render(const Model& model, const Shot& shot);

// A shot that holds all of it.
Shot Whole(const Model& model, const Stand& stand = {});

// Where a point of the model lies in the picture, in pixels from the origin, x to the right and y up.
V3 Project(const Stand& stand, V3 p);

}  // namespace Forge
