#pragma once
#include "forge/items/PixelArt.h"

namespace Forge {

// The weapons and arms of bosses, and a text file from which the game reads where their hands and shoulders are.
void BossWeapons(Engine::PackWriter& writer, const Paintings& weapons);

}  // namespace Forge
