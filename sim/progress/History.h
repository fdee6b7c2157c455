#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "sim/progress/Progress.h"

// The rides that are over.
namespace Dravo::Sim {

struct WorldState;

struct OldRun {
  std::string hero, biome;  // as they are called
  int secs = 0, kills = 0;
  RideEnd how = RideEnd::Quit;
  std::string cause;          // of death, by id
  int gold = -1, score = -1;  // -1: nobody wrote it down
};
std::vector<OldRun> OldRuns(const Progress& p);  // newest first

// A line of the log: the rider, the stop, the time, the kills and how it ended.
inline constexpr std::string_view LogDot = "   ·   ";  // between them
std::vector<std::string_view> LogParts(std::string_view line);

void LogRun(Progress& p, const WorldState& ride, RideEnd how);

}  // namespace Dravo::Sim
