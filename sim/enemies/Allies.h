#pragma once
#include <string_view>

#include "sim/base/Vec.h"
#include "sim/world/Names.h"

// Those who fight beside the rider: deputies, agents, posse riders, ghosts and tamed beasts. An ally has the fields of
// an enemy, but no brain: Allies.cpp moves them all.
namespace Dravo::Sim {

enum class AllyKind;

inline constexpr float DeputyStays = 10, GhostStays = 5;  // seconds

const EnemyDef& PersonDef(std::string_view sprite);  // for AddAlly: somebody who is no enemy
Ally* AddAlly(World& w, const EnemyDef& def, Vec2 at, AllyKind kind, float hp, float life);
void DismissAllies(World& w, AllyKind kind);
Vec2 NearestDoor(const Room& room, Vec2 from);
Ally* Arrive(World& w, Ally* a);
void SummonDeputy(World& w);
void SummonStarRider(World& w);
void SummonAgent(World& w);
Ally* BeastFriend(World& w, const EnemyDef& def, Vec2 pos, float delay);
void RaiseGhost(World& w, const Enemy& e);
void DismissGhosts(World& w);
bool BeastsWithYou(const WorldState& w);
void UpdateAllies(World& w, float dt);
void UpdateCavalry(World& w, float dt);
Ally* BossQuarry(World& w, Enemy& e);  // whom a boss attacks instead of the player; drawn once for each move

}  // namespace Dravo::Sim
