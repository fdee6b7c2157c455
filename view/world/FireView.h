#pragma once
#include "view/world/Frame.h"

namespace Dravo::View {

// What burns: the ground, things and bodies.
class FireView : Painter {
 public:
  explicit FireView(Frame& f) : Painter(f) {}

  void Sync(Figure& a, const Hazard& h, float dt);
  void BurnProp(Figure& a, const Prop& p, float dt);
  void BurnBody(const Enemy& e, float dt);
};

}  // namespace Dravo::View
