#pragma once
#include "view/world/BossArms.h"
#include "view/world/Foe.h"
#include "view/world/Frame.h"

namespace Dravo::View {

// Where enemies aim, and what they tie or reel in.
class SightLines : Painter {
 public:
  SightLines(Frame& f, const BossArms& arms) : Painter(f), bossArms(arms) {}
  void Sync(Foe& a, const Enemy& e, Vec2 dir);

 private:
  const BossArms& bossArms;
};

}  // namespace Dravo::View
