#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "sim/base/Text.h"
#include "sim/base/Vec.h"
#include "sim/content/Definitions.h"

// What the town is made of. How far it has grown is part of the player's progress.
namespace Dravo::Sim::Town {

const BiomeDef* BiomeOfBoss(std::string_view boss);  // none: no stop has it
int Reward(std::string_view boss);                   // paper dollars on a boss's head

struct Building {
  Id id, name, owner, ownerSprite;
};
const Building* Find(std::string_view id);  // none: no row has it
const Building& Get(std::string_view id);   // throws std::out_of_range instead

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
