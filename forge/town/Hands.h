#pragma once
#include "forge/items/Art.h"

namespace Forge {

// Every small thing that somebody of the town holds, carries or puts down, from hands.art, and the monte cards.
Paintings HandThings(const std::string& art);

// The doctor bends over a bed: 0 leaning, 1 lower. His feet stand in the middle, so far above the lower edge.
constexpr int TendingFoot = 2;
Engine::Image Tending(int low);

}  // namespace Forge
