#pragma once
#include "sim/content/EnemyDef.h"
#include "sim/state/Names.h"

// How each kind of enemy thinks. The world's tick hands each enemy to UpdateEnemy (EnemyUpdate.h), which calls the
// `think` of its brain. Bosses think with BossTick (Bosses.h), and fight by the moves of their kit (Kits.h). What must
// hold:
// - A brain is handed its target (Target.h): the player, his decoy, or an ally. It goes for `target.pos`, and its blows
//   go through StrikeAt. World::player is the player himself, whoever the target is.
// - HurtPlayer can hurt the attacker, too, by a relic. Afterwards the enemy may be dead, or a boss in his next phase.
// - Random numbers come from the world's rng, one in each statement, and depend on nothing outside the simulation: the
//   same seed gives the same run.
namespace Dravo::Sim {

// How one kind of enemy fights. The compiler refuses a Brain without a row in Brains.cpp.
struct BrainRow {
  enum Touch { Rushing, Attacking, Always };
  Brain brain;
  void (*think)(World&, Enemy&, const Target& target, float dt);  // once a tick
  float alert = 0;         // seconds that it stands and shows itself before it fights
  bool byHand = false;     // as an ally it strikes; without this it shoots
  Touch touch = Rushing;   // when its touch hurts
  bool strafes = false;    // keeps moving while it aims and fires
  bool immovable = false;  // cannot be shoved or ridden down, and leaves no ghost
  bool explodes = false;   // when it dies
};
const BrainRow& RowOf(Brain brain);

}  // namespace Dravo::Sim
