/*
 * Works out from the run and the saved progress, changing neither, which biomes may follow and
 * whether one leads towards the bounty's boss. LeadsToBounty takes its target from BountyBiome,
 * and like NextBiomes it compares trails through Content::OnSecondTrail.
 */
#include "sim/content/BiomeDef.h"
#include "sim/content/Content.h"
#include "sim/progress/Bounties.h"
#include "sim/progress/Progress.h"
#include "sim/world/RunState.h"
#include "sim/world/WorldState.h"

// The two trails, and where they fork and meet.
namespace Dravo::Sim {

std::vector<const BiomeDef*> NextBiomes(const WorldState& w) {
  const int stage = w.run.tutorial ? 0 : w.run.floor + 1;
  if (stage > w.progress->LastStage()) return {};
  std::vector<const BiomeDef*> ways = Content::Route(stage);
  if (stage == 1 && !w.progress->SecondTrailOpen()) {
    std::erase_if(ways, [](const BiomeDef* way) { return Content::OnSecondTrail(way->key); });
  }
  // Floor 0 is the fork, so both trails stay on offer; later floors keep to the current biome's
  // trail.
  if (w.run.tutorial || w.run.floor == 0 || ways.size() < 2) return ways;
  std::vector<const BiomeDef*> onTrail;
  for (const BiomeDef* way : ways) {
    if (Content::OnSecondTrail(way->key) == Content::OnSecondTrail(w.run.biomeKey)) onTrail.push_back(way);
  }
  // If no way continues this trail, all are offered rather than none.
  return onTrail.empty() ? ways : onTrail;
}

const BiomeDef* BountyBiome(const WorldState& w) {
  const RunState& run = w.run;
  // The rider may have earned it already, before he continued the ride from an earlier camp.
  const bool done = run.bountyDone || w.progress->earned.contains(run.bounty);
  if (run.bounty.empty() || done || run.town || run.tutorial) return nullptr;
  const BiomeDef* biome = Town::BiomeOfBoss(run.bounty);
  // With the boss at stage 3, floor 2 still returns his biome, floor 3 null.
  return biome && run.floor < biome->stage ? biome : nullptr;
}

bool LeadsToBounty(const WorldState& w, const BiomeDef& way) {
  const BiomeDef* target = BountyBiome(w);
  if (!target) return false;
  if (&way == target) return true;
  // Another biome at the target's own stage would miss the boss, hence the strict comparison.
  return way.stage < target->stage && Content::OnSecondTrail(way.key) == Content::OnSecondTrail(target->key);
}

}  // namespace Dravo::Sim
