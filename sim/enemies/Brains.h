#pragma once
#include "sim/base/Vec.h"
#include "sim/content/EnemyDef.h"
#include "sim/world/Ent.h"
#include "sim/world/Names.h"

// Everybody who fights: who comes and where (Spawning.cpp), how each kind thinks (Brains.cpp), what they all do in a
// tick (EnemyUpdate.cpp), bosses with their moves (Kits.h, Bosses.cpp, Move*.cpp, Voss*.cpp), and who
// fights beside the rider (Allies.cpp).
//
// Rooms call SpawnWave and SpawnBoss when they lock; the world's tick hands each enemy to UpdateEnemy, and that to the
// `think` of its brain. What must hold:
// - A brain is handed its quarry (Quarry.h): the rider, his decoy, or an ally. It goes for `quarry.pos`, and its blows
//   go through StrikeAt. World::player is the rider himself, whoever the quarry is.
// - HurtPlayer can strike back. Afterwards the enemy may be dead, or a boss in his next phase.
// - Draws come from the world's rng, one a statement, and only from what the simulation knows: they are the run.
namespace Dravo::Sim {

class BossHands;

enum class Warning { Flash, AimLine };        // he flashes; a line shows where he aims, too
enum class Pellets { FannedOut, Scattered };  // evenly over the spread, or at random in it

// How one kind of enemy fights. The compiler refuses a Brain without a row in Brains.cpp.
struct BrainRow {
  enum Touch { Rushing, Attacking, Always };

  Brain brain;
  void (*think)(World&, Enemy&, const Quarry& quarry, float dt);  // once a tick
  float alert = 0;        // seconds that it stands and shows itself before it fights
  bool byHand = false;    // as an ally it strikes; the others shoot
  Touch touch = Rushing;  // when its touch hurts
  bool strafes = false;   // keeps moving while it aims and fires
  bool firm = false;      // cannot be shoved or ridden down, and leaves no ghost
  bool bursts = false;    // explodes when it dies
};
const BrainRow& RowOf(Brain brain);

// --- EnemyUpdate.cpp: what thinking comes down to
void UpdateEnemy(World& w, Enemy& e, const Quarry& quarry, float dt);
void StrikeAt(World& w, Enemy& e, const Quarry& quarry, int halves, Vec2 from);
Bullet* ShotOf(World& w, Enemy& e, Vec2 from, Vec2 dir, float speed, float life);  // with him as its source
void ShowTelegraph(World& w, Enemy& e, Warning how);
// The same as a state of a brain. A boss's move calls MoveFrame::StartTelegraph.
void EnterTelegraph(World& w, Enemy& e, float seconds, Warning how = Warning::Flash);
void EnemyFire(World& w, Enemy& e, Vec2 dir, int n, float wholeAngle, float speed, Pellets how = Pellets::FannedOut,
               BossHands* hands = nullptr);
bool SeesQuarry(const World& w, const Enemy& e, const Quarry& quarry);
Vec2 PickPosition(World& w, Enemy& e, const Quarry& quarry, float minD, float maxD);
Vec2 NavDir(World& w, Enemy& e, int maxNodes, Vec2 target);
// Steps round somebody. Where something is in the way it turns back, and goes round the other way for a while.
void GoRound(World& w, Enemy& e, Vec2 delta);
bool TurnedBack(const World& w, const Enemy& e);
bool Strayed(const WorldState& w, const Enemy& e, Vec2 p);  // farther from its room than the walls around it

// --- Spawning.cpp, ../floors/PropFactory.cpp
Vec2 SpawnSpot(World& w, const EnemyDef& def, const Room& room, float away);  // at least so far from the player
Vec2 HutSide(World& w, Enemy& e, const Quarry& quarry, Vec2 target);

}  // namespace Dravo::Sim
