#pragma once
#include "forge/painted/Landscape.h"

// Buildings of painted landscapes. x is the left edge or, for narrow things, the middle; foot is the height above the
// lower edge of the picture.
namespace Forge {

enum class Grain { Upright, Level, Brick };
void Wall(Scene& scene, int ramp, int x, int foot, int width, int height, int step, Grain grain, int seed = 1);
void Pane(Scene& scene, int x, int up, int width, int height, bool lit);  // up: height of its lower edge

struct FalseFront {  // a house with a high front wall that hides its roof, and a porch
  int wall, trim;
  int x, foot, width, height;
  bool upstairs = false, steps = false;  // a second row of windows; a stepped top
  int door = -1;
  int seed = 1;
  int step = 2;
};
void Paint(Scene& scene, const FalseFront& front);
void Gabled(Scene& scene, int wall, int roof, int x, int foot, int width, int height, bool lit, int step = 2);
void Church(Scene& scene, int wall, int roof, int x, int foot, int height, int step = 2);
void Mansion(Scene& scene, int x, int foot, int width, int height);
void Factory(Scene& scene, int x, int foot, int width, int height, int chimneys, int seed, int step = 2);
void Smoke(Scene& scene, int ramp, float x, float up, float length, float size, int seed, int step = 2);
void HeadFrame(Scene& scene, int x, int foot, int height);
void Palisade(Scene& scene, int x, int foot, int width, int height, int seed);
void Pickets(Scene& scene, int ramp, int x, int foot, int width, int height, int step = 3);
void Rails(Scene& scene, int ramp, int x, int foot, int width, int height, int post, int step = 2);  // of a fence
void Track(Scene& scene, int up);                                                                    // for trains
void Lamp(Scene& scene, int x, int foot, int height, float glow);
void BlackGate(Scene& scene, int x, int foot, int width, int height);

}  // namespace Forge
