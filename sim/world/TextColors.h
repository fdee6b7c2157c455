#pragma once
#include <cstdint>

namespace Dravo::Sim {

// Of what is said and announced in the world, by many: as 0xAARRGGBB.
inline constexpr uint32_t PaleGold = 0xFFFFE0A0, Salmon = 0xFFFF9070;

}  // namespace Dravo::Sim
