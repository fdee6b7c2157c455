#pragma once
#include <span>
#include <string_view>

#include "forge/town/Front.h"

namespace Forge {

// What fills a room at its back wall, drawn as large as the houses deserve.
struct Furniture {
  const char* name;
  Front (*build)();
  int look = 0;
  int below = 0;  // rows of the picture under its feet
};
std::span<const Furniture> Halls();    // saloon, store, church
std::span<const Furniture> Trades();   // gunsmith, sheriff, bank
std::span<const Furniture> Surgery();  // doctor
std::span<const Furniture> Barn();     // stable

// A front of sunk panels, each `panel` wide.
Surface Panels(int ramp, int step, int panel, int h);
// Wider and darker at the foot of a picture: a board that runs along, for skirtings and rails.
void Feet(Front& f, std::initializer_list<int> middles, int h, int ramp, int wide = 5);

Front TrailSign();  // where the way out of town begins; its board stays empty

}  // namespace Forge
