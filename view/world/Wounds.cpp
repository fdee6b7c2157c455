/*
 * Turns the events of a fight into what is seen, heard and felt. A handler reads its event and
 * passes it on to fx for particles and pictures, to Snd for sounds, to feel for shakes and short
 * stops, and to hud for what covers the screen. The handlers need no order among themselves, and
 * they work from the place and direction in the event, so the fighter it speaks of may already be
 * gone. The helpers in the middle find a fighter or his figure by id and work out places above his
 * head and on the floor.
 */
#include "sim/base/List.h"
#include "sim/content/Content.h"
#include "sim/content/WeaponDef.h"
#include "sim/state/Enemy.h"
#include "sim/state/Events.h"
#include "sim/state/Terrain.h"
#include "view/base/Settings.h"
#include "view/base/Snd.h"
#include "view/world/EnemyFigure.h"
#include "view/world/Feedback.h"
#include "view/world/PlayerView.h"
#include "view/world/Scenery.h"

// Hits, wounds and deaths.
namespace Dravo::View {

namespace {

// How the number over a wound looks.
struct WoundLook {
  Wound wound;
  Color color;
  float size;
};
// OnEnemyHurt takes the row by the number of the wound's kind, so there must be one row for each
// kind, in the order of the enum.
constexpr WoundLook WoundLooks[] = {
    {Wound::Plain, {1, 0.95f, 0.85f, 1}, 0.8f}, {Wound::Crit, {1, 0.85f, 0.2f, 1}, 1.3f},
    {Wound::Burn, {1, 0.55f, 0.15f, 1}, 0.9f},  {Wound::Poison, {0.55f, 1, 0.35f, 1}, 0.9f},
    {Wound::Blast, {1, 0.35f, 0.25f, 1}, 0.9f}, {Wound::Arc, {0.5f, 0.8f, 1, 1}, 0.9f},
};
static_assert(InOrder(WoundLooks, &WoundLook::wound));

}  // namespace

void Feedback::OnHitThing(const HitThingEvent& e) {
  const Vec2 p = e.at, d = e.dir;
  const bool metal = e.on == HitThingEvent::Metal, wood = e.on == HitThingEvent::Wood;
  // The weapon may be unknown, hence the test for null. One with a pin adds its own sound to that
  // of the hit.
  const WeaponDef* weapon = Content::FindWeapon(e.weapon);
  if (weapon && weapon->pin) Snd::Play("Spike_bam", 0.7f, 1, 0.05f);
  if (metal) {
    fx.Play(p, "fx_hit_spark", {.frames = 4, .life = 0.18f});
  } else {
    fx.Play(p, wood ? "fx_hit_wood" : "fx_hit_dirt", {.frames = 5, .life = 0.28f});
  }
  // Only dirt keeps a hole. On other things nothing but the short effects is shown.
  if (e.on == HitThingEvent::Dirt) {
    fx.Decal(Art::Get("dc_hole_" + std::to_string(RandomInt(0, 3))), p, 0, {}, BulletHoleOrder);
  }
  fx.Flash(p, 1.2f, metal ? Color{1, 0.4f, 0.2f, 0.5f} : Color{1, 0.9f, 0.6f, 0.5f}, 0.08f);
  for (int i = 0; i < 3; i++) {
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
    // What is neither wood nor metal answers with a ricochet in 22 of 100 hits, so that it stays a
    // surprise in a long burst. A heavy hit never comes here: it has its thud above.
    Snd::Play(wood ? "Hit_wood" : !metal && Chance(0.22f) ? "Ricochet" : "Hit_dirt", 0.28f, 1, 0.1f, 0.04f);
  }
}

void Feedback::OnEnemyHurt(const EnemyHurtEvent& e) {
  const bool crit = e.kind == Wound::Crit;
  const Vec2 p = e.at, d = e.dir;
  for (int i = 0; i < (crit ? 6 : 3); i++) {
    fx.Puff(p, "px", {0.6f, 0.08f, 0.06f, 1},
            {.life = Random(0.3f, 0.5f),
             .vel = d * Random(2, 5) + Disc() * 1.5f,
             .startScale = 0.7f,
             .endScale = 0.4f,
             .gravity = 8});
  }
  fx.Play(p, "fx_hit_blood", {.frames = 5, .life = 0.26f, .order = FxOrder + 50, .flipX = d.x < 0});
  // The stain lies on the ground, so it is set 0.45 below the wound and 0.3 further along the
  // shot. A critical hit leaves one in 8 of 10 cases, another hit in 3 of 10.
  if (Chance(crit ? 0.8f : 0.3f)) fx.Blood(p + Down * 0.45f + d * 0.3f);
  const WoundLook& look = WoundLooks[size_t(e.kind)];
  // The random shift keeps the numbers of quick hits in one place from covering each other.
  if (Settings::damageNumbers) fx.DamageNumber(p + Up * 0.4f + Disc() * 0.2f, e.damage, look.color, look.size);
  Snd::Play("HitThud", 0.35f, crit ? 1 : 1.3f, 0.15f, 0.03f);
  // Time stops for a moment only at critical hits. With rapid fire, a stop at every hit would make
  // the game stutter.
  if (!crit) return;
  Snd::Play("Crit", 0.5f, 1, 0.05f, 0.05f);
  feel.HitStop(0.03f);
}

// Null unless the id is that of an enemy or an ally.
EnemyFigure* Feedback::FindEnemy(int id) const {
  // A figure of another kind becomes null in the cast, and so does an id that has no figure.
  // Callers have to test for it, as AboveHead does.
  return dynamic_cast<EnemyFigure*>(Find(id));
}

// An enemy, a boss or an ally. Null for the rider and for the dead.
const Enemy* Feedback::LivingFighter(int id) const {
  // An id of 0 stands for nobody and ends the search at once.
  if (!id) return nullptr;
  for (const Enemy* e : w->enemies) {
    if (e->id == id) return e;
  }
  for (const Ally* a : w->allies) {
    if (a->id == id) return a;
  }
  return nullptr;
}

// Above his health bar. A boss has none over his head: it is part of the HUD.
Vec2 Feedback::AboveHead(const Enemy& who) const {
  constexpr float tall = 0.5f, bar = 0.25f;
  const Vec2 torso = Torso(who);
  const EnemyFigure* foe = FindEnemy(who.id);
  const bool known = foe && foe->body.sprite;
  // Without a picture to measure, the head is taken to be 0.5 above the torso. For a torso at y 3
  // that gives 3.75 with room for the bar, and 3.5 for a boss.
  return {torso.x, (known ? Top(*foe) : torso.y + tall) + (who.def->boss ? 0 : bar)};
}

// Where he comes to lie: the shot throws him as far as there is floor under all of him. From a wall at his back he
// falls forward.
Vec2 Feedback::RestingPlace(const EnemyDieEvent& e) const {
  constexpr float throws = 0.75f, step = 0.1f;
  const float half = e.build == EnemyDieEvent::Boss ? 1 : 0.5f;  // of him, as he lies
  // Tries 0.75, 0.65 and so on along the shot, passes zero between 0.05 and -0.05, and goes on
  // behind him. The first free place wins, so he is thrown as far as possible. If none is free, he
  // lies where he died.
  for (float far = throws; far > -throws; far -= step) {
    // The test is made around the middle of the lying body, half of its half size above the feet:
    // 0.25 for most, 0.5 for a boss.
    const Vec2 at = e.at + e.dir * far, middle = at + Up * (half / 2);
    if (!w->WallBlocked(middle, half) && !w->terrain->outline.CutsOff(middle, half)) return at;
  }
  return e.at;
}

void Feedback::OnEnemyDie(const EnemyDieEvent& e) {
  const Vec2 p = e.at, d = e.dir;
  EnemyDieEvent falls = e;
  // A death without a direction, such as one with a length below 0.1, falls left or right by
  // chance. It is set in a copy before RestingPlace is asked, because that steps along it: with a
  // zero direction each step would test the same spot. The corpse gets the same copy, so that
  // place and fall agree.
  if (LengthSq(d) < 0.01f) falls.dir = {Chance(0.5f) ? 1.f : -1.f, 0};
  fx.Corpse(falls, RestingPlace(falls));
  for (int i = 0; i < 8; i++) {
    fx.Puff(
        p + Up * 0.4f, "px", {0.55f, 0.07f, 0.05f, 1},
        {.life = Random(0.4f, 0.7f), .vel = Disc() * 4 + d * 2, .startScale = 0.8f, .endScale = 0.4f, .gravity = 9});
  }
  feel.Shake(0.14f);
  feel.HitStop(0.045f);
  Snd::Play("HitThud", 0.7f, 0.8f);
  Snd::Play(e.animal ? "Growl" : "Die", 0.4f, 1, 0.1f, 0.05f);
  Snd::Play("Kill", 0.85f, 1, 0.07f, 0.03f);
}

void Feedback::OnPlayerHurt(const PlayerHurtEvent& e) {
  const Vec2 p = e.at;
  feel.Shake(0.5f);
  feel.HitStop(0.13f);
  hud.EdgeFlash({0.8f, 0.05f, 0.02f, 0.45f}, 0.35f);
  hud.Hurt();
  for (int i = 0; i < 8; i++) {
    fx.Puff(p + Up * 0.5f, "px", {0.7f, 0.08f, 0.06f, 1},
            {.life = 0.5f, .vel = Disc() * 4 + e.dir * 2, .startScale = 0.8f, .endScale = 0.4f, .gravity = 9});
  }
  fx.Blood(p);
  Snd::Play("Hit_flesh", 1, 0.75f);
  Snd::Play("HitThud", 0.9f, 0.6f);
}

void Feedback::OnPlayerDie(const SimEvent& e) {
  feel.Shake(0.8f);
  Snd::Play("StingLose");
  fx.Blood(e.pos, 2);
}

void Feedback::OnExplosion(const ExplosionEvent& e) {
  const Vec2 p = e.middle;
  // The picture is never smaller than 1.2, so even a tiny blast can be seen. The sound goes by the
  // true radius.
  fx.Explosion(p, std::max(1.2f, e.radius));
  scenery.Scare(p);
  feel.Shake(0.55f);
  feel.HitStop(0.06f);
  Snd::Play(e.radius > 2.8f ? "Boom_big" : "Boom", 1, 1, 0.05f, 0.05f);
}

void Feedback::OnRoll(const RollEvent& e) {
  // The same event tells of a boss's roll, which must not break off what the player is doing.
  if (!e.byBoss) playerView.BreaksOff();  // a roll cancels his blow
  Snd::Play("Whoosh", 0.5f, 1.2f);
  fx.Dust(e.at, 4, 0.9f, e.dir * -1.5f);
}

void Feedback::OnRoot() {
  ShowRiderText("Tangled! Roll!", {.color = {1, 0.7f, 0.4f, 1}, .life = 1.1f});
  Snd::Play("KnifeHit", 0.7f, 0.7f);
  feel.Shake(0.2f);
}

void Feedback::OnHeal(const HealEvent& e) {
  const Vec2 p = e.at;
  fx.Play(p + Up * 0.7f, "fx_heal", {.frames = 6, .life = 0.6f, .order = TopFxOrder});
  Snd::Play("Gulp", 0.9f);
  // The amount comes in half hearts: 3 gives "+1.5", 2 gives "+1" and 1 gives "+0.5".
  ShowRiderText("+" + std::to_string(e.halves / 2) + (e.halves & 1 ? ".5" : "") + " ♥",
                {.color = {0.6f, 1, 0.6f, 1}, .life = 0.9f});
  for (int i = 0; i < 6; i++) {
    fx.Puff(p + Vec2{Random(-0.3f, 0.3f), Random(0.1f, 0.9f)}, "fx_glint", {0.5f, 1, 0.5f, 1},
            {.life = 0.6f, .vel = Up * 1.5f});
  }
  hud.Healed();
}

void Feedback::OnRevive(const ReviveEvent& e) {
  const Vec2 p = e.at;
  hud.ScreenFlash({1, 0.95f, 0.7f, 0.9f}, 0.8f);
  hud.Banner("NOT TODAY", e.savedBy, {1, 0.85f, 0.4f, 1}, 2);
  Snd::Play("StingLevel");
  feel.SlowMo(0.8f, 0.3f);
  fx.Flash(p + Up * 0.5f, 12, {1, 0.9f, 0.6f, 1}, 0.8f);
  // What follows belongs only to a revival that also sets off a blast.
  if (!e.blast) return;
  feel.Shake(1.2f);
  Snd::Play("Boom", 1, 0.7f);
  fx.Flash(p, 40, {1, 1, 1, 0.9f}, 0.5f);
  for (int j = 0; j < 3; j++) {
    const float n = float(j);
    // Three rings start together, each larger, longer and fainter than the one before: they grow
    // to 26, 34 and 42, last 0.7, 0.85 and 1 s, and begin with an alpha of 0.9, 0.7 and 0.5.
    fx.Puff(p, "fx_ring", {1, 0.95f, 0.75f, 0.9f - 0.2f * n},
            {.life = 0.7f + 0.15f * n, .endScale = 26 + 8 * n, .order = TopFxOrder});
  }
}

void Feedback::OnRicochet(const SimEvent& e) {
  const Vec2 p = e.pos;
  Snd::Play("KnifeHit", 0.3f, 1.8f, 0.2f);
  fx.Puff(p, "fx_spark", {}, {.life = 0.1f});
  fx.Flash(p, 1, {1, 1, 0.8f, 0.5f}, 0.06f);
}

void Feedback::OnHooked(const HookedEvent& e) {
  const Vec2 p = e.at;
  Snd::Play("Whoosh", 0.9f, 1.4f);
  Snd::Play("KnifeHit", 0.6f, 0.8f);
  // The rope in the event is the whole way from the hooked one to its other end, not just a
  // direction.
  fx.Rope(p + Up * 0.5f, p + Up * 0.5f + e.rope, 10, {0.9f, 0.85f, 0.7f, 1}, 0.4f);
  if (e.byBoss) {
    ShowRiderText("HOOKED!", {.color = {1, 0.6f, 0.4f, 1}, .size = 1.1f});
    feel.Shake(0.4f);
  }
}

void Feedback::OnFall(const FallEvent& e) {
  const Vec2 p = e.at;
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

void Feedback::OnGore(const GoreEvent& e) {
  const Vec2 p = e.at, d = e.dir;
  for (int i = 0; i < (e.crit ? 18 : 9); i++) {
    fx.Puff(p, "px", {Random(0.5f, 0.72f), 0.06f, 0.05f, 1},
            {.life = Random(0.35f, 0.65f),
             .vel = Rot(d, Random(-38, 38)) * Random(2.5f, 6.5f),
             .startScale = Random(0.8f, 1.5f),
             .endScale = 0.4f,
             .gravity = 9});
  }
  fx.Play(p + d * 0.2f, "fx_hit_blood",
          {.frames = 5, .life = 0.28f, .order = FxOrder + 60, .scale = 2, .flipX = d.x < 0});
  fx.Blood(p + Down * 0.45f + d * Random(0.4f, 1));
  // A critical hit leaves a second, larger stain further along the shot, beyond the 0.4 to 1 of
  // the first.
  if (e.crit) fx.Blood(p + Down * 0.4f + d * 1.3f, 1.4f);
}

void Feedback::OnGib(const SimEvent& e) {
  const Vec2 p = e.pos;
  for (int i = 0; i < 34; i++) {
    fx.Puff(p, "px", {Random(0.4f, 0.75f), 0.06f, 0.05f, 1},
            {.life = Random(0.5f, 1),
             .vel = Disc() * 7 + e.dir * 2 + Up * 2,
             .startScale = Random(1, 2.6f),
             .endScale = 0.5f,
             .gravity = 11});
  }
  for (int i = 0; i < 5; i++) fx.Blood(p + Disc() * 1.3f + Down * 0.3f, 1.5f);
  // He is in pieces, so a corpse that OnEnemyDie has laid here must go. One laid after this call
  // would stay.
  fx.VanishCorpses(p, {1.2f, 1.2f});
  feel.Shake(0.5f);
  Snd::Play("Hit_flesh", 1, 0.6f);
  Snd::Play("HitThud", 1, 0.5f);
}

void Feedback::OnStick(const StickEvent& e) {
  const Vec2 p = e.at, d = e.dir;
  // It stays for 7 s and is sorted as if it stood 0.2 lower than the spot it hit.
  Effects::Fx& f = fx.New(p + d * 0.12f, Art::Get("pj_hatchet_0"), 7, Order(p.y - 0.2f, 0));
  // It points along its flight when it hit something. At the end of its range it is tilted by 50
  // instead.
  f.item.angle = Angle(d) - (e.atRangeEnd ? 50.f : 0.f);
  f.endColor = {1, 1, 1, 0.9f};
  // Equal scales at start and end keep its size for its whole life.
  f.startScale = f.endScale = 2;
  Snd::Play("Hit_wood", 0.8f, 0.85f, 0.06f);
  fx.Dust(p, 1, 0.5f, -d);
}

void Feedback::OnArc(const SimEvent& e) {
  const Vec2 p = e.pos;
  // The direction of this event holds the whole span, so the bolt ends at p + dir.
  fx.Lightning(p, p + e.dir);
  Snd::Play("Zap", 0.6f, 1, 0.08f, 0.05f);
}

void Feedback::OnVenom(const SimEvent& e) {
  const Vec2 p = e.pos, d = e.dir;
  for (int j = 1; j <= 9; j++) {
    const float t = float(j) / 9;
    // Nine drops mark a low arch from p to p + d. The sine lifts them by up to 0.5 near the
    // middle: the third, at t = 1/3, is 0.43 up, and the ninth is back on the line, where the
    // splash plays.
    fx.Puff(p + d * t + Up * (0.5f * std::sin(Pi * t)), "px", {0.45f, 1, 0.3f, 1},
            {.life = 0.45f, .vel = Up * 0.4f, .startScale = 1.4f, .endScale = 0.4f, .order = TopFxOrder});
  }
  fx.Play(p + d, "fx_poison", {.frames = 4, .life = 0.35f, .order = TopFxOrder});
  Snd::Play("Rattle", 0.35f, 1.4f, 0.05f, 0.05f);
}

void Feedback::OnWrap(const WrapEvent& e) {
  const Vec2 p = e.at;
  Snd::Play("KnifeSwish", 0.9f, 0.6f);
  fx.Dust(p, 5, 1.1f);
  feel.Shake(0.12f);
  const Art::Frames& b = Art::Seq("pj_bola", 4);
  // The first frame is added again at the end, so that the turn closes where it began. The effect
  // lives as long as the event says the wrap lasts.
  Effects::Fx& f = fx.New(p + Up * 0.18f, Art::Frames{b[0], b[1], b[2], b[3], b[0]}, e.seconds, Order(p.y, 3));
  f.stretch = {1, 0.6f};
  f.startScale = f.endScale = 2;
}

}  // namespace Dravo::View
