#pragma once
#include "sim/base/Vec.h"
#include "sim/state/Ent.h"
#include "sim/state/Names.h"

// What every enemy does in a tick, and what thinking comes down to: walking, seeing, warning, striking.
namespace Dravo::Sim {

class BossHands;

enum class Warning { Flash, AimLine };        // the enemy flashes; with AimLine a line shows where he aims, too
enum class Pellets { FannedOut, Scattered };  // evenly over the spread, or at random in it

void UpdateEnemy(World& w, Enemy& e, const Target& target, float dt);
void StrikeAt(World& w, Enemy& e, const Target& target, int halves, Vec2 from, Harm how = Harm::Blow);
Bullet* ShotOf(World& w, Enemy& e, Vec2 from, Vec2 dir, float speed, float life);  // the enemy is its source
void ShowTelegraph(World& w, Enemy& e, Warning how);
// Shows the telegraph, and makes it the state of the enemy's brain. A boss's move calls MoveFrame::StartTelegraph.
void EnterTelegraph(World& w, Enemy& e, float seconds, Warning how = Warning::Flash);
// Fires n bullets over an angle of `wholeAngle` degrees. `hands`: of a boss, from whose weapon they come.
void EnemyFire(World& w, Enemy& e, Vec2 dir, int n, float wholeAngle, float speed, Pellets how = Pellets::FannedOut,
               BossHands* hands = nullptr);
bool SeesTarget(World& w, const Enemy& e, const Target& target);

// --- Steps
void Walk(World& w, Enemy& e, Vec2 goal, float speed, float dt);
// A place to fire from, between minD and maxD tiles from the target.
Vec2 PickPosition(World& w, Enemy& e, const Target& target, float minD, float maxD);
// A step around the target. If something is in the way, the enemy turns back, and goes round the other way for a while.
void GoRound(World& w, Enemy& e, Vec2 delta);
bool TurnedBack(const World& w, const Enemy& e);
bool Strayed(const WorldState& w, const Enemy& e, Vec2 p);  // p is outside the enemy's room, and beyond its walls

}  // namespace Dravo::Sim
