#pragma once
#include "engine/Pack.h"

namespace Forge {

// Stains, traps, lights on the ground, small signs.
void Marks(Engine::PackWriter& writer);

}  // namespace Forge
