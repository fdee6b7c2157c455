#pragma once
#include <array>
#include <cstdint>
#include <vector>

#include "sim/base/Vec.h"
#include "sim/state/Names.h"

// Paths around walls and props. The grid is World::nav. It is kept once for each size class of bodies: `c`.
namespace Dravo::Sim {

struct Footwork;

// The grid for path finding, with a node every half tile, and its caches. Only Navigation.cpp searches it. Each
// path knows the `ver` that it was found with.
struct Nav {
  static constexpr float Spacing = 0.5f;
  static constexpr std::array<float, 4> R{0.36f, 0.48f, 0.64f, 1.0f};  // the largest radius of each size class
  static constexpr std::array<int, 8> Dx{1, -1, 0, 0, 1, 1, -1, -1};
  static constexpr std::array<int, 8> Dy{0, 0, 1, -1, 1, -1, 1, -1};

  uint32_t map = 0;  // serial of the floor that the arrays were sized for
  int w = 0, h = 0;
  float time = -1;                    // the world's `time` when it was last brought up to date
  bool fresh = true;                  // a new floor: both keys count as changed
  uint32_t lockKey = 0, propKey = 0;  // checksums of doors and props
  int ver = 0;                        // raised with each change: a path with an older one is outdated

  std::array<std::vector<uint8_t>, 4> wall;  // 0 not yet known, 1 free, 2 blocked by tiles
  std::array<std::vector<uint8_t>, 4> prop;  // covered by something that blocks
  std::array<bool, 4> propDone{};            // whether `prop` is up to date

  std::vector<float> g;   // cost from the start
  std::vector<int> from;  // the node before
  // By node: the number of the search that last saw it, and that closed it. So no search has to clear them.
  std::vector<int> seen, closed;
  int search = 0;
  std::vector<int> heap;  // the nodes to look at next, the cheapest on top; heapF: their costs
  std::vector<float> heapF;
  int heapN = 0;
  std::vector<int> trail;  // the nodes of the way that was found, from its end
};

int NavClass(float r);
void NavSync(World& w);  // before the first query of a tick: a floor, a door or a prop may have changed

bool NavLine(World& w, int c, Vec2 a, Vec2 b);  // nothing stands between the two
// The open node nearest to a place, at most `rings` nodes away; below 0: none.
int NavNear(World& w, int c, Vec2 p, int rings);
Vec2 NavPoint(const World& w, int node);
// Fills `path` with the corners of the way, as far as a search of `budget` nodes gets; false: it gets nowhere.
bool NavPath(World& w, int c, Vec2 from, Vec2 to, std::vector<Vec2>& path, int budget);

// --- Walking along such a path: enemies, allies, the dog and the mad bull. `walk` is what a body remembers of its way.
// Takes a step towards the goal, and frees the body when it is stuck.
void Walk(World& w, Ent& body, Footwork& walk, Vec2 goal, float speed, float dt);
// The direction of the next step to the goal. `maxNodes` limits the search for a path.
Vec2 NavDir(World& w, const Ent& body, Footwork& walk, int maxNodes, Vec2 goal);
float PaceOnGround(const WorldState& w, Vec2 pos);  // the factor on the speed of all of them

}  // namespace Dravo::Sim
