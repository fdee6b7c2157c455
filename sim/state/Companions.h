#pragma once
#include "sim/base/Deep.h"
#include "sim/state/Ent.h"
#include "sim/state/Footwork.h"
#include "sim/state/Names.h"

// What runs and flies on the player's behalf, or just passes through.
namespace Dravo::Sim {

struct Dog : Ent {
  Footwork walk;
  Ref<Enemy> target;
  float biteT = 0, facing = 1;  // biteT: until it can bite again
  bool running = false, biting = false;
};

// One of the cavalry that a bugle calls: they ride through the room.
struct Trooper : Ent {
  Vec2 vel;
  float life = 0;
  bool cattle = false;  // a stampeding beast in place of a horseman
};

// A thrown thing that goes from enemy to enemy and home.
struct Bouncer : Ent {
  enum Kind { Sombrero, Badge, Wolf } kind = Sombrero;
  int left = 0;  // how many more enemies it strikes
  float dmg = 0, spin = 0;
  Ref<Enemy> target;
  bool home = false;  // on its way back to the player
  Vec2 vel;
  Refs<Enemy> hit;
};

}  // namespace Dravo::Sim
