#pragma once
#include <cmath>
#include <string_view>

#include "view/world/Figure.h"

namespace Dravo::View {

// How the player and his enemies hold their weapons.
constexpr float LongGun = 25;       // a gun whose picture is so many pixels wide takes both hands
inline bool HeldBehind(Vec2 aim) {  // he aims away from us: his body hides the weapon
  return aim.y > 0.45f;
}
inline std::string_view GunState(bool fires, Vec2 aim) {  // which picture of his gun shows
  return fires ? "fire" : std::abs(aim.y) > 0.82f ? "top" : "";
}
inline Vec2 GripAt(Vec2 aim, float kick) {  // where his hand is, from his feet; a shot kicks it back
  return Up * 0.42f + aim * (0.22f - kick);
}

// A fighter who moves away from his aim walks backwards. Sideways he still walks ahead.
inline bool Retreats(Vec2 way, Vec2 aim) {
  return Dot(way, aim) < -0.35f * Length(way) * Length(aim);
}

}  // namespace Dravo::View
