#pragma once
#include "forge/Canvas.h"

namespace Forge {

// What lies on the floors of houses, and the light of their windows there. It becomes part of the ground.
void HouseFloors(Engine::PackWriter& writer);

}  // namespace Forge
