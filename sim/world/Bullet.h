#pragma once
#include <utility>
#include <vector>

#include "sim/base/Deep.h"
#include "sim/base/List.h"
#include "sim/base/Strings.h"
#include "sim/base/Vec.h"
#include "sim/content/Kinds.h"
#include "sim/world/Names.h"

// Anything that flies and hits once or more often. World::FireBullet makes all of them; Flight.cpp
// moves them, and Hits.cpp says what they do to an enemy. Keep no pointer to one from tick to tick: dead ones are
// reused.
namespace Dravo::Sim {

// How it flies: Flight.cpp.
struct Flying {
  Course course{};
  bool homing = false;  // towards enemies: only the rider's side has it
  bool throughWalls = false;
  float homingTurn = 7;        // in radians a second
  float seeksRiderT = 0;       // an enemy's turns towards him for so long
  int bounce = 0;              // so many walls are left
  float curve = 0, accel = 0;  // how it turns, in degrees a second, and gains speed
  float wait = 0;              // until it starts
  bool reaim = false;          // at the rider, when it starts
  int split = 0;               // into so many bullets, where it ends
  Vec2 start;
  float backAt = 0;       // a boomerang turns back when so much of its life is left
  bool homeward = false;  // it returns, or is hauled in
  float ropeT = 0;        // until a harpoon is hauled in
  bool trailOn = false;   // it lays fire along its way, the last one at trailAt
  Vec2 trailAt;
};

// What it does where it hits: Hits.cpp; to the rider, Flight.cpp.
struct Impact {
  int pierce = 0;  // so many enemies are left
  static constexpr int GoldenLeaps = 3;
  int leaps = 0;              // so many leaps of a golden round to another enemy are left
  int hurt = 1;               // half hearts, to the rider and his allies
  bool passesAllies = false;  // flies on after it has hit one
  bool crit = false, sureCrit = false;
  float knock = 1, stun = 0;
  bool burns = false, poisons = false;
  bool slam = false;                // throws an enemy, who hurts what he strikes
  bool root = false, pull = false;  // ties the rider's feet, hauls him to the boss
  bool explode = false;
  bool powder = false;  // with `explode`: once, at the first thing that it meets, or at the end of its range
  float blastMul = 1;   // on the damage of its blast
  bool killBlast = false, tombstone = false;  // left by those whom it kills
  bool thrownBlade = false;
  // Fully drawn, from both guns at once, or stronger since a bounce: it looks larger or brighter, and if it explodes,
  // it does so at the end of its range, too.
  bool strong = false;
  bool emptied = false;  // the last round of its magazine
};

struct Bullet {
  int id = 0;
  Vec2 pos, vel;
  float dmg = 0;  // of the rider's side, to enemies and things. What an enemy's bullet does to him is impact.hurt
  float life = 0, r = 0.12f;
  bool enemy = false, dead = false;
  Missile missile{};
  bool looksGolden = false;
  bool splintered = false;          // a splinter, or a bullet that has burst into them
  Id shooterKind;                   // which kind of enemy fired it
  Ref<Enemy> owner;                 // and which one
  const WeaponDef* wdef = nullptr;  // of the rider or an ally; an enemy's has none
  Id tag;                           // by which a boss's move finds its own bullets again
  Flying flight;
  Impact impact;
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
