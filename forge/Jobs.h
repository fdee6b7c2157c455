#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/Pack.h"

// The room that makes pictures, sounds and music from code, once, when the game is built; the game only reads the pack.
// Each folder makes what its name says. Solid.h (models that are lit and turned), Canvas.h (pixel by pixel) and
// sound/Wave.h are the tools that all of them share; Cache.h keeps what has not changed since the last time.
//
// This header is the list of what has to be made, in pieces that run at the same time on all cores. What must hold:
// - The same code makes the same pack: chance comes from a number that stands in the code, never from a clock.
// - A job writes only what is its own, under names that no other job uses. What the game asks for by name is looked up
//   in the finished pack by tests/forge.
namespace Forge {

struct Job {
  std::string name;
  std::function<void(Engine::PackWriter&)> make;
};
using Jobs = std::vector<Job>;

void PeopleJobs(Jobs& jobs);
void BeastJobs(Jobs& jobs);
void GroundJobs(Jobs& jobs, const std::string& resources);   // floors, walls and what lies about
void ArenaJobs(Jobs& jobs, const std::string& resources);    // the grounds on which bosses fight
void LandJobs(Jobs& jobs);                                   // what lies around the rooms
void RemainJobs(Jobs& jobs);                                 // what lies on large floors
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
