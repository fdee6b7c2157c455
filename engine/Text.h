#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/Vec.h"

namespace Engine {

class Font;
struct Sprite;

// The font of that name in the pack; null when there is none. Letters that it lacks come from the fallback font, which
// also has a name: an empty one.
const Font* FindFont(std::string_view name);

// Three rows of three places: n % 3 is the column, n / 3 the row from above.
// clang-format off
enum class Align : uint8_t {
  UpperLeft, UpperCentre, UpperRight,
  MiddleLeft, MiddleCentre, MiddleRight,
  LowerLeft, LowerCentre, LowerRight,
};
// clang-format on

// How a text is set. Lengths are in the unit of `size`, the em height.
struct TextStyle {
  const Font* font = nullptr;
  float size = 14;
  Align align = Align::MiddleCentre;
  bool rich = false;  // tags <color=#RRGGBB>, <size=N>, <i>; anything else stands as typed
  float lineSpacing = 1;
  float wrap = 0;     // above 0: lines break at this width
  float cut = 0;      // above 0: lines that do not fit this height are left out, but never the first
  float wordGap = 0;  // more room between words, in ems

  bool operator==(const TextStyle&) const = default;
};

// From now on this letter is drawn as a picture, a little higher than a capital: for signs that no font has, such as
// the buttons of a gamepad. The picture's pixels stay sharp, and it keeps its own colours.
void SetPictureLetter(char32_t letter, const Sprite* picture);

// The space that a text takes.
Vec2 Measure(std::string_view text, const TextStyle& style);

// Takes the next letter off a UTF-8 text. Bytes that form no letter count as the replacement character.
char32_t NextLetter(std::string_view& text);

}  // namespace Engine
