#pragma once
#include "sim/state/Names.h"

// The street at work: who does what today.
namespace Dravo::Sim::Town {

void DealChores(World& w);  // once, when the street is put up
void UpdateChores(World& w);

}  // namespace Dravo::Sim::Town
