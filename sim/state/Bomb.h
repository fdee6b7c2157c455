#pragma once
#include "sim/base/Strings.h"
#include "sim/state/Ent.h"

// What was thrown or laid and goes off by itself, and the blasts that follow a blast.
namespace Dravo::Sim {

enum class BombKind { Dynamite, Bottle, Shell, Trap };

struct Bomb : Ent {
  BombKind kind = BombKind::Dynamite;
  Vec2 from, to;
  float t = 0;       // counts up from the throw
  float dur = 0.7f;  // seconds that the flight takes
  float height = 0;  // above the ground
  float fuse = 0;    // seconds from the landing to the blast
  bool byPlayer = false, landed = false;
  Id src;                         // what the player dies of, if it kills him
  float radius = 1.8f, dmg = 12;  // dmg: to enemies
  bool keg = false;               // a whiskey barrel: it spills oil instead of fire

  static constexpr float NeverFuse = 99;  // the script of a boss's move sets it off
  bool ByScript() const { return fuse > NeverFuse / 2; }
};

inline constexpr float BlastReach = 0.85f;   // the share of a blast's radius within which the player is hurt
inline constexpr float TrapKeepOff = 1.15f;  // an enemy's trap lands at least this far from the player

// A blast that follows another one after a moment.
struct ChainBlast {
  Vec2 at;
  float t = 0;  // until it goes off
};

}  // namespace Dravo::Sim
