#pragma once
#include <vector>

#include "view/world/BossArms.h"
#include "view/world/Frame.h"
#include "view/world/Huts.h"

namespace Dravo::View {

class PlayerView;

// The player, his enemies and the traps in his way show as silhouettes on what stands in front of them and hides them.
class Silhouettes : Painter {
 public:
  Silhouettes(Frame& f, const BossArms& arms, const PlayerView& rider, const Huts& houses)
      : Painter(f), bossArms(arms), playerView(rider), huts(houses) {}

  void Sync(float dt);
  void OutlinePlayer();  // so that he is seen on any ground, and also behind a boss

 private:
  struct Candidate {
    Figure* figure;
    Engine::Rect shape;           // that must not be covered
    const Enemy* boss = nullptr;  // if the figure is one
    float covered = 0;            // the largest share of the shape that one thing covers
  };
  void FindCandidates();
  static float CoveredShare(const SpriteItem& thing, const Engine::Rect& shape);
  static Engine::Rect PersonAt(Vec2 feet);
  void DrawOn(const SpriteItem& thing);
  void MaskBody(const Candidate& one, int edgeOrder, int insideOrder);

  const BossArms& bossArms;
  const PlayerView& playerView;
  const Huts& huts;
  std::vector<Candidate> candidates;  // in this frame
};

}  // namespace Dravo::View
