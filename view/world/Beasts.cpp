#include "view/world/Beasts.h"

#include "sim/content/EnemyDef.h"
#include "sim/world/Enemy.h"
#include "sim/world/Player.h"

namespace Dravo::View {

namespace {

constexpr int HindFeetLand = 9;  // the picture of a gallop in which they come down

// How great beasts turn from their side to their front or back. They keep a view until whom they look at is past its
// edge by some degrees, and then for a while.
constexpr float TurnSpeed = 520, BlowTurnSpeed = 620;  // degrees a second
constexpr float ViewMargin = 12, BlowMargin = 3;
constexpr float TurnPause = 0.8f;    // seconds, but for a blow
constexpr float FlipTime = 0.07f;    // from one side to the other
constexpr float RunDirFollows = 12;  // a second: smooths the way it runs

constexpr float SkidTime = 0.35f;                      // in which a charge comes to a stand
constexpr float SkidDust = 24;                         // a second
constexpr float BreathsCalm = 1.2f, BreathsAngry = 7;  // a second

// Whether dir is clearly in one view of an animal. Between two of them it would flicker from one to the other.
bool IsDecided(Vec2 dir) {
  constexpr float more = 1.35f;
  return Art::SeenFromSide({dir.x * more, dir.y}) == Art::SeenFromSide({dir.x, dir.y * more});
}

}  // namespace

// Where its picture has the snout.
Beasts::Snout Beasts::SnoutOf(const Foe& a) {
  // As shares of the visible part of its picture.
  constexpr Snout aside{{0.97f, 0.45f}, -8}, front{{0.85f, 0.25f}, -50}, back{{0.95f, 0.72f}, 45};
  const Snout& snout = Art::SeenFromSide(a.facing, true) ? aside : a.facing.y < 0 ? front : back;
  const Engine::Sprite& art = *a.body.sprite;
  const Vec2 at =
      Vec2{art.visible.x + art.visible.w * snout.at.x, art.visible.y + art.visible.h * snout.at.y} - art.pivot;
  const float side = a.body.flipX ? -1.f : 1.f;
  return {Vec2{side * at.x * a.body.scale.x, at.y * a.body.scale.y} * (1 / art.perUnit), snout.angle};
}

// An animal looks where it runs, or it would slide; and at whom it is about to strike.
Vec2 Beasts::LookDir(Foe& a, const Enemy& e, Vec2 dir, Vec2 moved, float dt) {
  if (moved != Vec2() && dt > 0) a.runDir = Lerp(a.runDir, Normalized(moved), std::min(1.f, RunDirFollows * dt));
  if (a.moveT <= 0) a.runDir = {};
  return e.telegraph || Length(a.runDir) < 0.5f ? dir : Normalized(a.runDir);
}

// A great beast keeps its view until whom it looks at is well past its edge, and turns about by way of its front or
// back.
void Beasts::Turn(Foe& a, const Enemy& e, Vec2 dir, float dt) {
  a.spinT = std::max(0.f, a.spinT - dt);
  const auto degrees = [](Vec2 from, Vec2 to) { return std::remainder(Angle(to) - Angle(from), 360.f); };
  const bool skids = a.skidT > 0 && !e.aimHeld;
  const bool blow = e.telegraph || e.aimHeld;
  const float edge = (a.turnGoal.y == 0 ? Art::GreatSide : 90 - Art::GreatSide) + (blow ? BlowMargin : ViewMargin);
  a.sinceTurn += dt;
  if (a.turnGoal == Vec2() ||
      (!skids && (blow || a.sinceTurn > TurnPause) && std::abs(degrees(a.turnGoal, dir)) > edge)) {
    if (a.turnGoal != Vec2()) fx.Dust(a.at, 4, 1.2f), a.sinceTurn = 0;
    a.turnGoal = Art::SeenFromSide(dir, true) ? Vec2{dir.x < 0 ? -1.f : 1.f, 0} : dir.y < 0 ? Down : Up;
    if (a.facing == Vec2()) a.facing = a.turnGoal;
  }
  float left = degrees(a.facing, a.turnGoal);
  if (std::abs(left) > 179) left = (dir.y > 0) == (a.facing.x > 0) ? 180 : -180;  // it turns past whom it looks at
  const float step = (blow ? BlowTurnSpeed : TurnSpeed) * dt;
  a.facing = std::abs(left) <= step ? a.turnGoal : Direction(Angle(a.facing) + (left < 0 ? -step : step));
  if (std::abs(dir.x) > 0.35f * std::abs(dir.y)) {  // seen from the front or back, it leans to his side
    if (a.facing.x == 0 && a.body.flipX != (dir.x < 0)) a.flipT = FlipTime;
    a.body.flipX = dir.x < 0;
  }
}

void Beasts::ShowBreath(const Foe& a, const Enemy& e, float dt) {
  const bool hidden = a.facing.y > 0.8f || e.def->jaws || !a.body.sprite;
  if (hidden || !Often(e.telegraph ? BreathsAngry : BreathsCalm, dt)) return;
  const Vec2 out = Normalized(a.facing) * (e.telegraph ? 1.6f : 0.8f) + Up * 0.2f;
  fx.Puff(a.at + SnoutOf(a).at, "fx_smoke", {1, 0.98f, 0.94f, 0.6f},
          {.life = 0.5f, .vel = out, .startScale = 0.5f, .endScale = 1.1f, .order = a.body.order + 2});
}

// From the side its legs tell that it gallops; along its length it has to be seen to bound.
float Beasts::BoundHeight(const Foe& a, int step) {
  constexpr float high = 0.2f;
  constexpr int cycle = 12;
  return Art::SeenFromSide(a.facing, true) ? 0 : high * std::abs(std::sin(Pi * float(step - HindFeetLand) / cycle));
}

// At each bound both its hind feet throw up the ground behind it.
void Beasts::LandFromBound(const Foe& a, const Enemy& e, int step) {
  if (step != HindFeetLand) return;
  const float aside = a.body.flipX ? 0.7f : -0.7f;
  const Vec2 hind = Art::SeenFromSide(a.facing, true) ? Vec2{-1.1f * a.facing.x, -0.1f}
                    : a.facing.y < 0                  ? Vec2{aside, 0.5f}
                                                      : Vec2{aside, -0.7f};
  for (const float side : {-0.2f, 0.2f}) {  // close together, so that the cloud has no gap
    fx.Dust(e.pos + hind + Vec2{-a.chargeDir.y, a.chargeDir.x} * side, 10, 2, a.chargeDir * -0.6f);
  }
}

// Its hooves plough on through the dust.
void Beasts::Skid(Foe& a, const Enemy& e, float dt) {
  a.skidT = e.telegraph ? 0 : std::max(0.f, a.skidT - dt);
  if (a.skidT > 0 && Often(SkidDust, dt))
    fx.Dust(e.pos + Vec2{a.chargeDir.x * 0.7f, -0.25f} + Disc() * 0.4f, 2, 2.4f, a.chargeDir * 2);
}

// Before a charge it crouches and paws the ground; before a blow it also draws back, and follows through after it.
int Beasts::AttackFrame(const Foe& a, const Enemy& e, int frame, Art::Gait& gait) {
  constexpr float down = 0.08f, draws = 0.2f, drawn = 0.27f, pawsASecond = 11;
  if (e.air > 0.2f) {
    gait = Art::Gait::Drops;
    return 0;
  }
  if (e.telegraph || (a.lean > 0 && !e.aimHeld)) {
    gait = Art::Gait::Attacks;
    if (!e.telegraph) return a.lean > 0.4f ? Art::Strikes : Art::Follows;
    if (a.warnT < down) return Art::Crouches;
    if (e.teleLine || a.warnT < draws) return Art::Paws + (int((a.warnT - down) * pawsASecond) & 3);
    return a.warnT < drawn ? Art::DrawsBack : Art::Drawn;
  }
  if (a.skidT > 0 && gait != Art::Gait::Charges) {  // braced against its own weight
    gait = Art::Gait::Attacks;
    return Art::Follows;
  }
  return frame;
}

// The picture between two views; none while it shows one of them.
const Sprite* Beasts::TurningPicture(const Foe& a, const Enemy& e, Vec2 dir) {
  constexpr float leaves = 20, comes = 68, passes = 76;  // degrees from its side
  if (!e.def->boss) return a.flipT > 0 ? Art::TurningFrame(e.def->sprite, dir, false) : nullptr;
  if (a.flipT > 0) return Art::TurningFrame(e.def->sprite, dir, true);
  if (a.spinT <= 0 && a.facing == a.turnGoal) return nullptr;
  const float steep = std::atan2(std::abs(dir.y), std::abs(dir.x)) * Rad2Deg;
  const bool over = steep > passes && (a.spinT > 0 || a.turnGoal.y == 0);
  return over || (steep > leaves && steep < comes) ? Art::TurningFrame(e.def->sprite, dir, over) : nullptr;
}

void Beasts::ChoosePicture(Foe& a, const Enemy& e, Vec2 dir, int step, Art::Gait moves) {
  const EnemyDef& def = *e.def;
  const bool leaps = !def.boss && e.state == Enemy::Rush && a.lean != 0;  // the first moment of a rush is a leap
  const bool attacks = leaps || (def.flying && e.state == Enemy::Attack);
  Art::Gait gait = e.telegraph || attacks ? Art::Gait::Attacks : moves;
  int frame = gait == Art::Gait::Attacks ? attacks
              : gait != Art::Gait::Rests ? step
                                         : Beat(time, def.boss ? 3.5 : 2, e.id);
  if (def.boss) frame = AttackFrame(a, e, frame, gait);
  if (a.spinT > 0) dir = Direction(Angle(a.facing) - 360 * (1 - a.spinT / SpinTime));
  a.body.sprite = Art::Beast(def.sprite, dir, gait, frame, a.body.flipX);
  if (const Sprite* turns = TurningPicture(a, e, dir)) {
    a.body.sprite = turns;
    if (dir.x != 0) a.body.flipX = dir.x < 0;
  }
}

// Its picture in this frame, and the dust and breath that go with it.
void Beasts::Pose(Foe& a, const Enemy& e, Vec2 dir, const Walk& walk, float dt) {
  a.flipT = std::max(0.f, a.flipT - dt);
  if (e.def->boss) {
    if (e.telegraph && a.warnT > 0.1f && Often(12, dt)) {
      fx.Dust(e.pos + dir * 0.8f + Disc() * 0.3f, 1, 1.1f, dir * -1.6f);  // scraped up by its hooves
    }
    Turn(a, e, dir, dt);
    if (walk.galloping) {
      a.chargeDir = Normalized(walk.moved);
      a.skidT = SkidTime;
    } else {
      Skid(a, e, dt);
    }
    ShowBreath(a, e, dt);
  } else if (a.facing == Vec2() || Art::SeenFromSide(dir) == Art::SeenFromSide(a.facing) || IsDecided(dir)) {
    if (a.facing != Vec2() && Art::SeenFromSide(dir) != Art::SeenFromSide(a.facing)) a.flipT = FlipTime;
    a.facing = dir;
  }
  const bool charges = e.def->boss && (e.aimHeld || walk.galloping);
  ChoosePicture(a, e, a.facing, walk.step,
                !walk.running ? Art::Gait::Rests
                : charges     ? Art::Gait::Charges
                              : Art::Gait::Runs);
}

// As long as its body.
void Beasts::Shadow(Foe& a, const Enemy& e) {
  constexpr float drawn = 3;
  a.shadow.sprite = Art::Get("fx_shadow_long");
  a.shadow.scale = {a.body.sprite->visible.w / a.body.sprite->perUnit * a.body.scale.x / drawn, 1};
  if (a.lift.y >= 0.1f) return;
  // A second, darker one right under its belly; under all of it if it lies flat and is seen from its front or back.
  SpriteItem tight = a.shadow;
  tight.scale = {0.85f * a.shadow.scale.x, 0.75f};
  if (e.def->jaws && !Art::SeenFromSide(a.facing, true)) {
    const Engine::Rect lies = Shape(Body(a));
    tight.pos = {lies.x + lies.w / 2 + 0.08f, lies.y + lies.h / 2 - 0.08f};
    tight.scale = {1.1f * a.shadow.scale.x, 1.2f * lies.h};
  }
  tight.order++;
  scene->Draw(tight);
}

}  // namespace Dravo::View
