#pragma once
#include <string>

#include "sim/base/Strings.h"
#include "sim/base/Vec.h"

namespace Dravo::Sim {

// The kinds that rules or the screen treat in a way of their own.
enum class PropKind {
  Crate,
  Barrel,
  Tnt,
  Table,
  Rock,
  Hay,
  Stump,
  Bush,
  Wagon,
  Cactus,
  Pine,
  DeadTree,
  Cotton,
  Lamp,
  Tombstone,
  Scenery,  // all others
};

// What a kind of prop is: what it keeps out, how much it takes, and what else the rules ask about it.
struct PropDef {
  std::string name;
  PropKind kind = PropKind::Scenery;
  Names biomes;  // or "all"
  int variants = 1, frames = 1;
  Vec2 half{0.4f, 0.3f}, beside;  // on the ground; and as it counts where others are put beside it
  bool blocksMove = true, blocksShots = true, destructible = true;
  float hp = 10;
  // Words of the prop tables, which explain them.
  bool cover = false, wood = false, stone = false, powder = false, loot = false, lamp = false, stays = false,
       single = false, twice = false;
};

}  // namespace Dravo::Sim
