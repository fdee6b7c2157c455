#pragma once
#include "sim/base/Strings.h"
#include "sim/state/Ent.h"
#include "sim/state/Names.h"

// Ground that does something to those who stand on it: fire, oil, traps, sand, water, falling rocks. Water is kept by
// tile, too: code that lays or takes some away after the floor was furnished calls WaterTiles::Changed.
namespace Dravo::Sim {

enum class HazardKind { Quicksand, Trap, Fire, Water, Rockfall, Pit, Oil };

struct Hazard : Ent {
  static constexpr float FireReach = 0.55f, RockReach = 0.85f;  // the distance at which the player is harmed
  static constexpr float RockFall = 5.4f;                       // the time `t` at which a loose rock lands

  HazardKind kind = HazardKind::Quicksand;
  float t = 0;      // counts up
  float life = -1;  // below 0: it stays
  bool byPlayer = false;
  Id src;                     // what the player dies of, if it kills him
  bool deep = false;          // of water
  bool slick = false;         // of oil: enemies slip on it
  bool sparesPlayer = false;  // of fire

  // Of a trap. sprung: it is shut, and harmless until it opens again (of a loose rock: about to fall); lethal: kills
  // most enemies.
  bool sprung = false, lethal = false;
  float bite = 0;                 // the damage to an enemy; 0: the usual
  const Enemy* laidBy = nullptr;  // who laid it and still stands on it
};

}  // namespace Dravo::Sim
