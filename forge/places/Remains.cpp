// What lies on large floors: where somebody camped, drove, danced or dropped something long ago. Flat and faint, so
// that a fight runs over it as if it were not there.
#include <algorithm>
#include <cmath>

#include "forge/Jobs.h"
#include "forge/places/Stage.h"
#include "forge/places/Tile.h"

namespace Forge {

namespace {

using Painter = std::function<void(Stage&)>;

// Added to places, which are counted from the middle: int() cuts towards 0, and would draw a seam there.
constexpr int Far = 4096;

// Divides by size, so a larger size gives broader and slower patches, and the seed picks the
// pattern. Callers subtract 0.5 from the result or scale it, to push an edge in and out.
float Soften(Vec2 p, float size, int seed) {
  return Noise((p.x + Far) / size, (p.y + Far) / size, seed);
}

// How far outside a round place with a ragged rim.
float Blot(const Stage& stage, Vec2 p, int seed) {
  // The result is a fraction of the half size, not pixels, and it is negative inside. With a noise
  // of 0.5 the rim lies at 0.76 of the way to the edge; a noise of 0.2 adds 0.5 * -0.3 = -0.15,
  // which moves it out to 0.91.
  const Vec2 half = stage.Half();
  return std::hypot(p.x / half.x, p.y / half.y) + 0.5f * (Soften(p, 18, seed) - 0.5f) - 0.76f;
}

// A cold fire in a ring of stones.
Painter Fire(const char* stones) {
  // The painter keeps the bare pointer and looks the ramp up only when it paints, so the name must
  // outlive it. The string literals in Remains() do.
  return [=](Stage& stage) {
    const int stone = Ramp(stones), ash = Ramp("stone"), wood = Ramp("bark");
    stage.Wash({wood, 1}, [](Vec2 p) { return 0.35f * std::clamp(1.4f - Length(p) / 22, 0.f, 1.f); });
    stage.Lay(0.8f, [&](Vec2 p) {
      // The circle is cut into 11 sectors with one stone each, and a pixel asks only about the
      // stone of its own sector. The % n brings a full turn, which would give 11, back to sector
      // 0.
      const float r = Length(p), turn = Angle(p) + Pi;
      const int n = 11, i = int(turn / (2 * Pi) * n) % n;
      // The middle of the sector, turned back by Pi to undo the shift in turn. A scatter of 0.5
      // gives a stone with a radius of 4.2, and in the next line a place 17 from the middle.
      const float a = (float(i) + 0.5f) / n * 2 * Pi - Pi, size = 2.8f + 2.8f * Scatter(i, 1, 4);
      const Vec2 off = p - Vec2{std::cos(a), std::sin(a)} * (15 + 4 * Scatter(i, 3, 4));
      if (Length(off) < size && Scatter(i, 2, 4) > 0.12f) {
        // The rim on the side of positive x and y is darkest and the opposite side lightest. The
        // other shaded things here are lit from the same side.
        return Ink{stone, Length(off) > size - 1.2f && off.x + off.y > 0 ? 0 : off.x + off.y < -2 ? 3 : 2};
      }
      // The first return wins: stones cover the sticks, and the sticks cover the ash. Other orders
      // would bury the wood.
      for (const Limb& stick :
           {Limb{{-9, 1}, {2, -5}, 1.5f, 1}, Limb{{0, 6}, {8, 3}, 1.3f, 1}, Limb{{5, -4}, {9, -6}, 1, 1}}) {
        if (Limbs({stick}, p) < 0) return Ink{wood, Scatter(int(p.x + Far), int(p.y + Far), 3) < 0.3f ? 2 : 1};
      }
      // The ash ends at a ragged radius, 13 where the noise is 0.5. Halving x after int() makes
      // its flecks two pixels wide and one high.
      return r < 11 + 4 * Soften(p, 5, 2) ? Ink{ash, Scatter(int(p.x + Far) / 2, int(p.y + Far), 6) < 0.3f ? 2 : 3}
                                          : Ink{};
    });
  };
}

// Where a puddle dried.
Painter Dried(const char* mud, int seed) {
  // Each plate of mud gets its own small tolerance at the rim, so that neighbouring plates do not
  // all end on one smooth curve. Within a plate, joint is the distance to the crack: below 1.7 is
  // the crack itself, and up to 3 the plate darkens, except on its lit corner, which is tested
  // first.
  return [=](Stage& stage) {
    const int ramp = Ramp(mud);
    stage.Lay(0.4f, [&](Vec2 p) {
      const float out = Blot(stage, p, seed);
      const Slab plate = SlabAt(p, 15, seed);
      if (out > 0.06f * Scatter(plate.id, 1, seed)) return Ink{};
      if (plate.joint < 1.7f) return Ink{ramp, 0};
      return Ink{ramp, plate.from.x + plate.from.y < -7 ? 3 : plate.joint < 3 ? 1 : 2};
    });
  };
}

// Two wheels and a horse between them.
Painter Ruts(const char* ground, float bend) {
  return [=](Stage& stage) {
    const int ramp = Ramp(ground);
    const float end = stage.Half().x;
    // The bend swings the track from one side to the other and back, so a larger bend needs a
    // deeper stage.
    const Track road(stage, {{-end, bend}, {-end / 3, -bend / 2}, {end / 3, bend / 2}, {end, -bend}}, 34);
    stage.Lay(0.55f, [&](Vec2 p) {
      const Track::Place at = road.At(p);
      // The share that is gone falls from 0.9 at either end to 0.3, where the max holds it. That
      // is reached after 36 along the track, as 36 / 60 = 0.6; at 30 it is still 0.4.
      const float worn = std::min(at.along, road.length - at.along) / 60;  // it loses itself
      if (Gone(p, std::max(0.3f, 0.9f - worn))) return Ink{};
      const float wheel = std::abs(at.aside) - 17;
      if (std::abs(wheel) < 2.6f) return Ink{ramp, wheel < -1 ? 0 : 1};
      if (wheel > 0 && wheel < 4.5f) return Ink{ramp, 3};
      // One hoofprint in every 26 along the track, in turn at 5 and -5 from its middle. At 30
      // along, step is 4 and the print belongs to the second stretch, so it lies at -5.
      const float step = std::fmod(at.along, 26.f), side = at.aside + (int(at.along / 26) % 2 ? 5.f : -5.f);
      const float hoof = std::hypot(step - 13, side);
      // A ring around step 13, cut off just past its middle, which leaves an open horseshoe.
      return hoof > 1.6f && hoof < 3.6f && step < 14 ? Ink{ramp, 0} : Ink{};
    });
  };
}

// Small things that fell from somewhere: most in the middle.
Painter Fallen(std::vector<Ink> inks, float thick, int seed) {
  // The stage is divided into cells of about 6, and each cell holds one thing or none. The list of
  // inks must not be empty, since its size is the divisor that picks the colour.
  return [=](Stage& stage) {
    stage.Lay(0.42f, [&](Vec2 p) {
      const Slab leaf = SlabAt(p, 6, seed);
      // The rim is asked at the middle of the cell, not at the pixel, so that a thing is there
      // whole or not at all.
      const float out = Blot(stage, p - leaf.from, seed), all = Scatter(leaf.id, 3, seed);
      // The chance is a quarter of thick at the rim and reaches all of it at an out of -0.25. With
      // thick 0.8 and out -0.1 it is 0.8 * 0.55 = 0.44.
      if (out > 0 || all > thick * std::min(1.f, -3 * out + 0.25f)) return Ink{};
      // Half a turn covers all directions, because the little rectangle looks the same from both
      // ends.
      const Vec2 off = Turned(leaf.from, Scatter(leaf.id, 5, seed) * Pi);
      if (std::abs(off.x) > 2.6f || std::abs(off.y) > 1.3f) return Ink{};
      return inks[size_t(leaf.id + Far) % inks.size()];
    });
  };
}

// Boards that somebody laid over soft ground, or sleepers without their rails.
Painter Boards(const char* wood, float length, float width, float gap) {
  return [=](Stage& stage) {
    const int ramp = Ramp(wood);
    // Only whole boards are laid. With a half width of 64, boards of 9 and a gap of 2, (128 - 12)
    // / 11 gives 10 boards.
    const int n = int((2 * stage.Half().x - 12) / (width + gap));
    stage.Lay(0.6f, [&](Vec2 p) {
      // Moves the row so that it starts at 0 and stays centred: those 10 boards run from -55 to
      // 55.
      const float x = p.x + float(n) * (width + gap) / 2;
      // Needs floor, because a plain int() would count the slot left of the first board as slot 0
      // too.
      const int i = int(std::floor(x / (width + gap)));
      if (i < 0 || i >= n || Scatter(i, 1, 7) < 0.1f) return Ink{};
      // Board and pixel are matched by slot before the tilt, so a board can't reach into its
      // neighbour's slot. That is why the tilt must stay small, here about 0.06 either way for a
      // scatter from 0 to 1.
      const Vec2 off = Turned({x - (float(i) + 0.5f) * (width + gap), p.y - 5 * (Scatter(i, 2, 7) - 0.5f)},
                              0.12f * (Scatter(i, 3, 7) - 0.5f));
      // How far outside the board, negative within. The scatter shortens both ends of a board
      // alike.
      const float u = std::abs(off.x) - width / 2, v = std::abs(off.y) - length / 2 + 4 * Scatter(i, 4, 7);
      // A strip up to two wide beside the board on its positive x side is its shadow; the rest of
      // the gap stays bare.
      if (u > 0 || v > 0) return off.x > 0 && u < 2 && v < 0 ? Ink{Ramp("bark"), 1} : Ink{};
      if (u > -1 || v > -1) return Ink{ramp, off.x + off.y < 0 ? 3 : 1};
      return Ink{ramp, Scatter(int(off.x + 99) / 2, int(off.y + 999) / 9, i) < 0.25f ? 1 : 2};
    });
  };
}

// A carpet that many boots have crossed.
Painter Carpet(const char* cloth, const char* edge, int seed) {
  // From the edge inward come 3 of fringe, a border up to 7, plain cloth, a thin stripe from 10 to
  // 12, and from 14 on the pattern.
  return [=](Stage& stage) {
    const int ramp = Ramp(cloth), border = Ramp(edge);
    const Vec2 half = stage.Half() - Vec2{6, 6};
    stage.Lay(0.62f, [&](Vec2 p) {
      // Distance to the nearest edge, negative outside. All the bands are measured with it, so
      // they follow the corners by themselves.
      const float in = std::min(half.x - std::abs(p.x), half.y - std::abs(p.y));
      if (in < 0 || (in < 3 && int(std::abs(p.y) + 1) % 3 == 0)) return Ink{};  // fringes
      if (Gone(p, 0.26f, seed)) return Ink{};
      if (in < 7 || (in > 10 && in < 12)) return Ink{border, 3};
      // Both are 0 in the middle of a diamond. The middles lie at x = 16, 48 and so on to either
      // side, and at y = 0, 32 and so on, so that the pattern mirrors about the middle of the
      // carpet.
      const float u = std::fmod(std::abs(p.x), 32.f) - 16, v = std::fmod(std::abs(p.y) + 16, 32.f) - 16;
      const float diamond = std::abs(u) + std::abs(v);
      // A diamond below 5 takes the border's colour; a ring from 10 to 13 around it is the cloth
      // one step darker.
      return Ink{in > 14 && diamond < 5 ? border : ramp, in > 14 && diamond > 10 && diamond < 13 ? 2 : 3};
    });
  };
}

// Cards that were thrown down, and why.
void Cards(Stage& stage) {
  const int paper = Ramp("linen"), red = Ramp("wine"), black = Ramp("coal"), spilt = Ramp("stain");
  // Laid before the cards, so that they lie on the stain. The factor 1.7 shrinks the blot: with a
  // noise of 0.5 it ends at 0.66 / 1.7, or about 0.39 of the half size.
  stage.Wash({spilt, 1}, [&](Vec2 p) { return Blot(stage, Turned(p, 0.4f) * 1.7f, 4) < -0.1f ? 0.3f : 0.f; });
  for (int i = 0; i < 13; i++) {
    // Steps of 2.4 radians are close to the golden angle, so the cards spread in a spiral without
    // lining up. The last lies about 50 out, or 35 in y after the factor 0.7, which the stage must
    // have room for.
    const float a = 2.4f * float(i), r = 9 + 3.4f * float(i);
    Canvas card(9, 11);
    card.Box(0, 0, 8, 11, {paper, 3});
    card.Box(0, 10, 8, 1, {paper, 1});
    card.Box(3, 4, 2, 3, {i % 2 ? red : black, i % 2 ? 3 : 2});
    stage.Put({r * std::cos(a), 0.7f * r * std::sin(a)}, card.Turned(1.7f * float(i)), 0.75f);
  }
}

// Flowers in rings between low box.
void FlowerBed(Stage& stage) {
  // A round bed with a radius of 44 whatever the size of the stage, its outer 5 being the hedge.
  const Colours c("plantation");
  stage.Lay(0.75f, [&](Vec2 p) {
    const float r = Length(p), turn = Angle(p) + Pi;
    if (r > 44) return Ink{};
    if (r > 39) return Ink{c.plant, p.x + p.y < -20 ? 4 : 3};
    // Rings are 10 wide, with their flowers at 5, 15, 25 and 35 from the middle. They hold 3, 9,
    // 15 and 21 flowers, which keeps the flowers about 10.5 apart in every ring.
    const int ring = int(r / 10), n = 6 * ring + 3;
    // A full turn gives sector n, whose angle is that of sector 0 once more, so no remainder is
    // needed here.
    const float middle = (std::floor(turn / (2 * Pi) * float(n)) + 0.5f) / float(n) * 2 * Pi - Pi;
    const Vec2 off = p - Vec2{std::cos(middle), std::sin(middle)} * (10 * float(ring) + 5);
    const float petal = std::abs(off.x) + std::abs(off.y);
    if (petal < 1.2f) return Ink{Ramp("mustard"), 4};
    if (petal < 3.6f) return ring % 2 ? Ink{c.accent, off.y < 0 ? 4 : 3} : Ink{c.wall, off.y < 0 ? 4 : 3};
    return Ink{c.ground, Scatter(int(p.x + Far) / 2, int(p.y + Far) / 2, 3) < 0.3f ? 0 : 1};
  });
}

// Nobody folded it after the meal.
void Blanket(Stage& stage) {
  const int red = Ramp("brick"), white = Ramp("linen");
  const Vec2 half = stage.Half() - Vec2{10, 10};
  stage.Lay(0.7f, [&](Vec2 at) {
    const Vec2 p = Turned(at, 0.14f);
    // The wobble moves the edge by up to about 1.5 either way. It is taken in the blanket's own
    // tilted coordinates, as are the checks.
    const float in = std::min(half.x - std::abs(p.x), half.y - std::abs(p.y)) + 3 * (Soften(p, 14, 2) - 0.5f);
    if (in < 0) return Ink{};
    // The checks are 8 wide. fold is 0 or 1 and is taken off the step, so that a crease darkens
    // red and white alike.
    const int checks = (int(p.x + Far) / 8 + int(p.y + Far) / 8) % 2, fold = Soften(p, 22, 6) > 0.62f;
    return checks ? Ink{red, 3 - fold} : Ink{white, 4 - fold};
  });
}

// Lines of lime or chalk, half washed away.
Painter Lines(const char* paint, const std::function<bool(Vec2)>& drawn) {
  // The copy of drawn goes into the painter, so the caller's function needn't live on. It gets
  // points counted from the middle of the stage.
  return [=](Stage& stage) {
    const int ramp = Ramp(paint);
    stage.Lay(0.5f, [&](Vec2 p) { return drawn(p) && !Gone(p, 0.36f) ? Ink{ramp, 3} : Ink{}; });
  };
}

// Grass that lay under a tent, and the holes of its pegs.
void Pitch(Stage& stage) {
  const Colours c("fort");
  const Vec2 half = stage.Half() - Vec2{12, 12};
  stage.Lay(0.55f, [&](Vec2 p) {
    const float in = std::min(half.x - std::abs(p.x), half.y - std::abs(p.y)) + 4 * (Soften(p, 9, 3) - 0.5f);
    // Distance to the nearest peg: one at every multiple of 24 in x, in two rows 6 beyond the
    // grass. They fit because half leaves 12 free all round.
    const Vec2 peg{std::remainder(p.x, 24.f), std::abs(p.y) - half.y - 6};
    // Has to come before the test of in, which leaves everything outside the grass blank, and the
    // pegs are there.
    if (std::abs(p.x) < half.x + 4 && Length(peg) < 2) return Ink{c.shadow, 2};
    return in < 0      ? Ink{}
           : in < 2.5f ? Ink{c.ground, 0}
                       : Ink{c.plant, Scatter(int(p.x + Far), int(p.y + Far) / 3, 2) < 0.4f ? 3 : 4};
  });
}

// Who went by, all the way across, and long enough ago that wind has taken half of it.
enum class Gait { Boots, Hooves, Paws, Snake, Gator };
// The shapes are drawn in coordinates of the single step, u forward along the way and v across it,
// so they turn with the bend.
Painter Prints(const char* ground, Gait gait, float bend) {
  return [=](Stage& stage) {
    const int ramp = Ramp(ground);
    const float end = stage.Half().x - 4;
    const Track way(stage, {{-end, bend}, {0, -bend / 3}, {end, bend / 2}}, 22);
    const float pace = gait == Gait::Snake   ? 15.f
                       : gait == Gait::Gator ? 24.f
                                             : 19.f,
                wide = gait == Gait::Gator ? 11.f : 4.f;
    stage.Lay(0.6f, [&](Vec2 p) {
      const Track::Place at = way.At(p);
      if (!at.Near(20) || Gone(p, 0.34f, int(bend) + 40)) return Ink{};
      // Steps fall in turn on either side. With a pace of 19, a pixel 30 along belongs to step 1,
      // whose middle is at 28.5; u is then 1.5, and the foot lies 4 to the positive side.
      const int n = int(at.along / pace);
      const float u = at.along - (float(n) + 0.5f) * pace, v = at.aside - (n % 2 ? wide : -wide);
      bool in = false;
      switch (gait) {
        // A sole and, behind a gap, a narrower heel.
        case Gait::Boots:
          in = (std::abs(v) < 2 && u > -1 && u < 5) || (std::abs(v) < 1.6f && u > -5 && u < -2.4f);
          break;
        // A ring left open at the back, as a shoe leaves it.
        case Gait::Hooves:
          in = Near(std::hypot(u, v), 2.8f, 1) && u > -1.6f;
          break;
        // A round pad with three toes ahead of it, at -2.4, 0 and 2.4 across.
        case Gait::Paws:
          in = std::hypot(u, v) < 1.9f ||
               (Near(u, 3.6f, 0.9f) && std::abs(std::remainder(v, 2.4f)) < 0.7f && std::abs(v) < 3.4f);
          break;
        // Uses aside instead of v, since a snake has no left and right foot: each pace is one
        // slanting stroke 14 long, with a break of 1 before the next.
        case Gait::Snake:
          in = Near(at.aside - 0.9f * u, 0, 1.2f) && std::abs(u) < 7;
          break;
        // Clawed feet set wide apart, and between them the tail's furrow, which swings 2 to either
        // side and repeats about every 82 along the way.
        case Gait::Gator:
          in = (std::hypot(u, v) < 4 && std::abs(std::remainder(v, 2.6f)) < 0.9f) ||
               Near(at.aside, 2 * std::sin(at.along / 13), 1.3f);
          break;
      }
      return in ? Ink{ramp, 0} : Ink{};
    });
  };
}

// What the vultures left: ribs that stand out of the sand, and a skull that rolled off.
void Bones(Stage& stage) {
  const int bone = Ramp("bone");
  std::vector<Limb> ribs;
  for (int i = 0; i < 6; i++) {
    // The ribs stand 8 apart and are tallest near the third: 23.8 there, against 17.8 for the
    // first and 17.2 for the last.
    const float x = 8 * float(i) - 36, high = 25 - 3 * std::abs(float(i) - 2.4f), lean = 5 * Scatter(i, 1, 4);
    const std::vector<Vec2> curve{
        {x, 10}, {x - 4, 6}, {x - 5, 10 - 0.6f * high}, {x - 2, 10 - high}, {x + lean, 8 - high}};
    // Five points make four limbs, and only the last one tapers to a tip.
    for (size_t k = 1; k < curve.size(); k++) ribs.push_back({curve[k - 1], curve[k], 1.7f, k == 4 ? 0.8f : 1.7f});
  }
  // In the skull's own coordinates, upright around its forehead: head, muzzle, then the two horns,
  // each in two pieces.
  const std::vector<Limb> skull{{{0, -4}, {0, 1}, 5.5f, 4.5f},       {{0, 1}, {0, 11}, 4, 2.6f},
                                {{-4, -6}, {-11, -6}, 2, 1.6f},      {{4, -6}, {11, -6}, 2, 1.6f},
                                {{-11, -6}, {-14, -12}, 1.6f, 0.6f}, {{11, -6}, {14, -12}, 1.6f, 0.6f}};
  // Brings a point of the stage into those coordinates. To move or tilt the skull, change it here;
  // the eyes follow.
  const auto face = [](Vec2 p) { return Turned(p - Vec2{27, 4}, 0.4f); };
  const auto out = [&](Vec2 p) { return std::min(Limbs(ribs, p), Limbs(skull, face(p))); };
  stage.Lay(0.7f, [&](Vec2 p) {
    // The absolute value folds the skull in half, so one test finds both eyes.
    const Vec2 eye{std::abs(face(p).x) - 3, face(p).y + 1};
    if (Length(eye) < 1.6f) return Ink{bone, 0};
    // Where the point 1.5 up the light is still bone, this one is inner surface; where it isn't,
    // this is a lit edge and one step lighter.
    return out(p) < 0 ? Ink{bone, out(p - Vec2{1.5f, 1.5f}) < 0 ? 2 : 3} : Ink{};
  });
}

// Flat stones with grass, soot or sand between them.
Painter Paving(const char* stones, float size, int seed) {
  return [=](Stage& stage) {
    const int ramp = Ramp(stones);
    stage.Lay(0.6f, [&](Vec2 p) {
      const Slab stone = SlabAt(p, size, seed);
      const Vec2 middle = p - stone.from;
      // The rim is asked at the stone's middle, so that no stone is cut through. Some are missing
      // altogether.
      if (Blot(stage, middle, seed) > 0 || stone.joint < 2.4f || Scatter(stone.id, 6, seed) < 0.14f) return Ink{};
      // Faces have step 2 or 3, and their edges one more or less, so the ramp is used from 1 to 4.
      const int step = 2 + (Scatter(stone.id, 2, seed) < 0.4f);
      return Ink{ramp, stone.joint > 4 ? step : stone.from.x + stone.from.y < 0 ? step + 1 : step - 1};
    });
  };
}

// Ore or quartz that nobody found worth the powder.
Painter Vein(const char* ore) {
  return [=](Stage& stage) {
    const int quartz = Ramp(ore), rock = Ramp("mine.ground");
    const float end = stage.Half().x;
    const Track way(stage, {{-end, 22}, {-end / 3, -14}, {end / 4, 10}, {end, -24}}, 14);
    stage.Lay(0.5f, [&](Vec2 p) {
      const Track::Place at = way.At(p);
      // The sine is 0 at both ends, so the vein thins out to nothing, and the clamp keeps it from
      // turning negative past them. Halfway along, with a noise of 0.5, it reaches 5.4 * 0.9, or
      // nearly 4.9, to either side.
      const float wide = 5.4f * std::sin(Pi * std::clamp(at.along / way.length, 0.f, 1.f)) * (0.4f + Soften(p, 9, 3));
      // The extra 1.5 is a dark seam of rock around the ore.
      if (!at.Near(wide + 1.5f) || Gone(p, 0.38f, 7)) return Ink{};
      return at.Near(wide) ? Ink{quartz, Scatter(int(p.x + Far) / 2, int(p.y + Far), 3) < 0.3f ? 2 : 3} : Ink{rock, 0};
    });
  };
}

// Water that drips from the roof and stays.
Painter Puddle(int seed) {
  return [=](Stage& stage) {
    const Colours c("mine");
    // The 0.25 draws the rim in from 0.76 to 0.51 of the half size. Water gets the function
    // itself, not just its value at one point.
    const auto out = [&](Vec2 p) { return Blot(stage, p, seed) + 0.25f; };
    stage.Lay(0.66f, [&](Vec2 p) { return Water(p, {}, out, c.ground, Ramp("water"), seed); });
  };
}

// A line that was given up: the rails are rust, and some sleepers went into a fire.
void OldRails(Stage& stage) {
  const int rust = Ramp("rust"), wood = Ramp("bark");
  stage.Lay(0.66f, [&](Vec2 p) {
    const float end = 1 - std::abs(p.x) / stage.Half().x, rail = std::abs(p.y) - 10;
    // Asked with y = 0, so that the line ends at the same x for both rails and the sleepers.
    // Towards the middle end grows to 1, and less is lost.
    if (end < 0.5f * Fleck({p.x, 0}, 24, 9, 4)) return Ink{};
    // Rails come before sleepers because they lie on top. Where a piece of rail has gone, the
    // pixel falls through and may show the sleeper under it.
    if (Near(rail, 0, 1.5f) && !Gone(p, 0.26f, 6)) return Ink{rust, rail < -0.5f ? 4 : rail < 0.5f ? 3 : 1};
    // Far is a multiple of 16, so the number of the sleeper changes at the same x where its cycle
    // starts again.
    const int i = int((p.x + Far) / 16);
    // lean grows with y and so sets the sleeper askew, by 1.5 at most at y = 16 for a scatter from
    // 0 to 1.
    const float in = Cycle(p.x, 16), lean = 3 * (Scatter(i, 2, 4) - 0.5f) * p.y / 16;
    if (std::abs(p.y) > 19 || Scatter(i, 1, 4) < 0.2f || !Near(in, 8 + lean, 3)) return Ink{};
    return Ink{wood, in < 6 + lean ? 4 : in > 10 + lean ? 1 : 3};
  });
}

// They grow outward, a little each year.
void Mushrooms(Stage& stage) {
  const int cap = Ramp("linen"), spot = Ramp("brick"), moss = Ramp("forest.plant");
  // The moss is strongest at 40 from the middle, where the mushrooms stand, and fades out at 24
  // and 56.
  stage.Wash({moss, 2}, [](Vec2 p) { return 0.2f * std::max(0.f, 1 - std::abs(Length(p) - 40) / 16); });
  for (int i = 0; i < 26; i++) {
    // 26 steps of 0.24 make 6.24, just short of a full turn, so the ring closes without an
    // overlap.
    const float a = 0.24f * float(i), r = 40 + 7 * (Scatter(i, 1, 3) - 0.5f);
    if (Scatter(i, 2, 3) < 0.2f) continue;
    Canvas one(7, 7);
    const float size = 1.7f + 1.2f * Scatter(i, 4, 3);
    one.Disc(3.5f, 3.8f, size, {i % 3 ? cap : spot, 2});
    // A smaller, lighter disc set off towards the light makes the cap look round.
    one.Disc(3, 3.2f, size - 0.8f, {i % 3 ? cap : spot, 3});
    stage.Put({r * std::cos(a), r * std::sin(a)}, one, 0.8f);
  }
}

// A rope that nobody hung up again.
void Coil(Stage& stage) {
  const int rope = Ramp("hide"), shade = Ramp("fort.ground");
  // Taking apart * turn off the radius makes a spiral out of rings. Where the angle jumps by a
  // full turn, r jumps by just one spacing, which Cycle hides, so there is no seam. A result of 9
  // means no rope.
  const auto strand = [](Vec2 p) {  // how far out of its middle one of its turns lies there; the last runs off
    constexpr float first = 8, last = 26, apart = 5;
    const float turn = Angle(p) / (2 * Pi), r = Length({p.x, p.y * 1.15f}) - apart * turn;
    if (p.x > 0 && p.y > 0 && Near(p.y - 0.2f * p.x, 21, 1.8f)) return p.y - 0.2f * p.x - 21;
    return r < first || r > last ? 9 : Cycle(r, apart) - apart / 2;
  };
  stage.Lay(0.75f, [&](Vec2 p) {
    const float off = strand(p);
    // Any value below 9 is a gap between two turns and lies in shade. Outside the coil, only
    // pixels just beside the rope get a shadow.
    if (std::abs(off) > 1.9f) return off < 9 || std::abs(strand(p - Vec2{1, 2})) < 1.9f ? Ink{shade, 0} : Ink{};
    // Angle times radius is the length along the turn, so the twists keep the same spacing on
    // inner and outer turns.
    const bool twist = int(Angle(p) * Length(p) + Far) % 4 == 0;
    return Ink{rope, twist ? 1 : off < 0 ? 3 : 2};
  });
}

// Where they danced until the boards shone.
void DanceFloor(Stage& stage) {
  const int oak = Ramp("town.ground");
  stage.Lay(0.6f, [&](Vec2 p) {
    const float r = Length(p);
    if (r > 60 || Gone(p, 0.3f, 6)) return Ink{};
    // Sixteen rays in two shades by turns. Within 26 of the middle the count is shifted by one,
    // which swaps the shades and makes an inner star.
    const int ray = int((Angle(p) + Pi) / (2 * Pi) * 16) + (r < 26 ? 1 : 0);
    return Spoke(p, 16, 0) < 0.7f ? Ink{oak, 1} : Ink{oak, ray % 2 ? 2 : 3};
  });
}

// The rows of Remains() fill these fields by position, so a new field belongs at the end and needs
// a default.
struct Remain {
  const char* place;
  int wide, deep;  // tiles
  Painter paint;
  bool sunk = false;  // a thing that has lain there for years, no mere trace
};

// The order of rows within one place decides the numbers in the picture names; see RemainJobs.
std::vector<Remain> Remains() {
  const auto ink = [](const char* ramp, int step) { return Ink{Ramp(ramp), step}; };
  const auto hopscotch = [](Vec2 p) {
    // Six fields of 20 from -60 to 60. Those with an odd number are double, 20 to either side
    // instead of 10, with a line down their middle.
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
      {"desert", 8, 2, Prints("desert.ground", Gait::Snake, 12)},
      {"town", 5, 3, Carpet("wine", "mustard", 3), true},
      {"town", 4, 3, Cards},
      {"town", 4, 4, Carpet("bottle", "hide", 8), true},
      {"town", 4, 4, DanceFloor},
      {"town", 6, 2, Prints("town.ground", Gait::Boots, 10)},
      {"forest", 2, 2, Fire("forest.stone"), true},
      {"forest", 5, 4, Fallen({ink("mustard", 3), ink("rust", 3), ink("forest.wall", 3), ink("moss", 3)}, 0.8f, 4)},
      {"forest", 4, 3, Fallen({ink("plank", 4), ink("plank", 3), ink("hide", 4)}, 0.6f, 9)},
      {"forest", 4, 4, Mushrooms},
      {"forest", 7, 2, Prints("forest.ground", Gait::Paws, 12)},
      {"plantation", 3, 3, FlowerBed},
      {"plantation", 5, 4,
       Fallen({ink("plantation.ground", 4), ink("plantation.accent", 3), ink("plantation.plant", 4)}, 0.25f, 5)},
      {"plantation", 4, 3, Blanket, true},
      {"plantation", 5, 4, Paving("plantation.stone", 21, 4), true},
      {"plantation", 7, 2, Prints("plantation.ground", Gait::Hooves, 12)},
      {"city", 4, 2, Boards("board", 44, 9, 2), true},
      {"city", 5, 2, Lines("paint", hopscotch)},
      {"city", 8, 2, Boards("bark", 46, 9, 9), true},
      {"city", 5, 4, Fallen({ink("coal", 3), ink("coal", 4), ink("city.ground", 0)}, 0.7f, 8)},
      {"city", 6, 2, Prints("city.ground", Gait::Boots, 10)},
      {"mine", 4, 2, Boards("mine.stone", 44, 9, 2), true},
      {"mine", 8, 3, Vein("mine.accent")},
      {"mine", 4, 2, Puddle(4)},
      {"mine", 5, 2, Prints("mine.ground", Gait::Boots, 8)},
      {"mine", 4, 3, Fallen({ink("mine.wall", 4), ink("mine.accent", 2), ink("mine.wall", 3)}, 0.7f, 6)},
      {"mine", 7, 2, OldRails, true},
      {"mine", 6, 2, Vein("brass")},
      {"mine", 8, 2, Boards("bark", 46, 9, 9), true},
      {"mine", 3, 2, Puddle(9)},
      {"mine", 7, 2, Prints("mine.ground", Gait::Boots, 12)},
      {"mine", 4, 3, Vein("brass")},
      {"mine", 3, 2, Fallen({ink("brass", 2), ink("mine.wall", 3), ink("mine.wall", 4)}, 0.7f, 11)},
      {"canyon", 2, 2, Fire("canyon.stone"), true},
      {"canyon", 5, 4, Dried("canyon.ground", 7)},
      {"canyon", 9, 3, Ruts("canyon.ground", 14)},
      {"canyon", 3, 2, Bones, true},
      {"canyon", 8, 2, Prints("canyon.ground", Gait::Hooves, 12)},
      {"bayou", 4, 2, Boards("board", 44, 9, 2), true},
      {"bayou", 5, 4, Dried("bayou.ground", 5)},
      {"bayou", 5, 4, Fallen({ink("bayou.plant", 3), ink("moss", 3), ink("bayou.plant", 2)}, 0.8f, 7)},
      {"bayou", 8, 2, Prints("bayou.ground", Gait::Gator, 12)},
      {"bayou", 4, 3, Fallen({ink("hide", 2), ink("bayou.ground", 1), ink("bayou.stone", 2)}, 0.5f, 3)},
      {"fort", 2, 2, Fire("fort.stone"), true},
      {"fort", 4, 3, Pitch},
      {"fort", 9, 3, Ruts("fort.ground", 12)},
      {"fort", 2, 2, Coil, true},
      {"fort", 6, 2, Prints("fort.ground", Gait::Boots, 10)},
      {"fort", 4, 3, Fallen({ink("straw", 3), ink("straw", 4), ink("hide", 4)}, 0.7f, 2)},
  };
}

}  // namespace

// Pictures are numbered from 0 for each place: the third desert row becomes left_desert_2. A row
// put in between renumbers those of the same place after it, so add new ones at the end of their
// place.
void RemainJobs(Jobs& jobs) {
  jobs.push_back({"places/remains", [](Engine::PackWriter& writer) {
                    std::map<std::string, int> count;
                    for (const Remain& remain : Remains()) {
                      Stage stage(remain.wide, remain.deep);
                      remain.paint(stage);
                      // Comes after painting, since it works on what is already on the stage, and
                      // it takes the ground ramp of the place.
                      if (remain.sunk) stage.Sink(Ramp(std::string(remain.place) + ".ground"));
                      const std::string place = remain.place, n = std::to_string(count[place]++);
                      AddCentred(writer, "left_" + place + "_" + n, stage.Picture(), "places/left/" + place);
                    }
                  }});
}

}  // namespace Forge
