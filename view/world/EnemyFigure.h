#pragma once
#include "view/world/Figure.h"

namespace Dravo::View {

// An enemy or an ally, as he was last drawn.
struct EnemyFigure : Fighter {
  SpriteItem& sign = parts[1];     // a skull or a star over his head: he is a bounty hunter, or marked by an item
  SpriteItem& ailment = parts[2];  // a flame or a drop over his head: he burns or is poisoned
  bool wasSpawning = false;        // in the last frame he was hidden or had not landed yet
  float hurtT = 0;                 // seconds since he was hit
  float warnT = 0;                 // seconds since his telegraph began
  float warnedT = 9;               // seconds since it ended
  float recoil = 0;                // 1 as he fires, then down to 0
  Vec2 lastPos;
  bool retreats = false;  // his last step led away from where he aims
  float stepLift = 0;     // how far the step that he takes raises him
};

// How an enemy or an ally moves in this frame.
struct Walk {
  float speed = 0;
  bool moving = false;
  bool running = false;  // the pictures of his walk run: those of flyers and snakes also on the spot
  int cycle = 0;         // pictures in a walk
  int step = 0;          // the picture that this frame shows
};

}  // namespace Dravo::View
