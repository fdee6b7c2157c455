#pragma once
#include "view/world/FireView.h"

namespace Dravo::View {

// What lies or lands on the ground and harms: traps, puddles, fires, bombs, rocks.
class HazardView : Painter {
 public:
  HazardView(Frame& f, FireView& burning) : Painter(f), fireView(burning) {}

  void Sync(float dt);

 private:
  void Sync(const Hazard& h, float dt);
  void Sync(const Bomb& b, float dt);
  void SyncOil(Figure& a, const Hazard& h);
  void SyncRockfall(Figure& a, const Hazard& h, float dt);
  void DrawFalling(const Sprite* what, Vec2 to, float left, float size = 1);
  void AddGlint(const Hazard& h, float perSecond, float reach, Color c, float dt);
  void PosePlaced(Figure& a, const Bomb& b) const;
  void PoseThrown(Figure& a, const Bomb& b, float dt);

  FireView& fireView;
};

}  // namespace Dravo::View
