#include <algorithm>
#include <deque>

#include "sim/world/World.h"

// Wall stubs and pits, and the test that a room can still be walked.
namespace Dravo::Sim {

static constexpr float WalkerRadius = 0.32f;
static constexpr Int2 Around[] = {{1, 0}, {-1, 0}, {0, 1}, {0, -1}};

static Vec2 MiddleOf(Int2 t) {
  return {float(t.x) + 0.5f, float(t.y) + 0.5f};
}

// In each, the first row is the lowest.
static const std::vector<std::string_view> PitShapes[] = {
    {"###", "###"},   {"##", "##", "##"},    {"####", "####"},      {"####", ".###"},
    {"###.", "####"}, {"##.", "###", "###"}, {".##", "###", "##."}, {"###", "###", ".##"},
};

int World::Reach(const Room& room) {
  const IntRect& c = room.cellRect;
  const IntRect box{c.x - 1, c.y - 1, c.w + 2, c.h + 2};
  std::vector<uint8_t> seen(size_t(box.w * box.h), 0);
  const auto mark = [&](Int2 t) -> uint8_t& { return seen[size_t((t.x - box.x) + (t.y - box.y) * box.w)]; };
  const Int2 start{FloorInt(room.center.x), FloorInt(room.center.y)};
  std::vector<Int2> open{start};
  mark(start) = 1;
  for (size_t i = 0; i < open.size(); ++i) {
    for (const Int2 d : Around) {
      const Int2 t = open[i] + d;
      if (!box.Contains(t) || mark(t) || map->Get(t.x, t.y) != Tile::Floor || IsPit(t.x, t.y)) continue;
      mark(t) = 1;
      open.push_back(t);
    }
  }
  return int(open.size());
}

// A step into the room from the middle of a doorway.
static Vec2 InsideDoor(const Link& link, int room) {
  const Int2 inward = link.a == room ? link.cellA - link.cellB : link.cellB - link.cellA;
  return MiddleOf(link.tiles[1]) + Vec2{float(inward.x), float(inward.y)} * 1.5f;
}

bool World::RoomWalkable(const Room& room) {
  const auto of = [](Vec2 p) { return Int2{FloorInt(2 * p.x), FloorInt(2 * p.y)}; };
  const auto at = [](Int2 c) { return Vec2{float(c.x) * 0.5f + 0.25f, float(c.y) * 0.5f + 0.25f}; };
  const IntRect& c = room.cellRect;
  const IntRect box{2 * c.x, 2 * c.y, 2 * c.w + 1, 2 * c.h + 1};
  std::vector<uint8_t> seen(size_t(box.w * box.h), 0);
  const auto mark = [&](Int2 t) -> uint8_t& { return seen[size_t((t.x - box.x) + (t.y - box.y) * box.w)]; };

  const Int2 start = of(ClosestFree(room.center, WalkerRadius));
  if (!box.Contains(start)) return false;
  std::vector<Int2> open{start};
  mark(start) = 1;
  for (size_t i = 0; i < open.size(); ++i) {
    for (const Int2 d : Around) {
      const Int2 t = open[i] + d;
      if (!box.Contains(t) || mark(t)) continue;
      mark(t) = 2;  // asked once, whatever the answer
      if (CircleBlocked(at(t), WalkerRadius, true, false)) continue;
      mark(t) = 1;
      open.push_back(t);
    }
  }
  for (const Link& link : map->links) {
    if (link.a != room.id && link.b != room.id) continue;
    const Int2 probe = of(InsideDoor(link, room.id));
    if (!box.Contains(probe) || mark(probe) != 1) return false;
  }
  return float(open.size()) * 0.25f > 0.55f * float(room.area);
}

// Walls up tiles from a start; gives what was built.
static std::vector<Int2> BuildStub(World& w, const Room& room, bool vertical, int length, int x, int y) {
  std::vector<Int2> built;
  const int step = float(room.rect.y) + float(room.rect.h) * 0.5f < float(y) ? -1 : 1;
  for (int steps = 0; int(built.size()) < length && steps < length + 6; ++steps) {
    const Int2 t = vertical ? Int2{x, y + steps * step} : Int2{x + steps, y};
    if (w.map->Get(t.x, t.y) != Tile::Floor) {
      if (!built.empty()) break;
      continue;
    }
    const Vec2 p = MiddleOf(t);
    if (!room.Contains(p) || w.NearDoor(room, p, 3.2f) || Dist(p, room.center) < 3.2f || w.OnRails(p, 1.2f, 1.6f))
      break;
    w.map->Set(t.x, t.y, Tile::Wall);
    built.push_back(t);
  }
  return built;
}

void World::Partitions(Room& room) {
  const IntRect& r = room.rect;
  if (r.w < 10 || r.h < 9) return;
  const Biome biome = CurBiome().biome;
  const int stubs = int(room.cells.size()) + (biome == Biome::Desert || biome == Biome::Mine ? 0 : 1);
  for (int i = 0; i < stubs; ++i) {
    const bool vertical = rng.Chance(0.6f);
    const int length = rng.RangeInt(3, 6);
    const int x = rng.RangeInt(r.x + 3, r.x + r.w - 3);
    int y = rng.RangeInt(r.y + 3, r.y + r.h - 3);
    if (vertical && rng.Chance(0.7f)) y = rng.Chance(0.5f) ? r.y + r.h - 1 : r.y;
    const int before = Reach(room);
    const std::vector<Int2> built = BuildStub(*this, room, vertical, length, x, y);
    if (built.empty() || (Reach(room) == before - int(built.size()) && RoomWalkable(room))) continue;
    for (const Int2 t : built) map->Set(t.x, t.y, Tile::Floor);
  }
}

static bool PitFits(World& w, const Room& room, Int2 t) {
  const Vec2 p = MiddleOf(t);
  if (!room.Contains(p, 2.1f) || w.OnRails(p, 0.7f, 0.7f) || w.NearDoor(room, p, 4) || Dist(p, room.center) < 2.8f) {
    return false;
  }
  for (int j = -2; j <= 2; ++j) {
    for (int i = -2; i <= 2; ++i) {
      if (w.IsPit(t.x + i, t.y + j)) return false;
      const bool close = std::abs(i) <= 1 && std::abs(j) <= 1;
      if (close && w.map->Get(t.x + i, t.y + j) != Tile::Floor) return false;
    }
  }
  const bool propNear = std::any_of(w.props.begin(), w.props.end(), [&](const Prop* prop) {
    const Vec2 off = p - prop->pos;
    return prop->Overlaps(p, 0.95f) || (std::abs(off.x) < 1.3f && off.y > 0 && off.y < 3);
  });
  return !propNear && std::none_of(w.hazards.begin(), w.hazards.end(), [&](const Hazard* h) {
    return h->kind != HazardKind::Pit && DistSq(h->pos, p) < 2.3f;
  });
}

bool World::DigPit(Room& room, Vec2 at) {
  const std::vector<std::string_view>& shape = rng.Pick(PitShapes);
  std::vector<Int2> tiles;
  for (size_t row = 0; row < shape.size(); ++row) {
    for (size_t column = 0; column < shape[row].size(); ++column) {
      if (shape[row][column] == '#') tiles.push_back({FloorInt(at.x) + int(column), FloorInt(at.y) + int(row)});
    }
  }
  if (!std::all_of(tiles.begin(), tiles.end(), [&](Int2 t) { return PitFits(*this, room, t); })) return false;
  const int before = Reach(room);
  for (const Int2 t : tiles) pits.Add(map->Key(t.x, t.y));
  if (Reach(room) != before - int(tiles.size()) || !RoomWalkable(room)) {
    for (const Int2 t : tiles) pits.Remove(map->Key(t.x, t.y));
    return false;
  }
  for (const Int2 t : tiles) {
    Hazard* pit = Make<Hazard>();
    pit->kind = HazardKind::Pit;
    pit->pos = MiddleOf(t);
    pit->r = 0.5f;
  }
  return true;
}

static void TakeAway(World& w, Prop* prop) {
  std::erase(w.props, prop);
  std::erase(w.carts, prop);
  std::erase(w.boats, prop);
  w.propGrid.Refresh(w.props);
}

// Takes furniture away, the last first, until the room can be walked. Where that is no help, as around a wide lake, all
// of it stays.
void World::ValidateRoom(Room& room, size_t firstProp) {
  if (RoomWalkable(room)) return;
  const auto before = std::tuple{props, carts, boats};
  for (int removed = 0; removed < 40 && props.size() > firstProp; ++removed) {
    TakeAway(*this, props.back());
    if (RoomWalkable(room)) return;
  }
  std::tie(props, carts, boats) = before;
  propGrid.Refresh(props);
}

namespace {

// How a wide body gets through the whole floor, on a grid of quarter tiles. First where it fits, then also through
// furniture and deep water, each time through as little as will do.
struct Wayfinder {
  static constexpr float Step = 0.25f, Body = 0.36f, PropBody = 0.8f * Body;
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
    w.waterOpen = true;
    const bool shut = w.CircleBlocked(p, Body, false, false);
    w.waterOpen = false;
    return shut ? Shut : Deep;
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
      if (!w.map->rooms[size_t(id)].secret) places.push_back(InsideDoor(link, id));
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
  w.wetCount = -1;
}

// Takes away the furniture on a way that was found, and makes its water shallow.
static void Clear(World& w, const Wayfinder& finder, int cell) {
  for (; cell >= 0; cell = finder.from[size_t(cell)]) {
    const Wayfinder::Mark mark = finder.marks[size_t(cell)];
    if (mark == Wayfinder::Open) continue;
    const Vec2 p = finder.Middle(cell);
    if (mark == Wayfinder::Deep) Ford(w, p);
    const std::vector<Prop*> near = w.propGrid.Near(w.props, p, Wayfinder::PropBody);
    for (Prop* prop : near) {
      if (prop->blocksMove) TakeAway(w, prop);
    }
  }
}

// A room that can be walked may still have its doorway closed by what stands on the other side, leave a gap that only
// the thinnest get through, or keep its reward on an island. The little that is in the way goes.
void World::OpenWays() {
  std::vector<Vec2> places = PlacesToReach(*this);
  for (;;) {
    Wayfinder finder(*this);
    std::erase_if(places, [&](Vec2 p) { return finder.Reached(p) >= 0; });
    const int cell = places.empty() ? finder.Pocket() : finder.WalkTo(places.back());
    if (places.empty() && cell < 0) return;
    if (!places.empty()) places.pop_back();
    Clear(*this, finder, cell);
  }
}

}  // namespace Dravo::Sim
