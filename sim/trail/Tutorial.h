#pragma once
#include <set>
#include <string_view>

#include "sim/base/Vec.h"
#include "sim/state/Names.h"

namespace Dravo::Sim {

// What the tutorial has taught so far. Owned by Tutorial.cpp. From outside, Rooms.cpp
// writes gateRoom, and the shell gearSeen.
struct Tutorial {
  // Its rooms, by id.
  enum Lesson { Walking, Shooting, Reloading, Chests, Store, BossFight, Secret };

  bool gearSeen = false;   // the screen shows the full gear panel this frame
  int gateRoom = -1;       // the room whose doors the lesson holds shut
  std::set<int> gateDone;  // the rooms whose lesson is done

  // What the player has done in the room of the present lesson.
  int room = -1;
  int shots0 = 0, reloads = 0;  // shots0: how many shots he had fired before
  float walked = 0;
  Vec2 last;
  bool rolled = false, perfect = false, gear = false, wasReloading = false;
};

void UpdateTutorialGate(World& w);
void TutorMercy(World& w);  // the tutorial's boss trips, and whiskey appears, so that no player dies of a lesson
std::string_view TutorialStep(const WorldState& w);         // the key of the text that teaches him now
bool TutorialHolds(const WorldState& w, const Room* room);  // whether its doors stay shut, since its lesson is not done

}  // namespace Dravo::Sim
