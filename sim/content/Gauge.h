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

inline constexpr int DotSize = 34;  // of the text, for the dots that show a level

// From 1 to 5: the more weapons the value beats in this stat, the higher. Stats are "dmg", "rate", "mag", "reload",
// "spread" and "ammo".
int Level(std::string_view stat, float value, bool lowerIsBetter);

// The names and levels of a weapon's stats; Lines has them as text. `forge` is a smith's factor on the damage.
std::vector<std::pair<std::string, int>> Cells(const WeaponDef& weapon, float forge);
std::string Dots(int filled, int size = DotSize);
std::string Lines(const WeaponDef& weapon, float forge);
std::string Effects(const WeaponDef& weapon);  // what is special about it, a line each; empty: nothing

}  // namespace Dravo::Sim::Gauge
