#include "sim/floors/Ways.h"

#include <algorithm>

#include "sim/floors/PropFactory.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Hazard.h"
#include "sim/state/Player.h"
#include "sim/state/Prop.h"
#include "sim/state/Terrain.h"
#include "sim/world/World.h"

// The last step of furnishing a floor: clears whatever keeps a wide body from getting through it.
namespace Dravo::Sim {

namespace {

// A flood fill of the whole floor for a wide body, on a grid of quarter tiles. It spreads over free cells first, and
// then, when asked for a place that it has not reached, through furniture and deep water, as little as possible.
struct Wayfinder {
  static constexpr float CellSize = 0.25f, Body = 0.36f, PropBody = World::PropShare * Body;
  enum Mark : uint8_t { Unknown, Open, Furnished, Deep, Shut };

  explicit Wayfinder(World& world)
      : w(world), width(int(float(w.map->w) / CellSize)), height(int(float(w.map->h) / CellSize)) {
    marks.assign(size_t(width) * size_t(height), Unknown);
    from.assign(marks.size(), -1);
    frontier = {Key(w.ClosestFree(w.player.pos, Body))};
    marks[size_t(frontier[0])] = Open;
    Expand();
  }
  int Key(Vec2 p) const {
    const Int2 cell = CellOf(p, CellSize);
    return cell.x + cell.y * width;
  }
  Vec2 Middle(int cell) const { return MiddleOf({cell % width, cell / width}, CellSize); }

  Mark Classify(int cell) {
    const Vec2 p = Middle(cell);
    if (!w.Blocked(p, Body)) return Open;
    if (!w.WallBlocked(p, Body)) return Furnished;
    return w.WallBlocked(p, Body, {.deepWater = true}) ? Shut : Deep;
  }

  // Spreads from the frontier over all free cells and returns their number. The cells with furniture at the edge are
  // the next frontier.
  int Expand() {
    std::vector<int> furnished;
    const size_t start = frontier.size();
    for (size_t i = 0; i < frontier.size(); ++i) {
      for (const int way : {1, -1, width, -width}) {
        const int cell = frontier[i] + way;
        if (cell < 0 || size_t(cell) >= marks.size() || marks[size_t(cell)] != Unknown) continue;
        marks[size_t(cell)] = Classify(cell);
        from[size_t(cell)] = frontier[i];
        if (marks[size_t(cell)] == Open) frontier.push_back(cell);
        if (marks[size_t(cell)] == Furnished) furnished.push_back(cell);
        if (marks[size_t(cell)] == Deep) shore.push_back(cell);
      }
    }
    const int open = int(frontier.size() - start);
    last = frontier.empty() ? -1 : frontier.back();
    frontier = furnished;
    return open;
  }

  // Spreads until a place is reached, and returns its cell; -1: walls are all around it.
  int SearchFor(Vec2 p) {
    while (Reached(p) < 0 && !(frontier.empty() && shore.empty())) {
      frontier.insert(frontier.end(), shore.begin(), shore.end());
      shore.clear();
      Expand();
    }
    return Reached(p);
  }

  // A cell of a large area in a combat room that only furniture closes off: an enemy there could not be reached. -1:
  // none.
  int FindPocket() {
    constexpr int Large = 96;  // six tiles
    const std::vector<int> edge = frontier;
    for (const int cell : edge) {
      for (frontier = {cell}; !frontier.empty();) {
        if (Expand() < Large) continue;
        const int room = w.map->RoomAt(Middle(last));
        if (room >= 0 && w.map->rooms[size_t(room)].type == RoomType::Combat) return last;
      }
    }
    return -1;
  }

  // The free cell at or beside a place, if it was reached; -1: it was not.
  int Reached(Vec2 p) const {
    const int middle = Key(p);
    for (const int cell : {middle, middle + 1, middle - 1, middle + width, middle - width}) {
      if (marks[size_t(cell)] == Open) return cell;
    }
    return -1;
  }

  World& w;
  const int width, height;
  std::vector<Mark> marks;
  std::vector<int> from, frontier, shore;
  int last = -1;  // the last cell that was reached
};

// Both sides of each doorway, also of the cracked ones, and the middle of each room, where its treasure or the reward
// of its fight lies.
std::vector<Vec2> PlacesToReach(World& w) {
  std::vector<Vec2> places;
  for (const Link& link : w.map->links) {
    for (const int id : {link.a, link.b}) {
      if (!w.map->rooms[size_t(id)].secret) places.push_back(link.EntryTo(id));
    }
  }
  for (const Room& room : w.map->rooms) {
    if (!room.secret) places.push_back(w.ClosestFree(room.center, Wayfinder::Body));
  }
  return places;
}

void Ford(World& w, Vec2 p) {
  for (Hazard* h : w.hazards) {
    const Vec2 off = p - h->pos;
    if (h->deep && std::max(std::abs(off.x), std::abs(off.y)) < h->r + Wayfinder::Body) h->deep = false;
  }
  w.terrain->water.Changed();
}

// Removes the furniture on the way to a cell, and makes its water shallow.
void ClearWay(World& w, const Wayfinder& finder, int cell) {
  for (; cell >= 0; cell = finder.from[size_t(cell)]) {
    const Wayfinder::Mark mark = finder.marks[size_t(cell)];
    if (mark == Wayfinder::Open) continue;
    const Vec2 p = finder.Middle(cell);
    if (mark == Wayfinder::Deep) Ford(w, p);
    const std::vector<Prop*> near = w.terrain->propGrid.Near(w.props, p, Wayfinder::PropBody);
    for (Prop* prop : near) {
      if (prop->blocksMove) TakeAway(w, prop);
    }
  }
}

}  // namespace

// Each room was tested by itself. Still its doorway may be closed from the other side, a gap may be too narrow for wide
// bodies, or its reward may lie on an island.
void OpenWays(World& w) {
  std::vector<Vec2> places = PlacesToReach(w);
  for (;;) {
    Wayfinder finder(w);
    std::erase_if(places, [&](Vec2 p) { return finder.Reached(p) >= 0; });
    const int cell = places.empty() ? finder.FindPocket() : finder.SearchFor(places.back());
    if (places.empty() && cell < 0) return;
    if (!places.empty()) places.pop_back();
    ClearWay(w, finder, cell);
  }
}

}  // namespace Dravo::Sim
