#pragma once
#include <vector>

#include "sim/base/Vec.h"
#include "sim/world/Names.h"

// Paths around walls and props. The grid is World::nav (Nav.h). Bodies of about the same size share one: `c` is their
// size class.
namespace Dravo::Sim {

int NavClass(float r);
void NavSync(World& w);  // before the first query of a tick: a floor, a door or a prop may have changed

bool NavLine(World& w, int c, Vec2 a, Vec2 b);    // nothing stands between the two
int NavNear(World& w, int c, Vec2 p, int rings);  // the open node nearest to a place; below 0: none
Vec2 NavPoint(const World& w, int node);
// The corners of the path, as far as the search gets with that many nodes; false: nowhere.
bool NavPath(World& w, int c, Vec2 from, Vec2 to, std::vector<Vec2>& path, int budget);

}  // namespace Dravo::Sim
