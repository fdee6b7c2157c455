#include "sim/world/Stride.h"

#include <algorithm>

#include "sim/world/Player.h"
#include "sim/world/Terrain.h"
#include "sim/world/World.h"

namespace Dravo::Sim {
namespace {

constexpr float Skin = 0.001f;  // stays free between the rider and the wall that he slides along

// The slanted wall into which a step leads the rider.
const Face* WallAhead(const World& w, Vec2 from, Vec2 to) {
  for (const Face& face : w.terrain->outline.Near(CellOf(to))) {
    if (face.CutsOff(to, w.player.r) && face.Distance(to) < face.Distance(from)) return &face;
  }
  return nullptr;
}

// Where a step takes the rider, who slides along slanted walls. Where two of them meet, he stands still.
Vec2 Slide(const World& w, Vec2 from, Vec2 step) {
  Vec2 to = from + step;
  for (int i = 0; i < 2; ++i) {
    const Face* wall = WallAhead(w, from, to);
    if (!wall) return to;
    to += wall->normal * (std::min(w.player.r, wall->Distance(from)) - wall->Distance(to) + Skin);
  }
  return WallAhead(w, from, to) || Dot(to - from, step) < 0 ? from : to;
}

// A slanted wall ends at a corner of its tiles, which would hold the rider: he slides around it.
Vec2 AroundTheEnd(const World& w, Vec2 from, Vec2 step, Passes passes) {
  const float reach = 1.5f * w.player.r;
  const auto ends = [&](const Face& face) { return Dist(from, face.from) < reach || Dist(from, face.to) < reach; };
  const auto faces = w.terrain->outline.Near(CellOf(from));
  if (std::none_of(faces.begin(), faces.end(), ends)) return from;
  for (const float angle : {45.f, -45.f, 85.f, -85.f}) {
    const Vec2 to = from + Rot(step, angle) * 0.5f;
    if (!w.Blocked(to, w.player.r, passes) && !WallAhead(w, from, to)) return to;
  }
  return from;
}

void TakeStep(World& w, Vec2 step, Passes passes) {
  Player& p = w.player;
  const Vec2 to = Slide(w, p.pos, step);
  // A slanted wall cuts off a corner that is floor by its tiles. Where a prop stands in the way, the rider may pass
  // through that corner. Where only walls do, he stays out of it.
  if (w.Blocked(to, p.r, passes)) {
    const Vec2 from = p.pos;
    w.Move(p.pos, step, p.r, passes);
    if (w.WallBlocked(to, p.r) && WallAhead(w, from, p.pos)) p.pos = from;
    if (p.pos == from) p.pos = AroundTheEnd(w, from, step, passes);
  } else {
    p.pos = to;
  }
}

}  // namespace

void Stride(World& w, Vec2 delta, Passes passes) {
  w.terrain->outline.Refresh(w);
  const int n = std::max(1, CeilInt(Length(delta) / World::LongestStep));
  for (int i = 0; i < n; ++i) TakeStep(w, delta / float(n), passes);
}

}  // namespace Dravo::Sim
