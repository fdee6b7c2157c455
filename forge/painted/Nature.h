#pragma once
#include "forge/painted/Landscape.h"

// Hills, rocks, ground and plants of painted landscapes, lit from the left. Heights and feet are pixels above the lower
// edge of the picture; `step` is the main shade of a ramp.
namespace Forge {

// A range of hills or mountains from side to side, cut by gullies.
struct Range {
  int ramp;
  int low, high;     // the lowest and the highest point of its ridge
  float length;      // pixels from one summit to the next
  int step = 2;      // its main shade
  float rough = 1;   // how deep the gullies are
  float jagged = 0;  // 0 rounded hills to 1 bare peaks
  int seed = 1;
  int snow = -1, snowLine = 0;  // the ramp of snow, above that height
};
void Paint(Scene& scene, const Range& range);

// A rock with a flat top and level layers.
struct Butte {
  int ramp, cap;  // of its layers, and of the pale ones
  int x, foot, height;
  int top, base;  // widths
  int seed = 1;
  int step = 2;
};
void Paint(Scene& scene, const Butte& butte);

// The ground, from a wavy horizon down to the lower edge of the picture. Its texture gets coarser towards the viewer.
struct Ground {
  int ramp;
  int top, wave = 2;
  int far = 3, near = 2;  // shades at the horizon and at the lower edge
  float streak = 34;      // length of a streak near the viewer
  float strewn = 0.02f;   // density of pebbles
  int seed = 1;
};
int EdgeOf(const Scene& scene, const Ground& ground, int x);  // as a height
void Paint(Scene& scene, const Ground& ground);

// Two wheel ruts with a strip between them.
struct Road {
  int ramp, step, top, bottom, seed;
};
void Paint(Scene& scene, const Road& road);

int TopOf(const Scene& scene, int x);  // the height of what is painted there so far

void Pine(Scene& scene, int ramp, int x, int foot, int height, int seed, int step = 2);
void Trunk(Scene& scene, int ramp, float x, float foot, float height, float thick, float lean, int step = 2);
// Balls of leaves, for treetops, hedges and bushes.
struct Leafage {
  float x, y, r;
};
void Leaves(Scene& scene, int ramp, const std::vector<Leafage>& balls, int seed, int step = 2);
void Broadleaf(Scene& scene, int leaf, int bark, int x, int foot, int height, int seed);
void Moss(Scene& scene, int ramp, int x, int top, int width, int length, int seed, int step = 2);  // hangs down
void Grass(Scene& scene, int ramp, int x, int foot, int height, int blades, int seed, int step = 3);
void Stones(Scene& scene, int ramp, int x, int foot, int size, int seed, int step = 2);
void Heap(Scene& scene, int ramp, int x, int foot, int width, int height, int seed, int step = 2);  // of ore or coal
void Saguaro(Scene& scene, int ramp, int x, int foot, int height, int seed, int step = 2);
// A level band of mist that dissolves into single pixels at its upper and lower edge.
void Mist(Scene& scene, Rgba color, int low, int high, float strength, int seed);

}  // namespace Forge
