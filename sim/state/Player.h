#pragma once
#include <memory>
#include <vector>

#include "sim/base/Deep.h"
#include "sim/state/Ent.h"
#include "sim/state/Names.h"

// The player and his guns. What ends with a floor stands in PlayerOnFloor and is made anew for the next one; the rest
// lasts as long as the run. His stats are no state of their own: Recalc makes them from what he carries.
namespace Dravo::Sim {

struct Buffs;
struct TriggerState;
struct Stats;

// A weapon that the player carries.
struct WeaponInst {
  WeaponInst() = default;
  explicit WeaponInst(const WeaponDef& weapon, float magFactor = 1);  // with a full magazine

  const WeaponDef* def = nullptr;
  float magMult = 1;                 // the player's factor on the size of the magazine, from the last Recalc
  int mag = 0, ammo = 0, shots = 0;  // rounds in the magazine and in reserve; shots fired so far
  float forge = 1;                   // the smith's factor on damage
  bool fanned = false;  // a relic has fanned its hammer, and does not again before a shot or the end of a reload

  int Cap() const;  // rounds that fit into it
  bool Infinite() const;
  bool Empty() const { return mag <= 0 && !Infinite() && ammo <= 0; }
  int Load(int most);  // from the reserve into the magazine; returns how many
};

// What happens to the player on a floor, and ends with it.
struct PlayerOnFloor {
  float rollT = 0;
  float rootT = 0, downT = 0;  // rootT: a net or bola holds him; downT: he lies, saved from death
  float pullT = 0;             // a hook, a lasso or a shove moves him to pullTo
  Vec2 pullTo;
  static constexpr float FallTime = 1;
  float fallT = 0;  // what is left of his fall into a pit, at fallAt
  Vec2 fallAt;
  static constexpr float RodeoTime = 5;
  float rodeoT = 0;  // how long he still rides the bull
  Vec2 rodeoDir;
  Ref<Enemy> bullAt;  // whom the bull runs at; without one, it runs to bullGoal
  Vec2 bullGoal;
  float bullGoalT = 0;
  Ref<Prop> boat, cart;
  Ref<Prop> leftCart;               // the cart just left, which may still be overlapped
  float cartCd = 0;                 // until he can board or leave the next one
  Vec2 driveFrom;                   // the direction in which he steered as his cart set off
  float horseT = 0, horseWait = 0;  // how long he still rides the called horse; until it comes
  float decoyT = 0;                 // how long enemies still go for his decoy
  Vec2 decoyPos;
  // heatT: how long he has fired, less the pauses; overheatT: until his gun has cooled down.
  float heatT = 0, overheatT = 0;
  bool prayerUsed = false;
};

// What he carries, as the run's file holds it: each field has a row in SaveData.cpp. His guns and relics stand there,
// too.
struct KeptKit {
  int hp = 0, armor = 0;
  int keys = 0, dynamite = 0, gold = 0;
  int cur = 0;           // the weapon in his hands
  int utilCharge = 0;    // rooms cleared toward the next use of his utility
  bool bargain = false;  // the other prizes stay when he takes the next one

  bool operator==(const KeptKit&) const = default;
};

struct Player : Ent, PlayerOnFloor, KeptKit {
  Player();
  ~Player();
  using KeptKit::operator=;

  static constexpr int MostArmor = 4;
  const HeroDef* hero = nullptr;
  int maxHp = 0;
  Vec2 vel, aim{1, 0};

  Vec2 rollDir;
  // iframes: how long nothing can hurt him; rollTotal: how long the whole roll takes.
  float iframes = 0, rollCd = 0, rollTotal = 0;

  Own<TriggerState> trigger;  // what his hands do with the weapon
  std::vector<WeaponInst> weapons;
  std::vector<const RelicDef*> relics;
  const UtilityDef* utility = nullptr;
  Own<Stats> st;  // made by Recalc from what he carries

  Own<Buffs> buffs;      // what his relics count and promise
  float interactCd = 0;  // until he can use the next thing

  float stillFor = 0;
  Vec2 safePos;  // where he stands again after a fall

  Vec2 Hand() const { return pos + Vec2{0, 0.5f}; }  // what he aims, shoots and throws from
  Vec2 Muzzle() const { return Hand() + aim * 0.55f; }

  WeaponInst& Weapon() { return weapons[size_t(cur)]; }
  const WeaponInst& Weapon() const { return weapons[size_t(cur)]; }
  WeaponInst& Carry(const WeaponDef& weapon);
  bool Rolling() const { return rollT > 0; }
  // Not in a roll's first instant, nor in its last three tenths.
  bool RollSafe() const { return Rolling() && rollTotal - rollT >= 0.02f && rollT > 0.3f * rollTotal; }
  bool Invulnerable(bool god) const { return god || iframes > 0 || RollSafe() || fallT > 0; }
};

}  // namespace Dravo::Sim
