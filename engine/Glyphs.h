#pragma once
// Inside the engine only: texts as letters with places, and letters as pixels. The code is in Text.cpp.
#include <string_view>
#include <vector>

#include "engine/Gpu.h"
#include "engine/Text.h"

namespace Engine {

struct Letter {
  uint32_t glyph = 0;
  uint16_t typeface = 0;  // its number among all that are open
  bool slanted = false, colored = false;
  int number = 0;  // its place in the text without tags, from 0; an accent has the number of its letter
  float size = 0;  // the em's height
  Vec2 at;         // its origin, seen from the point of the box that the text is aligned to
  Color color;     // when a tag sets it
};

struct TextLayout {
  std::vector<Letter> letters;
  Vec2 size;
  Rect box;               // around all lines, seen from the same point as Letter::at
  bool cutsWord = false;  // a word is wider than a line, and goes on in the next
};

void LayOut(std::string_view text, const TextStyle& style, TextLayout& out);

// A letter ready to be drawn: its corners on the screen and in its texture, without a tint.
struct PlacedLetter {
  Vertex corners[4];
  unsigned array = 0;    // the texture
  bool picture = false;  // a picture in place of a letter (SetPictureLetter): it has its own colours
  bool colored = false;  // a tag sets its `color`
  Color color;
};

// Places the letters of a text, or only the first `most`. `space` leads from the text's units to pixels of the screen.
// The list is good until the next call.
inline constexpr int AllLetters = -1;
const std::vector<PlacedLetter>& PlaceLetters(const TextLayout& layout, const Affine& space, int most = AllLetters);

void StartFonts();
void StopFonts();
void TidyGlyphs();  // between frames: forgets all drawn letters when they fill too many textures

}  // namespace Engine
