/*
 * Groups the water hazards of a floor into pools, paints each pool in four frames and draws it
 * with mirror images of what stands near it. Update compares the map and its water tiles with what
 * it painted last, and calls Paint for each connected group when they differ. Paint shapes a wavy
 * mask of wet pixels, measures how far every pixel is from the shore, and colours the frames by
 * that distance. Draw lays down a frame and a mask for each pool, and DrawMirrored adds flipped
 * sprites that show through that mask. Both use the pools left by the last Update.
 */
#include "view/land/Water.h"

#include <algorithm>
#include <set>

#include "sim/content/BiomeDef.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Hazard.h"
#include "sim/state/RunState.h"
#include "sim/state/WorldState.h"
#include "view/land/Orders.h"
#include "view/land/Pixels.h"

namespace Dravo::View {

namespace {

// With SoftGrain at most 1, the water ends no more than 9.5 pixels outside of the tiles, and the
// wet ground goes on for 4.5 more. That makes 14, so a change to the waves in ShapeShore or to the
// reach of ShoreColor needs a new margin.
constexpr int Margin = 14;  // pixels; the margin is for the shore
constexpr int FramesPerSecond = 4;
constexpr int MirrorOrder = WaterOrder + 7;
constexpr int LowestMirrored = -19999;  // below it lies what is flat on the ground
constexpr Rgb WetGround{0.06f, 0.05f, 0.05f};
constexpr float CoreInset = 11;  // pixels from the edge of the tiles to the middle, which is always wet

struct WaterColors {
  Rgb shallow, middle, deep, light;
};
WaterColors ColorsOf(Biome biome) {
  if (biome == Biome::Bayou)
    return {{0.2f, 0.44f, 0.38f}, {0.11f, 0.31f, 0.29f}, {0.07f, 0.22f, 0.22f}, {0.7f, 0.9f, 0.82f}};
  if (biome == Biome::Mine)
    return {{0.16f, 0.32f, 0.45f}, {0.09f, 0.2f, 0.33f}, {0.06f, 0.13f, 0.24f}, {0.62f, 0.8f, 0.95f}};
  return {{0.23f, 0.47f, 0.62f}, {0.12f, 0.31f, 0.5f}, {0.08f, 0.22f, 0.4f}, {0.82f, 0.94f, 1}};
}

// Blends the Grain of the four corners of a square of `cell` pixels, so neighbouring pixels get
// similar values. With a cell of 19, x = 40 lies in column 2, 2/19 of the way to column 3, and
// Smooth bends that share before the blend.
float SoftGrain(int x, int y, int cell, int seed) {
  const int i = FloorInt(float(x) / float(cell)), j = FloorInt(float(y) / float(cell));
  const float u = Smooth(float(x) / float(cell) - float(i)), v = Smooth(float(y) / float(cell) - float(j));
  const auto row = [&](int b) { return Grain(i, b, seed) + (Grain(i + 1, b, seed) - Grain(i, b, seed)) * u; };
  return row(j) + (row(j + 1) - row(j)) * v;
}

// Short bright streaks that drift a pixel each frame. 0 where there is none.
float Glint(int x, int y, int frame, int seed) {
  // Three rows of pixels share one row of streaks, shifted by 0 to 6 pixels, and each row is cut
  // into segments of 9. At x = 20, y = 7 and frame 0, the row is 2, k is 20 + 3 = 23, the segment
  // is 2 and the place in it is 5. As the frame is added to x, a streak moves to the left.
  const int row = y / 3, k = x + 5 * row % 7 + frame, segment = FloorInt(float(k) / 9), place = k - 9 * segment;
  uint32_t hash = uint32_t(seed) * 97 + uint32_t(row) * 374761393u + uint32_t(segment) * 668265263u;
  hash ^= hash >> 13;
  hash *= 1274126177u;
  hash ^= hash >> 16;
  // 4 to 7 pixels out of 9, so the streaks of neighbouring segments never touch.
  const int length = 4 + int((hash >> 4) & 3);
  // Two bits of the hash must both be 0, which leaves a streak in about one segment of four.
  if ((hash & 6) || place >= length) return 0;
  // The hash belongs to the segment and not to the frame, so a streak keeps its strength while it
  // drifts, except in the one frame of four in which it dims.
  return Clamp01(((hash & 0x300) ? 0.5f : 0.82f) * (int((hash >> 11) & 3) == frame ? 0.55f : 1));
}

// The pixels of a pool, and how far each is from the shore: within the water, and outside of it.
struct PoolShape {
  int w, h, seed;
  std::vector<uint8_t> wet;
  std::vector<float> inWater, onLand;

  // Outside of the picture all is dry, so neighbours may be asked for across its edge.
  bool Wet(int x, int y) const { return x >= 0 && y >= 0 && x < w && y < h && wet[size_t(y * w + x)]; }
};

// The shore of the tiles gives way to one that wanders in and out.
void ShapeShore(PoolShape& pool) {
  const int w = pool.w, h = pool.h, seed = pool.seed;
  const std::vector<float> depth = DistanceToUnmarked(pool.wet, w, h);
  // From here on `wet` marks the core alone. The loop below lets it grow back by about as much as
  // was cut, more in some places and less in others.
  for (size_t i = 0; i < depth.size(); i++) pool.wet[i] = depth[i] >= CoreInset;
  const std::vector<float> toCore = DistanceToMarked(pool.wet, w, h);
  for (int i = 0; i < w * h; i++) {
    const int x = i % w, y = i / w;
    const float waves = 15 * (SoftGrain(x, y, 19, seed) - 0.5f) + 5 * (SoftGrain(x, y, 7, seed + 3) - 0.5f);
    // The limit is 10.5 pixels from the core, give or take the waves. Should both grains be 0, the
    // waves are -10 and the limit is 0.5, which still keeps the core itself. The outermost pixels
    // stay dry, so the water is never cut off by the edge of the picture, and Overgrow counts on
    // that.
    pool.wet[size_t(i)] = x > 0 && y > 0 && x < w - 1 && y < h - 1 && toCore[size_t(i)] <= CoreInset - 0.5f + waves;
  }
  // Measured again, because the distances above were those of the square tiles and of the core.
  pool.inWater = DistanceToUnmarked(pool.wet, w, h), pool.onLand = DistanceToMarked(pool.wet, w, h);
}

// Wet ground around the water.
Engine::Rgba ShoreColor(const PoolShape& pool, int x, int y) {
  const float distance = pool.onLand[size_t(y * pool.w + x)];
  if (distance > 4.5f) return {};
  const float grain = Grain(x, y, pool.seed + 9) >= 0.9f ? 0.5f : 1;
  // Strongest next to the water, then fading to nothing at 4.5 pixels: at a distance of 3 the
  // strength is 0.3 * (1 - 0.5) = 0.15.
  return Bytes(WetGround, grain * (distance <= 1.5f ? 0.46f : 0.3f * (1 - (distance - 1.5f) / 3)));
}

Rgb WaterColor(const PoolShape& pool, const WaterColors& colors, int x, int y, int frame) {
  const int seed = pool.seed;
  const float shore = pool.inWater[size_t(y * pool.w + x)];
  // Blocks of two by two pixels are shifted a little, which makes the borders between the three
  // colours ragged.
  const float depth = shore + 2.4f * (Grain(x / 2, y / 2, seed + 4) - 0.5f);
  Rgb c = depth < 5 ? colors.shallow : depth < 11 ? colors.middle : colors.deep;
  // Rings 6 pixels apart that move towards the shore. Four frames of 1.5 make 6, one whole ring,
  // so the last frame leads back to the first without a jump. Another speed or number of frames
  // must keep this.
  const float ripple = std::fmod(1.5f * float(frame) + shore + 6 * SoftGrain(x, y, 23, seed + 6), 6.f);
  if (ripple < 1 && shore > 2.5f && shore < 13 && SoftGrain(x, y, 5, seed + 8) > 0.42f) c = Mix(c, colors.light, 0.2f);
  if (y % 3 == 1 && shore > 3.5f) c = Mix(c, colors.light, Glint(x, y, frame, seed));
  if (shore > 2.2f) return c;
  // The banks above and to the left throw their shade on the water. Along the other banks it catches the light.
  const bool bankAbove = y < pool.h - 2 && (!pool.Wet(x, y + 1) || !pool.Wet(x, y + 2));
  const bool bankLeft = x >= 2 && (!pool.Wet(x - 1, y) || !pool.Wet(x - 2, y));
  // Shade goes before light: in a narrow arm with banks on both sides, the pixel is dark.
  if (bankAbove || bankLeft) return colors.deep * (shore <= 1.2f ? 0.5f : 0.75f);
  return shore <= 1.2f ? Mix(colors.shallow, colors.light, 0.55f) : c;
}

// Reeds stand in groups along the banks, and lilies float further out. From the far bank to the near one: what stands
// nearer hides the rest.
void Overgrow(const PoolShape& pool, std::vector<Engine::Rgba>& pixels) {
  constexpr Rgb stalk{0.2f, 0.36f, 0.16f}, shade{0.08f, 0.18f, 0.1f}, mace{0.36f, 0.2f, 0.1f};
  constexpr Rgb leaf{0.25f, 0.47f, 0.2f}, leafLight{0.46f, 0.64f, 0.3f}, blossom{0.92f, 0.74f, 0.8f};
  const auto put = [&](int x, int y, Rgb c) {
    // There is no check of y against 0: the plants reach at most one row below a wet pixel, and
    // the lowest row is never wet.
    if (x >= 0 && x < pool.w && y < pool.h) pixels[size_t(y * pool.w + x)] = Bytes(c, 1);
  };
  constexpr int apart = 3;
  for (int y = pool.h - 1; y >= 0; y--) {
    // Each row starts one pixel further along than the one below it, up to three, so the plants do
    // not line up in columns.
    for (int x = y % apart; x < pool.w; x += apart) {
      if (!pool.Wet(x, y)) continue;
      const float shore = pool.inWater[size_t(y * pool.w + x)], group = SoftGrain(x, y, 23, pool.seed + 21);
      const float chance = Grain(x, y, pool.seed + 22), size = Grain(x, y, pool.seed + 23);
      if (shore < 5 && group < 0.4f && chance < 0.3f) {
        const int high = 6 + int(8 * size), lean = int(100 * size) % 3 - 1;
        for (int up = 0; up < high; up++) {
          const int at = x + lean * up / high;
          // The foot is dark, and reeds with a size above 0.5 carry a mace on their top four
          // pixels. A size of 0.6 gives a height of 6 + 4 = 10 and a mace on pixels 6 to 9.
          put(at, y + up, up < 2 ? shade : size > 0.5f && up > high - 5 ? mace : stalk);
          put(at + 1, y + up, shade);
        }
      } else if (shore > 7 && group > 0.56f && chance < 0.028f) {
        const int half = 2 + int(2.9f * size);
        for (int i = -half; i < half; i++) {  // each leaf has a cut on its right
          put(x + i, y, leaf);
          if (std::abs(i) < half) put(x + i, y + 1, i < 1 ? leafLight : leaf), put(x + i, y - 1, shade);
        }
        // The same number that let the lily grow decides on its blossom: 0.007 is a quarter of
        // 0.028, so about one in four blooms if Grain is evenly spread.
        if (chance < 0.007f) put(x - 1, y + 1, blossom), put(x, y + 1, blossom), put(x, y + 2, blossom);
      }
    }
  }
}

}  // namespace

// `tiles` must hold at least one tile, as the first one starts the search for the bounds.
Water::Pool Water::Paint(const WorldState& world, const std::vector<Int2>& tiles) {
  int x0 = tiles[0].x, x1 = x0, y0 = tiles[0].y, y1 = y0;
  for (const Int2 t : tiles) {
    x0 = std::min(x0, t.x);
    x1 = std::max(x1, t.x);
    y0 = std::min(y0, t.y);
    y1 = std::max(y1, t.y);
  }
  const int w = TilePixels * (x1 - x0 + 1) + 2 * Margin, h = TilePixels * (y1 - y0 + 1) + 2 * Margin;
  // Taken from the run and the lower left corner of the pool, so a pool that is painted again
  // looks the same. Unsigned sums may wrap round without harm.
  const int seed = int((uint32_t(world.run.seed) + uint32_t(31 * x0 + 17 * y0)) & 65535);
  PoolShape shape{w, h, seed, std::vector<uint8_t>(size_t(w * h)), {}, {}};
  for (const Int2 t : tiles) {
    const int left = (t.x - x0) * TilePixels + Margin, low = (t.y - y0) * TilePixels + Margin;
    for (int row = low; row < low + TilePixels; row++) std::fill_n(&shape.wet[size_t(row * w + left)], TilePixels, 1);
  }
  ShapeShore(shape);

  Pool pool;
  pool.area = {float(x0), float(y0), float(x1 - x0 + 1), float(y1 - y0 + 1)};
  // The margin in tiles, taken off on both axes, puts the painted tiles exactly on those of the
  // map.
  pool.corner = Vec2{float(x0), float(y0)} - Vec2{1, 1} * (float(Margin) / TilePixels);
  pool.firstFrame = seed & 3;
  const Biome biome = world.CurBiome().biome;
  const WaterColors colors = ColorsOf(biome);
  for (int frame = 0; frame < int(pool.frames.size()); frame++) {
    std::vector<Engine::Rgba> pixels(size_t(w * h));
    for (int i = 0; i < w * h; i++) {
      const int x = i % w, y = i / w;
      pixels[size_t(i)] = shape.Wet(x, y) ? Bytes(WaterColor(shape, colors, x, y, frame), 1) : ShoreColor(shape, x, y);
    }
    // After all the pixels are set, since plants are painted over them. Nothing in Overgrow
    // depends on the frame, so the plants stand still while the water moves.
    if (biome == Biome::Bayou) Overgrow(shape, pixels);
    std::unique_ptr<Engine::Texture>& texture = pool.textures[size_t(frame)];
    texture = std::make_unique<Engine::Texture>(w, h);
    texture->Upload(pixels);
    pool.frames[size_t(frame)] = Engine::MakeSprite(*texture, {0, 0}, TilePixels);
  }
  return pool;
}

void Water::Update(const WorldState& w) {
  uint32_t hash = uint32_t(w.run.floor) * 7919;  // of all water tiles
  std::set<std::pair<int, int>> left;
  for (const Hazard* hazard : w.hazards) {
    if (hazard->kind != HazardKind::Water) continue;
    const int x = FloorInt(hazard->pos.x), y = FloorInt(hazard->pos.y);
    // The order of the hazards counts, too. The same tiles in another order only cost a new
    // painting.
    hash = uint32_t(x) * 73 + hash * 31 + uint32_t(y) * 179 + 1;
    left.insert({x, y});
  }
  if (map == w.map->serial && tileHash == hash) return;
  map = w.map->serial;
  tileHash = hash;
  pools.clear();
  while (!left.empty()) {
    std::vector<Int2> tiles{{left.begin()->first, left.begin()->second}};
    left.erase(left.begin());
    // The list grows while it is walked, so this goes by index: iterators would not survive
    // push_back.
    for (size_t i = 0; i < tiles.size(); i++) {
      for (const Int2 step : {Int2{-1, 0}, {1, 0}, {0, -1}, {0, 1}}) {
        const Int2 next = tiles[i] + step;
        // Erasing tells whether the tile was still unclaimed, so each tile joins one pool, once.
        // Tiles that touch only at a corner become separate pools.
        if (left.erase({next.x, next.y})) tiles.push_back(next);
      }
    }
    pools.push_back(Paint(w, tiles));
  }
}

void Water::Draw(Engine::Scene& scene, double time) const {
  for (const Pool& pool : pools) {
    SpriteItem item;
    item.pos = pool.corner;
    item.order = WaterOrder;
    item.sprite = &pool.frames[size_t((pool.firstFrame + Beat(time, FramesPerSecond)) & 3)];
    scene.Draw(item);
    Engine::MaskItem mask;  // what is mirrored shows only in the water
    mask.pos = pool.corner;
    // The first frame will do for all four, as they share one shore.
    mask.sprite = &pool.frames[0];
    mask.from = mask.to = MirrorOrder;
    scene.Draw(mask);
  }
}

void Water::DrawMirrored(Engine::Scene& scene, const SpriteItem& body, float feet) const {
  if (body.order < LowestMirrored) return;
  const float axis = feet + 0.05f, half = body.sprite->Size().x / 2 * std::abs(body.scale.x);
  const float height = body.sprite->Size().y * std::abs(body.scale.y);
  // Where the image will lie: from the axis down by the height of the body, and half a tile more.
  const Engine::Rect span{body.pos.x - half, axis - height - 0.5f, 2 * half, height + 0.5f};
  const auto reaches = [&](const Pool& pool) {
    // Half a tile is added on each side, since the painted shore may lie outside of the tiles.
    // This rough test only saves drawing; the mask does the exact cut.
    return span.Touches({pool.area.x - 0.5f, pool.area.y - 0.5f, pool.area.w + 1, pool.area.h + 1});
  };
  if (std::none_of(pools.begin(), pools.end(), reaches)) return;
  SpriteItem image = body;
  // Mirrored at the axis: with feet at 3 the axis is 3.05, and a body at 3.4 gets its image at
  // 2.7. The angle changes its sign, because a mirror reverses the turn.
  image.pos.y = 2 * axis - body.pos.y;
  image.angle = -body.angle;
  image.flipY = !body.flipY;
  image.color = body.color * Color{0.62f, 0.78f, 0.88f, 0.5f};
  image.order = MirrorOrder;
  image.insideMask = true;
  image.shaded = false;
  scene.Draw(image);
}

}  // namespace Dravo::View
