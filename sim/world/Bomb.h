#pragma once
#include "sim/base/Strings.h"
#include "sim/world/Ent.h"

// What was thrown or laid and goes off by itself, and the blasts that follow a blast.
namespace Dravo::Sim {

enum class BombKind { Dynamite, Bottle, Shell, Trap };

struct Bomb : Ent {
  BombKind kind = BombKind::Dynamite;
  Vec2 from, to;
  float t = 0;       // counts up
  float dur = 0.7f;  // of its flight
  float height = 0;  // above the ground
  float fuse = 0;    // after it has landed
  bool byPlayer = false, landed = false;
  Id src;
  float radius = 1.8f, dmg = 12;
  bool keg = false;  // a whiskey barrel: it spills
};

inline constexpr float BlastReach = 0.85f;   // the share of a blast's radius within which the rider is hurt
inline constexpr float TrapKeepOff = 1.15f;  // from the rider, at which an enemy's trap lands at least
// A boss's charge that waits for its script has NeverFuse, and is known by a fuse above LongestFuse.
inline constexpr float NeverFuse = 99, LongestFuse = 50;

// A blast that follows another one after a moment.
struct ChainBlast {
  Vec2 at;
  float t = 0;
};

}  // namespace Dravo::Sim
