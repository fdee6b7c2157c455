#pragma once
#include <cmath>
#include <functional>
#include <string>
#include <vector>

#include "engine/Vec.h"
#include "forge/Canvas.h"

// The floors of the rooms in which bosses fight: each boss has painted, dug or burnt his mark into it. Low in contrast,
// so that bullets over it are seen as well as elsewhere.
namespace Forge {

using Base::Length;

// A transparent layer over the floor tiles, as large as the room. Coordinates are pixels from its middle; x runs right,
// y down.
class ArenaFloor {
 public:
  ArenaFloor(int tilesWide, int tilesDeep) : image(32 * tilesWide, 32 * tilesDeep) {}
  Vec2 Half() const { return {float(image.w) / 2, float(image.h) / 2}; }

  // From 0 in the middle to 1 at the walls, as if the room had round corners.
  float WallProximity(Vec2 p) const;

  void Paint(float strength, const std::function<Ink(Vec2)>& ink);
  // One colour with varying alpha, as of soot or shade. `strength` is the alpha, from 0 to 1.
  void Tint(Ink ink, const std::function<float(Vec2)>& strength);
  void Draw(Vec2 centre, const Canvas& small, float strength);
  // Half buries what was painted so far: the ground covers parts of it, mostly at its edges, and what still shows gets
  // a lit side and a shadow. `ground` is the ramp of the floor.
  void Bury(int ground);
  // Makes what was painted so far look old: parts of it are gone, mostly at its edges, and the floor shows through the
  // rest. Tints stay as they are.
  void Weather();
  // Draws another layer of the same size over this one, fainter in the middle, where the fight is.
  void Merge(const ArenaFloor& layer);
  // Small things that are scattered later stay out of pools.
  void AddPool(Vec2 at, Vec2 half) { pools.push_back({at, half}); }
  bool InPool(Vec2 p) const;

  Engine::Image ToImage() const { return image; }

 private:
  void Blend(int x, int y, Ink ink, float strength);
  void Blend(int x, int y, Engine::Rgba c, float strength);
  Engine::Image image;
  std::vector<std::pair<Vec2, Vec2>> pools;
};

// === Signed distances: how far p lies from a shape, negative within it

struct TaperedLine {
  Vec2 from, to;
  float wide, narrow;  // half its width at either end
};
float DistanceToLines(const std::vector<TaperedLine>& lines, Vec2 p);
float DistanceToPolygon(const std::vector<Vec2>& corners, Vec2 p);
std::vector<Vec2> Star(int points, float in, float out, float turn = 0);
Vec2 Rotated(Vec2 p, float radians);
// Where p lies from the nearest of four points in the corners of the room, mirrored so that each corner looks alike.
inline Vec2 InNearestCorner(Vec2 p, Vec2 at) {
  return {std::abs(p.x) - at.x, std::abs(p.y) - at.y};
}
float Angle(Vec2 p);                               // from the right, clockwise
float DistanceToSpoke(Vec2 p, int n, float turn);  // the nearest of n spokes from the middle of the room

// A smooth curve through some points. It knows for each pixel how far along the curve and how far beside it that lies.
class Path {
 public:
  struct Position {
    float along = 0, offset = 1e6f;
    bool Near(float reach) const { return std::abs(offset) < reach; }
  };
  Path(const ArenaFloor& floor, const std::vector<Vec2>& through, float reach);
  const Position& At(Vec2 p) const;
  float length = 0;

 private:
  Vec2 half;
  std::vector<Position> places;
};

inline bool Near(float v, float at, float half) {
  return std::abs(v - at) < half;
}
inline float Repeat(float v, float length) {  // v modulo length, never negative
  return v - length * std::floor(v / length);
}
// Noise from 0 to 1: one value for each block of wide x deep pixels, and smooth noise with features of `size` pixels.
float BlockNoise(Vec2 p, int wide, int deep, int seed);
float CloudNoise(Vec2 p, float size, int seed);
// Whether old paint, chalk or lime is gone there. `share` grows with how much of it is.
bool WornAway(Vec2 p, float share, int seed = 5);
bool HoofPrint(Vec2 p);  // of a herd that runs around the middle of the room
Ink CartRut(const Path::Position& at, int ramp);
// A crack that starts at `from` in the direction `way` (radians) and tapers off after `far` pixels.
void AddCrack(std::vector<TaperedLine>& cracks, Vec2 from, float way, float far, float wide, int seed);
// A puddle where the signed distance `out` is negative: with stones at its edge, wet ground around it and one highlight
// in its middle. `ground` and `deep` are ramps.
Ink ShallowWater(Vec2 p, Vec2 middle, const std::function<float(Vec2)>& out, int ground, int deep, int seed);
int HandLaidStone(Vec2 p, int seed);  // the shade of a paving stone; -1 between them and where one is missing

// A Voronoi pattern that does not tile, for paving and cracked earth, with cells of about `size` pixels.
struct Slab {
  float border;  // 0 at the border of the slab, and larger within
  Vec2 from;     // from its middle to p
  int id;
};
Slab SlabAt(Vec2 p, float size, int seed);

// === One for each boss

struct Arena {
  const char *boss, *place;
  void (*paint)(ArenaFloor& floor);
  const char* sign;          // the emblem on the banners of his walls
  const char* cloth;         // the ramp of the banners
  const char* litter;        // what lies along the walls
  int wide = 26, deep = 20;  // tiles of the room
};
std::vector<Arena> OpenArenas(), BuiltArenas();
// Adds what all arenas of a place have along their walls: tracks, plants, cracks and shadows from outside.
void PaintSurroundings(ArenaFloor& floor, const std::string& place);

}  // namespace Forge
