#pragma once
#include <string_view>
#include <vector>

#include "sim/base/Strings.h"
#include "sim/base/Vec.h"
#include "sim/world/Names.h"

// How a floor is filled after FloorGen has carved it. World::NewFloor calls Populate for each room, and that
// calls what a room of this type needs. Furniture that closes the way from door to door is removed again
// (ValidateRoom). All of it draws from the floor's generator: another order of calls makes other floors from the same
// seeds.
namespace Dravo::Sim {

// --- Populate.cpp
void Populate(World& w, Room& room);

// --- Lakes.cpp
void MakeLake(World& w, Room& room);
bool DeepHere(const WorldState& w, const Room& room);  // whether water in this room is deep
bool LayWater(World& w, Vec2 p, bool deep);            // one tile; returns false where water lies already
void FordDeepWater(World& w);                          // makes deep water shallow where it closes a door

// --- PropFactory.cpp: the huts of stores
inline constexpr int HutW = 10, HutH = 9;
IntRect BuildHut(World& w, Room& room);  // returns an empty one where it does not fit
void DressHut(World& w, IntRect hut);
Vec2 HutDoor(IntRect hut);

// --- ../world/Shops.cpp, ../world/Casino.cpp
void ClosedShop(World& w, Room& room);
void PopulateCasino(World& w, Room& room);

// --- Dressing.cpp: combat rooms
// `cell`: the middle of one of the room's grid cells. `main`: it is the first of them, which may get a track.
void DressCell(World& w, Room& room, Vec2 cell, bool main);
// `clear`: how far the prop keeps from others. `keepLanes`: not on the way from a door to the middle.
bool TryProp(World& w, Room& room, Id kind, Vec2 p, float clear, bool keepLanes);
bool Crowded(const WorldState& w, Id kind, Vec2 p);  // whether such a prop would stand too close to another one
void PlaceHazards(World& w, Room& room, int n);
// Short rows of such props along the walls, up to `runs` of them.
void DecorRun(World& w, Room& room, const std::vector<Id>& kinds, int runs);

// --- Partitions.cpp: wall stubs, pits, whether a room can be walked
void Partitions(World& w, Room& room);
bool DigPit(World& w, Room& room, Vec2 p);
bool RoomWalkable(World& w, const Room& room);
// Removes furniture until the room can be walked, but no prop before number `firstProp` of World::props.
void ValidateRoom(World& w, Room& room, size_t firstProp);

// --- Ways.cpp
void OpenWays(World& w);

// --- Arenas.cpp
const ArenaPlan* ArenaOf(std::string_view boss);
void DressArena(World& w, Room& room, Vec2 c);

// --- Rails.cpp
void LayRailway(World& w, Room& room);  // the city's rails, of many shapes
void LayTrack(World& w, Room& room);    // a straight line with a mine cart

// --- Encounters.cpp, LastStop.cpp
void PopulateEncounter(World& w, Room& room, Vec2 c);
void PopulateFinal(World& w, Room& room);

}  // namespace Dravo::Sim
