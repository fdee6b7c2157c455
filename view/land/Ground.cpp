/*
 * Paints the floors and walls of a map into compressed pictures of 8 x 8 tiles and draws those
 * near the screen. Bake gathers tile pictures, styles and shade, lets several threads paint the
 * chunks, and stores the results on the calling thread. Rebake repaints the chunks around one
 * changed spot and needs an earlier Bake, whose world, pictures and styles it uses again. Draw
 * unpacks a chunk into a texture when it comes near and returns the texture to a pool once it is
 * far away.
 */
#include "view/land/Ground.h"

#include <algorithm>
#include <atomic>
#include <cmath>
#include <thread>
#include <utility>

#include "sim/content/BiomeDef.h"
#include "sim/content/Town.h"
#include "sim/state/FloorMap.h"
#include "sim/state/RunState.h"
#include "sim/state/WorldState.h"
#include "view/land/Orders.h"
#include "view/land/Pixels.h"

namespace Dravo::View {

namespace {

// The distance between the two keeps a chunk at the border from being loaded and freed over and
// over while the view sways.
constexpr float LoadWithin = 2, KeepWithin = 5;  // units around the screen: where chunks get their textures
}  // namespace

// === What a tile is

Ground::Storey Ground::StoreyAt(int x, int y) const {
  return floorMap->Inside(x, y) ? storeys[size_t(floorMap->Key(x, y))] : NoHouse;
}

int Ground::RoomOf(int x, int y) const {
  return floorMap->Inside(x, y) ? floorMap->roomOf[size_t(floorMap->Key(x, y))] : -1;
}

Tile Ground::VisibleTile(int x, int y) const {
  const Tile tile = floorMap->Get(x, y);
  const Storey storey = StoreyAt(x, y);
  if (storey == Doorstep) return Tile::Void;
  // The upper storeys of a house lie on empty map tiles and must still look like wall. The test
  // relies on NoHouse being 0.
  if (tile == Tile::Void) return storey ? Tile::Wall : tile;
  return IsTownBorder(x, y) ? Tile::Floor : tile;
}

bool Ground::HasVariedFace(int x, int y) {
  // Remainders 14, 15 and 16 pass, so about 3 tiles in 17. The answer hangs on the position alone
  // and stays the same between bakes.
  return (TileHash(x, y) >> 4) % 17 >= 14;
}

bool Ground::IsTownBorder(int x, int y) const {
  constexpr IntRect street = Town::Street;
  constexpr int width = 6;
  constexpr IntRect outer{street.x - width, street.y - width, street.w + 2 * width, street.h + 2 * width};
  return w->run.town && outer.Contains({x, y}) && !street.Contains({x, y});
}

// === Baking

void Ground::Bake(const WorldState& world) {
  w = &world;
  floorMap = world.map.get();
  landOutline.Refresh(world);
  // Textures go back to the pool first, or they would be destroyed with their chunks.
  for (auto& [cell, chunk] : chunks) FreeTexture(chunk);
  chunks.clear();
  // Store skips chunks without ground, so their tiles keep this value and FindGaps counts them as
  // gaps.
  coverage.assign(w->map->tiles.size(), Nothing);
  shade.assign(w->map->tiles.size(), {});
  // The rooms' own floors come first: read between the tiles, they would make the pack load a page twice.
  ReadRoomFloors({0, 0, float(w->map->w), float(w->map->h)});
  ReadTiles(w->run.town ? "desert" : w->CurBiome().Look());
  MarkShops();
  // Has to run before FindShadedTiles, which asks VisibleTile and so depends on the storeys set
  // here.
  RaiseHouseWalls();
  styles.clear();
  // Starts at -1, the style for tiles of no room, which is why StyleOf adds 1 to the room's
  // number.
  for (int room = -1; room < int(w->map->rooms.size()); room++) styles.push_back(MakeStyle(room));
  sun = SunOf(w->CurBiome().biome, w->run.town);
  FindShadedTiles();
  roads.Build(world);
  soil.Build(world, roads);
  traces.Build(world);

  // Each thread paints whole chunks. What was set up above is only read from here on.
  const int across = (w->map->w + ChunkTiles - 1) / ChunkTiles, up = (w->map->h + ChunkTiles - 1) / ChunkTiles;
  // A map 50 tiles wide needs (50 + 7) / 8 = 7 chunks across; the last one reaches past the edge.
  std::vector<Painted> painted(size_t(across * up));
  std::atomic<int> next = 0;
  const auto work = [&] {
    Pixels canvas;
    // The counter hands out each index once, so no two threads write to the same slot, and the
    // canvas belongs to one thread.
    for (int i = next++; i < across * up; i = next++) painted[size_t(i)] = Paint(i % across, i / across, canvas);
  };
  {
    // The threads are joined where this block ends, so all chunks are painted before the first is
    // stored.
    std::vector<std::jthread> threads;
    // Counts from 1 because the calling thread paints too. An unknown number of cores is reported
    // as 0 and then no thread is added.
    for (unsigned i = 1; i < std::min(8u, std::max(1u, std::thread::hardware_concurrency())); i++)
      threads.emplace_back(work);
    work();
  }
  for (int i = 0; i < across * up; i++) Store(i % across, i / across, std::move(painted[size_t(i)]));
  roomFloors.clear();
  soil = {};
  FindGaps();
}

void Ground::Rebake(Vec2 at, float radius) {
  radius += 4;  // tiles so far away can change how a wall is slanted
  const auto chunk = [](float v) { return FloorInt(v / ChunkTiles); };
  // The right and upper bounds are exclusive. With at.x = 20 and a widened radius of 6, the chunks
  // 1 to 3 are painted.
  const int left = std::max(0, chunk(at.x - radius)), right = chunk(at.x + radius) + 1;
  const int low = std::max(0, chunk(at.y - radius)), high = chunk(at.y + radius) + 1;
  landOutline.Refresh(*w);
  FindShadedTiles();
  ReadRoomFloors({float(left * ChunkTiles), float(low * ChunkTiles), float((right - left) * ChunkTiles),
                  float((high - low) * ChunkTiles)});
  soil.Build(*w, roads);
  Pixels canvas;
  for (int cy = low; cy < high; cy++) {
    for (int cx = left; cx < right; cx++) Store(cx, cy, Paint(cx, cy, canvas));
  }
  roomFloors.clear();
  soil = {};
  FindGaps();
}

void Ground::Store(int cx, int cy, Painted painted) {
  if (painted.pixels.empty()) return;
  Chunk& chunk = chunks[{cx, cy}];
  chunk.pixels = std::move(painted.pixels);
  // Draw uploads pixels just for chunks without a texture, so a repainted chunk must give up its
  // old one to show the change.
  FreeTexture(chunk);  // what it showed until now
  const Vec2 corner{float(cx * ChunkTiles), float(cy * ChunkTiles)};
  enum Part { Floor, Walls, Edges, None };
  const auto partOf = [&](int x, int y) {
    const int i = y * ChunkTiles + x;
    if (painted.tiles[i] != Wholly) return painted.tiles[i] == Partly ? Edges : None;
    // A mixed tile is drawn whole as floor, and its wall pieces are added to the walls below,
    // which have an order of their own.
    const bool floor = painted.mixed[i] || VisibleTile(cx * ChunkTiles + x, cy * ChunkTiles + y) == Tile::Floor;
    return floor ? Floor : Walls;
  };
  const auto rectsOf = [&](Part part) {
    return CoverTiles(
        ChunkTiles, ChunkTiles, [&](int x, int y) { return partOf(x, y) == part; }, corner);
  };
  chunk.floor = rectsOf(Floor), chunk.walls = rectsOf(Walls), chunk.edges = rectsOf(Edges);
  chunk.walls.insert(chunk.walls.end(), painted.walls.begin(), painted.walls.end());
  for (int i = 0; i < ChunkTiles * ChunkTiles; i++) {
    const int x = cx * ChunkTiles + i % ChunkTiles, y = cy * ChunkTiles + i / ChunkTiles;
    // Chunks at the right and upper edge may hold tiles beyond the map, which have no place in
    // these arrays.
    if (!w->map->Inside(x, y)) continue;
    coverage[size_t(w->map->Key(x, y))] = painted.tiles[i];
    shade[size_t(w->map->Key(x, y))] = painted.shade[i];
  }
}

void Ground::FindGaps() {
  // Partly covered tiles count as gaps too, since the land has to show behind their edges.
  gaps = CoverTiles(w->map->w, w->map->h, [&](int x, int y) { return coverage[size_t(w->map->Key(x, y))] != Wholly; });
}

// Expects a chunk without a texture. The pool grows when it is empty and is never shrunk here.
void Ground::Upload(Chunk& chunk) {
  if (freeTextures.empty()) freeTextures.push_back(std::make_unique<Engine::Texture>(ChunkPixels, ChunkPixels));
  chunk.texture = std::move(freeTextures.back());
  freeTextures.pop_back();
  Engine::Decompress(chunk.pixels, uploadBuffer);
  chunk.texture->Upload(uploadBuffer);
}

void Ground::FreeTexture(Chunk& chunk) {
  if (chunk.texture) freeTextures.push_back(std::move(chunk.texture));
}

// A whole floor of textures would take more memory than everything else in the game. What comes near gets its texture
// before it is seen, one chunk in a frame.
void Ground::Draw(Engine::Scene& scene, const Engine::Rect& view) {
  const auto around = [&](float by) {
    return Engine::Rect{view.x - by, view.y - by, view.w + 2 * by, view.h + 2 * by};
  };
  const Engine::Rect load = around(LoadWithin), keep = around(KeepWithin);
  const auto areaOf = [](const std::pair<int, int>& cell) {
    return Engine::Rect{float(cell.first * ChunkTiles), float(cell.second * ChunkTiles), ChunkTiles, ChunkTiles};
  };
  // Far chunks are freed before others are loaded, so that their textures can be used again in the
  // same frame.
  for (auto& [cell, chunk] : chunks) {
    if (!keep.Touches(areaOf(cell))) FreeTexture(chunk);
  }
  bool mayLoadAhead = true;
  for (auto& [cell, chunk] : chunks) {
    const Engine::Rect area = areaOf(cell);
    const bool visible = view.Touches(area);
    // Visible chunks are uploaded at once, however many there are. The exchange is reached just
    // for unseen ones and lets a single one through per frame.
    if (!chunk.texture && (visible || (load.Touches(area) && std::exchange(mayLoadAhead, false)))) Upload(chunk);
    if (!visible) continue;
    Engine::GroundItem ground{.texture = chunk.texture.get(), .area = area, .solid = true};
    const auto draw = [&](const std::vector<Engine::Rect>& rects, int order) {
      ground.rects = rects, ground.order = order;
      scene.Draw(ground);
    };
    draw(chunk.floor, GroundOrder);
    draw(chunk.walls, WallOrder);
    // Edge tiles have see-through parts, so they can't be drawn as solid.
    ground.solid = false;
    draw(chunk.edges, WallOrder);
  }
}

}  // namespace Dravo::View
