#pragma once
#include <set>
#include <string>
#include <string_view>
#include <vector>

namespace Dravo::Sim {

// The name of a thing as entities carry it: a literal, a content id or something interned. It lives as long as the
// process and costs nothing to copy. Empty means none.
using Id = std::string_view;

using Names = std::vector<std::string>;
using NameSet = std::set<std::string, std::less<>>;  // sorted: a set is always stored as the same text

// Keeps a copy of a computed name for the life of the process. Equal names share one copy.
Id Intern(std::string_view text);

// ASCII only: the same in every locale.
std::string Upper(std::string_view text);

// Without the white space around it.
std::string_view Trim(std::string_view text);

int CountLetters(std::string_view text);  // in UTF-8, where a letter may take several bytes

// "Silas Crowe" for "Silas Crowe, the Mine Boss"
std::string WithoutEpithet(std::string name);

// A number with that many decimals, the same in every locale; halves go away from zero.
std::string Fixed(double value, int decimals);

// Puts the first value where the text says {0}, the second where it says {1}, and so on.
std::string Fill(std::string text, const std::vector<std::string>& values);

}  // namespace Dravo::Sim
