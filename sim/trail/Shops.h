#pragma once
#include "sim/content/Kinds.h"
#include "sim/state/Names.h"

// Items by chance, their prices, and the wares of stores.
namespace Dravo::Sim {

Rarity RollRarity(World& w, int bonus, bool chest);
ItemRef RandomItem(World& w, Rarity rarity);
void LegendaryRolled(World& w);  // the next one gets unlikely again

int Scaled(const WorldState& w, int basePrice);  // dearer on later floors
int ItemPrice(const WorldState& w, Rarity rarity);
int Price(const WorldState& w, const Pickup& k);
int WantedFee(const WorldState& w);

void GoodCustomer(World& w, Room& room);  // the store offers one more ware, if the player has a certain relic
void SwapWare(World& w, Pickup& k, Room& room);

}  // namespace Dravo::Sim
