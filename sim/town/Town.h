#pragma once
#include <string>
#include <string_view>

#include "sim/world/RunState.h"

// The town as it lasts from ride to ride. The shell stores and restores these.
namespace Dravo::Sim::Town {

extern int Papers;            // paper dollars in hand
extern NameSet Bought;        // services for the next ride
extern std::string Accepted;  // the boss whose bounty was taken; empty: none
extern bool KrellProof;       // the first boss's coin was brought home

int Reward(std::string_view boss);  // paper dollars on a boss's head

}  // namespace Dravo::Sim::Town
