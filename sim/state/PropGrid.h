#pragma once
#include <cstdint>
#include <vector>

#include "sim/base/Deep.h"
#include "sim/base/Vec.h"
#include "sim/state/Names.h"

namespace Dravo::Sim {

// Finds the props near a point without testing all of them. The result is that of a loop over the list: the first in
// list order. Carts and boats move, and new props are still being shaped; both are in no cell and always tested.
class PropGrid {
 public:
  void Resize(int mapW, int mapH);

  // Once a tick, and whenever a prop that is not a cart or boat was moved, resized or taken off the list.
  void Refresh(const Refs<Prop>& props) { Index(props); }

  // Raised by a refresh that finds the standing props changed: one more, one less, moved, broken or out of the way.
  uint32_t Version() const { return version; }
  const std::vector<int>& Movers() const { return movers; }  // carts and boats, by index

  template <class Props, class Test>  // a list of Prop*
  auto First(Props& props, Vec2 p, float r, const Test& test) const {
    size_t best = props.size();
    Visit(props, p, r, [&](size_t i) {
      if (i < best && props[i]->Overlaps(p, r) && test(*props[i])) best = i;
      return false;
    });
    return best < props.size() ? props[best] : nullptr;
  }

  template <class Props, class Test>
  bool Any(const Props& props, Vec2 p, float r, const Test& test) const {
    return Visit(props, p, r, [&](size_t i) { return props[i]->Overlaps(p, r) && test(*props[i]); });
  }
  template <class Props, class Test>  // at a point of that tile, which must lie on the map
  bool Any(const Props& props, Vec2 p, Int2 tile, const Test& test) const {
    return VisitTiles(props, tile, tile, [&](size_t i) { return props[i]->Overlaps(p, 0) && test(*props[i]); });
  }

  // All props near a point, dead ones too, in list order. The list is valid until the next call.
  const std::vector<Prop*>& Near(Refs<Prop>& props, Vec2 p, float r);

 private:
  // Calls `ask` for each prop that may be near, for large ones more than once, until it returns true.
  template <class Ask>
  bool Visit(const Refs<Prop>& props, Vec2 p, float r, const Ask& ask) const {
    return VisitTiles(props, {Clamp(FloorInt(p.x - r), 0, w - 1), Clamp(FloorInt(p.y - r), 0, h - 1)},
                      {Clamp(FloorInt(p.x + r), 0, w - 1), Clamp(FloorInt(p.y + r), 0, h - 1)}, ask);
  }
  template <class Ask>
  bool VisitTiles(const Refs<Prop>& props, Int2 low, Int2 high, const Ask& ask) const {
    if (props.size() < indexed || props.size() > indexed + MostFresh) Index(props);
    for (int y = low.y; y <= high.y; ++y) {
      for (int x = low.x; x <= high.x; ++x) {
        for (int node = first[size_t(x + y * w)]; node >= 0; node = nodes[size_t(node)].next) {
          if (ask(size_t(nodes[size_t(node)].prop))) return true;
        }
      }
    }
    for (const int i : movers) {
      if (ask(size_t(i))) return true;
    }
    for (size_t i = indexed; i < props.size(); ++i) {
      if (ask(i)) return true;
    }
    return false;
  }

  static constexpr size_t MostFresh = 24;  // so many new props are tested one by one, before a query indexes them

  struct Node {
    int prop, next;
  };
  struct Box {
    const Prop* prop;
    Vec2 pos, half;
    bool moves, blocks;
  };
  void Index(const Refs<Prop>& props) const;
  void Clear() const;
  void Add(const Prop& prop, int index) const;

  int w = 0, h = 0;

  // Mutable, since a query indexes props that were added since the last refresh
  mutable std::vector<int> first;  // by tile, into nodes
  mutable std::vector<Node> nodes;
  mutable std::vector<Box> boxes;  // as they were indexed
  mutable std::vector<int> movers;
  mutable size_t indexed = 0;  // how many props of the list are in the grid
  mutable uint32_t version = 0;

  std::vector<size_t> hits;
  std::vector<Prop*> near;
};

}  // namespace Dravo::Sim
