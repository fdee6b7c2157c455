#pragma once

namespace Dravo::Sim {

// What is counted over all rides, for deeds and for the town. The store knows each by its name: Unlocks.cpp.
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
  Floor,  // the farthest
  Wins,
  HardWins,
  HeroWins,    // riders who came home
  SecondTold,  // the sheriff has spoken of the second trail
  FinalKnown,  // and of its end
  Count,       // stays last
};

}  // namespace Dravo::Sim
