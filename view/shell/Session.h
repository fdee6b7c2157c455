#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "sim/bot/Bot.h"
#include "sim/progress/Progress.h"
#include "sim/world/Input.h"
#include "sim/world/Names.h"
#include "view/base/Feel.h"

namespace Dravo::View {

// How a floor is shown. The next one starts afresh.
struct ShownFloor {
  // --- Camera.cpp
  Feel feel;
  Vec2 camPos, camVel;
  float camSmooth = 1;  // how lazily it follows a scene
  float introT = 0;     // of a boss

  // --- Music.cpp
  bool huntMusic = false, shopFight = false;
  float shopCalmT = 0, ambienceT = 6;
};

// Everything that lives as long as one world. The next world brings a new one of these, the title an empty one.
struct Session : ShownFloor {
  std::unique_ptr<World> world;
  const WorldState& ConstWorld() const;  // the same for files that only read it: a new rule does not rebuild them
  std::unique_ptr<Bot> bot;

  // --- Runs.cpp
  std::vector<const BiomeDef*> trails;  // offered after a floor
  const BiomeDef* nextStop = nullptr;   // on the way there; none: into the sunset
  std::function<void()> townPage;       // asked for; it opens when nobody talks any more
  bool over = false;                    // the ride; what it brought is stored
  Progress idle;                        // what a ride writes into that earns nothing

  // --- Driver.cpp
  float acc = 0;             // seconds that the world is behind
  float endT = -1;           // until the end of a run after its rider's death
  InputState latched;        // presses that no step has seen yet
  bool snap = false;         // one of them: a shot at whoever is nearest
  bool triggerHeld = false;  // in the last step
  bool interrupted = false;  // somebody else owned the input since the last step

  // --- Display.cpp
  std::optional<Vec2> mapPointer;  // once a gamepad's stick has moved it
};

}  // namespace Dravo::View
