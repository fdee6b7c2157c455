#pragma once
#include "sim/base/Vec.h"
#include "sim/world/Ent.h"
#include "sim/world/Names.h"

namespace Dravo::Sim {

// Whom an enemy attacks: the rider, a decoy that he threw, or an ally whom a boss prefers. Brains and moves aim, walk
// and strike at it, whoever it is; the rider himself is World::player.
struct Quarry {
  static constexpr float r = Ent().r;  // of his body, whoever he is

  const Vec2& pos;  // his feet; follows when he is moved
  Vec2 vel;
  Ally* ally = nullptr;
  bool decoy = false;  // blows go through it

  Vec2 Torso() const { return pos + TorsoOffset; }
};

}  // namespace Dravo::Sim
