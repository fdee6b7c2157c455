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

constexpr int PerUnit = 32;
constexpr int Stages = 24;  // until it is full
constexpr float Rim = 2;    // pixels, like all that follows
constexpr float Ragged = 1.2f, Burnt = 5, Front = 1.2f, Glow = 7;
constexpr int Sliver = 5;  // what a wall leaves of a circle is not shown where it is thinner than twice that

// How many sixteenths of the filling glow, how many more behind its edge, and how strongly.
constexpr int Embers = 2, Fresh = 7;
constexpr float Faint = 0.6f;
constexpr uint8_t Order4[4][4] = {{0, 8, 2, 10}, {12, 4, 14, 6}, {3, 11, 1, 9}, {15, 7, 13, 5}};

// The dark side of the groove tells it from every floor, also without its red.
struct Inks {
  Rgba dark, rim, hot, burnt, tint;
};
constexpr Inks Foe{{44, 8, 12, 235}, {226, 62, 34, 255}, {255, 134, 62, 255}, {128, 20, 14, 225}, {120, 14, 8, 50}};
constexpr Inks Own{{56, 36, 12, 130}, {206, 160, 88, 150}, {226, 184, 110, 170}, {110, 74, 30, 90}, {120, 80, 20, 20}};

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

Rgba Between(Rgba a, Rgba b, float t) {
  const auto mix = [t](uint8_t from, uint8_t to) { return uint8_t(std::lerp(float(from), float(to), t)); };
  return {mix(a.r, b.r), mix(a.g, b.g), mix(a.b, b.b), mix(a.a, b.a)};
}

float Patches(int x, int y) {
  return SoftNoise(0.17f * float(x), 0.17f * float(y) + 70);
}

// How far each pixel of a circle is from those that a wall hides. Its own outline does not count: another circle may
// lie over it.
std::vector<float> Room(const std::vector<uint8_t>& walls, int r) {
  const int w = 2 * r;
  if (std::find(walls.begin(), walls.end(), 1) == walls.end()) return std::vector<float>(walls.size(), float(w));
  std::vector<uint8_t> out = walls, wide(walls.size());
  for (int y = 0; y < w; y++) {
    for (int x = 0; x < w; x++) {
      const int dx = 2 * (x - r) + 1, dy = 2 * (y - r) + 1;
      if (dx * dx + dy * dy > 4 * r * r) out[size_t(y * w + x)] = 1;
    }
  }
  const std::vector<float> inside = DistanceField(out, w, w, true);
  for (size_t i = 0; i < wide.size(); i++) wide[i] = inside[i] > Sliver;
  const std::vector<float> off = DistanceField(wide, w, w, true);
  std::vector<uint8_t> hidden(walls.size());
  for (size_t i = 0; i < hidden.size(); i++) hidden[i] = out[i] ? walls[i] : off[i] >= Sliver + 1;
  return DistanceField(hidden, w, w, true);
}

}  // namespace

bool Warnings::Disc::Same(const Disc& o) const {
  return x == o.x && y == o.y && r == o.r && kind == o.kind;
}

bool Warnings::Disc::Touches(const Disc& o) const {
  const int dx = x - o.x, dy = y - o.y, reach = r + o.r;
  return kind == o.kind && dx * dx + dy * dy < reach * reach;
}

void Warnings::Warn(Vec2 at, float reach, float seconds) {
  timed.push_back({at, reach, seconds, 0});
}

void Warnings::Spread(Vec2 from, float reach, float speed) {
  if (!solid) {
    const auto filled = [](const auto& shows) {
      std::vector<Rgba> dots;
      for (int i = 0; i < PerUnit * PerUnit; i++) {
        dots.push_back({255, 255, 255, uint8_t(shows(i % PerUnit, i / PerUnit) ? 255 : 0)});
      }
      auto texture = std::make_unique<Engine::Texture>(PerUnit, PerUnit, Engine::Filter::Point, Engine::Wrap::Repeat);
      texture->Upload(dots);
      return texture;
    };
    solid = filled([](int, int) { return true; });
    broken = filled([](int x, int y) { return SoftNoise(0.25f * float(x), 0.25f * float(y)) > 0.24f; });
    grain = filled([](int x, int y) {
      return float(Order4[y & 3][x & 3]) < 13 * SoftNoise(0.19f * float(x), 0.19f * float(y) + 70);
    });
  }
  waves.push_back({from, Shock::StartRadius, reach, speed, {}, {}, {}});
}

void Warnings::CallOff() {
  waves.clear();
  timed.clear();
}

void Warnings::Draw(Engine::Scene& scene, const Engine::Rect& seen, Wave& wave) const {
  constexpr int thick = 3, trails = 14;
  const int r = RoundEven(PerUnit * wave.r);
  const float left = 1 - 0.15f * wave.r / wave.reach;
  const auto draw = [&](std::vector<Engine::Rect>& rows, int in, int out, const Engine::Texture& filling, Color c,
                        int over = 0) {
    Ring(rows, wave.at, std::max(0, r + in), std::max(0, r + out), seen);
    scene.Draw(Engine::GroundItem{rows, WaveOrder + over, &filling, {0, 0, 1, 1}, c.Fade(left), false, 0, true});
  };
  draw(wave.wake, -trails, 0, *grain, {0.72f, 0.12f, 0.07f, 0.85f});
  draw(wave.edge, 0, thick + 1, *solid, {0.19f, 0.02f, 0.05f, 0.9f});
  draw(wave.rim, 0, thick, *broken, {1, 0.38f, 0.24f, 1}, 1);
}

// A pixel that lies in several is painted by the first of them.
void Warnings::Paint(Disc& disc, const std::vector<const Disc*>& touching) {
  const Inks& inks = disc.kind == Kind::Own ? Own : Foe;
  const int w = 2 * disc.r;
  const float heat = float(disc.stage) / Stages;
  const Rgba rim = Between(inks.rim, inks.hot, heat * heat);
  pixels.assign(size_t(w * w), {});
  grooved.assign(size_t(w * w), 0);
  for (int y = 0; y < w; y++) {
    for (int x = 0; x < w; x++) {
      const size_t i = size_t(y * w + x);
      if (disc.room[i] <= 0) continue;
      const int wx = x + disc.x - disc.r, wy = y + disc.y - disc.r;
      float in = 0, ahead = 1e6f;  // pixels to the outline, and to the edge of what fills it
      bool first = true;
      for (const Disc* o : touching) {
        const float dx = float(wx - o->x) + 0.5f, dy = float(wy - o->y) + 0.5f, r = float(o->r);
        const float far = std::sqrt(dx * dx + dy * dy);
        if (far >= r) {
          if (o == &disc) break;
          continue;
        }
        first &= in > 0 || o == &disc;
        in = std::max(in, r - far);
        ahead = std::min(ahead, far - r * float(o->stage) / Stages);
      }
      if (!first || in <= 0) continue;
      in = std::min(in, disc.room[i]);  // the rim closes along a wall
      const uint8_t turn = Order4[wy & 3][wx & 3];
      if (in < Rim + Burnt + Ragged + 1) {
        const float edge = in - 1 - Ragged * SoftNoise(0.21f * float(wx), 0.21f * float(wy));
        if (edge < 0) continue;
        if (edge < Rim && SoftNoise(0.13f * float(wx) + 40, 0.13f * float(wy)) > 0.2f) {
          grooved[i] = 1;
          pixels[i] = rim;
          continue;
        }
        if (float(turn) < 13 * (1 - (edge - Rim) / Burnt)) {
          pixels[i] = inks.burnt;
          continue;
        }
      }
      if (ahead > Front) continue;
      // The noise is dear, and only a few of the pixels turn on it.
      const float behind = float(turn) + 0.5f - Fresh * std::max(0.f, 1 + ahead / Glow);
      const bool glows = behind < 0 || (behind < 2 * Embers && behind < 2 * Embers * Patches(wx, wy));
      pixels[i] = ahead > 0 || glows ? rim : inks.tint;
      if (ahead <= 0 && glows) pixels[i].a = uint8_t(Faint * float(rim.a));
    }
  }
  for (size_t i = 0; i + size_t(w) < pixels.size(); i++) {
    const size_t above = i + size_t(w);
    if (!grooved[above] || grooved[i]) continue;
    pixels[i] = inks.dark;
  }
  disc.texture->Upload(pixels);
}

void Warnings::Draw(Engine::Scene& scene, const Engine::Rect& seen, const Ground& ground, const Fog& fog, float dt) {
  for (Timed& warning : timed) {
    Show({warning.at, warning.reach, warning.t / warning.seconds});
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
    const float reach = zone.reach;
    if (!seen.Touches({zone.at.x - reach, zone.at.y - reach, 2 * reach, 2 * reach})) continue;
    if (fog.Conceals(zone.at, reach)) continue;
    Disc disc{RoundEven(PerUnit * zone.at.x), RoundEven(PerUnit * zone.at.y), RoundEven(PerUnit * reach), zone.kind};
    const int stage = Clamp(int(zone.passed * (Stages + 1)), 0, Stages);
    const auto same = std::find_if(discs.begin(), discs.end(), [&](const Disc& o) { return o.Same(disc); });
    if (same != discs.end()) {
      same->stage = same->shown ? std::max(same->stage, stage) : stage;
      same->shown = true;
      continue;
    }
    disc.stage = stage;
    const int w = 2 * disc.r;
    disc.room = Room(ground.WallMask(disc.x - disc.r, disc.y - disc.r, w, w), disc.r);
    disc.texture = std::make_unique<Engine::Texture>(w, w);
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
      for (const int part : {o.x, o.y, o.r, o.stage}) look = HashBits(look * 31 + uint32_t(part));
    }
    if (std::exchange(disc.look, look) != look) Paint(disc, touching);
    SpriteItem item;
    item.sprite = &disc.sprite;
    item.pos = Vec2{float(disc.x - disc.r), float(disc.y - disc.r)} / PerUnit;
    item.order = DangerOrder;
    item.halfLit = true;
    scene.Draw(item);
  }
}

}  // namespace Dravo::View
