/*
 * Fills the open land around the rooms with small scenes from a fixed table, chosen by biome.
 * SetVistas measures each scene with Around, sorts them by size and light, and walks over the grid
 * in several rounds, while Plots tells whether a scene fits at a corner. One that fits is noted in
 * Plots::taken, its pictures are planted by Set and its lights by LightUp. Only after the last
 * round are the covered cells marked as Taken in the grid, since Plots counts the cells once, at
 * the start.
 */
#include <algorithm>
#include <vector>

#include "sim/content/BiomeDef.h"
#include "sim/world/WorldState.h"
#include "view/base/Art.h"
#include "view/world/Orders.h"
#include "view/world/Outside.h"
#include "view/world/Pixels.h"

// What stands together beyond the walls: a camp, a train, a farm. Few, far apart, and with a lamp here and there, so
// that the land is a view and not a pattern.
namespace Dravo::View {

// One scene of the table. Pieces and lights share a corner, so the whole is moved by adding one
// offset.
struct Outside::Vista {
  struct Piece {  // counted in tiles, all from the same corner
    std::string_view art;
    // Where the picture's own origin stands; its bounds may reach to the left of it or below, even
    // past the corner.
    float x, y;
  };
  struct Light {
    // The radius is the width of the glow; LightUp makes it lower than wide.
    float x, y, radius;
  };
  Biome place;
  std::vector<Piece> pieces;
  // Empty for a dark scene, which then comes last in SetVistas and may stand a tile nearer to
  // others.
  std::vector<Light> lights;
};

namespace {

using Vista = Outside::Vista;

constexpr int VistaLights = LandOrder + 660;   // over the haze
constexpr int Spacing = 4;                     // tiles between two places that are tried
constexpr int Apart = 7;                       // tiles between two vistas
constexpr int LitApart = 8;                    // and between two with a light
// Both numbers count widths, also the one for up and down: a scene 6 tiles wide may stand again 18
// tiles to the side or 12 tiles up.
constexpr Int2 Repeats{3, 2};                  // widths of a vista until the same may stand again
constexpr int Wide = 6;                        // tiles: wider ones take their place first
constexpr float Edge = 0.2f;                   // free land around the pictures
constexpr Color Lamp{1, 0.66f, 0.32f, 0.16f};  // no more than a sign of life: the way leads elsewhere

// Built once at the first call and kept. Plots point into this list and tell scenes apart by
// address, so it must not be copied or changed while they are in use.
const std::vector<Vista>& Vistas() {
  using enum Biome;
  static const std::vector<Vista> all{
      // buttes, a camp, cattle by a wagon, a well that went dry, boot hill
      {Desert,
       {{"prop_mesa_v0", 2, 1.6f},
        {"prop_mesa_v0", 4.2f, 2.1f},
        {"prop_mesa_v0", 8.6f, 1.4f},
        {"prop_cactus_v0", 6.4f, 0.6f},
        {"prop_scrub_v0", 3.4f, 0.4f},
        {"prop_scrub_v1", 9.8f, 0.5f}}},
      {Desert,
       {{"prop_tent_v0", 2, 1.6f},
        {"prop_tent_v0", 6.6f, 1.9f},
        {"prop_cart_v0", 4.4f, 2.6f},
        {"prop_campfire_v0", 4.4f, 0.8f}},
       {{4.4f, 0.9f, 2.4f}}},
      {Desert,
       {{"prop_wagon_v0", 2.4f, 1.2f},
        {"prop_cow_v0", 5.2f, 0.9f},
        {"prop_cow_v0", 6.6f, 1.9f},
        {"prop_wheel_v0", 0.9f, 0.6f}}},
      {Desert, {{"prop_well_v0", 2, 0.9f}, {"prop_deadtree_v0", 4.2f, 1.5f}, {"prop_cowskull_v0", 4.4f, 0.5f}}},
      {Desert,
       {{"prop_n_grave_v0", 1.2f, 0.8f},
        {"prop_n_grave_v0", 3, 0.8f},
        {"prop_n_grave_v0", 4.8f, 0.8f},
        {"prop_deadtree_v1", 5.8f, 1.5f},
        {"prop_n_grave_v0", 2.1f, 2.2f}}},
      {Desert,
       {{"prop_cactus_v0", 1, 1},
        {"prop_cactus_v1", 2.2f, 1.7f},
        {"prop_cactus_v2", 4.6f, 1.1f},
        {"prop_barrelcactus_v0", 3.4f, 0.5f}}},
      // the street by night
      {Town,
       {{"home_0", 3, 0.6f},
        {"home_3", 9.8f, 0.8f},
        {"prop_streetlamp_v0", 6.4f, 0.3f},
        {"prop_barrel_v0", 6.2f, 1.6f}},
       {{3, 1.6f, 2.6f}, {9.8f, 1.8f, 2.6f}, {6.4f, 1.7f, 2.2f}}},
      {Town, {{"home_1", 3.3f, 0.6f}, {"prop_well_v0", 7.4f, 1}}, {{3.3f, 1.6f, 2.8f}}},
      {Town, {{"home_2", 5.3f, 0.6f}, {"prop_wagon_v0", 1.5f, 0.9f}}, {{5.3f, 1.6f, 2.8f}}},
      {Town, {{"home_0", 3.3f, 0.6f}}, {{3.3f, 1.6f, 2.8f}}},
      {Town,
       {{"prop_watertower_v0", 1.9f, 0.9f}, {"prop_streetlamp_v0", 4.4f, 0.8f}, {"prop_trough_v0", 5.6f, 0.6f}},
       {{4.4f, 2.2f, 2.4f}}},
      {Town,
       {{"prop_wagon_v0", 2, 0.8f}, {"prop_streetlamp_v0", 4.4f, 0.8f}, {"prop_barrelrow_v0", 5.7f, 0.7f}},
       {{4.4f, 2.2f, 2.4f}}},
      // a trapper's cabin, a clearing, his fire, and the woods
      {Forest,
       {{"prop_cabin_v0", 3.8f, 1.2f},
        {"prop_woodpile_v0", 6.2f, 1.1f},
        {"prop_stump_v0", 1.3f, 0.7f},
        {"prop_pine_v0", 1, 2.6f},
        {"prop_pine_v1", 6.8f, 2.6f}},
       {{4.2f, 1.7f, 2.8f}}},
      {Forest,
       {{"prop_n_lumber_v0", 1.8f, 0.9f},
        {"prop_stump_v0", 3.6f, 1.5f},
        {"prop_stump_v1", 5, 0.6f},
        {"prop_fallentree_v0", 6.2f, 1.6f}}},
      {Forest,
       {{"prop_tent_v0", 2.2f, 1.4f}, {"prop_campfire_v0", 4.6f, 0.8f}, {"prop_peltrack_v0", 6.4f, 1.4f}},
       {{4.6f, 0.9f, 2.6f}}},
      {Forest,
       {{"prop_pine_v0", 1, 1},
        {"prop_pine_v1", 2.4f, 1.7f},
        {"prop_pine_v2", 3.8f, 0.8f},
        {"prop_pine_v0", 5, 1.9f},
        {"prop_pine_v1", 6, 1}}},
      {Forest,
       {{"prop_birch_v0", 1.1f, 1},
        {"prop_birch_v0", 2.4f, 1.8f},
        {"prop_birch_v0", 4, 0.9f},
        {"prop_birch_v0", 5, 1.7f}}},
      // servants' houses, cotton in rows, an avenue, a garden
      {Plantation,
       {{"home_3", 3.2f, 1.2f},
        {"prop_magnolia_v0", 7.2f, 1.8f},
        {"prop_magnolia_v0", 9.4f, 1.8f},
        {"prop_well_v0", 6.6f, 0.6f}},
       {{3.2f, 2.2f, 2.8f}}},
      {Plantation,
       {{"prop_cotton_v0", 1, 0.6f},
        {"prop_cotton_v1", 2.4f, 0.6f},
        {"prop_cotton_v0", 3.8f, 0.6f},
        {"prop_cotton_v1", 5.2f, 0.6f},
        {"prop_cotton_v0", 6.6f, 0.6f},
        {"prop_cotton_v1", 8, 0.6f},
        {"prop_cotton_v1", 1, 1.9f},
        {"prop_cotton_v0", 2.4f, 1.9f},
        {"prop_cotton_v1", 3.8f, 1.9f},
        {"prop_cotton_v0", 5.2f, 1.9f},
        {"prop_cart_v0", 7.6f, 1.9f}}},
      {Plantation,
       {{"prop_magnolia_v0", 1.2f, 0.9f},
        {"prop_magnolia_v0", 3.4f, 0.9f},
        {"prop_magnolia_v0", 5.6f, 0.9f},
        {"prop_magnolia_v0", 7.8f, 0.9f}}},
      {Plantation,
       {{"prop_hedge_v0", 1, 0.6f},
        {"prop_statue_v0", 2.6f, 1.1f},
        {"prop_hedge_v0", 4.2f, 0.6f},
        {"prop_hedge_v0", 1, 1.9f},
        {"prop_hedge_v0", 4.2f, 1.9f}}},
      {Plantation, {{"prop_haystack_v0", 1.4f, 0.8f}, {"prop_haystack_v1", 3.2f, 1.4f}, {"prop_cart_v0", 4.6f, 0.6f}}},
      // a train under its signal, water and coal for it, lamps
      {City,
       {{"prop_boxcar_v0", 2.2f, 1.2f},
        {"prop_boxcar_v0", 5.6f, 1.2f},
        {"prop_boxcar_v0", 9, 1.2f},
        {"prop_signal_v0", 11.6f, 0.8f}},
       {{11.6f, 2.6f, 2}}},
      {City,
       {{"prop_watertower_v0", 2.2f, 1},
        {"prop_coalpile_v0", 4.4f, 1.1f},
        {"prop_cratestack_v0", 5.8f, 1.6f},
        {"prop_streetlamp_v0", 6.8f, 0.7f}},
       {{6.8f, 2.1f, 2.6f}}},
      {City,
       {{"prop_boxcar_v0", 2.4f, 1}, {"prop_streetlamp_v0", 5, 0.7f}, {"prop_coalpile_v0", 6.4f, 1}},
       {{5, 2.1f, 2.6f}}},
      {City,
       {{"prop_coalpile_v0", 1.2f, 0.7f},
        {"prop_coalpile_v0", 2.5f, 1.3f},
        {"prop_railcart_v0", 4.4f, 0.8f},
        {"prop_barrelrow_v0", 5.9f, 1.3f}}},
      {City, {{"prop_streetlamp_v0", 2, 0.7f}, {"prop_cratestack_v0", 3, 1.2f}}, {{2, 2.1f, 2.6f}}},
      // old galleries
      {Mine,
       {{"prop_liftcage_v0", 2, 1.2f},
        {"prop_minecart_v0", 4.6f, 0.8f},
        {"prop_lanternpost_v0", 6.2f, 1},
        {"prop_pickrack_v0", 4.2f, 2}},
       {{5.4f, 1.6f, 2.8f}}},
      {Mine,
       {{"prop_beam_v0", 1.2f, 0.9f},
        {"prop_minecart_v0", 3, 0.9f},
        {"prop_beam_v0", 5, 0.9f},
        {"prop_lanternpost_v0", 4, 1.3f}},
       {{4, 2, 2.6f}}},
      {Mine,
       {{"prop_stalagmite_v0", 1, 1},
        {"prop_stalagmite_v0", 2.3f, 1.6f},
        {"prop_stalagmite_v0", 4.4f, 1.2f},
        {"prop_rockpile_v0", 3.4f, 0.5f}}},
      {Mine,
       {{"prop_beam_v0", 1.4f, 1}, {"prop_lanternpost_v0", 2.8f, 0.7f}, {"prop_pickrack_v0", 3.8f, 1.2f}},
       {{2.8f, 1.6f, 2.4f}}},
      // buttes, an arch, stolen cattle, the rustlers' fire
      {Canyon,
       {{"prop_mesa_v0", 2, 1.4f},
        {"prop_hoodoo_v0", 4.4f, 1.8f},
        {"prop_hoodoo_v0", 5.6f, 1},
        {"prop_mesa_v0", 8, 1.6f}}},
      {Canyon,
       {{"prop_tent_v0", 2, 1.4f}, {"prop_campfire_v0", 4.2f, 0.8f}, {"prop_wagon_v0", 6.2f, 1.9f}},
       {{4.2f, 0.9f, 2.6f}}},
      {Canyon,
       {{"prop_cow_v0", 1.6f, 0.8f},
        {"prop_cow_v0", 3.4f, 1.6f},
        {"prop_cow_v0", 5.2f, 0.7f},
        {"prop_cow_v0", 6.4f, 1.7f}}},
      {Canyon, {{"prop_rockarch_v0", 2.4f, 1}, {"prop_barrelcactus_v0", 4, 0.6f}}},
      {Canyon, {{"prop_hoodoo_v0", 1, 1}, {"prop_hoodoo_v0", 2.2f, 1.7f}, {"prop_hoodoo_v0", 3.8f, 0.9f}}},
      // who lives on the water, and off it
      {Bayou,
       {{"prop_stilthouse_v0", 2.6f, 1.2f},
        {"prop_boat_v0", 5.2f, 0.8f},
        {"prop_reeds_v0", 6.8f, 1.2f},
        {"prop_reeds_v0", 0.8f, 0.6f}},
       {{2.9f, 2.2f, 2.6f}}},
      {Bayou,
       {{"prop_cypress_v0", 1.3f, 1},
        {"prop_cypress_v0", 3.4f, 1.7f},
        {"prop_cypress_v0", 5.4f, 1},
        {"prop_reeds_v0", 2.4f, 0.5f}}},
      {Bayou,
       {{"prop_canoe_v0", 1.8f, 0.7f}, {"prop_fishrack_v0", 4, 1.3f}, {"prop_lanternpost_v0", 5.6f, 0.8f}},
       {{5.6f, 1.8f, 2.4f}}},
      {Bayou,
       {{"prop_still_v0", 1.8f, 1},
        {"prop_campfire_v0", 3.2f, 0.7f},
        {"prop_barrelrow_v0", 4.6f, 1.1f},
        {"prop_mangrove_v0", 5.8f, 1.5f}},
       {{3.2f, 0.8f, 2.4f}}},
      {Bayou, {{"prop_mangrove_v0", 1.2f, 0.9f}, {"prop_mangrove_v0", 2.8f, 1.5f}, {"prop_mangrove_v0", 4.6f, 0.8f}}},
      // the army outside its own walls
      {Fort,
       {{"prop_tentarmy_v0", 1.8f, 1.8f},
        {"prop_tentarmy_v0", 4.6f, 1.8f},
        {"prop_tentarmy_v0", 7.4f, 1.8f},
        {"prop_flagpole_v0", 10, 1.2f},
        {"prop_campfire_v0", 6, 0.7f},
        {"prop_woodpile_v0", 3.2f, 0.6f}},
       {{6, 0.8f, 2.6f}}},
      {Fort, {{"prop_watchtower_v0", 2.4f, 0.8f}, {"prop_woodpile_v0", 4.6f, 0.9f}}, {{2.4f, 3.4f, 2.4f}}},
      {Fort,
       {{"prop_tentarmy_v0", 1.8f, 1.2f}, {"prop_campfire_v0", 3.9f, 0.8f}, {"prop_cannon_v0", 5.6f, 1.2f}},
       {{3.9f, 0.9f, 2.4f}}},
      {Fort, {{"prop_cannon_v0", 1.4f, 0.7f}, {"prop_cannon_v0", 3.8f, 0.7f}, {"prop_cannon_v0", 6.2f, 0.7f}}},
      {Fort,
       {{"prop_stump_v0", 1, 0.7f},
        {"prop_stump_v1", 2.6f, 1.6f},
        {"prop_n_lumber_v0", 4.4f, 0.8f},
        {"prop_stump_v0", 6, 1.7f}}},
      // and what fits between two rooms
      {Desert, {{"prop_tent_v0", 1.4f, 0.8f}, {"prop_campfire_v0", 3.2f, 0.5f}}, {{3.2f, 0.6f, 2}}},
      {Desert, {{"prop_lanternpost_v0", 1, 0.6f}, {"prop_wagon_v0", 3, 0.7f}}, {{1, 1.6f, 2.2f}}},
      {Desert, {{"prop_wagon_v0", 1.6f, 0.6f}}},
      {Desert, {{"prop_n_grave_v0", 1, 0.5f}, {"prop_cactus_v1", 2.4f, 0.8f}}},
      {Town, {{"prop_streetlamp_v0", 1, 0.5f}, {"prop_barrel_v0", 2, 0.6f}}, {{1, 1.9f, 2.2f}}},
      {Town, {{"prop_streetlamp_v0", 2.2f, 0.7f}, {"prop_trough_v0", 1, 0.5f}}, {{2.2f, 2.1f, 2.2f}}},
      {Town, {{"prop_wagon_v0", 1.6f, 0.6f}}},
      {Forest, {{"prop_tent_v0", 1.4f, 0.8f}, {"prop_campfire_v0", 3.2f, 0.5f}}, {{3.2f, 0.6f, 2.2f}}},
      {Forest, {{"prop_lanternpost_v0", 1, 0.6f}, {"prop_woodpile_v0", 2.4f, 0.7f}}, {{1, 1.6f, 2.2f}}},
      {Forest, {{"prop_pine_v1", 1, 1}, {"prop_pine_v0", 2.2f, 0.6f}}},
      {Plantation, {{"prop_lanternpost_v0", 1, 0.6f}, {"prop_cart_v0", 2.6f, 0.7f}}, {{1, 1.6f, 2.2f}}},
      {Plantation, {{"prop_haystack_v0", 2.4f, 0.8f}, {"prop_lanternpost_v0", 1, 0.5f}}, {{1, 1.5f, 2.2f}}},
      {Plantation, {{"prop_well_v0", 1.2f, 0.6f}, {"prop_hedge_v0", 2.8f, 0.6f}}},
      {Plantation, {{"prop_magnolia_v0", 1.2f, 0.6f}}},
      {Plantation, {{"prop_haystack_v0", 1.2f, 0.6f}, {"prop_cart_v0", 2.8f, 0.5f}}},
      {City, {{"prop_signal_v0", 1, 0.5f}, {"prop_coalpile_v0", 2.4f, 0.5f}}, {{1, 2.3f, 2}}},
      {City, {{"prop_streetlamp_v0", 2.2f, 0.7f}, {"prop_barrelrow_v0", 1, 0.5f}}, {{2.2f, 2.1f, 2.4f}}},
      {Mine, {{"prop_minecart_v0", 1.2f, 0.5f}, {"prop_lanternpost_v0", 2.5f, 0.7f}}, {{2.5f, 1.6f, 2.2f}}},
      {Mine, {{"prop_beam_v0", 1, 0.8f}, {"prop_lanternpost_v0", 2, 0.5f}}, {{2, 1.4f, 2.2f}}},
      {Canyon, {{"prop_campfire_v0", 1, 0.5f}, {"prop_cart_v0", 2.4f, 1}}, {{1, 0.6f, 2.2f}}},
      {Canyon, {{"prop_lanternpost_v0", 1, 0.6f}, {"prop_wagon_v0", 3, 0.7f}}, {{1, 1.6f, 2.2f}}},
      {Canyon, {{"prop_hoodoo_v0", 1, 0.8f}, {"prop_hoodoo_v0", 2, 0.5f}}},
      {Canyon, {{"prop_cow_v0", 1.2f, 0.6f}}},
      {Bayou, {{"prop_canoe_v0", 1.4f, 0.5f}, {"prop_lanternpost_v0", 2.9f, 0.8f}}, {{2.9f, 1.8f, 2.2f}}},
      {Bayou, {{"prop_cypress_v0", 1.2f, 0.6f}}},
      {Fort, {{"prop_tentarmy_v0", 1.4f, 0.8f}, {"prop_campfire_v0", 3.3f, 0.5f}}, {{3.3f, 0.6f, 2.2f}}},
      {Fort, {{"prop_cannon_v0", 1.3f, 0.6f}, {"prop_stump_v0", 2.9f, 0.5f}}},
  };
  return all;
}

// Moving pictures have numbered frames, and the first one stands for all in measuring and
// planting. Tried with TryGet, since most names here may well have no such frame.
const Sprite* PictureOf(std::string_view art) {
  const Sprite* first = Art::TryGet(std::string(art) + "_0");  // of those that move
  return first ? first : Art::Get(art);
}

// The tiles that a vista covers, counted as its pieces are; none when a picture is missing.
IntRect Around(const Vista& vista) {
  // Start values beyond what a piece reaches, so the first one replaces them. A scene without
  // pieces would keep them and get a negative width, which SetVistas drops.
  float left = 99, low = 99, right = -99, top = -99;
  for (const Vista::Piece& piece : vista.pieces) {
    const Sprite* sprite = PictureOf(piece.art);
    // One missing picture drops the whole scene: width 0 keeps it out of the lists.
    if (!sprite) return {};
    const Engine::Rect box = sprite->Bounds();
    left = std::min(left, piece.x + box.x), right = std::max(right, piece.x + box.Right());
    low = std::min(low, piece.y + box.y), top = std::max(top, piece.y + box.Top());
  }
  // Rounds outwards to whole tiles after adding the edge: pictures from 0.9 to 5.3 become 0.7 to
  // 5.5, so x is 0 and the width 6. That is not above Wide, so it counts as small.
  const int x = FloorInt(left - Edge), y = FloorInt(low - Edge);
  return {x, y, CeilInt(right + Edge) - x, CeilInt(top + Edge) - y};
}

// Where there is room for them.
class Plots {
 public:
  // Builds a table of sums, so that the closed cells in a rectangle of whatever size can be
  // counted from its four corners. It has one row and one column more than the grid, which stay 0
  // and spare the edges a special case.
  Plots(const std::vector<uint8_t>& kind, uint8_t open, int width, int height)
      : w(width), h(height), shut(size_t((w + 1) * (h + 1))) {
    for (int y = 0; y < h; y++) {
      for (int x = 0; x < w; x++) {
        // 1 for a cell that isn't open land, else 0.
        const int here = kind[size_t(y * w + x)] != open;
        // The count to the left plus the count below, minus what both contain, plus this cell. If
        // only cell (0, 0) of a 2 by 2 grid is closed, the far corner gets 1 + 1 - 1 + 0 = 1.
        // Needs the rows in rising order, and the cells within them too.
        shut[size_t((y + 1) * (w + 1) + x + 1)] = Shut(x, y + 1) + Shut(x + 1, y) - Shut(x, y) + here;
      }
    }
  }

  struct Plot {
    // In the lists of SetVistas counted from the scene's corner, in taken from that of the grid.
    IntRect at;
    const Vista* vista;
  };
  // Fits reads this but doesn't add to it: the caller must note each scene it sets, or the next
  // may be put on top of it.
  std::vector<Plot> taken;

  // Expects a place already moved to its spot in the grid.
  bool Fits(const Plot& plot) const {
    const IntRect& r = plot.at;
    const int right = r.x + r.w, top = r.y + r.h;
    // Has to come first: the corners are looked up in the table next, and outside the grid there
    // are none.
    if (r.x < 0 || r.y < 0 || right > w || top > h) return false;
    // The number of closed cells in the rectangle; a single one is enough to refuse it.
    if (Shut(right, top) - Shut(r.x, top) - Shut(right, r.y) + Shut(r.x, r.y)) return false;
    return std::none_of(taken.begin(), taken.end(), [&](const Plot& other) {
      const IntRect& t = other.at;
      // Free tiles between the two, negative where they overlap. A scene from 10 to 15 and another
      // that begins at 20 give dx = 5.
      const int dx = std::max(r.x - t.x - t.w, t.x - right), dy = std::max(r.y - t.y - t.h, t.y - top);
      // The wider distance holds only if both have lights.
      const int apart = plot.vista->lights.empty() || other.vista->lights.empty() ? Apart : LitApart;
      // Too close means close in both directions: dx = 5 is refused with dy = 2, but allowed with
      // dy = 9. The same scene must also keep the distance of Repeats, measured by its own width.
      return (dx < apart && dy < apart) || (other.vista == plot.vista && dx < Repeats.x * r.w && dy < Repeats.y * r.w);
    });
  }

  // Whether a wall is a few tiles above or below.
  bool Close(const IntRect& r) const {
    // Adds three rows above and below, cut off at the grid's edge, but no columns: a rectangle of
    // 4 rows from row 5 is searched from row 2 to 11. After Fits the rectangle itself holds no
    // closed cell, so whatever is counted lies in the added rows. Left and right aren't checked
    // here, so Fits has to be asked first.
    constexpr int reach = 3;
    const int right = r.x + r.w, low = std::max(0, r.y - reach), top = std::min(h, r.y + r.h + reach);
    return Shut(right, top) - Shut(r.x, top) - Shut(right, low) + Shut(r.x, low) > 0;
  }

 private:
  // Takes corners and not cells: x runs from 0 to w and y from 0 to h, both included.
  int Shut(int x, int y) const { return shut[size_t(y * (w + 1) + x)]; }

  // Must stay above shut: members are set up in this order, and the size of the table is worked
  // out from these two.
  int w, h;
  std::vector<int> shut;  // by corner: how many cells below and to the left of it are no open land
};

}  // namespace

// Depends on the grid's kinds being set already, as they decide where land is open. The salt
// shifts the choice of scenes.
void Outside::SetVistas(Grid& grid, int salt) {
  std::vector<Plots::Plot> large, small, largeLit, smallLit;
  for (const Vista& vista : Vistas()) {
    if (vista.place != w->CurBiome().biome) continue;
    const IntRect around = Around(vista);
    const bool lit = !vista.lights.empty();
    // A reference, so that the scene goes into the list itself and not into a copy.
    auto& vistas = around.w > Wide ? lit ? largeLit : large : lit ? smallLit : small;
    if (around.w > 0) vistas.push_back({around, &vista});
  }
  // Later changes to grid.kind aren't seen by plots; between scenes it is taken that keeps them
  // apart.
  Plots plots(grid.kind, Open, fw, fh);
  // First a light for each field that lies in the dark, where it is seen from a room above or below.
  const std::pair<const std::vector<Plots::Plot>*, bool> rounds[] = {
      {&largeLit, true}, {&smallLit, true}, {&largeLit, false}, {&smallLit, false}, {&large, false}, {&small, false}};
  // Lit scenes near a wall come first, then lit ones anywhere, then dark ones in what is left.
  // Within each kind the large go before the small, which would otherwise break up the room that
  // large ones need.
  for (const auto& [vistas, close] : rounds) {
    // Corners may lie outside the grid or in places where nothing fits; Fits turns those down.
    for (int y = Margin - 12; y < fh - Margin + 12; y += Spacing) {
      for (int x = Margin - 20; x < fw - Margin + 20; x += Spacing) {
        // Made from the corner and the salt alone, so a corner gets the same number in each round.
        const uint32_t mix = Mix(x + salt, y).raw;
        // With an empty list this loop isn't entered, so the division by its size below is never
        // reached with 0.
        for (size_t i = 0; i < vistas->size(); i++) {
          // Begins at a place given by mix and goes around, so each scene is tried once: with 5
          // scenes and a start of 13 the order is 3, 4, 0, 1, 2. The pair is a copy, so moving it
          // leaves the list as it was.
          auto [at, vista] = (*vistas)[(i + (mix >> 14)) % vistas->size()];
          at.x += x, at.y += y;
          // The order matters: Close relies on the bounds that Fits has checked.
          if (!plots.Fits({at, vista}) || (close && !plots.Close(at))) continue;
          plots.taken.push_back({at, vista});
          Set(grid, *vista, {float(x), float(y)}, mix);
          // Near a hidden room the scene still stands, but without the glow of its lights.
          if (!NearSecret(grid, at)) LightUp(*vista, {float(x), float(y)});
          // One scene for a corner in a round.
          break;
        }
      }
    }
  }
  for (const auto& [r, vista] : plots.taken) {
    // Walks the rectangle row by row with one counter: for {10, 4, 5, 3} and i = 7 it is row 4 + 1
    // = 5, column 10 + 2 = 12. No check of bounds is needed, as Fits let in only what lies within
    // the grid.
    for (int i = 0; i < r.w * r.h; i++) grid.kind[size_t((r.y + i / r.w) * fw + r.x + i % r.w)] = Taken;
  }
}

// A light that ends at the cover of a hidden room would tell where it is.
bool Outside::NearSecret(const Grid& grid, IntRect vista) const {
  // Three tiles on all four sides, cut off at the grid's edge.
  constexpr int reach = 3;
  for (int y = std::max(0, vista.y - reach); y < std::min(fh, vista.y + vista.h + reach); y++) {
    for (int x = std::max(0, vista.x - reach); x < std::min(fw, vista.x + vista.w + reach); x++) {
      // 0 is a room too; only negative numbers mean none.
      if (grid.room[size_t(y * fw + x)] >= 0) return true;
    }
  }
  return false;
}

// The corner is counted in tiles of the grid with its margin; Glimmer takes the margin off.
void Outside::Set(const Grid& grid, const Vista& vista, Vec2 corner, uint32_t mix) {
  for (const Vista::Piece& piece : vista.pieces) {
    const Vec2 at = corner + Vec2{piece.x, piece.y};
    // One mix for all pieces of a scene.
    Plant(grid, PictureOf(piece.art), at.x, at.y, mix);
    // A house has a second picture for its light: "home_3" keeps "_3" and becomes "homeg_3". It
    // goes to the same spot at its own size, so the two lie on each other.
    if (piece.art.starts_with("home")) Glimmer(Art::Get("homeg" + std::string(piece.art.substr(4))), at, {1, 1});
  }
}

void Outside::LightUp(const Vista& vista, Vec2 corner) {
  for (const Vista::Light& light : vista.lights) {
    // A flat oval, three quarters as high as wide: a radius of 2.8 gives 2.8 by 2.1.
    Glimmer(Art::Glow(), corner + Vec2{light.x, light.y}, {light.radius, 0.75f * light.radius});
  }
}

// Shared by the lit houses and the lamps, which differ only in picture and scale; tint, shader and
// order are the same for both.
void Outside::Glimmer(const Sprite* sprite, Vec2 at, Vec2 scale) {
  SpriteItem light;
  light.sprite = sprite;
  // Takes off the margin and rounds to steps of 1/32: 3.3 tiles past the margin is 105.6 steps, so
  // 106, or 3.3125.
  light.pos = {std::nearbyint(32 * (at.x - Margin)) / 32, std::nearbyint(32 * (at.y - Margin)) / 32};
  light.scale = scale;
  // Adds its colour to what lies beneath, so it brightens the land and doesn't cover it.
  light.shader = Shader::Additive;
  light.color = Lamp;
  light.order = VistaLights;
  // The cell is looked up with the place before the margin is taken off, not with light.pos.
  CellAt(at).items.push_back(light);
}

}  // namespace Dravo::View
