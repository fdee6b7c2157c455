#pragma once
#include <string>

#include "engine/Image.h"

// What lies on tables and hangs on walls: drawn at half the size at which the pages show it.
namespace Forge {

Engine::Image Poster(bool met);  // wanted; in the shade while its man is unknown
Engine::Image Ledger();          // the open account book of the town
Engine::Image Notepaper();       // a tall sheet for what is known of a stop
Engine::Image Unknown();         // somebody under a hat

// For any size: their middle repeats, their edges do so along it.
inline constexpr int SheetBorder = 16, FoldBorder = 48, CoverBorder = 46;
Engine::Image LooseSheet();
Engine::Image Cover();  // of an open book
Engine::Image Leaf();   // the left one in it; its fold is to the right

}  // namespace Forge
