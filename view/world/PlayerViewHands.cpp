/*
 * Works out for each frame where the player's weapon, arms and hands are, and draws a few effects
 * around him. ShowArms fills a Hold with the plain aiming pose, and the pose steps then shift its
 * place and angle or hide the weapon. ShowAim, ShowWeapon and ShowHands only read the result, and
 * the hands come last because they take their drawing order from the weapon just shown. Recoil and
 * spin are only read here, while the times of strokes and throws run down in ShowArms.
 * ShowItemEffects stands apart from all this and reads the world directly.
 */
#include "engine/App.h"
#include "sim/base/Vec.h"
#include "sim/content/EnemyDef.h"
#include "sim/content/Stats.h"
#include "sim/content/WeaponDef.h"
#include "sim/player/Control.h"
#include "sim/player/Relics.h"
#include "sim/player/Trigger.h"
#include "sim/state/Enemy.h"
#include "sim/state/Player.h"
#include "sim/state/Room.h"
#include "sim/state/RunState.h"
#include "sim/state/TriggerState.h"
#include "view/base/Snd.h"
#include "view/world/GunGrips.h"
#include "view/world/PlayerView.h"

namespace Dravo::View {

namespace {

constexpr float BarrelDrop = 24;  // degrees that a barrel hangs down while he reloads
// Held behind him, the weapon lies at -3, the hands at -2 and the loaded round at -1, so all stay
// under the body at 0. Fewer layers would bring the round level with it.
constexpr int WeaponLayers = 3;   // drawing orders from his body to his weapon, for a hand and what it brings

// How the names of the player's pictures end, by what his arms do.
constexpr std::string_view OneHand = "_GUN", BothHands = "_LONG", DrawnBack = "_BACK";

// The sag is zero at both ends and greatest halfway, so the line still starts in the hand. Ten
// points need steps of 1/9 for the last to have t = 1.
void WhipLine(Figure& a, Vec2 hand, Vec2 tip, float sag) {
  for (int i = 0; i < 10; i++) {
    const float t = float(i) / 9;
    a.points[size_t(i)] = Lerp(hand, tip, t) + Down * (sag * std::sin(Pi * t)) + Up * (0.04f * std::sin(9 * t));
  }
  a.line.on = true;
  a.line.points = {a.points.data(), 10};
  a.line.width = 0.09f;
  a.line.from = {0.34f, 0.2f, 0.12f, 1};
  a.line.to = {0.5f, 0.34f, 0.2f, 1};
  a.line.shader = Shader::Sprite;
}

}  // namespace

// How the player holds the weapon in his hand. Each step of ShowArms changes what the one before it has left.
struct PlayerView::Hold {
  // The defaults below build on one another and run in the order of declaration: `weapon` needs
  // `p`, `def` needs `weapon`, and so on. Moving a field above one that it uses would read it
  // before it is set.
  const Player& p;
  Vec2 feet;
  const WeaponInst& weapon = p.Weapon();
  const WeaponDef& def = *weapon.def;
  const TriggerState& trigger = *p.trigger;
  bool melee = def.HandToHand(), whip = def.blow == Blow::Whip;
  bool thrown = def.throwsBlades || def.hold == HoldMode::Throw;
  // Of what is thrown: from 0 to 1 while he draws it back over his shoulder.
  float drawnBack = !thrown                                 ? 0
                    : trigger.windupT > 0 && def.windup > 0 ? 1 - trigger.windupT / def.windup
                                                            : trigger.charge;
  // With a windup of 0.5 s and 0.2 s left, drawnBack is 0.6, so the picture with the arm drawn
  // back is used. A whip counts from the first moment of its windup.
  bool windsUp = drawnBack > 0.4f || (whip && trigger.windupT > 0);
  bool behind = HeldBehind(p.aim);
  float aimAngle = Angle(p.aim), side = p.aim.x < 0 ? -1 : 1;
  float reloadShare = trigger.reloading ? Clamp01(trigger.reloadT / std::max(trigger.reloadTotal, 0.01f)) : 0;

  Vec2 at{};  // of the weapon
  float angle = 0;
  bool hidden = false;           // it has left his hand, or is a whip, which is drawn as a line
  std::optional<Vec2> fistAt{};  // none: on the weapon's grip
};

// The pose steps only ever hide the weapon and never show it again, so a later step cannot undo
// what an earlier one has hidden.
void PlayerView::ShowArms(Person& a, Vec2 feet, float dt) {
  Hold h{w->player, feet};
  // The bob comes from the same bodyPose that ShowHands uses for the body picture, so weapon and
  // body rise together.
  h.at = feet + Up * Art::WalkBob(bodyPose);
  h.at += GripAt(h.p.aim, 0.13f * recoil);
  // A recoil of 1 tips the gun by 16 degrees and one of 1.6 by 25.6. `side` mirrors this, so that
  // the muzzle climbs whether he aims left or right.
  h.angle = h.aimAngle + h.side * recoil * 16;
  if (h.trigger.reloading) {
    h.at.y -= 0.06f;
    // The sine is 0 at the start and end of the reload and 1 halfway, so the gun tilts by up to 55
    // degrees and returns without a jump. The fast wave adds a slight rattle.
    h.angle += 3 * Wave(time, 40) + h.side * std::sin(h.reloadShare * Pi) * 55;
  }
  // A spin of 0.35 s makes two full turns, one of 0.7 s makes four. The extra angle reaches 0 as
  // the time runs out, so the gun ends on its aim.
  if (spin > 0) h.angle += h.side * spin / 0.35f * 720;
  stroke.t = std::max(0.f, stroke.t - dt);
  throwT = std::max(0.f, throwT - dt);

  if (IsStriking(h)) {
    PoseStroke(a, h);
  } else if (h.melee && h.whip && h.trigger.windupT > 0) {
    PoseWhip(a, h);
  } else if (h.def.special == WeaponSpecial::Melee && !h.def.thrust && !h.whip) {
    // Between blows a swung weapon rests 28 degrees off the aim, on the side that `swing` gives.
    h.angle = h.aimAngle + 28 * float(h.trigger.swing);
  }
  const int order = a.body.order + (h.behind ? -WeaponLayers : WeaponLayers);
  if (h.thrown) {
    PoseThrown(h);
  } else if (h.def.hold == HoldMode::Draw) {
    PoseBow(a, h, order);
  }
  ShowAim(a, h, dt);
  h.hidden |= InFlight(*w, h.def);
  ShowWeapon(a, h, order, dt);
  ShowHands(a, h);
}

// Sparks while he charges a shot, and the line of a gun that shows where it aims.
void PlayerView::ShowAim(Person& a, const Hold& h, float dt) {
  if (h.def.hold == HoldMode::FullCharge && h.trigger.charge > 0 && Often(40, dt)) {
    fx.Puff(
        h.at + Up * 0.22f - h.p.aim * 0.1f, "px", {1, 0.85f, 0.35f, 1},
        {.life = 0.25f, .vel = Disc() * 1.4f + Up * 1.5f, .startScale = 0.6f, .endScale = 0.2f, .order = TopFxOrder});
  }
  if (!h.def.aimLine || h.trigger.reloading || h.weapon.mag <= 0) return;
  // The shift from p.pos to feet carries the muzzle to where he is drawn, so the line starts at
  // the visible gun.
  const Vec2 from = h.p.Muzzle() + (h.feet - h.p.pos);
  const Vec2 to = w->SightEnd(from, h.p.aim, h.def.range * h.p.st->range, h.def.throughWalls);
  Line(a, from, to, 0.045f, {1, 0.22f, 0.16f, 0.6f}, {1, 0.22f, 0.16f, 0.18f});
  if (Often(20, dt))
    fx.Puff(to, "px", {1, 0.3f, 0.2f, 1}, {.life = 0.12f, .startScale = 0.7f, .endScale = 0.4f, .order = TopFxOrder});
}

// The comparison of ids ends the pose when he changes weapons in mid-stroke; otherwise the new
// weapon would finish the blow of the old one.
bool PlayerView::IsStriking(const Hold& h) const {
  return h.melee && stroke.t > 0 && stroke.weapon == h.def.id;
}

// A stroke, a thrust or the crack of a whip, as far as it has come.
void PlayerView::PoseStroke(Person& a, Hold& h) {
  // Runs from 0 to 1. IsStriking has made sure that time is left, and Strikes starts that time at
  // the length, so the length is not 0 here.
  const float t = 1 - stroke.t / stroke.length;
  if (h.whip) {
    // The whip shoots out in the first 35% of the time and comes back in the rest. At t = 0.675, n
    // is 0.5: half the reach, with a sag of 0.15.
    const float n = t < 0.35f ? t / 0.35f : 1 - (t - 0.35f) / 0.65f;
    WhipLine(a, h.at, h.at + stroke.dir * std::max(n * stroke.reach, 0.2f), t < 0.35f ? 0.05f : (1 - n) * 0.3f);
    h.hidden = true;
  } else if (h.def.thrust) {
    const bool lance = h.def.blow == Blow::Lance;
    // The thrust is deepest at about 43% of the stroke and back by about 87%, after which the
    // weapon rests until the time is up.
    const float n = std::sin(std::min(1.15f * t, 1.f) * Pi);
    h.at += stroke.dir * (n * (lance ? 0.3f : 0.55f));
    h.angle = h.aimAngle;
    if (!lance) return;
    // The fist's place is kept before `at` moves on to the lance's head; without it ShowHands
    // would put the hand out there.
    h.fistAt = h.at;
    const Vec2 tip = h.at + stroke.dir * (n * stroke.reach);
    Line(a, h.at, tip, 0.1f, {0.62f, 0.44f, 0.26f, 1}, {0.86f, 0.8f, 0.7f, 1}, Shader::Sprite);
    h.at = Lerp(h.at, tip, 0.92f);
  } else {
    const float arc = h.def.special == WeaponSpecial::Melee ? 1.15f * h.def.arc : 60;
    // Fast at first, then slowing down. With an arc of 60 and a swing of 1, half the time gives n
    // = 0.75 and an angle 30 degrees past the aim, after a start 60 degrees before it.
    const float n = Clamp01(1 - (1 - t) * (1 - t));
    h.angle = h.aimAngle + (2 * arc * n - arc) * float(h.trigger.swing);
    h.at = h.feet + Up * 0.42f + Direction(h.angle) * 0.42f;
  }
}

// The whip whirls over his head before it cracks.
void PlayerView::PoseWhip(Person& a, Hold& h) {
  const Vec2 centre = h.feet + Vec2{h.side * 0.12f, 0.98f};
  for (int i = 0; i < 14; i++) {
    // These angles are in radians, unlike those of Direction. Over the windup the whip turns by 9,
    // nearly one and a half rounds, and its tip trails the hand's end by 5.2, which curls it into
    // a spiral.
    const float f = float(i) / 13, turn = (1 - h.trigger.windupT / std::max(h.def.windup, 0.01f)) * 9 - 5.2f * f;
    const float r = 0.12f + 0.55f * f;
    a.points[size_t(i)] = centre + Vec2{r * std::cos(turn), 0.35f + 0.42f * r * std::sin(turn)};
  }
  constexpr Color leather{0.34f, 0.2f, 0.12f, 1};
  // This call sets width, colour and shader with just two points. The next line puts in all 14 and
  // so has to follow it.
  Line(a, a.points[0], a.points[1], 0.09f, leather, leather, Shader::Sprite);
  a.line.points = {a.points.data(), 14};
  h.hidden = true;
  h.angle = 90;
}

// While he draws back, the weapon rises, moves behind him and tilts, up to 75 degrees at full
// draw, where it also trembles. Right after a throw the hand stays forward, and the weapon shows
// only if another is ready.
void PlayerView::PoseThrown(Hold& h) const {
  const bool reloading = h.trigger.reloading;
  if (h.drawnBack > 0) {
    h.at += Up * (0.2f * h.drawnBack) - h.p.aim * (0.5f * h.drawnBack);
    h.angle -= h.side * 75 * h.drawnBack;
    if (h.drawnBack >= 1) h.at += Disc() * 0.02f;
  } else if (throwT > 0) {
    h.at += h.p.aim * 0.3f;
    h.hidden |= reloading || h.weapon.mag <= 0;
  } else {
    // The later limit wins for a weapon with HoldMode::Throw: at 0.7 of its reload it is still
    // hidden, while other thrown weapons that are not melee already show from 0.6.
    h.hidden |=
        reloading && ((!h.melee && h.reloadShare < 0.6f) || (h.def.hold == HoldMode::Throw && h.reloadShare < 0.8f));
  }
  h.hidden |= !h.melee && h.weapon.mag <= 0 && !reloading;
}

void PlayerView::PoseBow(Person& a, Hold& h, int order) {
  const float charge = h.trigger.charge;
  // Takes back the tilt that ShowArms gave for reloading, since a bow stays on its aim.
  if (h.trigger.reloading) h.angle = h.aimAngle;
  if (h.weapon.mag > 0 && !h.trigger.reloading) {
    // The arrow slides from 0.16 in front of the grip at no charge to 0.1 behind it at full
    // charge.
    Show(a.arrow, Art::TryGet(charge >= 1 ? "pj_arrow_full" : "pj_arrow"), h.at + h.p.aim * (0.16f - 0.26f * charge),
         order + (h.behind ? 0 : 1));
    a.arrow.angle = h.aimAngle;
  }
  // Comes after the arrow is placed, so the bow trembles while the arrow keeps still.
  if (charge > 0) h.at += Disc() * (0.012f * charge);
}

void PlayerView::ShowWeapon(Person& a, const Hold& h, int order, float dt) {
  const std::string_view state = h.trigger.reloading ? "open" : GunState(recoil > 0.5f, h.p.aim);
  const float scale = h.melee ? 1.35f : h.thrown ? 1.5f : 1;
  Show(a.weapon, Art::Gun(h.def.Sprite(), state), h.at, order);
  a.weapon.on = a.weapon.on && !h.hidden;
  a.weapon.angle = h.angle;
  a.weapon.flipY = h.side < 0;
  a.weapon.scale = {scale, scale};
  a.weapon.color = {};
  if (h.def.special == WeaponSpecial::Gatling && h.trigger.gatlingSpin > 0.7f) {
    a.weapon.color = {1, 0.8f, 0.65f, 1};
    if (Often(20, dt))
      fx.Puff(h.at + h.p.aim * 0.8f, "fx_smoke", {1, 1, 1, 0.4f}, {.life = 0.6f, .vel = Up * 1.2f, .startScale = 0.4f});
  }
  if (h.trigger.reloading && a.weapon.on) {
    // Copied once the weapon has its final place, angle and flip, so the barrel starts out exactly
    // on the gun. The factor 5 with the clamp drops it fully by about 6% of the reload and lifts
    // it again in the last 6%.
    barrel = a.weapon;
    barrel.sprite = Art::TryGet(h.def.Sprite() + "_barrel");
    barrel.angle -= h.side * BarrelDrop * Clamp01(5 * std::sin(h.reloadShare * Pi));
  }
  if (h.trigger.charge >= 1 && a.weapon.on) {
    a.bowGlow = a.weapon;
    a.bowGlow.shader = Shader::Additive;
    a.bowGlow.color = {1, 1, 1, 0.35f + 0.65f * std::abs(Wave(time, 14))};
    a.bowGlow.order = order + 1;
  }
}

// The arms belong to his picture; only the hands show again in front of what they hold.
void PlayerView::ShowHands(Person& a, const Hold& h) {
  const bool strikes = throwT > 0 || IsStriking(h);
  // His other hand goes from the belt to the open gun and back, three times.
  const bool loads = h.trigger.reloading && !h.melee && !h.thrown && h.def.hold != HoldMode::Draw;
  // At a share of 0.5 this gives 0.5, so hand and round are seen; at 0.3 it gives 0.9, and the
  // hand is away at the belt.
  const float trip = std::fmod(3 * h.reloadShare, 1.f);
  const bool brings = loads && trip > 0.3f && trip < 0.75f;
  const bool both = !strikes && !h.windsUp && (loads ? brings : !h.def.handgun && !h.melee && !h.thrown);
  // The hurt picture is never replaced. A hidden weapon leaves the body as it is, except in a
  // stroke or windup, where the arm must still move.
  if (bodyPose != Art::Hurt && (strikes || h.windsUp || !h.hidden)) {
    const std::string_view way = h.windsUp ? DrawnBack : both ? BothHands : OneHand;
    const std::string skin(Skin());
    const Sprite* body =
        strikes ? Art::Char(skin, h.p.aim, Art::Aim) : Art::Char(skin + std::string(way), h.p.aim, bodyPose);
    // Without a matching picture the body keeps the one that it already has.
    if (body) a.body.sprite = body;
  }
  if (h.hidden) return;
  const Vec2 along = Direction(h.angle);
  const Sprite* fist = Art::Fist(Skin());
  Show(hand, fist, h.fistAt.value_or(h.at - along * 0.12f), a.weapon.order + 1);
  const Vec2 ahead = h.at + along * 0.16f;
  if (both) Show(otherHand, fist, ahead, a.weapon.order + 1);
  if (!brings) return;
  Show(round, Art::White(), ahead + Up * 0.08f, a.weapon.order + 2);
  round.scale = {0.094f, 0.156f};
  round.color = {0.93f, 0.74f, 0.32f, 1};
}

void PlayerView::ShowItemEffects(float dt) {
  const Player& p = w->player;
  if (p.st->rattleBoots && !w->run.town && !w->playerDead && !p.cart && !p.boat) RattleRing(dt);
  if (!w->playerDead) CompassNeedle();

  const Room* room = w->CurRoom();
  // Runs on below 0 while no vault is open, so the first sparkle comes at once when one opens.
  sparkT -= dt;
  if (room && room->vault && room->opened && sparkT <= 0) {
    sparkT = 0.08f;
    fx.Puff(room->center + Vec2{Random(-3.2f, 3.2f), Random(-2.4f, 2.4f)}, "fx_glint", {1, 0.86f, 0.4f, 1},
            {.life = 0.6f, .vel = Up * 0.3f, .order = Order(room->center.y, 4)});
  }
  if (p.st->heat && (p.heatT > 2 || p.overheatT > 0) && Often(p.overheatT > 0 ? 30 : 10, dt)) {
    fx.Puff(
        p.Hand() + p.aim * 0.7f, "fx_dust", {0.8f, 0.8f, 0.8f, 0.6f},
        {.life = 0.6f, .vel = Up * 1.4f + Disc() * 0.3f, .startScale = 0.4f, .endScale = 1.1f, .order = TopFxOrder});
  }
}

// A ring shows how far his rattle boots hurt enemies.
void PlayerView::RattleRing(float dt) {
  constexpr float reach = RattleReach, flat = 0.72f;  // how flat a circle on the ground looks
  const Player& p = w->player;
  // Drawn at once from a local item, so nothing has to be switched off when the boots are gone.
  SpriteItem ring;
  Show(ring, Art::Get("fx_ring"), p.pos, GroundFxOrder);
  ring.scale = Vec2{1, flat} * 3.4f;
  ring.color = {0.5f, 0.95f, 0.35f, 0.2f + 0.08f * Wave(time, 5)};
  Art::Sharpen(ring);
  scene->Draw(ring);
  bool inside = false;
  // The enemy's radius is added, so touching the ring with its edge is enough.
  for (const Enemy* e : w->enemies) inside |= e->Touchable() && Dist(e->pos, p.pos) < e->r + reach;
  rattleT = std::max(0.f, rattleT - dt);
  if (inside && rattleT <= 0) {
    rattleT = 0.55f;
    Snd::Play("Rattle", 0.3f, 1.1f, 0.1f);
  }
  if (!Often(inside ? 16 : 5, dt)) return;
  const Vec2 edge = Direction(Random(0, 360));
  fx.Puff(p.pos + Vec2{edge.x, flat * edge.y} * reach, "px", {0.5f, 1, 0.35f, 0.8f},
          {.life = 0.5f, .vel = Up * 0.6f, .startScale = 0.8f, .endScale = 0.2f, .order = GroundFxOrder + 1});
}

void PlayerView::CompassNeedle() {
  const Player& p = w->player;
  const std::optional<Vec2> goal = CompassGoal(*w);
  if (!goal) return;
  const float far = Dist(*goal, p.pos);
  // On the goal itself there is no direction, so the needle points up. It sways by 6 degrees, but
  // only by 2 once the goal is nearer than 6.
  const float angle = Angle(far <= 0.01f ? Up : *goal - p.pos) + Wave(time, 7) * (far < 6 ? 2 : 6);
  const Vec2 dir = Direction(angle), off = Vec2{dir.x, 0.72f * dir.y} * 1.25f + Up * 0.1f;
  // Has to be a power of two, as the mask below wraps the index: -90 degrees gives -8, which
  // becomes 24, and 360 gives 32, which becomes 0.
  constexpr int ways = 32;
  const Art::Frames& needles = Art::Seq("ui_needle", ways);
  SpriteItem needle;
  Show(needle, needles[size_t(RoundEven(angle / 360 * ways) & (ways - 1))],
       p.pos + Vec2{std::round(TilePixels * off.x), std::round(TilePixels * off.y)} / TilePixels, AuraOrder);
  needle.color.a = far < 2.2f ? 0.35f : 0.8f + 0.2f * Wave(time, 5);
  scene->Draw(needle);
}

}  // namespace Dravo::View
