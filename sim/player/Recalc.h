#pragma once
#include <string_view>

#include "sim/state/Names.h"

// What the player carries, and what it adds up to: Recalc fills Player::st after each change.
namespace Dravo::Sim {

enum class ItemKind;

void Recalc(World& w);
void AddItem(World& w, ItemKind kind, std::string_view id);

}  // namespace Dravo::Sim
