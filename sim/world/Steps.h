#pragma once
#include "sim/world/Names.h"

// The steps of a tick (Tick.cpp), and what else happens to rooms and their doors. Any of them may create and kill
// entities: the dead stay on their lists until the end of the tick.
namespace Dravo::Sim {

// --- Control.cpp
void UpdatePlayer(World& w, InputState& input, float dt);

// --- Rooms.cpp, Tutorial.cpp
void UpdateRooms(World& w);
void Discover(World& w, Room& room);  // the room and its neighbours appear on the map
void LockDoors(World& w, const Room& room);
void OpenDoors(World& w, const Room& room);
void UpdateTutorialGate(World& w);
void TutorMercy(World& w);  // the tutorial's boss trips, and whiskey appears, so that nobody dies of a lesson
void PullGold(World& w, float dt);
void BossWarning(World& w);

// --- Flight.cpp, Bombs.cpp, Explosions.cpp
void UpdateBullets(World& w, float dt);
void UpdateBombs(World& w, float dt);
void UpdateChainBlasts(World& w, float dt);

// --- Hazards.cpp
void UpdateHazards(World& w, float dt);
void UpdateBurning(World& w, float dt);

// --- Pickups.cpp, Prizes.cpp
void UpdatePickups(World& w, float dt);
void UpdateReveal(World& w, float dt);

// --- Mounts.cpp
void UpdateHorse(World& w, float dt);
void UpdateDog(World& w, float dt);

// --- Folk.cpp
void UpdateEncounters(World& w, float dt);

}  // namespace Dravo::Sim
