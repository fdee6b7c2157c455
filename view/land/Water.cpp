#include "view/land/Water.h"

#include <algorithm>
#include <set>

#include "sim/content/BiomeDef.h"
#include "sim/world/FloorMap.h"
#include "sim/world/Hazard.h"
#include "sim/world/Prop.h"
#include "sim/world/RunState.h"
#include "sim/world/WorldState.h"
#include "view/base/Art.h"
#include "view/land/Orders.h"
#include "view/land/Pixels.h"

namespace Dravo::View {

namespace {

constexpr int TilePixels = 32, Margin = 26;  // pixels; the margin is for the banks
constexpr float MarginUnits = float(Margin) / TilePixels;
constexpr int FramesPerSecond = 4;
constexpr int MirrorOrder = WaterOrder + 7;
constexpr int LowestMirrored = -19999;  // below it lies what is flat on the ground
constexpr Rgb WetMud{0.06f, 0.05f, 0.05f}, Mud{0.17f, 0.13f, 0.08f};
constexpr Rgb Stalk{0.2f, 0.36f, 0.16f}, DarkStalk{0.08f, 0.18f, 0.1f}, Cattail{0.36f, 0.2f, 0.1f};
constexpr Rgb Leaf{0.25f, 0.47f, 0.2f}, LeafLight{0.46f, 0.64f, 0.3f}, LeafDark{0.1f, 0.26f, 0.15f},
    Blossom{0.92f, 0.74f, 0.8f};
constexpr float CoreInset = 14;       // pixels from the edge of the tiles to the middle, which is always wet
constexpr float MirrorGap = 0.3f;     // of dry land below somebody's feet that still lets him be seen in the water
constexpr float MirrorFades = 0.45f;  // beyond it

struct WaterColors {
  Rgb shallow, middle, deep, light;
};
WaterColors ColorsOf(Biome biome) {
  if (biome == Biome::Bayou)
    return {{0.2f, 0.44f, 0.38f}, {0.11f, 0.31f, 0.29f}, {0.07f, 0.22f, 0.22f}, {0.7f, 0.9f, 0.82f}};
  if (biome == Biome::Mine)
    return {{0.16f, 0.32f, 0.45f}, {0.09f, 0.2f, 0.33f}, {0.06f, 0.13f, 0.24f}, {0.62f, 0.8f, 0.95f}};
  return {{0.27f, 0.39f, 0.36f}, {0.18f, 0.3f, 0.31f}, {0.12f, 0.22f, 0.25f}, {0.7f, 0.82f, 0.8f}};
}

float SoftGrain(int x, int y, int cell, int seed) {
  const int i = FloorInt(float(x) / float(cell)), j = FloorInt(float(y) / float(cell));
  const float u = Smooth(float(x) / float(cell) - float(i)), v = Smooth(float(y) / float(cell) - float(j));
  const auto row = [&](int b) { return Grain(i, b, seed) + (Grain(i + 1, b, seed) - Grain(i, b, seed)) * u; };
  return row(j) + (row(j + 1) - row(j)) * v;
}

// Short bright streaks that drift a pixel each frame. 0 where there is none.
float Glint(int x, int y, int frame, int seed) {
  const int row = y / 3, k = x + 5 * row % 7 + frame, segment = FloorInt(float(k) / 9), place = k - 9 * segment;
  uint32_t hash = uint32_t(seed) * 97 + uint32_t(row) * 374761393u + uint32_t(segment) * 668265263u;
  hash ^= hash >> 13;
  hash *= 1274126177u;
  hash ^= hash >> 16;
  const int length = 4 + int((hash >> 4) & 3);
  if ((hash & 6) || place >= length) return 0;
  return Clamp01(((hash & 0x300) ? 0.5f : 0.82f) * (int((hash >> 11) & 3) == frame ? 0.55f : 1));
}

struct Canvas {
  int w, h;
  std::vector<Engine::Rgba>& pixels;
  void Put(int x, int y, Rgb c) const {
    if (x >= 0 && y >= 0 && x < w && y < h) pixels[size_t(y * w + x)] = Bytes(c, 1);
  }
};

// Reeds stand along a bank in groups, some in the water and some in the mud.
void Reed(const Canvas& canvas, int x, int y, int seed) {
  const int high = 7 + int(9 * Grain(x, y, seed)), lean = int(3 * Grain(x, y, seed + 1)) - 1;
  for (int up = 0; up < high; up++) {
    const int at = x + lean * up / high;
    canvas.Put(at, y + up, up < 2 ? DarkStalk : Stalk);
    canvas.Put(at + 1, y + up, DarkStalk);
  }
  if (Grain(x, y, seed + 2) < 0.5f) return;
  for (int up = high - 1; up < high + 3; up++) canvas.Put(x + lean, y + up, Cattail);
}

void Lily(const Canvas& canvas, int x, int y, int seed) {
  const int half = 2 + int(2.9f * Grain(x, y, seed));
  for (int dy = -1; dy <= 1; dy++) {
    for (int dx = -half + std::abs(dy); dx <= half - std::abs(dy); dx++) {
      if (dy == 0 && dx == half) continue;  // each leaf has a cut
      canvas.Put(x + dx, y + dy, dy < 0 ? LeafDark : dy > 0 && dx < 1 ? LeafLight : Leaf);
    }
  }
  if (Grain(x, y, seed + 1) < 0.75f) return;
  for (const Int2 petal : {Int2{-1, 1}, {0, 1}, {0, 2}}) canvas.Put(x + petal.x, y + petal.y, Blossom);
}

// The pixels of a pool, and how far each is from the shore: within the water, and outside of it.
struct PoolShape {
  int w, h, seed;
  std::vector<uint8_t> wet;
  std::vector<float> inWater, onLand;

  bool Wet(int x, int y) const { return x >= 0 && y >= 0 && x < w && y < h && wet[size_t(y * w + x)]; }
};

// The shore of the tiles gives way to one that wanders in and out. A boat goes to the edge of the tiles, so a lake that
// has one is nowhere narrower than they are.
void ShapeShore(PoolShape& pool, bool hasBoat) {
  const int w = pool.w, h = pool.h, seed = pool.seed;
  const std::vector<float> depth = DistanceToUnmarked(pool.wet, w, h);
  for (size_t i = 0; i < depth.size(); i++) pool.wet[i] = depth[i] >= CoreInset;
  const std::vector<float> toCore = DistanceToMarked(pool.wet, w, h);
  for (int i = 0; i < w * h; i++) {
    const int x = i % w, y = i / w;
    const float waves = 22 * (SoftGrain(x, y, 31, seed) - 0.5f) + 9 * (SoftGrain(x, y, 11, seed + 3) - 0.5f);
    const float reach = CoreInset + (hasBoat ? std::max(waves, 0.f) : waves);
    pool.wet[size_t(i)] = x > 0 && y > 0 && x < w - 1 && y < h - 1 && toCore[size_t(i)] <= reach;
  }
  pool.inWater = DistanceToUnmarked(pool.wet, w, h), pool.onLand = DistanceToMarked(pool.wet, w, h);
}

// Mud, as wide as the bank is flat, with a ragged end.
Engine::Rgba BankColor(const PoolShape& pool, int x, int y) {
  const float distance = pool.onLand[size_t(y * pool.w + x)];
  if (distance <= 1.5f) return Bytes(WetMud, 0.6f);
  const float width = 2.5f + 12 * SoftGrain(x, y, 17, pool.seed + 11);
  const float left = 1 - (distance + 3 * (Grain(x / 2, y / 2, pool.seed + 9) - 0.5f)) / width;
  return left > 0 ? Bytes(Mud, left > 0.55f ? 0.62f : left > 0.25f ? 0.42f : 0.22f) : Engine::Rgba{};
}

Rgb WaterColor(const PoolShape& pool, const WaterColors& colors, int x, int y, int frame) {
  const int seed = pool.seed;
  const float shore = pool.inWater[size_t(y * pool.w + x)];
  const float depth =
      shore + 2.4f * (Grain(x / 2, y / 2, seed + 4) - 0.5f) + 9 * (SoftGrain(x, y, 21, seed + 12) - 0.35f);
  Rgb c = depth < 5 ? colors.shallow : depth < 11 ? colors.middle : colors.deep;
  const float ripple = std::fmod(1.5f * float(frame) + shore + 6 * SoftGrain(x, y, 23, seed + 6), 6.f);
  if (ripple < 1 && shore > 2.5f && shore < 13 && SoftGrain(x, y, 5, seed + 8) > 0.42f) c = Mix(c, colors.light, 0.2f);
  if (y % 3 == 1 && shore > 3.5f) c = Mix(c, colors.light, Glint(x, y, frame, seed));
  if (shore > 2.2f) return c;
  // The banks above and to the left throw their shade on it; along the others foam catches the light.
  const bool bankAbove = y < pool.h - 2 && (!pool.Wet(x, y + 1) || !pool.Wet(x, y + 2));
  const bool bankLeft = x >= 2 && (!pool.Wet(x - 1, y) || !pool.Wet(x - 2, y));
  if (bankAbove || bankLeft) return colors.deep * (shore <= 1.2f ? 0.5f : 0.75f);
  return shore <= 1.2f && SoftGrain(x, y, 13, seed + 13) > 0.5f ? Mix(colors.shallow, colors.light, 0.55f) : c;
}

// From the far bank to the near one, so that what stands nearer hides the rest.
void Overgrow(const Canvas& canvas, const PoolShape& pool) {
  const int seed = pool.seed;
  constexpr int apart = 3;
  for (int y = canvas.h - 1; y >= 0; y--) {
    for (int x = y % apart; x < canvas.w; x += apart) {
      const size_t i = size_t(y * canvas.w + x);
      const float group = SoftGrain(x, y, 23, seed + 21), chance = Grain(x, y, seed + 22);
      if (pool.inWater[i] > 7 && group > 0.56f && chance < 0.028f) Lily(canvas, x, y, seed);
      if (pool.inWater[i] < 5 && pool.onLand[i] < 4 && group < 0.38f && chance < 0.25f) Reed(canvas, x, y, seed);
    }
  }
}

}  // namespace

// Houses on stilts stand at the edge of a pool: it reaches in under them.
static void FlowUnderHouses(const WorldState& w, std::vector<Int2>& tiles) {
  constexpr float near = 2.6f, before = 1.1f, behind = 0.5f;
  const std::vector<Int2> lake = tiles;
  for (const Prop* house : w.props) {
    const Vec2 at = house->pos;
    if (house->role != Prop::StiltHouse ||
        std::none_of(lake.begin(), lake.end(), [&](Int2 t) { return DistSq(at, MiddleOf(t)) < near * near; })) {
      continue;
    }
    for (int y = CeilInt(at.y - before - 0.5f); float(y) + 0.5f <= at.y + behind; y++) {
      for (int x = CeilInt(at.x - house->half.x - 0.5f); float(x) + 0.5f <= at.x + house->half.x; x++) {
        const auto same = [&](Int2 t) { return t.x == x && t.y == y; };
        if (std::none_of(tiles.begin(), tiles.end(), same)) tiles.push_back({x, y});
      }
    }
  }
}

Vec2 Water::Pool::Corner() const {
  return {area.x - MarginUnits, area.y - MarginUnits};
}

Engine::Rect Water::Pool::Around(float by) const {
  return {area.x - by, area.y - by, area.w + 2 * by, area.h + 2 * by};
}

Water::Pool Water::Paint(const WorldState& world, const std::vector<Int2>& tiles) {
  int x0 = tiles[0].x, x1 = x0, y0 = tiles[0].y, y1 = y0;
  for (const Int2 t : tiles) {
    x0 = std::min(x0, t.x);
    x1 = std::max(x1, t.x);
    y0 = std::min(y0, t.y);
    y1 = std::max(y1, t.y);
  }
  const int w = TilePixels * (x1 - x0 + 1) + 2 * Margin, h = TilePixels * (y1 - y0 + 1) + 2 * Margin;
  const int seed = int((uint32_t(world.run.seed) + uint32_t(31 * x0 + 17 * y0)) & 65535);
  PoolShape shape{w, h, seed, std::vector<uint8_t>(size_t(w * h)), {}, {}};
  for (const Int2 t : tiles) {
    const int left = (t.x - x0) * TilePixels + Margin, low = (t.y - y0) * TilePixels + Margin;
    for (int row = low; row < low + TilePixels; row++) std::fill_n(&shape.wet[size_t(row * w + left)], TilePixels, 1);
  }
  const bool hasBoat = std::any_of(world.boats.begin(), world.boats.end(), [&](const Prop* boat) {
    return std::find(tiles.begin(), tiles.end(), CellOf(boat->pos)) != tiles.end();
  });
  ShapeShore(shape, hasBoat);

  Pool pool;
  pool.area = {float(x0), float(y0), float(x1 - x0 + 1), float(y1 - y0 + 1)};
  pool.firstFrame = seed & 3;
  pool.tiles = tiles;
  const Biome biome = world.CurBiome().biome;
  const WaterColors colors = ColorsOf(biome);
  for (int frame = 0; frame < int(pool.frames.size()); frame++) {
    std::vector<Engine::Rgba> pixels(size_t(w * h));
    for (int i = 0; i < w * h; i++) {
      const int x = i % w, y = i / w;
      pixels[size_t(i)] = shape.Wet(x, y) ? Bytes(WaterColor(shape, colors, x, y, frame), 1) : BankColor(shape, x, y);
    }
    if (biome == Biome::Bayou) Overgrow({w, h, pixels}, shape);
    std::unique_ptr<Engine::Texture>& texture = pool.textures[size_t(frame)];
    texture = std::make_unique<Engine::Texture>(w, h);
    texture->Upload(pixels);
    pool.frames[size_t(frame)] = Engine::MakeSprite(*texture, {0, 0}, TilePixels);
  }
  return pool;
}

void Water::Update(const WorldState& w) {
  uint32_t hash = uint32_t(w.run.floor) * 7919;  // of all tiles
  std::set<std::pair<int, int>> left;
  for (const Hazard* hazard : w.hazards) {
    if (hazard->kind != HazardKind::Water) continue;
    const int x = FloorInt(hazard->pos.x), y = FloorInt(hazard->pos.y);
    hash = uint32_t(x) * 73 + hash * 31 + uint32_t(y) * 179 + 1;
    left.insert({x, y});
  }
  if (map == w.map->serial && tileHash == hash) return;
  map = w.map->serial;
  tileHash = hash;
  const Rgb middle = ColorsOf(w.CurBiome().biome).middle;
  underWater = {middle.r, middle.g, middle.b, 1};
  pools.clear();
  while (!left.empty()) {
    std::vector<Int2> tiles{{left.begin()->first, left.begin()->second}};
    left.erase(left.begin());
    for (size_t i = 0; i < tiles.size(); i++) {
      for (const Int2 step : {Int2{-1, 0}, {1, 0}, {0, -1}, {0, 1}}) {
        const Int2 next = tiles[i] + step;
        if (left.erase({next.x, next.y})) tiles.push_back(next);
      }
    }
    FlowUnderHouses(w, tiles);
    pools.push_back(Paint(w, tiles));
  }
}

// Lets items of some orders show only where the pool has water or mud.
static Engine::MaskItem MaskOf(const Sprite& pool, Vec2 corner, int from, int to) {
  Engine::MaskItem mask;
  mask.pos = corner;
  mask.sprite = &pool;
  mask.from = from, mask.to = to;
  return mask;
}

void Water::Draw(Engine::Scene& scene, double time) const {
  for (const Pool& pool : pools) {
    SpriteItem item;
    item.pos = pool.Corner();
    item.order = WaterOrder;
    item.sprite = &pool.frames[size_t((pool.firstFrame + Beat(time, FramesPerSecond)) & 3)];
    scene.Draw(item);
    scene.Draw(MaskOf(pool.frames[0], pool.Corner(), MirrorOrder - 2, MirrorOrder + 2));
  }
}

bool Water::DrawInWater(Engine::Scene& scene, const SpriteItem& body, float feet, float depth, double time) const {
  const Engine::Rect& shape = body.sprite->visible;
  const float unit = std::abs(body.scale.y) / body.sprite->perUnit, half = shape.w * unit / 2;
  const Engine::Rect place{body.pos.x - half, feet - 0.2f, 2 * half, shape.h * unit};
  SpriteItem under = body;
  under.order = body.order + 1;
  bool inWater = false;
  for (const Pool& pool : pools) {
    if (!place.Touches(pool.Around(0.4f))) continue;
    scene.Draw(MaskOf(pool.frames[0], pool.Corner(), under.order, under.order + 1));
    inWater = true;
  }
  if (!inWater) return false;
  under.insideMask = true;
  under.shaded = false;
  under.flashColor = underWater;
  under.flash = 0.8f;
  under.color.a = 0.35f * body.color.a;
  if (shape.h > 0.6f * shape.w) scene.Draw(under);  // seen along its length it lies in the pool, not before it
  const float high = std::min(shape.h, depth / unit);
  const Engine::Sprite low = Engine::Cut(*body.sprite, {shape.x, shape.y, shape.w, high},
                                         {body.sprite->pivot.x - shape.x, body.sprite->pivot.y - shape.y});
  under.sprite = &low;
  under.color.a = body.color.a * 0.85f;
  scene.Draw(under);

  SpriteItem ring;
  ring.sprite = Art::Get("fx_ring");
  ring.order = under.order + 1;
  ring.insideMask = true;
  for (int i = 0; i < 2; i++) {
    const float age = float(std::fmod(0.5 * time + 0.5 * i, 1.0));
    ring.pos = {body.pos.x, feet + depth * 0.8f};
    ring.scale = Vec2{2 * half, 0.7f * half} * (0.9f + 0.4f * age);
    ring.color = {0.7f, 0.9f, 0.82f, 0.45f * (1 - age)};
    scene.Draw(ring);
  }
  return true;
}

void Water::DrawMirrored(Engine::Scene& scene, const SpriteItem& body, float feet) const {
  if (pools.empty() || body.order < LowestMirrored) return;
  const float axis = feet + 0.05f, half = body.sprite->Size().x / 2 * std::abs(body.scale.x);
  const float height = body.sprite->Size().y * std::abs(body.scale.y);
  const Engine::Rect span{body.pos.x - half, axis - height - 0.5f, 2 * half, height + 0.5f};
  float gap = MirrorGap + MirrorFades;  // a picture that begins far from its feet would belong to nobody
  for (const Pool& pool : pools) {
    if (!span.Touches(pool.Around(0.5f))) continue;
    for (const Int2 t : pool.tiles) {
      const bool below = body.pos.x > float(t.x) - half && body.pos.x < float(t.x + 1) + half && axis > float(t.y);
      if (below) gap = std::min(gap, std::max(0.f, axis - float(t.y + 1)));
    }
  }
  const float strength = Clamp01(1 - (gap - MirrorGap) / MirrorFades);
  if (strength <= 0) return;
  SpriteItem image = body;
  image.pos.y = 2 * axis - body.pos.y;
  image.angle = -body.angle;
  image.flipY = !body.flipY;
  image.color = body.color * Color{0.62f, 0.78f, 0.88f, 0.34f * strength};
  image.order = MirrorOrder;
  image.insideMask = true;
  image.shaded = false;
  scene.Draw(image);
}

}  // namespace Dravo::View
