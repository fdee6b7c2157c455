#pragma once
#include <vector>

#include "sim/base/Strings.h"
#include "sim/state/Room.h"

namespace Dravo::Sim {

// How combat rooms are furnished.
struct Piece {
  Id kind;
  float x = 0, y = 0;  // from the middle of its scene, in tiles
};
struct Theme {
  Id name;
  std::vector<std::vector<Piece>> scenes;  // props that belong together, each at its place
  std::vector<Id> groups;                  // props that stand together in clumps
  std::vector<Id> edge;                    // props along the walls
  int clumps = 2, pools = 0;               // how many clumps, about, and pools of water a cell gets
  bool rails = false;
  float open = 0;  // chance of a cell without a scene
};

// How a boss's room is laid out.
struct ArenaPlan {
  enum Layout { Open, Wall, Ring, Four, Rows, Crossed, Center, Scatter, Diagonal };
  RoomShape shape = RoomShape::Round;
  Layout layout = Open;  // the places of the cover
  std::vector<Id> cover;
  Id edge;  // the prop that stands near the walls; empty: none
  int pools = 0;
};

const std::vector<Theme>& ThemesOf(Biome biome);

}  // namespace Dravo::Sim
