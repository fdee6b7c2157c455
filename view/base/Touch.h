#pragma once
#include "view/base/Common.h"

// The finger that stands in for the mouse on phones: for taps, and for what is dragged along.
namespace Dravo::View::Touch {

struct Finger {
  Vec2 at;     // pixels of the screen; stays when the finger is lifted
  Vec2 moved;  // since the last frame
  bool down = false;
  bool tapped = false;  // lifted in this frame, close to where it came down
};
const Finger& First();

void Update();  // once a frame, before anybody looks

}  // namespace Dravo::View::Touch
