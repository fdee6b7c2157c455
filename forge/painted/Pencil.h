#pragma once
#include <initializer_list>
#include <string>
#include <vector>

#include "forge/painted/Scene.h"

// Quick drawings on paper: lines that shake a little, and under them a wash of water-colour that fits because both come
// from the same stroke.
namespace Forge {

struct Drawing {
  Engine::Image lines, wash;
};

class Pencil {
 public:
  Pencil(int width, int height, uint32_t lead, float times = 1);  // larger, with the same pencil

  struct Point {
    float x, y;  // from the left and up from the ground
  };
  void Line(Point a, Point b, float press = 0.85f);
  void Shape(std::initializer_list<Point> corners, uint32_t color = 0, float press = 0.85f);
  void Box(float x, float y, float width, float height, uint32_t color = 0, float press = 0.85f);
  void Ring(float x, float y, float r, uint32_t color = 0, float press = 0.85f);
  void Hatch(float x, float y, float width, float height, float apart = 3, bool upright = false);
  void Window(float x, float y, float width, float height);
  void Scrub(float x, float y, float width);  // loose strokes for ground

  Drawing Done() const;         // lines and wash apart
  Engine::Image Whole() const;  // the wash under the lines

 private:
  void Touch(int x, int y, float press);
  void Tint(int x, int y, uint32_t color);

  int w, h, seed = 1;
  float times;
  Rgba lead;
  Engine::Image lines, wash;
};

// The eight buildings of the town as their planner drew them.
Drawing BuildingSketch(const std::string& building, float times = 1);
// A stop of the trail, or home.
Engine::Image StopSketch(const std::string& place);

}  // namespace Forge
