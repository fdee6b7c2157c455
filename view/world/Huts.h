#pragma once
#include <vector>

#include "view/world/Frame.h"

namespace Dravo::View {

// Stores that stand in a room: a roof that opens when the player is under it, a door that swings, a name and a sign.
class Huts : Painter {
 public:
  explicit Huts(Frame& f) : Painter(f) {}

  void Build();
  void Sync(float dt);

  // The drawing order for a person whose feet are there. The front of a store has several layers. On its threshold they
  // would come between his body and what he holds, so all of him is moved in front of them or behind them.
  static int ClearOfFront(const WorldState& w, Vec2 feet, int order);

  struct Hut {
    int room;
    IntRect tiles;
    SpriteItem roof, door, boards, sign;  // boards: nailed over the door of a store that is shut
    Engine::TextItem name, signWords;
    float open = 0;     // 1: the roof is gone
    float swingT = 99;  // seconds since the door was pushed
    float swingDir = 1;
    enum Side { Outside = -1, Elsewhere, Inside } side = Elsewhere;  // where the player was, seen from the doorway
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
