#pragma once
#include "sim/state/Names.h"

// The last step of a new floor: clears what blocks the ways from door to door, also for a wide body.
namespace Dravo::Sim {

void OpenWays(World& w);

}  // namespace Dravo::Sim
