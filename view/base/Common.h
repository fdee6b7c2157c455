#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/Motion.h"
#include "engine/Scene.h"
#include "engine/Text.h"
#include "engine/Texture.h"
#include "sim/base/Strings.h"
#include "sim/base/Vec.h"

// view/base is what every screen builds on: pictures (Art.h), sounds (Snd.h), the player's language (Words.h), the
// parts of a page (UiKit.h), settings and stored progress. It knows the game's content, but no page, no HUD and no
// shell.
//
// This header has the types and small functions that all of view uses.
namespace Dravo::View {

using namespace Sim;
using Engine::Color;
using Engine::Font;
using Engine::Random;
using Engine::RandomInt;
using Engine::Shader;
using Engine::Sprite;
using Engine::SpriteItem;

inline Vec2 Disc() {
  return Engine::RandomInDisc();
}
inline bool Chance(float p) {
  return Random(0, 1) < p;
}

inline Color Mix(Color a, Color b, float t) {
  t = Clamp01(t);
  return {a.r + (b.r - a.r) * t, a.g + (b.g - a.g) * t, a.b + (b.b - a.b) * t, a.a + (b.a - a.a) * t};
}

// In degrees, counter-clockwise from the right.
inline float Angle(Vec2 v) {
  return std::atan2(v.y, v.x) * Rad2Deg;
}
inline Vec2 Direction(float degrees) {
  return {std::cos(degrees * Deg2Rad), std::sin(degrees * Deg2Rad)};
}

// Smoothstep: from 0 to 1, slow at both ends.
inline float Smooth(float t) {
  return Smoothstep(Clamp01(t));
}
// From 0 a little past 1, then back to 1.
inline float EaseOutBack(float t) {
  const float u = Clamp01(t) - 1;
  return 1 + 2.70158f * u * u * u + 1.70158f * u * u;
}

// How many pixels a tile of the map has on each side. All that is painted for the world has this scale.
inline constexpr int TilePixels = 32;

// A sine over time, and a count of beats to pick an animation's frame by (`Beat(time, 8) & 3`). Both stay exact however
// long the game has run.
inline float Wave(double time, double speed, double phase = 0) {
  return float(std::sin(std::fmod(time * speed + phase, 6.283185307179586)));
}
inline int Beat(double time, double rate, double offset = 0) {
  return int(int64_t(time * rate + offset) & 0x3FFFFFFF);
}

}  // namespace Dravo::View
