#pragma once
#include "sim/town/TownLife.h"

// Scripted scenes and doors, which move the player by themselves. For the files of sim/town only.
namespace Dravo::Sim::Town {

void UpdateArrival(World& w, const InputState& input);
InputState ArrivalInput(World& w);
void UpdateEscort(World& w);
InputState EscortInput(World& w, const InputState& input);

void UpdateDoors(World& w, const InputState& input);

// Moves the player and his dog to a place at once. `intoHouse` tells the screen which way he went.
void PutPlayer(World& w, Vec2 at, bool intoHouse = false);

}  // namespace Dravo::Sim::Town
