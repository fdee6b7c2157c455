#pragma once
#include <string>

#include "sim/content/Kinds.h"

namespace Dravo::Sim {

struct Stats;

enum class RelicSlot { Poncho, Hat, Star, Bullet, Amulet };

// Where a relic comes from.
enum class Origin {
  Trail,     // found, bought or unlocked
  Kit,       // of a rider
  Quest,     // asked for in town
  Flawless,  // a boss who never hit
};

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
