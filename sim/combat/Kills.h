#pragma once
#include "sim/state/Names.h"

// The one place where an enemy dies, and all that a death sets off.
namespace Dravo::Sim {

void Kill(World& w, Enemy& e, Bullet* bullet);

}  // namespace Dravo::Sim
