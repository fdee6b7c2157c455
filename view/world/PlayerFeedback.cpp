/*
 * Answers events about the player, his mount and the items he uses with sounds, particles,
 * shaking, flashes and text. Each On() handles one kind of event on its own and needs no other to
 * have run before it. They read the event and pass the work on to feel, hud, fx, Snd and
 * playerView, and change nothing in the world's state. The player's own poses, such as death and
 * falling, are drawn by PlayerView.
 */
#include "sim/state/Events.h"
#include "view/base/Snd.h"
#include "view/world/Feedback.h"
#include "view/world/PlayerView.h"

// What happens to the player, and the items that he uses.
namespace Dravo::View {

void Feedback::On(const PlayerHurtEvent& e) {
  const Vec2 p = e.at;
  feel.Shake(0.5f);
  feel.HitStop(0.13f);
  hud.EdgeFlash({0.8f, 0.05f, 0.02f, 0.45f}, 0.35f);
  hud.Hurt();
  // The drops scatter to all sides, but e.dir * 2 drives them along the direction of the hit
  // before gravity pulls them down.
  for (int i = 0; i < 8; i++) {
    fx.Puff(p + Up * 0.5f, "px", {0.7f, 0.08f, 0.06f, 1},
            {.life = 0.5f, .vel = Disc() * 4 + e.dir * 2, .startScale = 0.8f, .endScale = 0.4f, .gravity = 9});
  }
  fx.Blood(p);
  Snd::Play("Hit_flesh", 1, 0.75f);
  Snd::Play("HitThud", 0.9f, 0.6f);
}

void Feedback::On(const PlayerDieEvent& e) {
  feel.Shake(0.8f);
  Snd::Play("StingLose");
  fx.Blood(e.at, 2);
}

void Feedback::On(const HealEvent& e) {
  const Vec2 p = e.at;
  fx.Play(p + Up * 0.7f, "fx_heal", {.frames = 6, .life = 0.6f, .order = TopFxOrder});
  Snd::Play("Gulp", 0.9f);
  // Health is counted in halves: 3 halves become "+1.5 ♥", 2 become "+1 ♥" and a single one "+0.5
  // ♥".
  ShowPlayerText("+" + std::to_string(e.halves / 2) + (e.halves & 1 ? ".5" : "") + " ♥",
                 {.color = {0.6f, 1, 0.6f, 1}, .life = 0.9f});
  for (int i = 0; i < 6; i++) {
    fx.Puff(p + Vec2{Random(-0.3f, 0.3f), Random(0.1f, 0.9f)}, "fx_glint", {0.5f, 1, 0.5f, 1},
            {.life = 0.6f, .vel = Up * 1.5f});
  }
  hud.Healed();
}

void Feedback::On(const ReviveEvent& e) {
  const Vec2 p = e.at;
  hud.ScreenFlash({1, 0.95f, 0.7f, 0.9f}, 0.8f);
  hud.Banner("NOT TODAY", e.savedBy, {1, 0.85f, 0.4f, 1}, 2);
  Snd::Play("StingLevel");
  feel.SlowMo(0.8f, 0.3f);
  fx.Flash(p + Up * 0.5f, 12, {1, 0.9f, 0.6f, 1}, 0.8f);
  // Everything above belongs to any revival; the shaking, the boom, the white flash and the rings
  // come only with a blast.
  if (!e.blast) return;
  feel.Shake(1.2f);
  Snd::Play("Boom", 1, 0.7f);
  fx.Flash(p, 40, {1, 1, 1, 0.9f}, 0.5f);
  // Three rings start together, and each later one is fainter, lasts longer and grows wider:
  // opacity 0.9, 0.7, 0.5, life 0.7, 0.85, 1 and final scale 26, 34, 42. So they spread apart as
  // they grow.
  for (int j = 0; j < 3; j++) {
    const float n = float(j);
    fx.Puff(p, "fx_ring", {1, 0.95f, 0.75f, 0.9f - 0.2f * n},
            {.life = 0.7f + 0.15f * n, .endScale = 26 + 8 * n, .order = TopFxOrder});
  }
}

void Feedback::On(const RollEvent& e) {
  // The event is also sent for a boss, whose roll must not break off the player's blow.
  if (!e.byBoss) playerView.BreaksOff();  // a roll cancels his blow
  Snd::Play("Whoosh", 0.5f, 1.2f);
  // The dust flies against the direction of the roll.
  fx.Dust(e.at, 4, 0.9f, e.dir * -1.5f);
}

void Feedback::On(const FallEvent& e) {
  const Vec2 p = e.at;
  // Going over the edge throws up crumbs of earth; any other value is treated as the impact, with
  // a heavier shake and more dust.
  if (e.what == FallEvent::OverTheEdge) {
    Snd::Play("Whoosh", 1, 0.55f);
    Snd::Play("Sand", 0.7f, 0.8f);
    fx.Dust(p, 6, 1.1f);
    for (int i = 0; i < 9; i++) {
      fx.Puff(p + Disc() * 0.5f, "px", {0.45f, 0.3f, 0.2f, 1},
              {.life = 0.6f, .vel = Disc() * 1.6f + Up * 1.2f, .startScale = 1.6f, .endScale = 0.4f, .gravity = 7});
    }
    feel.Shake(0.25f);
  } else {
    Snd::Play("HitThud", 1, 0.7f);
    fx.Dust(p, 8, 1.4f);
    feel.Shake(0.45f);
  }
}

void Feedback::On(const RootEvent&) {
  ShowPlayerText("Tangled! Roll!", {.color = {1, 0.7f, 0.4f, 1}, .life = 1.1f});
  Snd::Play("KnifeHit", 0.7f, 0.7f);
  feel.Shake(0.2f);
}

void Feedback::On(const HookedEvent& e) {
  const Vec2 p = e.at;
  Snd::Play("Whoosh", 0.9f, 1.4f);
  Snd::Play("KnifeHit", 0.6f, 0.8f);
  // e.rope is the way from e.at to the other end, not a position, so it is added to the start.
  // Both ends are raised by the same 0.5.
  fx.Rope(p + Up * 0.5f, p + Up * 0.5f + e.rope, 10, {0.9f, 0.85f, 0.7f, 1}, 0.4f);
  // Sound and rope are the same for whoever threw the hook; the text and the shake are kept for a
  // boss.
  if (e.byBoss) {
    ShowPlayerText("HOOKED!", {.color = {1, 0.6f, 0.4f, 1}, .size = 1.1f});
    feel.Shake(0.4f);
  }
}

void Feedback::On(const SmokeEvent& e) {
  constexpr size_t pictures = 6, rounds = 3;
  const Art::Frames& cloud = Art::Seq("fx_smokecloud", pictures);
  Art::Frames repeated;
  // Puts the six pictures in a row three times, 18 frames in all, so that a single effect can go
  // through the cloud more than once during its life.
  for (size_t i = 0; i < rounds * pictures; i++) repeated.push_back(cloud[i % pictures]);
  for (int i = 0; i < 14; i++) {
    const Vec2 at = e.at + Disc() * 5;
    Effects::Fx& f = fx.New(at, repeated, e.seconds, TopFxOrder - 5);
    // The clouds thin out from 0.8 to nothing over e.seconds, so the smoke has no sudden end.
    f.startColor = {1, 1, 1, 0.8f};
    f.endColor = {1, 1, 1, 0};
    f.vel = Disc() * 0.3f;
  }
  Snd::Play("Whoosh", 0.8f, 0.6f);
}

void Feedback::On(const FlashEvent& e) {
  hud.ScreenFlash({1, 1, 1, 0.95f}, 0.6f);
  Snd::Play("Gunshot", 0.6f, 1.6f);
  fx.Flash(e.at, 16, {}, 0.5f);
}

void Feedback::On(const LassoEvent&) {
  Snd::Play("Whoosh", 0.8f, 1.3f);
}

void Feedback::On(const BugleEvent&) {
  Snd::Play("Cue", 0.9f);
  hud.Banner("CHARGE!", "The cavalry rides", {0.8f, 0.85f, 1, 1}, 1.4f);
}

void Feedback::On(const SlowTimeEvent&) {
  Snd::Play("Cue", 0.7f, 0.8f);
}

void Feedback::On(const RodeoEvent& e) {
  const Vec2 p = e.at, d = e.dir;
  // The dust tells the three moments apart: it flies backwards when he sets off, forwards when he
  // rams something, and to all sides when the ride ends.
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

void Feedback::On(const MountEvent& e) {
  const Vec2 p = e.at;
  // Leaving the mount makes no sound here, calling it gives a glint above the position, and only
  // mounting shakes the view.
  switch (e.what) {
    case MountEvent::Leaves:
      fx.Dust(p, 4, 1);
      break;
    case MountEvent::Called:
      Snd::Play("Whoosh", 0.5f, 2.2f);
      fx.Puff(p + Up * 1.5f, "fx_glint", {}, {.life = 0.4f, .vel = Up, .order = TopFxOrder});
      break;
    case MountEvent::Mounted:
      Snd::Play("HitThud", 0.6f, 1.1f);
      Snd::Play("Neigh", 0.6f, 1.2f, 0.06f);
      fx.Dust(p, 6, 1.3f);
      feel.Shake(0.1f);
      break;
  }
}

}  // namespace Dravo::View
