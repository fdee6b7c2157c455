#pragma once
#include <functional>
#include <vector>

#include "engine/Pack.h"

// What the maker has to do, in pieces that run at the same time on all cores.
namespace Forge {

using Job = std::function<void(Engine::PackWriter&)>;
using Jobs = std::vector<Job>;

void PeopleJobs(Jobs& jobs);
void BeastJobs(Jobs& jobs);
void PlaceJobs(Jobs& jobs);  // grounds, walls and everything that stands on them
void ItemJobs(Jobs& jobs);   // weapons, relics, active items, shots, pickups, chests
void EffectJobs(Jobs& jobs);

}  // namespace Forge
