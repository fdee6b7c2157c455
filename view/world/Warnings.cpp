#include "view/world/Warnings.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "sim/base/Vec.h"
#include "sim/enemies/BossFx.h"
#include "view/land/Fog.h"
#include "view/land/Ground.h"
#include "view/land/Orders.h"
#include "view/land/Pixels.h"

namespace Dravo::View {

namespace {

using Engine::Rgba;

constexpr int PixelsPerUnit = 32;
constexpr int Stages = 24;  // until a zone is full

// Pixels, from the outline of a zone inwards:
constexpr float RimWidth = 2, Raggedness = 1.2f, BurntWidth = 5;
// and around the edge of what fills it:
constexpr float FrontWidth = 1.2f, GlowWidth = 7;
constexpr int Sliver = 5;  // what a wall leaves of a circle is not shown where it is thinner than twice that

// How many sixteenths of the filling glow, how many more behind its edge, and how strongly.
constexpr int Embers = 2, FreshEmbers = 7;
constexpr float EmberOpacity = 0.6f;
constexpr uint8_t Bayer[4][4] = {{0, 8, 2, 10}, {12, 4, 14, 6}, {3, 11, 1, 9}, {15, 7, 13, 5}};  // an even dither

// The dark side of the groove tells it from every floor, also without its red.
struct Inks {
  Rgba dark, rim, hot, burnt, tint;
};
constexpr Inks Foe{{44, 8, 12, 235}, {226, 62, 34, 255}, {255, 134, 62, 255}, {128, 20, 14, 225}, {120, 14, 8, 50}};
constexpr Inks Own{{56, 36, 12, 130}, {206, 160, 88, 150}, {226, 184, 110, 170}, {110, 74, 30, 90}, {120, 80, 20, 20}};

// The rows of pixels between two circles.
void FindRingRows(std::vector<Engine::Rect>& rows, Vec2 at, int inner, int outer, const Engine::Rect& view) {
  constexpr float pixel = 1.f / PixelsPerUnit;
  const float middleX = std::round(PixelsPerUnit * at.x), middleY = std::round(PixelsPerUnit * at.y);
  rows.clear();
  const int low = std::max(-outer, FloorInt(PixelsPerUnit * view.y - middleY));
  const int high = std::min(outer, CeilInt(PixelsPerUnit * view.Top() - middleY));
  for (int y = low; y < high; y++) {
    const float dy = float(y) + 0.5f;
    const float from = std::round(std::sqrt(std::max(0.f, float(inner * inner) - dy * dy)));
    const float to = std::round(std::sqrt(float(outer * outer) - dy * dy));
    for (const float left : {-to, from}) {
      rows.push_back({pixel * (middleX + left), pixel * (middleY + float(y)), pixel * (to - from), pixel});
    }
  }
}

Rgba Mix(Rgba a, Rgba b, float t) {
  const auto mix = [t](uint8_t from, uint8_t to) { return uint8_t(std::lerp(float(from), float(to), t)); };
  return {mix(a.r, b.r), mix(a.g, b.g), mix(a.b, b.b), mix(a.a, b.a)};
}

float EmberPatches(int x, int y) {
  return SoftNoise(0.17f * float(x), 0.17f * float(y) + 70);
}

// How far each pixel of a circle is from those that a wall hides. Its own outline does not count: another circle may
// lie over it.
std::vector<float> DistanceToWalls(const std::vector<uint8_t>& walls, int r) {
  const int w = 2 * r;
  if (std::find(walls.begin(), walls.end(), 1) == walls.end()) return std::vector<float>(walls.size(), float(w));
  std::vector<uint8_t> outside = walls;
  for (int y = 0; y < w; y++) {
    for (int x = 0; x < w; x++) {
      const int dx = 2 * (x - r) + 1, dy = 2 * (y - r) + 1;
      if (dx * dx + dy * dy > 4 * r * r) outside[size_t(y * w + x)] = 1;
    }
  }
  // Thin parts go: first all shrinks by the width of a sliver, then what is left of it grows back.
  const std::vector<float> inside = DistanceToMarked(outside, w, w);
  std::vector<uint8_t> core(walls.size());
  for (size_t i = 0; i < core.size(); i++) core[i] = inside[i] > Sliver;
  const std::vector<float> toCore = DistanceToMarked(core, w, w);
  std::vector<uint8_t> hidden(walls.size());
  for (size_t i = 0; i < hidden.size(); i++) hidden[i] = outside[i] ? walls[i] : toCore[i] >= Sliver + 1;
  return DistanceToMarked(hidden, w, w);
}

}  // namespace

bool Warnings::Disc::SamePlace(const Disc& o) const {
  return x == o.x && y == o.y && r == o.r && kind == o.kind;
}

bool Warnings::Disc::Touches(const Disc& o) const {
  const int dx = x - o.x, dy = y - o.y, reach = r + o.r;
  return kind == o.kind && dx * dx + dy * dy < reach * reach;
}

void Warnings::StartWave(Vec2 from, float reach, float speed) {
  if (!solid) PaintWaveTextures();
  waves.push_back({from, Shock::StartRadius, reach, speed, {}, {}, {}});
}

void Warnings::Clear() {
  waves.clear();
}

void Warnings::Draw(Engine::Scene& scene, const Engine::Rect& view, const Ground& ground, const Fog& fog, float dt) {
  std::erase_if(waves, [](const Wave& wave) { return wave.r >= wave.reach; });
  for (Wave& wave : waves) {
    Draw(scene, view, wave);
    wave.r += wave.speed * dt;
  }

  UpdateDiscs(view, ground, fog);
  for (const Disc& disc : discs) {
    SpriteItem item;
    item.sprite = &disc.sprite;
    item.pos = Vec2{float(disc.x - disc.r), float(disc.y - disc.r)} / PixelsPerUnit;
    item.order = DangerOrder;
    item.halfLit = true;
    scene.Draw(item);
  }
}

// === Waves

void Warnings::PaintWaveTextures() {
  const auto filled = [](const auto& shows) {
    std::vector<Rgba> dots;
    for (int i = 0; i < PixelsPerUnit * PixelsPerUnit; i++) {
      dots.push_back({255, 255, 255, uint8_t(shows(i % PixelsPerUnit, i / PixelsPerUnit) ? 255 : 0)});
    }
    auto texture =
        std::make_unique<Engine::Texture>(PixelsPerUnit, PixelsPerUnit, Engine::Filter::Point, Engine::Wrap::Repeat);
    texture->Upload(dots);
    return texture;
  };
  solid = filled([](int, int) { return true; });
  broken = filled([](int x, int y) { return SoftNoise(0.25f * float(x), 0.25f * float(y)) > 0.24f; });
  grain = filled([](int x, int y) {
    return float(Bayer[y & 3][x & 3]) < 13 * SoftNoise(0.19f * float(x), 0.19f * float(y) + 70);
  });
}

void Warnings::Draw(Engine::Scene& scene, const Engine::Rect& view, Wave& wave) const {
  constexpr int thickness = 3, wakeLength = 14;  // pixels
  const int r = RoundEven(PixelsPerUnit * wave.r);
  const float strength = 1 - 0.15f * wave.r / wave.reach;
  const auto draw = [&](std::vector<Engine::Rect>& rows, int inner, int outer, const Engine::Texture& filling, Color c,
                        int order) {
    FindRingRows(rows, wave.at, std::max(0, r + inner), std::max(0, r + outer), view);
    scene.Draw(Engine::GroundItem{.rects = rows,
                                  .order = order,
                                  .texture = &filling,
                                  .area = {0, 0, 1, 1},
                                  .tint = c.Fade(strength),
                                  .unlit = true});
  };
  draw(wave.wake, -wakeLength, 0, *grain, {0.72f, 0.12f, 0.07f, 0.85f}, ShockWaveOrder);
  draw(wave.edge, 0, thickness + 1, *solid, {0.19f, 0.02f, 0.05f, 0.9f}, ShockWaveOrder);
  draw(wave.rim, 0, thickness, *broken, {1, 0.38f, 0.24f, 1}, ShockWaveOrder + 1);
}

// === Zones

void Warnings::UpdateDiscs(const Engine::Rect& view, const Ground& ground, const Fog& fog) {
  for (Disc& disc : discs) disc.shown = false;
  for (const Zone& zone : zones) {
    const float reach = zone.reach;
    const bool inView = view.Touches({zone.at.x - reach, zone.at.y - reach, 2 * reach, 2 * reach});
    if (inView && !fog.Conceals(zone.at, reach)) ShowDisc(zone, ground);
  }
  zones.clear();
  std::erase_if(discs, [](const Disc& disc) { return !disc.shown; });

  std::vector<const Disc*> touching;
  for (Disc& disc : discs) {
    touching.clear();
    uint32_t hash = 1;
    for (const Disc& o : discs) {
      if (!disc.Touches(o)) continue;
      touching.push_back(&o);
      for (const int part : {o.x, o.y, o.r, o.stage}) hash = HashBits(hash * 31 + uint32_t(part));
    }
    if (std::exchange(disc.paintedFrom, hash) != hash) Paint(disc, touching);
  }
}

// Several warnings of one place are one disc, which is as full as the fullest of them.
void Warnings::ShowDisc(const Zone& zone, const Ground& ground) {
  Disc disc{RoundEven(PixelsPerUnit * zone.at.x), RoundEven(PixelsPerUnit * zone.at.y),
            RoundEven(PixelsPerUnit * zone.reach), zone.kind};
  const int stage = Clamp(int(zone.progress * (Stages + 1)), 0, Stages);
  const auto same = std::find_if(discs.begin(), discs.end(), [&](const Disc& o) { return o.SamePlace(disc); });
  if (same != discs.end()) {
    same->stage = same->shown ? std::max(same->stage, stage) : stage;
    same->shown = true;
    return;
  }
  disc.stage = stage;
  const int w = 2 * disc.r;
  disc.toWall = DistanceToWalls(ground.WallMask(disc.x - disc.r, disc.y - disc.r, w, w), disc.r);
  disc.texture = std::make_unique<Engine::Texture>(w, w);
  disc.sprite = Engine::MakeSprite(*disc.texture, {0, 0}, PixelsPerUnit);
  discs.push_back(std::move(disc));
}

// How a pixel of the world lies in discs that touch each other.
struct Warnings::Cover {
  bool paints = false;   // the disc in question is the first that the pixel lies in, so that it paints it
  float toOutline = 0;   // pixels
  float toFront = 1e6f;  // pixels to the edge of what fills it; below 0 within that
};

Warnings::Cover Warnings::CoverAt(const Disc& disc, const std::vector<const Disc*>& touching, int x, int y) {
  Cover cover;
  bool first = true;
  for (const Disc* o : touching) {
    const float dx = float(x - o->x) + 0.5f, dy = float(y - o->y) + 0.5f, r = float(o->r);
    const float fromMiddle = std::sqrt(dx * dx + dy * dy);
    if (fromMiddle >= r) {
      if (o == &disc) return {};
      continue;
    }
    first &= cover.toOutline > 0 || o == &disc;
    cover.toOutline = std::max(cover.toOutline, r - fromMiddle);
    cover.toFront = std::min(cover.toFront, fromMiddle - r * float(o->stage) / Stages);
  }
  cover.paints = first && cover.toOutline > 0;
  return cover;
}

void Warnings::Paint(Disc& disc, const std::vector<const Disc*>& touching) {
  const Inks& inks = disc.kind == Kind::Own ? Own : Foe;
  const int w = 2 * disc.r;
  const float heat = float(disc.stage) / Stages;
  const Rgba rim = Mix(inks.rim, inks.hot, heat * heat);
  pixels.assign(size_t(w * w), {});
  isRim.assign(size_t(w * w), 0);
  for (int y = 0; y < w; y++) {
    for (int x = 0; x < w; x++) {
      const size_t i = size_t(y * w + x);
      if (disc.toWall[i] <= 0) continue;
      const int worldX = x + disc.x - disc.r, worldY = y + disc.y - disc.r;
      const Cover cover = CoverAt(disc, touching, worldX, worldY);
      if (!cover.paints) continue;
      const float in = std::min(cover.toOutline, disc.toWall[i]);  // the rim closes along a wall
      const uint8_t dither = Bayer[worldY & 3][worldX & 3];
      if (in < RimWidth + BurntWidth + Raggedness + 1) {
        const float edge = in - 1 - Raggedness * SoftNoise(0.21f * float(worldX), 0.21f * float(worldY));
        if (edge < 0) continue;
        if (edge < RimWidth && SoftNoise(0.13f * float(worldX) + 40, 0.13f * float(worldY)) > 0.2f) {
          isRim[i] = 1;
          pixels[i] = rim;
          continue;
        }
        if (float(dither) < 13 * (1 - (edge - RimWidth) / BurntWidth)) {
          pixels[i] = inks.burnt;
          continue;
        }
      }
      if (cover.toFront > FrontWidth) continue;
      // The noise is dear, and only a few of the pixels turn on it.
      const float cold = float(dither) + 0.5f - FreshEmbers * std::max(0.f, 1 + cover.toFront / GlowWidth);
      const bool glows = cold < 0 || (cold < 2 * Embers && cold < 2 * Embers * EmberPatches(worldX, worldY));
      pixels[i] = cover.toFront > 0 || glows ? rim : inks.tint;
      if (cover.toFront <= 0 && glows) pixels[i].a = uint8_t(EmberOpacity * float(rim.a));
    }
  }
  for (size_t i = 0; i + size_t(w) < pixels.size(); i++) {  // the rim is a groove: below it lies its dark side
    if (isRim[i + size_t(w)] && !isRim[i]) pixels[i] = inks.dark;
  }
  disc.texture->Upload(pixels);
}

}  // namespace Dravo::View
