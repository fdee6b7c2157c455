#pragma once
#include "sim/state/Names.h"

// The yard of the last boss.
namespace Dravo::Sim {

void PopulateFinal(World& w, Room& room);

}  // namespace Dravo::Sim
