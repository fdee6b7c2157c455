#include "sim/world/Outline.h"

#include <algorithm>
#include <utility>

#include "sim/world/FloorMap.h"
#include "sim/world/Player.h"
#include "sim/world/Prop.h"
#include "sim/world/RunState.h"
#include "sim/world/Terrain.h"
#include "sim/world/WorldState.h"

namespace Dravo::Sim {
namespace {

constexpr int LongestStep = 3;      // tiles: a wall that runs on for longer is a wall of its own
constexpr float CutCorner = 0.69f;  // of two long walls

constexpr float HighestPost = 0.7f;   // from its wall: who meets more than that sees that he must go around
constexpr float HighestStep = 0.35f;  // from one thing to the next
constexpr float WedgeLength = 1.25f;  // of its height, so that two keys lead along it, too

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

// How far it reaches that way.
float Reach(const Prop& prop, Vec2 way) {
  return Dot(prop.pos, way) + std::abs(Dot(prop.half, way));
}

}  // namespace

bool Faces::Hides(Vec2 p, float r) const {
  const std::span<const Face> near = Near({FloorInt(p.x), FloorInt(p.y)});
  return std::any_of(near.begin(), near.end(), [&](const Face& face) { return face.Behind(p, r); });
}

bool Faces::Outdated(const FloorMap& of) const {
  return map != of.serial || walls != of.changes;
}

void Faces::Lay(const FloorMap& of, const std::vector<Face>& all) {
  map = of.serial, walls = of.changes;
  w = of.w, h = of.h;
  std::vector<std::pair<uint32_t, Face>> found;  // by tile
  for (const Face& face : all) {
    const auto [left, right] = std::minmax(face.from.x, face.to.x);
    const auto [low, high] = std::minmax(face.from.y, face.to.y);
    for (int y = std::max(0, FloorInt(low) - 1); y <= std::min(h - 1, CeilInt(high)); ++y) {
      for (int x = std::max(0, FloorInt(left) - 1); x <= std::min(w - 1, CeilInt(right)); ++x) {
        found.emplace_back(of.Key(x, y), face);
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
  const Plan plan{*world.map, ground};
  if (!Outdated(plan.map)) return;
  std::vector<Face> found;
  for (int i = 0; i < plan.map.w * plan.map.h && !world.run.town; ++i) {
    const Int2 tile{i % plan.map.w, i / plan.map.w};
    if (!plan.Open(tile)) continue;
    for (const Int2 to : {Int2{1, 1}, Int2{-1, 1}, Int2{1, -1}, Int2{-1, -1}}) {
      const Vec2 legs = Legs(plan, tile, to);
      if (legs == Vec2{} || Built(world, tile)) continue;
      Face face{{float(tile.x + (to.x > 0)), float(tile.y + (to.y > 0))}};
      face.from = face.corner - Vec2{legs.x * float(to.x), 0};
      face.to = face.corner - Vec2{0, legs.y * float(to.y)};
      face.out = Normalized(Vec2{-float(to.x) * legs.y, -float(to.y) * legs.x});
      found.push_back(face);
    }
  }
  Lay(plan.map, found);
}

void Wedges::Refresh(const WorldState& world) {
  const uint32_t standing = world.terrain->propGrid.Version();
  const Passes his = world.OnFoot();
  if (!Outdated(*world.map) && props == standing && glides == his.low) return;
  props = standing;
  glides = his.low;
  const float r = world.player.r, body = WorldState::PropShare * r, over = r - body;
  std::vector<Face> found;
  const auto stands = [&](const Prop& prop) { return world.Stops(prop, his) && !prop.dead && !prop.Moves(); };
  for (const Prop* prop : world.props) {
    if (!stands(*prop) || world.SolidAt(prop->pos)) continue;
    for (const Vec2 up : {Vec2{1, 0}, Vec2{-1, 0}, Vec2{0, 1}, Vec2{0, -1}}) {  // from what it stands at
      const float top = Reach(*prop, up), wall = std::floor(-Reach(*prop, -up) - body - r) + 1;
      for (const Vec2 on : {Vec2{up.y, up.x}, Vec2{-up.y, -up.x}}) {
        const float front = Reach(*prop, on), end = std::floor(front) + 1;
        const auto lead = [&](float foot, float far) {
          const float high = top + over - foot;  // his body overlaps a post's corner by as much
          const float length = std::min(WedgeLength * high, far - front);
          const Vec2 corner = on * front + up * foot;
          found.push_back({corner, corner + up * high, corner + on * length, Normalized(on * high + up * length)});
        };
        const auto walled = [&](float far) { return world.SolidAt(on * far + up * (wall - 0.5f)); };
        if (top + over - wall < HighestPost && walled(Dot(prop->pos, on)) && walled(end - 0.5f)) {
          lead(wall, walled(end + 0.5f) ? end + 1 : end);
        }
        const Vec2 beside = on * (front + body) + up * (top - HighestStep / 2);
        world.terrain->propGrid.Any(world.props, beside, HighestStep / 2, [&](const Prop& next) {
          const float step = top - Reach(next, up);
          if (step > 0.01f && step < HighestStep && stands(next)) lead(top - step - over, Reach(next, on));
          return false;
        });
      }
    }
  }
  Lay(*world.map, found);
}

}  // namespace Dravo::Sim
