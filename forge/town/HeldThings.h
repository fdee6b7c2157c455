#pragma once
#include "forge/items/PixelArt.h"

namespace Forge {

// Small things that townspeople hold, carry or put down, from hands.art, and the cards of three-card monte.
Paintings HandThings(const std::string& art);

// The doctor bends over a bed; low 1 is the lower of two frames. His feet are TendingFoot pixels above the lower edge.
constexpr int TendingFoot = 2;
Engine::Image Tending(int low);

}  // namespace Forge
