/*
 * Brings the figures of allies, thrown things, riders and the dog into line with the simulation
 * for one frame. Each is fetched by id from `figures`, then given its picture, place, drawing
 * order and shadow. An ally on foot first goes through EnemyView, and Sync then puts ring, bar,
 * name or ghostly look on top, so that order matters. Small timers in the figures (emitT,
 * afterimageT, walkPhase) carry over between frames and pace dust, trails and steps.
 */
#include "view/world/AllyView.h"

#include "sim/content/EnemyDef.h"
#include "sim/enemies/Allies.h"
#include "sim/state/Companions.h"
#include "sim/state/Enemy.h"
#include "sim/state/Player.h"
#include "view/base/Snd.h"
#include "view/base/Words.h"

namespace Dravo::View {

constexpr float NameHeight = 1.85f;  // clear of his hat and his bar, which nod as he walks

void AllyView::SyncAllies(float dt) {
  for (const Ally* a : w->allies) Sync(*a, dt);
  for (const Bouncer* b : w->bouncers) Sync(*b, dt);
}

void AllyView::SyncTroopers(float dt) {
  for (const Trooper* r : w->cavalry) Sync(*r, dt);
}

void AllyView::SyncMounted(const Ally& ally, float dt) {
  EnemyFigure& a = figures.Get<EnemyFigure>(ally.id);
  a.at = ally.pos + Down * 0.4f;
  a.lift = {};
  a.body.sprite = Art::Seq("horse_ride", Art::GallopFrames)[size_t(Art::Gallop(time + 0.07 * ally.id, 30))];
  a.body.flipX = ally.facing < 0;
  a.body.color = {};
  a.body.order = Order(a.at.y, 0);
  // He shares this figure with his look on foot, and these parts do not go with the picture of the
  // rider.
  a.weapon.on = a.bar.on = a.barFill.on = a.glow.on = a.line.on = false;
  Shadow(a, a.at, 2.2f, 0);
  a.emitT -= dt;
  // While he stands still emitT runs on below 0, so dust comes at once when he sets off.
  if (a.emitT <= 0 && LengthSq(ally.vel) > 1) {
    a.emitT = 0.04f;
    fx.Dust(a.at - Vec2{0.6f * ally.facing, 0}, 1, 1.2f, {-2 * ally.facing, 0});
  }
}

void AllyView::Sync(const Ally& ally, float dt) {
  if (ally.mounted) {
    SyncMounted(ally, dt);
    return;
  }
  enemyView.Sync(ally, dt, &ally);
  EnemyFigure& a = figures.Get<EnemyFigure>(ally.id);
  // Off by default, so the early returns below leave no name over him.
  a.label.on = false;
  if (ally.down) {
    const std::string_view name = Art::PersonName(ally.def->sprite);
    if (!name.empty() && Art::DeathCount(name)) {
      a.body.sprite = Art::CharDeath(name, {ally.facing, 0}, 99);
    }
    a.body.color = {0.82f, 0.8f, 0.78f, 1};
    a.weapon.on = a.bar.on = a.barFill.on = a.glow.on = a.line.on = false;
    return;
  }
  if (!a.body.on || !a.body.sprite) return;

  // A radius of up to 0.3 gives the smallest ring; 0.45 makes it half as large again, 1.5 * 1.25 =
  // 1.875 before the pulse.
  const float ring = std::max(1.f, ally.r / 0.3f) * (1.25f + 0.08f * Wave(time, 4, ally.id));
  Show(a.glow, Art::Get("fx_ring"), ally.pos, GroundFxOrder);
  a.glow.scale = {ring, 0.6f * ring};
  a.glow.color = ally.Ghost()                   ? Color{0.7f, 0.9f, 1, 0.55f}
                 : ally.kind == AllyKind::Beast ? Color{0.6f, 1, 0.5f, 0.55f}
                                                : Color{1, 0.85f, 0.4f, 0.6f};

  // The first case that fits wins: a mortal ally shows his health, deputies and ghosts the share
  // of their stay that is left, and others get -1, which is no share at all.
  const float fraction = ally.mortal                     ? ally.HealthShare()
                         : ally.kind == AllyKind::Deputy ? ally.life / DeputyStays
                         : ally.Ghost()                  ? ally.life / GhostStays
                                                         : -1;
  ShowHealth(a, fraction, ally.mortal ? Color{0.45f, 0.7f, 1, 1} : Color{1, 0.82f, 0.35f, 1});
  if (!ally.name.empty() && !ally.Ghost()) {
    a.label.on = true;
    a.label.text = Words::Translated(ally.name);
    a.label.font = Art::Label();
    a.label.em = 0.3264f;
    a.label.color = {1, 0.9f, 0.62f, 1};
    a.label.pos = ally.pos + Up * NameHeight;
    a.label.order = WordsOrder - 2;
  }
  if (ally.Ghost()) ShowGhost(a, ally, dt);
}

// Runs last in Sync, as it overrides colours and the shadow set before.
void AllyView::ShowGhost(EnemyFigure& a, const Ally& ally, float dt) {
  a.body.color = {0.72f, 0.9f, 1, 0.5f + 0.1f * Wave(time, 5, ally.id)};
  a.weapon.color = {0.72f, 0.9f, 1, 0.55f};
  a.shadow.on = false;
  SetFlash(a, 0.45f, {0.8f, 0.95f, 1, 1});
  if (Often(7, dt)) {
    fx.Puff(ally.pos + Vec2{Random(-0.3f, 0.3f), Random(0.2f, 1.2f)}, "px", {0.75f, 0.92f, 1, 0.8f},
            {.life = 0.7f, .vel = Up * 0.8f, .startScale = 0.8f, .endScale = 0.2f, .order = Order(ally.pos.y, 3)});
  }
}

void AllyView::Sync(const Bouncer& b, float dt) {
  Companion& a = figures.Get<Companion>(b.id);
  a.body.shaded = false;
  a.afterimageT -= dt;
  // Settled before the kinds part, as each sets its own interval: 0.045 seconds for the wolf, 0.03
  // for badge and hat.
  const bool trail = a.afterimageT <= 0;
  if (b.kind == Bouncer::Wolf) {
    const Art::Frames* run = Art::SeqOpt("an_wolf_side_run", 12);
    a.at = b.pos + Down * 0.5f;
    // At spin 0.5 this is 17 % 12, picture 5; without the run pictures one still picture serves.
    a.body.sprite = run ? (*run)[size_t(int(34 * b.spin) % 12)] : Art::Get("an_wolf_1");
    a.body.flipX = b.vel.x < 0;
    a.body.order = Order(a.at.y, 0);
    Shadow(a, a.at, 1.1f, 0);
    if (!trail) return;
    a.afterimageT = 0.045f;
    fx.Afterimage(Body(a), {0.8f, 0.85f, 1, 0.4f}, 0.18f);
    fx.Dust(a.at, 1, 0.6f, b.vel * -0.05f);
    return;
  }
  const bool badge = b.kind == Bouncer::Badge;
  a.at = b.pos;
  const Sprite* sprite = Art::TryGet(badge ? "rl_star_chief" : "rl_hat_sombrero");
  a.body.sprite = sprite ? sprite : Art::Get("fx_glint");
  a.body.angle = badge ? std::fmod(-1300 * b.spin, 360.f) : 16 * std::sin(30 * b.spin);
  // The width of the hat goes between 86 and 100 percent, as if it tipped while turning.
  a.body.scale = badge ? Vec2{1.25f, 1.25f} : Vec2{1.7f * (0.86f + 0.14f * std::abs(std::cos(22 * b.spin))), 1.7f};
  a.body.order = TopFxOrder;
  Shadow(a, b.pos + Down * 0.7f, 0.7f, 0.7f);
  if (trail) {
    a.afterimageT = 0.03f;
    // Body(a) is taken after picture, angle and scale are set, so the trail matches this frame.
    fx.Afterimage(Body(a), badge ? Color{0.75f, 0.85f, 1, 0.5f} : Color{1, 0.85f, 0.5f, 0.4f}, 0.16f);
    if (badge && Chance(0.5f))
      fx.Puff(b.pos + Disc() * 0.2f, "fx_glint", {0.85f, 0.92f, 1, 1}, {.life = 0.3f, .order = TopFxOrder});
  }
  a.emitT -= dt;
  if (a.emitT <= 0) {
    a.emitT = 0.16f;
    Snd::Play("KnifeSwish", 0.18f, badge ? 1.5f : 0.8f, 0.1f);
  }
}

void AllyView::Sync(const Trooper& r, float dt) {
  Companion& a = figures.Get<Companion>(r.id);
  const Art::Frames* cattle = r.cattle ? Art::SeqOpt("an_bison_side_run", 12) : nullptr;
  // A clock of its own, in seconds, that stops while frozen, so the legs stand still; `time` is
  // not used for them.
  if (!frozen) a.walkPhase += dt;
  a.body.sprite = cattle
                      ? (*cattle)[size_t(Beat(a.walkPhase, 30, 5.0 * r.id) % 12)]
                      : Art::Seq("horse_ride", Art::GallopFrames)[size_t(Art::Gallop(a.walkPhase + 0.07 * r.id, 30))];
  a.body.flipX = r.vel.x < 0;
  a.body.color = r.cattle ? Color{0.85f, 0.7f, 0.55f, 1} : Color{0.75f, 0.8f, 1, 1};
  a.at = r.pos + Down * 0.4f;
  a.body.order = Order(a.at.y, 0);
  Shadow(a, a.at, 2.2f, 0);
  a.emitT -= dt;
  if (a.emitT > 0 || frozen) return;
  a.emitT = 0.04f;
  const float side = r.vel.x < 0 ? -1 : 1;
  fx.Dust(a.at - Vec2{0.6f * side, 0}, 1, 1.2f, {-2 * side, 0});
}

void AllyView::SyncDog(float dt) {
  if (!w->dog) return;
  const Dog& d = *w->dog;
  Companion& a = figures.Get<Companion>(d.id);
  const bool own = Art::TryGet("an_dog_side_run_0") != nullptr;
  // Counts pictures here, 28 a second, not seconds as for the troopers.
  if (d.running && !frozen) a.walkPhase += 28 * dt;
  Vec2 dir = d.target ? d.target->pos - d.pos : Vec2{d.facing, 0};
  // On top of his target there is no direction to look, so he keeps the way he faces.
  if (Length(dir) < 0.1f) dir = {d.facing, 0};
  const Art::Gait gait = d.biting ? Art::Gait::Attacks : d.running ? Art::Gait::Runs : Art::Gait::Rests;
  const int frame = d.biting ? 1 : d.running ? int(a.walkPhase) : Beat(time, 2);
  a.body.sprite = Art::Beast(own ? "an_dog" : "an_hound", dir, gait, frame, a.body.flipX);
  a.body.color = own ? Color{} : Color{1, 0.92f, 0.75f, 1};
  a.at = d.pos;
  a.body.order = Order(d.pos.y, 0);
  Shadow(a, d.pos, 0.8f, 0);
}

}  // namespace Dravo::View
