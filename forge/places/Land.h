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

// The land beyond the walls of a place, as one looks down on it from a fight: a picture that joins on every side, in
// its own dusk and with its lamps lit. It lies under walls that do not know it, so nothing in it may matter.
namespace Forge {

using Engine::Vec2;

class Land {
 public:
  static constexpr int Wide = 1024, Deep = 768;  // the game counts on it

  // Numbers from 0 to 1 that change softly over `size` cells, which has to divide both sides; three layers of them.
  static float Roll(int x, int y, int size, int seed);

  // How high it lies in steps, and how many cells a step shows of its face.
  void Rise(int face, const std::function<int(int x, int y)>& level);
  int Level(int x, int y) const { return levels.empty() ? 0 : levels[At(x, y)]; }

  // One cell: what lies there, and how it lies to the ledges around it.
  struct Spot {
    int x, y, level;
    int down = 0;        // so many cells below the edge of a ledge, on its face; 0: on level ground
    bool rim = false;    // the lit edge of a ledge
    bool shade = false;  // in the shadow of one
  };
  void Paint(const std::function<Ink(const Spot& spot)>& ink);

  // A thing stands with its feet there. Homes are those of the town's street.
  void Stand(std::string_view kind, int x, int y, bool turned = false);
  struct Place {
    std::string_view kind;
    int x, y;
  };
  void Stand(std::initializer_list<Place> all) {
    for (const Place& one : all) Stand(one.kind, one.x, one.y);
  }
  // In groups: the first of the names stand in their middle, the last at their rim. Nothing comes near what stands.
  struct Growth {
    std::vector<std::string_view> kinds;
    int size, seed;  // of the groups
    float from;      // of 1, how much of the land stays bare
    int apart;
    std::function<bool(int x, int y)> where = {};
  };
  void Grow(const Growth& growth);

  struct Dusk {
    float r, g, b;  // what is left of each colour
    float lamps = 1;
  };
  Engine::Image Picture(const Dusk& dusk);

 private:
  struct Thing {
    const Engine::Image* image;
    int x, y;
    bool turned;
  };
  static size_t At(int x, int y);
  const Engine::Image& ImageOf(std::string_view kind);
  void Shadow(const Thing& thing);
  void Put(const Thing& thing);
  float LightAt(int x, int y) const;

  Engine::Image image{Wide, Deep};
  std::vector<int8_t> levels;
  std::vector<int8_t> faces;  // by the cell at the edge of a ledge: how deep its face is there
  int face = 0;
  int FaceOf(int x, int y) const;
  std::map<std::string, Engine::Image, std::less<>> known;
  std::vector<Thing> things;
  std::vector<Vec2> lamps;
};

}  // namespace Forge
