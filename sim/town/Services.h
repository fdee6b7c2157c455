#pragma once
#include "sim/state/Names.h"

namespace Dravo::Sim {

void ApplyTown(World& w);  // gives the run its bounty, and what was bought for it in town

}  // namespace Dravo::Sim
