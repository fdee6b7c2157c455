#pragma once
#include <optional>

#include "sim/base/Vec.h"
#include "sim/state/Names.h"

// The scripted scenes in town: the player's first walk in, and the sheriff's talks and walks. One that runs replaces
// the player's input.
namespace Dravo::Sim::Town {

void StartArrival(World& w);
void StartSheriffWelcome(World& w);
bool SheriffNews(World& w);  // starts the next scene that the sheriff has for the player; true: one runs
bool Arriving(const WorldState& w);
bool Escorting(const WorldState& w);                   // a scene replaces the player's input
std::optional<Vec2> EscortFocus(const WorldState& w);  // where the camera looks during the scene

// Once a tick, before the player moves. Doors are part of it, since they move him, too.
void UpdateScenes(World& w, InputState& input);

}  // namespace Dravo::Sim::Town
