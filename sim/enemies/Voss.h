#pragma once
#include <optional>
#include <utility>
#include <vector>

#include "sim/base/Deep.h"
#include "sim/base/Vec.h"
#include "sim/world/Ent.h"
#include "sim/world/Names.h"

// The last boss, who follows no kit: he rides in, speaks, and fights the rider's friends as well. There is a `Voss`
// only while he is on the floor.
namespace Dravo::Sim {

// The last fight: its scene, and what he remembers between his moves.
struct Voss {
  enum Scene { Entrance, PosseRidesIn, PosseSpeaks, HeSpeaks, Fight };
  Scene scene = Entrance;
  float t = 0, wait = 0;
  int line = 0;  // who of the posse speaks next
  Refs<Ally> posse;
  struct Arrival {
    Vec2 to;
    float delay = 0;
  };
  std::vector<Arrival> arrivals;                   // how each of the posse rides in
  std::vector<std::pair<Ref<Npc>, float>> horses;  // those that go home, and when
  Vec2 door, inward, entry;
  Ref<Ally> mark, mark2;  // whom his move is aimed at; none: the player
  Vec2 at;                // where the move goes or was aimed
  static constexpr int PistolShots = 12;
  int shots = PistolShots;  // left in his guns
  float rollCd = 2, rollT = 0, loadT = 0;
  float hitT = 0;  // while it runs, the next hit counts into hitN
  int hitN = 0;    // after three in a row he rolls away
  Vec2 rollDir;
  enum WeaponChange { Armed, WalksToWeapon, TakesItUp };
  WeaponChange change = Armed;  // between two phases he fetches the next one
  bool allyTurn = true;         // with the knife: the player and the posse take turns
  bool again = false;           // he has repeated this move once
  bool over = false;            // he is beaten: nobody of the posse is hurt any more
};

// --- VossScene.cpp: he rides in, and so does the posse
void VossBegin(World& w, Enemy& e);
void VossScene(World& w, float dt);
void VossHorses(World& w, float dt);                // the posse's, which leave the yard again
bool VossStaged(const WorldState& w);               // before the fight, where everybody else only looks and listens
std::optional<Vec2> VossLook(const WorldState& w);  // where the camera looks while he changes weapons

// --- VossFight.cpp
void VossTick(World& w, Enemy& e, float dt);
void VossPhase(World& w, Enemy& e);
int PosseStanding(const WorldState& w);  // how many of the posse still fight

}  // namespace Dravo::Sim
