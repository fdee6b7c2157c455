#pragma once
#include "forge/Canvas.h"

// What one sees around each house of the town from within, in the evening: its porch, and its own piece of the street.
// Places are counted in pixels from the middle of the porch's lower edge, y upwards.
namespace Forge {

constexpr int Tile = 32, PorchDeep = 2 * Tile;

struct Plot {
  const char* house;
  int wide, deep;  // of its room, in tiles
  int windows;     // on each side of the door
  Ink (*land)(int x, int y);
  Ink (*porch)(int x, int y);

  int Half() const { return (wide / 2 + 1) * Tile; }
  int Top() const { return (deep + 6) * Tile; }  // with its porch and the back wall
};
extern const Plot Plots[8];

// Four pictures for each house, left free where it stands itself.
void Yards(Engine::PackWriter& writer);

}  // namespace Forge
