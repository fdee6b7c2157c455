#include "sim/town/Town.h"

#include "sim/content/Content.h"

namespace Dravo::Sim::Town {

int Papers = 0;
NameSet Bought;
std::string Accepted;
bool KrellProof = false;

int Reward(std::string_view boss) {
  for (const BiomeDef& biome : Content::Biomes) {
    if (biome.boss == boss || biome.boss2 == boss) return biome.stage + 1;
  }
  return 1;
}

}  // namespace Dravo::Sim::Town
