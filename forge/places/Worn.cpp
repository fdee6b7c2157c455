// What covers the floors of rooms: trodden ways, and what wind and neglect pile up against walls. Both lie under
// whoever fights: close to the floor in brightness, told from it by hue and grain.
#include <algorithm>
#include <stdexcept>

#include "forge/places/Tile.h"

namespace Forge {

namespace {

using Cover = std::function<Loose(int x, int y)>;

// Earth beaten flat; at its edge it is strewn over the floor.
Cover Beaten(int ramp, int plain, int seed) {
  return [=](int x, int y) {
    const float n = Scatter(x / 3, y, seed);
    return Loose{{ramp, n < 0.05f  ? std::max(1, plain - 1)
                        : n > 0.9f ? plain + 1
                                   : plain},
                 Scatter(x / 2, y, seed + 1)};
  };
}

// Stones that fell from the wall, the small ones furthest, with the floor between them.
Cover Rubble(int ramp, int plain, int seed) {
  return [=](int x, int y) {
    const Patch p = Split(x, y, 6, 7, seed, 0.9f);
    const float from = 0.15f + 0.85f * Scatter(p.id, 1, seed), edge = p.joint - 2.2f * from;
    if (edge < 0) return Loose{{}, 2};
    const float low = p.dx * 0.6f + p.dy;
    return Loose{{ramp, edge < 0.8f ? (low > 0 ? 0 : plain) : low < -0.8f ? plain + 1 : plain}, from};
  };
}

// Last year's leaves, each as it fell: light above and dark below. Every fourth is gone, and the floor shows there.
Cover Leaves(std::vector<Ink> inks, int seed) {
  return [=](int x, int y) {
    const Patch p = Split(x, y, 7, 9, seed);
    const Ink own = inks[size_t(p.id) % inks.size()];
    const float from = 1.33f * Scatter(p.id, 3, seed);
    if (p.joint < 0.8f) return Loose{{own.ramp, own.step - 1}, 0.3f + 0.7f * from};
    return Loose{{own.ramp, own.step + (p.dy < -0.8f)}, from};
  };
}

// Grass that no scythe reaches and no boot treads down.
Cover Blades(int ramp, int step, int seed) {
  return [=](int x, int y) {
    const int root = y + int(Scatter(x, 0, seed) * 6);
    const float blade = Scatter(x, root / 6 % 6, seed + 1);
    return Loose{{ramp, root % 6 == 5 ? step - 1 : blade > 0.7f ? step + 1 : step}, blade < 0.35f ? 2 : blade};
  };
}

// What lies under paint or plaster, which comes off in flakes along the grain.
Cover Flaked(const Paint& under, int wide, int high, int seed) {
  return [=](int x, int y) {
    return Loose{under(x, y), 0.7f * Scatter(x / wide, y / high, seed) + 0.3f * Scatter(x, y, seed)};
  };
}

}  // namespace

Cover AgedTop(const std::string& place) {
  const Colours c(place);
  const int bark = Ramp("bark");
  if (place == "town")
    return Flaked(
        [=](int x, int y) {
          return Ink{bark, x % 16 == 15 ? 0 : Scatter(x, y / 8, 3) < 0.2f ? 2 : 1};
        },
        2, 8, 4);
  if (place == "fort")
    return Flaked(
        [=](int x, int y) {
          return Ink{bark, y % 8 == 7 ? 0 : Scatter(x / 8, y, 3) < 0.2f ? 2 : 1};
        },
        8, 2, 4);
  if (place == "plantation" || place == "city") {
    const Ink brick = place == "city" ? Ink{c.plant, 1} : Ink{Ramp("fort.stone"), 2};
    return Flaked(
        [=](int x, int y) {
          const Stone s = Masonry(x, y, {8, 8, 8, 8}, 16, 0, 3);
          return Ink{brick.ramp, brick.step - (s.right == 0 || s.down == 0)};
        },
        4, 4, 6);
  }
  if (place == "forest" || place == "bayou") return Leaves({{c.plant, 1}}, 5);
  // Dust has filled its joints.
  return Flaked([=](int x, int y) { return Ink{c.wall, Scatter(x / 3, y, 12) < 0.04f ? 0 : 1}; }, 2, 1, 13);
}

Worn WornOf(const std::string& place) {
  const Colours c(place);
  if (place == "desert") {
    const Cover drift = [=](int x, int y) {
      const float crest = 3 * Soft(float(x), float(y), 16, 16, 5) + 2 * Soft(float(x), 0, 8, 32, 4);
      const int ripple = (y + int(crest)) % 8;
      return Loose{{c.ground, ripple == 0 ? 4 : ripple == 1 ? 2 : 3}, Scatter(x / 3, y, 2)};
    };
    return {Beaten(c.ground, 1, 3), drift};
  }
  if (place == "town") {
    const Paint floor = Perdition().floors[0];
    const Cover dirt = [=](int x, int y) {
      const int step = floor(x, y).step;
      return Loose{{c.ground, Scatter(x / 2, y, 3) < 0.7f ? std::max(1, step - 1) : step}, Scatter(x / 3, y, 5)};
    };
    const Cover sawdust = [=](int x, int y) {
      const float n = Scatter(x / 2, y, 7);
      return Loose{{c.ground, n < 0.7f ? 3 : 4}, 2 * n};
    };
    return {dirt, sawdust};
  }
  if (place == "forest")
    return {Beaten(Ramp("bayou.ground"), 2, 5),
            Leaves({{Ramp("hide"), 3}, {Ramp("bayou.ground"), 1}, {Ramp("rust"), 3}, {Ramp("mustard"), 3}}, 9)};
  if (place == "plantation") {
    const int gravel = Ramp("fort.ground");
    const Cover walk = [=](int x, int y) {
      const float n = Scatter(x / 2, y, 6);
      return Loose{{gravel, n < 0.16f ? 0 : n > 0.8f ? 2 : 1}, Scatter(x / 2, y, 8)};
    };
    return {walk, Blades(c.ground, 1, 3)};
  }
  if (place == "city") {
    const Paint setts = RailYards().floors[0];
    return {[=](int x, int y) {
              return Loose{{c.ground, std::max(2, std::min(3, setts(x, y).step + 1))}, Scatter(x / 8, y / 8, 5)};
            },
            Rubble(c.ground, 1, 8)};
  }
  if (place == "mine") return {Beaten(c.ground, 1, 8), Rubble(c.ground, 1, 4)};
  if (place == "canyon") return {Beaten(c.ground, 1, 9), Rubble(c.ground, 1, 6)};
  if (place == "bayou")
    return {Beaten(c.ground, 1, 4), Leaves({{c.plant, 3}, {Ramp("hide"), 2}, {c.plant, 2}, {Ramp("straw"), 2}}, 6)};
  if (place == "fort") return {Beaten(Ramp("desert.stone"), 3, 5), Blades(c.plant, 3, 8)};
  throw std::runtime_error("no worn floor of " + place);
}

}  // namespace Forge
