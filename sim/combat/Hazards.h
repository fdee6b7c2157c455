#pragma once
#include "sim/base/Vec.h"
#include "sim/state/Names.h"

// Ground that does something to those who stand on it: fire, oil, traps, sand, water, falling rocks.
namespace Dravo::Sim {

enum class HazardKind;

Hazard* LayHazard(World& w, HazardKind kind, Vec2 at, float r, float life = -1);  // life below 0: it stays
void UpdateHazards(World& w, float dt);
void UpdateBurning(World& w, float dt);  // props that are on fire
// What slows a body down there: returns `sand` or `water`, whichever it stands in, or else 1.
float GroundFactor(const WorldState& w, Vec2 pos, float sand, float water);
void Ignite(World& w, Hazard& h);  // sets it on fire, if it is oil
void Spill(World& w, Vec2 at, float radius, bool slick, float life);

}  // namespace Dravo::Sim
