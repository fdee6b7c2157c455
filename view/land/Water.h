#pragma once
#include <array>
#include <memory>
#include <vector>

#include "engine/Scene.h"
#include "sim/world/Names.h"
#include "view/base/Common.h"

namespace Dravo::View {

// Ponds and pools: each group of water tiles is painted once, in four frames, with a shore that wobbles. Who stands
// beside it is mirrored in it.
class Water {
 public:
  void Update(const WorldState& w);  // paints anew when the water has changed
  void Draw(Engine::Scene& scene, double time) const;
  void DrawMirrored(Engine::Scene& scene, const SpriteItem& body, float feet) const;

 private:
  struct Pool {
    std::array<std::unique_ptr<Engine::Texture>, 4> textures;
    std::array<Sprite, 4> frames;
    Engine::Rect area;  // of its tiles
    Vec2 corner;        // of its pictures, which show the shore, too
    int firstFrame;     // or all pools would move alike
  };
  static Pool Paint(const WorldState& w, const std::vector<Int2>& tiles);

  uint32_t map = 0, tileHash = 0;  // what they were painted for
  std::vector<Pool> pools;
};

}  // namespace Dravo::View
