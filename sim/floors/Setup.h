#pragma once
#include <string_view>
#include <vector>

#include "sim/state/Names.h"

// From floor to floor. The shell offers the ways of NextBiomes and hands the chosen one to AdvanceFloor.
namespace Dravo::Sim {

void NewFloor(World& w, int floor, std::string_view biomeKey = {});
void AdvanceFloor(World& w, std::string_view biomeKey = {});

std::vector<const BiomeDef*> NextBiomes(const WorldState& w);
// The biome where the boss on the player's poster lives; none: there is no poster, or that biome is not ahead.
const BiomeDef* BountyBiome(const WorldState& w);
bool LeadsToBounty(const WorldState& w, const BiomeDef& way);

}  // namespace Dravo::Sim
