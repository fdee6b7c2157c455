/*
 * Turns what the rules report of attacks into pictures, sounds, a shaking view and words on the
 * screen. The handlers mostly start effects through fx, whose New hands back the effect so that
 * its colours, speed and flags can still be set. Rings, landing marks, lanes and the cannon carry
 * the warning flag, and a new boss phase calls such warnings off. Recoil, ShowRing and
 * ShowAlertSign are shared by several handlers.
 */
#include "sim/enemies/BossDangers.h"
#include "sim/enemies/Bosses.h"
#include "sim/state/Enemy.h"
#include "sim/state/Events.h"
#include "sim/state/Player.h"
#include "view/base/Snd.h"
#include "view/world/EnemyFigure.h"
#include "view/world/Feedback.h"
#include "view/world/Scenery.h"

// How enemies attack, what bosses do, and the rider's active items.
namespace Dravo::View {

// Whoever has just fired or thrown jerks back.
void Feedback::Recoil(int shooterId) {
  // The figure is looked up by id at each shot; if there is none, nothing jerks.
  if (EnemyFigure* foe = FindEnemy(shooterId)) foe->recoil = 1;
}

void Feedback::OnEnemyShot(const EnemyShotEvent& e) {
  Recoil(e.who);
  Effects::Fx& flash = MuzzleFlash(e.muzzle, e.dir, "pistol", 0.1f);
  // A shot by an ally harms nobody the rider must fear: it leaves before the red tint, the threat
  // on the screen and the scare to the scenery.
  if (e.ally) {
    Snd::Play("Gunshot", 0.26f, 1.15f, 0.08f);
    fx.Flash(e.muzzle, 2.2f, {1, 0.8f, 0.45f, 0.5f}, 0.07f);
    return;
  }
  flash.startColor = flash.endColor = {1, 0.7f, 0.6f, 1};
  hud.Threat(e.muzzle);
  Snd::Play("Shot_enemy", 0.32f, 1, 0.08f, 0.04f);
  scenery.Scare(e.muzzle);
  fx.Flash(e.muzzle, 2.4f, {1, 0.45f, 0.25f, 0.6f}, 0.07f);
}

// The ring keeps pace with what it warns of: a wave that runs out, or something that is about to land.
Effects::Fx& Feedback::ShowRing(Vec2 at, float seconds, int order, Vec2 width, Color first, Color last) {
  Effects::Fx& f = fx.New(at, Art::Get("fx_ring"), seconds, order);
  // Width holds the scale at the start and at the end, not two sides: a larger second value makes
  // the ring grow, a smaller one makes it close in.
  f.startScale = width.x, f.endScale = width.y;
  f.stretch = {1, 0.78f};
  f.startColor = first, f.endColor = last;
  f.warning = f.onEnemyTime = true;
  return f;
}

void Feedback::OnBossPhase(const BossPhaseEvent& e) {
  const Vec2 p = e.at;
  // This comes first, so that no mark of the last phase is left to announce a blow that will not
  // fall.
  fx.CancelWarnings();
  hud.Banner("PHASE " + PhaseNumeral(e.phase), e.title, {1, 0.82f, 0.4f, 1}, PhaseTime);
  hud.ScreenFlash({1, 0.9f, 0.6f, 0.7f}, 0.5f);
  feel.SlowMo(0.9f, 0.25f);
  feel.Shake(0.9f);
  feel.Focus(p, PhaseTime);
  fx.Play(p + Up * 0.8f, "fx_phase", {.frames = 8, .life = 0.7f, .order = TopFxOrder, .scale = 2});
  fx.Flash(p + Up, 8, {1, 0.85f, 0.4f, 0.6f}, 0.6f);
  fx.Dust(p, 12, 2.2f);
  Snd::Play("Boss_phase", 1, 1, 0);
  Snd::Play("HitThud", 1, 0.4f);
}

void Feedback::OnSlam(const SimEvent& e) {
  const Vec2 p = e.pos;
  fx.SlamRing(p, 2);
  fx.Dust(p, 8, 2);
  feel.Shake(0.5f);
  Snd::Play("HitThud", 1, 0.5f);
}

// Where something is about to land.
void Feedback::OnLandingMark(const LandingMarkEvent& e) {
  const Art::Frames& f = Art::Seq("fx_target", 4);
  // The four pictures run three times within the life of the mark, so it pulses faster the sooner
  // the thing lands: in 1.2 seconds each picture lasts 0.1. Below 0.3 seconds it would be too
  // short to notice.
  Effects::Fx& mark = fx.New(e.at, {f[0], f[1], f[2], f[3], f[0], f[1], f[2], f[3], f[0], f[1], f[2], f[3]},
                             std::max(0.3f, e.seconds), GroundFxOrder);
  mark.startScale = mark.endScale = 2;
  mark.startColor = mark.endColor = {1, 0.25f, 0.15f, 0.9f};
  mark.warning = mark.onEnemyTime = true;
}

// A red band where the shot will pass.
void Feedback::OnLane(const LaneEvent& e) {
  constexpr float length = 16, width = 1.1f;
  // The band is placed by its middle, hence half the length ahead: it begins at e.at and ends 16
  // further on. This needs e.dir to be of length one.
  Effects::Fx& f = fx.New(e.at + e.dir * (length / 2), Art::White(), std::max(0.3f, e.seconds), GroundFxOrder);
  f.item.angle = Angle(e.dir);
  f.stretch = {length, width};
  f.startColor = {1, 0.2f, 0.1f, 0.32f}, f.endColor = {1, 0.2f, 0.1f, 0.12f};
  f.warning = f.onEnemyTime = true;
  Snd::Play("HammerCock", 0.5f, 0.7f);
}

void Feedback::OnThrow(const ThrowEvent& e) {
  Snd::Play("KnifeSwish", 0.45f, 1.1f, 0.12f);
  // The rider's own throws cause no recoil; of these, a wolf adds a growl and dust.
  if (e.who != w->player.id) {
    Recoil(e.who);
  } else if (e.what == ThrowEvent::Wolf) {
    Snd::Play("Growl", 0.7f, 1.2f, 0.06f);
    fx.Dust(e.from, 4, 1);
  }
}

void Feedback::OnRockFall(const SimEvent& e) {
  const Vec2 p = e.pos;
  fx.New(p + Up * 0.2f, Art::Get("hz_rock"), 0.9f, Order(p.y, 0)).endColor = {1, 1, 1, 0};
  fx.Dust(p, 7, 1.6f);
  fx.Debris(p, "fx_chip", {0.55f, 0.5f, 0.46f, 1}, 8);
  feel.Shake(0.3f);
  Snd::Play("HitThud", 0.9f, 0.55f);
}

void Feedback::OnOrder(const OrderEvent& e) {
  ShowSpeech(LivingFighter(e.who), e.words, {.color = {1, 0.8f, 0.5f, 1}, .life = 1.3f});
  fx.Flash(e.at + Up * 0.5f, 5, {1, 0.7f, 0.3f, 0.5f}, 0.4f);
  Snd::Play("Cue", 0.6f, 1.1f);
}

// A sign over somebody who is about to strike, or has just seen the rider. It moves with him and replaces his last one.
void Feedback::ShowAlertSign(const Enemy* who, float life) {
  if (!who) return;
  // The old sign has to go before the new one is made, or the new one, which follows the same
  // enemy, would be removed too.
  fx.RemoveAlert(*who);
  Effects::Fx& sign = fx.New(AboveHead(*who) + Up * 0.45f, Art::Get("ui_alert"), life, WordsOrder);
  sign.alert = sign.onEnemyTime = true;
  sign.vel = Up * 0.2f;
  sign.Follow(who);
}

void Feedback::OnTelegraph(const TelegraphEvent& e) {
  const Vec2 p = e.torso;
  const Enemy* who = LivingFighter(e.who);
  Snd::Play("Alert", 0.4f, 1, 0.08f, 0.06f);
  ShowAlertSign(who, 0.45f);
  fx.Flash(p, 1.8f, {1, 0.2f, 0.1f, 0.5f}, 0.2f);
}

void Feedback::OnSpawn() {
  Snd::Play("Sand", 0.25f);
}

void Feedback::OnFire(const SimEvent& e) {
  const Vec2 p = e.pos;
  Snd::Play("Whoosh", 0.8f, 0.6f);
  fx.Flash(p, 6, {1, 0.6f, 0.2f, 0.8f}, 0.3f);
  fx.Debris(p, "fx_chip", {0.3f, 0.5f, 0.25f, 1}, 6);  // green splinters, as of a bottle, whatever has caught fire
}

void Feedback::OnBite(const BiteEvent& e) {
  const bool trap = e.what == BiteEvent::TrapShuts;
  Snd::Play(trap ? "KnifeHit" : "KnifeSwish", 0.6f, 0.9f);
  // Other bites end here with a mere swish; the spark and the shake belong to a trap that shuts.
  if (!trap) return;
  fx.Puff(e.at, "fx_spark", {}, {.life = 0.15f, .startScale = 2, .endScale = 2});
  feel.Shake(0.2f);
}

void Feedback::OnSwipe() {
  Snd::Play("Whoosh", 1, 0.5f);
  feel.Shake(0.3f);
}

void Feedback::OnRodeo(const RodeoEvent& e) {
  const Vec2 p = e.at, d = e.dir;
  // The dust tells the stages apart: it flies back as the charge sets off, ahead at the impact,
  // and to all sides when it ends.
  switch (e.what) {
    case RodeoEvent::SetsOff:
      for (int i = 0; i < 8; i++) fx.Dust(p + Disc() * 0.6f, 2, 1.2f, -d);
      Snd::Play("Roar", 0.8f, 0.7f);
      Snd::Play("Whoosh", 1, 0.6f);
      Snd::Play("HitThud", 0.7f, 0.6f);
      feel.Shake(0.5f);
      break;
    case RodeoEvent::Rams:
      for (int i = 0; i < 5; i++) fx.Dust(p + Disc() * 0.4f, 2, 1.1f, d * 2);
      Snd::Play("HitThud", 0.9f, 0.7f, 0.1f);
      Snd::Play("MeleeBonk", 0.5f, 0.7f, 0.1f);
      feel.Shake(0.35f);
      fx.Play(p + Up * 0.5f, "fx_slam", {.frames = 4, .life = 0.2f, .order = TopFxOrder, .scale = 2});
      break;
    case RodeoEvent::Ends:
      for (int i = 0; i < 6; i++) fx.Dust(p + Disc() * 0.5f, 2, 1.1f, Disc());
      Snd::Play("Whoosh", 0.6f, 0.8f);
      break;
  }
}

void Feedback::OnShout(const ShoutEvent& e) {
  ShowSpeech(LivingFighter(e.who), e.words, {.color = {1, 0.9f, 0.5f, 1}, .size = 1.3f, .life = 1.2f, .rise = 0.3f});
  Snd::Play("Cue", 0.8f);
}

void Feedback::OnAlert(const AlertEvent& e) {
  const Vec2 p = e.at;
  // The sign follows the length of the warning but stays for at least 0.6 seconds, so a brief one
  // can still be seen.
  ShowAlertSign(LivingFighter(e.who), std::max(0.6f, e.seconds));
  if (e.kind == AlertEvent::Fuse) {
    Snd::Play("Fuse", 0.7f, 1.3f, 0.1f);
    for (int i = 0; i < 5; i++) {
      fx.Puff(p + Up * 0.3f, "px", {1, 0.85f, 0.35f, 1},
              {.life = 0.3f, .vel = Disc() * 1.5f + Up, .startScale = 0.5f, .endScale = 0.15f, .order = TopFxOrder});
    }
  } else if (e.kind == AlertEvent::Growl) {
    Snd::Play("Growl", 0.7f, 0.7f, 0.1f);
  } else {
    Snd::Play("KnifeSwish", 0.55f, 1.6f, 0.1f);
    fx.Puff(p + Up * 0.1f, "fx_glint", {1, 1, 0.9f, 1}, {.life = 0.35f, .startScale = 1.5f, .order = TopFxOrder});
  }
}

// A wave that runs out along the ground.
void Feedback::OnShock(const ShockEvent& e) {
  // The time the wave needs from its first radius to its full reach, so that ring and harm arrive
  // together: 5 still to go at a speed of 10 take 0.5 seconds. The lower bounds keep a speed of
  // zero from dividing and a tiny reach from giving no life at all.
  const float seconds = std::max(0.1f, (e.reach - Shock::StartRadius) / std::max(0.1f, e.speed));
  // Reach is a radius and the scale a width, hence twice the reach. The second ring lies one order
  // below, ends half a unit narrower and fades to nothing, as a pale trail inside the first.
  ShowRing(e.middle, seconds, GroundFxOrder + 1, {1.2f, 2 * e.reach}, {1, 0.45f, 0.2f, 0.95f}, {1, 0.3f, 0.1f, 0.35f});
  ShowRing(e.middle, seconds, GroundFxOrder, {0.9f, 2 * e.reach - 0.5f}, {1, 0.9f, 0.6f, 0.5f}, {1, 0.8f, 0.4f, 0});
  Snd::Play("HitThud", 0.8f, 0.5f, 0.05f);
}

void Feedback::OnDaze(const DazeEvent& e) {
  const Vec2 p = e.at;
  // Without a boss the words go under the id 0.
  ShowText(w->boss ? w->boss->id : 0, p + Up * 2.6f, "DAZED",
           {.color = {1, 1, 0.6f, 1}, .size = 1.2f, .life = e.seconds, .rise = 0.2f});
  for (int j = 0; j < 6; j++) {
    fx.Puff(p + Up * 2.1f + Disc() * 0.6f, "fx_glint", {1, 1, 0.6f, 1},
            {.life = 0.15f * float(j) + 0.5f * e.seconds,
             .vel = Disc() * 0.4f,
             .startScale = 1.2f,
             .endScale = 0.6f,
             .order = TopFxOrder});
  }
}

void Feedback::OnMaul(const MaulEvent& e) {
  const auto slash = [&](Vec2 dir) {
    fx.Play(e.middle + dir * (0.5f * e.reach), "fx_slash",
            {.frames = 4, .life = 0.2f, .order = TopFxOrder, .scale = 3, .angle = Angle(dir)});
  };
  // A blow all round ignores e.dir and draws one slash on each of four sides, each centred halfway
  // to the reach.
  if (e.around) {
    for (const Vec2 dir : {Vec2{1, 0}, Up, Vec2{-1, 0}, Down}) slash(dir);
  } else {
    slash(e.dir);
  }
  Snd::Play("Whoosh", 1, 0.55f, 0.08f);
  feel.Shake(0.25f);
}

void Feedback::OnWarningRing(const WarningRingEvent& e) {
  // The outer ring closes in from 2.6 to 0.7 while the other stays at 0.8, so the two meet just as
  // the time runs out.
  ShowRing(e.at, e.seconds, GroundFxOrder + 1, {2.6f, 0.7f}, {1, 0.2f, 0.12f, 0.95f}, {1, 0.45f, 0.2f, 0.95f});
  ShowRing(e.at, e.seconds, GroundFxOrder, {0.8f, 0.8f}, {1, 0.15f, 0.1f, 0.55f}, {1, 0.15f, 0.1f, 0.8f});
}

void Feedback::OnCannonFire(const CannonFireEvent& e) {
  const Vec2 d = e.dir;
  Art::Frames frames(12, Art::Get("prop_cannon_v0"));
  // Twelve pictures share a life of e.seconds + 0.7, and k is the one showing when the shot is
  // due. With 0.5 seconds each lasts 0.1 and k is 5, so pictures 5 and 6 show the fire. The bounds
  // keep at least one quiet picture in front and the index inside the array.
  const size_t k = size_t(Clamp(RoundEven(12 * e.seconds / (e.seconds + 0.7f)), 1, 11));
  frames[k] = frames[std::min<size_t>(k + 1, 11)] = Art::Get("prop_cannon_fire");
  Effects::Fx& f = fx.New(e.at - d * 0.9f + Down * 0.3f, frames, e.seconds + 0.7f, Order(e.at.y - 0.3f, 0));
  f.onEnemyTime = f.warning = true;  // no shot follows once it is called off
  f.item.flipX = d.x < -0.5f;
  // The picture points right: a shot to the left flips it, and one up or down turns it by 90
  // degrees.
  if (std::abs(d.y) > 0.5f && !f.item.flipX) f.item.angle = d.y > 0 ? 90 : -90;
}

void Feedback::OnSmoke(const SmokeEvent& e) {
  constexpr size_t pictures = 6, rounds = 3;
  const Art::Frames& cloud = Art::Seq("fx_smokecloud", pictures);
  Art::Frames repeated;
  // Three rounds of the six pictures fill the whole time, so a cloud of 6 seconds changes its
  // picture three times a second. It thins out steadily, as its alpha falls from 0.8 to 0.
  for (size_t i = 0; i < rounds * pictures; i++) repeated.push_back(cloud[i % pictures]);
  for (int i = 0; i < 14; i++) {
    const Vec2 at = e.at + Disc() * 5;
    Effects::Fx& f = fx.New(at, repeated, e.seconds, TopFxOrder - 5);
    f.startColor = {1, 1, 1, 0.8f};
    f.endColor = {1, 1, 1, 0};
    f.vel = Disc() * 0.3f;
  }
  Snd::Play("Whoosh", 0.8f, 0.6f);
}

void Feedback::OnLasso() {
  Snd::Play("Whoosh", 0.8f, 1.3f);
}

void Feedback::OnBugle() {
  Snd::Play("Cue", 0.9f);
  hud.Banner("CHARGE!", "The cavalry rides", {0.8f, 0.85f, 1, 1}, 1.4f);
}

void Feedback::OnFlash(const SimEvent& e) {
  hud.ScreenFlash({1, 1, 1, 0.95f}, 0.6f);
  Snd::Play("Gunshot", 0.6f, 1.6f);
  fx.Flash(e.pos, 16, {}, 0.5f);
}

void Feedback::OnSlowTime() {
  Snd::Play("Cue", 0.7f, 0.8f);
}

}  // namespace Dravo::View
