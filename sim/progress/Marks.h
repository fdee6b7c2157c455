#pragma once
#include <string_view>

#include "sim/progress/Progress.h"

// What the player has met, by "biome:", "boss:" or "enemy:" and an id: pages hide the rest. And what he has unlocked
// but not looked at yet, by "item:" or "deed:" and an id: it is shown with a badge.
namespace Dravo::Sim {

struct WorldState;

bool HasSeen(const Progress& p, std::string_view key);
void MarkFresh(Progress& p, std::string_view key);
bool SeeWorld(Progress& p, const WorldState& w);  // once a frame; true: something new was seen
void SeenBefore(Progress& p);                     // marks what a player from before these marks must have met

}  // namespace Dravo::Sim
