#include "sim/player/Walking.h"

#include <algorithm>
#include <optional>

#include "sim/floors/Flood.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Hazard.h"
#include "sim/state/Player.h"
#include "sim/state/Terrain.h"
#include "sim/world/Navigation.h"
#include "sim/world/World.h"

namespace Dravo::Sim {
namespace {

constexpr float Skin = 0.001f;     // stays free between the player and the wall that he slides along
constexpr float Stopped = 0.25f;   // he counts as stopped if less than this share of a step is left
constexpr float Around = 0.8f;     // how far he goes aside at most, and how far the way must be open there
constexpr float Crawl = 0.01f;     // with shorter steps he goes around nothing
constexpr float HarmReach = 1.6f;  // so close to fire and traps neither

// The slanted wall into which a step leads the player.
const Face* WallAhead(const World& w, Vec2 from, Vec2 to) {
  for (const Face& face : w.terrain->outline.Near(CellOf(to))) {
    if (face.CutsOff(to, w.player.r) && face.Distance(to) < face.Distance(from)) return &face;
  }
  return nullptr;
}

// Where a step takes the player, who slides along slanted walls. Where two of them meet, he stands still.
Vec2 Slide(const World& w, Vec2 from, Vec2 step) {
  Vec2 to = from + step;
  for (int i = 0; i < 2; ++i) {
    const Face* wall = WallAhead(w, from, to);
    if (!wall) return to;
    to += wall->normal * (std::min(w.player.r, wall->Distance(from)) - wall->Distance(to) + Skin);
  }
  return WallAhead(w, from, to) || Dot(to - from, step) < 0 ? from : to;
}

// Whether the player can go straight there and touches nothing.
bool Open(const World& w, Vec2 from, Vec2 way) {
  const int n = CeilInt(Length(way) / World::LongestStep);
  for (int i = 1; i <= n; ++i) {
    const Vec2 p = from + way * (float(i) / float(n));
    if (w.Blocked(p, w.player.r, w.OnFoot()) || w.terrain->outline.CutsOff(p, w.player.r)) return false;
  }
  return true;
}

// How far the player must go to that side until the way ahead is open, or Around if it is nowhere.
float WayAround(const World& w, Vec2 side, Vec2 ahead) {
  Vec2 at = w.player.pos;
  for (float way = 0; way < Around && Open(w, at, side); way += Length(side)) {
    at += side;
    if (Open(w, at, ahead)) return way;
  }
  return Around;
}

// Where the player might come to harm, he goes only where he is steered. A roll ends in pits that lie far ahead.
bool NearHarm(const World& w) {
  if (w.player.Rolling() && !w.terrain->pits.Empty()) return true;
  return std::any_of(w.hazards.begin(), w.hazards.end(), [&w](const Hazard* h) {
    return (h->kind == HazardKind::Fire || h->kind == HazardKind::Trap) && Dist(h->pos, w.player.pos) < HarmReach;
  });
}

// The player goes around what stops him, by the shorter way.
void StepAside(World& w, Vec2 step) {
  if (Length(step) < Crawl || NearHarm(w)) return;
  const Vec2 left{-step.y, step.x}, ahead = Normalized(step) * Around;
  const float toLeft = WayAround(w, left, ahead), toRight = WayAround(w, -left, ahead);
  if (std::min(toLeft, toRight) < Around) w.player.pos += toLeft <= toRight ? left : -left;
}

void TakeStep(World& w, Vec2 step, Passes passes) {
  Player& p = w.player;
  const Vec2 from = p.pos, to = Slide(w, from, step);
  if (w.Blocked(to, p.r, passes)) {
    // The corner that a slanted wall cuts off is floor by its tiles: he may pass through it here, but is not led back.
    w.Move(p.pos, step, p.r, passes);
    if (Dot(p.pos - from, to - from) < 0) p.pos = from;
  } else {
    p.pos = to;
  }
  if (Dist(p.pos, from) < Stopped * Length(step)) StepAside(w, step);
}

}  // namespace

void MovePlayer(World& w, Vec2 delta, Passes passes) {
  w.terrain->outline.Refresh(w);
  const int n = std::max(1, CeilInt(Length(delta) / World::LongestStep));
  for (int i = 0; i < n; ++i) TakeStep(w, delta / float(n), passes);
}

// Where the player is put down after a fall, a hook, a boat, a bull or a jump on the map. Free ground is not enough: it
// may be an island, a locked store or a gap between props, and he must be able to walk on.
namespace {

constexpr float Cell = 0.25f;  // of the grid that is searched here: four to a tile's side
constexpr float DoorSearch = 1.2f, Anywhere = 1e4f;

// The part of a room that can be walked from its doorways.
struct WalkableRoom {
  WalkableRoom(const World& w, const Room& room) {
    const IntRect& c = room.cellRect;
    const float r = w.player.r + 0.02f;
    box = {4 * c.x, 4 * c.y, 4 * c.w, 4 * c.h};
    const auto free = [&](Int2 cell) { return !w.Blocked(MiddleOf(cell, Cell), r); };
    for (const Link& link : w.map->links) {
      if (!link.OpensTo(room.id)) continue;
      const std::optional<Int2> start = Nearest(link.EntryTo(room.id), DoorSearch, free);
      if (!start || Reaches(*start)) continue;
      parts.emplace_back(box, *start, free);
    }
  }
  bool Reaches(Int2 cell) const {
    return std::any_of(parts.begin(), parts.end(), [cell](const Flood& part) { return part.Reaches(cell); });
  }
  template <class Fits>
  std::optional<Int2> Nearest(Vec2 p, float within, const Fits& fits) const {
    std::optional<Int2> best;
    float bestSq = within * within;
    for (int y = box.y; y < box.y + box.h; ++y) {
      for (int x = box.x; x < box.x + box.w; ++x) {
        const float sq = DistSq(MiddleOf({x, y}, Cell), p);
        if (sq >= bestSq || !fits(Int2{x, y})) continue;
        best = {x, y};
        bestSq = sq;
      }
    }
    return best;
  }

  IntRect box;
  std::vector<Flood> parts;
};

}  // namespace

Vec2 ClosestWalkable(World& w, Vec2 p) {
  const Vec2 near = w.ClosestFree(p, w.player.r);
  const bool free = !w.Blocked(near, w.player.r);
  const int id = w.map->RoomAt(p);
  if (id >= 0 && !w.map->rooms[size_t(id)].doors.empty()) {
    const WalkableRoom room(w, w.map->rooms[size_t(id)]);
    const auto reached = [&](Int2 cell) { return room.Reaches(cell); };
    if (free && room.Nearest(near, 1.5f * Cell, reached)) return near;
    const auto clear = [&](Int2 cell) { return reached(cell) && !w.LootNear(MiddleOf(cell, Cell)); };
    std::optional<Int2> cell = room.Nearest(p, Anywhere, clear);
    if (!cell) cell = room.Nearest(p, Anywhere, reached);
    if (cell) return MiddleOf(*cell, Cell);
  }
  if (free) return near;
  // Between rooms, or in a lake that is wider than ClosestFree searches: the path finding grid reaches farther.
  NavSync(w);
  const int node = NavNear(w, NavClass(w.player.r), p, 40);
  return node < 0 ? near : NavPoint(w, node);
}

}  // namespace Dravo::Sim
