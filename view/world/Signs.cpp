/*
 * Paints ground marks pixel by pixel, once for each pair of mark and rounded direction, and hands
 * out the kept sprite afterwards. Pointing picks the direction and looks in its static map; on a
 * miss, Paint asks for each pixel's colour, which Within decides from the pixel's place along and
 * beside the way.
 */
#include "view/world/Signs.h"

#include <map>

#include "view/base/Art.h"

namespace Dravo::View::Signs {

namespace {

using Engine::Rgba;

constexpr float PerUnit = 32;
constexpr float Point = 3;  // so much of what points is pale in front
constexpr int Ways = 64;    // directions of what points

constexpr Rgba Dark{52, 8, 14, 255}, Full{232, 48, 32, 255}, Pale{255, 222, 164, 255};

template <class Ink>
const Sprite* Paint(int w, int h, Vec2 pivot, Ink ink) {
  std::vector<Rgba> pixels;
  pixels.reserve(size_t(w) * size_t(h));
  for (int y = 0; y < h; y++) {
    for (int x = 0; x < w; x++) pixels.push_back(ink(x, y));
  }
  return Engine::KeepSprite(w, h, pixels, pivot, PerUnit);
}

// Whether a pixel so far along the way and beside it belongs to the mark; `more` widens it for its edge.
bool Within(Mark mark, float along, float aside, float more) {
  const float off = std::abs(aside);
  switch (mark) {
    case Mark::Dash:
      return std::abs(along) < 4.5f + more && off < (along > 0 ? 1.1f : 0.6f) + more;
    case Mark::Bolt:
      return std::abs(along) < 6 + more && off < 1.1f + 0.12f * (along + 6) + more;
    case Mark::Tip:
      return along < more && along > -11 - more && off < -0.75f * along + 1.5f * more;
    case Mark::Chevron:
      // The arms sweep back: the middle line is at along 4 in the centre, but at -3 when 10 aside.
      return off < 11 + more && std::abs(along + 0.7f * off - 4) < 2.4f + 1.2f * more;
  }
  return false;
}

}  // namespace

const Sprite* Pointing(Mark mark, Vec2 ahead) {
  constexpr int half = 16;
  static std::map<std::pair<Mark, int>, const Sprite*> painted;
  // Adding Ways before the remainder keeps the index from going negative: -90 degrees gives -16,
  // then 48.
  const int way = (RoundEven(Angle(ahead) / 360 * Ways) + Ways) % Ways;
  const Sprite*& sprite = painted[{mark, way}];
  if (sprite) return sprite;
  const Vec2 d = Direction(float(way) * 360 / Ways);
  sprite = Paint(2 * half, 2 * half, {half, half}, [&](int x, int y) {
    const Vec2 at{float(x) + 0.5f - half, float(y) + 0.5f - half};
    const float along = at.x * d.x + at.y * d.y, aside = at.y * d.x - at.x * d.y;
    // Pale where a step of Point further ahead leaves the mark: on a Dash's axis, along 2 is pale,
    // since 5 exceeds 4.5, and along 1 is Full.
    if (Within(mark, along, aside, 0)) return Within(mark, along + Point, aside, 0) ? Full : Pale;
    return Within(mark, along, aside, 1) ? Dark : Rgba{};
  });
  return sprite;
}

}  // namespace Dravo::View::Signs
