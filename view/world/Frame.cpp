/*
 * Ties every painter to one Frame by reference, down to its pointers and numbers, so a painter
 * sees each new world, scene or time without being told, and the Frame has to outlive it.
 */
#include "view/world/Frame.h"

#include <algorithm>

#include "sim/state/Player.h"

namespace Dravo::View {

Painter::Painter(Frame& f)
    : w(f.w),
      scene(f.scene),
      viewRect(f.viewRect),
      time(f.time),
      enemyDt(f.enemyDt),
      frozen(f.frozen),
      feel(f.feel),
      hud(f.hud),
      figures(f.figures),
      lights(f.lights),
      fx(f.fx),
      ground(f.ground),
      fog(f.fog),
      plates(f.plates) {}

// Y grows upwards here, so `below` widens the lower edge and `above` the upper one.
bool Painter::InView(Vec2 p, float side, float above, float below) const {
  return p.x > viewRect.x - side && p.x < viewRect.Right() + side && p.y > viewRect.y - below &&
         p.y < viewRect.Top() + above;
}

Engine::Rect Painter::PlayerBox() const {
  constexpr Vec2 size{0.7f, 1.3f};
  return {w->player.pos.x - size.x / 2, w->player.pos.y, size.x, size.y};
}

// On a dark floor the light map does most of the work, and the halo is faint.
void Painter::ShowHalo(Figure& a, Vec2 at, float size, Color c, int order) const {
  Show(a.glow, Art::Glow(), at, order);
  a.glow.shader = Shader::Additive;
  a.glow.angle = 0;
  a.glow.scale = {size / 2, size / 2};
  a.glow.color = {c.r, c.g, c.b, std::min(1.f, c.a * (lights.Enabled() ? 0.3f : 1))};
}

}  // namespace Dravo::View
