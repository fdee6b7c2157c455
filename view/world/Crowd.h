#pragma once
#include <vector>

#include "view/world/Frame.h"

namespace Dravo::View {

struct Foe;

// Parts those who stand so close that they would be one dark lump on the screen.
class Crowd : Painter {
 public:
  explicit Crowd(Frame& f) : Painter(f) {}
  void StandApart(float dt);

 private:
  struct Standing {
    Foe* foe = nullptr;  // none: the rider or a human boss, who never makes room
    Vec2 at, nudge;
    float halfWidth = 0;  // of its width
    bool flies = false, yields = false;
    bool inFront = false;  // stands in front of somebody else
  };
  static void PushApart(Standing& one, Standing& other);
  void KeepOffWalls(Standing& one) const;

  std::vector<Standing> crowd;  // in this frame
};

}  // namespace Dravo::View
