/*
 * Poses and draws the player once a frame. Sync() hides all he holds, finds where his feet are,
 * and then takes one of three ways: dead, falling, or Animate() for everything else. The mount,
 * the seat in a vehicle and the knocked-down pose are laid over the result, so their place after
 * it matters. Timers and the last place are kept between frames for the leap into a vehicle, the
 * roll's landing and the death; Bind() clears the death timer, the vehicle and the mount.
 */
#include "view/world/PlayerView.h"

#include "engine/App.h"
#include "sim/base/Vec.h"
#include "sim/content/BiomeDef.h"
#include "sim/content/HeroDef.h"
#include "sim/content/RelicDef.h"
#include "sim/content/WeaponDef.h"
#include "sim/state/Player.h"
#include "sim/state/RunState.h"
#include "view/base/Snd.h"
#include "view/world/GunGrips.h"
#include "view/world/Huts.h"

namespace Dravo::View {

namespace {

constexpr float BoardTime = 0.17f;               // of the leap into a cart or boat
constexpr float DiveAt = 0.08f, LandAt = 0.52f;  // shares of a roll, after which he takes off and lands
constexpr Color HurtFlash{1, 0.3f, 0.25f, 1};

// Never 0: aiming straight up or down counts as right, so it can be used as a factor.
float Side(Vec2 aim) {
  return aim.x < 0 ? -1 : 1;
}

}  // namespace

std::string_view PlayerView::StepSound() const {
  switch (w->CurBiome().biome) {
    case Biome::Town:
    case Biome::Bayou:
      return "Step_wood";
    case Biome::Forest:
    case Biome::Plantation:
      return "Step_grass";
    case Biome::City:
    case Biome::Mine:
      return "Step_stone";
    default:
      return "Step_dirt";
  }
}

// A player who carries one of the hats that his hero may choose before a run (HeroDef::hatOpts) is drawn with it.
std::string_view PlayerView::Skin() const {
  const Player& p = w->player;
  for (size_t i = 0; i < p.hero->hatOpts.size(); i++) {
    for (const RelicDef* relic : p.relics) {
      if (relic->id != p.hero->hatOpts[i]) continue;
      // Hats are numbered from 1, so the first choice adds "H1" to the sprite's name. The name is
      // interned because the view that is returned must outlive this string. Without a picture for
      // it the search goes on, and the plain sprite is the last resort.
      const Id skin = Intern(p.hero->sprite + "H" + std::to_string(i + 1));
      if (Art::Char(skin, Down, Art::Stand)) return skin;
    }
  }
  return p.hero->sprite;
}

Fighter& PlayerView::Self() const {
  return figures.Get<Person>(w->player.id);
}

void PlayerView::Bind() {
  deadT = 0;
  lastVehicle = nullptr;
  mount = {};
}

void PlayerView::Sync(float dt) {
  const Player& p = w->player;
  Person& a = figures.Get<Person>(p.id);
  a.weapon.on = a.bowGlow.on = a.arrow.on = a.line.on = false;
  for (SpriteItem* item : HandItems()) item->on = false;

  const Prop* vehicle = p.cart ? p.cart : p.boat;
  const Vec2 feet = vehicle ? Board(*vehicle, dt) : p.pos, at = feet + Up * MountLift();
  // Only after Board(), which takes an empty lastVehicle as the sign that he has just got in.
  lastVehicle = vehicle;
  if (w->playerDead) {
    PoseDead(a, at, dt);
  } else if (p.fallT > 0) {
    PoseFalling(a, at);
  } else {
    Animate(a, at, dt);
  }
  SyncMount(a, feet, dt);
  if (vehicle) SitIn(a, *vehicle);
  if (p.downT > 0 && !w->playerDead) PoseKnockedDown(a);
  // Where he is now, at seat height if he sits. Board() uses it in a later frame as the start of
  // the leap.
  lastPlace = p.pos + (vehicle ? Up * PropView::SeatHeight(*vehicle) : Vec2{});
  for (const SpriteItem* item : HandItems()) {
    if (item->on) scene->Draw(*item);
  }
}

// He leaps into the seat. Returns where his feet are.
Vec2 PlayerView::Board(const Prop& vehicle, float dt) {
  const Player& p = w->player;
  if (!lastVehicle) {
    boardOffset = lastPlace - p.pos;
    // From more than 3 units away he is put into the seat without a leap.
    boardT = Length(boardOffset) > 3 ? 0 : BoardTime;
  }
  boardT = std::max(0.f, boardT - dt);
  const float left = boardT / BoardTime;
  // `left` falls from 1 to 0. If he comes from 2 units to the left, then halfway he is still 1
  // unit to the left of the seat, and 0.4 higher through the arc.
  Vec2 at = p.pos + Up * PropView::SeatHeight(vehicle) + boardOffset * left;
  if (boardT > 0) at.y += 0.4f * std::sin((1 - left) * Pi);
  at.y += propView.Rumble(vehicle);
  return at;
}

// Draws the player between the back of the vehicle and its front.
void PlayerView::SitIn(Person& a, const Prop& vehicle) {
  const Player& p = w->player;
  const int front = PropView::VehicleFrontOrder(vehicle);
  const bool lies = w->playerDead || p.downT > 0;  // then the front would hide all of him
  a.body.order = lies ? front + 1 : Order(vehicle.pos.y + PropView::SeatHeight(vehicle), 0) - 3;
  a.shadow.on = false;
  MoveHeld(a, HeldBehind(p.aim) ? a.body.order - 2 : front + 3);
}

// Moves all that he holds to another order.
void PlayerView::MoveHeld(Person& a, int order) {
  // The weapon gets the order asked for, and the rest is shifted by the same amount, so what lies
  // in front of what stays as it was.
  const int shift = order - a.weapon.order;
  for (SpriteItem& part : a.parts) part.order += shift;
  for (SpriteItem* item : HandItems()) item->order += shift;
}

void PlayerView::PoseKnockedDown(Person& a) {
  const Player& p = w->player;
  // Stays at 1 until the last 0.15 seconds, in which he gets up: with 0.075 left he is tilted by
  // 42 degrees.
  const float down = Clamp01(p.downT / 0.15f);
  a.body.angle = -84 * down;
  a.lift += Vec2{-0.45f, 0.22f} * down;
  a.body.color = {0.8f, 0.8f, 0.86f, 1};
  a.weapon.on = a.bowGlow.on = a.arrow.on = a.line.on = false;
  for (SpriteItem* item : HandItems()) item->on = false;
}

void PlayerView::PoseDead(Person& a, Vec2 at, float dt) {
  const Player& p = w->player;
  if (deadT == 0) fx.Dust(at, 6, 1.2f);
  // Goes on at no less than half of Engine::Delta(), so he still falls when dt is slowed down or
  // 0.
  deadT += std::max(Engine::Delta() / 2, dt);
  const float k = Clamp01(deadT / 0.45f), side = Side(p.aim);
  const std::string_view skin = Skin();
  a.at = at;
  a.lift = {};
  a.body.angle = 0;
  a.body.scale = {1, 1};
  a.body.color = a.weapon.color = {};
  a.body.sprite = Art::CharDeath(skin, p.aim, std::min(int(deadT / 0.11f), 4));
  // Without pictures of his death, the standing one is tipped over by 90 degrees towards the side
  // he aims at.
  if (!a.body.sprite) {
    a.body.sprite = Art::Char(skin, {side, -0.2f}, Art::Stand);
    a.body.angle = k * side * 90;
    a.lift = {-0.5f * k * side, 0.5f * std::sin(k * Pi)};
  }
  a.body.order = Huts::ClearOfFront(*w, at, Order(at.y, 0));
  SetFlash(a, (1 - k) * 0.5f, HurtFlash);
  Shadow(a, at, 1.2f + k, 0);
  // His weapon flies out of his hand.
  Show(a.weapon, Art::Get(p.Weapon().def->Sprite()),
       at + Vec2{(0.4f + 0.7f * k) * side, 0.05f + 0.6f * std::sin(k * Pi)}, a.body.order - 1);
  a.weapon.angle = 540 * k;
  a.weapon.flipY = false;
  a.weapon.scale = {1, 1};
}

void PlayerView::PoseFalling(Person& a, Vec2 at) {
  const Player& p = w->player;
  // A short rise for the first 0.16 of the fall, then the drop, squared so that it speeds up. At v
  // = 0.51 drop is 0.5 and d is 0.25, so he has shrunk to 0.78 of his size. He fades out after
  // 0.88.
  const float v = Clamp01(1 - p.fallT), rise = Clamp01(v / 0.16f), drop = Clamp01((v - 0.16f) / 0.7f);
  const float d = drop * drop, size = 1 - 0.88f * std::min(d, 1.f), grey = 1 - 0.85f * d;
  a.at = at;
  a.body.sprite = Art::Char(Skin(), p.rollDir, Art::Hurt);
  a.body.angle = -d * Side(p.rollDir) * 400;
  a.body.scale = {size, size};
  a.lift = {0, 0.22f * std::sin(rise * Pi / 2) * (1 - d) - 0.35f * d + 0.3f * (1 - size)};
  a.body.color = {grey, grey, grey, v < 0.88f ? 1 : Clamp01((1 - v) / 0.12f)};
  a.body.order = Huts::ClearOfFront(*w, at, Order(at.y, 0));
  a.shadow.on = false;
  SetFlash(a, 0, {});
}

// The dive and the tumble after it. Returns how high the player is off the ground.
float PlayerView::PoseRoll(Person& a, Vec2 at, std::string_view skin, float dt) {
  const Player& p = w->player;
  const float done = 1 - p.rollT / std::max(p.rollTotal, 0.01f), after = (done - LandAt) / (1 - LandAt);
  const bool lands = done >= LandAt;
  // True in just the first frame after landing, so dust and sound come once a roll. The flag drops
  // again early in the next roll.
  if (lands && !rollLanded) {
    fx.Dust(at + p.rollDir * 0.2f, 3, 0.9f, p.rollDir * 1.5f);
    Snd::Play(StepSound(), 0.3f, 0.7f, 0.1f);
  }
  rollLanded = lands;
  float height = 0;
  if (done >= DiveAt && !lands) {
    height = PoseDive(a, skin, (done - DiveAt) / (LandAt - DiveAt));
  } else {
    // Frame 0 is the take-off and 1 to 5 are the tumble: halfway through it, int(2.5) + 1 gives
    // frame 3.
    a.body.sprite = Art::CharRoll(skin, p.rollDir, lands ? std::min(int(5 * after), 4) + 1 : 0);
    if (lands) a.lift = {0, 0.1f * std::sin(after * Pi)};
  }
  a.afterimageT -= dt;
  if (a.afterimageT <= 0) {
    a.afterimageT = 0.035f;
    fx.Afterimage(Body(a), {1, 0.85f, 0.55f, 0.55f}, 0.22f);
  }
  return 3 * height;
}

// He flies ahead at full length.
float PlayerView::PoseDive(Person& a, std::string_view skin, float done) {
  const Vec2 dir = w->player.rollDir;
  const float stretches = Clamp01(done / 0.28f), height = 0.3f + 0.38f * std::sin(done * Pi);
  // Turns him from upright into the direction of the roll. The remainder picks the shorter way:
  // -90 degrees to the right, 90 to the left.
  const float lies = std::remainder(Angle(dir) - 90, 360.f) * stretches;
  const float length = (1.12f - 0.36f * std::min(std::abs(dir.y), 1.f)) * (0.9f + 0.1f * stretches);
  a.body.sprite = Art::Char(skin, Up, Art::Stand);
  a.body.angle = lies;
  a.body.scale = {0.94f, length};
  a.lift = Up * (height + 0.25f) - Direction(lies + 90) * (0.7f * length);
  return height;
}

// The first that applies wins: being hurt, the recoil of a shot, walking, and then standing, where
// he shifts his weight for a quarter of each 2.2 seconds.
int PlayerView::PoseFor(const Person& a, bool walking) const {
  if (w->player.flash > 0) return Art::Hurt;
  if (recoil > 0.55f) return Art::Fire;
  if (walking) return int(a.walkPhase) & 7;
  return std::fmod(time, 2.2) < 0.55 ? Art::ShiftsWeight : Art::Stand;
}

void PlayerView::Animate(Person& a, Vec2 at, float dt) {
  const Player& p = w->player;
  const std::string_view skin = Skin();
  const bool riding = p.cart || p.boat || p.horseT > 0 || p.rodeoT > 0;
  const bool walking = !p.Rolling() && !riding && !frozen && LengthSq(p.vel) > 0.5f;
  if (walking) {
    const float step = dt * 18 * Clamp(Length(p.vel) / 5, 0.6f, 1.4f);
    // Walking backwards runs the phase in reverse. The added 8 keeps the sum positive: 0.1 - 0.3
    // becomes 7.8 and not -0.2, which would be no valid step.
    a.walkPhase = std::fmod(a.walkPhase + 8 + (Retreats(p.vel, p.aim) ? -step : step), 8.f);
  }

  a.at = at;
  a.lift = {};
  a.body.angle = 0;
  a.body.scale = {1, 1};
  a.body.order = Huts::ClearOfFront(*w, at, Order(at.y, 0));
  float lift = 0;
  if (p.Rolling()) {
    lift = PoseRoll(a, at, skin, dt);
  } else {
    bodyPose = PoseFor(a, walking);
    a.body.sprite = Art::Char(skin, p.aim, bodyPose);
  }
  if (walking) {
    const int step = int(a.walkPhase) & 7;
    // A foot comes down at steps 0 and 4. lastStep keeps the sound from repeating while the same
    // step lasts several frames.
    if (step != a.lastStep && (step & 3) == 0) {
      fx.Dust(at + Up * 0.05f, 1, 0.5f, Normalized(p.vel) * -0.6f);
      Snd::Play(StepSound(), 0.16f, 1, 0.12f);
    }
    a.lastStep = step;
  }
  Shadow(a, at, 1.2f, lift);

  const bool blinks = p.iframes > 0 && !p.Rolling() && p.rodeoT <= 0 && w->entranceT <= 0;
  a.body.color = {1, 1, 1, blinks && !(Beat(time, 18) & 1) ? 0.35f : 1};
  SetFlash(a, p.flash > 0 ? 0.8f : 0, HurtFlash);
  // Fades after PoseFor() has read it: from 1 it takes 0.05 seconds to fall to 0.55, where the
  // firing pose ends.
  recoil = std::max(0.f, recoil - 9 * dt);
  spin = std::max(0.f, spin - dt);
  if (!p.Rolling() && !w->run.town) ShowArms(a, at, dt);
}

}  // namespace Dravo::View
