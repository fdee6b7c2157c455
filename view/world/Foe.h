#pragma once
#include "view/world/Figure.h"

namespace Dravo::View {

// An enemy or an ally, as he was last drawn.
struct Foe : Fighter {
  SpriteItem& sign = parts[1];     // over his head
  SpriteItem& ailment = parts[2];  // a flame or a drop over his head: he burns or is poisoned
  bool wasSpawning = false;
  float hurtT = 0;      // since he was hit
  float warnT = 0;      // since his telegraph began
  float warnTotal = 0;  // from there to his blow
  float recoil = 0;     // 1 as he fires, then down to 0
  Vec2 lastPos;
  float stepLift = 0;   // how far the step that he takes raises him
  float gunRaised = 0;  // 1: levelled at somebody, 0: lowered
  float lean = 0;       // from -1, drawn back for a blow, to 1, thrown into it
  Vec2 facing;          // as drawn; it turns towards where he looks
  bool armed = false;   // with a gun

  // Of animals. A great beast is one that is a boss.
  Vec2 runDir;          // smoothed
  Vec2 turnGoal;        // the view that a great beast turns to: its side, front or back
  float spinT = 0;      // until it has spun round once to strike with its tail
  float sinceTurn = 9;  // since it last turned to another view
  float flipT = 0;      // while it shows the picture between two views
  float skidT = 0;      // until it stands again after a charge
  Vec2 chargeDir;       // of the last one
};

// How he moves in this frame.
struct Walk {
  Vec2 moved;  // since the last frame
  float speed = 0;
  bool moving = false;
  bool running = false;    // shows steps: also on the spot, or on wings
  bool galloping = false;  // a great beast that charges
  int cycle = 0;           // pictures in a walk
  int step = 0;            // the one that this frame shows
};

}  // namespace Dravo::View
