#pragma once

namespace Dravo::Sim {

// What is counted over all runs, for deeds and for the town. Unlocks.cpp has the names under which it is stored.
enum class Tally {
  Kills,
  Rooms,
  Chests,
  Gold,
  Bosses,
  Buys,
  ShopItems,
  Secrets,
  Runs,
  Floor,  // the farthest floor reached, from 1
  Wins,
  HardWins,
  HeroWins,    // how many different heroes have finished the trail
  SecondTold,  // 1 once the sheriff has spoken of the second trail
  FinalKnown,  // 1 once he has spoken of the last boss
  Count,       // stays last
};

}  // namespace Dravo::Sim
