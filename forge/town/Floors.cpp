#include "forge/town/Floors.h"

#include <algorithm>
#include <cmath>

namespace Forge {

namespace {

constexpr int Tile = 32;

// A floor as large as the room: what lies there, and the light that falls on it.
struct Spread {
  Canvas cloth, light;
  Spread(int tilesWide, int tilesDeep)
      : cloth(Tile * tilesWide, Tile * tilesDeep), light(Tile * tilesWide, Tile * tilesDeep) {}

  // The light of a window: `pane` gives its colours from the sill, at 0, to its top, at 1, which falls furthest.
  void Shine(int x, int y, int wide, int deep, const std::function<Ink(float across, float up)>& pane) {
    for (int j = 0; j < deep; j++) {
      for (int i = 0; i < wide; i++) {
        const Ink ink = pane((float(i) + 0.5f) / float(wide), (float(j) + 0.5f) / float(deep));
        if (ink.Any()) light.Put(x + i + j / 2, y + j, ink);
      }
    }
  }

  Engine::Image Picture(float strength) const {
    Engine::Image image = cloth.Plain();
    const Engine::Image shine = light.Plain();
    const auto mix = [=](uint8_t from, uint8_t to) {
      return uint8_t(float(from) + (float(to) - float(from)) * strength);
    };
    for (size_t i = 0; i < image.px.size(); i++) {
      Engine::Rgba& p = image.px[i];
      const Engine::Rgba l = shine.px[i];
      if (!l.a) continue;
      p = p.a ? Engine::Rgba{mix(p.r, l.r), mix(p.g, l.g), mix(p.b, l.b), 255}
              : Engine::Rgba{l.r, l.g, l.b, uint8_t(255 * strength)};
    }
    return image;
  }
};

// A runner from the door to the altar, and the colours of four windows.
Engine::Image Church() {
  Spread floor(14, 11);
  const int wine = Ramp("wine"), red = Ramp("brick"), gold = Ramp("brass");
  constexpr int left = 200, wide = 48, top = 66, deep = 276;
  floor.cloth.Fill([=](int x, int y) {
    const int u = x - left, v = y - top, side = std::min(u, wide - 1 - u), end = std::min(v, deep - 1 - v);
    if (side < 0 || end < 0) return Ink{};
    if (end < 3) return x % 3 ? Ink{gold, 2} : Ink{};  // fringe
    const int rim = std::min(side, end - 3);
    if (rim < 2) return Ink{wine, 1};
    if (rim < 6) return Ink{gold, rim == 2 || rim == 5 ? 1 : 2};
    const float star = std::abs(float(u) - 23.5f) / 12 + std::abs(float(v % 46) - 22.5f) / 15;
    if (star < 0.3f) return Ink{gold, 2};
    if (star < 0.8f) return Ink{wine, 2};
    if (star < 1) return Ink{gold, 1};
    return Ink{red, u % 6 == 0 && v % 6 == 0 ? 3 : 2};
  });
  const int colours[] = {Ramp("lamp"), Ramp("danger"), Ramp("teal"), Ramp("fort.accent")};
  for (const int x : {70, 140, 307, 377}) {
    floor.Shine(x, 64, 26, 92, [&](float across, float up) {
      const float u = across * 2 - 1;
      if (up > 0.72f && u * u + std::pow((up - 0.72f) / 0.28f, 2.f) > 1) return Ink{};
      const float v = std::fmod(up * 3, 1.f) * 2 - 1, star = std::abs(u) + std::abs(v);
      if (std::abs(star - 0.9f) < 0.09f) return Ink{};  // lead
      if (star < 0.9f) return Ink{colours[0], 2};
      return Ink{colours[1 + (int(up * 3 + 0.5f) + (u > 0)) % 3], 3};
    });
  }
  return floor.Picture(0.4f);
}

// A hide, on which the evening falls through the bars.
Engine::Image Sheriff() {
  Spread floor(16, 9);
  const int pale = Ramp("canvas"), dark = Ramp("saddle");
  const auto hide = [](int x, int y) {
    const float u = (float(x) - 372) / 50, v = (float(y) - 178) / 31, a = std::abs(u), b = std::abs(v);
    const bool back = std::pow(a / 0.86f, 2.6f) + std::pow(b / (0.66f + 0.12f * a), 2.6f) < 1;
    const bool leg = a > 0.5f && a < 1 - 0.1f * b && b < 1 && std::abs(b - 0.2f - 0.75f * a) < 0.19f;
    const bool neck = u > 0.7f && u < 1.2f && b < 0.42f - 0.3f * (u - 0.7f);
    return back || leg || neck || (u < 0 && a < 1.2f && b < 0.05f);
  };
  floor.cloth.Fill([&](int x, int y) {
    if (!hide(x, y)) return Ink{};
    const bool rim = !hide(x - 1, y) || !hide(x + 1, y) || !hide(x, y - 1) || !hide(x, y + 1);
    const float patch = Noise(float(x) * 0.06f, float(y) * 0.08f, 21);
    if (patch > 0.47f) return Ink{dark, rim ? 0 : Scatter(x / 2, y, 3) < 0.12f ? 1 : 2};
    return Ink{pale, rim ? 0 : patch > 0.45f || Scatter(x / 2, y, 4) < 0.1f ? 1 : 2};
  });
  const int lamp = Ramp("lamp");
  floor.Shine(330, 82, 100, 74, [=](float across, float up) {
    const bool bar = std::fmod(across * 8, 1.f) < 0.2f || std::abs(up - 0.5f) < 0.03f;
    return bar ? Ink{} : Ink{lamp, 3};
  });
  return floor.Picture(0.3f);
}

}  // namespace

void HouseFloors(Engine::PackWriter& writer) {
  AddCentred(writer, "floor_house_church", Church(), "town/floors");
  AddCentred(writer, "floor_house_sheriff", Sheriff(), "town/floors");
}

}  // namespace Forge
