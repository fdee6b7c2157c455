#pragma once
#include <vector>

#include "sim/base/Vec.h"
#include "sim/content/Town.h"
#include "sim/town/TownLife.h"

// How people, animals and coaches pass their day. For the files of sim/town only.
namespace Dravo::Sim::Town {

struct Area {
  Vec2 low, high;
  bool Contains(Vec2 p) const { return low.x <= p.x && p.x < high.x && low.y <= p.y && p.y < high.y; }
};

inline float RoadTop() {  // the road ends before the chapel
  return LotOf(House::Church).feet - 2.9f;
}

inline constexpr Area CattlePen{{42, 9.5f}, {56, 18.5f}}, WestPigs{{42.5f, 31}, {51.5f, 37}},
    Corral{{104, 19}, {116, 26}}, EastPigs{{101.5f, 61}, {109.5f, 66.5f}};
inline constexpr Area Pens[] = {CattlePen, WestPigs, Corral, EastPigs};

// --- Called once, in this order, when the street is put up

void DealChores(World& w);
void SendOnErrands(World& w);
void ExpectVisitors(World& w);
void Litter(World& w);

std::vector<Area> Footpaths(const WorldState& w);  // from the road to every door
// Adds a coach or horse that goes round and round along the path, from its point `start` on.
TownLife::Traveler& AddTraveler(World& w, Id sprite, std::vector<Vec2> path, size_t start, float speed);

// --- Once a tick

void UpdateAnimals(World& w);
void UpdateTraffic(World& w);
void UpdateChores(World& w);
void UpdateErrands(World& w);
void UpdateIndoors(World& w);

// --- What they share

void FacePlayer(const WorldState& w, Npc& n);
// Whether `p` is in the way of somebody who walks where he looks.
bool Ahead(const Npc& n, Vec2 p, float sight, float width, float behind = 0.1f);
bool TouchesPlayer(const WorldState& w, const Npc& n);
// Whether he is where he walks to, or beside the player who stands there.
bool Reached(const WorldState& w, const Npc& n, float nearSq);
void EnterStreet(World& w, Npc* n);
void LeaveStreet(World& w, Npc* n);        // he may come back
void DropPassenger(World& w, Vec2 coach);  // somebody who was indoors steps out of the coach

}  // namespace Dravo::Sim::Town
