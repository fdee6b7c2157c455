#include <algorithm>

#include "sim/state/RunState.h"
#include "sim/state/WorldState.h"
#include "view/land/ChunkPainter.h"
#include "view/land/Pixels.h"

// The faces and tops of walls, their cracks, and what stands on them.
namespace Dravo::View {

namespace {

using Engine::Rgba;

constexpr uint32_t CrownEvery = 11;                                   // tiles of a wall's top for each thing on it
constexpr float AgeScale = 0.42f, AgeFrom = 0.42f, AgeSpread = 3.2f;  // of the noise that ages walls
constexpr float TopSaturation = 0.54f;                                // of the tops of walls outside the town
constexpr int BannerEvery = 5;                                        // tiles
constexpr Rgba Crack{22, 13, 10, 255}, CrackEdge{226, 206, 168, 255};

// What lies beside the top of a wall.
struct TopEdges {
  bool above = false, left = false, right = false;  // floor
  bool lip = false;                                 // the wall's own face, below it
};

float TopLight(int px, int py, const TopEdges& edges, float light) {
  float l = 1.08f;
  if (edges.above) l = py >= 30 ? 0.7992f : py >= 27 ? 0.972f : 1.08f;
  if (edges.left) l *= px <= 1 ? 1.3f : px <= 3 ? 1.12f : 1;
  if (edges.right) l *= px >= 30 ? 0.6f : px >= 27 ? 0.78f : px >= 23 ? 0.92f : 1;
  if (edges.lip) l *= py <= 1 ? 1.32f : py <= 3 ? 1.12f : 1;
  return l * light;
}

// What stands out of a picture catches the light from the upper left.
float Relief(const Ground::Pixels& tile, int px, int py) {
  const Rgba own = tile[size_t(py * TilePixels + px)];
  const Rgba towardsLight = tile[size_t(std::min(py + 1, TilePixels - 1) * TilePixels + std::max(px - 1, 0))];
  const int step = own.r + own.g + own.b - towardsLight.r - towardsLight.g - towardsLight.b;
  return 0.45f * Clamp(float(step) / 765, -0.25f, 0.25f);
}

}  // namespace

float ChunkPainter::FaceLight(int px, int up, int height, const FaceEdges& edges) {
  float light = 0.74f + 0.3f * float(up / 4 * 4) / float(height - 4);
  if (up <= 3) light *= 0.78f;
  if (up >= 4 && up <= 6) light *= 0.9f;
  const int fromTop = height - up;
  if (!edges.floorAbove) light *= fromTop <= 2 ? 1.34f : fromTop <= 5 ? 0.72f : fromTop <= 8 ? 0.88f : 1;
  if (edges.jutLeft && px <= 15) {
    light *= 0.52f + 0.06f * float(px / 2);
  } else if (edges.jutRight && px >= 25) {
    light *= 1 - 0.24f * Stepped(float(px - 24) / 8);
  }
  if (edges.endLeft) light *= px <= 1 ? 1.24f : px == 2 ? 1.08f : 1;
  if (edges.endRight) light *= px >= 30 ? 0.62f : px >= 27 ? 0.82f : 1;
  return light;
}

// What is known of a tile before its pixels are painted.
struct ChunkPainter::WallTile {
  TilePictures pictures;
  Pixels adorned;              // aged, cut or with a banner; empty: the plain picture
  const Tone* tone = nullptr;  // that a house gives to the tops of its walls
  Corners atFloor, atLand;
  Tone floorTone;  // of what shows where a corner is cut off

  bool showsFace = false;  // else its top
  FaceEdges faceEdges;
  int faceHeight = Size, faceFrom = 0;  // pixels; faceFrom: how much of the face the tile below shows
  TopEdges topEdges;
  float topLight = 1;

  float Light(int px, int py) const {
    return showsFace ? FaceLight(px, faceFrom + py, faceHeight, faceEdges) : TopLight(px, py, topEdges, topLight);
  }
};

void ChunkPainter::PaintWall(int tx, int ty, Tile kind, uint32_t seed) const {
  const int x = x0 + tx, y = y0 + ty;
  const bool town = g.w->run.town;
  const WallTile wall = ReadWall(x, y, kind, seed);
  const Pixels& tile = wall.adorned.empty() ? *wall.pictures.tile : wall.adorned;
  for (int py = 0; py < Size; py++) {
    for (int px = 0; px < Size; px++) {
      int which = 0;
      const float atLand = wall.atLand.Any() ? CornerDistance(wall.atLand, px, py, which) : 0;
      if (atLand > OuterRound) continue;
      const Rgba own = tile[size_t(py * Size + px)];
      Rgba c = wall.tone ? Tinted(own, *wall.tone, 1, own.a) : own;
      float light = (atLand > InnerRound ? 0.7f : 1) * wall.Light(px, py) + Relief(tile, px, py);
      const float atFloor = wall.atFloor.Any() ? CornerDistance(wall.atFloor, px, py, which) : 0;
      if (atFloor > OuterRound) {  // the floor shows round the corner
        c = (*wall.pictures.floor)[size_t(py * Size + px)];
        c = town ? Tinted(c, wall.floorTone, 1, 255) : FloorBehindCorner(x, y, ToCorner[which], c, px, py);
        light = which < 2 ? 0.9f : 0.6f;  // floor below a wall lies in its shade
      } else if (atFloor > InnerRound) {
        light *= 0.7f;
      }
      Pixel(tx, ty, px, py) = Lit(c, light, town ? TownTint : TrailTint);
    }
  }
}

ChunkPainter::WallTile ChunkPainter::ReadWall(int x, int y, Tile kind, uint32_t seed) const {
  const Ground::Storey storey = g.StoreyAt(x, y);
  const bool upper = storey == Ground::Upper, town = g.w->run.town;
  const Tone* house = g.HouseWallTone(x, y);
  WallTile wall;
  wall.pictures = PicturesOf(x, y, kind, seed);
  wall.showsFace = IsFloor(x, y - 1) || upper;
  if (!house) wall.atFloor = WallCornersAtFloor(x, y);
  wall.atLand = WallCornersAtLand(x, y);
  if (wall.atFloor.Any()) wall.floorTone = g.ToneAt(x, y);
  const Pixels& plain = *wall.pictures.tile;

  const bool floorAbove = IsFloor(x, y + 1), floorLeft = IsFloor(x - 1, y), floorRight = IsFloor(x + 1, y);
  if (wall.showsFace) {
    const int foot = upper ? y - 1 : y;
    if (upper || storey == Ground::Lower) wall.faceHeight = 2 * Size;
    if (upper) wall.faceFrom = Size;
    wall.faceEdges = {IsWall(x - 1, foot - 1), IsWall(x + 1, foot - 1), !IsWall(x - 1, y), !IsWall(x + 1, y),
                      floorAbove};
  } else {
    wall.tone = house;
    wall.topLight = TopLightOf(x, y, storey);
    if (house && CutWallFrame(x, y, wall.adorned)) {
      wall.topEdges = {false, floorAbove && floorLeft, floorAbove && floorRight, false};
    } else if (town) {  // elsewhere PaintRelief lights the edges
      const bool lip = IsWall(x, y - 1) && (IsFloor(x, y - 2) || g.StoreyAt(x, y - 1) == Ground::Upper);
      wall.topEdges = {floorAbove, floorLeft, floorRight, lip};
    }
    if (!town && &plain != &g.shopTop) wall.adorned = AgedTop(x, y, plain);
  }
  if (!g.banner.empty() && HasBanner(x, y)) {
    wall.adorned = plain;
    for (size_t i = 0; i < plain.size(); i++) Blend(wall.adorned[i], g.banner[i]);
  }
  return wall;
}

// The top of a wall is brightest beside the floor. In solid rock only this shows where the floor ends.
float ChunkPainter::TopLightOf(int x, int y, Ground::Storey storey) const {
  const auto floorWithin = [&](int reach, int low, int high) {
    for (int dy = low; dy <= high; dy++) {
      for (int dx = -reach; dx <= reach; dx++) {
        if (IsFloor(x + dx, y + dy)) return true;
      }
    }
    return false;
  };
  const int low = storey == Ground::Ridge ? -3 : -2;
  const bool rock = LandIsRock();
  if (floorWithin(1, low, 1)) return rock ? 1.16f : 1;
  if (floorWithin(2, low, 2)) return rock ? 0.6f : 0.86f;
  return rock ? 0.42f : 0.72f;
}

// The top of a wall that is slanted across the floor is as bright as on the tile beside it.
float ChunkPainter::SlantLight() const {
  return LandIsRock() ? 1.25f : 1.08f;
}

// Banners of a boss hang on the walls behind his ground, at the same distance to both sides of its middle.
bool ChunkPainter::HasBanner(int x, int y) const {
  const int room = g.RoomOf(x, y - 1);
  if (room < 0 || map.rooms[size_t(room)].type != RoomType::Boss) return false;
  for (int i = -1; i <= 1; i++) {
    if (!IsWall(x + i, y) || !IsFloor(x + i, y - 1)) return false;
  }
  return int(std::abs(float(x) + 0.5f - map.rooms[size_t(room)].center.x)) % BannerEvery == 3;
}

// The cut walls of a house are a frame round its room: drawn from the room outwards, its corners are mitred. False for
// a tile that is no part of it.
bool ChunkPainter::CutWallFrame(int x, int y, Pixels& tile) const {
  const Room* house = g.HouseAt(x, y);
  if (!house || g.cutWalls[size_t(house->id)].empty()) return false;
  const Pixels& cut = g.cutWalls[size_t(house->id)];
  const IntRect r = house->rect;
  const int left = r.x * Size, right = (r.x + r.w) * Size, low = r.y * Size, high = (r.y + r.h + 2) * Size;
  if (x >= r.x && x < r.x + r.w && y >= r.y && y < r.y + r.h + 2) return false;
  const int rows = int(cut.size()) / Size;
  tile.resize(Size * Size);
  for (int i = 0; i < Size * Size; i++) {
    const int px = x * Size + i % Size, py = y * Size + i / Size;
    const int aside = std::max(left - 1 - px, px - right), above = std::max(low - 1 - py, py - high);
    tile[size_t(i)] = cut[size_t((aside > above ? py : px) % rows * Size + std::max(aside, above))];
  }
  return true;
}

// The top of a wall as years have left it: in some places less of its paint and plaster than in others.
ChunkPainter::Pixels ChunkPainter::AgedTop(int x, int y, const Pixels& tile) const {
  Pixels top = tile;
  constexpr int cell = 4;  // pixels of one age
  for (int i = 0; i < Size * Size; i += cell) {
    const int px = i % Size, py = i / Size;
    const float u = float(x * Size + px) / Size, v = float(y * Size + py / cell * cell) / Size;
    const float age = 255 * Clamp01(AgeSpread * (SoftNoise(AgeScale * u + 31, AgeScale * v) - AgeFrom));
    for (int k = i; k < i + cell; k++) {
      if (age > float(g.agedTop[size_t(k)].a)) top[size_t(k)] = g.agedTop[size_t(k)];
    }
  }
  return top;
}

// Calm, so that the eye stays on the fight: pale, no brighter than the place allows, and changing slowly along the
// wall. (px, py) is a pixel of the whole map.
Rgba ChunkPainter::MutedTop(Rgba c, int px, int py) const {
  const float slow = SoftNoise(0.011f * float(px), 0.011f * float(py) + 57) + 0.16f * (Grain(px, py, 23) - 0.5f);
  const float light = g.topLight * (0.78f + 0.08f * std::floor(4 * slow));
  return Tinted(c, {1, 1, 1, TopSaturation}, light, 255);
}

// A crack shows the player where a secret room lies. Its edge catches the light: without it, a black crack would be
// lost on the black walls of some floors.
void ChunkPainter::PaintCrack(int tx, int ty) const {
  const int x = x0 + tx, y = y0 + ty;
  std::vector<Int2> gap;
  int middle = (TileHash(x, y) & 7) + 12;
  for (int row = 2; row <= 29; row++) {
    const int right = std::max(5, std::min(middle + (TileHash(31 * x + row, 17 * y) >> 3) % 3, 28));
    middle = right - 1;
    gap.insert(gap.end(), {{middle, row}, {right, row}});
    if (row % 6 != 3) continue;
    const int side = TileHash(x + row, y) & 1 ? 1 : -1;
    for (int n = 1; n <= 4; n++) gap.push_back({Clamp(middle + side * n, 1, 30), row + (n >= 3)});
  }
  for (const Int2 p : gap) Pixel(tx, ty, p.x + 1, p.y) = Pixel(tx, ty, p.x, p.y - 1) = CrackEdge;
  for (const Int2 p : gap) Pixel(tx, ty, p.x, p.y) = Crack;
}

// Whether a wall as thin as a tile runs down to here and no further.
bool ChunkPainter::IsWallEnd(int x, int y) const {
  const auto thin = [&](int row) { return IsWall(x, row) && IsFloor(x - 1, row) && IsFloor(x + 1, row); };
  return IsFloor(x, y + 1) && thin(y) && thin(y - 1) && !IsFloor(x, y - 2);
}

void ChunkPainter::PaintWallEnd(int tx, int ty) const {
  const int x = x0 + tx, y = y0 + ty;
  if (!IsWallEnd(x, y)) return;
  for (int i = 0; i < Size * Size; i++) {
    const int px = i % Size, py = i / Size;
    const Rgba c = g.wallEnd[size_t(i)];
    if (c.a) Pixel(tx, ty, px, py) = MutedTop(c, x * Size + px, y * Size + py);
  }
}

// A thing on top of a wall, with its shade. It may hang over the edge, also into the next tile, but not over the land:
// there it would have to be drawn with what lies behind.
void ChunkPainter::PaintCrown(int tx, int ty) const {
  const int x = x0 + tx, y = y0 + ty;
  const bool plainTop = IsWall(x, y) && !IsFloor(x, y - 1) && g.VisibleTile(x, y) != Tile::Cracked;
  if (!plainTop || g.HouseWallTone(x, y) || IsWallEnd(x, y)) return;
  if (WallPictures(x, y, false, g.StoreyAt(x, y), 0).top == &g.shopTop) return;  // nothing grows on a store
  const uint32_t chance = HashBits(uint32_t(TileHash(x, y)) + 5);
  if (chance % CrownEvery != 0) return;
  const size_t kinds = g.crowns.size();
  const Pixels& crown = g.crowns[std::min((chance >> 8 & 0xFF) % kinds, (chance >> 16) % kinds)];  // the last are rare
  const int mirror = chance >> 24 & 1 ? Size - 1 : 0;
  const auto each = [&](int right, int up, const auto& change) {
    for (int i = 0; i < Size * Size; i++) {
      const int px = tx * Size + i % Size + right, py = ty * Size + i / Size + up;
      const Rgba own = crown[size_t(i ^ mirror)];
      if (!own.a || px < 0 || py < 0 || px >= Side || py >= Side) continue;
      Rgba& c = out[size_t(py * Side + px)];
      if (c.a == 255) c = change(c, own);
    }
  };
  const int right = int(chance >> 25 & 7) - 4, up = int(chance >> 28 & 7) - 4;
  each(right + 2, up - 2, [](Rgba below, Rgba) { return Lit(below, 0.6f, TrailTint); });
  each(right, up, [](Rgba, Rgba own) { return Lit(own, 0.85f, TrailTint); });
}

}  // namespace Dravo::View
