#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "forge/Canvas.h"

// Pictures of the display over the game and of the pages. The world shows two dots of the screen for a pixel at
// 1920 x 1080; frames and papers do the same, so that both look cut from one piece.
namespace Forge {

void PaintFrames(Engine::PackWriter& writer);                       // panels, buttons, cards, slots
void PaintSigns(Engine::PackWriter& writer, std::string_view art);  // hearts, keys, locks
void PaintTrailMap(Engine::PackWriter& writer);                     // the paper map of the whole trail

// A capital letter, five cells wide and six high, # for ink.
const std::vector<std::string>& Letter(char letter);

// Each cell as a square of `size` dots, which need not be whole.
Engine::Image Enlarged(const Engine::Image& image, float size);

}  // namespace Forge
