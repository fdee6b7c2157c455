#include "sim/state/Outline.h"

#include <algorithm>
#include <utility>

#include "sim/state/FloorMap.h"
#include "sim/state/RunState.h"
#include "sim/state/Terrain.h"
#include "sim/state/WorldState.h"

namespace Dravo::Sim {
namespace {

constexpr int LongestStep = 3;      // in tiles: a longer step is seen as a straight wall
constexpr float CutCorner = 0.69f;  // how far a face reaches along each wall, if neither is a step of one tile

// The tiles that an outline goes around.
struct Region {
  const FloorMap& map;
  Outline::Area area;

  bool Contains(Int2 tile) const {
    const Tile there = map.Get(tile.x, tile.y);
    return area == Outline::Floor ? there == Tile::Floor : there != Tile::Void;
  }
};

// One of the two straight walls that meet in a corner, counted in tiles.
struct Side {
  int length = 0;
  bool stepsBack = false;  // at its end the wall steps back: the next step of the stair, or the end of the wall
};
Side Follow(const Region& region, Int2 tile, Int2 along, Int2 toWall) {
  Side side;
  while (side.length <= LongestStep && region.Contains(tile) && !region.Contains(tile + toWall)) {
    ++side.length;
    tile = tile + along;
  }
  side.stepsBack = side.length <= LongestStep && region.Contains(tile) && region.Contains(tile + toWall);
  return side;
}

// How far from the corner its slanted face begins and ends on the two walls. Zero where no face belongs: the tile is no
// corner, or its corner stays square.
Vec2 FaceSize(const Region& region, Int2 tile, Int2 toCorner) {
  const Int2 sideways{toCorner.x, 0}, upright{0, toCorner.y};
  if (region.Contains(tile + sideways) || region.Contains(tile + upright)) return {};
  const Side horizontal = Follow(region, tile, {-toCorner.x, 0}, upright);
  const Side vertical = Follow(region, tile, {0, -toCorner.y}, sideways);
  if (!horizontal.stepsBack && !vertical.stepsBack) return {};
  const Int2 size{horizontal.stepsBack ? horizontal.length : 1, vertical.stepsBack ? vertical.length : 1};
  const bool stair = (horizontal.stepsBack && horizontal.length == 1) || (vertical.stepsBack && vertical.length == 1);
  // A face must leave a passage its width: all around it has to be open.
  const Int2 around = stair ? size : Int2{1, 1};
  for (int y = 0; y <= around.y; ++y) {
    for (int x = 0; x <= around.x; ++x) {
      if (!region.Contains(tile - Int2{x * toCorner.x, y * toCorner.y})) return {};
    }
  }
  return stair ? Vec2{float(size.x), float(size.y)} : Vec2{CutCorner, CutCorner};
}

// Houses and stores have square corners, and so has all that touches them.
bool KeepsCorners(const WorldState& w, Int2 tile) {
  for (const auto& [room, hut] : w.huts) {
    if (IntRect{hut.x - 1, hut.y - 1, hut.w + 2, hut.h + 2}.Contains(tile)) return true;
  }
  const int room = w.map->RoomAt(MiddleOf(tile));
  return room >= 0 && w.map->rooms[size_t(room)].type == RoomType::Shop;
}

}  // namespace

bool Outline::CutsOff(Vec2 p, float r) const {
  const std::span<const Face> near = Near(CellOf(p));
  return std::any_of(near.begin(), near.end(), [&](const Face& face) { return face.CutsOff(p, r); });
}

void Outline::Assign(const FloorMap& map, const std::vector<Face>& all) {
  mapSerial = map.serial, mapChanges = map.changes;
  w = map.w, h = map.h;
  std::vector<std::pair<uint32_t, Face>> found;  // by tile
  for (const Face& face : all) {
    const auto [left, right] = std::minmax(face.from.x, face.to.x);
    const auto [low, high] = std::minmax(face.from.y, face.to.y);
    for (int y = std::max(0, FloorInt(low) - 1); y <= std::min(h - 1, CeilInt(high)); ++y) {
      for (int x = std::max(0, FloorInt(left) - 1); x <= std::min(w - 1, CeilInt(right)); ++x) {
        found.emplace_back(map.Key(x, y), face);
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

void Outline::Refresh(const WorldState& world) {
  const FloorMap& map = *world.map;
  if (mapSerial == map.serial && mapChanges == map.changes) return;
  const Region region{map, area};
  std::vector<Face> found;
  const int tiles = world.run.town ? 0 : map.w * map.h;  // in town no wall is slanted
  for (int i = 0; i < tiles; ++i) {
    const Int2 tile{i % map.w, i / map.w};
    if (!region.Contains(tile)) continue;
    for (const Int2 toCorner : {Int2{1, 1}, Int2{-1, 1}, Int2{1, -1}, Int2{-1, -1}}) {
      const Vec2 size = FaceSize(region, tile, toCorner);
      if (size == Vec2{} || KeepsCorners(world, tile)) continue;
      Face face{{float(tile.x + (toCorner.x > 0)), float(tile.y + (toCorner.y > 0))}};
      face.from = face.corner - Vec2{size.x * float(toCorner.x), 0};
      face.to = face.corner - Vec2{0, size.y * float(toCorner.y)};
      face.normal = Normalized(Vec2{-float(toCorner.x) * size.y, -float(toCorner.y) * size.x});
      found.push_back(face);
    }
  }
  Assign(map, found);
}

}  // namespace Dravo::Sim
