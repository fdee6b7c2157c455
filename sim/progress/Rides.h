#pragma once
#include "sim/base/Rng.h"
#include "sim/progress/Progress.h"

// What a run leaves behind in town. These draws need not replay: make a new Rng from the clock for each call.
namespace Dravo::Sim {

struct WorldState;

// Call it once the run's world has taken the services that were bought: this clears them.
void RunStarted(Progress& p, const WorldState& w, Rng& rng);

// Call it when the run ends. Returns how many paper dollars its gold was worth.
int SettleRun(Progress& p, const WorldState& w, bool died, Rng& rng);

}  // namespace Dravo::Sim
