#pragma once
#include <array>
#include <memory>
#include <vector>

#include "engine/Scene.h"
#include "sim/state/Names.h"
#include "view/base/Common.h"

namespace Dravo::View {

// Ponds and pools: each group of water tiles is painted once, in four frames, with a shore that wobbles. What
// stands at the shore is mirrored in the water.
class Water {
 public:
  void Update(const WorldState& w);  // paints anew when the water has changed
  void Draw(Engine::Scene& scene, double time) const;
  // `feet` is the height at which the body stands: there its mirror image begins.
  void DrawMirrored(Engine::Scene& scene, const SpriteItem& body, float feet) const;

 private:
  struct Pool {
    std::array<std::unique_ptr<Engine::Texture>, 4> textures;
    std::array<Sprite, 4> frames;
    Engine::Rect area;  // of the pool's tiles
    Vec2 corner;        // lower left, of the pictures, which show the shore, too
    int firstFrame;     // chosen by chance, or all pools would move alike
  };
  static Pool Paint(const WorldState& w, const std::vector<Int2>& tiles);

  uint32_t map = 0, tileHash = 0;  // the map and the water tiles for which the pools were painted
  std::vector<Pool> pools;
};

}  // namespace Dravo::View
