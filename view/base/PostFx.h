#pragma once
#include "sim/content/Kinds.h"

// Colour grading of the finished picture of the world: each stop has a grading of its own, and so have a hit, low
// health and the rodeo.
namespace Dravo::View::PostFx {

void SetBiome(Sim::Biome biome, bool dusk);
void Neutral();  // fades to no grading
void SetEnabled(bool on);
void Hit(float amount);  // takes the colour out for a moment
void Rodeo(bool on);     // black and white with a hard contrast, also when the effects are off

// Darkens the edges of the picture, behind the HUD. False when the effects are off: then the HUD has to draw that
// itself.
bool SetRim(float strength);

void Update(float dt, bool lowHealth);

}  // namespace Dravo::View::PostFx
