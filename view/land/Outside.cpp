/*
 * Draws the land beyond the walls: a repeating ground texture, plants around the town, a haze that
 * depends on the distance to the floor, and covers of land over secret rooms that are still
 * hidden. Bind prepares all of this for a floor and has to run before Draw, which only repaints
 * the distance field when a covered room is revealed. World and ground are kept as pointers and
 * must outlive their use here. Grids named field are the map with Margin tiles added on each side,
 * so a world position plus Margin gives a field position.
 */
#include "view/land/Outside.h"

#include <algorithm>
#include <climits>
#include <set>

#include "sim/content/BiomeDef.h"
#include "sim/content/Content.h"
#include "sim/content/PropDef.h"
#include "sim/content/Town.h"
#include "sim/state/FloorMap.h"
#include "sim/state/RunState.h"
#include "sim/state/WorldState.h"
#include "view/base/Art.h"
#include "view/land/Orders.h"
#include "view/land/Pixels.h"

namespace Dravo::View {

namespace {

// Plants use at most 620 orders from SceneryOrder, so they end at LandOrder + 630, below the haze.
// CoverHazeOrder is 19110 and so still lies under FogOrder.
constexpr int SceneryOrder = LandOrder + 10, HazeOrder = LandOrder + 650, CoverHazeOrder = CoverOrder + 700;
constexpr int TownRepeat = 24;   // tiles after which the town's land repeats
constexpr int CellSize = 16;     // tiles
constexpr float PlantReach = 6;  // units that a plant may reach into view
constexpr float PlantDensity = 0.4f;

// What grows around the town.
struct Growth {
  std::string_view kind, art;
  float weight;
};
constexpr Growth Growths[] = {{"cactus", "cactus", 3},        {"deadtree", "deadtree", 1.5f},
                              {"rock", "rock_desert", 2.5f},  {"barrelcactus", "barrelcactus", 1.5f},
                              {"scrub", "scrub", 3},          {"bones", "bones", 0.7f},
                              {"cowskull", "cowskull", 0.5f}, {"boulder", "boulder_desert", 2}};

Color Rgb255(float r, float g, float b) {
  return {r / 255, g / 255, b / 255, 1};
}

// Blends the random values of the four surrounding grid corners, first along x and then along y.
// The same salt gives the same pattern again.
float LandNoise(float x, float y, int salt) {
  const float fx = std::floor(x), fy = std::floor(y);
  const auto at = [&](int a, int b) { return TileShare(salt + 17 * a, 29 * b + 101); };
  const int i = int(fx), j = int(fy);
  const float s = Smooth(x - fx), low = at(i, j) + (at(i + 1, j) - at(i, j)) * s;
  const float high = at(i, j + 1) + (at(i + 1, j + 1) - at(i, j + 1)) * s;
  return low + (high - low) * Smooth(y - fy);
}

// Only variant 0 falls back to the picture without a suffix. Other variants give null if they have
// no picture, and GrowPlants then asks again for variant 0.
const Sprite* PropPicture(std::string_view kind, int variant) {
  const std::string plain = "prop_" + std::string(kind);
  const Sprite* sprite = Art::TryGet(plain + "_v" + std::to_string(variant));
  return sprite || variant ? sprite : Art::TryGet(plain);
}

// Marks all that lies within rx cells along the row and then ry along the column of a marked cell.
std::vector<uint8_t> Dilated(const std::vector<uint8_t>& marked, int w, int h, int rx, int ry) {
  // The first pass writes to `rows` and not back to its input, since fresh marks would otherwise
  // count as sources and spread on without end.
  std::vector<uint8_t> rows(marked.size()), all(marked.size());
  const auto spread = [](int length, int reach, auto isMarked, auto mark) {
    for (const bool backwards : {false, true}) {
      // Starts just out of reach, so nothing is marked before the first source. With reach 2 and a
      // source at 5, the forward run marks 5 to 7 and the backward run 3 to 5.
      int last = -reach - 1;
      for (int k = 0; k < length; k++) {
        const int i = backwards ? length - 1 - k : k;
        if (isMarked(i)) last = k;
        if (k - last <= reach) mark(i);
      }
    }
  };
  for (int y = 0; y < h; y++) {
    spread(
        w, rx, [&](int x) { return marked[size_t(y * w + x)] != 0; }, [&](int x) { rows[size_t(y * w + x)] = 1; });
  }
  for (int x = 0; x < w; x++) {
    spread(
        h, ry, [&](int y) { return rows[size_t(y * w + x)] != 0; }, [&](int y) { all[size_t(y * w + x)] = 1; });
  }
  return all;
}

// The tiles in the picture of a land that show something bright, such as a lamp.
std::vector<Int2> LitTiles(const std::vector<Engine::Rgba>& pixels, int wide, int deep) {
  constexpr int leastPixels = 4;
  std::vector<Int2> lit;
  for (int i = 0; i < wide * deep; i++) {
    int bright = 0;
    for (int k = 0; k < TilePixels * TilePixels; k++) {
      const int x = i % wide * TilePixels + k % TilePixels, y = i / wide * TilePixels + k / TilePixels;
      const Engine::Rgba& p = pixels[size_t(y * wide * TilePixels + x)];
      // Counts warm, strong pixels: red 220 with blue 100 counts, but with blue 110 it does not,
      // as the limit is 220 / 2.
      bright += p.r > 190 && p.b < p.r / 2;
    }
    if (bright >= leastPixels) lit.push_back({i % wide, i / wide});
  }
  return lit;
}

}  // namespace

// As bright as the street: a dimmer land would begin with a seam.
Outside::HazeStyle Outside::TownHaze() {
  return {Rgb255(70, 50, 34), Rgb255(226, 196, 150), 0.8f, 0.08f, 12, 0};
}

// Sets the two colours and leaves the other fields of the style at their defaults.
Outside::HazeStyle Outside::HazeStyleOf(Biome biome) {
  switch (biome) {
    case Biome::Desert:
      return {Rgb255(84, 64, 46), Rgb255(132, 109, 79)};
    case Biome::Town:
      return {Rgb255(34, 44, 68), Rgb255(58, 74, 104)};
    case Biome::Forest:
      return {Rgb255(46, 76, 69), Rgb255(97, 124, 117)};
    case Biome::Plantation:
      return {Rgb255(69, 66, 43), Rgb255(117, 104, 79)};
    case Biome::City:
      return {Rgb255(64, 64, 89), Rgb255(104, 104, 124)};
    case Biome::Mine:
      return {Rgb255(30, 28, 43), Rgb255(18, 16, 26)};
    case Biome::Canyon:
      return {Rgb255(86, 46, 38), Rgb255(132, 84, 66)};
    case Biome::Bayou:
      return {Rgb255(48, 69, 58), Rgb255(91, 112, 97)};
    case Biome::Fort:
      return {Rgb255(84, 79, 69), Rgb255(122, 117, 104)};
  }
  return {};
}

// A tile outside the secret rooms is expected to carry a negative number, which counts as not
// hidden here. The answer changes during play, once the room is visited or opened.
bool Outside::StillHidden(int room) const {
  if (room < 0 || room >= int(w->map->rooms.size())) return false;
  const Room& r = w->map->rooms[size_t(room)];
  return !r.visited && !r.opened;
}

void Outside::Bind(const WorldState& world, const Ground& floor, const Fog& fog) {
  w = &world;
  ground = &floor;
  cells.clear();
  covers.clear();
  // No count of revealed covers equals -1, so the first Draw paints the distance field again.
  roomsRevealed = -1;
  // The style, the secret rooms and the field's size must be set before PaintDistanceField, which
  // reads all three.
  style = w->run.town ? TownHaze() : HazeStyleOf(w->CurBiome().biome);
  secretRoomAt.clear();
  for (int key = 0; key < int(w->map->tiles.size()); key++) secretRoomAt.push_back(int16_t(fog.SecretRoomAt(key)));
  fieldW = w->map->w + 2 * Margin;
  fieldH = w->map->h + 2 * Margin;
  fieldArea = landArea = {-Margin, -Margin, float(fieldW), float(fieldH)};
  if (w->run.town) {
    constexpr IntRect street = Town::Street;
    landArea = {float(street.x) - 34, float(street.y) - 22, float(street.w) + 68, float(street.h) + 44};
  }
  // Built from the floor and the run's seed, so the same floor of the same run grows the same
  // land.
  const int salt = w->run.floor * 7919 + int(w->run.seed & 0xFFFF) * 31 + 5;
  distanceField = std::make_unique<Engine::Texture>(fieldW, fieldH, Engine::Filter::Linear);
  PaintDistanceField();
  if (w->run.town) {
    PaintTownLand(ground->FloorTiles(), salt);
    GrowPlants(salt);
  } else {
    PlaceLandTexture();
    MakeCovers();
  }
  yard.clear(), yardRoom = -1;
}

// Shifts the land's picture for each floor, so that most of its lamps are seen, and few lie under the edge of a wall,
// with only their light coming out.
void Outside::PlaceLandTexture() {
  const Sprite* land = Art::Get("land_" + std::string(w->CurBiome().Look()));
  if (!land) return;
  landTexture =
      std::make_unique<Engine::Texture>(int(land->w), int(land->h), Engine::Filter::Point, Engine::Wrap::Repeat);
  const std::vector<Engine::Rgba> pixels = Engine::ReadPixels(*land);
  landTexture->Upload(pixels);
  const int wide = int(land->w) / TilePixels, deep = int(land->h) / TilePixels, w0 = w->map->w, h0 = w->map->h;
  std::vector<uint8_t> open;
  // Land shows where the visible tile is Void; other tiles hide it.
  for (int i = 0; i < w0 * h0; i++) open.push_back(ground->VisibleTile(i % w0, i / w0) == Tile::Void);
  const std::vector<uint8_t> beside = Dilated(open, w0, h0, 3, 3);
  const std::vector<Int2> lit = LitTiles(pixels, wide, deep);
  int best = INT_MIN;
  // Tries each shift by whole tiles and keeps the one with the highest worth; on a tie the earlier
  // one stays. Without lit tiles the worth is 0 throughout, and the picture is not shifted.
  for (int i = 0; i < wide * deep; i++) {
    const Int2 from{i % wide, i / wide};
    int worth = 0;
    for (const Int2 lamp : lit) {
      // Finds the first map row where the shifted lamp appears, then steps by the picture's
      // height. With deep = 10, a lamp in row 2 and a shift of 5 appear in rows 7, 17 and so on.
      // Adding deep keeps the remainder from going negative.
      for (int y = (lamp.y - from.y + deep) % deep; y < h0; y += deep) {
        for (int x = (lamp.x - from.x + wide) % wide; x < w0; x += wide) {
          const size_t key = size_t(y * w0 + x);
          // A lamp in the open earns 1, one hidden within 3 tiles of an opening costs 12, and one
          // deeper under the floor counts nothing. So 20 seen lamps with 2 at the edges give -4
          // and lose to 5 seen lamps with none there.
          worth += open[key] ? 1 : -12 * beside[key];
        }
      }
    }
    if (worth <= best) continue;
    best = worth;
    textureArea = {-float(from.x), -float(from.y), float(wide), float(deep)};
  }
}

void Outside::PaintTownLand(const Ground::Tiles& tiles, int salt) {
  constexpr int size = TilePixels, side = TownRepeat * size;
  std::vector<Engine::Rgba> pixels(size_t(side * side));
  const int count = int(tiles.size());
  for (int i = 0; i < TownRepeat; i++) {
    for (int j = 0; j < TownRepeat; j++) {
      const int r = TileHash(salt + 7 * j, 13 * i + 3);
      // The first tile fills about 11 of 16 places, and the others share the rest. With fewer than
      // two tiles there is nothing to choose, and count - 1 would be no valid divisor.
      const size_t pick = (r & 15) < 11 || count < 2 ? 0 : size_t(1 + (r >> 5) % (count - 1));
      if (tiles[pick].size() < size * size) continue;
      for (int row = 0; row < size; row++) {
        std::copy_n(&tiles[pick][size_t(row * size)], size, &pixels[size_t((i * size + row) * side + j * size)]);
      }
    }
  }
  landTexture = std::make_unique<Engine::Texture>(side, side, Engine::Filter::Point, Engine::Wrap::Repeat);
  landTexture->Upload(pixels);
  textureArea = {0, 0, TownRepeat, TownRepeat};
}

// How near the floor is, for the haze: red is 255 beside it and 0 out of reach.
void Outside::PaintDistanceField() {
  // The large start value stands for "not reached yet"; the floor is then set to 0 as the source
  // of the distances.
  std::vector<float> far(size_t(fieldW * fieldH), 1e6f);
  for (int y = 0; y < w->map->h; y++) {
    for (int x = 0; x < w->map->w; x++) {
      // A hidden secret room does not count as floor, or the thinner haze around it would betray
      // it.
      if (ground->VisibleTile(x, y) != Tile::Void && !StillHidden(secretRoomAt[size_t(w->map->Key(x, y))]))
        far[size_t((y + Margin) * fieldW + x + Margin)] = 0;
    }
  }
  constexpr float slant = 1.41421f;
  const auto lower = [&](int x, int y, int dx, int dy, float step) {
    if (x + dx < 0 || x + dx >= fieldW || y + dy < 0 || y + dy >= fieldH) return;
    float& here = far[size_t(y * fieldW + x)];
    here = std::min(here, far[size_t((y + dy) * fieldW + x + dx)] + step);
  };
  // Two sweeps suffice: the first runs from the lowest row up and takes distances from the left
  // and below, the second runs back and takes them from the right and above. Each step reads
  // neighbours that its own sweep has already settled. A tile 3 across and 1 up gets 2 + 1.414 =
  // 3.414.
  for (const int s : {-1, 1}) {
    for (int i = 0; i < fieldW * fieldH; i++) {
      const int k = s > 0 ? fieldW * fieldH - 1 - i : i, x = k % fieldW, y = k / fieldW;
      lower(x, y, s, 0, 1);
      lower(x, y, 0, s, 1);
      lower(x, y, s, s, slant);
      lower(x, y, -s, s, slant);
    }
  }
  std::vector<Engine::Rgba> pixels(far.size());
  for (size_t i = 0; i < far.size(); i++) {
    // With a reach of 12, a tile 6 steps away gets 1 - 5.5 / 12 = 0.54, stored as 138. The lower
    // limit of 1 prevents a division by zero.
    const float near = Clamp01(1 - (far[i] - 0.5f) / std::max(1.f, style.reach));
    pixels[i] = {uint8_t(255 * near), 0, 0, 255};
  }
  distanceField->Upload(pixels);
}

// Land over each secret room and a tile around it.
void Outside::MakeCovers() {
  const FloorMap& map = *w->map;
  // One owner per tile keeps covers from overlapping, which would show while they fade. Where two
  // hidden rooms claim the same open tile, the later one gets it.
  std::vector<int16_t> own(size_t(fieldW * fieldH), -1);
  for (int y = 0; y < map.h; y++) {
    for (int x = 0; x < map.w; x++) {
      const int16_t room = secretRoomAt[size_t(map.Key(x, y))];
      if (!StillHidden(room)) continue;
      // Goes through the 3 by 3 tiles around this one, with i == 4 as the tile itself, which is
      // covered in any case. A neighbour is covered only where plain land lies, so the floor and
      // walls of known rooms stay visible. Tiles outside the map need a Margin of at least 1 to
      // fit into the field.
      for (int i = 0; i < 9; i++) {
        const int tx = x - 1 + i % 3, ty = y - 1 + i / 3;
        const bool open = !map.Inside(tx, ty) || (ground->VisibleTile(tx, ty) == Tile::Void &&
                                                  !StillHidden(secretRoomAt[size_t(map.Key(tx, ty))]));
        if (open || i == 4) own[size_t((ty + Margin) * fieldW + tx + Margin)] = room;
      }
    }
  }
  // The set yields each owner once; the -1 of unowned tiles is skipped below.
  for (const int room : std::set<int>(own.begin(), own.end())) {
    const auto wanted = [&](int x, int y) { return own[size_t(y * fieldW + x)] == room; };
    if (room >= 0) covers.push_back({room, CoverTiles(fieldW, fieldH, wanted, {-Margin, -Margin})});
  }
}

void Outside::GrowPlants(int salt) {
  std::vector<uint8_t> floor(size_t(fieldW * fieldH));
  for (int y = 0; y < w->map->h; y++) {
    for (int x = 0; x < w->map->w; x++)
      floor[size_t((y + Margin) * fieldW + x + Margin)] = ground->VisibleTile(x, y) != Tile::Void;
  }
  // Plants grow at most 32 tiles sideways and 18 tiles up or down from the floor; what is further
  // out stays bare.
  const std::vector<uint8_t> near = Dilated(floor, fieldW, fieldH, 32, 18);
  float total = 0;
  for (const Growth& growth : Growths) total += growth.weight;
  // Each square of 2 by 2 tiles gets at most one plant.
  for (int m = 0; 2 * m < fieldH; m++) {
    for (int q = 0; 2 * q < fieldW; q++) {
      const float noise = LandNoise(float(q) / 5, float(m) / 5, salt);
      // Makes thickets and clearings: the factor runs from 0.3 where the noise is at most 0.25 to
      // 1.8 from 0.8 upwards. Times PlantDensity, that is a chance of 12 % to 72 % per square.
      const float thick = 1.5f * Smooth((noise - 0.25f) / 0.55f) + 0.3f;
      const int placeX = 3 * q + salt, placeY = 5 * m + 7 * salt + 11;
      if (TileShare(placeX, placeY) >= PlantDensity * thick) continue;
      const float y = 2 * float(m) + 2 * float((TileBits(placeX, placeY) >> 18) & 255) / 255,
                  x = 2 * float(q) + 2 * float((TileHash(placeX, placeY) >> 10) & 255) / 255;
      // The edge tests must come first, as they keep the index into `near` within the field.
      if (x < 1 || y < 1 || x >= float(fieldW - 1) || y >= float(fieldH - 1) || !near[size_t(int(y) * fieldW + int(x))])
        continue;
      const Vec2 at{x - Margin, y - Margin};
      // Keeps more distance at the top, because a plant rises from its foot and would stick out
      // over the end of the land.
      if (at.x <= landArea.x + 3 || at.x >= landArea.Right() - 3 || at.y <= landArea.y + 1 ||
          at.y >= landArea.Top() - 6)
        continue;
      const int which = TileHash(q + 977, salt + 31 * m);
      float p = float(which & 65535) / 65535 * total;
      // Picks by weight, which adds up to 14.7. With p = 5, cactus takes 3 and leaves 2, deadtree
      // takes 1.5 and leaves 0.5, and the rock's 2.5 brings it below 0, so a rock grows. The test
      // for the last entry catches p equal to the total.
      const Growth* growth = Growths;
      while (growth + 1 < std::end(Growths) && (p -= growth->weight) >= 0) growth++;
      const PropDef* def = Content::Prop(growth->kind);
      const int variants = def ? std::max(1, def->variants) : 1;
      const Sprite* sprite = PropPicture(growth->art, (which >> 16) % variants);
      if (!sprite) sprite = PropPicture(growth->art, 0);
      if (sprite) Plant(floor, sprite, {x, y}, TileBits(q + 977, salt + 31 * m));
    }
  }
}

// Adds the plant, unless it would reach over the floor.
void Outside::Plant(const std::vector<uint8_t>& floor, const Sprite* sprite, Vec2 at, uint32_t chance) {
  // `at` is in field tiles and the box counts from the plant's foot. A little room is added on
  // each side, and a plant that leaves the field is dropped before the floor is looked up.
  const Engine::Rect box = sprite->Bounds();
  const int x0 = FloorInt(at.x + box.x - 0.15f), x1 = FloorInt(at.x + box.Right() + 0.15f);
  const int y0 = FloorInt(at.y + box.y - 0.15f), y1 = FloorInt(at.y + box.Top() + 0.15f);
  if (x0 < 0 || y0 < 0 || x1 >= fieldW || y1 >= fieldH) return;
  for (int y = y0; y <= y1; y++) {
    for (int x = x0; x <= x1; x++) {
      if (floor[size_t(y * fieldW + x)]) return;
    }
  }
  SpriteItem item;
  item.sprite = sprite;
  // Snapped to whole pixels of the art and moved from field to world.
  item.pos = {std::nearbyint(TilePixels * (at.x - Margin)) / TilePixels,
              std::nearbyint(TilePixels * (at.y - Margin)) / TilePixels};
  const float grey = 0.92f + 0.12f * float((chance >> 20) & 15) / 15;
  item.color = {grey, grey, grey, 1};
  // Lower plants are drawn over higher ones, in steps of a third of a tile. In a field 100 high, y
  // = 40 gives 180. Beyond about 206 tiles from the top, the clamp gives plants the same order.
  item.order = Clamp(RoundEven(3 * (float(fieldH) - at.y)), 0, 620) + SceneryOrder;
  CellAt(at).plants.push_back(item);
}

// Expects field positions, which are not negative, so that the casts round down. The cell is made
// on first use, and its area is in world units for the test in Draw.
Outside::Cell& Outside::CellAt(Vec2 at) {
  const int x = int(at.x) / CellSize, y = int(at.y) / CellSize;
  Cell& cell = cells[{x, y}];
  cell.area = {float(CellSize * x - Margin), float(CellSize * y - Margin), CellSize, CellSize};
  return cell;
}

void Outside::Draw(Engine::Scene& scene, const Engine::Rect& view, const Fog& fog) {
  // When DrawYard returns true, none of the land below is drawn.
  if (DrawYard(scene)) return;
  const auto shown = std::count_if(covers.begin(), covers.end(), [&](const Cover& c) { return !StillHidden(c.room); });
  // Comparing the count is enough as long as a revealed room does not become hidden again. The
  // repaint then treats its floor as floor.
  if (shown != roomsRevealed) {
    roomsRevealed = int(shown);
    PaintDistanceField();
  }
  // A little shade close behind the wall, then the place's own haze: what lies outside steps back. Around
  // the town there is no wall, and the land goes on until the haze takes it.
  const bool hasWall = style.shade > 0;
  scene.haze = {.field = distanceField.get(),
                .area = fieldArea,
                .haze = style.haze,
                .fog = style.fog,
                .start = 0.9f * style.shade,
                .amount = style.amount,
                .fullAt = hasWall ? 0.7f : 1,
                .wisps = style.wisps,
                .edge = 0.7f * style.shade};
  // Fills visibleLand, which both the land and its haze use below, so it has to come first.
  FindVisibleLand(view);
  DrawLand(scene, visibleLand, LandOrder, 1);
  scene.Draw(Engine::HazeItem{visibleLand, HazeOrder});
  // A cell's area holds the feet of its plants, not their full pictures. Without the wider view, a
  // plant would vanish while its crown still reaches into the picture.
  const Engine::Rect wide{view.x - PlantReach, view.y - PlantReach, view.w + 2 * PlantReach, view.h + 2 * PlantReach};
  for (const auto& [at, cell] : cells) {
    if (!wide.Touches(cell.area)) continue;
    for (const SpriteItem& plant : cell.plants) scene.Draw(plant);
  }
  DrawCovers(scene, fog);
}

// Land is drawn only where no ground hides it: in the gaps of the map, and all around the map.
void Outside::FindVisibleLand(const Engine::Rect& view) {
  const float mapW = float(w->map->w), mapH = float(w->map->h);
  // Four strips below, above, left and right of the map. The side strips are only as high as the
  // map, so that no corner is drawn twice.
  const Engine::Rect around[] = {{fieldArea.x, fieldArea.y, fieldArea.w, -fieldArea.y},
                                 {fieldArea.x, mapH, fieldArea.w, Margin},
                                 {fieldArea.x, 0, -fieldArea.x, mapH},
                                 {mapW, 0, Margin, mapH}};
  // The extra tile makes up for rounding the start down: a view from 3.9 to 13.9 becomes 3 to 14.
  const Engine::Rect wholeTiles{std::floor(view.x), std::floor(view.y), std::ceil(view.w) + 1, std::ceil(view.h) + 1};
  visibleLand.clear();
  const auto add = [&](const Engine::Rect& rect) {
    const Engine::Rect land = Overlap(rect, landArea);
    if (land.w > 0 && land.h > 0 && land.Touches(wholeTiles)) visibleLand.push_back(Overlap(land, wholeTiles));
  };
  std::for_each(std::begin(around), std::end(around), add);
  std::for_each(ground->Gaps().begin(), ground->Gaps().end(), add);
}

// Covers and open land share the texture and its placing, so the pattern runs on from one to the
// other without a seam.
void Outside::DrawLand(Engine::Scene& scene, std::span<const Engine::Rect> rects, int order, float alpha) const {
  scene.Draw(Engine::GroundItem{.rects = rects,
                                .order = order,
                                .texture = landTexture.get(),
                                .area = textureArea,
                                .tint = {1, 1, 1, alpha},
                                .solid = true});
}

void Outside::DrawCovers(Engine::Scene& scene, const Fog& fog) const {
  for (const Cover& cover : covers) {
    const float fade = fog.DarknessOf(cover.room);
    if (fade <= 0) continue;
    DrawLand(scene, cover.rects, CoverOrder, fade);
    // Land and haze fade as one picture, so that nothing changes where the cover lies over other land.
    const float clean = 1 - style.amount;
    // Keeps land and haze in the ratio (1 - amount) to amount at each stage of the fade. With
    // amount 0.8 and fade 0.5 this gives 0.5 / 0.6 = 0.83: the haze then covers 0.67 and leaves
    // 0.17 of the land, again 4 to 1. At full fade it is 1.
    scene.Draw(Engine::HazeItem{cover.rects, CoverHazeOrder, fade / (clean + style.amount * fade)});
  }
}

}  // namespace Dravo::View
