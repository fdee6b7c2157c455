/*
 * Keeps standing props in a linked list for each tile, and those that move in a list apart. Index
 * compares the known props with their boxes: one moved, resized or replaced rebuilds the whole
 * grid, otherwise new ones are just appended. Resize must come before the first query, which needs
 * the cells.
 */
#include "sim/state/PropGrid.h"

#include <algorithm>
#include <bit>

#include "sim/state/Prop.h"

namespace Dravo::Sim {

namespace {

bool Blocks(const Prop& prop) {
  return prop.blocksMove & !prop.dead;
}

}  // namespace

void PropGrid::Resize(int mapW, int mapH) {
  w = mapW;
  h = mapH;
  Clear();
}

void PropGrid::Clear() const {
  first.assign(size_t(w) * size_t(h), -1);
  nodes.clear();
  boxes.clear();
  movers.clear();
  indexed = 0;
  ++version;
}

static uint64_t Bits(Vec2 v) {
  return std::bit_cast<uint64_t>(v);
}

// Compares a thousand props in every tick, of which almost none has changed: hence no branch in the loop.
void PropGrid::Index(const Refs<Prop>& props) const {
  const size_t known = std::min(indexed, props.size());
  bool same = indexed <= props.size(), standing = true;
  for (size_t i = 0; i < known; ++i) {
    const Box& box = boxes[i];
    const Prop& prop = *props[i];
    // Zero only if position and size are the same bit for bit.
    const uint64_t off = (Bits(box.pos) ^ Bits(prop.pos)) | (Bits(box.half) ^ Bits(prop.half));
    same &= (box.prop == &prop) & (box.moves | (off == 0));
    standing &= box.blocks == Blocks(prop);
  }
  // Clear sets indexed to 0, so the last loop adds every prop again.
  if (!same) Clear();
  if (!standing) {
    ++version;
    for (size_t i = 0; i < indexed; ++i) boxes[i].blocks = Blocks(*props[i]);
  }
  if (indexed < props.size()) ++version;
  for (; indexed < props.size(); ++indexed) Add(*props[indexed], int(indexed));
}

const std::vector<Prop*>& PropGrid::Near(Refs<Prop>& props, Vec2 p, float r) {
  hits.clear();
  Visit(props, p, r, [&](size_t i) {
    if (props[i]->Overlaps(p, r)) hits.push_back(i);
    return false;
  });
  // A large prop is hit once in each of its tiles, and cells run from the newest prop back:
  // sorting restores list order and brings duplicates together for unique.
  std::sort(hits.begin(), hits.end());
  hits.erase(std::unique(hits.begin(), hits.end()), hits.end());
  near.clear();
  for (const size_t i : hits) near.push_back(props[i]);
  return near;
}

void PropGrid::Add(const Prop& prop, int index) const {
  const bool moves = prop.Moves();
  boxes.push_back({&prop, prop.pos, prop.half, moves, Blocks(prop)});
  if (moves) {
    movers.push_back(index);
    return;
  }
  // From 1.9 to 3.1 a prop takes columns 1 to 3. Beyond the map it goes into the border tiles,
  // where Visit clamps its search, too.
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
