#pragma once
#include "sim/state/Names.h"

// What stands in the houses, and who is at home.
namespace Dravo::Sim::Town {

void PopulateInside(World& w, const Room& room);

}  // namespace Dravo::Sim::Town
