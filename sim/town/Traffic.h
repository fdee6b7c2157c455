#pragma once
#include <vector>

#include "sim/town/TownLife.h"

// Coaches and horses on the road, and the animals beside it.
namespace Dravo::Sim::Town {

float RoadTop();  // the road ends there, before the chapel

// Adds a coach or horse that goes round and round along the path, from its point `start` on.
TownLife::Traveler& AddTraveler(World& w, Id sprite, std::vector<Vec2> path, size_t start, float speed);
void ExpectVisitors(World& w);  // once, when the street is put up
void UpdateTraffic(World& w);
void UpdateAnimals(World& w);

}  // namespace Dravo::Sim::Town
