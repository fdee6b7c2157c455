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
    float warningTime = 0;        // seconds from the first sight of it to its blow
  };
  void Sync(const Hazard& h, float dt);
  void Sync(const Bomb& b, float dt);
  void SyncOil(Danger& a, const Hazard& h);
  void SyncRockfall(Danger& a, const Hazard& h, float dt);
  void AddGlint(const Hazard& h, float perSecond, float reach, Color c, float dt);
  static float WarningProgress(Danger& a, float left);
  void DrawFalling();
  void DrawFalling(SpriteItem item, Vec2 to, float left);

  Blazes& blazes;
};

}  // namespace Dravo::View
