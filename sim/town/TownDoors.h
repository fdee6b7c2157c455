#pragma once
#include "sim/base/Vec.h"
#include "sim/state/Names.h"

// Walking into a door leads through it, and walking to the end of the street to the trail.
namespace Dravo::Sim::Town {

void UpdateDoors(World& w, const InputState& input);
// Moves the player and his dog to a place at once. `intoHouse` tells the screen which way he went.
void PutPlayer(World& w, Vec2 at, bool intoHouse = false);
Vec2 OpenPlace(const WorldState& w, Vec2 at);  // `at`, or a place before the house if `at` is in one that is not built

}  // namespace Dravo::Sim::Town
