#pragma once
#include "sim/state/Names.h"

// The machines of the casino, and the room that they stand in.
namespace Dravo::Sim {

void PopulateCasino(World& w, Room& room);
void PlayRoulette(World& w, Npc& n);
void SpinWheel(World& w, Npc& n);
void PullPoker(World& w, Npc& n);

}  // namespace Dravo::Sim
