/*
 * Turns the map's pit tiles into painted pictures, one for each connected group, and draws those
 * in view. Update compares the tiles with those it painted last and returns at once if nothing has
 * changed; otherwise it groups them again, keeps the pictures of unchanged groups and has Paint
 * make the rest. Paint marks the tiles in a pixel mask, rounds that off and colours each column
 * from the top down as rim or wall. Draw only reads what Update left, so Update has to run first.
 */
#include "view/land/Pits.h"

#include <algorithm>

#include "sim/content/BiomeDef.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Terrain.h"
#include "sim/state/WorldState.h"
#include "view/land/Orders.h"
#include "view/land/Pixels.h"

namespace Dravo::View {

namespace {

// The rounded outline can swell about 3 pixels past the tiles and the stains reach 7 further,
// which just fits. The blank border also gives RoundOff unmarked pixels to measure from, as the
// distances ignore the picture's edge.
constexpr int Margin = 10;     // pixels; the margin is for the rim
constexpr int RoundedBy = 12;  // pixels: corners of the tiles

struct EarthColors {
  Rgb lip, wall, deep;
};
constexpr Rgb Bottom{0.028f, 0.018f, 0.024f}, Stain{0.07f, 0.04f, 0.03f};
constexpr float TerraceLight[] = {1, 0.74f, 0.5f, 0.31f, 0.17f, 0.08f};  // of the far wall, from the top down
constexpr int TerraceHeight = 8, FarWallHeight = 40;                     // pixels

EarthColors EarthOf(Biome biome) {
  switch (biome) {
    case Biome::Mine:
      return {{0.64f, 0.61f, 0.68f}, {0.42f, 0.39f, 0.45f}, {0.13f, 0.12f, 0.15f}};
    case Biome::Canyon:
      return {{0.93f, 0.6f, 0.38f}, {0.62f, 0.3f, 0.18f}, {0.3f, 0.13f, 0.09f}};
    case Biome::Fort:
      return {{0.75f, 0.58f, 0.38f}, {0.47f, 0.33f, 0.21f}, {0.2f, 0.13f, 0.08f}};
    default:
      return {{0.8f, 0.64f, 0.44f}, {0.5f, 0.36f, 0.24f}, {0.22f, 0.15f, 0.1f}};
  }
}

// The pixels of a hole: its tiles with their corners rounded off and a rim that wobbles.
struct Opening {
  int w, h, seed;
  std::vector<uint8_t> pixels;

  // Pixels outside the picture count as ground, so callers may look past its edges unchecked.
  bool Has(int x, int y) const { return x >= 0 && x < w && y >= 0 && y < h && pixels[size_t(y * w + x)]; }
};

// Shrinks the hole to a core of pixels at least 12 from the edge, then grows the core by about as
// much. Growing cannot reach back into the outer corners, which leaves them round.
void RoundOff(Opening& hole) {
  const int w = hole.w, h = hole.h, seed = hole.seed;
  const std::vector<float> depth = DistanceToUnmarked(hole.pixels, w, h);
  for (size_t i = 0; i < depth.size(); i++) hole.pixels[i] = depth[i] >= RoundedBy;
  const std::vector<float> toCore = DistanceToMarked(hole.pixels, w, h);
  for (int i = 0; i < w * h; i++) {
    const int x = i % w, y = i / w;
    // Lies within about 3.2 of zero, so the core grows by 8.3 to 14.7 pixels. The waves bend the
    // edge slowly; the grain, shared by blocks of 2 x 2 pixels, roughens it.
    const float wobble = 1.1f * std::sin(0.23f * float(x) + float(seed)) +
                         1.1f * std::sin(0.29f * float(y) + 0.07f * float(x) + 2 * float(seed)) +
                         2 * (Grain(x / 2, y / 2, seed) - 0.5f);
    hole.pixels[size_t(i)] = toCore[size_t(i)] <= RoundedBy - 0.5f + wobble;
  }
}

// The ground beside a hole, `distance` pixels from its edge: a lit lip behind the hole, and stained ground around it.
Engine::Rgba RimColor(const Opening& hole, const EarthColors& earth, int x, int y, float distance) {
  constexpr float lip = 2.1f, stained = 7;
  if (distance > stained) return {};
  if (distance > lip) {
    const float grain = Grain(x, y, hole.seed + 9) >= 0.85f ? 0.4f : 1;
    // The stain fades to nothing at 7 pixels, so it has no hard outer edge: at 4.5 pixels its
    // alpha is 0.17, or 0.07 on the sparse faint grains.
    return Bytes(Stain, 0.34f * (1 - (distance - 2) / 5) * grain);
  }
  // Rows count upwards, so a hole one or two rows higher means that this pixel lies along the
  // hole's lower edge. Only there is the lip lit; the other sides get a darker mix.
  if (hole.Has(x, y + 1) || hole.Has(x, y + 2)) return Bytes(earth.lip, 1);
  return Bytes(Mix(earth.deep, earth.wall, 0.5f * Grain(x / 2, y / 2, hole.seed + 5)), 0.92f);
}

// The far wall of a hole, in terraces. `below` counts the pixels from its upper edge down.
Rgb FarWallColor(const EarthColors& earth, int x, int y, int below, int seed) {
  if (below > FarWallHeight) return Bottom;
  const float wobble = 1.6f * std::sin(0.31f * float(x) + float(seed)) + 3 * (Grain(x / 3, 0, seed) - 0.5f);
  // The wobble shifts the steps up or down from column to column. Near the top it can make the
  // depth negative, hence floor here and the clamp below. A depth of 20 is terrace 2, 4 pixels in.
  const float depth = wobble + float(below), inTerrace = depth - TerraceHeight * std::floor(depth / TerraceHeight);
  const int terrace = Clamp(int(depth / TerraceHeight), 0, int(std::size(TerraceLight)) - 1);
  float light = TerraceLight[terrace];
  // Each terrace but the first begins with a bright ledge, and each ends in a dark line: at depth
  // 16.5 the light is 0.5 * 1.28 = 0.64.
  light *= int(depth / TerraceHeight) >= 1 && inTerrace < 1.2f ? 1.28f : inTerrace > 6.6f ? 0.7f : 1;
  // The grain does not depend on y, so a strip two pixels wide darkens over the whole height of a
  // terrace, like a crack.
  if (Grain(x / 2, 7 * terrace, seed + 3) < 0.12f) light *= 0.68f;
  light *= 0.92f + 0.16f * Grain(x, y, seed + 4);
  Rgb c = earth.wall * light;
  c.g *= 1 - 0.02f * float(terrace);
  c.b *= 1 + 0.05f * float(terrace);
  if (below == 1) c = earth.deep;
  // Blends into the bottom over the last 10 rows, half at 35 and fully at 40, so that no seam
  // shows where the wall ends.
  return below > 30 ? Mix(c, Bottom, Clamp01(float(below - 30) / 10)) : c;
}

// The walls to both sides are seen from above, as a narrow strip along the edge.
void AddSideWall(Rgb& c, const Opening& hole, const EarthColors& earth, int x, int y, int below) {
  // Looks left and right at once for the nearer edge and gives up beyond 8 pixels. The strip can
  // only lighten the far wall, channel by channel, except for the dark line right at the edge.
  constexpr int width = 8;
  int in = 1;  // pixels from the edge
  while (in <= width && hole.Has(x - in, y) && hole.Has(x + in, y)) in++;
  if (in > width) return;
  // If the left side is still open, the edge found is the right one, and that wall gets more
  // light.
  const float sideLight = hole.Has(x - in, y) ? 0.62f : 0.4f;
  const float light = (0.85f + 0.3f * Grain(x / 2, y / 3, hole.seed + 6)) * (1 - float(in) / (width + 1)) * sideLight *
                      Clamp01(1.15f - float(below) / 120);
  const Rgb wall = earth.wall * light;
  c = {std::max(c.r, wall.r), std::max(c.g, wall.g), std::max(c.b, wall.b)};
  if (in == 1) c = earth.deep * 0.8f;
}

}  // namespace

// Needs at least one tile, since the bounds start inside out. A key is y * map width + x.
Pits::Hole Pits::Paint(const WorldState& world, std::vector<int> tiles) {
  const int mapWidth = world.map->w;
  int x0 = mapWidth, x1 = 0, y0 = world.map->h, y1 = 0;
  for (const int key : tiles) {
    x0 = std::min(x0, key % mapWidth);
    x1 = std::max(x1, key % mapWidth);
    y0 = std::min(y0, key / mapWidth);
    y1 = std::max(y1, key / mapWidth);
  }
  const int w = TilePixels * (x1 - x0 + 1) + 2 * Margin, h = TilePixels * (y1 - y0 + 1) + 2 * Margin;
  // The seed comes from the group's lower left corner, so the same group gets the same outline and
  // grain whenever it is painted.
  Opening opening{w, h, 17 * y0 + 31 * x0, std::vector<uint8_t>(size_t(w * h))};
  for (const int key : tiles) {
    const int left = (key % mapWidth - x0) * TilePixels + Margin, low = (key / mapWidth - y0) * TilePixels + Margin;
    for (int row = low; row < low + TilePixels; row++)
      std::fill_n(&opening.pixels[size_t(row * w + left)], TilePixels, 1);
  }
  RoundOff(opening);

  const EarthColors earth = EarthOf(world.CurBiome().biome);
  const std::vector<float> toOpening = DistanceToMarked(opening.pixels, w, h);
  std::vector<Engine::Rgba> pixels(size_t(w * h));
  for (int x = 0; x < w; x++) {
    int below = 0;  // pixels of the hole since the edge above
    // Goes from the top down because the wall's shading depends on how far the edge above is.
    // Ground in between starts the count afresh.
    for (int y = h - 1; y >= 0; y--) {
      const size_t i = size_t(y * w + x);
      if (!opening.Has(x, y)) {
        below = 0;
        pixels[i] = RimColor(opening, earth, x, y, toOpening[i]);
        continue;
      }
      below++;
      Rgb c = FarWallColor(earth, x, y, below, opening.seed);
      AddSideWall(c, opening, earth, x, y, below);
      pixels[i] = Bytes(c, 1);
    }
  }

  Hole hole;
  hole.tiles = std::move(tiles);
  hole.texture = std::make_unique<Engine::Texture>(w, h);
  hole.texture->Upload(pixels);
  hole.sprite = Engine::MakeSprite(*hole.texture, {0, 0}, TilePixels);
  hole.at = Vec2{float(x0), float(y0)} - Vec2{1, 1} * (float(Margin) / TilePixels);
  return hole;
}

void Pits::Update(const WorldState& w) {
  if (map == w.map->serial && paintedTiles == w.terrain->pits.Keys()) return;
  // Keys alone do not tell maps apart: a hole kept from another map could match here and show the
  // wrong earth.
  if (map != w.map->serial) holes.clear();
  map = w.map->serial;
  paintedTiles = w.terrain->pits.Keys();

  std::vector<Hole> old = std::move(holes);
  holes.clear();
  std::vector<uint8_t> left(w.map->tiles.size());
  for (const int key : w.terrain->pits.Keys()) left[size_t(key)] = 1;
  for (const int start : w.terrain->pits.Keys()) {
    if (!left[size_t(start)]) continue;
    std::vector<int> tiles{start};
    left[size_t(start)] = 0;
    // The list grows while it is walked, hence the index. Clearing the mark as a tile is added
    // keeps it from being added twice.
    for (size_t i = 0; i < tiles.size(); i++) {
      for (const int step : {1, -1, w.map->w, -w.map->w}) {
        const int key = tiles[i] + step;
        if (key < 0 || key >= int(left.size()) || !left[size_t(key)]) continue;
        left[size_t(key)] = 0;
        tiles.push_back(key);
      }
    }
    std::sort(tiles.begin(), tiles.end());
    // Joining two groups gives a list that matches neither, so one new hole is painted and both
    // old ones go with `old`.
    const auto same = std::find_if(old.begin(), old.end(), [&](const Hole& h) { return h.tiles == tiles; });
    if (same != old.end()) {
      holes.push_back(std::move(*same));
      old.erase(same);
    } else {
      holes.push_back(Paint(w, std::move(tiles)));
    }
  }
}

void Pits::Draw(Engine::Scene& scene, const Engine::Rect& view) const {
  for (const Hole& hole : holes) {
    // The sprite's size is in pixels, the view and the position in tiles.
    if (!view.Touches({hole.at.x, hole.at.y, hole.sprite.w / TilePixels, hole.sprite.h / TilePixels})) continue;
    SpriteItem item;
    item.sprite = &hole.sprite;
    item.pos = hole.at;
    item.order = PitOrder;
    scene.Draw(item);
  }
}

}  // namespace Dravo::View
