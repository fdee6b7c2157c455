#pragma once
#include <string>
#include <vector>

#include "forge/Canvas.h"

// A painted front of a house, or a piece of furniture, with a depth map: shadows, lit edges and the dark lines between
// near and far parts all come from the depth, so a part is painted with its plain colours only.
namespace Forge {

class Relief {
 public:
  Relief(int width, int height);  // of the finished picture, whose outline takes one pixel on every side

  // Coordinates are pixels from the middle of the lower edge, y upwards. `mid` is the middle of a part; its depth is
  // how far it stands out of the wall towards the viewer, below 0 behind it. The shader counts from the lower left
  // corner of the part; where it is transparent, the part has a hole.
  void Rect(int mid, int y, int w, int h, float depth, const Shader& shader);
  void Slope(int mid, int y, int w, int h, float low, float high, const Shader& shader);  // depth at its foot and top
  void Draw(int mid, int y, const Canvas& painted, float depth);

  // A window into a lit room: the bright pixels of the view glow in the evening.
  void Glass(int mid, int y, const Canvas& view, float depth);
  void Lamp(int x, int y, float depth);

  Engine::Image ToImage() const;
  Engine::Image Glow() const;  // only what glows, in a picture of the same size
  // Where the game lights up the night: a line for each window and lamp, "name;x;y;width;height;kind" in units.
  std::string LightList(const std::string& name) const;

 private:
  struct Pixel {
    Ink ink;
    float depth = 0;
    bool glass = false;
  };
  struct Light {
    int x, y, w, h;
    char kind;
  };
  const Pixel& Get(int column, int row) const;
  void Set(int column, int row, const Pixel& cell);
  int Shadow(int column, int row) const;
  int Edge(int column, int row) const;

  const int w, h;
  std::vector<Pixel> pixels;
  std::vector<Light> lights;
};

}  // namespace Forge
