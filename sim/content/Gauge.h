#pragma once
#include <string>
#include <utility>
#include <vector>

// How a weapon compares with all the others, and what is special about it, as text for the screen. The texts carry the
// size and colour tags that the interface's text understands.
namespace Dravo::Sim {
struct WeaponDef;
}

namespace Dravo::Sim::Gauge {

inline constexpr int DotSize = 34;

// From 1 to 5: how many of the weapons that have this stat the value beats. Stats are "dmg", "rate", "mag", "reload",
// "spread" and "ammo".
int Level(std::string_view stat, float value, bool lowerIsBetter);

std::vector<std::pair<std::string, int>> Cells(const WeaponDef& weapon, float forge);
std::string Dots(int filled, int size = DotSize);
std::string Lines(const WeaponDef& weapon, float forge);
std::string Effects(const WeaponDef& weapon);  // empty: nothing special

}  // namespace Dravo::Sim::Gauge
