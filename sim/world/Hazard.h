#pragma once
#include "sim/base/Text.h"
#include "sim/content/Kinds.h"
#include "sim/world/Ent.h"
#include "sim/world/Names.h"

// Ground that does something to whoever stands on it: fire, oil, traps, sand, water, falling rocks. Water is kept by
// tile, too: whoever lays or takes some away after the floor was furnished sets Floor::wetCount to -1.
namespace Dravo::Sim {

struct Hazard : Ent {
  HazardKind kind = HazardKind::Quicksand;
  float t = 0;  // counts up
  float life = -1;
  bool sprung = false, byPlayer = false;
  Id src;
  bool lethal = false, deep = false, slick = false, own = false;
  float bite = 0;
  const Enemy* layer = nullptr;  // still stands on the trap that he laid
};

}  // namespace Dravo::Sim
