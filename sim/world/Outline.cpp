#include "sim/world/Outline.h"

#include <algorithm>
#include <utility>

#include "sim/world/FloorMap.h"
#include "sim/world/RunState.h"
#include "sim/world/WorldState.h"

namespace Dravo::Sim {
namespace {

constexpr int LongestStep = 3;      // tiles: a wall that runs on for longer is a wall of its own
constexpr float CutCorner = 0.69f;  // of two long walls

struct Plan {
  const FloorMap& map;
  Outline::Ground ground;

  bool Open(Int2 tile) const {
    const Tile there = map.Get(tile.x, tile.y);
    return ground == Outline::Floor ? there == Tile::Floor : there != Tile::Void;
  }
};

// One side of an inner corner, followed from there outwards.
struct Side {
  int length = 0;
  bool turns = false;  // away from the floor at its end: the stair goes on, or the wall ends
};
Side Follow(const Plan& plan, Int2 tile, Int2 along, Int2 wall) {
  Side side;
  while (side.length <= LongestStep && plan.Open(tile) && !plan.Open(tile + wall)) {
    ++side.length;
    tile = tile + along;
  }
  side.turns = side.length <= LongestStep && plan.Open(tile) && plan.Open(tile + wall);
  return side;
}

// How far the face reaches along both walls; none where the corner stays as it is.
Vec2 Legs(const Plan& plan, Int2 tile, Int2 to) {
  const Int2 sideways{to.x, 0}, upright{0, to.y};
  if (plan.Open(tile + sideways) || plan.Open(tile + upright)) return {};
  const Side flat = Follow(plan, tile, {-to.x, 0}, upright), steep = Follow(plan, tile, {0, -to.y}, sideways);
  if (!flat.turns && !steep.turns) return {};
  const Int2 legs{flat.turns ? flat.length : 1, steep.turns ? steep.length : 1};
  const bool low = (flat.turns && flat.length == 1) || (steep.turns && steep.length == 1);
  for (int y = 0; y <= (low ? legs.y : 1); ++y) {  // no face narrows a way
    for (int x = 0; x <= (low ? legs.x : 1); ++x) {
      if (!plan.Open(tile - Int2{x * to.x, y * to.y})) return {};
    }
  }
  return low ? Vec2{float(legs.x), float(legs.y)} : Vec2{CutCorner, CutCorner};
}

// Who builds a house or a store builds square corners, and so is all that touches it.
bool Built(const WorldState& w, Int2 tile) {
  for (const auto& [room, hut] : w.huts) {
    if (IntRect{hut.x - 1, hut.y - 1, hut.w + 2, hut.h + 2}.Contains(tile)) return true;
  }
  const int room = w.map->RoomAt(MiddleOf(tile));
  return room >= 0 && w.map->rooms[size_t(room)].type == RoomType::Shop;
}

}  // namespace

void Outline::Refresh(const WorldState& world) {
  const Plan plan{*world.map, ground};
  if (map == plan.map.serial && walls == plan.map.changes) return;
  map = plan.map.serial, walls = plan.map.changes;
  w = plan.map.w, h = plan.map.h;
  std::vector<std::pair<uint32_t, Face>> found;  // by tile
  for (int i = 0; i < w * h && !world.run.town; ++i) {
    const Int2 tile{i % w, i / w};
    if (!plan.Open(tile)) continue;
    for (const Int2 to : {Int2{1, 1}, Int2{-1, 1}, Int2{1, -1}, Int2{-1, -1}}) {
      const Vec2 legs = Legs(plan, tile, to);
      if (legs == Vec2{} || Built(world, tile)) continue;
      Face face{{float(tile.x + (to.x > 0)), float(tile.y + (to.y > 0))}};
      face.from = face.corner - Vec2{legs.x * float(to.x), 0};
      face.to = face.corner - Vec2{0, legs.y * float(to.y)};
      face.out = Normalized(Vec2{-float(to.x) * legs.y, -float(to.y) * legs.x});
      for (int y = -1; y <= CeilInt(legs.y); ++y) {
        for (int x = -1; x <= CeilInt(legs.x); ++x) {
          const Int2 near = tile - Int2{x * to.x, y * to.y};
          if (plan.map.Inside(near.x, near.y)) found.emplace_back(plan.map.Key(near.x, near.y), face);
        }
      }
    }
  }
  std::stable_sort(found.begin(), found.end(), [](const auto& a, const auto& b) { return a.first < b.first; });
  first.assign(size_t(w * h + 1), 0);
  faces.clear();
  for (const auto& [key, face] : found) {
    ++first[key + 1];
    faces.push_back(face);
  }
  for (size_t i = 1; i < first.size(); ++i) first[i] += first[i - 1];
}

}  // namespace Dravo::Sim
