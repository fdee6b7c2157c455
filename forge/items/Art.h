#pragma once
#include <map>
#include <string>
#include <string_view>

#include "forge/Canvas.h"

// Pictures painted by hand, pixel by pixel, in the text files of resources/art; the first lines of each tell how.
namespace Forge {

struct Painting {
  Canvas canvas;
  float pivotX, pivotY;  // from its upper left corner
};
using Paintings = std::map<std::string, Painting, std::less<>>;

std::string ArtFile(const std::string& resources, const std::string& name);  // throws when there is none

// A ramp named @wall is the one of the given place. Throws std::runtime_error with the name of the picture that it
// cannot read.
Paintings ReadArt(std::string_view text, const std::string& place = "");

}  // namespace Forge
