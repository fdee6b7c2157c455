#pragma once
#include <vector>

#include "sim/base/Vec.h"
#include "sim/town/Town.h"
#include "sim/town/TownLife.h"

// How people, animals and coaches pass their day. For the files of sim/town only.
namespace Dravo::Sim::Town {

struct Area {
  Vec2 low, high;
  bool Contains(Vec2 p) const { return low.x <= p.x && p.x < high.x && low.y <= p.y && p.y < high.y; }
};

inline float RoadTop() {  // it ends before the chapel
  return LotOf(House::Church).feet - 2.9f;
}

inline constexpr Area CattlePen{{42, 9.5f}, {56, 18.5f}}, WestPigs{{42.5f, 31}, {51.5f, 37}},
    Corral{{104, 19}, {116, 26}}, EastPigs{{101.5f, 61}, {109.5f, 66.5f}};
inline constexpr Area Pens[] = {CattlePen, WestPigs, Corral, EastPigs};

// --- When the street is put up, in this order

void DealChores(World& w);
void SendOnErrands(World& w);
void ExpectVisitors(World& w);
void Litter(World& w);

std::vector<Area> Footpaths(const WorldState& w);  // from the road to every door
// Goes round and round along the path, from one of its points on.
TownLife::Traveler& AddTraveler(World& w, Id sprite, std::vector<Vec2> path, size_t start, float speed);

// --- Once a tick

void UpdateAnimals(World& w);
void UpdateTraffic(World& w);
void UpdateChores(World& w);
void UpdateErrands(World& w);
void UpdateIndoors(World& w);

// --- What they share

void FacePlayer(const WorldState& w, Npc& n);
bool Ahead(const Npc& n, Vec2 p, float sight, float width, float behind = 0.1f);  // of somebody who goes where he looks
bool InTheWay(const Npc& n, Vec2 p);  // the same for who needs more room, or carries something
void EnterStreet(World& w, Npc* n);
void LeaveStreet(World& w, Npc* n);        // he goes indoors or away, and may come back
void DropPassenger(World& w, Vec2 coach);  // somebody who was indoors comes out of the coach instead

}  // namespace Dravo::Sim::Town
