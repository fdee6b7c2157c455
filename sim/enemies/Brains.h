#pragma once
#include "sim/base/Vec.h"
#include "sim/content/EnemyDef.h"
#include "sim/world/Ent.h"
#include "sim/world/Names.h"

// Everybody who fights: who comes and where (Spawning.cpp), how each kind thinks (Brains.cpp), what they all do in a
// tick (EnemyUpdate.cpp), bosses with their moves (Kits.h, Bosses.cpp, Move*.cpp, Voss*.cpp), and who
// fights beside the rider (Allies.cpp).
//
// Rooms call SpawnWave and SpawnBoss when they lock; the world's tick hands each enemy to UpdateEnemy, which calls the
// `think` of its brain. What must hold:
// - A brain is handed its quarry (Quarry.h): the rider, his decoy, or an ally. It goes for `quarry.pos`, and its blows
//   go through StrikeAt. World::player is the rider himself, whoever the quarry is.
// - HurtPlayer can hurt the attacker, too, by a relic. Afterwards the enemy may be dead, or a boss in his next phase.
// - Random numbers come from the world's rng, one in each statement, and depend on nothing outside the simulation: the
//   same seed gives the same ride.
namespace Dravo::Sim {

class BossHands;

enum class Warning { Flash, AimLine };        // the enemy flashes; with AimLine a line shows where he aims, too
enum class Pellets { FannedOut, Scattered };  // evenly over the spread, or at random in it

// How one kind of enemy fights. The compiler refuses a Brain without a row in Brains.cpp.
struct BrainRow {
  enum Touch { Rushing, Attacking, Always };

  Brain brain;
  void (*think)(World&, Enemy&, const Quarry& quarry, float dt);  // once a tick
  float alert = 0;        // seconds that it stands and shows itself before it fights
  bool byHand = false;    // as an ally it strikes; without this it shoots
  Touch touch = Rushing;  // when its touch hurts
  bool strafes = false;   // keeps moving while it aims and fires
  bool firm = false;      // cannot be shoved or ridden down, and leaves no ghost
  bool bursts = false;    // explodes when it dies
};
const BrainRow& RowOf(Brain brain);

// --- EnemyUpdate.cpp: what thinking comes down to
void UpdateEnemy(World& w, Enemy& e, const Quarry& quarry, float dt);
void StrikeAt(World& w, Enemy& e, const Quarry& quarry, int halves, Vec2 from, Harm how = Harm::Blow);
Bullet* ShotOf(World& w, Enemy& e, Vec2 from, Vec2 dir, float speed, float life);  // the enemy is its source
void ShowTelegraph(World& w, Enemy& e, Warning how);
// Shows the telegraph, and makes it the state of the enemy's brain. A boss's move calls MoveFrame::StartTelegraph.
void EnterTelegraph(World& w, Enemy& e, float seconds, Warning how = Warning::Flash);
// Fires n bullets over an angle of `wholeAngle` degrees. `hands`: of a boss, from whose weapon they come.
void EnemyFire(World& w, Enemy& e, Vec2 dir, int n, float wholeAngle, float speed, Pellets how = Pellets::FannedOut,
               BossHands* hands = nullptr);
bool SeesQuarry(World& w, const Enemy& e, const Quarry& quarry);
// A place to fire from, between minD and maxD tiles from the quarry.
Vec2 PickPosition(World& w, Enemy& e, const Quarry& quarry, float minD, float maxD);
// The direction of the next step to the target. `maxNodes` limits the search for a path.
Vec2 NavDir(World& w, Enemy& e, int maxNodes, Vec2 target);
// A step around the quarry. If something is in the way, the enemy turns back, and goes round the other way for a while.
void GoRound(World& w, Enemy& e, Vec2 delta);
bool TurnedBack(const World& w, const Enemy& e);
bool Strayed(const WorldState& w, const Enemy& e, Vec2 p);  // p is outside the enemy's room, and beyond its walls

// --- Spawning.cpp, ../floors/PropFactory.cpp
Vec2 SpawnSpot(World& w, const EnemyDef& def, const Room& room, float away);  // at least `away` from the player
// The target, or a place like it on the player's side of a hut's wall.
Vec2 HutSide(World& w, Enemy& e, const Quarry& quarry, Vec2 target);

}  // namespace Dravo::Sim
