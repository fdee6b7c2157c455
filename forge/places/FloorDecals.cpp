// Large decals for big floors: traces of camps, carts, dances and the like. Flat and faint, so that they do not disturb
// a fight.
#include <algorithm>
#include <cmath>

#include "forge/Jobs.h"
#include "forge/places/ArenaFloor.h"
#include "forge/places/Tile.h"

namespace Forge {

namespace {

using Painter = std::function<void(ArenaFloor&)>;

// Added to coordinates, which count from the middle: int() rounds towards 0, which would leave a visible line there.
constexpr int PatternOffset = 4096;

float SoftNoise(Vec2 p, float size, int seed) {
  return Noise((p.x + PatternOffset) / size, (p.y + PatternOffset) / size, seed);
}

// The signed distance to a circle with a ragged edge.
float RaggedCircle(const ArenaFloor& floor, Vec2 p, int seed) {
  const Vec2 half = floor.Half();
  return std::hypot(p.x / half.x, p.y / half.y) + 0.5f * (SoftNoise(p, 18, seed) - 0.5f) - 0.76f;
}

// A cold fire in a ring of stones.
Painter Fire(const char* stones) {
  return [=](ArenaFloor& floor) {
    const int stone = Ramp(stones), ash = Ramp("stone"), wood = Ramp("bark");
    floor.Tint({wood, 1}, [](Vec2 p) { return 0.35f * std::clamp(1.4f - Length(p) / 22, 0.f, 1.f); });
    floor.Paint(0.8f, [&](Vec2 p) {
      const float r = Length(p), turn = Angle(p) + Pi;
      const int n = 11, i = int(turn / (2 * Pi) * n) % n;
      const float a = (float(i) + 0.5f) / n * 2 * Pi - Pi, size = 2.8f + 2.8f * Hash(i, 1, 4);
      const Vec2 off = p - Vec2{std::cos(a), std::sin(a)} * (15 + 4 * Hash(i, 3, 4));
      if (Length(off) < size && Hash(i, 2, 4) > 0.12f) {
        return Ink{stone, Length(off) > size - 1.2f && off.x + off.y > 0 ? 0 : off.x + off.y < -2 ? 3 : 2};
      }
      for (const TaperedLine& stick : {TaperedLine{{-9, 1}, {2, -5}, 1.5f, 1}, TaperedLine{{0, 6}, {8, 3}, 1.3f, 1},
                                       TaperedLine{{5, -4}, {9, -6}, 1, 1}}) {
        if (DistanceToLines({stick}, p) < 0)
          return Ink{wood, Hash(int(p.x + PatternOffset), int(p.y + PatternOffset), 3) < 0.3f ? 2 : 1};
      }
      return r < 11 + 4 * SoftNoise(p, 5, 2)
                 ? Ink{ash, Hash(int(p.x + PatternOffset) / 2, int(p.y + PatternOffset), 6) < 0.3f ? 2 : 3}
                 : Ink{};
    });
  };
}

// Cracked mud of a dried puddle.
Painter Dried(const char* mud, int seed) {
  return [=](ArenaFloor& floor) {
    const int ramp = Ramp(mud);
    floor.Paint(0.4f, [&](Vec2 p) {
      const float out = RaggedCircle(floor, p, seed);
      const Slab plate = SlabAt(p, 15, seed);
      if (out > 0.06f * Hash(plate.id, 1, seed)) return Ink{};
      if (plate.border < 1.7f) return Ink{ramp, 0};
      return Ink{ramp, plate.from.x + plate.from.y < -7 ? 3 : plate.border < 3 ? 1 : 2};
    });
  };
}

// Cart ruts with hoof prints between them.
Painter Ruts(const char* ground, float bend) {
  return [=](ArenaFloor& floor) {
    const int ramp = Ramp(ground);
    const float end = floor.Half().x;
    const Path road(floor, {{-end, bend}, {-end / 3, -bend / 2}, {end / 3, bend / 2}, {end, -bend}}, 34);
    floor.Paint(0.55f, [&](Vec2 p) {
      const Path::Position at = road.At(p);
      const float worn = std::min(at.along, road.length - at.along) / 60;  // fades out at both ends
      if (WornAway(p, std::max(0.3f, 0.9f - worn))) return Ink{};
      const float wheel = std::abs(at.offset) - 17;
      if (std::abs(wheel) < 2.6f) return Ink{ramp, wheel < -1 ? 0 : 1};
      if (wheel > 0 && wheel < 4.5f) return Ink{ramp, 3};
      const float step = std::fmod(at.along, 26.f), side = at.offset + (int(at.along / 26) % 2 ? 5.f : -5.f);
      const float hoof = std::hypot(step - 13, side);
      return hoof > 1.6f && hoof < 3.6f && step < 14 ? Ink{ramp, 0} : Ink{};
    });
  };
}

// Small scattered things, denser in the middle.
Painter Fallen(std::vector<Ink> inks, float thick, int seed) {
  return [=](ArenaFloor& floor) {
    floor.Paint(0.42f, [&](Vec2 p) {
      const Slab leaf = SlabAt(p, 6, seed);
      const float out = RaggedCircle(floor, p - leaf.from, seed), all = Hash(leaf.id, 3, seed);
      if (out > 0 || all > thick * std::min(1.f, -3 * out + 0.25f)) return Ink{};
      const Vec2 off = Rotated(leaf.from, Hash(leaf.id, 5, seed) * Pi);
      if (std::abs(off.x) > 2.6f || std::abs(off.y) > 1.3f) return Ink{};
      return inks[size_t(leaf.id + PatternOffset) % inks.size()];
    });
  };
}

// A row of boards, as a path or as old railway sleepers.
Painter Boards(const char* wood, float length, float width, float gap) {
  return [=](ArenaFloor& floor) {
    const int ramp = Ramp(wood);
    const int n = int((2 * floor.Half().x - 12) / (width + gap));
    floor.Paint(0.6f, [&](Vec2 p) {
      const float x = p.x + float(n) * (width + gap) / 2;
      const int i = int(std::floor(x / (width + gap)));
      if (i < 0 || i >= n || Hash(i, 1, 7) < 0.1f) return Ink{};
      const Vec2 off = Rotated({x - (float(i) + 0.5f) * (width + gap), p.y - 5 * (Hash(i, 2, 7) - 0.5f)},
                               0.12f * (Hash(i, 3, 7) - 0.5f));
      const float u = std::abs(off.x) - width / 2, v = std::abs(off.y) - length / 2 + 4 * Hash(i, 4, 7);
      if (u > 0 || v > 0) return off.x > 0 && u < 2 && v < 0 ? Ink{Ramp("bark"), 1} : Ink{};
      if (u > -1 || v > -1) return Ink{ramp, off.x + off.y < 0 ? 3 : 1};
      return Ink{ramp, Hash(int(off.x + 99) / 2, int(off.y + 999) / 9, i) < 0.25f ? 1 : 2};
    });
  };
}

// A worn carpet.
Painter Carpet(const char* cloth, const char* edge, int seed) {
  return [=](ArenaFloor& floor) {
    const int ramp = Ramp(cloth), border = Ramp(edge);
    const Vec2 half = floor.Half() - Vec2{6, 6};
    floor.Paint(0.62f, [&](Vec2 p) {
      const float in = std::min(half.x - std::abs(p.x), half.y - std::abs(p.y));
      if (in < 0 || (in < 3 && int(std::abs(p.y) + 1) % 3 == 0)) return Ink{};  // fringes
      if (WornAway(p, 0.26f, seed)) return Ink{};
      if (in < 7 || (in > 10 && in < 12)) return Ink{border, 3};
      const float u = std::fmod(std::abs(p.x), 32.f) - 16, v = std::fmod(std::abs(p.y) + 16, 32.f) - 16;
      const float diamond = std::abs(u) + std::abs(v);
      return Ink{in > 14 && diamond < 5 ? border : ramp, in > 14 && diamond > 10 && diamond < 13 ? 2 : 3};
    });
  };
}

// Playing cards and a blood stain.
void Cards(ArenaFloor& floor) {
  const int paper = Ramp("linen"), red = Ramp("wine"), black = Ramp("coal"), spilt = Ramp("stain");
  floor.Tint({spilt, 1}, [&](Vec2 p) { return RaggedCircle(floor, Rotated(p, 0.4f) * 1.7f, 4) < -0.1f ? 0.3f : 0.f; });
  for (int i = 0; i < 13; i++) {
    const float a = 2.4f * float(i), r = 9 + 3.4f * float(i);
    Canvas card(9, 11);
    card.Rect(0, 0, 8, 11, {paper, 3});
    card.Rect(0, 10, 8, 1, {paper, 1});
    card.Rect(3, 4, 2, 3, {i % 2 ? red : black, i % 2 ? 3 : 2});
    floor.Draw({r * std::cos(a), 0.7f * r * std::sin(a)}, card.Rotated(1.7f * float(i)), 0.75f);
  }
}

// Flowers in rings between low box.
void FlowerBed(ArenaFloor& floor) {
  const PlaceRamps c("plantation");
  floor.Paint(0.75f, [&](Vec2 p) {
    const float r = Length(p), turn = Angle(p) + Pi;
    if (r > 44) return Ink{};
    if (r > 39) return Ink{c.plant, p.x + p.y < -20 ? 4 : 3};
    const int ring = int(r / 10), n = 6 * ring + 3;
    const float middle = (std::floor(turn / (2 * Pi) * float(n)) + 0.5f) / float(n) * 2 * Pi - Pi;
    const Vec2 off = p - Vec2{std::cos(middle), std::sin(middle)} * (10 * float(ring) + 5);
    const float petal = std::abs(off.x) + std::abs(off.y);
    if (petal < 1.2f) return Ink{Ramp("mustard"), 4};
    if (petal < 3.6f) return ring % 2 ? Ink{c.accent, off.y < 0 ? 4 : 3} : Ink{c.wall, off.y < 0 ? 4 : 3};
    return Ink{c.ground, Hash(int(p.x + PatternOffset) / 2, int(p.y + PatternOffset) / 2, 3) < 0.3f ? 0 : 1};
  });
}

// A picnic blanket.
void Blanket(ArenaFloor& floor) {
  const int red = Ramp("brick"), white = Ramp("linen");
  const Vec2 half = floor.Half() - Vec2{10, 10};
  floor.Paint(0.7f, [&](Vec2 at) {
    const Vec2 p = Rotated(at, 0.14f);
    const float in = std::min(half.x - std::abs(p.x), half.y - std::abs(p.y)) + 3 * (SoftNoise(p, 14, 2) - 0.5f);
    if (in < 0) return Ink{};
    const int checks = (int(p.x + PatternOffset) / 8 + int(p.y + PatternOffset) / 8) % 2,
              fold = SoftNoise(p, 22, 6) > 0.62f;
    return checks ? Ink{red, 3 - fold} : Ink{white, 4 - fold};
  });
}

// Lines of lime or chalk, half washed away.
Painter Lines(const char* paint, const std::function<bool(Vec2)>& drawn) {
  return [=](ArenaFloor& floor) {
    const int ramp = Ramp(paint);
    floor.Paint(0.5f, [&](Vec2 p) { return drawn(p) && !WornAway(p, 0.36f) ? Ink{ramp, 3} : Ink{}; });
  };
}

// Pale grass where a tent stood, with holes of its pegs.
void Pitch(ArenaFloor& floor) {
  const PlaceRamps c("fort");
  const Vec2 half = floor.Half() - Vec2{12, 12};
  floor.Paint(0.55f, [&](Vec2 p) {
    const float in = std::min(half.x - std::abs(p.x), half.y - std::abs(p.y)) + 4 * (SoftNoise(p, 9, 3) - 0.5f);
    const Vec2 peg{std::remainder(p.x, 24.f), std::abs(p.y) - half.y - 6};
    if (std::abs(p.x) < half.x + 4 && Length(peg) < 2) return Ink{c.shadow, 2};
    return in < 0      ? Ink{}
           : in < 2.5f ? Ink{c.ground, 0}
                       : Ink{c.plant, Hash(int(p.x + PatternOffset), int(p.y + PatternOffset) / 3, 2) < 0.4f ? 3 : 4};
  });
}

// Old footprints across the whole decal.
enum class PrintKind { Boots, Hooves, Paws, Snake, Gator };
Painter Prints(const char* ground, PrintKind gait, float bend) {
  return [=](ArenaFloor& floor) {
    const int ramp = Ramp(ground);
    const float end = floor.Half().x - 4;
    const Path way(floor, {{-end, bend}, {0, -bend / 3}, {end, bend / 2}}, 22);
    const float pace = gait == PrintKind::Snake   ? 15.f
                       : gait == PrintKind::Gator ? 24.f
                                                  : 19.f,
                wide = gait == PrintKind::Gator ? 11.f : 4.f;
    floor.Paint(0.6f, [&](Vec2 p) {
      const Path::Position at = way.At(p);
      if (!at.Near(20) || WornAway(p, 0.34f, int(bend) + 40)) return Ink{};
      const int n = int(at.along / pace);
      const float u = at.along - (float(n) + 0.5f) * pace, v = at.offset - (n % 2 ? wide : -wide);
      bool in = false;
      switch (gait) {
        case PrintKind::Boots:
          in = (std::abs(v) < 2 && u > -1 && u < 5) || (std::abs(v) < 1.6f && u > -5 && u < -2.4f);
          break;
        case PrintKind::Hooves:
          in = Near(std::hypot(u, v), 2.8f, 1) && u > -1.6f;
          break;
        case PrintKind::Paws:
          in = std::hypot(u, v) < 1.9f ||
               (Near(u, 3.6f, 0.9f) && std::abs(std::remainder(v, 2.4f)) < 0.7f && std::abs(v) < 3.4f);
          break;
        case PrintKind::Snake:
          in = Near(at.offset - 0.9f * u, 0, 1.2f) && std::abs(u) < 7;
          break;
        case PrintKind::Gator:
          in = (std::hypot(u, v) < 4 && std::abs(std::remainder(v, 2.6f)) < 0.9f) ||
               Near(at.offset, 2 * std::sin(at.along / 13), 1.3f);
          break;
      }
      return in ? Ink{ramp, 0} : Ink{};
    });
  };
}

// A skeleton: ribs in the sand, and a skull beside them.
void Bones(ArenaFloor& floor) {
  const int bone = Ramp("bone");
  std::vector<TaperedLine> ribs;
  for (int i = 0; i < 6; i++) {
    const float x = 8 * float(i) - 36, high = 25 - 3 * std::abs(float(i) - 2.4f), lean = 5 * Hash(i, 1, 4);
    const std::vector<Vec2> curve{
        {x, 10}, {x - 4, 6}, {x - 5, 10 - 0.6f * high}, {x - 2, 10 - high}, {x + lean, 8 - high}};
    for (size_t k = 1; k < curve.size(); k++) ribs.push_back({curve[k - 1], curve[k], 1.7f, k == 4 ? 0.8f : 1.7f});
  }
  const std::vector<TaperedLine> skull{{{0, -4}, {0, 1}, 5.5f, 4.5f},       {{0, 1}, {0, 11}, 4, 2.6f},
                                       {{-4, -6}, {-11, -6}, 2, 1.6f},      {{4, -6}, {11, -6}, 2, 1.6f},
                                       {{-11, -6}, {-14, -12}, 1.6f, 0.6f}, {{11, -6}, {14, -12}, 1.6f, 0.6f}};
  const auto face = [](Vec2 p) { return Rotated(p - Vec2{27, 4}, 0.4f); };
  const auto out = [&](Vec2 p) { return std::min(DistanceToLines(ribs, p), DistanceToLines(skull, face(p))); };
  floor.Paint(0.7f, [&](Vec2 p) {
    const Vec2 eye{std::abs(face(p).x) - 3, face(p).y + 1};
    if (Length(eye) < 1.6f) return Ink{bone, 0};
    return out(p) < 0 ? Ink{bone, out(p - Vec2{1.5f, 1.5f}) < 0 ? 2 : 3} : Ink{};
  });
}

// Flat stones with grass, soot or sand between them.
Painter Paving(const char* stones, float size, int seed) {
  return [=](ArenaFloor& floor) {
    const int ramp = Ramp(stones);
    floor.Paint(0.6f, [&](Vec2 p) {
      const Slab stone = SlabAt(p, size, seed);
      const Vec2 middle = p - stone.from;
      if (RaggedCircle(floor, middle, seed) > 0 || stone.border < 2.4f || Hash(stone.id, 6, seed) < 0.14f) return Ink{};
      const int step = 2 + (Hash(stone.id, 2, seed) < 0.4f);
      return Ink{ramp, stone.border > 4 ? step : stone.from.x + stone.from.y < 0 ? step + 1 : step - 1};
    });
  };
}

// A vein of ore or quartz.
Painter Vein(const char* ore) {
  return [=](ArenaFloor& floor) {
    const int quartz = Ramp(ore), rock = Ramp("mine.ground");
    const float end = floor.Half().x;
    const Path way(floor, {{-end, 22}, {-end / 3, -14}, {end / 4, 10}, {end, -24}}, 14);
    floor.Paint(0.5f, [&](Vec2 p) {
      const Path::Position at = way.At(p);
      const float wide =
          5.4f * std::sin(Pi * std::clamp(at.along / way.length, 0.f, 1.f)) * (0.4f + SoftNoise(p, 9, 3));
      if (!at.Near(wide + 1.5f) || WornAway(p, 0.38f, 7)) return Ink{};
      return at.Near(wide) ? Ink{quartz, Hash(int(p.x + PatternOffset) / 2, int(p.y + PatternOffset), 3) < 0.3f ? 2 : 3}
                           : Ink{rock, 0};
    });
  };
}

// A puddle under a dripping roof.
Painter Puddle(int seed) {
  return [=](ArenaFloor& floor) {
    const PlaceRamps c("mine");
    const auto out = [&](Vec2 p) { return RaggedCircle(floor, p, seed) + 0.25f; };
    floor.Paint(0.66f, [&](Vec2 p) { return ShallowWater(p, {}, out, c.ground, Ramp("water"), seed); });
  };
}

// An abandoned railway: rusty rails, some sleepers missing.
void OldRails(ArenaFloor& floor) {
  const int rust = Ramp("rust"), wood = Ramp("bark");
  floor.Paint(0.66f, [&](Vec2 p) {
    const float end = 1 - std::abs(p.x) / floor.Half().x, rail = std::abs(p.y) - 10;
    if (end < 0.5f * BlockNoise({p.x, 0}, 24, 9, 4)) return Ink{};
    if (Near(rail, 0, 1.5f) && !WornAway(p, 0.26f, 6)) return Ink{rust, rail < -0.5f ? 4 : rail < 0.5f ? 3 : 1};
    const int i = int((p.x + PatternOffset) / 16);
    const float in = Repeat(p.x, 16), lean = 3 * (Hash(i, 2, 4) - 0.5f) * p.y / 16;
    if (std::abs(p.y) > 19 || Hash(i, 1, 4) < 0.2f || !Near(in, 8 + lean, 3)) return Ink{};
    return Ink{wood, in < 6 + lean ? 4 : in > 10 + lean ? 1 : 3};
  });
}

// A fairy ring.
void Mushrooms(ArenaFloor& floor) {
  const int cap = Ramp("linen"), spot = Ramp("brick"), moss = Ramp("forest.plant");
  floor.Tint({moss, 2}, [](Vec2 p) { return 0.2f * std::max(0.f, 1 - std::abs(Length(p) - 40) / 16); });
  for (int i = 0; i < 26; i++) {
    const float a = 0.24f * float(i), r = 40 + 7 * (Hash(i, 1, 3) - 0.5f);
    if (Hash(i, 2, 3) < 0.2f) continue;
    Canvas one(7, 7);
    const float size = 1.7f + 1.2f * Hash(i, 4, 3);
    one.Circle(3.5f, 3.8f, size, {i % 3 ? cap : spot, 2});
    one.Circle(3, 3.2f, size - 0.8f, {i % 3 ? cap : spot, 3});
    floor.Draw({r * std::cos(a), r * std::sin(a)}, one, 0.8f);
  }
}

// A coiled rope.
void Coil(ArenaFloor& floor) {
  const int rope = Ramp("hide"), shade = Ramp("fort.ground");
  const auto strand = [](Vec2 p) {  // the distance to the middle of the rope, which winds outward
    constexpr float first = 8, last = 26, apart = 5;
    const float turn = Angle(p) / (2 * Pi), r = Length({p.x, p.y * 1.15f}) - apart * turn;
    if (p.x > 0 && p.y > 0 && Near(p.y - 0.2f * p.x, 21, 1.8f)) return p.y - 0.2f * p.x - 21;
    return r < first || r > last ? 9 : Repeat(r, apart) - apart / 2;
  };
  floor.Paint(0.75f, [&](Vec2 p) {
    const float off = strand(p);
    if (std::abs(off) > 1.9f) return off < 9 || std::abs(strand(p - Vec2{1, 2})) < 1.9f ? Ink{shade, 0} : Ink{};
    const bool twist = int(Angle(p) * Length(p) + PatternOffset) % 4 == 0;
    return Ink{rope, twist ? 1 : off < 0 ? 3 : 2};
  });
}

// A dance floor, polished by boots.
void DanceFloor(ArenaFloor& floor) {
  const int oak = Ramp("town.ground");
  floor.Paint(0.6f, [&](Vec2 p) {
    const float r = Length(p);
    if (r > 60 || WornAway(p, 0.3f, 6)) return Ink{};
    const int ray = int((Angle(p) + Pi) / (2 * Pi) * 16) + (r < 26 ? 1 : 0);
    return DistanceToSpoke(p, 16, 0) < 0.7f ? Ink{oak, 1} : Ink{oak, ray % 2 ? 2 : 3};
  });
}

struct Decal {
  const char* place;
  int wide, deep;  // tiles
  Painter paint;
  bool buried = false;  // half buried, as something that has lain there for years
};

std::vector<Decal> Decals() {
  const auto ink = [](const char* ramp, int step) { return Ink{Ramp(ramp), step}; };
  const auto hopscotch = [](Vec2 p) {
    const float u = p.x + 60, v = std::abs(p.y);
    const bool pair = int(std::floor(u / 20)) % 2 == 1;
    if (u < 0 || u > 120 || v > (pair ? 20 : 10)) return false;
    return std::fmod(u, 20.f) < 2 || (pair ? v > 18 || v < 1 : v > 8);
  };
  return {
      {"desert", 2, 2, Fire("desert.stone"), true},
      {"desert", 5, 4, Dried("desert.ground", 3)},
      {"desert", 9, 3, Ruts("desert.ground", 12)},
      {"desert", 3, 2, Bones, true},
      {"desert", 8, 2, Prints("desert.ground", PrintKind::Snake, 12)},
      {"town", 5, 3, Carpet("wine", "mustard", 3), true},
      {"town", 4, 3, Cards},
      {"town", 4, 4, Carpet("bottle", "hide", 8), true},
      {"town", 4, 4, DanceFloor},
      {"town", 6, 2, Prints("town.ground", PrintKind::Boots, 10)},
      {"forest", 2, 2, Fire("forest.stone"), true},
      {"forest", 5, 4, Fallen({ink("mustard", 3), ink("rust", 3), ink("forest.wall", 3), ink("moss", 3)}, 0.8f, 4)},
      {"forest", 4, 3, Fallen({ink("plank", 4), ink("plank", 3), ink("hide", 4)}, 0.6f, 9)},
      {"forest", 4, 4, Mushrooms},
      {"forest", 7, 2, Prints("forest.ground", PrintKind::Paws, 12)},
      {"plantation", 3, 3, FlowerBed},
      {"plantation", 5, 4,
       Fallen({ink("plantation.ground", 4), ink("plantation.accent", 3), ink("plantation.plant", 4)}, 0.25f, 5)},
      {"plantation", 4, 3, Blanket, true},
      {"plantation", 5, 4, Paving("plantation.stone", 21, 4), true},
      {"plantation", 7, 2, Prints("plantation.ground", PrintKind::Hooves, 12)},
      {"city", 4, 2, Boards("board", 44, 9, 2), true},
      {"city", 5, 2, Lines("paint", hopscotch)},
      {"city", 8, 2, Boards("bark", 46, 9, 9), true},
      {"city", 5, 4, Fallen({ink("coal", 3), ink("coal", 4), ink("city.ground", 0)}, 0.7f, 8)},
      {"city", 6, 2, Prints("city.ground", PrintKind::Boots, 10)},
      {"mine", 4, 2, Boards("mine.stone", 44, 9, 2), true},
      {"mine", 8, 3, Vein("mine.accent")},
      {"mine", 4, 2, Puddle(4)},
      {"mine", 5, 2, Prints("mine.ground", PrintKind::Boots, 8)},
      {"mine", 4, 3, Fallen({ink("mine.wall", 4), ink("mine.accent", 2), ink("mine.wall", 3)}, 0.7f, 6)},
      {"mine", 7, 2, OldRails, true},
      {"mine", 6, 2, Vein("brass")},
      {"mine", 8, 2, Boards("bark", 46, 9, 9), true},
      {"mine", 3, 2, Puddle(9)},
      {"mine", 7, 2, Prints("mine.ground", PrintKind::Boots, 12)},
      {"mine", 4, 3, Vein("brass")},
      {"mine", 3, 2, Fallen({ink("brass", 2), ink("mine.wall", 3), ink("mine.wall", 4)}, 0.7f, 11)},
      {"canyon", 2, 2, Fire("canyon.stone"), true},
      {"canyon", 5, 4, Dried("canyon.ground", 7)},
      {"canyon", 9, 3, Ruts("canyon.ground", 14)},
      {"canyon", 3, 2, Bones, true},
      {"canyon", 8, 2, Prints("canyon.ground", PrintKind::Hooves, 12)},
      {"bayou", 4, 2, Boards("board", 44, 9, 2), true},
      {"bayou", 5, 4, Dried("bayou.ground", 5)},
      {"bayou", 5, 4, Fallen({ink("bayou.plant", 3), ink("moss", 3), ink("bayou.plant", 2)}, 0.8f, 7)},
      {"bayou", 8, 2, Prints("bayou.ground", PrintKind::Gator, 12)},
      {"bayou", 4, 3, Fallen({ink("hide", 2), ink("bayou.ground", 1), ink("bayou.stone", 2)}, 0.5f, 3)},
      {"fort", 2, 2, Fire("fort.stone"), true},
      {"fort", 4, 3, Pitch},
      {"fort", 9, 3, Ruts("fort.ground", 12)},
      {"fort", 2, 2, Coil, true},
      {"fort", 6, 2, Prints("fort.ground", PrintKind::Boots, 10)},
      {"fort", 4, 3, Fallen({ink("straw", 3), ink("straw", 4), ink("hide", 4)}, 0.7f, 2)},
  };
}

}  // namespace

void FloorDecalJobs(Jobs& jobs) {
  jobs.push_back({"places/decals", [](Engine::PackWriter& writer) {
                    std::map<std::string, int> count;
                    for (const Decal& decal : Decals()) {
                      ArenaFloor floor(decal.wide, decal.deep);
                      decal.paint(floor);
                      if (decal.buried) floor.Bury(Ramp(std::string(decal.place) + ".ground"));
                      const std::string place = decal.place, n = std::to_string(count[place]++);
                      AddCentred(writer, "left_" + place + "_" + n, floor.ToImage(), "places/left/" + place);
                    }
                  }});
}

}  // namespace Forge
