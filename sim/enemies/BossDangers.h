#pragma once
#include <vector>

#include "sim/base/Vec.h"
#include "sim/state/Names.h"

// What bosses have in the air: things that fall, rings that spread, cannons about to fire. BossDangers.cpp moves them.
namespace Dravo::Sim {

struct Falling {
  Vec2 pos;
  float t = 0;  // seconds until it lands
  bool fire = false;
  int bullets = 0;  // how many bullets fly off where it lands. A rock has neither fire nor bullets
};
struct Shock {  // a ring on the ground
  static constexpr float StartRadius = 0.6f;
  Vec2 pos;
  // The radius now, how fast it grows, where it ends, and the seconds of warning before.
  float r = StartRadius, speed = 0, max = 0, wait = 0;
  bool hit = false;  // it has hurt the player, and does so only once
};
struct CannonShot {
  Vec2 at, dir;
  float t = 0;  // seconds until it is fired
};

struct BossDangers {
  std::vector<Falling> falling;
  std::vector<Shock> shocks;
  std::vector<CannonShot> cannonShots;
  int wipes = 0;  // raised whenever the three lists are emptied: loops over them then stop
};

void DropRock(World& w, Vec2 at, float delay);
inline constexpr float ShockWarning = 1.3f;  // seconds
// A ring that spreads on the ground until its radius is `max`, after a warning of `warn` seconds.
void Shockwave(World& w, Vec2 at, float max, float speed, float warn = ShockWarning);
void WipeBossDangers(World& w);
void UpdateBossDangers(World& w, float dt);

}  // namespace Dravo::Sim
