#include "view/world/Foes.h"

#include "sim/content/BrainGuns.h"
#include "sim/content/EnemyDef.h"
#include "sim/content/WeaponDef.h"
#include "sim/enemies/Moves.h"
#include "sim/world/Enemy.h"
#include "sim/world/Player.h"
#include "sim/world/Relics.h"
#include "sim/world/RunState.h"
#include "view/base/Snd.h"
#include "view/world/Aiming.h"
#include "view/world/Huts.h"

namespace Dravo::View {

namespace {

constexpr float KeepsWalking = 0.12f;  // seconds that a walker who stops for a frame keeps walking on the screen
constexpr float DropTime = 0.28f;      // of those who jump in
constexpr float LandTime = 0.16f;      // until they have straightened up again
constexpr float TurnSpeed = 1300;      // of people, in degrees a second
constexpr float ThreatStays = 0.35f;   // seconds that an arrow still points to him

// Great beasts
constexpr float ChargeSpeed = 7;        // from here on it gallops
constexpr float SinksAsItTurns = 0.1f;  // seconds after a turn in which it is lower on its legs

// Weapons and blows
constexpr float LeansBack = 0.11f;       // to take aim
constexpr float LeansIn = 0.1f;          // seconds before the blow, when he comes forward again
constexpr float Lowered = 28;            // degrees, of a gun that is not about to be fired
constexpr float GunUp = 9, GunDown = 3;  // times a second that it could be raised or lowered
constexpr float ThrownBack = 0.55f;      // of a recoil: above it a shot throws him back, below it he finds his stance

// Bosses
constexpr double BreathsASecond = 2.2;                      // with his weapon up: his coat stirs
constexpr float SwaysWide = 2 / 32.f, DipsDeep = 1 / 32.f;  // as he walks: he is heavy

std::string_view Name(const EnemyDef& def) {
  return std::string_view(def.sprite).substr(std::min<size_t>(3, def.sprite.size()));
}
Vec2 Facing(const Enemy& e) {
  return LengthSq(e.aim) > 0.01f ? e.aim : Vec2{e.facing, 0};
}
Color HealthColor(float left) {
  if (left > 0.5f) return {0.5f, 0.82f, 0.3f, 1};
  return Mix({0.88f, 0.2f, 0.15f, 1}, {0.95f, 0.75f, 0.2f, 1}, 2 * Clamp01(left));
}

bool Moving(Foe& a, Vec2 pos, float dt, float& speed) {
  speed = 0;
  if (a.fresh) a.lastPos = pos;
  a.fresh = false;
  const float d = Dist(a.lastPos, pos);
  if (d > 0.004f) {
    a.moveT = KeepsWalking;
    if (dt > 0) speed = d / std::max(dt, 1 / 60.f);
  } else {
    a.moveT -= dt;
  }
  a.lastPos = pos;
  return a.moveT > 0;
}

}  // namespace

void Foes::Sync(float dt) {
  for (const Enemy* e : w->enemies) Sync(*e, dt);
}

void Foes::Sync(const Enemy& e, float dt, const Ally* ally) {
  Foe& a = figures.Get<Foe>(e.id);
  const Vec2 aims = ally ? Facing(e) : bossArms.Facing(e, Facing(e));
  const Vec2 dir = ally || e.def->animal ? aims : TurnTowards(a, aims, dt);
  a.at = e.pos;
  if (SyncArrival(a, e, dir, dt)) return;
  if (e.telegraph) hud.Threat(e.pos, ThreatStays);
  Animate(a, e, dir, ally ? 1 : w->enemyTimeScale * e.Pace(), dt);
  ShowCondition(a, e, ally, dt);
  SetColors(a, e);
  a.body.order = Huts::ClearOfFront(*w, a.at, Order(a.at.y, 0));
  CastShadow(a, e);
  DrawArms(a, e, ally, dir, dt);
  if (e.ails.burn > 0) blazes.BurnBody(a, e, dt);
  sightLines.Sync(a, e, aims);
}

// Turns him step by step through the views between, never at once.
Vec2 Foes::TurnTowards(Foe& a, Vec2 dir, float dt) {
  const float turned = a.facing == Vec2() ? Angle(dir) : Angle(a.facing),
              left = std::remainder(Angle(dir) - turned, 360.f);
  return a.facing = Direction(turned + Clamp(left, -TurnSpeed * dt, TurnSpeed * dt));
}

// Hidden in the ground or dropping in. True while there is nothing more to draw.
bool Foes::SyncArrival(Foe& a, const Enemy& e, Vec2 dir, float dt) {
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
void Foes::DropIn(Foe& a, const Enemy& e, Vec2 dir) {
  const EnemyDef& def = *e.def;
  a.fresh = true;
  const float wide = (def.boss ? 3 : 1.2f) * (e.spawnT + 0.6f);  // the ring closes until he lands
  Show(a.glow, Art::Get("fx_ring"), e.pos, GroundFxOrder);
  a.glow.scale = {wide, 0.55f * wide};
  a.glow.color = {0.9f, 0.3f, 0.2f, 0.8f};
  SetFlash(a, 0, {});
  if (e.spawnT >= DropTime) return;
  const float height = e.spawnT / DropTime, size = float(def.scale);
  if (def.boss && Dist(w->player.pos, e.pos) > 0.1f) dir = w->player.pos - e.pos;  // he looks at whom he leaps at
  a.body.on = true;
  a.body.flipX = def.animal && dir.x < 0;
  a.body.sprite = Art::Actor(def.sprite, dir, def.boss ? Art::Stand : Art::Hurt);  // arms up in the air
  if (def.animal && def.boss) {
    a.body.sprite = Art::Beast(def.sprite, dir, Art::Gait::Drops, 0, a.body.flipX);
  }
  a.landT = def.flying ? 0 : LandTime;
  a.body.scale = {size, size};
  a.body.color = {1, 1, 1, 1 - 0.7f * height};
  a.body.order = Order(e.pos.y, 0);
  a.body.angle = 0;
  a.lift = {0, 5 * height * height};
  Shadow(a, e.pos, (1 - 0.6f * height) * (def.boss ? 1.6f : 1.1f), 0);
}

// The ground heaves over him.
void Foes::DrawBurrow(Foe& a, const Enemy& e, float dt) {
  Show(a.glow, Art::Seq("fx_heave", 4)[size_t(Beat(time, 10) & 3)], e.pos, GroundFxOrder);
  a.glow.scale = {1, 1};
  a.glow.color = fx.DustColor();
  a.glow.halfLit = true;
  if (Often(20, dt)) fx.Dust(e.pos + Disc() * 0.6f, 1, 0.8f);
}

void Foes::Land(Foe& a, const Enemy& e) {
  const bool boss = e.def->boss;
  a.glow.on = false;
  fx.Dust(e.pos, boss ? 12 : 5, boss ? 2.2f : 1.1f);
  if (e.transT <= 0 && !(boss && e.state == Move::Submerge)) fx.DustRing(e.pos, boss ? 2 : 1);
  if (!boss) return;
  feel.Shake(0.5f);
  Snd::Play("HitThud", 1, 0.5f);
}

void Foes::Animate(Foe& a, const Enemy& e, Vec2 dir, float pace, float dt) {
  const Walk walk = UpdateWalk(a, e, dir, pace, dt);
  a.hurtT = e.flash > 0 ? a.hurtT + dt : 0;
  a.warnT = e.telegraph ? a.warnT + enemyDt : 0;
  if (e.def->animal) {
    dir = Beasts::LookDir(a, e, dir, walk.moved, dt);
    beasts.Pose(a, e, dir, walk, dt);
  } else {
    PosePerson(a, e, dir, walk);
  }
  Lean(a, e, dir, dt);
  if (walk.galloping) a.lift.y += Beasts::BoundHeight(a, walk.step);
  SetScale(a, e, dt);
  if (w->introT <= 0) introStep = -1;
  if (w->boss == &e && w->introT > 0) {
    PoseEntrance(a, e);
  }
  if (e.ails.tripT > 0) PoseTripped(a, e, dir);
  ShowSteps(a, e, walk, dt);
}

Walk Foes::UpdateWalk(Foe& a, const Enemy& e, Vec2 dir, float pace, float dt) const {
  const EnemyDef& def = *e.def;
  const bool beast = def.animal;
  Walk walk;
  walk.cycle = beast ? 12 : 8;
  if (a.fresh) a.walkPhase = float(5 * e.id % walk.cycle);  // those who come together do not march in step
  if (!a.fresh) walk.moved = e.pos - a.lastPos;
  walk.moving = Moving(a, e.pos, dt, walk.speed);
  walk.galloping = beast && def.boss && walk.speed > ChargeSpeed;
  walk.running = walk.moving || def.flying || def.slithers;
  if (walk.running && !beast && !def.boss) {
    // As fast as the ground goes by; whoever is quicker than his legs takes longer steps.
    const float steps = std::min(8.f, 21 / def.speed);
    const float way = walk.speed > 0 && Art::WalkCycleFor(dir, walk.moved).backwards ? -1 : 1;
    a.walkPhase = std::fmod(a.walkPhase + 8 + way * std::min(0.5f, steps * walk.speed * std::max(dt, 1 / 60.f)), 8.f);
  } else if (walk.running) {
    const float legs = std::max(walk.speed, 0.6f * def.speed) * 3.6f + 11;
    const float rate = !beast ? 16 : def.flying ? float(def.wingBeat) : Clamp(legs, 14.f, def.boss ? 28.f : 36.f);
    a.walkPhase += rate * pace * dt;
  }
  walk.step = int(a.walkPhase) % walk.cycle;
  return walk;
}

int Foes::PersonFrame(const Foe& a, const Enemy& e, const Walk& walk) const {
  // Bosses keep their pose whatever happens: their arms are drawn for each move.
  if (e.def->boss) return walk.running ? walk.step : Art::IdleFrame(2.2 * time + 3.7 * e.id);
  if (e.flash > 0) return a.hurtT < 0.09f ? Art::Hurt : Art::Hurt2;
  if (a.recoil > (walk.running ? ThrownBack : 0))
    return a.recoil > ThrownBack ? Art::Fire : Art::Fire2;  // a shot does not stop his walk
  if (e.telegraph) return Art::Aim;
  if (a.landT > 0) return Art::Hurt2;  // knees bent, arms out
  if (walk.running) return walk.step;
  const int frame = Art::IdleFrame(2.8 * time + 3.7 * e.id);
  return frame == Art::Stand ? Art::Ready : frame;
}

void Foes::PosePerson(Foe& a, const Enemy& e, Vec2 dir, const Walk& walk) const {
  const EnemyDef& def = *e.def;
  const int frame = PersonFrame(a, e, walk);
  a.body.flipX = false;
  a.stepLift = def.boss ? 0 : Art::WalkBob(frame) * float(def.scale);
  a.body.sprite = Art::Actor(def.sprite, dir, frame);
  const std::optional<float> castTime = def.boss ? BossArms::CastTime(e, a.warnT) : std::nullopt;
  const Sprite* casts = castTime ? Art::CharCast(Name(def), dir, *castTime) : nullptr;
  if (casts) a.body.sprite = casts;
}

// He leans back before a blow and then into it; his own shot throws him back.
void Foes::Lean(Foe& a, const Enemy& e, Vec2 dir, float dt) {
  const EnemyDef& def = *e.def;
  const bool beast = def.animal;
  const bool comes = e.telegraph && !beast && a.warnTotal > 0 && a.warnT > a.warnTotal - LeansIn;
  a.lean = comes         ? std::min(-0.01f, a.lean + dt / LeansIn)
           : e.telegraph ? std::max(-1.f, a.lean - 7 * dt)
           : a.lean < 0  ? 1
                         : std::max(0.f, a.lean - (beast && def.boss ? 4 : 6) * dt);
  a.lift = {e.alert > 0 ? 0.03f * Wave(time, 60) : 0, (def.flying ? 0.9f + 0.1f * Wave(time, 3, e.id) : 0) + e.air};
  if (def.boss && !beast && a.moveT > 0) {
    const float steps = a.walkPhase / 8 * 2 * Pi;
    a.lift += Vec2{SwaysWide * std::sin(steps), -DipsDeep * std::abs(std::cos(steps))};
  }
  if (!w->run.town) {
    const float struck = def.boss && e.flash > 0 ? Clamp01(1 - a.hurtT / 0.09f) : 0;  // others show a pose for it
    const float leans = (a.lean < 0 && !beast ? LeansBack : 0.06f) * a.lean;
    a.lift += dir * (float(def.scale) * (leans - 0.05f * a.recoil - 0.03f * struck));
  }
}

// His weight shows as he lands or turns.
void Foes::SetScale(Foe& a, const Enemy& e, float dt) {
  const bool beast = e.def->animal, great = e.def->boss;
  const float size = float(e.def->scale), lands = a.landT / LandTime;
  a.body.angle = 0;
  a.body.scale = Vec2{size, size};
  if (beast) a.body.scale = Vec2{1 - 0.05f * a.lean, 1 + 0.06f * a.lean} * size;
  if (beast && great && a.sinceTurn < SinksAsItTurns) a.body.scale = Vec2{1.03f, 0.94f} * size;
  if (a.landT <= 0) return;
  if (beast || great) a.body.scale = Vec2{1 + 0.08f * lands, 1 - 0.14f * lands} * size;
  a.landT -= dt;
}

void Foes::PoseTripped(Foe& a, const Enemy& e, Vec2 dir) {
  const std::string_view name = Name(*e.def);
  const float k = Clamp01((2 - e.ails.tripT) / 0.14f) * Clamp01(e.ails.tripT / 0.18f), side = dir.x < 0 ? 1 : -1;
  if (const int falls =
          e.def->animal ? 0 : Art::DeathCount(name)) {  // he falls as if shot, and gets up through the same pictures
    a.body.sprite = Art::CharDeath(name, dir, RoundEven(k * float(falls - 1)));
    a.lift = {};
  } else {
    a.body.angle = side * k * 84;
    a.lift = {0.45f * side * k, 0.22f * k};
  }
}

// Dust under his feet, and the afterimages of whoever is fast.
void Foes::ShowSteps(Foe& a, const Enemy& e, const Walk& walk, float dt) {
  const bool boss = e.def->boss, next = std::exchange(a.lastStep, walk.step) != walk.step;
  const bool steps = next && walk.moving && !e.def->flying && walk.step % (walk.cycle / 2) == 0;
  if (walk.galloping && next) beasts.LandFromBound(a, e, walk.step);
  if (steps && boss && !walk.galloping) fx.Dust(e.pos, 2, 1);
  if (steps && !boss && walk.speed > 5) fx.Dust(e.pos, 1, 0.5f);
  if (walk.speed <= 7) return;
  a.afterimageT -= dt;
  if (a.afterimageT > 0) return;
  a.afterimageT = 0.05f;
  fx.Afterimage(Body(a), {1, 0.35f, 0.25f, 0.45f}, 0.2f);
}

// The boss of a floor stamps in before the fight.
void Foes::PoseEntrance(Foe& a, const Enemy& e) {
  constexpr int stomped = 3;  // after three steps
  const EnemyDef& def = *e.def;
  const Vec2 to = w->player.pos - e.pos, dir = Length(to) < 0.1f ? Down : to;
  const float t = WorldState::IntroTime - w->introT - 0.45f, calls = BossArms::CallTime(*w, e);
  if (t < 0.75f) {
    const int step = int(3 * t);
    a.body.sprite = !def.animal   ? Art::Actor(def.sprite, dir, int(10.7f * t) & 7)
                    : a.landT > 0 ? Art::Beast(def.sprite, dir, Art::Gait::Attacks, 0, a.body.flipX)
                                  : Art::Beast(def.sprite, dir, Art::Gait::Runs, int(16 * t), a.body.flipX);
    if (std::exchange(introStep, step) != step) fx.Dust(e.pos, 3, 0.9f);
  } else if (calls >= 0) {
    PoseCalling(a, e, dir, calls);
    if (calls >= 0.16f && std::exchange(introStep, stomped) != stomped) {
      feel.Shake(0.7f);
      Snd::Play("HitThud", 1, 0.5f);
      Snd::Play("Whoosh", 0.7f, 0.6f);
      fx.Dust(e.pos, 6, 2.4f);
      fx.DustRing(e.pos, 3);
    }
  } else if (def.animal) {
    a.body.sprite = Art::Beast(def.sprite, dir, Art::Gait::Rests, Beat(time, 3.5, e.id), a.body.flipX);
  }
}

// A boss calls out to all: hands up or jaws open, and a little larger than he is.
void Foes::PoseCalling(Foe& a, const Enemy& e, Vec2 dir, float t) {
  const EnemyDef& def = *e.def;
  if (def.animal) {
    a.body.sprite =
        Art::Beast(def.sprite, dir, Art::Gait::Attacks, t < 0.18f ? Art::Crouches : Art::Calls, a.body.flipX);
  } else {
    const Sprite* cast = Art::CharCast(Name(def), dir, t);
    a.body.sprite = cast ? cast : Art::Actor(def.sprite, dir, Art::Aim);
  }
  const float swell = t < 0.16f ? 1 + 0.1f * t / 0.16f : 1.1f + 0.015f * Wave(double(t), 46);
  a.body.scale = Vec2(a.body.scale) * swell;
}

// Over its head and on its skin: who it is, how it fares and what it suffers from.
void Foes::ShowCondition(Foe& a, const Enemy& e, bool friendly, float dt) {
  const float size = float(e.def->scale);
  a.sign.on = a.ailment.on = false;
  a.sign.unlit = a.ailment.unlit = true;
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
    const Art::Frames& icon = flame ? Art::Seq("st_flame1", 12) : Art::Seq("st_drop", 4);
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

// What the rider's items have done to him: he is larger, cowers, or has a sign over his head.
void Foes::ShowItemEffects(Foe& a, const Enemy& e, float dt) {
  const float size = float(e.def->scale);
  if (e.grown) {
    a.body.scale = Vec2(a.body.scale) * 1.3f;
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
  const bool hunted = e.ails.vengeT > w->time;
  if ((hunted || e.ails.marked) && e.hp > 0 && a.body.sprite && !a.sign.on) {
    Show(a.sign, Art::TryGet(hunted ? "ui_skull" : "rl_star_chief"),
         {a.at.x, Top(a) + 0.46f + 0.05f * Wave(time, 5, e.id)}, HealthBarOrder + 2);
    const float k = hunted ? 0.9f : 0.7f;
    a.sign.scale = {k, k};
    a.sign.color = hunted ? Color{1, 0.35f, 0.3f, 1} : Color{};
  }
}

// All of him blinks with what he is about to do, and with what befalls him.
void Foes::SetColors(Foe& a, const Enemy& e) {
  a.body.color = Art::C(e.def->tint);
  if (e.ails.poison > 0) a.body.color = a.body.color * Color{0.62f, 1, 0.5f, 1};
  if (e.ails.stun > 0) a.body.color = a.body.color * Color{0.7f, 0.7f, 0.85f, 1};
  if (e.ails.brand > 0) a.body.color = a.body.color * Color{1, 0.78f, 0.62f, 1};
  if (e.transT > 0) {
    SetFlash(a, 0.45f + 0.4f * Wave(time, 12), {1, 0.86f, 0.4f, 1});
  } else if (e.flash > 0) {
    SetFlash(a, 1, {});
  } else if (e.telegraph) {
    SetFlash(a, 0.35f + 0.35f * Wave(time, 40), {1, 0.25f, 0.15f, 1});
  } else {
    SetFlash(a, e.ails.burn > 0 ? 0.25f + 0.2f * Wave(time, 25) : 0, {1, 0.55f, 0.1f, 1});
  }
}

void Foes::CastShadow(Foe& a, const Enemy& e) {
  const EnemyDef& def = *e.def;
  const bool stands = a.lift.y < 0.1f;
  Shadow(a, a.at, def.boss ? 1.6f : 1.1f, a.lift.y);
  if (def.boss && def.animal && a.body.sprite) beasts.Shadow(a, e);
  if (!BossArms::Human(e) || !stands || e.ails.tripT > 0) return;
  SpriteItem tight = a.shadow;  // right under his soles, twice as dark
  tight.pos = e.pos + Down * 0.15f;
  tight.scale = Vec2{0.58f, 0.42f} * float(def.scale);
  tight.order++;
  for (int i = 0; i < 2; i++) scene->Draw(tight);
}

// BossArms draws the arms of human bosses; their body is then a picture without any.
void Foes::DrawArms(Foe& a, const Enemy& e, const Ally* ally, Vec2 dir, float dt) {
  a.recoil = std::max(0.f, a.recoil - (e.def->boss ? 7.f : 5.f) * dt);
  a.gunRaised = a.recoil > 0 ? 1 : Clamp01(a.gunRaised + (e.telegraph ? GunUp : -GunDown) * dt);
  a.weapon.on = false;
  const BossBody body{Body(a), a.walkPhase, a.moveT, a.warnT};
  const BossArms::Drawn arms = ally ? BossArms::Drawn::Nothing : bossArms.Draw(*scene, *w, e, dir, body, time);
  if (const auto muzzles = bossArms.MuzzlesOf(e); muzzles && a.recoil > 0) shots.SetBarrels(e.id, *muzzles);
  if (arms == BossArms::Drawn::Nothing) DrawWeapon(a, e, ally, dir);
  if (arms != BossArms::Drawn::Arms) return;
  const BossPosture::Stance stance = bossArms.StanceOf(e);
  const int frame = stance == BossPosture::Stance::DrawsBack ? Art::Aim
                    : stance == BossPosture::Stance::Strikes ? Art::Fire
                    : a.moveT > 0                            ? int(a.walkPhase) & 7
                    : Beat(time, BreathsASecond, e.id) & 1   ? Art::Idle
                                                             : Art::Stand;
  const Sprite* bare = Art::Char(std::string(Name(*e.def)) + "_BARE", dir, frame);
  if (bare) a.body.sprite = bare;
}

void Foes::DrawWeapon(Foe& a, const Enemy& e, const Ally* ally, Vec2 dir) {
  const EnemyDef& def = *e.def;
  std::string key;
  if (ally) {
    if (ally->gun && !ally->melee) key = ally->gun->Sprite();
  } else if (!Cowering(e) && !(def.boss && def.sprite == def.skin)) {
    key = GunOf(def.brain);
  }
  a.armed = key.starts_with("wp_");
  if (key.empty()) return;
  const float size = float(def.scale), side = dir.x < 0 ? -1 : 1;
  const std::string_view state = a.recoil > 0.5f ? "fire" : std::abs(dir.y) > 0.82f ? "top" : "";
  const bool behind = HeldBehind(dir) && !a.armed;
  Show(a.weapon, Art::Gun(key, state), a.at + Up * a.stepLift + GripAt(dir, 0.12f * a.recoil) * size,
       a.body.order + (behind ? -3 : 1));
  a.weapon.angle = Angle(dir) + side * (18 * KicksUp(a.recoil) - (a.armed ? Lowered * (1 - a.gunRaised) : 0));
  a.weapon.scale = {size, size};
  a.weapon.flipY = side < 0;
  if (e.ails.tripT > 0) {  // it lies beside him until he is up again
    a.weapon.pos = a.at + Vec2{0.5f * side, 0.05f} * size;
    a.weapon.angle = side < 0 ? 180 : 0;
    return;
  }
  if (a.recoil > 0 && a.armed && a.weapon.sprite) shots.SetBarrels(e.id, {TipOf(a.weapon), TipOf(a.weapon)});
  const Sprite* fist = ally || !a.weapon.sprite ? nullptr : Art::Fist(Name(def));
  if (!fist) return;
  // Both hands on what is long.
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

}  // namespace Dravo::View
