#pragma once
#include <span>
#include <string_view>

#include "forge/town/Relief.h"

namespace Forge {

// Large furniture along the back walls of the town's houses.
struct Furniture {
  const char* name;
  Relief (*build)();
  int look = 0;
  int below = 0;  // rows of the picture below its feet
};
std::span<const Furniture> Halls();    // saloon, store, church
std::span<const Furniture> Trades();   // gunsmith, sheriff, bank
std::span<const Furniture> Surgery();  // doctor
std::span<const Furniture> Barn();     // stable

// Wooden panels, each `panel` pixels wide.
Shader Panels(int ramp, int step, int panel, int h);
// The feet below a piece of furniture, one at each x.
void Feet(Relief& f, std::initializer_list<int> middles, int h, int ramp, int wide = 5);

Relief TrailSign();  // the sign at the way out of town, without its text

}  // namespace Forge
