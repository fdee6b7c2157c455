#include "view/land/Pits.h"

#include <algorithm>

#include "sim/content/BiomeDef.h"
#include "sim/world/FloorMap.h"
#include "sim/world/Terrain.h"
#include "sim/world/WorldState.h"
#include "view/land/Orders.h"
#include "view/land/Pixels.h"

namespace Dravo::View {

namespace {

constexpr int Size = 32, Margin = 10;  // pixels

struct Earth {
  Rgb lip, wall, deep;
};
constexpr Rgb Bottom{0.028f, 0.018f, 0.024f}, Stain{0.07f, 0.04f, 0.03f};
constexpr float Bands[] = {1, 0.74f, 0.5f, 0.31f, 0.17f, 0.08f};  // of the far wall, from the top down

Earth EarthOf(Biome biome) {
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

}  // namespace

Pits::Hole Pits::Paint(const WorldState& world, std::vector<int> tiles) {
  const int width = world.map->w;
  int x0 = width, x1 = 0, y0 = world.map->h, y1 = 0;
  for (const int key : tiles) {
    x0 = std::min(x0, key % width);
    x1 = std::max(x1, key % width);
    y0 = std::min(y0, key / width);
    y1 = std::max(y1, key / width);
  }
  const int w = Size * (x1 - x0 + 1) + 2 * Margin, h = Size * (y1 - y0 + 1) + 2 * Margin, m = 17 * y0 + 31 * x0;
  const Earth earth = EarthOf(world.CurBiome().biome);

  // The opening: the tiles with their corners rounded off and a rim that wobbles.
  std::vector<uint8_t> grid(size_t(w * h));
  for (const int key : tiles) {
    for (int i = 0; i < Size * Size; i++) {
      const int x = (key % width - x0) * Size + Margin + i % Size, y = (key / width - y0) * Size + Margin + i / Size;
      grid[size_t(y * w + x)] = 1;
    }
  }
  const std::vector<float> depth = DistanceField(grid, w, h, false);
  for (size_t i = 0; i < grid.size(); i++) grid[i] = depth[i] >= 12;
  const std::vector<float> core = DistanceField(grid, w, h, true);
  for (int i = 0; i < w * h; i++) {
    const int x = i % w, y = i / w;
    const float wobble = 1.1f * std::sin(0.23f * float(x) + float(m)) +
                         1.1f * std::sin(0.29f * float(y) + 0.07f * float(x) + 2 * float(m)) +
                         2 * (Grain(x / 2, y / 2, m) - 0.5f);
    grid[size_t(i)] = core[size_t(i)] <= 11.5f + wobble;
  }
  const std::vector<float> around = DistanceField(grid, w, h, true);
  const auto open = [&](int x, int y) { return x >= 0 && x < w && y >= 0 && y < h && grid[size_t(y * w + x)]; };

  std::vector<Engine::Rgba> pixels(size_t(w * h));
  for (int x = 0; x < w; x++) {
    const float shift = 1.6f * std::sin(0.31f * float(x) + float(m)) + 3 * (Grain(x / 3, 0, m) - 0.5f);
    int below = 0;  // open pixels since the edge above
    for (int y = h - 1; y >= 0; y--) {
      Engine::Rgba& out = pixels[size_t(y * w + x)];
      if (!open(x, y)) {
        below = 0;
        const float a = around[size_t(y * w + x)];
        if (a > 7) continue;
        if (a <= 2.1f && (open(x, y + 1) || open(x, y + 2))) {
          out = Bytes(earth.lip, 1);
        } else if (a <= 2.1f) {
          out = Bytes(Mix(earth.deep, earth.wall, 0.5f * Grain(x / 2, y / 2, m + 5)), 0.92f);
        } else {
          out = Bytes(Stain, 0.34f * (1 - (a - 2) / 5) * (Grain(x, y, m + 9) >= 0.85f ? 0.4f : 1));
        }
        continue;
      }
      below++;
      float side = 99, sideLight = 0.62f;
      for (int k = 1; k <= 8 && side > 8; k++) {
        if (!open(x - k, y)) {
          side = float(k);
          sideLight = 0.4f;
        } else if (!open(x + k, y)) {
          side = float(k);
        }
      }
      Rgb c = Bottom;
      if (below <= 40) {
        const float z = shift + float(below), step = z - 8 * std::floor(z / 8);
        const int band = Clamp(int(z / 8), 0, 5);
        float light = Bands[band];
        light *= int(z / 8) >= 1 && step < 1.2f ? 1.28f : step > 6.6f ? 0.7f : 1;
        if (Grain(x / 2, 7 * band, m + 3) < 0.12f) light *= 0.68f;
        light *= 0.92f + 0.16f * Grain(x, y, m + 4);
        c = earth.wall * light;
        c.g *= 1 - 0.02f * float(band);
        c.b *= 1 + 0.05f * float(band);
        if (below == 1) c = earth.deep;
        if (below > 30) c = Mix(c, Bottom, Clamp01(float(below - 30) / 10));
      }
      if (side <= 8) {
        const float light = (0.85f + 0.3f * Grain(x / 2, y / 3, m + 6)) * (1 - side / 9) * sideLight *
                            Clamp01(1.15f - float(below) / 120);
        const Rgb wall = earth.wall * light;
        c = {std::max(c.r, wall.r), std::max(c.g, wall.g), std::max(c.b, wall.b)};
        if (side == 1) c = earth.deep * 0.8f;
      }
      out = Bytes(c, 1);
    }
  }

  Hole hole;
  hole.tiles = std::move(tiles);
  hole.texture = std::make_unique<Engine::Texture>(w, h);
  hole.texture->Upload(pixels);
  hole.sprite = Engine::MakeSprite(*hole.texture, {0, 0}, Size);
  hole.at = Vec2{float(x0), float(y0)} - Vec2{1, 1} * (float(Margin) / Size);
  return hole;
}

bool Pits::Update(const WorldState& w) {
  if (map == w.map->serial && shown == w.terrain->pits.Keys()) return false;
  if (map != w.map->serial) holes.clear();
  map = w.map->serial;
  shown = w.terrain->pits.Keys();

  std::vector<Hole> old = std::move(holes);
  holes.clear();
  std::vector<uint8_t> left(w.map->tiles.size());
  for (const int key : w.terrain->pits.Keys()) left[size_t(key)] = 1;
  for (const int start : w.terrain->pits.Keys()) {
    if (!left[size_t(start)]) continue;
    std::vector<int> tiles{start};
    left[size_t(start)] = 0;
    for (size_t i = 0; i < tiles.size(); i++) {
      for (const int step : {1, -1, w.map->w, -w.map->w}) {
        const int key = tiles[i] + step;
        if (key < 0 || key >= int(left.size()) || !left[size_t(key)]) continue;
        left[size_t(key)] = 0;
        tiles.push_back(key);
      }
    }
    std::sort(tiles.begin(), tiles.end());
    const auto same = std::find_if(old.begin(), old.end(), [&](const Hole& h) { return h.tiles == tiles; });
    if (same != old.end()) {
      holes.push_back(std::move(*same));
      old.erase(same);
    } else {
      holes.push_back(Paint(w, std::move(tiles)));
    }
  }
  return true;
}

void Pits::Draw(Engine::Scene& scene, const Engine::Rect& seen) const {
  for (const Hole& hole : holes) {
    if (!seen.Touches({hole.at.x, hole.at.y, hole.sprite.w / Size, hole.sprite.h / Size})) continue;
    SpriteItem item;
    item.sprite = &hole.sprite;
    item.pos = hole.at;
    item.order = PitOrder;
    scene.Draw(item);
  }
}

}  // namespace Dravo::View
