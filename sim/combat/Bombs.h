#pragma once
#include "sim/state/Names.h"

// The flight and the fuse of what was thrown or laid.
namespace Dravo::Sim {

void UpdateBombs(World& w, float dt);

}  // namespace Dravo::Sim
