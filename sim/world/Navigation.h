#pragma once
#include <vector>

#include "sim/base/Vec.h"
#include "sim/world/Names.h"

// Ways for whoever walks, around walls and whatever stands about. The grid is kept in World::nav (Nav.h); bodies of
// about the same size share one, and c says which.
namespace Dravo::Sim {

int NavClass(float r);
void NavSync(World& w);  // before the first question of a tick: a floor, a door or a prop may have changed

bool NavLine(World& w, int c, Vec2 a, Vec2 b);    // nothing stands between the two
int NavNear(World& w, int c, Vec2 p, int rings);  // the open node nearest to a place; below 0: none
Vec2 NavPoint(const World& w, int node);
// The corners of the way, as far as the budget of nodes leads; false: not a step.
bool NavPath(World& w, int c, Vec2 from, Vec2 to, std::vector<Vec2>& path, int budget);

// People are no part of the grid. Who asks for a way around them puts them there first, and takes them off again.
void NavBlock(World& w, int c, Vec2 p, Vec2 half);
void NavUnblock(World& w, int c);

}  // namespace Dravo::Sim
