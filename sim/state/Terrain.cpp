/*
 * Gathers the fires among newly added hazards; the list is returned by reference, so later calls
 * change it.
 */
#include "sim/state/Terrain.h"

#include "sim/state/Hazard.h"

namespace Dravo::Sim {

const std::vector<const Hazard*>& Fires::Current(const Refs<Hazard>& hazards) {
  for (; checked < hazards.size(); ++checked) {
    if (hazards[checked]->kind == HazardKind::Fire) Add(*hazards[checked]);
  }
  return burning;
}

}  // namespace Dravo::Sim
