#pragma once
#include <string_view>

#include "sim/progress/Progress.h"

// Two sets of keys. "Seen" is what the player has met: "biome:", "boss:" or "enemy:" and an id. Pages hide the rest.
// "Fresh" is what he has unlocked but not looked at yet: "item:" or "deed:" and an id. Pages show it with a badge.
namespace Dravo::Sim {

struct WorldState;

bool HasSeen(const Progress& p, std::string_view key);
void MarkFresh(Progress& p, std::string_view key);
bool SeeWorld(Progress& p, const WorldState& w);  // once a frame; true: something new was seen
void SeenBefore(Progress& p);                     // for progress from before these marks: marks what he must have met

}  // namespace Dravo::Sim
