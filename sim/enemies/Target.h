#pragma once
#include "sim/base/Vec.h"
#include "sim/state/Ent.h"
#include "sim/state/Names.h"

namespace Dravo::Sim {

// Whom an enemy attacks: the player, a decoy that he threw, or an ally. Brains and moves aim, walk and strike at it,
// whichever it is; the player himself is World::player.
struct Target {
  static constexpr float r = Ent().r;  // of the body, the same for player, decoy and ally

  const Vec2& pos;  // the feet. A reference: it follows when the target is moved
  Vec2 vel;
  Ally* ally = nullptr;
  bool decoy = false;  // a thing that blows do not hurt

  Vec2 Torso() const { return pos + TorsoOffset; }
};

Target TargetOf(World& w, const Enemy& e);             // in this tick
Target AllyOrPlayer(const WorldState& w, Ally* ally);  // none: the player

}  // namespace Dravo::Sim
