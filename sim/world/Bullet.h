#pragma once
#include <utility>
#include <vector>

#include "sim/base/Deep.h"
#include "sim/base/List.h"
#include "sim/base/Strings.h"
#include "sim/base/Vec.h"
#include "sim/content/Kinds.h"
#include "sim/world/Names.h"

// Anything that flies and hits once or more often. Firing.cpp makes the rider's, FireBullet everybody's; Flight.cpp
// moves them, and Hits.cpp says what they do to whom. Keep no pointer to one from tick to tick: dead ones are reused.
namespace Dravo::Sim {

struct Bullet {
  int id = 0;
  Vec2 pos, vel;
  float dmg = 0, life = 0, r = 0.12f;
  bool enemy = false, dead = false;
  bool homing = false, throughWalls = false, crit = false;
  bool golden = false;                    // only in its picture
  bool knife = false;                     // a thrown blade
  int pierce = 0, bounce = 0, chain = 0;  // so many enemies, walls and leaps to another enemy are left
  int hurt = 1;                           // half hearts, to the rider and his allies
  bool through = false;                   // flies on after it has hit an ally
  float knock = 1;
  Missile proj{};
  Course course{};
  Id wid;  // of the weapon; boss scripts tag theirs with it
  bool explode = false, burns = false;
  bool slam = false;                          // throws an enemy, who hurts what he strikes
  bool root = false, pull = false;            // ties the rider's feet, hauls him to the boss
  bool killBlast = false, tombstone = false;  // left by those whom it kills
  bool lastRound = false;                     // of its magazine
  bool homeward = false;                      // it returns, or is hauled in
  float backAt = 0;                           // a boomerang turns back when so much of its life is left
  const WeaponDef* wdef = nullptr;
  Id src;                      // the enemy kind that fired it
  float wait = 0;              // until it starts to fly
  bool reaim = false;          // at the rider, when it starts
  float curve = 0, accel = 0;  // how it turns, in degrees a second, and gains speed
  float seekT = 0;             // turns towards the rider for so long
  int split = 0;               // into so many bullets, where it ends
  float poison = 0, stun = 0;
  Vec2 start;
  float ropeT = 0;      // until a harpoon is hauled in
  float turn = 7;       // radians a second
  bool strong = false;  // fully drawn, or from both guns at once
  bool sureCrit = false, sureBlast = false;
  bool trailOn = false;  // it lays fire along its way, the last one at trailAt
  Vec2 trailAt;
  Ref<Enemy> owner;
  bool frag = false;  // a splinter, or a bullet that has burst into them
  float blastMul = 1;
  Refs<Enemy> hit;  // in the order of the hits

  bool HasHit(const Enemy* e) const { return Has(hit, e); }
  // As new, but keeps the memory of the list: hundreds fly at once.
  void Reset() {
    Refs<Enemy> kept = std::move(hit);
    kept.clear();
    *this = Bullet{};
    hit = std::move(kept);
  }
};

}  // namespace Dravo::Sim
