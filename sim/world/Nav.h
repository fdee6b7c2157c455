#pragma once
#include <array>
#include <cstdint>
#include <vector>

namespace Dravo::Sim {

// The half-tile grid on which walkers look for their way, and its caches. Owned by Navigation.cpp.
struct Nav {
  static constexpr float Step = 0.5f;
  static constexpr std::array<float, 4> R{0.36f, 0.48f, 0.64f, 1.0f};  // bodies by clearance class
  static constexpr std::array<int, 8> Dx{1, -1, 0, 0, 1, 1, -1, -1};
  static constexpr std::array<int, 8> Dy{0, 0, 1, -1, 1, -1, 1, -1};

  uint32_t map = 0;  // serial of the floor that the arrays were sized for
  int w = 0, h = 0;
  float time = -1;
  bool fresh = true;  // a new floor: both keys count as changed
  uint32_t lockKey = 0, propKey = 0;
  int ver = 0;  // walkers keep it with their path

  std::array<std::vector<uint8_t>, 4> wall;  // 0 not yet known, 1 open, 2 shut by tiles
  std::array<std::vector<uint8_t>, 4> prop;  // covered by something that blocks
  std::array<bool, 4> propDone{};

  std::vector<float> g;
  std::vector<int> from, seen, closed;
  int search = 0;
  std::vector<int> heap;
  std::vector<float> heapF;
  int heapN = 0;
  std::vector<int> trail;
};

}  // namespace Dravo::Sim
