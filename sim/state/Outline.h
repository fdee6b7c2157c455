#pragma once
#include <cmath>
#include <cstdint>
#include <span>
#include <vector>

#include "sim/base/Vec.h"
#include "sim/state/Names.h"

// Walls stand on tiles. Where the tiles make a stair, one slanted wall is drawn across the steps, and the player slides
// along it: both read its faces here.
namespace Dravo::Sim {

// A slanted piece of wall. It cuts off the corner where two straight walls meet, from a point on one of them to a point
// on the other. What lies between it and the corner is floor by its tile: the nook.
struct Face {
  Vec2 corner, from, to;
  Vec2 normal;  // towards the open floor, of length 1

  float Distance(Vec2 p) const { return Dot(p - from, normal); }  // negative behind it
  // Whether the nook and a square overlap.
  bool Overlaps(Vec2 center, float halfSide) const {
    const Vec2 middle = (from + to) / 2, half = corner - middle;
    const bool boxes = std::abs(center.x - middle.x) < std::abs(half.x) + halfSide &&
                       std::abs(center.y - middle.y) < std::abs(half.y) + halfSide;
    return boxes && Distance(center) < halfSide * (std::abs(normal.x) + std::abs(normal.y));
  }
  // Whether a circle reaches into the wall through this face. One past the ends of the face does not, nor one on the
  // other side of the straight walls.
  bool CutsOff(Vec2 p, float r) const {
    const float along = Dot(p - from, to - from);
    return Distance(p) < r && along >= 0 && along <= LengthSq(to - from) && Dot(p - corner, normal) > 0;
  }
};

// The faces of a floor, found by tile.
class Outline {
 public:
  enum Area { Floor, Walls };  // around the floor alone, or around floor and walls
  explicit Outline(Area around = Floor) : area(around) {}

  // Called once a tick. Code that changes walls and needs the new faces in the same tick calls it, too.
  void Refresh(const WorldState& w);

  // The faces that reach into a tile or one beside it.
  std::span<const Face> Near(Int2 tile) const {
    if (tile.x < 0 || tile.y < 0 || tile.x >= w || tile.y >= h) return {};
    const size_t key = size_t(tile.x + tile.y * w);
    return {faces.data() + first[key], faces.data() + first[key + 1]};
  }
  // Whether a circle reaches into a slanted wall: nothing may be put down there.
  bool CutsOff(Vec2 p, float r) const;

 private:
  void Assign(const FloorMap& map, const std::vector<Face>& all);

  Area area;
  int w = 0, h = 0;
  uint32_t mapSerial = 0, mapChanges = 0;  // of the map that the faces were made for
  std::vector<uint32_t> first;             // for each tile, where its faces begin in `faces`
  std::vector<Face> faces;
};

}  // namespace Dravo::Sim
