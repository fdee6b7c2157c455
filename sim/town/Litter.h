#pragma once
#include "sim/state/Names.h"

// What lies about in the street.
namespace Dravo::Sim::Town {

void Litter(World& w);  // once, when all else in the street stands

}  // namespace Dravo::Sim::Town
