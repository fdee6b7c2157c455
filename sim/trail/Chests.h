#pragma once
#include "sim/base/Vec.h"
#include "sim/content/Kinds.h"
#include "sim/state/Names.h"

// Chests and what comes out of them.
namespace Dravo::Sim {

Chest* SpawnChest(World& w, Vec2 p, Rarity tier);
void OpenChest(World& w, Chest& c, bool blasted);

}  // namespace Dravo::Sim
