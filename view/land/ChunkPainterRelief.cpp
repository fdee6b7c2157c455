#include <algorithm>

#include "sim/state/WorldState.h"
#include "view/land/ChunkPainter.h"
#include "view/land/Pixels.h"

// Gives walls outside the town their thickness, and lays their shade on the floor.
namespace Dravo::View {

namespace {

using Engine::Rgba;

constexpr float ShadeSteps = 6;  // from full shade to sun
constexpr int OuterFace = 10;    // pixels of a wall that show below its top where the land lies south of it

// How bright the top of a wall is `in` pixels from the side that the sun meets. That edge is worn: here wide, there
// narrow, and in places broken off, where one looks into the wall.
float SunnyEdgeLight(int in, int px, int py) {
  const float worn = SoftNoise(0.13f * float(px) + 7, 0.13f * float(py)) + 0.2f * (Grain(px / 2, py / 2, 29) - 0.5f);
  const int wide = worn > 0.74f ? 0 : worn > 0.5f ? 1 : worn > 0.3f ? 2 : 3;
  return in < wide ? 1.5f : in >= wide + 2 ? 1 : wide > 0 ? 1.12f : 0.72f;
}

}  // namespace

// === What each pixel shows

ChunkPainter::SurfaceMap ChunkPainter::MapSurfaces() const {
  SurfaceMap surfaces(size_t(MapSide * MapSide));
  constexpr int tiles = Tiles + 2 * Around;
  for (int i = 0; i < tiles * tiles; i++) {
    const int tx = i % tiles, ty = i / tiles, x = x0 + tx - Around, y = y0 + ty - Around;
    Surface* tile = &surfaces[size_t(ty * Size * MapSide + tx * Size)];
    if (IsFloor(x, y)) {
      MapTile(FloorCorners(x, y), Corners{}, FloorSurface, WallTop, tile);
    } else if (IsVoid(x, y)) {
      MapTile(Corners{}, Corners{}, LandIsRock() ? WallTop : LandSurface, WallTop, tile);
    } else {
      const Corners atLand = LandIsRock() ? Corners{} : WallCornersAtLand(x, y);
      MapTile(WallCornersAtFloor(x, y), atLand, WallTop, FloorSurface, tile);
    }
  }
  // A wall shows its face as far up from the floor as it is high.
  for (int px = 0; px < MapSide; px++) {
    const int x = x0 + px / Size - Around, y = y0 - Around;
    int up = IsWall(x, y) && IsFloor(x, y - 1) ? 0 : Size;
    for (int py = 0; py < MapSide; py++, up++) {
      Surface& here = surfaces[size_t(py * MapSide + px)];
      if (here <= FloorSurface) up = here == FloorSurface ? -1 : Size;
      if (here == WallTop && up < Size) here = WallFace;
    }
  }
  return surfaces;
}

void ChunkPainter::MapTile(const Corners& cut, const Corners& atLand, Surface own, Surface beyond, Surface* tile) {
  for (int py = 0; py < Size; py++) {
    std::fill_n(tile + py * MapSide, Size, own);
    for (int px = 0; px < Size && (cut.Any() || atLand.Any()); px++) {
      int which = 0;
      Surface& here = tile[py * MapSide + px];
      // The corners at the foot of a face are painted round, but here the face counts as wide as its tile.
      const bool outside = CornerDistance(cut, px, py, which) > OuterRound;
      if (outside && (cut.slant[which] || (which < 2) != (own == FloorSurface))) here = beyond;
      if (CornerDistance(atLand, px, py, which) > OuterRound) here = LandSurface;
    }
  }
}

// The rectangles of wall in a tile that is partly floor; none for other tiles. They are drawn over what lies on the
// floor, which so ends at the foot of the wall.
std::vector<Engine::Rect> ChunkPainter::WallRects(const SurfaceMap& surfaces, int tx, int ty) const {
  std::vector<Engine::Rect> rects;
  bool hasFloor = false;
  for (int py = 0; py < Size; py++) {
    const Surface* row = &surfaces[size_t(((ty + Around) * Size + py) * MapSide + (tx + Around) * Size)];
    for (int px = 0, from = 0; px < Size; px++) {
      hasFloor |= row[px] < WallFace;
      if (row[px] < WallFace) from = px + 1;
      if (row[px] < WallFace || (px + 1 < Size && row[px + 1] >= WallFace)) continue;
      const Engine::Rect run{float(x0 + tx) + float(from) / Size, float(y0 + ty) + float(py) / Size,
                             float(px + 1 - from) / Size, 1.f / Size};
      const bool goesOn =
          !rects.empty() && rects.back().x == run.x && rects.back().w == run.w && rects.back().Top() == run.y;
      if (goesOn) {
        rects.back().h += run.h;
      } else {
        rects.push_back(run);
      }
    }
  }
  return hasFloor ? rects : std::vector<Engine::Rect>{};
}

// === Painting

void ChunkPainter::PaintRelief(const SurfaceMap& surfaces, Ground::Painted& result) const {
  const auto surfaceAt = [&](int px, int py) {
    return &surfaces[size_t((py + Around * Size) * MapSide + px + Around * Size)];
  };
  for (int i = 0; i < Tiles * Tiles; i++) {
    const int tx = i % Tiles, ty = i / Tiles;
    PaintSlant(tx, ty, surfaceAt(tx * Size, ty * Size));
  }
  const std::array<SunRay, 3> rays{RayToSun(-0.4f), RayToSun(0), RayToSun(0.4f)};
  for (int py = 0; py < Side; py++) {
    for (int px = 0; px < Side; px++) {
      const Surface* at = surfaceAt(px, py);
      Rgba& c = out[size_t(py * Side + px)];
      if (*at == FloorSurface) {
        const float shade = ShadeFloor(c, at, px, py, rays);
        constexpr int cell = Size / Ground::ShadeCells;
        result.shade[py / Size * Tiles + px / Size][size_t(py % Size / cell * Ground::ShadeCells + px % Size / cell)] =
            uint8_t(255 * shade);
      }
      if (*at == WallTop && c.a != 0) c = TopColor(c, at, px, py);  // rock that was not painted is land, no wall
    }
  }
}

// Whether a slanted wall stands above the floor of a tile.
bool ChunkPainter::HasSlantAbove(int x, int y) const {
  const Corners corners = FloorCorners(x, y);
  return corners.slant[0] || corners.slant[1];
}

void ChunkPainter::PaintSlant(int tx, int ty, const Surface* tile) const {
  const int x = x0 + tx, y = y0 + ty;
  if (IsVoid(x, y) || !(HasSlantAbove(x, y) || HasSlantAbove(x, y - 1))) return;
  const Pixels top = AgedTop(x, y, g.tops[0]);
  for (int i = 0; i < Size * Size; i++) {
    const int px = i % Size, py = i / Size;
    const Surface* at = tile + py * MapSide + px;
    Rgba& c = Pixel(tx, ty, px, py);
    if (c.a == 0) continue;  // cut off towards the land
    if (*at == WallTop) c = Lit(top[size_t(i)], SlantLight(), TrailTint);
    if (*at != WallFace) continue;
    int up = 0;
    while (up < Size - 1 && at[-(up + 1) * MapSide] == WallFace) up++;
    const bool endLeft = up > 4 && at[-2] == FloorSurface, endRight = up > 4 && at[2] == FloorSurface;  // at a passage
    const float light = FaceLight(endLeft    ? 0
                                  : endRight ? Size - 1
                                             : Size / 2,
                                  up, Size, {.endLeft = endLeft, .endRight = endRight});
    c = Lit(g.faces[0][size_t(up * Size + px)], light, TrailTint);
  }
}

// The edges of a wall's top to the left and above catch the light, the side to the right lies in the shade, and where
// the land lies south of it a low face shows.
Rgba ChunkPainter::TopColor(Rgba c, const Surface* at, int px, int py) const {
  const auto wallPixels = [at](int step, int most) {  // in one direction
    int n = 0;
    while (n < most && at[(n + 1) * step] >= WallFace) n++;
    return n;
  };
  const int below = wallPixels(-MapSide, OuterFace + 2);
  if (below < OuterFace) {
    const Rgba stone = g.faces[0][size_t((4 + below) * Size + px % Size)];
    return Lit(stone, 0.4f + 0.03f * float(below), TrailTint);
  }
  const int right = wallPixels(1, 7), sunny = std::min(wallPixels(-1, 5), wallPixels(MapSide, 5));
  const int mapX = x0 * Size + px, mapY = y0 * Size + py;
  float light = below < OuterFace + 2 || at[-2 * MapSide] == WallFace ? 1.25f : 1;
  if (sunny < 5) light = SunnyEdgeLight(sunny, mapX, mapY);
  if (map.biome == Biome::Forest || map.biome == Biome::Bayou) {  // no hedge is cut along a ruler
    if (float(right) < 1 + 5 * Grain(mapX / 3, mapY / 3, 3)) light = 0.62f;
  } else if (right < 7) {
    light = right < 2 ? 0.42f : right < 6 ? 0.58f : 1.16f;
  }
  return Lit(MutedTop(c, mapX, mapY), light, TrailTint);
}

// Steps towards a point of the sun's disc, `aside` of its middle, as far as a wall throws its shade.
ChunkPainter::SunRay ChunkPainter::RayToSun(float aside) const {
  const Vec2 away{g.sun.dir.x - aside * g.sun.dir.y, g.sun.dir.y + aside * g.sun.dir.x};
  SunRay ray;
  for (float far = 2; far < g.sun.length * Ground::WallHeight * Size; far += 2)
    ray.push_back(RoundEven(-away.y * far) * MapSide + RoundEven(-away.x * far));
  return ray;
}

// Paints a dark line at the foot of walls, and their shade. The shade fades out grain by grain: with a sharp edge it
// would lie on the floor like a pane of glass. Returns how much of the full shade lies on this pixel, from 0 to 1.
float ChunkPainter::ShadeFloor(Rgba& c, const Surface* at, int px, int py, const std::array<SunRay, 3>& rays) const {
  const bool atFoot =
      at[-2] >= WallFace || at[2] >= WallFace || at[-2 * MapSide] >= WallFace || at[2 * MapSide] >= WallFace;
  if (atFoot) c = Lit(c, 0.7f, TrailTint);
  const int x = x0 + px / Size, y = y0 + py / Size, key = map.Key(x, y);
  if ((!g.mayBeShaded[size_t(key)] && IsFloor(x, y)) || g.HasPlanks(key)) return 0;
  float shade = 0;
  for (const SunRay& ray : rays) {
    const auto wall = std::find_if(ray.begin(), ray.end(), [at](int step) { return at[step] >= WallFace; });
    shade += float(ray.end() - wall) / float(ray.size() * rays.size());
  }
  shade = std::min(1.f, 1.5f * shade);
  c = Shaded(c, shade, x0 * Size + px, y0 * Size + py);
  return shade;
}

Rgba ChunkPainter::Shaded(Rgba c, float shade, int mapX, int mapY) const {
  if (shade <= 0) return c;
  const float steps = std::floor(ShadeSteps * shade + Grain(mapX, mapY, 7));
  return Lit(c, 1 - steps / ShadeSteps * g.sun.dark, 0);
}

}  // namespace Dravo::View
