#pragma once
#include <array>
#include <map>
#include <memory>
#include <unordered_map>
#include <vector>

#include "engine/Scene.h"
#include "sim/base/Vec.h"
#include "sim/content/Kinds.h"
#include "sim/state/Names.h"
#include "sim/state/Outline.h"
#include "view/base/Common.h"
#include "view/land/Pixels.h"
#include "view/land/Roads.h"
#include "view/land/Soil.h"
#include "view/land/Traces.h"

namespace Dravo::View {

// Where the sun stands: the way shadows fall, how long they are for each unit of height, how dark.
struct Sun {
  Vec2 dir{0.7f, -0.7f};
  float length = 0.8f, dark = 0.3f;
};

// Floors and walls, painted once for each floor from small tiles and shown as large pictures. Every room has a style of
// its own that comes from the run's seed; walls have a height and throw shade.
class Ground {
 public:
  void Bake(const WorldState& w);
  // Paints again what lies around a place where the map has changed.
  void Rebake(Vec2 at, float radius);
  void Draw(Engine::Scene& scene, const Engine::Rect& view);
  // Where the map has no ground, or ground with holes: the land outside shows there.
  const std::vector<Engine::Rect>& Gaps() const { return gaps; }

  Sun sun;
  static Sun SunOf(Biome biome, bool town);
  float ShadeAt(Vec2 p) const;  // 0 in the sun, 1 in full shade

  using Pixels = std::vector<Engine::Rgba>;  // the lowest row first
  using Tiles = std::vector<Pixels>;
  const Tiles& FloorTiles() const { return floors; }
  bool HasPlanks(int key) const { return shopTile[size_t(key)]; }                            // inside stores and houses
  bool HasBoards(int key) const { return shopTile[size_t(key)] || porchTile[size_t(key)]; }  // planks, or a porch
  // Some walls may show another picture than the plain one. Nothing is hung on those.
  static bool HasVariedFace(int x, int y);
  bool IsTownBorder(int x, int y) const;  // around the town's street: a wall that looks like open land
  Tile VisibleTile(int x, int y) const;   // what a tile looks like

 private:
  friend class ChunkPainter;
  friend struct Peek;  // of the tests
  static constexpr float WallHeight = 1.35f;
  static constexpr int ChunkTiles = 8, ChunkPixels = ChunkTiles * TilePixels;

  // Walls in the houses of the town are twice as high as elsewhere, so that posters, shelves and clocks hang on them
  // and not over them. The upper half and the ridge lie on ground that nobody walks on. At the doorstep the wall is
  // open.
  enum Storey : uint8_t { NoHouse, Lower, Upper, Ridge, Doorstep };
  Storey StoreyAt(int x, int y) const;
  int RoomOf(int x, int y) const;

  struct Tone {
    float r = 1, g = 1, b = 1, saturation = 1;
  };
  // How the floor of one room looks.
  struct RoomStyle {
    Tone tone;
    enum Pattern { None = -1, Clouds, Streaks, Patches, Radial } pattern = None;
    float strength = 0, scale = 0;
    Vec2 along, offset, centre;
    float radius = 1;
    int favouriteMarks[2]{};
    int markOdds = 3;  // in sixteenths: the chance that a tile has a mark
  };

  // === GroundStyle.cpp: which pictures the floor is painted from, and how each room looks
  void ReadTiles(const std::string& biome);
  void MarkShops();
  void MarkHut(IntRect hut);
  void RaiseHouseWalls();
  void ReadRoomFloors(const Engine::Rect& within);
  struct HouseTones {
    Tone boards, walls;
  };
  static const HouseTones* TonesOf(std::string_view house);  // null for other rooms
  const Sim::Room* HouseAt(int x, int y) const;              // the house whose room or walls lie there, or null
  const Tone* HouseWallTone(int x, int y) const;             // null outside of houses
  RoomStyle MakeStyle(int room) const;
  const RoomStyle& StyleOf(int room) const { return styles[size_t(room + 1)]; }
  Tone ToneAt(int x, int y) const;
  static float Pattern(const RoomStyle& style, float x, float y);

  // === GroundShade.cpp: where the sun does not reach
  void FindShadedTiles();
  void MeasureHouses();
  bool HasHouse(Int2 tile) const;
  float HouseShade(Vec2 p) const;    // from 0 to 1, weaker towards the tip of the shade
  float AmbientLight(Vec2 p) const;  // from 0 to 1: what nearby walls leave of the light

  // === One picture of 8 x 8 tiles: see ChunkPainter.h
  static constexpr int ShadeCells = 8;                             // of a tile, each way
  using TileShade = std::array<uint8_t, ShadeCells * ShadeCells>;  // the shade of walls, 0 to 255
  enum Coverage : uint8_t { Nothing, Partly, Wholly };
  struct Painted {
    std::string pixels;  // compressed; empty where the map has no ground
    Coverage tiles[ChunkTiles * ChunkTiles] = {};
    bool mixed[ChunkTiles * ChunkTiles] = {};  // both floor and wall
    std::vector<Engine::Rect> walls;           // in the mixed tiles
    TileShade shade[ChunkTiles * ChunkTiles] = {};
  };
  Painted Paint(int cx, int cy, Pixels& canvas) const;
  void Store(int cx, int cy, Painted painted);
  void FindGaps();

  const WorldState* w = nullptr;
  const FloorMap* floorMap = nullptr;  // that of `w`
  Sim::Outline landOutline{Sim::Outline::Walls};

  // === Pictures
  // A mark is the pixels in which another floor tile differs from the plain one. It may lie across the edges of tiles.
  struct MarkPixel {
    int x, y;
    Engine::Rgba color;
  };
  std::vector<std::vector<MarkPixel>> marks;
  int markStep = 1;  // pixels: on boards and setts a mark keeps to their joints

  Tiles floors, tops, faces, decals;
  Tiles crowns;    // what stands on some walls
  Pixels wallEnd;  // a post or blocks, where a thin wall ends
  // A pixel of these shows where the floor is trodden, or drifted over, by more than the pixel's alpha.
  Pixels troddenFloor, driftedFloor;
  // The same for the tops of walls that have aged: what lies under paint and plaster, or on stone.
  Pixels agedTop;
  float topLight = 1;  // the tops of walls are dimmed to this share of their brightness
  Tiles shopFloors, shopFaces, porches;
  Pixels shopTop;
  Pixels banner;  // of the boss of this floor
  std::unordered_map<std::string_view, Pixels> rails;

  // === By tile
  std::vector<uint8_t> shopTile, porchTile;
  std::vector<Storey> storeys;
  std::vector<uint8_t> mayBeShaded;  // by a wall or a house
  std::vector<float> houseHeights;   // in town: how high the house is, for each half tile
  std::vector<uint8_t> nearWalls;    // how many of the 25 tiles around are no floor
  std::vector<Coverage> coverage;
  std::vector<TileShade> shade;  // the same, as it was painted into the floor

  // === By room
  std::vector<std::array<Pixels, 2>> wallpapers;  // the lower and the upper half of the room's walls
  std::vector<Pixels> cutWalls;                   // the cut through the room's walls, from the room outwards
  std::vector<Pixels> roomFloors;                 // pictures of whole floors; only while chunks are painted
  std::vector<RoomStyle> styles;                  // the first is for tiles of no room

  Roads roads;
  Soil soil;
  Traces traces;

  struct Chunk {
    std::string pixels;                             // compressed
    std::unique_ptr<Engine::Texture> texture;       // only while the chunk is near the screen
    std::vector<Engine::Rect> floor, walls, edges;  // on the map; edges: tiles where some land shows, too
  };
  void Upload(Chunk& chunk);
  void FreeTexture(Chunk& chunk);
  std::map<std::pair<int, int>, Chunk> chunks;
  std::vector<std::unique_ptr<Engine::Texture>> freeTextures;
  Pixels uploadBuffer;
  std::vector<Engine::Rect> gaps;
};

}  // namespace Dravo::View
