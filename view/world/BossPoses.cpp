#include <algorithm>
#include <cmath>

#include "sim/enemies/InHand.h"
#include "sim/world/Enemy.h"
#include "sim/world/Ent.h"
#include "view/land/Orders.h"
#include "view/world/BossRig.h"

// What human bosses look like as they aim, strike, throw and rest. All lengths are for a boss of size 1, all times in
// seconds since his last shot or stroke.
namespace Dravo::View {

namespace {

constexpr float Chin = 0.7f;
constexpr float BesideHat = 0.46f, ShoulderHeight = 0.8f;  // of a gun that he raises, seen from behind
constexpr float Foregrip = 0.24f;                          // from the main hand to the other one on a long gun
constexpr float Recoils = 0.45f;                           // of a kick: above it the gun shows its flash

Vec2 DirectionOr(Vec2 v, Vec2 other) {
  return Length(v) > 0.1f ? Normalized(v) : other;
}

// Of a weapon that is drawn back: it leans away from his face.
float DrawnBackAngle(float side) {
  return 90 - 42 * side;
}

}  // namespace

// Seen from behind, his body hides what he holds before his chest.
int BossRig::OrderTowards(Vec2 aim) const {
  return aim.y > (facing.y > SeesBack ? -0.3f : BackHides) ? behind : front;
}

// What he strikes with passes over whatever lies between him and its head.
int BossRig::OrderOfStroke(Vec2 aim) const {
  const int order = OrderTowards(aim);
  return order == front ? std::max(front, Order(e.pos.y + aim.y * WeaponLength(), 0)) : order;
}

// What hangs from his hand is drawn over his coat, and his fist over that. Only when he is seen from behind may it lie
// behind him.
int BossRig::OrderOfHanging(const Joint& hand) const {
  return hand.front || facing.y <= SeesBack ? front : behind;
}

Vec2 BossRig::GripFor(ArmHold how, Vec2 aim, int side) const {
  return ArmGrip(e, how, aim, side) + (feet - e.pos);
}

// Where his main hand is before a blow: beside its shoulder, away from where he strikes, so that no arm covers his
// face.
Vec2 BossRig::DrawnBack(Vec2 aim) const {
  const float side = std::abs(aim.x) > 0.5f ? -aim.x : joints.Shoulder(mainHand, Stance::Stands).at.x;
  return feet + Vec2{side < 0 ? -HalfFace : HalfFace, Chin} * size;
}

// From the grip to the head.
float BossRig::WeaponLength() const {
  const Vec2 ahead = Direction(main.angle);
  return Dot(ArmMuzzle(e, arm, ahead, 1) - ArmGrip(e, arm.hold, ahead, 1), ahead);
}

// What hangs from a hand is never quite still.
float BossRig::Sway(std::string_view art) const {
  return IsPistol(art) && body.moveT <= 0 ? 5 * float(std::sin(2.4 * time + e.id)) : 0;
}

// Whatever he holds is drawn with its upper edge up.
bool BossRig::IsUpsideDown(const Weapon& held) {
  return (std::cos(held.angle * Deg2Rad) < -0.001f) != held.flipY;
}

Vec2 BossRig::ToFist(const Weapon& held) const {
  constexpr float perUnit = 64;
  const Vec2 fist = FistOn(held.art);
  if (fist == Vec2()) return {};
  const Vec2 ahead = Direction(held.angle), over = Vec2{-ahead.y, ahead.x} * (IsUpsideDown(held) ? -1.f : 1.f);
  return (ahead * fist.x + over * fist.y) * (size / perUnit);
}

BossRig::Arm BossRig::ArmTo(Hand hand, Vec2 at, int order) const {
  const Joint shoulder = joints.Shoulder(hand, stance);
  return {true, feet + shoulder.at, at, order, !shoulder.front};
}

// The other hand takes hold further along a long gun or shaft.
void BossRig::GripAhead(Vec2 along) {
  ReachOff(main.at + along * (0.26f * size), main.order);
  if (Dot(mainArm.shoulder - offArm.shoulder, along) > 0) {  // or his arms would cross
    std::swap(mainArm.shoulder, offArm.shoulder);
    std::swap(mainArm.farSide, offArm.farSide);
  }
  mainArm.sleeveBehind = mainArm.farSide, offArm.sleeveBehind = offArm.farSide;
}

// What his other hand holds hangs from it.
void BossRig::HangOff() {
  if (arm.off.empty()) return;
  off = {std::string(arm.off), "", feet + offLow.at + Up * bob,
         CarryAngle(arm.off, facing, Other(mainHand)) - Sway(arm.off), OrderOfHanging(offLow)};
  off.hangs = true;
}

// Seen from behind he would hide his gun: he raises it beside his hat, which lies before it.
void BossRig::RaiseBesideHat(Weapon& held, Vec2 aim, float side) const {
  if (held.order == behind) held.at = feet + Vec2{side * BesideHat, ShoulderHeight} * size + aim * (0.1f * size);
}

void BossRig::HangRope(Vec2 from, Vec2 to, float sag) {
  rope = true;
  for (size_t i = 0; i < ropePoints.size(); i++) {
    const float t = float(i) / float(ropePoints.size() - 1);
    ropePoints[i] = Lerp(from, to, t) + Down * (sag * std::sin(Pi * t));
  }
}

void BossRig::Rest() {
  if (!enters) return ReadyInFight();
  if (NeedsBothHands(main.art) && !StandsUpright(main.art)) return CarryAcross();
  main.at = feet + mainLow.at + Up * bob;
  main.angle = CarryAngle(main.art, facing, mainHand) + Sway(main.art);
  main.order = OrderOfHanging(mainLow);
  main.hangs = true;
  HangOff();
}

// A long gun lies across his belly in both hands, its muzzle low.
void BossRig::CarryAcross() {
  const float ahead = std::abs(facing.x) > 0.3f ? facing.x : -SideOfShoulder();
  const Vec2 along = Normalized({ahead < 0 ? -0.9f : 0.9f, -0.5f});
  main.angle = Angle(along);
  main.at = chest + Up * bob + (facing * 0.12f - along * 0.14f + Down * 0.05f) * size;
  main.order = OrderTowards(facing);
  ReachMain(main.at, main.order);
  GripAhead(along);
}

// In a fight his weapon is half up between two moves, its head towards his enemy. If one sees his front, it leans away
// from his face; if one sees his back, it shows beside him.
void BossRig::ReadyInFight() {
  const bool aslant = std::abs(facing.x) > 0.3f, back = facing.y > SeesBack, across = aslant && !back;
  const bool large = NeedsBothHands(main.art) && !StandsUpright(main.art);
  const bool levels = IsPistol(main.art) && !back;  // lowered towards his enemy, never into the sky
  const float side = aslant && (across || large) ? (facing.x < 0 ? -1.f : 1.f) : SideOfShoulder() < 0 ? -1.f : 1.f;
  const float rises = levels ? 60 * facing.y : StandsUpright(main.art) ? 62 : across ? 35 : large ? 32 : 58;
  const float sways = 2.5f * float(std::sin(2.4 * time + e.id));
  const auto lift = [&](Weapon& held, float to, float up, Vec2 from) {
    held.angle = to < 0 ? 180 - up - sways : up + sways;
    held.at = feet + Vec2{to * from.x, from.y} * size + Up * bob;
    held.order = back ? behind : front;
  };
  if (large) {
    lift(main, side, rises, {-0.06f, 0.36f});
    ReachMain(main.at, main.order);
    return GripAhead(Direction(main.angle));
  }
  const float height = LiesInFist(main.art) ? 0.6f : 0.46f;  // about to be thrown
  lift(main, side, rises, {across ? 0.26f : 0.36f, height});
  ReachMain(main.at + ToFist(main), main.order);
  if (arm.off.empty()) {
    ReachOff(feet + offLow.at + (facing * 0.08f + Up * 0.1f) * size + Up * bob, OrderOfHanging(offLow));
    if (offArm.farSide && aslant) offArm.order = behind;  // or a fist without an arm would lie on his weapon
    return;
  }
  off.art = arm.off;
  lift(off, across ? side : -side, across ? rises - 20 : rises, {across ? 0.1f : 0.36f, across ? 0.36f : 0.46f});
  ReachOff(off.at + ToFist(off), off.order);
}

void BossRig::Aim() {
  const bool up = hold == ArmHold::Up;
  const Vec2 aim = up ? Up : arm.follow && strokeAge < 0.5f ? DirectionOr(e.arms.gunDir, facing) : facing;
  const float kick = Clamp01(1 - strokeAge / 0.16f);
  const float side = up ? (facing.x >= 0 ? -1.f : 1.f) : aim.x < 0 ? -1.f : 1.f;
  main.at = GripFor(hold, aim, 1) - aim * (0.06f * kick * size);
  main.angle = Angle(aim) + 14 * kick * side;
  if (up) {  // from beside his face it leans over to where the shots leave
    const Vec2 muzzle = ArmMuzzle(e, arm, aim, 1) + (feet - e.pos);
    main.at.x = feet.x + (main.at.x < feet.x ? -HalfFace : HalfFace) * size;
    main.angle = Angle(muzzle - main.at) + 14 * kick * side;
  }
  main.variant = kick > Recoils ? "fire" : !up && std::abs(aim.y) > 0.82f ? "top" : "";
  main.order = up ? front : OrderTowards(aim);
  RaiseBesideHat(main, aim, aim.x < -0.383f ? -1.f : 1.f);
  ReachMain(main.at + ToFist(main), main.order);
  if (!NeedsBothHands(main.art)) return;
  Vec2 grip = main.at + aim * (Foregrip * size);
  if (main.art == InHand::Gatling) {  // he turns its crank
    grip = main.at - aim * (0.02f * size) + Down * (0.04f * size);
    if (strokeAge < 0.3f) grip += Direction(float(std::fmod(1100 * time, 360))) * (0.05f * size);
  }
  ReachOff(grip, main.order);
}

void BossRig::AimTwo() {
  const bool follows = arm.follow && strokeAge < 0.5f;
  const float kick = Clamp01(1 - strokeAge / 0.14f);
  const auto aimOne = [&](Weapon& gun, Vec2 aim, int side, float kicks) {
    gun.at = GripFor(ArmHold::Twin, aim, side) - aim * (0.06f * kicks * size);
    gun.angle = Angle(aim) + 16 * kicks * (aim.x < 0 ? -1.f : 1.f);
    gun.variant = kicks > Recoils ? "fire" : std::abs(aim.y) > 0.82f ? "top" : "";
    gun.order = OrderTowards(aim);
    RaiseBesideHat(gun, aim, float(-side));
  };
  off.art = arm.off.empty() ? main.art : std::string(arm.off);
  aimOne(main, follows ? DirectionOr(e.arms.gunDir, facing) : facing, 1, e.arms.side >= 0 ? kick : 0);
  aimOne(off, follows ? DirectionOr(e.arms.gunDir2, facing) : facing, -1, e.arms.side >= 0 ? 0 : kick);
  if (std::abs(facing.x) > 0.5f && main.order == front && off.order == front) {  // or they would tangle
    constexpr float apart = 0.07f;
    Weapon& farther = main.at.y > off.at.y ? main : off;
    farther.shaded = true;
    farther.at.y += apart * size;
  }
  mainArm = ArmTo(Hand::Left, main.at + ToFist(main), main.order);
  offArm = ArmTo(Hand::Right, off.at + ToFist(off), off.order);
}

void BossRig::Swing() {
  const Vec2 aim = strokeAge < 0.5f ? DirectionOr(e.arms.dir, facing) : facing;
  const float side = DrawnBack(aim).x < feet.x ? -1.f : 1.f;  // where he draws back
  if (windsUp) return WindUp(aim, side);
  constexpr float backwards = 118;  // degrees from his aim, as the blow begins: on the side to which he drew back
  const float drawn = DrawnBackAngle(side), ahead = Angle(aim);
  const float way = std::abs(TurnTo(drawn, ahead + backwards)) <= std::abs(TurnTo(drawn, ahead - backwards)) ? 1 : -1;
  float turn = 0, swung = 0;  // swung: from 1, drawn back, through to -1 and half back again
  if (arm.follow && strokeAge < 0.08f && Length(e.arms.gunDir) > 0.1f) {
    turn = Angle(e.arms.gunDir);
  } else {
    swung = strokeAge < 0.1f    ? 1 - 2 * Clamp01(strokeAge / 0.1f)
            : strokeAge < 0.36f ? -1
                                : -1 + 1.4f * Clamp01((strokeAge - 0.36f) / 0.2f);
    const float by = swung >= 0 ? (backwards - 25) * std::min(swung, 1.f) + 25 : -103 * std::min(-swung, 1.f) + 25;
    turn = ahead + by * way;
  }
  main.angle = turn;
  main.at = chest + Direction(turn) * (0.2f * size) + Up * (0.14f * size * std::max(swung, 0.f));
  main.order = OrderOfStroke(Direction(turn));
  ReachMain(main.at, main.order);
}

// High beside his face, in the fist that one sees.
void BossRig::WindUp(Vec2 aim, float side) {
  const float raised = Clamp01(windUp), rest = CarryAngle(main.art, facing, mainHand);
  main.at = Lerp(feet + mainLow.at, DrawnBack(aim), raised);
  main.angle = rest + raised * TurnTo(rest, DrawnBackAngle(side));
  main.order = OrderTowards(facing);
  ReachMain(main.at, main.order);
}

void BossRig::Thrust() {
  const float lunge = windsUp                              ? -0.1f * windUp
                      : strokeAge < 0.25f                  ? 0.16f
                      : strokeAge < 0.9f && body.moveT > 0 ? 0.12f
                                                           : 0;
  main.at = GripFor(ArmHold::Thrust, facing, 1) + facing * (lunge * size);
  main.angle = Angle(facing);
  main.order = windsUp ? OrderTowards(facing) : OrderOfStroke(facing);
  ReachMain(main.at, main.order);
  if (NeedsBothHands(main.art)) ReachOff(main.at + facing * (Foregrip * size), main.order);
}

void BossRig::Throw() {
  const Vec2 aim = strokeAge < 0.4f ? DirectionOr(e.arms.dir, facing) : facing;
  const bool follows = !windsUp && strokeAge < FollowThrough;
  if (follows) {
    Vec2 from = GripFor(ArmHold::Throw, aim, 1);
    from.y = std::min(from.y, feet.y + Chin * size);
    main.at = Lerp(from, chest + aim * (0.3f * size) + Down * (0.1f * size), strokeAge / FollowThrough);
  } else {
    main.at = Lerp(feet + mainLow.at, DrawnBack(aim), windsUp ? Clamp01(windUp) : acted ? 0 : 1);
  }
  main.order = OrderTowards(follows ? aim : facing);
  ReachMain(main.at, main.order);
  main.angle = Angle(aim) + (aim.x < 0 ? -105.f : 105.f);
  if (main.art == InHand::Loop && !follows) {  // it turns over his hat
    const Vec2 hand = main.at;
    main.at = feet + Up * (1.5f * size) + aim * (0.05f * size);
    HangRope(hand, main.at + Vec2{hand.x < feet.x ? -HalfFace : HalfFace, 0} * size, 0);
  }
  if (follows) main.art.clear();
  HangOff();
}

// With his weapon over his head he calls out to all.
void BossRig::Raise() {
  const float raised = Clamp01((clock - 0.05f) / 0.13f), shake = raised >= 1 ? 1.5f * Wave(time, 42) : 0;
  const Joint high = joints.RaisedHand(mainHand);
  const float leans = std::abs(facing.x) > 0.3f                     ? (facing.x > 0 ? -1.f : 1.f)
                      : (facing.y > 0) == (mainHand == Hand::Right) ? 1.f
                                                                    : -1.f;
  main.at = feet + Lerp(mainLow.at, high.at, raised) + Up * (LiesInFist(main.art) ? 0.1f * size * raised : 0);
  const float rest = CarryAngle(main.art, facing, mainHand);
  main.angle = rest + raised * TurnTo(rest, 8 * leans + 90 + shake);
  main.order = high.front ? front : behind;
  main.hangs = true;
  HangOff();
  if (!joints.RaisesBoth() || off.art.empty()) return;
  const Joint other = joints.RaisedHand(Other(mainHand));
  off.at = feet + Lerp(offLow.at, other.at, raised);
  off.angle += raised * TurnTo(off.angle, 90 - 8 * leans);
  off.order = other.front ? front : behind;
}

void BossRig::Slam() {
  const float aside = facing.x >= 0 ? 1 : -1;
  const float down =
      Angle({0.9f * facing.x + (std::abs(facing.x) < 0.3f ? 0.25f * aside : 0), 0.25f * facing.y - 0.8f});
  const Vec2 low = chest + Vec2{0.3f * facing.x, 0.16f * facing.y - 0.06f} * size, high = DrawnBack(facing);
  const float up = high.x < feet.x ? 114 : 66;
  const float raised = windsUp ? Clamp01(windUp) : 1 - Clamp01(strokeAge / 0.12f);
  main.at = Lerp(low, high, raised);
  main.angle = down + TurnTo(down, up) * raised;
  main.order = OrderTowards(facing);
  ReachMain(main.at, main.order);
  if (NeedsBothHands(main.art)) {
    ReachOff(main.at + Direction(main.angle) * ((0.2f - 0.3f * raised) * size), main.order);
  }
  if (!windsUp && LiesInFist(main.art)) main.art.clear();
}

// He fires or throws all around himself.
void BossRig::Spin() {
  const Vec2 aim = strokeAge < 0.3f ? DirectionOr(e.arms.gunDir, facing) : facing;
  main.order = OrderTowards(aim);
  if (main.art == InHand::Censer) {
    const float turn = float(std::fmod(760 * time, 360));
    main.at = DrawnBack(aim) + Vec2{0.05f * size * std::cos(turn * Deg2Rad), 0};
    main.angle = turn;
    main.order = OrderTowards(Direction(turn));
  } else if (main.art == InHand::Loop) {
    main.at = DrawnBack(-aim);
    if (strokeAge < 0.3f && !windsUp) HangRope(main.at, Torso(e) + aim * 3.2f, 0.12f);
  } else {
    const bool cards = main.art == InHand::Cards;
    main.at = chest + aim * ((cards ? 0.2f : 0.3f) * size) + Up * (cards ? 0.2f * size : 0);
    main.angle = Angle(aim);
    const float kick = 1 - strokeAge / 0.12f;
    if (IsPistol(main.art) && kick >= 0) {
      main.angle += 12 * std::min(kick, 1.f) * (aim.x < 0 ? -1.f : 1.f);
      if (kick > Recoils) main.variant = "fire";
    }
  }
  ReachMain(main.at + ToFist(main), main.order);
}

// With both empty hands.
void BossRig::Push() {
  const float reach = (windsUp ? 0.36f - 0.06f * windUp : strokeAge < 0.3f ? 0.46f : 0.36f) * size;
  const Vec2 middle = chest + facing * reach, spread = Vec2{-facing.y, 0.6f * facing.x} * (0.1f * size);
  main.art.clear();
  ReachMain(middle + spread, OrderTowards(facing));
  ReachOff(middle - spread, OrderTowards(facing));
}

// It stands on the ground beside him.
void BossRig::ServeMortar() {
  const Vec2 aim = DirectionOr(e.arms.gunDir, facing), stands = GripFor(ArmHold::Ground, aim, 1);
  main.at = stands + Down * (strokeAge < 0.1f ? 0.06f : 0);
  main.order = Order(stands.y, 0);
  ReachMain(stands + Up * 0.5f - aim * 0.12f, front);
}

void BossRig::Pose() {
  switch (hold) {
    case ArmHold::None:
    case ArmHold::Rest:
      return Rest();
    case ArmHold::Aim:
    case ArmHold::Hip:
    case ArmHold::Up:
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
