#pragma once
#include <cstdint>
#include <vector>

#include "sim/world/World.h"

// Floors as the game makes them, and where one can walk on them.
namespace Dravo::Sim::Test {

// How many seeds a test tries: n, or as many as the environment variable FLOOR_SEEDS says, for a thorough run.
uint64_t Seeds(uint64_t n);

// A world on the first floor that this seed gives at a stop.
std::unique_ptr<World> StopWorld(std::string_view biomeKey, uint64_t seed);

// Whether the player's body fits there, with so much room around it. A wall that is drawn slanted counts as drawn.
bool Fits(World& w, Vec2 at, float clearance = 0);

// All that a body of this radius can walk to from the player's place, on a grid of quarter tiles. Doors count as open.
struct WalkableArea {
  WalkableArea(World& w, float radius);
  bool Reaches(Vec2 p, float within) const;  // some place that it can walk to is that close to p
  bool Reaches(const Room& room) const;      // more of it than the doorways

  int width = 0, height = 0;
  std::vector<uint8_t> reached;  // for each cell 1: it can walk there, 2: something blocks it, 0: cannot get there

 private:
  static constexpr float Step = 0.25f;
};

}  // namespace Dravo::Sim::Test
