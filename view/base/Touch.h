#pragma once
#include "view/base/Common.h"

// The finger that stands in for the mouse on phones.
namespace Dravo::View::Touch {

struct Finger {
  Vec2 at;              // pixels of the screen; stays when the finger is lifted
  bool tapped = false;  // lifted in this frame, close to where it came down
  bool drags = false;   // away from there
};
Finger Pointing();

bool InUse();  // the player holds a phone, and no gamepad that is plugged into it

}  // namespace Dravo::View::Touch
