#pragma once
#include <string_view>

#include "sim/content/Kinds.h"

namespace Dravo::Sim {

class World;
struct Enemy;

// How one kind of enemy fights. Every Brain has a row in Brains.cpp, or the game does not build.
struct BrainRow {
  enum Touch { Rushing, Attacking, Always };

  Brain brain;
  void (*think)(World&, Enemy&, float dt);  // once a tick
  std::string_view gun = {};                // the picture in its hands
  float alert = 0;                          // seconds that it stands and shows itself before it fights
  bool byHand = false;                      // strikes, when it fights as an ally; else it shoots
  Touch touch = Rushing;                    // when it hurts whoever it touches
  bool strafes = false;                     // keeps moving while it aims and fires
  bool sightLine = false;                   // shows where it aims
};
const BrainRow& RowOf(Brain brain);

}  // namespace Dravo::Sim
