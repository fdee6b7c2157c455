#pragma once
#include <vector>

#include "view/world/Frame.h"

namespace Dravo::View {

// Bars in locked doorways, and a glow that tells what lies behind a door.
class Doors : Painter {
 public:
  explicit Doors(Frame& f) : Painter(f) {}

  void Bind();
  void Sync(float dt);
  void AddDust();  // where the bars have come down

 private:
  struct Door {
    Int2 tile;
    SpriteItem bars, shade;
  };
  std::vector<Door> doors;
  struct Entrance {
    SpriteItem glow;
    Color color;
    bool boss;  // it leads to a boss; others lead to a treasure
  };
  std::vector<Entrance> entrances;
};

}  // namespace Dravo::View
