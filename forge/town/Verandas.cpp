/*
 * Draws eight porch fronts, one function for each kind of house, and lists them by name in a table
 * at the end. Each function takes the porch width w, makes a Relief a little wider than that, and
 * fills it from shared helpers for floor edge, railings, posts, lamps and stairs or from its own
 * shapes. Heights are counted from VerandaStep, the level of the porch floor, and a greater depth
 * is nearer to the viewer. Beside and Posts must get the same gap, or the posts no longer meet the
 * ends of the railing.
 */
#include "forge/places/PropModel.h"
#include "forge/town/Houses.h"
#include "forge/town/Joinery.h"

// The front edge of each house's porch, as seen from a room whose near wall is cut away. There is always a gap in the
// middle, with stairs that go down `VerandaStep` pixels.
namespace Forge {

using namespace Mat;

namespace {

constexpr int Gap = 92, Lamps = 56;  // width of the gap, and distance of the lamps from its middle

// Draws from the top step down: each further one is 5 pixels lower, 4 wider and 5 nearer. The top
// step ends level with the floor edge at VerandaStep + 2, and with three steps the lowest starts
// at VerandaStep - 13.
void Stairs(Relief& f, int ramp, int steps = 3) {
  for (int i = 0; i < steps; i++) {
    f.Rect(0, VerandaStep - 5 * i - 3, Gap + 4 * i, 5, float(10 + 5 * i), [=](int x, int y) {
      return Ink{ramp, y > 2 ? 4 : x % 31 == 0 ? 1 : 2};
    });
  }
}

// The edge of the porch floor, with a lattice below it.
void Edge(Relief& f, int w, int ramp) {
  f.Rect(0, 5, w, VerandaStep - 5, 0, [](int x, int y) {
    // The laths are two sets of crossing diagonals, 2 pixels in every 8. Adding 800, a multiple of
    // 8, leaves the pattern alone but keeps x - y from going negative, where the remainder would
    // be below 2 for every pixel.
    const bool lath = (x + y) % 8 < 2 || (x - y + 800) % 8 < 2;
    return Ink{lath ? Board : Coal, lath ? 2 : 0};
  });
  f.Rect(0, VerandaStep - 2, w + 4, 4, 5, LevelBoards(ramp, 3, 2, 4));
}

void LampPosts(Relief& f, int ramp, int at = Lamps, int thick = 6) {
  for (const int side : {-1, 1}) {
    Post(f, side * at, VerandaStep, 44, ramp, 3, 11, thick);
    f.Lamp(side * at, VerandaStep + 52, 14);
  }
}

// Builds both halves of a railing beside the gap: build gets the middle and the width of each, and its side.
template <class Build>
void Beside(int w, Build build, int gap = Gap) {
  // With w = 492 and a gap of 92, each half is 200 wide and its middle is 146 from the centre, so
  // it runs from 46 out to 246, the end of the porch.
  const int wide = (w - gap) / 2;
  for (const int side : {-1, 1}) build(side * (gap + wide) / 2, wide, side);
}

void Posts(Relief& f, int w, int every, int h, int ramp, int thick, int gap = Gap) {
  // Here every is the least distance between posts, since the count of sections is rounded down.
  // For a half of 200 and every = 72 there are 2 sections, with posts at 46, 146 and 246. The
  // minimum of 1 prevents a division by zero when the half is shorter than every.
  const int count = std::max(1, (w - gap) / 2 / every);
  for (int i = 0; i <= count; i++) {
    // Multiplying by i before dividing keeps rounding errors from adding up, so the last post
    // lands exactly on the end of the railing.
    const int x = gap / 2 + (w - gap) / 2 * i / count;
    for (const int side : {-1, 1}) Post(f, side * x, VerandaStep, h, ramp, 3, 9, thick);
  }
}

Relief Saloon(int w) {  // a turned and painted railing
  Relief f(w + 16, VerandaStep + 66);
  const int red = Ramp("brick"), gold = Ramp("i.gold");
  Edge(f, w, Board);
  Beside(w, [&](int x, int wide, int) {
    Railing(f, x, VerandaStep + 2, wide, 17, red, 3, 7, true);
    // Gilds the top two rows of the railing, which ends at VerandaStep + 19.
    f.Rect(x, VerandaStep + 17, wide, 2, 9, Plain(gold, 2));
  });
  Posts(f, w, 72, 25, red, 7);
  LampPosts(f, red);
  Stairs(f, Board);
  return f;
}

Relief Sheriff(int w) {  // a rail to tie horses to
  Relief f(w + 16, VerandaStep + 66);
  Edge(f, w, Plank);
  Beside(w, [&](int x, int wide, int) {
    f.Rect(x, VerandaStep + 17, wide, 5, 7, [](int dx, int y) {
      return Ink{Bark, y > 3 ? 4 : Hash(dx / 9, y, 2) < 0.2f ? 2 : 3};
    });
    for (const int ring : {-wide / 4, wide / 4}) {
      // The loop is 9 high around a rail of 5, so it shows 2 pixels above and below it. The loose
      // end below overlaps the loop by one row to leave no break.
      f.Rect(x + ring, VerandaStep + 15, 7, 9, 9, Plain(Straw, 2));  // a rope
      f.Rect(x + ring + 2, VerandaStep + 6, 2, 10, 9, Plain(Straw, 2));
    }
  });
  Posts(f, w, 90, 25, Bark, 8);
  LampPosts(f, Bark, Lamps, 8);
  Stairs(f, Plank, 2);
  return f;
}

// The goods stand at fixed distances from the middle and do not move with w. The outer sack
// reaches 235 pixels out, so the porch must be at least 470 wide to hold them.
Relief Store(int w) {  // goods
  Relief f(w + 16, VerandaStep + 66);
  const int green = Ramp("hub.plant"), red = Ramp("brick");
  f.Rect(0, 2, w, VerandaStep, 2, Stripes(green, Linen, 12));
  f.Rect(0, VerandaStep - 2, w + 4, 4, 5, LevelBoards(Board, 3, 2, 4));
  const auto crate = [&](int x, int wide, int fruit) {
    f.Rect(x, VerandaStep + 14, wide - 4, 5, 6, [=](int dx, int y) {
      const int at = dx % 5;
      // A fruit takes 5 columns. In the top row only the middle three are filled, which makes the
      // row of fruit look round, and the crate in front hides the lowest row.
      return y < 4 || (at > 0 && at < 4) ? Ink{fruit, at == 1 && y > 2 ? 4 : at == 4 ? 1 : 3} : Ink{};
    });
    f.Rect(x, VerandaStep + 2, wide, 13, 8, [=](int dx, int y) {
      return Ink{Plank, dx < 2 || dx >= wide - 2 ? 4 : y % 4 == 0 ? 1 : 3};
    });
  };
  const auto barrel = [&](int x) {
    f.Rect(x, VerandaStep + 2, 16, 21, 8, [](int dx, int y) {
      // Cutting the end columns near the top and bottom leaves a belly in rows 4 to 16, just wide
      // enough to hold both hoops.
      if ((dx == 0 || dx == 15) && (y < 4 || y > 16)) return Ink{};
      if (y == 5 || y == 15) return Ink{Iron, dx < 6 ? 3 : 2};
      return Ink{Plank, y > 18 ? 4 : dx < 3 ? 3 : dx < 8 ? 4 : dx < 12 ? 3 : 1};
    });
  };
  const auto sack = [&](int x) {
    f.Rect(x, VerandaStep + 2, 18, 17, 8, [](int dx, int y) {
      // Pixels to leave out at each side in this row: the 18 pixel sack narrows to 12 and then to
      // 8 at the neck, and its bottom corners are rounded by one.
      const int in = y > 12 ? 5 : y > 10 ? 3 : y < 2 ? 1 : 0;
      if (dx < in || dx > 17 - in) return Ink{};
      return Ink{Sacking, y == 12 ? 1 : dx < 5 ? 4 : dx < 12 ? 3 : 2};
    });
  };
  for (const int side : {-1, 1}) {
    crate(side * 82, 26, red);
    crate(side * 112, 26, side < 0 ? Ramp("mustard") : green);
    barrel(side * 150);
    barrel(side * 170);
    sack(side * 204);
    sack(side * 226);
  }
  // A spacing of 400 gives a single section on any porch narrower than 892, so posts stand only at
  // the gap and at the outer ends, clear of the goods.
  Posts(f, w, 400, 25, Plank, 7);
  LampPosts(f, Plank);
  Stairs(f, Board);
  return f;
}

Relief Gunsmith(int w) {  // a chain between stones
  Relief f(w + 16, VerandaStep + 66);
  f.Rect(0, 3, w, VerandaStep - 1, 2, Bricks(Ramp("town.stone"), 3, 6));
  f.Rect(0, VerandaStep - 1, w + 4, 4, 5, Ashlar(Rock, 3, 3, 30, 4));
  Beside(w, [&](int x, int wide, int) {
    constexpr int links = 52;
    f.Rect(x, VerandaStep + 4, wide, 20, 5, [=](int dx, int y) {
      // Over one span u runs from -1 to nearly 1, so the chain hangs from row 17 at a stone down
      // to row 6 halfway. The stones below are set at multiples of links from the same left end,
      // which keeps them where the chain is highest.
      const float u = float(dx % links) / links * 2 - 1, sag = 6 + 11 * u * u;
      return std::abs(float(y) - sag) < 1.6f && dx % 4 < 3 ? Ink{Steel, dx % 4 == 0 ? 3 : 1} : Ink{};
    });
    for (int i = 0; i <= wide / links; i++) {
      f.Rect(x - wide / 2 + i * links, VerandaStep + 1, 12, 22, 8, [](int dx, int y) {
        if (y > 19 && (dx < 2 || dx > 9)) return Ink{};
        return Ink{Rock, y > 18 || dx < 2 ? 4 : dx < 7 ? 3 : 2};
      });
    }
  });
  LampPosts(f, Iron, Lamps, 5);
  Stairs(f, Rock);
  return f;
}

Relief Bank(int w) {  // marble steps and the bases of columns
  Relief f(w + 16, VerandaStep + 66);
  const int pale = Ramp("fort.stone");
  for (int i = 0; i < 3; i++) {
    f.Rect(0, VerandaStep - 5 * i - 3, w - 12 + 6 * i, 6, float(4 + 5 * i), [=](int x, int y) {
      // Adding 20 * i moves the joints from step to step, so that they do not form one line down
      // the stairs.
      return Ink{pale, y > 3 ? 4 : (x + 20 * i) % 58 == 0 ? 1 : 2};
    });
  }
  for (const int side : {-1, 1}) {
    for (const int x : {84, 164, 240}) {
      f.Rect(side * x, VerandaStep + 2, 34, 7, 16, Plain(pale, 3));
      f.Rect(side * x, VerandaStep + 9, 28, 4, 18, Plain(pale, 3));
      f.Rect(side * x, VerandaStep + 13, 22, 20, 15, [=](int dx, int) {
        return Ink{pale, dx % 5 == 4 ? 1 : dx < 5 ? 4 : dx < 14 ? 3 : 2};
      });
      f.Rect(side * x, VerandaStep + 33, 22, 7, 15, [=](int dx, int y) {  // blocks of stone like those of the wall
        const float u = (float(dx) - 10.5f) / 11, v = (float(y) - 1) / 6;
        // Keeps the part of the block inside an ellipse centred near its bottom: all 22 columns in
        // row 0, but only 12 in row 6.
        return u * u + v * v < 1 ? Ink{pale, 4} : Ink{};
      });
    }
  }
  LampPosts(f, Brass, 52, 4);
  return f;
}

Relief Stable(int w) {  // a corral
  constexpr int gap = 196;
  Relief f(w + 16, VerandaStep + 66);
  Beside(
      w,
      [&](int x, int wide, int) {
        for (const int y : {5, 15, 25}) {
          f.Rect(x, VerandaStep + y - 4, wide, 5, 6, [=](int dx, int dy) {
            // The height y of the rail goes into the hash, so the three rails do not repeat the
            // same grain.
            return Ink{Plank, dy == 4 ? 4 : dy == 0 ? 1 : Hash((dx + y * 9) / 13, dy, 5) < 0.2f ? 2 : 3};
          });
        }
      },
      gap);
  const int count = (w - gap) / 2 / 62;
  for (int i = 0; i <= count; i++) {
    for (const int side : {-1, 1}) {
      const int x = gap / 2 + (w - gap) / 2 * i / count;
      // The hash makes the posts slightly uneven, and side + 2 gives 1 or 3, so the two halves are
      // not mirror images.
      f.Rect(side * x, VerandaStep - 4, 9, 36 + int(4 * Hash(i, side + 2, 3)), 9, [](int dx, int y) {
        return Ink{Bark, dx < 2 ? 4 : dx < 6 ? 3 : Hash(dx, y / 5, 3) < 0.3f ? 1 : 2};
      });
    }
  }
  // These hang above the first post on each side, which stands at gap / 2.
  for (const int side : {-1, 1}) f.Lamp(side * gap / 2, VerandaStep + 42, 14);
  return f;
}

Relief Doctor(int w) {  // a white fence with flowers
  Relief f(w + 16, VerandaStep + 66);
  Edge(f, w, Whitewash);
  Beside(w, [&](int x, int wide, int side) {
    Railing(f, x, VerandaStep + 2, wide, 17, Whitewash, 3, 7, false);
    for (const int box : {-wide / 4, wide / 4}) {
      // The product is positive for the outer box of either half, so roses are always outside and
      // the colours mirror each other.
      FlowerBox(f, x + box, VerandaStep + 14, 44, box * side > 0 ? Ramp("rose") : Ramp("mustard"), 9);
    }
  });
  Posts(f, w, 100, 25, Whitewash, 7);
  LampPosts(f, Whitewash);
  for (const int side : {-1, 1}) {  // a red cross below each lamp
    // The plate and both bars share the middle VerandaStep + 28.5. The bars lie one step nearer
    // than the plate, and the plate nearer than the lamp post.
    f.Rect(side * Lamps, VerandaStep + 20, 17, 17, 13, Plain(Linen, 4));
    f.Rect(side * Lamps, VerandaStep + 27, 11, 3, 14, Plain(Danger, 2));
    f.Rect(side * Lamps, VerandaStep + 23, 3, 11, 14, Plain(Danger, 2));
  }
  Stairs(f, Whitewash);
  return f;
}

Relief Church(int w) {  // a low iron fence
  Relief f(w + 16, VerandaStep + 66);
  Beside(w, [&](int x, int wide, int) {
    f.Rect(x, VerandaStep - 4, wide, 5, 3, Ashlar(Rock, 2, 5, 34, 5));
    f.Rect(x, VerandaStep + 1, wide, 23, 5, [](int dx, int y) {
      const int at = dx % 9;
      // The two rails are tested first so that they run unbroken across the bars, which repeat
      // every 9 pixels. The next test widens each bar to 3 pixels near its tip.
      if (y == 4 || y == 5 || y == 16 || y == 17) return Ink{Iron, y % 2 ? 3 : 2};
      if (y > 18 && y < 22 && at < 3) return Ink{Iron, at == 0 ? 4 : 3};
      return at == 1 ? Ink{Iron, 3} : Ink{};
    });
  });
  for (const int side : {-1, 1}) {
    // The pillars cover both ends of the fence: the inner one spans 43 to 61 while the fence
    // starts at 46.
    for (const int x : {Lamps - 4, w / 2 - 6}) {
      f.Rect(side * x, VerandaStep - 4, 18, 36, 9, Ashlar(Rock, 3, x, 18, 9));
      f.Rect(side * x, VerandaStep + 32, 22, 5, 11, Plain(Rock, 3));
    }
    f.Lamp(side * (Lamps - 4), VerandaStep + 45, 14);
  }
  return f;
}

}  // namespace

// The builders share one signature, a width in and a Relief out. The bound is written out, so a
// ninth house needs it raised.
const Veranda Verandas[8] = {{"saloon", Saloon}, {"sheriff", Sheriff}, {"store", Store},   {"gunsmith", Gunsmith},
                             {"bank", Bank},     {"stable", Stable},   {"doctor", Doctor}, {"church", Church}};

}  // namespace Forge
