#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "sim/bot/Bot.h"
#include "sim/progress/Progress.h"
#include "sim/state/InputState.h"
#include "sim/state/Names.h"
#include "view/base/Feel.h"
#include "view/shell/GameMusic.h"

namespace Dravo::View {

// What is reset with each floor.
struct ShownFloor {
  // --- Camera.cpp
  Feel feel;
  Vec2 camPos, camVel;
  float camSmooth = 1;  // seconds in which the camera catches up with an escort

  // --- BossEntrance.cpp
  float cardT = 0;  // seconds that a boss's card stays; it runs on in a pause, unlike the world's entranceT

  GameMusic music;
};

// Everything that belongs to one world: replaced together with it, and empty on the title page.
struct Session : ShownFloor {
  std::unique_ptr<World> world;
  std::unique_ptr<Bot> bot;

  // --- Runs.cpp
  const WorldState& ConstWorld() const;  // files that only read the world do not need World.h, and compile less often
  std::vector<const BiomeDef*> stopsToPick;  // the stops to choose from after a floor
  const BiomeDef* nextStop = nullptr;        // null: the ride ends in the sunset
  std::function<void()> townPage;            // opens a page of the town as soon as nobody talks any more
  bool rideSettled = false;                  // the ride has ended, and its result is stored
  Progress unsavedProgress;  // for a ride that used developer mode: it earns nothing, and this is never stored

  // --- Driver.cpp
  float acc = 0;             // seconds that the simulation still has to catch up
  float untilLastPage = -1;  // seconds, once the rider is dead; below 0: he lives
  InputState latched;        // presses that no tick has handled yet
  bool quickShot = false;    // the latched shot aims at the nearest enemy by itself

  // --- HudInput.cpp
  std::optional<Vec2> mapPointer;  // in pixels of the screen; none until a stick of the gamepad has moved it
};

}  // namespace Dravo::View
