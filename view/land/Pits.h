#pragma once
#include <memory>
#include <vector>

#include "engine/Scene.h"
#include "sim/state/Names.h"
#include "view/base/Common.h"

namespace Dravo::View {

// Open pits: each group of pit tiles is one painted hole with a terraced wall and a lit rim.
class Pits {
 public:
  void Update(const WorldState& w);  // paints anew what has changed
  void Draw(Engine::Scene& scene, const Engine::Rect& view) const;

 private:
  struct Hole {
    std::vector<int> tiles;  // sorted, to find out which holes have not changed
    std::unique_ptr<Engine::Texture> texture;
    Sprite sprite;
    Vec2 at;  // of the picture's lower left corner
  };
  static Hole Paint(const WorldState& w, std::vector<int> tiles);

  uint32_t map = 0;  // the serial number of the map that has these holes
  std::vector<int> paintedTiles;
  std::vector<Hole> holes;
};

}  // namespace Dravo::View
