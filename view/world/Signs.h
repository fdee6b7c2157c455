#pragma once
#include "view/base/Common.h"

// Warnings that lie on the ground. A dark edge and a pale core tell them from every floor, also without their red.
namespace Dravo::View::Signs {

// Where something is about to strike: it fills up from its middle, and reaches the rim, where the danger ends, with the
// blow. `passed` is the share of its time; `own` what the rider threw himself.
const Sprite* Danger(Vec2 size, float passed, bool own = false);
inline constexpr int DangerStages = 10;

// What points or runs along a way, painted anew for each of many directions: its pixels are never turned.
enum class Mark {
  Dash,     // of a line that somebody aims along
  Bolt,     // the same of a boss
  Tip,      // where such a line ends in the open; its point is on the place
  Chevron,  // across a lane that a cannon ball takes
  Crest,    // of a wave that runs along the ground
};
const Sprite* Pointing(Mark mark, Vec2 ahead);

}  // namespace Dravo::View::Signs
