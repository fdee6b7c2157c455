#pragma once
#include <cstddef>
#include <deque>
#include <vector>

namespace Dravo::Sim {

// Owns the entities of one kind. They keep their address until Clear, also when they are dead: others still point at
// them.
template <class T>
class Pool {
 public:
  T* New() {
    if (used < items.size()) {
      T* slot = &items[used++];
      *slot = T{};
      return slot;
    }
    ++used;
    return &items.emplace_back();
  }

  // Only for things that nobody points at.
  void Recycle(T* item) { spare.push_back(item); }
  T* NewOrRecycled() {
    if (spare.empty()) return New();
    T* item = spare.back();
    spare.pop_back();
    if constexpr (requires { item->Reset(); }) {
      item->Reset();
    } else {
      *item = T{};
    }
    return item;
  }

  void Clear() {
    used = 0;
    spare.clear();
  }

 private:
  std::deque<T> items;
  std::vector<T*> spare;
  size_t used = 0;
};

}  // namespace Dravo::Sim
