#pragma once
#include <vector>

#include "sim/base/Vec.h"

// What bosses have in the air: things that fall, rings that spread, cannons about to fire. BossDangers.cpp moves it.
namespace Dravo::Sim {

struct Falling {
  Vec2 pos;
  float t = 0;
  bool fire = false;
  int ring = 0;  // bullets that fly off where it lands; 0 and no fire: a rock
};
struct Shock {
  static constexpr float StartRadius = 0.6f;
  Vec2 pos;
  float r = StartRadius, speed = 0, max = 0, wait = 0;
  bool hit = false;
};
struct CannonShot {
  Vec2 at, dir;
  float t = 0;
};

struct BossDangers {
  std::vector<Falling> falling;
  std::vector<Shock> shocks;
  std::vector<CannonShot> cannonShots;
  int wipes = 0;  // raised whenever the three lists are emptied: loops over them then stop
};

}  // namespace Dravo::Sim
