#include "sim/world/Stride.h"

#include <algorithm>
#include <optional>

#include "sim/content/Stats.h"
#include "sim/world/FloorMap.h"
#include "sim/world/Hazard.h"
#include "sim/world/Npc.h"
#include "sim/world/Player.h"
#include "sim/world/Prop.h"
#include "sim/world/Terrain.h"
#include "sim/world/World.h"

namespace Dravo::Sim {
namespace {

constexpr float StepLength = 0.15f;   // the longest step between two tests, as in World::Move
constexpr float Skin = 0.001f;        // stays between him and what he slides along
constexpr float MinProgress = 0.25f;  // the share of a step; with less of it he counts as stopped

// He steps aside for what stands squarely in his way.
constexpr float MaxSidestep = 0.8f;  // he never goes farther aside than that
constexpr float MinAdvance = 0.7f;   // how far he must get along that way, or he does not take it
constexpr float SidestepPace = 0.75f;
constexpr int Left = 1, Right = -1;     // Player::strideSide
constexpr float SameDirection = 0.97f;  // the cosine of the angle by which he may turn and keep to his side

constexpr float NookDepth = 1;  // the corners that slanted walls cut off are never deeper

// What he would walk into.
struct Hit {
  Vec2 normal;      // the shortest way out, of length 1
  float depth = 0;  // how far out that is; 0 where nothing is hit
  Vec2 middle, half;
  float margin = 0;  // that his body needs around this box; a prop's box includes it

  // How far somebody at p must step to that side to be past it.
  float ClearanceTo(Vec2 side, Vec2 p) const {
    return Dot(middle - p, side) + half.x * std::abs(side.x) + half.y * std::abs(side.y) + margin + Skin;
  }
};

constexpr float FireReachSq = 0.36f, TrapReachSq = 0.25f;

// Pits, deep water, fire and traps: he walks into them only where the player steers him there.
bool Harmful(const World& w, Vec2 p) {
  const Stats& st = *w.player.st;
  if (!st.glide && (w.PitAt(p) || w.Deep(p))) return true;
  return std::any_of(w.hazards.begin(), w.hazards.end(), [&](const Hazard* h) {
    if (h->dead) return false;
    if (h->kind == HazardKind::Fire) return !st.fireImmune && !h->own && DistSq(h->pos, p) < FireReachSq;
    return h->kind == HazardKind::Trap && !h->byPlayer && !h->sprung && DistSq(h->pos, p) < TrapReachSq;
  });
}

// The rider as a circle that collides and slides.
struct Body {
  World& w;
  Passes passes;
  const float r = w.player.r;
  bool ignoreSlants = false;  // collides with the tiles behind a slanted wall instead

  // Of all that he would overlap at `to`, what he is deepest in. `from`, where he comes from, decides to which side a
  // prop pushes him back.
  Hit DeepestHit(Vec2 from, Vec2 to) const {
    Hit deepest;
    const auto add = [&](Hit hit) {
      if (hit.depth > deepest.depth) deepest = hit;
    };
    const Int2 tile = CellOf(to);
    // Slanted walls, and wedges: invisible slants that lead him past corners beside props, which would hold him.
    for (const auto& faces : {w.terrain->outline.Near(tile), w.terrain->wedges.Near(tile)}) {
      for (const Face& face : faces) {
        if (ignoreSlants || !face.CutsOff(to, r)) continue;
        const Vec2 half = (face.to - face.from) / 2;
        // Who comes around the end of a face may already be closer to it than his radius. He is pushed back only to the
        // distance that he had: all the way out would be a jump.
        const float depth = std::min(r, face.Distance(from)) - face.Distance(to);
        add({face.normal, depth, face.from + half, {std::abs(half.x), std::abs(half.y)}, r});
      }
    }
    if (!w.Blocked(to, r, passes)) return deepest;  // much cheaper than the search below, and true for most steps
    for (int y = FloorInt(to.y - r); y <= FloorInt(to.y + r); ++y) {
      for (int x = FloorInt(to.x - r); x <= FloorInt(to.x + r); ++x) {
        if (!w.Closed({x, y}, passes)) continue;
        const Vec2 off = to - Vec2{Clamp(to.x, float(x), float(x + 1)), Clamp(to.y, float(y), float(y + 1))};
        if (LengthSq(off) >= r * r) continue;
        Vec2 middle = to - off, half;  // a corner of the tile, or the whole side that he faces
        if (off.x == 0) middle.x = float(x) + 0.5f, half.x = 0.5f;
        if (off.y == 0) middle.y = float(y) + 0.5f, half.y = 0.5f;
        add({Normalized(off), r - Length(off), middle, half, r});
      }
    }
    const float propR = World::PropShare * r;
    w.terrain->propGrid.ForEach(w.props, to, propR, [&](const Prop& prop) {
      if (!w.Stops(prop, passes)) return;
      const Vec2 before = from - prop.pos, off = to - prop.pos, reach = prop.half + Vec2{propR, propR};
      const Vec2 depth = reach - Vec2{std::abs(off.x), std::abs(off.y)};
      // Back to the side from which he came. Where that could be two, by the shorter way out.
      const bool beside = std::abs(before.x) >= reach.x, aboveOrBelow = std::abs(before.y) >= reach.y;
      const bool sideways = beside == aboveOrBelow ? depth.x < depth.y : beside;
      add({sideways ? Vec2{std::copysign(1.f, before.x), 0} : Vec2{0, std::copysign(1.f, before.y)},
           sideways ? depth.x : depth.y, prop.pos, reach});
    });
    return deepest;
  }

  // Where a step takes him: he is pushed out of what he is deepest in, and so slides along it, until he is free. A step
  // that would end in a wall or carry him back is not taken.
  Vec2 Slide(Vec2 from, Vec2 step) const {
    Vec2 to = from + step;
    for (int i = 0; i < 4; ++i) {
      const Hit hit = DeepestHit(from, to);
      if (hit.normal == Vec2{}) {  // nothing is hit, or his middle is in a wall tile, which pushes to no side
        const bool inWall = w.Closed(CellOf(to), passes), pushedBack = Dot(to - from, step) < 0;
        return inWall || pushedBack ? from : to;
      }
      to += hit.normal * (hit.depth + Skin);
    }
    return from;
  }

  // Where he gets when he holds that direction, sliding along walls, until he has advanced as far as asked or something
  // stops or harms him.
  Vec2 WalkOn(Vec2 from, Vec2 dir, float distance) const {
    Vec2 p = from;
    while (Dot(p - from, dir) < distance) {
      const Vec2 to = Slide(p, dir * StepLength);
      if (Dot(to - p, dir) < MinProgress * StepLength || Harmful(w, to)) break;
      p = to;
    }
    return p;
  }

  // Whether he can go there in a straight line, touching nothing.
  bool Free(Vec2 from, Vec2 delta) const {
    const int n = CeilInt(Length(delta) / StepLength);
    for (int i = 1; i <= n; ++i) {
      const Vec2 p = from + delta * (float(i) / float(n));
      if (DeepestHit(from, p).depth > 0 || Harmful(w, p)) return false;
    }
    return true;
  }
};

// How far he must step to that side so that the way in his direction is free; 0 where that is too far or does not help.
// Behind the first obstacle there may be the next: each adds to the sidestep.
float SidestepFor(const Body& body, Vec2 dir, Vec2 side) {
  const Vec2 from = body.w.player.pos;
  Vec2 p = from;
  float sidestep = 0;
  while (Dot(p - from, dir) < MinAdvance) {
    const Hit hit = body.DeepestHit(p, p + dir * StepLength);
    if (hit.depth <= 0) return 0;  // not an obstacle, but harm stops him here
    const float clearance = hit.ClearanceTo(side, p);
    sidestep += clearance;
    if (sidestep > MaxSidestep || !body.Free(p, side * clearance)) return 0;
    p = body.WalkOn(p + side * clearance, dir, MinAdvance);
  }
  return sidestep;
}

bool FacesCart(const World& w, Vec2 dir) {
  return w.terrain->propGrid.Any(w.props, w.player.pos + dir * StepLength, World::PropShare * w.player.r,
                                 [](const Prop& prop) { return prop.blocksMove && prop.track; });
}

// Who pushes at a door in town wants in, not past the house.
bool AtDoorstep(const World& w) {
  return std::any_of(w.npcs.begin(), w.npcs.end(), [&w](const Npc* n) {
    return n->kind == Interact::Door && std::abs(n->pos.x - w.player.pos.x) < 1 && Dist(n->pos, w.player.pos) < 1.6f;
  });
}

// One step of the way around what stops him, by the shorter side. He keeps to the side on which he began, or he would
// waver in the middle. Where neither side leads past it he stays.
Vec2 StepAround(const Body& body, Vec2 step) {
  Player& p = body.w.player;
  const Vec2 dir = Normalized(step), left{-dir.y, dir.x};
  if (AtDoorstep(body.w)) return p.pos;
  const float toLeft = p.strideSide == Right ? 0 : SidestepFor(body, dir, left),
              toRight = p.strideSide == Left ? 0 : SidestepFor(body, dir, -left);
  if (toLeft <= 0 && toRight <= 0) return p.pos;
  p.strideSide = toRight <= 0 || (toLeft > 0 && toLeft <= toRight) ? Left : Right;
  const Vec2 to = body.Slide(p.pos, left * (float(p.strideSide) * SidestepPace * Length(step)));
  return Dot(to - p.pos, dir) < -Skin ? p.pos : to;
}

// The corner that a slanted wall cuts off is open floor all the same. Where that wall stops him at `stopped`, he steps
// through it if something lies there to be taken, or if a passage begins there.
std::optional<Vec2> StepIntoNook(Body body, Vec2 step, Vec2 stopped) {
  const World& w = body.w;
  const Vec2 from = w.player.pos, dir = Normalized(step);
  body.ignoreSlants = true;
  const Vec2 to = body.Slide(from, step);
  if (Dot(to - stopped, dir) <= MinProgress * Length(step)) return {};  // it is not the slanted wall that stops him
  const bool passage = Dot(body.WalkOn(from, dir, NookDepth) - from, dir) >= NookDepth;
  return passage || w.LootNear(from + dir) ? std::optional(to) : std::nullopt;
}

void TakeStep(World& w, Vec2 step, Passes passes) {
  Player& p = w.player;
  const Body body{w, passes};
  Vec2 to = body.Slide(p.pos, step);
  if (to == p.pos + step) {  // nothing was in his way
    p.strideSide = 0;
  } else if (Harmful(w, to) || FacesCart(w, Normalized(step))) {
    // Sliding along a wall must not carry him into harm, though he may walk there straight. And he keeps a little off a
    // cart: it rolls back from the end of its rails, and would throw him back and forth.
    to = p.pos;
    w.Move(to, step, p.r, passes);
  } else if (DistSq(to, p.pos) < MinProgress * MinProgress * LengthSq(step)) {  // stopped
    if (const std::optional<Vec2> nook = StepIntoNook(body, step, to)) {
      to = *nook;
    } else if (const Vec2 around = StepAround(body, step); around != p.pos) {
      to = around;
    }
  }
  p.pos = to;
}

}  // namespace

void Stride(World& w, Vec2 delta, Passes passes) {
  Player& p = w.player;
  const float length = Length(delta);
  if (length == 0) return;
  w.terrain->outline.Refresh(w);
  w.terrain->wedges.Refresh(w);
  if (Dot(delta, p.strideDir) < SameDirection * length) {  // steered elsewhere: he may pass on the other side now
    p.strideDir = delta / length;
    p.strideSide = 0;
  }
  const int n = std::max(1, CeilInt(length / StepLength));
  for (int i = 0; i < n; ++i) TakeStep(w, delta / float(n), passes);
}

}  // namespace Dravo::Sim
