#pragma once
#include "engine/Pack.h"

namespace Forge {

// What lies in the sand of the town and becomes part of it: grass, stones, straw, prints, beds and graves.
void TownEarth(Engine::PackWriter& writer);

}  // namespace Forge
