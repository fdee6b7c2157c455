#include "forge/painted/Papers.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "forge/painted/Landscape.h"
#include "forge/painted/Portraits.h"
#include "forge/people/PersonModel.h"

namespace Forge {

namespace {

// The shades of paper, from a stain to the light on a fold.
using Tones = std::array<uint32_t, 6>;
constexpr Tones Yellowed{0x8A6238, 0xB48C58, 0xCCAA74, 0xDCC08C, 0xE6CE9E, 0xF2E2BC};
constexpr Tones Shaded{0x2A1E14, 0x40301F, 0x4C3A28, 0x564330, 0x604C37, 0x6E5842};
constexpr Tones Fine{0xB09468, 0xD0B88C, 0xE2CEA6, 0xECDCBA, 0xF2E6C8, 0xFAF2DC};

// The distance to the torn edge of a sheet, negative outside it.
float Inside(int x, int y, int w, int h, float torn, int seed) {
  const auto side = [&](int depth, int along, int s) {
    const float ragged =
        torn * (0.65f * Noise(float(along) / 7, float(s), seed) + 0.35f * Noise(float(along) / 2, float(s), seed + 1));
    return float(depth) - ragged;
  };
  return std::min({side(x, y, 1), side(w - 1 - x, y, 2), side(y, x, 3), side(h - 1 - y, x, 4)});
}

Rgba Pulp(const Tones& tones, int x, int y, float cloud, float shade, int seed) {
  const float grain = Hash(x, y, seed);
  float tone = 3.5f + (cloud - 0.5f) * 2.1f + shade + Dither(x, y) * 0.7f;
  if (grain < 0.03f) tone -= 0.8f;
  if (grain > 0.985f) tone += 0.8f;
  if (Hash(x / 5, y, seed + 3) < 0.012f) tone -= 0.7f;  // fibres
  return Hex(tones[size_t(std::clamp(int(std::floor(tone)), 0, 5))]);
}

Rgba Fibre(const Tones& tones, int x, int y, float shade, int seed) {
  return Pulp(tones, x, y, FractalNoise(float(x) / 46, float(y) / 38, seed, 64), shade, seed);
}

// The cover of a book: grained, stitched leather, brass at its corners.
Rgba Bound(int x, int y, int w, int h) {
  static const int leather = Ramp("leather"), brass = Ramp("brass");
  const int out = std::min({x, w - 1 - x, y, h - 1 - y});
  const int corner = std::min(x, w - 1 - x) + std::min(y, h - 1 - y);
  if (corner < 5) return {};
  if (corner < 44) {
    const bool rivet = std::hypot(float(std::min(x, w - 1 - x)) - 8, float(std::min(y, h - 1 - y)) - 8) < 2.6f;
    const int metal = corner > 41 || out == 0   ? 1
                      : corner == 38            ? 1
                      : corner == 39 || out < 2 ? 4
                      : rivet                   ? 4
                      : corner < 16             ? 3
                                                : 2;
    return Shade(brass, metal);
  }
  int step = y < 4 || x < 4 ? 3 : y > h - 5 || x > w - 5 ? 1 : 2;
  if (Noise(float(x) / 1.7f, float(y) / 1.7f, 3, 512) > 0.68f) step--;
  if (out == 0) step = 0;
  if (out == 3 && (x + y) % 6 < 3) step = 4;
  return Shade(leather, step);
}

void Ring(Engine::Image& image, float cx, float cy, float r, Rgba stain) {  // the stain of a cup
  for (int y = 0; y < image.h; y++) {
    for (int x = 0; x < image.w; x++) {
      const float d = std::abs(std::hypot(float(x) - cx, float(y) - cy) - r), n = Noise(float(x) / 6, float(y) / 6, 9);
      if (image.At(x, y).a && d < 1.2f && n > 0.36f) image.At(x, y) = Lerp(image.At(x, y), stain, 0.28f);
      if (image.At(x, y).a && d >= 1.2f && d < 2.4f && n > 0.55f) image.At(x, y) = Lerp(image.At(x, y), stain, 0.14f);
    }
  }
}

void Nail(Engine::Image& image, int x, int y) {
  const int iron = Ramp("iron");
  for (int j = -2; j <= 2; j++) {
    for (int i = -2; i <= 2; i++) {
      if (i * i + j * j > 5) continue;
      image.At(x + i + 1, y + j + 2) = Lerp(image.At(x + i + 1, y + j + 2), Hex(0x20140C), 0.55f);
    }
  }
  for (int j = -2; j <= 2; j++) {
    for (int i = -2; i <= 2; i++) {
      if (i * i + j * j <= 5) image.At(x + i, y + j) = Shade(iron, i + j < -1 ? 4 : i + j > 1 ? 1 : 2);
    }
  }
}

}  // namespace

Engine::Image Poster(bool met) {
  const Tones& tones = met ? Yellowed : Shaded;
  const Rgba ink = met ? Hex(0x4A2E1C) : Hex(0x241810);
  Engine::Image sheet(152, 228);
  for (int y = 0; y < sheet.h; y++) {
    for (int x = 0; x < sheet.w; x++) {
      const float in = Inside(x, y, sheet.w, sheet.h, 3.4f, 21);
      if (in < 0) continue;
      float shade = in < 1 ? -1.6f : in < 6 ? -0.7f * (1 - in / 6) : 0;
      // Folds
      for (const float fold : {float(x - 76), float(y - 112)})
        shade += fold >= 0 && fold < 1 ? -0.75f : fold >= 1 && fold < 2 ? 0.6f : 0;
      shade += 0.4f - 0.8f * float(x + y) / float(sheet.w + sheet.h);
      sheet.At(x, y) = Fibre(tones, x, y, shade, 5);
    }
  }
  // The printer's border: a thick line, a thin one, a star at each corner
  for (int y = 4; y < sheet.h - 4; y++) {
    for (int x = 4; x < sheet.w - 4; x++) {
      const int across = std::min(x - 4, sheet.w - 5 - x), down = std::min(y - 4, sheet.h - 5 - y);
      const int edge = std::min(across, down);
      const bool corner = across < 5 && down < 5;
      if (corner || (edge != 0 && edge != 2)) continue;
      if (Noise(float(x) / 3, float(y) / 3, 4) < 0.24f) continue;  // worn off
      sheet.At(x, y) = Lerp(sheet.At(x, y), ink, edge == 0 ? 0.72f : 0.45f);
    }
  }
  for (const int cx : {6, sheet.w - 7}) {
    for (const int cy : {6, sheet.h - 7}) {
      for (int j = -2; j <= 2; j++) {
        for (int i = -2; i <= 2; i++) {
          if (std::abs(i) + std::abs(j) <= 2 && (i == 0 || j == 0 || std::abs(i) + std::abs(j) < 2))
            sheet.At(cx + i, cy + j) = Lerp(sheet.At(cx + i, cy + j), ink, 0.75f);
        }
      }
    }
  }
  if (met) Ring(sheet, 118, 196, 17, Hex(0x7A4A24));
  Nail(sheet, sheet.w / 2, 6);
  return sheet;
}

Engine::Image Notepaper() {
  Engine::Image sheet(279, 370);
  for (int y = 0; y < sheet.h; y++) {
    for (int x = 0; x < sheet.w; x++) {
      const float in = Inside(x, y, sheet.w, sheet.h, 2.4f, 8);
      if (in < 0) continue;
      const bool hole = (x - 9) % 15 < 4 && (x - 9) % 15 >= 0 && y > 4 && y < 9;  // torn off a pad
      if (hole) continue;
      float shade = in < 1 ? -1.5f : in < 8 ? -0.6f * (1 - in / 8) : 0.2f;
      if (y == 185) shade -= 0.7f;
      if (y == 186) shade += 0.5f;
      sheet.At(x, y) = Fibre(Fine, x, y, shade, 17);
    }
  }
  return sheet;
}

// Low in contrast, since it tiles and the eye would find what repeats.
Engine::Image LooseSheet() {
  constexpr int rim = SheetBorder, inner = 128;
  Engine::Image sheet(inner + 2 * rim, inner + 2 * rim);
  for (int y = 0; y < sheet.h; y++) {
    for (int x = 0; x < sheet.w; x++) {
      // The torn edge, which tiles along the middle.
      const auto side = [&](int depth, int along, int s) {
        const float t = float(along - rim) / inner;
        return float(depth) - 2.4f * Noise(t * 9, float(s), 8, 9) - 0.6f * Noise(t * 16, float(s), 9, 16);
      };
      const float in =
          std::min({side(x, y, 1), side(sheet.w - 1 - x, y, 2), side(y, x, 3), side(sheet.h - 1 - y, x, 4)});
      if (in < 0) continue;
      const float u = float(x - rim) / inner, v = float(y - rim) / inner;
      const float shade = (in < 1 ? -1.7f : in < 9 ? -0.9f * (1 - in / 9) : 0) + 0.25f;
      sheet.At(x, y) = Pulp(Fine, x, y, 0.22f + 0.56f * FractalNoise(u * 3, v * 3, 17, 3), shade, 17);
    }
  }
  return sheet;
}

Engine::Image Cover() {
  constexpr int side = 2 * CoverBorder + 96;
  Engine::Image cover(side, side);
  for (int y = 0; y < side; y++) {
    for (int x = 0; x < side; x++) cover.At(x, y) = Bound(x, y, side, side);
  }
  return cover;
}

Engine::Image Leaf() {
  constexpr int inner = 128;
  Engine::Image leaf(SheetBorder + inner + FoldBorder, 2 * SheetBorder + inner);
  for (int y = 0; y < leaf.h; y++) {
    for (int x = 0; x < leaf.w; x++) {
      const int lower = leaf.h - 1 - y, to = leaf.w - 1 - x;
      if (x < 6 || lower < 5) {  // the edges of the pages below
        leaf.At(x, y) = Hex(std::min(x, lower + 1) % 2 ? 0xA88C60 : 0xE0CCA2);
        continue;
      }
      // The paper rises from the fold, bends over and lies flat.
      float shade = to < 2 ? -4.2f : to < 5 ? -2.8f : to < 11 ? -1.7f : to < 22 ? -0.8f : to < 44 ? 0.5f : 0.1f;
      if (x < 9 || y < 3) shade -= 0.8f;
      const float u = float(x - SheetBorder) / inner, v = float(y - SheetBorder) / inner;
      leaf.At(x, y) = Pulp(Fine, x, y, 0.22f + 0.56f * FractalNoise(u * 3, v * 3, 31, 3), shade, 31);
    }
  }
  return leaf;
}

Engine::Image Ledger() {
  constexpr int w = 750, h = 430, fold = 373, rim = 13;
  const int leather = Ramp("leather");
  Engine::Image book(w, h);
  for (int y = 0; y < h; y++) {
    for (int x = 0; x < w; x++) {
      book.At(x, y) = Bound(x, y, w, h);
      if (!book.At(x, y).a) continue;
      if (std::abs(x - fold) < 9) book.At(x, y) = Shade(leather, std::abs(x - fold) < 6 ? 1 : 0);  // the spine

      // The pages; on both sides the edges of a few lower ones show
      const int under = x < fold ? x - rim : w - 1 - rim - x, lower = h - 1 - rim - y;
      if (under < 0 || y < rim - 3 || lower < 0) continue;
      if (under < 6 || lower < 5) {
        const int leaf = std::min(under, lower + 1);
        book.At(x, y) = Hex(leaf % 2 ? 0xA88C60 : 0xE0CCA2);
        continue;
      }
      const float to = std::abs(float(x) - float(fold) - 0.5f);
      // The paper rises from the fold, bends over and lies flat.
      float shade = to < 2 ? -4.2f : to < 5 ? -2.8f : to < 11 ? -1.7f : to < 22 ? -0.8f : to < 52 ? 0.5f : 0;
      if (x > fold) shade += to < 30 ? 0.5f : 0.1f;
      if (under < 9 || y < rim) shade -= 0.8f;
      Rgba c = Fibre(Fine, x, y, shade, 31);
      // The lines of an account book
      if (y > 40 && (y - 40) % 14 == 0 && to > 8) c = Lerp(c, Hex(0x7E9AA4), 0.22f);
      const int column = x < fold ? x - rim : x - fold;
      if (column == 20 || column == 23 || column == 318) c = Lerp(c, Hex(0xB85C48), 0.24f);
      book.At(x, y) = c;
    }
  }
  const auto blot = [&](float cx, float cy, float r) {
    for (int y = int(cy - r) - 2; y <= int(cy + r) + 2; y++) {
      for (int x = int(cx - r) - 2; x <= int(cx + r) + 2; x++) {
        if (std::hypot(float(x) - cx, float(y) - cy) < r * (0.7f + 0.6f * Noise(float(x) / 2, float(y) / 2, 3)))
          book.At(x, y) = Lerp(book.At(x, y), Hex(0x3A2A3C), 0.3f);
      }
    }
  };
  blot(352, 396, 4);
  blot(358, 404, 1.6f);
  blot(722, 30, 3);
  // A ribbon as a bookmark.
  const int red = Ramp("town.accent");
  for (int y = h - 40; y < h - 1; y++) {
    const int x = fold + 3 + int(std::lround(std::sin(float(y) * 0.14f) * 1.6f));
    for (int i = 0; i < 5; i++) {
      if (y < h - 5 || std::abs(i - 2) >= y - (h - 5)) book.At(x + i, y) = Shade(red, i == 0 ? 3 : i == 4 ? 1 : 2);
    }
  }
  return book;
}

Engine::Image Unknown() {
  Person stranger("UNKNOWN");
  stranger.skin("tan")
      .hair(Hair::Jaw, "ink")
      .top("duster")
      .coat("duster", 0.6f, 0.27f, 0)
      .scarf("hide", 1.5f, false)
      .hat(Hat::Slouch, "saddle", "boot", 1.16f);
  Engine::Image image = Portrait(stranger, 96);
  const int hidden[] = {Ramp("tan"), Ramp("ink"), Ramp("linen"), Ramp("wine"), Ramp("eye")};
  constexpr uint32_t browns[] = {0x3E2C1E, 0x5A4129, 0x765838, 0x94724C, 0xB08A5C};
  for (int y = 0; y < 96; y++) {
    for (int x = 0; x < 96; x++) {
      Rgba& c = image.At(x, y);
      if (!c.a) continue;
      const bool rim = y > 0 && !image.At(x, y - 1).a;
      const bool face = std::any_of(std::begin(hidden), std::end(hidden), [&](int ramp) {
        return c == Outline(ramp) || c == Shade(ramp, 0) || c == Shade(ramp, 1) || c == Shade(ramp, 2) ||
               c == Shade(ramp, 3) || c == Shade(ramp, 4);
      });
      const int light = int((float(c.r) * 0.4f + float(c.g) * 0.6f) / 58);
      c = Hex(rim ? 0xC8A26C : browns[face ? 0 : std::clamp(light, 1, 4)]);
    }
  }
  // A question mark instead of a face
  constexpr std::array<const char*, 13> mark{" ##### ", "#######", "##   ##", "     ##", "    ###",
                                             "   ### ", "  ###  ", "  ##   ", "  ##   ", "       ",
                                             "  ##   ", "  ##   ", "       "};
  for (int j = 0; j < int(mark.size()) * 2; j++) {
    for (int i = 0; i < 14; i++) {
      if (mark[size_t(j / 2)][i / 2] == '#') image.At(45 + i, 46 + j) = Hex(j < 10 ? 0xF0D8A4 : 0xD8B67C);
    }
  }
  return image;
}

}  // namespace Forge
