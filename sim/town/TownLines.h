#pragma once
#include <array>

#include "sim/base/Strings.h"

// What people in town say. Each line is also its own key in the translation.
namespace Dravo::Sim::Town {

struct OwnerWords {
  Id id;  // of the building
  Id hello;
  Id wayToSheriff;  // as long as the sheriff has not seen the stranger
  Id firstMeet, again;
  std::array<Id, 2> grown;      // after the first and the second step
  std::array<Id, 8> toRider;    // in the order of Riders
  std::array<Id, 2> lost, won;  // about the last ride
  Id quit;
};
extern const std::array<OwnerWords, 8> Owners;

struct RiderWords {
  Id id, meet;
  std::array<Id, 3> bar;
  Id lost, won;
};
extern const std::array<RiderWords, 8> Riders;

const OwnerWords* WordsOfOwner(std::string_view building);
const RiderWords* WordsOfRider(std::string_view hero);
Id OnBounty(std::string_view boss);  // the sheriff, when that poster is taken

}  // namespace Dravo::Sim::Town
