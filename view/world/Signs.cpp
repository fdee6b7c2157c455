#include "view/world/Signs.h"

#include <array>
#include <map>
#include <tuple>

#include "view/base/Art.h"

namespace Dravo::View::Signs {

namespace {

using Engine::Rgba;

constexpr float PerUnit = 32;
constexpr float Edge = 1, Rim = 3;  // pixels from the outside in, where each ends
constexpr float Stripe = 9;         // length of its red and its pale parts, about
constexpr float Point = 3;          // so much of what points is pale in front
constexpr int Ways = 64;            // directions of what points
constexpr uint8_t Faint = 26, Filled = 84, Front = 170;

struct Inks {
  Rgba dark, full, pale;
};
constexpr Inks Foe{{52, 8, 14, 255}, {232, 48, 32, 255}, {255, 222, 164, 255}};
constexpr Inks Own{{56, 36, 12, 255}, {206, 150, 58, 255}, {255, 236, 180, 255}};

Rgba Thin(Rgba c, uint8_t alpha) {
  return {c.r, c.g, c.b, alpha};
}

template <class Ink>
const Sprite* Paint(int w, int h, Vec2 pivot, Ink ink) {
  std::vector<Rgba> pixels;
  pixels.reserve(size_t(w) * size_t(h));
  for (int y = 0; y < h; y++) {
    for (int x = 0; x < w; x++) pixels.push_back(ink(x, y));
  }
  return Engine::KeepSprite(w, h, pixels, pivot, PerUnit);
}

const Sprite* PaintDanger(int w, int h, int stage, const Inks& inks) {
  const float rx = float(w) / 2, ry = float(h) / 2, filled = (float(stage) + 0.5f) / (DangerStages - 0.5f);
  const float stripes = std::max(4.f, std::round(Pi * rx / Stripe));
  return Paint(w, h, {rx, ry}, [&](int x, int y) {
    const float dx = float(x) + 0.5f - rx, dy = float(y) + 0.5f - ry, out = std::hypot(dx / rx, dy / ry);
    const float slope = std::hypot(dx / (rx * rx), dy / (ry * ry)) / std::max(out, 0.01f);
    const float in = (1 - out) / slope;  // pixels to the rim
    if (in < 0) return Rgba{};
    if (in < Edge) return inks.dark;
    if (in < Rim) {
      const float turn = (std::atan2(dy * rx / ry, dx) / Pi + 1) / 2 * stripes;
      return turn - std::floor(turn) < 0.4f ? inks.pale : inks.full;
    }
    if (in < Rim + Edge) return Thin(inks.dark, Front);
    const float ahead = (out - filled) / slope;  // pixels before the front of what fills it
    if (ahead > 2) return Thin(inks.full, Faint);
    if (ahead > 0) return Thin(inks.full, (x + y) % 2 ? Front : Faint);
    return Thin(inks.full, ahead > -2 ? Front : Filled);
  });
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
      return off < 11 + more && std::abs(along + 0.7f * off - 4) < 2.4f + 1.2f * more;
    case Mark::Crest:
      return off < 6 + more && std::abs(along + 0.05f * off * off) < 3 + more;
  }
  return false;
}

}  // namespace

const Sprite* Danger(Vec2 size, float passed, bool own) {
  static std::map<std::tuple<int, int, bool>, std::array<const Sprite*, DangerStages>> painted;
  const int w = 2 * RoundEven(16 * size.x), h = 2 * RoundEven(16 * size.y);
  const int stage = Clamp(int(passed * DangerStages), 0, DangerStages - 1);
  const Sprite*& sprite = painted[{w, h, own}][size_t(stage)];
  if (!sprite) sprite = PaintDanger(w, h, stage, own ? Own : Foe);
  return sprite;
}

const Sprite* Pointing(Mark mark, Vec2 ahead) {
  constexpr int half = 16;
  static std::map<std::pair<Mark, int>, const Sprite*> painted;
  const int way = (RoundEven(Angle(ahead) / 360 * Ways) + Ways) % Ways;
  const Sprite*& sprite = painted[{mark, way}];
  if (sprite) return sprite;
  const Vec2 d = Direction(float(way) * 360 / Ways);
  sprite = Paint(2 * half, 2 * half, {half, half}, [&](int x, int y) {
    const Vec2 at{float(x) + 0.5f - half, float(y) + 0.5f - half};
    const float along = at.x * d.x + at.y * d.y, aside = at.y * d.x - at.x * d.y;
    if (Within(mark, along, aside, 0)) return Within(mark, along + Point, aside, 0) ? Foe.full : Foe.pale;
    return Within(mark, along, aside, 1) ? Foe.dark : Rgba{};
  });
  return sprite;
}

}  // namespace Dravo::View::Signs
