#pragma once
#include "sim/base/Vec.h"
#include "sim/state/Names.h"

// How bullets are made: FireBullet for everybody, Shoot for the player's weapon. Damage.h has the factors on its
// damage.
namespace Dravo::Sim {

// dmg: of the player's side only; an enemy's bullet hurts by impact.hurt, and flies a little slower than `speed`, by
// the difficulty and the player.
Bullet* FireBullet(World& w, Vec2 pos, Vec2 dir, float speed, float dmg, bool enemy, float life);
void Shoot(World& w, WeaponInst& weapon, float charge);  // charge: 0 to 1. A hand-to-hand weapon strikes instead
// A bullet that an ally or a relic fires.
Bullet* ExtraBullet(World& w, const WeaponDef& weapon, Vec2 from, Vec2 dir, float dmg);
void FanTheHammer(World& w);  // a relic: golden shots at the nearest enemies, as a reload begins
void MirrorVolley(World& w);  // a relic: each of his guns fires once, as he is wounded

}  // namespace Dravo::Sim
