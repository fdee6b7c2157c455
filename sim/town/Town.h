#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "sim/base/Text.h"
#include "sim/base/Vec.h"
#include "sim/content/Definitions.h"
#include "sim/world/RunState.h"

// The town as it lasts from ride to ride, and what stands where. The shell stores and restores the state.
namespace Dravo::Sim::Town {

extern int Papers;            // paper dollars in hand
extern NameSet Built;         // buildings that stand
extern NameSet Bought;        // services for the next ride
extern std::string Accepted;  // the boss whose bounty was taken; empty: none
extern bool KrellProof;       // the first boss's coin was brought home

inline bool IsBuilt(std::string_view building) {
  return Built.count(building) > 0;
}
const BiomeDef* BiomeOfBoss(std::string_view boss);  // none: no stop has it
int Reward(std::string_view boss);                   // paper dollars on a boss's head

struct Building {
  Id id, name, owner, ownerSprite;
};
const Building& Get(std::string_view id);  // throws std::out_of_range for an id that no row has

inline constexpr int MapW = 272, MapH = 192;
inline constexpr IntRect Street{39, 1, 82, 69};

// The ground that a building stands on, and the room behind its door on the same map.
struct Lot {
  Id id;
  float x, feet;  // the middle and the foot of its front
  IntRect inside;
  float halfWidth, deep, tall;
};
const std::vector<Lot>& Lots();

}  // namespace Dravo::Sim::Town
