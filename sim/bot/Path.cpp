#include "sim/bot/Path.h"

#include <algorithm>

#include "sim/content/Stats.h"
#include "sim/floors/Flood.h"
#include "sim/player/Walking.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Player.h"
#include "sim/state/Terrain.h"
#include "sim/world/World.h"

namespace Dravo::Sim {

namespace {

constexpr int MostPops = 30000;
constexpr int SqueezeCost = 6;  // a step into a narrow gap counts as so many steps over open cells

// Not the standard heap: the order of equal items decides which way the bot takes, and compilers differ in it.
struct OpenList {
  struct Item {
    int key;
    Int2 cell;
  };
  std::vector<Item> items;

  void Push(int key, Int2 cell) {
    items.push_back({key, cell});
    for (size_t i = items.size() - 1; i > 0;) {
      const size_t parent = (i - 1) / 2;
      if (items[i].key >= items[parent].key) break;
      std::swap(items[i], items[parent]);
      i = parent;
    }
  }
  Int2 Pop() {
    const Int2 top = items.front().cell;
    items.front() = items.back();
    items.pop_back();
    for (size_t i = 0;;) {
      size_t best = i;
      for (const size_t child : {2 * i + 1, 2 * i + 2}) {
        if (child < items.size() && items[child].key < items[best].key) best = child;
      }
      if (best == i) return top;
      std::swap(items[i], items[best]);
      i = best;
    }
  }
};

}  // namespace

bool BotPath::Fits(Vec2 p, bool behindSlants) {
  const float r = w.player.r;
  return !w.Blocked(p, r, w.OnFoot()) && (behindSlants || !w.terrain->outline.CutsOff(p, r));
}

// Whether the player gets from one place to the other by walking straight on, sliding along what is in the way.
bool BotPath::Walks(Vec2 from, Vec2 to) {
  static constexpr float Stride = 0.08f;
  for (int i = 0; i < 24; ++i) {
    const Vec2 way = to - from;
    if (Length(way) < Arrived) return true;
    const Vec2 before = from;
    w.Move(from, Capped(way, Stride), w.player.r, w.OnFoot());
    if (DistSq(before, from) < 1e-6f) return false;
  }
  return false;
}

// Where in a cell to stand: its middle, or close beside it where something reaches into the cell. The corner behind a
// slanted wall will do, too: a passage may begin in it.
std::optional<Vec2> BotPath::StandingSpot(Int2 cell) {
  const Vec2 middle = MiddleOf(cell, Cell);
  for (const bool behindSlants : {false, true}) {
    for (const float x : {0.f, -0.12f, 0.12f}) {
      for (const float y : {0.f, -0.12f, 0.12f}) {
        if (Fits(middle + Vec2{x, y}, behindSlants)) return middle + Vec2{x, y};
      }
    }
  }
  return std::nullopt;
}

bool BotPath::Squeezes(Vec2 from, Int2 cell) {
  const std::optional<Vec2> at = StandingSpot(cell);
  return at && Walks(from, *at);
}

// The cell where a search begins. If the player stands partly inside something, it is the nearest open cell that he can
// see and reach.
std::optional<Int2> BotPath::FirstCell(Vec2 from) {
  const Int2 start = CellOf(from, Cell);
  if (Fits(MiddleOf(start, Cell))) return start;
  std::optional<Int2> first;
  float best = 1e30f;
  for (int y = start.y - 3; y <= start.y + 3; ++y) {
    for (int x = start.x - 3; x <= start.x + 3; ++x) {
      const Vec2 at = MiddleOf({x, y}, Cell);
      if (DistSq(at, from) >= best || !Fits(at) || !w.LineClear(from, at, /*coverBlocks=*/false) || !Walks(from, at))
        continue;
      best = DistSq(at, from);
      first = {x, y};
    }
  }
  return first;
}

// A body can slide through gaps that the grid does not show. Only if the grid has no way, a second search tries them.
std::optional<std::vector<Int2>> BotPath::Find(Vec2 from, Int2 to) {
  std::optional<std::vector<Int2>> way;
  if (const std::optional<Int2> first = FirstCell(from)) way = Search(from, *first, to, false);
  return way ? way : Search(from, CellOf(from, Cell), to, true);
}

std::optional<std::vector<Int2>> BotPath::Search(Vec2 from, Int2 first, Int2 to, bool squeeze) {
  const Int2 start = CellOf(from, Cell);
  // The floor and a margin around it; what lies outside is never open.
  const int width = 2 * w.map->w + 2, height = 2 * w.map->h + 2;
  const auto inside = [&](Int2 c) { return c.x >= -1 && c.y >= -1 && c.x < width - 1 && c.y < height - 1; };
  if (!inside(first) || !inside(to)) return std::nullopt;
  const auto h = [&](Int2 c) { return std::abs(c.x - to.x) + std::abs(c.y - to.y); };

  ++search;
  cells.resize(size_t(width) * size_t(height));
  const auto known = [&](Int2 c) -> Known& {
    Known& cell = cells[size_t(c.y + 1) * size_t(width) + size_t(c.x + 1)];
    if (cell.search != search) cell = {search};
    return cell;
  };
  OpenList list;
  known(first).cost = 0;
  list.Push(h(first), first);
  for (int pops = 0; !list.items.empty() && pops < MostPops; ++pops) {
    const Int2 cell = list.Pop();
    if (cell == to) {
      std::vector<Int2> way;
      for (Int2 c = to; c != first; c = c - Neighbours[known(c).cameBy]) way.push_back(c);
      if (first != start) way.push_back(first);
      std::reverse(way.begin(), way.end());
      return way;
    }
    for (int8_t step = 0; step < 4; ++step) {
      const Int2 m = cell + Neighbours[step];
      if (!inside(m)) continue;
      Known& there = known(m);
      if (there.open < 0) there.open = m == to || Fits(MiddleOf(m, Cell));
      const int next = known(cell).cost + (there.open ? 1 : SqueezeCost);
      if (there.cost <= next) continue;
      if (!there.open && !(squeeze && Squeezes(cell == start ? from : StandingSpot(cell).value_or(from), m))) continue;
      there.cost = next;
      there.cameBy = step;
      list.Push(next + h(m), m);
    }
  }
  return std::nullopt;
}

}  // namespace Dravo::Sim
