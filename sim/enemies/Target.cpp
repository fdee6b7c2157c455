#include "sim/enemies/Target.h"

#include "sim/enemies/Bosses.h"
#include "sim/state/Enemy.h"
#include "sim/state/Player.h"
#include "sim/world/World.h"

namespace Dravo::Sim {

// A boss attacks the agent whom a relic brings in about half of his moves. It is drawn as a move begins.
static Ally* AgentOfThisMove(World& w, const Enemy& boss) {
  Duel& duel = *w.duel;
  if (!duel.agent || !duel.agent->InPlay()) return nullptr;
  if (boss.move.id == duel.moveATickAgo) return duel.target;
  const bool drawsAnew = duel.moveATickAgo == Move::Idle || duel.moveATickAgo == Duel::NoneYet;
  if (drawsAnew) duel.target = w.rng.Chance(0.5f) ? duel.agent : nullptr;
  duel.moveATickAgo = boss.move.id;
  return duel.target;
}

Target TargetOf(World& w, const Enemy& e) {
  // The last boss turns to the player. Whom he attacks he picks for each move (PickTargets in VossFight.cpp).
  if (e.def->brain == Brain::BossVoss) return AllyOrPlayer(w, nullptr);
  if (e.def->boss) return AllyOrPlayer(w, AgentOfThisMove(w, e));
  if (w.player.decoyT > 0) return {.pos = w.player.decoyPos, .vel = {}, .decoy = true};
  return AllyOrPlayer(w, nullptr);
}

Target AllyOrPlayer(const WorldState& w, Ally* ally) {
  if (ally) return {.pos = ally->pos, .vel = ally->vel, .ally = ally};
  return {.pos = w.player.pos, .vel = w.player.vel};
}

}  // namespace Dravo::Sim
