#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "sim/progress/Progress.h"

// The runs that are over.
namespace Dravo::Sim {

struct WorldState;

struct OldRun {
  std::string hero, biome;  // names, as the player reads them
  int secs = 0, kills = 0;
  RideEnd how = RideEnd::Quit;
  std::string cause;          // of death: the id of an enemy, or another cause
  int gold = -1, score = -1;  // -1: not known, for runs that were stored without them
};
std::vector<OldRun> OldRuns(const Progress& p);  // newest first

// A line of the log: the hero, the floor, the time, the kills and how it ended.
inline constexpr std::string_view LogDot = "   ·   ";  // between the parts of the line
std::vector<std::string_view> LogParts(std::string_view line);

void LogRun(Progress& p, const WorldState& ride, RideEnd how);

}  // namespace Dravo::Sim
