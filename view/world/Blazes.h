#pragma once
#include "view/world/Frame.h"

namespace Dravo::View {

class Scenery;

// What burns: the ground, things and bodies.
class Blazes : Painter {
 public:
  Blazes(Frame& f, Scenery& grass) : Painter(f), scenery(grass) {}

  struct Fire : Figure {
    SpriteItem& charredGround = parts[1];
    float height = 0;  // of its flame, in steps of its pictures
  };
  void Sync(Fire& a, const Hazard& h, float dt);
  void BurnProp(Figure& a, const Prop& p, float burningFor, float dt);
  bool InFlames(const Enemy& e) const;
  void BurnBody(const Figure& a, const Enemy& e, int orderBehind, float dt);

 private:
  bool HasWarning(Vec2 at) const;
  int HighestFlameAt(Vec2 foot) const;
  void DrawFlame(Vec2 foot, int height, int id, int order);

  Scenery& scenery;
};

}  // namespace Dravo::View
