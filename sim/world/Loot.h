#pragma once
#include <string>

#include "sim/base/Vec.h"
#include "sim/content/Kinds.h"
#include "sim/world/Names.h"

// Functions about loot and wares that only a few files share: Pickups, Chests, Shops, Prizes, Interaction.
namespace Dravo::Sim {

// --- Pickups.cpp
Pickup* LayItem(World& w, const ItemRef& item, Vec2 at);
bool CanUse(const WorldState& w, const Pickup& k);  // false: it would have no effect now
void Collect(World& w, Pickup& k);
std::string PickupName(const Pickup& k);
float Gap(const Pickup& a, const Pickup& b);  // the distance that the two keep from each other
bool ClearOfChest(Vec2 chest, Vec2 q);        // neither on it nor hidden behind it

// --- Shops.cpp
int ItemPrice(const WorldState& w, Rarity rarity);
void LegendaryRolled(World& w);           // the next one gets unlikely again
void GoodCustomer(World& w, Room& room);  // the store offers one more ware, if the rider has a certain relic
void SwapWare(World& w, Pickup& k, Room& room);

// --- Prizes.cpp: a boss is beaten
void BossDefeated(World& w, Enemy& e);
void DropPapers(World& w, Vec2 at, int n);
void UpdateBargain(World& w);  // the gambler's offer ends when no boss's prize is left to choose
// Prizes come one by one, and none can be taken before its row is complete.
bool StillAppearing(const WorldState& w, const Pickup& k);

// --- Vault.cpp
void FillVault(World& w, Room& room);

}  // namespace Dravo::Sim
