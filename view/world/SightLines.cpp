/*
 * Gives an enemy's figure at most one line per call: a red aiming beam while it telegraphs,
 * otherwise a rope or cord from the player's torso.
 */
#include "view/world/SightLines.h"

#include "sim/content/EnemyDef.h"
#include "sim/enemies/Brains.h"
#include "sim/world/Enemy.h"
#include "sim/world/Player.h"
#include "view/world/BossArms.h"

namespace Dravo::View {

void SightLines::Sync(Foe& a, const Enemy& e, Vec2 dir) {
  // Off first, so that an old line does not linger when no case below applies.
  a.line.on = false;
  a.line.order = SightLineOrder;
  const Vec2 from = Torso(e);
  const bool aims = e.def->boss ? e.teleLine : RowOf(e.def->brain).sightLine;
  if (e.telegraph && aims) {
    constexpr float length = 14;
    const Vec2 ahead = Normalized(dir), muzzle = BossArms::MuzzleOf(e, ahead);
    const Color red{1, 0.15f, 0.1f, 0.5f + 0.4f * Wave(time, 30)};
    Line(a, muzzle, muzzle + ahead * length, e.def->boss ? 0.1f : 0.06f, red, red.Fade(0), Shader::Sprite);
  } else if (e.ails.ropeT > 0 || e.ails.ropeHold > 0) {
    // The rope grows from player to enemy as ropeT falls: 0.3 left of 0.4 reaches a quarter of the
    // way.
    const float out = e.ails.ropeT > 0 ? Clamp01(1 - e.ails.ropeT / std::max(e.ails.ropeDur, 0.01f)) : 1;
    constexpr Color rope{0.86f, 0.66f, 0.4f, 1};
    Line(a, Torso(w->player), Lerp(Torso(w->player), from, out), 0.07f, rope, rope);
  } else if (e.ails.reelT > 0) {
    constexpr Color cord{0.9f, 0.85f, 0.7f, 0.9f};
    Line(a, Torso(w->player), from, 0.04f, cord, cord);
  }
}

}  // namespace Dravo::View
