#pragma once
#include "forge/items/Art.h"

namespace Forge {

// What bosses hold, their arms, and the text that tells where their hands are.
void BossWeapons(Engine::PackWriter& writer, const Paintings& weapons);

}  // namespace Forge
