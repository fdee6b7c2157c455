// What covers the floors of rooms: worn paths, and what drifts against the walls. It differs from the floor in hue and
// texture but hardly in brightness, so that people and bullets stand out on both.
#include <algorithm>
#include <stdexcept>

#include "forge/places/Tile.h"

namespace Forge {

namespace {

// Trodden earth with a sandy edge.
CoverShader Trodden(int ramp, int plain, int seed) {
  return [=](int x, int y) {
    const float n = Hash(x / 3, y, seed);
    return CoverPixel{{ramp, n < 0.05f  ? std::max(1, plain - 1)
                             : n > 0.9f ? plain + 1
                                        : plain},
                      Hash(x / 2, y, seed + 1)};
  };
}

// Stones that fell from the wall; the small ones lie further out.
CoverShader Rubble(int ramp, int plain, int seed) {
  return [=](int x, int y) {
    const VoronoiCell p = Voronoi(x, y, 6, 7, seed, 0.9f);
    const float from = 0.15f + 0.85f * Hash(p.id, 1, seed), edge = p.border - 2.2f * from;
    if (edge < 0) return CoverPixel{{}, 2};
    const float low = p.dx * 0.6f + p.dy;
    return CoverPixel{{ramp, edge < 0.8f ? (low > 0 ? 0 : plain) : low < -0.8f ? plain + 1 : plain}, from};
  };
}

// Single fallen leaves. A quarter of them is missing, so that the floor shows.
CoverShader Leaves(std::vector<Ink> inks, int seed) {
  return [=](int x, int y) {
    const VoronoiCell p = Voronoi(x, y, 7, 9, seed);
    const Ink own = inks[size_t(p.id) % inks.size()];
    const float from = 1.33f * Hash(p.id, 3, seed);
    if (p.border < 0.8f) return CoverPixel{{own.ramp, own.step - 1}, 0.3f + 0.7f * from};
    return CoverPixel{{own.ramp, own.step + (p.dy < -0.8f)}, from};
  };
}

// Tall grass along a wall.
CoverShader Blades(int ramp, int step, int seed) {
  return [=](int x, int y) {
    const int root = y + int(Hash(x, 0, seed) * 6);
    const float blade = Hash(x, root / 6 % 6, seed + 1);
    return CoverPixel{{ramp, root % 6 == 5 ? step - 1 : blade > 0.7f ? step + 1 : step}, blade < 0.35f ? 2 : blade};
  };
}

// The material below flaking paint or plaster.
CoverShader Flaked(const Shader& under, int wide, int high, int seed) {
  return [=](int x, int y) {
    return CoverPixel{under(x, y), 0.7f * Hash(x / wide, y / high, seed) + 0.3f * Hash(x, y, seed)};
  };
}

}  // namespace

CoverShader WallTopWear(const std::string& place) {
  const PlaceRamps c(place);
  const int bark = Ramp("bark");
  if (place == "town")
    return Flaked(
        [=](int x, int y) {
          return Ink{bark, x % 16 == 15 ? 0 : Hash(x, y / 8, 3) < 0.2f ? 2 : 1};
        },
        2, 8, 4);
  if (place == "fort")
    return Flaked([=](int x, int y) { return Ink{bark, y % 8 == 7 ? 0 : Hash(x / 8, y, 3) < 0.2f ? 2 : 1}; }, 8, 2, 4);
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
  // The default: dusty joints.
  return Flaked([=](int x, int y) { return Ink{c.wall, Hash(x / 3, y, 12) < 0.04f ? 0 : 1}; }, 2, 1, 13);
}

FloorCover FloorCoverOf(const std::string& place) {
  const PlaceRamps c(place);
  if (place == "desert") {
    const CoverShader drift = [=](int x, int y) {
      const float crest = 3 * TileNoise(float(x), float(y), 16, 16, 5) + 2 * TileNoise(float(x), 0, 8, 32, 4);
      const int ripple = (y + int(crest)) % 8;
      return CoverPixel{{c.ground, ripple == 0 ? 4 : ripple == 1 ? 2 : 3}, Hash(x / 3, y, 2)};
    };
    return {Trodden(c.ground, 1, 3), drift};
  }
  if (place == "town") {
    const Shader floor = Perdition().floors[0];
    const CoverShader dirt = [=](int x, int y) {
      const int step = floor(x, y).step;
      return CoverPixel{{c.ground, Hash(x / 2, y, 3) < 0.7f ? std::max(1, step - 1) : step}, Hash(x / 3, y, 5)};
    };
    const CoverShader sawdust = [=](int x, int y) {
      const float n = Hash(x / 2, y, 7);
      return CoverPixel{{c.ground, n < 0.7f ? 3 : 4}, 2 * n};
    };
    return {dirt, sawdust};
  }
  if (place == "forest")
    return {Trodden(Ramp("bayou.ground"), 2, 5),
            Leaves({{Ramp("hide"), 3}, {Ramp("bayou.ground"), 1}, {Ramp("rust"), 3}, {Ramp("mustard"), 3}}, 9)};
  if (place == "plantation") {
    const int gravel = Ramp("fort.ground");
    const CoverShader walk = [=](int x, int y) {
      const float n = Hash(x / 2, y, 6);
      return CoverPixel{{gravel, n < 0.16f ? 0 : n > 0.8f ? 2 : 1}, Hash(x / 2, y, 8)};
    };
    return {walk, Blades(c.ground, 1, 3)};
  }
  if (place == "city") {
    const Shader setts = RailYards().floors[0];
    return {[=](int x, int y) {
              return CoverPixel{{c.ground, std::max(2, std::min(3, setts(x, y).step + 1))}, Hash(x / 8, y / 8, 5)};
            },
            Rubble(c.ground, 1, 8)};
  }
  if (place == "mine") return {Trodden(c.ground, 1, 8), Rubble(c.ground, 1, 4)};
  if (place == "canyon") return {Trodden(c.ground, 1, 9), Rubble(c.ground, 1, 6)};
  if (place == "bayou")
    return {Trodden(c.ground, 1, 4), Leaves({{c.plant, 3}, {Ramp("hide"), 2}, {c.plant, 2}, {Ramp("straw"), 2}}, 6)};
  if (place == "fort") return {Trodden(Ramp("desert.stone"), 3, 5), Blades(c.plant, 3, 8)};
  throw std::runtime_error("no worn floor of " + place);
}

}  // namespace Forge
