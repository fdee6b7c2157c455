#pragma once
#include "engine/Pack.h"

namespace Forge {

// Decals for the ground of the town: grass, stones, straw, footprints, flower beds and graves.
void TownEarth(Engine::PackWriter& writer);

}  // namespace Forge
