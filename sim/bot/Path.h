#pragma once
#include <cstdint>
#include <optional>
#include <vector>

#include "sim/base/Vec.h"
#include "sim/state/Names.h"

// How the bot finds its way through a floor: over cells of half a tile, which are open if the player's body fits.
namespace Dravo::Sim {

class BotPath {
 public:
  static constexpr float Cell = 0.5f;      // the width of a cell, in tiles
  static constexpr float Arrived = 0.22f;  // so near a cell the body heads for the next one

  explicit BotPath(World& world) : w(world) {}

  std::optional<std::vector<Int2>> Find(Vec2 from, Int2 to);  // cells, the next one first; none: there is no way
  std::optional<Vec2> StandingSpot(Int2 cell);
  bool Fits(Vec2 p, bool behindSlants = false);

 private:
  // What a search knows of a cell. It holds only if `search` is the number of the current search.
  struct Known {
    int search = 0, cost = INT32_MAX;
    int8_t cameBy = -1, open = -1;  // the step that led here; whether the body fits, or -1 before that is asked
  };

  bool Walks(Vec2 from, Vec2 to);
  bool Squeezes(Vec2 from, Int2 cell);
  std::optional<Int2> FirstCell(Vec2 from);
  std::optional<std::vector<Int2>> Search(Vec2 from, Int2 first, Int2 to, bool squeeze);

  World& w;
  std::vector<Known> cells;
  int search = 0;
};

}  // namespace Dravo::Sim
