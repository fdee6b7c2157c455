#pragma once
#include <string_view>
#include <vector>

#include "sim/base/Rng.h"
#include "sim/progress/Progress.h"

// The sheriff's posters. One may be taken; its boss then guards his stop until he is killed. Whoever changes something
// here stores the progress afterwards. The generators are no part of a run: make one from the clock for each call.
namespace Dravo::Sim::Town {

const BiomeDef* BiomeOfBoss(std::string_view boss);  // none: no stop has it
int BountyOf(std::string_view boss);                 // paper dollars for his poster
std::vector<std::string_view> AllBosses();           // who can be on a poster

void RollOffers(Progress& p, Rng& rng);       // three new posters
std::string_view Carried(const Progress& p);  // the poster that is still open from an earlier ride, or nothing
std::vector<std::string_view> Board(const Progress& p);  // every poster: what is carried over comes first

void SettleBounty(Progress& p, const RunState& run);  // when a ride ends
void LeavePapers(Progress& p);                        // papers that he did not pick up are lost when he rides on
void RecordDeath(Progress& p, std::string_view cause);

}  // namespace Dravo::Sim::Town
