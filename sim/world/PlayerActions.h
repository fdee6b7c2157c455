#pragma once
#include <string_view>
#include <vector>

#include "sim/base/Vec.h"
#include "sim/world/Names.h"

// What the rider does with his hands. Control.cpp and Trigger.cpp decide when.
namespace Dravo::Sim {

// --- Control.cpp
inline constexpr float RattleReach = 1.7f;        // of the boots that poison
float GroundPace(const WorldState& w, Vec2 pos);  // a factor on his speed

// --- Trigger.cpp
void UpdateWeapon(World& w, InputState& input, float dt);
void StartReload(World& w, bool asked = false);  // asked: by the player, not by an empty weapon
void SwapTo(World& w, int i);
void LowerWeapon(World& w);  // releases the trigger without a shot

// --- Firing.cpp
void Shoot(World& w, WeaponInst& weapon, float charge);  // or strikes, with a weapon for that
Bullet* ExtraBullet(World& w, const WeaponDef& weapon, Vec2 from, Vec2 dir, float dmg);  // an ally's, or a relic's
void FanTheHammer(World& w);
void MirrorVolley(World& w);

// --- Tricks.cpp: traps, cards, poker hands
void SetTrap(World& w, WeaponInst& weapon);
void GoldenRing(World& w, int bullets, float dmg, float speed);  // around the rider
float DrawCard(World& w);
std::string_view HandName(const std::vector<int>& cards, int& power);

// --- Melee.cpp, Utilities.cpp
struct ShotBonus {  // what relics add to a single shot or blow
  float crit = 0;   // to the chance of a critical hit
  bool burns = false, poisons = false;
};
void Slash(World& w, const WeaponDef& def, float dmg, const ShotBonus& bonus);
inline constexpr float MostReach = 1.3f;  // of the range bonus: arms grow less than the flight of bullets
void UseUtility(World& w, Vec2 aim);
inline constexpr float HorseArrives = 0.55f;  // seconds after the whistle

// --- Interaction.cpp
void UpdateInteract(World& w, const InputState& input);
void ShopkeeperHearsShot(World& w);

// --- Firing.cpp: what makes his shots stronger, also for the screen
inline constexpr float StreakDamage = 0.05f;  // more for each kill
inline constexpr float PerfectDamage = 1.25f, PonchoDamage = 1.5f, LastBulletDamage = 2;
inline constexpr int PonchoHealth = 5;  // half hearts; with fewer the poncho helps

// --- Trigger.cpp: for the screen
bool InFlight(const WorldState& w, const WeaponDef& weapon);
float SweetStart(const WorldState& w);
float SweetEnd(const WorldState& w);

}  // namespace Dravo::Sim
