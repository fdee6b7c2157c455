#pragma once
#include <vector>

#include "sim/base/Vec.h"

namespace Dravo::Sim {

// What a body remembers of its way while it walks (sim/world/Navigation.h): its path, and how it frees itself when it
// is stuck.
struct Footwork {
  std::vector<Vec2> path;
  int pathI = 0, navVer = 0;  // the corner of the path that it walks to; Nav::ver when it was found
  Vec2 pathGoal;
  float pathUntil = 0;    // the `time` at which it looks for a new path
  bool pathLost = false;  // no way to pathGoal was found
  float lastTime = -9;    // the `time` of its last step
  Vec2 lastPos;           // where it stood when it was last checked that it gets on
  // stuckFor: since that check; sideT: how long it still steps aside, along sideDir; flippedUntil: the `time` until
  // which it goes round its target the other way.
  float stuckFor = 0, sideT = 0, flippedUntil = 0;
  int stuckN = 0;  // how often in a row it has not got on
  Vec2 sideDir;
};

}  // namespace Dravo::Sim
