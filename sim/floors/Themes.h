#pragma once
#include <array>
#include <vector>

#include "sim/content/Kinds.h"
#include "sim/world/Records.h"

namespace Dravo::Sim {

// How the combat rooms of a place are furnished.
const std::vector<Theme>& ThemesOf(Biome biome);

}  // namespace Dravo::Sim
