/*
 * Keeps the drawn figures of a frame and sets up the parts around a body: shadow, health bar, line
 * and flash. BeginFrame unmarks the figures and RemoveStale later erases those still unmarked, so
 * syncing belongs between the two. The helpers only fill in fields of the figure; Body and Top add
 * its lift to its place on the ground.
 */
#include "view/world/Figure.h"

#include <algorithm>
#include <cmath>

namespace Dravo::View {

Figure::Figure() {
  for (SpriteItem* item : {&shadow, &glow, &bar, &barFill, &labelPlate, &signPlate}) item->on = false;
  for (SpriteItem& part : parts) part.on = false;
  body.shaded = true;
  shadow.sprite = Art::Get("fx_shadow");
  line.on = label.on = signText.on = false;
  label.unlit = signText.unlit = true;
  label.font = Art::Body();
  signText.font = Art::Label();
  signText.em = 0.408f;
}

void Figures::BeginFrame() {
  for (auto& [id, figure] : all) figure->synced = false;
}

void Figures::RemoveStale() {
  std::erase_if(all, [](const auto& item) { return !item.second->synced; });
}

// The line refers to the figure's own two points, so they must outlive its drawing.
void Line(Figure& a, Vec2 from, Vec2 to, float width, Color c0, Color c1, Shader shader) {
  a.line.on = true;
  a.points[0] = from;
  a.points[1] = to;
  a.line.points = {a.points.data(), 2};
  a.line.width = width;
  a.line.from = c0;
  a.line.to = c1;
  a.line.shader = shader;
}

void SetFlash(Figure& a, float amount, Color c) {
  a.body.flash = amount;
  a.body.flashColor = c;
}

// A negative share hides the bar.
void ShowHealth(Figure& a, float left, Color c) {
  a.bar.on = a.barFill.on = false;
  if (left < 0 || !a.body.sprite) return;
  const float width = 0.78f * Clamp01(left);
  const Vec2 at{a.at.x, Top(a) + 0.14f};
  Show(a.bar, Art::White(), at, HealthBarOrder);
  a.bar.scale = {0.8425f, 0.1625f};
  a.bar.color = {0.07f, 0.04f, 0.03f, 0.92f};
  // The fill shrinks towards its left end: at half health it is 0.39 wide and its centre moves by
  // -0.195, so its left edge stays at -0.39.
  Show(a.barFill, Art::White(), at + Vec2{width / 2 - 0.39f, 0}, HealthBarOrder + 1);
  a.barFill.scale = {width, 0.1f};
  a.barFill.color = c;
}

// `lift` is the height above the ground: the higher, the smaller and fainter is the shadow.
void Shadow(Figure& a, Vec2 feet, float width, float lift) {
  // At a lift of 2 the shadow has 0.7 of its width and half its opacity; from 4 on it is
  // invisible.
  const float k = Clamp(1 - 0.15f * lift, 0.5f, 1.f) * width;
  a.shadow.on = true;
  a.shadow.pos = feet + Down * 0.05f;
  a.shadow.scale = {k, k};
  a.shadow.order = ShadowOrder;
  a.shadow.color = {1, 1, 1, Clamp01(1 - 0.25f * lift)};
}

// Scale and colour stay as they were, so callers set them too.
void Show(SpriteItem& item, const Sprite* sprite, Vec2 at, int order) {
  item.on = sprite != nullptr;
  item.sprite = sprite;
  item.pos = at;
  item.order = order;
}

SpriteItem Body(const Figure& a) {
  SpriteItem body = a.body;
  body.pos = a.at + a.lift;
  return body;
}

// Needs a sprite, and ignores the angle.
Engine::Rect Shape(const SpriteItem& upright) {
  const Sprite& s = *upright.sprite;
  const float wide = std::abs(upright.scale.x) / s.perUnit, high = std::abs(upright.scale.y) / s.perUnit;
  // A flip mirrors the visible part about the pivot: with the pivot at 10 and pixels from 4 to 18,
  // the left edge goes from -6 to -8.
  const float left = upright.flipX ? s.pivot.x - s.visible.Right() : s.visible.x - s.pivot.x;
  return {upright.pos.x + wide * left, upright.pos.y + high * (s.visible.y - s.pivot.y), wide * s.visible.w,
          high * s.visible.h};
}

// Pictures of people leave room over the hat, for raised arms.
float Top(const Figure& a) {
  constexpr float room = 0.6f;
  const Sprite* s = a.body.sprite;
  // With bounds up to 2.2, a hat at 1.5 gives 1.6, but arms raised to 2 give 2.
  const float top = s ? std::max(s->Bounds().Top() - room, (s->visible.Top() - s->pivot.y) / s->perUnit) : 1;
  return a.at.y + a.lift.y + std::abs(a.body.scale.y) * top;
}

}  // namespace Dravo::View
