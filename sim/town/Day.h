#pragma once
#include <vector>

#include "sim/base/Vec.h"
#include "sim/town/TownLife.h"

// How people, animals and coaches pass their day. For the files of sim/town only.
namespace Dravo::Sim::Town {

struct Area {
  Vec2 low, high;
  bool Contains(Vec2 p) const { return low.x <= p.x && p.x < high.x && low.y <= p.y && p.y < high.y; }
};

inline constexpr float FootLane = 2.1f;  // the footpaths, from the middle of the road

// --- When the street is put up, in this order

void DealChores(World& w);
void SendOnErrands(World& w);
void ExpectVisitors(World& w);
void Litter(World& w);

std::vector<Area> Footpaths(const WorldState& w);  // from the road to every door

// --- Once a tick

void UpdateAnimals(World& w);
void UpdateTraffic(World& w);
void UpdateChores(World& w);
void UpdateErrands(World& w);
void UpdateIndoors(World& w);

// --- Avoidance.cpp: how they keep out of each other's way

inline constexpr float WagonLength = 2.3f, HorseLength = 1.15f;  // half of it: the radius of who drives or rides

struct Passer {
  Id sprite;
  float r;
};

void GiveRoom(World& w, Npc& n);  // of somebody who walks
void EaseOut(World& w);           // moves the player out of whoever he stands in
// The next one in the same lane, and how far ahead it is.
const Npc* NextInLane(const WorldState& w, const Npc& coach, float& room);
bool Crosses(const WorldState& w, const Npc& coach);  // whether another one crosses right before it
bool RoomToGraze(const WorldState& w, const TownLife::Pen& pen, Vec2 to);

// --- What they share

void FacePlayer(const WorldState& w, Npc& n);
bool Ahead(const Npc& n, Vec2 p, float sight, float width, float behind = 0.1f);  // of somebody who goes where he looks
bool InTheWay(const Npc& n, Vec2 p);  // the same for who needs more room, or carries something
void EnterStreet(World& w, Npc* n);
void LeaveStreet(World& w, Npc* n);        // he goes indoors or away, and may come back
void DropPassenger(World& w, Vec2 coach);  // somebody who was indoors comes out of the coach instead

}  // namespace Dravo::Sim::Town
