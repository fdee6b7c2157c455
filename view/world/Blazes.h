#pragma once
#include "view/world/Frame.h"

namespace Dravo::View {

class Scenery;

// What burns: the ground, things and bodies.
class Blazes : Painter {
 public:
  Blazes(Frame& f, Scenery& grass) : Painter(f), scenery(grass) {}

  struct Fire : Figure {
    float flare = 0;  // how high it burns
  };
  void Sync(Fire& a, const Hazard& h, float dt);
  void BurnProp(Figure& a, const Prop& p, float since, float dt);  // so many seconds ago it caught fire
  bool InFlames(const Enemy& e) const;
  void BurnBody(const Figure& a, const Enemy& e, int behind, float dt);

 private:
  bool Aimed(Vec2 at) const;
  int FlameRoom(Vec2 foot) const;  // so high may it stand
  void Burn(Vec2 foot, int height, int own, int order);

  Scenery& scenery;
};

}  // namespace Dravo::View
