#pragma once
#include <vector>

#include "sim/base/Strings.h"
#include "sim/base/Vec.h"
#include "sim/state/Names.h"

// What a shot or blow does to an enemy or an ally. Flight.cpp and Melee.cpp find who is struck.
namespace Dravo::Sim {

enum class Wound;

void HurtEnemy(World& w, Enemy& e, float dmg, Vec2 knock = {}, Wound kind = {}, Bullet* bullet = nullptr);
void BulletHitsEnemy(World& w, Bullet& b, Enemy& e);
void HurtAlly(World& w, Ally& a, int halves, Vec2 from);

void MarkFirst(World& w, Enemy& e);     // a relic: the first enemy who is hit in a room takes more damage
void SlowWithSalt(World& w, Enemy& e);  // if the player has that relic
inline constexpr float BurnTime = 2.5f, PoisonTime = 3;
inline constexpr float WidowDamage = 3;  // the factor on the damage of a golden round's first hit
// Whether a weapon's critical hits are drawn only at the hit, since the chance depends on who is hit.
bool CritAtHit(const WeaponDef& def);

std::vector<Enemy*> RoomEnemies(World& w);
bool Immovable(const Enemy& e);                   // a boss or the robbed keeper: no weapon drags, reels or trips him
bool IsMiniBoss(const World& w, const Enemy& e);  // a bounty hunter or the robbed keeper

}  // namespace Dravo::Sim
