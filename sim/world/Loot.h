#pragma once
#include <string>

#include "sim/base/Vec.h"
#include "sim/content/Kinds.h"
#include "sim/world/Names.h"

// What lies about and what a store does with it, between the few files that deal with it: Pickups, Chests, Shops,
// Prizes, Interaction.
namespace Dravo::Sim {

// --- Pickups.cpp
Pickup* LayItem(World& w, const ItemRef& item, Vec2 at);
bool CanUse(const WorldState& w, const Pickup& k);  // false: it would be taken for nothing
void Collect(World& w, Pickup& k);
std::string PickupName(const Pickup& k);
float Gap(const Pickup& a, const Pickup& b);
bool ClearOfChest(Vec2 chest, Vec2 q);
void RaiseGhost(World& w, const Enemy& e);

// --- Shops.cpp
int ItemPrice(const WorldState& w, Rarity rarity);
void SawUnique(World& w);
void GoodCustomer(World& w, Room& room);
void SwapWare(World& w, Pickup& k, Room& room);

// --- Prizes.cpp: a boss is beaten
void BossDefeated(World& w, Enemy& e);
void DropPapers(World& w, Vec2 at, int n);
void UpdateBargain(World& w);                       // the gambler offers one while there is a prize to choose
bool Awaits(const WorldState& w, const Pickup& k);  // the rest of its row, and cannot be taken before

// --- Vault.cpp
void FillVault(World& w, Room& room);

}  // namespace Dravo::Sim
