#pragma once
#include <cstdint>

namespace Dravo::Sim {

// What flies. The screen knows the looks of each.
enum class Missile : uint8_t {
  Bullet,
  Pellet,
  Slug,
  Arrow,
  FireArrow,
  Hatchet,
  Knife,
  Card,
  Bola,
  Pickaxe,
  Spike,
  Harpoon,
  Hook,
  CannonBall,
  FirePellet,
  Flare,
  Venom,
  Ember,
  Gold,
  Rock,
  Dynamite,
  Bottle,
  Splinter,   // of a bullet that burst
  Judgement,  // comes out of somebody who died
  Count,      // stays last
};

}  // namespace Dravo::Sim
