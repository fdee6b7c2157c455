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

// How the floor is shown. It begins anew with each floor.
struct ShownFloor {
  // --- GameRootCamera.cpp
  Feel feel;
  Vec2 camPos, camVel;
  float camSmooth = 1;  // seconds in which the camera catches up with an escort

  // --- GameRootBossEntrance.cpp
  bool cardUnread = false;  // until the player has pressed the boss's card away; it may stay open a little longer
  float cardT = 0;          // seconds that a boss's card stays; it runs on in a pause, unlike the world's entranceT

  GameMusic music;
};

// What goes with the world that is being played. It begins anew with each world.
struct Session {
  std::unique_ptr<Bot> bot;

  // --- GameRootRuns.cpp
  std::vector<const BiomeDef*> stopsToPick;  // the stops to choose from after a floor
  const BiomeDef* nextStop = nullptr;        // null: the run ends in the sunset
  std::function<void()> townPage;            // opens a page of the town as soon as no talk is open
  bool runSettled = false;                   // the run has ended, and its result is stored
  Progress unsavedProgress;  // for a run that used developer mode: it earns nothing, and this is never stored

  // --- GameRootDriver.cpp
  float acc = 0;             // seconds that the simulation still has to catch up
  float untilLastPage = -1;  // seconds, once the player is dead; below 0: he lives
  InputState latched;        // presses that no tick has handled yet
  bool quickShot = false;    // the latched shot aims at the nearest enemy by itself

  // --- GameRootInput.cpp
  std::optional<Vec2> mapPointer;  // in pixels of the screen; none until a stick of the gamepad has moved it
};

}  // namespace Dravo::View
