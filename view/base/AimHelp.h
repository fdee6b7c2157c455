#pragma once
#include <optional>
#include <vector>

#include "sim/state/Names.h"
#include "view/base/Common.h"

// Whom or what the player means when he points at a picture, or roughly towards an enemy with a stick.
namespace Dravo::View {

// What can be aimed at, as the player last saw it: the world's view fills it after the ticks of each frame.
struct AimHelp {
  // Who can be hit, in the world: what is visible of each, and the circle in which a shot hits him. The head of a tall
  // man lies outside that circle.
  struct Target {
    Engine::Rect bounds;
    Vec2 hitCentre;
    float hitRadius = 0;
  };
  std::vector<Target> targets;
  // What a shot breaks: what is visible of it, and the ground that it covers, where a shot hits it.
  struct Breakable {
    Engine::Rect bounds, base;
  };
  std::vector<Breakable> breakables;

  const Target* TargetAt(Vec2 at) const;  // null: no enemy is there
  // Where to aim, in the world, to hit the enemy under the pointer, or else what breaks there; the pointer itself where
  // nothing is.
  Vec2 AimPoint(Vec2 pointer) const;
  // The same for a stick: the direction in which to shoot to hit the first thing on its way that breaks. `dir` itself
  // where there is none, or an enemy, too.
  Vec2 AimDir(Vec2 hand, Vec2 dir) const;
};

// Where to aim: at the enemy that lies roughly in the direction of a stick, and at the nearest of all. None: no enemy
// is near enough.
std::optional<Vec2> TargetToward(const WorldState& w, Vec2 from, Vec2 dir);
std::optional<Vec2> NearestTarget(const WorldState& w);

}  // namespace Dravo::View
