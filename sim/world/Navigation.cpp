/*
 * Gives a walker his next step toward a goal. Walk asks NavDir, which calls NavSync to bring the
 * grid up to date, then keeps the path it has, tries a straight line with NavLine, or searches
 * with NavPath. The grid and the arrays of the search are shared through the world's Nav; each
 * walker's own path and his signs of being stuck are in his Footwork. NavLine, NavNear and NavPath
 * do not synchronise by themselves, so NavSync has to have run before them.
 */
#include "sim/world/Navigation.h"

#include <algorithm>

#include "sim/base/List.h"
#include "sim/combat/Hazards.h"
#include "sim/state/Ent.h"
#include "sim/state/FloorMap.h"
#include "sim/state/Footwork.h"
#include "sim/state/Prop.h"
#include "sim/state/RunState.h"
#include "sim/state/Terrain.h"
#include "sim/world/World.h"

// How walkers find their way: an A* search over half-tile nodes, whose path is then straightened.
namespace Dravo::Sim {

namespace {

constexpr float Diagonal = 1.4142f;
constexpr size_t LongestTrail = 4096;

}  // namespace

int NavClass(float r) {
  for (int c = 0; c < 4; ++c) {
    // A radius of 0.4 gets class 1, made for up to 0.48. Whatever is larger than 1 shares the last
    // class.
    if (r <= Nav::R[size_t(c)] + 0.005f) return c;
  }
  return 3;
}

Vec2 NavPoint(const World& w, int node) {
  // With 21 nodes to a row, node 45 is column 3 of row 2, at (1.5, 1).
  return {Nav::Spacing * float(node % w.nav->w), Nav::Spacing * float(node / w.nav->w)};
}

// Moving carts, and boats, are not in the grid: they come and go too fast.
static bool NavMover(const WorldState& w, const Prop& prop) {
  return (prop.track && std::abs(prop.sv) > 0.1f) || Has(w.boats, &prop);
}

static uint32_t LockKey(const WorldState& w) {
  uint32_t key = w.map->changes * 2654435761u;  // a wall may be blown open
  key += uint32_t(w.terrain->lockedDoors.Keys().size()) * 7919u + uint32_t(w.terrain->pits.Keys().size()) * 31u;
  for (const int tile : w.terrain->lockedDoors.Keys()) key += uint32_t(tile) * 40503u;
  return key;
}

// Props that never move are covered by the version of the prop grid; the positions of the others are summed up.
static uint32_t PropKey(World& w) {
  // Positions count in eighths: a prop shifted from 3 to 3.05 stays at 24 and nothing is redrawn;
  // at 3.1 it becomes 25.
  const auto round = [](float v) { return uint32_t(int(std::nearbyint(v))); };
  w.terrain->propGrid.Refresh(w.props);
  uint32_t key = 17 + w.terrain->propGrid.Version() * 2654435761u;
  for (const int i : w.terrain->propGrid.Movers()) {
    const Prop* prop = w.props[size_t(i)];
    // DrawProps has to skip the same props, or the key would miss a change in what it draws.
    if (prop->dead || !prop->blocksMove || NavMover(w, *prop)) continue;
    key += (uint32_t(prop->id) * 73856093u) ^ (round(prop->pos.x * 8) * 19349663u) ^
           (round(prop->pos.y * 8) * 83492791u) ^ round(prop->half.x * 16 + prop->half.y * 160);
  }
  return key;
}

static void AllocateSearch(Nav& nav) {
  const size_t nodes = size_t(nav.w) * size_t(nav.h);
  nav.g.assign(nodes, 0);
  nav.from.assign(nodes, -1);
  nav.seen.assign(nodes, 0);
  nav.closed.assign(nodes, 0);
  nav.heap.assign(2 * nodes + 16, 0);
  nav.heapF.assign(2 * nodes + 16, 0);
  // Goes with the zeros above: the first search has number 1, so no node seems seen by it.
  nav.search = 0;
}

void NavSync(World& w) {
  Nav& nav = *w.nav;
  if (nav.map != w.map->serial) {
    nav.map = w.map->serial;
    nav.w = 2 * w.map->w + 1;
    nav.h = 2 * w.map->h + 1;
    const size_t nodes = size_t(nav.w) * size_t(nav.h);
    for (size_t c = 0; c < 4; ++c) {
      nav.wall[c].assign(nodes, 0);
      nav.prop[c].assign(nodes, 0);
      nav.propDone[c] = false;
    }
    // Empty tells Search that its arrays are still to be made for this floor.
    nav.g.clear();
    if (!w.run.town) AllocateSearch(nav);  // the town is large, and only a dog needs a path there
    nav.fresh = true;
  } else if (nav.time == w.time) {
    // Done once for each moment of the world; a prop moved later in the tick is noticed in the
    // next.
    return;
  }
  nav.time = w.time;
  const uint32_t lockKey = LockKey(w), propKey = PropKey(w);
  // Walls are only set back to unknown and props marked as outdated; Blocked works them out when a
  // node is asked for. The raised version makes NavDir drop the paths found before.
  if (nav.fresh || lockKey != nav.lockKey) {
    nav.lockKey = lockKey;
    ++nav.ver;
    for (std::vector<uint8_t>& wall : nav.wall) std::fill(wall.begin(), wall.end(), 0);
  }
  if (nav.fresh || propKey != nav.propKey) {
    nav.propKey = propKey;
    ++nav.ver;
    nav.propDone.fill(false);
  }
  nav.fresh = false;
}

static void DrawProps(World& w, size_t c) {
  Nav& nav = *w.nav;
  nav.propDone[c] = true;
  std::fill(nav.prop[c].begin(), nav.prop[c].end(), 0);
  // Props are widened by a bit less than the walker's radius, in class 1 by 0.414. One at x = 3
  // with half width 0.5 then covers 2.086 to 3.914, so the nodes at 2.5, 3 and 3.5.
  const float b = Nav::R[c] * 0.8f + 0.03f;
  for (const Prop* prop : w.props) {
    if (prop->dead || !prop->blocksMove || NavMover(w, *prop)) continue;
    const Vec2 low = prop->pos - prop->half - Vec2{b, b}, high = prop->pos + prop->half + Vec2{b, b};
    const int i0 = std::max(0, CeilInt(2 * low.x)), i1 = std::min(nav.w - 1, FloorInt(2 * high.x));
    const int j0 = std::max(0, CeilInt(2 * low.y)), j1 = std::min(nav.h - 1, FloorInt(2 * high.y));
    for (int j = j0; j <= j1; ++j) {
      for (int i = i0; i <= i1; ++i) nav.prop[c][size_t(i + j * nav.w)] = 1;
    }
  }
}

static bool Blocked(World& w, int c, int i, int j) {
  Nav& nav = *w.nav;
  if (i < 0 || j < 0 || i >= nav.w || j >= nav.h) return true;
  const size_t cls = size_t(c), node = size_t(i + j * nav.w);
  if (!nav.propDone[cls]) DrawProps(w, cls);
  if (nav.prop[cls][node]) return true;
  uint8_t& wall = nav.wall[cls][node];
  if (wall == 0) wall = w.WallBlocked({0.5f * float(i), 0.5f * float(j)}, Nav::R[cls]) ? 2 : 1;
  return wall == 2;
}

static bool NavOpen(World& w, int c, Vec2 p) {
  // A point between nodes needs all those around it, up to four. Within 0.02 of a line of nodes
  // that line alone counts: 1.51 tests column 3 only, 1.6 tests 3 and 4.
  const int i0 = FloorInt(2 * p.x + 0.04f), i1 = CeilInt(2 * p.x - 0.04f);
  const int j0 = FloorInt(2 * p.y + 0.04f), j1 = CeilInt(2 * p.y - 0.04f);
  for (int j = j0; j <= j1; ++j) {
    for (int i = i0; i <= i1; ++i) {
      if (Blocked(w, c, i, j)) return false;
    }
  }
  return true;
}

bool NavLine(World& w, int c, Vec2 a, Vec2 b) {
  // Samples lie at most a quarter apart, both ends included. At least one step, or a line of no
  // length would divide by zero.
  const int count = std::max(1, CeilInt(4 * Dist(a, b)));
  for (int k = 0; k <= count; ++k) {
    if (!NavOpen(w, c, a + (b - a) * float(k) / float(count))) return false;
  }
  return true;
}

int NavNear(World& w, int c, Vec2 p, int rings) {
  const int ci = RoundEven(2 * p.x), cj = RoundEven(2 * p.y);
  for (int k = 0; k <= rings; ++k) {
    int best = -1;
    float bestSq = 0;
    for (int j = cj - k; j <= cj + k; ++j) {
      const bool edge = std::abs(j - cj) == k;
      // Top and bottom rows of the ring are walked in full, the rows between only at both ends, as
      // the inside was searched before.
      for (int i = ci - k; i <= ci + k; i += edge || k == 0 ? 1 : 2 * k) {
        if (Blocked(w, c, i, j)) continue;
        const float sq = DistSq({0.5f * float(i), 0.5f * float(j)}, p);
        if (best >= 0 && sq >= bestSq) continue;
        best = i + j * w.nav->w;
        bestSq = sq;
      }
    }
    if (best >= 0) return best;
  }
  return -1;
}

static void Push(Nav& nav, int node, float f) {
  if (size_t(nav.heapN) >= nav.heap.size()) return;
  size_t slot = size_t(nav.heapN++);
  while (slot > 0) {
    const size_t parent = (slot - 1) / 2;
    if (f >= nav.heapF[parent]) break;
    nav.heap[slot] = nav.heap[parent];
    nav.heapF[slot] = nav.heapF[parent];
    slot = parent;
  }
  nav.heap[slot] = node;
  nav.heapF[slot] = f;
}

static int Pop(Nav& nav) {
  const int top = nav.heap[0];
  const size_t n = size_t(--nav.heapN);
  const int node = nav.heap[n];
  const float f = nav.heapF[n];
  size_t slot = 0;
  for (;;) {
    size_t child = 2 * slot + 1;
    if (child >= n) break;
    if (child + 1 < n && nav.heapF[child + 1] < nav.heapF[child]) ++child;
    if (f <= nav.heapF[child]) break;
    nav.heap[slot] = nav.heap[child];
    nav.heapF[slot] = nav.heapF[child];
    slot = child;
  }
  nav.heap[slot] = node;
  nav.heapF[slot] = f;
  return top;
}

// Searches from start toward goal. Returns the goal, or the node that came nearest to it.
static int Search(World& w, int c, int start, int goal, int budget) {
  Nav& nav = *w.nav;
  if (nav.g.empty()) AllocateSearch(nav);
  const int gi = goal % nav.w, gj = goal / nav.w;
  const auto h = [&](int node) {
    const float dx = float(std::abs(node % nav.w - gi)), dy = float(std::abs(node / nav.w - gj));
    // The way in straight and slanted steps if nothing stood in it: 4 by 3 nodes make 5.24. The
    // factor raises that to 6.03, so the search heads for the goal and looks at fewer nodes,
    // though its way may not be the shortest.
    return (dx + dy - 0.5858f * std::min(dx, dy)) * 1.15f;
  };
  nav.heapN = 0;
  const int search = ++nav.search;
  nav.g[size_t(start)] = 0;
  nav.from[size_t(start)] = -1;
  nav.seen[size_t(start)] = search;
  int best = start;
  float bestH = h(start);
  Push(nav, start, bestH);
  while (nav.heapN > 0 && budget > 0) {
    const int node = Pop(nav);
    --budget;
    // A costlier entry left over from before a better way was found; it still uses up budget.
    if (nav.closed[size_t(node)] == search) continue;
    nav.closed[size_t(node)] = search;
    if (node == goal) return goal;
    if (h(node) < bestH) {
      best = node;
      bestH = h(node);
    }
    const int i = node % nav.w, j = node / nav.w;
    for (size_t way = 0; way < 8; ++way) {
      const int dx = Nav::Dx[way], dy = Nav::Dy[way];
      if (Blocked(w, c, i + dx, j + dy)) continue;
      const bool slanted = way >= 4;
      if (slanted && (Blocked(w, c, i + dx, j) || Blocked(w, c, i, j + dy))) continue;  // corners are not cut
      const int next = node + dx + dy * nav.w;
      if (nav.closed[size_t(next)] == search) continue;
      const float cost = nav.g[size_t(node)] + (slanted ? Diagonal : 1);
      if (nav.seen[size_t(next)] == search && nav.g[size_t(next)] <= cost) continue;
      nav.g[size_t(next)] = cost;
      nav.from[size_t(next)] = node;
      nav.seen[size_t(next)] = search;
      Push(nav, next, cost + h(next));
    }
  }
  return best;
}

bool NavPath(World& w, int c, Vec2 from, Vec2 to, std::vector<Vec2>& path, int budget) {
  Nav& nav = *w.nav;
  path.clear();
  const int start = NavNear(w, c, from, 3), goal = NavNear(w, c, to, 4);
  if (start < 0 || goal < 0) return false;
  const int reached = Search(w, c, start, goal, budget);
  // Stopped short, the search still gives a way to the nearest place it found; only one that never
  // got off its start fails.
  if (reached != goal && reached == start) return false;

  nav.trail.clear();
  for (int node = reached; node >= 0 && nav.trail.size() < LongestTrail; node = nav.from[size_t(node)]) {
    nav.trail.push_back(node);
  }
  // Straightened: a node is kept only where the next one is out of sight.
  Vec2 anchor = from;
  // The trail runs from the end, so it is read backwards. The last node is always kept, hence the
  // path is not empty below.
  for (size_t k = nav.trail.size(); k-- > 0;) {
    const Vec2 at = NavPoint(w, nav.trail[k]);
    if (k > 0 && NavLine(w, c, anchor, NavPoint(w, nav.trail[k - 1]))) continue;
    path.push_back(at);
    anchor = at;
  }
  if (reached == goal && (DistSq(to, path.back()) < 0.09f || NavLine(w, c, path.back(), to))) {
    const Vec2 before = path.size() > 1 ? path[path.size() - 2] : from;
    // If the point before already sees the target, the last node would only be a detour and is
    // replaced.
    if (NavLine(w, c, before, to)) {
      path.back() = to;
    } else {
      path.push_back(to);
    }
  }
  return !path.empty();
}

// === Walking along such a path

float PaceOnGround(const WorldState& w, Vec2 pos) {
  return GroundFactor(w, pos, 0.5f, 0.7f);
}

void Walk(World& w, Ent& body, Footwork& walk, Vec2 goal, float speed, float dt) {
  const float distance = Dist(body.pos, goal);
  if (distance <= 0.1f) return;
  speed *= PaceOnGround(w, body.pos);
  Vec2 dir = NavDir(w, body, walk, 3000, goal);
  if (LengthSq(dir) < 1e-10f) dir = Normalized(goal - body.pos);
  if (w.time - walk.lastTime > 0.25f) {
    walk.stuckFor = walk.sideT = 0;
    walk.stuckN = 0;
    walk.lastPos = body.pos;
  } else if (walk.sideT > 0) {
    walk.sideT -= dt;
    dir = Normalized(dir * 0.4f + walk.sideDir);
  }
  walk.lastTime = w.time;
  w.Move(body.pos, dir * std::min(speed * dt, distance), body.r);

  walk.stuckFor += dt;
  if (walk.stuckFor < 0.3f) return;
  // Looked at every 0.3 seconds: less than 30 percent of the way he should have made counts as
  // stuck, at speed 3 less than 0.27 of 0.9.
  if (Dist(body.pos, goal) > 0.7f && Dist(body.pos, walk.lastPos) < 0.09f * speed) {
    walk.pathUntil = 0;
    ++walk.stuckN;
    walk.sideT = 0.3f;
    // The side changes with each failure in a row, and the id lets two who block each other try
    // different ones.
    walk.sideDir = Rot(dir, (body.id + walk.stuckN) % 2 ? -90 : 90);
  } else {
    walk.stuckN = 0;
  }
  walk.stuckFor = 0;
  walk.lastPos = body.pos;
}

Vec2 NavDir(World& w, const Ent& body, Footwork& walk, int maxNodes, Vec2 goal) {
  NavSync(w);
  const int c = NavClass(body.r);
  const float moved = Dist(goal, walk.pathGoal);
  bool good = !walk.path.empty() && walk.navVer == w.nav->ver && w.time < walk.pathUntil && moved < 3;
  if (good && moved > 0.6f) {
    // The last point may follow the goal if the leg to it stays clear, which saves a search.
    const Vec2 before = size_t(walk.pathI) + 1 < walk.path.size() ? walk.path[walk.path.size() - 2] : body.pos;
    good = NavLine(w, c, before, goal);
    if (good) walk.path.back() = walk.pathGoal = goal;
  }
  if (!good) {
    walk.pathGoal = goal;
    walk.navVer = w.nav->ver;
    walk.pathI = 0;
    // From 0.5 to 0.66 seconds by id, so that walkers who set out together do not all search in
    // the same tick.
    walk.pathUntil = w.time + 0.5f + 0.04f * float(body.id % 5);
    walk.path.clear();
    walk.pathLost = false;
    if (NavLine(w, c, body.pos, goal)) {
      walk.path.push_back(goal);
    } else if (!NavPath(w, c, body.pos, goal, walk.path, maxNodes)) {
      walk.path.assign(1, goal);
      walk.pathLost = true;
      walk.pathUntil = w.time + 0.3f;
    }
  }
  // Goes on to the next point once this one is reached or the next is in sight; the last is never
  // passed, so the index stays valid.
  while (size_t(walk.pathI) + 1 < walk.path.size() && (Dist(body.pos, walk.path[size_t(walk.pathI)]) < 0.2f ||
                                                       NavLine(w, c, body.pos, walk.path[size_t(walk.pathI) + 1]))) {
    ++walk.pathI;
  }
  const Vec2 way = walk.path[size_t(walk.pathI)] - body.pos;
  return Length(way) <= 0.02f ? Vec2{} : Normalized(way);
}

}  // namespace Dravo::Sim
