/*
 * Keeps one Actor for each id and turns it into sprites, shadows, lines and labels in the scene.
 * Get gives the actor, helpers such as Shadow, Light and Line fill its parts, and Draw puts them
 * into the scene. Get does not clear an actor that exists, so a part that is no longer wanted has
 * to be switched off through its on flag. The body is drawn at a.at plus a.lift, while the shadow
 * stays at the feet.
 */
#include "sim/world/RunState.h"
#include "sim/world/WorldState.h"
#include "view/world/WorldView.h"

namespace Dravo::View {

namespace {

constexpr float WalkHold = 0.12f;  // a walker that stops for a frame keeps walking on the screen
constexpr float HighUp = 0.7f;     // from here on only the shadow on the ground below tells where somebody is
constexpr Color CastColor{0.07f, 0.03f, 0.04f, 1};

}  // namespace

void WorldView::Reset(Actor& a) {
  a = Actor{};
  for (SpriteItem* item : {&a.shadow, &a.extra, &a.glow, &a.bar, &a.barFill, &a.tag, &a.tag2}) item->on = false;
  a.body.shaded = true;
  a.shadow.sprite = Art::Get("fx_shadow");
  a.line.on = a.label.on = a.label2.on = false;
  a.label.font = Art::Body();
  a.label2.font = Art::Title();
  a.label2.charSize = 0.085f;
}

// Makes the actor at the first request and marks it as seen at every one; Find does neither. The
// actor lies on the heap, so the reference holds even if the container grows.
WorldView::Actor& WorldView::Get(int id) {
  std::unique_ptr<Actor>& a = actors[id];
  if (!a) {
    a = std::make_unique<Actor>();
    Reset(*a);
  }
  a->seen = true;
  return *a;
}

WorldView::Actor* WorldView::Find(int id) const {
  const auto it = actors.find(id);
  return it == actors.end() ? nullptr : it->second.get();
}

WorldView::Actor* WorldView::Shown(int id) const {
  Actor* a = Find(id);
  return a && a->body.on && a->body.sprite ? a : nullptr;
}

void WorldView::Line(Actor& a, Vec2 from, Vec2 to, float width, Color c0, Color c1, Shader shader) {
  a.line.on = true;
  a.points[0] = from;
  a.points[1] = to;
  a.line.points = {a.points.data(), 2};
  a.line.width = width;
  a.line.from = c0;
  a.line.to = c1;
  a.line.shader = shader;
}

bool WorldView::Moving(Actor& a, Vec2 pos, float dt, float& speed) {
  speed = 0;
  // A new actor has no last place yet; without this, its first frame could count as a step.
  if (a.fresh) a.lastPos = pos;
  a.fresh = false;
  const float d = Dist(a.lastPos, pos);
  if (d > 0.004f) {
    a.moveT = WalkHold;
    // Frames shorter than 1/60 s count as 1/60 s, so a step of 0.05 gives a speed of 3 at most.
    // With no time passed the speed stays 0.
    if (dt > 0) speed = d / std::max(dt, 1 / 60.f);
  } else {
    // From 0.12 it takes eight still frames at 60 a second to fall below 0: for seven the walk
    // goes on.
    a.moveT -= dt;
  }
  a.lastPos = pos;
  return a.moveT > 0;
}

void WorldView::SetFlash(Actor& a, float amount, Color c) {
  a.body.flash = amount;
  a.body.flashColor = c;
  a.body.burns = amount >= 1;  // or white would take the colour of the lamps
}

// Colours get stronger away from black, so that dark lines stay, and with them the face.
void WorldView::LightUp(Actor& a, float amount) {
  SetFlash(a, -amount, {0, 0, 0, 1});
}

// What is off the ground throws a smaller and fainter shadow.
void WorldView::Shadow(Actor& a, Vec2 feet, float width, float lift) {
  // At a lift of 2 the shadow has 0.7 of its width and half its strength. From 4 on it has faded
  // out, while its size stops shrinking at half.
  const float k = Clamp(1 - 0.15f * lift, 0.5f, 1.f) * width;
  a.shadow.on = true;
  a.shadow.pos = feet + Down * 0.05f;
  a.shadow.scale = {k, k};
  a.shadow.order = ShadowOrder;
  a.shadow.color = {1, 1, 1, Clamp01(1 - 0.25f * lift)};
}

void WorldView::Show(SpriteItem& item, const Sprite* sprite, Vec2 at, int order) {
  item.on = sprite != nullptr;
  item.sprite = sprite;
  item.pos = at;
  item.order = order;
}

float WorldView::Passed(Actor& a, float left) {
  // The longest time seen stands for the whole warning: first 2 left, then 0.5, gives 1 - 0.5 / 2
  // = 0.75.
  a.warned = std::max(a.warned, left);
  return a.warned > 0 ? 1 - left / a.warned : 1;
}

// A glow around something that shines. In the dark the light map does most of the work.
void WorldView::Light(Actor& a, Vec2 at, float size, Color c, int order) const {
  Show(a.glow, Art::Glow(), at, order);
  a.glow.shader = Shader::Additive;
  a.glow.angle = 0;
  a.glow.scale = {size / 2, size / 2};
  a.glow.color = {c.r, c.g, c.b, std::min(1.f, c.a * (lights.Dark() ? 0.3f : 1))};
}

void WorldView::Glow(Actor& a, Vec2 fire, float strength) const {
  const float flicker = 0.9f + 0.2f * Engine::Noise(8 * time, fire.x + fire.y);
  Show(a.glow, Art::FireLight(), {std::nearbyint(32 * fire.x) / 32, std::nearbyint(32 * fire.y) / 32}, PoolOrder);
  a.glow.shader = Shader::Additive;
  a.glow.color = {1, 0.6f, 0.25f, std::min(1.f, (lights.Dark() ? 0.25f : 0.38f) * strength * flicker)};
}

void WorldView::Edge(const SpriteItem& body, Color c) {
  DrawEdge(*scene, body, c, body.order - 1);
}

SpriteItem WorldView::Body(const Actor& a) {
  SpriteItem body = a.body;
  body.pos = a.at + a.lift;
  return body;
}

Engine::Rect WorldView::Shape(const SpriteItem& upright) {
  const Sprite& s = *upright.sprite;
  const float wide = std::abs(upright.scale.x) / s.perUnit, high = std::abs(upright.scale.y) / s.perUnit;
  // A flipped picture is mirrored about its pivot. With the pivot at 8 and the visible part from 2
  // to 12, left is -6, or -4 when flipped.
  const float left = upright.flipX ? s.pivot.x - s.visible.Right() : s.visible.x - s.pivot.x;
  return {upright.pos.x + wide * left, upright.pos.y + high * (s.visible.y - s.pivot.y), wide * s.visible.w,
          high * s.visible.h};
}

// Pictures of people leave room over the hat, for raised arms.
float WorldView::Top(const Actor& a) {
  constexpr float room = 0.6f;
  const Sprite* s = a.body.sprite;
  // With bounds up to 2 and visible pixels up to 1.5, the top is 1.5 and not 1.4: taking off the
  // room never cuts into what is drawn.
  const float top = s ? std::max(s->Bounds().Top() - room, (s->visible.Top() - s->pivot.y) / s->perUnit) : 1;
  return a.at.y + a.lift.y + std::abs(a.body.scale.y) * top;
}

void WorldView::Draw(Actor& a) {
  if (a.body.on && a.body.sprite) {
    const SpriteItem body = Body(a);
    scene->Draw(body);
    if (a.shadow.on) {
      SpriteItem cast = body;
      const float shade = Lights::Indoors(*w) ? 0 : ground.ShadeAt(body.pos),
                  strength = lights.Dark() && !w->run.town ? 0.24f : ground.sun.dark * 0.85f;
      cast.shader = Shader::Cast;
      cast.order = CastOrder;
      cast.flash = 0;
      cast.shaded = cast.burns = cast.insideMask = false;
      // Full shade leaves a fifth of the cast shadow, and a see-through body casts a fainter one.
      cast.color = {CastColor.r, CastColor.g, CastColor.b, (1 - 0.8f * shade) * strength * a.body.color.a};
      if (a.casts && a.lift.y < HighUp) scene->Draw(cast);
      const float feet = a.shadow.pos.y;
      // Sinking is tried first for a body with lies above 0; if Sink returns false, or lies is not
      // above 0, Mirror is called instead.
      if (a.lies <= 0 || !water.Sink(*scene, body, feet, a.lies, time)) water.Mirror(*scene, body, feet);
    }
  }
  Art::Sharpen(a.glow);
  for (const SpriteItem* item : {&a.shadow, &a.glow, &a.extra, &a.bar, &a.barFill, &a.tag, &a.tag2}) {
    if (item->on && item->sprite) scene->Draw(*item);
  }
  if (a.line.on) scene->Draw(a.line);
  if (a.label.on) a.tag.on ? scene->Draw(a.label) : DrawEdged(*scene, a.label);
  if (a.label2.on) scene->Draw(a.label2);
}

}  // namespace Dravo::View
