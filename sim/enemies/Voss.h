#pragma once
#include <optional>
#include <utility>
#include <vector>

#include "sim/base/Deep.h"
#include "sim/base/Vec.h"
#include "sim/state/Ent.h"
#include "sim/state/Names.h"

// The last boss. Before his fight the posse rides in and all speak, and he fights them as well as the player. His row
// in Kits.h has only his titles, and a tempo that never rises: VossFight.cpp picks his moves.
namespace Dravo::Sim {

// The last fight: its scene, and what he remembers between his moves.
struct Voss {
  enum Weapons { Pistols, Rifle, Blades };  // what he fights with in each phase, in their order

  enum Scene { Entrance, PosseRidesIn, PosseSpeaks, HeSpeaks, Fight };
  Scene scene = Entrance;
  float rideT = 0;   // seconds since the posse set out
  float pauseT = 0;  // until the scene goes on
  int speaker = 0;   // who of the posse speaks next
  Refs<Ally> posse;
  struct Arrival {
    Vec2 to;
    float delay = 0;      // seconds after the first of them
    bool inside = false;  // has come through the door
  };
  std::vector<Arrival> arrivals;  // how each of the posse rides in
  struct Leaving {
    Ref<Npc> horse;
    float standsT = 0;    // until the horse runs to the door
    bool leaves = false;  // has reached the door, and runs out of it
  };
  std::vector<Leaving> horses;  // the posse's horses, once their riders have dismounted
  Vec2 door, inward, entry;     // the door, the direction inward, and the first place inside
  Ref<Ally> target;             // whom his move is aimed at; none: the player
  Ref<Ally> otherTarget;        // whom his other gun is aimed at, or the ally whom he shoots through
  Vec2 spot;                    // a place of his move: where he goes, where he aimed, or where his knife lies
  static constexpr int PistolShots = 12;
  int shots = PistolShots;      // left until he reloads. A volley that he has begun goes on below 0
  float rollCd = 2, rollT = 0;  // seconds until he may roll again; what is left of a roll
  float loadT = 0;              // seconds that he reloads this time
  int hitsInARow = 0;           // after three he rolls away
  float rowEndsT = 0;           // for so long the next hit still counts as one in a row
  Vec2 rollDir;
  enum WeaponChange { Armed, WalksToWeapon, TakesItUp };
  WeaponChange change = Armed;  // between two phases he fetches the next weapon
  float changeT = 0;            // seconds since he set out for that weapon, or since he reached it
  bool playerTurn = true;       // with the knives he attacks posse and player in turn; true: the player was last
  bool repeats = false;         // he makes this move a second time
  bool beaten = false;          // none of the posse is hurt any more
};

}  // namespace Dravo::Sim
