#pragma once
#include "sim/state/Names.h"

// The fight with the last boss. His row in Kits.h has only his titles, and a tempo that never rises: his moves are
// picked here.
namespace Dravo::Sim {

void VossTick(World& w, Enemy& e, float dt);
void BeginVossPhase(World& w, Enemy& e);
int PosseStanding(const WorldState& w);  // how many of the posse still fight

}  // namespace Dravo::Sim
