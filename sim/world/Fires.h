#pragma once
#include <cstddef>
#include <vector>

#include "sim/base/Deep.h"
#include "sim/world/Names.h"

namespace Dravo::Sim {

// The fires of this tick, so that not every patch of oil has to search all hazards. During a tick new hazards are only
// added at the end of their list: Current looks at those that have come since its last call.
class Fires {
 public:
  bool wood = false;  // a prop may be burning; false saves the search for it

  void Restart() {
    burning.clear();
    checked = 0;
  }
  void Add(const Hazard& h) { burning.push_back(&h); }
  const std::vector<const Hazard*>& Current(const Refs<Hazard>& hazards);  // Hazards.cpp

 private:
  std::vector<const Hazard*> burning;
  size_t checked = 0;  // how many hazards Current has looked at
};

}  // namespace Dravo::Sim
