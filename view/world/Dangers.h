#pragma once
#include "view/world/Blazes.h"

namespace Dravo::View {

// What lies or lands on the ground and harms: traps, puddles, blazes, bombs, rocks.
class Dangers : Painter {
 public:
  Dangers(Frame& f, Blazes& burning) : Painter(f), blazes(burning) {}

  void Sync(float dt);

 private:
  struct Danger : Blazes::Fire {  // any of them may catch fire
    float warned = 0;             // seconds from the first sight of it to its blow
    bool broken = false;          // at a wall
  };
  void Sync(const Hazard& h, float dt);
  void Sync(const Bomb& b, float dt);
  static float Passed(Danger& a, float left);
  void BreaksAtWall(Danger& a, const Bomb& b);
  void SyncFalling();
  void Falls(SpriteItem item, Vec2 to, float left);

  Blazes& blazes;
};

}  // namespace Dravo::View
