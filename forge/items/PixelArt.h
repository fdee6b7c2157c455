#pragma once
#include <map>
#include <string>
#include <string_view>

#include "forge/Canvas.h"

// Pixel art in the text files of resources/art. The first lines of each file explain the format.
namespace Forge {

struct Painting {
  Canvas canvas;
  float pivotX, pivotY;  // from its upper left corner
};
using Paintings = std::map<std::string, Painting, std::less<>>;

std::string ArtFile(const std::string& resources, const std::string& name);  // throws if the file does not exist

// A ramp like "@wall" in the text stands for the wall ramp of the given place. Throws std::runtime_error with the name
// of a picture that has an error.
Paintings ReadArt(std::string_view text, const std::string& place = "");

}  // namespace Forge
