#pragma once
#include <cmath>
#include <string_view>

#include "view/world/Figure.h"

namespace Dravo::View {

// How whoever is drawn with a weapon holds it.
constexpr float LongGun = 25;       // pixels: from here on it takes both hands
inline bool HeldBehind(Vec2 aim) {  // his body, of which one sees the back
  return aim.y > 0.45f;
}
inline std::string_view GunState(bool fires, Vec2 aim) {  // which picture of his gun shows
  return fires ? "fire" : std::abs(aim.y) > 0.82f ? "top" : "";
}
inline Vec2 GripAt(Vec2 aim, float kick) {  // from the feet
  return Up * 0.42f + aim * (0.22f - kick);
}

}  // namespace Dravo::View
