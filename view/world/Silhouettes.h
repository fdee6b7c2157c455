#pragma once
#include <vector>

#include "view/world/BossArms.h"
#include "view/world/Frame.h"
#include "view/world/Huts.h"

namespace Dravo::View {

class Hero;

// Whoever is hidden by what stands before him shows through it as a silhouette: the rider, whoever is after him, and
// the traps in his way.
class Silhouettes : Painter {
 public:
  Silhouettes(Frame& f, const BossArms& arms, const Hero& rider, const Huts& houses)
      : Painter(f), bossArms(arms), hero(rider), huts(houses) {}

  void Sync(float dt);
  void OutlineRider();  // wherever he is, among others and behind a boss

 private:
  struct Candidate {
    Figure* figure;
    Engine::Rect shape;           // that must not be covered
    const Enemy* boss = nullptr;  // if it is one
    float covered = 0;            // the largest share of it that one thing covers
  };
  void FindCandidates();
  static float CoveredShare(const SpriteItem& thing, const Engine::Rect& shape);
  static Engine::Rect PersonAt(Vec2 feet);
  void DrawOn(const SpriteItem& thing);
  void MaskBody(const Candidate& one, int edgeOrder, int insideOrder);

  const BossArms& bossArms;
  const Hero& hero;
  const Huts& huts;
  std::vector<Candidate> candidates;  // in this frame
};

}  // namespace Dravo::View
