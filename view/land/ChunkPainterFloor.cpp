#include <algorithm>
#include <cmath>

#include "sim/state/RunState.h"
#include "sim/state/Terrain.h"
#include "sim/state/WorldState.h"
#include "view/land/ChunkPainter.h"
#include "view/land/Pixels.h"

// A tile of floor: its boards, sand or rock, the marks and ways on it, and the shade of walls in town. Elsewhere
// ChunkPainterRelief.cpp lays the shade.
namespace Dravo::View {

namespace {

using Engine::Rgba;

constexpr float DecalOpacity = 0.6f;  // at full strength it would look like loot
constexpr float OccludedHue = 0.8f;   // how much deeper the floor's own colour is where walls take its light

constexpr float HeightScale = 0.15f;            // of the ground's ups and downs
constexpr float SlabSize = 2.4f;                // tiles
constexpr float JointWidth = 3.f / TilePixels;  // between two slabs
constexpr float NearTerraceEdge = 0.1f;         // in height: so near, the edge of a terrace changes the light
constexpr int DecalSize = 16, DecalEvery = 9;

// Above 0 on the upper of two terraces.
float TerraceHeight(Vec2 p) {
  const float u = HeightScale * (0.8f * p.x + 0.6f * p.y), v = HeightScale * (0.8f * p.y - 0.6f * p.x);
  return SoftNoise(u + 11, 1.4f * v) + 0.24f * SoftNoise(0.6f * p.x + 0.3f * p.y, 0.6f * p.y - 0.3f * p.x + 40) - 0.64f;
}

// Whether two slabs of rock meet there. In places dust has filled the joint.
bool IsJoint(Vec2 p) {
  if (SoftNoise(0.5f * p.x + 70, 0.5f * p.y) < 0.42f) return false;
  const int x = FloorInt(p.x / SlabSize), y = FloorInt(p.y / SlabSize);
  float nearest = 99, second = 99;
  for (int i = 0; i < 9; i++) {
    const int cx = x - 1 + i % 3, cy = y - 1 + i / 3, hash = TileHash(cx + 301, cy);
    const Vec2 middle{float(cx) + float(hash >> 4 & 255) / 255, float(cy) + float(hash >> 12 & 255) / 255};
    const float distance = Dist(middle * SlabSize, p);
    second = std::min(second, std::max(nearest, distance));
    nearest = std::min(nearest, distance);
  }
  return second - nearest < JointWidth;
}

}  // namespace

// The walls around a tile of floor, and how much light they leave where nothing throws a shade.
struct ChunkPainter::WallsAround {
  bool above, left, right, below, aboveLeft, aboveRight;

  float Light(int px, int py) const {
    float light = 1;
    if (above && py >= 12) {
      light = 1 - 0.34f * Stepped(float(py - 11) / 20);
    } else if (aboveLeft || aboveRight) {
      const float toLeft = aboveLeft ? std::hypot(float(px), float(py - 31)) : 99;
      const float toRight = aboveRight ? std::hypot(float(px - 31), float(py - 31)) : 99;
      const float distance = std::min(toLeft, toRight);
      if (distance < 14) light = 1 - 0.22f * Stepped((14 - distance) / 14);
    }
    if (left && px <= 9) {
      light *= 1 - 0.2f * Stepped(float(10 - px) / 10);
    } else if (right && px >= 23) {
      light *= 1 - 0.16f * Stepped(float(px - 22) / 10);
    }
    if (below && py <= 4) light *= 1 - 0.14f * float(5 - py) / 5;
    return light;
  }
};

// What is known of a tile before its pixels are painted.
struct ChunkPainter::FloorTile {
  int x, y;
  TilePictures pictures;
  Pixels marked, strewn;     // the floor with its marks; in town, a see-through picture of what lies on it
  bool street = false;       // of the town
  bool mayBeShaded = false;  // by a house or a wall
  bool hasStrewn = false;    // `strewn` holds something
  bool hasTraces = false;    // `traces` hold something
  Traces::Amounts traces;    // of use and weather
  const Pixels* rail = nullptr;
  std::vector<Roads::Segment> road;

  struct Spot {  // pattern, light and soil are the same for 2 x 2 pixels
    float pattern = 1, ambient = 1;
    Rgba soil{};
  };
  std::array<Spot, Size * Size / 4> spots;
  const Spot& SpotAt(int px, int py) const { return spots[size_t(py / 2 * Size / 2 + px / 2)]; }
};

void ChunkPainter::PaintFloor(int tx, int ty, uint32_t seed) const {
  const int x = x0 + tx, y = y0 + ty, key = map.Key(x, y);
  FloorTile floor{x, y};
  ReadFloor(floor, seed);
  const TilePictures& pictures = floor.pictures;
  const WallsAround around = FindWallsAround(x, y);
  const bool planks = g.HasPlanks(key), town = g.w->run.town;
  const bool shadedLater = !town && !planks;                                                 // by PaintRelief
  const Corners corners = planks && g.HouseWallTone(x, y) ? Corners{} : FloorCorners(x, y);  // houses have square ones
  const Tone tone = g.ToneAt(x, y);
  const float tint = town ? TownTint : shadedLater ? 0 : TrailTint;
  // Behind a slanted wall this tile shows the wall's top, aged like the top on the tile beside it.
  const bool agedTop = corners.Any() && !town && pictures.top != &g.shopTop;
  const Pixels aged = agedTop ? AgedTop(x, y, *pictures.top) : Pixels{};
  const Pixels& top = agedTop ? aged : *pictures.top;
  for (int py = 0; py < Size; py++) {
    // A boss's ground takes the tint of the room; the rugs of a house keep their own colours.
    const Rgba* roomFloor = RoomFloorRow(x, y, py);
    const Rgba *arena = town ? nullptr : roomFloor, *rug = town ? roomFloor : nullptr;
    const Rgba* litter = pictures.boards ? nullptr : g.traces.LitterRow(x, y, py);
    for (int px = 0; px < Size; px++) {
      const FloorTile::Spot& spot = floor.SpotAt(px, py);
      Rgba c = Occluded(FloorColor(floor, px, py, litter, arena), tone, spot.pattern, spot.ambient);
      if (rug) Blend(c, rug[px]);
      float light = shadedLater ? 1 : around.Light(px, py);
      int which = 0;
      const float d = corners.Any() ? CornerDistance(corners, px, py, which) : 0;
      if (d > OuterRound && which < 2) {
        c = (*pictures.face)[size_t((py + 11) % Size * Size + px)];  // the wall above comes down into the floor
        light = 0.8f;
      } else if (d > OuterRound) {
        Rgba own = top[size_t(py * Size + px)];
        own.a = 255;  // the alpha of an aged pixel is only its threshold
        Pixel(tx, ty, px, py) = agedTop ? Lit(own, SlantLight(), TrailTint) : own;
        continue;
      } else if (d > InnerRound) {
        light *= 0.6f;
      }
      Pixel(tx, ty, px, py) = Lit(c, light, tint);
    }
  }
  const bool plain = !pictures.boards && !around.above && !corners.Any() && !floor.rail && floor.road.empty();
  const bool ownLitter = RoomFloorRow(x, y, 0);
  if (plain && !ownLitter && (!g.w->run.town || Soil::GrassGroups({float(x), float(y)})) && !g.decals.empty() &&
      (seed >> 9) % DecalEvery == 0)
    PaintDecal(tx, ty, seed, tone);
}

void ChunkPainter::PaintDecal(int tx, int ty, uint32_t seed, const Tone& tone) const {
  const Pixels& decal = g.decals[(seed >> 13) % g.decals.size()];
  const int left = int(seed >> 16 & 15), low = int(TileBits(x0 + tx, y0 + ty) >> 20 & 15);
  for (int i = 0; i < DecalSize * DecalSize; i++) {
    const Rgba c = decal[size_t(i)];
    if (!c.a) continue;
    Blend(Pixel(tx, ty, left + i % DecalSize, low + i / DecalSize), Tinted(c, tone, 1, uint8_t(DecalOpacity * c.a)));
  }
}

ChunkPainter::WallsAround ChunkPainter::FindWallsAround(int x, int y) const {
  const bool above = IsWall(x, y + 1), left = IsWall(x - 1, y), right = IsWall(x + 1, y);
  return {above,
          left,
          right,
          IsWall(x, y - 1),
          !above && !left && IsWall(x - 1, y + 1),
          !above && !right && IsWall(x + 1, y + 1)};
}

void ChunkPainter::ReadFloor(FloorTile& floor, uint32_t seed) const {
  const int x = floor.x, y = floor.y, key = map.Key(x, y);
  floor.pictures = PicturesOf(x, y, Tile::Floor, seed);
  const bool boards = floor.pictures.boards;
  if (!boards) floor.pictures.tile = &FloorWithMarks(x, y, floor.marked);
  floor.mayBeShaded = g.mayBeShaded[size_t(key)] && !g.HasPlanks(key);
  floor.street = g.w->run.town && !boards;
  floor.hasTraces = !boards && g.traces.Read(x, y, floor.traces);
  const auto rail = g.w->terrain->railTiles.find(key);
  if (rail != g.w->terrain->railTiles.end()) floor.rail = &g.rails.at(rail->second);
  if (floor.street) {
    floor.road = g.roads.SegmentsNear(x, y);
    floor.hasStrewn = g.soil.DrawStrewn(x, y, floor.strewn);
  }
  ReadSpots(floor);
}

void ChunkPainter::ReadSpots(FloorTile& floor) const {
  const int x = floor.x, y = floor.y;
  const bool boards = floor.pictures.boards;
  const Ground::RoomStyle& style = g.StyleOf(g.RoomOf(x, y));
  const bool plain = boards || style.pattern == Ground::RoomStyle::None;
  const bool patternEnds = !plain && TouchesOtherRoom(x, y);
  const bool terraced = !boards && !RoomFloorRow(x, y, 0);
  const std::vector<Soil::Patch> patches = floor.street ? g.soil.PatchesNear(x, y) : std::vector<Soil::Patch>();
  for (int i = 0; i < Size * Size / 4; i++) {
    FloorTile::Spot& spot = floor.spots[size_t(i)];
    const int px = i % (Size / 2) * 2 + 1, py = i / (Size / 2) * 2 + 1;
    const Vec2 p{float(x) + float(px) / Size, float(y) + float(py) / Size};
    if (!plain) spot.pattern = CalmPattern(style, p);
    if (patternEnds) spot.pattern = 1 + (spot.pattern - 1) * PatternShare(x, y, p);
    if (terraced) spot.pattern *= TerraceLight(p);
    if (!boards) spot.ambient = g.AmbientLight(p);
    if (!floor.street) continue;
    spot.soil = Soil::ColorAt(patches, p, floor.road.empty() ? Rgba{0, 0, 0, 0} : Roads::MudAt(floor.road, p));
  }
}

// The colour before the room's tint. `arena` is the ground that a boss has made, `litter` what was left on the floor;
// null where there is none.
Rgba ChunkPainter::FloorColor(const FloorTile& floor, int px, int py, const Rgba* litter, const Rgba* arena) const {
  const size_t at = size_t(py * Size + px);
  Rgba c = (*floor.pictures.tile)[at];
  if (litter) Blend(c, litter[px]);
  if (floor.hasTraces) AddTraces(c, floor, px, py, litter && litter[px].a);
  if (arena) Blend(c, arena[px]);
  if (floor.rail && (*floor.rail)[at].a > 128) {
    c = (*floor.rail)[at];
    const bool city = !g.w->run.town && map.biome == Biome::City;
    if (city) c = {Byte(1.3f * c.r), Byte(1.3f * c.g), Byte(1.25f * c.b), 255};
  }
  if (floor.street) LayStreet(c, floor, px, py);
  return c;
}

// What use and weather have made of the floor's own colour.
void ChunkPainter::AddTraces(Rgba& c, const FloorTile& floor, int px, int py, bool littered) const {
  const size_t at = size_t(py * Size + px);
  if (floor.traces.way[at] > g.troddenFloor[at].a) {
    c = g.troddenFloor[at];
    if (g.traces.IsEarth())
      c = Lit(c, Traces::RutLight(floor.traces.middle[at], floor.x * Size + px, floor.y * Size + py), 0);
  }
  if (!littered && floor.traces.drift[at] > g.driftedFloor[at].a) c = g.driftedFloor[at];
}

void ChunkPainter::LayStreet(Rgba& c, const FloorTile& floor, int px, int py) const {
  Blend(c, floor.SpotAt(px, py).soil);
  if (floor.hasStrewn) Blend(c, floor.strewn[size_t(py * Size + px)]);
  if (floor.mayBeShaded) {
    const Vec2 p{float(floor.x) + (float(px) + 0.5f) / Size, float(floor.y) + (float(py) + 0.5f) / Size};
    c = Shaded(c, g.HouseShade(p), floor.x * Size + px, floor.y * Size + py);
  }
}

// The marks of its neighbours reach into a tile, too.
const ChunkPainter::Pixels& ChunkPainter::FloorWithMarks(int x, int y, Pixels& buffer) const {
  buffer.clear();
  for (int i = 0; i < 9 && !g.marks.empty(); i++) {
    const int fromX = x - 1 + i % 3, fromY = y - 1 + i / 3;
    if (!IsFloor(fromX, fromY)) continue;
    const Ground::RoomStyle& style = g.StyleOf(g.RoomOf(fromX, fromY));
    const uint32_t seed = uint32_t(TileHash(fromX, fromY)), place = HashBits(seed + 77);
    if (int(seed & 15) < 16 - style.markOdds) continue;
    const bool first = !(seed >> 8 & 1), any = (seed >> 6 & 7) == 7;
    const uint32_t n = first ? uint32_t(style.favouriteMarks[0]) : any ? seed >> 9 : uint32_t(style.favouriteMarks[1]);
    const auto shift = [&](uint32_t bits) { return int(bits % Size) / g.markStep * g.markStep - Size / 2; };
    const int dx = shift(place >> 4) + Size * (fromX - x), dy = shift(place >> 12) + Size * (fromY - y);
    if (std::abs(dx) >= Size || std::abs(dy) >= Size) continue;
    const bool mirrored = place >> 20 & 1;
    if (buffer.empty()) buffer = g.floors[0];
    for (const Ground::MarkPixel& pixel : g.marks[n % g.marks.size()]) {
      const int px = (mirrored ? Size - 1 - pixel.x : pixel.x) + dx, py = pixel.y + dy;
      if (px >= 0 && py >= 0 && px < Size && py < Size) buffer[size_t(py * Size + px)] = pixel.color;
    }
  }
  return buffer.empty() ? g.floors[0] : buffer;
}

const Rgba* ChunkPainter::RoomFloorRow(int room, int x, int y, int py) const {
  if (room < 0 || g.roomFloors[size_t(room)].empty()) return nullptr;
  const IntRect r = map.rooms[size_t(room)].rect;
  if (!r.Contains({x, y})) return nullptr;
  return &g.roomFloors[size_t(room)][size_t((((y - r.y) * Size + py) * r.w + x - r.x) * Size)];
}

// Where the corner of a wall is cut off, the floor of the room before it goes on.
Rgba ChunkPainter::FloorBehindCorner(int x, int y, Int2 toFloor, Rgba c, int px, int py) const {
  const int fx = x + toFloor.x, fy = y + toFloor.y, room = g.RoomOf(fx, fy);
  const Rgba* arena = RoomFloorRow(room, x, y, py);
  if (arena) Blend(c, arena[px]);
  const Ground::RoomStyle& style = g.StyleOf(room);
  const Vec2 p{float(x) + float(px / 2 * 2 + 1) / Size, float(y) + float(py / 2 * 2 + 1) / Size};
  const bool plain = style.pattern == Ground::RoomStyle::None;
  const float pattern = plain ? 1 : 1 + (CalmPattern(style, p) - 1) * PatternShare(fx, fy, p);
  return Occluded(c, g.ToneAt(fx, fy), arena ? pattern : pattern * TerraceLight(p), g.AmbientLight(p));
}

// Lays the shade of walls nearby. It deepens the floor's own colour: blue shade would turn sand and earth to cement.
Rgba ChunkPainter::Occluded(Rgba c, Tone tone, float light, float ambient) {
  tone.saturation *= 1 + OccludedHue * (1 - ambient);
  return Tinted(c, tone, light * ambient, 255);
}

// At full strength patches would look like camouflage under a fight, streaks like smears and clouds like smoke. The
// floor keeps the average brightness of the full pattern: on a paler floor, pale clothes would be hard to see.
float ChunkPainter::CalmPattern(const Ground::RoomStyle& style, Vec2 p) {
  using Style = Ground::RoomStyle;
  const float strength = style.pattern == Style::Radial ? 1 : style.pattern == Style::Clouds ? 0.6f : 0.3f;
  const float average = 1 - 0.26f * style.strength;
  return average + strength * (Ground::Pattern(style, p.x, p.y) - average);
}

bool ChunkPainter::TouchesOtherRoom(int x, int y) const {
  for (int i = 0; i < 9; i++) {
    const int nx = x - 1 + i % 3, ny = y - 1 + i / 3;
    if (IsFloor(nx, ny) && g.RoomOf(nx, ny) != g.RoomOf(x, y)) return true;
  }
  return false;
}

// A room's pattern runs out over the last tile before a passage, so that no seam shows.
float ChunkPainter::PatternShare(int x, int y, Vec2 p) const {
  float share = 1;
  for (int i = 0; i < 9; i++) {
    const int nx = x - 1 + i % 3, ny = y - 1 + i / 3;
    if (!IsFloor(nx, ny) || g.RoomOf(nx, ny) == g.RoomOf(x, y)) continue;
    const float dx = std::max({float(nx) - p.x, p.x - float(nx + 1), 0.f});
    const float dy = std::max({float(ny) - p.y, p.y - float(ny + 1), 0.f});
    share = std::min(share, std::hypot(dx, dy));
  }
  return std::nearbyint(4 * share) / 4;
}

// The ground lies in low terraces, some wide as a room: one is a little paler than the next, and its edge catches the
// light or throws a shade. The upper ones of rocky places are bare rock. Flat floors that people laid have none.
float ChunkPainter::TerraceLight(Vec2 p) const {
  if (!g.traces.IsEarth()) return 1;
  const float height = TerraceHeight(p);
  const bool upper = height > 0;
  if (std::abs(height) < NearTerraceEdge) {
    const auto upperAt = [p](float pixels) { return TerraceHeight(p + Vec2{-pixels, pixels} / Size) > 0; };
    if (upper != upperAt(2)) return upper ? 1.05f : 0.88f;
    if (!upper && upperAt(4)) return 0.93f;
  }
  if (!upper) return 0.99f;
  const bool rocky = map.biome == Biome::Mine || map.biome == Biome::Canyon;
  return rocky && IsJoint(p) ? 0.89f : 1.01f;
}

}  // namespace Dravo::View
