/*
 * Loads the pictures for a biome and decides how tiles, rooms and town houses look. ReadTiles,
 * MarkShops, RaiseHouseWalls and ReadRoomFloors fill the members that painting reads, so they run
 * before it. MakeStyle draws a room's tint, pattern and marks from the run's seed and floor, which
 * gives the same look at each bake. ToneAt and Pattern then turn the styles into colour and
 * brightness for single places.
 */
#include <algorithm>
#include <cmath>

#include "sim/content/BiomeDef.h"
#include "sim/content/Town.h"
#include "sim/state/FloorMap.h"
#include "sim/state/RunState.h"
#include "sim/state/Terrain.h"
#include "sim/state/WorldState.h"
#include "view/base/Art.h"
#include "view/land/Arena.h"
#include "view/land/Ground.h"
#include "view/land/Pixels.h"

// Which pictures a floor is painted from, and how each of its rooms and houses looks.
namespace Dravo::View {

namespace {

constexpr float FloorDim = 0.8f;  // of every floor outside the town
constexpr float MostTop = 0.6f;   // of the floor's brightness: brighter walls would outshine the fighters between them

// The mean colour on a scale from 0 to 1; the alpha of the pixels is not weighed in.
Color AverageOf(const Ground::Pixels& tile) {
  Color sum{0, 0, 0};
  const float part = 1 / (255 * float(tile.size()));
  for (const Engine::Rgba p : tile)
    sum = {sum.r + part * float(p.r), sum.g + part * float(p.g), sum.b + part * float(p.b)};
  return sum;
}
// The weights add up to 1, so white has a brightness of 1, and green counts most.
float Brightness(Color c) {
  return 0.3f * c.r + 0.59f * c.g + 0.11f * c.b;
}

}  // namespace

void Ground::ReadTiles(const std::string& biome) {
  // A missing picture becomes a full-sized tile of default pixels, so that code which indexes its
  // pixels still finds them.
  const auto one = [](const std::string& key) {
    const Sprite* sprite = Art::Get(key);
    return sprite ? Engine::ReadPixels(*sprite) : Pixels(TilePixels * TilePixels);
  };
  // Numbered tiles, as many as there are. Numbers may be left out.
  const auto set = [](const std::string& prefix, int from, int to) {
    Tiles found;
    // The upper number is exclusive: from 0 to 6 tries the numbers 0 to 5.
    for (int i = from; i < to; i++) {
      const Sprite* sprite = Art::TryGet(prefix + std::to_string(i));
      if (sprite) found.push_back(Engine::ReadPixels(*sprite));
    }
    return found;
  };
  // The plain picture sits at index 0 even when no variant exists, so these sets are never empty.
  const auto plainFirst = [&](const std::string& key, Tiles variants) {
    variants.insert(variants.begin(), one(key));
    return variants;
  };
  floors = set("floor_" + biome + "_", 0, 6);
  // The marks and the brightness below read floors[0], so there has to be one.
  if (floors.empty()) floors.push_back(one("floor_" + biome + "_0"));
  marks.clear();
  // Compares each variant with the first floor and keeps the pixels that differ. The mark of
  // floors[i] lands in marks[i - 1].
  for (size_t i = 1; i < floors.size(); i++) {
    std::vector<MarkPixel>& mark = marks.emplace_back();
    for (int at = 0; at < TilePixels * TilePixels; at++) {
      const Engine::Rgba own = floors[i][size_t(at)];
      if (own != floors[0][size_t(at)]) mark.push_back({at % TilePixels, at / TilePixels, own});
    }
  }
  markStep = biome == "town" || biome == "city" ? 8 : 1;
  tops = plainFirst("wall_top_" + biome, set("wall_top_" + biome + "_", 1, 3));
  agedTop = w->run.town ? Pixels{} : one("wall_top_" + biome + "_aged");
  // Dims wall tops that are too bright beside the floor, but never brightens them. A floor of 0.5
  // and a top of 0.6 give 0.6 * 0.5 / 0.6 = 0.5, while a top of 0.2 would give 1.5 and is held at
  // 1. The 0.01 prevents a division by zero for black tops.
  topLight =
      std::min(1.f, MostTop * Brightness(AverageOf(floors[0])) / std::max(0.01f, Brightness(AverageOf(tops[0]))));
  faces = plainFirst("wall_face_" + biome, w->run.town ? Tiles{} : set("wall_face_" + biome + "_", 1, 8));
  crowns = w->run.town ? Tiles{} : set("wall_crown_" + biome + "_", 0, 8);
  wallEnd = w->run.town ? Pixels{} : one("wall_end_" + biome);
  decals = set("dc_" + biome + "_", 0, 10);
  troddenFloor = one("floor_" + biome + "_way");
  driftedFloor = one("floor_" + biome + "_drift");
  shopFloors = set("floor_shop_", 0, 4);
  porches = set("floor_porch_", 0, 2);
  // Cleared first, since a picture that isn't found must leave this empty and not as an earlier
  // bake filled it.
  shopTop.clear();
  if (const Sprite* sprite = Art::TryGet("wall_top_shop")) shopTop = Engine::ReadPixels(*sprite);
  shopFaces.clear();
  if (Art::TryGet("wall_face_shop")) shopFaces = plainFirst("wall_face_shop", set("wall_face_shop_", 1, 6));
  banner.clear();
  if (const Sprite* sprite = Art::TryGet("wall_" + w->floorBoss)) banner = Engine::ReadPixels(*sprite);
  for (const auto& [key, piece] : w->terrain->railTiles) {
    // Rails are kept from bake to bake and read once for each piece. The keys are views, so the
    // text they point to must outlive the map.
    if (!rails.count(piece)) rails[piece] = one("dc_" + std::string(piece));
  }
}

void Ground::MarkHut(IntRect hut) {
  const auto mark = [&](int x, int y) {
    if (w->map->Get(x, y) == Tile::Floor) shopTile[size_t(w->map->Key(x, y))] = 1;
  };
  // The outermost ring is left out as the hut's walls. A hut of 6 x 5 at (10, 10) gets x from 11
  // to 14 and y from 11 to 13.
  for (int y = hut.y + 1; y <= hut.y + hut.h - 2; y++) {
    for (int x = hut.x + 1; x <= hut.x + hut.w - 2; x++) mark(x, y);
  }
  // The lowest row is the exception: where it is floor and not wall, the planks run on through the
  // opening.
  for (int x = hut.x; x < hut.x + hut.w; x++) mark(x, hut.y);
}

// Stores and houses have planks inside, and boards before the door.
void Ground::MarkShops() {
  const FloorMap& map = *w->map;
  shopTile.assign(map.tiles.size(), 0);
  porchTile.assign(map.tiles.size(), 0);
  for (const Room& room : map.rooms) {
    const auto hut = w->huts.find(room.id);
    // A shop with a hut has planks in the hut alone; the rest of its room and its passages stay as
    // they are.
    if (room.type == RoomType::Shop && hut != w->huts.end()) {
      MarkHut(hut->second);
      continue;
    }
    if (room.type != RoomType::Shop && room.interior.empty()) continue;
    for (int y = room.cellRect.y; y < room.cellRect.y + room.cellRect.h; y++) {
      for (int x = room.cellRect.x; x < room.cellRect.x + room.cellRect.w; x++) {
        // The rectangle of cells can hold tiles of other rooms or of none, so the room's number is
        // checked as well.
        if (map.Get(x, y) == Tile::Floor && RoomOf(x, y) == room.id) shopTile[size_t(map.Key(x, y))] = 1;
      }
    }
    for (const Link& link : map.links) {
      if (!link.OpensTo(room.id)) continue;
      // A link may name this room at either end. Sorting the ends out makes step point away from
      // the room.
      const Int2 own = link.a == room.id ? link.cellA : link.cellB, other = link.a == room.id ? link.cellB : link.cellA;
      const Int2 step = other - own;
      constexpr int longestPassage = 20, porchDepth = 4;
      for (const Int2 door : link.tiles) {
        Int2 t = door;
        // Goes from the door back towards the room and lays planks until the room's own tiles
        // begin, the floor ends or 20 tiles are done.
        for (int i = 0; i < longestPassage && map.Get(t.x, t.y) == Tile::Floor && RoomOf(t.x, t.y) != room.id;
             i++, t = t - step) {
          shopTile[size_t(map.Key(t.x, t.y))] = 1;
        }
        if (room.type == RoomType::Shop) continue;
        t = door + step;
        // Goes the other way, outwards from the door, for up to four tiles of porch.
        for (int i = 0; i < porchDepth && map.Get(t.x, t.y) == Tile::Floor; i++, t = t + step) {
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
    const Sprite* wallpaper = room.interior.empty() ? nullptr : Art::TryGet("wall_house_" + room.interior);
    // A house without a wallpaper picture gets no storeys and keeps walls of the usual height.
    if (!wallpaper) continue;
    const Pixels all = Engine::ReadPixels(*wallpaper);
    // Pixels start with the lowest row, so the first tile's worth is the lower half of the wall.
    const auto half = all.begin() + TilePixels * TilePixels;
    wallpapers[size_t(room.id)] = {Pixels(all.begin(), half), Pixels(half, all.end())};
    const Sprite* cut = Art::TryGet("wall_cut_" + room.interior);
    if (!cut) cut = Art::TryGet("wall_cut");
    if (cut) cutWalls[size_t(room.id)] = Engine::ReadPixels(*cut);
    const IntRect r = room.rect;
    // One column more at each side takes in the side walls. The writes below count on the map
    // having that column, and two rows above and below the room.
    for (int x = r.x - 1; x <= r.x + r.w; x++) {
      for (int y = r.y; y <= r.y + r.h; y++) {
        // A wall with floor directly below it is one that is seen from the front, and it gets the
        // two storeys.
        if (map.Get(x, y) != Tile::Wall || map.Get(x, y - 1) != Tile::Floor) continue;
        storeys[size_t(map.Key(x, y))] = Lower;
        storeys[size_t(map.Key(x, y + 1))] = Upper;
      }
      for (int y = r.y + r.h + 1; y <= r.y + r.h + 2; y++) {
        Storey& storey = storeys[size_t(map.Key(x, y))];
        // Upper tiles are kept. In a room with y = 10 and h = 6, a back wall at 16 is Lower, 17 is
        // Upper, and just 18 becomes Ridge.
        if (storey == NoHouse) storey = Ridge;
      }
      // VisibleTile shows this row as empty, whatever the map has there.
      storeys[size_t(map.Key(x, r.y - 2))] = Doorstep;
    }
  }
}

void Ground::ReadRoomFloors(const Engine::Rect& within) {
  // Rooms outside the given area stay empty, so only chunks within it may be painted afterwards.
  roomFloors.assign(w->map->rooms.size(), {});
  for (const Room& room : w->map->rooms) {
    const IntRect r = room.rect;
    if (!within.Touches({float(r.x), float(r.y), float(r.w), float(r.h)})) continue;
    const Sprite* houseFloor = room.interior.empty() ? nullptr : Art::TryGet("floor_house_" + room.interior);
    roomFloors[size_t(room.id)] = houseFloor ? Engine::ReadPixels(*houseFloor) : ArenaFloor(*w, room);
  }
}

// Every house has its own boards, scrubbed, stained, oiled or worn grey, and its own walls.
const Ground::HouseTones* Ground::TonesOf(std::string_view house) {
  // The numbers are red, green, blue and saturation, for the boards and then for the walls. Empty
  // braces stand for a tone that changes nothing.
  static constexpr struct {
    std::string_view house;
    HouseTones tones;
  } houses[] = {{Town::House::Bank, {{0.8f, 0.72f, 0.72f, 0.8f}, {1.8f, 1.54f, 1.46f, 0.1f}}},
                {Town::House::Church, {{0.86f, 0.86f, 0.9f, 0.62f}, {1.5f, 1.52f, 1.66f, 0.1f}}},
                {Town::House::Doctor, {{1, 1.01f, 1.04f, 0.5f}, {1.9f, 2, 2.1f, 0.1f}}},
                {Town::House::Gunsmith, {{0.8f, 0.79f, 0.8f, 0.62f}, {0.95f, 1.1f, 1.4f, 0.15f}}},
                {Town::House::Saloon, {{0.8f, 0.74f, 0.73f, 0.76f}, {}}},
                {Town::House::Sheriff, {{0.84f, 0.84f, 0.84f, 0.74f}, {1.4f, 1.25f, 1.1f, 0.25f}}},
                {Town::House::Stable, {{}, {1.4f, 1.05f, 0.8f, 0.5f}}},
                {Town::House::Store, {{0.98f, 0.95f, 0.9f, 0.86f}, {1, 1.2f, 0.92f, 0.15f}}}};
  for (const auto& row : houses) {
    // Points into a static table, so callers may keep it and must not free it.
    if (row.house == house) return &row.tones;
  }
  return nullptr;
}

const Room* Ground::HouseAt(int x, int y) const {
  if (!w->run.town) return nullptr;
  for (const Room& room : w->map->rooms) {
    const IntRect r = room.rect;
    // One tile more at the sides and below, but three above, to take in the raised walls: y = 10
    // and h = 6 cover the rows 9 to 18, up to the ridge.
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
  // Each n stands for a fixed draw of this room. A new property should take an unused n, which
  // leaves the looks of existing rooms unchanged.
  const auto chance = [seed](uint32_t n) { return TileShare(n * 7919 + seed, 31 * n + 3); };
  const bool town = w->run.town, plain = room < 0 || town;
  RoomStyle style;
  if (!town) {  // not much, or floors lose their own warm colour
    // A draw of 0.5 gives (0.08 + 0.92) * 0.8 = 0.8, the same brightness as tiles of no room.
    const float bright = room < 0 ? 0.8f : (chance(1) * 0.16f + 0.92f) * FloorDim;
    const float warm = room < 0 ? 0 : (chance(2) - 0.5f) * 0.07f;
    const float saturation = room < 0 ? 0.9f : chance(3) * 0.16f + 1;
    // Warmth raises red and lowers blue by the same share, with green following at a third of it
    // or so.
    style.tone = {bright * (1 + warm), bright * (1 + 0.3f * warm), bright * (1 - warm), saturation};
  } else if (room >= 0) {
    const HouseTones* house = TonesOf(w->map->rooms[size_t(room)].interior);
    if (house) style.tone = house->boards;
  }
  // The factor stays below 4 so that even a draw of 1 gives 3, the last pattern. A draw of 0.6
  // gives 2, Patches.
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
    // The lower limit keeps Pattern from dividing by a tiny radius in narrow rooms.
    style.radius = std::max(3.f, float(std::min(r.rect.w, r.rect.h)) / 2);
  }
  return style;
}

// Neighbouring rooms blend over a margin of two tiles, and walls take the tint of the floor beside them.
Ground::Tone Ground::ToneAt(int x, int y) const {
  // Has to start at zero, as a default Tone is all ones and would shift the mean.
  Tone sum{0, 0, 0, 0};
  float n = 0;
  for (int dy = -2; dy <= 2; dy++) {
    for (int dx = -2; dx <= 2; dx++) {
      // With no wall between two rooms, a tile right at the border takes 15 of 25 shares from its
      // own room, the next one 20, and the third all of them.
      if (VisibleTile(x + dx, y + dy) != Tile::Floor) continue;
      const Tone& tone = StyleOf(RoomOf(x + dx, y + dy)).tone;
      sum = {sum.r + tone.r, sum.g + tone.g, sum.b + tone.b, sum.saturation + tone.saturation};
      n++;
    }
  }
  // Deep inside walls there is no floor to average, and the style for no room steps in.
  return n > 0 ? Tone{sum.r / n, sum.g / n, sum.b / n, sum.saturation / n} : StyleOf(-1).tone;
}

// How bright the room's pattern makes the floor at a place: 1 is unchanged.
float Ground::Pattern(const RoomStyle& style, float x, float y) {
  const float s = style.scale, ox = style.offset.x, oy = style.offset.y;
  float p = 0;
  switch (style.pattern) {
    case RoomStyle::None:
      return 1;
    case RoomStyle::Clouds:
      // The second layer is 2.7 times finer and swaps the offsets, so the two don't run in step.
      p = 0.65f * SoftNoise(s * x + ox, s * y + oy) + 0.35f * SoftNoise(oy + 2.7f * s * x, 2.7f * s * y + ox);
      break;
    case RoomStyle::Streaks: {
      // Turns the place into a distance along the streaks and one across them. Noise that changes
      // about nine times faster across (3.2 to 0.35) is drawn out into stripes.
      const float d = style.along.x * x + style.along.y * y, e = style.along.x * y - style.along.y * x;
      p = 0.7f * SoftNoise(ox + 0.35f * s * d, oy + 3.2f * s * e) + 0.3f * SoftNoise(1.1f * d + oy, 1.1f * e);
      break;
    }
    case RoomStyle::Patches: {
      const float n = SoftNoise(ox + 1.5f * s * x, 1.5f * s * y + oy);
      // Cuts the noise into three flat levels, which gives patches with hard edges.
      p = n > 0.62f ? 0.12f : n > 0.52f ? 0.4f : 0.78f;
      break;
    }
    case RoomStyle::Radial: {
      // Full at the centre, and down to 1.05 - 0.6 = 0.45 at the distance of the radius.
      const float q = Clamp01(1.05f - 0.6f * Dist({x, y}, style.centre) / style.radius);
      p = 0.75f * q + 0.25f * SoftNoise(0.8f * x + ox, 0.8f * y + oy);
      break;
    }
  }
  // A p of 0.62 leaves the floor unchanged, and the result is rounded to steps of 1/28. With p =
  // 0.78 and a strength of 0.18, 1.063 becomes 30/28 = 1.071.
  return std::nearbyint(((p - 0.62f) * style.strength * 2.2f + 1) * 28) / 28;
}

}  // namespace Dravo::View
