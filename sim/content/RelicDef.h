#pragma once
#include <string>

#include "sim/content/Kinds.h"

namespace Dravo::Sim {

struct Stats;

// What a relic is, and what it does to the stats of whoever carries it.
struct RelicDef {
  std::string id, name, desc;
  Rarity rarity = Rarity::Common;
  RelicSlot slot = RelicSlot::Poncho;
  Origin origin = Origin::Trail;
  void (*effect)(Stats&) = nullptr;

  std::string Sprite() const { return "rl_" + id; }
  Stats Alone() const;  // what it comes to without other items
};

}  // namespace Dravo::Sim
