/*
 * Turns each boss event into effects, sounds, screen shakes and banners, without changing the
 * fight itself. The handlers stand alone and share only the effect, HUD and feel objects. Rings,
 * landing marks, lanes and cannons are flagged as warnings, which a new phase or the boss's death
 * cancels through CancelWarnings. Their lifetimes come from the event, so that they end about when
 * the danger arrives.
 */
#include "sim/enemies/BossDangers.h"
#include "sim/enemies/Bosses.h"
#include "sim/state/Enemy.h"
#include "sim/state/Events.h"
#include "view/base/Snd.h"
#include "view/world/Feedback.h"

// What bosses do, and the warnings on the ground.
namespace Dravo::View {

void Feedback::On(const BossPhaseEvent& e) {
  const Vec2 p = e.at;
  fx.CancelWarnings();
  hud.Banner("PHASE " + PhaseNumeral(e.phase), e.title, {1, 0.82f, 0.4f, 1}, PhaseTime);
  hud.ScreenFlash({1, 0.9f, 0.6f, 0.7f}, 0.5f);
  feel.SlowMo(0.9f, 0.25f);
  feel.Shake(0.9f);
  // The focus lasts as long as the banner above.
  feel.Focus(p, PhaseTime);
  fx.Play(p + Up * 0.8f, "fx_phase", {.frames = 8, .life = 0.7f, .order = TopFxOrder, .scale = 2});
  fx.Flash(p + Up, 8, {1, 0.85f, 0.4f, 0.6f}, 0.6f);
  fx.Dust(p, 12, 2.2f);
  Snd::Play("Boss_phase", 1, 1, 0);
  Snd::Play("HitThud", 1, 0.4f);
}

void Feedback::On(const ShoutEvent& e) {
  ShowSpeech(LivingFighter(e.who), e.words, {.color = {1, 0.9f, 0.5f, 1}, .size = 1.3f, .life = 1.2f, .rise = 0.3f});
  Snd::Play("Cue", 0.8f);
}

void Feedback::On(const MaulEvent& e) {
  const auto slash = [&](Vec2 dir) {
    // The slash is centred halfway out: with a reach of 2 it lies 1 from the middle.
    fx.Play(e.middle + dir * (0.5f * e.reach), "fx_slash",
            {.frames = 4, .life = 0.2f, .order = TopFxOrder, .scale = 3, .angle = Angle(dir)});
  };
  if (e.around) {
    for (const Vec2 dir : {Vec2{1, 0}, Up, Vec2{-1, 0}, Down}) slash(dir);
  } else {
    slash(e.dir);
  }
  Snd::Play("Whoosh", 1, 0.55f, 0.08f);
  feel.Shake(0.25f);
}

void Feedback::On(const DazeEvent& e) {
  const Vec2 p = e.at;
  ShowText(w->boss ? w->boss->id : 0, p + Up * 2.6f, "DAZED",
           {.color = {1, 1, 0.6f, 1}, .size = 1.2f, .life = e.seconds, .rise = 0.2f});
  for (int j = 0; j < 6; j++) {
    // The glints go out one after another: for a daze of 2 seconds they live 1, 1.15 and so on up
    // to 1.75 seconds.
    fx.Puff(p + Up * 2.1f + Disc() * 0.6f, "fx_glint", {1, 1, 0.6f, 1},
            {.life = 0.15f * float(j) + 0.5f * e.seconds,
             .vel = Disc() * 0.4f,
             .startScale = 1.2f,
             .endScale = 0.6f,
             .order = TopFxOrder});
  }
}

void Feedback::On(const SlamEvent& e) {
  const Vec2 p = e.at;
  fx.SlamRing(p, 2);
  fx.Dust(p, 8, 2);
  feel.Shake(0.5f);
  Snd::Play("HitThud", 1, 0.5f);
}

// The ring keeps pace with what it warns of: a wave that runs out, or something that is about to land.
Effects::Fx& Feedback::ShowRing(Vec2 at, float seconds, int order, Vec2 width, Color first, Color last) {
  Effects::Fx& f = fx.New(at, Art::Get("fx_ring"), seconds, order);
  f.startScale = width.x, f.endScale = width.y;
  f.stretch = {1, 0.78f};
  f.startColor = first, f.endColor = last;
  f.warning = f.onEnemyTime = true;
  return f;
}

// A wave that runs out along the ground.
void Feedback::On(const ShockEvent& e) {
  // The ring lives as long as the wave takes to run from StartRadius to its reach. The inner limit
  // keeps a speed of zero from dividing, the outer one gives a wave with no way to go a short
  // life.
  const float seconds = std::max(0.1f, (e.reach - Shock::StartRadius) / std::max(0.1f, e.speed));
  // Widths are diameters, hence twice the reach: a reach of 4 ends 8 wide. The paler ring below
  // trails just inside and fades out entirely.
  ShowRing(e.middle, seconds, GroundFxOrder + 1, {1.2f, 2 * e.reach}, {1, 0.45f, 0.2f, 0.95f}, {1, 0.3f, 0.1f, 0.35f});
  ShowRing(e.middle, seconds, GroundFxOrder, {0.9f, 2 * e.reach - 0.5f}, {1, 0.9f, 0.6f, 0.5f}, {1, 0.8f, 0.4f, 0});
  Snd::Play("HitThud", 0.8f, 0.5f, 0.05f);
}

void Feedback::On(const RockFallEvent& e) {
  const Vec2 p = e.at;
  // Sorted by the spot where it hit, not by the raised picture, it fades away over 0.9 seconds.
  fx.New(p + Up * 0.2f, Art::Get("hz_rock"), 0.9f, Order(p.y, 0)).endColor = {1, 1, 1, 0};
  fx.Dust(p, 7, 1.6f);
  fx.Debris(p, "fx_chip", {0.55f, 0.5f, 0.46f, 1}, 8);
  feel.Shake(0.3f);
  Snd::Play("HitThud", 0.9f, 0.55f);
}

// Where something is about to land.
void Feedback::On(const LandingMarkEvent& e) {
  const Art::Frames& f = Art::Seq("fx_target", 4);
  // The four pictures run three times within the mark's life, so a longer warning blinks more
  // slowly: at 1.2 seconds each shows for 0.1.
  Effects::Fx& mark = fx.New(e.at, {f[0], f[1], f[2], f[3], f[0], f[1], f[2], f[3], f[0], f[1], f[2], f[3]},
                             std::max(0.3f, e.seconds), GroundFxOrder);
  mark.startScale = mark.endScale = 2;
  mark.startColor = mark.endColor = {1, 0.25f, 0.15f, 0.9f};
  mark.warning = mark.onEnemyTime = true;
}

void Feedback::On(const WarningRingEvent& e) {
  // The outer ring closes from 2.6 to 0.7 around a steady one of 0.8, so the gap between them
  // shows the time left.
  ShowRing(e.at, e.seconds, GroundFxOrder + 1, {2.6f, 0.7f}, {1, 0.2f, 0.12f, 0.95f}, {1, 0.45f, 0.2f, 0.95f});
  ShowRing(e.at, e.seconds, GroundFxOrder, {0.8f, 0.8f}, {1, 0.15f, 0.1f, 0.55f}, {1, 0.15f, 0.1f, 0.8f});
}

// A red band where the shot will pass.
void Feedback::On(const LaneEvent& e) {
  constexpr float length = 16, width = 1.1f;
  // The band is placed by its centre, so it is moved 8 ahead to begin at the muzzle.
  Effects::Fx& f = fx.New(e.from + e.dir * (length / 2), Art::White(), std::max(0.3f, e.seconds), GroundFxOrder);
  f.item.angle = Angle(e.dir);
  f.stretch = {length, width};
  f.startColor = {1, 0.2f, 0.1f, 0.32f}, f.endColor = {1, 0.2f, 0.1f, 0.12f};
  f.warning = f.onEnemyTime = true;
  Snd::Play("HammerCock", 0.5f, 0.7f);
}

void Feedback::On(const CannonFireEvent& e) {
  const Vec2 d = e.dir;
  Art::Frames frames(12, Art::Get("prop_cannon_v0"));
  // The firing picture must come up as the shot leaves. With 1.4 seconds of warning the cannon
  // lives 2.1, each frame lasts 0.175, and k is 8, which starts at 1.4. The clamp keeps at least
  // one frame before the shot and keeps k within the 12 frames.
  const size_t k = size_t(Clamp(RoundEven(12 * e.seconds / (e.seconds + 0.7f)), 1, 11));
  frames[k] = frames[std::min<size_t>(k + 1, 11)] = Art::Get("prop_cannon_fire");
  Effects::Fx& f = fx.New(e.at - d * 0.9f + Down * 0.3f, frames, e.seconds + 0.7f, Order(e.at.y - 0.3f, 0));
  f.onEnemyTime = f.warning = true;  // no shot follows once it is called off
  f.item.flipX = d.x < -0.5f;
  // A cannon that points left is mirrored instead of turned, and keeps to that even on a steep
  // diagonal.
  if (std::abs(d.y) > 0.5f && !f.item.flipX) f.item.angle = d.y > 0 ? 90 : -90;
}

void Feedback::On(const BossDieEvent& e) {
  feel.SlowMo(1.6f, 0.2f);
  feel.Shake(1);
  Snd::Play("Boss_die", 1, 1, 0);
  fx.CancelWarnings();
  for (int i = 0; i < 5; i++) fx.Explosion(e.at + Disc() * 1.5f, 1.5f);
  hud.ScreenFlash({1, 0.95f, 0.8f, 0.8f}, 0.6f);
  // The player reads a boss's reward as a bounty, too. If he has taken the boss's poster, BountyClearedEvent
  // replaces this banner in the same frame.
  hud.Banner("BOUNTY COLLECTED", e.name, {1, 0.85f, 0.5f, 1}, 3);
}

void Feedback::On(const BountyClearedEvent&) {
  hud.Banner("BOUNTY CLEARED", "Pick up the price on his head", {1, 0.84f, 0.4f, 1}, 4);
  Snd::Play("StingLevel", 0.9f, 1, 0);
}

}  // namespace Dravo::View
