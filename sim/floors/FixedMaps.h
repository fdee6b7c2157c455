#pragma once
#include <cstdint>
#include <memory>

#include "sim/state/FloorMap.h"

// Maps whose rooms are always the same: the town, the last floor and the tutorial.
namespace Dravo::Sim::FloorGen {

std::unique_ptr<FloorMap> Town();
std::unique_ptr<FloorMap> Outskirts(uint64_t seed);
std::unique_ptr<FloorMap> Tutorial(uint64_t seed);

}  // namespace Dravo::Sim::FloorGen
