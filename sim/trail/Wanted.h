#pragma once
#include "sim/state/Names.h"

// The bounty hunters who come after a robbery, and the fights that a bell calls.
namespace Dravo::Sim {

void AddWanted(World& w, int n);
bool HuntersArrive(World& w, Room& room);  // returns whether they do
void StartChallenge(World& w, Room& room);
void ChallengeCleared(World& w, Room& room);
float ChallengeLeft(const WorldState& w);  // seconds; below 0: there is no challenge

}  // namespace Dravo::Sim
