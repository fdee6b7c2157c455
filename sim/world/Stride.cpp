#include "sim/world/Stride.h"

#include <algorithm>

#include "sim/content/Stats.h"
#include "sim/world/FloorMap.h"
#include "sim/world/Hazard.h"
#include "sim/world/Npc.h"
#include "sim/world/Player.h"
#include "sim/world/Prop.h"
#include "sim/world/RunState.h"
#include "sim/world/Terrain.h"
#include "sim/world/World.h"

// Walls stand on tiles, but where those make a stair everybody sees one slanted face, and expects to be led along it.
namespace Dravo::Sim {
namespace {

constexpr float StepLength = 0.15f;  // as others test their way
constexpr float Gap = 0.01f;         // between him and a slanted face, so that no corner in it catches him
constexpr int LongestStep = 3;       // tiles: a wall that runs on for longer is a wall of its own
constexpr float CutCorner = 0.6f;    // of two long walls
constexpr float SlantReach = 1;      // no part of a slanted face is farther from the wall behind it

constexpr float HandsBreadth = 0.6f;  // to each side, in which he looks for a way around
constexpr float WorthIt = 0.7f;       // and how far that way must lead on
constexpr float AsidePace = 0.75f;
constexpr float Halted = 0.25f;  // a smaller share of his step is no way on

bool Free(const World& w, Vec2 p) {
  return !w.CircleBlocked(p, w.player.r, true, false);
}

// What he would not walk into by himself.
bool Harmful(const World& w, Vec2 p) {
  const Stats& st = *w.player.st;
  if (!st.glide && (w.PitAt(p) || w.Deep(p))) return true;
  for (const Hazard* h : w.hazards) {
    if (h->dead) continue;
    const float sq = DistSq(h->pos, p);
    if (h->kind == HazardKind::Fire && !st.fireImmune && !h->own && sq < 0.36f) return true;
    if (h->kind == HazardKind::Trap && !h->byPlayer && !h->sprung && sq < 0.25f) return true;
  }
  return false;
}

// --- Slanted walls

// One side of a step in the wall, followed from the inner corner outwards.
struct Side {
  int length = 0;
  bool turns = false;  // away from him at its end: the stair goes on, or the wall ends
};
Side Follow(const World& w, Int2 tile, Int2 along, Int2 wall) {
  Side side;
  while (side.length <= LongestStep && !w.Closed(tile) && w.Closed(tile + wall)) {
    ++side.length;
    tile = tile + along;
  }
  side.turns = side.length <= LongestStep && !w.Closed(tile) && !w.Closed(tile + wall);
  return side;
}

// The step without what would lead him into the slanted face that fills an inner corner.
void LeadAlong(const World& w, Int2 tile, Int2 to, Vec2& step) {
  const Int2 sideways{to.x, 0}, upright{0, to.y};
  if (!w.Closed(tile + sideways) || !w.Closed(tile + upright)) return;
  const Side flat = Follow(w, tile, {-to.x, 0}, upright), steep = Follow(w, tile, {0, -to.y}, sideways);
  if (!flat.turns && !steep.turns) return;
  Vec2 legs{1, 1};
  if ((flat.turns && flat.length == 1) || (steep.turns && steep.length == 1)) {
    if (flat.turns) legs.x = float(flat.length);
    if (steep.turns) legs.y = float(steep.length);
  } else {
    legs = {CutCorner, CutCorner};
  }
  const Vec2 corner{float(tile.x + (to.x > 0)), float(tile.y + (to.y > 0))};
  const Vec2 low = corner - Vec2{legs.x * float(to.x), 0}, face = corner - Vec2{0, legs.y * float(to.y)} - low;
  const Vec2 out = Normalized(Vec2{-float(to.x) * legs.y, -float(to.y) * legs.x});
  const Vec2 off = w.player.pos - low;
  const float along = Dot(off, face) / LengthSq(face);
  const bool beyondTheWall = Dot(w.player.pos - corner, out) < 0;
  if (along < 0 || along > 1 || beyondTheWall) return;
  const float nearest = std::min(0.f, w.player.r + Gap - Dot(off, out));
  const float into = Dot(step, out);
  if (into < nearest) step += out * (nearest - into);
}

Vec2 AlongSlopes(const World& w, Vec2 step) {
  if (w.run.town) return step;  // walls are square there
  if (!w.CircleBlocked(w.player.pos, w.player.r + Gap + StepLength + SlantReach, false, false)) return step;
  const Int2 at{FloorInt(w.player.pos.x), FloorInt(w.player.pos.y)};
  for (int y = -2; y <= 2; ++y) {
    for (int x = -2; x <= 2; ++x) {
      const Int2 tile = at + Int2{x, y};
      if (w.Closed(tile)) continue;
      for (const Int2 to : {Int2{1, 1}, Int2{-1, 1}, Int2{1, -1}, Int2{-1, -1}}) LeadAlong(w, tile, to, step);
    }
  }
  return step;
}

// --- Corners and posts

// Whether he gets on from there, be it along a wall.
bool LeadsOn(World& w, Vec2 from, Vec2 dir) {
  constexpr float inch = 0.1f;
  for (float ahead = 0; ahead < WorthIt; ahead += inch) {
    const Vec2 before = from;
    w.Move(from, dir * inch, w.player.r, true, false);
    if (Dot(from - before, dir) < 0.4f * inch) return false;
  }
  return true;
}
bool Safe(const World& w, Vec2 from, Vec2 dir) {
  for (float ahead = 0; ahead <= WorthIt; ahead += 0.1f) {
    if (Harmful(w, from + dir * ahead)) return false;
  }
  return true;
}

// How far to that side a way leads on; 0 where none does.
float WayAround(World& w, Vec2 dir, Vec2 side) {
  constexpr float inch = 0.05f;
  for (float aside = inch; aside <= HandsBreadth; aside += inch) {
    const Vec2 from = w.player.pos + side * aside;
    if (!Free(w, from)) return 0;
    if (LeadsOn(w, from, dir)) return Safe(w, from, dir) ? aside : 0;
  }
  return 0;
}

// A cart on its rails, which he pushes.
bool Pushes(const World& w, Vec2 dir) {
  return w.terrain->propGrid.First(
      w.props, w.player.pos + dir * 0.15f, WorldState::PropShare * w.player.r,
      [dir](const Prop& prop) { return prop.blocksMove && prop.track && std::abs(Dot(prop.axis, dir)) > 0.5f; });
}

// Who pushes at a door of the town wants in, not past the house.
bool AtDoorstep(const World& w) {
  return std::any_of(w.npcs.begin(), w.npcs.end(), [&w](const Npc* n) {
    return n->kind == Interact::Door && std::abs(n->pos.x - w.player.pos.x) < 1 && Dist(n->pos, w.player.pos) < 1.6f;
  });
}

void GoAround(World& w, Vec2 step) {
  const Vec2 dir = Normalized(step), left{-dir.y, dir.x};
  if (Pushes(w, dir) || AtDoorstep(w)) return;
  const float toLeft = WayAround(w, dir, left), toRight = WayAround(w, dir, -left);
  if (toLeft <= 0 && toRight <= 0) return;
  const bool goesLeft = toRight <= 0 || (toLeft > 0 && toLeft <= toRight);
  const float aside = std::min(goesLeft ? toLeft : toRight, AsidePace * Length(step));
  w.Move(w.player.pos, (goesLeft ? left : -left) * aside, w.player.r, true, false);
}

// A corner of a wall turns his round body aside.
Vec2 OffCorners(const World& w, Vec2 at) {
  const float r = w.player.r;
  for (int y = FloorInt(at.y - r); y <= FloorInt(at.y + r); ++y) {
    for (int x = FloorInt(at.x - r); x <= FloorInt(at.x + r); ++x) {
      if (!w.Closed({x, y})) continue;
      const Vec2 corner{Clamp(at.x, float(x), float(x + 1)), Clamp(at.y, float(y), float(y + 1))}, off = at - corner;
      if (LengthSq(off) < r * r) at = corner + Normalized(off) * (r + 0.001f);
    }
  }
  return at;
}

// On its whole length where there is room, else past a corner, or on one axis. Gives the share of it that he went.
float Go(World& w, Vec2 step) {
  Player& p = w.player;
  const Vec2 from = p.pos;
  Vec2 to = from + step;
  bool free = Free(w, to);
  if (!free) {
    to = OffCorners(w, to);
    free = Free(w, to) && !Harmful(w, to);
  }
  if (free) {
    p.pos = to;
  } else {
    w.Move(p.pos, step, p.r, true, false);
  }
  return Dist(p.pos, from) / Length(step);
}

void Step(World& w, Vec2 step) {
  Player& p = w.player;
  const Vec2 from = p.pos, led = AlongSlopes(w, step);
  if (led != step && LengthSq(led) >= Halted * Halted * LengthSq(step)) {
    if (Go(w, led) > Halted && Dot(p.pos - from, step) >= 0 && !Harmful(w, p.pos)) return;
    p.pos = from;
    if (!LeadsOn(w, from, Normalized(step))) return GoAround(w, step);
  } else if (led != step && !LeadsOn(w, from, Normalized(step)) && !w.LootNear(from + Normalized(step))) {
    return GoAround(w, step);  // squarely into the face: he only means the nook behind it for what lies there
  }
  if (Go(w, step) < Halted) GoAround(w, step);
}

}  // namespace

void Stride(World& w, Vec2 delta) {
  Player& p = w.player;
  if (delta == Vec2{}) return;
  const Vec2 before = p.pos, dir = Normalized(delta);
  const int n = std::max(1, CeilInt(Length(delta) / StepLength));
  for (int i = 0; i < n; ++i) Step(w, delta / float(n));

  // In a wedge one side would send him back to the other for ever.
  const bool on = Dot(p.pos - before, delta) > 0.7f * LengthSq(delta),
             same = before == p.strideTo && Dot(dir, p.strideFor) > 0.97f;
  if (same && !on && Dist(p.pos, p.strideFrom) < 0.15f * Length(delta)) {
    p.pos = before;
  } else if (p.pos != before) {
    p.strideFor = dir;
    p.strideFrom = before;
  }
  p.strideTo = p.pos;
}

}  // namespace Dravo::Sim
