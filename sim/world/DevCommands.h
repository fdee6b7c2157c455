#pragma once
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "sim/base/Strings.h"
#include "sim/content/Kinds.h"
#include "sim/state/Names.h"

// Commands of the developer panel, called between two ticks. World::Check holds after each. Those that return a text
// say what they did.
namespace Dravo::Sim {

std::string DevGive(World& w, ItemKind kind, std::string_view id);
void DevRefill(World& w);
int DevSpawn(World& w, std::string_view id, int n);  // returns how many came
void DevPapers(World& w, int n);
std::string DevBounty(World& w);
std::vector<std::pair<Id, Id>> DevPlaces(World& w);  // key and label
bool DevGoto(World& w, std::string_view key);        // returns false where this floor has no such place
// guard: the id of the boss; empty: drawn. wantLake: tries for a floor with boats
void DevFloor(World& w, std::string_view biomeKey, std::string_view guard, bool wantLake = false);

}  // namespace Dravo::Sim
