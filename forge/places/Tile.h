#pragma once
#include <map>
#include <string>
#include <vector>

#include "forge/Canvas.h"

// Floors and walls: tiles of 32 x 32 pixels that fit together on every side.
namespace Forge {

using Overlay = std::function<void(Canvas&)>;  // paints over a finished tile

// The ramps of a place, such as "desert" or "mine".
struct PlaceRamps {
  explicit PlaceRamps(const std::string& place)
      : ground(Ramp(place + ".ground")),
        wall(Ramp(place + ".wall")),
        stone(Ramp(place + ".stone")),
        plant(Ramp(place + ".plant")),
        accent(Ramp(place + ".accent")),
        shadow(Ramp(place + ".shadow")) {}
  int ground, wall, stone, plant, accent, shadow;
};

// Floor 0 covers most of a place; the other floors look like it along their edges, so that they fit beside it. The
// overlays make variants of the wall's face, by the number that the game asks for; they may change rows 8 to 24 only.
struct Tileset {
  std::vector<Shader> floors;
  Shader wallTop, wallFace;
  std::map<int, Overlay> wallFaces;
};

// What covers parts of a floor: a path where people walk from door to door, and what drifts against the walls. The game
// knows how thick it lies at each point, from 0 to 1, and shows the pixels whose threshold is below that. All pixels of
// a stone or leaf have the same threshold, so that none is cut in half.
struct CoverPixel {
  Ink ink;
  float threshold = 0;  // above 1: never shown
};
using CoverShader = std::function<CoverPixel(int x, int y)>;
struct FloorCover {
  CoverShader path, drift;
};
FloorCover FloorCoverOf(const std::string& place);
CoverShader WallTopWear(const std::string& place);  // what shows where the top of a wall has decayed

std::vector<Overlay> WallTopDecor(const std::string& place);        // plants, gaps and junk on top of a wall
Overlay WallEndOf(const std::string& place, const Tileset& tiles);  // the post at the end of a thin wall

Tileset Desert(), Canyon(), Forest(), Bayou(), Plantation();     // Open.cpp
Tileset Perdition(), RailYards(), Mine(), Fort(), ShopInside();  // Built.cpp

// === Patterns that tile after 32 pixels

float TileNoise(float x, float y, int cellW, int cellH, int seed);  // value noise, one random value for each cell
float EdgeFade(int x, int y, float width = 9);  // from 0 at the edge of the tile to 1 `width` pixels within it

// A Voronoi pattern, for leaves, rubble and slabs: each pixel belongs to the nearest of across x down random points.
struct VoronoiCell {
  int id;
  float dx, dy;  // from the cell's point
  float border;  // 0 at the border of the cell, and larger within
};
VoronoiCell Voronoi(int x, int y, int across, int down, int seed, float scatter = 0.8f);

// A wall of stones in rows of these heights: which stone a pixel belongs to, and how many pixels lie between it and
// each edge of the stone.
struct Stone {
  int id, left, right, up, down;
};
Stone Masonry(int x, int y, const std::vector<int>& rows, int width, int scatter, int seed);

// Random single pixels, lighter and darker: too fine for the eye to see that the tile repeats.
int Grain(int x, int y, int seed, float light, float dark);

// n things strewn over a floor. They return the shade to paint there, or `step` where none lies.
int Pebbles(int x, int y, int n, int seed, int widest, int step);
int Footprints(int x, int y, int n, int seed, bool hoof, int step);

}  // namespace Forge
