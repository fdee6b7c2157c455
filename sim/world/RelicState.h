#pragma once
#include <optional>
#include <vector>

#include "sim/world/Pickup.h"

namespace Dravo::Sim {

// What single relics remember until the floor ends.
struct RelicState {
  int badgeRoom = -1;                               // where the badge is still to be thrown
  int wolfRoom = -1;                                // where the wolf has come already
  bool glassUsed = false;                           // the hourglass has done its work on this floor
  std::optional<std::vector<LeftPrize>> glassLeft;  // prizes that the hourglass will bring back
};

}  // namespace Dravo::Sim
