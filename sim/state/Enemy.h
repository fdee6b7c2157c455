#pragma once
#include <string>
#include <vector>

#include "sim/base/Deep.h"
#include "sim/base/Strings.h"
#include "sim/content/EnemyDef.h"
#include "sim/state/Ent.h"
#include "sim/state/Footwork.h"
#include "sim/state/Names.h"

// Enemies, bosses, and allies, who have the same fields and fight on the other side.
namespace Dravo::Sim {

// What weapons and relics did to the enemy. They set these fields; EnemyUpdate.cpp counts them down.
struct Ailments {
  float stun = 0, blind = 0;
  // `burn`: above 0 it burns, and how far above does not matter. Fire hurts it BurnSteps times (EnemyUpdate.cpp), each
  // time more; burnStep counts them.
  float burn = 0, burnTick = 0;
  int burnStep = 0;
  float poison = 0, poisonTick = 0;
  float slowT = 0, slowPace = 1;  // slowPace: the factor on its speed for that time
  float tripT = 0;                // lies on the ground
  float slamT = 0, slamDmg = 0;   // thrown: hurts itself and what it strikes
  float reelT = 0;                // it is hauled to the player
  float ropeT = 0, ropeDur = 0;   // the lasso flies to it for ropeDur seconds,
  float ropeHold = 0;             // and then holds it
  float dragT = 0, dragW = 0;     // a blade swings it about dragC, at dragW degrees a second
  Vec2 dragC;
  bool marked = false;                           // takes more damage: the player reads WANTED or MARKED
  float brand = 0;                               // takes more damage for this long
  float vengeUntil = 0;                          // takes more damage from weapons until `time` gets here: MARKED, too
  int bellHits = 0, stabs = 0;                   // hits by the weapons that count them
  float ramT = 0, horseHitT = 0, bugleHitT = 0;  // until the bull, the horse or the cavalry can hurt it again
  float cartAt = -9, slipCd = 0;  // run.time when a cart last hit it; `time` when it can slip on oil again
  bool cower = false;             // hides at cowerAt while others fight
  float cowerT = 0;               // how long it still tries to get there
  Vec2 cowerAt;
};

// What single brains remember (Brains.cpp).
struct GunmanMind {
  int shotsLeft = 0;   // left of his burst
  Vec2 post;           // where he stands again after a burst
  int sinceBurst = 0;  // ticks that he has walked since his burst: a trapper lays his traps by them
};
struct OfficerMind {
  float nextOrder = 0;      // until he gives the next order
  bool calledHelp = false;  // he does it only once
};
struct KamikazeMind {
  float age = 0;  // after a while he blows up wherever he is
};
struct ShopkeeperMind {  // of a shopkeeper who was robbed (Robbery.cpp)
  int exit = 0;          // the way out from behind the counter: 1 to exitA, then 2 to exitB; 0: he is out
  Vec2 exitA, exitB;
  float leaveT = 0;  // until he takes the next of them, even if he has not got there
  int spill = 0;     // how often he has dropped some of his goods
  int volleys = 0;
  float nextShout = 0;
};

// The move that a boss makes. MoveFrame.h has what scripts do with it.
struct MoveState {
  int id = -1;  // from Moves.h; Move::Idle between two moves
  // Seconds since the move began; it runs faster in later phases. A script may set it, to go on to its next act.
  float clock = 0;
  int act = 0;  // how far its script has come: acts, shots, corners
  // Only some scripts use these.
  float angle = 0;    // where he is on a run around his target, in degrees
  Vec2 from;          // where his leap began
  float left = 0;     // what is left of a wait, in seconds that no phase makes faster
  bool over = false;  // a charge has reached its target, or a wall
};

// For the picture of a boss's weapon (BossHands.cpp).
struct ArmPose {
  int strokes = 0, side = 0;  // how often he has struck or fired, and with which hand the last time
  float t = 9;                // since that stroke
  Vec2 dir;                   // of that stroke
  Vec2 gunDir, gunDir2;       // where his gun points, and the one in his other hand
};

struct Enemy : Ent {
  const EnemyDef* def = nullptr;
  float hp = 0, maxHp = 0;
  int room = 0;
  float spawnT = 0;  // until it is in play
  Vec2 vel;          // from knocks; its own steps move `pos` directly
  Vec2 aim;          // where it looks and shoots
  Vec2 goal;         // where it goes; in a boss's move also the place that he aims it at
  Vec2 heading;      // the direction of a rush, a burst or a boss's roll that has begun
  float facing = 1;
  float air = 0;             // height above the ground
  bool hidden = false;       // under ground or water, where nothing hits it
  bool runsThrough = false;  // a beast that disappears at the first wall or after a while
  bool paysMore = false;     // leaves more gold when it dies, by a relic: the player reads WANTED
  bool grown = false;        // a relic made it faster and stronger
  float rally = 0;           // an officer has cheered it on: faster for this long

  // What its brain does now. A rush keeps its direction. A boss always has TakePosition: what he does stands in `move`,
  // and stateT runs until his next move.
  static constexpr int TakePosition = 0, Telegraph = 1, Attack = 2, SideStep = 3, Rush = 4;
  int state = TakePosition;
  float stateT = 0;    // until that state ends; in TakePosition, until the next attack
  float nextSpot = 0;  // until it chooses another spot to walk to
  // Until the next shot of a burst. A burst begins when nextSpot is over: a boss who has just chosen a spot fires late,
  // so that the player cannot tell in advance when it comes.
  float nextShot = 0;
  float unseenT = 0;  // how long a shooter has not seen his target

  GunmanMind gunman;
  OfficerMind officer;
  KamikazeMind kamikaze;
  ShopkeeperMind shopkeeper;

  // Before it attacks.
  float alert = 0;                           // for so long it only shows that it has seen the player
  bool alerted = false;                      // the event that tells of it has been sent
  bool telegraph = false, teleLine = false;  // it warns of an attack; with a line along its aim, too
  bool aimHeld = false;                      // for one more tick the aim does not follow the target

  Ailments ails;
  Footwork walk;

  // Of a boss.
  MoveState move;
  int phase = 0;
  float phaseRestT = 0;  // between two phases, when nothing hurts him
  // Of the last boss: the phase whose weapons he holds. He has to fetch those of the next phase first.
  int weaponSet = 0;
  ArmPose arms;

  float HealthShare() const { return hp / maxHp; }
  float Pace() const { return ails.slowT > 0 ? ails.slowPace : 1; }  // the factor on its speed
  void TurnTo(Vec2 way, float least = 0.1f) {  // left or right; a way straight up or down changes nothing
    if (std::abs(way.x) > least) facing = way.x < 0 ? -1.f : 1.f;
  }
  bool InPlay() const { return !dead && spawnT <= 0; }
  bool Touchable() const { return InPlay() && !hidden; }
};

// StarRider: one whom a relic calls. Posse: those who ride in for the last fight.
enum class AllyKind { Deputy, Agent, StarRider, Beast, Ghost, Posse };

struct Ally : Enemy {
  AllyKind kind = AllyKind::Deputy;
  std::string name;
  float life = -1;  // how long he stays; below 0: until he is sent away
  // mortal: he can be wounded; down: he lies on the ground, out of the fight.
  bool mortal = false, melee = false, down = false, mounted = false;
  std::string heroId;  // of the posse: which rider he is
  const WeaponDef* gun = nullptr;
  int shots = 0;               // fired with `gun`
  float dmg = 0;               // of a blow, or of a shot where `gun` is none
  float gunMul = 1;            // the factor on the damage of `gun`
  float fireT = 0, hitCd = 0;  // until he can fire or strike; until he can be wounded again
  Ref<Enemy> target;
  Vec2 walkTo;  // where he goes as he arrives
  bool arriving = false;
  float arriveT = 0, lostT = 0;  // lostT: how long he has found no way to the player
  int home = -1;                 // the room that a ghost cannot leave

  bool Ghost() const { return kind == AllyKind::Ghost; }
};

inline Vec2 Torso(const Enemy& e) {
  return Torso(e, float(e.def->scale));
}
// As if it were no larger than a man: from here it sees and aims, and here an ally is hit.
inline Vec2 PlainTorso(const Enemy& e) {
  return e.pos + TorsoOffset;
}

}  // namespace Dravo::Sim
