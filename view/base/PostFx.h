#pragma once
#include "sim/content/Kinds.h"

// Colour grading of the finished picture of the world: each biome has a grading of its own, and so have a hit, low
// health and the rodeo.
namespace Dravo::View::PostFx {

void SetBiome(Sim::Biome biome, bool dusk);  // dusk: the evening light of the home town
void Neutral();                              // fades to no grading
void SetEnabled(bool on);
void Hit(float amount);  // takes the colour out for a moment
void Rodeo(bool on);     // black and white with a hard contrast, also when the effects are off

// Whether the grading also darkens what the HUD wants dark: the edges of the picture and the ground behind words. If
// not, the HUD draws that itself. At low health the grading cannot do it, as its vignette is red then.
bool DarkensForHud();
// Darkens the edges, behind the HUD, if DarkensForHud.
void SetRim(float strength);

void Update(float dt, bool lowHealth);

}  // namespace Dravo::View::PostFx
