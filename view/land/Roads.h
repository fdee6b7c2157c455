#pragma once
#include <vector>

#include "engine/Image.h"
#include "sim/world/Names.h"
#include "view/base/Common.h"

namespace Dravo::View {

// The town's roads: trodden mud over the sand, with ruts and puddles, from door to door. Other places have none.
class Roads {
 public:
  struct Piece {  // as wide as twice its radius, with round ends
    Vec2 from, to;
    float radius;
  };

  void Build(const WorldState& w);

  const std::vector<Piece>& Pieces() const { return pieces; }
  // The pieces that can touch a tile; none far from every road.
  std::vector<Piece> Near(int x, int y) const;
  static Engine::Rgba Mud(const std::vector<Piece>& near, Vec2 p);  // transparent beside the road
  float Edge(Vec2 p) const;                                         // how far it is to the nearest road

 private:
  std::vector<Piece> pieces;
};

}  // namespace Dravo::View
