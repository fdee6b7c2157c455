#pragma once
#include "sim/base/Vec.h"
#include "sim/state/Names.h"

// What the active items do.
namespace Dravo::Sim {

void UseUtility(World& w, Vec2 aim);
inline constexpr float HorseArrives = 0.55f;  // seconds after the whistle

}  // namespace Dravo::Sim
