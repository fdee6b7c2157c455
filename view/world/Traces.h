#pragma once
#include <array>
#include <vector>

#include "sim/world/Names.h"
#include "view/base/Common.h"

namespace Dravo::View {

// What use and weather have left on the floors of rooms: a trodden way from door to door, round whatever stands there,
// and what drifts against the walls. The simulation knows nothing of it, and the same floor always has the same.
class Traces {
 public:
  static constexpr int Pixels = 32;  // of a tile, each way
  struct Amounts {
    std::array<uint8_t, Pixels * Pixels> way, drift;
  };

  void Find(const WorldState& w);
  bool Read(int x, int y, Amounts& tile) const;  // false: all of it is bare

 private:
  static constexpr int Fine = 2;  // cells of a tile, each way
  using Field = std::vector<uint8_t>;

  void Tread(const WorldState& w);
  void Wear(const std::vector<Vec2>& way, bool ends);
  void Gather(const FloorMap& map);

  int across = 0, up = 0;  // cells
  Field ways, drifts;      // by cell, how much of each
};

}  // namespace Dravo::View
