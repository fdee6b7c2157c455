#pragma once
#include "sim/base/Vec.h"
#include "sim/world/Names.h"

namespace Dravo::Sim {

// Whom an enemy is after: the rider, a decoy that he threw, or an ally whom a boss prefers. Brains and moves aim at
// him, walk to him and strike him, whoever it is; the rider himself stays World::player.
struct Quarry {
  const Vec2& pos;  // of his feet, also after he was moved
  Vec2 vel;
  Ally* ally = nullptr;
  bool decoy = false;  // nobody: blows go through it

  Vec2 Torso() const { return pos + Vec2{0, 0.45f}; }
};

}  // namespace Dravo::Sim
