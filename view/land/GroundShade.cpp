/*
 * Finds how much light walls and houses leave to the floor. FindShadedTiles fills the grids by
 * tile and half tile that the point queries read, and needs the sun and the storeys to be set
 * before. HouseShade and AmbientLight then work out single points without changing anything.
 * ShadeAt uses the house heights in town, and elsewhere the shade that was stored when the chunks
 * were painted.
 */
#include <algorithm>
#include <cmath>

#include "sim/content/Town.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Prop.h"
#include "sim/state/RunState.h"
#include "sim/state/WorldState.h"
#include "view/land/Ground.h"
#include "view/land/Pixels.h"

// Where the sun does not reach.
namespace Dravo::View {

namespace {

constexpr float MostOcclusion = 0.2f, OcclusionSteps = 7;  // what walls nearby take of the light
constexpr float DarkestNearWalls = 12;                     // of the 25 tiles around: more walls change nothing

// How high the houses in town are for the shade that they throw, in units.
constexpr float FrontHeight = 3.7f, HomeHeight = 2.7f;
constexpr float SoftEdge = 0.45f;  // units over which that shade ends

}  // namespace

Sun Ground::SunOf(Biome biome, bool town) {
  // The direction is brought to length 1, so that the length alone decides how far a shadow falls.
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
// from above, as far as the highest of them throws it.
void Ground::FindShadedTiles() {
  const FloorMap& map = *w->map;
  MeasureHouses();
  const float reach = sun.length * (w->run.town ? FrontHeight : WallHeight);
  // In town the reach is 1.15 * 3.7 = 4.26 units, of which 3.86 go across and 1.80 down. Rounded
  // up with one to spare, that makes 5 and 3 tiles.
  const int nx = CeilInt(std::abs(sun.dir.x * reach)) + 1, ny = CeilInt(std::abs(sun.dir.y * reach)) + 1;
  mayBeShaded.assign(map.tiles.size(), 0);
  nearWalls.assign(map.tiles.size(), 0);
  for (int y = 0; y < map.h; y++) {
    for (int x = 0; x < map.w; x++) {
      if (VisibleTile(x, y) != Tile::Floor) continue;
      for (int i = 0; i < 25; i++)
        nearWalls[size_t(map.Key(x, y))] += VisibleTile(x - 2 + i % 5, y - 2 + i / 5) != Tile::Floor;
      uint8_t& shaded = mayBeShaded[size_t(map.Key(x, y))];
      // Begins at the tile itself and stops at the first hit. Looking left and up is enough
      // because SunOf gives directions with positive x and negative y; any other sun would need
      // another search.
      for (int i = 0; i < (nx + 1) * (ny + 1) && !shaded; i++) {
        const Int2 at{x - i % (nx + 1), y + i / (nx + 1)};
        const Tile tile = VisibleTile(at.x, at.y);
        shaded = tile == Tile::Wall || tile == Tile::Cracked || HasHouse(at);
      }
    }
  }
}

void Ground::MeasureHouses() {
  const FloorMap& map = *w->map;
  // Four half-tile cells for each tile, and none outside the town, so readers must check for the
  // town first.
  houseHeights.assign(w->run.town ? 4 * map.tiles.size() : 0, 0);
  for (const Prop* p : w->props) {
    const bool home = p->role == Prop::HomeFront;
    if (!home && p->role != Prop::HouseFront) continue;
    // A home has a fixed width of 4 units; other fronts are narrowed at both sides.
    const float half = home ? 2 : p->half.x - (p->house == Town::House::Doctor ? 0.9f : 0.45f);
    const float foot = p->pos.y - p->half.y, depth = home ? 3 : 2 * p->half.y - 1.7f;
    // In half tiles: a home at x = 10 covers the cells 16 to 23. The clamps keep houses at the
    // edge inside the grid.
    const int left = std::max(0, RoundEven(2 * (p->pos.x - half))), low = std::max(0, RoundEven(2 * (foot + 0.5f)));
    const int right = std::min(2 * map.w, RoundEven(2 * (p->pos.x + half)));
    const int high = std::min(2 * map.h, RoundEven(2 * (foot + depth)));
    for (int y = low; y < high; y++) {
      for (int x = left; x < right; x++) {
        float& height = houseHeights[size_t(y * 2 * map.w + x)];
        height = std::max(height, home ? HomeHeight : FrontHeight);
      }
    }
  }
}

bool Ground::HasHouse(Int2 tile) const {
  if (!w->run.town || !w->map->Inside(tile.x, tile.y)) return false;
  // Rows are 2 * w cells long. On a map 50 wide, tile (3, 2) starts at 4 * 2 * 50 + 6 = 406, which
  // is row 4, cell 6.
  const float* corner = &houseHeights[size_t(4 * tile.y * w->map->w + 2 * tile.x)];
  const int above = 2 * w->map->w;
  return corner[0] > 0 || corner[1] > 0 || corner[above] > 0 || corner[above + 1] > 0;
}

float Ground::HouseShade(Vec2 p) const {
  const int width = 2 * w->map->w, height = 2 * w->map->h;
  float most = 0;
  // Walks from the point towards the sun in steps of 0.14 units and gives up early once the shade
  // is above 0.9.
  for (float far = 0.07f; far < sun.length * FrontHeight && most <= 0.9f; far += 0.14f) {
    const Int2 cell = CellOf(p - sun.dir * far, 0.5f);
    if (cell.x < 0 || cell.y < 0 || cell.x >= width || cell.y >= height) break;
    const float reach = sun.length * houseHeights[size_t(cell.y * width + cell.x)];
    // For a front with a reach of 4.26, a point 2.03 units away gets 1 - 0.5 * 2.03 / 4.26 = 0.76.
    // The last 0.45 units fade to nothing.
    if (reach > far) most = std::max(most, std::min(1.f, (reach - far) / SoftEdge) * (1 - 0.5f * far / reach));
  }
  return most;
}

float Ground::AmbientLight(Vec2 p) const {
  if (w->run.town) return 1;
  // Blends the four nearest tile centres: p.x = 3.2 gives x = 2 and u = 0.7, so tile 3 counts for
  // 70 percent.
  const int x = FloorInt(p.x - 0.5f), y = FloorInt(p.y - 0.5f);
  const float u = p.x - 0.5f - float(x), v = p.y - 0.5f - float(y);
  // A wall has no number of its own: it counts like the floor in front of it.
  const auto at = [&](int tx, int ty, float otherwise) {
    return VisibleTile(tx, ty) == Tile::Floor ? float(nearWalls[size_t(w->map->Key(tx, ty))]) : otherwise;
  };
  const float own = at(FloorInt(p.x), FloorInt(p.y), DarkestNearWalls);
  const float low = at(x, y, own) * (1 - u) + at(x + 1, y, own) * u;
  const float high = at(x, y + 1, own) * (1 - u) + at(x + 1, y + 1, own) * u;
  const float occluded = std::min(1.f, (low * (1 - v) + high * v) / DarkestNearWalls);
  const float grain = Grain(int(16 * p.x), int(16 * p.y), 13);
  // The light falls in seven steps, and the grain breaks up their borders. With occluded = 0.5, a
  // grain of 0.4 gives step 3 and 0.914, a grain of 0.6 step 4 and 0.886.
  return 1 - MostOcclusion * std::floor(OcclusionSteps * occluded + grain) / OcclusionSteps;
}

float Ground::ShadeAt(Vec2 p) const {
  const Int2 tile = CellOf(p);
  if (!w->map->Inside(tile.x, tile.y)) return 0;
  // The tile's flag saves the walk in HouseShade where no house can reach.
  if (w->run.town) return mayBeShaded[size_t(w->map->Key(tile.x, tile.y))] ? HouseShade(p) : 0;
  // A point at 0.3 across and 0.6 up its tile falls into cell (2, 4), entry 36.
  const int x = int(ShadeCells * (p.x - float(tile.x))), y = int(ShadeCells * (p.y - float(tile.y)));
  return float(shade[size_t(w->map->Key(tile.x, tile.y))][size_t(y * ShadeCells + x)]) / 255;
}

}  // namespace Dravo::View
