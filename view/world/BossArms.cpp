#include "view/world/BossArms.h"

#include <algorithm>

#include "sim/content/EnemyDef.h"
#include "sim/enemies/BossFight.h"
#include "sim/enemies/InHand.h"
#include "sim/world/BossEntrance.h"
#include "sim/world/Enemy.h"
#include "sim/world/Player.h"
#include "sim/world/WorldState.h"

namespace Dravo::View {

bool BossArms::Human(const Enemy& e) {
  return e.def->boss && !e.def->animal;
}

const BossArmsMemory* BossArms::Find(const Enemy& e) const {
  const auto found = memories.find(e.id);
  return found == memories.end() ? nullptr : &found->second;
}

Vec2 BossArms::Facing(const Enemy& e, Vec2 dir) const {
  const BossArmsMemory* memory = Find(e);
  if (memory && memory->past.last.hold == ArmHold::Swing && !e.telegraph && e.arms.t < KeepsPose) {
    return Length(e.arms.dir) > 0.1f ? Normalized(e.arms.dir)
                                     : dir;  // until his arm comes back, or it would reach round him
  }
  if (!Human(e) || e.move.id < 0 || e.arms.t > 0.35f || Length(e.arms.gunDir) < 0.1f) return dir;
  const BossArm arm = ArmOf(e);
  if (arm.hold == ArmHold::Twin && arm.follow) {  // between his two guns, or after one of them
    const Vec2 both = e.arms.gunDir + e.arms.gunDir2;
    return Normalized(Length(both) > 0.6f ? both : e.arms.gunDir);
  }
  const bool turns = arm.hold == ArmHold::Aim || arm.hold == ArmHold::Hip || arm.hold == ArmHold::Spin;
  return arm.follow && turns ? Normalized(e.arms.gunDir) : dir;
}

std::optional<float> BossArms::CastTime(const Enemy& e, float warnT) {
  const ArmHold hold = Human(e) ? ArmOf(e).hold : ArmHold::None;
  if (hold == ArmHold::Raise) return e.move.id < 0 || e.transT > 0 ? std::nullopt : std::optional(e.move.clock);
  return hold == ArmHold::None && e.telegraph ? std::optional(warnT) : std::nullopt;
}

float BossArms::CallTime(const WorldState& w, const Enemy& e) {
  constexpr float length = 0.88f;
  static_assert(BossEntrance::Calls - length > BossEntrance::CardHeld,
                "he would go on calling for as long as his card waits");
  const float t = w.boss == &e && w.entranceT > 0 ? BossEntrance::Calls - w.entranceT : -1;
  return t < length ? t : -1;
}

Vec2 BossArms::MuzzleOf(const Enemy& e, Vec2 dir) {
  const BossArm arm = Human(e) ? ArmOf(e) : BossArm{};
  const bool points = arm.hold == ArmHold::Aim || arm.hold == ArmHold::Hip || arm.hold == ArmHold::Thrust;
  return points ? ArmMuzzle(e, arm, dir, 1) : Torso(e);
}

BossArms::Drawn BossArms::Draw(Engine::Scene& scene, const WorldState& w, const Enemy& e, Vec2 dir,
                               const BossBody& body, double time) {
  if (!Human(e)) return Drawn::Nothing;
  BossArmsMemory& memory = memories[e.id];
  memory.parts.clear();
  if (e.ails.tripT > 0 || ArmOf(e).hold == ArmHold::None) return Drawn::Nothing;

  const bool enters = w.boss == &e && w.entranceT > 0;
  const Vec2 looks = enters ? w.player.pos - e.pos : dir, facing = Length(looks) > 0.1f ? Normalized(looks) : Down;
  memory.past.Update(e);
  const BossPosture posture =
      PostureOf(e, memory.past,
                {.enters = enters,
                 .callTime = CallTime(w, e),
                 .canRaise = Art::CharCast(Art::PersonName(e.def->sprite), facing, 1) != nullptr,
                 .walks = body.moveT > 0,
                 .warnT = body.warnT});
  if (posture.hold != ArmHold::Rest) memory.past.last = posture.arm;

  BossRig rig{posture, e, body, memory, facing, enters, time};
  rig.Pose();
  rig.Blend();
  rig.Draw(scene);
  rig.Remember();
  return rig.HasArms() ? Drawn::Arms : Drawn::Weapons;
}

const std::vector<SpriteItem>& BossArms::Parts(const Enemy& e) const {
  static const std::vector<SpriteItem> none;
  const BossArmsMemory* memory = Find(e);
  return memory ? memory->parts : none;
}

BossPosture::Stance BossArms::StanceOf(const Enemy& e) const {
  const BossArmsMemory* memory = Find(e);
  return memory ? memory->stance : BossPosture::Stance::Stands;
}

void BossArms::Struck(const Enemy& e) {
  memories[e.id].past.lastBlow = e.arms.acts;
}

void BossArms::ForgetOthers(const WorldState& w) {
  std::erase_if(memories, [&](const auto& memory) {
    return std::none_of(w.enemies.begin(), w.enemies.end(), [&](const Enemy* e) { return e->id == memory.first; });
  });
}

}  // namespace Dravo::View
