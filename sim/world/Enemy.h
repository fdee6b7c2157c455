#pragma once
#include <string>
#include <vector>

#include "sim/base/Deep.h"
#include "sim/base/Text.h"
#include "sim/content/EnemyDef.h"
#include "sim/world/Ent.h"
#include "sim/world/Names.h"

// Enemies, bosses, and allies, who have the same fields and fight on the other side. Only a brain or a boss's move
// writes `state`, `clock`, `wait`, `step` and `memo`; EnemyUpdate.cpp handles what happens to all of them.
namespace Dravo::Sim {

struct Enemy : Ent {
  const EnemyDef* def = nullptr;
  float hp = 0, maxHp = 0;

  // Of a brain: 0 it takes up a position, 1 it telegraphs, then one of these; nothing changes the way of a rush. Of a
  // boss: his move (Moves.h), some of which have the same numbers.
  static constexpr int Attack = 2, Rush = 9;
  int state = 0;
  int phase = 0;
  float clock = 0;  // of the state: a brain's runs down to its end, that of a boss's move up from its beginning
  // Until the next position is chosen. EnemyUpdate counts it down; the storekeeper and the last boss do so, too, and
  // have half the time. Bosses and gatling crews also time their shots with it: what is left of it delays the first
  // shot.
  float wait = 0;
  // How far a brain or a move has come: shots left, volleys fired, steps made. A trapper also counts the ticks to his
  // next trap here, and so begins anew after each burst.
  int step = 0;
  float memo = 0;       // means something else in each brain and move, which give it a name: an angle, an age
  int stage = 0;        // of the last boss: which of his weapons he has
  bool passes = false;  // a beast that only runs through the room, and disappears at the first wall

  float stun = 0, burn = 0, burnTick = 0;
  int burnStep = 0;
  float spawnT = 0;
  Vec2 vel, aim, target;
  float facing = 1;
  float reelT = 0, ropeT = 0, ropeDur = 0, ropeHold = 0;
  float tripT = 0, slowK = 0;
  float dragT = 0, dragW = 0;  // swung about dragC at dragW degrees a second
  Vec2 dragC;
  int bellHits = 0, stabs = 0;
  float ramT = 0, cartAt = -9;
  float horseHitT = 0, bugleHitT = 0;  // until the rider's horse, or the riders whom a bugle called, hurt it again
  bool noticed = false;
  int exit = 0;  // a shop keeper on the way out from behind the counter
  Vec2 exitA, exitB;
  bool telegraph = false, teleLine = false, elite = false;
  float teleReach = 0;   // how far the line of the telegraph goes; 0: as far as a shot
  bool aimHeld = false;  // for one more tick the aim does not follow the player
  float poison = 0, poisonTick = 0, blind = 0;
  float slamT = 0, slamDmg = 0;
  float transT = 0, air = 0;
  float rally = 0, brand = 0, firedT = 0, alert = 0, slowT = 0, vengeT = 0, slipCd = 0, cowerT = 0;
  bool alerted = false, hidden = false, marked = false, cower = false, grown = false;
  Vec2 cowerAt, from;
  float armT = 9;
  Vec2 armDir, gunDir, gunDir2;
  int armSide = 0, armN = 0;
  int spill = 0;
  int room = 0;

  // Its path, and how it frees itself when it is stuck
  std::vector<Vec2> path;
  int pathI = 0, navVer = 0;
  Vec2 pathGoal;
  float pathT = 0;
  bool pathLost = false;
  float unseenT = 0;  // without a line of fire; above SeekAfter it goes looking for one
  float walkAt = -9, stuckT = 0, sideT = 0, flipT = 0;
  int stuckN = 0;
  Vec2 lastAt;
  Vec2 sideDir;

  float Hurt() const { return hp / maxHp; }                                 // 1: unhurt
  float Pace() const { return slowT <= 0 ? 1 : slowK > 0 ? slowK : 0.7f; }  // the factor of poison or salt on his speed
  bool InPlay() const { return !dead && spawnT <= 0; }
  bool Touchable() const { return InPlay() && !hidden; }
};

enum class AllyKind { Deputy, Agent, Posse, Beast, Ghost, Friend };  // the last: one of the last fight's riders

struct Ally : Enemy {
  AllyKind kind = AllyKind::Deputy;
  std::string title;
  float life = -1;  // below 0: stays
  bool mortal = false, ghost = false, melee = false, down = false, mounted = false;
  std::string heroId;
  const WeaponDef* gun = nullptr;
  int shots = 0;  // fired with it
  float dmg = 0;  // of a blow, or of a shot without such a gun
  float gunMul = 1;
  float fireT = 0, hitCd = 0;
  Ref<Enemy> mark;
  Vec2 walkTo;
  bool arriving = false;
  float arriveT = 0, lostT = 0;
  int home = -1;
};

inline Vec2 Torso(const Enemy& e) {
  return Torso(e, float(e.def->scale));
}

}  // namespace Dravo::Sim
