#pragma once
#include <map>
#include <string>
#include <vector>

#include "forge/Canvas.h"

// Grounds and walls are tiles of 32 by 32 cells that join on every side.
namespace Forge {

using Paint = std::function<Ink(int x, int y)>;
using Change = std::function<void(Canvas&)>;

// The ramps of a place.
struct Colours {
  explicit Colours(const std::string& place)
      : ground(Ramp(place + ".ground")),
        wall(Ramp(place + ".wall")),
        stone(Ramp(place + ".stone")),
        plant(Ramp(place + ".plant")),
        accent(Ramp(place + ".accent")),
        shadow(Ramp(place + ".shadow")) {}
  int ground, wall, stone, plant, accent, shadow;
};

// How a place looks. Floor 0 covers most of it; the others equal it at their rim. The keys of the faces are the numbers
// that the game asks for; what they change stays in the rows 8 to 24.
struct Look {
  std::vector<Paint> floors;
  Paint top, face;
  std::map<int, Change> faces;
};

// What covers a floor: beaten earth where people walk from door to door, and what gathers at the foot of its walls.
// Each cell knows how much must lie there before it shows, so that stones, leaves and blades come whole.
struct Loose {
  Ink ink;
  float from = 0;  // 0: as soon as there is any; 1: only where it lies thick; above: never
};
struct Worn {
  std::function<Loose(int x, int y)> way, drift;
};
Worn WornOf(const std::string& place);                                 // Worn.cpp
std::function<Loose(int x, int y)> AgedTop(const std::string& place);  // what shows where the top of a wall has decayed

std::vector<Change> CrownsOf(const std::string& place);    // on its walls: Crowns.cpp
Change EndOf(const std::string& place, const Look& look);  // where a thin one ends

Look Desert(), Canyon(), Forest(), Bayou(), Plantation();     // Open.cpp
Look Perdition(), RailYards(), Mine(), Fort(), ShopInside();  // Built.cpp

// === Patterns that repeat every 32 cells

float Soft(float x, float y, int cellW, int cellH, int seed);  // smooth noise
float Inside(int x, int y, float width = 9);                   // 0 at the rim of a tile, 1 within

// Leaves, rubble, slabs: the ground split round scattered points.
struct Patch {
  int id;
  float dx, dy;  // from its point
  float joint;   // how far the next one is
};
Patch Split(int x, int y, int across, int down, int seed, float scatter = 0.8f);

// Courses of stone: how far a cell lies from each edge of its stone.
struct Stone {
  int id, left, right, up, down;
};
Stone Masonry(int x, int y, const std::vector<int>& rows, int width, int scatter, int seed);

// Fine grain without a blotch that the eye could find again.
int Grain(int x, int y, int seed, float light, float dark);

// Things strewn over a floor: each gives the step to paint, or the one that is there.
int Pebbles(int x, int y, int n, int seed, int widest, int step);
int Prints(int x, int y, int n, int seed, bool hoof, int step);

}  // namespace Forge
