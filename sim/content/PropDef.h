#pragma once
#include <string>

#include "sim/base/Strings.h"
#include "sim/base/Vec.h"

namespace Dravo::Sim {

// The kinds of props that the rules or the screen treat specially.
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
  Names biomes;                  // the biomes that use it, by key, or "all"
  int variants = 1, frames = 1;  // different pictures, and how many frames each has
  // Half its size on the ground. `beside` is the half size that counts where other props are put beside it.
  Vec2 half{0.4f, 0.3f}, beside;
  bool blocksMove = true, blocksShots = true, destructible = true;
  float hp = 10;
  // The words under "what it is" in resources/props_manifest.txt, which explains them.
  bool cover = false, wood = false, stone = false, powder = false, loot = false, lamp = false, stays = false,
       single = false, twice = false;
};

}  // namespace Dravo::Sim
