#pragma once
#include <map>
#include <optional>
#include <vector>

#include "view/world/BossRig.h"

namespace Dravo::View {

// Draws the arms of human bosses and what they hold, and tells other painters where these are.
class BossArms {
 public:
  static bool Human(const Enemy& e);             // a boss and no animal
  static Vec2 Facing(const Enemy& e, Vec2 dir);  // `dir`, unless he turns with his shots
  // Seconds for which the boss has held up his hands; none while they are down.
  static std::optional<float> RaiseTime(const Enemy& e, float warnT);
  // Seconds since the boss began to call out as he enters; below 0 while he does not.
  static float CallTime(const WorldState& w, const Enemy& e);

  // Where the line of an enemy's aim begins: at the muzzle of a human boss who points a weapon, else at the torso.
  static Vec2 MuzzleOf(const Enemy& e, Vec2 dir);

  // Draws a boss's weapons and, in most poses, his arms. Returns what it drew. After Arms the caller must show his
  // body without arms. While his hands hang down or are raised, his body is shown with the arms that it has.
  enum class Drawn { Nothing, Weapons, Arms };
  Drawn Draw(Engine::Scene& scene, const WorldState& w, const Enemy& e, Vec2 dir, const BossBody& body, double time);

  Stance StanceOf(const Enemy& e) const;                       // when his arms were last drawn
  const std::vector<SpriteItem>& Parts(const Enemy& e) const;  // arms, fists and weapons, as last drawn

 private:
  struct Memory {
    int move = -99, strokesBefore = 0;  // the boss's move, and how many shots and strokes he had made when it began
    Stance stance = Stance::Ready;
    std::vector<SpriteItem> parts;
  };
  std::map<int, Memory> memories;  // by the boss's id
};

}  // namespace Dravo::View
