#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/Pack.h"

// The forge makes all pictures, sounds and music from code when the game is built; the game only reads the finished
// pack. Start with the tools that everything shares: Palette.h (colours), Canvas.h (pixel art), Solid.h (3D models
// rendered to pixel art) and sound/Wave.h (synthesis). Each folder makes what its name says.
//
// The work is split into jobs that run in parallel on all cores. What must hold:
// - The same code makes the same pack, byte for byte. Random numbers come from fixed seeds, never from a clock.
// - Each job adds pictures under names that no other job uses. tests/forge checks that the pack has every name that the
//   game asks for.
namespace Forge {

struct Job {
  std::string name;
  std::function<void(Engine::PackWriter&)> make;
};
using Jobs = std::vector<Job>;

void PeopleJobs(Jobs& jobs);
void BeastJobs(Jobs& jobs);
void GroundJobs(Jobs& jobs, const std::string& resources);   // floor and wall tiles, decals, gates
void ArenaJobs(Jobs& jobs, const std::string& resources);    // the floors on which bosses fight
void LandJobs(Jobs& jobs);                                   // the land outside the walls
void FloorDecalJobs(Jobs& jobs);                             // large decals for big floors
void FixtureJobs(Jobs& jobs, const std::string& resources);  // lanterns, signs, store huts, small animals
void PropJobs(Jobs& jobs);                                   // props
void ItemJobs(Jobs& jobs, const std::string& resources);  // weapons, relics, active items, projectiles, pickups, chests
void EffectJobs(Jobs& jobs);
void InterfaceJobs(Jobs& jobs, const std::string& resources);  // frames, icons and the trail map
void PaintedJobs(Jobs& jobs);                                  // parallax landscapes, portraits, papers, the title
void TownJobs(Jobs& jobs, const std::string& resources);       // houses, furniture, tools in hands, litter
void SoundJobs(Jobs& jobs);
void WriteSounds(const std::string& folder, const std::string& word);

}  // namespace Forge
