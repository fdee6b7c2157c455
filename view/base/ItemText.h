#pragma once
#include <string>
#include <string_view>

#include "sim/content/Kinds.h"

namespace Dravo::View {

// What the screen tells about an item, wherever it does. Name and type are shown in the colour of the rarity.
struct ItemText {
  std::string name, type, stats, desc, sprite;
  Sim::Rarity rarity = Sim::Rarity::Common;
};

// Throws std::out_of_range for an id that no table has.
ItemText Describe(Sim::ItemKind kind, std::string_view id);

// A gun's own text often says once more what the list of its effects has said: each sentence stays only the first time.
std::string Dedupe(std::string_view text);

}  // namespace Dravo::View
