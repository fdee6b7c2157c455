#pragma once
#include <string>

#include "sim/base/Text.h"
#include "sim/base/Vec.h"

namespace Dravo::Sim {

// What a kind of prop is: what it keeps out, and how much it takes.
struct PropDef {
  std::string name;
  Names biomes;  // or "all"
  int variants = 1, frames = 1;
  Vec2 half{0.4f, 0.3f};
  bool blocksMove = true, blocksShots = true, destructible = true, cover = false;
  float hp = 10;
};

}  // namespace Dravo::Sim
