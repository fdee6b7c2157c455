#pragma once
#include <optional>
#include <vector>

#include "sim/world/Pickup.h"

namespace Dravo::Sim {

// What single relics remember until the floor ends.
struct RelicState {
  int badgeRoom = -1, wolfRoom = -1;
  bool glassUsed = false;
  std::optional<std::vector<LeftPrize>> glassLeft;
};

}  // namespace Dravo::Sim
