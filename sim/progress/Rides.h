#pragma once
#include "sim/base/Rng.h"
#include "sim/progress/Progress.h"

// What a ride leaves behind in town. The generators are no part of a run: make one from the clock for each call.
namespace Dravo::Sim {

struct WorldState;

void RideStarted(Progress& p, const WorldState& ride,
                 Rng& rng);  // once its world has taken what was bought: this clears it
int SettleRun(Progress& p, const WorldState& ride, bool died, Rng& rng);  // when it ends: the paper dollars it brought

}  // namespace Dravo::Sim
