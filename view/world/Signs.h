#pragma once
#include "view/base/Common.h"

// Warnings that lie on the ground. A dark edge and a pale core tell them from every floor, also without their red.
namespace Dravo::View::Signs {

// What points or runs along a way, painted anew for each of many directions: its pixels are never turned.
enum class Mark {
  Dash,     // of a line that somebody aims along
  Bolt,     // the same of a boss
  Tip,      // where such a line ends in the open; its point is on the place
  Chevron,  // across a lane that a cannon ball takes
};
const Sprite* Pointing(Mark mark, Vec2 ahead);

}  // namespace Dravo::View::Signs
