#pragma once
#include <string>

#include "sim/content/Kinds.h"

namespace Dravo::Sim {

struct Stats;

enum class RelicSlot { Poncho, Hat, Star, Bullet, Amulet };

// Where a relic comes from.
enum class Origin {
  Trail,     // found, bought or unlocked
  Kit,       // belongs to a hero's own equipment
  Quest,     // proof for the sheriff, from the first run
  Flawless,  // for beating a boss without being hurt
};

// What a relic is, and what it does to the stats of the player who carries it.
struct RelicDef {
  std::string id, name, desc;
  Rarity rarity = Rarity::Common;
  RelicSlot slot = RelicSlot::Poncho;
  Origin origin = Origin::Trail;
  void (*effect)(Stats&) = nullptr;

  std::string Sprite() const { return "rl_" + id; }
  Stats Alone() const;  // the stats of a player who carries nothing else
};

}  // namespace Dravo::Sim
