#pragma once
#include <optional>
#include <utility>
#include <vector>

#include "sim/base/Deep.h"
#include "sim/base/Vec.h"
#include "sim/world/Ent.h"
#include "sim/world/Names.h"

// The last boss. Before his fight the posse rides in and all speak, and he fights them as well as the rider. His kit
// has only his titles, and a tempo that never rises: he picks his moves himself.
namespace Dravo::Sim {

// The last fight: its scene, and what he remembers between his moves.
struct Voss {
  enum Weapons { Pistols, Rifle, Blades };  // the set of each phase, by its number

  enum Scene { Entrance, PosseRidesIn, PosseSpeaks, HeSpeaks, Fight };
  Scene scene = Entrance;
  float rideT = 0;   // since the posse set out
  float pauseT = 0;  // until it goes on
  int speaker = 0;   // who of the posse speaks next
  Refs<Ally> posse;
  struct Arrival {
    Vec2 to;
    float delay = 0;
    bool inside = false;  // through the gate
  };
  std::vector<Arrival> arrivals;  // how each of the posse rides in
  struct Leaving {
    Ref<Npc> horse;
    float standsT = 0;    // until it runs to the gate
    bool leaves = false;  // from inside the gate out of it
  };
  std::vector<Leaving> horses;  // the posse's, once their riders are down from them
  Vec2 door, inward, entry;     // the gate, the way in, and the first place inside
  Ref<Ally> quarry;             // whom his move is aimed at; none: the player
  Ref<Ally> otherQuarry;        // of his other gun, or whom he shoots through
  Vec2 spot;                    // where the move goes or was aimed
  static constexpr int PistolShots = 12;
  int shots = PistolShots;      // until he reloads; a volley that he has begun goes on below 0
  float rollCd = 2, rollT = 0;  // until he may roll again; what is left of a roll
  float loadT = 0;              // how long he reloads this time
  int hitsInARow = 0;           // after three he rolls away
  float rowEndsT = 0;           // until then the next hit counts as one of the row
  Vec2 rollDir;
  enum WeaponChange { Armed, WalksToWeapon, TakesItUp };
  WeaponChange change = Armed;  // between two phases he fetches the next one
  float changeT = 0;            // since he set out for it, or reached it
  bool playerTurn = true;       // in the knife's phase: whose turn it was. The posse begins
  bool repeats = false;         // he makes this move a second time
  bool beaten = false;          // nobody of the posse is hurt any more
};

// --- VossScene.cpp: from his entrance to his fight
void MakeVoss(World& w, Enemy& e);  // w.voss, as he appears. His scene begins at BossEntrance::SceneBegins
void UpdateVossScene(World& w, float dt);
std::optional<Vec2> VossFocus(const WorldState& w);  // where the camera looks while he changes weapons

// --- VossFight.cpp
void VossTick(World& w, Enemy& e, float dt);
void BeginVossPhase(World& w, Enemy& e);
int PosseStanding(const WorldState& w);  // how many of the posse still fight

}  // namespace Dravo::Sim
