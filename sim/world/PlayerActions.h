#pragma once
#include <string_view>
#include <vector>

#include "sim/base/Vec.h"
#include "sim/world/Names.h"

// What the rider does besides walking. Control.cpp and Trigger.cpp decide when.
namespace Dravo::Sim {

// --- Control.cpp
inline constexpr float RattleReach = 1.7f;        // a relic's boots poison every enemy within this distance
float GroundPace(const WorldState& w, Vec2 pos);  // a factor on his speed

// --- Trigger.cpp
void UpdateWeapon(World& w, InputState& input, float dt);
void StartReload(World& w, bool asked = false);  // asked: by the player, not by an empty weapon
void SwapTo(World& w, int i);
void LowerWeapon(World& w);  // releases the trigger without a shot

// --- Firing.cpp
void Shoot(World& w, WeaponInst& weapon, float charge);  // charge: 0 to 1. A hand-to-hand weapon strikes instead
// A bullet that an ally or a relic fires.
Bullet* ExtraBullet(World& w, const WeaponDef& weapon, Vec2 from, Vec2 dir, float dmg);
void FanTheHammer(World& w);  // a relic: golden shots at the nearest enemies, as a reload begins
void MirrorVolley(World& w);  // a relic: each of his guns fires once, as he is wounded

// --- Tricks.cpp: traps, cards, poker hands
void SetTrap(World& w, WeaponInst& weapon);
void GoldenRing(World& w, int bullets, float dmg, float speed);  // around the rider
float DrawCard(World& w);  // adds a card to his poker hand; returns the factor on the damage of this shot
std::string_view HandName(const std::vector<int>& cards, int& power);  // power: from 0, a high card, to 9

// --- Melee.cpp, Utilities.cpp
struct ShotBonus {  // what relics add to a single shot or blow
  float crit = 0;   // to the chance of a critical hit
  bool burns = false, poisons = false;
};
void Slash(World& w, const WeaponDef& def, float dmg, const ShotBonus& bonus);
// The most that the range bonus does for a blow, as a factor: arms grow less than the flight of bullets.
inline constexpr float MostReach = 1.3f;
void UseUtility(World& w, Vec2 aim);
inline constexpr float HorseArrives = 0.55f;  // seconds after the whistle

// --- Interaction.cpp
void UpdateInteract(World& w, const InputState& input);
void ShopkeeperHearsShot(World& w);

// --- Firing.cpp: what makes his shots stronger, also for the screen
inline constexpr float StreakDamage = 0.05f;  // the share that each kill of a streak adds to the damage
// Factors on the damage.
inline constexpr float PerfectDamage = 1.25f, PonchoDamage = 1.5f, LastBulletDamage = 2;
inline constexpr int PonchoHealth = 5;  // half hearts; with fewer the poncho helps

// --- Trigger.cpp: for the screen
bool InFlight(const WorldState& w, const WeaponDef& weapon);  // he has thrown it, and it is not back yet
// The part of a reload, from 0 to 1, in which a press finishes it at once.
float SweetStart(const WorldState& w);
float SweetEnd(const WorldState& w);

}  // namespace Dravo::Sim
