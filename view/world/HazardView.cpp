/*
 * Turns the simulation's hazards, bombs and falling boss dangers into pictures, once per call of
 * Sync. A hazard or bomb has a Figure, looked up by its id, whose place, sprite, order and colour
 * are set here, while dust, glints and sparks go to fx. Falling things have no Figure: DrawFalling
 * works out their pose from the seconds left alone and draws them straight into the scene.
 */
#include "view/world/HazardView.h"

#include "sim/enemies/BossDangers.h"
#include "sim/enemies/InHand.h"
#include "sim/state/Bomb.h"
#include "sim/state/Hazard.h"

namespace Dravo::View {

void HazardView::Sync(float dt) {
  for (const Hazard* h : w->hazards) {
    // Hazards out of view or in the dark are skipped, and so give off no dust or glints; bombs are
    // posed wherever they are.
    if (InView(h->pos, 3, 3, 4) && !fog.IsDark(h->pos)) Sync(*h, dt);
  }
  for (const Bomb* b : w->bombs) Sync(*b, dt);
  for (const Falling& f : w->bossDangers->falling) {
    constexpr int shot = 4;  // what bursts into more bullets than a shot is a pot
    // The pot is tested first, so it shows even when fire is set. One to four bullets look like a
    // shot, none like a rock.
    if (f.bullets > shot) {
      DrawFalling(Art::Get(InHand::Pot), f.pos, f.t, 2);
    } else if (!f.fire) {  // that springs up from the ground
      DrawFalling(Art::Get(f.bullets > 0 ? "pj_enemy" : "hz_rock"), f.pos, f.t);
    }
  }
}

// What lands in so many seconds tumbles down over its shadow, which grows.
void HazardView::DrawFalling(const Sprite* what, Vec2 to, float left, float size) {
  constexpr float speed = 24, tumbles = 700, seenFor = 0.6f;
  // With 0.6 seconds left it starts 14.4 above its mark with a shadow scaled to 0.4; at the
  // landing the shadow nears 1.5 and the angle 0.
  if (left <= 0 || left > seenFor) return;
  SpriteItem item, shadow;
  Show(item, what, to + Up * (speed * left), Order(to.y, 3));
  item.scale = {size, size};
  item.angle = tumbles * left;
  scene->Draw(item);
  Show(shadow, Art::Get("fx_shadow"), to, GroundFxOrder + 1);
  const float wide = 1.5f - 1.1f * left / seenFor;
  shadow.scale = {wide, wide};
  scene->Draw(shadow);
}

void HazardView::Sync(const Hazard& h, float dt) {
  Figure& a = figures.Get<Figure>(h.id);
  a.at = h.pos;
  a.body.shaded = false;
  switch (h.kind) {
    case HazardKind::Quicksand:
      a.body.sprite = Art::Seq("hz_quicksand", 4)[size_t(Beat(time, 3, h.id) & 3)];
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
      fireView.Sync(a, h, dt);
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

void HazardView::AddGlint(const Hazard& h, float perSecond, float reach, Color c, float dt) {
  if (Often(perSecond, dt)) fx.Puff(h.pos + Disc() * reach, "fx_glint", c, {.life = 0.35f, .order = GroundFxOrder});
}

void HazardView::SyncRockfall(Figure& a, const Hazard& h, float dt) {
  a.body.sprite = Art::Seq("hz_rockfall", 4)[size_t(Beat(time, h.sprung ? 14 : 2, h.id) & 3)];
  a.body.order = TrapOrder;
  a.body.color = {1, 1, 1, 0.55f};
  if (!h.sprung) return;
  // The time left is the whole fall less h.t, so the rock shows only for the last 0.6 seconds of
  // it.
  DrawFalling(Art::Get("hz_rock"), h.pos, Hazard::RockFall - h.t);
  const float flicker = std::abs(Wave(time, 16));
  a.body.color = {1, 1 - 0.7f * flicker, 1 - 0.8f * flicker, 1};
  if (Often(14, dt)) {  // gravel falls before the rock does
    fx.Puff(h.pos + Vec2{Random(-0.4f, 0.4f), 3.5f}, "px", {0.6f, 0.55f, 0.5f, 1},
            {.life = 0.35f, .vel = {0, -9}, .order = TopFxOrder});
  }
}

// Puddles side by side differ in picture, place and size, all by their ids.
void HazardView::SyncOil(Figure& a, const Hazard& h) {
  const int id = h.id;
  a.body.sprite = Art::Get((h.slick ? "hz_oil_" : "hz_whiskey_") + std::to_string(id % 3));
  // Replaces the place that Sync has set. Id 7 gives 259 % 11 - 5 = 1 and 371 % 9 - 4 = -2, a
  // shift of 0.035 across and -0.07 in height.
  a.at = h.pos + Vec2{float(id * 37 % 11 - 5), float(id * 53 % 9 - 4)} * 0.035f;
  a.body.scale = {1.5f + 0.1f * float(id % 4), 2 + 0.12f * float(id % 3)};
  // Puddles that overlap keep a fixed order among themselves, unless their ids differ by a
  // multiple of 40.
  a.body.order = PuddleOrder + id % 40;
  a.body.flipX = id % 2 == 0;
  // Fades over the last 0.8 seconds: 0.4 left gives half. A life of 0 or less does not fade but
  // shows in full.
  a.body.color = {1, 1, 1, h.life > 0 ? Clamp01(h.life / 0.8f) : 1};
}

void HazardView::Sync(const Bomb& b, float dt) {
  Figure& a = figures.Get<Figure>(b.id);
  a.at = b.pos;
  a.lift = {0, b.height + 0.15f};
  a.body.shaded = false;
  a.body.order = Order(b.pos.y, 3);
  Shadow(a, a.at, b.keg ? 1 : 0.7f, b.height);
  const bool placed = b.kind == BombKind::Trap || b.keg;
  placed ? PosePlaced(a, b) : PoseThrown(a, b, dt);

  // A ring shows where the bomb will go off.
  const float pulse = Wave(time, 12), wide = placed     ? (b.keg ? 2 * b.radius : 1.3f) * (0.85f + 0.15f * pulse)
                                             : b.landed ? 2 * b.radius
                                                        : 2 * b.radius * (0.8f + 0.2f * pulse);
  // Lies at the target, not under a bomb in flight. The ring of a placed trap is about 1.3 wide
  // whatever its radius; the others follow b.radius.
  Show(a.glow, Art::Get("fx_ring"), b.to, GroundFxOrder);
  a.glow.scale = {wide, 0.75f * wide};
  a.glow.color = b.byPlayer ? Color{1, 0.8f, 0.4f, 0.4f}
                 : placed   ? Color{1, 0.3f, 0.22f, 0.55f}
                            : Color{1, 0.2f, 0.1f, 0.55f + 0.25f * Wave(time, 20)};
}

void HazardView::PosePlaced(Figure& a, const Bomb& b) const {
  a.body.sprite = Art::Get(b.keg ? "ut_whiskeybarrel" : "hz_trap");
  a.body.angle = float(std::fmod((b.keg ? -420 : 600) * time, 360));
  a.body.scale = b.keg ? Vec2{1.5f, 1.5f} : Vec2{1, 1};
}

void HazardView::PoseThrown(Figure& a, const Bomb& b, float dt) {
  const bool shell = b.kind == BombKind::Shell, bottle = b.kind == BombKind::Bottle;
  const int turns = shell ? 4 : 8;
  const Art::Frames& frames = Art::Seq(shell ? "pj_shell" : bottle ? "pj_bottle" : "pj_dynamite", turns);
  // The same count loads the frames and wraps the beat, so the index stays in range. Once landed,
  // it rests on frame 0.
  a.body.sprite = frames[size_t(b.landed ? 0 : Beat(time, 16, b.id) % turns)];
  a.body.scale = shell ? Vec2{1, 1} : Vec2{2, 2};
  SetFlash(a, b.landed && !(Beat(time, 14) & 1) ? 1 : 0, {1, 0.9f, 0.5f, 1});
  a.emitT -= dt;
  if (a.emitT > 0) return;
  // Set anew rather than added to, so a slow frame gives one spark and no burst to catch up. At 60
  // frames a second, one comes every second frame.
  a.emitT = 0.03f;
  fx.Puff(a.at + Up * (b.height + 0.35f), "px", {1, 0.85f, 0.35f, 1},
          {.life = 0.25f, .vel = Disc() * 1.2f + Up, .startScale = 0.5f, .endScale = 0.15f, .order = TopFxOrder});
}

}  // namespace Dravo::View
