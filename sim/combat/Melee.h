#pragma once
#include "sim/state/Names.h"

// Blows by hand.
namespace Dravo::Sim {

struct ShotBonus {  // what relics add to a single shot or blow
  float crit = 0;   // to the chance of a critical hit
  bool burns = false, poisons = false;
};
void Slash(World& w, const WeaponDef& def, float dmg, const ShotBonus& bonus);
// The most that the range bonus does for a blow, as a factor: arms grow less than the flight of bullets.
inline constexpr float MostReach = 1.3f;

}  // namespace Dravo::Sim
