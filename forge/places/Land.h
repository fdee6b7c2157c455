#pragma once
#include <functional>
#include <initializer_list>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Image.h"
#include "engine/Vec.h"
#include "forge/Canvas.h"

// The land outside the walls of a place, seen from above: one picture that tiles in both directions, at dusk and with
// its lamps lit. The walls of a floor lie anywhere on it, so nothing in it may be needed to understand the game.
namespace Forge {

class Land {
 public:
  static constexpr int Width = 1024, Height = 768;  // the game expects this size

  // Three octaves of tiling noise from 0 to 1. `size` is that of the largest, in pixels; it must divide width and
  // height.
  static float SoftNoise(int x, int y, int size, int seed);

  // Terraces: which level each point lies on, and how many pixels high the cliff between two levels is.
  void SetLevels(int face, const std::function<int(int x, int y)>& level);
  int Level(int x, int y) const { return levels.empty() ? 0 : levels[IndexOf(x, y)]; }

  // A pixel, and where it lies to the cliffs around it.
  struct Spot {
    int x, y, level;
    int belowEdge = 0;   // on a cliff: pixels below its upper edge; 0 on level ground
    bool rim = false;    // the lit upper edge of a cliff
    bool shade = false;  // in the shadow of a cliff
  };
  void Paint(const std::function<Ink(const Spot& spot)>& ink);

  // Places a prop, by its name without "prop_", with its feet at x, y. "home_0" to "home_3" are houses of the town.
  void Add(std::string_view kind, int x, int y, bool mirrored = false);
  struct Item {
    std::string_view kind;
    int x, y;
  };
  void Add(std::initializer_list<Item> all) {
    for (const Item& one : all) Add(one.kind, one.x, one.y);
  }
  // Scatters props in groups, away from all that was placed before: the first kinds in the middle of a group, the last
  // at its edge.
  struct Growth {
    std::vector<std::string_view> kinds;
    int size, seed;  // size of a group, in pixels
    float bare;      // the share of the land that stays free, up to 0.8
    int spacing;     // pixels between two props
    std::function<bool(int x, int y)> where = {};
  };
  void Grow(const Growth& growth);

  struct ColorGrade {
    float r, g, b;    // factors
    float lamps = 1;  // strength of their light
  };
  Engine::Image ToImage(const ColorGrade& grade);

 private:
  struct Object {
    const Engine::Image* image;
    int x, y;
    bool mirrored;
  };
  static size_t IndexOf(int x, int y);
  const Engine::Image& ImageOf(std::string_view kind);
  void DrawShadow(const Object& thing);
  void Draw(const Object& thing);
  float LightAt(int x, int y) const;

  Engine::Image image{Width, Height};
  std::vector<int8_t> levels;
  std::vector<int8_t> faces;  // for pixels at the upper edge of a cliff: how high it is there
  int face = 0;
  int FaceOf(int x, int y) const;
  std::map<std::string, Engine::Image, std::less<>> imageCache;
  std::vector<Object> things;
  std::vector<Vec2> lamps;
};

}  // namespace Forge
