#pragma once
#include "sim/state/Names.h"

// Rooms and their doors: entering, fighting, clearing.
namespace Dravo::Sim {

// The coins that still lie in a cleared room. It exists only while they wait or fly.
struct GoldPull {
  int room = 0;
  float wait = 0;  // until they fly to the player
};

void UpdateRooms(World& w);
void Discover(World& w, Room& room);  // the room and its neighbours appear on the map
void LockForFight(World& w, Room& room);
void LockDoors(World& w, const Room& room);
void OpenDoors(World& w, const Room& room);
void PullGold(World& w, float dt);
void BossWarning(World& w);
void ForceClearRoom(World& w);  // a command of the developer panel

}  // namespace Dravo::Sim
