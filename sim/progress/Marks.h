#pragma once
#include <string_view>

#include "sim/progress/Progress.h"

// What the player has met, by "biome:", "boss:" or "enemy:" and an id: pages keep the rest to themselves. And what he
// has unlocked but not looked at yet, by "item:" or "deed:" and an id: that wears a badge.
namespace Dravo::Sim {

struct WorldState;

bool HasSeen(const Progress& p, std::string_view key);
void MarkFresh(Progress& p, std::string_view key);
bool SeeWorld(Progress& p, const WorldState& w);  // once a frame; true: something new was seen
void SeenBefore(Progress& p);                     // what a store from before these marks must have seen

}  // namespace Dravo::Sim
