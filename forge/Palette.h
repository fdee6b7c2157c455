#pragma once
#include <string_view>

#include "engine/Image.h"

// Every colour of the game's pictures: materials as ramps of five steps, dark to light, that shift in hue. A pixel
// takes one step of one ramp; nothing is blended.
namespace Forge {

int Ramp(std::string_view name);  // throws for a name that there is none of
Engine::Rgba Shade(int ramp, int step);
Engine::Rgba Outline(int ramp);  // darker than its darkest step
bool IsSkin(int ramp);

}  // namespace Forge
