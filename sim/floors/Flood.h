#pragma once
#include <cstdint>
#include <vector>

#include "sim/base/Vec.h"

namespace Dravo::Sim {

// Flood fill: the cells of a box that can be reached from a start. `free` says whether a cell can be entered, and is
// called at most once for each.
class Flood {
 public:
  template <class Free>
  Flood(const IntRect& within, Int2 start, const Free& free) : box(within), cells(size_t(box.w * box.h), Unknown) {
    if (!box.Contains(start)) return;
    std::vector<Int2> open{start};
    StateOf(start) = Reached;
    for (size_t i = 0; i < open.size(); ++i) {
      for (const Int2 step : Neighbours) {
        const Int2 next = open[i] + step;
        if (!box.Contains(next) || StateOf(next) != Unknown) continue;
        StateOf(next) = free(next) ? Reached : Shut;
        if (StateOf(next) == Reached) open.push_back(next);
      }
    }
    count = int(open.size());
  }

  bool Reaches(Int2 cell) const { return box.Contains(cell) && cells[Index(cell)] == Reached; }
  int Count() const { return count; }

 private:
  enum State : uint8_t { Unknown, Reached, Shut };
  size_t Index(Int2 cell) const { return size_t((cell.x - box.x) + (cell.y - box.y) * box.w); }
  State& StateOf(Int2 cell) { return cells[Index(cell)]; }

  IntRect box;
  std::vector<State> cells;
  int count = 0;
};

}  // namespace Dravo::Sim
