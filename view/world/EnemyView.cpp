#include "view/world/EnemyView.h"

#include "sim/content/BrainGuns.h"
#include "sim/content/EnemyDef.h"
#include "sim/content/WeaponDef.h"
#include "sim/enemies/Moves.h"
#include "sim/player/Relics.h"
#include "sim/state/BossEntrance.h"
#include "sim/state/Enemy.h"
#include "sim/state/Player.h"
#include "view/base/Snd.h"
#include "view/world/GunGrips.h"
#include "view/world/Huts.h"

namespace Dravo::View {

namespace {

constexpr float KeepsWalking = 0.12f;  // seconds that a walker who stops for a frame keeps walking on the screen
constexpr float DropTime = 0.28f;      // seconds for which an enemy who jumps in is seen to fall
constexpr float ThreatStays = 0.35f;   // seconds that an arrow still points to an enemy who was about to strike

Vec2 Facing(const Enemy& e) {
  return LengthSq(e.aim) > 0.01f ? e.aim : Vec2{e.facing, 0};
}
Color HealthColor(float left) {
  if (left > 0.5f) return {0.5f, 0.82f, 0.3f, 1};
  return Mix({0.88f, 0.2f, 0.15f, 1}, {0.95f, 0.75f, 0.2f, 1}, 2 * Clamp01(left));
}

float ShadowWidth(const Enemy& e) {
  return e.def->boss ? 2.4f : 1.1f;
}

bool Moving(EnemyFigure& a, const Enemy& e, float dt, float& speed) {
  speed = 0;
  if (a.fresh) a.lastPos = e.pos;
  a.fresh = false;
  const float d = Dist(a.lastPos, e.pos);
  if (d > 0.004f) {
    a.moveT = KeepsWalking;
    a.retreats = Retreats(e.pos - a.lastPos, Facing(e));
    if (dt > 0) speed = d / std::max(dt, 1 / 60.f);
  } else {
    a.moveT -= dt;
  }
  a.lastPos = e.pos;
  return a.moveT > 0;
}

}  // namespace

void EnemyView::Sync(float dt) {
  for (const Enemy* e : w->enemies) Sync(*e, dt);
}

void EnemyView::Sync(const Enemy& e, float dt, const Ally* ally) {
  EnemyFigure& a = figures.Get<EnemyFigure>(e.id);
  const Vec2 dir = ally ? Facing(e) : BossArms::Facing(e, Facing(e));
  a.at = e.pos;
  if (SyncArrival(a, e, dir, dt)) return;
  if (e.telegraph) hud.Threat(e.pos, ThreatStays);
  Animate(a, e, dir, dt);
  ShowCondition(a, e, ally != nullptr, dt);
  SetColors(a, e);
  a.body.order = Huts::ClearOfFront(*w, a.at, Order(a.at.y, 0));
  Shadow(a, a.at, ShadowWidth(e), a.lift.y);
  DrawArms(a, e, ally, dir, dt);
  if (e.ails.burn > 0) fireView.BurnBody(e, dt);
  ShowLines(a, e, dir);
}

// An enemy who hides in the ground or drops in. True while there is nothing more to draw of him.
bool EnemyView::SyncArrival(EnemyFigure& a, const Enemy& e, Vec2 dir, float dt) {
  if (!e.hidden && e.spawnT <= 0) {
    a.body.on = true;
    if (std::exchange(a.wasSpawning, false)) Land(a, e);
    return false;
  }
  a.wasSpawning = true;
  a.weapon.on = a.line.on = a.bar.on = a.barFill.on = a.sign.on = a.ailment.on = false;
  a.body.on = a.shadow.on = false;
  if (e.hidden) {
    DrawBurrow(a, e, dt);
  } else {
    DropIn(a, e, dir);
  }
  return true;
}

// A red ring shows where he will land.
void EnemyView::DropIn(EnemyFigure& a, const Enemy& e, Vec2 dir) {
  const EnemyDef& def = *e.def;
  a.fresh = true;
  const float wide = (def.boss ? 3 : 1.2f) * (e.spawnT + 0.6f);  // the ring closes until he lands
  Show(a.glow, Art::Get("fx_ring"), e.pos, GroundFxOrder);
  a.glow.scale = {wide, 0.55f * wide};
  a.glow.color = {0.9f, 0.3f, 0.2f, 0.8f};
  SetFlash(a, 0, {});
  if (e.spawnT >= DropTime) return;
  const float height = e.spawnT / DropTime, size = float(def.scale);
  a.body.on = true;
  a.body.flipX = def.animal && dir.x < 0;
  a.body.sprite = Art::Actor(def.sprite, dir, Art::Stand);
  a.body.scale = {size, size};
  a.body.color = {1, 1, 1, 1 - 0.7f * height};
  a.body.order = Order(e.pos.y, 0);
  a.body.angle = 0;
  a.lift = {0, 5 * height * height};
  Shadow(a, e.pos, (1 - 0.6f * height) * ShadowWidth(e), 0);
}

// The ground heaves over him and settles where he has passed: one sees where he is and where he comes from.
void EnemyView::DrawBurrow(EnemyFigure& a, const Enemy& e, float dt) {
  const std::string place = e.def->animal ? "bayou" : "mine";  // the gator's, and that of the others who hide
  Show(a.glow, Art::Seq("fx_heave_" + place, 4)[size_t(Beat(time, 10) & 3)], e.pos, GroundFxOrder);
  a.glow.scale = {1, 1};
  a.glow.color = {};
  if (Often(20, dt)) fx.Dust(e.pos + Disc() * 0.6f, 1, 0.8f);
  a.emitT -= dt;
  if (a.emitT > 0 || frozen) return;
  a.emitT = 0.12f;
  fx.New(e.pos, Art::Seq("fx_settle_" + place, 5), 0.7f, GroundFxOrder - 1);
}

void EnemyView::Land(EnemyFigure& a, const Enemy& e) {
  const bool boss = e.def->boss;
  a.glow.on = false;
  fx.Dust(e.pos, boss ? 12 : 5, boss ? 2.2f : 1.1f);
  if (e.phaseRestT <= 0 && !(boss && e.move.id == Move::Submerge)) {
    fx.Play(e.pos + Up * 0.5f, "fx_spawn",
            {.frames = 6, .life = 0.4f, .order = Order(e.pos.y, 2), .scale = boss ? 2.f : 1.f});
  }
  if (!boss) return;
  feel.Shake(0.5f);
  Snd::Play("HitThud", 1, 0.5f);
}

void EnemyView::Animate(EnemyFigure& a, const Enemy& e, Vec2 dir, float dt) {
  const float size = float(e.def->scale);
  const Walk walk = UpdateWalk(a, e, dt);
  a.hurtT = e.flash > 0 ? a.hurtT + dt : 0;
  a.warnT = e.telegraph ? a.warnT + dt : 0;
  a.warnedT = e.telegraph ? 0 : a.warnedT + dt;
  a.body.angle = 0;
  a.body.scale = {size, size};
  a.lift = {e.alert > 0 ? 0.03f * Wave(time, 60) : 0, (e.def->flying ? 0.9f + 0.1f * Wave(time, 3, e.id) : 0) + e.air};
  e.def->animal ? PoseBeast(a, e, dir, walk) : PosePerson(a, e, dir, walk);
  if (w->entranceT <= 0) entranceStep = -1;
  if (w->boss == &e && w->entranceT > 0) PoseEntrance(a, e);
  if (e.ails.tripT > 0) PoseTripped(a, e, dir);
  ShowSteps(a, e, walk, dt);
}

Walk EnemyView::UpdateWalk(EnemyFigure& a, const Enemy& e, float dt) {
  const EnemyDef& def = *e.def;
  Walk walk;
  walk.cycle = def.animal ? 12 : 8;
  walk.moving = Moving(a, e, dt, walk.speed);
  walk.running = walk.moving || def.flying || def.slithers;
  if (walk.running) {
    constexpr float turns = 24;  // whole walks of people and of animals
    const float legs = std::max(walk.speed, 0.6f * def.speed) * 3.6f + 11;
    const float step = dt * (!def.animal ? 16 : def.flying ? float(def.wingBeat) : Clamp(legs, 14.f, 36.f));
    a.walkPhase = std::fmod(a.walkPhase + turns + (a.retreats && !def.flying ? -step : step), turns);
  }
  walk.step = int(a.walkPhase) % walk.cycle;
  return walk;
}

int EnemyView::PersonFrame(const EnemyFigure& a, const Enemy& e, const Walk& walk) const {
  const bool boss = e.def->boss;
  if (!boss) {  // the arms of bosses are drawn for each move
    if (e.flash > 0) return a.hurtT < 0.09f ? Art::Hurt : Art::Hurt2;
    if (a.recoil > 0.4f) return a.recoil > 0.7f ? Art::Fire : Art::Fire2;
    if (e.telegraph) return Art::Aim;
  }
  return walk.running ? walk.step : Art::Idle + Beat(time + 0.37 * e.id, boss ? 5 : 4) % Art::IdleFrames;
}

void EnemyView::PosePerson(EnemyFigure& a, const Enemy& e, Vec2 dir, const Walk& walk) const {
  const EnemyDef& def = *e.def;
  const int frame = PersonFrame(a, e, walk);
  a.body.flipX = false;
  a.stepLift = def.boss ? 0 : Art::WalkBob(frame) * float(def.scale);
  a.body.sprite = Art::Actor(def.sprite, dir, frame);
  const std::optional<float> raiseTime = def.boss ? BossArms::RaiseTime(e, a.warnT) : std::nullopt;
  const Sprite* casts = raiseTime ? Art::CharCast(Art::PersonName(def.sprite), dir, *raiseTime) : nullptr;
  if (casts) a.body.sprite = casts;
}

void EnemyView::PoseBeast(EnemyFigure& a, const Enemy& e, Vec2 dir, const Walk& walk) const {
  const bool strikes = e.state == Enemy::Rush || (e.def->flying && e.state == Enemy::Attack) ||
                       (e.def->boss && !e.telegraph && a.warnedT < BlowTime);
  const Art::Gait gait = strikes || e.telegraph ? Art::Gait::Attacks
                         : walk.running         ? Art::Gait::Runs
                                                : Art::Gait::Rests;
  const int frame = gait == Art::Gait::Attacks ? strikes : gait == Art::Gait::Runs ? walk.step : Beat(time, 2, e.id);
  a.body.sprite = Art::Beast(e.def->sprite, dir, gait, frame, a.body.flipX);
}

// A weapon trips an enemy for two seconds, in which he falls and gets up. On oil he slips for less: he lies at once.
void EnemyView::PoseTripped(EnemyFigure& a, const Enemy& e, Vec2 dir) {
  const float k = Clamp01((2 - e.ails.tripT) / 0.14f) * Clamp01(e.ails.tripT / 0.18f), side = dir.x < 0 ? 1 : -1;
  a.body.angle = side * k * 84;
  a.lift = {0.45f * side * k, 0.22f * k};
}

// Dust under his feet, and the afterimages of a fast enemy.
void EnemyView::ShowSteps(EnemyFigure& a, const Enemy& e, const Walk& walk, float dt) {
  const bool boss = e.def->boss, next = std::exchange(a.lastStep, walk.step) != walk.step;
  const bool steps = next && walk.moving && !e.def->flying && walk.step % (walk.cycle / 2) == 0;
  if (steps && boss) fx.Dust(e.pos, 2, 1);
  if (steps && !boss && walk.speed > 5) fx.Dust(e.pos, 1, 0.5f);
  if (walk.speed <= 7) return;
  a.afterimageT -= dt;
  if (a.afterimageT > 0) return;
  a.afterimageT = 0.05f;
  fx.Afterimage(Body(a), {1, 0.35f, 0.25f, 0.45f}, 0.2f);
}

// The boss of a floor stamps in before the fight.
void EnemyView::PoseEntrance(EnemyFigure& a, const Enemy& e) {
  constexpr int stomped = 3;  // the last stamp of his feet, after the steps 0 to 2
  const EnemyDef& def = *e.def;
  const Vec2 to = w->player.pos - e.pos, dir = Length(to) < 0.1f ? Down : to;
  const float calls = BossArms::CallTime(*w, e);
  if (w->entranceT > BossEntrance::CallsOut) {
    const int step = int(3 * (BossEntrance::Lands - w->entranceT));
    a.body.sprite =
        def.animal ? Art::Beast(def.sprite, dir, Art::Gait::Rests, step, a.body.flipX) : Art::Actor(def.sprite, dir, 0);
    if (std::exchange(entranceStep, step) != step) fx.Dust(e.pos, 3, 0.9f);
  } else if (calls >= 0) {
    PoseCalling(a, e, dir, calls);
    if (calls >= 0.16f && std::exchange(entranceStep, stomped) != stomped) {
      feel.Shake(0.7f);
      Snd::Play("HitThud", 1, 0.5f);
      Snd::Play("Whoosh", 0.7f, 0.6f);
      fx.Dust(e.pos, 14, 2.4f);
      fx.SlamRing(e.pos, 3);
    }
  }
}

// A boss calls out to all: with his hands up or his jaws open, he swells a little.
void EnemyView::PoseCalling(EnemyFigure& a, const Enemy& e, Vec2 dir, float t) {
  const EnemyDef& def = *e.def;
  if (def.animal) {
    a.body.sprite = Art::Beast(def.sprite, dir, Art::Gait::Attacks, t >= 0.18f, a.body.flipX);
  } else {
    const Sprite* cast = Art::CharCast(Art::PersonName(def.sprite), dir, t);
    a.body.sprite = cast ? cast : Art::Actor(def.sprite, dir, Art::Aim);
  }
  const float swell = t < 0.16f ? 1 + 0.1f * t / 0.16f : 1.1f + 0.015f * Wave(double(t), 46);
  a.body.scale *= swell;
}

// Signs over an enemy's head and on his skin: whether he is a bounty hunter, his health, and what he suffers from.
void EnemyView::ShowCondition(EnemyFigure& a, const Enemy& e, bool friendly, float dt) {
  const float size = float(e.def->scale);
  a.sign.on = a.ailment.on = false;
  if (e.def->hunter && e.hp > 0 && a.body.sprite) {
    Show(a.sign, Art::TryGet("ui_skull"), {a.at.x, Top(a) + 0.5f + 0.05f * Wave(time, 4, e.id)}, HealthBarOrder + 2);
    a.sign.scale = {1, 1};
    a.sign.color = {};
  }
  ShowItemEffects(a, e, dt);
  if (!friendly) ShowHealth(a, e.def->boss || e.hp <= 0 ? -1 : e.HealthShare(), HealthColor(e.HealthShare()));
  if ((e.ails.burn > 0 || e.ails.poison > 0) && e.hp > 0 && a.body.sprite) {
    const bool flame =
        e.ails.burn > 0 && (e.ails.poison <= 0 || Beat(time, 2.5) % 2 == 0);  // if he has both, the signs take turns
    const Art::Frames& icon = flame ? Art::Seq("st_flame", 4) : Art::Seq("st_drop", 4);
    const Vec2 at{a.at.x + (e.def->hunter ? 0.5f : 0),
                  (e.ails.tripT > 0 ? e.pos.y + 1 : Top(a) + 0.22f) + 0.04f * Wave(time, 5, e.id)};
    Show(a.ailment, icon[size_t(Beat(time, flame ? 11 : 6, e.id)) % icon.size()], at, HealthBarOrder + 3);
    a.ailment.scale = e.def->boss ? Vec2{2, 2} : Vec2{1.5f, 1.5f};
  }
  if (e.ails.stun > 0 && Often(5, dt)) {
    fx.Puff(e.pos + Up * (1.3f * size + Random(0, 0.3f)), "fx_glint", {1, 1, 0.6f, 1},
            {.life = 0.4f, .order = TopFxOrder});
  }
  if (e.ails.poison > 0 && Often(16, dt)) {
    fx.Puff(e.pos + Vec2{Random(-0.3f, 0.3f), Random(0.3f, 1.1f) * size}, Chance(0.5f) ? "px" : "fx_glint",
            {0.45f, 1, 0.3f, 1},
            {.life = 0.6f, .vel = Up * 1.1f, .startScale = 0.9f, .endScale = 0.3f, .order = TopFxOrder});
  }
}

// What the player's items have done to him: he is larger, cowers, or has a sign over his head.
void EnemyView::ShowItemEffects(EnemyFigure& a, const Enemy& e, float dt) {
  const float size = float(e.def->scale);
  if (e.grown) {
    a.body.scale *= 1.3f;
    if (Often(4, dt)) {
      fx.Puff(e.pos + Vec2{Random(-0.4f, 0.4f), Random(0.3f, 1.5f) * size}, "fx_glint", {1, 0.82f, 0.3f, 1},
              {.life = 0.4f, .order = TopFxOrder});
    }
  }
  if (Cowering(e)) {
    a.body.scale = {a.body.scale.x * 1.06f, a.body.scale.y * 0.78f};
    a.lift.x += 0.02f * Wave(time, 46, e.id);
    if (Often(5, dt)) {
      fx.Puff(e.pos + Vec2{Random(-0.3f, 0.3f), 1.15f * size}, "px", {0.7f, 0.85f, 1, 1},
              {.life = 0.45f, .vel = {Random(-0.6f, 0.6f), 1.2f}, .startScale = 0.8f, .endScale = 0.3f, .gravity = 4});
    }
  }
  const bool avenged = e.ails.vengeUntil > w->time;
  if ((avenged || e.ails.marked) && e.hp > 0 && a.body.sprite && !a.sign.on) {
    Show(a.sign, Art::TryGet(avenged ? "ui_skull" : "rl_star_chief"),
         {a.at.x, Top(a) + 0.46f + 0.05f * Wave(time, 5, e.id)}, HealthBarOrder + 2);
    const float k = avenged ? 0.9f : 0.7f;
    a.sign.scale = {k, k};
    a.sign.color = avenged ? Color{1, 0.35f, 0.3f, 1} : Color{};
  }
}

// His whole body takes the colour of what he suffers from, and blinks when he is hit or about to strike.
void EnemyView::SetColors(EnemyFigure& a, const Enemy& e) {
  a.body.color = Art::ColorOf(e.def->tint);
  if (e.ails.poison > 0) a.body.color = a.body.color * Color{0.62f, 1, 0.5f, 1};
  if (e.ails.stun > 0) a.body.color = a.body.color * Color{0.7f, 0.7f, 0.85f, 1};
  if (e.ails.brand > 0) a.body.color = a.body.color * Color{1, 0.78f, 0.62f, 1};
  if (e.phaseRestT > 0) {
    SetFlash(a, 0.45f + 0.4f * Wave(time, 12), {1, 0.86f, 0.4f, 1});
  } else if (e.flash > 0) {
    SetFlash(a, 1, {});
  } else if (e.telegraph) {
    SetFlash(a, 0.35f + 0.35f * Wave(time, 40), {1, 0.25f, 0.15f, 1});
  } else {
    SetFlash(a, e.ails.burn > 0 ? 0.25f + 0.2f * Wave(time, 25) : 0, {1, 0.55f, 0.1f, 1});
  }
}

// BossArms draws the arms of human bosses; their body is then a picture without any.
void EnemyView::DrawArms(EnemyFigure& a, const Enemy& e, const Ally* ally, Vec2 dir, float dt) {
  a.recoil = std::max(0.f, a.recoil - 7 * dt);
  a.weapon.on = false;
  const BossBody body{Body(a), a.walkPhase, a.moveT, a.warnT};
  const BossArms::Drawn arms = ally ? BossArms::Drawn::Nothing : bossArms.Draw(*scene, *w, e, dir, body, time);
  if (arms == BossArms::Drawn::Nothing) DrawWeapon(a, e, ally, dir);
  if (arms != BossArms::Drawn::Arms) return;
  const Stance stance = bossArms.StanceOf(e);
  const int frame = stance == Stance::RearsUp   ? Art::Aim
                    : stance == Stance::Strikes ? Art::Fire
                    : stance == Stance::Reels   ? Art::Hurt
                    : a.moveT > 0               ? int(a.walkPhase) & 7
                                                : Art::Idle + Beat(time + 0.37 * e.id, 5) % Art::IdleFrames;
  const Sprite* bare = Art::Char(std::string(Art::PersonName(e.def->sprite)) + "_BARE", dir, frame);
  if (bare) a.body.sprite = bare;
}

void EnemyView::DrawWeapon(EnemyFigure& a, const Enemy& e, const Ally* ally, Vec2 dir) {
  const EnemyDef& def = *e.def;
  std::string key;
  if (ally) {
    if (ally->gun && !ally->melee) key = ally->gun->Sprite();
  } else if (!Cowering(e) && !(def.boss && def.sprite == def.skin)) {  // a boss with pictures of his own has a rig
    key = GunOf(def.brain);
  }
  if (key.empty()) return;
  const float size = float(def.scale), side = dir.x < 0 ? -1 : 1;
  Show(a.weapon, Art::Gun(key, GunState(a.recoil > 0.5f, dir)),
       a.at + Up * a.stepLift + GripAt(dir, 0.12f * a.recoil) * size, a.body.order + (HeldBehind(dir) ? -3 : 1));
  a.weapon.angle = Angle(dir) + side * 18 * a.recoil;
  a.weapon.scale = {size, size};
  a.weapon.flipY = side < 0;
  const Sprite* fist = ally || !a.weapon.sprite ? nullptr : Art::Fist(Art::PersonName(def.sprite));
  if (!fist) return;
  // Both hands hold a long gun.
  const Vec2 along = Direction(a.weapon.angle) * size;
  SpriteItem grasp = a.body;
  grasp.sprite = fist;
  grasp.order = a.weapon.order + 1;
  for (const float at : {-0.12f, 0.16f}) {
    grasp.pos = a.weapon.pos + along * at;
    scene->Draw(grasp);
    if (a.weapon.sprite->w < LongGun) break;
  }
}

// A line where he aims, or the rope that holds him or hauls him in.
void EnemyView::ShowLines(EnemyFigure& a, const Enemy& e, Vec2 dir) {
  a.line.on = false;
  a.line.order = SightLineOrder;
  const Vec2 from = Torso(e);
  if (e.telegraph && e.teleLine) {
    constexpr float length = 14;
    const Vec2 ahead = Normalized(dir), muzzle = BossArms::MuzzleOf(e, ahead);
    const Color red{1, 0.15f, 0.1f, 0.5f + 0.4f * Wave(time, 30)};
    Line(a, muzzle, muzzle + ahead * length, e.def->boss ? 0.1f : 0.06f, red, red.Fade(0), Shader::Sprite);
  } else if (e.ails.ropeT > 0 || e.ails.ropeHold > 0) {
    const float out = e.ails.ropeT > 0 ? Clamp01(1 - e.ails.ropeT / std::max(e.ails.ropeDur, 0.01f)) : 1;
    constexpr Color rope{0.86f, 0.66f, 0.4f, 1};
    Line(a, Torso(w->player), Lerp(Torso(w->player), from, out), 0.07f, rope, rope);
  } else if (e.ails.reelT > 0) {
    constexpr Color cord{0.9f, 0.85f, 0.7f, 0.9f};
    Line(a, Torso(w->player), from, 0.04f, cord, cord);
  }
}

}  // namespace Dravo::View
