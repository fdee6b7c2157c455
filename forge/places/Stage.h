#pragma once
#include <cmath>
#include <functional>
#include <string>
#include <vector>

#include "engine/Vec.h"
#include "forge/Canvas.h"

// The grounds on which bosses fight: what each has made of his. Flat, worn and close to the colours of the floor, so
// that a fight over it stays as plain to read as beside it.
namespace Forge {

using Engine::Length;
using Engine::Vec2;

// As large as the room. Cells count from its middle; x runs right, y down.
class Stage {
 public:
  Stage(int tilesWide, int tilesDeep) : image(32 * tilesWide, 32 * tilesDeep) {}
  Vec2 Half() const { return {float(image.w) / 2, float(image.h) / 2}; }

  // 1 at the walls, which have round corners, and 0 in the middle.
  float Outwards(Vec2 p) const;

  void Lay(float strength, const std::function<Ink(Vec2)>& ink);
  // A breath of colour: `strength` tells how much of it each place gets.
  void Wash(Ink ink, const std::function<float(Vec2)>& strength);
  void Put(Vec2 at, const Canvas& small, float strength);  // its middle there
  // What lies there sinks into the ground: that covers some of it, mostly at its edges, and has a lit side and a dark
  // one.
  void Sink(int ground);
  // Paint, turf and iron of long ago: the ground's own earth lies over some of it, mostly at its edges, and its grain
  // shows through the rest. Soft shades stay as they are.
  void Weather();
  // With what was made on another one of this size. It is quieter where one fights.
  void Cover(const Stage& made);
  // Nothing is strewn there.
  void Flood(Vec2 at, Vec2 half) { pools.push_back({at, half}); }
  bool Wet(Vec2 p) const;

  Engine::Image Picture() const { return image; }

 private:
  void Blend(int x, int y, Ink ink, float strength);
  void Blend(int x, int y, Engine::Rgba c, float strength);
  Engine::Image image;
  std::vector<std::pair<Vec2, Vec2>> pools;
};

// === Shapes: how far a place lies from one, below 0 within it

struct Limb {  // a rod with round ends of different widths
  Vec2 from, to;
  float wide, narrow;
};
float Limbs(const std::vector<Limb>& limbs, Vec2 p);
float Polygon(const std::vector<Vec2>& corners, Vec2 p);
std::vector<Vec2> Star(int points, float in, float out, float turn = 0);
Vec2 Turned(Vec2 p, float radians);
// From a point in the nearest corner, outwards.
inline Vec2 Corner(Vec2 p, Vec2 at) {
  return {std::abs(p.x) - at.x, std::abs(p.y) - at.y};
}
float Angle(Vec2 p);                     // from the right, clockwise
float Spoke(Vec2 p, int n, float turn);  // how far from the nearest of n spokes

// A curve through some points, and where each cell lies beside it.
class Track {
 public:
  struct Place {
    float along = 0, aside = 1e6f;
    bool Near(float reach) const { return std::abs(aside) < reach; }
  };
  Track(const Stage& stage, const std::vector<Vec2>& through, float reach);
  const Place& At(Vec2 p) const;
  float length = 0;

 private:
  Vec2 half;
  std::vector<Place> places;
};

inline bool Near(float v, float at, float half) {
  return std::abs(v - at) < half;
}
inline float Cycle(float v, float length) {  // how far v lies in its own, also below 0
  return v - length * std::floor(v / length);
}
// Numbers from 0 to 1: one for each little box of cells, and one that changes softly over `size` cells.
float Fleck(Vec2 p, int wide, int deep, int seed);
float Cloud(Vec2 p, float size, int seed);
// What time leaves of paint, chalk and lime: true where it is gone.
bool Gone(Vec2 p, float share, int seed = 5);
bool Hoof(Vec2 p);                          // prints of a herd that runs round the middle
Ink Rut(const Track::Place& at, int ramp);  // of a cart's two wheels
// Splits the ground from there on, thinner and thinner.
void Crack(std::vector<Limb>& cracks, Vec2 from, float way, float far, float wide, int seed);
// Shallow water where `out` is below 0, in the ground's own colours: stones stand in its rim, the ground beside it is
// wet, and in its middle lies one glint.
Ink Water(Vec2 p, Vec2 middle, const std::function<float(Vec2)>& out, int ground, int deep, int seed);
int Hand(Vec2 p, int seed);  // the step of a stone laid by hand there; below 0 between them and where one is missing

// Ground split into plates of about that size: how far a place lies from the next one, and where in its own.
struct Slab {
  float joint;
  Vec2 from;
  int id;
};
Slab SlabAt(Vec2 p, float size, int seed);

// === The bosses' own

struct Arena {
  const char *boss, *place;
  void (*paint)(Stage& stage);
  const char* sign;          // on the banners that hang on his wall
  const char* cloth;         // of these
  const char* litter;        // what lies along his walls
  int wide = 26, deep = 20;  // tiles of his room
};
std::vector<Arena> OpenArenas(), BuiltArenas();
void Surround(Stage& stage, const std::string& place);  // Surroundings.cpp

}  // namespace Forge
