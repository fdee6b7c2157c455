/*
 * Answers events of the simulation with what is seen and heard of them. Every handler takes place
 * and direction from its event, plays at least one sound and hands particles, flashes or marks to
 * fx. The heavier ones also shake the view through feel. No handler calls another or keeps
 * anything for the next event.
 */
#include "sim/content/Content.h"
#include "sim/content/PropDef.h"
#include "sim/content/WeaponDef.h"
#include "sim/state/Events.h"
#include "view/base/Snd.h"
#include "view/world/Feedback.h"
#include "view/world/Scenery.h"

// Where shots end, blasts, and what breaks.
namespace Dravo::View {

// Metal and wood have looks of their own. Whatever else is hit, Heavy included, gets the dirt
// burst. A weapon with a pin adds its sound to that of the material, and an id that finds no
// weapon adds none.
void Feedback::On(const HitThingEvent& e) {
  const Vec2 p = e.at, d = e.dir;
  const bool metal = e.on == HitThingEvent::Metal, wood = e.on == HitThingEvent::Wood;
  const WeaponDef* weapon = Content::FindWeapon(e.weapon);
  if (weapon && weapon->pin) Snd::Play("Spike_bam", 0.7f, 1, 0.05f);
  if (metal) {
    fx.Play(p, "fx_hit_spark", {.frames = 4, .life = 0.18f});
  } else {
    fx.Play(p, wood ? "fx_hit_wood" : "fx_hit_dirt", {.frames = 5, .life = 0.28f});
  }
  if (e.on == HitThingEvent::Dirt) {
    // RandomInt leaves out its upper bound, so this picks one of dc_hole_0 to dc_hole_2.
    fx.Decal(Art::Get("dc_hole_" + std::to_string(RandomInt(0, 3))), p, 0, {}, BulletHoleOrder);
  }
  fx.Flash(p, 1.2f, metal ? Color{1, 0.4f, 0.2f, 0.5f} : Color{1, 0.9f, 0.6f, 0.5f}, 0.08f);
  for (int i = 0; i < 3; i++) {
    // The random part added to the direction spreads the three sparks around the line of flight.
    fx.Puff(p, "px", {1, 0.85f, 0.5f, 1},
            {.life = 0.25f, .vel = (d + Disc()) * 3, .startScale = 0.5f, .endScale = 0.2f, .gravity = 6});
  }
  if (wood) {
    fx.Dust(p, 2, 0.6f, d);
    fx.Debris(p + Down * 0.3f, "fx_chip", {0.55f, 0.38f, 0.2f, 1}, 2, 2.5f);
  } else {
    fx.Puff(p, "fx_dust", {0.85f, 0.75f, 0.6f, 0.6f}, {.life = 0.3f, .vel = d, .startScale = 0.4f});
  }
  if (e.on == HitThingEvent::Heavy) {
    feel.Shake(0.35f);
    Snd::Play("HitThud", 0.8f, 0.6f);
    fx.Dust(p, 6, 1.2f, d);
  } else {
    // Metal is ruled out before the chance is drawn: about 22 in 100 of the hits here that are
    // neither wood nor metal sound as a ricochet.
    Snd::Play(wood ? "Hit_wood" : !metal && Chance(0.22f) ? "Ricochet" : "Hit_dirt", 0.28f, 1, 0.1f, 0.04f);
  }
}

void Feedback::On(const RicochetEvent& e) {
  const Vec2 p = e.at;
  Snd::Play("KnifeHit", 0.3f, 1.8f, 0.2f);
  fx.Puff(p, "fx_spark", {}, {.life = 0.1f});
  fx.Flash(p, 1, {1, 1, 0.8f, 0.5f}, 0.06f);
}

void Feedback::On(const StickEvent& e) {
  const Vec2 p = e.at, d = e.dir;
  Effects::Fx& f = fx.New(p + d * 0.12f, Art::Get("pj_hatchet_0"), 7, Order(p.y - 0.2f, 0));
  // At the end of its range it lies tipped by 50 degrees, otherwise it points along its flight.
  f.item.angle = Angle(d) - (e.atRangeEnd ? 50.f : 0.f);
  f.endColor = {1, 1, 1, 0.9f};
  f.startScale = f.endScale = 2;
  Snd::Play("Hit_wood", 0.8f, 0.85f, 0.06f);
  fx.Dust(p, 1, 0.5f, -d);
}

void Feedback::On(const ExplosionEvent& e) {
  const Vec2 p = e.middle;
  // A radius of 0.5 is still drawn as 1.2. The choice of sound below uses the plain radius, and
  // exactly 2.8 is still the smaller one.
  fx.Explosion(p, std::max(1.2f, e.radius));
  scenery.Scare(p);
  feel.Shake(0.55f);
  feel.HitStop(0.06f);
  Snd::Play(e.radius > 2.8f ? "Boom_big" : "Boom", 1, 1, 0.05f, 0.05f);
}

void Feedback::On(const FireEvent& e) {
  const Vec2 p = e.at;
  Snd::Play("Whoosh", 0.8f, 0.6f);
  fx.Flash(p, 6, {1, 0.6f, 0.2f, 0.8f}, 0.3f);
  fx.Debris(p, "fx_chip", {0.3f, 0.5f, 0.25f, 1}, 6);  // green splinters, as of a bottle, whatever has caught fire
}

void Feedback::On(const PropBreakEvent& e) {
  const Vec2 p = e.at;
  Snd::Play("HitThud", 0.7f, 1.1f);
  Snd::Play("Sand", 0.4f);
  fx.Dust(p, 4, 1);
  switch (e.kind) {
    case PropKind::Rock:
    case PropKind::Tombstone:
      fx.Debris(p, "fx_chip", {0.55f, 0.52f, 0.5f, 1}, 8);
      break;
    case PropKind::Hay:
      fx.Debris(p, "fx_chip", {0.85f, 0.72f, 0.35f, 1}, 12, 3);
      break;
    case PropKind::Bush:
    case PropKind::Cotton:
      fx.Leaves(p);
      fx.Leaves(p);
      break;
    default:
      fx.Debris(p, "fx_plank", {}, 6);
      break;
  }
}

void Feedback::On(const FlipEvent& e) {
  Snd::Play("HitThud", 0.8f, 0.9f);
  fx.Dust(e.at, 5, 1);
  feel.Shake(0.08f);
}

void Feedback::On(const SlipEvent& e) {
  const Vec2 p = e.at;
  if (e.what == SlipEvent::EnemySlips) {
    Snd::Play("Whoosh", 0.5f, 1.5f, 0.1f);
    Snd::Play("HitThud", 0.5f, 1.2f, 0.1f);
    fx.Dust(p, 3, 0.8f, e.dir);
    return;
  }
  // Every kind of slip but EnemySlips ends here, with splinters and a splash of twelve drops.
  Snd::Play("HitThud", 0.9f, 0.7f);
  Snd::Play("Splash", 0.7f, 0.8f, 0.06f);
  fx.Debris(p, "fx_chip", {0.5f, 0.32f, 0.16f, 1}, 12, 5);
  for (int i = 0; i < 12; i++) {
    fx.Puff(p + Disc() * 0.5f, "px", {0.82f, 0.52f, 0.16f, 1},
            {.life = 0.55f, .vel = Disc() * 4 + Up * 2, .endScale = 0.4f, .order = TopFxOrder, .gravity = 9});
  }
  feel.Shake(0.2f);
}

}  // namespace Dravo::View
