// The arenas of the built-up places: saloon town, rail yards, mine and fort.
#include <algorithm>
#include <cmath>

#include "forge/places/ArenaFloor.h"
#include "forge/places/Tile.h"

namespace Forge {

namespace {

// A sheriff's star as an inlay in the floorboards.
void Marshal(ArenaFloor& floor) {
  const PlaceRamps c("town");
  const int brass = Ramp("brass");
  const std::vector<Vec2> star = Star(5, 76, 186);
  floor.Paint(0.6f, [&](Vec2 p) {
    const float r = Length(p), s = DistanceToPolygon(star, p);
    float ball = 1e6f;
    for (int i = 0; i < 5; i++) ball = std::min(ball, Length(p - Rotated({0, -192}, float(i) * 2 * Pi / 5)) - 15);
    if (std::min(s, ball) > 0 && std::min(s, ball) < 4) return Ink{c.stone, 1};
    if (ball < 0) return Ink{brass, ball > -4 ? 3 : 2};
    if (s < 0) {
      if (Near(r, 52, 3)) return Ink{c.stone, 1};
      if (r < 49) return Near(r, 40, 2) ? Ink{brass, 2} : Ink{c.stone, 3};
      const float facet = Repeat(Angle(p) + Pi / 2, 2 * Pi / 5);
      return s > -5 ? Ink{brass, s > -2 ? 3 : 2} : Ink{c.stone, facet < Pi / 5 ? 3 : 2};
    }
    if (Near(r, 238, 8)) return Ink{c.stone, Near(r, 238, 5) ? 2 : 1};
    return Near(r, 222, 1.5f) ? Ink{brass, 1} : Ink{};
  });
  const std::vector<Vec2> small = Star(5, 18, 43);
  floor.Paint(0.5f, [&](Vec2 p) {
    const Vec2 q = InNearestCorner(p, {330, 228});
    const float s = DistanceToPolygon(small, {p.x < 0 ? -q.x : q.x, p.y < 0 ? -q.y : q.y});
    return s < 0 ? Ink{c.stone, s > -3 ? 2 : 3} : Ink{};
  });
  floor.Weather();
}

// A floor painted like a card table, with aces and eights on it, the dead man's hand.
void Dentist(ArenaFloor& floor) {
  const int baize = Ramp("baize"), wood = Ramp("stain"), brass = Ramp("brass"), paper = Ramp("bone"),
            ink = Ramp("coal"), back = Ramp("wine");
  const auto table = [](Vec2 p) {  // long, with round ends
    return Length({std::max(0.f, std::abs(p.x) - 96), p.y}) - 190;
  };
  floor.Paint(0.5f, [&](Vec2 p) {
    const float d = table(p);
    if (d > 0 || Near(d, -15, 3)) return Ink{};
    if (d > -12) return Ink{back, 2};
    return Near(d, -34, 1.5f) ? Ink{brass, 2} : Ink{baize, 2};
  });
  const auto club = [](Vec2 p) {
    return std::min({Length(p - Vec2{0, -6}) - 6, Length(p - Vec2{-7, 3}) - 6, Length(p - Vec2{7, 3}) - 6,
                     DistanceToLines({{{0, 0}, {0, 13}, 1, 3.5f}}, p)});
  };
  const auto spade = [](Vec2 p) {
    return std::min({DistanceToPolygon({{0, -14}, {11, 1}, {-11, 1}}, p), Length(p - Vec2{-6, 3}) - 6,
                     Length(p - Vec2{6, 3}) - 6, DistanceToLines({{{0, 3}, {0, 14}, 1, 3.5f}}, p)});
  };
  const auto letter = [](bool ace, Vec2 p) {
    if (ace)
      return DistanceToLines(
          {{{-3.5f, 5}, {0, -5}, 0.9f, 0.9f}, {{0, -5}, {3.5f, 5}, 0.9f, 0.9f}, {{-2, 2}, {2, 2}, 0.7f, 0.7f}}, p);
    return std::min(std::abs(Length(p - Vec2{0, -2.7f}) - 2.4f), std::abs(Length(p - Vec2{0, 2.8f}) - 2.8f)) - 0.9f;
  };
  floor.Paint(0.45f, [&](Vec2 p) {  // the four suits, burnt into the boards
    const Vec2 far = InNearestCorner(p, {324, 204}), q = Vec2{far.x, p.y < 0 ? -far.y : far.y} / 2;
    const float top = std::min(Length(q - Vec2{-6, -4}) - 7, Length(q - Vec2{6, -4}) - 7);
    const float heart = std::min(top, DistanceToPolygon({{-12, 0}, {12, 0}, {0, 15}}, q));
    const float suit = p.y < 0   ? (p.x < 0 ? spade(q) : heart)
                       : p.x < 0 ? std::abs(q.x) * 1.3f + std::abs(q.y) - 16
                                 : club(q);
    return suit < 0 ? Ink{wood, suit > -1.2f ? 1 : 2} : Ink{};
  });
  const auto card = [&](int i, Vec2 p) {
    const float turn = 0.3f * float(i - 2);
    const bool ace = i < 2, black = i % 2;
    const Vec2 q = Rotated(p - Rotated({0, -178}, turn) - Vec2{0, 166}, -turn),
               far{std::abs(q.x) - 33, std::abs(q.y) - 49};
    const float d = std::max(far.x, far.y);
    if (d > 2) return Ink{};
    if (d > 0 || (far.x > -3 && far.y > -3 && far.x + far.y > -3)) return Ink{baize, 0};
    if (i == 4) {  // face down
      return Ink{back, d > -5 ? 4 : Repeat(q.x + q.y, 10) < 2 || Repeat(q.x - q.y, 10) < 2 ? 3 : 2};
    }
    const Vec2 corner = q.y < 0 ? q + Vec2{25, 39} : -q + Vec2{25, 39};
    if (letter(ace, corner) < 0) return Ink{ink, 1};
    float pip = 1e6f;
    if (ace) {
      pip = (black ? club(q / 1.5f) : spade(q / 1.5f));
    } else {
      for (int k = 0; k < 8; k++) {
        const Vec2 s = (q - Vec2{k % 2 ? 11.f : -11.f, float(k / 2) * 21 - 31.5f}) / 0.56f;
        pip = std::min(pip, black ? club(s) : spade(s));
      }
    }
    return pip < 0 ? Ink{ink, 1} : Ink{paper, d > -2 ? 1 : 3};
  };
  floor.Paint(0.5f, [&](Vec2 p) {  // overlapping cards
    Ink top;
    for (int i = 4; i >= 0 && !top.Opaque(); i--) top = card(i, p);
    return top;
  });
  floor.Weather();
}

// A railway turntable.
void Baron(ArenaFloor& floor) {
  const PlaceRamps c("city");
  const int steel = Ramp("steel"), board = Ramp("board");
  constexpr float turn = -0.42f;
  const auto track = [&](Vec2 q) {  // along x
    const float side = std::abs(q.y), sleeper = Repeat(q.x, 16);
    if (Near(side, 19, 3.2f)) return Ink{steel, side < 18 ? 4 : side < 20.5f ? 3 : 1};
    return side < 34 && sleeper < 9 ? Ink{board, sleeper < 1.5f ? 3 : sleeper > 7.5f ? 0 : 1} : Ink{};
  };
  floor.Paint(0.45f, [&](Vec2 p) {  // to the sheds
    const float r = Length(p), part = Pi / 4, way = std::round((Angle(p) - turn) / part) * part + turn;
    return r > 236 && r < 380 ? track(Rotated(p, -way)) : Ink{};
  });
  const auto rim = [&](Vec2 p) {  // stone, and the rail that the bridge turns on
    const float r = Length(p);
    if (r > 236 || r < 192) return Ink{};
    if (r > 222) return Ink{c.stone, r > 234 || DistanceToSpoke(p, 60, 0) < 1.4f ? 1 : 4};
    if (Near(r, 206, 3)) return Ink{steel, r > 206 ? 2 : 4};
    return DistanceToSpoke(p, 72, 0) < 5 ? Ink{board, 1} : Ink{c.ground, 1};
  };
  floor.Paint(0.76f, [&](Vec2 p) {
    const Vec2 q = Rotated(p, -turn);
    const float r = Length(p), side = std::abs(q.y);
    if (r > 236) return Ink{};
    if (side < 46 && r < 198) {  // the bridge
      if (side > 40) return Ink{steel, side > 44 ? 1 : 4};
      const Ink rail = track(q);
      return rail.Opaque() && rail.ramp == steel ? rail : Ink{board, Repeat(q.x, 16) < 1.6f ? 1 : 3};
    }
    if (r >= 192) return rim(p);
    return Ink{c.ground, Near(r, 62, 3) || Near(r, 190, 2) ? 0 : BlockNoise(p, 3, 1, 4) < 0.1f ? 2 : 1};
  });
  floor.Paint(0.45f, rim);
  floor.Weather();
}

// A paved square with a police badge in its middle.
void Chief(ArenaFloor& floor) {
  const PlaceRamps c("city");
  const int brass = Ramp("mustard");
  const std::vector<Vec2> star = Star(7, 66, 122);
  const auto inlaid = [&](Vec2 p) {
    const float r = Length(p), s = DistanceToPolygon(star, p);
    if (r < 128) {
      if (Near(r, 38, 3) || Near(s, 0, 2.5f)) return Ink{c.stone, 1};
      if (r < 35) return Ink{c.stone, 3};
      if (s < 0) return Repeat(Angle(p) + Pi / 2, 2 * Pi / 7) < Pi / 7 ? Ink{brass, 3} : Ink{brass, 2};
      return Ink{c.ground, 1};
    }
    if (r < 146) return Ink{c.stone, DistanceToSpoke(p, 36, 0) < 1.2f || r < 130 || r > 144 ? 1 : 4};
    if (r < 216) {
      const int ring = int((r - 146) / 14);
      const bool joint = Repeat(r - 146, 14) < 1.6f || DistanceToSpoke(p, 44 + 4 * ring, ring % 2 ? 0.07f : 0) < 1;
      return joint ? Ink{c.stone, 2} : Ink{c.ground, ring % 2 ? 3 : 2};
    }
    if (r < 230) return Ink{c.stone, DistanceToSpoke(p, 48, 0) < 1.2f || r > 228 ? 1 : 4};
    const float across = std::min(std::abs(p.x), std::abs(p.y)), along = std::max(std::abs(p.x), std::abs(p.y));
    const bool bar = across < 76 && Repeat(across + 8, 32) < 16 && along > 240 && along < 296;
    return bar ? Ink{c.stone, 4} : Ink{};
  };
  std::vector<TaperedLine> cracks;  // cracks in the paving
  for (int i = 0; i < 5; i++)
    AddCrack(cracks, Rotated({18 + 60 * Hash(i, 1, 7), 0}, 1.3f * float(i)), 1.3f * float(i) + 0.5f, 150, 2.4f, i + 3);
  floor.Paint(0.6f, [&](Vec2 p) {
    Ink ink = inlaid(p);
    if (!ink.Opaque()) return Ink{};
    if (DistanceToLines(cracks, p) < 0) return Ink{c.ground, 0};
    const Slab slab = SlabAt(p, 27, 12);  // irregular paving stones
    const float own = Hash(slab.id, 2, 5);
    if (slab.border < 1.3f || own < 0.22f || BlockNoise(p, 3, 2, 6) < 0.07f) ink.step = std::max(0, ink.step - 1);
    return ink;
  });
  floor.Paint(0.5f, [&](Vec2 p) {  // a small round pattern under each lamp
    const Vec2 q = InNearestCorner(p, {318, 206});
    const float r = Length(q);
    if (r > 54) return Ink{};
    if (r > 47) return Ink{c.stone, r > 52 || DistanceToSpoke(q, 20, 0) < 1 ? 1 : 4};
    return Ink{c.stone, Repeat(r, 12) < 1.4f || DistanceToSpoke(q, r < 24 ? 9 : 18, r < 12 ? 0.3f : 0) < 0.9f ? 2 : 3};
  });
  floor.Weather();
}

// Rock that is cracked from the middle to the walls, with ore in the cracks.
void Miner(ArenaFloor& floor) {
  const PlaceRamps c("mine");
  const int ore = Ramp("brass");
  std::vector<TaperedLine> cracks;
  constexpr int n = 11;
  for (int i = 0; i < n; i++) {
    const float way = (float(i) + 0.6f * Hash(i, 1, 3)) * 2 * Pi / n, far = 190 + 110 * Hash(i, 2, 3);
    const size_t before = cracks.size();
    AddCrack(cracks, Rotated({20, 0}, way), way, far, 8, i);
    const TaperedLine at = cracks[(before + cracks.size()) / 2];
    AddCrack(cracks, at.from, way + (i % 2 ? 0.7f : -0.7f), far * 0.45f, at.wide, i + 40);
  }
  for (int i = 0; i < 20; i++) {  // smaller cracks
    const Vec2 corner{i % 4 < 2 ? -314.f : 314.f, i % 2 ? -204.f : 204.f};
    AddCrack(cracks, corner, float(i / 4) * 1.26f + float(i), 46 + 20 * Hash(i, 3, 3), 4.5f, i + 80);
  }
  floor.Paint(0.62f, [&](Vec2 p) {
    const Vec2 torn = p + Vec2{9 * (CloudNoise(p, 9, 21) - 0.5f), 9 * (CloudNoise(p, 9, 22) - 0.5f)};
    const float d = DistanceToLines(cracks, torn) + 3 * (BlockNoise(p, 2, 2, 23) - 0.5f), r = Length(p);
    const int step = HandLaidStone(p, 5);
    if (r < 46 + 12 * Noise(Angle(p) * 3 + 20, 0, 6)) return Ink{c.wall, step < 0 ? 2 : 3 + (step > 1)};
    if (d > 0) return d < 2 && DistanceToLines(cracks, torn - Vec2{1.5f, 1.5f}) < d ? Ink{c.ground, 4} : Ink{};
    // Lumps of ore, most of them in the middle.
    const float vein = CloudNoise(p, 13, 7) + 0.3f * (BlockNoise(p, 2, 2, 9) - 0.5f) - 0.05f * d;
    if (vein < 0.66f) return Ink{c.wall, vein > 0.58f ? 1 : 2};
    return Ink{ore, vein < 0.74f ? 1 : BlockNoise(p, 2, 1, 2) < 0.2f ? 4 : BlockNoise(p, 2, 2, 3) < 0.4f ? 2 : 3};
  });
}

// Burnt ground with glowing cracks, and trails of powder to the kegs.
void Powder(ArenaFloor& floor) {
  const int soot = Ramp("coal"), ore = Ramp("brass"), ember = Ramp("fire"), rock = Ramp("mine.wall");
  floor.Paint(0.4f, [&](Vec2 p) {  // coal seams
    const float seam = std::abs(CloudNoise(p, 90, 12) - 0.5f) * 90 + 5 * CloudNoise(p, 8, 3);
    if (seam > 5 || CloudNoise(p, 40, 6) < 0.4f) return Ink{};
    return seam < 3 && BlockNoise(p, 2, 2, 7) < 0.4f ? Ink{ore, BlockNoise(p, 2, 2, 8) < 0.3f ? 4 : 3} : Ink{rock, 2};
  });
  // Scorch marks that point outwards.
  const auto blast = [&](Vec2 p, float size, int seed) {
    constexpr int tongues = 34;
    const float r = Length(p), turn = (Angle(p) + Pi) / (2 * Pi) * tongues;
    const int which = int(turn) % tongues;
    const float tip = 1 - std::abs(2 * (turn - std::floor(turn)) - 1), far = Hash(which, 1, seed);
    const float reach = size * (0.8f + 0.2f * CloudNoise(p, size / 5, seed) + far * far * tip);
    const float burnt = r / reach + 0.3f * (CloudNoise(p, 6, seed + 1) - 0.5f);
    return burnt > 1 ? Ink{} : Ink{soot, burnt > 0.86f ? 3 : burnt > 0.55f ? 2 : 1};
  };
  constexpr float size = 104;
  floor.Paint(0.5f, [&](Vec2 p) { return blast(p, size, 3); });
  floor.Paint(0.4f, [&](Vec2 p) {  // smaller scorch marks
    return blast(Rotated(p - Vec2{p.x < 0 ? -312.f : 312.f, p.y < 0 ? -208.f : 208.f}, p.x < 0 ? 1.f : 2.f), 30,
                 p.y < 0 ? 5 : 8);
  });
  std::vector<TaperedLine> cracks;
  constexpr int n = 9;
  for (int i = 0; i < n; i++) {
    const float way = (float(i) + 0.6f * Hash(i, 1, 3)) * 2 * Pi / n, far = size * (0.7f + 0.4f * Hash(i, 2, 3));
    AddCrack(cracks, Rotated({7, 0}, way), way, far, 2.4f, i);
    AddCrack(cracks, cracks.back().from, way + (i % 2 ? 0.9f : -0.9f), far / 3, 1.6f, i + n);
  }
  floor.Paint(0.6f, [&](Vec2 p) {
    const float d = DistanceToLines(cracks, p) + 3 * (CloudNoise(p, 5, 4) - 0.5f);
    const float heat = 1 - Length(p) / size + 0.7f * (CloudNoise(p, 12, 9) - 0.5f);
    if (d > 1.5f) return Ink{};
    if (d > -0.6f || heat < 0.3f) return Ink{soot, 0};
    return Ink{ember, d < -1.6f && heat > 0.6f ? 2 : heat > 0.5f ? 1 : 0};
  });
  std::vector<Path> trails;
  for (const Vec2 keg : {Vec2{0, -166}, {0, 166}, {-229, 0}, {229, 0}}) {
    const Vec2 aside = Rotated(keg, Pi / 2) * (34 / Length(keg)), on = keg * (1 / Length(keg));
    trails.emplace_back(
        floor, std::vector<Vec2>{on * 26, keg * 0.4f + aside, keg * 0.7f - aside, keg, on * 280 + aside * 2}, 8.f);
  }
  floor.Paint(0.6f, [&](Vec2 p) {
    for (const Path& trail : trails) {
      const float off = std::abs(trail.At(p).offset) / 5;
      if (off < 1 && BlockNoise(p, 2, 2, 5) > off * off) return Ink{soot, BlockNoise(p, 1, 1, 6) < 0.25f ? 3 : 1};
    }
    return Ink{};
  });
}

// A parade ground: the badge of the artillery in lime, a place for a cannon in each corner, and the track along which
// they are hauled.
void General(ArenaFloor& floor) {
  const int earth = Ramp("town.ground"), lime = Ramp("bone"), blue = Ramp("army"), edge = Ramp("bark");
  constexpr int n = 16;
  std::vector<Vec2> round;
  for (int i = 0; i <= n; i++) {
    const Vec2 on = Rotated({1, 0}, float(i) * 2 * Pi / n);
    round.push_back({on.x * 300, on.y * (236 + 8 * Hash(i % n, 1, 2))});
  }
  const Path way(floor, round, 22);
  floor.Paint(0.42f, [&](Vec2 p) {
    const Path::Position at = way.At(p);
    return at.Near(10) && HoofPrint(p) ? Ink{earth, 0} : CartRut(at, earth);
  });

  // A barrel seen from above, its muzzle up.
  const std::vector<TaperedLine> barrel{{{0, 92}, {0, -104}, 20, 12},
                                        {{0, -112}, {0, -120}, 15, 17},
                                        {{0, 112}, {0, 124}, 6, 6},
                                        {{0, 132}, {0, 133}, 10, 10},
                                        {{-27, 8}, {27, 8}, 6, 6}};
  const auto gun = [&](Vec2 p, float line) {
    const float d = DistanceToLines(barrel, p);
    if (d > line) return Ink{};
    if (d > 0) return Ink{edge, 1};
    const bool band = Near(p.y, 62, 2.4f) || Near(p.y, -22, 2.4f) || Near(p.y, -100, 2.4f) || Near(p.y, 104, 2.4f);
    return band ? Ink{edge, 2} : Ink{lime, 4};
  };
  const std::vector<Vec2> star = Star(5, 10, 25);
  const auto badge = [&](Vec2 p) {
    const float r = Length(p), cross = 0.95f;
    for (const float turn : {cross, -cross}) {
      const Ink ink = gun(Rotated(p, turn), 5);
      if (ink.Opaque()) return ink;
    }
    if (Near(r, 172, 4) || Near(r, 204, 4)) return Ink{lime, 4};
    if (Near(r, 188, 12)) return DistanceToSpoke(p, 24, 0) < 3 ? Ink{lime, 4} : Ink{blue, 3};
    float balls = DistanceToPolygon(star, p - Vec2{0, -100});
    for (const Vec2 at : {Vec2{0, 84}, {-15, 110}, {15, 110}}) balls = std::min(balls, Length(p - at) - 12);
    if (balls < 0) return Ink{lime, 4};
    const Vec2 post = InNearestCorner(p, {344, 236});
    // Square, because a ring marks where a cannon ball will land.
    if (Near(std::max(std::abs(post.x), std::abs(post.y)), 48, 4)) return Ink{lime, 4};
    return gun(Rotated(post, -2.1f) * 3, 6);
  };
  // The lime is worn by cannons and boots.
  const std::vector<Path> hauls{Path(floor, {{-330, 150}, {-120, 62}, {70, 20}, {330, -120}}, 22),
                                Path(floor, {{-250, -230}, {-90, -70}, {30, 70}, {90, 260}}, 22)};
  floor.Paint(0.55f, [&](Vec2 p) {
    for (const Path& haul : hauls) {
      const Path::Position at = haul.At(p);
      if (CartRut(at, earth).Opaque() && BlockNoise(p, 3, 2, 9) < 0.8f) return Ink{};
    }
    Ink ink = badge(p + Vec2{3 * (CloudNoise(p, 14, 3) - 0.5f), 3 * (CloudNoise(p, 14, 4) - 0.5f)});
    const float stroke = CloudNoise(Rotated(p, 0.5f) * 0.5f + Vec2{0, p.y}, 12, 7);
    if (ink.Opaque() && stroke < 0.42f) ink.step = std::max(0, ink.step - 1);
    return ink;
  });
  floor.Weather();
}

// A sergeant-major's stripes, and marks for the soldiers to stand on.
void Sergeant(ArenaFloor& floor) {
  const PlaceRamps c("fort");
  const std::vector<Vec2> star = Star(5, 13, 32);
  const int gold = Ramp("mustard"), blue = Ramp("army"), earth = Ramp("town.ground");
  floor.Paint(0.5f, [&](Vec2 p) {
    const float fall = p.y - std::abs(p.x) * 0.5f;
    float stripe = DistanceToPolygon(star, p - Vec2{0, -98});
    for (const float at : {20.f, 64.f, 108.f}) {
      stripe = std::min(stripe, std::max(std::abs(fall - at + 40) - 13, std::abs(p.x) - 144));
    }
    stripe = std::min(stripe, std::max(std::abs(Length({p.x, p.y + 46}) - 150) - 9, p.y + 106));
    return stripe < 0 ? Ink{gold, 3} : stripe < 6 ? Ink{blue, 3} : Ink{};
  });
  floor.Paint(0.5f, [&](Vec2 p) {
    const float x = std::abs(p.x) - 190;
    const int file = int(x / 38) + (p.x < 0 ? 50 : 0);
    const float y = p.y + 200 + 44 * Hash(file, 5, 6);  // the rows are not quite aligned
    if (x < 0 || x > 190 || y < 0 || y > 400) return Ink{};
    const int man = file + 9 * int(y / 50);
    if (Hash(man, 1, 6) < 0.36f || WornAway(p, 0.4f, man)) return Ink{};
    const Vec2 q = Rotated(
        {Repeat(x, 38) - 19 + 11 * (Hash(man, 2, 6) - 0.5f), Repeat(y, 50) - 25 + 22 * (Hash(man, 3, 6) - 0.5f)},
        0.9f * (Hash(man, 4, 6) - 0.5f));
    const Vec2 foot{std::abs(q.x) - 5 + q.y * 0.12f, q.y};
    const bool sole = Length({foot.x / 3.4f, (foot.y + 3) / 7}) < 1,
               heel = Length({foot.x / 2.8f, (foot.y - 8) / 3}) < 1;
    return sole || heel ? Ink{earth, 0} : Ink{};
  });
  // Fallen targets in the shape of men, because rings mark where an attack will land.
  const std::vector<TaperedLine> man{{{0, -19}, {0, -17}, 7, 7}, {{-9, 1}, {9, 1}, 8, 8}, {{0, 2}, {0, 40}, 13, 11}};
  floor.Paint(0.55f, [&](Vec2 p) {
    const Vec2 q = Rotated(p - Vec2{p.x < 0 ? -96.f : 96.f, -262}, p.x < 0 ? 0.5f : -1.1f);
    const int board = int((q.x + 24) / 12);
    const float broken = 34 - 12 * Hash(board, p.x < 0, 3) - 3 * BlockNoise(q, 2, 99, 4);
    if (std::abs(q.x) > 24 || q.y < -32 || q.y > broken) return Ink{};
    if (Repeat(q.x + 24, 12) < 1) return Ink{c.wall, 0};
    if (Length({Repeat(q.x + 4, 13) - 6, Repeat(q.y + 5 * float(board), 17) - 8}) < 1.6f) return Ink{c.wall, 0};
    return DistanceToLines(man, q) < 0 && !WornAway(p, 0.2f) ? Ink{c.stone, 3}
                                                             : Ink{c.wall, BlockNoise(q, 2, 9, 5) < 0.3f ? 1 : 2};
  });
  floor.Weather();
}

}  // namespace

std::vector<Arena> BuiltArenas() {
  return {
      {"boss_marshal", "town", Marshal, "star", "slate", "poster letter cases poster cigar poster cases bottle"},
      {"boss_dentist", "town", Dentist, "spade", "bone", "card tooth chip card coins bottle card tooth cigar chip"},
      {"boss_baron", "city", Baron, "engine", "wine", "banknote coins ticket coallumps banknote letter spike banknote"},
      {"boss_chief", "city", Chief, "shield", "army", "letter paper button poster cigar paper bottle ticket"},
      {"boss_miner", "mine", Miner, "picks", "rust", "chips coins pan chips candle chips nail coins spilled"},
      {"boss_powder", "mine", Powder, "keg", "ash", "fuses chips fuse fuses candle chips shot fuse"},
      {"boss_general", "fort", General, "fort", "army", "letter shot order drum shot letter cases order"},
      {"boss_sergeant", "fort", Sergeant, "stripes", "army", "boots button cases boots biscuit glove cases boots"},
  };
}

}  // namespace Forge
