#pragma once
#include "view/base/Common.h"

// The finger that stands in for the mouse on phones.
namespace Dravo::View::Touch {

struct Finger {
  Vec2 at;              // pixels of the screen; stays where it was when the finger is lifted
  bool tapped = false;  // lifted in this frame, close to where it came down
  bool drags = false;   // has moved away from where it came down
};
// Like Engine::PointingTouch, but a finger that taps in this frame comes first, and the last place is remembered.
Finger Pointing();

// The words on those touch buttons that texts name, too.
inline constexpr const char *RollLabel = "ROLL", *LoadLabel = "LOAD", *DynamiteLabel = "TNT";

bool InUse();  // a touch device, and no gamepad is used with it

}  // namespace Dravo::View::Touch
