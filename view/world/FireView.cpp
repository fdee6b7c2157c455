/*
 * Shows fire in three ways. A burning patch of ground has a figure of its own, which Sync fills
 * in. BurnProp adds to the figure of a prop, whose place, sprite and order must be set before the
 * call, and draws its flames straight into the scene. BurnBody keeps nothing and leaves flames and
 * sparks to the effects.
 */
#include "view/world/FireView.h"

#include "sim/state/Enemy.h"
#include "sim/state/Hazard.h"
#include "sim/state/Prop.h"

namespace Dravo::View {

void FireView::Sync(Figure& a, const Hazard& h, float dt) {
  constexpr float goesOutIn = 0.6f;  // so many seconds before its end a fire begins to fade
  // A life of 0 or less counts as a fire at full strength. With 0.3 seconds left this is 0.5,
  // which halves the opacity and the size of the halo.
  const float left = h.life > 0 ? Clamp01(h.life / goesOutIn) : 1;
  a.at = h.pos;
  a.lift = Down * 0.3f;
  a.body.sprite = Art::Seq("hz_fire", 8)[size_t(Beat(time, 11, h.id) & 7)];
  a.body.order = Order(h.pos.y - 0.3f, 0);
  a.body.color = {1, 1, 1, left};
  a.body.unlit = true;
  // Drawn at once and not kept in the figure. The id chooses the picture, so it stays the same
  // from frame to frame.
  SpriteItem charredGround;
  Show(charredGround, Art::Get("dc_scorch_" + std::to_string(h.id % 3)), h.pos + a.lift * 0.6f, ScorchOrder);
  charredGround.color.a = 0.8f * left;
  scene->Draw(charredGround);
  ShowHalo(a, h.pos + Up * 0.15f, left * (2.8f + 0.7f * Engine::Noise(8 * time, h.id)), {1, 0.5f, 0.15f, 0.45f},
           a.body.order - 1);
  a.emitT -= dt;
  if (a.emitT > 0) return;
  a.emitT = Random(0.08f, 0.2f);
  fx.Puff(h.pos + Vec2{Random(-0.35f, 0.35f), Random(0, 0.4f)}, "px", {1, 0.7f, 0.25f, 1},
          {.life = Random(0.5f, 1),
           .vel = {Random(-0.4f, 0.4f), Random(1.5f, 3)},
           .startScale = 0.5f,
           .endScale = 0.15f,
           .order = TopFxOrder});
  // Reached just in frames that throw a spark, so about one spark in four brings smoke.
  if (!Chance(0.25f)) return;
  fx.Puff(h.pos + Up * 0.6f, "fx_smoke", {0.3f, 0.27f, 0.25f, 0.45f},
          {.life = 1.4f, .vel = {Random(-0.3f, 0.3f), 1.3f}, .endScale = 2, .order = TopFxOrder - 10});
}

// The further a prop has burnt down, the blacker it is. Flames stand behind it, before it and beside it.
void FireView::BurnProp(Figure& a, const Prop& p, float dt) {
  a.body.color = Mix({0.25f, 0.18f, 0.14f, 1}, {1, 0.85f, 0.7f, 1}, p.burnT / 4);
  // On a wide prop the flames stay near the middle: a half width of 1.2 counts as 0.7. Without a
  // sprite its height is taken as 1.
  const float side = std::min(0.7f, p.half.x), high = a.body.sprite ? a.body.sprite->Bounds().h : 1;
  const auto burn = [&](const Art::Frames& flame, Vec2 from, int layer) {
    SpriteItem item;
    // The layer also shifts the beat, so that the three flames do not flicker in step.
    Show(item, flame[size_t(Beat(time, 11, p.id + layer)) % flame.size()], a.at + from, a.body.order + layer);
    item.unlit = true;
    scene->Draw(item);
  };
  burn(Art::Seq("hz_fire", 8), {-0.2f * side, 0.45f * high}, -1);
  burn(Art::Seq("hz_fire", 8), {0.5f * side, -0.05f}, 2);
  burn(Art::Seq("st_flame", 4), {-0.75f * side, -0.05f}, 3);
  a.emitT -= dt;
  if (a.emitT > 0) return;
  a.emitT = 0.05f;
  const Vec2 at = p.pos + Vec2{Random(-p.half.x, p.half.x), Random(0, 0.9f)};
  fx.Puff(at, "px", {1, Random(0.4f, 0.75f), 0.1f, 1},
          {.life = Random(0.35f, 0.6f),
           .vel = {Random(-0.3f, 0.3f), Random(1.2f, 2.2f)},
           .startScale = 1.4f,
           .endScale = 0.3f});
  if (Chance(0.3f)) {
    fx.Puff(at + Up * 0.6f, "px", {0.25f, 0.22f, 0.2f, 0.7f},
            {.life = 1.1f, .vel = {Random(-0.2f, 0.2f), 1.2f}, .startScale = 1.6f, .endScale = 2.4f});
  }
}

void FireView::BurnBody(const Enemy& e, float dt) {
  const auto somewhere = [&](float aside, float low, float high) {
    // The size of the enemy stretches the height alone, not the spread to the sides.
    return e.pos + Vec2{Random(-aside, aside), Random(low, high) * float(e.def->scale)};
  };
  if (Often(12, dt)) {
    Effects::Fx& flame = fx.New(somewhere(0.28f, 0.1f, 0.8f), Art::Seq("st_flame", 4), 0.32f, Order(e.pos.y, 4));
    flame.item.unlit = true;
    flame.endScale = 0.6f;
    flame.endColor = {1, 0.7f, 0.4f, 0.2f};
    flame.vel = Up * 1.3f;
  }
  if (Often(14, dt)) {
    fx.Puff(somewhere(0.25f, 0.2f, 0.9f), "px", {1, 0.55f, 0.15f, 1},
            {.life = 0.45f, .vel = Up * 2, .startScale = 0.7f, .endScale = 0.2f, .order = TopFxOrder});
  }
}

}  // namespace Dravo::View
