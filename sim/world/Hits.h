#pragma once
#include "sim/base/Strings.h"
#include "sim/world/Names.h"

// What happens where a bullet or a blow arrives. Flight.cpp and Melee.cpp find who is struck; HurtEnemy, which the
// whole game uses, stays with the world.
namespace Dravo::Sim {

// --- Hits.cpp
void BulletHitsEnemy(World& w, Bullet& b, Enemy& e);
void MarkFirst(World& w, Enemy& e);              // a relic: the first who is hit in a room takes more damage
float HitBonus(const World& w, const Enemy& e);  // the relics' factor on the damage, also for allies
void SlowWithSalt(World& w, Enemy& e);           // if the rider has some
inline constexpr float BurnTime = 2.5f, PoisonTime = 3;
inline constexpr float WidowDamage = 3;  // of a golden round's first hit

// Whether its critical roll is made only at the hit, since the chance depends on who is hit.
bool CritAtHit(const WeaponDef& def);

// --- Flight.cpp
// Whether a bullet blasts is decided in these two: where it ends, at something or in the air; and, if it carries
// powder, at the first thing that it meets.
void EndBullet(World& w, Bullet& b, bool inAir = false);
void PowderBurst(World& w, Bullet& b);

// --- Collision.cpp
bool BlastBreaks(const WorldState& w, const Prop& prop);

}  // namespace Dravo::Sim
