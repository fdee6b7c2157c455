#pragma once
#include "view/world/Blazes.h"

namespace Dravo::View {

// What lies or lands on the ground and harms: traps, puddles, blazes, bombs, rocks.
class Dangers : Painter {
 public:
  Dangers(Frame& f, Blazes& burning) : Painter(f), blazes(burning) {}

  void Sync(float dt);

 private:
  using Danger = Blazes::Fire;  // any of them may catch fire
  void Sync(const Hazard& h, float dt);
  void Sync(const Bomb& b, float dt);
  void SyncOil(Danger& a, const Hazard& h);
  void SyncRockfall(Danger& a, const Hazard& h, float dt);
  void AddGlint(const Hazard& h, float perSecond, float reach, Color c, float dt);
  void PosePlaced(Danger& a, const Bomb& b) const;
  void PoseThrown(Danger& a, const Bomb& b, float dt);

  Blazes& blazes;
};

}  // namespace Dravo::View
