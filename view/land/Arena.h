#pragma once
#include <vector>

#include "sim/state/FloorMap.h"
#include "sim/state/Names.h"
#include "view/base/Common.h"

namespace Dravo::View {

// The picture that a boss has made of the floor on which he fights: as large as his room, the lowest row first. Empty
// for other rooms.
std::vector<Engine::Rgba> ArenaFloor(const WorldState& w, const Room& room);

}  // namespace Dravo::View
