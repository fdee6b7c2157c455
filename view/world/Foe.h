#pragma once
#include "view/world/Figure.h"

namespace Dravo::View {

// An enemy or an ally, as he was last seen.
struct Foe : Fighter {
  bool wasSpawning = false;
  float hurtT = 0, castT = 0;
  float recoil = 0;
  Vec2 lastPos;
  float rise = 0;       // of the step that he takes
  float gunUp = 0;      // 1: levelled at somebody, 0: lowered
  float lean = 0;       // from -1, drawn back for a blow, to 1, thrown into it
  Vec2 shoved;          // how far a shot that hit him has pushed him
  Vec2 looks;           // where a boss or an animal is seen to look
  float warned = 0;     // seconds from a warning to its blow
  bool armed = false;   // with a gun
  Color dye{0, 0, 0};   // added to dark clothes, so that they differ from the ground
  bool singed = false;  // a boss stands in flames

  // Of animals, above all the great ones.
  Vec2 path;          // the way it has been running
  Vec2 heads;         // where it is turning to
  float whirlT = 0;   // until it has whirled round once, tail and all
  float turnedT = 9;  // since it last turned about
  float swapT = 0;    // until it is seen from its other side, or from another one
  float skidT = 0;    // until it stands again after a charge
  Vec2 charged;       // where that went
};

// How he gets about in this frame.
struct Walk {
  Vec2 went;  // since the last one
  float speed = 0;
  bool moves = false, runs = false;  // runs: also on the spot, or on wings
  bool gallops = false;              // a great beast
  int cycle = 0, step = 0;           // pictures of it, and which one this is
};

}  // namespace Dravo::View
