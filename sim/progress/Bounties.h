#pragma once
#include <string_view>
#include <vector>

#include "sim/base/Rng.h"
#include "sim/progress/Progress.h"

// The sheriff's posters. The player may take one; its boss then guards his floor until he is killed. Store the progress
// after each call that changes it. These draws need not replay: make a new Rng from the clock for each call.
namespace Dravo::Sim::Town {

const BiomeDef* BiomeOfBoss(std::string_view boss);  // none: no biome has it
int BountyOf(std::string_view boss);                 // paper dollars for his poster
std::vector<std::string_view> AllBosses();           // who can be on a poster

void RollOffers(Progress& p, Rng& rng);       // three new posters, of men on trails that are open
std::string_view Carried(const Progress& p);  // the poster that is still open from an earlier run, or nothing
std::vector<std::string_view> Board(const Progress& p);  // every poster; one from an earlier run comes first

void SettleBounty(Progress& p, const RunState& run);  // call it when a run ends
void LeavePapers(Progress& p);  // paper dollars left on the ground are lost when the player moves on
void RecordDeath(Progress& p, std::string_view cause);

}  // namespace Dravo::Sim::Town
