#pragma once
#include <vector>

#include "sim/world/Names.h"

// Where the road may lead after a stop. The shell offers these ways and hands the chosen one to World::AdvanceFloor.
namespace Dravo::Sim {

std::vector<const BiomeDef*> NextBiomes(const World& w);
const BiomeDef* BountyBiome(const World& w);
bool LeadsToBounty(const World& w, const BiomeDef& way);

}  // namespace Dravo::Sim
