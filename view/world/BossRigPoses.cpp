/*
 * Works out where a boss's hands and weapons are in each pose, and which stance his body takes.
 * Pose picks one method by the hold, and that method fills in the weapons and limbs from age,
 * windUp and clock. Age runs up from the last stroke, so the poses read it as a timeline of kick,
 * blow, follow-through and return. Poses that call Reach, or set the limbs themselves, have drawn
 * arms; Rest and Raise leave them off, and there the arms are those in the body's picture.
 */
#include <algorithm>
#include <cmath>

#include "sim/enemies/InHand.h"
#include "sim/state/Enemy.h"
#include "sim/state/Ent.h"
#include "view/land/Orders.h"
#include "view/world/BossRig.h"
#include "view/world/GunGrips.h"

// Where human bosses hold their weapons as they aim, strike, throw and rest. All lengths are for a boss of size 1.
namespace Dravo::View {

namespace {

constexpr float Foregrip = 0.24f;  // from the main hand to the other one on a long gun
// In Aim, where the kick lasts 0.16 seconds, it stays above this for the first 0.088 of them.
constexpr float Recoils = 0.45f;   // a shot's kick falls from 1 to 0; above this the gun shows its flash

// A vector this short gives no dependable direction, so the other one is used.
Vec2 DirectionOr(Vec2 v, Vec2 other) {
  return Length(v) > 0.1f ? Normalized(v) : other;
}

// Never 0: a weapon aimed straight up or down still kicks or swings to one side, the right.
float SideOf(Vec2 aim) {
  return aim.x < 0 ? -1 : 1;
}

// The shorter way round, in degrees.
float TurnTo(float from, float to) {
  // From 350 to 10 the difference is -340, which becomes 20.
  return std::remainder(to - from, 360.f);
}

}  // namespace

int BossRig::OrderTowards(Vec2 aim) const {
  return HeldBehind(aim) ? behind : front;
}

Vec2 BossRig::GripFor(Vec2 aim, int side) const {
  // The shift moves the grip along with the drawn feet where these are not exactly at e.pos.
  return ArmGrip(e, hold, aim, side) + (feet - e.pos);
}

// He rears up before a blow and throws himself into it. For a shot he leans into his aim, and its kick throws him back.
Stance BossRig::StanceNow() const {
  constexpr float kick = 0.1f;  // seconds
  const bool walks = body.moveT > 0;
  switch (hold) {
    case ArmHold::Aim:
    case ArmHold::Hip:
    case ArmHold::Twin:
    case ArmHold::Skyward:
      // Walking comes first, so neither kick nor aim disturbs his steps.
      if (walks) return Stance::Ready;
      if (age < kick) return Stance::Reels;
      if (windsUp) return Stance::Strikes;
      break;
    case ArmHold::Swing:
    case ArmHold::Thrust:
    case ArmHold::Throw:
    case ArmHold::Slam:
    case ArmHold::Push:
    case ArmHold::Ground:
      // Walking only suppresses the rearing up; the blow itself shows even as he walks.
      if (windsUp) return walks ? Stance::Ready : Stance::RearsUp;
      if (age < BlowTime) return Stance::Strikes;
      break;
    default:
      break;
  }
  // Only holds that settled nothing above get here.
  return e.flash > 0 && !walks ? Stance::Reels : Stance::Ready;
}

// Also switches the limb on, which makes DrawArm paint it and, for the main hand, makes HasArms
// true.
void BossRig::Reach(Hand hand, Vec2 at, int order) {
  Limb& limb = hand == mainHand ? mainArm : offArm;  // GCC 12 fills the limb wrongly without this reference
  limb = {true, feet + joints.Shoulder(hand, stance), at, order};
}

// The weapon hangs from a hand that has nothing to do.
void BossRig::Hang(Weapon& held, Hand hand) const {
  const Joint hangs = joints.LoweredHand(hand);
  // One bob takes about 8 units of walkPhase, as 0.785 is roughly a quarter of Pi.
  const float bob = body.moveT > 0 ? 0.03f * std::sin(0.785f * body.walkPhase) : 0;
  held.at = feet + hangs.at + Up * bob;
  held.angle = CarryAngle(held.art, facing, hand);
  held.order = hangs.front ? front : behind;
}

void BossRig::HangRope(Vec2 from, Vec2 to) {
  rope = true;
  for (size_t i = 0; i < ropePoints.size(); i++) {
    const float t = float(i) / float(ropePoints.size() - 1);
    // The sine is 0 at both ends, so the rope still starts and stops exactly at the given points
    // and sags by nearly 0.12 in the middle.
    ropePoints[i] = Lerp(from, to, t) + Down * (0.12f * std::sin(Pi * t));
  }
}

void BossRig::Rest() {
  Hang(main, mainHand);
  // The name must be set before Hang, which picks the carrying angle by it.
  off.art = weapons.off;
  Hang(off, Other(mainHand));
}

void BossRig::Aim() {
  const bool up = hold == ArmHold::Skyward;
  // For half a second after a shot a gun that follows keeps pointing where it fired, even if he
  // faces elsewhere by then.
  const Vec2 aim = up ? Up : weapons.follow && age < 0.5f ? DirectionOr(e.arms.gunDir, facing) : facing;
  // At 0.04 seconds the kick is 0.75: the gun sits 0.045 back and is turned by 10.5 degrees.
  const float kick = Clamp01(1 - age / 0.16f);
  main.at = GripFor(aim) - aim * (0.06f * kick * size);
  // The sign makes the muzzle climb on either side: 0 degrees becomes 14, and 180 becomes 166.
  // Held skyward, it tips towards the side he faces.
  main.angle = Angle(aim) + 14 * kick * (up ? (facing.x >= 0 ? -1.f : 1.f) : SideOf(aim));
  main.variant = up && kick <= Recoils ? "" : GunState(kick > Recoils, aim);
  main.order = up ? front : OrderTowards(aim);
  Reach(mainHand, main.at, main.order);
  // For a one-handed gun the constructor lets the other arm hang.
  if (!NeedsBothHands(main.art)) return;
  Vec2 grip = main.at + aim * (Foregrip * size);
  if (main.art == InHand::Gatling) {  // he turns its crank
    grip = main.at - aim * (0.02f * size) + Down * (0.04f * size);
    // The hand circles about three times a second, until 0.3 seconds after the last shot. The
    // remainder is taken in double, before the cast, so that a long running time does not make the
    // motion coarse.
    if (age < 0.3f) grip += Direction(float(std::fmod(1100 * time, 360))) * (0.05f * size);
  }
  Reach(Other(mainHand), grip, main.order);
}

void BossRig::AimTwo() {
  const bool follows = weapons.follow && age < 0.5f;
  const float kick = Clamp01(1 - age / 0.14f);
  const auto aimOne = [&](Weapon& gun, Vec2 aim, int side, float kicks) {
    gun.at = GripFor(aim, side) - aim * (0.06f * kicks * size);
    gun.angle = Angle(aim) + 16 * kicks * SideOf(aim);
    gun.variant = GunState(kicks > Recoils, aim);
    gun.order = OrderTowards(aim);
  };
  // With nothing named for the other hand, he holds a second gun like the first.
  off.art = weapons.off.empty() ? main.art : std::string(weapons.off);
  // Only the gun that fired kicks: a side of 0 or more means the main one.
  aimOne(main, follows ? DirectionOr(e.arms.gunDir, facing) : facing, 1, e.arms.side >= 0 ? kick : 0);
  aimOne(off, follows ? DirectionOr(e.arms.gunDir2, facing) : facing, -1, e.arms.side >= 0 ? 0 : kick);
  // The main gun belongs to the left hand here, whatever mainHand says, so Reach would not do.
  mainArm = {true, feet + joints.Shoulder(Hand::Left, stance), main.at, main.order};
  offArm = {true, feet + joints.Shoulder(Hand::Right, stance), off.at, off.order};
}

// The weapon is raised before the blow, swings through to the other side, and comes part of the way back.
void BossRig::Swing() {
  const Vec2 aim = age < 0.5f ? DirectionOr(e.arms.dir, facing) : facing;
  float raised = 0;  // 1: drawn back for the blow; -1: at the end of it
  if (weapons.follow && age < 0.08f && Length(e.arms.gunDir) > 0.1f) {
    main.angle = Angle(e.arms.gunDir);
  } else {
    // The blow runs from 1 to -1 in 0.15 seconds, stays there until 0.36, and is back at 0.4 by
    // 0.56. A wind-up also starts from 0.4, so the next blow begins without a jump. Aimed right,
    // the angle goes from 118 degrees down to -78 and returns to about 62.
    raised = windsUp       ? 0.4f + 0.6f * windUp
             : age < 0.15f ? 1 - 2 * age / 0.15f
             : age < 0.36f ? -1
                           : -1 + 1.4f * Clamp01((age - 0.36f) / 0.2f);
    main.angle = Angle(aim) + SideOf(aim) * ((raised >= 0 ? 93 : 103) * raised + 25);
  }
  const Vec2 along = Direction(main.angle);
  // Only the drawn-back part lifts the hand; below 0 it stays level with the chest.
  main.at = chest + along * (0.2f * size) + Up * (0.14f * size * std::max(raised, 0.f));
  main.order = OrderTowards(along);
  Reach(mainHand, main.at, main.order);
}

void BossRig::Thrust() {
  // He pulls back by up to 0.1, stabs 0.16 forward, and keeps 0.12 of that while he moves, until
  // 0.9 seconds are over.
  const float lunge = windsUp ? -0.1f * windUp : age < 0.25f ? 0.16f : age < 0.9f && body.moveT > 0 ? 0.12f : 0;
  main.at = GripFor(facing) + facing * (lunge * size);
  main.angle = Angle(facing);
  main.order = OrderTowards(facing);
  Reach(mainHand, main.at, main.order);
  if (NeedsBothHands(main.art)) Reach(Other(mainHand), main.at + facing * (Foregrip * size), main.order);
}

void BossRig::Throw() {
  constexpr float followThrough = 0.32f;
  const Vec2 aim = age < 0.4f ? DirectionOr(e.arms.dir, facing) : facing;
  if (!windsUp && age < followThrough) {
    main.at = Lerp(GripFor(aim), chest + aim * (0.3f * size), age / followThrough);
    // The thing has left his hand, which follows through empty.
    main.art.clear();
  } else {
    // After the follow-through the hand rises again within 0.16 seconds, ready for the next throw.
    const float drawnBack = windsUp ? windUp : Clamp01((age - followThrough) / 0.16f);
    main.at = Lerp(chest + Up * (0.14f * size) + aim * (0.06f * size), feet + Up * (0.8f * size) - aim * (0.16f * size),
                   drawnBack);
    // What leaves his hand stays gone for the rest of the move once he has acted.
    if (weapons.leavesHand && acted) main.art.clear();
    if (main.art == InHand::Loop) main.at = feet + Up * (1.5f * size) + aim * (0.05f * size);
  }
  main.angle = Angle(aim) + 105 * SideOf(aim);
  main.order = front;
  Reach(mainHand, main.at, main.order);
  off.art = weapons.off;
  Hang(off, Other(mainHand));
}

// With his weapon over his head he calls out to all.
void BossRig::Raise() {
  // The arms go up between 0.05 and 0.18 seconds of the call, and only then does the weapon shake.
  const float raised = Clamp01((clock - 0.05f) / 0.13f), shake = raised >= 1 ? 1.5f * Wave(time, 42) : 0;
  const float leans = std::abs(facing.x) > 0.3f                     ? -SideOf(facing)
                      : (facing.y > 0) == (mainHand == Hand::Right) ? 1.f
                                                                    : -1.f;
  const auto lift = [&](Weapon& held, Hand hand, float to) {
    const Joint high = joints.RaisedHand(hand);
    held.at = feet + Lerp(joints.LoweredHand(hand).at, high.at, raised);
    const float rest = CarryAngle(held.art, facing, hand);
    held.angle = rest + raised * TurnTo(rest, to);
    held.order = high.front ? front : behind;
  };
  // Comes first, as it names the other weapon and hangs both; lift then moves the main one, and
  // the other only if he raises both hands.
  Rest();
  lift(main, mainHand, 90 + 8 * leans + shake);
  if (LiesInFist(main.art)) main.at.y += 0.1f * size * raised;
  if (joints.RaisesBoth()) lift(off, Other(mainHand), 90 - 8 * leans);
}

void BossRig::Slam() {
  const float aside = SideOf(facing);
  // Facing right, this points about 42 degrees below level. Facing straight down, the extra 0.25
  // keeps the weapon slightly aslant.
  const float down =
      Angle({0.9f * facing.x + (std::abs(facing.x) < 0.3f ? 0.25f * aside : 0), 0.25f * facing.y - 0.8f});
  const Vec2 low = chest + Vec2{0.3f * facing.x, 0.16f * facing.y - 0.06f} * size,
             high = feet + Up * (0.84f * size) + facing * (0.04f * size);
  // The blow falls within 0.12 seconds.
  const float raised = windsUp ? windUp : 1 - Clamp01(age / 0.12f);
  main.at = Lerp(low, high, raised);
  main.angle = down + TurnTo(down, 90 + 24 * aside) * raised;
  main.order = front;
  Reach(mainHand, main.at, main.order);
  if (NeedsBothHands(main.art)) Reach(Other(mainHand), main.at + Direction(main.angle) * (0.2f * size), main.order);
  // Cleared last, because the check for two hands above still reads the name.
  if (!windsUp && LiesInFist(main.art)) main.art.clear();
}

// He fires or throws all around himself.
void BossRig::Spin() {
  const Vec2 aim = age < 0.3f ? DirectionOr(e.arms.gunDir, facing) : facing;
  main.order = OrderTowards(aim);
  if (main.art == InHand::Censer) {
    main.angle = float(std::fmod(760 * time, 360));
    const Vec2 turn = Direction(main.angle);
    main.at = feet + Vec2{0.05f * turn.x, 0.86f} * size;
    // The order follows the turning censer, so it passes behind him and in front of him in each
    // round.
    main.order = OrderTowards(turn);
  } else if (main.art == InHand::Loop) {
    main.at = feet + (Up * 0.84f + aim * 0.08f) * size;
    if (age < 0.3f && !windsUp) HangRope(main.at, Torso(e) + aim * 3.2f);
  } else {
    const bool cards = main.art == InHand::Cards;
    main.at = chest + aim * ((cards ? 0.2f : 0.3f) * size) + Up * (cards ? 0.2f * size : 0);
    main.angle = Angle(aim);
    // Not clamped: it drops below 0 after 0.12 seconds, and the test below relies on that.
    const float kick = 1 - age / 0.12f;
    if (IsPistol(main.art) && kick >= 0) {
      main.angle += 12 * kick * SideOf(aim);
      if (kick > Recoils) main.variant = "fire";
    }
  }
  Reach(mainHand, main.at, main.order);
}

// He pushes with both hands, which are empty.
void BossRig::Push() {
  const float reach = windsUp ? 0.36f - 0.06f * windUp : age < 0.3f ? 0.46f : 0.36f;
  // The hands are set apart across his facing: side by side when he faces down, and one above the
  // other, closer together, when he faces sideways.
  const Vec2 middle = chest + facing * (reach * size), spread = Vec2{-facing.y, 0.6f * facing.x} * (0.1f * size);
  main.art.clear();
  Reach(mainHand, middle + spread, OrderTowards(facing));
  Reach(Other(mainHand), middle - spread, OrderTowards(facing));
}

// The mortar stands on the ground in front of him.
void BossRig::ServeMortar() {
  const Vec2 aim = DirectionOr(e.arms.gunDir, facing), stands = GripFor(aim);
  main.at = stands + Down * (age < 0.1f ? 0.06f : 0);
  // Sorted by the ground it stands on, not by his body. The hand is placed from that spot too, so
  // it does not sink with the recoil.
  main.order = Order(stands.y, 0);
  Reach(mainHand, stands + Up * 0.5f - aim * 0.12f, front);
}

void BossRig::Pose() {
  switch (hold) {
    case ArmHold::None:
    case ArmHold::Rest:
      return Rest();
    case ArmHold::Aim:
    case ArmHold::Hip:
    case ArmHold::Skyward:
      return Aim();
    case ArmHold::Twin:
      return AimTwo();
    case ArmHold::Swing:
      return Swing();
    case ArmHold::Thrust:
      return Thrust();
    case ArmHold::Throw:
      return Throw();
    case ArmHold::Raise:
      return Raise();
    case ArmHold::Slam:
      return Slam();
    case ArmHold::Spin:
      return Spin();
    case ArmHold::Push:
      return Push();
    case ArmHold::Ground:
      return ServeMortar();
  }
}

}  // namespace Dravo::View
