#pragma once
#include <vector>

#include "sim/town/TownLife.h"

// How the town passes its day: inside the room of the town only.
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

std::vector<Area> Footpaths(const World& w);  // from the road to every door

// --- Once a tick

void UpdateAnimals(World& w);
void UpdateTraffic(World& w);
void UpdateChores(World& w);
void UpdateErrands(World& w);
void UpdateIndoors(World& w);

// --- What they share

void FacePlayer(const World& w, Npc& n);
bool Ahead(const Npc& n, Vec2 p, float sight, float width);  // of somebody who goes where he looks
bool InTheWay(const Npc& n, Vec2 p);                         // the same for who needs more room, or carries something
void StepIn(World& w, Npc* n);                               // onto the map
void StepOff(World& w, Npc* n);                              // he is indoors or away, and still the same
void GetOff(World& w, Vec2 coach);                           // somebody who has not been seen for a while was in it

}  // namespace Dravo::Sim::Town
