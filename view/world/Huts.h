#pragma once
#include <vector>

#include "view/world/Frame.h"

namespace Dravo::View {

// Stores that stand in a room: a roof that opens for who is under it, a door that swings, words on both.
class Huts : Painter {
 public:
  explicit Huts(Frame& f) : Painter(f) {}

  void Build();
  void Sync(float dt);

  // The order for a body with its feet there. On the threshold of a store the front of it, which is drawn in several
  // layers, would pass between him and what he holds: he is moved as a whole before it or behind it.
  static int ClearOfFront(const WorldState& w, Vec2 feet, int order);

  struct Hut {
    int room;
    IntRect tiles;
    SpriteItem roof, door, boards, sign;
    Engine::TextItem name, signWords;
    float open = 0;     // 1: the roof is gone
    float swingT = 99;  // since the door was pushed
    float swingDir = 1;
    enum Side { Outside = -1, Elsewhere, Inside } side = Elsewhere;  // of the doorway where the rider stood
  };
  const std::vector<Hut>& All() const { return huts; }

 private:
  bool IsOpen(const Hut& hut) const;
  void SwingDoor(Hut& hut, float dt);
  void HideLabels(const Hut& hut);
  void Draw(Hut& hut);

  std::vector<Hut> huts;
};

}  // namespace Dravo::View
