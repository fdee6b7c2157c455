#pragma once
#include "sim/world/Names.h"

namespace Dravo::Sim {

void ApplyTown(World& w);  // what was bought in town for this ride

}  // namespace Dravo::Sim
