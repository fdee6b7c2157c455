/*
 * Makes and draws what is seen around a house in town while the player is inside it. MakeYards
 * builds a list of sprites for each room of the town in advance, placed from the middle of the
 * porch, and DrawYard draws the list of the current room in each frame. The large picture of the
 * land is too costly to keep for every house, so OpenLand loads it in parts on entering and lets
 * it go on leaving. Both go by room: the lists are in the order of the map's rooms and are read by
 * room id, so the two have to agree.
 */
#include "engine/App.h"
#include "engine/Texture.h"
#include "sim/town/Town.h"
#include "sim/world/FloorMap.h"
#include "sim/world/RunState.h"
#include "sim/world/WorldState.h"
#include "view/base/Art.h"
#include "view/world/Lights.h"
#include "view/world/Orders.h"
#include "view/world/Outside.h"

// Indoors one looks out over the cut walls into the evening: a porch, light from the windows, neighbours, and what
// stands about in that part of the street.
namespace Dravo::View {

namespace {

namespace House = Town::House;

// The land lies lowest, the things on it above, and their light over all of them. Things move away
// from ThingOrder by four steps for each unit of height: with y from -4 to 10.6 in the table they
// take -32484 to -32542, which stays well between the other two. A thing placed much further out
// must not leave that gap.
constexpr int YardOrder = -32760, ThingOrder = -32500, ShineOrder = -32300;
// The camera clears to this indoors, so land that has not been loaded yet does not show as a black
// hole.
constexpr Color Dark{0.24f, 0.19f, 0.25f};
// Tints for what lies outside in the evening: the things in the yard are darker and bluer than the
// porch, which is nearer to the lit room.
constexpr Color Dim{0.44f, 0.4f, 0.54f}, OnPorch{0.62f, 0.54f, 0.6f};
// These are drawn with the additive shader, so they brighten what is below them and their alpha
// sets how strongly.
constexpr Color Pane{1, 0.74f, 0.42f, 0.75f}, WindowLight{1, 0.76f, 0.44f, 0.42f}, Shine{1, 0.62f, 0.3f, 0.2f};
constexpr Vec2 Steps{0, -0.45f};  // they reach below the porch

// Counted from its porch. A house is half as wide as 8 (bank, store, gunsmith, church), 9 (sheriff, doctor) or 13.
struct Thing {
  // The house is compared with the interior of a room, and the art is the name of a picture. Some
  // names do more: one that begins with "home_" also gets lit panes and a glow, and
  // "prop_streetlamp_v0" gets light at its head and foot.
  std::string_view house, art;
  Vec2 at;
  bool turned = false;
};
// The order of the rows does not decide what covers what: that comes from y, where a lower thing
// lies in front. Homes stand far up and to the sides, horses and wagons below the porch at
// negative y. No home is turned, as the flag turns only the house and not its lit panes.
constexpr Thing Things[] = {{House::Saloon, "home_1", {18.6f, 5.4f}},
                            {House::Saloon, "home_2", {-18.8f, 8.2f}},
                            {House::Saloon, "horse_c_pinto_0", {-7.6f, -2.7f}},
                            {House::Saloon, "horse_c_black_0", {-4.6f, -2.8f}, true},
                            {House::Saloon, "prop_trough_v0", {-10, -2.5f}},
                            {House::Saloon, "prop_barrelrow_v0", {14.4f, 1.4f}},
                            {House::Saloon, "prop_barrelrow_v1", {14.9f, 0.7f}},
                            {House::Saloon, "prop_cratestack_v0", {-14.2f, 2.4f}},
                            {House::Saloon, "prop_jk_bottles_v0", {-14.4f, 0.9f}},
                            {House::Saloon, "prop_jk_chair_v0", {14.2f, 3.6f}},
                            {House::Saloon, "prop_wagon_v1", {6.6f, -3.4f}},
                            {House::Saloon, "prop_streetlamp_v0", {-14, -1}},
                            {House::Saloon, "prop_streetlamp_v0", {14, -1}},

                            {House::Sheriff, "home_3", {15.2f, 7.4f}},
                            {House::Sheriff, "home_0", {-15.6f, 3.4f}},
                            {House::Sheriff, "horse_c_chestnut_0", {5.4f, -2.7f}},
                            {House::Sheriff, "horse_c_dapple_0", {-4.8f, -2.7f}, true},
                            {House::Sheriff, "prop_trough_v0", {7.8f, -2.4f}},
                            {House::Sheriff, "prop_wantedboard_v0", {11.4f, 0.2f}},
                            {House::Sheriff, "prop_flagpole_v0_0", {-10.6f, 0.4f}},
                            {House::Sheriff, "prop_coffin_v0", {10.8f, 4.6f}},
                            {House::Sheriff, "prop_coffin_v0", {12.2f, 4.3f}},
                            {House::Sheriff, "prop_n_lumber_v0", {11.2f, 2.8f}},
                            {House::Sheriff, "prop_woodpile_v0", {-10.4f, 6.4f}},
                            {House::Sheriff, "prop_wagon_v0", {-9.8f, -4}},

                            {House::Store, "home_0", {14.4f, 8.2f}},
                            {House::Store, "home_1", {-15.4f, 6.2f}},
                            {House::Store, "prop_wagon_v1", {-6.4f, -3.4f}},
                            {House::Store, "horse_c_white_0", {-9.2f, -3.5f}, true},
                            {House::Store, "prop_shopcrates_v0", {9.4f, 1.2f}},
                            {House::Store, "prop_cratestack_v1", {10.9f, 2.2f}},
                            {House::Store, "prop_cratestack_v0", {9.3f, 3.4f}},
                            {House::Store, "prop_barrelrow_v0", {-9.8f, 1.6f}},
                            {House::Store, "prop_barrelrow_v1", {-9.6f, 2.6f}},
                            {House::Store, "prop_feedsacks_v0", {-11.4f, 1.2f}},
                            {House::Store, "prop_luggage_v0", {5.4f, -1.7f}},
                            {House::Store, "prop_cart_v0", {12, -0.8f}},
                            {House::Store, "prop_streetlamp_v0", {8.8f, -1.6f}},

                            {House::Gunsmith, "home_2", {15.4f, 6.4f}},
                            {House::Gunsmith, "home_3", {-16.4f, 8.4f}},
                            {House::Gunsmith, "prop_coalpile_v0", {-10, 2.2f}},
                            {House::Gunsmith, "prop_coalpile_v0", {-11.6f, 3.2f}, true},
                            {House::Gunsmith, "prop_woodpile_v0", {-9.6f, 4.6f}},
                            {House::Gunsmith, "prop_toolbench_v0", {-10.6f, 0.2f}},
                            {House::Gunsmith, "prop_wheel_v0", {-12.4f, 0.6f}},
                            {House::Gunsmith, "prop_dummy_v0", {10, 4.4f}},
                            {House::Gunsmith, "prop_dummy_v0", {11.8f, 4.8f}},
                            {House::Gunsmith, "prop_targetbottle_v0", {9.6f, 1}},
                            {House::Gunsmith, "prop_targetbottle_v1", {10.6f, 1.1f}},
                            {House::Gunsmith, "prop_targetbottle_v2", {11.6f, 1}},
                            {House::Gunsmith, "prop_cannon_v0", {5.4f, -1.9f}},
                            {House::Gunsmith, "prop_cannonballs_v0", {7.2f, -2}},
                            {House::Gunsmith, "horse_c_appaloosa_0", {-5.2f, -2.9f}},

                            {House::Bank, "home_0", {-16.2f, 9}},
                            {House::Bank, "home_3", {16.4f, 7.6f}},
                            {House::Bank, "prop_fountain_v0_0", {-11.8f, 2.6f}},
                            {House::Bank, "prop_statue_v0", {11.6f, 3}},
                            {House::Bank, "prop_hedge_v0", {10.6f, 2.2f}},
                            {House::Bank, "prop_hedge_v0", {12.6f, 2.2f}},
                            {House::Bank, "prop_bench_v0", {-11.8f, 0.6f}},
                            {House::Bank, "prop_bench_v0", {11.6f, 0.4f}},
                            {House::Bank, "prop_streetlamp_v0", {-9, -1.5f}},
                            {House::Bank, "prop_streetlamp_v0", {9, -1.5f}},
                            {House::Bank, "prop_magnolia_v0", {-10.2f, 8.2f}},
                            {House::Bank, "prop_magnolia_v0", {10.4f, 8.6f}},
                            {House::Bank, "horse_c_thoroughbred_0", {5.4f, -2.9f}},

                            {House::Stable, "home_1", {19.2f, 10}},
                            {House::Stable, "prop_leanto_v0", {-17.2f, 10.6f}},
                            {House::Stable, "horse_ne_dapple_0", {-16.4f, 3.4f}},
                            {House::Stable, "horse_ns_chestnut_0", {-18.4f, 5.4f}, true},
                            {House::Stable, "horse_ne_black_0", {16.6f, 3.6f}, true},
                            {House::Stable, "prop_haystack_v0", {15, 6.8f}},
                            {House::Stable, "prop_haystack_v1", {17, 7.2f}},
                            {House::Stable, "prop_hay_v0", {14.6f, 5.2f}},
                            {House::Stable, "prop_trough_v0", {-14.8f, 1.7f}},
                            {House::Stable, "prop_cart_v0", {8.4f, -2}},
                            {House::Stable, "prop_hay_v1", {6.2f, -1.6f}},
                            {House::Stable, "prop_wheel_v0", {-6.2f, -1.4f}},
                            {House::Stable, "horse_c_palomino_0", {-9.4f, -2.7f}},

                            {House::Doctor, "home_2", {16.4f, 8}},
                            {House::Doctor, "home_0", {-17, 5.2f}},
                            {House::Doctor, "prop_lit_n_garden_v0", {-11, 1.4f}},
                            {House::Doctor, "prop_lit_n_garden_v0", {-11, 2.8f}},
                            {House::Doctor, "prop_lit_n_garden_v0", {-13.2f, 1.4f}},
                            {House::Doctor, "prop_magnolia_v0", {-11, 6.6f}},
                            {House::Doctor, "prop_magnolia_v0", {12.6f, -1}},
                            {House::Doctor, "prop_n_clothesline_v0", {12, 4.4f}},
                            {House::Doctor, "prop_n_washtub_v0", {10.4f, 3.2f}},
                            {House::Doctor, "prop_well_v0", {10.6f, 0.6f}},
                            {House::Doctor, "prop_bush_v0", {-10, -1.6f}},
                            {House::Doctor, "prop_bush_v1", {5, -1.4f}},
                            {House::Doctor, "horse_c_white_0", {-5.4f, -2.9f}},

                            {House::Church, "home_1", {16.6f, 8.4f}},
                            {House::Church, "prop_deadtree_v0", {-10.4f, 8.8f}},
                            {House::Church, "prop_pine_v1", {10.4f, 7.2f}},
                            {House::Church, "prop_pine_v0", {-15.4f, 5.4f}},
                            {House::Church, "prop_tombstone_v0", {-9.8f, 1.6f}},
                            {House::Church, "prop_tombstone_v1", {-11.6f, 1.7f}},
                            {House::Church, "prop_gravecross_v0", {-13.4f, 1.6f}},
                            {House::Church, "prop_gravecross_v1", {-9.9f, 4.4f}},
                            {House::Church, "prop_tombstone_v0", {-11.7f, 4.5f}},
                            {House::Church, "prop_tombstone_v1", {-13.3f, 4.4f}},
                            {House::Church, "prop_tombstone_v1", {9.8f, 1.6f}},
                            {House::Church, "prop_gravecross_v0", {11.6f, 1.7f}},
                            {House::Church, "prop_n_grave_v0", {13.6f, 1.6f}},
                            {House::Church, "prop_tombstone_v0", {9.8f, 4.4f}},
                            {House::Church, "prop_tombstone_v0", {11.7f, 4.5f}},
                            {House::Church, "prop_bench_v0", {-5.4f, -2.6f}}};

// The middle of its lower edge.
Vec2 PorchOf(const Room& house) {
  // The porch reaches 3 below the room's own rectangle: for a lower edge at 10 the yard is counted
  // from y 7.
  return {house.center.x, float(house.rect.y - 3)};
}

}  // namespace

// Its four parts come one in a frame; until then, and beyond them, the picture is cleared with the same dark.
void Outside::OpenLand(const Room* house) {
  constexpr const char* parts[] = {"_front", "_left", "_right", "_back"};
  const int room = house ? house->id : -1;
  // Runs on entering another house and also on going out, where the room is -1, so at most one
  // house's textures are held.
  if (room != landOf) lands.clear(), landOf = room;
  // With four parts in the list the land is complete, and later frames cost nothing.
  if (!house || lands.size() == std::size(parts)) return;
  // The entry is added before the picture is looked for. Its place in the list chooses the part,
  // so the third call for a house asks for "_right". A missing picture still uses up its place,
  // and the next frame goes on to the next part instead of asking for the same one for ever.
  Land& land = lands.emplace_back();
  const Sprite* sprite = Art::TryGet("yard_" + std::string(house->interior) + parts[lands.size() - 1]);
  if (!sprite) return;
  // The part gets a texture of its own in the size of the sprite, owned by the entry and freed
  // when the list is cleared.
  land.texture = std::make_unique<Engine::Texture>(int(sprite->w), int(sprite->h));
  land.texture->Upload(Engine::ReadPixels(*sprite));
  const Engine::Rect box = sprite->Bounds();
  const Vec2 foot = PorchOf(*house);
  // The bounds of the sprite are relative to its pivot, which is laid on the porch. This puts all
  // four parts in their places without any offsets here.
  land.area = {foot.x + box.x, foot.y + box.y, box.w, box.h};
}

// Tells the caller whether the yard was drawn, that is, whether the player is indoors.
bool Outside::DrawYard(Engine::Scene& scene) {
  const bool indoors = Lights::Indoors(*w);
  // Set in each frame in both cases, or the evening colour would remain after going out.
  Engine::TheStage().camera.clear = indoors ? Dark : Color{0, 0, 0};
  // Called outdoors as well, with null, because that is what frees the land of the house just
  // left.
  OpenLand(indoors ? w->CurRoom() : nullptr);
  if (!indoors) return false;
  for (const Land& land : lands) {
    // The item points to the area inside the list. OpenLand has already added its part for this
    // frame, so the list does not grow while these addresses are being taken.
    scene.Draw(Engine::GroundItem{{&land.area, 1}, YardOrder, land.texture.get(), land.area, {}, true});
  }
  // The room's id is the index here, without a check: indoors there has to be a current room, and
  // MakeYards must have run for this map.
  for (const SpriteItem& item : yards[size_t(w->CurRoom()->id)]) scene.Draw(item);
  return true;
}

void Outside::MakeYards() {
  // Room ids begin anew on another map, so the remembered one could match a different house by
  // chance and keep its land. Forgetting it forces a fresh load.
  lands.clear(), landOf = -1;
  // One list for each room in town, and none elsewhere. Assigning also empties the lists of the
  // map before.
  yards.assign(w->run.town ? w->map->rooms.size() : 0, {});
  for (size_t i = 0; i < yards.size(); i++) {
    const Room& room = w->map->rooms[i];
    // Rooms without an interior keep an empty list, so that the index still fits the id.
    if (room.interior.empty()) continue;
    const auto put = [&](const Sprite* sprite, Vec2 at, int order, Color color = {}, Shader shader = Shader::Sprite) {
      if (!sprite) return;
      SpriteItem& item = yards[i].emplace_back();
      item.sprite = sprite;
      // Snapped to steps of 1/32, so that the pixels of neighbouring pictures line up: an x of
      // 2.61 becomes 84/32, which is 2.625.
      item.pos = {std::nearbyint(32 * at.x) / 32, std::nearbyint(32 * at.y) / 32};
      item.order = order;
      item.color = color;
      item.shader = shader;
    };
    const auto shine = [&](Vec2 at, float radius, int order) {
      put(Art::Glow(), at, order, Shine, Shader::Additive);
      // Flattened to 0.7 of its width, as light lying on the ground is seen at a slant: a radius
      // of 3 is 2.1 high.
      yards[i].back().scale = {radius, 0.7f * radius};
    };
    const std::string house(room.interior);
    // Half the width of the house with its walls, one more than the room on each side: a room 16
    // wide gives 9.
    const float half = float(room.rect.w) / 2 + 1;
    const Vec2 foot = PorchOf(room);

    put(Art::TryGet("veranda_" + house), foot + Steps, RugOrder, OnPorch);
    // The lit panes are a second picture in the same place, one step above the porch so that they
    // shine over it.
    put(Art::TryGet("verandag_" + house), foot + Steps, RugOrder + 1, Pane, Shader::Additive);
    // Two pools of light, one on each side of the door.
    for (const float side : {-1.f, 1.f}) shine(foot + Vec2{1.75f * side, 0.4f}, 2.4f, DecalOrder + 1);
    const bool dark = house == House::Church || house == House::Stable;  // no windows in front
    // Whole numbers only: a room 14 wide has one window on each side, 16 gives two and 24 gives
    // three. With none, the loop below does not run and nothing is divided by zero.
    const int windows = dark ? 0 : room.rect.w / 8;                      // on each side of the door
    for (int k = 0; k < 2 * windows; k++) {
      // Shares the wall between 2.6, beside the door, and the corner into equal parts, with a
      // light in the middle of each. With half = 9 and two windows they fall at 4.2 and 7.4. Two
      // values of k share one x, the even one to the left and the odd one to the right.
      const float x = 2.6f + (half - 2.6f) * (float(k / 2) + 0.5f) / float(windows);
      put(Art::TryGet("fx_windowlight"), foot + Vec2{k % 2 ? x : -x, 1}, DecalOrder, WindowLight, Shader::Additive);
    }

    for (const Thing& thing : Things) {
      if (thing.house != house) continue;
      const Vec2 at = foot + thing.at;
      // What stands further up is further away and is drawn earlier: a horse at y -2.7 gets -32489
      // and a home at 5.4 gets -32522, so the horse covers the home.
      const int order = ThingOrder - RoundEven(4 * thing.at.y);
      put(Art::TryGet(thing.art), at, order, Dim);
      // Turns the picture just added, so it has to come before the panes and glows, which add
      // entries of their own.
      yards[i].back().flipX = thing.turned;
      if (thing.art.starts_with("home_")) {
        // Cuts off the five letters of "home_" and keeps the number: "home_1" finds its lit panes
        // in "homeg_1".
        put(Art::TryGet("homeg_" + std::string(thing.art.substr(5))), at, order, Pane, Shader::Additive);
        shine(at + Down * 0.2f, 3, ShineOrder);
      } else if (thing.art == "prop_streetlamp_v0") {
        // A lamp shines twice: small around its head, 1.8 above the foot, and wide on the ground
        // where it stands.
        shine(at + Up * 1.8f, 1.6f, ShineOrder);
        shine(at, 3, ShineOrder);
      }
    }
  }
}

}  // namespace Dravo::View
