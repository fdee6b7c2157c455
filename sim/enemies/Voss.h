#pragma once
#include <optional>

#include "sim/base/Vec.h"
#include "sim/world/Names.h"

// The last boss, who follows no kit: he rides in, speaks, and fights the rider's friends as well. Voss (BossFight.h) is
// what he remembers; there is one only while he is on the floor.
namespace Dravo::Sim {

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
