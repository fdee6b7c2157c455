#pragma once
#include <array>
#include <cmath>
#include <vector>

#include "sim/state/FloorMap.h"
#include "view/land/Ground.h"

namespace Dravo::View {

// Paints the picture of one chunk, 8 x 8 tiles of floor and walls. Each heading names the file that holds its
// functions. x and y are a tile of the map, tx and ty a tile of the chunk; px and py are a pixel, counted from the
// lower left.
class ChunkPainter {
 public:
  using Pixels = Ground::Pixels;
  using Rgba = Engine::Rgba;

  // Paints into `canvas`, which has to be clear. (firstX, firstY) is the chunk's lower left tile on the map.
  ChunkPainter(const Ground& ground, const FloorMap& floorMap, Pixels& canvas, int firstX, int firstY)
      : g(ground), map(floorMap), out(canvas), x0(firstX), y0(firstY) {}
  void Paint(Ground::Painted& result) const;

 private:
  static constexpr int Size = TilePixels, Tiles = Ground::ChunkTiles, Side = Ground::ChunkPixels;
  // Pixels from the centre of a rounded corner: from InnerRound on it has a dark rim, beyond OuterRound it is cut off.
  static constexpr float OuterRound = 11.5f, InnerRound = 9.7f;
  using Tone = Ground::Tone;

  // === ChunkPainter.cpp: the order of painting, which pictures a tile shows, and where its corners are cut off
  bool IsVoid(int x, int y) const { return g.VisibleTile(x, y) == Tile::Void; }
  bool IsFloor(int x, int y) const { return g.VisibleTile(x, y) == Tile::Floor; }
  bool IsWall(int x, int y) const {
    const Tile tile = g.VisibleTile(x, y);
    return tile == Tile::Wall || tile == Tile::Cracked;
  }
  bool LandIsRock() const;
  Rgba& Pixel(int tx, int ty, int px, int py) const { return out[size_t((ty * Size + py) * Side + tx * Size + px)]; }
  Ground::Coverage CoverageOf(int tx, int ty) const;

  struct TilePictures {
    const Pixels* tile;
    // What shows where a corner of the tile is cut off:
    const Pixels* floor;
    const Pixels* face;
    const Pixels* top;
    bool boards = false;  // a floor that carpenters made: no pattern, no marks
  };
  TilePictures PicturesOf(int x, int y, Tile kind, uint32_t seed) const;
  TilePictures FloorPictures(int x, int y, uint32_t seed) const;
  TilePictures WallPictures(int x, int y, bool cracked, Ground::Storey storey, uint32_t seed) const;
  // The wallpaper of the house to which the floor at (x, y) belongs, or null.
  const Pixels* Wallpaper(int x, int y, Ground::Storey storey) const;

  // The corner squares of a tile, in the order top left, top right, bottom left, bottom right.
  struct Corners {
    bool cut[4]{};
    const Sim::Face* slant[4]{};  // the slanted wall that cuts the corner off; null if it is rounded
    Vec2 tile;
    bool Any() const { return cut[0] || cut[1] || cut[2] || cut[3]; }
  };
  static constexpr Int2 ToCorner[] = {{-1, 1}, {1, 1}, {-1, -1}, {1, -1}};
  using TileTest = bool (ChunkPainter::*)(int x, int y) const;
  bool BuiltSquare() const;
  // For a tile that passes `own`. A corner is cut off if both tiles beside it pass `other`, or by a slant of `outline`.
  Corners FindCorners(int x, int y, TileTest own, TileTest other, const Sim::Outline* outline) const;
  Corners FloorCorners(int x, int y) const;        // cut off by walls
  Corners WallCornersAtFloor(int x, int y) const;  // cut off by floor
  Corners WallCornersAtLand(int x, int y) const;   // cut off by the land outside
  // How many pixels (px, py) lies from the centre of its rounded corner: more than OuterRound where the corner is cut
  // off, 0 outside of all such corners. Sets `which` to the index of the corner.
  static float CornerDistance(const Corners& corners, int px, int py, int& which);

  // === ChunkPainterFloor.cpp: floor, and all that lies on it
  struct FloorTile;
  void PaintFloor(int tx, int ty, uint32_t seed) const;
  void PaintDecal(int tx, int ty, uint32_t seed, const Tone& tone) const;
  void ReadFloor(FloorTile& floor, uint32_t seed) const;
  void ReadSpots(FloorTile& floor) const;
  Rgba FloorColor(const FloorTile& floor, int px, int py, const Rgba* litter, const Rgba* arena) const;
  void AddTraces(Rgba& c, const FloorTile& floor, int px, int py, bool littered) const;
  void LayStreet(Rgba& c, const FloorTile& floor, int px, int py) const;
  const Pixels& FloorWithMarks(int x, int y, Pixels& buffer) const;
  // A tile's row of pixels in the picture of the room's own floor. Null in most rooms: they have no such picture.
  const Rgba* RoomFloorRow(int x, int y, int py) const { return RoomFloorRow(g.RoomOf(x, y), x, y, py); }
  const Rgba* RoomFloorRow(int room, int x, int y, int py) const;
  Rgba FloorBehindCorner(int x, int y, Int2 toFloor, Rgba c, int px, int py) const;
  bool TouchesOtherRoom(int x, int y) const;
  static float CalmPattern(const Ground::RoomStyle& style, Vec2 p);
  float PatternShare(int x, int y, Vec2 p) const;
  static Rgba Occluded(Rgba c, Tone tone, float light, float ambient);
  float TerraceLight(Vec2 p) const;
  struct WallsAround;
  WallsAround FindWallsAround(int x, int y) const;

  // === ChunkPainterWalls.cpp: the faces, tops and cracks of walls
  struct WallTile;
  struct FaceEdges {
    bool jutLeft = false, jutRight = false;  // another wall juts out beside the face
    bool endLeft = false, endRight = false;  // no wall stands beside the face
    bool floorAbove = false;
  };
  // How bright the face of a wall is `up` pixels above its foot.
  static float FaceLight(int px, int up, int height, const FaceEdges& edges);
  void PaintWall(int tx, int ty, Tile kind, uint32_t seed) const;
  WallTile ReadWall(int x, int y, Tile kind, uint32_t seed) const;
  float TopLightOf(int x, int y, Ground::Storey storey) const;
  float SlantLight() const;
  bool HasBanner(int x, int y) const;
  bool CutWallFrame(int x, int y, Pixels& tile) const;
  Pixels AgedTop(int x, int y, const Pixels& tile) const;
  Rgba MutedTop(Rgba c, int px, int py) const;
  void PaintCrack(int tx, int ty) const;
  bool IsWallEnd(int x, int y) const;
  void PaintWallEnd(int tx, int ty) const;
  void PaintCrown(int tx, int ty) const;

  // === ChunkPainterRelief.cpp: outside the town, the thickness of walls and the shade that they throw. Both follow
  // from a map of what each pixel shows, in the chunk and in the tiles around it.
  enum Surface : uint8_t { LandSurface, FloorSurface, WallFace, WallTop };
  using SurfaceMap = std::vector<Surface>;
  // Tiles on each side of the chunk that can shade it, and the width of the map of surfaces in pixels.
  static constexpr int Around = 2, MapSide = Side + 2 * Around * Size;
  SurfaceMap MapSurfaces() const;
  // Fills a tile of that map with `own`; where a corner is cut off, with `beyond` or with land.
  static void MapTile(const Corners& cut, const Corners& atLand, Surface own, Surface beyond, Surface* tile);
  void PaintRelief(const SurfaceMap& surfaces, Ground::Painted& result) const;
  void PaintSlant(int tx, int ty, const Surface* tile) const;
  bool HasSlantAbove(int x, int y) const;
  Rgba TopColor(Rgba c, const Surface* at, int px, int py) const;
  using SunRay = std::vector<int>;  // offsets from a pixel in the map of surfaces
  SunRay RayToSun(float aside) const;
  float ShadeFloor(Rgba& c, const Surface* at, int px, int py, const std::array<SunRay, 3>& rays) const;
  Rgba Shaded(Rgba c, float shade, int mapX, int mapY) const;
  std::vector<Engine::Rect> WallRects(const SurfaceMap& surfaces, int tx, int ty) const;

  // === Colours
  static uint8_t Byte(float v) { return uint8_t(Clamp(v, 0.f, 255.f)); }
  static Rgba Tinted(Rgba c, const Tone& tone, float light, uint8_t alpha) {
    const float r = c.r, green = c.g, b = c.b;
    const float grey = 0.3f * r + 0.59f * green + 0.11f * b;
    const auto channel = [&](float v, float tint) {
      return Byte(tint * (grey + (v - grey) * tone.saturation) * light);
    };
    return {channel(r, tone.r), channel(green, tone.g), channel(b, tone.b), alpha};
  }
  // Brighter or darker. Shade is bluish and light is warm, as far as `tint` says.
  static Rgba Lit(Rgba c, float light, float tint) {
    if (light == 1) return c;
    const float t = Clamp(1 - light, -0.3f, 0.6f) * tint;
    return {Byte(light * float(c.r) * (1 - t / 2)), Byte(light * float(c.g)), Byte(light * float(c.b) * (1 + t)), 255};
  }
  static void Blend(Rgba& below, Rgba c) {
    const float k = float(c.a) / 255;
    const auto mix = [k](uint8_t from, uint8_t to) { return uint8_t(float(from) + (float(to) - float(from)) * k); };
    below = {mix(below.r, c.r), mix(below.g, c.g), mix(below.b, c.b), mix(below.a, 255)};
  }
  // In eight steps: pixel art has no smooth shade.
  static float Stepped(float t) { return std::nearbyint(8 * Clamp01(t) * Clamp01(t)) / 8; }
  static constexpr float TrailTint = 0.16f, TownTint = 0.42f;  // the `tint` for Lit

  const Ground& g;
  const FloorMap& map;
  Pixels& out;
  int x0, y0;
};

}  // namespace Dravo::View
