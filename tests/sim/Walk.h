#pragma once
#include <cstdint>
#include <vector>

#include "sim/world/World.h"

namespace Dravo::Sim::Test {

// How many seeds a test tries: n, or FLOOR_SEEDS of the environment for a long look.
uint64_t Seeds(uint64_t n);

// A world that stands on one stop of the road, with nobody having ridden there.
std::unique_ptr<World> StopWorld(std::string_view biomeKey, uint64_t seed);

// Whether the rider has room there, and so much around him, also before the slanted faces of walls.
bool Fits(World& w, Vec2 at, float by = 0);

// At most that far to one side he could go on.
bool FreeBeside(World& w, Vec2 p, Vec2 dir, float aside, float ahead);

// Where a body can walk from the player's place, on a grid of quarter tiles. Doors are open, water is as deep as it is.
struct Walk {
  Walk(World& w, float radius);
  bool Reaches(Vec2 p, float within) const;  // some reached place lies that close
  bool Reaches(const Room& room) const;      // well past its doors

  int width = 0, height = 0;
  std::vector<uint8_t> reached;

 private:
  static constexpr float Step = 0.25f;
};

}  // namespace Dravo::Sim::Test
