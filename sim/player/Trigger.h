#pragma once
#include "sim/state/Names.h"

// When a weapon fires: presses, reloads, draws and changes of weapon. Firing.h has the shot itself.
namespace Dravo::Sim {

void UpdateWeapon(World& w, const InputState& input, float dt);
void StartReload(World& w, bool asked = false);  // asked: by the player, not by an empty weapon
void SwapTo(World& w, int i);
void LowerWeapon(World& w);  // releases the trigger without a shot

// --- For the screen, too
bool InFlight(const WorldState& w, const WeaponDef& weapon);  // he has thrown it, and it is not back yet
// The part of a reload, from 0 to 1, in which a press finishes it at once.
float SweetStart(const WorldState& w);
float SweetEnd(const WorldState& w);

}  // namespace Dravo::Sim
