#pragma once
#include "forge/painted/Scene.h"

// What the land is made of. Light comes from the left unless the air of a scene says otherwise; every height is
// counted up from the lower edge of the picture.
namespace Forge {

// A range of hills or mountains from side to side, cut by gullies.
struct Range {
  int ramp;
  int low, high;     // heights between which its crest runs
  float length;      // from one summit to the next
  int step = 2;      // of the ramp, on its plain side
  float rough = 1;   // how deep the gullies are
  float jagged = 0;  // 0 rounded hills to 1 bare peaks
  int seed = 1;
  int snow = -1, snowLine = 0;  // lies above that height
};
void Paint(Scene& scene, const Range& range);

// A rock with a flat top and level beds.
struct Butte {
  int ramp, cap;  // its beds, and the pale one
  int x, foot, height;
  int top, base;  // widths
  int seed = 1;
  int step = 2;
};
void Paint(Scene& scene, const Butte& butte);

// The ground from a wavy edge down to the lower side: level streaks that grow coarser towards the viewer.
struct Ground {
  int ramp;
  int top, wave = 2;
  int far = 3, near = 2;  // steps at its edge and at the bottom
  float streak = 34;      // length of a streak near the viewer
  float strewn = 0.02f;   // single grains
  int seed = 1;
};
int EdgeOf(const Scene& scene, const Ground& ground, int x);  // as a height
void Paint(Scene& scene, const Ground& ground);

// Two ruts and the trodden strip between them.
struct Road {
  int ramp, step, top, bottom, seed;
};
void Paint(Scene& scene, const Road& road);

int TopOf(const Scene& scene, int x);  // the height of what is painted there so far

void Pine(Scene& scene, int ramp, int x, int foot, int height, int seed, int step = 2);
void Trunk(Scene& scene, int ramp, float x, float foot, float height, float thick, float lean, int step = 2);
// Leaves on balls: a crown, a hedge, a bush.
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
// A level veil of mist: thick in the middle, it lets dots of the picture through at its edges.
void Mist(Scene& scene, Rgba color, int low, int high, float strength, int seed);

}  // namespace Forge
