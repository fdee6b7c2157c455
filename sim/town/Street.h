#pragma once
#include "sim/state/Names.h"

// The main street: the fronts of the houses with their doors, and the things and people before them.
namespace Dravo::Sim::Town {

void PopulateStreet(World& w);  // puts up all that is outdoors

}  // namespace Dravo::Sim::Town
