#include "sim/world/Stride.h"

#include <algorithm>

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

constexpr float StepLength = 0.15f;  // as others test their way
constexpr float Gap = 0.001f;        // between him and what he slides along
constexpr float Halted = 0.25f;      // a smaller share of his step is no way on

constexpr float Reach = 0.8f;    // so far aside a part of him still stands before the opening
constexpr float WorthIt = 0.7f;  // how far that way must lead on
constexpr float AsidePace = 0.75f;
constexpr float Beyond = 1;  // no nook is as deep

// Something that is in his way.
struct Obstacle {
  Vec2 out;        // the shortest way, of length 1
  float deep = 0;  // how far
  Vec2 middle, half;
  float round = 0;  // around its corners

  // How far to that side it reaches.
  float Past(Vec2 at, Vec2 side) const {
    return Dot(middle - at, side) + half.x * std::abs(side.x) + half.y * std::abs(side.y) + round + Gap;
  }
};

// What he would not walk into by himself.
bool Harmful(const World& w, Vec2 p) {
  const Stats& st = *w.player.st;
  if (!st.glide && (w.PitAt(p) || w.Deep(p))) return true;
  return std::any_of(w.hazards.begin(), w.hazards.end(), [&](const Hazard* h) {
    if (h->dead) return false;
    if (h->kind == HazardKind::Fire) return !st.fireImmune && !h->own && DistSq(h->pos, p) < 0.36f;
    return h->kind == HazardKind::Trap && !h->byPlayer && !h->sprung && DistSq(h->pos, p) < 0.25f;
  });
}

// A round body on its way.
struct Body {
  World& w;
  Passes passes;
  const float r = w.player.r;
  bool nooks = false;  // faces do not stop him

  // What holds him most in a place to which he comes from another.
  Obstacle Meets(Vec2 from, Vec2 at) const {
    Obstacle most;
    const auto meet = [&](Obstacle o) {
      if (o.deep > most.deep) most = o;
    };
    const Int2 tile{FloorInt(at.x), FloorInt(at.y)};
    for (const auto& faces : {w.terrain->outline.Near(tile), w.terrain->wedges.Near(tile)}) {
      for (const Face& f : faces) {
        if (nooks || !f.Behind(at, r)) continue;
        const Vec2 half = (f.to - f.from) / 2;
        const float deep = std::min(r, f.Before(from)) - f.Before(at);  // nobody hops at its end
        meet({f.out, deep, f.from + half, {std::abs(half.x), std::abs(half.y)}, r});
      }
    }
    if (!w.CircleBlocked(at, r, true, false, passes)) return most;  // mostly
    for (int y = FloorInt(at.y - r); y <= FloorInt(at.y + r); ++y) {
      for (int x = FloorInt(at.x - r); x <= FloorInt(at.x + r); ++x) {
        if (!w.Closed({x, y}, passes)) continue;
        const Vec2 off = at - Vec2{Clamp(at.x, float(x), float(x + 1)), Clamp(at.y, float(y), float(y + 1))};
        if (LengthSq(off) >= r * r) continue;
        Vec2 middle = at - off, half;  // of what he meets: a corner, or a whole side
        if (off.x == 0) middle.x = float(x) + 0.5f, half.x = 0.5f;
        if (off.y == 0) middle.y = float(y) + 0.5f, half.y = 0.5f;
        meet({Normalized(off), r - Length(off), middle, half, r});
      }
    }
    const float body = World::PropShare * r;
    w.terrain->propGrid.Any(w.props, at, body, [&](const Prop& prop) {
      if (!w.Stops(prop, passes)) return false;
      const Vec2 was = from - prop.pos, off = at - prop.pos, reach = prop.half + Vec2{body, body};
      const Vec2 deep = reach - Vec2{std::abs(off.x), std::abs(off.y)};
      const bool beside = std::abs(was.x) >= reach.x, above = std::abs(was.y) >= reach.y;
      const bool sideways = beside == above ? deep.x < deep.y : beside;
      meet({sideways ? Vec2{std::copysign(1.f, was.x), 0} : Vec2{0, std::copysign(1.f, was.y)},
            sideways ? deep.x : deep.y, prop.pos, reach});
      return false;
    });
    return most;
  }

  // Where a step takes him: he slides along what is in his way, but never back.
  Vec2 Slide(Vec2 from, Vec2 step) const {
    Vec2 to = from + step;
    for (int i = 0; i < 4; ++i) {
      const Obstacle o = Meets(from, to);
      // Deep inside a wall nothing says which way is out.
      if (o.out == Vec2{})
        return Dot(to - from, step) < 0 || w.Closed({FloorInt(to.x), FloorInt(to.y)}, passes) ? from : to;
      to += o.out * (o.deep + Gap);
    }
    return from;
  }

  // How far he gets from there, be it along a wall, before something holds or harms him.
  Vec2 WalkOn(Vec2 from, Vec2 dir, float far) const {
    Vec2 at = from;
    while (Dot(at - from, dir) < far) {
      const Vec2 to = Slide(at, dir * StepLength);
      if (Dot(to - at, dir) < Halted * StepLength || Harmful(w, to)) break;
      at = to;
    }
    return at;
  }

  bool Free(Vec2 from, Vec2 way) const {
    const int n = CeilInt(Length(way) / StepLength);
    for (int i = 1; i <= n; ++i) {
      const Vec2 at = from + way * (float(i) / float(n));
      if (Meets(from, at).deep > 0 || Harmful(w, at)) return false;
    }
    return true;
  }
};

// How far to that side a way leads on; 0 where none does. He walks it in thought: what stops him says how far aside he
// is past it.
float WayAround(const Body& body, Vec2 dir, Vec2 side) {
  const Vec2 from = body.w.player.pos;
  Vec2 at = from;
  float aside = 0;
  while (Dot(at - from, dir) < WorthIt) {
    const Obstacle o = body.Meets(at, at + dir * StepLength);
    const float past = o.Past(at, side);
    aside += past;
    if (o.deep <= 0 || aside > Reach || !body.Free(at, side * past)) return 0;
    at = body.WalkOn(at + side * past, dir, WorthIt);
  }
  return aside;
}

bool AtCart(const World& w, Vec2 dir) {
  return w.terrain->propGrid.Any(w.props, w.player.pos + dir * StepLength, World::PropShare * w.player.r,
                                 [](const Prop& prop) { return prop.blocksMove && prop.track; });
}

// Who pushes at a door of the town wants in, not past the house.
bool AtDoorstep(const World& w) {
  return std::any_of(w.npcs.begin(), w.npcs.end(), [&w](const Npc* n) {
    return n->kind == Interact::Door && std::abs(n->pos.x - w.player.pos.x) < 1 && Dist(n->pos, w.player.pos) < 1.6f;
  });
}

// Past what he meets squarely, on the side that he has taken before. Where there is no way past it he stays.
Vec2 Around(const Body& body, Vec2 step) {
  Player& p = body.w.player;
  const Vec2 dir = Normalized(step), left{-dir.y, dir.x};
  if (AtDoorstep(body.w)) return p.pos;
  const float toLeft = p.strideSide < 0 ? 0 : WayAround(body, dir, left),
              toRight = p.strideSide > 0 ? 0 : WayAround(body, dir, -left);
  if (toLeft <= 0 && toRight <= 0) return p.pos;
  p.strideSide = toRight <= 0 || (toLeft > 0 && toLeft <= toRight) ? 1 : -1;
  const Vec2 to = body.Slide(p.pos, left * (float(p.strideSide) * AsidePace * Length(step)));
  return Dot(to - p.pos, dir) < -Gap ? p.pos : to;
}

// A nook is worth a visit for what lies there, or where it leads on.
bool Enters(Body body, Vec2 step, Vec2& to) {
  const Vec2 from = body.w.player.pos, dir = Normalized(step);
  body.nooks = true;
  const Vec2 into = body.Slide(from, step);
  if (Dot(into - to, dir) <= Halted * Length(step)) return false;
  if (!body.w.LootNear(from + dir) && Dot(body.WalkOn(from, dir, Beyond) - from, dir) < Beyond) return false;
  to = into;
  return true;
}

void Step(World& w, Vec2 step, Passes passes) {
  Player& p = w.player;
  const Body body{w, passes};
  Vec2 to = body.Slide(p.pos, step);
  if (to == p.pos + step) {
    p.strideSide = 0;
  } else if (Harmful(w, to) || AtCart(w, Normalized(step))) {
    // Nobody leads him into harm, but he may go there by himself. And he keeps a little off a cart: it rolls back from
    // the end of its rails, and would throw him back and forth.
    to = p.pos;
    w.Move(to, step, p.r, true, false, passes);
  } else if (DistSq(to, p.pos) < Halted * Halted * LengthSq(step) && !Enters(body, step, to)) {
    const Vec2 around = Around(body, step);
    if (around != p.pos) to = around;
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
  if (Dot(delta, p.strideFor) < 0.97f * length) {
    p.strideFor = delta / length;
    p.strideSide = 0;
  }
  const int n = std::max(1, CeilInt(length / StepLength));
  for (int i = 0; i < n; ++i) Step(w, delta / float(n), passes);
}

}  // namespace Dravo::Sim
