#pragma once
#include "sim/base/Strings.h"
#include "sim/world/Names.h"

// What happens where a bullet or a blow arrives. Flight.cpp and Melee.cpp find who is struck; HurtEnemy, which the
// whole game uses, stays with the world.
namespace Dravo::Sim {

// --- Hits.cpp
void BulletHitsEnemy(World& w, Bullet& b, Enemy& e);
void MarkFirst(World& w, Enemy& e);              // a relic: the first enemy who is hit in a room takes more damage
float HitBonus(const World& w, const Enemy& e);  // the relics' factor on the damage, also for shots of allies
void SlowWithSalt(World& w, Enemy& e);           // if the rider has that relic
inline constexpr float BurnTime = 2.5f, PoisonTime = 3;
inline constexpr float WidowDamage = 3;  // the factor on the damage of a golden round's first hit

// Whether a weapon's critical hits are drawn only at the hit, since the chance depends on who is hit.
bool CritAtHit(const WeaponDef& def);

// --- Flight.cpp
// These two decide whether a bullet explodes. EndBullet: where it ends, at something or in the air. PowderBurst: if it
// carries powder and comes back or pulls somebody, at the first thing that it meets.
void EndBullet(World& w, Bullet& b, bool inAir = false);
void PowderBurst(World& w, Bullet& b);

// --- Collision.cpp
bool BlastBreaks(const WorldState& w, const Prop& prop);  // whether a blast clears away a prop that no shot can break

}  // namespace Dravo::Sim
