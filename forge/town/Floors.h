#pragma once
#include "forge/Canvas.h"

namespace Forge {

// Everything painted on the floors of the town's houses: boards, carpets, stains and the light from windows.
void HouseFloors(Engine::PackWriter& writer);

}  // namespace Forge
