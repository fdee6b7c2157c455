#pragma once
#include <utility>
#include <vector>

#include "sim/base/Deep.h"
#include "sim/base/List.h"
#include "sim/base/Strings.h"
#include "sim/base/Vec.h"
#include "sim/content/Kinds.h"
#include "sim/state/Names.h"

// Anything that flies and hits once or more often. FireBullet makes all of them; Flight.cpp
// moves them, and Hits.cpp says what they do to an enemy. Keep no pointer to one from tick to tick: dead ones are
// reused.
namespace Dravo::Sim {

// How it flies: Flight.cpp.
struct Flying {
  Course course{};
  bool homing = false;  // towards enemies: only the player's side has it
  bool throughWalls = false;
  float homingTurn = 7;        // in radians a second
  float seeksPlayerT = 0;      // an enemy's bullet turns towards the player for this long
  int bounce = 0;              // how many more walls it bounces off
  float curve = 0, accel = 0;  // degrees that it turns in a second; speed that it gains in a second
  float wait = 0;              // how long it hangs in the air before it flies
  bool reaim = false;          // turns to the player when it starts to fly
  int split = 0;               // how many bullets it becomes where it ends
  Vec2 start;
  float backAt = 0;       // a boomerang turns back when this much of its life is left
  bool homeward = false;  // on its way back: a boomerang, or a harpoon that is hauled in
  float ropeT = 0;        // until a harpoon is hauled in
  bool trailOn = false;   // it lays fire along its way; trailAt: where it laid the last one
  Vec2 trailAt;
};

// What a bullet does where it hits: to enemies in Hits.cpp, to the player in Flight.cpp.
struct Impact {
  int pierce = 0;  // how many more enemies it flies through
  static constexpr int GoldenLeaps = 3;
  int leaps = 0;                        // how many more times a golden round leaps to another enemy
  int hurt = 1;                         // half hearts, to the player and his allies
  bool passesAllies = false;            // flies on after it has hit one
  bool crit = false, sureCrit = false;  // sureCrit: by a relic, whatever the chance
  float knock = 1, stun = 0;
  bool burns = false, poisons = false;
  bool slam = false;                // throws an enemy back, who hurts whatever he strikes
  bool root = false, pull = false;  // ties the player's feet; hauls him to the boss
  bool explode = false;
  // Explodes only once: at the first thing that it meets, or at the end of its range. Such a bullet has `explode`, too.
  bool powder = false;
  float blastMul = 1;                         // the factor on the damage of its blast
  bool killBlast = false, tombstone = false;  // an enemy that it kills explodes, or leaves a tombstone
  bool thrownBlade = false;
  // Fully drawn, from both guns at once, or stronger since a bounce: it looks larger or brighter, and if it explodes,
  // it does so at the end of its range, too.
  bool strong = false;
  bool emptied = false;  // the last round of its magazine
};

struct Bullet {
  int id = 0;
  Vec2 pos, vel;
  // What a bullet of the player's side does to enemies and things. An enemy's bullet hurts the player by impact.hurt.
  float dmg = 0;
  float life = 0, r = 0.12f;
  bool enemy = false, dead = false;
  Missile missile{};
  bool looksGolden = false;
  bool splintered = false;          // a splinter, or a bullet that has burst into splinters
  Id shooterKind;                   // which kind of enemy fired it
  Ref<Enemy> owner;                 // and which one
  const WeaponDef* wdef = nullptr;  // the weapon that fired it; none: enemies' bullets, and some that relics fire
  Id tag;                           // by which a boss's move finds its own bullets again
  Flying flight;
  Impact impact;
  Refs<Enemy> hit;  // in the order of the hits

  bool HasHit(const Enemy* e) const { return Has(hit, e); }
  // As new, but the list `hit` keeps its memory: hundreds of bullets fly at once.
  void Reset() {
    Refs<Enemy> kept = std::move(hit);
    kept.clear();
    *this = Bullet{};
    hit = std::move(kept);
  }
};

}  // namespace Dravo::Sim
