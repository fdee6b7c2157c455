/*
 * Keeps an index from tiles to props, as linked lists of nodes that start in `first` and end at
 * -1. Refresh compares the list with the boxes noted by Add and starts over if a standing prop
 * differs; props added at the end are simply indexed on top. Near gathers list indices, sorts them
 * back into list order and drops the repeats that come from props on several tiles.
 */
#include "sim/world/PropGrid.h"

#include <algorithm>

namespace Dravo::Sim {

void PropGrid::Resize(int mapW, int mapH) {
  w = mapW;
  h = mapH;
  first.assign(size_t(w) * size_t(h), -1);
  nodes.clear();
  boxes.clear();
  movers.clear();
  indexed = 0;
}

void PropGrid::Refresh(const std::vector<Prop*>& props) {
  bool same = indexed <= props.size();
  for (size_t i = 0; same && i < indexed; ++i) {
    same = boxes[i].prop == props[i] &&
           (boxes[i].moves || (boxes[i].pos == props[i]->pos && boxes[i].half == props[i]->half));
  }
  if (!same) Resize(w, h);
  for (; indexed < props.size(); ++indexed) Add(*props[indexed], int(indexed));
}

const std::vector<Prop*>& PropGrid::Near(const std::vector<Prop*>& props, Vec2 p, float r) {
  hits.clear();
  Visit(props, p, r, [&](size_t i) {
    if (props[i]->Overlaps(p, r)) hits.push_back(i);
  });
  std::sort(hits.begin(), hits.end());
  hits.erase(std::unique(hits.begin(), hits.end()), hits.end());
  near.clear();
  for (const size_t i : hits) near.push_back(props[i]);
  return near;
}

void PropGrid::Add(const Prop& prop, int index) {
  const bool moves = prop.pushable || prop.track || prop.tag == "boat";
  boxes.push_back({&prop, prop.pos, prop.half, moves});
  if (moves) {
    movers.push_back(index);
    return;
  }
  // A prop at x 3.2 with a half width of 0.5 goes into columns 2 and 3. What lies beyond the map
  // is filed under the border tiles.
  const int x0 = Clamp(FloorInt(prop.pos.x - prop.half.x), 0, w - 1);
  const int x1 = Clamp(FloorInt(prop.pos.x + prop.half.x), 0, w - 1);
  const int y0 = Clamp(FloorInt(prop.pos.y - prop.half.y), 0, h - 1);
  const int y1 = Clamp(FloorInt(prop.pos.y + prop.half.y), 0, h - 1);
  for (int y = y0; y <= y1; ++y) {
    for (int x = x0; x <= x1; ++x) {
      int& head = first[size_t(x + y * w)];
      nodes.push_back({index, head});
      head = int(nodes.size()) - 1;
    }
  }
}

}  // namespace Dravo::Sim
