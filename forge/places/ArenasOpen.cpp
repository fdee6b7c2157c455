// The arenas of the outdoor places: desert, canyon, forest, bayou, plantation and the last road.
#include <algorithm>
#include <cmath>

#include "forge/places/ArenaFloor.h"
#include "forge/places/Tile.h"

namespace Forge {

namespace {

// A scorpion, his namesake, drawn by clearing stones from the sand.
void Bandit(ArenaFloor& floor) {
  const PlaceRamps c("desert");
  std::vector<TaperedLine> body;
  const auto bow = [&](std::vector<Vec2> points, float wide, float narrow) {
    for (size_t i = 0; i + 1 < points.size(); i++) {
      const float n = float(points.size() - 1), a = wide + (narrow - wide) * float(i) / n,
                  b = wide + (narrow - wide) * float(i + 1) / n;
      body.push_back({points[i], points[i + 1], a, b});
      body.push_back({{-points[i].x, points[i].y}, {-points[i + 1].x, points[i + 1].y}, a, b});
    }
  };
  bow({{0, -30}, {0, 40}}, 34, 26);                            // trunk
  bow({{18, -52}, {70, -70}, {104, -112}, {92, -150}}, 9, 9);  // arms
  bow({{92, -150}, {112, -186}, {92, -214}}, 17, 3);           // claws
  bow({{92, -150}, {66, -176}, {70, -206}}, 12, 3);
  for (int i = 0; i < 4; i++) {
    const float y = -28 + 24 * float(i), back = float(i) * 13 - 12;
    bow({{28, y}, {78, y - 16 + back}, {128, y + 26 + 1.5f * back}}, 6, 3);  // legs
  }
  const std::vector<Vec2> tail{{0, 62}, {2, 96}, {18, 128}, {50, 150}, {88, 148}, {112, 122}, {110, 90}, {88, 74}};
  for (size_t i = 0; i < tail.size(); i++) body.push_back({tail[i], tail[i], 19 - float(i), 19 - float(i)});
  body.push_back({{88, 74}, {62, 84}, 9, 1});  // sting

  floor.Paint(0.6f, [&](Vec2 p) {
    const float d = DistanceToLines(body, p);
    const float plate = Repeat(p.y + p.x * p.x / 80, 23);  // of its back
    const bool back = std::abs(p.x) < 40 && p.y > -52 && p.y < 56 && plate < 6;
    const bool eye = Length({std::abs(p.x) - 9, p.y + 54}) < 5;
    if (d < -4 && !back && !eye) return Ink{c.ground, WornAway(p, 0.3f) || plate > 19 ? 2 : 3};
    if (d < 6) {
      const int step = HandLaidStone(p, 8);
      return step < 0 ? Ink{c.ground, 1} : Ink{c.stone, step};
    }
    return Ink{};
  });
  // Blankets of his men, where they slept.
  const int dyes[] = {Ramp("brick"), Ramp("mustard"), Ramp("slate"), Ramp("linen")};
  for (const Vec2 at : {Vec2{-322, 118}, {-286, 176}, {318, -150}, {306, 168}}) {
    floor.Paint(0.62f, [&](Vec2 p) {
      const Vec2 q = Rotated(p - at, 0.3f * std::sin(at.x + at.y));
      const float side = 19 - std::abs(q.y), end = 35 - std::abs(q.x);
      if (side < 0 || end < 0) return Ink{};
      if (end < 4) return int(q.y + 40) % 3 ? Ink{dyes[3], 1} : Ink{};
      const int band = int(std::abs(q.x) + std::abs(at.y)) % 24;
      const int dye = band < 4 ? 3 : band < 10 ? 0 : band < 13 ? 1 : band < 19 ? 2 : 0;
      return Ink{dyes[dye], side < 1.5f ? 1 : int(q.y + 40) % 4 ? 2 : 3};
    });
  }
  floor.Bury(c.ground);
}

// A wheel of stones with twelve spokes, for twelve months without rain, and a small one in each corner.
void Prophet(ArenaFloor& floor) {
  const PlaceRamps c("desert");
  floor.Paint(0.6f, [&](Vec2 p) {
    const float r = Length(p);
    const Vec2 small = InNearestCorner(p, {304, 196});
    const bool line = Near(r, 200, 9) || Near(r, 66, 8) || (r > 92 && r < 172 && DistanceToSpoke(p, 12, 0) < 7) ||
                      Near(Length(small), 32, 6) || Length(small) < 9;
    const int step = line ? HandLaidStone(p, 8) : -1;
    return step < 0 ? Ink{} : Ink{c.stone, step};
  });
  floor.Bury(c.ground);
}

// His toll is two bits, a quarter of a dollar: a coin in eight bits, two of them darker.
void Tutor(ArenaFloor& floor) {
  const PlaceRamps c("desert");
  const auto two = [](Vec2 p) {
    const bool bow = Length(p - Vec2{0, -14}) > 0 && (p.y < -14 || (p.x > 0 && p.y < -4));
    return std::min(bow ? std::abs(Length(p - Vec2{0, -14}) - 17) - 5 : 99.f,
                    DistanceToLines({{{14, -5}, {-17, 28}, 5, 5}, {{-17, 28}, {19, 28}, 5, 5}}, p));
  };
  floor.Paint(0.6f, [&](Vec2 p) {
    const Vec2 far = InNearestCorner(p, {310, 198});
    const float r = Length(p), small = Length(far);
    if (small < 38)
      return Near(small, 33, 4) || (Near(small, 22, 2) && DistanceToSpoke(far, 10, 0) < 3) || small < 7
                 ? Ink{c.stone, 1}
                 : Ink{};
    if (r > 206) return Ink{};
    if (r > 190) return Ink{c.stone, r > 202 ? 0 : r > 194 ? 2 : 1};
    if (r > 172) return DistanceToSpoke(p, 56, 0) < 5 ? Ink{c.stone, 1} : Ink{};
    if (r < 58) return two(p) < 0 ? Ink{c.stone, 0} : Near(r, 55, 3) ? Ink{c.stone, 1} : Ink{};
    const bool bit = p.x > 0 && p.y < 0, cut = DistanceToSpoke(p, 8, 0) < 3.5f;
    return r > 70 && r < 162 ? Ink{c.stone, cut ? 0 : bit ? 2 : 3} : Ink{};
  });
  floor.Weather();
}

// Torn trees and turf.
void Bear(ArenaFloor& floor) {
  const PlaceRamps c("forest");
  floor.Paint(0.6f, [&](Vec2 p) {  // bare earth
    const float bare = std::abs(Length(p) - 196) / 42 + 0.7f * CloudNoise(Rotated(p, 0.6f), 19, 4) +
                       0.3f * CloudNoise(Rotated(p, 1), 6, 5) + 0.2f * (BlockNoise(p, 2, 1, 6) - 0.5f);
    return bare < 0.86f ? Ink{c.wall, BlockNoise(p, 1, 2, 4) < 0.25f ? 2 : 3} : Ink{};
  });
  std::vector<std::vector<TaperedLine>> cuts;
  for (int i = 0; i < 4; i++) {
    const float x = 46 * float(i) - 70, shift = i == 0 || i == 3 ? 22.f : 0.f;
    std::vector<TaperedLine>& cut = cuts.emplace_back();
    Vec2 last;
    for (int k = 0; k <= 12; k++) {
      const float t = float(k) / 12, wide = 11 * std::sin(Pi * std::pow(t, 0.7f));
      const Vec2 next = Rotated({x + 26 * t * t, -120 + shift + 240 * t}, 0.5f);
      if (k) cut.push_back({last, next, cut.empty() ? 0 : cut.back().narrow, wide});
      last = next;
    }
  }
  floor.Paint(0.6f, [&](Vec2 p) {  // claw marks in the turf, with clods beside them
    const float torn = 7 * CloudNoise(p, 6, 9) - 3.5f;
    float d = 1e6f, lit = 1e6f, dark = 1e6f;
    for (const std::vector<TaperedLine>& cut : cuts) {
      d = std::min(d, DistanceToLines(cut, p) + torn);
      lit = std::min(lit, DistanceToLines(cut, p + Vec2{4, 3}) + torn);
      dark = std::min(dark, DistanceToLines(cut, p - Vec2{5, 4}) + torn);
    }
    if (d < 0) return Ink{c.wall, lit > 0 ? 4 : dark > 0 ? 1 : BlockNoise(p, 3, 2, 6) < 0.25f ? 3 : 2};
    if (d < 2) return Ink{c.wall, lit > 0 ? 3 : 1};
    const Vec2 box{std::floor(p.x / 14) * 14 + 7, std::floor(p.y / 14) * 14 + 7};
    const Vec2 clod = box + Vec2{9 * BlockNoise(box, 1, 1, 3) - 4.5f, 9 * BlockNoise(box, 1, 1, 4) - 4.5f};
    const bool thrown =
        d < 16 && BlockNoise(box, 1, 1, 8) < 0.36f && Length(p - clod) < 1 + 2.4f * BlockNoise(box, 1, 1, 7);
    return thrown ? Ink{c.wall, p.x + p.y < clod.x + clod.y ? 3 : 1} : Ink{};
  });
  // His bed of leaves.
  floor.Paint(0.55f, [&](Vec2 p) {
    const float far =
        std::min(Length((p - Vec2{-306, -168}) * Vec2{0.8f, 1.2f}), Length((p - Vec2{300, 176}) * Vec2{0.8f, 1.2f}));
    if (far > 54 + 22 * (CloudNoise(p, 9, 3) - 0.5f)) return Ink{};
    const VoronoiCell leaf = Voronoi(int(p.x + 1024) % 32, int(p.y + 1024) % 32, 5, 6, 9);
    return Ink{leaf.id % 4 ? c.wall : c.plant, leaf.border < 1 ? 1 : leaf.dx + leaf.dy < 0 ? 4 : 3};
  });
}

// Hides on pegs in a ring; props for cover stand in the gaps.
void Trapper(ArenaFloor& floor) {
  const int furs[] = {Ramp("leather"), Ramp("ash"), Ramp("rust"), Ramp("hide")}, rope = Ramp("sack"),
            raw = Ramp("duster"), wood = Ramp("bark"), beaver = Ramp("saddle");
  const std::vector<TaperedLine> hide{
      {{0, -20}, {0, 26}, 25, 27},   {{0, -30}, {0, -52}, 17, 9},     {{-7, -48}, {-13, -58}, 4, 2},
      {{7, -48}, {13, -58}, 4, 2},   {{-16, -18}, {-40, -25}, 11, 7}, {{16, -18}, {40, -25}, 11, 7},
      {{-18, 28}, {-39, 41}, 12, 7}, {{18, 28}, {39, 41}, 12, 7},     {{0, 44}, {0, 66}, 7, 8}};
  const std::vector<TaperedLine> pegs{{{-47, -27}, {-50, -28}, 2, 2},
                                      {{47, -27}, {50, -28}, 2, 2},
                                      {{-45, 45}, {-48, 47}, 2, 2},
                                      {{45, 45}, {48, 47}, 2, 2},
                                      {{0, -62}, {0, -66}, 2, 2}};
  constexpr int n = 8;
  const auto local = [](Vec2 p, int& which) {
    const float part = 2 * Pi / n;
    which = (int(std::floor((Angle(p) + Pi / 2) / part)) + n) % n;
    return Rotated(p, -(float(which) + 0.5f) * part) + Vec2{0, 196};
  };
  const auto fur = [](Vec2 p) {  // the hairs lie in one direction
    const int column = int(p.x + 1024);
    const float hair = BlockNoise(p + Vec2{0, 7 * Hash(column, 1, 8)}, 1, 4, 3), tuft = CloudNoise(p, 7, 6);
    return std::clamp(int(1.9f + 1.3f * tuft + hair), 2, 3) + (hair > 0.9f);
  };
  const auto shaded = [&](const std::function<float(Vec2)>& shape) {
    floor.Paint(0.3f, [&](Vec2 p) { return shape(p) > 0 && shape(p - Vec2{3, 3}) < 0 ? Ink{wood, 0} : Ink{}; });
  };
  int i = 0;
  shaded([&](Vec2 p) { return DistanceToLines(hide, local(p, i) / (i % 2 ? 0.8f : 0.95f)); });
  floor.Paint(0.36f, [&](Vec2 p) {
    const Vec2 q = local(p, i);
    const float scale = i % 2 ? 0.8f : 0.95f, d = DistanceToLines(hide, q / scale) * scale;
    if (DistanceToLines(pegs, q / scale) < 0) return Ink{wood, 4};
    if (d > 0) return Ink{};
    if (d > -2.5f) return Ink{raw, 3};
    const bool back = std::abs(q.x) < 7 * CloudNoise(p, 4, 2) && q.y > -48 && q.y < 50;
    return Ink{furs[i % 4], fur(p) - back};
  });
  // The rope of a snare within the ring.
  const float tail = 0.4f;
  floor.Paint(0.7f, [&](Vec2 p) {
    const float r = Length(p), off = Rotated(p, -tail).y - 84;
    const bool loop = Near(r, 84, 5), end = Near(off, 0, 5) && Rotated(p, -tail).x > 0 && r < 130;
    if (!loop && !end) return Ink{};
    const float along = loop ? Angle(p) * 84 : Rotated(p, -tail).x, side = loop ? r - 84 : off;
    const float twist = Repeat(along + side * 1.2f, 12);
    return Ink{rope, Near(side, 0, 3.8f) ? twist < 3 ? 1 : 3 : 0};
  });
  shaded([](Vec2 p) { return Length(InNearestCorner(p, {316, 204})) - 39; });
  floor.Paint(0.5f, [&](Vec2 p) {  // beaver pelts in hoops
    const Vec2 q = InNearestCorner(p, {316, 204});
    const float r = Length(q), edge = 25 + 2.5f * std::cos(12 * Angle(q));
    if (Near(r, 36, 3.5f)) return Ink{wood, r < 34.5f ? 4 : r < 38 ? 3 : 1};
    if (r < edge) return r > edge - 2 ? Ink{raw, 3} : Ink{beaver, fur(p)};
    return r < 33 && DistanceToSpoke(q, 12, 0) < 1.1f ? Ink{rope, 3} : Ink{};
  });
}

// Gravel paths around a lawn that is mown in stripes.
void Colonel(ArenaFloor& floor) {
  const PlaceRamps c("plantation");
  const int sand = Ramp("desert.ground");
  floor.Tint({c.plant, 2}, [](Vec2 p) { return Repeat(p.x + p.y * 0.5f, 88) < 44 ? 0.13f : 0; });
  floor.Paint(0.6f, [&](Vec2 p) {
    const float r = Length(p), cross = DistanceToSpoke(p, 4, Pi / 4), bed = Length(InNearestCorner(p, {316, 204}));
    const float walk = std::min({std::abs(r - 196) - 20, r - 62, r < 196 ? cross - 17 : 99, std::abs(bed - 42) - 8});
    if (walk < 0) return Ink{sand, walk > -3 || BlockNoise(p, 2, 2, 6) < 0.2f ? 0 : 1};
    if (walk < 5) return Ink{c.plant, int(Angle(p) * 40 + r / 5) % 3 ? 2 : 3};
    if (bed > 30) return Ink{};
    const Vec2 q = InNearestCorner(p, {316, 204});  // flowers in rings
    const int ring = int(std::round(bed / 10)), n = std::max(1, 6 * ring);
    const float blossom =
        Length(q - Rotated({10 * float(ring), 0}, std::round(Angle(q) * float(n) / 2 / Pi) * 2 * Pi / float(n)));
    if (ring < 3 && blossom < 3.4f) return blossom < 1 ? Ink{sand, 0} : Ink{ring == 1 ? c.accent : c.stone, 3};
    return Ink{c.plant, blossom < 4.6f ? 3 : 2};
  });
  const std::vector<Vec2> star = Star(8, 22, 48);
  floor.Paint(0.7f, [&](Vec2 p) {
    const float d = DistanceToPolygon(star, p);
    if (d > 2) return Ink{};
    return d > -2 ? Ink{c.stone, 3} : Ink{c.plant, BlockNoise(p, 3, 3, 2) < 0.3f ? 3 : 2};
  });
  floor.Weather();
}

// Rose beds in the pattern of a wallpaper, with tiles between them.
void Lady(ArenaFloor& floor) {
  const PlaceRamps c("plantation");
  const auto bed = [](Vec2 p) {  // four leaves and four drops around the middle
    float least = 1e6f;
    for (int i = 0; i < 4; i++) {
      const Vec2 q = Rotated(p, -Pi / 4 - float(i) * Pi / 2);
      const float x = q.x - 178, y = std::abs(q.y);
      least = std::min(least, Length({x, y + 92}) - 126);
      const Vec2 s = Rotated(p, -float(i) * Pi / 2);
      least = std::min(least, Length({(s.x - 176) / 1.7f, s.y}) - 22);
    }
    const Vec2 far = InNearestCorner(p, {250, 120});
    return std::min(least, std::max(std::abs(Length(far) - 108) - 17, 26 - std::min(far.x, far.y)));
  };
  const int soil = Ramp("bark");
  floor.Paint(0.5f, [&](Vec2 p) {  // raked earth, into which grass grows from the edge
    const float d = bed(p) + 9 * CloudNoise(p, 7, 3) + 4 * BlockNoise(p, 1, 3, 2) - 6;
    if (d > 0) return Ink{};
    return Ink{soil, d > -3 || Repeat(p.y + p.x * 0.3f, 7) < 2 ? 2 : 3};
  });
  floor.Paint(0.8f, [&](Vec2 p) {
    constexpr float box = 16, past = 65 * box;
    const int i = int((p.x + past) / box), j = int((p.y + past) / box);
    const Vec2 at{(float(i) + 0.5f) * box - past + 6 * Hash(i, j, 1) - 3,
                  (float(j) + 0.5f) * box - past + 6 * Hash(i, j, 2) - 3};
    if (bed(at) > -9 || CloudNoise(at, 30, 7) < 0.3f) return Ink{};  // some are trodden down
    const Vec2 off = p - at;
    const float r = Length(off), light = off.x + off.y, kind = Hash(i, j, 5);
    if (kind < 0.45f) {  // a rose: a dark heart, and petals that open towards the sun
      if (r > 5) return r < 7 && DistanceToSpoke(off, 3, kind * 9) < 2 ? Ink{c.plant, 2} : Ink{};
      return Ink{c.accent, Length(off - Vec2{0.5f, 0.5f}) < 1.5f ? 0 : light > 2.5f || Near(r, 3, 0.5f) ? 1 : 2};
    }
    if (kind < 0.75f) {  // a daisy
      if (r < 1.6f) return Ink{Ramp("mustard"), 3};
      return r < 5 && DistanceToSpoke(off, 6, kind * 9) < 1.1f ? Ink{Ramp("linen"), light > 1 ? 2 : 3} : Ink{};
    }
    // Three bells on one stem
    for (const Vec2 bell : {Vec2{-3, -1}, {3, -2}, {0, 3}}) {
      if (Length(off - bell) < 2.2f) return Ink{Ramp("mustard"), off.y < bell.y ? 3 : 2};
    }
    return r < 4 ? Ink{c.plant, 3} : Ink{};
  });
  floor.Paint(0.74f, [&](Vec2 p) {
    const float r = Length(p);
    if (r > 76) return Ink{};
    if (r > 69) return Ink{c.stone, r > 73 ? 0 : 2};
    const Vec2 q = Rotated(p, Pi / 4) + Vec2{999, 999};
    const bool joint = Repeat(q.x, 18) < 1 || Repeat(q.y, 18) < 1;
    return Ink{c.stone, joint ? 0 : (int(q.x / 18) + int(q.y / 18)) % 2 ? 1 : 2};
  });
  floor.Weather();
}

// Cattle brands burnt into the ground: his crown over those of the herds that he has stolen.
void Rustler(ArenaFloor& floor) {
  const PlaceRamps c("canyon");
  const int burnt = Ramp("bark");
  floor.Paint(0.5f, [&](Vec2 p) {  // trampled by cattle
    const float r = Length({p.x, p.y * 1.1f}), ring = std::abs(r - 216) / 52;
    const float loose = CloudNoise(p, 14, 4);
    if (ring + loose * 0.7f > 1) return Ink{};
    return Ink{c.ground, HoofPrint(p) ? 0 : 1};
  });
  const std::vector<Vec2> crown{{-70, 20}, {-84, -62}, {-42, -18}, {0, -84}, {42, -18}, {84, -62}, {70, 20}};
  const auto others = [](Vec2 p) {  // a ring with a bar, a diamond, a rocking chair and a broken arrow
    const Vec2 q = InNearestCorner(p, {322, 206});
    const float r = Length(q);
    if (p.x < 0 && p.y < 0)
      return std::min(std::abs(r - 18) - 4, DistanceToLines({{{-34, 0}, {34, 0}, 3.5f, 3.5f}}, q));
    if (p.x < 0) return std::min(std::abs(std::abs(q.x) + std::abs(q.y) - 28) - 5, r - 6);
    if (p.y < 0)
      return std::min(q.y > 0 ? std::abs(r - 27) - 4 : 99.f,
                      DistanceToLines({{{0, 20}, {0, -24}, 3.5f, 3.5f}, {{-14, -10}, {14, -10}, 3.5f, 3.5f}}, q));
    return DistanceToLines({{{-30, 0}, {-6, 0}, 3.5f, 3.5f},
                            {{6, 0}, {30, 0}, 3.5f, 3.5f},
                            {{30, 0}, {16, -13}, 3.5f, 3.5f},
                            {{30, 0}, {16, 13}, 3.5f, 3.5f}},
                           q);
  };
  floor.Paint(0.62f, [&](Vec2 p) {
    const float d = std::min(
        {std::abs(DistanceToPolygon(crown, p)) - 8, DistanceToLines({{{-70, 48}, {70, 48}, 8, 8}}, p),
         p.y > -20 ? std::abs(Length({p.x, p.y + 46}) - 150) - 8 : 99.f,
         DistanceToLines({{{-148, -20}, {-148, -26}, 12, 12}, {{148, -20}, {148, -26}, 12, 12}}, p), others(p)});
    if (d > 3) return Ink{};
    return d > 0 ? Ink{burnt, 3} : Ink{burnt, d > -3 ? 1 : 2};
  });
  floor.Weather();
}

// An old ground drawing: a herd that runs around a spiral.
void Bison(ArenaFloor& floor) {
  const PlaceRamps c("canyon");
  const int ochre = Ramp("saddle");
  // One bison that faces right: hump, low head with a horn, short rump.
  const std::vector<Vec2> body{{-47, -6}, {-42, -15}, {-30, -19}, {-16, -19}, {-4, -25}, {8, -34}, {18, -36}, {27, -31},
                               {34, -22}, {42, -17},  {48, -8},   {50, 3},    {47, 10},  {40, 11}, {38, 22},  {33, 14},
                               {26, 17},  {14, 16},   {0, 10},    {-16, 9},   {-28, 11}, {-38, 8}, {-45, 2}};
  const std::vector<TaperedLine> legs{{{20, 12}, {24, 31}, 6, 3},      {{8, 12}, {4, 31}, 6, 3},
                                      {{-28, 6}, {-24, 31}, 6, 3},     {{-38, 2}, {-43, 18}, 7, 4},
                                      {{-43, 18}, {-40, 31}, 4, 3},    {{-46, -8}, {-56, -14}, 2, 2},
                                      {{-56, -14}, {-61, -6}, 2, 3.5f}};
  const std::vector<TaperedLine> horn{{{37, -19}, {45, -25}, 3, 2.5f}, {{45, -25}, {44, -33}, 2.5f, 1}};
  constexpr int n = 10;
  floor.Paint(0.4f, [&](Vec2 p) {  // dust wallows
    const Vec2 q = InNearestCorner(p, {314, 200});
    const float r = Length({q.x * 0.8f, q.y * 1.2f}) + 16 * (CloudNoise(p, 12, 5) - 0.5f);
    if (r > 46) return Ink{};
    return Ink{c.ground, r > 39 ? (q.x + q.y < 0 ? 1 : 4) : int(q.y + q.x * 0.4f + 999) % 9 < 2 ? 0 : 1};
  });
  floor.Paint(0.5f, [&](Vec2 p) {  // the path of a herd around the middle
    const float off = std::abs(Length({p.x * 0.86f, p.y * 1.08f}) - 292) / 34 + 0.8f * CloudNoise(p, 14, 4);
    return off > 1 ? Ink{} : Ink{c.ground, HoofPrint(p) ? 0 : 1};
  });
  floor.Paint(0.2f, [&](Vec2 p) {  // faint, so that the boss stands out against them
    const float r = Length(p), a = Angle(p), turn = Repeat(r - a * 30 / Pi, 60);
    for (int i = 0; i < n; i++) {
      const Vec2 at = Rotated({0, -192}, float(i) * 2 * Pi / n);
      Vec2 q = p - at;
      if (at.y > 0) q.x = -q.x;  // in the upper half they are mirrored, so that none is upside down
      const float trunk = DistanceToPolygon(body, q),
                  d = std::min({trunk, DistanceToLines(legs, q), DistanceToLines(horn, q)});
      if (d > 2) continue;
      if (d > 0) return Ink{c.ground, 0};
      if (WornAway(p, 0.32f)) return Ink{};
      if (DistanceToLines(horn, q) < 0) return Ink{c.stone, 4};
      if (Length(q - Vec2{41, -5}) < 2.2f) return Ink{c.stone, 4};
      const float mane = q.x - 2 - 5 * Hash(int(q.y + 99) / 3, 1, 4) + q.y * 0.3f;
      return mane > 0 ? Ink{ochre, 2} : Ink{c.stone, d > -2 ? 2 : 4};
    }
    if (WornAway(p, 0.32f)) return Ink{};
    if (r < 124) return turn < 13 ? Ink{c.stone, turn < 2 ? 1 : 3} : Ink{};
    return Near(r, 262, 4) || Near(r, 250, 2) || Near(r, 136, 2) ? Ink{c.stone, 3} : Ink{};
  });
  floor.Weather();
}

// Two catfish in chalk within a knotted rope.
void Madame(ArenaFloor& floor) {
  const PlaceRamps c("bayou");
  const int bone = Ramp("bone"), twine = Ramp("sack");
  const std::vector<TaperedLine> body{{{-100, -30}, {-62, -72}, 26, 36},
                                      {{-62, -72}, {0, -98}, 36, 34},
                                      {{0, -98}, {58, -86}, 34, 25},
                                      {{58, -86}, {100, -48}, 25, 14},
                                      {{100, -48}, {112, -16}, 14, 8}};
  const std::vector<TaperedLine> fins{{{112, -16}, {148, -2}, 8, 12},
                                      {{112, -16}, {138, -44}, 8, 10},
                                      {{-4, -122}, {24, -154}, 14, 5},
                                      {{-36, -50}, {-12, -26}, 12, 5},
                                      {{56, -70}, {66, -46}, 9, 4}};
  std::vector<Path> feelers;
  for (const float side : {1.f, -1.f}) {
    for (const std::vector<Vec2>& way : {std::vector<Vec2>{{-116, -12}, {-140, 10}, {-140, 44}, {-118, 68}},
                                         {{-106, -6}, {-112, 20}, {-94, 40}, {-70, 36}},
                                         {{-126, -30}, {-152, -26}, {-172, 2}, {-168, 34}}}) {
      std::vector<Vec2> turned;
      for (const Vec2 p : way) turned.push_back(p * side);
      feelers.emplace_back(floor, turned, 4.f);
    }
  }
  floor.Paint(0.45f, [&](Vec2 p) {
    const float r = Length(p), a = Angle(p), wave = 8 * std::sin(a * 16);
    if (Near(r, 212 + wave, 2.6f) || Near(r, 212 - wave, 2.6f) || Near(r, 234, 2) || Near(r, 190, 2))
      return Ink{bone, 2};
    for (const Path& feeler : feelers) {
      if (feeler.At(p).Near(2)) return Ink{bone, 2};
    }
    for (const Vec2 q : {p, -p}) {
      const float d = DistanceToLines(body, q), fin = DistanceToLines(fins, q);
      if (std::min(d, fin) > 2) continue;
      if (std::min(d, fin) > -2.4f) return Ink{bone, 3};
      if (d > 0) return int(q.x + q.y * 0.7f + 999) % 7 < 2 ? Ink{bone, 2} : Ink{c.stone, 2};
      const float eye = Length(q - Vec2{-96, -44});
      if (eye < 9) return Ink{eye > 6 || eye < 3 ? bone : c.stone, eye > 6 || eye < 3 ? 4 : 1};
      if (Near(Length(q - Vec2{-112, -26}), 58, 2) && d < -5) return Ink{bone, 3};
      const Vec2 s = Rotated(q, 0.5f) + Vec2{999, 999};
      const bool scale =
          Near(Length({Repeat(s.x + (int(s.y / 10) % 2 ? 8.f : 0.f), 16) - 8, Repeat(s.y, 10) - 2}), 7, 1);
      return Ink{Length(q - Vec2{-112, -26}) > 62 && scale ? bone : c.stone, 2};
    }
    return Ink{};
  });
  floor.Paint(0.5f, [&](Vec2 p) {  // nets, spread to dry
    const Vec2 q = InNearestCorner(p, {326, 206}), knot = Rotated(p, 0.6f);
    const float r = Length({q.x, q.y * 1.2f}) + 10 * std::sin(Angle(q) * 5 + p.x / 400);
    if (r > 58) return Ink{};
    if (r > 54) return Ink{twine, int(Angle(q) * 9 + 99) % 3 ? 3 : 4};
    return Repeat(knot.x, 9) < 1.3f || Repeat(knot.y, 9) < 1.3f ? Ink{twine, 3} : Ink{};
  });
  floor.Weather();
}

// A nest of flattened reeds with eggs, and the furrow of a tail.
void Gator(ArenaFloor& floor) {
  const PlaceRamps c("bayou");
  const int straw = Ramp("straw");
  const Path drag(
      floor, {{-420, 150}, {-300, 90}, {-190, 140}, {-90, 70}, {0, 0}, {90, -70}, {190, -130}, {300, -90}, {420, -150}},
      60);
  floor.Paint(0.5f, [&](Vec2 p) {
    const Path::Position at = drag.At(p);
    if (Length(p) < 170 || !at.Near(50)) return Ink{};
    if (at.Near(10)) return Ink{c.ground, at.offset < -6 ? 0 : at.offset > 6 ? 4 : 1};
    const float step = Repeat(at.along, 52), side = std::abs(at.offset) - 30;
    const Vec2 foot{step - (at.offset < 0 ? 14.f : 38.f), side};
    // Four spread toes with claws.
    const float r = Length(foot);
    const bool toe =
        foot.x > 1 && DistanceToSpoke(foot, 9, Pi / 9) < (r < 16 ? 1.8f : 1.1f) && r < 21 && !Near(r, 17, 1);
    return r < 6 || toe ? Ink{c.ground, 0} : Ink{};
  });
  floor.Paint(0.25f, [&](Vec2 p) {
    const float r = Length({p.x, p.y * 1.1f}), a = Angle(p), rim = 178 + 24 * Noise(a * 9 + 60, r / 40, 6);
    if (r > rim || (r < 40 && r > 34)) return Ink{};
    const float lay = a * 96 / Pi + r * 0.7f + 384, reed = Repeat(lay, 6);
    const int id = int(lay / 6) % 32, part = int(r / 34 + Hash(id, 3, 9));
    if (Hash(id, part, 8) < 0.3f) return Ink{};
    return Ink{straw, reed < 1.2f ? 1 : Hash(id, part, 9) < 0.5f ? 3 : 2};
  });
  const int shell = Ramp("bone");
  floor.Paint(1, [&](Vec2 p) {
    for (int i = 0; i < 6; i++) {
      const Vec2 q = Rotated(p - Rotated({i ? 30.f : 0, 0}, 1.26f * float(i)), 0.8f * float(i)), oval{1, 1.35f};
      if (Length(q * oval) > 15) continue;
      const float gleam = Length(q * oval - Rotated({-4, -4}, 0.8f * float(i)));
      const bool fleck = BlockNoise(p, 2, 2, 3) < 0.12f;
      return Ink{shell, gleam > 16 ? 0 : gleam > 12 || fleck ? 1 : gleam > 6 ? 2 : 3};
    }
    return Ink{};
  });
}

// The signs of nine of his men around his own cross.
void Voss(ArenaFloor& floor) {
  const PlaceRamps c("canyon");
  const int ash = Ramp("bone");
  const std::vector<Vec2> star = Star(5, 13, 31);
  const auto sign = [&](int i, Vec2 p) {
    const float r = Length(p), x = std::abs(p.x), y = std::abs(p.y);
    switch (i) {
      case 0:  // the wheel of the desert
        return std::min(std::abs(r - 25) - 3.5f, r > 9 && r < 25 ? DistanceToSpoke(p, 6, 0) - 3 : 99.f);
      case 1:  // the marshal's star
        return DistanceToPolygon(star, p);
      case 2:  // the paw of a bear
        return DistanceToLines({{{-10, 15}, {10, 15}, 11, 11},
                                {{0, 6}, {0, 12}, 9, 11},
                                {{-26, -3}, {-27, -6}, 5, 5},
                                {{-10, -15}, {-10, -19}, 6, 5},
                                {{10, -15}, {10, -19}, 6, 5},
                                {{26, -3}, {27, -6}, 5, 5}},
                               p);
      case 3:  // a rose
        return std::min(r - 8, std::abs(r - 19 - 7 * std::cos(5 * Angle(p))) - 3.5f);
      case 4:  // rails
        return x > 31 ? 99.f : std::min(std::abs(y - 11) - 3, y < 24 ? std::abs(std::remainder(p.x, 18.f)) - 3 : 99.f);
      case 5:  // a pick
        return DistanceToLines(
            {{{-18, 26}, {14, -14}, 4, 4}, {{-10, -25}, {14, -14}, 2, 6}, {{14, -14}, {26, 11}, 6, 2}}, p);
      case 6:  // the spiral of the canyon
        return r < 31 ? std::abs(std::remainder(r - Angle(p) * 7 / Pi, 14.f)) - 3.5f : 99.f;
      case 7:  // a fish
        return std::min(Length({(p.x + 6) / 1.7f, p.y}) - 13,
                        DistanceToLines({{{14, 0}, {30, -12}, 4, 3}, {{14, 0}, {30, 12}, 4, 3}}, p));
      default:  // sabres
        return DistanceToLines({{{-24, 24}, {24, -24}, 4, 2},
                                {{24, 24}, {-24, -24}, 4, 2},
                                {{-24, 8}, {-8, 24}, 3, 3},
                                {{24, 8}, {8, 24}, 3, 3}},
                               p);
    }
  };
  const int earth = Ramp("canyon.wall"), ember = Ramp("fire");
  const Path hearse(
      floor,
      {{-660, 70}, {-480, 40}, {-330, 130}, {-210, 290}, {0, 350}, {230, 300}, {350, 110}, {480, 20}, {660, -40}}, 22);
  floor.Paint(0.36f, [&](Vec2 p) { return CartRut(hearse.At(p), earth); });
  const auto stones = [&](Vec2 p, float line) {
    if (line > 0) return Ink{};
    const int step = HandLaidStone(p, 8);
    return step < 0 ? Ink{c.ground, 1} : Ink{ash, step};
  };
  floor.Paint(0.55f, [&](Vec2 p) {
    const float r = Length(p), part = 2 * Pi / 9;
    const int i = (int(std::round((Angle(p) + Pi / 2) / part)) + 9) % 9;
    const Vec2 q = p - Rotated({0, -216}, float(i) * part);
    return stones(p, std::min({std::abs(r - 284) - 6, std::abs(r - 150) - 4, sign(i, q / 1.7f) * 1.7f}));
  });
  floor.Paint(0.72f, [&](Vec2 p) {  // the cross in the middle
    const float cross = DistanceToLines({{{0, -122}, {0, 122}, 11, 11}, {{-72, -44}, {72, -44}, 11, 11}}, p);
    const Ink stone = stones(p, std::abs(cross - 3) - 7);
    return stone.Opaque() || cross > -4 ? stone : Ink{c.ground, 1};
  });
  floor.Bury(c.ground);
  floor.Tint({Ramp("last.shadow"), 1}, [](Vec2 p) {  // ash lies within the ring
    return Length(p) < 284 ? 0.12f + 0.1f * std::round(3 * CloudNoise(p, 40, 3)) / 3 : 0;
  });
  floor.Paint(0.8f, [&](Vec2 p) {  // embers between the stones
    const bool glows = Near(Length(p), 284, 7) && HandLaidStone(p, 8) < 0 && CloudNoise(p, 26, 6) > 0.5f &&
                       BlockNoise(p, 2, 2, 4) < 0.4f;
    return glows ? Ink{ember, BlockNoise(p, 2, 2, 5) < 0.35f ? 2 : 1} : Ink{};
  });
}

}  // namespace

std::vector<Arena> OpenArenas() {
  return {
      {"boss_bandit", "desert", Bandit, "scorpion", "brick",
       "cases bottle cases card hat cases spilled saddle cases cigar"},
      {"boss_prophet", "desert", Prophet, "wheel", "linen", "candle bones candle letter skull candle feather bones"},
      {"boss_tutor", "desert", Tutor, "coin", "bottle", "coins horseshoe cases coins bottle letter"},
      {"boss_bear", "forest", Bear, "claws", "hide", "bones ribs furtuft skull barkstrip bones fishbones paws"},
      {"boss_trapper", "forest", Trapper, "pelt", "moss", "antler furtuft rope bones feather antler twig ribs"},
      {"boss_colonel", "plantation", Colonel, "sabres", "slate",
       "letter cases drum shot whitefeather letter cases bottle"},
      {"boss_lady", "plantation", Lady, "rose", "linen",
       "petal rosehead petal fan petal ribbon spoon rosehead letter petal"},
      {"boss_rustler", "canyon", Rustler, "crown", "mustard",
       "rope horseshoe straw saddle rope dung hat straw horseshoe"},
      {"boss_bison", "canyon", Bison, "bisonskull", "saddle", "wool cowbones wool bead feather skull thorns wool ribs"},
      {"boss_madame", "bayou", Madame, "catfish", "wine",
       "fishbones candle bottle fishbones float feather skull oyster candle"},
      {"boss_gator", "bayou", Gator, "jaw", "moss", "bones ribs hat fishbones egg boots skull bones egg oyster"},
      {"boss_voss", "desert", Voss, "cross", "ink", "letter candle feather letter skull candle letter cases", 40, 32},
  };
}

}  // namespace Forge
