#pragma once
#include <string>
#include <vector>

#include "sim/base/Deep.h"
#include "sim/base/Text.h"
#include "sim/content/EnemyDef.h"
#include "sim/world/Ent.h"
#include "sim/world/Names.h"

// Everybody who thinks: enemies, bosses, and allies, who fight with the same body on the other side. EnemyUpdate.cpp
// owns what happens to all of them, a brain or a boss's move the state and the clocks; nobody else writes those.
namespace Dravo::Sim {

struct Enemy : Ent {
  const EnemyDef* def = nullptr;
  float hp = 0, maxHp = 0;

  // What a brain is doing: 0 takes up a place, 1 shows an attack, these two are it; a rush nothing turns. A boss counts
  // his moves here instead (Moves.h), and some have the same numbers.
  static constexpr int Attack = 2, Rush = 9;
  int state = 0;
  int phase = 0;
  float clock = 0;  // of the state: a brain's runs down to its end, that of a boss's move up from its beginning
  // Runs down by itself, until the next place to stand is chosen; twice as fast for the storekeeper and the last boss,
  // whose brains count it, too. Bosses and gatling crews time their shots with it: what is left of it when they begin to
  // fire holds back the first one.
  float wait = 0;
  // How far a brain or a move has come: shots left, volleys fired, steps made. A trapper also counts the ticks to
  // his next trap here, which each burst that he fires begins anew.
  int step = 0;
  float memo = 0;       // what a brain or a move has to remember, under a name of its own: an angle, an age
  int stage = 0;        // of the last boss: which of his weapons he has
  bool passes = false;  // a beast that only runs through, and is gone at the first wall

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
  float teleReach = 0;   // of the line that warns; 0: it flies on like a shot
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

  // The way it walks, and how it gets free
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

  float Hurt() const { return hp / maxHp; }
  float Pace() const { return slowT <= 0 ? 1 : slowK > 0 ? slowK : 0.7f; }  // what poison or salt leave of his speed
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
