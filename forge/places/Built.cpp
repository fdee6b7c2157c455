// Places that people built: boards, setts, galleries and log walls.
#include <algorithm>
#include <cmath>

#include "forge/places/Tile.h"

namespace Forge {

// Builds five surface sets, one per function, each returned as a Look whose callables choose an
// Ink for a pixel or paint onto a Canvas. Each function first defines a base pattern as a small
// lambda, and the floor variants overlay a mark and fall back to that base, so a change to the
// base shows in nearly every floor. An Ink pairs a colour ramp with a step, from 0 in the deepest
// joints to 4 on glints. The lambdas outlive the function that made them, so the stored ones must
// capture colours, ramps and base patterns by value.
Look Perdition() {
  const Colours c("town");
  const auto boards = [](int x, int y) {
    // Boards are eight rows high, and each has its butt joint in another column: boards 0 to 3
    // give 5, 18, 31 and 12.
    const int board = y / 8, dy = y % 8, end = (board * 13 + 5) % 32;
    // Multiplying y by 4 makes the noise change faster down the board than along it, which draws
    // the grain out along x. Rows eight apart get the same coordinate, so the last argument has to
    // differ per board.
    const float n = Soft(float(x), float(y * 4 % 32), 16, 4, 1 + board);
    int step = n > 0.78f ? 3 : n < 0.14f ? 1 : 2;
    if (dy == 0) step = 3;
    // Runs after the top-edge test so that the seam wins, while the dy check keeps the butt joint
    // from cutting through the step 3 edge row.
    if (dy == 7 || (x == end && dy)) step = 1;
    // Nails sit two columns past the joint. The modulo matters for board 2, whose joint at 31 puts
    // the nails at column 1.
    return x == (end + 2) % 32 && (dy == 2 || dy == 5) ? 1 : step;
  };
  Look look;
  look.floors = {
      [=](int x, int y) {
        return Ink{c.ground, boards(x, y)};
      },
      [=](int x, int y) {
        // Raises rows 9 to 14, the second board without its edge row and seam. Its joint and nails
        // vanish too, because boards() isn't asked there.
        return Ink{c.ground, y / 8 == 1 && y % 8 && y % 8 != 7 ? 3 : boards(x, y)};
      },
      [=](int x, int y) {
        // Scaling y by 1.6 flattens the knot: the ring below 4 reaches three columns either side
        // of x = 14 but only two rows either side of y = 19.
        const float d = std::hypot(float(x) - 14, (float(y) - 19) * 1.6f);
        return Ink{c.ground, d < 2 ? 0 : d < 4 ? 1 : boards(x, y)};
      },
      [=](int x, int y) {
        const float d = std::hypot(float(x) - 16, float(y) - 15) + 3 * Soft(float(x), float(y), 8, 8, 5);
        const int step = boards(x, y);
        // Darkens by one step and leaves seams, joints and nails at 1, so the board layout still
        // reads through the stain.
        return Ink{c.ground, d < 9 && step > 1 ? step - 1 : step};
      },
      [=](int x, int y) {
        const float worn = Inside(x, y, 12) * Soft(float(x), float(y), 16, 8, 9);
        return Ink{c.ground, worn > 0.42f && y % 8 != 7 ? 3 : boards(x, y)};
      },
      [=](int x, int y) {
        const bool patch = x > 8 && x < 23 && y > 8 && y < 23;
        if (!patch) return Ink{c.ground, boards(x, y)};
        // Patch boards start at x = 9 and are five wide, with seams at 13 and 18. The last one is
        // cut to four columns by the patch edge, so it has no seam. Nails fall at x = 11, 16 and
        // 21.
        const int dx = (x - 9) % 5;
        return Ink{c.ground, y == 9 || y == 22 || dx == 4 ? 1 : (y == 11 || y == 20) && dx == 2 ? 0 : dx == 0 ? 3 : 2};
      },
  };
  look.top = [=](int x, int) { return Ink{c.stone, x % 16 == 15 ? 1 : 2}; };
  look.face = [=](int x, int y) {
    if (y >= 19) return Ink{c.stone, y == 19 ? 4 : y == 20 || x % 8 == 7 ? 1 : x % 8 == 0 ? 3 : 2};
    // Every second 16-pixel column is shifted down by 8, giving a half-drop repeat: the motif
    // centre is at (8, 8) in the first column and at (24, 0) and (24, 16) in the next. A distance
    // sum of 2 draws the diamond around it.
    const int sx = std::abs(x % 16 - 8), sy = std::abs((y + (x / 16 % 2) * 8) % 16 - 8);
    return Ink{c.wall, sx + sy == 0 ? 4 : sx + sy == 2 ? 3 : x % 8 == 4 ? 1 : 2};
  };
  const int brass = Ramp("brass"), lamp = Ramp("lamp"), steel = Ramp("steel"), hide = Ramp("hide"), bone = Ramp("bone");
  // Only the indices assigned here get a decoration; the others keep what Look starts with. Within
  // a painter, later calls cover earlier ones, so the order of shapes matters.
  look.faces[1] = [=](Canvas& t) {
    t.Oval(16, 13, 8, 5.6f, {brass, 3});
    t.Oval(16, 13, 6.6f, 4.2f, {steel, 3});
    t.Line(13, 15, 18, 10, {steel, 4}, 1.4f);
    t.Box(15, 7, 2, 1, {brass, 4});
  };
  look.faces[4] = [=](Canvas& t) {
    t.Box(9, 8, 14, 11, {c.stone, 3});
    t.Box(10, 9, 12, 9, {c.shadow, 1});
    for (int x = 10; x < 22; x++) {
      // Columns 10 to 13 and 18 to 21 are curtain, with odd and even columns alternating ramps as
      // folds; 14 to 17 stay lamplit.
      const bool curtain = x < 14 || x > 17;
      t.Box(x, 9, 1, 9, curtain ? Ink{x % 2 ? lamp : c.accent, x % 2 ? 2 : 3} : Ink{lamp, 3});
    }
    t.Box(9, 8, 14, 1, {brass, 2});
  };
  look.faces[5] = [=](Canvas& t) {
    t.Oval(16, 16, 4.4f, 3.2f, {c.stone, 3});
    t.Oval(16, 14, 2.4f, 3.6f, {hide, 3});
    t.Box(15, 16, 2, 2, {hide, 1});
    // Draws each horn piece twice, with s flipping the offset about x = 16, so both sides stay
    // mirrored.
    for (const float s : {-1.f, 1.f}) {
      t.Line(16 + s, 11, 16 + s * 5, 8, {bone, 3}, 1.1f);
      t.Line(16 + s * 3.4f, 9, 16 + s * 4, 6, {bone, 4}, 1);
      t.Line(16 + s * 5, 8, 16 + s * 6.6f, 5.6f, {bone, 3}, 1);
    }
  };
  return look;
}

Look RailYards() {
  const Colours c("city");
  const auto setts = [](int x, int y) {
    const Stone s = Masonry(x, y, {8, 8, 8, 8}, 8, 2, 1);
    const float shade = Scatter(s.id, 1, 1);
    // Where two joints cross the step drops to 0, so this has to come before the test that gives
    // single joints 1.
    if (s.right == 0 && s.down == 0) return 0;
    return s.right == 0 || s.down == 0 ? 1 : 2 + (shade > 0.86f) - (shade < 0.14f);
  };
  Look look;
  look.floors = {
      [=](int x, int y) {
        return Ink{c.ground, setts(x, y)};
      },
      [=](int x, int y) {
        // The product is a density that the scatter value is compared with. With Inside and Soft
        // both at 1 it is 0.24 * 1.3 = 0.312; with Soft at 0 it falls to 0.072. Halving x makes
        // the cinders two pixels wide.
        const float cinders = 0.24f * Inside(x, y, 14) * (0.3f + Soft(float(x), float(y), 8, 8, 9));
        return Scatter(x / 2, y, 9) < cinders ? Ink{c.ground, Scatter(x / 2, y, 4) < 0.3f ? 0 : 1}
                                              : Ink{c.ground, setts(x, y)};
      },
      [=](int x, int y) {
        const int step = setts(x, y);
        const bool wet = Soft(float(x), float(y), 16, 8, 5) * Inside(x, y, 10) > 0.42f;
        // Only stones above step 1 shine, so joints and the darkest setts stay dull under the
        // water. One row in eight gets the stronger glint.
        return Ink{c.ground, wet && step > 1 ? (y % 8 == 1 ? 4 : 3) : step};
      },
      [=](int x, int y) {
        const int step = setts(x, y);
        // A step below 2 means a joint, but also a sett that drew the dark shade, so moss can
        // cover whole dark stones as well.
        const bool moss = step < 2 && Scatter(x / 2, y / 2, 5) * Inside(x, y, 8) > 0.55f;
        return moss ? Ink{c.plant, 3} : Ink{c.ground, step};
      },
      [=](int x, int y) {
        if (Inside(x, y, 4) < 0.9f) return Ink{c.ground, setts(x, y)};
        // Slabs repeat every 12 pixels from 4, so 4 to 27 holds two each way, with seams at 15 and
        // 27 and light edges at 4 and 16.
        const int dx = (x - 4) % 12, dy = (y - 4) % 12;
        return Ink{c.ground, dx == 11 || dy == 11 ? 1 : dx == 0 || dy == 0 ? 3 : 2};
      },
      [=](int x, int y) {
        const int step = setts(x, y);
        const float off = std::min(std::abs(float(x) - 9), std::abs(float(x) - 23));
        // Two bands five pixels wide, centred on x = 9 and x = 23. Taking at least step 2 hides
        // the joints under them, and the centre column gains one more step, so a pale sett there
        // reaches 4.
        return Ink{c.ground, off < 2.6f && Inside(x, y, 5) > 0.5f ? std::max(2, step) + (off < 1) : step};
      },
  };
  look.top = [=](int x, int y) {
    if (x % 32 == 31 || y % 16 == 15) return Ink{c.stone, 0};
    return Ink{c.stone, y % 16 == 0 || Scatter(x / 2, y, 2) < 0.05f ? 2 : 1};
  };
  look.face = [=](int x, int y) {
    const Stone s = Masonry(x, y, {4, 4, 4, 4, 4, 4, 4, 4}, 8, 0, 3);
    const float shade = Scatter(s.id % 128, s.id / 16, 5);
    if (s.right == 0 && s.down == 0) return Ink{c.wall, 0};
    const int step = s.right == 0 || s.down == 0 ? 1 : 2 + (shade > 0.84f) - (shade < 0.2f);
    // Soot takes one step off bricks and joints alike, which keeps the contrast between them.
    // Joint crossings have already returned 0.
    return Ink{c.wall, Soft(float(x), float(y), 16, 16, 7) > 0.62f ? std::max(0, step - 1) : step};
  };
  const int lamp = Ramp("lamp"), linen = Ramp("canvas"), iron = Ramp("iron"), coal = Ramp("coal");
  look.faces[1] = [=](Canvas& t) {
    t.Box(9, 8, 14, 13, {c.stone, 3});
    t.Box(10, 9, 12, 11, {lamp, 2});
    t.Box(11, 10, 6, 6, {lamp, 3});
    for (int x = 11; x < 22; x += 3) t.Box(x, 9, 1, 11, {iron, 1});
    t.Box(8, 21, 16, 2, {c.stone, 4});
  };
  look.faces[2] = [=](Canvas& t) {
    // The first entry names std::array so that the type of the list can be deduced; the others are
    // plain braces converted to it. The sheets overlap by a column or two, and later ones lie on
    // top.
    for (const auto& [x, y, w, h] : {std::array{6, 9, 8, 10}, {12, 12, 8, 11}, {19, 8, 7, 9}}) {
      t.Box(x, y, w, h, {linen, 3});
      t.Box(x, y + h - 1, w, 1, {linen, 1});
      // Line lengths vary with i % 3: on the first sheet, 8 wide, rows 2, 4 and 6 get 4, 5 and 6
      // pixels.
      for (int i = 2; i < h - 2; i += 2) t.Box(x + 1, y + i, w - 2 - i % 3, 1, {coal, 3});
    }
    t.Box(13, 13, 6, 2, {Ramp("danger"), 2});
  };
  look.faces[3] = [=](Canvas& t) {
    for (int y = 6; y < 30; y++) {
      t.Box(14, y, 4, 1, {c.stone, 2});
      t.Put(14, y, {c.stone, 4});
      t.Put(17, y, {c.stone, 0});
    }
    // The brackets come after the pipe because they cross it and must cover its light and dark
    // edges.
    for (const int y : {10, 22}) t.Box(12, y, 8, 2, {c.stone, 3});
  };
  look.faces[5] = [=](Canvas& t) {
    t.Box(9, 11, 14, 13, {c.stone, 2});
    t.Box(10, 12, 12, 11, {coal, 2});
    t.Line(10, 23, 22, 12, {c.stone, 3}, 1.4f);
    t.Box(19, 17, 2, 2, {iron, 4});
  };
  look.faces[6] = [=](Canvas& t) {
    t.Fill([&](int x, int y) {
      // Besides the ragged holes from the scatter test, each fourth row is dropped, so the wall
      // shows through as courses in the faded paint.
      if (x < 5 || x > 27 || y < 8 || y > 23 || Scatter(x, y, 6) < 0.24f || y % 4 == 3) return Ink{};
      const float d = std::hypot(float(x) - 12, float(y) - 15.5f);
      return Ink{d < 5 ? c.accent : linen, d < 5 ? 3 : x > 18 && y % 8 < 4 ? 1 : 2};
    });
  };
  return look;
}

Look Mine() {
  const Colours c("mine");
  const auto slate = [](int x, int y) {
    if (int(Scatter(x / 4, y, 5) * 1023) % 37 == 0) return 3;
    // Asks the flake test about the row above, so a flake at step 3 gets a step 1 shadow right
    // below it. Seed, width and divisor must match the line before, or shadows and flakes drift
    // apart.
    if (int(Scatter(x / 4, y - 1, 5) * 1023) % 37 == 0) return 1;
    return Grain(x / 2, y / 2, 1, 0.06f, 0.08f);
  };
  Look look;
  look.floors = {
      [=](int x, int y) {
        return Ink{c.ground, slate(x, y)};
      },
      [=](int x, int y) {
        // The slate step is handed in as the base, so the ground between pebbles matches the plain
        // floor.
        return Ink{c.ground, Pebbles(x, y, 7, 3, 3, slate(x, y))};
      },
      [=](int x, int y) {
        const bool crack =
            Split(x, y, 2, 3, 17).joint < 1 && Inside(x, y, 8) > 0.3f && Soft(float(x), float(y), 8, 8, 3) > 0.3f;
        return Ink{c.ground, crack ? 0 : slate(x, y)};
      },
      [=](int x, int y) {
        for (int i = 0; i < 6; i++) {
          // For scatter values from 0 up to but not including 1, positions run from 4 to 26, so
          // the two-pixel nugget and the shadow row under it end by 27, inside the 32-pixel tile.
          const int sx = 4 + int(Scatter(i, 1, 15) * 23), sy = 4 + int(Scatter(i, 2, 15) * 23);
          if (y == sy && x == sx) return Ink{c.accent, 4};
          if (y == sy && x == sx + 1) return Ink{c.accent, 1};
          if (y == sy + 1 && (x == sx || x == sx + 1)) return Ink{c.ground, 0};
        }
        return Ink{c.ground, slate(x, y)};
      },
      [=](int x, int y) {
        // Lines nine rows apart that rise one row for every four columns: (0, 9) and (4, 8) both
        // give 0.
        const float drag = std::fmod(float(y) + float(x) * 0.25f, 9.f);
        if (Inside(x, y, 7) > 0.5f && drag < 1) return Ink{c.ground, 1};
        const bool shaving = Inside(x, y, 7) > 0.6f && int(Scatter(x / 3, y, 8) * 1023) % 29 == 0;
        return shaving ? Ink{c.stone, 4} : Ink{c.ground, slate(x, y)};
      },
  };
  look.top = [=](int x, int y) {
    const Patch p = Split(x, y, 3, 3, 31);
    return Ink{c.wall, p.joint < 1.2f ? 0 : 1 + (p.dx + p.dy < -1.5f)};
  };
  look.face = [=](int x, int y) {
    const Patch p = Split(x, y, 4, 4, 51, 0.9f);
    return Ink{c.wall, p.joint < 1.2f ? 0 : 2 + (p.dx * 0.6f + p.dy < -2.4f) - (p.dx * 0.5f + p.dy > 1.8f)};
  };
  const int lamp = Ramp("lamp"), bone = Ramp("bone");
  look.faces[1] = [=](Canvas& t) {
    for (int i = 0; i < 20; i++) {
      // The integer i / 2 lifts the vein one row every two columns, and the sine adds a wobble of
      // at most three rows.
      const int x = 6 + i, y = 20 - i / 2 + int(3 * std::sin(float(i) * 0.7f));
      t.Box(x, y, 1, 2 + i % 2, {c.accent, 2 + i % 3});
    }
  };
  look.faces[3] = [=](Canvas& t) {
    t.Box(13, 9, 6, 22, {c.stone, 2});
    t.Box(13, 9, 2, 22, {c.stone, 3});
    t.Box(18, 9, 1, 22, {c.stone, 0});
    // The cap beam is painted after the post and covers its top row, so the two meet without a
    // gap.
    t.Box(8, 6, 16, 4, {c.stone, 3});
    t.Box(8, 9, 16, 1, {c.stone, 0});
  };
  look.faces[4] = [=](Canvas& t) {
    t.Oval(16, 16, 6, 7, {c.shadow, 1});
    t.Oval(16, 18, 4, 4.4f, {lamp, 0});
    t.Box(15, 17, 2, 5, {bone, 3});
    t.Box(15, 14, 2, 3, {lamp, 4});
    t.Box(11, 22, 10, 1, {c.wall, 3});
  };
  look.faces[6] = [=](Canvas& t) {
    for (int y = 8; y < 27; y++) {
      // The cast truncates toward zero, so x stays between 14 and 16 and the two-pixel core sways
      // by one pixel at most.
      const int x = 15 + int(1.6f * std::sin(float(y) * 0.5f));
      t.Box(x, y, 2, 1, {c.ground, 3});
      t.Put(x - 1, y, {c.plant, 2});
      t.Put(x + 2, y, {c.plant, 1 + y % 2});
    }
  };
  look.faces[7] = [=](Canvas& t) {
    for (int i = 0; i < 4; i++) {
      t.Box(3, 8 + i * 4, 26, 3, {c.stone, 2});
      t.Box(3, 8 + i * 4, 26, 1, {c.stone, 3});
      t.Box(3, 11 + i * 4, 26, 1, {c.stone, 0});
    }
    // The uprights span rows 8 to 23, exactly the four planks with their gaps, and are painted
    // last to lie across them.
    t.Box(6, 8, 2, 16, {c.stone, 1});
    t.Box(24, 8, 2, 16, {c.stone, 1});
  };
  return look;
}

Look Fort() {
  const Colours c("fort");
  const auto gravel = [](int x, int y) {
    const int grain = int(Scatter(x / 2, y / 2, 1) * 1023) % 15;
    // The dark speck is tested per pixel and wins over the grain, which is chosen per 2 by 2
    // block.
    return int(Scatter(x, y, 5) * 1023) % 211 == 0 ? 0 : grain == 0 ? 3 : grain == 1 ? 1 : 2;
  };
  Look look;
  look.floors = {
      [=](int x, int y) {
        return Ink{c.ground, gravel(x, y)};
      },
      [=](int x, int y) {
        // Folds the right half onto the left so that one set of tests draws both ruts: x = 21
        // becomes 9. The columns are 9 to 11 and 21 to 23, and the middle one breaks every third
        // row. A rut of 0 matches nothing.
        const int rut = y > 2 && y < 29 ? (x > 15 ? x - 12 : x) : 0;
        return Ink{c.ground, rut == 9 || (rut == 10 && y % 3) ? 1 : rut == 11 ? 3 : gravel(x, y)};
      },
      [=](int x, int y) {
        // Dividing y by 3 makes each blade three pixels tall, and its top pixel, where y % 3 is 0,
        // gets the brighter step.
        const bool grass =
            Soft(float(x), float(y), 8, 8, 7) * Inside(x, y, 10) > 0.36f && int(Scatter(x, y / 3, 3) * 1023) % 3 == 0;
        return grass ? Ink{c.plant, y % 3 ? 3 : 4} : Ink{c.ground, gravel(x, y)};
      },
      [=](int x, int y) {
        for (int i = 0; i < 4; i++) {
          // Prints start at (5, 5), (11, 14), (17, 13) and (23, 22), so left and right feet
          // alternate. Row py + 3 is skipped to part sole from heel, and row py + 5 is the raised
          // rim.
          const int px = 5 + i * 6, py = 5 + (i & 1) * 5 + i * 4;
          if (x < px || x >= px + 3) continue;
          if (y >= py && y < py + 5 && y != py + 3) return Ink{c.ground, 1};
          if (y == py + 5) return Ink{c.ground, 3};
        }
        return Ink{c.ground, gravel(x, y)};
      },
      [=](int x, int y) {
        const bool raked = Inside(x, y, 6) > 0.5f;
        // Adding 32 keeps the dividend positive where the sine pulls it below zero: at y = 0 with
        // an offset of -1, the remainder is 3 rather than -1. Being a multiple of 4, it doesn't
        // shift the lines.
        const int line = (y + int(2 * std::sin(float(x) * 0.2f)) + 32) % 4;
        return Ink{c.ground, raked && line == 0 ? 1 : raked && line == 1 ? 3 : gravel(x, y)};
      },
      [=](int x, int y) {
        const float lime = Soft(float(x), float(y), 8, 8, 27) * Inside(x, y, 11);
        return Ink{c.ground, lime > 0.3f && Scatter(x, y, 2) < 0.5f * lime ? 3 : gravel(x, y)};
      },
  };
  look.top = [=](int x, int y) {
    const int lx = x % 16 - 8, ly = y % 16 - 8;
    // The half pixel centres the circle between pixels, since lx and ly run from -8 to 7 and would
    // otherwise be lopsided.
    const float d = std::hypot(float(lx) + 0.5f, float(ly) + 0.5f);
    if (d > 7.7f) return Ink{c.shadow, 1};
    // One scatter value per 16-pixel log end picks a steep or a shallow crack, so the whole log
    // agrees on it.
    const bool split = Scatter(x / 16, y / 16, 5) > 0.5f ? ly > 0 && lx == ly / 3 : lx > 0 && ly == lx / 4;
    return Ink{c.wall, d > 6.4f || split ? 1 : (d < 5.2f && d > 4.2f) || d < 2 ? 3 : 2};
  };
  look.face = [=](int x, int y) {
    // Shades across one upright log, eight columns wide: light near the left, falling to 0 in the
    // gap. The band in rows 11 to 13 keeps that gap dark too.
    constexpr int round[] = {1, 3, 3, 2, 2, 2, 1, 0};
    const int q = x % 8;
    if (y >= 11 && y <= 13) return Ink{c.wall, q == 7 ? 0 : y == 11 ? 4 : y == 12 ? 2 : 0};
    const int step = round[q];
    return Ink{c.wall, step > 1 && Soft(float(x), float(y), 2, 16, 5) > 0.84f ? step - 1 : step};
  };
  const int iron = Ramp("iron"), linen = Ramp("canvas"), coal = Ramp("coal");
  look.faces[1] = [=](Canvas& t) {
    t.Box(13, 14, 5, 10, {c.wall, 4});
    t.Box(14, 15, 3, 8, {c.shadow, 0});
  };
  look.faces[3] = [=](Canvas& t) {
    t.Box(15, 10, 3, 1, {iron, 3});
    t.Line(16, 11, 13, 16, {c.stone, 2}, 1);
    t.Line(17, 11, 20, 16, {c.stone, 2}, 1);
    t.Oval(16.5f, 19, 4.4f, 4.2f, {c.accent, 2});
    t.Oval(15.6f, 18, 2.6f, 2.4f, {c.accent, 3});
    t.Box(15, 14, 3, 2, {iron, 4});
  };
  look.faces[4] = [=](Canvas& t) {
    t.Box(11, 9, 11, 14, {linen, 3});
    t.Box(11, 22, 11, 1, {linen, 1});
    t.Box(13, 11, 7, 2, {coal, 2});
    for (int y = 15; y < 21; y += 2) t.Box(13, y, 7 - y % 3, 1, {coal, 3});
  };
  look.faces[5] = [=](Canvas& t) {
    for (int y = 5; y < 32; y++) {
      for (int x = 8; x < 15; x++) t.Put(x, y, {c.stone, x == 8 ? 2 : x < 11 ? 4 : x < 14 ? 3 : 1});
    }
    t.Box(8, 12, 7, 2, {c.wall, 3});
  };
  look.faces[6] = [=](Canvas& t) {
    for (int i = 0; i < 7; i++) {
      const float x = 6 + 20 * Scatter(i, 1, 7), y = 9 + 13 * Scatter(i, 2, 7);
      t.Disc(x, y, 1.8f, {c.wall, 4});
      // The dark disc is smaller and moved 0.4 down and right, which leaves a wider splintered rim
      // at the upper left.
      t.Disc(x + 0.4f, y + 0.4f, 1.1f, {c.shadow, 0});
    }
  };
  look.faces[7] = [=](Canvas& t) {
    // Spans all 32 columns, so the rail carries on where such tiles stand side by side.
    t.Box(0, 17, 32, 4, {iron, 2});
    t.Box(0, 17, 32, 1, {iron, 4});
    t.Box(0, 21, 32, 1, {c.shadow, 0});
    for (int x = 4; x < 32; x += 8) t.Box(x, 18, 2, 2, {iron, 4});
  };
  return look;
}

Look ShopInside() {
  const Colours c("shop");
  const auto pine = [](int x, int y) {
    const int board = x / 8, dx = x % 8;
    const float n = Soft(float(x * 4 % 32), float(y), 4, 16, 1 + board);
    // Boards run down here, so x and y swap roles compared with the town boards. Joints fall at
    // rows 9, 20, 31 and 10, and the dx check leaves the light left edge whole.
    if (y == (board * 11 + 9) % 32 && dx) return 1;
    return dx == 0 ? 3 : dx == 7 ? 1 : n > 0.8f ? 3 : n < 0.14f ? 1 : 2;
  };
  Look look;
  look.floors = {
      [=](int x, int y) {
        return Ink{c.ground, pine(x, y)};
      },
      [=](int x, int y) {
        return Ink{c.ground, x / 8 == 2 && x % 8 && x % 8 != 7 ? 3 : pine(x, y)};
      },
      [=](int x, int y) {
        // Here x is the scaled axis, so the knot is taller than wide and follows the grain of the
        // upright boards.
        const float d = std::hypot((float(x) - 12) * 1.6f, float(y) - 14);
        return Ink{c.ground, d < 2 ? 0 : d < 4 ? 1 : pine(x, y)};
      },
      [=](int x, int y) {
        const bool worn = Inside(x, y, 12) * Soft(float(x), float(y), 8, 16, 9) > 0.4f;
        return Ink{c.ground, worn && x % 8 != 7 ? 3 : pine(x, y)};
      },
  };
  look.top = [=](int x, int) { return Ink{c.stone, x % 8 == 7 ? 0 : x % 8 == 0 ? 2 : 1}; };
  look.face = [=](int x, int y) {
    if (y >= 26) return Ink{c.stone, y == 26 ? 3 : 2};
    return Ink{c.wall, x % 4 == 3 ? 1 : x % 4 == 0 ? 3 : 2};
  };
  const int glass = Ramp("glass"), steel = Ramp("steel"), iron = Ramp("iron"), linen = Ramp("canvas"),
            sky = Ramp("water"), coal = Ramp("coal");
  look.faces[1] = [=](Canvas& t) {
    t.Box(2, 8, 28, 16, {c.shadow, 2});
    for (const int shelf : {14, 23}) {
      for (int i = 0; i < 7; i++) {
        // The shelf row is part of the scatter input, so the two shelves get different heights.
        // Goods are placed at shelf - h and so stand on the board whatever their height.
        const int h = 3 + int(Scatter(i, shelf, 3) * 3), x = 3 + i * 4,
                  ramp = i % 3 == 0   ? c.accent
                         : i % 3 == 1 ? glass
                                      : steel;
        t.Box(x, shelf - h, 3, h, {ramp, 2});
        t.Box(x, shelf - h, 1, h, {ramp, 3});
        if (i % 3 == 1) t.Put(x + 1, shelf - h - 1, {ramp, 3});
      }
      t.Box(2, shelf, 28, 1, {c.stone, 4});
      t.Box(2, shelf + 1, 28, 1, {c.stone, 1});
    }
  };
  look.faces[2] = [=](Canvas& t) {
    t.Box(9, 8, 14, 14, {c.stone, 3});
    t.Box(10, 9, 12, 12, {sky, 3});
    t.Box(15, 9, 1, 12, {c.stone, 3});
    // The curtain goes over panes that are already painted, which relies on Fill leaving a pixel
    // alone when it gets an empty Ink. Rows 9 to 11 form the valance across the full width.
    t.Fill([&](int x, int y) {
      const bool curtain = y > 8 && y < 21 && (x == 10 || x == 11 || x == 20 || x == 21 || (x > 9 && x < 22 && y < 12));
      return curtain ? Ink{(x + y) % 2 ? linen : c.accent, 3} : Ink{};
    });
  };
  look.faces[3] = [=](Canvas& t) {
    t.Box(9, 9, 14, 11, {c.stone, 3});
    t.Box(10, 10, 12, 9, {sky, 4});
    t.Box(10, 15, 12, 4, {c.plant, 3});
    t.Line(10, 15, 15, 12, {c.plant, 2}, 1);
    t.Line(15, 12, 21, 16, {c.plant, 2}, 1);
  };
  look.faces[4] = [=](Canvas& t) {
    t.Box(5, 9, 22, 1, {c.stone, 3});
    for (int i = 0; i < 3; i++) {
      const float x = 9 + float(i) * 7, r = 3.2f - float(i) * 0.5f;
      t.Box(int(x), 10, 1, 4, {iron, 3});
      // Centring the disc at 14 + r keeps the top of each pan at row 14, just under its hook,
      // while the radius shrinks from 3.2 to 2.7 and 2.2.
      t.Disc(x + 0.5f, 14 + r, r, {iron, 2});
      t.Disc(x, 13.5f + r, r - 1.4f, {iron, 3});
    }
  };
  look.faces[5] = [=](Canvas& t) {
    t.Box(11, 9, 10, 13, {linen, 4});
    t.Box(11, 9, 10, 3, {c.accent, 2});
    for (int y = 14; y < 21; y += 2) {
      for (int x = 12; x < 20; x += 2) t.Put(x, y, {coal, 3});
    }
  };
  return look;
}

}  // namespace Forge
