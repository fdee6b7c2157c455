#pragma once
#include <optional>

#include "sim/base/Vec.h"
#include "sim/world/Names.h"

// What single relics do beyond a number in Stats. Whoever owns the moment calls them there; each asks by itself whether
// the rider has the relic.
namespace Dravo::Sim {

// --- Relics.cpp
void UpdateBouncers(World& w, float dt);
void DealMarkedDeck(World& w);
void CookThrows(World& w);
void FirstWaveNerves(World& w, Room& room);
bool Cowering(const Enemy& e);
void GlassRemember(World& w, const Pickup& taken);
void UpdateClock(World& w);
void RevealRooms(World& w);
void ExtraSupplies(World& w, Chest& c);
std::optional<Vec2> CompassGoal(const WorldState& w);

}  // namespace Dravo::Sim
