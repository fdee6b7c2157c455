#pragma once
#include <cstddef>
#include <vector>

#include "sim/base/Deep.h"
#include "sim/world/Names.h"

namespace Dravo::Sim {

// The burning hazards of this tick, so that each patch of oil need not look at all the others. Hazards only join their
// list at its end during a tick: those not seen yet are looked at when somebody asks.
class Fires {
 public:
  bool wood = false;  // a prop may be burning; while none is, nobody looks for one

  void Restart() {
    burning.clear();
    seen = 0;
  }
  void Add(const Hazard& h) { burning.push_back(&h); }
  const std::vector<const Hazard*>& Current(const Refs<Hazard>& hazards);  // Hazards.cpp

 private:
  std::vector<const Hazard*> burning;
  size_t seen = 0;
};

}  // namespace Dravo::Sim
