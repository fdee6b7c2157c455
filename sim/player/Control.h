#pragma once
#include "sim/base/Vec.h"
#include "sim/state/Names.h"

// The player's part of a tick: he walks, aims and rolls, and hands his input to what he rides.
namespace Dravo::Sim {

void UpdatePlayer(World& w, InputState input, float dt);
void StartRoll(World& w, Vec2 dir);
inline constexpr float RattleReach = 1.7f;                // a relic's boots poison every enemy within this distance
float PlayerPaceOnGround(const WorldState& w, Vec2 pos);  // a factor on his speed

}  // namespace Dravo::Sim
