#pragma once
#include <cmath>
#include <cstdint>
#include <span>
#include <vector>

#include "sim/base/Vec.h"
#include "sim/world/Names.h"

// Walls stand on tiles, but where those make a stair everybody sees one slanted face, and expects to be led along it.
// The same faces are drawn and walked along.
namespace Dravo::Sim {

// It fills an inner corner of the wall, from `from` to `to`.
struct Face {
  Vec2 corner, from, to;
  Vec2 out;  // into the open, of length 1

  float Before(Vec2 p) const { return Dot(p - from, out); }  // how far
  bool Fills(Vec2 p, float by) const {                       // some of a square around p
    const Vec2 middle = (from + to) / 2, half = corner - middle;
    const bool within =
        std::abs(p.x - middle.x) < std::abs(half.x) + by && std::abs(p.y - middle.y) < std::abs(half.y) + by;
    return within && Before(p) < by * (std::abs(out.x) + std::abs(out.y));
  }
  // Whether a round body is in the nook, at least with a shoulder. Who stands beside the face or beyond the walls is
  // not.
  bool Behind(Vec2 p, float r) const {
    const float along = Dot(p - from, to - from);
    return Before(p) < r && along >= 0 && along <= LengthSq(to - from) && Dot(p - corner, out) > 0;
  }
};

// All of a kind, found by their place.
class Faces {
 public:
  // Those that reach into a tile or one beside it.
  std::span<const Face> Near(Int2 tile) const {
    if (tile.x < 0 || tile.y < 0 || tile.x >= w || tile.y >= h) return {};
    const size_t key = size_t(tile.x + tile.y * w);
    return {faces.data() + first[key], faces.data() + first[key + 1]};
  }
  // Whether what lies there would lie in the wall.
  bool Hides(Vec2 p, float r) const;

 protected:
  // Whether they are of another map, or of walls that have changed since.
  bool Outdated(const FloorMap& of) const;
  void Lay(const FloorMap& of, const std::vector<Face>& all);

 private:
  int w = 0, h = 0;
  uint32_t map = 0, walls = 0;  // as they were then
  std::vector<uint32_t> first;  // by tile, into faces
  std::vector<Face> faces;
};

class Outline : public Faces {
 public:
  enum Ground { Floor, Walls };  // what ends there: the floor at its walls, or the walls at the land outside
  explicit Outline(Ground what = Floor) : ground(what) {}

  // Once a tick, and before anybody asks who has changed walls himself.
  void Refresh(const WorldState& w);

 private:
  Ground ground;
};

// A post that stands so close to a wall that nobody fits between them makes a corner with it, too, and so do two things
// of a row that is not quite straight. Nothing is drawn there, but a face leads the rider on who would else be held in
// the corner.
class Wedges : public Faces {
 public:
  void Refresh(const WorldState& w);

 private:
  uint32_t props = 0;   // as they stood then
  bool glides = false;  // over the low ones
};

}  // namespace Dravo::Sim
