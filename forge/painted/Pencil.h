#pragma once
#include <initializer_list>
#include <string>
#include <vector>

#include "forge/painted/Landscape.h"

// Pencil sketches with shaky lines, and water-colour under them.
namespace Forge {

struct Drawing {
  Engine::Image lines, wash;
};

class Pencil {
 public:
  // `times` enlarges the drawing, but not the width of its lines.
  Pencil(int width, int height, uint32_t lead, float times = 1);

  struct Point {
    float x, y;  // x from the left, y up from the ground
  };
  void Line(Point a, Point b, float press = 0.85f);
  void Shape(std::initializer_list<Point> corners, uint32_t color = 0, float press = 0.85f);
  void Rect(float x, float y, float width, float height, uint32_t color = 0, float press = 0.85f);
  void Circle(float x, float y, float r, uint32_t color = 0, float press = 0.85f);
  void Hatch(float x, float y, float width, float height, float apart = 3, bool upright = false);
  void Window(float x, float y, float width, float height);
  void Scrub(float x, float y, float width);  // hatching for the ground

  Drawing Layers() const;         // pencil and water-colour as separate pictures
  Engine::Image ToImage() const;  // both in one

 private:
  void Touch(int x, int y, float press);
  void Tint(int x, int y, uint32_t color);

  int w, h, seed = 1;
  float times;
  Rgba lead;
  Engine::Image lines, wash;
};

// One of the eight buildings of the town, as a plan.
Drawing BuildingSketch(const std::string& building, float times = 1);
Engine::Image StreetSketch();  // between them, with an arrow to its end
// A place on the trail, or the town.
Engine::Image StopSketch(const std::string& place);

}  // namespace Forge
