/*
 * Turns one boss's state into the arms and weapons drawn for a frame. The constructor does all the
 * deciding: it settles the hold, then the stance, then the pose, and Draw only paints what was
 * worked out. Weapons and sleeves are looked up by name, and one that has no picture is left out.
 * The rig keeps references to the enemy and the body it was given, so both must outlive it.
 */
#include "view/world/BossRig.h"

#include <algorithm>
#include <cmath>

#include "sim/content/EnemyDef.h"
#include "sim/enemies/BossHands.h"
#include "sim/enemies/InHand.h"
#include "sim/state/BossEntrance.h"
#include "sim/state/Enemy.h"
#include "sim/state/Player.h"
#include "sim/state/WorldState.h"
#include "view/land/Orders.h"
#include "view/world/BossArms.h"

namespace Dravo::View {

namespace {

constexpr float SlamTime = 0.55f;    // seconds after a slam until he stands upright again
// At 0.09 seconds into a telegraph windUp is 0.5; from 0.18 on it stays at 1.
constexpr float WindUpTime = 0.18f;  // the first seconds of a telegraph, in which he draws back

}  // namespace

// Members are initialised in the order in which the class declares them, and here they lean on
// each other: facing feeds joints, feet feeds chest, age decides windsUp, and windsUp decides
// windUp. Keep that order in the header. An age of 9 means no recent stroke, as it lies past the
// time limits written in the poses. A telegraph that starts while the last blow is younger than
// BlowTime has to wait, so the blow is seen to its end.
BossRig::BossRig(const WorldState& w, const Enemy& boss, Vec2 dir, const BossBody& its, bool hasActed, double now)
    : e(boss),
      body(its),
      time(now),
      facing(Length(dir) > 0.1f ? Normalized(dir) : Down),
      name(Art::PersonName(boss.def->sprite)),
      joints(boss, facing),
      mainHand(joints.MainHand()),
      size(float(boss.def->scale)),
      feet(its.item.pos),
      chest(feet + Up * (0.42f * size)),
      front(its.item.order + 2),
      behind(its.item.order - 2),
      weapons(WeaponsOf(boss)),
      hold(weapons.hold),
      acted(hasActed),
      age(acted || boss.move.id < 0 ? boss.arms.t : 9),
      windsUp(boss.telegraph && age >= BlowTime),
      windUp(windsUp ? Clamp01(its.warnT / WindUpTime) : 0),
      clock(boss.move.clock) {
  const bool canRaise = Art::CharCast(name, facing, 1);
  // As he enters, his move has no say: he calls out once CallTime is not negative, or else rests,
  // and no kick or wind-up is left over.
  if (w.boss == &e && w.entranceT > 0) {
    if (e.def->brain == Brain::BossSergeant) weapons.weapon = InHand::Flag;
    clock = BossArms::CallTime(w, e);
    hold = clock >= 0 && canRaise ? ArmHold::Raise : ArmHold::Rest;
    windsUp = false, windUp = 0, age = 9;
  } else if (hold == ArmHold::Raise && !canRaise) {
    // Raise draws no arms and counts on a picture that has them lifted. Without one, Skyward does
    // the work with drawn arms.
    hold = ArmHold::Skyward;
  } else if (hold == ArmHold::Slam && age > SlamTime && !windsUp) {
    // A new wind-up keeps him in the slam even after this time.
    hold = ArmHold::Rest;
  }
  // Has to follow the changes to hold, age and windsUp, which it reads, and to precede Pose,
  // because the shoulders sit differently in each stance.
  stance = StanceNow();
  main.art = weapons.weapon;
  Pose();
  // Once one arm is drawn the body's picture has none, so a pose that uses a single hand still
  // needs the other arm, hanging down.
  if (mainArm.on && !offArm.on) {
    const Joint hangs = joints.LoweredHand(Other(mainHand));
    Reach(Other(mainHand), feet + hangs.at, hangs.front ? front : behind);
  }
}

// An arm, a fist or a weapon: it flashes and darkens with the body.
SpriteItem BossRig::Part(const Sprite* sprite, Vec2 at, int order) const {
  // The copy carries over the body's colour and the like. Angle and flips must be reset, or a
  // turned or mirrored body would turn its parts too.
  SpriteItem item = body.item;
  item.sprite = sprite;
  item.pos = at;
  item.order = order;
  item.angle = 0;
  item.scale = {size, size};
  item.flipX = item.flipY = false;
  return item;
}

void BossRig::DrawWeapon(Engine::Scene& scene, const Weapon& held, std::vector<SpriteItem>& parts) const {
  if (held.art.empty()) return;
  // Few assumptions here: a variant without a picture falls back to the plain one.
  const Sprite* sprite = held.variant.empty() ? nullptr : Art::TryGet(held.art + "_" + held.variant);
  if (!sprite) sprite = Art::TryGet(held.art);
  if (!sprite) return;
  SpriteItem item = Part(sprite, held.at, held.order);
  if (!LiesInFist(held.art)) {
    item.angle = held.angle;
    // The small margin keeps a weapon that points straight up from flipping through rounding,
    // since the cosine of 90 degrees can come out just below 0.
    item.flipY = std::cos(held.angle * Deg2Rad) < -0.001f;  // its upper edge stays up
  }
  if (held.art == InHand::OpenParasol && !(Beat(time, 16) & 1)) item.flipY = !item.flipY;
  if (held.art == InHand::Loop) item.flipX = !(Beat(time, 14) & 1);
  scene.Draw(item);
  parts.push_back(item);
}

// The hand keeps its place. If it is too far away, the arm does not begin at the shoulder, but nearer to the hand.
void BossRig::DrawArm(Engine::Scene& scene, const Limb& limb, std::vector<SpriteItem>& parts) const {
  constexpr float span = 0.487f;  // from the shoulder to the wrist, as the sleeve is painted
  const Sprite* sleeve = limb.on ? Art::TryGet("bw_arm_" + name) : nullptr;
  if (!sleeve) return;
  const Vec2 way = limb.hand - limb.shoulder;
  // With size 1 and a hand 0.8 from the shoulder, the sleeve is 0.58 long and begins 0.22 out. The
  // lower limit keeps it from shrinking to nothing.
  const float length = Clamp(Length(way), 0.05f, 0.58f * size);
  SpriteItem item = Part(sleeve, limb.hand - Normalized(way) * length, limb.order - 1);
  item.angle = Angle(way);
  item.scale = {length / span, size};
  item.flipY = way.x < 0;
  // The sleeve lies one order below the limb and the fist one above, so a weapon drawn at the
  // limb's own order is gripped between them.
  const SpriteItem fist = Part(Art::TryGet("bw_hand_" + name), limb.hand, limb.order + 1);
  for (const SpriteItem& part : {item, fist}) {
    scene.Draw(part);
    parts.push_back(part);
  }
}

void BossRig::Draw(Engine::Scene& scene, std::vector<SpriteItem>& parts) const {
  DrawWeapon(scene, main, parts);
  DrawWeapon(scene, off, parts);
  DrawArm(scene, mainArm, parts);
  DrawArm(scene, offArm, parts);
  if (!rope) return;
  Engine::LineItem line;
  std::array<Vec2, 10> points;
  std::copy(ropePoints.begin(), ropePoints.end(), points.begin());
  line.points = points;
  line.width = 0.09f;
  line.from = {0.62f, 0.47f, 0.28f, 1};
  line.to = {0.78f, 0.62f, 0.38f, 1};
  // Sorted by whichever is lower on the map, he or the far end of the rope. Unlike the other
  // pieces, the rope is not added to parts.
  line.order = Order(std::min(e.pos.y, ropePoints.back().y), 3);
  line.shader = Shader::Sprite;
  scene.Draw(line);
}

}  // namespace Dravo::View
