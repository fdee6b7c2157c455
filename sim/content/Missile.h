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

// How it flies, and what it does where it arrives. Enemies have only the first two.
enum class Course : uint8_t {
  Straight,
  Returns,     // comes home again; its weapon's `pierce` says through how many enemies
  Hook,        // pulls whom it hits to the rider, and the rider to a wall
  CannonBall,  // breaks what breaks, and blows up at the rest
  Harpoon,     // is hauled in with all whom it hit
};

}  // namespace Dravo::Sim
