#pragma once
#include "sim/state/Names.h"

// The hidden vault, which only the compass finds.
namespace Dravo::Sim {

const Link* VaultLink(const WorldState& w);
void ArmVault(World& w,
              bool tell);  // makes the vault's wall brittle, if the player has the compass; tell: the screen shows it
void FillVault(World& w, Room& room);

}  // namespace Dravo::Sim
