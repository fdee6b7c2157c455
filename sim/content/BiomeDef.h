#pragma once
#include <string>
#include <vector>

#include "sim/base/Strings.h"
#include "sim/content/Kinds.h"

namespace Dravo::Sim {

// What a stop strews about: PlaceHazard makes a Hazard of each, of Tnt a prop.
enum class Danger { Quicksand, Rockfall, Trap, Fire, Tnt, Water };

// What a stop on the trail is: who waits there, and what stands about.
struct BiomeDef {
  Biome biome = Biome::Desert;
  std::string key, name, tagline, look;
  Names enemies;
  std::string boss, boss2;  // a floor meets one of them; empty: there is no second
  Names cover, decor;
  std::vector<Danger> hazards;
  int stage = 0;
  std::string perk;
  bool extraShop = false;
  bool extraShrine = false;  // one more encounter
  float goldMult = 1, priceMult = 1;
  PickupKind roomDrop{};
  float roomDropChance = 0;
  int bonusKeys = 0;
  std::string unlockWeapon, unlockBonus;  // items that open when one of its bosses has fallen, and when both have
  bool secondTrail = false;

  const std::string& Look() const { return look.empty() ? key : look; }
};

}  // namespace Dravo::Sim
