#include <algorithm>
#include <array>

#include "engine/App.h"
#include "sim/base/Vec.h"
#include "sim/content/BiomeDef.h"
#include "sim/content/EnemyDef.h"
#include "sim/content/WeaponDef.h"
#include "sim/enemies/BossFight.h"
#include "sim/enemies/Brains.h"
#include "sim/enemies/Moves.h"
#include "sim/world/Companions.h"
#include "sim/world/Enemy.h"
#include "sim/world/Player.h"
#include "sim/world/Relics.h"
#include "sim/world/RunState.h"
#include "view/base/Snd.h"
#include "view/base/Words.h"
#include "view/world/Signs.h"
#include "view/world/WorldView.h"

namespace Dravo::View {

namespace {

constexpr float DropTime = 0.28f;  // of those who jump in
constexpr float LandTime = 0.16f;  // so long they go down into their knees
constexpr float PawsEvery = 2.4f;  // on its card a great beast scrapes the ground
constexpr double PawsTime = 1;
constexpr float ChargeSpeed = 7;     // from here on it gallops
constexpr int HindLands = 9;         // in which picture of that its hind feet come down
constexpr float StruckTime = 0.04f;  // two frames: under steady fire he still looks like himself
constexpr float Recovers = 9;        // a second, from the push of a shot
constexpr float LeansBack = 0.11f;   // to take aim
constexpr float LeansIn = 0.1f;      // before the blow he comes forward again
constexpr float Lit = 0.1f;          // of that light falls on him
constexpr float Dazzles = 1.5f;      // and his own colours so much brighter, that dark lines still tell his shape
constexpr Color StruckLight{1, 0.98f, 0.92f, 1};
constexpr float OffGround = 0.15f;       // how much further from the ground's colour everybody's clothes are
constexpr float GreatOffGround = 0.08f;  // a great beast is seen anyhow, and keeps the colour of its fur
constexpr float BeastTurnSpeed = 520, BeastWheelSpeed = 620;  // degrees a second, of great beasts; for a blow
constexpr float KeepsView = 12, KeepsAim = 3;  // and how far past the edge of its view somebody is before one turns
constexpr float KeepsFor = 0.8f;               // seconds between two turns, but for a blow
constexpr float PathTurns = 12;                // a second, with the way it runs
constexpr float SwapTime = 0.07f;              // over from one side to the other, coming or going
constexpr float TurnsWeight = 0.1f;            // so long it then goes down on its legs
constexpr float TurnSpeed = 1300;              // degrees a second, of people
constexpr float Lowered = 28;                  // degrees, of a gun that is not about to be fired
constexpr float GunUp = 9, GunDown = 3;        // times a second that it could be raised or lowered
constexpr float Jolted = 0.55f;                // of a recoil: until then he is thrown back, then he finds his stance
constexpr float PassesAt = 1.3f;               // from its flank to whom its charge still throws dust at
constexpr float Gusts = 16;                    // a second
constexpr float SkidTime = 0.35f;              // in which a charge comes to a stand
constexpr float SkidDust = 24;                 // a second
constexpr float BreathsCalm = 1.2f, BreathsAngry = 7;  // a second
constexpr Color Gap{0.06f, 0.03f, 0.05f, 0.9f};        // between him and whom he stands before
constexpr Color BossEdge{0.08f, 0.03f, 0.05f, 0.9f};   // holds him together before flames and wagons

constexpr double BreathsASecond = 2.2;                      // of a boss with his weapon up: his coat stirs
constexpr float SwaysWide = 2 / 32.f, DipsDeep = 1 / 32.f;  // of a boss who walks: he is heavy
constexpr double HopsEvery = 0.7, HopTime = 0.13;
constexpr float HopsHigh = 2 / 32.f;  // of a boss in flames

// Several of a kind are told apart by what dyes their dark clothes; skin is too pale for it.
constexpr std::array<Color, 5> Dyes{
    {{0, 0, 0}, {0.13f, 0.02f, 0.01f}, {-0.03f, 0.03f, 0.08f}, {0.11f, 0.07f, 0}, {-0.01f, 0.08f, 0.02f}}};
constexpr Color Cool{0.66f, 0.7f, 0.74f, 1};  // the rider alone has a warm and bright edge

std::string_view Name(const EnemyDef& def) {
  return std::string_view(def.sprite).substr(std::min<size_t>(3, def.sprite.size()));
}
Vec2 Facing(const Enemy& e) {
  return LengthSq(e.aim) > 0.01f ? e.aim : Vec2{e.facing, 0};
}
// Not between two views of an animal, where it would flicker from one to the other.
bool Clearly(Vec2 dir) {
  constexpr float more = 1.35f;
  return Art::FromSide({dir.x * more, dir.y}) == Art::FromSide({dir.x, dir.y * more});
}
Color HealthColor(float left) {
  if (left > 0.5f) return {0.5f, 0.82f, 0.3f, 1};
  return Mix({0.88f, 0.2f, 0.15f, 1}, {0.95f, 0.75f, 0.2f, 1}, 2 * Clamp01(left));
}

}  // namespace

// Hidden in the ground or dropping in. True while there is nothing more to draw.
bool WorldView::EnemyArrives(Actor& a, const Enemy& e, Vec2 dir, float dt) {
  const EnemyDef& def = *e.def;
  if (!e.hidden && e.spawnT <= 0) return false;
  a.wasSpawning = true;
  a.extra.on = a.line.on = a.bar.on = a.barFill.on = a.tag.on = a.tag2.on = false;
  a.body.on = a.shadow.on = false;
  if (e.hidden) {
    Show(a.glow, Art::Get("fx_ring"), e.pos, GroundFx);
    a.glow.scale = {2.4f, 1.44f};
    a.glow.color = {0.5f, 0.4f, 0.25f, 0.6f + 0.2f * Wave(time, 9)};
    if (Often(20, dt)) fx.Dust(e.pos + Disc() * 0.6f, 1, 0.8f);
    return true;
  }
  a.fresh = true;
  const float wide = !def.boss ? 0.6f : def.animal ? 2 : 1.2f;
  a.glow.on = false;
  warnings.Show({e.pos, wide, 0, Warnings::Kind::Arrives});
  if (Often(6, dt)) fx.Dust(e.pos + Disc() * wide, 1, 0.8f);
  SetFlash(a, 0, {});
  if (e.spawnT >= DropTime) return true;
  const float m = e.spawnT / DropTime, size = float(def.scale);
  if (def.boss && Dist(w->player.pos, e.pos) > 0.1f) dir = w->player.pos - e.pos;  // whom he leaps at
  a.body.on = true;
  a.body.flipX = def.animal && dir.x < 0;
  a.body.sprite = Art::Actor(def.sprite, dir, def.boss ? Art::Stand : Art::Hurt);  // arms up in the air
  if (def.animal && def.boss) {
    a.body.sprite = Art::Beast(def.sprite, dir, Art::Gait::Drops, 0, a.body.flipX);
  }
  a.landT = def.flying ? 0 : LandTime;
  a.body.scale = {size, size};
  a.body.color = {};
  a.body.order = Order(e.pos.y, 0);
  a.body.angle = 0;
  a.lift = {0, 5 * m * m};
  Shadow(a, e.pos, (1 - 0.6f * m) * (def.boss ? 1.6f : 1.1f), 0);
  return true;
}

void WorldView::HealthBar(Actor& a, float left, Color c) {
  a.bar.on = a.barFill.on = false;
  if (left < 0 || !a.body.sprite) return;
  constexpr float least = 0.05f;  // who lives has some
  constexpr float news = 2.5f, calms = 0.5f, calm = 0.55f;
  if (std::exchange(a.barLeft, left) != left) a.barNews = time;
  const float clear = std::lerp(1.f, calm, Clamp01((float(time - a.barNews) - news) / calms));
  const float width = 0.68f * std::max(Clamp01(left), least);
  const Vec2 at{a.at.x, Top(a) + 0.14f};
  Show(a.bar, Art::White(), at, BarOrder);
  a.bar.scale = {0.7425f, 0.1625f};
  a.bar.color = {0.07f, 0.04f, 0.03f, 0.92f * clear};
  Show(a.barFill, Art::White(), at + Vec2{width / 2 - 0.34f, 0}, BarOrder + 1);
  a.barFill.scale = {width, 0.1f};
  a.barFill.color = c.Fade(clear);
  a.unhurt = left >= 1;
  barred.push_back(&a);
}

// What it suffers from, over its head and on its skin.
void WorldView::EnemyStates(Actor& a, const Enemy& e, float dt) {
  const float size = float(e.def->scale);
  a.tag2.on = false;
  if (e.poison > 0 && e.hp > 0 && a.body.sprite) {
    const Art::Frames* icon = Art::SeqOpt("st_drop", 4);
    const Vec2 at{a.at.x + (e.def->hunter ? 0.5f : 0),
                  (e.tripT > 0 ? e.pos.y + 1 : Top(a) + 0.22f) + 0.04f * Wave(time, 5, e.id)};
    if (icon) Show(a.tag2, (*icon)[size_t(Beat(time, 6, e.id) & 3)], at, BarOrder + 3);
    a.tag2.scale = e.def->boss ? Vec2{2, 2} : Vec2{1.5f, 1.5f};
  }
  if (e.stun > 0 && Often(5, dt)) {
    fx.Puff(e.pos + Up * (1.3f * size + Random(0, 0.3f)), "fx_glint", {1, 1, 0.6f, 1}, 0.4f, {}, 1, 1, Above);
  }
  if (e.poison > 0 && Often(16, dt)) {
    fx.Puff(e.pos + Vec2{Random(-0.3f, 0.3f), Random(0.3f, 1.1f) * size}, Chance(0.5f) ? "px" : "fx_glint",
            {0.45f, 1, 0.3f, 1}, 0.6f, Up * 1.1f, 0.9f, 0.3f, Above);
  }
}

// The boss of a floor stamps in before the fight.
void WorldView::BossEnters(Actor& a, const Enemy& e) {
  const EnemyDef& def = *e.def;
  const Vec2 to = w->player.pos - e.pos, dir = Length(to) < 0.1f ? Down : to;
  const float t = WorldState::IntroTime - w->introT - 0.45f, calls = BossArms::Calling(*w, e);
  if (t < 0.75f) {
    const int step = int(3 * t);
    bool flip = a.body.flipX;
    a.body.sprite = !def.animal   ? Art::Actor(def.sprite, dir, int(10.7f * t) & 7)
                    : a.landT > 0 ? Art::Beast(def.sprite, dir, Art::Gait::Attacks, 0, flip)
                                  : Art::Beast(def.sprite, dir, Art::Gait::Runs, int(16 * t), flip);
    a.body.flipX = flip;
    if (step != introStep) {
      introStep = step;
      fx.Dust(e.pos, 3, 0.9f);
    }
  } else if (calls >= 0) {
    BossCalls(a, e, dir, calls);
    if (calls >= 0.16f && !introStomp) {
      introStomp = true;
      feel.Shake(0.7f);
      Snd::Play("HitThud", 1, 0.5f);
      Snd::Play("Whoosh", 0.7f, 0.6f);
      fx.Dust(e.pos, 6, 2.4f);
      fx.DustRing(e.pos, 3);
    }
  } else if (def.animal) {
    bool flip = a.body.flipX;
    const double clock = std::fmod(time, double(PawsEvery));
    a.body.sprite = clock < PawsTime
                        ? Art::Beast(def.sprite, dir, Art::Gait::Attacks, Art::Paws + (int(8 * clock) & 3), flip)
                        : Art::Beast(def.sprite, dir, Art::Gait::Rests, Beat(time, 3.5, e.id), flip);
    a.body.flipX = flip;
  }
}

// Hands up, or jaws open, and a little larger than he is.
void WorldView::BossCalls(Actor& a, const Enemy& e, Vec2 dir, float t) {
  const EnemyDef& def = *e.def;
  if (def.animal) {
    bool flip = a.body.flipX;
    a.body.sprite = Art::Beast(def.sprite, dir, Art::Gait::Attacks, t < 0.18f ? Art::Crouches : Art::Calls, flip);
    a.body.flipX = flip;
  } else {
    const Sprite* cast = Art::CharCast(Name(def), dir, t);
    a.body.sprite = cast ? cast : Art::Actor(def.sprite, dir, Art::Aim);
  }
  const float swell = t < 0.16f ? 1 + 0.1f * t / 0.16f : 1.1f + 0.015f * Wave(double(t), 46);
  a.body.scale = Vec2(a.body.scale) * swell;
}

// An animal looks where it runs, or it would slide; and at whom it is about to strike.
Vec2 WorldView::BeastHeads(Actor& a, const Enemy& e, Vec2 dir, Vec2 went, float dt) {
  if (went != Vec2() && dt > 0) a.path = Lerp(a.path, Normalized(went), std::min(1.f, PathTurns * dt));
  if (a.moveT <= 0) a.path = {};
  return e.telegraph || Length(a.path) < 0.5f ? dir : Normalized(a.path);
}

// A great beast keeps its view until whom it looks at is well past it, and turns about by way of its front or back.
void WorldView::BeastTurns(Actor& a, const Enemy& e, Vec2 dir, float dt) {
  a.whirlT = std::max(0.f, a.whirlT - dt);
  const auto off = [](Vec2 from, Vec2 to) { return std::remainder(Angle(to) - Angle(from), 360.f); };
  const bool skids = a.skidT > 0 && !e.aimHeld;
  const bool blow = e.telegraph || e.aimHeld;
  const float reaches = (a.heads.y == 0 ? Art::GreatSide : 90 - Art::GreatSide) + (blow ? KeepsAim : KeepsView);
  a.turnedT += dt;
  if (a.heads == Vec2() || (!skids && (blow || a.turnedT > KeepsFor) && std::abs(off(a.heads, dir)) > reaches)) {
    if (a.heads != Vec2()) fx.Dust(a.at, 4, 1.2f), a.turnedT = 0;
    a.heads = Art::FromSide(dir, true) ? Vec2{dir.x < 0 ? -1.f : 1.f, 0} : dir.y < 0 ? Down : Up;
    if (a.looks == Vec2()) a.looks = a.heads;
  }
  float left = off(a.looks, a.heads);
  if (std::abs(left) > 179) left = (dir.y > 0) == (a.looks.x > 0) ? 180 : -180;  // by way of whom it looks at
  const float step = (blow ? BeastWheelSpeed : BeastTurnSpeed) * dt;
  a.looks = std::abs(left) <= step ? a.heads : Direction(Angle(a.looks) + (left < 0 ? -step : step));
  if (std::abs(dir.x) > 0.35f * std::abs(dir.y)) {  // to whose side it leans, coming or going
    if (a.looks.x == 0 && a.body.flipX != (dir.x < 0)) a.swapT = SwapTime;
    a.body.flipX = dir.x < 0;
  }
}

void WorldView::BeastBreathes(const Actor& a, const Enemy& e, float dt) {
  const bool hidden = a.looks.y > 0.8f || e.def->jaws || !a.body.sprite;
  if (hidden || !Often(e.telegraph ? BreathsAngry : BreathsCalm, dt)) return;
  const Vec2 out = Normalized(a.looks) * (e.telegraph ? 1.6f : 0.8f) + Up * 0.2f;
  fx.Puff(a.at + SnoutOf(a).at, "fx_smoke", {1, 0.98f, 0.94f, 0.6f}, 0.5f, out, 0.5f, 1.1f, a.body.order + 2);
}

// Its charge throws dust at whoever it runs past. He himself stays where he is: a player has to see that.
void WorldView::BeastPasses(const Enemy& e, Vec2 way, float dt) {
  const Vec2 to = w->player.pos - e.pos;
  if (Length(to) > e.r + PassesAt || !Often(Gusts, dt)) return;
  const Vec2 aside = Vec2{-way.y, way.x} * (way.x * to.y < way.y * to.x ? -1.f : 1.f);
  fx.Dust(w->player.pos, 4, 2.4f, (aside + way * 0.6f) * 1.5f);
}

// At each bound both its hind feet throw up the ground behind it.
void WorldView::BeastLands(const Actor& a, const Enemy& e) {
  const float aside = a.body.flipX ? 0.7f : -0.7f;
  const Vec2 hind = Art::FromSide(a.looks, true) ? Vec2{-1.1f * a.looks.x, -0.1f}
                    : a.looks.y < 0              ? Vec2{aside, 0.5f}
                                                 : Vec2{aside, -0.7f};
  for (const float side : {-0.2f, 0.2f}) {  // close together, or one would look through it
    fx.Dust(e.pos + hind + Vec2{-a.charged.y, a.charged.x} * side, 10, 2, a.charged * -0.6f);
  }
}

// Its hooves plough on through the dust.
void WorldView::BeastSkids(Actor& a, const Enemy& e, float dt) {
  a.skidT = e.telegraph ? 0 : std::max(0.f, a.skidT - dt);
  if (a.skidT > 0 && Often(SkidDust, dt))
    fx.Dust(e.pos + Vec2{a.charged.x * 0.7f, -0.25f} + Disc() * 0.4f, 2, 2.4f, a.charged * 2);
}

// Before a charge it crouches and paws the ground; before a blow it also draws back, and follows through after it.
int WorldView::BeastStrikes(const Actor& a, const Enemy& e, int frame, Art::Gait& gait) {
  constexpr float down = 0.08f, draws = 0.2f, drawn = 0.27f, pawsASecond = 11;
  if (e.air > 0.2f) {
    gait = Art::Gait::Drops;
    return 0;
  }
  if (e.telegraph || (a.lean > 0 && !e.aimHeld)) {
    gait = Art::Gait::Attacks;
    if (!e.telegraph) return a.lean > 0.4f ? Art::Strikes : Art::Follows;
    if (a.castT < down) return Art::Crouches;
    if (e.teleLine || a.castT < draws) return Art::Paws + (int((a.castT - down) * pawsASecond) & 3);
    return a.castT < drawn ? Art::DrawsBack : Art::Drawn;
  }
  if (a.skidT > 0 && gait != Art::Gait::Charges) {  // braced against its own weight
    gait = Art::Gait::Attacks;
    return Art::Follows;
  }
  return frame;
}

// What it shows on its way from one view to the next; nothing while it looks along one of them.
const Sprite* WorldView::BeastBetween(const Actor& a, const Enemy& e, Vec2 dir) {
  constexpr float leaves = 20, comes = 68, passes = 76;  // degrees from its side
  if (!e.def->boss) return a.swapT > 0 ? Art::Turning(e.def->sprite, dir, false) : nullptr;
  if (a.swapT > 0) return Art::Turning(e.def->sprite, dir, true);
  if (a.whirlT <= 0 && a.looks == a.heads) return nullptr;
  const float steep = std::atan2(std::abs(dir.y), std::abs(dir.x)) * Rad2Deg;
  const bool over = steep > passes && (a.whirlT > 0 || a.heads.y == 0);
  return over || (steep > leaves && steep < comes) ? Art::Turning(e.def->sprite, dir, over) : nullptr;
}

void WorldView::BeastBody(Actor& a, const Enemy& e, Vec2 dir, int step, Art::Gait moves) {
  const EnemyDef& def = *e.def;
  const bool leaps = e.state == Enemy::Rush && (def.boss || a.lean != 0);  // off the ground, and on at a run
  const bool attacks = leaps || (def.flying && e.state == Enemy::Attack);
  Art::Gait gait = e.telegraph || attacks ? Art::Gait::Attacks : moves;
  int frame = gait == Art::Gait::Attacks ? attacks
              : gait != Art::Gait::Rests ? step
                                         : Beat(time, def.boss ? 3.5 : 2, e.id);
  if (def.boss) frame = BeastStrikes(a, e, frame, gait);
  if (a.whirlT > 0) dir = Direction(Angle(a.looks) - 360 * (1 - a.whirlT / WhirlTime));
  bool flip = a.body.flipX;
  a.body.sprite = Art::Beast(def.sprite, dir, gait, frame, flip);
  if (const Sprite* turns = BeastBetween(a, e, dir)) {
    a.body.sprite = turns;
    if (dir.x != 0) flip = dir.x < 0;
  }
  a.body.flipX = flip;
}

void WorldView::EnemyBody(Actor& a, const Enemy& e, Vec2 dir, float pace, float dt) {
  const EnemyDef& def = *e.def;
  const float size = float(def.scale);
  const bool beast = def.animal;
  float speed = 0;
  const Vec2 went = a.fresh ? Vec2{} : e.pos - a.lastPos;
  const int cycle = beast ? 12 : 8;
  if (a.fresh) a.walkT = float(5 * e.id % cycle);  // who comes together doesn't march in step
  const bool moving = Moving(a, e.pos, dt, speed);
  const bool runs = moving || def.flying || def.slithers || (a.singed && !Stands());  // nobody keeps still in flames
  if (runs && !beast && !def.boss) {
    // As fast as the ground goes by; whoever is quicker than his legs takes longer steps.
    const float steps = std::min(8.f, 21 / def.speed);
    const float way = speed > 0 && Art::StrideOf(dir, went).backwards ? -1 : 1;
    a.walkT = std::fmod(a.walkT + 8 + way * std::min(0.5f, steps * speed * std::max(dt, 1 / 60.f)), 8.f);
  } else if (runs) {
    const float rate = !beast ? 16
                       : def.flying
                           ? float(def.wingBeat)
                           : Clamp(std::max(speed, 0.6f * def.speed) * 3.6f + 11, 14.f, def.boss ? 28.f : 36.f);
    a.walkT += rate * pace * dt;
  }
  if (beast && def.boss && e.telegraph && a.castT > 0.1f && Often(12, dt)) {
    fx.Dust(e.pos + dir * 0.8f + Disc() * 0.3f, 1, 1.1f, dir * -1.6f);  // that it scrapes up
  }
  const int step = int(a.walkT) % cycle;
  a.hurtT = e.flash > 0 ? a.hurtT + dt : 0;
  a.castT = e.telegraph ? a.castT + dt : 0;

  a.body.flipX = beast && a.body.flipX;
  if (beast) {
    a.swapT = std::max(0.f, a.swapT - dt);
    dir = BeastHeads(a, e, dir, went, dt);
    if (def.boss) {
      BeastTurns(a, e, dir, dt);
    } else if (a.looks == Vec2() || Art::FromSide(dir) == Art::FromSide(a.looks) || Clearly(dir)) {
      if (a.looks != Vec2() && Art::FromSide(dir) != Art::FromSide(a.looks)) a.swapT = SwapTime;
      a.looks = dir;
    }
    const bool charges = def.boss && (e.aimHeld || speed > ChargeSpeed);
    if (def.boss && speed > ChargeSpeed && !a.fresh) {
      BeastPasses(e, Normalized(went), dt);
      a.charged = Normalized(went);
      a.skidT = SkidTime;
    } else if (def.boss) {
      BeastSkids(a, e, dt);
    }
    if (def.boss) BeastBreathes(a, e, dt);
    BeastBody(a, e, a.looks, step, !runs ? Art::Gait::Rests : charges ? Art::Gait::Charges : Art::Gait::Runs);
  } else {
    int frame = Art::Stand;
    if (e.flash > 0 && !def.boss) {  // bosses keep their pose whatever happens: their arms are drawn for each move
      frame = a.hurtT < 0.09f ? Art::Hurt : Art::Hurt2;
    } else if (a.recoil > (runs ? Jolted : 0) && !def.boss) {  // whoever walks walks on
      frame = a.recoil > Jolted ? Art::Fire : Art::Fire2;
    } else if (e.telegraph && !def.boss) {
      frame = Art::Aim;
    } else if (a.landT > 0 && !def.boss) {
      frame = Art::Hurt2;  // knees bent, arms out
    } else if (runs) {
      frame = step;
    } else {
      frame = Art::Rest((def.boss ? 2.2 : 2.8) * time + 3.7 * e.id);
      if (frame == Art::Stand && !def.boss) frame = Art::Ready;
    }
    a.rise = def.boss ? 0 : Art::Rise(frame) * size;
    a.body.sprite = Art::Actor(def.sprite, dir, frame);
    float cast = 0;
    if (def.boss && BossArms::Casting(e, a.castT, cast)) {
      if (const Sprite* sprite = Art::CharCast(Name(def), dir, cast)) a.body.sprite = sprite;
    }
  }

  // Back for a blow, then all of him goes into it; a shot throws him back.
  const bool comes = e.telegraph && !beast && a.warned > 0 && a.castT > a.warned - LeansIn;
  a.lean = comes         ? std::min(-0.01f, a.lean + dt / LeansIn)
           : e.telegraph ? std::max(-1.f, a.lean - 7 * dt)
           : a.lean < 0  ? 1
                         : std::max(0.f, a.lean - (beast && def.boss ? 4 : 6) * dt);
  a.lift = {e.alert > 0 ? 0.03f * Wave(time, 60) : 0, (def.flying ? 0.9f + 0.1f * Wave(time, 3, e.id) : 0) + e.air};
  if (def.boss && !beast && a.moveT > 0) {
    const float steps = a.walkT / 8 * 2 * Pi;
    a.lift = a.lift + Vec2{SwaysWide * std::sin(steps), -DipsDeep * std::abs(std::cos(steps))};
  }
  a.singed = def.boss && InFlames(e);
  if (a.singed && std::fmod(time, HopsEvery) < HopTime) a.lift.y += HopsHigh;
  a.body.scale = {size, size};
  a.body.angle = 0;
  const float struck = def.boss && e.flash > 0 ? Clamp01(1 - a.hurtT / 0.09f) : 0;  // the others have a pose for it
  if (!w->run.town)
    a.lift = a.lift +
             dir * (size * ((a.lean < 0 && !beast ? LeansBack : 0.06f) * a.lean - 0.05f * a.recoil - 0.03f * struck));
  a.lift = a.lift + a.shoved;
  a.shoved = a.shoved * std::max(0.f, 1 - Recovers * dt);
  if (beast) a.body.scale = Vec2{1 - 0.05f * a.lean, 1 + 0.06f * a.lean} * size;
  if (beast && def.boss && a.turnedT < TurnsWeight) a.body.scale = Vec2{1.03f, 0.94f} * size;
  if (a.landT > 0) {
    const float k = a.landT / LandTime;
    if (def.boss || beast) a.body.scale = Vec2{1 + 0.08f * k, 1 - 0.14f * k} * size;
    a.landT -= dt;
  }
  if (w->boss == &e && w->introT > 0) {
    BossEnters(a, e);
  } else if (const float calls = BossArms::Calling(*w, e); calls >= 0) {
    BossCalls(a, e, beast ? a.looks : dir, calls);
  }
  if (e.tripT > 0) {
    const float k = Clamp01((2 - e.tripT) / 0.14f) * Clamp01(e.tripT / 0.18f), side = dir.x < 0 ? 1 : -1;
    if (!beast && Art::DeathCount(Name(def))) {  // down as if shot, and up the same way
      a.body.sprite = Art::CharDeath(Name(def), dir, RoundEven(k * float(Art::DeathCount(Name(def)) - 1)));
      a.lift = {};
    } else {
      a.body.angle = side * k * 84;
      a.lift = {0.45f * side * k, 0.22f * k};
    }
  }

  const bool steps = moving && !def.flying && step != a.lastStep && step % (cycle / 2) == 0;
  if (beast && def.boss && speed > ChargeSpeed) {
    if (step != a.lastStep && step == HindLands) BeastLands(a, e);
  } else if (steps && def.boss) {
    fx.Dust(e.pos, 2, 1);
  }
  if (steps && !def.boss && speed > 5) fx.Dust(e.pos, 1, 0.5f);
  if (steps && def.boss && e.phase == 2 && Chance(0.3f)) fx.Blood(e.pos + Disc() * 0.3f);  // he is nearly done
  a.lastStep = step;
  if (speed > 7) {
    a.ghostT -= dt;
    if (a.ghostT <= 0) {
      a.ghostT = 0.05f;
      fx.Ghost(Body(a), {0.96f, 0.88f, 0.74f, def.boss ? 0.15f : 0.3f}, 0.2f);  // red would lie there like blood
    }
  }
}

void WorldView::EnemyWeapon(Actor& a, const Enemy& e, const Ally* ally, Vec2 dir) {
  const EnemyDef& def = *e.def;
  a.extra.on = false;
  std::string key;
  if (ally) {
    if (ally->gun && !ally->melee) key = ally->gun->Sprite();
  } else if (!Cowering(e) && !(def.boss && def.sprite == def.skin)) {
    key = RowOf(def.brain).gun;
  }
  a.armed = key.starts_with("wp_");
  if (key.empty()) return;
  const float size = float(def.scale), side = dir.x < 0 ? -1 : 1;
  const std::string_view state = a.recoil > 0.5f ? "fire" : std::abs(dir.y) > 0.82f ? "top" : "";
  const bool behind = HeldBehind(dir) && !a.armed;
  Show(a.extra, Art::Gun(key, state), a.at + a.shoved + Up * a.rise + GripAt(dir, 0.12f * a.recoil) * size,
       a.body.order + (behind ? -3 : 1));
  a.extra.angle = Angle(dir) + side * (18 * KicksUp(a.recoil) - (a.armed ? Lowered * (1 - a.gunUp) : 0));
  a.extra.scale = {size, size};
  a.extra.flipY = side < 0;
  if (e.tripT > 0) {  // beside him, until he is up again
    a.extra.pos = a.at + Vec2{0.5f * side, 0.05f} * size;
    a.extra.angle = side < 0 ? 180 : 0;
    return;
  }
  if (a.recoil > 0 && a.armed && a.extra.sprite) FiresFrom(e.id, {TipOf(a.extra), TipOf(a.extra)});
  const Sprite* fist = ally || !a.extra.sprite ? nullptr : Art::Fist(Name(def));
  if (!fist) return;
  // Both hands on what is long.
  const Vec2 along = Direction(a.extra.angle) * size;
  SpriteItem grasp = a.body;
  grasp.sprite = fist;
  grasp.order = a.extra.order + 1;
  for (const float at : {-0.12f, 0.16f}) {
    grasp.pos = a.extra.pos + along * at;
    scene->Draw(grasp);
    if (a.extra.sprite->w < LongGun) break;
  }
}

// Dashes run towards whoever is aimed at, faint at first and full just before the shot. A warning that ends in the open
// says so: exactly there does the danger end.
void WorldView::DrawAim(Vec2 from, Vec2 end, const Aim& aim) {
  constexpr float gap = 0.56f, speed = 2.8f, faint = 0.65f, pixel = 1 / 32.f;
  const Vec2 ahead = Normalized(end - from);
  const float length = Dist(from, end), strength = std::lerp(faint, 1.f, aim.passed);
  // Around the rider they are faint, and none touches his bar. Who aims from close by keeps some of his line.
  constexpr float clear = 1.5f, outline = 0.95f, veiled = 0.38f, barBelow = 0.25f;
  const Vec2 rider = Torso(w->player);
  const float off = Clamp(0.5f * Dist(from, rider), outline, clear);
  // They shine through what stands over the line.
  const Engine::Rect along{std::min(from.x, end.x), std::min(from.y, end.y), std::abs(end.x - from.x),
                           std::abs(end.y - from.y)};
  std::vector<const Actor*> over;
  for (const Prop* p : w->props) {
    const auto it = actors.find(p->id);
    if (it == actors.end() || !it->second->body.on || !it->second->body.sprite) continue;
    const Actor& thing = *it->second;
    if (thing.body.order > GroundFx + 2 && along.Touches(Shape(Body(thing)))) over.push_back(&thing);
  }
  const auto draw = [&](Signs::Mark mark, float at, float alpha) {
    const Vec2 place = from + ahead * at;
    const Vec2 bar = place - w->player.pos - Down * barBelow;
    if (std::abs(bar.x) < 0.7f && std::abs(bar.y) < 0.25f) return;
    SpriteItem item;
    Show(item, Signs::Pointing(mark, ahead), {std::round(place.x / pixel) * pixel, std::round(place.y / pixel) * pixel},
         GroundFx + 2);  // nobody has it over his face
    item.color.a = Dist(place, rider) < off ? veiled * alpha : alpha;
    item.burns = true;
    scene->Draw(item);
    for (const Actor* thing : over) {
      if (!Shape(Body(*thing)).Contains(place)) continue;
      item.order = thing->body.order + 1;
      item.color.a = veiled * alpha;
      scene->Draw(item);
      break;
    }
  };
  const float last = length - (aim.ends ? 0.5f : 0.1f);
  for (float at = float(std::fmod(speed * time, gap)); at < last; at += gap) {
    draw(aim.boss ? Signs::Mark::Bolt : Signs::Mark::Dash, at, strength * std::lerp(1.f, aim.fades, at / length));
  }
  if (aim.ends) draw(Signs::Mark::Tip, length, std::max(strength, 0.85f));
}

void WorldView::EnemyLines(Actor& a, const Enemy& e, Vec2 dir) {
  a.line.on = false;
  a.line.order = LineOrder;
  const Vec2 from = Torso(e);
  const bool aims = e.def->boss ? e.teleLine : RowOf(e.def->brain).sightLine;
  if (e.telegraph && aims) {
    const Vec2 ahead = Normalized(dir);
    BossArms::Warning line{from + ahead * 0.8f, from, BossArms::SightLine};
    if (e.def->boss) {
      line = bossArms.Warns(e, ahead);
      if (e.def->animal && a.body.sprite) line.from = a.at + SnoutOf(a).at;
    } else if (const Sprite* gun = a.extra.on ? a.extra.sprite : nullptr) {
      line.from = a.extra.pos + ahead * ((gun->visible.Right() - gun->pivot.x) / gun->perUnit * a.extra.scale.x);
    }
    const Vec2 end = w->SightEnd(line.path, ahead, line.reach, false);
    const float length = Dist(line.path, end);
    DrawAim(line.from, end,
            {.boss = e.def->boss,
             .ends = e.teleReach > 0 && length > line.reach - 0.1f,
             .passed = a.warned > 0 ? Clamp01(a.castT / a.warned) : 1,
             .fades = Clamp01(1 - length / BossArms::SightLine)});
  } else if (e.ropeT > 0 || e.ropeHold > 0) {
    const float out = e.ropeT > 0 ? Clamp01(1 - e.ropeT / std::max(e.ropeDur, 0.01f)) : 1;
    constexpr Color rope{0.86f, 0.66f, 0.4f, 1};
    Line(a, Torso(w->player), Lerp(Torso(w->player), from, out), 0.07f, rope, rope);
  } else if (e.reelT > 0) {
    constexpr Color cord{0.9f, 0.85f, 0.7f, 0.9f};
    Line(a, Torso(w->player), from, 0.04f, cord, cord);
  }
}

// Light from the upper left catches his outline: black clothes would be lost on dark ground. Among the rubble of the
// mine it is stronger and catches both of his sides, as it does where he stands before somebody else: two in black
// would be one.
void WorldView::DrawRim(SpriteItem body, int order, float before, bool boss) {
  constexpr float pixel = 1 / 32.f;
  const Vec2 at = body.pos;
  const bool mine = w->CurBiome().biome == Biome::Mine;
  if (boss) body.color.a *= 0.5f;  // large enough to be seen: a bright rim would make a sticker of him
  body.pos = at + Vec2{-pixel, pixel};
  body.order = order;
  body.flash = 1, body.flashColor = Cool;
  const float upper = lights.Dark() ? 1 : before, lower = mine ? 1 : before, shown = body.color.a;
  body.color = {1, 1, 1, 0.9f * upper * shown};
  scene->Draw(body);
  if (lower <= 0) return;
  body.pos = at + Vec2{pixel, 0};
  body.color.a = 0.54f * lower * shown;
  scene->Draw(body);
}

// A fire beside him lights that side.
void WorldView::WarmRim(SpriteItem body, int order, Vec2 fire) {
  constexpr float pixel = 1 / 32.f;
  body.pos += Vec2{fire.x < 0 ? -pixel : pixel, fire.y > std::abs(fire.x) ? pixel : 0};
  body.order = order;
  body.flash = 1, body.flashColor = {1, 0.62f, 0.2f, 1};
  body.color = {1, 1, 1, body.color.a};
  body.burns = true;
  scene->Draw(body);
}

void WorldView::SyncEnemy(const Enemy& e, float dt, const Ally* ally) {
  Actor& a = Get(e.id);
  const EnemyDef& def = *e.def;
  const bool boss = def.boss;
  Vec2 dir = ally ? Facing(e) : bossArms.Facing(e, Facing(e));
  const Vec2 aims = dir;
  if (!def.animal && !ally) {  // he turns by way of the views between
    const float turned = a.looks == Vec2() ? Angle(dir) : Angle(a.looks),
                left = std::remainder(Angle(dir) - turned, 360.f);
    dir = a.looks = Direction(turned + Clamp(left, -TurnSpeed * dt, TurnSpeed * dt));
  }
  a.at = e.pos + a.apart;
  if (EnemyArrives(a, e, dir, dt)) return;
  a.body.on = true;
  if (w->boss == &e && w->introT <= 0) {
    introStomp = false;
    introStep = -1;
  }
  if (a.wasSpawning) {
    a.wasSpawning = a.glow.on = false;
    fx.Dust(e.pos, boss ? 12 : 5, boss ? 2.2f : 1.1f);
    if (e.transT <= 0 && !(boss && e.state == Move::Submerge)) {
      fx.DustRing(e.pos, boss ? 2 : 1);
    }
    if (boss) {
      feel.Shake(0.5f);
      Snd::Play("HitThud", 1, 0.5f);
    }
  }
  EnemyBody(a, e, dir, ally ? 1 : w->enemyTimeScale * e.Pace(), dt);
  if (e.telegraph) hud.Threat(e.pos, 0.35f);

  a.tag.on = false;
  if (def.hunter && e.hp > 0 && a.body.sprite) {
    Show(a.tag, Art::TryGet("ui_skull"), {a.at.x, Top(a) + 0.5f + 0.05f * Wave(time, 4, e.id)}, BarOrder + 2);
    a.tag.scale = {1, 1};
    a.tag.color = {};
  }
  ItemPose(a, e, dt);
  if (!ally) HealthBar(a, boss || e.hp <= 0 ? -1 : e.Hurt(), HealthColor(e.Hurt()));
  EnemyStates(a, e, dt);

  Color suffers;
  if (e.poison > 0) suffers = suffers * Color{0.62f, 1, 0.5f, 1};
  if (e.stun > 0) suffers = suffers * Color{0.7f, 0.7f, 0.85f, 1};
  if (e.brand > 0) suffers = suffers * Color{1, 0.78f, 0.62f, 1};
  if (e.burn > 0) suffers = suffers * Color{1.06f, 0.93f, 0.8f, 1};
  if (boss) suffers = Mix({}, suffers, 0.5f);  // skin, hair and hat stay apart
  const Color c = Art::C(def.tint) * lights.OnFigures(e.pos) * suffers;
  a.body.color = c;
  a.body.halfLit = boss;
  a.body.order = Order(a.at.y, 0);
  Shadow(a, a.at, boss ? 1.6f : 1.1f, a.lift.y);
  a.lies = def.jaws && a.lift.y < 0.1f ? 0.13f * float(def.scale) : 0;
  if (boss && def.animal && a.body.sprite) {  // under the whole length of it
    constexpr float drawn = 3;
    a.shadow.sprite = Art::Get("fx_shadow_long");
    a.shadow.scale = {a.body.sprite->visible.w / a.body.sprite->perUnit * a.body.scale.x / drawn, 1};
    if (a.lift.y < 0.1f) {  // darker right under its belly; what lies there along the view darkens all of its length
      SpriteItem tight = a.shadow;
      tight.scale = {0.85f * a.shadow.scale.x, 0.75f};
      if (def.jaws && !Art::FromSide(a.looks, true)) {
        const Engine::Rect lies = Shape(Body(a));
        tight.pos = {lies.x + lies.w / 2 + 0.08f, lies.y + lies.h / 2 - 0.08f};
        tight.scale = {1.1f * a.shadow.scale.x, 1.2f * lies.h};
      }
      tight.order++;
      scene->Draw(tight);
    }
  }
  if (BossArms::Human(e) && a.lift.y < 0.1f && e.tripT <= 0) {  // right under his soles, twice as dark
    SpriteItem tight = a.shadow;
    tight.pos = e.pos + Down * 0.15f;
    tight.scale = Vec2{0.58f, 0.42f} * float(def.scale);
    tight.order++;
    for (int i = 0; i < 2; i++) scene->Draw(tight);
  }

  // Whoever takes aim starts, too: then both begin at once.
  const bool struck = e.flash > 0 && a.hurtT < StruckTime && (!e.telegraph || a.castT > a.hurtT);
  if (e.transT > 0) {
    a.body.color = c * Color{1, 0.95f, 0.7f, 1};
    SetFlash(a, 0.2f + 0.14f * Wave(time, 8), {1, 0.8f, 0.3f, 1});
  } else {  // who is about to strike keeps his colours: a red edge warns
    const float off = boss && def.animal ? GreatOffGround : OffGround;
    SetFlash(a, -off, ground.floor);
    if (def.animal) a.dye = {-off * ground.floor.r, -off * ground.floor.g, -off * ground.floor.b};
  }
  if (a.body.flash < 0 && !boss && !def.animal && !ally) {
    const Color own = Dyes[size_t(e.id) % Dyes.size()], dye = own * c, &floor = ground.floor;
    a.dye = {own.r - OffGround * floor.r, own.g - OffGround * floor.g, own.b - OffGround * floor.b};
    Color& off = a.body.flashColor;
    off = {off.r + dye.r / a.body.flash, off.g + dye.g / a.body.flash, off.b + dye.b / a.body.flash, 1};
  }
  if (struck && e.transT <= 0) {
    const Color& was = a.body.color;
    a.body.color = {was.r * Dazzles, was.g * Dazzles, was.b * Dazzles, was.a};
    Color& off = a.body.flashColor;
    const float up = Lit / a.body.flash;
    off = {off.r * Dazzles + up * StruckLight.r, off.g * Dazzles + up * StruckLight.g,
           off.b * Dazzles + up * StruckLight.b, 1};
    a.body.burns = true;  // or white would take the colour of the lamps
  }
  a.recoil = std::max(0.f, a.recoil - (boss ? 7.f : 5.f) * dt);
  a.gunUp = a.recoil > 0 ? 1 : Clamp01(a.gunUp + (e.telegraph ? GunUp : -GunDown) * dt);
  const bool warns = e.telegraph && e.transT <= 0, burns = e.burn > 0 || a.singed;
  const Color edge = warns                               ? Color{1, 0.2f, 0.1f, 0.75f + 0.25f * Wave(time, 24)}
                     : burns || (boss && !lights.Dark()) ? BossEdge
                                                         : Color{1, 1, 1, 0};
  const BossArms::Body body{Body(a), a.walkT, a.moveT, a.castT, edge};
  const BossArms::Drawn arms = ally ? BossArms::Drawn::Nothing : bossArms.Draw(*scene, *w, e, dir, body, time);
  if (const auto barrels = bossArms.Barrels(e); barrels && a.recoil > 0) FiresFrom(e.id, *barrels);
  if (arms == BossArms::Drawn::Nothing) {
    EnemyWeapon(a, e, ally, dir);
  } else {
    a.extra.on = false;
  }
  if (arms == BossArms::Drawn::Arms) {
    const BossArms::Stance stance = bossArms.StanceOf(e);
    const int frame = stance == BossArms::Stance::DrawsBack  ? Art::Aim
                      : stance == BossArms::Stance::Strikes  ? Art::Fire
                      : a.moveT > 0 || a.singed              ? int(a.walkT) & 7
                      : Beat(time, BreathsASecond, e.id) & 1 ? Art::Idle
                                                             : Art::Stand;
    const Sprite* bare = Art::Char(std::string(Name(def)) + "_BARE", dir, frame);
    if (bare) a.body.sprite = bare;
  }
  const int behind = a.body.order + (boss ? BossArms::EdgeOrder : -1);
  if (edge.a > 0) {
    DrawEdge(*scene, Body(a), edge, behind);
  } else if (lights.Dark()) {
    DrawRim(Body(a), behind, a.before, boss);
  } else if (a.before > 0) {
    DrawEdge(*scene, Body(a), Gap.Fade(a.before), behind);
  }
  const Vec2 fire = lights.FireBeside(e.pos);
  if (edge.a <= 0 && LengthSq(fire) > 1) WarmRim(Body(a), behind, fire);
  EnemyLines(a, e, aims);
  if (burns) BurnBody(a, e, behind - 1, dt);
}

void WorldView::SyncAlly(const Ally& al, float dt) {
  if (al.mounted) {
    Actor& a = Get(al.id);
    a.at = al.pos + Down * 0.4f;
    KeepLane(a, true);
    a.lift = {};
    const Art::Frames* own = Art::SeqOpt("horse_ride_" + std::string(Name(*al.def)), Art::GallopFrames);
    const Art::Frames& gallop = own ? *own : Art::Seq("horse_ride", Art::GallopFrames);
    a.body.sprite = gallop[size_t(Art::Gallop(w->time + 0.07 * al.id, 30))];
    a.body.flipX = al.facing < 0;
    a.body.color = {};
    a.body.order = Order(a.at.y, 0);
    a.extra.on = a.bar.on = a.barFill.on = a.glow.on = a.line.on = false;
    Shadow(a, a.at, 2.2f, 0);
    a.emitT -= dt;
    if (a.emitT <= 0 && LengthSq(al.vel) > 1) {
      a.emitT = 0.04f;
      fx.Dust(a.at - Vec2{0.6f * al.facing, 0}, 1, 1.2f, {-2 * al.facing, 0});
    }
    return;
  }
  SyncEnemy(al, dt, &al);
  Actor& a = Get(al.id);
  a.label.on = false;
  const std::string_view sprite = al.def->sprite;
  if (al.down) {
    if (sprite.starts_with("CH:") && Art::DeathCount(sprite.substr(3))) {
      a.body.sprite = Art::CharDeath(sprite.substr(3), {al.facing, 0}, 99);
    }
    a.body.color = {0.82f, 0.8f, 0.78f, 1};
    a.extra.on = a.bar.on = a.barFill.on = a.glow.on = a.line.on = false;
    return;
  }
  if (!a.body.on || !a.body.sprite) return;

  const float ring = std::max(1.f, al.r / 0.3f) * (1.25f + 0.08f * Wave(time, 4, al.id));
  Show(a.glow, Art::Get("fx_ring"), al.pos, GroundFx);
  a.glow.scale = {ring, 0.6f * ring};
  a.glow.color = al.ghost                     ? Color{0.7f, 0.9f, 1, 0.55f}
                 : al.kind == AllyKind::Beast ? Color{0.6f, 1, 0.5f, 0.55f}
                                              : Color{1, 0.85f, 0.4f, 0.6f};

  const float fraction = al.mortal                     ? al.Hurt()
                         : al.kind == AllyKind::Deputy ? al.life / 10
                         : al.ghost                    ? al.life / 5
                                                       : -1;
  HealthBar(a, fraction, al.mortal ? Color{0.45f, 0.7f, 1, 1} : Color{1, 0.82f, 0.35f, 1});
  if (!al.title.empty() && !al.ghost) {
    a.label.on = true;
    a.label.text = Words::Translated(al.title);
    a.label.font = Art::Title();
    a.label.charSize = 0.068f;
    a.label.color = {1, 0.9f, 0.62f, 1};
    a.label.pos = {al.pos.x, Top(a) + (a.bar.on ? 0.4f : 0.24f)};
    a.label.order = WordsOrder - 2;
    nameTagged.push_back(&a);
  }
  if (!al.ghost) return;
  a.body.color = {0.72f, 0.9f, 1, 0.5f + 0.1f * Wave(time, 5, al.id)};
  a.extra.color = {0.72f, 0.9f, 1, 0.55f};
  a.shadow.on = false;
  SetFlash(a, 0.45f, {0.8f, 0.95f, 1, 1});
  if (Often(7, dt)) {
    fx.Puff(al.pos + Vec2{Random(-0.3f, 0.3f), Random(0.2f, 1.2f)}, "px", {0.75f, 0.92f, 1, 0.8f}, 0.7f, Up * 0.8f,
            0.8f, 0.2f, Order(al.pos.y, 3));
  }
}

void WorldView::SyncBouncer(const Bouncer& b, float dt) {
  Actor& a = Get(b.id);
  a.body.shaded = false;
  a.ghostT -= dt;
  const bool trail = a.ghostT <= 0;
  if (b.kind == Bouncer::Wolf) {
    const Art::Frames* run = Art::SeqOpt("an_wolf_side_run", 12);
    a.at = b.pos + Down * 0.5f;
    a.body.sprite = run ? (*run)[size_t(int(34 * b.spin) % 12)] : Art::Get("an_wolf_1");
    a.body.flipX = b.vel.x < 0;
    a.body.order = Order(a.at.y, 0);
    Shadow(a, a.at, 1.1f, 0);
    if (!trail) return;
    a.ghostT = 0.045f;
    fx.Ghost(Body(a), {0.8f, 0.85f, 1, 0.4f}, 0.18f);
    fx.Dust(a.at, 1, 0.6f, b.vel * -0.05f);
    return;
  }
  const bool badge = b.kind == Bouncer::Badge;
  a.at = b.pos;
  const Sprite* sprite = Art::TryGet(badge ? "rl_star_chief" : "rl_hat_sombrero");
  a.body.sprite = sprite ? sprite : Art::Get("fx_glint");
  a.body.angle = badge ? std::fmod(-1300 * b.spin, 360.f) : 16 * std::sin(30 * b.spin);
  a.body.scale = badge ? Vec2{1.25f, 1.25f} : Vec2{1.7f * (0.86f + 0.14f * std::abs(std::cos(22 * b.spin))), 1.7f};
  a.body.order = Above;
  Shadow(a, b.pos + Down * 0.7f, 0.7f, 0.7f);
  if (trail) {
    a.ghostT = 0.03f;
    fx.Ghost(Body(a), badge ? Color{0.75f, 0.85f, 1, 0.5f} : Color{1, 0.85f, 0.5f, 0.4f}, 0.16f);
    if (badge && Chance(0.5f)) fx.Puff(b.pos + Disc() * 0.2f, "fx_glint", {0.85f, 0.92f, 1, 1}, 0.3f, {}, 1, 1, Above);
  }
  a.emitT -= dt;
  if (a.emitT <= 0) {
    a.emitT = 0.16f;
    Snd::Play("KnifeSwish", 0.18f, badge ? 1.5f : 0.8f, 0.1f);
  }
}

}  // namespace Dravo::View
