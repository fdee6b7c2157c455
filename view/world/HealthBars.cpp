/*
 * Puts a health bar over each foe passed to Show, then moves bars apart in Space, which must run
 * once after all of them, as it works through the list that Show fills and then empties it.
 */
#include "view/world/HealthBars.h"

#include <algorithm>

namespace Dravo::View {

constexpr float BarRises = 0.25f, BarLifts = 6;

void HealthBars::Show(Foe& a, float left, Color c) {
  a.bar.on = a.barFill.on = false;
  if (left < 0 || !a.body.sprite) return;
  constexpr float least = 0.05f;  // who lives has some
  const float width = 0.78f * std::max(Clamp01(left), least);
  const Vec2 at{a.at.x, Top(a) + 0.14f};
  View::Show(a.bar, Art::White(), at, BarOrder);
  a.bar.scale = {0.8425f, 0.1625f};
  a.bar.color = {0.07f, 0.04f, 0.03f, 0.92f};
  // Keeps the left end at -0.39 from the middle: at half health the width is 0.39 and the centre
  // lies at -0.195.
  View::Show(a.barFill, Art::White(), at + Vec2{width / 2 - 0.39f, 0}, BarOrder + 1);
  a.barFill.scale = {width, 0.1f};
  a.barFill.color = c;
  barred.push_back(&a);
}

// A bar lies over its owner's hat, or one row higher where that place is taken.
void HealthBars::Space(float dt) {
  // Foes higher up claim their places first, so the bars of those below them give way.
  std::sort(barred.begin(), barred.end(), [](auto* a, auto* b) { return a->at.y > b->at.y; });
  for (Foe* a : barred) {
    const Vec2 size = a->bar.scale, low = a->bar.pos - size / 2;
    if (!seen.Contains(a->bar.pos)) continue;
    const std::optional<Engine::Rect> free = written.Place({low.x, low.y, size.x, size.y}, BarRises, true);
    a->barLift = MoveTowards(a->barLift, free ? free->y - low.y : 0, BarLifts * dt);
    for (SpriteItem* part : {&a->bar, &a->barFill}) part->pos.y += a->barLift;
  }
  barred.clear();
}

}  // namespace Dravo::View
