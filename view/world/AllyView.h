#pragma once
#include "view/world/EnemyView.h"

namespace Dravo::View {

// Allies, the dog, the cavalry, and thrown things that come back to the player.
class AllyView : Painter {
 public:
  AllyView(Frame& f, EnemyView& enemies) : Painter(f), enemyView(enemies) {}

  void SyncAllies(float dt);  // and thrown things that come back
  void SyncTroopers(float dt);
  void SyncDog(float dt);

 private:
  struct Companion : Figure {
    float walkPhase = 0, afterimageT = 0;
  };
  void SyncMounted(const Ally& ally, float dt);
  void Sync(const Ally& ally, float dt);
  void ShowGhost(EnemyFigure& a, const Ally& ghost, float dt);
  void Sync(const Bouncer& b, float dt);
  void Sync(const Trooper& r, float dt);

  EnemyView& enemyView;
};

}  // namespace Dravo::View
