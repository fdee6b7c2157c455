#pragma once
#include <map>
#include <optional>
#include <vector>

#include "view/world/BossRig.h"

namespace Dravo::View {

// The arms of human bosses and what they hold, from frame to frame: draws them, and tells others where they are.
class BossArms {
 public:
  static bool Human(const Enemy& e);  // a boss and no animal
  Vec2 Facing(const Enemy& e, Vec2 dir) const;
  // How far he is into the pose in which he conjures; none while he does not show it.
  static std::optional<float> CastTime(const Enemy& e, float warnT);
  // How long he has been calling out to all, as he enters; below 0 he does not.
  static float CallTime(const WorldState& w, const Enemy& e);

  static Vec2 MuzzleOf(const Enemy& e, Vec2 dir);  // of whoever aims; his chest, unless he is such a boss

  // Draws hands and weapons. What the hands hold while they hang or are raised belongs to the body's own arms; for
  // everything else both arms are drawn, and the body must have none.
  enum class Drawn { Nothing, Weapons, Arms };
  Drawn Draw(Engine::Scene& scene, const WorldState& w, const Enemy& e, Vec2 dir, const BossBody& body, double time);

  const std::vector<SpriteItem>& Parts(const Enemy& e) const;  // arms, fists and weapons, as last drawn
  BossPosture::Stance StanceOf(const Enemy& e) const;

  void Struck(const Enemy& e);
  void ForgetOthers(const WorldState& w);  // than those in it

 private:
  const BossArmsMemory* Find(const Enemy& e) const;

  std::map<int, BossArmsMemory> memories;  // by the boss's id
};

}  // namespace Dravo::View
