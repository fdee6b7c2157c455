#include "forge/town/HouseYards.h"

#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "forge/beasts/Beast.h"
#include "forge/places/PropModel.h"
#include "forge/town/Houses.h"

namespace Forge {

namespace {

constexpr int Side = 13 * Tile, Before = 7 * Tile, Behind = 4 * Tile;  // how much of the surroundings is in the picture
constexpr Engine::Rgba Dark{61, 48, 64, 255};                          // the game's background beyond the picture

struct Tint {
  float r, g, b;
};
constexpr Tint Night{0.34f, 0.31f, 0.42f}, Dim{0.44f, 0.4f, 0.54f}, OnPorch{0.56f, 0.48f, 0.52f};
constexpr Tint Warm{0.76f, 0.57f, 0.33f}, Pane{0.75f, 0.55f, 0.31f};

// What stands around each house, in tiles from the middle of its porch. Half of a house is 8 tiles wide (bank, store,
// gunsmith, church), 9 (sheriff, doctor) or 13.
struct Nearby {
  std::string_view house, kind;
  struct {
    float x, y;
  } at;
  bool mirrored = false;
};
constexpr Nearby AroundHouses[] = {
    {"saloon", "home_1", {18.6f, 5.4f}},
    {"saloon", "home_2", {-18.8f, 8.2f}},
    {"saloon", "horse_pinto", {-7.6f, -2.7f}},
    {"saloon", "horse_black", {-4.6f, -2.8f}, true},
    {"saloon", "trough_v0", {-10, -2.5f}},
    {"saloon", "barrelrow_v0", {14.4f, 1.4f}},
    {"saloon", "barrelrow_v1", {14.9f, 0.7f}},
    {"saloon", "cratestack_v0", {-14.2f, 2.4f}},
    {"saloon", "barrel_v0", {-14.4f, 0.9f}},
    {"saloon", "rocker_v0", {14.2f, 3.6f}},
    {"saloon", "wagon_v1", {6.6f, -3.4f}},
    {"saloon", "streetlamp_v0", {-14, -1}},
    {"saloon", "streetlamp_v0", {14, -1}},

    {"sheriff", "home_3", {15.2f, 7.4f}},
    {"sheriff", "home_0", {-15.6f, 3.4f}},
    {"sheriff", "horse_chestnut", {5.4f, -2.7f}},
    {"sheriff", "horse_dapple", {-4.8f, -2.7f}, true},
    {"sheriff", "trough_v0", {7.8f, -2.4f}},
    {"sheriff", "wantedboard_v0", {11.4f, 0.2f}},
    {"sheriff", "flagpole_v0", {-10.6f, 0.4f}},
    {"sheriff", "coffin_v0", {10.8f, 4.6f}},
    {"sheriff", "coffin_v0", {12.2f, 4.3f}},
    {"sheriff", "n_lumber_v0", {11.2f, 2.8f}},
    {"sheriff", "n_scaffold_v0", {11.8f, 6.2f}},
    {"sheriff", "lanternpost_v0", {9.8f, 0.6f}},
    {"sheriff", "woodpile_v0", {-10.4f, 6.4f}},
    {"sheriff", "tentarmy_v0", {-12.4f, 7.6f}},
    {"sheriff", "stump_v0", {-12.2f, 1.4f}},
    {"sheriff", "lanternpost_v0", {-12.8f, -0.4f}},
    {"sheriff", "wagon_v0", {-9.8f, -4}},

    {"store", "home_0", {14.4f, 8.2f}},
    {"store", "home_1", {-15.4f, 6.2f}},
    {"store", "wagon_v1", {-6.4f, -3.4f}},
    {"store", "horse_white", {-9.2f, -3.5f}, true},
    {"store", "shopcrates_v0", {9.4f, 1.2f}},
    {"store", "cratestack_v1", {10.9f, 2.2f}},
    {"store", "cratestack_v0", {9.3f, 3.4f}},
    {"store", "barrelrow_v0", {-9.8f, 1.6f}},
    {"store", "barrelrow_v1", {-9.6f, 2.6f}},
    {"store", "feedsacks_v0", {-11.4f, 1.2f}},
    {"store", "luggage_v0", {5.4f, -1.7f}},
    {"store", "cart_v0", {12, -0.8f}},
    {"store", "n_rugline_v0", {11.4f, 5.4f}},
    {"store", "wheelbarrow_v0", {-12, 3.2f}},
    {"store", "streetlamp_v0", {8.8f, -1.6f}},
    {"store", "streetlamp_v0", {-8.8f, -1.6f}},

    {"gunsmith", "home_2", {15.4f, 6.4f}},
    {"gunsmith", "home_3", {-16.4f, 8.4f}},
    {"gunsmith", "coalpile_v0", {-10, 2.2f}},
    {"gunsmith", "coalpile_v0", {-11.6f, 3.2f}, true},
    {"gunsmith", "woodpile_v0", {-9.6f, 4.6f}},
    {"gunsmith", "toolbench_v0", {-10.6f, 0.2f}},
    {"gunsmith", "wheel_v0", {-12.4f, 0.6f}},
    {"gunsmith", "dummy_v0", {10, 4.4f}},
    {"gunsmith", "dummy_v0", {11.8f, 4.8f}},
    {"gunsmith", "targetbottle_v0", {9.6f, 1}},
    {"gunsmith", "targetbottle_v1", {10.6f, 1.1f}},
    {"gunsmith", "targetbottle_v2", {11.6f, 1}},
    {"gunsmith", "sandbags_v0", {10.2f, 5.8f}},
    {"gunsmith", "sandbags_v0", {11.9f, 6}},
    {"gunsmith", "lanternpost_v0", {9.2f, -0.6f}},
    {"gunsmith", "n_sawhorse_v0", {-12.2f, 5.2f}},
    {"gunsmith", "cannon_v0", {5.4f, -1.9f}},
    {"gunsmith", "cannonballs_v0", {7.2f, -2}},
    {"gunsmith", "horse_appaloosa", {-5.2f, -2.9f}},

    {"bank", "home_0", {-16.2f, 9}},
    {"bank", "home_3", {16.4f, 7.6f}},
    {"bank", "fountain_v0", {-11.8f, 2.6f}},
    {"bank", "statue_v0", {11.6f, 3}},
    {"bank", "hedge_v0", {10.6f, 2.2f}},
    {"bank", "hedge_v0", {12.6f, 2.2f}},
    {"bank", "bench_v0", {-11.8f, 0.6f}},
    {"bank", "bench_v0", {11.6f, 0.4f}},
    {"bank", "streetlamp_v0", {-9, -1.5f}},
    {"bank", "streetlamp_v0", {9, -1.5f}},
    {"bank", "magnolia_v0", {-11.4f, 8.2f}},
    {"bank", "magnolia_v0", {11.6f, 8.6f}},
    {"bank", "horse_thoroughbred", {5.4f, -2.9f}},

    {"stable", "home_1", {19.2f, 10}},
    {"stable", "leanto_v0", {-17.2f, 10.6f}},
    {"stable", "horse_eats_dapple", {-16.4f, 3.4f}},
    {"stable", "horse_eats_chestnut", {-18.4f, 5.4f}, true},
    {"stable", "horse_eats_black", {16.6f, 3.6f}, true},
    {"stable", "haystack_v0", {15, 6.8f}},
    {"stable", "haystack_v1", {17, 7.2f}},
    {"stable", "hay_v0", {14.6f, 5.2f}},
    {"stable", "trough_v0", {-14.8f, 1.9f}},
    {"stable", "railh_v0", {-13.6f, 1}},
    {"stable", "railh_v0", {13.6f, 1}},
    {"stable", "railh_v0", {-13.6f, 7.6f}},
    {"stable", "lanternpost_v0", {-14.2f, -0.6f}},
    {"stable", "lanternpost_v0", {14, -0.6f}},
    {"stable", "cart_v0", {8.4f, -2}},
    {"stable", "hay_v1", {6.2f, -1.6f}},
    {"stable", "wheel_v0", {-6.2f, -1.4f}},
    {"stable", "horse_palomino", {-9.4f, -2.7f}},

    {"doctor", "home_2", {16.4f, 8}},
    {"doctor", "home_0", {-17, 5.2f}},
    {"doctor", "lit_n_garden_v0", {-11, 1.4f}},
    {"doctor", "lit_n_garden_v0", {-11, 2.8f}},
    {"doctor", "lit_n_garden_v0", {-13.2f, 1.4f}},
    {"doctor", "magnolia_v0", {-11, 6.6f}},
    {"doctor", "magnolia_v0", {12.6f, -1}},
    {"doctor", "n_clothesline_v0", {12, 4.4f}},
    {"doctor", "n_washtub_v0", {10.4f, 3.2f}},
    {"doctor", "well_v0", {10.6f, 0.6f}},
    {"doctor", "bush_v0", {-10, -1.6f}},
    {"doctor", "bush_v1", {5, -1.4f}},
    {"doctor", "horse_white", {-5.4f, -2.9f}},

    {"church", "home_1", {16.6f, 8.4f}},
    {"church", "deadtree_v0", {-10.4f, 8.8f}},
    {"church", "pine_v1", {10.4f, 7.2f}},
    {"church", "pine_v0", {-15.4f, 5.4f}},
    {"church", "tombstone_v0", {-9.8f, 1.6f}},
    {"church", "tombstone_v1", {-11.6f, 1.7f}},
    {"church", "gravecross_v0", {-13.4f, 1.6f}},
    {"church", "gravecross_v1", {-9.9f, 4.4f}},
    {"church", "tombstone_v0", {-11.7f, 4.5f}},
    {"church", "tombstone_v1", {-13.3f, 4.4f}},
    {"church", "tombstone_v1", {9.8f, 1.6f}},
    {"church", "gravecross_v0", {11.6f, 1.7f}},
    {"church", "n_grave_v0", {13.6f, 1.6f}},
    {"church", "tombstone_v0", {9.8f, 4.4f}},
    {"church", "tombstone_v0", {11.7f, 4.5f}},
    {"church", "bench_v0", {-5.4f, -2.6f}},
};

float Steps(float t, int count) {
  return std::floor(std::clamp(t, 0.f, 1.f) * float(count) + 0.5f) / float(count);
}

bool IsLamp(std::string_view kind) {
  return kind == "streetlamp_v0" || kind == "lanternpost_v0";
}

class Yard {
 public:
  explicit Yard(const Plot& house) : plot(house), image(2 * (plot.Half() + Side), Before + plot.Top() + Behind) {
    for (const int side : {-1, 1}) lamps.push_back({float(56 * side), 10, 92, 0.5f});
    for (const Nearby& n : AroundHouses) {
      if (n.house != plot.house) continue;
      near.push_back(&n);
      const float x = n.at.x * Tile, y = n.at.y * Tile;
      if (n.kind.starts_with("home_")) lamps.push_back({x, y - 8, 110, 0.55f});
      if (IsLamp(n.kind)) lamps.push_back({x, y, 120, 0.6f});
    }
    std::sort(near.begin(), near.end(), [](const auto* a, const auto* b) { return a->at.y > b->at.y; });
    for (int y = -Before; y < plot.Top() + Behind; y++) {
      for (int x = -plot.Half() - Side; x < plot.Half() + Side; x++) {
        const bool inside = y >= PorchDeep && y < plot.Top() && std::abs(x) < plot.Half();
        if (!inside) *At(x, y) = Ground(x, y);
      }
    }
    for (const Nearby* n : near) {
      const int more = n->kind == "railh_v0" ? 6 : 0;  // a fence of several rails, away from the house
      for (int i = more; i >= 0; i--) DrawNeighbour(*n, n->at.x < 0 ? -i : i);
    }
    for (const Veranda& v : Verandas) {
      if (v.house != std::string_view(plot.house)) continue;
      const Relief front = v.build(2 * plot.Half());
      const Engine::Image glow = front.Glow();
      Draw(front.ToImage(), glow, 0, -VerandaStep, false, OnPorch);
    }
  }

  Engine::Image Crop(int left, int right, int low, int high) const {
    Engine::Image part(right - left, high - low);
    for (int y = 0; y < part.h; y++) {
      const Engine::Rgba* from = &image.At(left + plot.Half() + Side, plot.Top() + Behind - high + y);
      std::copy_n(from, part.w, &part.At(0, y));
    }
    return part;
  }

 private:
  Engine::Rgba* At(int x, int y) {
    const int column = x + plot.Half() + Side, row = plot.Top() + Behind - 1 - y;
    return image.Inside(column, row) ? &image.At(column, row) : nullptr;
  }

  // The light from lamps, the door and the windows.
  float Light(int x, int y) const {
    float sum = 0;
    for (const Lamp& lamp : lamps) {
      const float t = 1 - std::hypot(float(x) - lamp.x, (float(y) - lamp.y) / 0.7f) / lamp.reach;
      if (t > 0) sum += lamp.strength * t * t;
    }
    const auto shaft = [&](float middle, float half, float reach, bool barred) {
      const float down = float(PorchDeep - y) / reach, u = std::abs(float(x) - middle);
      if (down < 0 || down > 1 || u > half * (1 + 0.8f * down)) return;
      if (barred && (u < 1.5f || std::abs(down - 0.36f) < 0.025f)) return;
      sum += 0.75f * (1 - down);
    };
    shaft(0, 30, 150, plot.house == std::string_view("saloon"));  // swing doors have a gap in the middle
    for (int k = 0; k < plot.windows; k++) {
      const float at = 83 + (float(plot.Half()) - 83) * (float(k) + 0.5f) / float(plot.windows);
      for (const float side : {-1.f, 1.f}) shaft(side * at, 17, 96, true);
    }
    return Steps(sum / 1.2f, 40) * 1.2f;
  }

  static Engine::Rgba Lit(Engine::Rgba c, const Tint& tint, float k, float light) {
    const auto part = [=](uint8_t v, float own, float warm) {
      return uint8_t(std::min(255.f, float(v) * (own * k + warm * light)));
    };
    return {part(c.r, tint.r, Warm.r), part(c.g, tint.g, Warm.g), part(c.b, tint.b, Warm.b), 255};
  }

  // From 1 near the house to 0 in the dark, which is reached before the edge of the picture.
  float Visibility(int x, int y) const {
    const float aside = float(std::max(std::abs(x) - plot.Half(), 0)) / Side;
    const float away = std::max({float(-y) / Before, float(y - plot.Top()) / Behind, 0.f});
    const float rough = Noise(float(x + 4096) * 0.02f, float(y + 4096) * 0.02f, 12);
    return 0.98f - std::hypot(aside, away) - 0.12f * rough;
  }

  Engine::Rgba Ground(int x, int y) const {
    const bool porch = y >= 0 && y < PorchDeep && std::abs(x) < plot.Half();
    const Ink ink = porch ? plot.porch(x, y) : plot.land(x, y);
    const Engine::Rgba own = Shade(ink.ramp, ink.step);
    const float light = Light(x, y);
    // Darker at the foot of the wall.
    if (porch) return Lit(own, OnPorch, 1 - 0.45f * Steps(float(y - PorchDeep + 22) / 22, 6), light);
    const float seen = Visibility(x, y), there = Steps(seen * 2.5f, 12);
    const Engine::Rgba c = Lit(own, Night, 0.8f + 0.4f * Steps(seen * 2.5f - 1.5f, 8), light);
    const auto into = [=](uint8_t v, uint8_t dark) { return uint8_t(float(dark) + (float(v) - float(dark)) * there); };
    return {into(c.r, Dark.r), into(c.g, Dark.g), into(c.b, Dark.b), 255};
  }

  void DrawNeighbour(const Nearby& n, int along) {
    const int x = int(std::lround(n.at.x * Tile)) + along * Tile, y = int(std::lround(n.at.y * Tile));
    if (n.kind.starts_with("home_")) {
      const Relief home = Home(n.kind.back() - '0');
      const Engine::Image glow = home.Glow();
      return Draw(home.ToImage(), glow, x, y, false, Dim);
    }
    const Engine::Image picture = ImageOf(n.kind);
    Shadow(picture, x, y);
    Engine::Image glow(picture.w, picture.h);
    for (int row = 0; row < 34 && IsLamp(n.kind); row++) {  // the glass of a lamp
      for (int i = 0; i < picture.w; i++) {
        const Engine::Rgba c = picture.At(i, row);
        if (c.a && c.r > 190 && c.r > c.b + 50) glow.At(i, row).a = 230;
      }
    }
    Draw(picture, glow, x, y, n.mirrored, Dim);
  }

  static Engine::Image ImageOf(std::string_view kind) {
    constexpr std::string_view horse = "horse_", eats = "eats_";
    if (kind.starts_with(horse)) {
      kind.remove_prefix(horse.size());
      const bool grazes = kind.starts_with(eats);
      if (grazes) kind.remove_prefix(eats.size());
      const Model model = Horse(kind, grazes ? HorsePose::Eats : HorsePose::Stands, 0, !grazes);
      return Render(model, FramingFor(model, Transform::Yaw(0)));
    }
    return PropImage(kind);
  }

  // As wide as the foot of the picture.
  void Shadow(const Engine::Image& picture, int x, int y) {
    constexpr int low = 9;
    const int foot = BottomRow(picture);
    int left = picture.w, right = 0;
    for (int row = std::max(0, foot - low); row < foot; row++) {
      for (int i = 0; i < picture.w; i++) {
        if (picture.At(i, row).a) left = std::min(left, i), right = std::max(right, i);
      }
    }
    const float half = 0.55f * float(right - left) + 3, deep = std::min(9.f, 3 + 0.12f * half);
    for (int dy = -int(deep); dy <= int(deep); dy++) {
      for (int dx = -int(half); dx <= int(half); dx++) {
        Engine::Rgba* p = At(x + (left + right - picture.w) / 2 + dx + 3, y + dy + 1);
        if (!p || std::hypot(float(dx) / half, float(dy) / deep) > 1) continue;
        *p = {uint8_t(p->r * 0.66f), uint8_t(p->g * 0.66f), uint8_t(p->b * 0.7f), 255};
      }
    }
  }

  // `glow` is the picture's light map, such as lit windows.
  void Draw(const Engine::Image& picture, const Engine::Image& glow, int x, int y, bool mirrored, const Tint& tint) {
    const int foot = BottomRow(picture);
    for (int i = 0; i < picture.w; i++) {
      const int column = mirrored ? picture.w - 1 - i : i;
      const float light = std::min(0.5f, Light(x - picture.w / 2 + i, y));
      for (int row = 0; row < foot; row++) {
        const Engine::Rgba own = picture.At(column, row);
        Engine::Rgba* p = At(x - picture.w / 2 + i, y + foot - 1 - row);
        if (!own.a || !p) continue;
        *p = Lit(own, tint, 1, 0.5f * light);
        const float k = float(glow.At(column, row).a);
        const auto add = [k](uint8_t v, float pane) { return uint8_t(std::min(255.f, float(v) + k * pane)); };
        *p = {add(p->r, Pane.r), add(p->g, Pane.g), add(p->b, Pane.b), 255};
      }
    }
  }

  struct Lamp {
    float x, y, reach, strength;
  };
  const Plot& plot;
  Engine::Image image;
  std::vector<Lamp> lamps;
  std::vector<const Nearby*> near;
};

}  // namespace

void Yards(Engine::PackWriter& writer) {
  for (const Plot& plot : Plots) {
    const Yard yard(plot);
    const std::string house = plot.house;
    const auto add = [&](const char* part, int left, int right, int low, int high) {
      Add(writer, "yard_" + house + part, yard.Crop(left, right, low, high), float(-left), float(high),
          "town/yard_" + house);
    };
    const int half = plot.Half(), top = plot.Top();
    add("_left", -half - Side, -half, -Before, top + Behind);
    add("_right", half, half + Side, -Before, top + Behind);
    add("_front", -half, half, -Before, PorchDeep);
    add("_back", -half, half, top, top + Behind);
  }
}

}  // namespace Forge
