/*
 * Gates the drawing of a human boss's weapons and remembers, by enemy id, what came of it. Draw
 * builds a BossRig, lets it fill the stored parts and then keeps its stance. StanceOf and Parts
 * only look these up, so they answer from the latest Draw. The static helpers use no memory and
 * read the enemy's current state.
 */
#include "view/world/BossArms.h"

#include "sim/content/EnemyDef.h"
#include "sim/enemies/BossHands.h"
#include "sim/state/BossEntrance.h"
#include "sim/state/Enemy.h"
#include "sim/state/Player.h"
#include "sim/state/WorldState.h"

namespace Dravo::View {

bool BossArms::Human(const Enemy& e) {
  return e.def->boss && !e.def->animal;
}

Vec2 BossArms::Facing(const Enemy& e, Vec2 dir) {
  // A gunDir near zero gives no direction, so `dir` stands and Normalized is not asked to work on
  // it.
  if (!Human(e) || e.move.id < 0 || e.arms.t > 0.35f || Length(e.arms.gunDir) < 0.1f) return dir;
  const BossWeapons weapons = WeaponsOf(e);
  const bool turns = weapons.hold == ArmHold::Aim || weapons.hold == ArmHold::Hip || weapons.hold == ArmHold::Spin;
  return weapons.follow && turns ? Normalized(e.arms.gunDir) : dir;
}

std::optional<float> BossArms::RaiseTime(const Enemy& e, float warnT) {
  const ArmHold hold = Human(e) ? WeaponsOf(e).hold : ArmHold::None;
  if (hold == ArmHold::Raise) return e.move.id < 0 || e.phaseRestT > 0 ? std::nullopt : std::optional(e.move.clock);
  return hold == ArmHold::None && e.telegraph ? std::optional(warnT) : std::nullopt;
}

float BossArms::CallTime(const WorldState& w, const Enemy& e) {
  // As entranceT runs down past CallsOut, this climbs from below 0. The call lasts one second,
  // then the result is -1 again.
  const float t = w.boss == &e && w.entranceT > 0 ? BossEntrance::CallsOut - w.entranceT : -1;
  return t < 1 ? t : -1;
}

Vec2 BossArms::MuzzleOf(const Enemy& e, Vec2 dir) {
  const BossWeapons weapons = Human(e) ? WeaponsOf(e) : BossWeapons{};
  const bool points = weapons.hold == ArmHold::Aim || weapons.hold == ArmHold::Hip || weapons.hold == ArmHold::Thrust;
  return points ? ArmMuzzle(e, weapons, dir, 1) : Torso(e);
}

BossArms::Drawn BossArms::Draw(Engine::Scene& scene, const WorldState& w, const Enemy& e, Vec2 dir,
                               const BossBody& body, double time) {
  if (!Human(e)) return Drawn::Nothing;
  Memory& memory = memories[e.id];
  // Emptied before the next check, so a boss who trips leaves no old parts behind. His stance
  // stays as it was.
  memory.parts.clear();
  if (e.ails.tripT > 0 || WeaponsOf(e).hold == ArmHold::None) return Drawn::Nothing;
  // Strokes count from the start of a move: if it begins at 7, the rig learns that he has acted
  // once the count is no longer 7.
  if (memory.move != e.move.id) memory.move = e.move.id, memory.strokesBefore = e.arms.strokes;
  const bool enters = w.boss == &e && w.entranceT > 0;
  const BossRig rig{w, e, enters ? w.player.pos - e.pos : dir, body, e.arms.strokes != memory.strokesBefore, time};
  rig.Draw(scene, memory.parts);
  memory.stance = rig.BodyStance();
  return rig.HasArms() ? Drawn::Arms : Drawn::Weapons;
}

Stance BossArms::StanceOf(const Enemy& e) const {
  const auto found = memories.find(e.id);
  return found == memories.end() ? Stance::Ready : found->second.stance;
}

const std::vector<SpriteItem>& BossArms::Parts(const Enemy& e) const {
  static const std::vector<SpriteItem> none;
  const auto found = memories.find(e.id);
  return found == memories.end() ? none : found->second.parts;
}

}  // namespace Dravo::View
