#pragma once
#include <set>
#include <string>
#include <vector>

#include "sim/base/List.h"
#include "sim/base/Text.h"
#include "sim/base/Vec.h"
#include "sim/content/Kinds.h"

// What a kind of weapon, rider, item, enemy, prop or stop is. Made once, read through pointers ever after.
namespace Dravo::Sim {

struct Stats;

using Names = std::vector<std::string>;
using NameSet = std::set<std::string, std::less<>>;  // in order, so that what is stored is the same text each time

struct WeaponDef {
  std::string id, name, desc;
  Rarity rarity = Rarity::Common;
  float damage = 3;       // for each bullet or swing
  float interval = 0.3f;  // seconds between shots
  float spread = 4;       // half angle, degrees
  float speed = 16;
  float range = 10;  // the reach of a hand-to-hand weapon
  int pellets = 1;
  int mag = 6;
  int maxAmmo = -1;  // reserve; below 0 it never runs out
  float reload = 1.1f;
  float knock = 1;
  bool automatic = false;  // a word in the effect lines only; firing follows hold and semi
  int pierce = 0;          // 99 and more: everybody
  int bounce = 0;
  WeaponSpecial special = WeaponSpecial::None;
  Missile proj = Missile::Bullet;
  float critBonus = 0;
  float arc = 65;  // half angle of a swing, degrees
  float meleeStun = 0, stunOnHit = 0;
  bool poisons = false;
  bool starter = false;
  bool parallel = false;      // two bullets side by side
  bool randomVolley = false;  // 1 to 4 bullets a shot
  bool bell = false;          // every 3rd hit on the same enemy throws it far back
  bool throughWalls = false;
  bool groundFire = false;
  bool pin = false;
  bool homeAfterBounce = false;
  bool executeLow = false;
  HoldMode hold = HoldMode::None;
  float chargeTime = 0.6f;
  float chargedDmg = 0, chargedSpeed = 0;
  bool semi = false;
  bool autoLoad = false;
  bool thrust = false;
  bool lineFirst = false;
  bool handgun = false;
  bool firstCrit = false;
  bool closePunch = false;
  bool farGrow = false;
  bool aimLine = false;
  bool lightning = false;
  bool perBullet = false;
  bool sticks = false;
  bool skull = false;
  bool drag = false;
  bool burnsHit = false;
  bool bothBarrels = false;
  bool shortReload = false;
  float firstDmg = 0;
  float bounceDmg = 0;
  float slowPoison = 0;
  float boltR = 0;
  float windup = 0;
  float selfKick = 0;
  float bossCrit = -1;  // 0 and more: the critical roll is made at the hit, with this chance against bosses
  float explodeR = 1.4f;
  float trip = 0;
  float stack = 0;
  int poisonHop = 0;
  Blow blow = Blow::Club;
  bool heavy = false;       // kicks the screen like a buffalo rifle
  bool comesBack = false;   // when thrown
  bool drawnBlast = false;  // a full draw explodes
  int drawnShots = 1;       // and fires so many

  bool Charge() const { return hold != HoldMode::None; }
  bool HandToHand() const { return special == WeaponSpecial::Melee || special == WeaponSpecial::Sabre; }
  float Punch() const;
  std::string Sprite() const { return "wp_" + id; }
  std::string Stats() const;  // the rating lines at forge level 1
};

struct HeroDef {
  std::string id, name, sprite, perk;
  bool woman = false;  // in texts that speak of the rider
  int hearts = 3, keys = 1, dynamite = 2, gold = 0, armor = 0;
  Names weapons{"peacemaker"};
  Names relics;
  std::string utility;
  float speed = 1;
  float luck = 0;
  float rollCd = 1;
  float reload = 1;  // higher reloads faster
  float rollTime = 1;
  float rate = 1;
  float bulletSlow = 1;
  std::string tagline;
  Names weaponOpts, hatOpts, amuletOpts;  // empty: the slot offers no choice
  bool dog = false;
  int floorHeal = 2;  // half hearts between stops
  int rollLoads = 0;  // rounds that a roll puts into his gun
  // What frees him: a cleared stop, or so many finished trails. Neither: nothing needs to.
  std::string stop;
  int wins = 0;
};

struct RelicDef {
  std::string id, name, desc;
  Rarity rarity = Rarity::Common;
  RelicSlot slot = RelicSlot::Poncho;
  Origin origin = Origin::Trail;
  void (*effect)(Stats&) = nullptr;

  std::string Sprite() const { return "rl_" + id; }
  Stats Alone() const;  // what it comes to without other items
};

struct UtilityDef {
  std::string id, name, desc, sprite;
  Rarity rarity = Rarity::Common;
  UtilityKind kind = UtilityKind::SnakeOil;
  int rooms = 0;  // to clear before it can be used again
  bool retired = false;
};

struct EnemyDef {
  std::string id, name, sprite;
  Brain brain = Brain::Gunman;
  int hp = 10, cost = 2, gold = 2;
  float speed = 2.2f;
  float radius = 0.32f;
  float fireEvery = 2.2f;
  float telegraph = 0.55f;
  int burst = 1, shots = 1;
  float spread = 10;
  float bulletSpeed = 7;
  uint32_t tint = 0xFFFFFFFF;  // 0xAARRGGBB
  bool boss = false, flying = false, animal = false;
  bool hunter = false;    // comes for a wanted rider
  bool venomous = false;  // harms nobody who stands poison
  bool slithers = false;  // never lies still
  int wingBeat = 22;      // pictures a second
  Missile proj = Missile::Bullet;
  std::string signature, skin;
  std::string line;  // what a boss greets the rider with
  int scale = 1;

  // A boss's own piece: boss_bandit fights to Mus_boss_BossBandit.
  std::string Music() const { return "Mus_boss_Boss" + Upper(id.substr(5, 1)) + id.substr(6); }
};

struct PropDef {
  std::string name;
  Names biomes;  // or "all"
  int variants = 1, frames = 1;
  Vec2 half{0.4f, 0.3f};
  bool blocksMove = true, blocksShots = true, destructible = true, cover = false;
  float hp = 10;
};

struct BiomeDef {
  Biome biome = Biome::Desert;
  std::string key, name, tagline, look;
  Names enemies;
  std::string boss, boss2;  // a floor meets one of them; empty: there is no second
  Names baseCover, baseDecor, cover, decor;
  std::vector<Danger> hazards;
  int stage = 0;
  std::string perk;
  bool extraShop = false, extraShrine = false;
  float goldMult = 1, priceMult = 1;
  PickupKind roomDrop = PickupKind::Coin;
  float roomDropChance = 0;
  int bonusKeys = 0;
  std::string unlockWeapon, unlockBonus;
  bool secondTrail = false;

  const std::string& Look() const { return look.empty() ? key : look; }
};

struct DeedDef {
  std::string id, name, desc, reward;
  Tally stat = Tally::Kills;
  int goal = 0;
};

}  // namespace Dravo::Sim
