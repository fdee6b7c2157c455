#pragma once
#include <cstdint>

namespace Dravo::Sim {

// What a Bullet looks like (view/world/BulletView.cpp); a few rules ask for it, too. Things that are lobbed are Bombs.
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
  Splinter,   // flies out of a bullet that burst
  Judgement,  // comes out of an enemy that died
  Count,      // stays last
};

// How a missile flies, and what it does where it arrives. Those of enemies only fly straight or return.
enum class Course : uint8_t {
  Straight,
  Returns,     // turns round and flies back to its thrower
  Hook,        // pulls an enemy that it hits to the player, and the player to a wall
  CannonBall,  // breaks every prop that can break, and explodes at anything else
  Harpoon,     // is hauled back on its rope, with every enemy that it hit
};

}  // namespace Dravo::Sim
