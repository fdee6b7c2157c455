#pragma once
#include <string>

#include "sim/content/Kinds.h"

namespace Dravo::Sim {

// A tool that is used on a key and charged by cleared rooms.
struct UtilityDef {
  std::string id, name, desc, sprite;
  Rarity rarity = Rarity::Common;
  UtilityKind kind = UtilityKind::SnakeOil;
  int rooms = 0;  // to clear before it can be used again
  bool retired = false;
};

}  // namespace Dravo::Sim
