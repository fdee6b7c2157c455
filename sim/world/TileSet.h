#pragma once
#include <algorithm>
#include <cstdint>
#include <vector>

namespace Dravo::Sim {

// Tiles of a floor, by key x + y * width. Asked in the innermost loops, so a byte a tile; the keys stand in the order
// in which they came.
class TileSet {
 public:
  void Resize(size_t tiles) {
    has.assign(tiles, 0);
    keys.clear();
  }
  bool Has(int key) const { return size_t(key) < has.size() && has[size_t(key)] != 0; }
  bool Empty() const { return keys.empty(); }
  const std::vector<int>& Keys() const { return keys; }

  void Add(int key) {
    if (size_t(key) >= has.size() || has[size_t(key)]) return;
    has[size_t(key)] = 1;
    keys.push_back(key);
  }
  void Remove(int key) {
    if (!Has(key)) return;
    has[size_t(key)] = 0;
    keys.erase(std::find(keys.begin(), keys.end(), key));
  }
  void Clear() {
    for (const int key : keys) has[size_t(key)] = 0;
    keys.clear();
  }

 private:
  std::vector<uint8_t> has;
  std::vector<int> keys;
};

}  // namespace Dravo::Sim
