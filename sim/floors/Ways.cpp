#include <algorithm>

#include "sim/world/FloorMap.h"
#include "sim/world/Hazard.h"
#include "sim/world/Player.h"
#include "sim/world/Prop.h"
#include "sim/world/Terrain.h"
#include "sim/world/World.h"

// Nothing that stands on a floor keeps anybody from going on.
namespace Dravo::Sim {

namespace {

// How a wide body gets through the whole floor, on a grid of quarter tiles. First where it fits, then also through
// furniture and deep water, each time through as little as will do.
struct Wayfinder {
  static constexpr float Step = 0.25f, Body = 0.36f, PropBody = World::PropShare * Body;
  enum Mark : uint8_t { Unknown, Open, Furnished, Deep, Shut };

  explicit Wayfinder(World& world) : w(world), width(int(float(w.map->w) / Step)), height(int(float(w.map->h) / Step)) {
    marks.assign(size_t(width) * size_t(height), Unknown);
    from.assign(marks.size(), -1);
    hand = {CellOf(w.ClosestFree(w.player.pos, Body))};
    marks[size_t(hand[0])] = Open;
    Walk();
  }
  int CellOf(Vec2 p) const { return FloorInt(p.x / Step) + FloorInt(p.y / Step) * width; }
  Vec2 Middle(int cell) const { return {(float(cell % width) + 0.5f) * Step, (float(cell / width) + 0.5f) * Step}; }

  Mark Look(int cell) {
    const Vec2 p = Middle(cell);
    if (!w.CircleBlocked(p, Body, true, false)) return Open;
    if (!w.CircleBlocked(p, Body, false, false)) return Furnished;
    return w.CircleBlocked(p, Body, false, false, {.water = true}) ? Shut : Deep;
  }

  // Walks on from the cells in hand and gives how many were open; those that furniture closes are kept for next time.
  int Walk() {
    std::vector<int> closed;
    const size_t start = hand.size();
    for (size_t i = 0; i < hand.size(); ++i) {
      for (const int way : {1, -1, width, -width}) {
        const int cell = hand[i] + way;
        if (cell < 0 || size_t(cell) >= marks.size() || marks[size_t(cell)] != Unknown) continue;
        marks[size_t(cell)] = Look(cell);
        from[size_t(cell)] = hand[i];
        if (marks[size_t(cell)] == Open) hand.push_back(cell);
        if (marks[size_t(cell)] == Furnished) closed.push_back(cell);
        if (marks[size_t(cell)] == Deep) shore.push_back(cell);
      }
    }
    const int open = int(hand.size() - start);
    last = hand.empty() ? -1 : hand.back();
    hand = closed;
    return open;
  }

  // The way to a place, whatever lies in it; -1: walls.
  int WalkTo(Vec2 p) {
    while (Reached(p) < 0 && !(hand.empty() && shore.empty())) {
      hand.insert(hand.end(), shore.begin(), shore.end());
      shore.clear();
      Walk();
    }
    return Reached(p);
  }

  // Where an enemy could stand that nobody gets at, for furniture alone; -1: nowhere.
  int Pocket() {
    constexpr int Large = 96;  // six tiles
    const std::vector<int> edge = hand;
    for (const int cell : edge) {
      for (hand = {cell}; !hand.empty();) {
        if (Walk() < Large) continue;
        const int room = w.map->RoomAt(Middle(last));
        if (room >= 0 && w.map->rooms[size_t(room)].type == RoomType::Combat) return last;
      }
    }
    return -1;
  }

  // The open cell at or beside a place, if it was reached; -1: it was not.
  int Reached(Vec2 p) const {
    const int middle = CellOf(p);
    for (const int cell : {middle, middle + 1, middle - 1, middle + width, middle - width}) {
      if (marks[size_t(cell)] == Open) return cell;
    }
    return -1;
  }

  World& w;
  const int width, height;
  std::vector<Mark> marks;
  std::vector<int> from, hand, shore;
  int last = -1;  // the cell that the last walk ended on
};

}  // namespace

// Where everybody must get to: through each doorway, also up to the cracked ones, and to the middle of each room, where
// its treasure or the reward of its fight lies.
static std::vector<Vec2> PlacesToReach(World& w) {
  std::vector<Vec2> places;
  for (const Link& link : w.map->links) {
    for (const int id : {link.a, link.b}) {
      if (!w.map->rooms[size_t(id)].secret) places.push_back(link.Inside(id));
    }
  }
  for (const Room& room : w.map->rooms) {
    if (!room.secret) places.push_back(w.ClosestFree(room.center, Wayfinder::Body));
  }
  return places;
}

static void Ford(World& w, Vec2 p) {
  for (Hazard* h : w.hazards) {
    const Vec2 off = p - h->pos;
    if (h->deep && std::max(std::abs(off.x), std::abs(off.y)) < h->r + Wayfinder::Body) h->deep = false;
  }
  w.terrain->water.Changed();
}

// Takes away the furniture on a way that was found, and makes its water shallow.
static void Clear(World& w, const Wayfinder& finder, int cell) {
  for (; cell >= 0; cell = finder.from[size_t(cell)]) {
    const Wayfinder::Mark mark = finder.marks[size_t(cell)];
    if (mark == Wayfinder::Open) continue;
    const Vec2 p = finder.Middle(cell);
    if (mark == Wayfinder::Deep) Ford(w, p);
    const std::vector<Prop*> near = w.terrain->propGrid.Near(w.props, p, Wayfinder::PropBody);
    for (Prop* prop : near) {
      if (prop->blocksMove) w.TakeAway(prop);
    }
  }
}

// A room that can be walked may still have its doorway closed by what stands on the other side, leave a gap that only
// the thinnest get through, or keep its reward on an island. The little that is in the way goes.
void OpenWays(World& w) {
  std::vector<Vec2> places = PlacesToReach(w);
  for (;;) {
    Wayfinder finder(w);
    std::erase_if(places, [&](Vec2 p) { return finder.Reached(p) >= 0; });
    const int cell = places.empty() ? finder.Pocket() : finder.WalkTo(places.back());
    if (places.empty() && cell < 0) return;
    if (!places.empty()) places.pop_back();
    Clear(w, finder, cell);
  }
}

}  // namespace Dravo::Sim
