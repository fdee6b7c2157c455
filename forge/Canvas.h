#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/Pack.h"
#include "forge/Palette.h"

// Small and flat things are painted cell by cell: a cell takes one step of one ramp. x runs right, y down.
namespace Forge {

struct Ink {
  int ramp = -1;  // none: see-through
  int step = 0;   // 0 dark to 4 light

  bool Any() const { return ramp >= 0; }
  bool operator==(const Ink&) const = default;
};

// A number from 0 to 1 that depends on nothing but these.
float Scatter(int x, int y, int seed);
// The same, smooth between whole numbers; repeats after `wrap` of them each way.
float Noise(float x, float y, int seed, int wrap = 1024);

// A ball of smoke, dust or fire, lit from the upper left.
struct Puff {
  float x, y, r;
  int ramp;
  int lift = 0;  // so many steps lighter
};

class Canvas {
 public:
  Canvas(int width, int height) : w(width), h(height), cells(size_t(width) * size_t(height)) {}

  const int w, h;

  Ink Get(int x, int y) const { return x < 0 || y < 0 || x >= w || y >= h ? Ink{} : cells[size_t(y * w + x)]; }
  void Put(int x, int y, Ink ink);
  void Put(float x, float y, Ink ink) { Put(int(std::floor(x)), int(std::floor(y)), ink); }
  void Fill(const std::function<Ink(int x, int y)>& ink);  // where it gives none, the canvas stays
  void Disc(float x, float y, float r, Ink ink);
  void Oval(float x, float y, float rx, float ry, Ink ink);
  void Line(float x0, float y0, float x1, float y1, Ink ink, float thick = 1);
  void Box(int x, int y, int width, int height, Ink ink);
  void Puffs(const std::vector<Puff>& balls);
  void Rows(int x, int y, const std::vector<std::string>& rows, const std::function<Ink(char)>& legend);

  Canvas Turned(float radians) const;      // clockwise about the middle; grows to a square that holds every turn
  Canvas Narrowed(float share) const;      // squeezed from both sides about the middle
  Canvas Lighter(float x, float r) const;  // a gleam over a slanted band there

  Engine::Image Plain() const;
  Engine::Image Outlined() const;  // a dark rim in the colours' own hue; one cell larger at each side

 private:
  std::vector<Ink> cells;
};

// Stores a picture whose pivot is given from its upper left corner.
void Add(Engine::PackWriter& writer, const std::string& name, const Engine::Image& image, float pivotX, float pivotY,
         const std::string& group);
void AddCentred(Engine::PackWriter& writer, const std::string& name, const Engine::Image& image,
                const std::string& group);
void AddStanding(Engine::PackWriter& writer, const std::string& name, const Engine::Image& image,
                 const std::string& group);  // the feet in the middle of its lower edge

}  // namespace Forge
