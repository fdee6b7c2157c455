#pragma once
#include <cstdint>
#include <string>

#include "sim/content/Kinds.h"
#include "sim/state/Names.h"

namespace Dravo::Sim {

struct SoakOptions {
  uint64_t seed = 1;
  const HeroDef* hero = nullptr;
  Loadout loadout = {};
  float minutes = 30;  // of game time
  bool god = false;    // the player cannot be hurt
  int difficulty = 1;
};

struct SoakReport {
  std::string text;
  bool failed = false;  // an error came out of the rules
};

// Plays a whole run without a screen, as a new player.
SoakReport Soak(const SoakOptions& options);

}  // namespace Dravo::Sim
