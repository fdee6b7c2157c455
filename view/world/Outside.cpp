/*
 * Paints the land outside the rooms and lays the same land over rooms that are still hidden. Bind
 * prepares one world: ground texture, distance field for the haze, a grid that says what each cell
 * is, a cover for each hidden room, and scenery. Draw then picks what is in view for each frame
 * and repaints the field when a room has been revealed. Grid and planting coordinates start Margin
 * cells outside the map's corner, so Margin is subtracted to get world positions. Scenery belongs
 * either to a bucket of cells or to one cover, which decides whether it fades.
 */
#include "view/world/Outside.h"

#include <algorithm>
#include <set>

#include "sim/content/BiomeDef.h"
#include "sim/content/Content.h"
#include "sim/content/PropDef.h"
#include "sim/town/Town.h"
#include "sim/world/FloorMap.h"
#include "sim/world/RunState.h"
#include "sim/world/WorldState.h"
#include "view/base/Art.h"
#include "view/world/Orders.h"
#include "view/world/Pixels.h"

namespace Dravo::View {

namespace {

// Plant limits its depth to 620, so scenery ends 630 above the land and stays below the haze at
// 650.
constexpr int SceneryOrder = LandOrder + 10, HazeOrder = LandOrder + 650;
constexpr int Repeat = 24;  // tiles of the ground texture
constexpr int CellSize = 16;
// Scenery is filed by its foot, but its picture reaches further. Draw widens the view by this
// much, so that things standing just outside don't pop in.
constexpr float Near = 6;
constexpr float Distinct = 1.25f;  // by how much what stands behind a wall is lighter than its land

struct Growth {
  std::string_view kind;
  float weight;
};
constexpr Growth Growths[] = {
    {"cactus", 3},      {"barrelcactus", 1.5f}, {"scrub", 3},       {"deadtree", 1.5f},   {"bones", 0.7f},
    {"cowskull", 0.5f}, {"ribcage", 0.3f},      {"mesa", 1.2f},     {"hoodoo", 1.2f},     {"boulder", 2},
    {"rock", 2.5f},     {"rockarch", 0.25f},    {"pine", 6},        {"birch", 2},         {"bush", 3},
    {"fern", 3},        {"stump", 1.5f},        {"log", 1.2f},      {"fallentree", 0.8f}, {"cypress", 3},
    {"reeds", 3.5f},    {"mangrove", 2.5f},     {"magnolia", 1.5f}, {"cotton", 5},        {"hedge", 0.8f}};

// What is not in the rooms.
constexpr std::pair<Biome, std::string_view> Besides[] = {{Biome::Town, "scrub"},          {Biome::Town, "deadtree"},
                                                          {Biome::Plantation, "magnolia"}, {Biome::Plantation, "bush"},
                                                          {Biome::Plantation, "hedge"},    {Biome::City, "scrub"},
                                                          {Biome::City, "deadtree"},       {Biome::Fort, "scrub"},
                                                          {Biome::Fort, "deadtree"},       {Biome::Fort, "stump"}};

Color Rgb255(float r, float g, float b) {
  return {r / 255, g / 255, b / 255, 1};
}

// Smooth noise from 0 to 1: the four whole-numbered corners around the point get hashed values,
// and the result blends between them. The same place and salt give the same value, so the land can
// be planted again unchanged.
float LandNoise(float x, float y, int salt) {
  const float fx = std::floor(x), fy = std::floor(y);
  const auto at = [&](int a, int b) {
    uint32_t h = (uint32_t(salt + 17 * a) * 73856093u) ^ (uint32_t(29 * b + 101) * 19349663u);
    h ^= h >> 13;
    h *= 1540483477u;
    return float((h ^ (h >> 15)) & 1023) / 1023;
  };
  const int i = int(fx), j = int(fy);
  const float s = Smooth(x - fx), low = at(i, j) + (at(i + 1, j) - at(i, j)) * s;
  const float high = at(i, j + 1) + (at(i + 1, j + 1) - at(i, j + 1)) * s;
  return low + (high - low) * Smooth(y - fy);
}

// Looks for the first frame of a sequence before a single picture, and for rocks in the biome's
// own look before the common one. Only variant 0 falls back to the name without a variant; others
// give null, and the caller has to try 0 itself.
const Sprite* Picture(std::string_view kind, int variant, const std::string& look) {
  const std::string plain = "prop_" + std::string(kind), end = "_v" + std::to_string(variant);
  const auto find = [](const std::string& key) {
    const Sprite* first = Art::TryGet(key + "_0");
    return first ? first : Art::TryGet(key);
  };
  if (kind == "rock" || kind == "boulder") {
    if (const Sprite* own = find(plain + "_" + look + end)) return own;
  }
  const Sprite* sprite = find(plain + end);
  return sprite || variant ? sprite : Art::TryGet(plain);
}

// Marks what lies within rx cells along the row and then ry along the column of anything that is no open land.
std::vector<uint8_t> Widen(const std::vector<uint8_t>& kind, int w, int h, int rx, int ry) {
  std::vector<uint8_t> rows(kind.size()), all(kind.size());
  const auto run = [](int length, int reach, auto from, auto to) {
    // Starts so far back that nothing counts as near before the first hit. The second pass runs
    // from the other end: with a reach of 2 and a hit at 5, the first marks 5 to 7 and the second
    // 5 to 3. The cost does not grow with the reach.
    int last = -reach - 1;
    for (int pass = 0; pass < 2; pass++, last = -reach - 1) {
      for (int k = 0; k < length; k++) {
        const int i = pass ? length - 1 - k : k;
        if (from(i)) last = k;
        if (k - last <= reach) to(i);
      }
    }
  };
  for (int y = 0; y < h; y++) {
    run(
        w, rx, [&](int x) { return kind[size_t(y * w + x)] != 0; }, [&](int x) { rows[size_t(y * w + x)] = 1; });
  }
  // Works on the widened rows rather than the source, so each hit grows into a full rectangle.
  for (int x = 0; x < w; x++) {
    run(
        h, ry, [&](int y) { return rows[size_t(y * w + x)] != 0; }, [&](int y) { all[size_t(y * w + x)] = 1; });
  }
  return all;
}

// Halls have boards; what lies before them has not.
Ground::Tiles Sand() {
  Ground::Tiles tiles;
  for (int i = 0; i < 3; i++) {
    const Sprite* tile = Art::Get("floor_desert_" + std::to_string(i));
    // A missing picture becomes an empty tile, which PaintGround skips.
    tiles.push_back(tile ? Engine::ReadPixels(*tile) : Ground::Pixels());
  }
  return tiles;
}

}  // namespace

// As bright as the street: a dimmer land would begin with a seam.
Outside::Look Outside::TownLook() {
  return {false, 1, 0.4f, 12, Rgb255(70, 50, 34), Rgb255(226, 196, 150), 0.8f, 0.08f, 0};
}

Outside::Look Outside::LookOf(Biome biome) {
  switch (biome) {
    case Biome::Desert:
      return {false, 0.7f, 0.45f, 5.5f, Rgb255(84, 64, 46), Rgb255(132, 109, 79), 0.62f, 0.2f};
    case Biome::Town:
      return {false, 0.5f, 0.3f, 7, Rgb255(46, 38, 51), Rgb255(76, 66, 79), 0.6f, 0.16f};
    case Biome::Forest:
      return {false, 0.75f, 0.6f, 5.5f, Rgb255(46, 76, 69), Rgb255(97, 124, 117), 0.6f, 0.26f};
    case Biome::Plantation:
      return {false, 0.68f, 0.5f, 5.5f, Rgb255(69, 66, 43), Rgb255(117, 104, 79), 0.6f, 0.16f};
    case Biome::City:
      return {false, 0.75f, 0.4f, 5.5f, Rgb255(64, 64, 89), Rgb255(104, 104, 124), 0.62f, 0.3f};
    case Biome::Mine:
      return {true, 0.9f, 0.25f, 3.5f, Rgb255(30, 28, 43), Rgb255(18, 16, 26), 0.7f, 0, 0.35f};
    case Biome::Canyon:
      return {false, 0.62f, 0.35f, 5.5f, Rgb255(86, 46, 38), Rgb255(132, 84, 66), 0.62f, 0.16f};
    case Biome::Bayou:
      return {false, 0.78f, 0.5f, 5.5f, Rgb255(48, 69, 58), Rgb255(91, 112, 97), 0.6f, 0.24f};
    case Biome::Fort:
      return {false, 0.7f, 0.42f, 5.5f, Rgb255(84, 79, 69), Rgb255(122, 117, 104), 0.62f, 0.16f};
  }
  return {};
}

bool Outside::Hidden(int room) const {
  // Cells without a cover carry a negative room and are not hidden.
  if (room < 0 || room >= int(w->map->rooms.size())) return false;
  const Room& r = w->map->rooms[size_t(room)];
  return !r.visited && !r.opened;
}

void Outside::Bind(const WorldState& world, const Ground& floor, const Fog& fog) {
  w = &world;
  baked = &floor;
  cells.clear();
  covers.clear();
  // No count of revealed rooms can equal this, so the first Draw paints the field again.
  revealed = -1;
  look = w->run.town ? TownLook() : LookOf(w->CurBiome().biome);
  covered.clear();
  // One entry for each tile key, naming the room that covers it. Later steps read this copy
  // instead of asking the fog.
  for (int key = 0; key < int(w->map->tiles.size()); key++) covered.push_back(int16_t(fog.CoverAt(key)));
  fw = w->map->w + 2 * Margin;
  fh = w->map->h + 2 * Margin;
  area = limits = {-Margin, -Margin, float(fw), float(fh)};
  if (w->run.town) {
    constexpr IntRect street = Town::Street;
    limits = {float(street.x) - 34, float(street.y) - 22, float(street.w) + 68, float(street.h) + 44};
  }
  // Derived from floor and seed alone, so the same floor of the same run grows the same land.
  const int salt = w->run.floor * 7919 + int(w->run.seed & 0xFFFF) * 31 + 5;
  const bool street = !w->run.town && w->CurBiome().biome == Biome::Town;
  PaintGround(look.rock ? baked->TopTiles() : street ? Sand() : baked->FloorTiles(), salt);
  field = std::make_unique<Engine::Texture>(fw, fh, Engine::Filter::Linear);
  PaintField();
  Grid grid = MapKinds();
  // Covers must exist before Grow, because Plant puts scenery into them.
  MakeCovers(grid);
  if (!w->run.town) SetVistas(grid, salt);
  if (!look.rock && look.density > 0) Grow(grid, salt);
  lands.clear(), landOf = -1;
}

void Outside::PaintGround(const Ground::Tiles& tiles, int salt) {
  constexpr int size = 32, side = Repeat * size;
  std::vector<Engine::Rgba> pixels(size_t(side * side));
  const int count = int(tiles.size());
  for (int i = 0; i < Repeat; i++) {
    for (int j = 0; j < Repeat; j++) {
      const int r = TileHash(salt + 7 * j, 13 * i + 3);
      // The first tile fills 11 of 16 squares and the rest share the others. For a hash of 108 and
      // 3 tiles, 108 & 15 is 12, and 1 + 3 % 2 picks tile 2. Testing the count first avoids a
      // division by zero with a single tile.
      const size_t pick = (r & 15) < 11 || count < 2 ? 0 : size_t(1 + (r >> 5) % (count - 1));
      // Copying from a tile that is too small would read past its end, so its square stays blank.
      if (tiles[pick].size() < size * size) continue;
      for (int row = 0; row < size; row++) {
        std::copy_n(&tiles[pick][size_t(row * size)], size, &pixels[size_t((i * size + row) * side + j * size)]);
      }
    }
  }
  ground = std::make_unique<Engine::Texture>(side, side, Engine::Filter::Point, Engine::Wrap::Repeat);
  ground->Upload(pixels);
}

// How near the floor is, for the haze.
void Outside::PaintField() {
  std::vector<float> far(size_t(fw * fh), 1e6f);
  for (int y = 0; y < w->map->h; y++) {
    for (int x = 0; x < w->map->w; x++) {
      // Floor in a hidden room counts as land, or the haze would give the room away.
      if (baked->Shown(x, y) != Tile::Void && !Hidden(covered[size_t(w->map->Key(x, y))]))
        far[size_t((y + Margin) * fw + x + Margin)] = 0;
    }
  }
  constexpr float slant = 1.41421f;
  const auto lower = [&](int x, int y, int dx, int dy, float step) {
    if (x + dx < 0 || x + dx >= fw || y + dy < 0 || y + dy >= fh) return;
    float& here = far[size_t(y * fw + x)];
    here = std::min(here, far[size_t((y + dy) * fw + x + dx)] + step);
  };
  // Two sweeps are enough: the first goes up through the grid and takes distances from the left
  // and the rows before, the second comes back and takes them from the other side. Each looks only
  // at neighbours it has already updated. Steps are straight or diagonal, so a cell 2 across and 1
  // up is 2.41 away.
  for (const int s : {-1, 1}) {
    for (int i = 0; i < fw * fh; i++) {
      const int k = s > 0 ? fw * fh - 1 - i : i, x = k % fw, y = k / fw;
      lower(x, y, s, 0, 1);
      lower(x, y, 0, s, 1);
      lower(x, y, s, s, slant);
      lower(x, y, -s, s, slant);
    }
  }
  std::vector<Engine::Rgba> pixels(far.size());
  for (size_t i = 0; i < far.size(); i++) {
    // Floor cells clamp to 1, and half a cell past the reach it is 0. With a reach of 5.5, a
    // distance of 3.25 gives 0.5 and is stored as 127. The lower limit of 1 prevents a division by
    // zero.
    const float near = Clamp01(1 - (far[i] - 0.5f) / std::max(1.f, look.reach));
    pixels[i] = {uint8_t(255 * near), 0, 0, 255};
  }
  field->Upload(pixels);
}

Outside::Grid Outside::MapKinds() const {
  Grid grid{std::vector<uint8_t>(size_t(fw * fh)), std::vector<int16_t>(size_t(fw * fh), -1)};
  for (int y = 0; y < w->map->h; y++) {
    for (int x = 0; x < w->map->w; x++) {
      const size_t cell = size_t((y + Margin) * fw + x + Margin);
      const int cover = covered[size_t(w->map->Key(x, y))];
      const bool empty = baked->Shown(x, y) == Tile::Void;
      // Being hidden goes before being floor, so a room under cover is not entered as Floor.
      if (Hidden(cover)) {
        grid.kind[cell] = empty ? HiddenVoid : HiddenFloor;
        grid.room[cell] = int16_t(cover);
      } else if (!empty) {
        grid.kind[cell] = Floor;
      }
    }
  }
  // Open cells that touch a hidden room, corners included, join its cover. Rings look only for
  // hidden cells, so they don't spread further, and leaving out the outermost cells keeps the
  // neighbours inside the grid. Between two hidden rooms, the last neighbour looked at decides.
  for (int y = 1; y < fh - 1; y++) {
    for (int x = 1; x < fw - 1; x++) {
      const size_t cell = size_t(y * fw + x);
      if (grid.kind[cell] != Open) continue;
      for (int i = 0; i < 9; i++) {
        const size_t next = size_t((y - 1 + i / 3) * fw + x - 1 + i % 3);
        if (grid.kind[next] != HiddenFloor && grid.kind[next] != HiddenVoid) continue;
        grid.kind[cell] = Ring;
        grid.room[cell] = grid.room[next];
      }
    }
  }
  return grid;
}

void Outside::MakeCovers(const Grid& grid) {
  // The set yields each room once; the -1 of uncovered cells is passed over below.
  for (const int room : std::set<int>(grid.room.begin(), grid.room.end())) {
    const auto own = [&](int x, int y) { return grid.room[size_t(y * fw + x)] == room; };
    if (room >= 0) covers.push_back({room, Joined(fw, fh, own, {-Margin, -Margin}), {}});
  }
}

void Outside::Grow(const Grid& grid, int salt) {
  const BiomeDef& biome = w->run.town ? Content::Stop(Biome::Desert) : w->CurBiome();
  const std::string name(biome.Look());
  std::vector<const Growth*> kinds;
  float total = 0;
  const auto add = [&](std::string_view kind) {
    const auto it =
        std::find_if(std::begin(Growths), std::end(Growths), [&](const Growth& g) { return g.kind == kind; });
    // A kind named in several lists must enter once, or its weight would count twice.
    if (it == std::end(Growths) || std::find(kinds.begin(), kinds.end(), it) != kinds.end()) return;
    // Without a picture for variant 0 a kind is left out, and the others share its chance.
    if (!Picture(it->kind, 0, name)) return;
    kinds.push_back(it);
    total += it->weight;
  };
  std::for_each(biome.decor.begin(), biome.decor.end(), add);
  std::for_each(biome.cover.begin(), biome.cover.end(), add);
  for (const auto& [place, kind] : Besides) {
    if (place == biome.biome) add(kind);
  }
  if (kinds.empty()) return;
  // Nothing grows further from the map's content than 32 cells across or 18 up and down. Outside
  // of town, 2 cells next to it stay empty as well.
  const std::vector<uint8_t> near = Widen(grid.kind, fw, fh, 32, 18), calm = Widen(grid.kind, fw, fh, 2, 2);

  for (int m = 0; 2 * m < fh; m++) {
    for (int q = 0; 2 * q < fw; q++) {
      // Beyond walls it grows in groves with nothing between, and away from the wall: the eye stays in the room.
      const float noise = LandNoise(float(q) / 5, float(m) / 5, salt);
      // Outside of town this climbs from 0 at a noise of 0.6 to 3 at 0.8. A density of 0.2 then
      // becomes 0.6, so about six blocks in ten try to grow something.
      const float thick =
          w->run.town ? 1.5f * Smooth((noise - 0.25f) / 0.55f) + 0.3f : 3 * Smooth((noise - 0.6f) / 0.2f);
      const TileMix place = Mix(3 * q + salt, 5 * m + 7 * salt + 11);
      if (float(place.value & 1023) / 1023 >= look.density * thick) continue;
      // The hash moves the plant within its own block of 2 by 2 cells, which hides the regular
      // spacing.
      const float y = 2 * float(m) + 2 * float((place.raw >> 18) & 255) / 255,
                  x = 2 * float(q) + 2 * float((place.value >> 10) & 255) / 255;
      // The range tests must stay ahead of the lookup, which they keep inside the grid.
      if (x < 1 || y < 1 || x >= float(fw - 1) || y >= float(fh - 1) || !near[size_t(int(y) * fw + int(x))]) continue;
      if (!w->run.town && calm[size_t(int(y) * fw + int(x))]) continue;

      const Vec2 at{x - Margin, y - Margin};
      if (w->run.town &&
          (at.x <= limits.x + 3 || at.x >= limits.Right() - 3 || at.y <= limits.y + 1 || at.y >= limits.Top() - 6))
        continue;

      const TileMix which = Mix(q + 977, salt + 31 * m);
      float p = float(which.value & 65535) / 65535 * total;
      // Needed when the hash is at its maximum: p then equals the total and comes down to 0
      // without going below. Otherwise the weights are subtracted in turn: with 3 and 1.5 and p at
      // 3.6, the first leaves 0.6 and the second is chosen.
      const Growth* kind = kinds.back();
      for (const Growth* k : kinds) {
        p -= k->weight;
        if (p < 0) {
          kind = k;
          break;
        }
      }
      const PropDef* def = Content::Prop(kind->kind);
      const int variants = def ? std::max(1, def->variants) : 1;
      const Sprite* sprite = Picture(kind->kind, (which.value >> 16) % variants, name);
      if (!sprite) sprite = Picture(kind->kind, 0, name);
      if (sprite) Plant(grid, sprite, x, y, which.raw);
    }
  }
}

// Nothing may reach over the floor itself, or belong to two covers.
void Outside::Plant(const Grid& grid, const Sprite* sprite, float x, float y, uint32_t mix) {
  const Engine::Rect box = sprite->Bounds();
  // The whole picture counts, not just its foot, with a small border around it.
  const int x0 = FloorInt(x + box.x - 0.15f), x1 = FloorInt(x + box.Right() + 0.15f);
  const int y0 = FloorInt(y + box.y - 0.15f), y1 = FloorInt(y + box.Top() + 0.15f);
  if (x0 < 0 || y0 < 0 || x1 >= fw || y1 >= fh) return;
  int room = -1;
  bool open = false, onFloor = false;
  for (int cy = y0; cy <= y1; cy++) {
    for (int cx = x0; cx <= x1; cx++) {
      const size_t cell = size_t(cy * fw + cx);
      if (grid.kind[cell] == Floor || grid.kind[cell] == Taken) return;
      if (grid.kind[cell] == Open) {
        open = true;
        continue;
      }
      if (room >= 0 && room != grid.room[cell]) return;
      room = grid.room[cell];
      onFloor |= grid.kind[cell] == HiddenFloor;
    }
  }
  // A thing half on open land and half under a cover would be cut when the cover fades.
  if (open && room >= 0) return;

  SpriteItem item;
  item.sprite = sprite;
  // Snaps to 1/32 of a unit: 5.30 becomes 170 / 32, which is 5.3125.
  item.pos = {std::nearbyint(32 * (x - Margin)) / 32, std::nearbyint(32 * (y - Margin)) / 32};
  const float dim = look.shade > 0 ? std::min(1.f, look.dim * Distinct) : look.dim;
  const float grey = dim * (0.92f + 0.12f * float((mix >> 20) & 15) / 15);
  item.color = {grey, grey, grey, 1};
  // Lower on the screen means further in front, 3 steps to a cell. In a grid 100 high, a foot at
  // 40 gives 180.
  const int depth = Clamp(RoundEven(3 * (float(fh) - y)), 0, 620);
  item.order = depth + SceneryOrder;
  const auto cover = std::find_if(covers.begin(), covers.end(), [&](const Cover& c) { return c.room == room; });
  if (room >= 0 && cover != covers.end()) {
    // What touches the hidden floor has to vanish with the cover. What stands only on the void or
    // the ring around it stays after the room is revealed.
    cover->items.push_back({item, !onFloor});
    return;
  }
  CellAt({x, y}).items.push_back(item);
}

// Expects grid coordinates, which are not negative here, so cutting off the fraction rounds down.
// An x of 37 falls into column 2, whose world area begins at 32 - Margin.
Outside::Cell& Outside::CellAt(Vec2 at) {
  const int x = int(at.x) / CellSize, y = int(at.y) / CellSize;
  Cell& cell = cells[{x, y}];
  cell.at = {float(CellSize * x - Margin), float(CellSize * y - Margin), CellSize, CellSize};
  return cell;
}

void Outside::Draw(Engine::Scene& scene, const Engine::Rect& seen, const Fog& fog) {
  if (DrawYard(scene)) return;
  int shown = 0;
  for (const Cover& cover : covers) shown += !Hidden(cover.room);
  // Painting the field goes over the whole grid, so it is done only when the number of revealed
  // rooms has changed.
  if (shown != revealed) {
    revealed = shown;
    PaintField();
  }
  const auto land = [&](std::span<const Engine::Rect> rects, int order, float alpha) {
    scene.Draw(Engine::GroundItem{
        rects, order, ground.get(), {0, 0, Repeat, Repeat}, {look.dim, look.dim, look.dim, alpha}, true});
  };
  // Dark close behind the wall, then the place's own haze, deeper than the floor: what lies outside steps back. Around
  // the town there is no wall, and the land goes on until the haze takes it.
  const bool wall = look.shade > 0;
  scene.haze = {field.get(),     area,       look.haze, look.fog,         0.9f * look.shade, look.hazeAmount,
                wall ? 0.7f : 1, look.wisps, 6,         1.4f * look.shade};
  // Only where no ground hides it: the gaps of the map, and what lies around.
  const float w0 = float(w->map->w), h0 = float(w->map->h);
  // The side strips span only the map's height, because the other two already cover the corners.
  const Engine::Rect around[] = {
      {area.x, area.y, area.w, -area.y}, {area.x, h0, area.w, Margin}, {area.x, 0, -area.x, h0}, {w0, 0, Margin, h0}};
  // Rounding the corner down can lose almost a unit of width, hence the extra 1. A view from 2.7
  // with a width of 10.5 ends at 13.2; 2 + 11 would fall short, 2 + 12 does not.
  const Engine::Rect whole{std::floor(seen.x), std::floor(seen.y), std::ceil(seen.w) + 1, std::ceil(seen.h) + 1};
  bare.clear();
  const auto add = [&](const Engine::Rect& rect) {
    const Engine::Rect inside = Overlap(rect, limits);
    if (inside.w > 0 && inside.h > 0 && inside.Touches(whole)) bare.push_back(Overlap(inside, whole));
  };
  std::for_each(std::begin(around), std::end(around), add);
  std::for_each(baked->Gaps().begin(), baked->Gaps().end(), add);
  land(bare, LandOrder, 1);
  scene.Draw(Engine::HazeItem{bare, HazeOrder});
  const Engine::Rect wide{seen.x - Near, seen.y - Near, seen.w + 2 * Near, seen.h + 2 * Near};
  for (const auto& [at, cell] : cells) {
    if (!wide.Touches(cell.at)) continue;
    for (const SpriteItem& item : cell.items) scene.Draw(item);
  }
  for (Cover& cover : covers) {
    const float fade = fog.FadeOf(cover.room);
    if (fade > 0) {
      land(cover.rects, CoverOrder, fade);
      // Land and haze fade as one picture: where there was nothing to hide, nothing changes.
      const float clean = 1 - look.hazeAmount;
      // The land below already has haze, so haze at the plain fade would be too weak halfway. With
      // an amount of 0.5 and a fade of 0.5 this gives 0.5 / 0.75, about 0.67; at a fade of 1 it is
      // 1.
      scene.Draw(Engine::HazeItem{cover.rects, CoverOrder + 700, fade / (clean + look.hazeAmount * fade)});
    }
    for (const Covered& thing : cover.items) {
      if (!wide.Contains(thing.item.pos) || (fade <= 0 && !thing.stays)) continue;
      SpriteItem item = thing.item;
      // Moves the thing from the scenery layers to the same depth above the cover's land. A depth
      // of 180 becomes CoverOrder + 181, still below the cover's haze at 700.
      if (fade > 0) item.order += CoverOrder + 1 - SceneryOrder;
      // What stays keeps its full strength, so it doesn't blink when it drops back to its ordinary
      // layer at the end of the fade.
      if (!thing.stays) item.color.a = fade;
      scene.Draw(item);
    }
  }
}

}  // namespace Dravo::View
