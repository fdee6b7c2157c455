#include "sim/content/Content.h"
#include "sim/progress/Bounties.h"
#include "sim/progress/Progress.h"
#include "sim/world/FloorMap.h"
#include "sim/world/World.h"

// The two trails, and where they fork and meet.
namespace Dravo::Sim {

std::vector<const BiomeDef*> World::NextBiomes() const {
  const int stage = run.tutorial ? 0 : run.floor + 1;
  if (stage > progress->LastStage()) return {};
  std::vector<const BiomeDef*> ways = Content::Route(stage);
  if (stage == 1 && !progress->SecondTrailOpen()) {
    std::erase_if(ways, [](const BiomeDef* way) { return Content::OnSecondTrail(way->key); });
  }
  if (run.tutorial || run.floor == 0 || ways.size() < 2) return ways;
  std::vector<const BiomeDef*> onTrail;
  for (const BiomeDef* way : ways) {
    if (Content::OnSecondTrail(way->key) == Content::OnSecondTrail(run.biomeKey)) onTrail.push_back(way);
  }
  return onTrail.empty() ? ways : onTrail;
}

const BiomeDef* World::BountyBiome() const {
  if (run.bounty.empty() || run.bountyDone || run.town || run.tutorial) return nullptr;
  const BiomeDef* biome = Town::BiomeOfBoss(run.bounty);
  return biome && run.floor < biome->stage ? biome : nullptr;
}

bool World::LeadsToBounty(const BiomeDef& way) const {
  const BiomeDef* target = BountyBiome();
  if (!target) return false;
  if (&way == target) return true;
  return way.stage < target->stage && Content::OnSecondTrail(way.key) == Content::OnSecondTrail(target->key);
}

}  // namespace Dravo::Sim
