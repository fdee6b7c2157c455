// Bosses under the sky: sand, red rock, woods, swamp and lawn.
#include <algorithm>
#include <cmath>
#include <numbers>

#include "forge/places/Stage.h"
#include "forge/places/Tile.h"

namespace Forge {

namespace {

constexpr float Pi = std::numbers::pi_v<float>;

// The scorpion that he is called after, cleared of stones in the sand as the old people did it.
void Bandit(Stage& stage) {
  const Colours c("desert");
  std::vector<Limb> body;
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

  stage.Lay(0.6f, [&](Vec2 p) {
    const float d = Limbs(body, p);
    if (d < -4) return Ink{c.ground, Gone(p, 0.3f) ? 2 : 3};
    if (d < 6) {
      const int step = Hand(p, 8);
      return step < 0 ? Ink{c.ground, 0} : Ink{c.stone, step};
    }
    return d < 9 ? Ink{c.ground, 1} : Ink{};
  });
}

// A wheel of stones, twelve spokes for twelve months without rain.
void Prophet(Stage& stage) {
  const Colours c("desert");
  stage.Lay(0.6f, [&](Vec2 p) {
    const float r = Length(p);
    const bool line = Near(r, 200, 9) || Near(r, 66, 8) || (r > 92 && r < 172 && Spoke(p, 12, 0) < 7);
    const int step = line && !Gone(p, 0.28f) ? Hand(p, 8) : -1;
    return step < 0 ? Ink{} : Ink{c.stone, step};
  });
}

// A toll road runs through, and two bits are what he takes: two eighths of the coin.
void Tutor(Stage& stage) {
  const Colours c("desert");
  const std::vector<Vec2> road{{-430, 40}, {-240, 6}, {0, 0}, {240, -6}, {430, -40}};
  const Track ruts(stage, road, 60);
  stage.Lay(0.5f, [&](Vec2 p) {
    const Track::Place at = ruts.At(p);
    const float side = std::abs(at.aside) - 34 + 3 * Noise(at.along / 40, 0, 3);
    if (Near(side, 0, 5)) return Ink{c.shadow, side < -2 ? 2 : 3};
    return Near(side, 7, 2) ? Ink{c.ground, 3} : Ink{};
  });
  stage.Lay(0.6f, [&](Vec2 p) {
    const float r = Length(p), a = Angle(p);
    if (r > 170 || Gone(p, 0.3f)) return Ink{};
    const bool bit = a > -Pi / 2 && a < 0;  // two of eight
    if (r > 158) return Ink{c.stone, r > 167 ? 0 : r > 161 ? 2 : 1};
    if (r > 142) return Spoke(p, 48, 0) < 4 ? Ink{c.stone, 1} : Ink{};
    if (Spoke(p, 8, 0) < 3 && r > 16) return Ink{c.stone, 0};
    return r < 136 ? Ink{c.stone, bit ? 2 : 4} : Ink{};
  });
}

// Whoever fights a bear here has seen what he does to trees.
void Bear(Stage& stage) {
  const Colours c("forest");
  stage.Lay(0.6f, [&](Vec2 p) {  // trodden bare
    const float bare = std::abs(Length(p) - 196) / 42 + Noise((p.x + 4096) / 11, (p.y + 4096) / 11, 4);
    return bare < 0.86f ? Ink{c.wall, Scatter(int(p.x + 999), int(p.y + 999) / 2, 4) < 0.25f ? 2 : 3} : Ink{};
  });
  std::vector<std::vector<Limb>> cuts;
  for (int i = 0; i < 4; i++) {
    const float x = 46 * float(i) - 70, shift = i == 0 || i == 3 ? 22.f : 0.f;
    std::vector<Limb>& cut = cuts.emplace_back();
    Vec2 last;
    for (int k = 0; k <= 12; k++) {
      const float t = float(k) / 12, wide = 11 * std::sin(Pi * std::pow(t, 0.7f));
      const Vec2 next = Turned({x + 26 * t * t, -120 + shift + 240 * t}, 0.5f);
      if (k) cut.push_back({last, next, cut.empty() ? 0 : cut.back().narrow, wide});
      last = next;
    }
  }
  stage.Lay(0.7f, [&](Vec2 p) {
    float d = 1e6f, lit = 1e6f;
    for (const std::vector<Limb>& cut : cuts)
      d = std::min(d, Limbs(cut, p)), lit = std::min(lit, Limbs(cut, p - Vec2{3, 3}));
    if (d < 0) return Ink{c.wall, d < -4 ? 0 : 1};
    return lit < 1 ? Ink{c.wall, 3} : d < 3 ? Ink{c.wall, 2} : Ink{};
  });
}

// Hides stretched in a ring, each with its pegs.
void Trapper(Stage& stage) {
  const Colours c("forest");
  const int furs[] = {Ramp("saddle"), Ramp("ash"), Ramp("hide"), Ramp("chestnut")}, rope = Ramp("sack");
  const std::vector<Limb> hide{{{0, -24}, {0, 26}, 21, 25},    {{0, -30}, {0, -50}, 13, 8},
                               {{-14, -22}, {-36, -38}, 9, 5}, {{14, -22}, {36, -38}, 9, 5},
                               {{-16, 28}, {-36, 48}, 10, 5},  {{16, 28}, {36, 48}, 10, 5},
                               {{0, 44}, {0, 70}, 5, 3}};
  constexpr int n = 10;
  const auto local = [](Vec2 p, int& which) {
    const float part = 2 * Pi / n, a = Angle(p) + Pi / 2;
    which = (int(std::round(a / part)) + n) % n;
    return Turned(p, -float(which) * part) + Vec2{0, 196};
  };
  stage.Lay(0.62f, [&](Vec2 p) {
    int i = 0;
    const Vec2 q = local(p, i);
    const float scale = i % 2 ? 0.78f : 0.95f, d = Limbs(hide, q / scale) * scale;
    const int fur = furs[i % 4];
    if (d < 0) {
      if (d > -2) return Ink{fur, 1};
      if (std::abs(q.x) < 3 && q.y > -30) return Ink{fur, 1};
      return Ink{fur, d > -5 ? 4 : Scatter(int(p.x + 999) / 2, int(p.y + 999), 3) < 0.2f ? 2 : 3};
    }
    return d < 2 ? Ink{c.shadow, 2} : Ink{};
  });
  // Within them the rope of a snare, drawn tight.
  const float tail = 0.4f;
  stage.Lay(0.6f, [&](Vec2 p) {
    const float r = Length(p), off = Turned(p, -tail).y - 84;
    const bool loop = Near(r, 84, 5), end = Near(off, 0, 5) && Turned(p, -tail).x > 0 && r < 150;
    if (!loop && !end) return Ink{};
    const float along = loop ? Angle(p) * 84 : Turned(p, -tail).x, side = loop ? r - 84 : off;
    const float twist = std::fmod(along + side * 1.2f + 4000, 12.f);
    return Ink{rope, Near(side, 0, 3.8f) ? twist < 3 ? 1 : 3 : 0};
  });
}

// Gravel walks around a lawn that nobody may tread.
void Colonel(Stage& stage) {
  const Colours c("plantation");
  const int sand = Ramp("desert.ground");
  stage.Lay(0.6f, [&](Vec2 p) {
    const float r = Length(p), cross = Spoke(p, 4, Pi / 4);
    const float walk = std::min({std::abs(r - 196) - 20, r - 62, r < 196 ? cross - 17 : 99});
    if (walk < 0) return Ink{sand, Scatter(int(p.x + 999) / 2, int(p.y + 999) / 2, 6) < 0.2f ? 0 : walk > -3 ? 0 : 1};
    return walk < 5 ? Ink{c.plant, int(Angle(p) * 40 + r / 5) % 3 ? 2 : 3} : Ink{};
  });
  const std::vector<Vec2> star = Star(8, 22, 48);
  stage.Lay(0.7f, [&](Vec2 p) {
    const float d = Polygon(star, p);
    return d < -2  ? Ink{c.plant, Scatter(int(p.x + 999) / 3, int(p.y + 999) / 3, 2) < 0.3f ? 3 : 2}
           : d < 2 ? Ink{c.stone, 3}
                   : Ink{};
  });
}

// Her roses, in beds as on the paper of her own drawing-room; tea is taken on the tiles between them.
void Lady(Stage& stage) {
  const Colours c("plantation");
  const auto bed = [](Vec2 p) {  // four leaves and four drops around the middle
    float least = 1e6f;
    for (int i = 0; i < 4; i++) {
      const Vec2 q = Turned(p, -Pi / 4 - float(i) * Pi / 2);
      const float x = q.x - 178, y = std::abs(q.y);
      least = std::min(least, Length({x, y + 92}) - 126);
      const Vec2 s = Turned(p, -float(i) * Pi / 2);
      least = std::min(least, Length({(s.x - 176) / 1.7f, s.y}) - 22);
    }
    return least;
  };
  stage.Lay(0.66f, [&](Vec2 p) {
    const float d = bed(p);
    if (Near(d, -3, 5))
      return Ink{c.plant, Scatter(int(p.x + 999) / 2, int(p.y + 999) / 2, 2) < 0.3f ? 3 : d < -5 ? 1 : 2};
    if (d > 0) return Ink{};
    const int i = int(p.x + 1040) / 16, j = int(p.y + 1040) / 16;
    const Vec2 at{float(i) * 16 + 8 - 1040 + 6 * Scatter(i, j, 1) - 3,
                  float(j) * 16 + 8 - 1040 + 6 * Scatter(i, j, 2) - 3};
    const float rose = Length(p - at), turn = std::fmod(rose * 1.2f + Angle(p - at) + 7, 3.f);
    if (rose < 5 && d < -12) return Ink{c.accent, turn < 1 ? 2 : Scatter(i, j, 5) < 0.4f ? 4 : 3};
    return rose < 7 ? Ink{c.plant, 3} : Ink{c.plant, 2};
  });
  stage.Lay(0.5f, [&](Vec2 p) {
    const float r = Length(p);
    if (r > 76) return Ink{};
    if (r > 69) return Ink{c.stone, r > 73 ? 1 : 3};
    const Vec2 q = Turned(p, Pi / 4) + Vec2{999, 999};
    const bool joint = std::fmod(q.x, 18.f) < 1 || std::fmod(q.y, 18.f) < 1;
    return Ink{c.stone, joint ? 1 : (int(q.x / 18) + int(q.y / 18)) % 2 ? 2 : 4};
  });
}

// Brands over brands: his own crown lies over those of every herd that he took.
void Rustler(Stage& stage) {
  const Colours c("canyon");
  stage.Lay(0.5f, [&](Vec2 p) {  // trampled by what was driven round
    const float r = Length({p.x, p.y * 1.1f}), ring = std::abs(r - 216) / 52;
    const float loose = Noise((p.x + 4096) / 14, (p.y + 4096) / 14, 4);
    if (ring + loose * 0.7f > 1) return Ink{};
    const int i = int(p.x + 1040) / 13, j = int(p.y + 1040) / 13;
    const Vec2 at{float(i) * 13 + 6.5f - 1040, float(j) * 13 + 6.5f - 1040};
    const Vec2 q = Turned(p - at, -Angle(at) + 0.5f * (Scatter(i, j, 7) - 0.5f));
    const bool hoof = Scatter(i, j, 8) < 0.6f && Near(Length(q), 3.6f, 1.2f) && (q.y > -1.8f || std::abs(q.x) > 2.6f);
    return Ink{c.ground, hoof ? 0 : 1};
  });
  const std::vector<Vec2> crown{{-70, 20}, {-84, -62}, {-42, -18}, {0, -84}, {42, -18}, {84, -62}, {70, 20}};
  stage.Lay(0.62f, [&](Vec2 p) {
    const float d = std::min({std::abs(Polygon(crown, p)) - 8, Limbs({{{-70, 48}, {70, 48}, 8, 8}}, p),
                              p.y > -20 ? std::abs(Length({p.x, p.y + 46}) - 150) - 8 : 99.f,
                              Limbs({{{-148, -20}, {-148, -26}, 12, 12}, {{148, -20}, {148, -26}, 12, 12}}, p)});
    if (Gone(p, 0.22f) || d > 3) return Ink{};
    return d > 0 ? Ink{c.wall, 2} : Ink{c.shadow, d > -3 ? 2 : 3};
  });
}

// The old people have known him: a herd that runs out of the spiral of the year.
void Bison(Stage& stage) {
  const Colours c("canyon");
  const std::vector<Limb> beast{{{-14, -6}, {10, 0}, 17, 11}, {{-26, 2}, {-34, 8}, 10, 7},
                                {{10, 0}, {22, 2}, 10, 8},    {{-16, 8}, {-20, 27}, 4, 2},
                                {{-8, 8}, {-6, 27}, 4, 2},    {{16, 8}, {14, 27}, 4, 2},
                                {{22, 6}, {27, 26}, 4, 2},    {{28, -2}, {36, 8}, 2, 1},
                                {{-34, -2}, {-42, -8}, 3, 1}, {{-42, -8}, {-40, -14}, 1.5f, 1}};
  constexpr int n = 9;
  stage.Lay(0.62f, [&](Vec2 p) {
    if (Gone(p, 0.28f)) return Ink{};
    const float r = Length(p), a = Angle(p), turn = std::fmod(r - a * 30 / Pi + 480, 60.f);
    if (r < 124) return turn < 11 ? Ink{c.stone, turn < 2 ? 1 : turn > 9 ? 3 : 2} : Ink{};
    const float part = 2 * Pi / n, way = a + Pi / 2;
    const Vec2 q = Turned(p, -std::round(way / part) * part) + Vec2{0, 188};
    const float d = Limbs(beast, q);
    if (d < 0) return Ink{c.stone, d > -1.5f ? 1 : 3};
    return Near(r, 246, 3.5f) || Near(r, 236, 1.5f) ? Ink{c.stone, 2} : Ink{};
  });
}

// Two catfish in chalk, and a rope of knots around them that nothing gets out of.
void Madame(Stage& stage) {
  const int bone = Ramp("bone");
  const std::vector<Limb> fish{
      {{-92, -36}, {-56, -74}, 30, 36}, {{-56, -74}, {0, -96}, 36, 33}, {{0, -96}, {56, -84}, 33, 24},
      {{56, -84}, {98, -48}, 24, 14},   {{98, -48}, {116, -6}, 14, 8},  {{116, -6}, {140, 26}, 8, 13},
      {{116, -6}, {104, 36}, 8, 11},    {{0, -120}, {26, -146}, 14, 5}, {{-30, -50}, {-14, -28}, 12, 4}};
  std::vector<Track> feelers;
  for (const float side : {1.f, -1.f}) {
    for (const std::vector<Vec2>& way : {std::vector<Vec2>{{-112, -20}, {-134, 6}, {-132, 40}, {-112, 62}},
                                         {{-106, -12}, {-110, 14}, {-94, 34}, {-72, 30}},
                                         {{-120, -36}, {-146, -30}, {-164, -4}, {-160, 26}}}) {
      std::vector<Vec2> turned;
      for (const Vec2 p : way) turned.push_back(p * side);
      feelers.emplace_back(stage, turned, 4.f);
    }
  }
  stage.Lay(0.6f, [&](Vec2 p) {
    const float r = Length(p), a = Angle(p);
    if (Gone(p, 0.26f)) return Ink{};
    const float wave = 8 * std::sin(a * 16);
    if (Near(r, 212 + wave, 2.4f) || Near(r, 212 - wave, 2.4f) || Near(r, 232, 1.5f) || Near(r, 192, 1.5f))
      return Ink{bone, 2};
    for (const Track& feeler : feelers) {
      if (feeler.At(p).Near(1.8f)) return Ink{bone, 2};
    }
    for (const Vec2 q : {p, -p}) {
      const float d = Limbs(fish, q);
      if (d > 2) continue;
      if (d > -2) return Ink{bone, 3};
      const float eye = Length(q - Vec2{-92, -50});
      if (eye < 7) return eye > 4 || eye < 2 ? Ink{bone, 3} : Ink{};
      const float gill = Length(q - Vec2{-100, -34});
      if (Near(gill, 52, 1.6f) && d < -6) return Ink{bone, 2};
      const bool scale = std::fmod(q.x + q.y + 4000, 14.f) < 2 && std::fmod(q.x - q.y + 4000, 14.f) < 7;
      return gill > 58 && scale && d < -6 ? Ink{bone, 2} : Ink{};
    }
    return Ink{};
  });
}

// His nest: reeds pressed flat where he turns round before he sleeps, and the furrow of his tail.
void Gator(Stage& stage) {
  const Colours c("bayou");
  const Track drag(
      stage, {{-420, 150}, {-300, 90}, {-190, 140}, {-90, 70}, {0, 0}, {90, -70}, {190, -130}, {300, -90}, {420, -150}},
      60);
  stage.Lay(0.5f, [&](Vec2 p) {
    const Track::Place at = drag.At(p);
    if (Length(p) < 150 || !at.Near(50)) return Ink{};
    if (at.Near(9)) return Ink{c.wall, at.aside < -5 ? 3 : 4};
    const float step = std::fmod(at.along, 46.f), side = std::abs(at.aside) - 30;
    const Vec2 foot{step - (at.aside < 0 ? 12.f : 34.f), side};
    const bool toe = Length(foot) < 6 || (Length(foot) < 13 && foot.x > 0 && Spoke(foot, 12, 0) < 1.6f);
    return toe ? Ink{c.wall, 3} : Ink{};
  });
  stage.Lay(0.6f, [&](Vec2 p) {
    const float r = Length({p.x, p.y * 1.15f}), a = Angle(p);
    const float rim = 158 + 26 * Noise(a * 9 + 60, r / 40, 6);
    if (r > rim) return Ink{};
    const float lay = a * 34 + r * 0.9f + 14 * Noise(r / 16, a * 3 + 9, 4), reed = std::fmod(lay + 4000, 5.f);
    const int id = int((lay + 4000) / 5);
    const float end = Noise(r / 24, float(id) * 3.7f, 8);
    if (end < 0.34f) return Ink{c.ground, 0};
    return Ink{c.plant, reed < 1 ? 1 : Scatter(id, int(r / 22), 9) < 0.5f ? 3 : 2};
  });
}

// Every man buried on the trails worked for him. Their nine signs lie around his cross.
void Voss(Stage& stage) {
  const Colours c("desert");
  const int ash = Ramp("bone");
  const auto sign = [](int i, Vec2 p) {
    const float r = Length(p);
    switch (i) {
      case 0:
        return std::min(std::abs(r - 24) - 3, r > 9 ? Spoke(p, 6, 0) - 2.5f : 99);  // wheel
      case 1:
        return Polygon(Star(5, 11, 28), p);  // star
      case 2:
        return r < 30 ? std::abs(std::remainder(p.x + p.y * 0.3f, 14.f)) - 3 : 99;  // claws
      case 3:
        return std::min(Length({p.x, p.y}) - 7, std::abs(r - 18 - 7 * std::cos(5 * Angle(p))) - 3);  // rose
      case 4:
        return std::min(std::abs(std::abs(p.y) - 9) - 3,
                        std::abs(std::remainder(p.x, 12.f)) - 2.5f + (std::abs(p.y) > 19 ? 99.f : 0.f)) +
               (std::abs(p.x) > 28 ? 99.f : 0.f);  // rails
      case 5:
        return Limbs({{{-16, 24}, {14, -14}, 3, 3}, {{-8, -22}, {14, -14}, 2, 5}, {{14, -14}, {24, 10}, 5, 2}},
                     p);  // pick
      case 6:
        return r < 28 ? std::abs(std::remainder(r - Angle(p) * 6.5f / Pi, 13.f)) - 3 : 99;  // spiral
      case 7:
        return std::min(std::abs(Length({p.x / 1.6f, p.y}) - 13) - 2,
                        Limbs({{{18, 0}, {30, -12}, 3, 2}, {{18, 0}, {30, 12}, 3, 2}}, p));  // fish
      default:
        return Limbs({{{-22, 22}, {22, -22}, 3, 2},
                      {{22, 22}, {-22, -22}, 3, 2},
                      {{-20, 8}, {-8, 20}, 3, 3},
                      {{20, 8}, {8, 20}, 3, 3}},
                     p);  // sabres
    }
  };
  stage.Lay(0.55f, [&](Vec2 p) {
    if (Gone(p, 0.28f)) return Ink{};
    const float r = Length(p), part = 2 * Pi / 9;
    if (Near(r, 282, 4) || Near(r, 270, 1.5f) || Near(r, 158, 3)) return Ink{ash, 2};
    const int i = (int(std::round((Angle(p) + Pi / 2) / part)) + 9) % 9;
    const Vec2 q = p - Turned({0, -214}, float(i) * part);
    if (Near(Length(q), 44, 2)) return Ink{ash, 2};
    if (Length(q) < 42 && sign(i, q) < 0) return Ink{ash, 3};
    const float cross = Limbs({{{0, -128}, {0, 128}, 9, 9}, {{-74, -46}, {74, -46}, 9, 9}}, p);
    if (cross < 0 && r < 150) return Ink{ash, cross > -2 ? 2 : 3};
    return Near(cross, 12, 1.6f) && r < 150 ? Ink{ash, 2} : Ink{};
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
