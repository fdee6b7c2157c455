#pragma once
#include "forge/town/Houses.h"

// What is visible around a house of the town while the player is inside, in the evening: the porch and a piece of the
// street. Coordinates are pixels from the middle of the porch's lower edge, y upwards.
namespace Forge {

constexpr int PorchDeep = 2 * Tile;

struct Plot {
  const char* house;
  int windows;  // on each side of the door
  Ink (*land)(int x, int y);
  Ink (*porch)(int x, int y);

  int Half() const { return (Room().w / 2 + 1) * Tile; }
  int Top() const { return (Room().h + 6) * Tile; }  // with the porch and the back wall

 private:
  const Dravo::Sim::IntRect& Room() const { return Dravo::Sim::Town::LotOf(house).inside; }
};
extern const Plot Plots[8];

// Four pictures for each house: left, right, front and back.
void Yards(Engine::PackWriter& writer);

}  // namespace Forge
