#pragma once
#include "view/world/Figure.h"

namespace Dravo::View {

// How whoever is drawn with a weapon holds it.
constexpr float LongGun = 25;       // pixels: from here on it takes both hands
inline bool HeldBehind(Vec2 aim) {  // his body, of which one sees the back
  return aim.y > 0.383f;
}
Vec2 GripAt(Vec2 aim, float kick);  // a weapon, from the feet
Vec2 TipOf(const SpriteItem& gun);  // where its barrel ends
int FlashOrderOf(const Fighter& a, Vec2 aim);

}  // namespace Dravo::View
