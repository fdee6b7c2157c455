#pragma once
#include "view/world/Figure.h"

namespace Dravo::View {

// An enemy or an ally, as he was last drawn.
struct Foe : Fighter {
  SpriteItem& sign = parts[1];     // over his head
  SpriteItem& ailment = parts[2];  // a flame or a drop over his head: he burns or is poisoned
  bool wasSpawning = false;
  float hurtT = 0;   // since he was hit
  float warnT = 0;   // since his telegraph began
  float recoil = 0;  // 1 as he fires, then down to 0
  Vec2 lastPos;
  float stepLift = 0;  // how far the step that he takes raises him
};

// How he moves in this frame.
struct Walk {
  float speed = 0;
  bool moving = false;
  bool running = false;  // shows steps: also on the spot, or on wings
  int cycle = 0;         // pictures in a walk
  int step = 0;          // the one that this frame shows
};

}  // namespace Dravo::View
