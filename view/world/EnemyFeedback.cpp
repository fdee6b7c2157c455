/*
 * Turns events about enemies and allies into effects, sounds, shakes and short stops. An event
 * names a fighter by id: FindEnemy looks up his figure and LivingFighter his state, and either may
 * be null when he is gone. For that reason the wounds and blasts are placed by the positions in
 * the event, while signs and recoil need the fighter himself. A death first gets a direction, then
 * a place to lie from RestingPlace, and both go to Effects::Corpse.
 */
#include "sim/base/List.h"
#include "sim/state/Enemy.h"
#include "sim/state/Events.h"
#include "sim/state/Player.h"
#include "sim/state/Terrain.h"
#include "view/base/Settings.h"
#include "view/base/Snd.h"
#include "view/world/EnemyFigure.h"
#include "view/world/Feedback.h"
#include "view/world/Scenery.h"

// What enemies and allies do, and their wounds.
namespace Dravo::View {

namespace {

// How the number over a wound looks.
struct WoundLook {
  Wound wound;
  Color color;
  float size;
};
constexpr WoundLook WoundLooks[] = {
    {Wound::Plain, {1, 0.95f, 0.85f, 1}, 0.8f}, {Wound::Crit, {1, 0.85f, 0.2f, 1}, 1.3f},
    {Wound::Burn, {1, 0.55f, 0.15f, 1}, 0.9f},  {Wound::Poison, {0.55f, 1, 0.35f, 1}, 0.9f},
    {Wound::Blast, {1, 0.35f, 0.25f, 1}, 0.9f}, {Wound::Arc, {0.5f, 0.8f, 1, 1}, 0.9f},
};
// EnemyHurtEvent uses the kind of wound as an index into this table, so the rows must stand in the
// order of Wound.
static_assert(InOrder(WoundLooks, &WoundLook::wound));

}  // namespace

// Null unless the id is that of an enemy or an ally.
EnemyFigure* Feedback::FindEnemy(int id) const {
  // The cast also gives null when Find returns null or a figure of another type.
  return dynamic_cast<EnemyFigure*>(Find(id));
}

// An enemy, a boss or an ally. Null for the player and for the dead.
const Enemy* Feedback::LivingFighter(int id) const {
  // Zero stands for nobody.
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
  const EnemyFigure* figure = FindEnemy(who.id);
  // The figure may be missing or have no picture yet; then a fixed height serves. With the torso
  // at y = 2 that gives 2.75 for an ordinary enemy and 2.5 for a boss.
  const bool known = figure && figure->body.sprite;
  return {torso.x, (known ? Top(*figure) : torso.y + tall) + (who.def->boss ? 0 : bar)};
}

// An enemy or ally that has just fired or thrown jerks back.
void Feedback::Recoil(int shooterId) {
  if (EnemyFigure* figure = FindEnemy(shooterId)) figure->recoil = 1;
}

void Feedback::On(const EnemyShotEvent& e) {
  Recoil(e.who);
  Effects::Fx& flash = MuzzleFlash(e.muzzle, e.dir, "pistol", 0.1f);
  // A friendly shot is no threat: it leaves before the HUD warning and the scare, and its muzzle
  // flash keeps its own colour.
  if (e.ally) {
    Snd::Play("Gunshot", 0.26f, 1.15f, 0.08f);
    fx.Flash(e.muzzle, 2.2f, {1, 0.8f, 0.45f, 0.5f}, 0.07f);
    return;
  }
  // Coloured before fx.Flash below, since a new effect may end the life of this reference.
  flash.startColor = flash.endColor = {1, 0.7f, 0.6f, 1};
  hud.Threat(e.muzzle);
  Snd::Play("Shot_enemy", 0.32f, 1, 0.08f, 0.04f);
  scenery.Scare(e.muzzle);
  fx.Flash(e.muzzle, 2.4f, {1, 0.45f, 0.25f, 0.6f}, 0.07f);
}

void Feedback::On(const ThrowEvent& e) {
  Snd::Play("KnifeSwish", 0.45f, 1.1f, 0.12f);
  // Any thrower but the player jerks back; the growl and dust belong to the player's own throw of
  // a Wolf.
  if (e.who != w->player.id) {
    Recoil(e.who);
  } else if (e.what == ThrowEvent::Wolf) {
    Snd::Play("Growl", 0.7f, 1.2f, 0.06f);
    fx.Dust(e.from, 4, 1);
  }
}

// A sign over an enemy that is about to strike, or has just seen the player. It moves with him and replaces his last
// one.
void Feedback::ShowAlertSign(const Enemy* who, float life) {
  if (!who) return;
  // Removed before the new sign is made, so that he has one at a time.
  fx.RemoveAlert(*who);
  Effects::Fx& sign = fx.New(AboveHead(*who) + Up * 0.45f, Art::Get("ui_alert"), life, WordsOrder);
  // On enemy time the sign ages as slowly as the enemies do, and so stays in step with what it
  // announces.
  sign.alert = sign.onEnemyTime = true;
  sign.vel = Up * 0.2f;
  sign.Follow(who);
}

void Feedback::On(const TelegraphEvent& e) {
  const Vec2 p = e.torso;
  const Enemy* who = LivingFighter(e.who);
  Snd::Play("Alert", 0.4f, 1, 0.08f, 0.06f);
  ShowAlertSign(who, 0.45f);
  fx.Flash(p, 1.8f, {1, 0.2f, 0.1f, 0.5f}, 0.2f);
}

void Feedback::On(const AlertEvent& e) {
  const Vec2 p = e.at;
  // Shown for at least 0.6 seconds, even if the event gives less: 0.2 becomes 0.6, while 1.5
  // stays.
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

void Feedback::On(const BiteEvent& e) {
  // A bite that is not a trap makes just the swish.
  const bool trap = e.what == BiteEvent::TrapShuts;
  Snd::Play(trap ? "KnifeHit" : "KnifeSwish", 0.6f, 0.9f);
  if (!trap) return;
  fx.Puff(e.at, "fx_spark", {}, {.life = 0.15f, .startScale = 2, .endScale = 2});
  feel.Shake(0.2f);
}

void Feedback::On(const SwipeEvent&) {
  Snd::Play("Whoosh", 1, 0.5f);
  feel.Shake(0.3f);
}

void Feedback::On(const SpawnEvent&) {
  Snd::Play("Sand", 0.25f);
}

void Feedback::On(const OrderEvent& e) {
  ShowSpeech(LivingFighter(e.who), e.words, {.color = {1, 0.8f, 0.5f, 1}, .life = 1.3f});
  fx.Flash(e.at + Up * 0.5f, 5, {1, 0.7f, 0.3f, 0.5f}, 0.4f);
  Snd::Play("Cue", 0.6f, 1.1f);
}

void Feedback::On(const EnemyHurtEvent& e) {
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
  // Blood reaches the ground from 80 in 100 critical wounds, but from 30 in 100 others. It lands a
  // little below the wound and along the blow.
  if (Chance(crit ? 0.8f : 0.3f)) fx.Blood(p + Down * 0.45f + d * 0.3f);
  const WoundLook& look = WoundLooks[size_t(e.kind)];
  // The setting hides the number alone; blood and sound remain.
  if (Settings::damageNumbers) fx.DamageNumber(p + Up * 0.4f + Disc() * 0.2f, e.damage, look.color, look.size);
  Snd::Play("HitThud", 0.35f, crit ? 1 : 1.3f, 0.15f, 0.03f);
  // From here on for critical wounds only: their own sound and a short stop.
  if (!crit) return;
  Snd::Play("Crit", 0.5f, 1, 0.05f, 0.05f);
  feel.HitStop(0.03f);
}

void Feedback::On(const GoreEvent& e) {
  const Vec2 p = e.at, d = e.dir;
  // The drops fly in a fan of up to 38 degrees to either side of the blow, twice as many for a
  // critical one.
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
  // The second stain lies farther out. Its scale of 1.4 is below 2, so Blood still takes the
  // ordinary pictures and enlarges them.
  if (e.crit) fx.Blood(p + Down * 0.4f + d * 1.3f, 1.4f);
}

void Feedback::On(const GibEvent& e) {
  const Vec2 p = e.torso;
  for (int i = 0; i < 34; i++) {
    fx.Puff(p, "px", {Random(0.4f, 0.75f), 0.06f, 0.05f, 1},
            {.life = Random(0.5f, 1),
             .vel = Disc() * 7 + e.dir * 2 + Up * 2,
             .startScale = Random(1, 2.6f),
             .endScale = 0.5f,
             .gravity = 11});
  }
  for (int i = 0; i < 5; i++) fx.Blood(p + Disc() * 1.3f + Down * 0.3f, 1.5f);
  // Clears the bodies in a box of 2.4 by 2.4 around the torso, those of others too. It reaches
  // only bodies that exist at this moment; one that begins to fall later will lie as usual.
  fx.VanishCorpses(p, {1.2f, 1.2f});
  feel.Shake(0.5f);
  Snd::Play("Hit_flesh", 1, 0.6f);
  Snd::Play("HitThud", 1, 0.5f);
}

void Feedback::On(const ArcEvent& e) {
  const Vec2 p = e.from;
  // The event's way is an offset from its start, not the end point.
  fx.Lightning(p, p + e.way);
  Snd::Play("Zap", 0.6f, 1, 0.08f, 0.05f);
}

void Feedback::On(const VenomEvent& e) {
  const Vec2 p = e.from, d = e.way;
  // Nine drops mark an arch from the mouth to the target. The count starts at 1, so none lies at
  // the start; the third is at t = 1/3 and 0.5 * sin(60°) = 0.43 high, and the last is at the
  // target.
  for (int j = 1; j <= 9; j++) {
    const float t = float(j) / 9;
    fx.Puff(p + d * t + Up * (0.5f * std::sin(Pi * t)), "px", {0.45f, 1, 0.3f, 1},
            {.life = 0.45f, .vel = Up * 0.4f, .startScale = 1.4f, .endScale = 0.4f, .order = TopFxOrder});
  }
  fx.Play(p + d, "fx_poison", {.frames = 4, .life = 0.35f, .order = TopFxOrder});
  Snd::Play("Rattle", 0.35f, 1.4f, 0.05f, 0.05f);
}

void Feedback::On(const WrapEvent& e) {
  const Vec2 p = e.at;
  Snd::Play("KnifeSwish", 0.9f, 0.6f);
  fx.Dust(p, 5, 1.1f);
  feel.Shake(0.12f);
  const Art::Frames& b = Art::Seq("pj_bola", 4);
  // The first picture is repeated at the end, so the bola closes one full turn within the event's
  // seconds.
  Effects::Fx& f = fx.New(p + Up * 0.18f, Art::Frames{b[0], b[1], b[2], b[3], b[0]}, e.seconds, Order(p.y, 3));
  f.stretch = {1, 0.6f};
  f.startScale = f.endScale = 2;
}

// Where he comes to lie: the shot throws him as far as there is floor under all of him. From a wall at his back he
// falls forward.
Vec2 Feedback::RestingPlace(const EnemyDieEvent& e) const {
  constexpr float throws = 0.75f, step = 0.1f;
  const float half = e.build == EnemyDieEvent::Boss ? 1 : 0.5f;  // of him, as he lies
  // Tries 0.75 along the throw, then 0.65 and so on, past the place of death and out on the other
  // side, and takes the first spot that passes both tests. If none does, he lies where he died.
  for (float far = throws; far > -throws; far -= step) {
    // The tests are centred a little above the spot, by a quarter for most and by a half for a
    // boss.
    const Vec2 at = e.at + e.dir * far, middle = at + Up * (half / 2);
    if (!w->WallBlocked(middle, half) && !w->terrain->outline.CutsOff(middle, half)) return at;
  }
  return e.at;
}

void Feedback::On(const EnemyDieEvent& e) {
  const Vec2 p = e.at, d = e.dir;
  EnemyDieEvent falls = e;
  // A death without a direction, such as (0, 0), gets left or right by chance. This must come
  // before RestingPlace, whose steps would otherwise all try the same spot. The blood below keeps
  // the original direction and so spreads evenly.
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

void Feedback::On(const GhostGoneEvent& e) {
  const Vec2 p = e.torso;
  // Play gives null when there is no such animation; a ring of dust then takes its place. The
  // rising sparks below come in both cases.
  if (!fx.Play(p, "fx_ghostpuff",
               {.frames = 7, .life = 0.42f, .order = Order(p.y - 0.6f, 4), .scale = e.large ? 2.f : 1.f})) {
    for (int i = 0; i < 7; i++) {
      fx.Puff(
          p + Disc() * 0.3f, "fx_dust", {0.8f, 0.92f, 1, 0.8f},
          {.life = 0.5f, .vel = Disc() * 1.6f + Up * 0.5f, .startScale = 0.8f, .endScale = 1.5f, .order = TopFxOrder});
    }
  }
  for (int i = 0; i < 5; i++) {
    fx.Puff(p + Disc() * 0.35f, "px", {0.78f, 0.92f, 1, 0.85f},
            {.life = Random(0.45f, 0.8f),
             .vel = Disc() * 1.2f + Up * 1.1f,
             .startScale = 0.9f,
             .endScale = 0.2f,
             .order = TopFxOrder});
  }
  Snd::Play("Whoosh", 0.28f, 1.9f, 0.15f, 0.05f);
}

}  // namespace Dravo::View
