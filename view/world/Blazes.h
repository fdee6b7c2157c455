#pragma once
#include <vector>

#include "view/world/Frame.h"

namespace Dravo::View {

class Scenery;

// What burns: the ground, things and bodies.
class Blazes : Painter {
 public:
  Blazes(Frame& f, Scenery& grass) : Painter(f), scenery(grass) {}

  struct Fire : Figure {
    float flare = 0;   // how high it burns
    bool out = false;  // only embers are left
  };
  void Sync(Fire& a, const Hazard& h, float dt);
  void SyncBurnt(float dt);  // the ground where blazes are and were
  void Clear() { burnt.clear(); }
  void BurnProp(Figure& a, const Prop& p, float since, float dt);  // so many seconds ago it caught fire
  bool InFlames(const Enemy& e) const;
  void BurnBody(const Figure& a, const Enemy& e, int behind, float dt);

 private:
  void FireBed(Fire& a, const Hazard& h, Vec2 at, float light);
  struct Bed {  // of a fire
    Vec2 at;
    int shape;
    bool flipX;
    float t = 0;  // since it went out
  };
  void Char(const Bed& bed);
  bool Aimed(Vec2 at) const;
  bool OverBoss(Vec2 foot) const;
  bool BehindBurning(Vec2 foot) const;
  int FlameRoom(Vec2 foot) const;  // so high may it stand
  void Burn(Vec2 foot, int height, int own, int order);

  Scenery& scenery;
  std::vector<Bed> burnt;  // where blazes were
  bool charred = false;    // some ground that is seen in this frame
};

}  // namespace Dravo::View
