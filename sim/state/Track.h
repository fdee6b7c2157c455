#pragma once
#include <vector>

#include "sim/base/Vec.h"

namespace Dravo::Sim {

// A line measured by its length: what carts run on.
struct Track {
  std::vector<Vec2> pts;
  std::vector<float> at;  // length from the first point to each
  float length = 0;
  bool loop = false;

  void Add(Vec2 p);
  int Seg(float& s) const;  // the piece of the line at length s; first brings s into the line
  Vec2 Pos(float s) const;
  Vec2 Dir(float s) const;
};

}  // namespace Dravo::Sim
