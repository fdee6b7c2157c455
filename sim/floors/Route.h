#pragma once
#include <vector>

#include "sim/world/Names.h"

// Where the road may lead after a stop. The shell offers these ways and hands the chosen one to World::AdvanceFloor.
namespace Dravo::Sim {

std::vector<const BiomeDef*> NextBiomes(const WorldState& w);
// The stop where the boss on the rider's poster lives; none: there is no poster, or that stop does not lie ahead.
const BiomeDef* BountyBiome(const WorldState& w);
bool LeadsToBounty(const WorldState& w, const BiomeDef& way);

}  // namespace Dravo::Sim
