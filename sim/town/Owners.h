#pragma once
#include <string>

#include "sim/state/Names.h"

// Talking to owners and riders in town, and reading the gravestones.
namespace Dravo::Sim::Town {

std::string TownPrompt(const Npc& n);
void UseTownNpc(World& w, Npc& n);

}  // namespace Dravo::Sim::Town
