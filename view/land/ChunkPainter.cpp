/*
 * Turns one chunk of map tiles into a compressed picture, with a record for each tile of how far
 * it is covered, plus wall rectangles. Ground::Paint clears the canvas and hands it to a
 * ChunkPainter, which lays down floors and walls, then relief, crowns, wall ends and cracks, so
 * the order of the passes decides what ends up on top. Pictures are chosen from a tile's storey,
 * its neighbours and a hash of its position. The corner functions find which corners are cut, and
 * CornerDistance tells how far out towards such a corner a pixel lies.
 */
#include <algorithm>
#include <cmath>

#include "sim/state/RunState.h"
#include "sim/state/Terrain.h"
#include "sim/state/WorldState.h"
#include "view/land/ChunkPainter.h"
#include "view/land/Pixels.h"

// The order in which a chunk is painted, which pictures its tiles show, and where their corners are cut off.
namespace Dravo::View {

Ground::Painted Ground::Paint(int cx, int cy, Pixels& canvas) const {
  const int x0 = cx * ChunkTiles, y0 = cy * ChunkTiles;
  bool any = false;
  for (int i = 0; i < ChunkTiles * ChunkTiles; i++) {
    any |= VisibleTile(x0 + i % ChunkTiles, y0 + i / ChunkTiles) != Tile::Void;
  }
  Painted result;
  // A chunk without visible tiles leaves here with empty pixels, and the canvas still holds
  // whatever was painted before.
  if (!any) return result;
  canvas.assign(size_t(ChunkPixels * ChunkPixels), {});
  ChunkPainter(*this, *w->map, canvas, x0, y0).Paint(result);
  result.pixels = Engine::Compress(canvas);
  return result;
}

void ChunkPainter::Paint(Ground::Painted& result) const {
  for (int i = 0; i < Tiles * Tiles; i++) {
    const int tx = i % Tiles, ty = i / Tiles, x = x0 + tx, y = y0 + ty;
    const Tile kind = g.VisibleTile(x, y);
    // Hashed from the map position, not the position in the chunk, so a tile's look does not
    // depend on where chunk borders fall.
    const uint32_t seed = uint32_t(TileHash(x, y));
    if (kind == Tile::Floor) {
      PaintFloor(tx, ty, seed);
    } else if (kind != Tile::Void) {
      PaintWall(tx, ty, kind, seed);
    }
  }
  const SurfaceMap surfaces = g.w->run.town ? SurfaceMap{} : MapSurfaces();
  if (!surfaces.empty()) PaintRelief(surfaces, result);
  if (!g.crowns.empty()) {
    // Those on the tiles around the chunk, too: crowns may hang over the edge of a tile.
    for (int i = 0; i < (Tiles + 2) * (Tiles + 2); i++) PaintCrown(i % (Tiles + 2) - 1, i / (Tiles + 2) - 1);
  }
  // Coverage is read back from the canvas, so it has to come after the passes that add pixels to
  // the tile.
  for (int i = 0; i < Tiles * Tiles; i++) {
    const int tx = i % Tiles, ty = i / Tiles;
    if (!g.wallEnd.empty()) PaintWallEnd(tx, ty);
    if (g.VisibleTile(x0 + tx, y0 + ty) == Tile::Cracked) PaintCrack(tx, ty);
    result.tiles[i] = CoverageOf(tx, ty);
    // Wall rectangles are gathered just for fully covered tiles; for others the mixed flag keeps
    // its initial value.
    if (result.tiles[i] != Ground::Wholly || surfaces.empty()) continue;
    const std::vector<Engine::Rect> walls = WallRects(surfaces, tx, ty);
    result.mixed[i] = !walls.empty();
    result.walls.insert(result.walls.end(), walls.begin(), walls.end());
  }
}

// Only full opacity counts as painted: a tile whose pixels all have alpha 254 is Nothing, and a
// single such pixel in an otherwise opaque tile makes it Partly.
Ground::Coverage ChunkPainter::CoverageOf(int tx, int ty) const {
  bool some = false, all = true;
  for (int i = 0; i < Size * Size; i++) {
    const bool painted = Pixel(tx, ty, i % Size, i / Size).a == 255;
    some |= painted, all &= painted;
  }
  return all ? Ground::Wholly : some ? Ground::Partly : Ground::Nothing;
}

bool ChunkPainter::LandIsRock() const {
  return !g.w->run.town && map.biome == Biome::Mine;
}

// === Pictures

const ChunkPainter::Pixels* ChunkPainter::Wallpaper(int x, int y, Ground::Storey storey) const {
  const int room = g.RoomOf(x, y);
  if (room < 0 || g.wallpapers[size_t(room)][0].empty()) return nullptr;
  return &g.wallpapers[size_t(room)][storey == Ground::Upper];
}

ChunkPainter::TilePictures ChunkPainter::PicturesOf(int x, int y, Tile kind, uint32_t seed) const {
  const Ground::Storey storey = g.StoreyAt(x, y);
  if (kind == Tile::Floor) return FloorPictures(x, y, seed);
  if (storey == Ground::Lower || storey == Ground::Upper) {
    // The room is looked up from its own tile, which lies one row towards smaller y from the lower
    // storey and two rows from the upper.
    const Pixels* wallpaper = Wallpaper(x, storey == Ground::Lower ? y - 1 : y - 2, storey);
    return {wallpaper, &g.shopFloors[0], wallpaper, &g.tops[0]};
  }
  return WallPictures(x, y, kind == Tile::Cracked, storey, seed);
}

ChunkPainter::TilePictures ChunkPainter::FloorPictures(int x, int y, uint32_t seed) const {
  const auto pick = [](const Ground::Tiles& set, uint32_t n) { return &set[n % set.size()]; };
  const size_t key = size_t(map.Key(x, y));
  TilePictures pictures{&g.floors[0], &g.floors[0], &g.faces[0], &g.tops[0]};
  if (!g.shopFloors.empty() && g.shopTile[key]) {
    pictures.floor = &g.shopFloors[0];
    if (!g.shopFaces.empty()) pictures.face = &g.shopFaces[0];
    if (!g.shopTop.empty()) pictures.top = &g.shopTop;
    // Bit 2 of the seed decides between the plain picture and a pick. Seed 196 has it set, and 196
    // >> 6 is 3, so a set of four shows its last picture.
    pictures.tile = seed >> 2 & 1 ? pick(g.shopFloors, seed >> 6) : &g.shopFloors[0];
    if (const Pixels* wallpaper = Wallpaper(x, y, Ground::Lower)) pictures.face = wallpaper;
    pictures.boards = true;
  } else if (!g.porches.empty() && g.porchTile[key]) {
    pictures.floor = &g.porches[0];
    pictures.tile = pick(g.porches, seed >> 5);
    pictures.boards = true;
  }
  return pictures;
}

// Most walls show the plain first picture of their kind. Of two neighbours only one may show another picture.
ChunkPainter::TilePictures ChunkPainter::WallPictures(int x, int y, bool cracked, Ground::Storey storey,
                                                      uint32_t seed) const {
  // Skips the plain picture at index 0: with four pictures and n = 7 this gives 1 + 7 % 3 = 2. A
  // set of one would divide by zero, so callers check for at least two first.
  const auto variant = [](const Ground::Tiles& set, uint32_t n) { return &set[1 + n % (set.size() - 1)]; };
  const auto shop = [&](int tx, int ty) { return map.Inside(tx, ty) && g.shopTile[size_t(map.Key(tx, ty))]; };
  TilePictures pictures{nullptr, &g.floors[0], &g.faces[0], &g.tops[0]};
  if (!g.shopFaces.empty() && shop(x, y - 1)) {
    pictures.face = &g.shopFaces[0];
    if (!g.shopFloors.empty()) pictures.floor = &g.shopFloors[0];
    const bool varied =
        (seed >> 4) % 3 == 0 && (TileHash(x - 1, y) >> 4) % 3 != 0 && g.shopFaces.size() >= 2 && !cracked;
    pictures.tile = varied ? variant(g.shopFaces, seed >> 9) : &g.shopFaces[0];
    return pictures;
  }
  bool besideShop = storey == Ground::Ridge;
  // Looks at the tile and its eight neighbours, diagonals included, so the shop's top also runs
  // round its outer corners.
  for (int i = 0; i < 9 && !g.shopTop.empty(); i++) besideShop |= shop(x - 1 + i % 3, y - 1 + i / 3);
  if (besideShop) {
    pictures.tile = pictures.top = &g.shopTop;
    if (!g.shopFloors.empty()) pictures.floor = &g.shopFloors[0];
  } else if (IsFloor(x, y - 1)) {
    const bool varied =
        Ground::HasVariedFace(x, y) && !Ground::HasVariedFace(x - 1, y) && g.faces.size() >= 2 && !cracked;
    pictures.tile = varied ? variant(g.faces, seed >> 9) : &g.faces[0];
  } else {
    // Three of eight seeds vary. Seed 37 ends in 5 and 37 >> 5 is 1, so with three tops it shows
    // index 2.
    pictures.tile = (seed & 7) >= 5 && g.tops.size() >= 2 ? variant(g.tops, seed >> 5) : &g.tops[0];
  }
  return pictures;
}

// === Corners

// Walls of boards, logs and bricks have square corners.
bool ChunkPainter::BuiltSquare() const {
  return !g.w->run.town && (map.biome == Biome::Town || map.biome == Biome::City || map.biome == Biome::Fort ||
                            map.biome == Biome::Plantation);
}

// A corner is cut when both tiles sharing an edge with it pass the other test, unless walls are
// built square. Faces of the outline cut corners regardless of that, and a tile failing its own
// test gets no cuts.
ChunkPainter::Corners ChunkPainter::FindCorners(int x, int y, TileTest own, TileTest other,
                                                const Sim::Outline* outline) const {
  Corners found{.tile = {float(x), float(y)}};
  if (!(this->*own)(x, y)) return found;
  for (int i = 0; i < 4; i++) {
    const Int2 to = ToCorner[i];
    found.cut[i] = !BuiltSquare() && (this->*other)(x + to.x, y) && (this->*other)(x, y + to.y);
  }
  if (!outline) return found;
  for (const Sim::Face& face : outline->Near({x, y})) {
    // The normal points from the cut corner into the tile: (-0.7, 0.7) gives 2 + 1 = 3, the corner
    // at large x and small y. CornerDistance uses the same numbering, so change them together.
    const int corner = (face.normal.y > 0 ? 2 : 0) + (face.normal.x < 0 ? 1 : 0);
    if (face.Overlaps(MiddleOf({x, y}), 0.5f)) found.cut[corner] = true, found.slant[corner] = &face;
  }
  return found;
}

ChunkPainter::Corners ChunkPainter::FloorCorners(int x, int y) const {
  return FindCorners(x, y, &ChunkPainter::IsFloor, &ChunkPainter::IsWall, &g.w->terrain->outline);
}

ChunkPainter::Corners ChunkPainter::WallCornersAtFloor(int x, int y) const {
  Corners found = FindCorners(x, y, &ChunkPainter::IsWall, &ChunkPainter::IsFloor, nullptr);
  for (int i = 0; i < 4; i++) {
    const Int2 to = ToCorner[i];
    const Vec2 corner = MiddleOf({x, y}) + Vec2{0.5f * float(to.x), 0.5f * float(to.y)};
    // The diagonal tile must be floor as well; otherwise two walls touching at this corner would
    // be parted by a cut.
    found.cut[i] &= IsFloor(x + to.x, y + to.y);
    for (const Sim::Face& face : g.w->terrain->outline.Near({x, y})) {  // a slanted wall goes on from the corner
      if (face.from == corner || face.to == corner) found.cut[i] = false;
    }
  }
  return found;
}

ChunkPainter::Corners ChunkPainter::WallCornersAtLand(int x, int y) const {
  return FindCorners(x, y, &ChunkPainter::IsWall, &ChunkPainter::IsVoid, &g.landOutline);
}

// Returns pixels, larger meaning further out, or 0 where no cut applies. The value of which is
// meaningful only with a positive result, since it may be set before a return of 0.
float ChunkPainter::CornerDistance(const Corners& corners, int px, int py, int& which) {
  const Vec2 at = corners.tile + Vec2{float(px) + 0.5f, float(py) + 0.5f} / Size;
  float behindSlant = 0;
  for (int i = 0; i < 4; i++) {
    const Sim::Face* slant = corners.slant[i];
    if (!slant || !slant->Overlaps(at, 0)) continue;
    // Puts slants on the scale of the rounding: a pixel right on the face gets OuterRound, and one
    // a tenth of a tile along the positive side gets Size / 10 less. Where slants overlap, the
    // largest value wins.
    const float d = OuterRound - Size * slant->Distance(at);
    if (d > behindSlant) behindSlant = d, which = i;
  }
  if (behindSlant > 0) return behindSlant;
  constexpr int centre = 11;  // of the rounding, in pixels from both edges of the tile
  const bool left = px < centre, right = px >= Size - centre, low = py < centre, high = py >= Size - centre;
  if (!(left || right) || !(low || high)) return 0;
  which = (high ? 0 : 2) + (right ? 1 : 0);
  // Slanted corners were already measured above, so they must not be rounded too.
  if (!corners.cut[which] || corners.slant[which]) return 0;
  // The extra 1 mirrors the centre for the far edges, so the outermost pixel is 11 away on either
  // side. The very corner pixel gets hypot(11, 11), about 15.6, and the innermost about 1.4, never
  // 0.
  const float cx = left ? centre : Size - 1 - centre, cy = low ? centre : Size - 1 - centre;
  return std::hypot(float(px) - cx, float(py) - cy);
}

}  // namespace Dravo::View
