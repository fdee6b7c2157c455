/*
 * Turns a pointer position or a stick direction into a point or direction to shoot at. The pointer
 * and stick corrections read the pictures' bounds in AimHelp, where an enemy goes before anything
 * breakable. The two free functions search the world's enemies instead and need no bounds.
 */
#include "view/base/AimHelp.h"

#include <algorithm>
#include <cmath>

#include "sim/state/Enemy.h"
#include "sim/state/Player.h"
#include "sim/state/WorldState.h"

namespace Dravo::View {

const AimHelp::Target* AimHelp::TargetAt(Vec2 at) const {
  const Target* nearest = nullptr;
  float best = 0;
  for (const Target& target : targets) {
    const float far = DistSq(at, target.bounds.Centre());
    if (!target.bounds.Contains(at) || (nearest && far >= best)) continue;
    best = far, nearest = &target;
  }
  return nearest;
}

Vec2 AimHelp::AimPoint(Vec2 pointer) const {
  if (const Target* target = TargetAt(pointer)) {
    // A pointer on a tall man's head, outside the circle, is pulled back to its edge.
    return target->hitCentre + Capped(pointer - target->hitCentre, target->hitRadius);
  }
  const Breakable* front = nullptr;
  for (const Breakable& thing : breakables) {
    // Where pictures overlap, the one whose ground begins lowest wins.
    if (thing.bounds.Contains(pointer) && (!front || thing.base.y < front->base.y)) front = &thing;
  }
  if (!front) return pointer;
  const Engine::Rect& base = front->base;
  const float margin = std::min(base.w, base.h) / 2;  // shots scatter
  // A base 2 wide and 1 high has a margin of 0.5, which leaves x the middle 1.
  return {Clamp(pointer.x, base.x + margin, base.Right() - margin), base.Centre().y};
}

Vec2 AimHelp::AimDir(Vec2 hand, Vec2 dir) const {
  constexpr float far = 16, step = 0.2f;  // tiles
  Vec2 thing;
  for (float way = step; way < far; way += step) {
    const Vec2 seen = hand + dir * way;
    if (TargetAt(seen)) return dir;
    const Vec2 aim = AimPoint(seen);
    // Only the first breakable counts, but the walk goes on, since an enemy farther along still
    // keeps `dir` as it is.
    if (thing == Vec2{} && aim != seen) thing = Normalized(aim - hand);
  }
  return thing == Vec2{} ? dir : thing;
}

// Above an enemy's feet, however tall he is: a little lower than a man's torso, but inside the circle that shots hit.
static constexpr Vec2 AimHeight{0, 0.4f};

std::optional<Vec2> TargetToward(const WorldState& w, Vec2 from, Vec2 dir) {
  constexpr float far = 16, wide = 40;  // tiles; degrees to each side
  if (LengthSq(dir) < 0.01f) return {};
  float best = 0;
  std::optional<Vec2> target;
  for (const Enemy* e : w.enemies) {
    if (!e->InPlay()) continue;
    const Vec2 way = e->pos + AimHeight - from;
    const float distance = Length(way);
    if (distance > far || distance < 0.01f) continue;
    // Rounding can push the dot product just past 1, where acos gives NaN.
    const float angle = std::acos(Clamp(Dot(Normalized(dir), way * (1 / distance)), -1.f, 1.f)) * Rad2Deg;
    // Straight ahead at 10 tiles scores 10 and beats 6 tiles at 40 degrees, which scores 12.
    const float score = distance * (1 + angle / wide);
    if (angle > wide || (target && score >= best)) continue;
    best = score;
    target = e->pos + AimHeight;
  }
  return target;
}

std::optional<Vec2> NearestTarget(const WorldState& w) {
  float best = 14 * 14;
  std::optional<Vec2> target;
  for (const Enemy* e : w.enemies) {
    const float distance = DistSq(e->pos, w.player.pos);
    if (!e->InPlay() || distance >= best) continue;
    best = distance;
    target = e->pos + AimHeight;
  }
  return target;
}

}  // namespace Dravo::View
