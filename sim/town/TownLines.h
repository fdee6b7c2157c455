#pragma once
#include <array>

#include "sim/base/Strings.h"

// What people in town say. Each line is also its own key in the translation.
namespace Dravo::Sim::Town {

struct OwnerWords {
  Id id;            // of the building
  Id hello;         // to a hero who has no greeting in `toRider`: today all have
  Id wayToSheriff;  // until the player has met the sheriff
  Id firstMeet, again;
  std::array<Id, 2> grown;      // after the first and the second extension of his house
  std::array<Id, 8> toRider;    // in the order of Riders
  std::array<Id, 2> lost, won;  // about the last run
  Id quit;
};
extern const std::array<OwnerWords, 8> Owners;

struct RiderWords {
  Id id, meet;
  std::array<Id, 3> bar;  // when nothing else is to be said, in turn
  Id lost, won;
};
extern const std::array<RiderWords, 8> Riders;

const OwnerWords* WordsOfOwner(std::string_view building);
const RiderWords* WordsOfRider(std::string_view hero);
Id OnBounty(std::string_view boss);  // what the sheriff says when the poster of this boss is taken

}  // namespace Dravo::Sim::Town
