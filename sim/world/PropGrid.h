#pragma once
#include <cstdint>
#include <vector>

#include "sim/base/Deep.h"
#include "sim/base/Vec.h"
#include "sim/world/Names.h"

namespace Dravo::Sim {

// Finds the props near a point without asking all of them, with the answer that a walk over the list would give: the
// first in list order. Carts and boats move, and new props are still being shaped; both are simply walked.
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
    });
    return best < props.size() ? props[best] : nullptr;
  }

  // All of them, dead ones too, in list order. Good until the next call.
  const std::vector<Prop*>& Near(Refs<Prop>& props, Vec2 p, float r);

 private:
  // Calls back for each prop that may be near, large ones more than once.
  template <class Ask>
  void Visit(const Refs<Prop>& props, Vec2 p, float r, const Ask& ask) const {
    if (props.size() < indexed || props.size() > indexed + MostFresh) Index(props);
    const int x0 = Clamp(FloorInt(p.x - r), 0, w - 1), x1 = Clamp(FloorInt(p.x + r), 0, w - 1);
    const int y0 = Clamp(FloorInt(p.y - r), 0, h - 1), y1 = Clamp(FloorInt(p.y + r), 0, h - 1);
    for (int y = y0; y <= y1; ++y) {
      for (int x = x0; x <= x1; ++x) {
        for (int node = first[size_t(x + y * w)]; node >= 0; node = nodes[size_t(node)].next) {
          ask(size_t(nodes[size_t(node)].prop));
        }
      }
    }
    for (const int i : movers) ask(size_t(i));
    for (size_t i = indexed; i < props.size(); ++i) ask(i);
  }

  static constexpr size_t MostFresh = 24;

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

  // Whoever asks may find the list grown
  mutable std::vector<int> first;  // by tile, into nodes
  mutable std::vector<Node> nodes;
  mutable std::vector<Box> boxes;  // as they were indexed
  mutable std::vector<int> movers;
  mutable size_t indexed = 0;
  mutable uint32_t version = 0;

  std::vector<size_t> hits;
  std::vector<Prop*> near;
};

}  // namespace Dravo::Sim
