#pragma once
#include "view/world/Foes.h"

namespace Dravo::View {

// Allies, the dog, the cavalry, and thrown things that come back to the rider.
class Friends : Painter {
 public:
  Friends(Frame& f, Foes& enemies) : Painter(f), foes(enemies) {}

  void SyncAllies(float dt);  // and thrown things that come back
  void SyncTroopers(float dt);
  void SyncDog(float dt);

 private:
  struct Companion : Figure {
    float walkPhase = 0, afterimageT = 0;
  };
  void SyncMounted(const Ally& ally, float dt);
  void Sync(const Ally& ally, float dt);
  void ShowGhost(Foe& a, const Ally& ghost, float dt);
  void Sync(const Bouncer& b, float dt);
  void Sync(const Trooper& r, float dt);

  Foes& foes;
};

}  // namespace Dravo::View
