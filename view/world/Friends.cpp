/*
 * Draws allies and bouncing things from the state of the simulation, each into the Actor kept
 * under its id. A mounted ally is drawn here completely; one on foot goes through SyncEnemy first,
 * and the rest overrides or adds to that result, so the order matters. Timers in the Actor,
 * counted down by dt, space out dust, afterimages and sounds from call to call.
 */
#include "sim/content/EnemyDef.h"
#include "sim/world/Companions.h"
#include "sim/world/Enemy.h"
#include "view/base/Snd.h"
#include "view/base/Words.h"
#include "view/world/WorldView.h"

namespace Dravo::View {

void WorldView::SyncMounted(const Ally& al, float dt) {
  Actor& a = Get(al.id);
  a.at = al.pos + Down * 0.4f;
  KeepLane(a, true);
  a.lift = {};
  // Cuts off the first three characters of the sprite's name, which must have at least that many,
  // or substr throws. Without pictures of his own he gets the common rider.
  const Art::Frames* own = Art::SeqOpt("horse_ride_" + al.def->sprite.substr(3), Art::GallopFrames);
  const Art::Frames& gallop = own ? *own : Art::Seq("horse_ride", Art::GallopFrames);
  // Runs on the world's clock, so the gallop halts when that stands; the id shifts the phase so
  // that riders do not gallop in step.
  a.body.sprite = gallop[size_t(Art::Gallop(w->time + 0.07 * al.id, 30))];
  a.body.flipX = al.facing < 0;
  a.body.color = {};
  a.body.order = Order(a.at.y, 0);
  a.extra.on = a.bar.on = a.barFill.on = a.glow.on = a.line.on = false;
  Shadow(a, a.at, 2.2f, 0);
  a.emitT -= dt;
  // The timer runs on below zero while he is slow, so dust rises at once when he speeds up.
  if (a.emitT <= 0 && LengthSq(al.vel) > 1) {
    a.emitT = 0.04f;
    fx.Dust(a.at - Vec2{0.6f * al.facing, 0}, 1, 1.2f, {-2 * al.facing, 0});
  }
}

void WorldView::SyncAlly(const Ally& al, float dt) {
  if (al.mounted) {
    SyncMounted(al, dt);
    return;
  }
  SyncEnemy(al, dt, &al);
  Actor& a = Get(al.id);
  // Switched off in each call, since a name from the last one would otherwise stay when he goes
  // down or his body is hidden.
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

  // The ring grows with his radius from 0.3 upwards: at 0.6 it is twice as wide, below 0.3 it
  // shrinks no further.
  const float ring = std::max(1.f, al.r / 0.3f) * (1.25f + 0.08f * Wave(time, 4, al.id));
  Show(a.glow, Art::Get("fx_ring"), al.pos, GroundFx);
  a.glow.scale = {ring, 0.6f * ring};
  a.glow.color = al.ghost                     ? Color{0.7f, 0.9f, 1, 0.55f}
                 : al.kind == AllyKind::Beast ? Color{0.6f, 1, 0.5f, 0.55f}
                                              : Color{1, 0.85f, 0.4f, 0.6f};

  // Being mortal comes first, so a mortal deputy shows his health and not his time. A ghost with
  // 2.5 left of its life gets half a bar; -1 means there is no share to show.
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
    // The name moves up if there is a bar, so HealthBar has to run before this.
    a.label.pos = {al.pos.x, Top(a) + (a.bar.on ? 0.4f : 0.24f)};
    a.label.order = WordsOrder - 2;
    nameTagged.push_back(&a);
  }
  // Comes last, because it replaces the body colour, flash and shadow set before.
  if (al.ghost) Haunt(a, al, dt);
}

void WorldView::Haunt(Actor& a, const Ally& al, float dt) {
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
    // Twelve pictures, chosen by spin: at 0.5 it is int(17) % 12, the sixth.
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
  // The hat's width swings between 86 and 100 percent of 1.7 while its height stays, as if it
  // turned.
  a.body.scale = badge ? Vec2{1.25f, 1.25f} : Vec2{1.7f * (0.86f + 0.14f * std::abs(std::cos(22 * b.spin))), 1.7f};
  a.body.order = Above;
  Shadow(a, b.pos + Down * 0.7f, 0.7f, 0.7f);
  if (trail) {
    a.ghostT = 0.03f;
    fx.Ghost(Body(a), badge ? Color{0.75f, 0.85f, 1, 0.5f} : Color{1, 0.85f, 0.5f, 0.4f}, 0.16f);
    if (badge && Chance(0.5f)) fx.Puff(b.pos + Disc() * 0.2f, "fx_glint", {0.85f, 0.92f, 1, 1}, 0.3f, {}, 1, 1, Above);
  }
  // The wolf has returned by now, so this timer and the swish belong to badge and hat alone.
  a.emitT -= dt;
  if (a.emitT <= 0) {
    a.emitT = 0.16f;
    Snd::Play("KnifeSwish", 0.18f, badge ? 1.5f : 0.8f, 0.1f);
  }
}

}  // namespace Dravo::View
