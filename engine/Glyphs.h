#pragma once
// Inside the engine only: texts as letters with places, and letters as pixels.
#include <string_view>
#include <vector>

#include "engine/Gpu.h"
#include "engine/Text.h"

namespace Engine {

struct Letter {
  uint32_t glyph = 0;
  uint16_t typeface = 0;  // of all that are open
  bool slanted = false, colored = false;
  int number = 0;  // in the text as one reads it, from 0; a mark has that of its letter
  float size = 0;  // em
  Vec2 at;         // its origin, from the point of the box that the text is aligned to
  Color color;     // when a tag sets it
};

struct TextLayout {
  std::vector<Letter> letters;
  Vec2 size;
  Rect box;               // from the same point
  bool cutsWord = false;  // one is wider than a line
};

void LayOut(std::string_view text, const TextStyle& style, TextLayout& out);

// A letter ready to be drawn: its corners on the screen and in its texture, without a tint.
struct PlacedLetter {
  Vertex corners[4];
  unsigned array = 0;
  bool picture = false;  // in its own colours
  bool colored = false;  // by a tag
  Color color;
};

// `space` leads from the text's units to pixels of the screen. The list is good until the next call.
inline constexpr int AllLetters = -1;
const std::vector<PlacedLetter>& PlaceLetters(const TextLayout& layout, const Affine& space, int most = AllLetters);

void StartFonts();
void StopFonts();
void TidyGlyphs();  // between frames: starts anew when letters of too many sizes have piled up

}  // namespace Engine
