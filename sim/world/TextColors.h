#pragma once
#include <cstdint>

namespace Dravo::Sim {

// Colours that many files use for words in the world, as 0xAARRGGBB.
inline constexpr uint32_t PaleGold = 0xFFFFE0A0, Salmon = 0xFFFF9070;

}  // namespace Dravo::Sim
