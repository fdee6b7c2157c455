#pragma once
#include <array>
#include <cstdint>
#include <vector>

namespace Dravo::Sim {

// The grid for path finding, with a node every half tile, and its caches. Only Navigation.cpp searches it. Whoever
// walks compares `ver` with that of his path.
struct Nav {
  static constexpr float Spacing = 0.5f;
  static constexpr std::array<float, 4> R{0.36f, 0.48f, 0.64f, 1.0f};  // the largest radius of each size class
  static constexpr std::array<int, 8> Dx{1, -1, 0, 0, 1, 1, -1, -1};
  static constexpr std::array<int, 8> Dy{0, 0, 1, -1, 1, -1, 1, -1};

  uint32_t map = 0;  // serial of the floor that the arrays were sized for
  int w = 0, h = 0;
  float time = -1;                    // the world's `time` when it was last brought up to date
  bool fresh = true;                  // a new floor: both keys count as changed
  uint32_t lockKey = 0, propKey = 0;  // checksums of doors and props
  int ver = 0;                        // raised with each change: a path with an older one is outdated

  std::array<std::vector<uint8_t>, 4> wall;  // 0 not yet known, 1 free, 2 blocked by tiles
  std::array<std::vector<uint8_t>, 4> prop;  // covered by something that blocks
  std::array<bool, 4> propDone{};            // whether `prop` is up to date

  std::vector<float> g;   // cost from the start
  std::vector<int> from;  // the node before
  // By node: the number of the search that last saw it, and that closed it. So no search has to clear them.
  std::vector<int> seen, closed;
  int search = 0;
  std::vector<int> heap;  // the nodes to look at next, the cheapest on top; heapF: their costs
  std::vector<float> heapF;
  int heapN = 0;
  std::vector<int> trail;  // the nodes of the way that was found, from its end
};

}  // namespace Dravo::Sim
