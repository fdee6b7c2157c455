/*
 * Answers the events of the player's weapons with sounds, particles, camera shakes, short texts
 * and changes on the HUD. Shots and blows name their weapon, and its definition picks the look: a
 * shot is sorted by kind, range, damage and pellets, a blow by its row in a table. A swing and its
 * hit come as separate events, so what a swing shows must not suppose that anything was struck.
 * Apart from the melody of one gun, which runs on from shot to shot, the handlers here keep no
 * state of their own.
 */
#include "sim/base/List.h"
#include "sim/content/Content.h"
#include "sim/content/Missile.h"
#include "sim/content/WeaponDef.h"
#include "sim/state/Enemy.h"
#include "sim/state/Events.h"
#include "sim/state/Player.h"
#include "view/base/Snd.h"
#include "view/world/Feedback.h"
#include "view/world/PlayerView.h"
#include "view/world/Scenery.h"

// The player's weapons.
namespace Dravo::View {

namespace {

constexpr float ShotVolume = 0.55f;

bool IsArrow(const WeaponDef& def) {
  return def.missile == Missile::Arrow || def.missile == Missile::FireArrow;
}

// A hook counts as thrown too, so it gets neither muzzle flash nor smoke nor casing.
bool IsThrown(const WeaponDef& def) {
  return def.throwsBlades || def.hold == HoldMode::Throw || def.course == Course::Hook;
}

// The first match wins, so the order matters: with range 14 and damage 20 a gun sounds heavy,
// although its range would also do for a rifle. With range 10 and damage 6, a magazine of 6 gives
// the revolver and one of 8 the pistol.
std::string_view ShotSound(const WeaponDef& def) {
  if (IsArrow(def)) return "Bow";
  if (def.special == WeaponSpecial::Gatling) return "Shot_gatling";
  if (IsThrown(def)) return "Throw";
  if (def.pellets > 1) return "Shot_shotgun";
  if (def.range >= 20 || def.damage >= 18) return "Shot_heavy";
  if (def.range >= 13) return "Shot_rifle";
  return def.damage >= 5 && def.magSize < 7 ? "Shot_revolver" : "Shot_pistol";
}

struct BlowLook {
  Blow blow;
  float seconds;         // of the swing
  std::string_view hit;  // the sound when it lands
};
// The number of a blow is its index here, so a new blow needs its row at the same place as in the
// enum.
constexpr BlowLook BlowLooks[] = {
    {Blow::Club, 0.15f, "MeleeBonk"},   {Blow::Blade, 0.15f, "MeleeClang"}, {Blow::Knife, 0.15f, "MeleeClang"},
    {Blow::Lance, 0.24f, "MeleeClang"}, {Blow::Whip, 0.2f, "MeleeCrack"},   {Blow::Pick, 0.22f, "MeleeBang"},
    {Blow::Hammer, 0.22f, "MeleeBang"},
};
static_assert(InOrder(BlowLooks, &BlowLook::blow));

// A name without a definition counts as a club, so the result can still be used as an index into
// the table.
Blow BlowOf(std::string_view weapon) {
  const WeaponDef* def = Content::FindWeapon(weapon);
  return def ? def->blow : Blow::Club;
}

}  // namespace

// The kind completes the name of a sequence of two frames, as in fx_muzzle_rifle. The caller may
// still change the effect through the reference, as the shot does with its colours.
Effects::Fx& Feedback::MuzzleFlash(Vec2 muzzle, Vec2 dir, std::string_view kind, float life) {
  Effects::Fx& f = fx.New(muzzle, Art::Seq("fx_muzzle_" + std::string(kind), 2), life, TopFxOrder);
  f.item.angle = Angle(dir);
  return f;
}

// Each full magazine is a melody of its own.
void Feedback::PlayHarmonicaNote() {
  // Semitones above the key. A row has seven notes, so the tune can't be longer than that.
  constexpr int scales[][7] = {
      {0, 2, 4, 5, 7, 9, 11},   // major
      {0, 2, 3, 5, 7, 8, 10},   // minor
      {0, 2, 3, 5, 7, 9, 10},   // Dorian
      {0, 2, 4, 5, 7, 9, 10},   // Mixolydian
      {0, 2, 3, 5, 7, 8, 11},   // harmonic minor
      {0, 3, 5, 6, 7, 10, 12},  // blues
  };
  // A new melody begins while at most one round is missing, or when all notes are played. With
  // room for 12 rounds, that is at 12 or 11 in the magazine.
  const WeaponInst& gun = w->player.Weapon();
  if (gun.mag >= gun.Cap() - 1 || nextNote >= int(tune.size())) {
    const int scale = RandomInt(0, int(std::size(scales))), key = RandomInt(-5, 5);
    for (size_t i = 0; i < tune.size(); i++) tune[i] = scales[scale][i] + key;
    // Shuffles from the back: each note changes places with one at or before it. The upper bound
    // of RandomInt is exclusive, hence k + 1.
    for (int k = int(tune.size()) - 1; k >= 0; k--) std::swap(tune[size_t(k)], tune[size_t(RandomInt(0, k + 1))]);
    nextNote = 0;
  }
  // Twelve semitones double the pitch: note 12 plays at 2, note 0 at 1, and note -5 at about 0.75.
  Snd::Play("Harp_note", 0.55f, std::pow(2.f, float(tune[size_t(nextNote++)]) / 12), 0);
}

// Without a definition there is nothing to choose by, so the whole event is dropped, even its mark
// on the HUD.
void Feedback::On(const ShotEvent& e) {
  const WeaponDef* def = Content::FindWeapon(e.weapon);
  if (!def) return;
  const Vec2 d = e.aim, p = e.muzzle;
  const bool firearm = !IsThrown(*def) && !IsArrow(*def);
  const bool big = e.bullets > 2 || def->heavyKick;
  playerView.Fires(big);
  if (!firearm) {
    playerView.Throws();
  } else {
    // Only firearms scare; arrows and thrown weapons leave the scenery as it is.
    scenery.Scare(p);
    const std::string_view kind = def->pellets >= 2 ? "shotgun" : def->range >= 13 ? "rifle" : "pistol";
    Effects::Fx& flash = MuzzleFlash(p, d, kind, 0.12f);
    // Both ends get the same colour, so the flash keeps it for its whole life.
    flash.startColor = flash.endColor = Art::ColorOf(e.flash);
    constexpr int smokeOrder = FlashOrder + 100;
    fx.Smoke(p + d * 0.45f, d * 0.8f + Up * 0.7f, {1, 1, 1, 0.55f}, 0.55f, smokeOrder);
    fx.Flash(p + d * 0.3f, big ? 5 : 3.2f, {1, 0.8f, 0.45f, 0.8f}, 0.07f);
    fx.Puff(p + d * 0.4f, "fx_smoke", {0.9f, 0.88f, 0.82f, 0.35f},
            {.life = 0.5f, .vel = d * 1.2f + Up * 0.6f, .startScale = 0.5f, .endScale = 1.3f, .order = smokeOrder});
    fx.Casing(w->player.pos + Up * 0.45f, d, def->pellets > 1);
    // Only for shotguns and cannons. Twin pistols with an extra bullet also fire three at once, but do not count.
    const bool wideFlash = e.bullets >= 3 ? def->special != WeaponSpecial::Twins : def->course == Course::CannonBall;
    if (wideFlash)
      fx.Play(p + d * 0.42f, "fx_blast", {.frames = 5, .life = 0.2f, .order = TopFxOrder + 100, .angle = Angle(d)});
  }

  const std::string_view sound = ShotSound(*def);
  const bool harmonica = def->special == WeaponSpecial::Ramp;
  // The shot of the harmonica gun is quieter than others, because a note is played on top of it.
  Snd::Play(sound, def->special == WeaponSpecial::Gatling ? 0.8f : harmonica ? 0.36f : ShotVolume, 1, 0.04f);
  if (firearm) {
    // The number of bullets is asked first: a gun with a heavy kick that fires three at once
    // shakes by 0.18, not 0.22. The kick goes against the aim.
    feel.Shake(e.bullets > 2 ? 0.18f : def->heavyKick ? 0.22f : 0.05f);
    feel.Kick(d * (big ? -0.12f : -0.04f));
  }
  if (harmonica) PlayHarmonicaNote();
  hud.Fired();
}

void Feedback::On(const WindupEvent& e) {
  BlowOf(e.weapon) == Blow::Whip ? Snd::Play("Whip_whirl", 0.6f) : Snd::Play("KnifeSwish", 0.6f, 0.75f);
}

// This is the swing alone, whether it meets anything or not. The sound of the impact belongs to
// MeleeHitEvent.
void Feedback::On(const SlashEvent& e) {
  const Vec2 p = e.hands, d = e.aim;
  const Blow blow = BlowOf(e.weapon);
  const bool lance = blow == Blow::Lance;
  const float length = BlowLooks[int(blow)].seconds;
  playerView.Strikes(e.weapon, d, e.reach, length);

  if (blow == Blow::Whip) {
    // The whip cracks at its full reach, even in empty air.
    const Vec2 tip = p + d * e.reach;
    fx.Play(tip, "fx_spark", {.frames = 4, .life = 0.14f, .order = TopFxOrder, .scale = 2});
    fx.Puff(tip, "fx_smoke", {1, 0.96f, 0.88f, 0.6f},
            {.life = 0.25f, .startScale = 0.5f, .endScale = 1.2f, .order = TopFxOrder});
    Snd::Play("MeleeCrack", 1, 1.1f, 0.04f);
    feel.Shake(0.12f);
  } else if (blow == Blow::Knife || lance) {
    // Three specks mark the outer part of the thrust, at 3/5, 4/5 and all of its reach: with a
    // reach of 2, at 1.2, 1.6 and 2.
    for (int j = 3; j <= 5; j++) {
      fx.Puff(p + d * (float(j) * e.reach / 5), "px", {1, 0.97f, 0.85f, 0.7f},
              {.life = 0.08f, .vel = d * 3, .startScale = 0.9f, .endScale = 0.3f, .order = TopFxOrder});
    }
    Snd::Play("KnifeSwish", 0.9f, lance ? 0.8f : 1.25f);
  } else {
    // The hammer gets its thud and shake in addition to the arc and the whoosh below.
    if (blow == Blow::Hammer) {
      feel.Shake(0.2f);
      Snd::Play("HitThud", 0.7f, 0.9f, 0.08f);
    }
    // If the picture of the arc can't be played, seven specks stand in for it, a fan from -54 to
    // 54 degrees in steps of 18.
    if (!fx.Play(p + d * (0.6f * e.reach), "fx_slash",
                 {.frames = 4, .life = 0.16f, .order = TopFxOrder, .scale = 2, .angle = Angle(d)})) {
      for (int degrees = -54; degrees <= 54; degrees += 18) {
        fx.Puff(p + Rot(d, float(degrees)) * (0.8f * e.reach), "px", {1, 1, 0.9f, 1},
                {.life = 0.18f, .startScale = 2, .endScale = 0.5f, .order = TopFxOrder});
      }
    }
    Snd::Play("Whoosh", 0.8f, 1.5f, 0.1f);
  }
  hud.Fired();
}

void Feedback::On(const MeleeHitEvent& e) {
  const Blow blow = BlowOf(e.weapon);
  const bool parries = e.what == MeleeHitEvent::Parries;
  Snd::Play(parries ? "MeleeParry" : BlowLooks[int(blow)].hit, 1, Random(0.92f, 1.08f));
  // A parried blow is only heard: no shake, no halt, no spark.
  if (parries) return;
  // Heavy weapons come before critical hits in the choices below: a critical blow of a hammer
  // shakes by 0.45, not 0.35, but still gets the extra sound.
  const bool bang = blow == Blow::Hammer || blow == Blow::Pick, crit = e.what == MeleeHitEvent::Crit;
  if (crit) Snd::Play("MeleeCrit", 0.9f);
  feel.Shake(bang ? 0.45f : crit ? 0.35f : 0.22f);
  feel.HitStop(bang ? 0.07f : crit ? 0.06f : 0.04f);
  fx.Play(e.at, "fx_spark", {.frames = 4, .life = 0.12f, .order = TopFxOrder, .scale = bang ? 3.f : 2.f});
}

void Feedback::On(const BellEvent&) {
  Snd::Play("Bell_tiny", 0.55f, 1, 0.02f);
}

void Feedback::On(const FullEvent&) {
  Snd::Play("Charge_full", 0.7f, 1, 0);
  fx.Flash(w->player.Hand(), 1.6f, {1, 1, 1, 0.55f}, 0.14f);
}

// The camera is kicked along the recoil, while the dust gets the opposite direction.
void Feedback::On(const RecoilEvent& e) {
  feel.Kick(e.dir * 0.3f);
  feel.Shake(0.3f);
  fx.Dust(e.at, 4, 1, -e.dir);
}

void Feedback::On(const OverheatEvent& e) {
  const Vec2 p = e.at;
  Snd::Play("Fail", 0.6f, 0.8f);
  Snd::Play("ReloadClick", 0.7f, 0.7f);
  ShowPlayerText("Overheated!", {.color = {1, 0.6f, 0.3f, 1}});
  for (int i = 0; i < 8; i++) {
    fx.Puff(p + Up * 0.5f + e.aim * 0.7f, "fx_dust", {0.85f, 0.85f, 0.85f, 0.7f},
            {.life = 0.8f,
             .vel = Up * Random(1, 2.2f) + Disc() * 0.6f,
             .startScale = 0.5f,
             .endScale = 1.4f,
             .order = TopFxOrder});
  }
}

void Feedback::On(const DryEvent&) {
  Snd::Play("Dry", 0.6f, 1, 0.05f);
  ShowPlayerText("Out of ammo", {.color = {0.9f, 0.6f, 0.5f, 1}, .life = 0.7f});
}

void Feedback::On(const SwapEvent&) {
  Snd::Play("Swap", 0.7f, 1, 0.06f);
  playerView.SpinsGun(0.18f);
}

void Feedback::On(const ReloadEvent&) {
  Snd::Play("ReloadClick", 0.7f);
  // Two casings drop at each reload, however many rounds were fired.
  for (int i = 0; i < 2; i++) fx.Casing(w->player.pos + Up * 0.45f, w->player.aim);
}

void Feedback::On(const PerfectReloadEvent&) {
  Snd::Play("Perfect", 0.9f);
  playerView.SpinsGun(0.35f);
  ShowPlayerText("Perfect reload!", {.color = {1, 0.85f, 0.3f, 1}, .life = 0.8f});
  fx.Flash(w->player.Hand(), 2.5f, {1, 0.85f, 0.4f, 0.6f}, 0.2f);
}

void Feedback::On(const ReloadFailEvent&) {
  Snd::Play("Fail", 0.5f, 1.4f);
  ShowPlayerText("Fumbled!", {.color = {0.9f, 0.5f, 0.4f, 1}, .life = 0.7f});
}

void Feedback::On(const DiceEvent& e) {
  constexpr std::string_view faces[] = {"⚀", "⚁", "⚂", "⚃", "⚄", "⚅"};
  // Clamped because it becomes an index: a 0 would show as a one, with its "x0.5". The factors are
  // only text here.
  const int die = Clamp(e.number, 1, 6);
  const std::string text = std::string(faces[die - 1]) + (die == 6 ? "  x3" : die == 1 ? "  x0.5" : "");
  ShowPlayerText(text, {.color = die >= 5   ? Color{1, 0.85f, 0.3f, 1}
                                 : die <= 2 ? Color{0.8f, 0.6f, 0.55f, 1}
                                            : Color{},
                        .size = 1.1f,
                        .life = 0.7f});
}

void Feedback::ShowMarkedCard(Vec2 p, int card) {
  Snd::Play("Card", 0.5f, 1.1f, 0.1f);
  // The picture repeats after four cards, while the glow further down has a colour for 0 to 3
  // only. Card 5 thus shows picture 1 with the golden glow. If the picture is missing, a glint
  // takes its place.
  const Sprite* sprite = Art::TryGet("pj_card_" + std::to_string(card & 3));
  Effects::Fx& f = fx.New(p + Up * 0.35f, sprite ? sprite : Art::Get("fx_glint"), 0.9f, TopFxOrder);
  f.startScale = 2.2f;
  f.endScale = 1.6f;
  f.spin = 40;
  f.endColor = {1, 1, 1, 0};
  f.vel = Up * 0.7f;
  constexpr Color glow[] = {
      {1, 0.56f, 0.3f, 0.6f}, {0.56f, 0.9f, 0.44f, 0.6f}, {1, 0.5f, 0.62f, 0.6f}, {0.88f, 0.88f, 1, 0.6f}};
  fx.Flash(p, 2.2f, card >= 0 && card < 4 ? glow[card] : Color{1, 0.82f, 0.38f, 0.6f}, 0.18f);
}

// A marked card appears in the world, at the place of the event; any other goes to the HUD.
void Feedback::On(const PlayingCardEvent& e) {
  if (e.marked) return ShowMarkedCard(e.at, e.card);
  Snd::Play("Card", 0.7f, 1, 0.06f);
  hud.CardDrawn(e.card);
}

void Feedback::On(const PokerHandEvent& e) {
  hud.PokerHand(e.name, Art::ColorOf(e.color));
}

void Feedback::On(const MirrorShotEvent& e) {
  Snd::Play("CylinderClose", 1, 1.4f);
  ShowPlayerText("Pocket Mirror!", {.color = {0.8f, 0.85f, 1, 1}});
  fx.Flash(e.at + Up * 0.5f, 3, {0.6f, 0.7f, 1, 0.7f}, 0.25f);
}

void Feedback::On(const GrazeEvent&) {
  Snd::Play("Perfect", 1, 0.8f);
  ShowPlayerText("x3", {.color = {1, 0.8f, 0.3f, 1}, .size = 1.2f, .life = 0.8f});
  feel.SlowMo(0.25f, 0.4f);
  fx.Flash(w->player.pos + Up * 0.5f, 4, {1, 0.8f, 0.3f, 0.8f}, 0.3f);
}

}  // namespace Dravo::View
