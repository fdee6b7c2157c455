#pragma once
#include <string>
#include <string_view>

#include "sim/content/Kinds.h"

namespace Dravo::View {

// What the player reads about an item, the same on every page. Name and type have the colour of its rarity.
struct ItemText {
  std::string name, type, stats, desc, sprite;
  Sim::Rarity rarity = Sim::Rarity::Common;
};

// Throws std::out_of_range for an id that no table has.
ItemText Describe(Sim::ItemKind kind, std::string_view id);

// Removes each sentence that the text has had before: a gun's own text often repeats what the list of its effects says.
std::string Dedupe(std::string_view text);

}  // namespace Dravo::View
