#pragma once
#include "view/world/Foe.h"
#include "view/world/Frame.h"

namespace Dravo::View {

// Where enemies aim, and what they tie or reel in.
class SightLines : Painter {
 public:
  explicit SightLines(Frame& f) : Painter(f) {}
  void Sync(Foe& a, const Enemy& e, Vec2 dir);
};

}  // namespace Dravo::View
