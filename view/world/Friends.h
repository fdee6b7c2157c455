#pragma once
#include "view/world/Foes.h"

namespace Dravo::View {

// Allies, the dog, those who ride by, and what the rider throws that comes back.
class Friends : Painter {
 public:
  Friends(Frame& f, Foes& enemies) : Painter(f), foes(enemies) {}

  void SyncAllies(float dt);  // and what comes back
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
