#pragma once
#include <string>

#include "sim/base/Vec.h"
#include "sim/state/Names.h"

// What lies about to be taken: how it comes there, and what happens when the player takes it.
namespace Dravo::Sim {

enum class PickupKind;

Pickup* SpawnPickup(World& w, PickupKind kind, Vec2 p, int amount = 1);
Pickup* PopPickup(World& w, PickupKind kind, Vec2 p, int amount = 1);  // the same, and it leaps aside as out of a chest
void SpawnGold(World& w, Vec2 at, int total);
void Heal(World& w, int halves);
void UpdatePickups(World& w, float dt);
Pickup* LayItem(World& w, const ItemRef& item, Vec2 at);
bool CanUse(const WorldState& w, const Pickup& k);  // false: it would have no effect now
void Collect(World& w, Pickup& k);
std::string PickupName(const Pickup& k);
float Gap(const Pickup& a, const Pickup& b);  // the distance that the two keep from each other
bool ClearOfChest(Vec2 chest, Vec2 q);        // neither on it nor hidden behind it

}  // namespace Dravo::Sim
