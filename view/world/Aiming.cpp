#include "view/world/Aiming.h"

#include <algorithm>

namespace Dravo::View {

// A flash is as near as whoever fires: who stands before him hides it too.
int FlashOrderOf(const Fighter& a, Vec2 aim) {
  constexpr int hands = 3;  // over the weapon
  const int nearer = RoundEven(30 * std::max(0.f, -aim.y));
  if (HeldBehind(aim)) return a.body.order - 2;
  return nearer + hands + (a.weapon.on ? std::max(a.body.order, a.weapon.order) : a.body.order + 2);
}

// Who looks away raises his weapon beside his hat, where his arm is painted (forge/people/PeopleSheets.cpp). Who points
// it at us has it at his right hip, off his legs.
Vec2 GripAt(Vec2 aim, float kick) {
  constexpr Vec2 raised[] = {{0.46f, 0.64f}, {0.5f, 0.7f}, {-0.46f, 0.64f}};
  constexpr float hip = -0.3f, chest = 0.42f;
  if (HeldBehind(aim)) return raised[Clamp(Art::Dir(aim.x, aim.y), 1, 3) - 1] + aim * (0.12f - 0.4f * kick);
  return Vec2{hip * Clamp01((-aim.y - 0.71f) / 0.2f), chest} + aim * (0.22f - kick);
}

// Where the barrel of a weapon in somebody's hands ends.
Vec2 TipOf(const SpriteItem& gun) {
  constexpr float barrel = 2.5f;  // pixels above the grip
  const Sprite& s = *gun.sprite;
  const Vec2 along = Direction(gun.angle), over = Vec2{-along.y, along.x} * (gun.flipY ? -barrel : barrel);
  return gun.pos + (along * (s.visible.Right() - s.pivot.x) + over) * (gun.scale.y / s.perUnit);
}

}  // namespace Dravo::View
