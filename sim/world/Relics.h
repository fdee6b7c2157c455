#pragma once
#include <optional>

#include "sim/base/Vec.h"
#include "sim/world/Names.h"

// What single relics do beyond a number in Stats; DealMarkedDeck and CookThrows belong to active items. Whoever calls
// ExtraSupplies checks for its relic, the others check by themselves.
namespace Dravo::Sim {

// --- Relics.cpp
void UpdateBouncers(World& w, float dt);
void DealMarkedDeck(World& w);
void CookThrows(World& w);
void FirstWaveNerves(World& w, Room& room);  // relics weaken some enemies of a first wave, and frighten one
bool Cowering(const Enemy& e);
void GlassRemember(World& w, const Pickup& taken);  // the hourglass: it keeps the prizes that were not taken
void UpdateHourglass(World& w);                     // and brings them back when the floor is cleared
void RevealRooms(World& w);
void ExtraSupplies(World& w, Chest& c);                // more gold in the chest
std::optional<Vec2> CompassGoal(const WorldState& w);  // where the compass points; none: nowhere

}  // namespace Dravo::Sim
