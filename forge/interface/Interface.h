#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "forge/Canvas.h"

// Pictures of the HUD and of the pages. On a screen of 1920 x 1080 the game shows each pixel of its world as 2 x 2;
// frames and papers do the same, so that all pixels on the screen are equally large.
namespace Forge {

void PaintFrames(Engine::PackWriter& writer);                       // panels, buttons, cards, slots
void PaintSigns(Engine::PackWriter& writer, std::string_view art);  // hearts, keys, locks
void PaintTrailMap(Engine::PackWriter& writer);                     // the map of the trail

// A capital letter in rows of five characters, six rows high; # is ink.
const std::vector<std::string>& Letter(char letter);

// Each pixel becomes a square of that size, which need not be a whole number.
Engine::Image Upscaled(const Engine::Image& image, float size);

}  // namespace Forge
