#pragma once
#include <map>
#include <optional>
#include <vector>

#include "view/world/BossRig.h"

namespace Dravo::View {

// The arms of human bosses and what they hold, from frame to frame: draws them, and tells others where they are.
class BossArms {
 public:
  static bool Human(const Enemy& e);             // a boss and no animal
  static Vec2 Facing(const Enemy& e, Vec2 dir);  // he turns with his shots
  // How long he has held up his hands; none while he does not.
  static std::optional<float> RaiseTime(const Enemy& e, float warnT);
  // How long he has been calling out to all, as he enters; below 0 he does not.
  static float CallTime(const WorldState& w, const Enemy& e);

  static Vec2 MuzzleOf(const Enemy& e, Vec2 dir);  // of whoever aims; his torso, unless he is such a boss

  // Draws hands and weapons. What the hands hold while they hang or are raised belongs to the body's own arms; for
  // everything else both arms are drawn, and the body must have none.
  enum class Drawn { Nothing, Weapons, Arms };
  Drawn Draw(Engine::Scene& scene, const WorldState& w, const Enemy& e, Vec2 dir, const BossBody& body, double time);

  const std::vector<SpriteItem>& Parts(const Enemy& e) const;  // arms, fists and weapons, as last drawn

 private:
  struct Memory {
    int move = -99, strokesBefore = 0;  // the move that he is in, and his count of shots and strokes when that began
    std::vector<SpriteItem> parts;
  };
  std::map<int, Memory> memories;  // by the boss's id
};

}  // namespace Dravo::View
