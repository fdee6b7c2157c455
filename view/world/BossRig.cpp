#include "view/world/BossRig.h"

#include <algorithm>
#include <cmath>

#include "sim/content/EnemyDef.h"
#include "sim/enemies/InHand.h"
#include "sim/world/Enemy.h"
#include "view/land/Orders.h"

// How the arms of human bosses get from one pose to the next, and how they are drawn.
namespace Dravo::View {

namespace {

constexpr float Longest = 0.8f;                      // of an arm, for a boss of size 1
constexpr float Spans[] = {0.618f, 0.487f, 0.379f};  // of the pictures of arms, from the shoulder to the wrist

// Seconds that a blend takes: to another hold, to another weapon, and to one that is drawn and raised at once.
constexpr float HoldTime = 0.14f, ChangeTime = 0.28f, DrawTime = 0.42f;
constexpr float InBeltAt = 0.35f;  // of the change to another weapon: one is put away, the other is drawn
constexpr float Sheathed = 0.25f;  // so much of a weapon's length still shows then

}  // namespace

BossRig::BossRig(const BossPosture& posture, const Enemy& boss, const BossBody& its, BossArmsMemory& kept, Vec2 faces,
                 bool nowEnters, double now)
    : BossPosture(posture),
      e(boss),
      body(its),
      memory(kept),
      facing(faces),
      enters(nowEnters),
      time(now),
      name(Art::PersonName(boss.def->sprite)),
      joints(boss, faces),
      mainHand(joints.MainHand()),
      size(float(boss.def->scale)),
      feet(its.item.pos),
      chest(feet + Up * (0.42f * size)),
      bob(its.moveT > 0 ? 0.03f * std::sin(0.785f * its.walkPhase) : 0),
      front(its.item.order + 2),
      behind(its.item.order - 2),
      mainLow(joints.LoweredHand(mainHand)),
      offLow(joints.LoweredHand(Other(mainHand))) {
  main.art = arm.weapon;
}

// The hand that has nothing to do hangs, with what it holds.
void BossRig::HangFreeArm() {
  if (!mainArm.on || offArm.on) return;
  if (off.art.empty()) HangOff();
  const float lower = off.art.empty() ? 0.1f * size : 0;
  ReachOff(feet + offLow.at + Up * (bob - lower), offLow.front ? front : behind);
  if (offArm.farSide && FromSide()) offArm.order = behind;  // all of it, or a fist would lie on his coat
}

// An empty hand never lies on what the other one holds.
void BossRig::LiftOverEmptyHand() {
  constexpr int layers = 3;  // a sleeve, its fist and what it holds
  const bool crosses = offArm.on && off.art.empty() && offArm.order >= front && main.order == front;
  if (!crosses || main.art.empty() || NeedsBothHands(main.art)) return;
  main.order += layers;
  mainArm.order += layers;
}

// Where a hand leaves what it held and gets what comes next: at his hip, or over the shoulder if that is long.
BossRig::HandPose BossRig::InBelt(const std::string& art, Hand hand) const {
  if (NeedsBothHands(art) || StandsUpright(art)) {
    return {art, joints.Shoulder(hand, stance).at + Up * (0.04f * size), 90, facing.y > BackHides};
  }
  const Joint hangs = joints.LoweredHand(hand);
  return {art, hangs.at + Up * (0.04f * size), CarryAngle(art, facing, hand), hangs.front};
}

static BossArmsMemory::HandPose Mixed(const BossArmsMemory::HandPose& from, const BossArmsMemory::HandPose& to,
                                      float t) {
  const float k = Smooth(t);
  return {to.weapon, Lerp(from.at, to.at, k), from.angle + k * TurnTo(from.angle, to.angle), from.front && to.front,
          std::lerp(from.drawn, to.drawn, k)};
}

// By way of the belt if he changes his weapon.
static BossArmsMemory::HandPose Mixed(const BossArmsMemory::HandPose& from, const BossArmsMemory::HandPose& to,
                                      BossArmsMemory::HandPose belt, float t) {
  if (from.weapon == to.weapon) return Mixed(from, to, t);
  belt.weapon = t < InBeltAt ? from.weapon : to.weapon;
  belt.drawn = IsHot(belt.weapon) ? 1 : Sheathed;  // nobody has hot iron in his belt
  return t < InBeltAt ? Mixed(from, belt, t / InBeltAt) : Mixed(belt, to, (t - InBeltAt) / (1 - InBeltAt));
}

void BossRig::Apply(const HandPose& pose, Hand hand, Weapon& held, Arm& limb) {
  limb = ArmTo(hand, feet + pose.at, pose.front ? front : behind);
  if (held.art != pose.weapon) held.variant.clear();
  const Vec2 spinsAt = held.art == InHand::Loop ? held.at : limb.hand;
  held.art = pose.weapon;
  held.at = limb.hand, held.angle = pose.angle, held.order = limb.order, held.drawn = pose.drawn;
  held.hangs = true;
  if (pose.weapon == InHand::Loop) WidenLoop(held, spinsAt, (pose.drawn - Sheathed) / (1 - Sheathed));
}

// A coil in his hand, it widens as it rises to where it spins.
void BossRig::WidenLoop(Weapon& loop, Vec2 spinsAt, float risen) {
  const Vec2 hand = loop.at;
  loop.at = Lerp(hand, spinsAt, risen);
  HangRope(hand, loop.at + Vec2{hand.x < feet.x ? -HalfFace : HalfFace, 0} * (size * loop.drawn), 0);
}

void BossRig::Blend() {
  HangFreeArm();
  const bool mortar = hold == ArmHold::Ground;
  struct Side {
    Hand hand;
    Weapon& held;
    Arm& limb;
    Vec2 at;
  };
  const Hand first = hold == ArmHold::Twin ? Hand::Left : mainHand;
  const Side sides[] = {{first, main, mainArm, mainArm.on ? mainArm.hand : main.at},
                        {Other(first), off, offArm,
                         offArm.on         ? offArm.hand
                         : off.art.empty() ? feet + offLow.at
                                           : off.at}};
  HandPoses to;
  for (const Side& side : sides) {
    const bool standsApart = mortar && &side.held == &main;
    const int order = side.limb.on ? side.limb.order : side.held.order;
    to[size_t(side.hand)] = {standsApart ? "" : side.held.art, side.at - feet, side.held.angle, order >= front};
  }
  const float t = BlendProgress(to);
  if (t < 1) {
    rope = false;
    for (const Side& side : sides) {
      HandPose& pose = to[size_t(side.hand)];
      const HandPose& from = memory.from[size_t(side.hand)];
      pose = Mixed(from, pose, InBelt(pose.weapon.empty() ? from.weapon : pose.weapon, side.hand), t);
      Weapon ignored;  // the mortar stays where it stands
      Apply(pose, side.hand, mortar && &side.held == &main ? ignored : side.held, side.limb);
    }
  }
  memory.last = to;
  LiftOverEmptyHand();
}

// How far he has come from his last hold to this one; from 1 on he is there.
float BossRig::BlendProgress(const HandPoses& to) const {
  if (hold != memory.hold || main.art != memory.weapon) {
    const bool threw = main.art.empty() && hold == memory.hold;
    const bool rises = hold == ArmHold::Raise && main.art == memory.weapon;  // its pose moves by itself
    memory.from = memory.last;
    memory.blendStart = threw || rises || memory.hold == ArmHold::None ? -ChangeTime : time;
    memory.hold = hold, memory.weapon = main.art;
  }
  const int view = EighthOf(facing);
  if (view != memory.view && hold == ArmHold::Rest && time - memory.blendStart > ChangeTime) {  // he turns
    memory.from = memory.last;
    memory.blendStart = time;
  }
  memory.view = view;
  if (enters || (e.move.id >= 0 && strokeAge < 0.06f)) memory.blendStart = -ChangeTime;  // a shot leaves the muzzle
  const bool sameWeapons = memory.from[0].weapon == to[0].weapon && memory.from[1].weapon == to[1].weapon;
  const bool raisesIt = hold == ArmHold::Swing && windsUp;
  return float(time - memory.blendStart) / (sameWeapons ? HoldTime : raisesIt ? DrawTime : ChangeTime);
}

// It flashes and darkens with the body.
SpriteItem BossRig::Part(const Sprite* sprite, Vec2 at, int order) const {
  SpriteItem item = body.item;
  item.sprite = sprite;
  item.pos = at;
  item.order = order;
  item.angle = 0;
  item.scale = {size, size};
  item.flipX = item.flipY = false;
  return item;
}

void BossRig::DrawPart(Engine::Scene& scene, const SpriteItem& part) const {
  scene.Draw(part);
  memory.parts.push_back(part);
}

void BossRig::DrawFist(Engine::Scene& scene, Vec2 at, int order) const {
  if (const Sprite* fist = Art::TryGet("bw_hand_" + name)) DrawPart(scene, Part(fist, at, order));
}

// The rest is still in his belt or behind his back.
const Sprite* BossRig::PartlyDrawn(const Sprite& whole, const Weapon& held) const {
  Sprite& part = memory.partlyDrawn[&held == &off];
  part = whole;
  part.visible.w = std::lerp(whole.pivot.x, whole.visible.Right(), held.drawn) - whole.visible.x;
  return &part;
}

void BossRig::DrawWeapon(Engine::Scene& scene, const Weapon& held) const {
  if (held.art.empty()) return;
  const Sprite* sprite = held.variant.empty() ? nullptr : Art::TryGet(held.art + "_" + held.variant);
  if (!sprite) sprite = Art::TryGet(held.art);
  if (!sprite) return;
  const Vec2 toFist = ToFist(held), hand = held.hangs ? held.at : held.at + toFist;
  SpriteItem item = Part(sprite, hand - toFist, held.order);
  item.flipX = held.flipX;
  if (held.art == InHand::Loop) {
    item.scale = Vec2(item.scale) * held.drawn;
  } else if (held.drawn < 1) {
    item.sprite = PartlyDrawn(*sprite, held);
  }
  if (held.shaded) item.color = item.color * Color{0.66f, 0.64f, 0.74f, 1};
  const bool inFist = LiesInFist(held.art);
  if (!inFist) {
    item.angle = held.angle;
    item.flipY = IsUpsideDown(held);
  }
  DrawPart(scene, item);
  if (!mainArm.on && !inFist) DrawFist(scene, hand, held.order + 1);  // the body's own hand is behind it
}

// There is a picture for a long reach, a short one and one between; the elbow hangs, or points away from the body.
void BossRig::DrawArm(Engine::Scene& scene, const Arm& limb) const {
  if (!limb.on) return;
  const Vec2 way = limb.hand - limb.shoulder;
  const float length = std::clamp(Length(way), 0.1f * size, Longest * size);
  const int bend = length > 0.55f * size ? 0 : length > 0.43f * size ? 1 : 2;
  const Sprite* sleeve = Art::TryGet("bw_arm_" + name + "_" + std::to_string(bend));
  if (!sleeve) return;
  const float outwards = (FromSide() ? -facing.x : limb.shoulder.x - feet.x) < 0 ? -0.8f : 0.8f;
  const bool sleeveBehind = (FromSide() && limb.farSide) || limb.sleeveBehind;
  SpriteItem item = Part(sleeve, limb.shoulder, sleeveBehind ? behind - 1 : limb.order - 1);
  item.angle = Angle(way);
  item.scale = {length / Spans[bend], size};
  item.flipY = way.y * outwards + way.x < 0;
  DrawPart(scene, item);
  DrawFist(scene, limb.hand, limb.order + 1);
}

void BossRig::Draw(Engine::Scene& scene) {
  if (main.art == InHand::OpenParasol) main.flipY = !(Beat(time, 16) & 1);
  if (main.art == InHand::Loop) main.flipX = !(Beat(time, 14) & 1);
  DrawWeapon(scene, main);
  DrawWeapon(scene, off);
  DrawArm(scene, mainArm);
  DrawArm(scene, offArm);
  if (!rope) return;
  Engine::LineItem line;
  std::array<Engine::Vec2, 10> points;
  std::copy(ropePoints.begin(), ropePoints.end(), points.begin());
  line.points = points;
  line.width = 0.09f;
  line.from = {0.62f, 0.47f, 0.28f, 1};
  line.to = {0.78f, 0.62f, 0.38f, 1};
  line.order = Order(std::min(e.pos.y, ropePoints.back().y), 3);
  line.shader = Shader::Sprite;
  scene.Draw(line);
}

void BossRig::Remember() const {
  memory.stance = stance;
}

}  // namespace Dravo::View
