#pragma once
#include <string>
#include <vector>

#include "sim/base/Strings.h"
#include "sim/content/Kinds.h"

namespace Dravo::Sim {

// What lies about in a biome and can hurt. PlaceHazard puts it there: Tnt as a prop, the others as a Hazard.
enum class Danger { Quicksand, Rockfall, Trap, Fire, Tnt, Water };

// What a biome on the trail is: who waits there, and what stands about.
struct BiomeDef {
  Biome biome = Biome::Desert;
  std::string key, name, tagline, look;  // look: the key under which its pictures and music stand; empty: its own
  Names enemies;                         // by id
  std::string boss, boss2;               // one of the two waits on a floor; boss2 empty: always the first
  Names cover, decor;
  std::vector<Danger> hazards;
  int stage = 0;     // its place on the trail, from 0
  std::string perk;  // what the player reads about the bonuses below
  bool extraShop = false;
  bool extraShrine = false;  // one more encounter
  float goldMult = 1, priceMult = 1;
  PickupKind roomDrop{};  // may appear when a room is cleared
  float roomDropChance = 0;
  int bonusKeys = 0;                      // given on arrival
  std::string unlockWeapon, unlockBonus;  // items: unlocked by beating one of its bosses, and by beating both
  bool secondTrail = false;

  const std::string& Look() const { return look.empty() ? key : look; }
};

}  // namespace Dravo::Sim
