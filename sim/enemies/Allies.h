#pragma once
#include <string_view>

#include "sim/base/Vec.h"
#include "sim/state/Names.h"

// Those who fight beside the player: deputies, agents, posse riders, ghosts and tamed beasts. An ally has the fields of
// an enemy, but no brain: Allies.cpp moves them all.
namespace Dravo::Sim {

enum class AllyKind;

inline constexpr float DeputyStays = 10, GhostStays = 5;  // seconds

const EnemyDef& PersonDef(std::string_view sprite);  // what AddAlly needs for a person who is no enemy
// `hp`: in half hearts. `life`: seconds until the ally leaves; below 0: he stays.
Ally* AddAlly(World& w, const EnemyDef& def, Vec2 at, AllyKind kind, float hp, float life);
void DismissAllies(World& w, AllyKind kind);
Vec2 NearestDoor(const Room& room, Vec2 from);
Ally* Arrive(World& w, Ally* a);  // lets him walk in from the nearest door
void SummonDeputy(World& w);
void SummonStarRider(World& w);
void SummonAgent(World& w);
// An animal that fights for the player from the start. `delay`: seconds until it is there.
Ally* AddBeast(World& w, const EnemyDef& def, Vec2 pos, float delay);
void RaiseGhost(World& w, const Enemy& e);
void DismissGhosts(World& w);
bool HasBeasts(const WorldState& w);
void UpdateAllies(World& w, float dt);
void UpdateCavalry(World& w, float dt);

}  // namespace Dravo::Sim
