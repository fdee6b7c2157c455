#pragma once
#include <vector>

#include "engine/Image.h"
#include "sim/state/Names.h"
#include "view/base/Common.h"

namespace Dravo::View {

// The town's roads: trodden mud over the sand, with ruts and puddles, from door to door. Other places have none.
class Roads {
 public:
  struct Segment {  // as wide as twice its radius, with round ends
    Vec2 from, to;
    float radius;
  };

  void Build(const WorldState& w);

  const std::vector<Segment>& Segments() const { return segments; }
  // The segments that can touch a tile. Empty if no road is near.
  std::vector<Segment> SegmentsNear(int x, int y) const;
  static Engine::Rgba MudAt(const std::vector<Segment>& near, Vec2 p);  // transparent beside the road
  float DistanceTo(Vec2 p) const;                                       // negative on a road

 private:
  std::vector<Segment> segments;
};

}  // namespace Dravo::View
