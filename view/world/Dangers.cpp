/*
 * Shows what may hurt on the ground. Sync(dt) goes through the world's hazards, then its bombs,
 * then what falls in a boss fight. Hazards and bombs each get a figure looked up by id, which
 * carries the spark timer and the longest warning time from one call to the next. Falling things
 * have no figure: they are drawn straight into the scene from their landing place and the seconds
 * left.
 */
#include "view/world/Dangers.h"

#include "sim/base/Vec.h"
#include "sim/content/Stats.h"
#include "sim/enemies/BossFx.h"
#include "sim/enemies/InHand.h"
#include "sim/world/Bomb.h"
#include "sim/world/Hazard.h"
#include "sim/world/Player.h"

namespace Dravo::View {

constexpr float TumbleSpeed = 700;  // degrees a second, of rocks
constexpr int LastShotRing = 7;     // of a volley that went up; the rings after it are pots

// What will land in so many seconds comes in over the upper edge of the screen, and its shadow grows.
void Dangers::DrawFalling(SpriteItem item, Vec2 to, float left) {
  constexpr float speed = 24, shadowFrom = 0.6f;
  // The landing place decides whether it is seen, not the thing itself, which may still be far
  // above. At zero seconds or less it has landed and nothing more is drawn.
  if (!item.sprite || left <= 0 || !InView(to, 2, 1, 1) || fog.InSecretRoom(to)) return;
  if (left < shadowFrom) {
    SpriteItem shadow;
    Show(shadow, Art::Get("fx_shadow"), to, GroundFxOrder + 1);
    // With 0.3 seconds left near is 0.5, so the shadow has scale 0.95 and alpha 0.7. It is drawn
    // before the test for the upper edge, since at 0.6 seconds the thing is still 14.4 units up.
    const float near = 1 - left / shadowFrom;
    shadow.scale = Vec2{1, 1} * (0.4f + 1.1f * near);
    shadow.color.a = 0.4f + 0.6f * near;
    scene->Draw(shadow);
  }
  Show(item, item.sprite, to + Up * (speed * left), Order(to.y, 3));
  if (item.pos.y > viewRect.Top() + 1) return;
  scene->Draw(item);
  // Air and dust behind it say how fast it comes.
  struct Streak {
    float aside, length, wide, strength;
  };
  constexpr Streak streaks[] = {{0, 1.7f, 0.4f, 0.4f}, {-0.2f, 2.3f, 0.0625f, 0.75f}, {0.16f, 2.8f, 0.0625f, 0.75f}};
  for (const Streak& s : streaks) {
    const std::array<Engine::Vec2, 2> ends{item.pos + Vec2{s.aside, 0.35f}, item.pos + Vec2{s.aside, s.length}};
    Engine::LineItem line;
    line.points = ends;
    line.width = s.wide;
    line.from = Color{1, 0.93f, 0.82f, s.strength};
    line.to = line.from.Fade(0);
    line.order = item.order - 1;
    line.shader = Shader::Sprite;
    scene->Draw(line);
  }
}

void Dangers::DrawFalling() {
  for (const Falling& falling : w->bossFx->falling) {
    if (falling.fire) continue;  // it springs up from the ground
    SpriteItem item;
    if (falling.ring == 0) {
      item.sprite = Art::Get("hz_rock_0");
      item.color = WallColor();
      // The angle runs down to zero with the time left, so the rock lands upright: 350 degrees at
      // half a second, 0 on the ground.
      item.angle = TumbleSpeed * falling.t;
    } else if (falling.ring <= LastShotRing) {
      item.sprite = Art::Get("pj_enemy");
    } else {
      item.sprite = Art::Get(InHand::Pot);
      item.scale = {2, 2};
    }
    DrawFalling(item, falling.pos, falling.t);
  }
}

void Dangers::Sync(float dt) {
  for (const Hazard* h : w->hazards) {
    // A hazard out of view or hidden by fog is not synced, so its warning starts to count only
    // once it is seen.
    if (InView(h->pos, 3, 3, 4) && !fog.Conceals(h->pos)) Sync(*h, dt);
  }
  for (const Bomb* b : w->bombs) Sync(*b, dt);
  DrawFalling();
}

void Dangers::Sync(const Hazard& h, float dt) {
  Danger& a = figures.Get<Danger>(h.id);
  a.at = h.pos;
  a.body.shaded = false;
  switch (h.kind) {
    case HazardKind::Quicksand:
      a.body.sprite = Art::Seq("hz_quicksand", 4)[size_t(Beat(time, 3, h.id) & 3)];
      a.body.shaded = true;
      a.body.order = QuicksandOrder;
      if (Often(0.8f, dt)) {
        fx.Puff(h.pos + Disc() * 0.4f, "fx_dust", {0.75f, 0.6f, 0.4f, 0.7f},
                {.life = 0.6f, .startScale = 0.3f, .endScale = 0.8f, .order = GroundFxOrder});
      }
      break;
    case HazardKind::Trap:
      a.body.sprite = Art::Get(h.sprung ? "hz_trap_closed" : "hz_trap");
      a.body.order = TrapOrder;
      a.body.scale = h.lethal ? Vec2{1.35f, 1.35f} : Vec2{1, 1};
      a.body.color = h.lethal ? Color{1, 0.82f, 0.78f, 1} : Color{};
      if (!h.sprung) AddGlint(h, 0.5f, 0.25f, {0.9f, 0.9f, 1, 1}, dt);
      break;
    case HazardKind::Fire:
      blazes.Sync(a, h, dt);
      break;
    case HazardKind::Water:
    case HazardKind::Pit:
      a.body.on = false;
      break;
    case HazardKind::Rockfall:
      SyncRockfall(a, h, dt);
      break;
    case HazardKind::Oil:
      SyncOil(a, h);
      AddGlint(h, 0.35f, 0.3f, h.slick ? Color{0.7f, 0.7f, 0.95f, 0.8f} : Color{1, 0.85f, 0.5f, 0.8f}, dt);
      break;
  }
}

void Dangers::AddGlint(const Hazard& h, float perSecond, float reach, Color c, float dt) {
  if (Often(perSecond, dt)) fx.Puff(h.pos + Disc() * reach, "fx_glint", c, {.life = 0.35f, .order = GroundFxOrder});
}

void Dangers::SyncRockfall(Danger& a, const Hazard& h, float dt) {
  const float left = Hazard::RockFall - h.t;
  SpriteItem rock;
  rock.sprite = Art::Get("hz_rock_0");
  rock.color = WallColor();
  rock.angle = TumbleSpeed * left;
  DrawFalling(rock, h.pos, left);
  a.body.sprite = Art::Seq("hz_rockfall", 4)[size_t(Beat(time, 2, h.id) & 3)];
  a.body.order = DangerOrder;  // over the rubble of those before it
  a.body.color = {1, 1, 1, 0.55f};
  // The mark on the ground shows until the fall is set off; from then on the warning ring and the
  // gravel take its place.
  a.body.on = !h.sprung;
  if (!h.sprung) return;
  warnings.Show({h.pos, Hazard::RockReach, WarningProgress(a, left)});
  if (Often(14, dt)) {  // gravel before the rock
    fx.Puff(h.pos + Vec2{Random(-0.4f, 0.4f), 3.5f}, "px", {0.6f, 0.55f, 0.5f, 1},
            {.life = 0.35f, .vel = {0, -9}, .order = TopFxOrder});
  }
}

// Puddles side by side differ by what their ids give.
void Dangers::SyncOil(Danger& a, const Hazard& h) {
  const int id = h.id;
  a.body.sprite = Art::Get((h.slick ? "hz_oil_" : "hz_whiskey_") + std::to_string(id % 3));
  // All of it comes from the id, so a puddle does not jump about between frames. Id 10 gives 370 %
  // 11 - 5 = 2 and 530 % 9 - 4 = 4, a shift of 0.07 and 0.14.
  a.at = h.pos + Vec2{float(id * 37 % 11 - 5), float(id * 53 % 9 - 4)} * 0.035f;
  a.body.scale = {1.5f + 0.1f * float(id % 4), 2 + 0.12f * float(id % 3)};
  a.body.order = PuddleOrder + id % 40;
  a.body.flipX = id % 2 == 0;
  // Below 0.8 it fades with its life: 0.4 gives alpha 0.5. A life of zero or less is drawn opaque.
  a.body.color = {1, 1, 1, h.life > 0 ? Clamp01(h.life / 0.8f) : 1};
}

// The share of the warning's time that has passed. It began when the danger was first in view.
float Dangers::WarningProgress(Danger& a, float left) {
  // Keeps the longest time seen: first called with 1.2 it gives 0, and later at 0.3 it gives 0.75.
  // With nothing to wait for it gives 1, which avoids a division by zero.
  a.warningTime = std::max(a.warningTime, left);
  return a.warningTime > 0 ? 1 - left / a.warningTime : 1;
}

void Dangers::Sync(const Bomb& b, float dt) {
  Danger& a = figures.Get<Danger>(b.id);
  const bool placed = b.kind == BombKind::Trap || b.keg;
  a.at = b.pos;
  a.lift = {0, b.height + 0.15f};
  a.body.shaded = false;
  a.body.order = Order(b.pos.y, 3);
  Shadow(a, a.at, b.keg ? 1 : 0.7f, b.height);

  // Where it harms the rider.
  float ring = BlastReach * b.radius * (b.byPlayer ? w->player.st->blastSize : 1);
  if (placed) {
    a.body.sprite = Art::Get(b.keg ? "ut_whiskeybarrel_end" : "hz_trap");
    // fmod keeps the angle small however long the clock runs; a keg turns the other way.
    a.body.angle = float(std::fmod((b.keg ? -420 : 600) * time, 360));
    a.body.scale = b.keg ? Vec2{1.5f, 1.5f} : Vec2{1, 1};
    if (!b.keg) ring = 0.65f;
  } else {
    const bool shell = b.kind == BombKind::Shell, bottle = b.kind == BombKind::Bottle;
    const int turns = shell ? 4 : 8;
    const Art::Frames& frames = Art::Seq(shell ? "pj_shell" : bottle ? "pj_bottle" : "pj_dynamite", turns);
    a.body.sprite = frames[size_t(b.landed ? 0 : Beat(time, 16, b.id) % turns)];
    a.body.angle = 0;
    a.body.scale = shell ? Vec2{1, 1} : Vec2{2, 2};
    // Once landed it blinks on every other beat; in the air the flash is set back to 0.
    SetFlash(a, b.landed && !(Beat(time, 14) & 1) ? 1 : 0, {1, 0.9f, 0.5f, 1});
    a.emitT -= dt;
    if (a.emitT <= 0) {
      // The timer starts anew rather than catching up, so a long frame still gives one spark.
      a.emitT = 0.03f;
      fx.Puff(a.at + Up * (b.height + 0.35f), "px", {1, 0.85f, 0.35f, 1},
              {.life = 0.25f, .vel = Disc() * 1.2f + Up, .startScale = 0.5f, .endScale = 0.15f, .order = TopFxOrder});
    }
  }
  // Flight and fuse count as one wait: 0.6 seconds left in the air and a fuse of 0.5 give 1.1.
  // After landing only the fuse remains.
  const float left = (b.landed ? 0 : b.dur - b.t) + b.fuse;
  if (b.fuse > LongestFuse) return;  // its owner sets it off, and warns of that
  // The ring lies where the bomb is headed, not where it is now.
  warnings.Show({b.to, ring, WarningProgress(a, left), b.byPlayer ? Warnings::Kind::Own : Warnings::Kind::Foe});
}

}  // namespace Dravo::View
