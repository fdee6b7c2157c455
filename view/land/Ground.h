#pragma once
#include <array>
#include <map>
#include <memory>
#include <unordered_map>
#include <vector>

#include "engine/Scene.h"
#include "sim/base/Vec.h"
#include "sim/content/Kinds.h"
#include "sim/world/Names.h"
#include "sim/world/Outline.h"
#include "view/base/Common.h"
#include "view/land/Roads.h"
#include "view/land/Soil.h"
#include "view/land/Traces.h"

namespace Dravo::View {

// Where the sun stands: the way shadows fall, how long they are for each unit of height, how dark.
struct Sun {
  Vec2 dir{0.7f, -0.7f};
  float length = 0.8f, dark = 0.3f;
};

// Floors and walls, painted once for each floor from small tiles and shown as large pictures. Every room has a look of
// its own that comes from the run's seed; walls have a height and throw shade.
class Ground {
 public:
  void Bake(const WorldState& w);
  // Paints again what lies around a place where the map has changed.
  void Rebake(Vec2 at, float radius);
  void Draw(Engine::Scene& scene, const Engine::Rect& seen);
  // Where what lies behind the ground shows, within the map.
  const std::vector<Engine::Rect>& Gaps() const { return gaps; }

  Color floor;  // its middle colour, before light and shade
  Sun sun;
  static Sun SunOf(Biome biome);
  float ShadeAt(Vec2 p) const;  // 0 in the sun, 1 in full shade

  // Where blades grow and small things gather: in the town's street only aside, and in groups.
  bool Grows(Vec2 p) const;

  using Pixels = std::vector<Engine::Rgba>;  // the lowest row first
  using Tiles = std::vector<Pixels>;
  const Tiles& FloorTiles() const { return floors; }
  bool Planks(int key) const { return shopTile[size_t(key)] || porchTile[size_t(key)]; }  // of a store or a porch
  bool Rim(int x, int y) const;    // around the town's street: a wall that looks like open land
  Tile Shown(int x, int y) const;  // what a tile looks like
  // Where walls hide the floor, in the world's pixels from a lower-left corner on.
  std::vector<uint8_t> Walls(int left, int low, int wide, int deep) const;
  bool Shop(int key) const { return shopTile[size_t(key)]; }

 private:
  static constexpr float WallHeight = 1.35f;
  static constexpr int ChunkTiles = 8, TilePixels = 32, ChunkPixels = ChunkTiles * TilePixels;

  // Walls in the houses of the town are twice as high as elsewhere, so that posters, shelves and clocks hang on them
  // and not over them. The upper half and the ridge lie on ground that nobody walks on. At the doorstep the wall is
  // open.
  enum Storey : uint8_t { NoHouse, Lower, Upper, Ridge, Doorstep };
  Storey StoreyAt(int x, int y) const;

  // How the floor of one room looks.
  struct Look {
    float r = 1, g = 1, b = 1;  // tint
    float saturation = 1;
    enum Pattern { None = -1, Clouds, Streaks, Patches, Radial } pattern = None;
    float strength = 0, scale = 0;
    Vec2 along, offset, centre;
    float radius = 1;
    int favourites[2]{};  // among the marks
    int odds = 3;         // in sixteenths, how often a tile has a mark
  };
  struct Tone {
    float r = 1, g = 1, b = 1, saturation = 1;
  };

  // === Ground.cpp: what the painters read
  void ReadTiles(const std::string& look);
  void MarkShops();
  void MarkHut(IntRect hut);
  void RaiseWalls();
  void ReadSpreads(const Engine::Rect& within);
  struct Colours {
    Tone boards, walls;
  };
  static const Colours* ColoursOf(std::string_view house);  // none in other rooms
  const Sim::Room* HouseAt(int x, int y) const;             // with its walls
  const Tone* WallsAt(int x, int y) const;                  // of the house that a wall belongs to
  Look MakeLook(int room) const;
  const Look& LookOf(int room) const { return looks[size_t(room + 1)]; }
  int RoomOf(int x, int y) const;
  Tone ToneAt(int x, int y) const;
  static float Pattern(const Look& look, float x, float y);
  void BuildHeights();
  void ShadeOf(std::string_view house, Vec2 foot);
  void Throw(const std::vector<Vec2>& points);  // the shade that they enclose
  bool TallTile(int x, int y) const;
  void FindGaps();

  // === Chunk.cpp: one picture of 8 x 8 tiles
  enum Cover : uint8_t { Nothing, Partly, Wholly };
  struct Painted {
    std::string pixels;  // compressed; none when there is nothing there
    Cover tiles[ChunkTiles * ChunkTiles] = {};
    bool shared[ChunkTiles * ChunkTiles] = {};  // by floor and walls
    std::vector<Engine::Rect> standing;         // the walls of those
  };
  struct Painter;
  Painted Paint(int cx, int cy, Pixels& canvas) const;
  void Take(int cx, int cy, Painted painted);

  const WorldState* w = nullptr;
  const FloorMap* plan = nullptr;  // of it
  Sim::Outline land{Sim::Outline::Walls};
  // Where a floor tile differs from the plain one. It lies anywhere, also across the edges of tiles.
  struct Speck {
    int x, y;
    Engine::Rgba color;
  };
  std::vector<std::vector<Speck>> marks;
  int markStep = 1;  // boards and setts: a mark keeps to their joints

  Tiles floors, tops, faces, decals;
  Tiles crowns;             // what stands on some walls
  Pixels wallEnd;           // a post or blocks, where a thin wall ends
  Pixels trodden, drifted;  // what covers a floor there; their alpha is the least amount that shows
  Pixels aged;              // the same for the tops of walls: what lies under paint and plaster, or on stone
  float quiet = 1;          // so much of their light is left to the tops of walls
  Tiles shopFloors, shopFaces, porches;
  Pixels shopTop;
  Pixels banner;  // of the boss who lives here
  std::unordered_map<std::string_view, Pixels> rails;
  std::vector<uint8_t> shopTile, porchTile;   // by tile
  std::vector<Storey> storeys;                // by tile
  std::vector<std::array<Pixels, 2>> papers;  // by room: the lower and the upper half of its walls
  std::vector<Pixels> cutWalls;               // by room: what shows where they are cut, from the room outwards
  std::vector<Pixels> spreads;                // by room: what lies on all of its floor; only while it is painted
  std::vector<Look> looks;                    // by room, that of no room first

  Roads roads;
  Soil soil;
  Traces traces;

  struct Block {  // a house's shade
    std::vector<Vec2> corners;
    Engine::Rect reach;
  };
  bool InHouseShade(Vec2 p) const;
  std::vector<Block> blocks;
  std::vector<uint8_t> heights;  // in twentieths of a unit; two cells to a tile each way
  std::vector<uint8_t> nearTall;
  float Nook(Vec2 p) const;    // how much light is left where walls are near
  std::vector<uint8_t> nooks;  // by tile: how many of those around it are no floor

  struct Chunk {
    std::string pixels;                             // compressed
    std::unique_ptr<Engine::Texture> texture;       // while it is near
    std::vector<Engine::Rect> floor, walls, edges;  // what it covers; edges: where land shows beside it
  };
  void Decompress(Chunk& chunk);
  void PutBy(Chunk& chunk);
  std::map<std::pair<int, int>, Chunk> chunks;
  std::vector<std::unique_ptr<Engine::Texture>> spare;
  Pixels pixels;
  std::vector<Cover> covered;  // by tile
  std::vector<Engine::Rect> gaps;
};

}  // namespace Dravo::View
