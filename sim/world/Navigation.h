#pragma once
#include <vector>

#include "sim/base/Vec.h"
#include "sim/world/Names.h"

// Paths around walls and props. The grid is World::nav (Nav.h). It is kept once for each size class of bodies: `c`.
namespace Dravo::Sim {

int NavClass(float r);
void NavSync(World& w);  // before the first query of a tick: a floor, a door or a prop may have changed

bool NavLine(World& w, int c, Vec2 a, Vec2 b);  // nothing stands between the two
// The open node nearest to a place, at most `rings` nodes away; below 0: none.
int NavNear(World& w, int c, Vec2 p, int rings);
Vec2 NavPoint(const World& w, int node);
// Fills `path` with the corners of the way, as far as a search of `budget` nodes gets; false: it gets nowhere.
bool NavPath(World& w, int c, Vec2 from, Vec2 to, std::vector<Vec2>& path, int budget);

}  // namespace Dravo::Sim
