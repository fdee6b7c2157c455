#pragma once
#include <set>
#include <vector>

#include "sim/base/Deep.h"
#include "sim/base/Vec.h"
#include "sim/state/Names.h"

// Shots in a store: the shopkeeper warns the player twice, then he takes his wares back and fights. After a robbery the
// stores of later floors are closed.
namespace Dravo::Sim {

// What a floor remembers of it.
struct Robbery {
  Refs<Pickup> stock;              // the wares that the shopkeeper took back
  float nextShot = 0;              // until `time` gets here, the shopkeeper does not count another shot
  std::set<int> closedHuts;        // the rooms whose store is closed
  std::vector<Vec2> chainedDoors;  // the doors of closed stores that have no hut
};

void ShopkeeperHearsShot(World& w);
void ShopkeeperKilled(World& w, Enemy& e);  // some of his wares are the player's
void CloseShop(World& w, Room& room);

}  // namespace Dravo::Sim
