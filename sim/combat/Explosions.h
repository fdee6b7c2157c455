#pragma once
#include "sim/base/Vec.h"
#include "sim/state/Ent.h"
#include "sim/state/Names.h"

// Blasts, what they set off, and what breaks.
namespace Dravo::Sim {

// dmg: to enemies; the player loses a heart, unless `whose` spares him.
void Explode(World& w, Vec2 p, float radius, float dmg, BlastBy whose, const Striker& by = {});
void DamageProp(World& w, Prop& prop, float dmg, const Striker& by = {});  // `by`: who is to blame if it blows up
bool BlastBreaks(const WorldState& w, const Prop& prop);  // whether a blast clears away a prop that no shot can break
void UpdateChainBlasts(World& w, float dt);

}  // namespace Dravo::Sim
