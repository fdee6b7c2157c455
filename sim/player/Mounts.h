#pragma once
#include "sim/state/Names.h"

// The horse that he calls, the bull that he rides, and his dog.
namespace Dravo::Sim {

void UpdateHorse(World& w, float dt);
void Rodeo(World& w, float dt);
void UpdateDog(World& w, float dt);
void DogToHeel(World& w);

}  // namespace Dravo::Sim
