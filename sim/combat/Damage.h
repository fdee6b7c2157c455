#pragma once
#include "sim/state/Names.h"

// Why does a hit take 37 health? It is the damage in the weapon's row (or that of its charged shot), times what these
// functions multiply it by, in this order. Elsewhere stand chance and what depends on the weapon or the shot: a
// critical hit, a card or a die, and two relics (the whetstone for blades, the hawk feather for full charges) in
// Firing.cpp; a short distance and the like in Hits.cpp.
namespace Dravo::Sim {

// Of one bullet, without anything that follows here: what traps and relics begin with.
float PlainDamage(const Player& p, const WeaponInst& gun);

// What the player carries, and what he has done lately.
float DamageFactor(const Player& p, const WeaponInst& gun);
// What he has saved up for this shot, and now spends.
void SpendBuffs(World& w, float& factor);
// What his relics make of it against this enemy.
float DamageTo(const World& w, const Enemy& e, float dmg);
// What the marks on this enemy make of it, whatever hurts it.
float DamageTaken(const Enemy& e, float dmg);

// --- Factors that the screen shows, too
inline constexpr float StreakDamage = 0.05f;  // the share that each kill of a streak adds
inline constexpr float PerfectDamage = 1.25f, PonchoDamage = 1.5f, LastBulletDamage = 2;
inline constexpr int PonchoHealth = 5;  // half hearts; with fewer the poncho helps

}  // namespace Dravo::Sim
