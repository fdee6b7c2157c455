#pragma once
#include <deque>
#include <string_view>
#include <vector>

#include "sim/content/BiomeDef.h"
#include "sim/content/Content.h"
#include "sim/content/DeedDef.h"
#include "sim/content/EnemyDef.h"
#include "sim/content/HeroDef.h"
#include "sim/content/RelicDef.h"
#include "sim/content/UtilityDef.h"
#include "sim/content/WeaponDef.h"

// The tables as written in Weapons.cpp, Enemies.cpp and the files beside them. Content::Build takes them in; everybody
// else asks Content.
namespace Dravo::Sim::Content {

std::deque<WeaponDef> WeaponTable();
std::deque<EnemyDef> EnemyTable();
std::deque<RelicDef> RelicTable();
std::deque<UtilityDef> UtilityTable();
std::deque<HeroDef> HeroTable();
std::deque<BiomeDef> BiomeTable();
std::vector<DeedDef> DeedTable();
std::vector<DeedGroup> DeedGroupTable();

// Reads a prop table. With `stops` it first forgets all props read before, and then adds the new ones to the cover and
// decoration of the stops that they name.
void LoadProps(std::string_view text, std::deque<BiomeDef>* stops = nullptr);

}  // namespace Dravo::Sim::Content
