#pragma once
#include <string_view>

#include "sim/content/Kinds.h"

// The room of everybody who fights: who comes and where (Spawning.cpp), how each kind thinks (Brains.cpp), what they
// all do in a tick (EnemyUpdate.cpp), bosses with their moves (Kits.h, Bosses.cpp, *Moves*.cpp, Voss*.cpp), and who
// fights beside the rider (Allies.cpp).
//
// Rooms call SpawnWave and SpawnBoss when they lock; the world's tick hands each enemy to UpdateEnemy, and that to the
// `think` of its brain. What must hold:
// - While an enemy thinks, player.pos is what it sees: a decoy or an ally may stand there for him. What happens to the
//   rider himself asks PlayerPlace().
// - HurtPlayer can strike back. Afterwards the enemy may be dead, or a boss in his next phase.
// - Draws come from the world's rng, one a statement, and only from what the simulation knows: they are the run.
namespace Dravo::Sim {

class World;
struct Enemy;

// How one kind of enemy fights. Every Brain has a row in Brains.cpp, or the game does not build.
struct BrainRow {
  enum Touch { Rushing, Attacking, Always };

  Brain brain;
  void (*think)(World&, Enemy&, float dt);  // once a tick
  std::string_view gun = {};                // the picture in its hands
  float alert = 0;                          // seconds that it stands and shows itself before it fights
  bool byHand = false;                      // strikes, when it fights as an ally; else it shoots
  Touch touch = Rushing;                    // when it hurts whoever it touches
  bool strafes = false;                     // keeps moving while it aims and fires
  bool sightLine = false;                   // shows where it aims
};
const BrainRow& RowOf(Brain brain);

}  // namespace Dravo::Sim
