/*
 * Places carts and boats and draws each in three layers: the far side behind whoever sits in it,
 * the body, and an outline over the body. AddVehicleLayers reads a.at, a.lift and the body's order
 * and flip, so it is called after these are set. RollCart comes first in SyncCart, since the
 * distance it adds up in travelled picks the wheel picture and drives Rumble.
 */
#include "engine/App.h"
#include "sim/state/Player.h"
#include "view/base/Snd.h"
#include "view/world/PropView.h"

namespace Dravo::View {

namespace {

constexpr float ClackEvery = 1.1f;  // units of rail
constexpr float Pixel = 1.f / TilePixels;
constexpr Color Outline{1, 0.93f, 0.66f, 1};

}  // namespace

// From afar the outline is faint.
void PropView::AddVehicleLayers(Thing& a, const Prop& p, const std::string& key, float farOpacity) {
  const Vec2 at = a.at + a.lift;
  Show(a.farSide, Art::TryGet(key + "_b"), at, Order(p.pos.y + SeatHeight(p), 0) - 7);
  Show(a.outline, Art::TryGet(key + "_o"), at, a.body.order + 1);
  a.outline.flipX = a.farSide.flipX = a.body.flipX;
  // 0 from 3.4 units outwards and 1 from 1.2 units inwards. At 2.3 it is 0.5, which raises an
  // opacity of 0.34 to 0.67 before the pulse.
  const float near = Clamp01((3.4f - Dist(w->player.pos, p.pos)) / 2.2f);
  a.outline.color = Outline.Fade((farOpacity + (1 - farOpacity) * near) * (0.72f + 0.28f * Wave(time, 3.6, p.id)));
  if (w->player.cart == &p || w->player.boat == &p) a.outline.on = false;
}

float PropView::Rumble(const Prop& p) const {
  const Thing* a = Find<Thing>(p.id);
  // Lifts by a pixel on every other stretch of 1/2.4 units: 1.0 travelled gives 2, which is even,
  // while 1.3 gives 3 and no lift. A cart without a figure yet has none either.
  return a && std::abs(p.sv) > 3 && !(int(a->travelled * 2.4f) & 1) ? Pixel : 0;
}

// Its wheels clack over the joints of the rails; a fast one throws sparks and dust.
void PropView::RollCart(const Prop& c, Thing& a, float dt) {
  if (a.fresh) a.lastPos = c.pos;
  a.fresh = false;
  constexpr float leap = 2;  // no cart rolls so far in a frame: it was put there
  const float way = Dist(a.lastPos, c.pos), speed = std::abs(c.sv), before = a.travelled;
  // Stored even when the cart has leapt, so that the next frame measures from the new place.
  a.lastPos = c.pos;
  if (way >= leap) return;
  a.travelled += way;
  const float volume = Clamp01(1.2f - Dist(c.pos, w->player.pos) / 12);
  // True when a joint, at a multiple of 1.1, was passed in this frame, as on the way from 1.0 to
  // 1.2.
  const bool clacks = std::floor(before / ClackEvery) != std::floor(a.travelled / ClackEvery);
  if (clacks && volume > 0 && speed > 0.4f) {
    Snd::Play("Cart_clack", volume * (0.16f + 0.34f * std::min(speed / 11, 1.f)), 0.82f + 0.028f * speed);
    for (const float side : {90.f, -90.f}) {
      if (speed <= 6) break;
      fx.Puff(c.pos + Rot(c.axis, side) * 0.19f + Down * 0.1f, "px", {1, 0.8f, 0.4f, 1},
              {.life = 0.22f, .vel = Disc() * 0.8f - c.vel * 0.25f + Up * 0.8f, .startScale = 0.55f, .endScale = 0.2f});
    }
  }
  if (speed > 4 && !frozen && Often(14, dt)) fx.Dust(c.pos - Normalized(c.vel) * 0.5f, 1, 0.5f, c.vel * -0.08f);
}

void PropView::SyncCart(const Prop& c, Thing& a, float dt) {
  RollCart(c, a, dt);
  const std::string key =
      std::string(c.art == "minecart" ? "prop_trackcart_mine_" : "prop_trackcart_city_") + (Across(c) ? "h" : "v");
  const Sprite* body = Art::TryGet(key + (int(a.travelled * 5) & 1 ? "_f1" : "_f0"));
  a.at = c.pos + Up * VehicleFoot(c);
  a.body.sprite = body ? body : Art::Get("prop_railcart_v0");
  a.body.order = VehicleFrontOrder(c);
  a.lift = {c.flash > 0 ? (Engine::FrameNumber() & 2 ? Pixel : -Pixel) : 0, Rumble(c)};
  Shadow(a, a.at + Up * (Across(c) ? 0.12f : 0.3f), Across(c) ? 1.7f : 1.25f, 0);
  AddVehicleLayers(a, c, key, 0.34f);
}

void PropView::SyncBoat(const Prop& b, Thing& a, float dt) {
  const float speed = Length(b.vel);
  a.at = b.pos + Up * VehicleFoot(b);
  // Rounded to whole pixels. With a wave from -1 to 1 both strengths reach one pixel; the greater
  // one holds the boat there longer.
  a.lift = {0, std::nearbyint((speed > 1 ? 1.4f : 0.8f) * Wave(time, 2.2, b.id)) * Pixel};
  const Sprite* body = Art::TryGet("prop_boat_f");
  a.body.sprite = body ? body : Art::Get("prop_crate");
  a.body.flipX = b.axis.x < 0;
  a.body.order = Order(b.pos.y - 0.3f, 0);
  Shadow(a, a.at + Up * 0.1f, 1.9f, 0);
  AddVehicleLayers(a, b, "prop_boat", 0.3f);
  // A frozen boat is still placed and drawn; it just leaves no wake and makes no splash.
  if (frozen) return;
  if (speed > 0.8f && Often(4 + 2.5f * speed, dt)) {
    const Vec2 wake = b.pos - Normalized(b.vel) * 0.7f + Disc() * 0.25f + Down * 0.25f;
    if (w->Wet(wake))
      fx.Puff(wake, "fx_ring", {0.8f, 0.95f, 1, 0.5f},
              {.life = 0.7f, .vel = b.vel * -0.05f, .startScale = 0.35f, .endScale = 1.5f, .order = GroundFxOrder});
  }
  if (w->player.boat == &b && speed > 2 && Often(5, dt)) {
    Snd::Play("Splash", 0.18f, Random(0.8f, 1.1f), 0.05f);
  }
}

}  // namespace Dravo::View
