#pragma once
// Inside the engine only: texts as letters with places, and letters as pixels.
#include <string_view>
#include <vector>

#include "engine/Gpu.h"
#include "engine/Text.h"

namespace Engine {

struct Letter {
  uint32_t glyph = 0;
  uint16_t face = 0;  // of all faces
  bool slanted = false, colored = false;
  float size = 0;  // em
  Vec2 at;         // its origin, from the point of the box that the text is aligned to
  Color color;     // when a tag sets it
};

struct TextLayout {
  std::vector<Letter> letters;
  Vec2 size;
  Rect box;  // from the same point
};

void LayOut(std::string_view text, const TextStyle& style, TextLayout& out);

// One letter as a picture for a size in pixels; false when there is nothing to see.
struct GlyphImage {
  unsigned array = 0;
  float layer = 0;
  Rect source;  // in its texture, from 0 to 1
  Rect box;     // pixels, from the letter's origin
};
bool FindGlyph(const Letter& letter, int pixelSize, int quarter, GlyphImage& out);

// Adds the letters to a batch; `space` leads from the text's units to pixels of the screen. Every letter goes through
// `add`, which receives four corners, and decides about clipping.
template <class Add>
void PlaceLetters(const TextLayout& layout, const Affine& space, Add add);

void StartFonts();
void StopFonts();
void TidyGlyphs();  // between frames: starts anew when letters of too many sizes have piled up

template <class Add>
void PlaceLetters(const TextLayout& layout, const Affine& space, Add add) {
  const float scale = Length(space.up);
  const bool upright = space.right.y == 0 && space.up.x == 0 && space.right.x > 0 && space.up.y > 0;
  GlyphImage image;
  for (const Letter& letter : layout.letters) {
    const float wanted = letter.size * scale;
    if (wanted < 1) continue;
    // Up to 48 pixels every size is drawn for itself; above, a near one is scaled.
    const int pixels = wanted <= 48 ? int(wanted + 0.5f) : std::min(int(wanted / 8 + 0.5f) * 8, 320);
    Vec2 origin = space(letter.at);
    int quarter = 0;
    if (upright) {
      // Whole rows, and quarters of a column: sharp, and evenly spaced.
      origin.y = std::floor(origin.y + 0.5f);
      const float x = std::floor(origin.x * 4 + 0.5f);
      origin.x = std::floor(x / 4);
      quarter = int(x - origin.x * 4);
    }
    if (!FindGlyph(letter, pixels, quarter, image)) continue;
    const bool exact = upright && std::abs(wanted - float(pixels)) < 0.5f;
    const float k = exact ? 1 : wanted / float(pixels);
    const Vec2 right = space.right * (k / scale);
    const Vec2 up = space.up * (k / scale);
    const Vec2 slant = letter.slanted ? right * 0.2f : Vec2();
    const auto corner = [&](float x, float y) { return origin + right * x + (up + slant) * y; };
    const Rect& b = image.box;
    const Vec2 corners[4] = {corner(b.x, b.y), corner(b.Right(), b.y), corner(b.Right(), b.Top()),
                             corner(b.x, b.Top())};
    add(letter, image, corners);
  }
}

}  // namespace Engine
