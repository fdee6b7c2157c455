#pragma once
#include "sim/town/TownLife.h"

// What takes the player's reins in town: inside the room of the town only.
namespace Dravo::Sim::Town {

void UpdateArrival(World& w, const InputState& input);
InputState ArrivalInput(World& w);
void UpdateEscort(World& w);
InputState EscortInput(World& w, const InputState& input);

void UpdateDoors(World& w, const InputState& input);

// The player is somewhere else all at once: he stands there, and so does his dog.
void PutPlayer(World& w, Vec2 at, int door);

}  // namespace Dravo::Sim::Town
