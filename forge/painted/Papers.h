#pragma once
#include <string>

#include "engine/Image.h"

// The papers and books of the game's pages, drawn at half the size at which they are shown.
namespace Forge {

Engine::Image Poster(bool met);  // a wanted poster; darker while the player has not met the man
Engine::Image Ledger();          // the open account book of the town
Engine::Image Notepaper();       // for what the player knows about a place
Engine::Image Unknown();         // a silhouette with a hat

// Nine-slice pictures for any size: their middle and their edges tile. The constants are the widths of their borders.
inline constexpr int SheetBorder = 16, FoldBorder = 48, CoverBorder = 46;
Engine::Image LooseSheet();
Engine::Image Cover();  // of an open book
Engine::Image Leaf();   // the left page of an open book, with the fold on its right

}  // namespace Forge
