#include "view/land/Ground.h"

#include <algorithm>
#include <atomic>
#include <cmath>
#include <thread>
#include <utility>

#include "sim/base/Vec.h"
#include "sim/content/BiomeDef.h"
#include "sim/town/Town.h"
#include "sim/world/FloorMap.h"
#include "sim/world/Prop.h"
#include "sim/world/RunState.h"
#include "sim/world/Terrain.h"
#include "sim/world/WorldState.h"
#include "view/base/Art.h"
#include "view/land/Arena.h"
#include "view/land/Orders.h"
#include "view/land/Pixels.h"

namespace Dravo::View {

namespace {

constexpr float FloorDim = 0.8f;  // of every floor outside the town
constexpr float MostTop = 0.6f;   // of the floor's brightness: brighter walls would outshine who fights between them
constexpr float LoadWithin = 2, KeepWithin = 5;            // units around the screen: where chunks get their textures
constexpr float MostOcclusion = 0.2f, OcclusionSteps = 7;  // what walls nearby take of the light
constexpr float DarkestNearWalls = 12;                     // of the 25 tiles around: more walls change nothing
constexpr float HeightStep = 20;                           // of those that are kept, in a unit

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

Color AverageOf(const Ground::Pixels& tile) {
  Color sum{0, 0, 0};
  const float part = 1 / (255 * float(tile.size()));
  for (const Engine::Rgba p : tile)
    sum = {sum.r + part * float(p.r), sum.g + part * float(p.g), sum.b + part * float(p.b)};
  return sum;
}
float Brightness(Color c) {
  return 0.3f * c.r + 0.59f * c.g + 0.11f * c.b;
}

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
  if (tile == Tile::Void) return storey ? Tile::Wall : tile;
  return IsTownBorder(x, y) ? Tile::Floor : tile;
}

// === Before the painting

void Ground::ReadTiles(const std::string& biome) {
  const auto one = [](const std::string& key, int size) {
    const Sprite* sprite = Art::Get(key);
    return sprite ? Engine::ReadPixels(*sprite) : Pixels(size_t(size * size));
  };
  // Numbered tiles, as many as there are. Numbers may be left out.
  const auto set = [](const std::string& prefix, int from, int to) {
    Tiles found;
    for (int i = from; i < to; i++) {
      const Sprite* sprite = Art::TryGet(prefix + std::to_string(i));
      if (sprite) found.push_back(Engine::ReadPixels(*sprite));
    }
    return found;
  };
  const auto plainFirst = [&](const std::string& key, Tiles variants) {
    variants.insert(variants.begin(), one(key, TilePixels));
    return variants;
  };
  floors = set("floor_" + biome + "_", 0, 6);
  if (floors.empty()) floors.push_back(one("floor_" + biome + "_0", TilePixels));
  marks.clear();
  for (size_t i = 1; i < floors.size(); i++) {
    std::vector<MarkPixel>& mark = marks.emplace_back();
    for (int at = 0; at < TilePixels * TilePixels; at++) {
      const Engine::Rgba own = floors[i][size_t(at)];
      if (own != floors[0][size_t(at)]) mark.push_back({at % TilePixels, at / TilePixels, own});
    }
  }
  markStep = biome == "town" || biome == "city" ? 8 : 1;
  floorColor = AverageOf(floors[0]);
  tops = plainFirst("wall_top_" + biome, set("wall_top_" + biome + "_", 1, 3));
  agedTop = w->run.town ? Pixels{} : one("wall_top_" + biome + "_aged", TilePixels);
  topLight = std::min(1.f, MostTop * Brightness(floorColor) / std::max(0.01f, Brightness(AverageOf(tops[0]))));
  faces = plainFirst("wall_face_" + biome, w->run.town ? Tiles{} : set("wall_face_" + biome + "_", 1, 8));
  crowns = w->run.town ? Tiles{} : set("wall_crown_" + biome + "_", 0, 8);
  wallEnd = w->run.town ? Pixels{} : one("wall_end_" + biome, TilePixels);
  decals = set("dc_" + biome + "_", 0, 10);
  troddenFloor = one("floor_" + biome + "_way", TilePixels);
  driftedFloor = one("floor_" + biome + "_drift", TilePixels);
  shopFloors = set("floor_shop_", 0, 4);
  porches = set("floor_porch_", 0, 2);
  shopTop.clear();
  if (const Sprite* sprite = Art::TryGet("wall_top_shop")) shopTop = Engine::ReadPixels(*sprite);
  shopFaces.clear();
  if (Art::TryGet("wall_face_shop")) shopFaces = plainFirst("wall_face_shop", set("wall_face_shop_", 1, 6));
  banner.clear();
  if (const Sprite* sprite = Art::TryGet("wall_" + w->floorBoss)) banner = Engine::ReadPixels(*sprite);
  for (const auto& [key, piece] : w->terrain->railTiles) {
    if (!rails.count(piece)) rails[piece] = one("dc_" + std::string(piece), TilePixels);
  }
}

void Ground::MarkHut(IntRect hut) {
  const auto mark = [&](int x, int y) {
    if (w->map->Get(x, y) == Tile::Floor) shopTile[size_t(w->map->Key(x, y))] = 1;
  };
  for (int y = hut.y + 1; y <= hut.y + hut.h - 2; y++) {
    for (int x = hut.x + 1; x <= hut.x + hut.w - 2; x++) mark(x, y);
  }
  for (int x = hut.x; x < hut.x + hut.w; x++) mark(x, hut.y);
}

// Stores and houses have planks inside, and boards before the door.
void Ground::MarkShops() {
  const FloorMap& map = *w->map;
  shopTile.assign(map.tiles.size(), 0);
  porchTile.assign(map.tiles.size(), 0);
  for (const Room& room : map.rooms) {
    const auto hut = w->huts.find(room.id);
    if (room.type == RoomType::Shop && hut != w->huts.end()) {
      MarkHut(hut->second);
      continue;
    }
    if (room.type != RoomType::Shop && room.interior.empty()) continue;
    for (int y = room.cellRect.y; y < room.cellRect.y + room.cellRect.h; y++) {
      for (int x = room.cellRect.x; x < room.cellRect.x + room.cellRect.w; x++) {
        if (map.Get(x, y) == Tile::Floor && RoomOf(x, y) == room.id) shopTile[size_t(map.Key(x, y))] = 1;
      }
    }
    for (const Link& link : map.links) {
      if (link.sealedShut || (link.a != room.id && link.b != room.id)) continue;
      const Int2 own = link.a == room.id ? link.cellA : link.cellB, other = link.a == room.id ? link.cellB : link.cellA;
      const Int2 step = other - own;
      for (const Int2 door : link.tiles) {
        Int2 t = door;
        for (int i = 0; i < 20 && map.Get(t.x, t.y) == Tile::Floor && RoomOf(t.x, t.y) != room.id; i++, t = t - step) {
          shopTile[size_t(map.Key(t.x, t.y))] = 1;
        }
        if (room.type == RoomType::Shop) continue;
        t = door + step;
        for (int i = 0; i < 4 && map.Get(t.x, t.y) == Tile::Floor; i++, t = t + step) {
          porchTile[size_t(map.Key(t.x, t.y))] = 1;
        }
      }
    }
  }
}

void Ground::RaiseHouseWalls() {
  const FloorMap& map = *w->map;
  storeys.assign(map.tiles.size(), NoHouse);
  wallpapers.assign(map.rooms.size(), {});
  cutWalls.assign(map.rooms.size(), {});
  for (const Room& room : map.rooms) {
    const Sprite* paper = room.interior.empty() ? nullptr : Art::TryGet("wall_house_" + room.interior);
    if (!paper) continue;
    const Pixels all = Engine::ReadPixels(*paper);
    const auto half = all.begin() + TilePixels * TilePixels;
    wallpapers[size_t(room.id)] = {Pixels(all.begin(), half), Pixels(half, all.end())};
    const Sprite* cut = Art::TryGet("wall_cut_" + room.interior);
    if (!cut) cut = Art::TryGet("wall_cut");
    if (cut) cutWalls[size_t(room.id)] = Engine::ReadPixels(*cut);
    const IntRect r = room.rect;
    const auto wall = [&](int x, int y) { return map.Get(x, y) == Tile::Wall; };
    for (int x = r.x - 1; x <= r.x + r.w; x++) {
      for (int y = r.y; y <= r.y + r.h; y++) {
        if (!wall(x, y) || map.Get(x, y - 1) != Tile::Floor) continue;
        storeys[size_t(map.Key(x, y))] = Lower;
        storeys[size_t(map.Key(x, y + 1))] = Upper;
      }
      for (int y = r.y + r.h + 1; y <= r.y + r.h + 2; y++) {
        Storey& storey = storeys[size_t(map.Key(x, y))];
        if (storey == NoHouse) storey = Ridge;
      }
      storeys[size_t(map.Key(x, r.y - 2))] = Doorstep;
    }
  }
}

void Ground::ReadRoomFloors(const Engine::Rect& within) {
  roomFloors.assign(w->map->rooms.size(), {});
  for (const Room& room : w->map->rooms) {
    const IntRect r = room.rect;
    if (!within.Touches({float(r.x), float(r.y), float(r.w), float(r.h)})) continue;
    const Sprite* spread = room.interior.empty() ? nullptr : Art::TryGet("floor_house_" + room.interior);
    roomFloors[size_t(room.id)] = spread ? Engine::ReadPixels(*spread) : ArenaFloor(*w, room);
  }
}

// Every house has its own boards, scrubbed, stained, oiled or worn grey, and its own walls.
const Ground::HouseTones* Ground::TonesOf(std::string_view house) {
  static constexpr struct {
    std::string_view house;
    HouseTones colours;
  } houses[] = {{Town::House::Bank, {{0.8f, 0.72f, 0.72f, 0.8f}, {1.8f, 1.54f, 1.46f, 0.1f}}},
                {Town::House::Church, {{0.86f, 0.86f, 0.9f, 0.62f}, {1.5f, 1.52f, 1.66f, 0.1f}}},
                {Town::House::Doctor, {{1, 1.01f, 1.04f, 0.5f}, {1.9f, 2, 2.1f, 0.1f}}},
                {Town::House::Gunsmith, {{0.8f, 0.79f, 0.8f, 0.62f}, {0.95f, 1.1f, 1.4f, 0.15f}}},
                {Town::House::Saloon, {{0.8f, 0.74f, 0.73f, 0.76f}, {}}},
                {Town::House::Sheriff, {{0.84f, 0.84f, 0.84f, 0.74f}, {1.4f, 1.25f, 1.1f, 0.25f}}},
                {Town::House::Stable, {{}, {1.4f, 1.05f, 0.8f, 0.5f}}},
                {Town::House::Store, {{0.98f, 0.95f, 0.9f, 0.86f}, {1, 1.2f, 0.92f, 0.15f}}}};
  for (const auto& row : houses) {
    if (row.house == house) return &row.colours;
  }
  return nullptr;
}

const Room* Ground::HouseAt(int x, int y) const {
  if (!w->run.town) return nullptr;
  for (const Room& room : w->map->rooms) {
    const IntRect r = room.rect;
    if (!room.interior.empty() && IntRect{r.x - 1, r.y - 1, r.w + 2, r.h + 4}.Contains({x, y})) return &room;
  }
  return nullptr;
}

const Ground::Tone* Ground::HouseWallTone(int x, int y) const {
  const Room* house = HouseAt(x, y);
  return house ? &TonesOf(house->interior)->walls : nullptr;
}

Ground::RoomStyle Ground::MakeStyle(int room) const {
  const uint32_t run = uint32_t(w->run.floor) * 977 + uint32_t(w->run.seed & 0xFFFF);
  const uint32_t seed = uint32_t(TileHash(131 * uint32_t(room) + 17, run));
  const auto chance = [seed](uint32_t n) { return TileShare(n * 7919 + seed, 31 * n + 3); };
  const bool town = w->run.town, plain = room < 0 || town;
  RoomStyle style;
  if (!town) {  // not much, or floors lose their own warm colour
    const float bright = room < 0 ? 0.8f : (chance(1) * 0.16f + 0.92f) * FloorDim;
    const float warm = room < 0 ? 0 : (chance(2) - 0.5f) * 0.07f;
    const float saturation = room < 0 ? 0.9f : chance(3) * 0.16f + 1;
    style.tone = {bright * (1 + warm), bright * (1 + 0.3f * warm), bright * (1 - warm), saturation};
  } else if (room >= 0) {
    const HouseTones* house = TonesOf(w->map->rooms[size_t(room)].interior);
    if (house) style.tone = house->boards;
  }
  style.pattern = plain ? RoomStyle::None : RoomStyle::Pattern(int(chance(4) * 3.999f));
  style.strength = chance(5) * 0.12f + 0.12f;
  style.scale = chance(6) * 0.26f + 0.16f;
  const float angle = chance(7) * Pi;
  style.along = {std::cos(angle), std::sin(angle)};
  style.offset = {chance(8) * 97, chance(9) * 97};
  style.favouriteMarks[0] = int(chance(10) * 64);
  style.favouriteMarks[1] = int(chance(11) * 64);
  if (!plain) {
    const Room& r = w->map->rooms[size_t(room)];
    style.markOdds = int(chance(12) * 2.999f) + 2;  // more marks would show the grid
    style.centre = r.center;
    style.radius = std::max(3.f, float(std::min(r.rect.w, r.rect.h)) / 2);
  }
  return style;
}

// Neighbouring rooms blend over a margin of two tiles, and walls take the tint of the floor beside them.
Ground::Tone Ground::ToneAt(int x, int y) const {
  Tone sum{0, 0, 0, 0};
  float n = 0;
  for (int dy = -2; dy <= 2; dy++) {
    for (int dx = -2; dx <= 2; dx++) {
      if (VisibleTile(x + dx, y + dy) != Tile::Floor) continue;
      const Tone& tone = StyleOf(RoomOf(x + dx, y + dy)).tone;
      sum = {sum.r + tone.r, sum.g + tone.g, sum.b + tone.b, sum.saturation + tone.saturation};
      n++;
    }
  }
  return n > 0 ? Tone{sum.r / n, sum.g / n, sum.b / n, sum.saturation / n} : StyleOf(-1).tone;
}

// How bright the floor is there.
float Ground::Pattern(const RoomStyle& style, float x, float y) {
  const float s = style.scale, ox = style.offset.x, oy = style.offset.y;
  float p = 0;
  switch (style.pattern) {
    case RoomStyle::None:
      return 1;
    case RoomStyle::Clouds:
      p = 0.65f * SoftNoise(s * x + ox, s * y + oy) + 0.35f * SoftNoise(oy + 2.7f * s * x, 2.7f * s * y + ox);
      break;
    case RoomStyle::Streaks: {
      const float d = style.along.x * x + style.along.y * y, e = style.along.x * y - style.along.y * x;
      p = 0.7f * SoftNoise(ox + 0.35f * s * d, oy + 3.2f * s * e) + 0.3f * SoftNoise(1.1f * d + oy, 1.1f * e);
      break;
    }
    case RoomStyle::Patches: {
      const float n = SoftNoise(ox + 1.5f * s * x, 1.5f * s * y + oy);
      p = n > 0.62f ? 0.12f : n > 0.52f ? 0.4f : 0.78f;
      break;
    }
    case RoomStyle::Radial: {
      const float q = Clamp01(1.05f - 0.6f * Dist({x, y}, style.centre) / style.radius);
      p = 0.75f * q + 0.25f * SoftNoise(0.8f * x + ox, 0.8f * y + oy);
      break;
    }
  }
  return std::nearbyint(((p - 0.62f) * style.strength * 2.2f + 1) * 28) / 28;
}

// === Height and shade

Sun Ground::SunOf(Biome biome) {
  const auto sun = [](float x, float y, float length, float dark) { return Sun{Normalized({x, y}), length, dark}; };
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

bool Ground::GrassGrows(Vec2 p) const {
  return !w->run.town || (Soil::GrassGroups(p) && roads.DistanceTo(p) > 0.3f);
}

bool Ground::IsTownBorder(int x, int y) const {
  constexpr IntRect street = Town::Street;
  constexpr int width = 6;
  constexpr IntRect outer{street.x - width, street.y - width, street.w + 2 * width, street.h + 2 * width};
  return w->run.town && outer.Contains({x, y}) && !street.Contains({x, y});
}

void Ground::BuildHeights() {
  const FloorMap& map = *w->map;
  const bool evening = w->run.town || w->Final();
  sun = evening ? Sun{Normalized({0.9f, -0.42f}), w->run.town ? 1.15f : 1.3f, 0.44f} : SunOf(w->CurBiome().biome);
  heights.assign(map.tiles.size() * 4, 0);
  const auto solid = [&](int x, int y) {
    const Tile tile = VisibleTile(x, y);
    return tile == Tile::Wall || tile == Tile::Cracked;
  };
  for (int y = 0; y < map.h; y++) {
    for (int x = 0; x < map.w; x++) {
      if (!solid(x, y)) continue;
      for (int i = 0; i < 4; i++)
        heights[size_t((2 * y + i / 2) * 2 * map.w + 2 * x + i % 2)] = uint8_t(RoundEven(WallHeight * HeightStep));
    }
  }
  FindNearWalls();
  houseShades.clear();
  for (const Prop* p : w->props) {
    const bool home = p->role == Prop::HomeFront;
    const Vec2 foot{p->pos.x, p->pos.y - p->half.y};
    if (home || p->role == Prop::HouseFront) AddHouseShade(home ? "" : p->house, foot);
  }
}

void Ground::FindNearWalls() {
  const FloorMap& map = *w->map;
  // Shade comes from the left and from above, as far as a wall throws it.
  const int nx = CeilInt(std::abs(sun.dir.x * WallHeight * sun.length)) + 1;
  const int ny = CeilInt(std::abs(sun.dir.y * WallHeight * sun.length)) + 1;
  mayBeShaded.assign(map.tiles.size(), 0);
  nearWalls.assign(map.tiles.size(), 0);
  for (int y = 0; y < map.h; y++) {
    for (int x = 0; x < map.w; x++) {
      if (VisibleTile(x, y) != Tile::Floor) continue;
      for (int i = 0; i < 25; i++)
        nearWalls[size_t(map.Key(x, y))] += VisibleTile(x - 2 + i % 5, y - 2 + i / 5) != Tile::Floor;
      bool tall = false;
      for (int k = 0; k <= ny && !tall; k++) {
        for (int l = 0; l <= nx && !tall; l++) tall = IsTall(x - l, y + k);
      }
      mayBeShaded[size_t(map.Key(x, y))] = tall;
    }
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

bool Ground::IsTall(int x, int y) const {
  if (!w->map->Inside(x, y)) return false;
  const size_t across = size_t(2 * w->map->w), at = size_t(2 * y) * across + size_t(2 * x);
  return heights[at] > 0 || heights[at + 1] > 0 || heights[at + across] > 0 || heights[at + across + 1] > 0;
}

float Ground::ShadeAt(Vec2 p) const {
  if (heights.empty()) return 0;
  const FloorMap& map = *w->map;
  const int tx = int(p.x), ty = int(p.y);
  if (!map.Inside(tx, ty) || !mayBeShaded[size_t(map.Key(tx, ty))]) return 0;
  if (InHouseShade(p)) return 1;
  const float top = sun.length * WallHeight;
  float best = 0;
  for (float h = 0.07f; h < top; h += 0.14f) {
    const Vec2 q = p - sun.dir * h;
    const int cx = int(2 * q.x), cy = int(2 * q.y);
    if (cx < 0 || cy < 0 || cx >= 2 * map.w || cy >= 2 * map.h) break;
    const float reach = sun.length * (heights[size_t(cy * 2 * map.w + cx)] / HeightStep);
    if (reach <= h) continue;
    best = std::max(best, Clamp01((reach - h) / 0.45f) * (1 - 0.5f * h / reach));
    if (best > 0.9f) break;
  }
  return best;
}

// === Baking

void Ground::Bake(const WorldState& world) {
  w = &world;
  floorMap = world.map.get();
  landOutline.Refresh(world);
  for (auto& [cell, chunk] : chunks) FreeTexture(chunk);
  chunks.clear();
  coverage.assign(w->map->tiles.size(), Nothing);
  ReadRoomFloors({0, 0, float(w->map->w), float(w->map->h)});  // first: the pack keeps the last page that was read
  ReadTiles(w->run.town ? "desert" : w->CurBiome().Look());
  MarkShops();
  RaiseHouseWalls();
  styles.clear();
  for (int room = -1; room < int(w->map->rooms.size()); room++) styles.push_back(MakeStyle(room));
  BuildHeights();
  roads.Build(world);
  soil.Build(world, roads);
  traces.Build(world);

  // Each thread paints whole chunks; they only read what stands above.
  const int across = (w->map->w + ChunkTiles - 1) / ChunkTiles, up = (w->map->h + ChunkTiles - 1) / ChunkTiles;
  std::vector<Painted> painted(size_t(across * up));
  std::atomic<int> next = 0;
  const auto work = [&] {
    Pixels canvas;
    for (int i = next++; i < across * up; i = next++) painted[size_t(i)] = Paint(i % across, i / across, canvas);
  };
  {
    std::vector<std::jthread> threads;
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
  radius += 4;  // so far a wall's outline depends on its steps
  const auto chunk = [](float v) { return FloorInt(v / ChunkTiles); };
  const int left = std::max(0, chunk(at.x - radius)), right = chunk(at.x + radius) + 1;
  const int low = std::max(0, chunk(at.y - radius)), high = chunk(at.y + radius) + 1;
  landOutline.Refresh(*w);
  BuildHeights();  // a wall that is gone throws no shade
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
  FreeTexture(chunk);  // what it showed until now
  const Vec2 corner{float(cx * ChunkTiles), float(cy * ChunkTiles)};
  const auto parts = [&](Coverage wanted, bool low) {
    const auto part = [&](int x, int y) {
      const int i = y * ChunkTiles + x;
      const bool ground = painted.mixed[i] || VisibleTile(cx * ChunkTiles + x, cy * ChunkTiles + y) == Tile::Floor;
      return painted.tiles[i] == wanted && (wanted == Wholly && ground) == low;
    };
    return CoverTiles(ChunkTiles, ChunkTiles, part, corner);
  };
  chunk.floor = parts(Wholly, true), chunk.walls = parts(Wholly, false), chunk.edges = parts(Partly, false);
  chunk.walls.insert(chunk.walls.end(), painted.walls.begin(), painted.walls.end());
  for (int i = 0; i < ChunkTiles * ChunkTiles; i++) {
    const int x = cx * ChunkTiles + i % ChunkTiles, y = cy * ChunkTiles + i / ChunkTiles;
    if (w->map->Inside(x, y)) coverage[size_t(w->map->Key(x, y))] = painted.tiles[i];
  }
}

std::vector<uint8_t> Ground::WallMask(int left, int low, int width, int height) const {
  std::vector<uint8_t> found(size_t(width * height));
  const auto mark = [&](const Engine::Rect& r) {
    const int x0 = std::max(0, RoundEven(TilePixels * r.x) - left), y0 = std::max(0, RoundEven(TilePixels * r.y) - low);
    const int x1 = std::min(width, RoundEven(TilePixels * r.Right()) - left);
    const int y1 = std::min(height, RoundEven(TilePixels * r.Top()) - low);
    for (int y = y0; y < y1 && x0 < x1; y++) std::fill_n(&found[size_t(y * width + x0)], x1 - x0, uint8_t(1));
  };
  const float pixel = 1.f / TilePixels;
  const Engine::Rect area{pixel * float(left), pixel * float(low), pixel * float(width), pixel * float(height)};
  for (const auto& [cell, chunk] : chunks) {
    if (!area.Touches({float(cell.first * ChunkTiles), float(cell.second * ChunkTiles), ChunkTiles, ChunkTiles})) {
      continue;
    }
    for (const Engine::Rect& r : chunk.walls) mark(r);
    for (const Engine::Rect& r : chunk.edges) mark(r);
  }
  return found;
}

void Ground::FindGaps() {
  gaps = CoverTiles(w->map->w, w->map->h, [&](int x, int y) { return coverage[size_t(w->map->Key(x, y))] != Wholly; });
}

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
  for (auto& [cell, chunk] : chunks) {
    if (!keep.Touches(areaOf(cell))) FreeTexture(chunk);
  }
  bool mayLoadAhead = true;
  for (auto& [cell, chunk] : chunks) {
    const Engine::Rect area = areaOf(cell);
    const bool visible = view.Touches(area);
    if (!chunk.texture && (visible || (load.Touches(area) && std::exchange(mayLoadAhead, false)))) Upload(chunk);
    if (!visible) continue;
    Engine::GroundItem ground{.texture = chunk.texture.get(), .area = area, .solid = true};
    const auto draw = [&](const std::vector<Engine::Rect>& rects, int order) {
      ground.rects = rects, ground.order = order;
      scene.Draw(ground);
    };
    draw(chunk.floor, GroundOrder);
    draw(chunk.walls, WallOrder);
    ground.solid = false;
    draw(chunk.edges, WallOrder);
  }
}

}  // namespace Dravo::View
