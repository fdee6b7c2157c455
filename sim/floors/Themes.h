#pragma once
#include <vector>

#include "sim/base/Strings.h"
#include "sim/world/Room.h"

namespace Dravo::Sim {

// How combat rooms are furnished.
struct Piece {
  Id kind;
  float x = 0, y = 0;
};
struct Theme {
  Id name;
  std::vector<std::vector<Piece>> scenes;
  std::vector<Id> groups;  // props that stand together in clumps
  std::vector<Id> edge;    // props along the walls
  int clumps = 2, pools = 0;
  bool rails = false;
  float open = 0;  // chance of a cell without a scene
};

// How a boss's room is laid out.
struct ArenaPlan {
  enum Layout { Open, Wall, Ring, Four, Rows, Crossed, Center, Scatter, Diagonal };
  RoomShape shape = RoomShape::Round;
  Layout layout = Open;
  std::vector<Id> cover;
  Id edge;
  int pools = 0;
};

const std::vector<Theme>& ThemesOf(Biome biome);

}  // namespace Dravo::Sim
