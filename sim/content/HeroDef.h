#pragma once
#include <string>

#include "sim/base/Strings.h"

namespace Dravo::Sim {

// What a hero starts with, what he is better at, and what unlocks him. What begins as 1 is a factor.
struct HeroDef {
  std::string id, name;
  std::string sprite;  // the name of a person, without CH:
  std::string perk;
  int hearts = 3, keys = 1, dynamite = 2, gold = 0, armor = 0;
  Names weapons{"peacemaker"};
  Names relics;
  std::string utility;
  float speed = 1;
  float luck = 0;
  float rollCd = 1;  // on the wait between two rolls
  float reload = 1;  // higher reloads faster
  float rollTime = 1;
  float rate = 1;        // of fire
  float bulletSlow = 1;  // on the speed of enemy bullets
  std::string tagline;
  Names weaponOpts, hatOpts, amuletOpts;  // empty: the slot offers no choice
  bool dog = false;
  int floorHeal = 2;  // half hearts that he heals between floors
  int rollLoads = 0;  // rounds that a roll puts into his gun
  // What unlocks him: a boss beaten in this biome, or so many finished trails. Neither: he is there from the start.
  std::string stop;
  int wins = 0;

  bool Owns(std::string_view item) const;  // he sets out with it, or can choose to
};

}  // namespace Dravo::Sim
