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

// Whether the grade also darkens what the HUD wants dark: the edges of the picture and the ground behind words. It does
// so in the colour of its own vignette, which is red at low health. Otherwise the HUD has to draw that itself.
bool DarkensForHud();
// Darkens the edges, behind the HUD, if the grade does that.
void SetRim(float strength);

void Update(float dt, bool lowHealth);

}  // namespace Dravo::View::PostFx
