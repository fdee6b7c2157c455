#include <algorithm>
#include <cmath>
#include <utility>

#include "sim/town/Town.h"
#include "sim/world/FloorMap.h"
#include "sim/world/Prop.h"
#include "sim/world/RunState.h"
#include "sim/world/WorldState.h"
#include "view/land/Ground.h"
#include "view/land/Pixels.h"

// Where the sun does not reach.
namespace Dravo::View {

namespace {

constexpr float MostOcclusion = 0.2f, OcclusionSteps = 7;  // what walls nearby take of the light
constexpr float DarkestNearWalls = 12;                     // of the 25 tiles around: more walls change nothing

// A house as the evening sun sees it, from the foot of its front and in the measures of its picture, so that its shade
// begins at the corner of the roof that one sees. Homes have no name.
struct House {
  std::string_view id;
  float half, deep, eaves;
  struct {
    Vec2 at;
    float half, height, tip = 0;
  } tower{};  // a chimney, or the church's steeple
  // Half its width and its height where the roof bends, and at the ridge. None behind a false front.
  Vec2 gable[2]{};
};
constexpr House Houses[] = {
    {Town::House::Stable, 5.4f, 8.6f, 4, {}, {{3.6f, 6.8f}, {0, 8}}},
    {Town::House::Bank, 4.8f, 5.5f, 5.5f, {{3.3f, 4.5f}, 0.4f, 10}},
    {Town::House::Store, 4.9f, 6.4f, 6.4f},
    {Town::House::Gunsmith, 3.8f, 6, 6, {{3.8f, 3}, 0.45f, 8}},
    {Town::House::Saloon, 5.1f, 7.4f, 7.4f, {{3.7f, 5.5f}, 0.4f, 12}},
    {Town::House::Sheriff, 4.1f, 5.7f, 5.7f},
    {Town::House::Doctor, 3.8f, 6.3f, 3.8f, {{2.6f, 3}, 0.32f, 8}, {{3.8f, 3.8f}, {0, 6.4f}}},
    {Town::House::Church, 4.3f, 8, 3, {{0, 1}, 0.9f, 9, 15}, {{4.3f, 3}, {0, 8}}},
    {{}, 2.2f, 4, 2.6f},
};
constexpr float HouseReach = 0.5f;  // of a house's shade for each unit of height

// The corners round a set of points, against the clock.
std::vector<Vec2> Hull(std::vector<Vec2> points) {
  std::sort(points.begin(), points.end(), [](Vec2 a, Vec2 b) { return a.x < b.x || (a.x == b.x && a.y < b.y); });
  std::vector<Vec2> hull;
  for (int pass = 0; pass < 2; pass++) {
    const size_t start = hull.size();
    for (const Vec2 p : points) {
      while (hull.size() >= start + 2) {
        const Vec2 last = hull.back(), along = last - hull[hull.size() - 2], on = p - last;
        if (along.x * on.y - along.y * on.x > 0) break;
        hull.pop_back();
      }
      hull.push_back(p);
    }
    hull.pop_back();  // the first of the other half
    std::reverse(points.begin(), points.end());
  }
  return hull;
}

}  // namespace

Sun Ground::SunOf(Biome biome, bool town) {
  const auto sun = [](float x, float y, float length, float dark) { return Sun{Normalized({x, y}), length, dark}; };
  if (town) return sun(0.9f, -0.42f, 1.15f, 0.44f);
  switch (biome) {
    case Biome::Desert:
      return sun(0.72f, -0.7f, 0.8f, 0.34f);
    case Biome::Town:
      return sun(0.8f, -0.6f, 0.95f, 0.36f);
    case Biome::Forest:
      return sun(0.7f, -0.7f, 0.7f, 0.26f);
    case Biome::Plantation:
      return sun(0.88f, -0.48f, 1.2f, 0.36f);
    case Biome::City:
      return sun(0.7f, -0.7f, 0.8f, 0.3f);
    case Biome::Mine:
      return sun(0.6f, -0.8f, 0.55f, 0.3f);
    case Biome::Canyon:
      return sun(0.85f, -0.52f, 1.3f, 0.4f);
    case Biome::Bayou:
      return sun(0.75f, -0.66f, 0.75f, 0.26f);
    case Biome::Fort:
      return sun(0.75f, -0.66f, 0.9f, 0.36f);
  }
  return {};
}

// How many walls are around each tile, and whether one of them or a house can shade it. Shade comes from the left and
// from above, as far as a wall throws it.
void Ground::FindShadedTiles() {
  const FloorMap& map = *w->map;
  const int nx = CeilInt(std::abs(sun.dir.x * WallHeight * sun.length)) + 1;
  const int ny = CeilInt(std::abs(sun.dir.y * WallHeight * sun.length)) + 1;
  mayBeShaded.assign(map.tiles.size(), 0);
  nearWalls.assign(map.tiles.size(), 0);
  for (int y = 0; y < map.h; y++) {
    for (int x = 0; x < map.w; x++) {
      if (VisibleTile(x, y) != Tile::Floor) continue;
      for (int i = 0; i < 25; i++)
        nearWalls[size_t(map.Key(x, y))] += VisibleTile(x - 2 + i % 5, y - 2 + i / 5) != Tile::Floor;
      uint8_t& shaded = mayBeShaded[size_t(map.Key(x, y))];
      for (int i = 0; i < (nx + 1) * (ny + 1) && !shaded; i++) {
        const Tile tile = VisibleTile(x - i % (nx + 1), y + i / (nx + 1));
        shaded = tile == Tile::Wall || tile == Tile::Cracked;
      }
    }
  }
  houseShades.clear();
  for (const Prop* p : w->props) {
    const bool home = p->role == Prop::HomeFront;
    const Vec2 foot{p->pos.x, p->pos.y - p->half.y};
    if (home || p->role == Prop::HouseFront) AddHouseShade(home ? "" : p->house, foot);
  }
}

void Ground::AddHouseShade(std::string_view id, Vec2 foot) {
  const auto house = std::find_if(std::begin(Houses), std::end(Houses), [id](const House& h) { return h.id == id; });
  if (house == std::end(Houses)) return;
  std::vector<Vec2> points;
  const auto pair = [&](Vec2 at, float half, float height) {
    for (const float side : {-half, half})
      points.push_back(foot + at + Vec2{side, 0} + sun.dir * (HouseReach * height));
  };
  for (const float y : {0.f, house->deep}) {
    for (const float height : {0.f, house->eaves}) pair({0, y}, house->half, height);
    for (const Vec2 bend : house->gable) pair({0, y}, bend.x, bend.y);
  }
  AddShade(std::exchange(points, {}));
  const auto& tower = house->tower;
  if (tower.half == 0) return;
  for (const float y : {-tower.half, tower.half}) {
    for (const float height : {0.f, tower.height}) pair(tower.at + Up * y, tower.half, height);
  }
  pair(tower.at, 0, std::max(tower.height, tower.tip));
  AddShade(points);
}

void Ground::AddShade(const std::vector<Vec2>& points) {
  Vec2 low = points[0], high = low;
  for (const Vec2 p : points) {
    low = {std::min(low.x, p.x), std::min(low.y, p.y)};
    high = {std::max(high.x, p.x), std::max(high.y, p.y)};
  }
  houseShades.push_back({Hull(points), {low.x, low.y, high.x - low.x, high.y - low.y}});
  for (int y = FloorInt(low.y); y <= FloorInt(high.y); y++) {
    for (int x = FloorInt(low.x); x <= FloorInt(high.x); x++) {
      if (w->map->Inside(x, y) && VisibleTile(x, y) == Tile::Floor) mayBeShaded[size_t(w->map->Key(x, y))] = true;
    }
  }
}

bool Ground::InHouseShade(Vec2 at) const {
  if (houseShades.empty()) return false;
  // The ground is uneven, and so is the edge of what falls on it.
  const Vec2 p =
      at + Vec2{SoftNoise(2.2f * at.x, 3 * at.y) - 0.5f, SoftNoise(3 * at.x, 2.2f * at.y + 9) - 0.5f} * 0.11f;
  const auto covers = [p](const HouseShade& b) {
    if (!b.bounds.Contains(p)) return false;
    for (size_t i = 0; i < b.corners.size(); i++) {
      const Vec2 from = b.corners[i], along = b.corners[(i + 1) % b.corners.size()] - from, off = p - from;
      if (along.x * off.y < along.y * off.x) return false;
    }
    return true;
  };
  return std::any_of(houseShades.begin(), houseShades.end(), covers);
}

float Ground::AmbientLight(Vec2 p) const {
  if (w->run.town) return 1;
  const int x = FloorInt(p.x - 0.5f), y = FloorInt(p.y - 0.5f);
  const float u = p.x - 0.5f - float(x), v = p.y - 0.5f - float(y);
  // A tile of a wall counts like the floor before it.
  const auto at = [&](int tx, int ty, float otherwise) {
    return VisibleTile(tx, ty) == Tile::Floor ? float(nearWalls[size_t(w->map->Key(tx, ty))]) : otherwise;
  };
  const float own = at(FloorInt(p.x), FloorInt(p.y), DarkestNearWalls);
  const float low = at(x, y, own) * (1 - u) + at(x + 1, y, own) * u;
  const float high = at(x, y + 1, own) * (1 - u) + at(x + 1, y + 1, own) * u;
  const float occluded = std::min(1.f, (low * (1 - v) + high * v) / DarkestNearWalls);
  const float grain = Grain(int(16 * p.x), int(16 * p.y), 13);
  return 1 - MostOcclusion * std::floor(OcclusionSteps * occluded + grain) / OcclusionSteps;
}

float Ground::ShadeAt(Vec2 p) const {
  const Int2 tile = CellOf(p);
  if (!w->map->Inside(tile.x, tile.y)) return 0;
  if (w->run.town) return InHouseShade(p);
  const int x = int(ShadeCells * (p.x - float(tile.x))), y = int(ShadeCells * (p.y - float(tile.y)));
  return float(shade[size_t(w->map->Key(tile.x, tile.y))][size_t(y * ShadeCells + x)]) / 255;
}

}  // namespace Dravo::View
