#pragma once
#include <string_view>

#include "sim/base/Vec.h"
#include "sim/state/Names.h"

// The places where bosses fight.
namespace Dravo::Sim {

const ArenaPlan* ArenaOf(std::string_view boss);
void DressArena(World& w, Room& room, Vec2 c);

}  // namespace Dravo::Sim
