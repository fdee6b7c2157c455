#pragma once
#include "sim/base/Vec.h"
#include "sim/state/Names.h"

// What everybody who walks in town does alike, on foot, on a horse or on a coach.
namespace Dravo::Sim::Town {

void FacePlayer(const WorldState& w, Npc& n);
// Whether `p` is in his way as he looks now.
bool Ahead(const Npc& n, Vec2 p, float sight, float width, float behind = 0.1f);
// His next step. No one walks into the player, nor into the sheriff while he leads the player.
Vec2 AroundPlayer(const WorldState& w, const Npc& n, Vec2 next);
bool TouchesPlayer(const WorldState& w, const Npc& n);
// Whether he is where he walks to, or beside the player who stands there.
bool Reached(const WorldState& w, const Npc& n, float nearSq);
void EnterStreet(World& w, Npc* n);
void LeaveStreet(World& w, Npc* n);  // he may come back

}  // namespace Dravo::Sim::Town
