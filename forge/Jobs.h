#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/Pack.h"

// What the maker has to do, in pieces that run at the same time on all cores.
namespace Forge {

struct Job {
  std::string name;
  std::function<void(Engine::PackWriter&)> make;
};
using Jobs = std::vector<Job>;

void PeopleJobs(Jobs& jobs);
void BeastJobs(Jobs& jobs);
void GroundJobs(Jobs& jobs, const std::string& resources);   // floors, walls and what lies about
void FixtureJobs(Jobs& jobs, const std::string& resources);  // lanterns, signs, store huts, small animals
void PropJobs(Jobs& jobs);                                   // what stands on them
void ItemJobs(Jobs& jobs, const std::string& resources);     // weapons, relics, active items, shots, pickups, chests
void EffectJobs(Jobs& jobs);
void InterfaceJobs(Jobs& jobs, const std::string& resources);  // frames, signs and papers of the pages
void PaintedJobs(Jobs& jobs);                             // lands to ride through, faces, the account book, the title
void TownJobs(Jobs& jobs, const std::string& resources);  // houses, rooms, tools in hands, litter
void SoundJobs(Jobs& jobs);
void WriteSounds(const std::string& folder, const std::string& word);

}  // namespace Forge
