#pragma once
#include "engine/Image.h"

// The boards that pages are nailed to. Each cell shows as two dots of a screen of 1920 x 1080.
namespace Forge {

inline constexpr int BoardsBorder = 14;  // of a sign, around boards that repeat

Engine::Image Wall();   // of a dark room; repeats both ways
Engine::Image Sign();   // framed boards with a bolt at each corner
Engine::Image Chain();  // that it hangs on; repeats downwards

Engine::Image Tack();  // that holds a paper

}  // namespace Forge
