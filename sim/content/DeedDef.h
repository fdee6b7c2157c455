#pragma once
#include <string>

#include "sim/content/Kinds.h"

namespace Dravo::Sim {

// Something that is counted over all runs, and what it opens when there is enough of it.
struct DeedDef {
  std::string id, name, desc, reward;
  Tally stat{};
  int goal = 0;
};

}  // namespace Dravo::Sim
