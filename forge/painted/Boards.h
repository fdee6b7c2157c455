#pragma once
#include "engine/Image.h"

// The wooden boards behind the game's pages. One of their pixels covers 2 x 2 pixels of a screen of 1920 x 1080.
namespace Forge {

inline constexpr int BoardsBorder = 14;  // of Sign, around its middle, which tiles

Engine::Image Wall();   // a dark wooden wall; tiles in both directions
Engine::Image Sign();   // framed boards with a bolt at each corner
Engine::Image Chain();  // that the sign hangs on; tiles vertically

Engine::Image Tack();  // holds a sheet of paper

}  // namespace Forge
