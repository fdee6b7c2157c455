#include "view/world/HealthBars.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "view/world/Crowd.h"

namespace Dravo::View {

constexpr float BarRises = 0.25f, BarLifts = 6, BarFades = 0.12f;

void HealthBars::Show(Foe& a, float left, Color c) {
  a.bar.on = a.barFill.on = false;
  if (left < 0 || !a.body.sprite) return;
  constexpr float least = 0.05f;  // who lives has some
  constexpr float news = 2.5f, calms = 0.5f, calm = 0.55f;
  if (std::exchange(a.barLeft, left) != left) a.barNews = time;
  const float clear = std::lerp(1.f, calm, Clamp01((float(time - a.barNews) - news) / calms));
  const float width = 0.68f * std::max(Clamp01(left), least);
  const Vec2 at{a.at.x, Top(a) + 0.14f};
  View::Show(a.bar, Art::White(), at, BarOrder);
  a.bar.scale = {0.7425f, 0.1625f};
  a.bar.color = {0.07f, 0.04f, 0.03f, 0.92f * clear};
  View::Show(a.barFill, Art::White(), at + Vec2{width / 2 - 0.34f, 0}, BarOrder + 1);
  a.barFill.scale = {width, 0.1f};
  a.barFill.color = c.Fade(clear);
  a.unhurt = left >= 1;
  barred.push_back(&a);
}

// A bar lies over its owner's hat, or one row higher if another bar is there. Where both rows are taken, as by the face
// of somebody right behind him, it fades until there is room: further up it would seem to be the other's. In a crowd it
// also does for whoever is unhurt.
void HealthBars::Space(float dt) {
  std::sort(barred.begin(), barred.end(), [](auto* a, auto* b) { return a->at.y > b->at.y; });
  const auto crowded = [&](const Foe* a) {
    const float more = a->barSeen > 0.5f ? 1 : 1.2f;  // or it would come and go
    return std::any_of(barred.begin(), barred.end(), [&](const Foe* other) {
      const Vec2 off = other->at - a->at;
      return other != a && std::abs(off.x) < Crowd::Close.x * more && std::abs(off.y) < Crowd::Close.y * more;
    });
  };
  for (Foe* a : barred) {
    if (!seen.Contains(a->bar.pos)) continue;
    const Vec2 size = a->bar.scale, low = a->bar.pos - size / 2;
    std::optional<Engine::Rect> box;
    if (!a->unhurt || !crowded(a)) box = written.Place({low.x, low.y, size.x, size.y}, BarRises, true);
    if (box) a->barLift = a->barSeen > 0 ? MoveTowards(a->barLift, box->y - low.y, BarLifts * dt) : box->y - low.y;
    a->barSeen = MoveTowards(a->barSeen, box ? 1 : 0, dt / BarFades);
    for (SpriteItem* part : {&a->bar, &a->barFill}) part->pos.y += a->barLift, part->color.a *= a->barSeen;
  }
  barred.clear();
}

}  // namespace Dravo::View
