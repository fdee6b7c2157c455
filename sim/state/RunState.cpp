/*
 * Works out a run's score from its counters and turns its seed into text.
 */
#include "sim/state/RunState.h"

#include <algorithm>
#include <cinttypes>
#include <cstdio>

namespace Dravo::Sim {

int RunState::Score() const {
  int score = kills * 10 + bossKills * 500 + floor * 1000 + goldEarned + roomsCleared * 25 + chestsOpened * 50;
  // A win at 600 s adds 5000 + 2 * 3000 = 11000; from 3600 s on it adds 5000.
  if (victory) score += 5000 + 2 * std::max(0, int(3600 - time));
  return score;
}

std::string RunState::SeedText(uint64_t seed) {
  // Room for the 16 hex digits of the largest seed and the closing zero.
  char text[17];
  std::snprintf(text, sizeof text, "%08" PRIX64, seed);
  return text;
}

}  // namespace Dravo::Sim
