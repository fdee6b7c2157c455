#include "engine/App.h"
#include "sim/world/FloorMap.h"
#include "sim/world/WorldState.h"
#include "view/base/Art.h"
#include "view/world/Lights.h"
#include "view/world/Orders.h"
#include "view/world/Outside.h"
#include "view/world/Pixels.h"

// Indoors one looks out over the cut walls into the evening: a porch, light from the windows, neighbours, and what
// stands about in the street.
namespace Dravo::View {

namespace {

constexpr int NeighbourOrder = -32700, ThingOrder = -32500, ShineOrder = -32300;
constexpr Color Land{0.24f, 0.19f, 0.25f};
constexpr Color Dim{0.44f, 0.4f, 0.54f}, OnPorch{0.62f, 0.54f, 0.6f};
constexpr Color Pane{1, 0.74f, 0.42f, 0.75f}, WindowLight{1, 0.76f, 0.44f, 0.42f}, Shine{1, 0.62f, 0.3f, 0.2f};
constexpr Vec2 Steps{0, -0.45f};  // they reach below the porch

// Counted from a lower corner of the porch, x away from the house.
struct Thing {
  std::string_view art;
  Vec2 at;
};
constexpr Thing OneSide[] = {
    {"prop_woodpile_v0", {1.3f, 5.2f}}, {"prop_barrel_v0", {0.9f, 2.2f}},    {"prop_crate_v1", {1.9f, 1.9f}},
    {"prop_trough_v0", {-3.2f, -2.5f}}, {"horse_c_pinto_0", {-5, -2.4f}},    {"prop_scrub_v0", {3.6f, 0.2f}},
    {"prop_cactus_v0", {8.6f, 1}},      {"prop_deadtree_v0", {4.6f, -6}},    {"prop_scrub_v1", {-1.4f, -5.4f}},
    {"prop_scrub_v0", {10.4f, -4.2f}},  {"prop_rock_desert_v0", {7, -3.4f}}, {"prop_cactus_v1", {9.4f, 12.6f}},
    {"prop_scrub_v1", {3.4f, 14.8f}},   {"prop_rock_desert_v1", {-4, 19}}};
constexpr Thing OtherSide[] = {
    {"prop_barrelrow_v0", {1.6f, 5.8f}}, {"prop_wheel_v0", {0.8f, 3}},        {"prop_wagon_v0", {-1.6f, -4.2f}},
    {"prop_scrub_v0", {2.8f, -2.4f}},    {"prop_cactus_v1", {5.6f, -6.2f}},   {"prop_watertower_v0", {9.4f, 8.6f}},
    {"prop_scrub_v1", {7.6f, 0.4f}},     {"prop_rock_desert_v1", {9, -1.8f}}, {"prop_scrub_v0", {4, 13.4f}},
    {"prop_cactus_v0", {-2.6f, 19.4f}},  {"prop_deadtree_v0", {6.4f, 16}}};

}  // namespace

// The land itself is what the picture is cleared with: dim as it is, nobody misses its grain.
bool Outside::DrawYard(Engine::Scene& scene) const {
  const bool indoors = Lights::Indoors(*w);
  Engine::TheStage().camera.clear = indoors ? Land : Color{0, 0, 0};
  if (!indoors) return false;
  for (const SpriteItem& item : yards[size_t(w->CurRoom()->id)]) scene.Draw(item);
  return true;
}

void Outside::MakeYards() {
  yards.assign(w->run.town ? w->map->rooms.size() : 0, {});
  for (size_t i = 0; i < yards.size(); i++) {
    const Room& room = w->map->rooms[i];
    if (room.interior.empty()) continue;
    const auto put = [&](const Sprite* sprite, Vec2 at, int order, Color color, Shader shader = Shader::Sprite) {
      if (!sprite) return;
      SpriteItem& item = yards[i].emplace_back();
      item.sprite = sprite;
      item.pos = {std::nearbyint(32 * at.x) / 32, std::nearbyint(32 * at.y) / 32};
      item.order = order;
      item.color = color;
      item.shader = shader;
    };
    const auto shine = [&](Vec2 at, float radius, int order) {
      put(Art::Glow(), at, order, Shine, Shader::Additive);
      yards[i].back().scale = {radius, 0.7f * radius};
    };
    const float half = float(room.rect.w) / 2 + 1;
    const Vec2 foot{room.center.x, float(room.rect.y - 1 - Ground::PorchDeep)};

    const std::string wide = std::to_string(room.rect.w);
    put(Art::TryGet("veranda_" + wide), foot + Steps, RugOrder, OnPorch);
    put(Art::TryGet("verandag_" + wide), foot + Steps, RugOrder + 1, Pane, Shader::Additive);
    for (const float side : {-1.f, 1.f}) shine(foot + Vec2{1.75f * side, 0.4f}, 2.4f, DecalOrder + 1);
    const int windows = room.rect.w / 8;  // on each side of the door
    for (int k = 0; k < 2 * windows; k++) {
      const float x = 2.6f + (half - 2.6f) * (float(k / 2) + 0.5f) / float(windows);
      put(Art::TryGet("fx_windowlight"), foot + Vec2{k % 2 ? x : -x, 1}, DecalOrder, WindowLight, Shader::Additive);
    }

    const float left = i % 2 ? 1 : -1;  // the street looks different from every house
    const auto home = [&](int style, Vec2 at) {
      const std::string name = std::to_string(style % 4);
      put(Art::TryGet("home_" + name), at, NeighbourOrder, Dim);
      put(Art::TryGet("homeg_" + name), at, NeighbourOrder + 1, Pane, Shader::Additive);
      shine(at + Down * 0.2f, 3, ShineOrder);
    };
    home(int(i), foot + Vec2{left * (half + 5.4f), 6.6f});
    home(int(i) + 2, foot + Vec2{-left * (half + 5.8f), 1.8f});
    const auto stand = [&](const Thing& thing, float side) {
      const Vec2 at = foot + Vec2{side * (half + thing.at.x), thing.at.y};
      put(Art::TryGet(thing.art), at, ThingOrder - RoundEven(4 * thing.at.y), Dim);
    };
    for (int k = 0; k < 70; k++) {  // pebbles and twigs
      const TileMix mix = Mix(3 * k + int(i), 7 * k);
      const Vec2 at{(2 * Unit(Mixed(mix.raw)) - 1) * (half + 14), 34 * Unit(Mixed(mix.raw + 1)) - 12};
      if (std::abs(at.x) < half + 0.4f && at.y > -0.9f && at.y < float(room.rect.h) + 6) continue;
      put(Art::TryGet("dc_desert_" + std::to_string(k % 10)), foot + at, ThingOrder - 100, Dim);
    }
    for (const Thing& thing : OneSide) stand(thing, left);
    for (const Thing& thing : OtherSide) stand(thing, -left);
  }
}

}  // namespace Dravo::View
