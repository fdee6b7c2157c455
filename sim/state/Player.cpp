/*
 * Sets up the player and his guns, and moves rounds from the reserve into the magazine.
 */
#include "sim/state/Player.h"

#include <algorithm>

#include "sim/content/Stats.h"
#include "sim/content/WeaponDef.h"
#include "sim/state/Buffs.h"
#include "sim/state/TriggerState.h"

namespace Dravo::Sim {

// def and magMult are declared before mag, so Cap() can already read them here.
WeaponInst::WeaponInst(const WeaponDef& weapon, float magFactor)
    : def(&weapon), magMult(magFactor), mag(Cap()), ammo(weapon.maxAmmo < 0 ? 0 : weapon.maxAmmo) {}

int WeaponInst::Cap() const {
  // Rounds up: a magazine of 6 at a factor of 1.25 gives 7.5, so 8 fit.
  return def->HandToHand() || magMult <= 1 ? def->magSize : CeilInt(magMult * float(def->magSize));
}
bool WeaponInst::Infinite() const {
  return def->maxAmmo < 0;
}
int WeaponInst::Load(int most) {
  int n = std::min(most, Cap() - mag);
  if (!Infinite()) {
    n = std::min(n, ammo);
    ammo -= n;
  }
  mag += n;
  return n;
}

Player::Player()
    : trigger(std::make_unique<TriggerState>()), st(std::make_unique<Stats>()), buffs(std::make_unique<Buffs>()) {}
Player::~Player() = default;

// The reference holds only until the list of weapons grows again.
WeaponInst& Player::Carry(const WeaponDef& weapon) {
  return weapons.emplace_back(weapon, st->magMult);
}

}  // namespace Dravo::Sim
