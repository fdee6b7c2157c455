#pragma once
#include <string_view>
#include <vector>

#include "sim/state/Names.h"

// Weapons that are no guns: traps that the player sets, and cards that he throws and draws.
namespace Dravo::Sim {

void SetTrap(World& w, WeaponInst& weapon);
void GoldenRing(World& w, int bullets, float dmg, float speed);  // around the player
float DrawCard(World& w);  // adds a card to his poker hand; returns the factor on the damage of this shot
std::string_view HandName(const std::vector<int>& cards, int& power);  // power: from 0, a high card, to 9

}  // namespace Dravo::Sim
