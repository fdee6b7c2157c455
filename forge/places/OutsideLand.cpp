// The land outside the walls of each place.
#include <algorithm>
#include <cmath>

#include "forge/Jobs.h"
#include "forge/places/Land.h"
#include "forge/places/Tile.h"

namespace Forge {

namespace {

using Spot = Land::Spot;

constexpr int W = Land::Width, H = Land::Height;

int Steps(int x, int y, int size, int seed, const std::vector<float>& from) {
  const float n = Land::SoftNoise(x, y, size, seed);
  return int(std::count_if(from.begin(), from.end(), [n](float f) { return n > f; }));
}

// A tiling Voronoi pattern with cells of about `size` pixels.
struct Cell {
  Vec2 offset;   // from the middle of the cell
  float border;  // 0 at the border of the cell, and larger within
  float chance;
  Vec2 at;
};
Cell CellAt(int x, int y, int size, int seed) {
  float nearest = 1e9f, next = 1e9f;
  Cell cell{};
  for (int k = 0; k < 9; k++) {
    const int i = x / size - 1 + k % 3, j = y / size - 1 + k / 3;
    const int a = (i + W / size) % (W / size), b = (j + H / size) % (H / size);
    const Vec2 at{(float(i) + 0.1f + 0.8f * Hash(a, b, seed)) * float(size),
                  (float(j) + 0.1f + 0.8f * Hash(a, b, seed + 1)) * float(size)};
    const Vec2 offset{float(x) - at.x, float(y) - at.y};
    const float far = Length(offset);
    if (far >= nearest) {
      next = std::min(next, far);
      continue;
    }
    next = nearest, nearest = far;
    cell = {offset, 0, Hash(a, b, seed + 2), at};
  }
  cell.border = next - nearest;
  return cell;
}

// Bare rock: the shades to add to those of the ground, or 0 where earth covers it.
int Slabs(const Spot& s, int size, int seed, float from) {
  const Cell slab = CellAt(s.x, s.y, size, seed);
  const Vec2 at{slab.at.x + W, slab.at.y + H};
  if (Land::SoftNoise(int(at.x) % W, int(at.y) % H, 128, seed) < from + 0.12f * (slab.chance - 0.5f)) return 0;
  if (slab.border < 2) return -1;
  const Cell lower = CellAt((s.x + W - 2) % W, (s.y + H - 2) % H, size, seed);
  return lower.border < 2 ? 1 : 0;
}

// Blades of grass in small tufts, thicker in groups.
int Tufts(const Spot& s, int seed, float thick) {
  const Cell tuft = CellAt(s.x, s.y, 16, seed);
  if (tuft.chance > thick * 2 * Land::SoftNoise(s.x, s.y, 64, seed)) return 0;
  const int x = int(std::floor(tuft.offset.x)), y = int(std::floor(tuft.offset.y));
  if (std::abs(x) > 4 || y > 1 || y < std::abs(x) / 2 - 5) return 0;
  return y == 1 ? -1 : (x + y / 3 + 8) % 2 ? 1 : 0;
}

// The shade of level ground: soft patches with a few stones or blades of grass.
int Patchy(const Spot& s, int seed, float flecks = 0.012f) {
  const float n = Land::SoftNoise(s.x, s.y, 128, seed) + 0.1f * (Hash(s.x / 2, s.y / 2, seed) - 0.25f);
  const float fleck = Hash(s.x / 2, s.y, seed + 7);
  const int own = n < 0.4f ? 1 : n < 0.62f ? 2 : 3;
  return fleck < flecks ? own - 1 : fleck > 1 - flecks ? own + 1 : own;
}

// The shade of layered rock with cracks.
int Strata(const Spot& s, int seed) {
  const int layer = int(Hash(s.belowEdge / 4, s.level, seed) * 2.99f);
  const bool crack = Hash((s.x + s.belowEdge / 5) / 7, s.level + s.belowEdge / 9, seed + 3) < 0.16f &&
                     (s.x + s.belowEdge / 5) % 7 == 0;
  return s.belowEdge < 3 ? 3 : crack ? 0 : std::max(0, 1 + layer - (s.belowEdge > 14));
}

Land::ColorGrade Desert(Land& land) {
  const PlaceRamps c("desert");
  land.SetLevels(11, [](int x, int y) { return Steps(x, y, 256, 11, {0.5f, 0.66f}); });
  land.Paint([&](const Spot& s) {
    if (s.belowEdge) return Ink{c.wall, 1 + Strata(s, 4) / 2 + (s.belowEdge < 3)};
    if (s.rim) return Ink{c.ground, 3};
    // Sand in long ripples, blown from the west
    const float ripple = std::sin(float(s.y) * 2 * Pi / 16 + 7 * Land::SoftNoise(s.x, s.y, 128, 5));
    const bool crest = s.level == 0 && ripple > 0.86f && Land::SoftNoise(s.x, s.y, 64, 8) > 0.5f;
    return Ink{c.ground, s.shade ? 0 : std::clamp(Patchy(s, 3) - !crest, 0, 3)};
  });
  land.Add({{"tent_v0", 250, 560},
            {"campfire_v0", 312, 590},
            {"wagon_v0", 372, 556},
            {"lanternpost_v0", 806, 214},
            {"well_v0", 848, 222}});
  land.Grow({{"cactus_v0", "cactus_v1", "cactus_v2", "barrelcactus_v0", "scrub_v0", "scrub_v1"}, 128, 21, 0.6f, 42});
  land.Grow({{"boulder_desert_v0", "rock_desert_v0", "rock_desert_v1", "scrub_v0"}, 128, 35, 0.64f, 34});
  return {0.42f, 0.39f, 0.41f};
}

Land::ColorGrade Canyon(Land& land) {
  const PlaceRamps c("canyon");
  land.SetLevels(26, [](int x, int y) { return Steps(x, y, 256, 3, {0.36f, 0.47f, 0.58f, 0.7f}); });
  land.Paint([&](const Spot& s) {
    if (s.belowEdge) return Ink{c.wall, std::min(3, Strata(s, 2) + (s.belowEdge < 2))};
    if (s.rim) return Ink{c.stone, 2};
    return Ink{s.level ? c.ground : c.stone, s.shade ? 0 : std::max(0, Patchy(s, 3) - 1 + Slabs(s, 32, 13, 0.5f))};
  });
  land.Add({{"campfire_v0", 700, 420}, {"tent_v0", 640, 396}});
  land.Grow({{"hoodoo_v0", "boulder_canyon_v0", "boulder_canyon_v1", "rock_canyon_v0", "barrelcactus_v0", "scrub_v0"},
             128,
             21,
             0.6f,
             44});
  return {0.5f, 0.43f, 0.44f};
}

Land::ColorGrade Mine(Land& land) {
  const PlaceRamps c("mine");
  const int gold = Ramp("brass");
  land.SetLevels(30, [](int x, int y) { return Steps(x, y, 256, 7, {0.3f, 0.41f, 0.53f, 0.65f}); });
  land.Paint([&](const Spot& s) {
    const float vein = std::abs(Land::SoftNoise(s.x, s.y, 128, 41) - 0.5f);
    if (vein < 0.012f && s.level % 2 == 0 && Hash(s.x / 2, s.y / 2, 3) < 0.6f) return Ink{gold, s.belowEdge ? 1 : 2};
    if (s.belowEdge) return Ink{c.wall, std::min(3, Strata(s, 2))};
    if (s.rim) return Ink{c.wall, 4};
    if (s.level == 0) return Ink{c.shadow, 1 + Slabs(s, 32, 5, 0.4f)};
    return Ink{c.wall, s.shade ? 1 : std::clamp(Patchy(s, 3) + Slabs(s, 16, 19, 0.5f), 1, 3)};
  });
  land.Add({{"beam_v0", 180, 300},
            {"lanternpost_v0", 236, 312},
            {"minecart_v0", 282, 306},
            {"liftcage_v0", 700, 610},
            {"lanternpost_v0", 752, 622}});
  land.Grow({{"stalagmite_v0", "stalagmite_v1", "boulder_mine_v0", "rock_mine_v0"}, 128, 21, 0.6f, 40});
  return {0.72f, 0.68f, 0.74f};
}

Land::ColorGrade Bayou(Land& land) {
  const PlaceRamps c("bayou");
  land.SetLevels(7, [](int x, int y) { return Steps(x, y, 256, 5, {0.52f, 0.7f}); });
  land.Paint([&](const Spot& s) {
    if (s.belowEdge) return Ink{c.ground, s.belowEdge < 3 ? 1 : 0};
    if (s.level)
      return s.rim ? Ink{c.plant, 3}
                   : Ink{c.plant, s.shade ? 0 : std::clamp(Patchy(s, 3, 0.04f), 1, 2) + Tufts(s, 23, 0.7f)};
    // Still water reflects the sky in short level lines, and the bank as a dark one.
    const bool bank = Land::SoftNoise(s.x, s.y, 256, 5) > 0.49f;
    const float sky = Land::SoftNoise(s.x, s.y, 128, 17), stroke = Hash(s.x / 18 + s.y * 7, s.y / 3, 9);
    if (s.y % 3 == 0 && stroke < 0.16f * (sky - 0.35f) * 3) return Ink{c.shadow, sky > 0.62f ? 4 : 3};
    const VoronoiCell leaf = Voronoi(s.x % 32, s.y % 32, 4, 5, 3);
    const bool lily = Land::SoftNoise(s.x, s.y, 64, 23) > 0.64f && leaf.border > 1.3f && leaf.id % 3;
    if (lily) return Ink{c.plant, leaf.dx + leaf.dy < 0 ? 3 : 2};
    return Ink{c.shadow, bank ? 1 : sky > 0.55f ? 3 : 2};
  });
  const auto wet = [&](int x, int y) { return land.Level(x, y) == 0; };
  const auto bank = [&](int x, int y) {
    const float n = Land::SoftNoise(x, y, 256, 5);
    return n > 0.46f && n < 0.58f;
  };
  land.Add({{"stilthouse_v0", 300, 300}, {"boat_v0", 372, 322}, {"lanternpost_v0", 352, 282}, {"canoe_v0", 780, 650}});
  land.Grow({{"cypress_v0", "cypress_v1", "mangrove_v0", "mangrove_v1"}, 256, 21, 0.52f, 54});
  land.Grow({{"reeds_v0", "reeds_v1"}, 64, 31, 0.4f, 22, bank});
  land.Grow({{"reeds_v0"}, 64, 33, 0.66f, 26, wet});
  return {0.66f, 0.7f, 0.74f};
}

Land::ColorGrade Forest(Land& land) {
  const PlaceRamps c("forest");
  land.SetLevels(8, [](int x, int y) { return Steps(x, y, 256, 5, {0.62f}); });
  land.Paint([&](const Spot& s) {
    if (s.belowEdge) return Ink{c.wall, s.belowEdge < 3 ? 2 : 1};
    return Ink{c.plant, s.shade ? 0 : s.rim ? 3 : std::clamp(Patchy(s, 3, 0.05f), 1, 2) + Tufts(s, 23, 0.7f)};
  });
  land.Add({{"cabin_v0", 300, 330},
            {"lanternpost_v0", 360, 344},
            {"woodpile_v0", 236, 336},
            {"log_v0", 540, 90},
            {"log_v0", 610, 430},
            {"log_v0", 130, 640},
            {"tent_v0", 810, 600},
            {"campfire_v0", 860, 622}});
  land.Grow({{"pine_v0", "pine_v1", "pine_v2", "pine_v0", "bush_v2", "fern_v0"}, 256, 21, 0.36f, 38});
  land.Grow({{"stump_v0", "fern_v0", "bush_v1", "fern_v1", "bush_v3", "fern_v0"}, 128, 51, 0.4f, 36});
  return {0.72f, 0.74f, 0.8f};
}

// Cotton fields with a cart track between them and gaps in their rows.
bool Sown(int x, int y) {
  const int u = x % 512, v = y % 384;
  return u > 44 && u < 420 && v > 50 && v < 270 && Land::SoftNoise(x, y, 128, 61) > 0.3f;
}

Land::ColorGrade Plantation(Land& land) {
  const PlaceRamps c("plantation");
  const int earth = Ramp("stain");
  land.Paint([&](const Spot& s) {
    if (Sown(s.x, s.y)) return Ink{earth, s.y % 32 < 6 ? 1 : s.y % 32 < 9 ? 3 : 2};
    const float way = std::min(std::abs(float(s.y % 384) - 330 - 14 * std::sin(float(s.x) * 0.0122718f)),
                               std::abs(float(s.x % 512) - 466 - 9 * std::sin(float(s.y) * 0.0163625f)));
    if (way < 13) return Ink{earth, way > 4 && way < 8 ? 2 : 3};
    return Ink{c.plant, std::clamp(Patchy(s, 3, 0.05f), 1, 3) + Tufts(s, 23, 0.6f)};
  });
  for (int y = 64; y < H; y += 32) {
    for (int x = 8; x < W; x += 23) {
      if (Sown(x, y) && Sown(x + 12, y) && Sown(x - 12, y) && Hash(x, y, 4) < 0.9f)
        land.Add(Hash(x, y, 5) < 0.5f ? "cotton_v0" : "cotton_v1", x, y + 6);
    }
  }
  land.Add({{"home_3", 470, 690}, {"cart_v0", 250, 330}, {"haystack_v0", 960, 300}, {"lanternpost_v0", 938, 334}});
  land.Grow({{"magnolia_v0", "magnolia_v2", "bush_v0"}, 128, 21, 0.5f, 56, [](int x, int y) {
               return !Sown(x, y) && !Sown(x, y - 40) && !Sown(x - 30, y) && !Sown(x + 30, y);
             }});
  return {0.44f, 0.44f, 0.48f};
}

// The distance to the nearest of several parallel railway lines, one of which curves away.
float FromRails(int x, int y) {
  float offset = 99;
  for (const float line : {96.f, 150.f, 204.f, 520.f}) offset = std::min(offset, std::abs(float(y) - line));
  const float t = std::clamp((std::abs(float(x) - W / 2) - 140) / 300, 0.f, 1.f);
  const float bend = 204 + 316 * t * t * (3 - 2 * t);
  return std::min(offset, std::abs(float(y) - bend));
}

Land::ColorGrade City(Land& land) {
  const PlaceRamps c("city");
  const int steel = Ramp("steel"), board = Ramp("board"), water = Ramp("water");
  land.Paint([&](const Spot& s) {
    const float offset = FromRails(s.x, s.y);
    if (std::abs(offset - 8) < 1.2f) return Ink{steel, offset < 8 ? 3 : 2};
    if (offset < 14 && s.x % 13 < 6) return Ink{board, s.x % 13 == 0 ? 2 : 1};
    if (offset < 20) return Ink{c.stone, Hash(s.x / 2, s.y / 2, 5) < 0.3f ? 2 : 1};
    // Puddles: dark at their upper edge, and in the middle a reflection of the sky.
    const auto deep = [&](int down) { return Land::SoftNoise(s.x, 2 * (s.y + down + H), 64, 27) - 0.67f; };
    if (deep(0) > 0) {
      if (deep(-2) <= 0) return Ink{steel, 0};
      const bool glint = s.y % 4 == 0 && deep(0) > 0.03f && Hash(s.x / 9 + 5 * s.y, s.y, 9) < 0.3f;
      const bool sky = deep(0) + 0.02f * Hash(s.x / 7 + 3 * s.y, s.y, 5) > 0.025f;
      return glint ? Ink{steel, 3} : sky ? Ink{water, 1} : Ink{steel, 1};
    }
    return Ink{c.stone, std::clamp(Patchy(s, 3, 0.03f), 1, 2)};
  });
  for (const int x : {130, 238, 346}) land.Add("boxcar_v0", x, 160);
  for (const int x : {700, 808}) land.Add("boxcar_v0", x, 530);
  land.Add({{"signal_v0", 430, 182},
            {"watertower_v0", 610, 70},
            {"streetlamp_v0", 560, 262},
            {"streetlamp_v0", 930, 640},
            {"streetlamp_v0", 250, 650}});
  for (const auto& [x, y] : {std::pair{60, 300}, {330, 420}, {700, 330}, {890, 400}}) land.Add("streetlamp_v0", x, y);
  land.Add("wagon_v0", 140, 440);
  land.Add({{"home_1", 180, 722}, {"home_2", 380, 716}, {"home_0", 860, 728}});
  land.Grow({{"coalpile_v0", "cratestack_v0", "coalpile_v0", "barrel_v0"}, 128, 21, 0.63f, 44, [](int x, int y) {
               return FromRails(x, y) > 26 && FromRails(x, y - 12) > 20;
             }});
  return {0.66f, 0.62f, 0.72f, 2.4f};
}

Land::ColorGrade Town(Land& land) {
  const PlaceRamps c("town");
  const auto street = [](int x, int y) {
    return std::abs(float(y % 384) - 262 - 10 * std::sin(float(x) * 0.0122718f));
  };
  land.Paint([&](const Spot& s) {
    const float offset = street(s.x, s.y);
    const int step = std::clamp(Patchy(s, 3, 0.02f) - 1, 0, 1);
    if (offset > 46) return Ink{c.ground, step};
    return Ink{c.ground, std::abs(offset - 13) < 2.5f ? 0 : offset > 42 ? 1 : step + 1};
  });
  land.Add({{"home_0", 110, 196},
            {"home_3", 330, 188},
            {"home_1", 620, 196},
            {"home_2", 880, 190},
            {"home_2", 210, 578},
            {"home_1", 460, 572},
            {"home_0", 760, 580}});
  land.Add({{"streetlamp_v0", 468, 216},
            {"streetlamp_v0", 960, 604},
            {"wagon_v0", 524, 260},
            {"trough_v0", 418, 206},
            {"watertower_v0", 610, 560},
            {"well_v0", 900, 420}});
  land.Grow({{"deadtree_v0", "barrelrow_v0", "cratestack_v0", "barrel_v0", "scrub_v0"},
             128,
             21,
             0.56f,
             48,
             [&](int x, int y) { return street(x, y) > 56; }});
  return {0.34f, 0.42f, 0.66f, 1.6f};
}

Land::ColorGrade Fort(Land& land) {
  const PlaceRamps c("fort");
  land.SetLevels(9, [](int x, int y) { return Steps(x, y, 256, 5, {0.6f}); });
  land.Paint([&](const Spot& s) {
    if (s.belowEdge) return Ink{c.shadow, s.belowEdge < 3 ? 4 : 3};
    if (s.rim) return Ink{c.plant, 3};
    const int step = s.shade ? 0 : std::clamp(Patchy(s, 3, 0.04f) - 1, 0, 2);
    const float grass = Land::SoftNoise(s.x, s.y, 128, 9) + 0.1f * (Hash(s.x / 2, s.y / 2, 11) - 0.5f);
    return grass > 0.56f ? Ink{c.plant, step + Tufts(s, 23, 0.8f)} : Ink{c.ground, step};
  });
  for (const int x : {120, 206, 292, 378}) land.Add("tentarmy_v0", x, 260 + x % 3);
  for (const int x : {164, 250, 336}) land.Add("tentarmy_v0", x, 350 - x % 5);
  land.Add("campfire_v0", 250, 296);
  for (const int x : {690, 760, 830}) land.Add("cannon_v0", x, 590);
  land.Add({{"lanternpost_v0", 880, 602}, {"watchtower_v0", 660, 260}, {"campfire_v0", 720, 274}});
  land.Grow({{"deadtree_v0", "stump_v0", "stump_v1", "scrub_v0", "scrub_v1"}, 128, 21, 0.56f, 40});
  return {0.44f, 0.42f, 0.45f};
}

}  // namespace

void LandJobs(Jobs& jobs) {
  const std::pair<const char*, Land::ColorGrade (*)(Land&)> all[] = {
      {"desert", Desert},         {"canyon", Canyon}, {"mine", Mine}, {"bayou", Bayou}, {"forest", Forest},
      {"plantation", Plantation}, {"city", City},     {"town", Town}, {"fort", Fort}};
  for (const auto& [place, make] : all) {
    jobs.push_back({std::string("places/lands/") + place, [place = place, make = make](Engine::PackWriter& writer) {
                      Land land;
                      const Land::ColorGrade dusk = make(land);
                      AddCentred(writer, std::string("land_") + place, land.ToImage(dusk),
                                 std::string("places/lands/") + place);
                    }});
  }
}

}  // namespace Forge
