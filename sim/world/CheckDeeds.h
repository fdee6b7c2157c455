#pragma once
#include "sim/state/Names.h"

// Deeds are checked during a run, so that the player hears of them at once.
namespace Dravo::Sim {

void CheckDeeds(World& w);

}  // namespace Dravo::Sim
