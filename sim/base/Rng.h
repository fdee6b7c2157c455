#pragma once
#include <cassert>
#include <cstddef>
#include <cstdint>
#include <iterator>
#include <utility>

namespace Dravo::Sim {

// The seeded generator for everything that must replay. Each purpose has its own one, with its own seed.
// The sequence of seed n + 1 is that of seed n moved by one draw: never derive seeds by adding 1.
// One draw for each statement: C++ leaves the order of arguments and operands open.
class Rng {
 public:
  explicit Rng(uint64_t seed) : s(seed * 0x9E3779B97F4A7C15u + 0x632BE59BD9B4E019u) {}

  uint64_t NextU() {
    s += 0x9E3779B97F4A7C15u;
    uint64_t z = s;
    z = (z ^ (z >> 30)) * 0xBF58476D1CE4E5B9u;
    z = (z ^ (z >> 27)) * 0x94D049BB133111EBu;
    return z ^ (z >> 31);
  }

  // From 0 up to, never reaching, 1.
  float Float() { return float(NextU() >> 40) * (1.f / 16777216.f); }

  // A whole number from lo up to, never reaching, hi. Draws nothing when there is no choice.
  int RangeInt(int lo, int hi) {
    if (hi <= lo) return lo;
    const uint64_t span = uint32_t(hi) - uint32_t(lo);
    return int(uint32_t(lo) + uint32_t(NextU() % span));
  }

  // Not an overload of RangeInt: Range(0, 360) must draw fractions, too.
  float Range(float lo, float hi) {
    const float span = hi - lo;
    const float scaled = span * Float();
    return scaled + lo;
  }

  bool Chance(float p) { return Float() < p; }
  float Sign() { return Float() < 0.5f ? 1.f : -1.f; }

  // An index, drawn with the weight that stands there.
  template <class List>
  int Weighted(const List& weights) {
    float sum = 0;
    for (const float w : weights) sum += w;
    float r = sum * Float();
    int i = 0;
    for (const float w : weights) {
      r -= w;
      if (r < 0) return i;
      ++i;
    }
    return i - 1;
  }

  template <class List>
  decltype(auto) Pick(List&& list) {
    assert(std::size(list) > 0);
    return list[size_t(RangeInt(0, int(std::size(list))))];
  }

  template <class List>
  void Shuffle(List& list) {
    for (int i = int(std::size(list)) - 1; i > 0; --i) {
      const int j = RangeInt(0, i + 1);
      std::swap(list[size_t(i)], list[size_t(j)]);
    }
  }

  uint64_t s;
};

}  // namespace Dravo::Sim
