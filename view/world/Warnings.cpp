#include "view/world/Warnings.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "sim/base/Vec.h"
#include "view/world/Fog.h"
#include "view/world/Ground.h"
#include "view/world/Orders.h"
#include "view/world/Pixels.h"

namespace Dravo::View {

namespace {

using Engine::Rgba;

constexpr int PerUnit = 32;
constexpr int Stages = 24;                     // until it is full
constexpr float Edge = 1, Rim = 3, Front = 1;  // pixels from the outside in, where each ends; the edge of what fills it
constexpr uint8_t Faint = 34, Filled = 92, Leading = 190;

// A dark edge and a bright rim tell it from every floor, also without its red.
struct Inks {
  Rgba dark, rim, fill;
};
constexpr Inks Foe{{48, 6, 12, 230}, {255, 96, 60, 255}, {240, 44, 30, 255}};
constexpr Inks Own{{56, 36, 12, 150}, {222, 176, 96, 160}, {206, 150, 58, 150}};

// The rows of pixels between two circles.
void Ring(std::vector<Engine::Rect>& rows, Vec2 at, int in, int out, const Engine::Rect& seen) {
  constexpr float pixel = 1.f / PerUnit;
  const float mx = std::round(PerUnit * at.x), my = std::round(PerUnit * at.y);
  rows.clear();
  const int low = std::max(-out, FloorInt(PerUnit * seen.y - my));
  const int high = std::min(out, CeilInt(PerUnit * seen.Top() - my));
  for (int y = low; y < high; y++) {
    const float dy = float(y) + 0.5f;
    const float from = std::round(std::sqrt(std::max(0.f, float(in * in) - dy * dy)));
    const float to = std::round(std::sqrt(float(out * out) - dy * dy));
    for (const float left : {-to, from}) {
      rows.push_back({pixel * (mx + left), pixel * (my + float(y)), pixel * (to - from), pixel});
    }
  }
}

Rgba Thin(Rgba c, uint8_t alpha) {
  return {c.r, c.g, c.b, uint8_t(c.a * alpha / 255)};
}

}  // namespace

bool Warnings::Disc::Same(const Disc& o) const {
  return x == o.x && y == o.y && halfWide == o.halfWide && halfDeep == o.halfDeep && own == o.own;
}

bool Warnings::Disc::Touches(const Disc& o) const {
  return own == o.own && std::abs(x - o.x) < halfWide + o.halfWide && std::abs(y - o.y) < halfDeep + o.halfDeep;
}

void Warnings::Warn(Vec2 at, Vec2 size, float seconds, bool boss) {
  timed.push_back({at, size, seconds, 0, boss});
}

void Warnings::Spread(Vec2 from, float reach, float speed) {
  constexpr float start = 0.6f;
  if (!plain) {
    constexpr Rgba white{255, 255, 255, 255};
    plain = std::make_unique<Engine::Texture>(1, 1);
    plain->Upload({&white, 1});
  }
  waves.push_back({from, start, reach, speed, {}, {}, {}});
}

void Warnings::CallOff() {
  waves.clear();
  std::erase_if(timed, [](const Timed& warning) { return warning.boss; });
}

void Warnings::Draw(Engine::Scene& scene, const Engine::Rect& seen, Wave& wave) const {
  constexpr int thick = 3, trails = 10;
  const int r = RoundEven(PerUnit * wave.r);
  const float left = 1 - 0.15f * wave.r / wave.reach;
  const auto draw = [&](std::vector<Engine::Rect>& rows, int in, int out, Color c) {
    Ring(rows, wave.at, std::max(0, r + in), std::max(0, r + out), seen);
    scene.Draw(Engine::GroundItem{rows, DangerOrder, plain.get(), {0, 0, 32, 32}, c.Fade(left), false, 0, true});
  };
  draw(wave.wake, -trails, 0, {0.95f, 0.2f, 0.12f, 0.3f});
  draw(wave.rim, 0, thick, {1, 0.38f, 0.24f, 1});
  draw(wave.edge, thick, thick + 1, {0.19f, 0.02f, 0.05f, 0.9f});
}

// A pixel that lies in several is painted by the first of them.
void Warnings::Paint(Disc& disc, const std::vector<const Disc*>& touching) {
  const Inks& inks = disc.own ? Own : Foe;
  const int w = 2 * disc.halfWide, h = 2 * disc.halfDeep;
  pixels.assign(size_t(w * h), {});
  for (int y = 0; y < h; y++) {
    for (int x = 0; x < w; x++) {
      const size_t i = size_t(y * w + x);
      float in = 0, ahead = 1e6f;  // pixels to the outline, and to the edge of what fills it
      bool first = true;
      for (const Disc* o : touching) {
        const float rx = float(o->halfWide), ry = float(o->halfDeep);
        const float dx = float(x + disc.x - disc.halfWide - o->x) + 0.5f,
                    dy = float(y + disc.y - disc.halfDeep - o->y) + 0.5f;
        const float out = std::hypot(dx / rx, dy / ry);
        if (out >= 1) {
          if (o == &disc) break;
          continue;
        }
        first &= in > 0 || o == &disc;
        const float slope = std::hypot(dx / (rx * rx), dy / (ry * ry)) / std::max(out, 0.01f);
        in = std::max(in, (1 - out) / slope);
        ahead = std::min(ahead, (out - float(o->stage) / Stages) / slope);
      }
      if (!first || in <= 0) continue;
      in = std::min(in, float(disc.room[i]));
      pixels[i] = in < Edge        ? inks.dark
                  : in < Rim       ? inks.rim
                  : ahead > 0      ? Thin(inks.fill, Faint)
                  : ahead > -Front ? Thin(inks.rim, Leading)
                                   : Thin(inks.fill, Filled);
    }
  }
  disc.texture->Upload(pixels);
}

void Warnings::Draw(Engine::Scene& scene, const Engine::Rect& seen, const Ground& ground, const Fog& fog, float dt) {
  for (Timed& warning : timed) {
    Show({warning.at, warning.size, warning.t / warning.seconds});
    warning.t += dt;
  }
  std::erase_if(timed, [](const Timed& warning) { return warning.t >= warning.seconds; });

  std::erase_if(waves, [](const Wave& wave) { return wave.r >= wave.reach; });
  for (Wave& wave : waves) {
    Draw(scene, seen, wave);
    wave.r += wave.speed * dt;
  }

  for (Disc& disc : discs) disc.shown = false;
  for (const Zone& zone : zones) {
    const Vec2 half = zone.size / 2;
    if (!seen.Touches({zone.at.x - half.x, zone.at.y - half.y, zone.size.x, zone.size.y})) continue;
    if (fog.Keeps(zone.at, half.x)) continue;
    Disc disc{RoundEven(PerUnit * zone.at.x), RoundEven(PerUnit * zone.at.y), RoundEven(PerUnit * half.x),
              RoundEven(PerUnit * half.y), zone.own};
    const int stage = Clamp(int(zone.passed * (Stages + 1)), 0, Stages);
    const auto same = std::find_if(discs.begin(), discs.end(), [&](const Disc& o) { return o.Same(disc); });
    if (same != discs.end()) {
      same->stage = same->shown ? std::max(same->stage, stage) : stage;
      same->shown = true;
      continue;
    }
    disc.stage = stage;
    const int w = 2 * disc.halfWide, h = 2 * disc.halfDeep;
    const std::vector<float> far =
        Distance(ground.Walls(disc.x - disc.halfWide, disc.y - disc.halfDeep, w, h), w, h, true);
    for (const float d : far) disc.room.push_back(uint8_t(std::min(std::max(0.f, d - 1), Rim)));
    disc.texture = std::make_unique<Engine::Texture>(w, h);
    disc.sprite = Engine::MakeSprite(*disc.texture, {0, 0}, PerUnit);
    discs.push_back(std::move(disc));
  }
  zones.clear();
  std::erase_if(discs, [](const Disc& disc) { return !disc.shown; });

  std::vector<const Disc*> touching;
  for (Disc& disc : discs) {
    touching.clear();
    uint32_t look = 1;
    for (const Disc& o : discs) {
      if (!disc.Touches(o)) continue;
      touching.push_back(&o);
      for (const int part : {o.x, o.y, o.halfWide, o.halfDeep, o.stage}) look = Mixed(look * 31 + uint32_t(part));
    }
    if (std::exchange(disc.look, look) != look) Paint(disc, touching);
    SpriteItem item;
    item.sprite = &disc.sprite;
    item.pos = Vec2{float(disc.x - disc.halfWide), float(disc.y - disc.halfDeep)} / PerUnit;
    item.order = DangerOrder;
    item.halfLit = true;
    scene.Draw(item);
  }
}

}  // namespace Dravo::View
