#pragma once
#include <string_view>

#include "engine/Image.h"

// All colours of the game's pixel art. Each material is a ramp of five shades, from dark to light, which also shift in
// hue. Most pictures use only these colours, without blending.
namespace Forge {

int Ramp(std::string_view name);  // throws if there is none of that name
Engine::Rgba Shade(int ramp, int step);
Engine::Rgba Outline(int ramp);  // for outlines: darker than the darkest shade
bool IsSkin(int ramp);

}  // namespace Forge
