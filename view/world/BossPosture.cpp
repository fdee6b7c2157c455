#include "view/world/BossPosture.h"

#include "sim/content/EnemyDef.h"
#include "sim/enemies/InHand.h"
#include "sim/world/Enemy.h"

namespace Dravo::View {

namespace {

constexpr float NextThrow = 0.7f;  // after a throw, until he has the next thing in his hand
constexpr float SlamTime = 0.55f;  // until he stands upright again
constexpr float JoltTime = 0.16f;  // after a shot
constexpr float WindUpTime = 0.18f;
constexpr float LeansBack = 0.4f;  // of a wind-up

BossPosture Entering(const Enemy& e, bool acted) {
  BossPosture p{.arm = ArmOf(e), .hold = ArmHold::Rest, .acted = acted};
  if (e.def->brain == Brain::BossSergeant) p.arm.weapon = InHand::Flag;
  return p;
}

BossPosture InHisMove(const Enemy& e, bool acted, float warnT) {
  BossPosture p{.arm = ArmOf(e), .clock = e.move.clock, .windsUp = e.telegraph, .acted = acted};
  p.hold = p.arm.hold;
  if (acted || e.move.id < 0) p.strokeAge = e.arms.t;
  if (p.windsUp) p.windUp = Clamp01(warnT / WindUpTime);
  return p;
}

// On his way to whom he will strike he keeps his weapon raised.
BossPosture RaisedOnTheRun(BossPosture p, const Enemy& e, const BossPast& past) {
  if (p.hold != ArmHold::Swing || past.lastRun != e.arms.acts || past.lastBlow == e.arms.acts) return p;
  p.windsUp = true, p.windUp = 1;
  return p;
}

// He stays in his last shot or blow for a moment before he rests.
BossPosture Resting(BossPosture p, const Enemy& e, const BossPast& past) {
  const ArmHold last = past.last.hold;
  const bool keeps = last == ArmHold::Aim || last == ArmHold::Hip || last == ArmHold::Twin || last == ArmHold::Swing ||
                     last == ArmHold::Thrust;
  p.hold = ArmHold::Rest;
  if (!keeps || e.transT > 0 || e.arms.t >= KeepsPose) return p;
  p.arm = past.last, p.hold = last, p.strokeAge = e.arms.t;
  return RaisedOnTheRun(p, e, past);
}

BossPosture ArmsOf(const Enemy& e, const BossPast& past, const BossSituation& now) {
  const bool acted = e.arms.acts != past.actsBefore;
  BossPosture p = now.enters ? Entering(e, acted) : InHisMove(e, acted, now.warnT);
  if (now.callTime >= 0 && now.canRaise) {
    p.hold = ArmHold::Raise, p.clock = now.callTime;
    return p;
  }
  if (now.enters) return p;
  if (p.hold == ArmHold::Raise) {
    if (!now.canRaise) p.hold = ArmHold::Up;
    return p;
  }
  if (p.hold == ArmHold::Rest) return Resting(p, e, past);
  if (p.hold == ArmHold::Slam && !p.windsUp && p.strokeAge > SlamTime) return Resting(p, e, past);
  if (p.hold == ArmHold::Throw && !p.windsUp && acted && p.strokeAge > (p.arm.once ? FollowThrough : NextThrow)) {
    p.arm = ArmAtRest(e);
    return Resting(p, e, past);
  }
  return RaisedOnTheRun(p, e, past);
}

// Who stands and shoots leans into his aim, and the shot throws him back. Who strikes draws back first.
BossPosture::Stance StanceOf(const BossPosture& p, bool walks) {
  using enum BossPosture::Stance;
  switch (p.hold) {
    case ArmHold::Aim:
    case ArmHold::Hip:
    case ArmHold::Twin:
      if (walks) return Stands;
      if (p.windsUp) return Strikes;
      return p.strokeAge < JoltTime ? DrawsBack : Stands;
    case ArmHold::Swing:
    case ArmHold::Thrust:
    case ArmHold::Throw:
    case ArmHold::Slam:
      if (p.windsUp) return p.windUp > LeansBack ? DrawsBack : Stands;
      return p.strokeAge < FollowThrough ? Strikes : Stands;
    default:
      return Stands;
  }
}

}  // namespace

void BossPast::Update(const Enemy& e) {
  if (move != e.move.id) move = e.move.id, actsBefore = e.arms.acts, lastBlow = lastRun = -1;
  if (e.aimHeld) lastRun = e.arms.acts;
}

BossPosture PostureOf(const Enemy& e, const BossPast& past, const BossSituation& now) {
  BossPosture p = ArmsOf(e, past, now);
  p.stance = StanceOf(p, now.walks);
  return p;
}

}  // namespace Dravo::View
