#pragma once
#include "sim/content/Kinds.h"

// How the finished picture of the world is graded: each stop its own mood, and what the rider feels.
namespace Dravo::View::PostFx {

enum class Evening { None, InTown, Last };
void SetBiome(Sim::Biome biome, Evening evening);
void Neutral();
void SetEnabled(bool on);
void Hit(float amount);  // the colours drain for a moment
void Rodeo(bool on);     // grey and hard, also with the effects switched off

bool Rim(float strength);  // darker edges behind the display; false: the effects are off, so it draws them itself

void Update(float dt, bool lowHealth);

}  // namespace Dravo::View::PostFx
