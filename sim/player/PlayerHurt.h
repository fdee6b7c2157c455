#pragma once
#include "sim/base/Vec.h"
#include "sim/state/Ent.h"
#include "sim/state/Names.h"

// A wound of the player: what protects him, what his relics answer, and his death.
namespace Dravo::Sim {

void HurtPlayer(World& w, int halves, Vec2 from, const Striker& by = {});

}  // namespace Dravo::Sim
